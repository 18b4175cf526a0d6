#pragma once

#include <vexmora/GenApi/IFloat.h>
#include <vexmora/GenApi/IInteger.h>
#include <vexmora/GenApi/ValueNode.h>
#include <vexmora/GenApi/ValueTracking.h>

namespace Vexmora::GenApi {

class VEXMORA_API IntegerNode : virtual public IInteger, virtual public ValueNode
{
public:
    IntegerNode() = default;
    explicit IntegerNode(std::shared_ptr<NodeImpl> handle);

    void SetValue(int64_t value, bool verify = true) override;
    IInteger& operator=(int64_t value) override;
    int64_t GetValue(bool verify = false, bool ignoreCache = false) override;
    int64_t operator()() override;
    int64_t operator*() override;
    int64_t GetMin() override;
    int64_t GetMax() override;
    _EIncMode GetIncMode() override;
    int64_t GetInc() override;
    int64_autovector_t GetListOfValidValues(bool bounded = true) override;
    _ERepresentation GetRepresentation() override;
    GenICam::gcstring GetUnit() override;
    void ImposeMin(int64_t value) override;
    void ImposeMax(int64_t value) override;

    bool IsValueUpdated() override;

    /// The same setting as a floating-point number; null when the feature offers none.
    virtual IFloat* GetFloatAlias();

private:
    ValueTracking<int64_t> m_read;
};

} // namespace Vexmora::GenApi
