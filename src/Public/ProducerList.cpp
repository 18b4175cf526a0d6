/*
 * Keeps producers in a ProducerListImpl of its own and turns the public ProducerPtr into the
 * implementation's form and back with PtrInternal. Copying a list creates a second implementation
 * object from the first. The lookups, Append and Remove run under Forward, whereas GetSize, Clear
 * and Add don't.
 */
#include <core/Failure.h>
#include <core/PtrInternal.h>
#include <transport/ProducerListImpl.h>
#include <vexmora/ProducerList.h>

namespace Vexmora {

static const Place here{"Public\\ProducerList.cpp", "Vexmora::ProducerList::"};

ProducerList::ProducerList()
    : m_impl(std::make_unique<ProducerListImpl>())
{}

ProducerList::ProducerList(const ProducerList& other)
    : IProducerList(other)
    , m_impl(std::make_unique<ProducerListImpl>(*other.m_impl))
{}

ProducerList::~ProducerList() = default;

ProducerList& ProducerList::operator=(const ProducerList& other)
{
    // Self-assignment is left out to spare a needless copy. Otherwise the new implementation is
    // complete before it replaces the old one.
    if (this != &other)
        m_impl = std::make_unique<ProducerListImpl>(*other.m_impl);
    return *this;
}

ProducerPtr ProducerList::operator[](unsigned int index)
{
    return Forward(here, "operator []", [&] { return GetByIndex(index); });
}

unsigned int ProducerList::GetSize() const { return m_impl->GetSize(); }
void ProducerList::Clear() { m_impl->Clear(); }
void ProducerList::Add(ProducerPtr producer) { m_impl->Add(PtrInternal<ProducerPtr>::Share(producer)); }

void ProducerList::Append(const ProducerList* other)
{
    Forward(here, "Append", [&] {
        // Raised inside the call, so this refusal passes through Forward just as a failure of the
        // implementation does.
        if (!other)
            Raise(here.At("Append"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ParameterNotInitialized("other"));
        m_impl->Append(*other->m_impl);
    });
}

ProducerPtr ProducerList::GetByIndex(unsigned int index) const
{
    return Forward(here, "GetByIndex", [&] { return PtrInternal<ProducerPtr>(m_impl->GetByIndex(index)); });
}

ProducerPtr ProducerList::GetByProducerID(gcstring id) const
{
    // The id goes on as a C string, so it ends at its first null character.
    return Forward(here, "GetByProducerID", [&] { return PtrInternal<ProducerPtr>(m_impl->GetByProducerID(id.c_str())); });
}

void ProducerList::Remove(ProducerPtr producer)
{
    Forward(here, "Remove", [&] { m_impl->Remove(PtrInternal<ProducerPtr>::Share(producer)); });
}

} // namespace Vexmora
