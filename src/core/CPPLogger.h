#pragma once

#include <core/LoggingEventRecord.h>

#include <log4cpp/AppenderSkeleton.hh>
#include <log4cpp/Category.hh>

#include <array>
#include <atomic>
#include <chrono>
#include <istream>
#include <mutex>
#include <ostream>
#include <string>
#include <string_view>
#include <vector>

namespace Vexmora {

/// Called on the thread that logs, once that has left the library (LogEventHold). It may use the library: what it logs
/// itself goes to the console and the file only.
using LoggingCallback = void (*)(const LoggingEventRecord& event);

/// Which part of the SDK logs; each has a property file and log4cpp categories of its own.
enum LoggerType { LOGGER_GENTL = 0, LOGGER_LIBRARY = 1, LOGGER_NET = 2 };

/// The one logger of the process, over log4cpp. A property file in the current folder configures it when it is first used.
///
/// It is never destroyed. When the process ends, messages that come after log4cpp's own end vanish.
class CPPLogger
{
public:
    /// Gives the logger. The first call makes it, with the property file of its type. A file that can't be used,
    /// such as one that names a missing environment variable, is reported on the standard output and left out.
    static CPPLogger& GetLoggerInstance(int type);

    /// Handlers get every message. Console and file get the library's own failures once a minute for each text: the time-outs of
    /// a program that waits for triggers would push all else out of the log.
    void LogMessage(int priority, int type, const std::string& message, const std::string& serial, bool isOwnFailure);

    void RegisterLoggingCallback(LoggingCallback callback); ///< once, however often it is called
    /// Removes all callbacks, without creating the logger for that. Calls that have begun run to their end.
    static void ClearLoggingCallbacks();
    void SetCallbackPriority(int priority);
    int GetCallbackPriority() const { return m_callbackPriority; }

    /// Whether the library's messages of this priority are written anywhere. Costs next to nothing.
    static bool IsEnabled(int priority) { return priority <= s_threshold.load(std::memory_order_relaxed); }

private:
    friend class LogEventHold;

    /// Hands the events of a callback category to the thread's hold: log4cpp has its locks taken here.
    class QRBAppender : public log4cpp::AppenderSkeleton
    {
    public:
        QRBAppender();
        void close() override {}
        bool requiresLayout() const override { return true; }
        void setLayout(log4cpp::Layout* layout) override;

    protected:
        void _append(const log4cpp::LoggingEvent& event) override;
    };

    struct Channel
    {
        log4cpp::Category* console; ///< null for the .NET layer
        log4cpp::Category* callback;
        log4cpp::Category* file;
    };

    struct AtExit;

    explicit CPPLogger(int type);
    void Configure(int type);
    bool ReadPropertyLines(std::istream& properties, std::ostream& text);
    void ExpandPropertyLine(std::string& line);
    void TestLogFileAccess(const std::string& path);
    void Write(const Channel& channel, log4cpp::Priority::Value priority, const std::string& text, bool isOwnFailure);
    std::vector<LoggingCallback> GetCallbacks();
    void MakeChannels(int type);
    /// Edits the callbacks or their priority, and what follows from them.
    template <class Edit>
    void Change(Edit&& edit);

    static AtExit s_atExit;
    static std::atomic<int> s_threshold;

    std::atomic<bool> m_fileLogging{true};
    std::atomic<bool> m_accessNoticeGiven{false};
    std::atomic<bool> m_hasCallbacks{false};
    std::atomic<int> m_callbackPriority{log4cpp::Priority::DEBUG};
    std::array<Channel, 3> m_channels = {}; // by logger type; log4cpp destroys the categories when the process ends

    std::mutex m_mutex; // guards the callbacks and what Change makes of them; never held during a call
    std::vector<LoggingCallback> m_callbacks;
};

/// Whether this process asks for the text for the first time in this minute. Of texts that share a place in the table, each
/// counts as new when it follows another.
bool IsNewIn(std::chrono::minutes minute, std::string_view text);

/// The local time of a log message: "2026-01-31 23:59:59,999".
std::string FormatLogTimestamp(const log4cpp::TimeStamp& time);

} // namespace Vexmora
