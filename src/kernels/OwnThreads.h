#pragma once
// Threads for the library's own work. They are guests in the application's process: they run on the cores that it was given at
// its start, with the priority of its main thread, and leave all signals to the application.

#include <functional>

namespace Vexmora::Kernels {

/// The cores that the process was given at its start.
int CountCores();

/// Whether the calling thread gets a core as soon as the library's own threads do. Another one had better not wait for them, nor
/// they for it.
bool HasMainThreadsPriority();

/// Gives the calling thread the priority that the main thread has now.
/// @returns false when it may not have that: it is higher than its own
bool TakeMainThreadsPriority();

/// Starts a thread that ends with its work.
/// @returns false when there is none to be had: there are too many, or the caller's priority is lower than the main thread's, and
/// the new one would keep it
bool StartThread(const std::function<void()>& work);

} // namespace Vexmora::Kernels
