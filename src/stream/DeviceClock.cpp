/*
 * Converts device ticks to nanoseconds, asking the producer for the frequency at the first
 * conversion and keeping it.
 */
#include <stream/DeviceClock.h>

#include <gentl/GenTLProducer.h>

#include <utility>

namespace Vexmora {

static constexpr uint64_t nanoseconds = 1'000'000'000; // in a second

DeviceClock::DeviceClock(ModuleHandle device)
    : m_device(std::move(device))
{}

uint64_t DeviceClock::AskFrequency() const
{
    constexpr uint64_t usual = 10'000'000, highest = 10 * nanoseconds;
    uint64_t frequency = 0;
    size_t size = sizeof frequency;
    INFO_DATATYPE type = INFO_DATATYPE_UNKNOWN;
    const GC_ERROR code =
        m_device.producer->DevGetInfo(m_device.handle, DEVICE_INFO_TIMESTAMP_FREQUENCY, &type, &frequency, &size);
    // An error, 0 or more than 10 GHz gives 10 MHz, so the caller never divides by 0.
    return code || frequency == 0 || frequency > highest ? usual : frequency;
}

uint64_t DeviceClock::GetNanoseconds(uint64_t ticks) const
{
    if (m_frequency == 0)
        m_frequency = AskFrequency();
    const uint64_t frequency = m_frequency;
    // Whole seconds and the rest are converted apart, as ticks * 10^9 would soon overflow. The
    // rest is below 10^10, so its product fits. At 10 MHz, 25,000,003 ticks give 2 s + 500,000,300
    // ns.
    return ticks / frequency * nanoseconds + ticks % frequency * nanoseconds / frequency;
}

} // namespace Vexmora
