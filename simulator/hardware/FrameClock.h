#pragma once

#include <chrono>
#include <cstdint>
#include <deque>
#include <optional>

namespace Simulator {

using Clock = std::chrono::steady_clock;
using TimePoint = Clock::time_point;
using Duration = Clock::duration;

/// Says when a camera sends its frames: at a steady rate, on triggers, or whenever somebody has room for one. It has no thread:
/// whoever wants to know asks what has fallen due until now.
class FrameClock
{
public:
    struct Timing
    {
        std::optional<Duration> period; ///< none: a frame whenever there is room
        Duration exposure{};
        bool isTriggered = false;

        bool operator==(const Timing&) const = default;
    };
    struct Frame
    {
        uint64_t id;
        TimePoint time;
    };

    void Start(TimePoint now, const Timing& timing, std::optional<uint64_t> frames);
    void Stop() { m_isRunning = false; }
    void Change(TimePoint now, const Timing& timing);

    /// A trigger that releases this many frames; without a number, all frames from now on. It is ignored when it comes before the
    /// exposures that earlier ones have released are over, or with an overlap, before the last of them has begun.
    void Trigger(TimePoint now, std::optional<uint64_t> frames, bool mayOverlap);

    /// The oldest frame that has fallen due and wasn't taken yet.
    std::optional<Frame> Take(TimePoint now);
    std::optional<TimePoint> NextTime() const;

    /// The next frame, if the camera sends whenever there is room.
    std::optional<Frame> TakeFree(TimePoint now);

    uint64_t LastFrame() const { return m_last; }
    bool IsRunning() const { return m_isRunning && !IsExhausted(); }
    /// Whether nothing happens until the next trigger.
    bool AwaitsTrigger() const { return IsRunning() && WaitsForTriggers() && m_triggered.empty(); }
    /// Whether a frame is being exposed.
    bool IsExposing(TimePoint now) const;

private:
    bool IsExhausted() const { return m_limit && m_last >= *m_limit; }
    bool WaitsForTriggers() const { return m_timing.isTriggered && !m_isReleased; }

    Timing m_timing;
    bool m_isRunning = false;
    bool m_isReleased = false; ///< one trigger was enough for all frames
    uint64_t m_last = 0;       ///< number of the latest frame
    std::optional<uint64_t> m_limit;
    TimePoint m_next;
    std::deque<TimePoint> m_triggered; ///< ends of the exposures that triggers have released
};

} // namespace Simulator
