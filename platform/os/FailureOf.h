#pragma once

#include <pthread.h>
#include <unistd.h>

#include <exception>

namespace Os {

/// Whether this thread is being ended by pthread_exit or pthread_cancel. It unwinds, and never comes back from that.
inline thread_local bool isThreadEnding = false;

/// Runs a step and gives what it has thrown, or null. To be used in place of `catch (...)` wherever a client's code may run: that
/// also catches the end of the thread, which is no failure and has to pass, or the process aborts. Python ends other threads in
/// this way when a script is over.
template <class Step>
std::exception_ptr FailureOf(Step&& step)
{
    try {
        step();
        return nullptr;
    } catch (...) {
        std::exception_ptr failure = std::current_exception();
        if (failure)
            return failure;
        isThreadEnding = true; // no exception: abi::__forced_unwind
        throw;
    }
}

/// The same for steps that a destructor may take, out of which no thread can unwind. It can't be cancelled there; one that calls
/// pthread_exit all the same stays where it is, like a callback that never returns.
template <class Step>
std::exception_ptr FailureInDestructor(Step&& step) noexcept
{
    int cancelState = 0;
    pthread_setcancelstate(PTHREAD_CANCEL_DISABLE, &cancelState);
    try {
        std::exception_ptr failure = FailureOf(step);
        pthread_setcancelstate(cancelState, nullptr);
        return failure;
    } catch (...) {
        for (;;)
            ::pause();
    }
}

} // namespace Os
