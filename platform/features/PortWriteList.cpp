/*
 * Copies register writes into a list and sends them to a port again in the same order.
 */
#include <platform/features/PortWriteList.h>

#include <platform/features/Exceptions.h>

namespace GenApi_3_0 {

using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::Throw;

void CPortWriteList::Write(const void* buffer, int64_t address, int64_t length)
{
    // A null buffer is accepted for a write of no bytes, which is kept as an empty entry.
    if (length < 0 || (length > 0 && !buffer))
        Throw<InvalidArgumentException>("A recorded write needs its bytes");
    const auto* bytes = static_cast<const uint8_t*>(buffer);
    m_entries.push_back({address, std::vector<uint8_t>(bytes, bytes + length)});
}

void CPortWriteList::Replay(IPort* port)
{
    if (!port)
        Throw<InvalidArgumentException>("A write list needs a port to be replayed on");
    const auto entries = m_entries; // the port may be recording into this very list
    // When a write throws, the entries before it have been sent and the later ones haven't.
    for (const Entry& entry : entries)
        port->Write(entry.bytes.data(), entry.address, int64_t(entry.bytes.size()));
}

} // namespace GenApi_3_0
