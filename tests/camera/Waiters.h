#pragma once

#include <tests/support/SystemTest.h>

#include <future>
#include <string>
#include <vector>

/// Starts threads that wait for images on a camera that sends none, and returns when each has come to the producer's wait.
/// Each gives the failure that its wait ended with.
inline std::vector<std::future<std::string>> StartWaiters(const Simulation& simulate, const Vexmora::CameraPtr& camera,
                                                          int threads)
{
    const auto countWaits = [&] { return simulate("count EventGetData:1"); };
    const int before = countWaits();
    std::vector<std::future<std::string>> waiters;
    for (int i = 0; i < threads; ++i)
        waiters.push_back(std::async(std::launch::async, [camera, i] {
            return GetFailure([&] { i % 2 ? void(camera->GetNextImageSync()) : void(camera->GetNextImage()); });
        }));
    EXPECT_TRUE(Eventually([&] { return countWaits() >= before + threads; }));
    return waiters;
}
