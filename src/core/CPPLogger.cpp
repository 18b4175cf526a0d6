#include <core/CPPLogger.h>

#include <core/LogConfigurator.h>
#include <core/LogEventHold.h>
#include <core/ProcessEnd.h>
#include <core/Text.h>

#include <ext/stdio_filebuf.h>
#include <fcntl.h>
#include <log4cpp/Configurator.hh>
#include <platform/os/FailureOf.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <functional>
#include <iostream>
#include <memory>
#include <pthread.h>
#include <shared_mutex>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace Vexmora {

using log4cpp::Category;
using log4cpp::Priority;

namespace {

struct ChannelNames
{
    const char* propertyFile;
    const char* console;
    const char* callback;
    const char* file;
};

constexpr ChannelNames names[] = {
    {"./log4cpp.gentl.property", "GenTLConsole", "GenTLCallback", "GenTL"},
    {"./log4cpp.vexmora.property", "VexmoraConsole", "VexmoraCallback", "Vexmora"},
    {"./log4cpp.vexmoranet.property", nullptr, "VexmoraNETCallback", "VexmoraNET"},
};

/// Shared by every thread that writes; a fork and the end of the process take it alone.
std::shared_timed_mutex& WritingMutex()
{
    static auto& mutex = *new std::shared_timed_mutex; // outlives every static object that may log
    return mutex;
}

std::mutex& CreationMutex()
{
    static auto& mutex = *new std::mutex; // guards the making of the logger
    return mutex;
}

std::atomic<CPPLogger*> logger{nullptr};
std::atomic<bool> closed{false};

thread_local bool insideCallback = false;

/// A child that was forked while another thread wrote would find log4cpp's locks taken for ever. So a fork waits for that line.
void KeepWritersOutOfForks()
{
    static thread_local bool isLocked = false;
    pthread_atfork([] { isLocked = WritingMutex().try_lock_for(std::chrono::seconds(1)); },
                   [] {
                       if (isLocked)
                           WritingMutex().unlock();
                   },
                   [] { std::construct_at(&WritingMutex()); }); // the child's thread doesn't count as the lock's owner
}

/// A property file has this process overwrite the files that it names. So it must not come from a stranger: neither through a
/// folder where everybody may write, nor from a user who has started a program that runs with another user's rights.
void RequireTrusted(int propertyFile)
{
    struct stat opened, folder;
    if (::fstat(propertyFile, &opened) != 0 || !S_ISREG(opened.st_mode))
        throw log4cpp::ConfigureFailure("The property file is not a regular file.");
    if (::getuid() != ::geteuid() || ::getgid() != ::getegid())
        throw log4cpp::ConfigureFailure("A program with another user's rights takes no property file.");
    const bool isOwn = opened.st_uid == 0 || opened.st_uid == ::geteuid();
    if (!isOwn && (::stat(".", &folder) != 0 || (folder.st_mode & S_IWOTH)))
        throw log4cpp::ConfigureFailure("The property file is another user's, in a folder where everybody may write.");
}

std::string ReadLoggerEnvironmentVariable(const std::string& name)
{
    const char* value = std::getenv(name.c_str());
    if (!value)
        throw log4cpp::ConfigureFailure("Environment variable not found. Name: " + name);
    return value;
}

} // namespace

// Until the logger exists every priority is enabled, so that the first message creates it.
std::atomic<int> CPPLogger::s_threshold{Priority::NOTSET};

/// Ends logging before log4cpp destroys its categories. This object is constructed when the library is loaded, right after the
/// categories, so it is destroyed just before them and after every other object that may still log.
struct CPPLogger::AtExit
{
    AtExit()
    {
        Category::getRoot();
        KeepWritersOutOfForks();
    }
    ~AtExit()
    {
        closed = true;
        s_threshold = -1;
        // A thread that still writes gets a moment to end its line. One that called exit() while it was writing never will.
        std::unique_lock lastLines(WritingMutex(), std::chrono::seconds(1));
    }
};
CPPLogger::AtExit CPPLogger::s_atExit;

