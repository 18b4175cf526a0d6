#pragma once

#include <kernels/Threads.h>

#include <chrono>
#include <utility>

/// While it lives, another thread helps with pictures for each such piece of work: always with 0.
class SharingFrom
{
public:
    explicit SharingFrom(std::chrono::nanoseconds work)
        : m_usually(std::exchange(Vexmora::Kernels::workPerHelper, work))
    {}
    ~SharingFrom() { Vexmora::Kernels::workPerHelper = m_usually; }
    SharingFrom(const SharingFrom&) = delete;
    SharingFrom& operator=(const SharingFrom&) = delete;

private:
    const std::chrono::nanoseconds m_usually;
};

/// Does work on pictures on the caller's thread alone.
template <class Work>
auto Alone(const Work& work)
{
    const SharingFrom never(std::chrono::hours(1));
    return work();
}

/// Does work on pictures on all cores, however small they are.
template <class Work>
auto Shared(const Work& work)
{
    const SharingFrom always(std::chrono::hours(0));
    return work();
}
