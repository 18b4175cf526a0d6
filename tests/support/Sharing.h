#pragma once

#include <kernels/Threads.h>

#include <utility>

/// While it lives, work on pictures is shared with the other cores if it takes that long on one: always from 0 on.
class SharingFrom
{
public:
    explicit SharingFrom(std::chrono::microseconds work)
        : m_usually(std::exchange(Vexmora::Kernels::worthSharing, work))
    {}
    ~SharingFrom() { Vexmora::Kernels::worthSharing = m_usually; }
    SharingFrom(const SharingFrom&) = delete;
    SharingFrom& operator=(const SharingFrom&) = delete;

private:
    const std::chrono::microseconds m_usually;
};