CPPLogger& CPPLogger::GetLoggerInstance(int type)
{
    if (CPPLogger* made = logger.load(std::memory_order_acquire))
        return *made;
    std::lock_guard lock(CreationMutex());
    if (!logger)
        logger = new CPPLogger(type);
    return *logger;
}

CPPLogger::CPPLogger(int type)
{
    MakeChannels(type);
    Change([] {});
}

void CPPLogger::MakeChannels(int type)
{
    std::shared_lock writing(WritingMutex());
    if (closed)
        return;
    Configure(type);
    for (size_t i = 0; i < m_channels.size(); ++i) {
        Channel& channel = m_channels[i];
        channel.console = names[i].console ? &Category::getInstance(names[i].console) : nullptr;
        channel.callback = &Category::getInstance(names[i].callback);
        channel.file = &Category::getInstance(names[i].file);
        for (Category* category : {channel.console, channel.callback, channel.file})
            if (category)
                category->setAdditivity(false);         // no message reaches a parent category
        channel.callback->addAppender(new QRBAppender); // the category owns it
    }
}

void CPPLogger::Configure(int type)
{
    if (type < 0 || type >= std::ssize(names))
        return;
    // O_NONBLOCK: a named pipe would wait for its writer.
    __gnu_cxx::stdio_filebuf<char> file(::open(names[type].propertyFile, O_RDONLY | O_CLOEXEC | O_NONBLOCK), std::ios::in);
    if (!file.is_open())
        return;
    std::istream properties(&file);
    std::stringstream text;
    try {
        RequireTrusted(file.fd());
        if (ReadPropertyLines(properties, text))
            configureFromStream(text);
    } catch (const log4cpp::ConfigureFailure& caught) {
        std::cout << "Configure Problem!!! " << caught.what() << std::endl;
    }
}

bool CPPLogger::ReadPropertyLines(std::istream& properties, std::ostream& text)
{
    for (std::string line; std::getline(properties, line);) {
        if (!line.empty() && line.front() != '#')
            ExpandPropertyLine(line);
        text << line << '\n';
    }
    return text.good();
}

/// Environment variables stand in the names of log files: their folders are made, and a file that can't be written is noted.
void CPPLogger::ExpandPropertyLine(std::string& line)
{
    if (!ExpandVariables(line, ReadLoggerEnvironmentVariable))
        return;
    constexpr const char* blanks = " \t\r";
    std::string path = line.substr(line.rfind('=') + 1);
    path.erase(0, path.find_first_not_of(blanks));
    path.erase(path.find_last_not_of(blanks) + 1);

    std::error_code failure;
    if (const size_t separator = path.find_last_of("/\\"); separator != std::string::npos && separator > 0) {
        std::filesystem::create_directories(path.substr(0, separator), failure);
        if (failure)
            throw log4cpp::ConfigureFailure(std::filesystem::filesystem_error("create_directories", path, failure).what());
    }
    if (std::filesystem::exists(path, failure))
        TestLogFileAccess(path);
}

void CPPLogger::TestLogFileAccess(const std::string& path)
{
    if (std::FILE* file = std::fopen(path.c_str(), "r+"))
        std::fclose(file);
    else
        m_fileLogging = false;
}

void CPPLogger::LogMessage(int priority, int type, const std::string& message, const std::string& serial, bool isOwnFailure)
{
    if (type < 0 || type >= std::ssize(m_channels))
        return;
    const LogEventHold hold;
    std::shared_lock writing(WritingMutex());
    if (!closed)
        Write(m_channels[type], priority, serial.empty() ? message : "[SN:" + serial + "] " + message, isOwnFailure);
}

