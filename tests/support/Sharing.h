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
