#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenICam/GCString.h>
#include <vexmora/Handles.h>

#include <memory>

namespace Vexmora {

class ProducerList;
class ProducerListImpl;

/// Producers in order. A copy shares the producers, not the list. One list must not be used by two threads at once.
class VEXMORA_API IProducerList
{
public:
    virtual ~IProducerList() = default;

    /// As GetByIndex.
    virtual ProducerPtr operator[](unsigned int index) = 0;
    virtual unsigned int GetSize() const = 0;

    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: no such index
    virtual ProducerPtr GetByIndex(unsigned int index) const = 0;

    virtual void Clear() = 0;
    virtual void Add(ProducerPtr producer) = 0;
    /// Removes every entry with its identity.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: there is none, or the handle is empty
    virtual void Remove(ProducerPtr producer) = 0;
    /// Adds the entries of another list, or of this one once more.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: it is null
    virtual void Append(const ProducerList* other) = 0;

protected:
    IProducerList() = default;
    IProducerList(const IProducerList&) = default;
    IProducerList& operator=(const IProducerList&) = default;
};

class VEXMORA_API ProducerList : public IProducerList
{
public:
    ProducerList();
    ProducerList(const ProducerList& other);
    ~ProducerList() override;
    ProducerList& operator=(const ProducerList& other);

    ProducerPtr operator[](unsigned int index) override;
    unsigned int GetSize() const override;
    ProducerPtr GetByIndex(unsigned int index) const override;
    void Clear() override;
    void Add(ProducerPtr producer) override;
    void Remove(ProducerPtr producer) override;
    void Append(const ProducerList* other) override;

    /// The producer with this identity, or an empty handle.
    ProducerPtr GetByProducerID(GenICam::gcstring id) const;

private:
    std::unique_ptr<ProducerListImpl> m_impl;
};

} // namespace Vexmora
