/*
 * Wraps an InterfaceListImpl that each list owns alone, and translates between the public
 * InterfacePtr and what the implementation stores. PtrInternal does this both ways: Share on the
 * way in, its constructor on the way out. The lookups, Append and Remove go through Forward;
 * GetSize, Clear and Add call the implementation directly.
 */
#include <core/Failure.h>
#include <core/PtrInternal.h>
#include <transport/InterfaceListImpl.h>
#include <vexmora/InterfaceList.h>

namespace Vexmora {

static const Place here{"Public\\InterfaceList.cpp", "Vexmora::InterfaceList::"};

InterfaceList::InterfaceList()
    : m_impl(std::make_unique<InterfaceListImpl>())
{}

InterfaceList::InterfaceList(const InterfaceList& other)
    : IInterfaceList(other)
    , m_impl(std::make_unique<InterfaceListImpl>(*other.m_impl))
{}

InterfaceList::~InterfaceList() = default;

InterfaceList& InterfaceList::operator=(const InterfaceList& other)
{
    // The copy is finished before the old implementation is let go, so this list stays whole if
    // copying throws.
    if (this != &other)
        m_impl = std::make_unique<InterfaceListImpl>(*other.m_impl);
    return *this;
}

InterfacePtr InterfaceList::operator[](unsigned int index)
{
    // GetByIndex has a Forward of its own, so access by brackets passes through two of them.
    return Forward(here, "operator []", [&] { return GetByIndex(index); });
}

unsigned int InterfaceList::GetSize() const { return m_impl->GetSize(); }
void InterfaceList::Clear() { m_impl->Clear(); }
void InterfaceList::Add(InterfacePtr interface) { m_impl->Add(PtrInternal<InterfacePtr>::Share(interface)); }

void InterfaceList::Append(const InterfaceList* other)
{
    Forward(here, "Append", [&] {
        // A null list has to be refused before *other is read below.
        if (!other)
            Raise(here.At("Append"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized("other"));
        m_impl->Append(*other->m_impl);
    });
}

InterfacePtr InterfaceList::GetByIndex(unsigned int index) const
{
    return Forward(here, "GetByIndex", [&] { return PtrInternal<InterfacePtr>(m_impl->GetByIndex(index)); });
}

InterfacePtr InterfaceList::GetByInterfaceID(std::string id) const
{
    return Forward(here, "GetByInterfaceID", [&] { return PtrInternal<InterfacePtr>(m_impl->GetByInterfaceID(id)); });
}

void InterfaceList::Remove(InterfacePtr interface)
{
    Forward(here, "Remove", [&] { m_impl->Remove(PtrInternal<InterfacePtr>::Share(interface)); });
}

} // namespace Vexmora
