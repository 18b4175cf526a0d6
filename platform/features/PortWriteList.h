#pragma once

#include <platform/features/Interfaces.h>

#include <cstdint>
#include <vector>

namespace GenApi_3_0 {

/// Register writes in the order they were sent, to be sent again to the same or another port.
class CPortWriteList final : public IPortWriteList
{
public:
    void Write(const void* buffer, int64_t address, int64_t length) override;
    void Replay(IPort* port) override;
    void SetCookie(int64_t cookie) override { m_cookie = cookie; }
    int64_t GetCookie() override { return m_cookie; }

private:
    struct Entry
    {
        int64_t address;
        std::vector<uint8_t> bytes;
    };
    std::vector<Entry> m_entries;
    int64_t m_cookie = 0;
};

} // namespace GenApi_3_0
