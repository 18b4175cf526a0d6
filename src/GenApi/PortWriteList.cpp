/*
 * Wraps the layer's write list, which collects writes and replays them on a port. The list is held
 * by shared pointer, so that LayerOf can give a recording its own share of it.
 */
#include <vexmora/GenApi/PortWriteList.h>

#include <GenApi/Forwarder.h>
#include <GenApi/PortAdapter.h>
#include <platform/features/PortWriteList.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::CPortWriteList> writes{"CPortWriteList", "GenApi\\PortWriteList.cpp",
                                                      "Vexmora::GenApi::CPortWriteList::"};

CPortWriteList::CPortWriteList()
    : m_list(std::make_shared<Gc::CPortWriteList>())
{}

void CPortWriteList::Write(const void* buffer, int64_t address, int64_t length)
{
    writes.Call(m_list, "Write", &Gc::CPortWriteList::Write, buffer, address, length);
}

void CPortWriteList::Replay(IPort* port)
{
    // The layer can't call the library's port directly, so an adapter stands in for it. It lives
    // only until Replay returns.
    PortAdapter adapter(port);
    writes.Call(m_list, "Replay", &Gc::CPortWriteList::Replay, static_cast<Gc::IPort*>(&adapter));
}

void CPortWriteList::SetCookie(int64_t cookie) { writes.Call(m_list, "SetCookie", &Gc::CPortWriteList::SetCookie, cookie); }
int64_t CPortWriteList::GetCookie() { return writes.Call(m_list, "GetCookie", &Gc::CPortWriteList::GetCookie); }

void* CPortWriteList::GetPortWriteListHandle() const { return static_cast<Gc::IPortWriteList*>(m_list.get()); }

std::shared_ptr<Gc::IPortWriteList> LayerOf(const IPortWriteList* list)
{
    const auto* own = dynamic_cast<const CPortWriteList*>(list);
    // Null for a null list or another class; callers must check.
    return own ? own->m_list : nullptr;
}

} // namespace Vexmora::GenApi
