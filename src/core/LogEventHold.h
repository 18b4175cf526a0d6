#pragma once

#include <core/LoggingEventRecord.h>

#include <vector>

namespace Vexmora {

/// Keeps what this thread logs from the logging callbacks until its outermost hold ends; console and file get it at once.
///
/// Messages come from the middle of the library's work, and a client's callback may call the library. So every operation that
/// clients call makes a hold before it takes a lock.
class LogEventHold
{
public:
    LogEventHold()
    {
        if (!s_outermost)
            s_outermost = this;
    }
    ~LogEventHold()
    {
        if (s_outermost != this)
            return;
        s_outermost = nullptr;
        if (!m_events.empty())
            Deliver();
    }
    LogEventHold(const LogEventHold&) = delete;
    LogEventHold& operator=(const LogEventHold&) = delete;

private:
    friend class CPPLogger;

    void Deliver() noexcept;

    inline static constinit thread_local LogEventHold* s_outermost = nullptr;
    std::vector<LoggingEventRecord> m_events;
};

} // namespace Vexmora
