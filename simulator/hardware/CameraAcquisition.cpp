/*
 * Decides when a camera sends and what it reports about that. The registers supply the timing, the
 * frame clock works out from it when frames fall due, and triggers or new settings reach the clock
 * through here. After such a change onWake is called, because the time of the next frame may have
 * moved. NextDue and NextFree take frames from the clock and pass them to Announce, which lets
 * automatic settings, counters and events react.
 */
#include <simulator/hardware/Camera.h>

#include <simulator/base/Numbers.h>
#include <simulator/hardware/AutomaticFeatures.h>
#include <simulator/hardware/Counters.h>

#include <algorithm>

namespace Simulator {
namespace {

constexpr int64_t on = 1; ///< value of the entry "On"

Duration Microseconds(double value)
{
    return std::chrono::duration_cast<Duration>(std::chrono::duration<double, std::micro>(value));
}

} // namespace

/// Tells the clock of a new frame rate, exposure or trigger mode.
void Camera::ChangePace()
{
    m_clock.Change(Clock::now(), ReadTiming());
    if (onWake)
        onWake();
}

FrameClock::Timing Camera::ReadTiming() const
{
    const Registers& registers = m_remote.registers;
    FrameClock::Timing timing;
    timing.exposure = Microseconds(registers.Float("ExposureTime"));
    // Turns a rate into a period: 50 frames a second give 1e6 / 50 = 20000 microseconds. An
    // unpaced camera leaves the period at its default.
    if (!registers.Integer("SimulatorUnpaced"))
        timing.period = Microseconds(1e6 / registers.Float("AcquisitionResultingFrameRate"));
    // Kept apart from the frame triggers below, since its signal ends in Release and not in the
    // clock's Trigger.
    timing.needsRelease = IsTriggerOn("AcquisitionStart");
    timing.isTriggered = IsTriggerOn("FrameStart") || IsTriggerOn("FrameBurstStart");
    return timing;
}

bool Camera::IsTriggerOn(std::string_view trigger) const
{
    const Registers& registers = m_remote.registers;
    // Names the selector's entry itself, so the answer doesn't depend on where the client has left
    // TriggerSelector.
    return registers.IntegerFor("TriggerMode", {{"TriggerSelector", EntryValue(registers, "TriggerSelector", trigger)}}) == on;
}

void Camera::StartSending()
{
    const Registers& registers = m_remote.registers;
    const int64_t mode = registers.Integer("AcquisitionMode");
    // Stays empty in other modes, which sets the clock no number of frames.
    std::optional<uint64_t> frames;
    if (mode == EntryValue(registers, "AcquisitionMode", "SingleFrame"))
        frames = 1;
    else if (mode == EntryValue(registers, "AcquisitionMode", "MultiFrame"))
        frames = uint64_t(registers.Integer("AcquisitionFrameCount"));
    m_clock.Start(Clock::now(), ReadTiming(), frames);
    Notify("AcquisitionStart", 0);
    if (onWake)
        onWake();
}

void Camera::StopSending()
{
    m_clock.Stop();
    m_remote.registers.Set("TLParamsLocked", int64_t{0});
}

void Camera::Trigger(TimePoint now, std::string_view source)
{
    for (const Entry& trigger : EntriesOf(m_remote.registers, "TriggerSelector"))
        Trigger(now, source, trigger.name);
}

// Ignores the signal unless this trigger is on and set to this source. The delay counts from the
// signal's time, not from the moment of the call.
void Camera::Trigger(TimePoint now, std::string_view source, std::string_view trigger)
{
    const Registers& registers = m_remote.registers;
    const Registers::Selection selection = {{"TriggerSelector", EntryValue(registers, "TriggerSelector", trigger)}};
    if (!IsTriggerOn(trigger) ||
        registers.IntegerFor("TriggerSource", selection) != EntryValue(registers, "TriggerSource", source))
        return;
    const TimePoint time = now + Microseconds(registers.FloatFor("TriggerDelay", selection));
    const bool mayOverlap =
        registers.IntegerFor("TriggerOverlap", selection) == EntryValue(registers, "TriggerOverlap", "PreviousFrame");
    // FrameStart asks for one frame for each signal, a burst for as many as the register says:
    // with a count of 3, one signal gives three frames.
    if (trigger == "AcquisitionStart")
        m_clock.Release(time);
    else
        m_clock.Trigger(time, trigger == "FrameStart" ? 1 : uint64_t(registers.Integer("AcquisitionBurstFrameCount")),
                        mayOverlap);
    if (onWake)
        onWake();
}

bool Camera::AcceptsAction(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask) const
{
    // Both keys must be equal, but the masks need just one common bit: 6 and 3 share bit 1 and
    // match, 4 and 3 share none.
    const Registers& registers = m_remote.registers;
    return registers.Integer("ActionDeviceKey") == deviceKey && registers.Integer("ActionGroupKey") == groupKey &&
           (registers.Integer("ActionGroupMask") & groupMask) != 0;
}

std::optional<FrameClock::Frame> Camera::NextDue(TimePoint now)
{
    std::optional<FrameClock::Frame> frame = m_clock.Take(now);
    if (frame)
        Announce(*frame);
    return frame;
}

std::optional<FrameClock::Frame> Camera::NextFree(TimePoint now)
{
    std::optional<FrameClock::Frame> frame = m_clock.TakeFree(now);
    if (frame)
        Announce(*frame);
    return frame;
}

void Camera::Announce(const FrameClock::Frame& frame)
{
    // Has to come first, as it brings m_adjusts and m_counts up to date with the registers.
    RefreshImages();
    // An adjustment may alter the exposure time, of which the clock has a copy, so a change is
    // passed on.
    if (m_adjusts && AutomaticFeatures::Adjust(m_remote.registers))
        ChangePace();
    if (m_counts)
        Counters::Count(m_remote.registers);
    Notify("ExposureEnd", frame.id);
    if (!m_clock.IsRunning())
        Notify("AcquisitionEnd", frame.id); // it was the last one
}

/// Sends an event that clients can switch on.
void Camera::Notify(std::string_view event, uint64_t frame)
{
    if (IsNotified(event))
        SendEvent(event, NumberBytes(frame, 8, false));
}

bool Camera::IsNotified(std::string_view event) const
{
    const Registers& registers = m_remote.registers;
    return registers.IntegerFor("EventNotification", {{"EventSelector", EntryValue(registers, "EventSelector", event)}}) == on;
}

bool Camera::SendsEvents() const
{
    return std::ranges::any_of(EntriesOf(m_remote.registers, "EventSelector"),
                               [this](const Entry& event) { return IsNotified(event.name); });
}

void Camera::SendEvent(std::string_view name, std::string_view payload)
{
    // The name must be one of DeviceEvents(), which supplies the ID.
    const uint16_t id = std::ranges::find(DeviceEvents(), name, &DeviceEvent::name)->id;
    const bool isGev = m_model.transport == Transport::GigEVision;
    // A GigE Vision message has 2 + 2 + 4 + 8 = 16 big-endian bytes before the payload. Other
    // transports lack the 4 bytes of channel and block and use little-endian: 12 bytes.
    const std::string reserved(2, '\0'), channelAndBlock(isGev ? 4 : 0, '\0');
    const std::string time = NumberBytes(Nanoseconds(Clock::now()), 8, isGev);
    if (onEvent)
        onEvent(reserved + NumberBytes(id, 2, isGev) + channelAndBlock + time + std::string(payload));
}

} // namespace Simulator
