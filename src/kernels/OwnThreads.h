#pragma once
// Threads for the library's own work. They are guests in the application's process: they run as its main thread did when the
// first of them was wanted, on the same cores and with the same priority, and leave all signals to the application.

#include <functional>

namespace Vexmora::Kernels {

/// The cores that the main thread may use.
int CountCores();

/// Whether the calling thread gets a core as soon as the library's own threads do. Another one had better not wait for them, nor
/// they for it.
bool HasMainThreadsPriority();

/// Starts a thread that ends with its work.
/// @returns false when there is none to be had: there are too many, or the caller's priority isn't the main thread's, which the
/// new one would lack too
bool StartThread(const std::function<void()>& work);

} // namespace Vexmora::Kernels
