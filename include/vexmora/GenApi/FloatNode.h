#pragma once

#include <vexmora/GenApi/IEnumeration.h>
#include <vexmora/GenApi/IFloat.h>
#include <vexmora/GenApi/IInteger.h>
#include <vexmora/GenApi/ValueNode.h>
#include <vexmora/GenApi/ValueTracking.h>

namespace Vexmora::GenApi {

class VEXMORA_API FloatNode : virtual public IFloat, virtual public ValueNode
{
public:
    FloatNode() = default;
    explicit FloatNode(std::shared_ptr<NodeImpl> handle);

    void SetValue(double value, bool verify = true) override;
    IFloat& operator=(double value) override;
    double GetValue(bool verify = false, bool ignoreCache = false) override;
    double operator()() override;
    double operator*() override;
    double GetMin() override;
    double GetMax() override;
    bool HasInc() override;
    _EIncMode GetIncMode() override;
    double GetInc() override;
    double_autovector_t GetListOfValidValues(bool bounded = true) override;
    _ERepresentation GetRepresentation() override;
    GenICam::gcstring GetUnit() const override;
    _EDisplayNotation GetDisplayNotation() const override;
    int64_t GetDisplayPrecision() const override;
    void ImposeMin(double value) override;
    void ImposeMax(double value) override;

    bool IsValueUpdated() override;

    /// The same setting as an integer or as an enumeration; null when the feature offers none.
    IInteger* GetIntAlias() const;
    IEnumeration* GetEnumAlias() const;

private:
    ValueTracking<double> m_read;
};

} // namespace Vexmora::GenApi
