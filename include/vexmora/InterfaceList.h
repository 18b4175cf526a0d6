#pragma once

#include <vexmora/Export.h>
#include <vexmora/Handles.h>

#include <memory>
#include <string>

namespace Vexmora {

class InterfaceList;
class InterfaceListImpl;

/// Interfaces in order. A copy shares the interfaces, not the list. One list must not be used by two threads at once.
class VEXMORA_API IInterfaceList
{
public:
    virtual ~IInterfaceList() = default;

    /// As GetByIndex.
    virtual InterfacePtr operator[](unsigned int index) = 0;
    virtual unsigned int GetSize() const = 0;

    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: no such index
    virtual InterfacePtr GetByIndex(unsigned int index) const = 0;

    virtual void Clear() = 0;
    virtual void Add(InterfacePtr interface) = 0;
    /// Removes every entry with its ID.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: there is none, or the handle is empty
    virtual void Remove(InterfacePtr interface) = 0;
    /// Adds the entries of another list, or of this one once more.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: it is null
    virtual void Append(const InterfaceList* other) = 0;

protected:
    IInterfaceList() = default;
    IInterfaceList(const IInterfaceList&) = default;
    IInterfaceList& operator=(const IInterfaceList&) = default;
};

class VEXMORA_API InterfaceList : public IInterfaceList
{
public:
    InterfaceList();
    InterfaceList(const InterfaceList& other);
    ~InterfaceList() override;
    InterfaceList& operator=(const InterfaceList& other);

    InterfacePtr operator[](unsigned int index) override;
    unsigned int GetSize() const override;
    InterfacePtr GetByIndex(unsigned int index) const override;
    void Clear() override;
    void Add(InterfacePtr interface) override;
    void Remove(InterfacePtr interface) override;
    void Append(const InterfaceList* other) override;

    /// The interface whose feature "InterfaceID" has this value, or an empty handle.
    InterfacePtr GetByInterfaceID(std::string id) const;

private:
    std::unique_ptr<InterfaceListImpl> m_impl;
};

} // namespace Vexmora
