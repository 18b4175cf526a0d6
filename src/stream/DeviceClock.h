#pragma once

#include <gentl/ModuleHandle.h>

#include <atomic>
#include <cstdint>

namespace Vexmora {

/// The clock of a device, for producers that give its ticks in place of nanoseconds. The device must stay open.
class DeviceClock
{
public:
    explicit DeviceClock(ModuleHandle device);

    uint64_t GetNanoseconds(uint64_t ticks) const;

private:
    uint64_t AskFrequency() const;

    const ModuleHandle m_device;
    mutable std::atomic<uint64_t> m_frequency = 0; // ticks per second; 0 until somebody needs it
};

} // namespace Vexmora
