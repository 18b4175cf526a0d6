#pragma once

#include <tests/support/Sharing.h>

#include <opencv2/core/utility.hpp>

/// While it lives, the library and OpenCV work on the threads that call them.
class OneThread
{
public:
    OneThread() { cv::setNumThreads(1); }
    ~OneThread() { cv::setNumThreads(-1); } // as at first
    OneThread(const OneThread&) = delete;
    OneThread& operator=(const OneThread&) = delete;

private:
    const SharingFrom m_never{std::chrono::hours(1)};
};
