#pragma once

#include <platform/features/Interfaces.h>

#include <chrono>

namespace GenApi_3_0 {

/// Executes a command and waits until the device has done it. TimeoutException after the given time.
void ExecuteAndWait(ICommand& command, std::chrono::milliseconds patience);

} // namespace GenApi_3_0