void LogEventHold::Deliver() noexcept
{
    if (ProcessEnd::IsCutOff()) // in a forked child the locks of callbacks that ran in its parent may be taken for ever
        return;
    const bool wasInside = std::exchange(insideCallback, true);
    for (const LoggingEventRecord& event : m_events) {
        Os::FailureInDestructor([&] { // the operation that logged has its own result or failure to report
            for (const LoggingCallback callback : logger.load()->GetCallbacks())
                callback(event);
        });
    }
    insideCallback = wasInside;
}

void CPPLogger::Write(const Channel& channel, Priority::Value priority, const std::string& text, bool isOwnFailure)
{
    const auto uptime = std::chrono::steady_clock::now().time_since_epoch();
    const bool isWritten = !isOwnFailure || IsNewIn(std::chrono::floor<std::chrono::minutes>(uptime), text);
    if (channel.console && isWritten)
        channel.console->log(priority, text);
    if (m_hasCallbacks && !insideCallback) {
        channel.callback->log(priority, text);
        if (!m_fileLogging && !m_accessNoticeGiven.exchange(true))
            channel.callback->log(Priority::ERROR, std::string("Problem accessing log file. Access is Denied."));
    }
    if (m_fileLogging && isWritten)
        channel.file->log(priority, text);
}

bool IsNewIn(std::chrono::minutes minute, std::string_view text)
{
    static constinit std::array<std::atomic<size_t>, 1 << 16> latest{}; // takes only the memory of the places in use
    const size_t hash = std::hash<std::string_view>()(text);
    const size_t now = hash + (size_t(::getpid()) << 32) + size_t(minute.count()); // a forked child begins anew
    return latest[hash % latest.size()].exchange(now, std::memory_order_relaxed) != now;
}

void CPPLogger::RegisterLoggingCallback(LoggingCallback callback)
{
    Change([&] {
        if (std::ranges::find(m_callbacks, callback) == m_callbacks.end())
            m_callbacks.push_back(callback);
    });
}

void CPPLogger::ClearLoggingCallbacks()
{
    if (CPPLogger* const made = logger)
        made->Change([&] { made->m_callbacks.clear(); });
}

std::vector<LoggingCallback> CPPLogger::GetCallbacks()
{
    std::lock_guard lock(m_mutex);
    return m_callbacks;
}

void CPPLogger::SetCallbackPriority(int priority)
{
    Change([&] { m_callbackPriority = priority; });
}

template <class Edit>
void CPPLogger::Change(Edit&& edit)
{
    std::shared_lock writing(WritingMutex()); // comes first: no fork happens while the other one is taken
    std::lock_guard lock(m_mutex);
    edit();
    m_hasCallbacks = !m_callbacks.empty();
    if (closed)
        return;
    for (const Channel& channel : m_channels)
        channel.callback->setPriority(m_callbackPriority);
    const Channel& library = m_channels[LOGGER_LIBRARY];
    int threshold = std::max(library.console->getChainedPriority(), library.file->getChainedPriority());
    if (m_hasCallbacks)
        threshold = std::max(threshold, library.callback->getChainedPriority());
    s_threshold = threshold;
}

CPPLogger::QRBAppender::QRBAppender()
    : AppenderSkeleton("QRBAppender")
{
    setThreshold(Priority::DEBUG);
}

void CPPLogger::QRBAppender::setLayout(log4cpp::Layout* layout) { delete layout; } // events are delivered unformatted

void CPPLogger::QRBAppender::_append(const log4cpp::LoggingEvent& event)
{
    if (LogEventHold* const hold = LogEventHold::s_outermost)
        hold->m_events.push_back({event.categoryName, event.message, event.ndc, event.threadName,
                                  FormatLogTimestamp(event.timeStamp), Priority::getPriorityName(event.priority),
                                  event.priority});
}

std::string FormatLogTimestamp(const log4cpp::TimeStamp& time)
{
    const time_t seconds = time.getSeconds();
    tm local{};
    ::localtime_r(&seconds, &local);
    char text[100];
    const size_t length = std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local);
    std::snprintf(text + length, sizeof text - length, ",%03d", time.getMilliSeconds());
    return text;
}

} // namespace Vexmora
