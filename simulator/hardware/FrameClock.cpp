/*
 * Keeps due times as the ends of exposures: m_next in a free run, the queue m_triggered with
 * triggers. Start sets them up, Release and Trigger move them on, and Take hands out one due frame
 * per call. Limits count frames taken, so an acquisition doesn't run out until its last frame is
 * fetched.
 */
#include <simulator/hardware/FrameClock.h>

#include <algorithm>
#include <utility>

namespace Simulator {

void FrameClock::Start(TimePoint now, const Timing& timing, std::optional<uint64_t> frames)
{
    m_timing = timing;
    m_isRunning = true;
    m_isEnding = false;
    m_isReleased = false;
    m_last = 0;
    m_limit = frames;
    m_next = now + timing.exposure;
    m_triggered.clear();
}

bool FrameClock::EndWithExposure(TimePoint now)
{
    // A free run without a period counts as exposing but has no due frame to finish, hence the
    // check of NextTime. After 7 taken frames the limit becomes 8.
    m_isEnding = NextTime() && IsExposing(now);
    if (m_isEnding)
        m_limit = m_last + 1;
    return m_isEnding;
}

/// The next frame keeps its distance from the one before: a client that changes settings again and again doesn't put it off.
void FrameClock::Change(TimePoint now, const Timing& timing)
{
    // Must be asked before m_timing is replaced, since the answer depends on it.
    const bool ranFreely = RunsFreely();
    const Timing before = std::exchange(m_timing, timing);
    if (!timing.isTriggered)
        m_triggered.clear();
    if (!ranFreely || !before.period)
        m_next = now + timing.exposure;
    else if (timing.period && timing.period != before.period)
        m_next = std::max(now, m_next + (*timing.period - *before.period));
}

void FrameClock::Release(TimePoint now)
{
    if (!AwaitsRelease())
        return;
    m_isReleased = true;
    m_next = now + m_timing.exposure;
}

void FrameClock::Trigger(TimePoint now, uint64_t frames, bool mayOverlap)
{
    // If the last exposure of 10 ms ends at 50 ms, a trigger counts from 50 ms on, or from 40 ms
    // with overlap. At 40 ms its own exposure then ends at 60 ms.
    const TimePoint free = m_triggered.empty() ? now : m_triggered.back();
    if (!IsActive() || now < free - (mayOverlap ? m_timing.exposure : Duration()))
        return;
    TimePoint time = std::max(now, free) + m_timing.exposure;
    for (uint64_t i = 0; i < frames; ++i, time += m_timing.period.value_or(m_timing.exposure))
        m_triggered.push_back(time);
}

std::optional<TimePoint> FrameClock::NextTime() const
{
    if (!IsActive())
        return {};
    if (m_timing.isTriggered)
        return m_triggered.empty() ? std::nullopt : std::optional(m_triggered.front());
    return m_timing.period ? std::optional(m_next) : std::nullopt;
}

std::optional<FrameClock::Frame> FrameClock::Take(TimePoint now)
{
    const std::optional<TimePoint> time = NextTime();
    if (!time || *time > now)
        return {};
    if (m_timing.isTriggered)
        m_triggered.pop_front();
    else
        m_next += *m_timing.period;
    return Frame{++m_last, *time};
}

bool FrameClock::IsExposing(TimePoint now) const
{
    const std::optional<TimePoint> end = NextTime();
    return end ? *end - m_timing.exposure <= now : RunsFreely();
}

std::optional<FrameClock::Frame> FrameClock::TakeFree(TimePoint now)
{
    if (!RunsFreely() || m_timing.period)
        return {};
    return Frame{++m_last, now};
}

} // namespace Simulator
