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
        bool needsRelease = false; ///< a trigger releases the acquisition
        bool isTriggered = false;  ///< frames come on triggers

        bool operator==(const Timing&) const = default;
    };
    struct Frame
    {
        uint64_t id;
        TimePoint time;
    };

    void Start(TimePoint now, const Timing& timing, std::optional<uint64_t> frames);
    void Stop() { m_isRunning = false; }
    /// Makes the frame that is being exposed the last one. False when there is none.
    bool EndWithExposure(TimePoint now);
    /// Gives up that last frame if it is still to come.
    void DropLastExposure() { m_isRunning = m_isRunning && !m_isEnding; }
    void Change(TimePoint now, const Timing& timing);

    /// The trigger that the acquisition waits for.
    void Release(TimePoint now);
    /// A trigger for this many frames. It is ignored when it comes before the exposures that earlier ones have started are over,
    /// or with an overlap, before the last of them has begun.
    void Trigger(TimePoint now, uint64_t frames, bool mayOverlap);

    /// The oldest frame that has fallen due and wasn't taken yet.
    std::optional<Frame> Take(TimePoint now);
    std::optional<TimePoint> NextTime() const;

    /// The next frame, if the camera sends whenever there is room.
    std::optional<Frame> TakeFree(TimePoint now);

    uint64_t LastFrame() const { return m_last; }
    bool IsRunning() const { return m_isRunning && !IsExhausted(); }
    /// Whether nothing happens until the acquisition is released.
    bool AwaitsRelease() const { return IsRunning() && m_timing.needsRelease && !m_isReleased; }
    bool IsActive() const { return IsRunning() && !AwaitsRelease(); }
    /// Whether nothing happens until the next trigger for frames.
    bool AwaitsTrigger() const { return IsActive() && m_timing.isTriggered && m_triggered.empty(); }
    /// Whether a frame is being exposed.
    bool IsExposing(TimePoint now) const;

private:
    bool IsExhausted() const { return m_limit && m_last >= *m_limit; }
    bool RunsFreely() const { return IsActive() && !m_timing.isTriggered; }

    Timing m_timing;
    bool m_isRunning = false;
    bool m_isEnding = false; ///< with the frame that is being exposed
    bool m_isReleased = false;
    uint64_t m_last = 0; ///< number of the latest frame
    std::optional<uint64_t> m_limit;
    TimePoint m_next;
    std::deque<TimePoint> m_triggered; ///< ends of the exposures that triggers have started
};

} // namespace Simulator
