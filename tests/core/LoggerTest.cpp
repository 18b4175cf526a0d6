/*
 * Exercises the logger from its property file to log files, callbacks, forked children and the end
 * of the process. The properties are read once in a process, so tests that depend on them run
 * through Alone, which gives each a new process and folder. The other tests share the logger of
 * this process and have to remove their callbacks again. What callbacks receive is gathered in
 * heard, and farewell acts after the test body, while the process is ending. Some tests skip the
 * property file and feed the configurator from a stream.
 */
#include <tests/support/Folder.h>

#include <core/CPPLogger.h>
#include <core/Failure.h>
#include <core/LogConfigurator.h>
#include <core/LoggerWrapper.h>
#include <vexmora/GenICam/GCUtilities.h>

#include <gtest/gtest.h>
#include <log4cpp/OstreamAppender.hh>
#include <netinet/in.h>
#include <platform/os/Files.h>
#include <sys/auxv.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <sstream>
#include <stdexcept>
#include <thread>
#include <vector>

using namespace Vexmora;

namespace {

using Lines = std::vector<std::string>;

/// The logger reads its properties once in a process, from the current folder: runs a test in a process and a folder of its own.
void Alone(const std::string& properties, const std::function<void(const Folder& folder)>& test)
{
    // This style starts the program anew for the child instead of only forking, so a logger
    // already made in this process isn't inherited.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Expectations that fail in the child reach the parent only through the exit code, hence
    // HasFailure. The inner braces end the folder's life first, because exit doesn't unwind the
    // stack. It does run static destructors, which farewell depends on.
    EXPECT_EXIT(
        {
            {
                const Folder folder;
                folder.Write("log4cpp.vexmora.property", properties);
                std::filesystem::current_path(folder.Path());
                test(folder);
            }
            std::exit(testing::Test::HasFailure());
        },
        testing::ExitedWithCode(0), "");
}

std::string LoggingTo(const std::string& fileName)
{
    // The comment names a variable that isn't set, so a reader that expands comments too would
    // report a problem. The category's DEBUG overrides the root's INFO and lets debug messages
    // into the file. A line consists of priority and message, such as "INFO text".
    return "# $(VEXMORA_TEST_MISSING) means nothing in a comment\n"
           "log4cpp.rootCategory=INFO\n"
           "log4cpp.category.Vexmora=DEBUG, file\n"
           "log4cpp.appender.file=FileAppender\n"
           "log4cpp.appender.file.fileName=" +
           fileName +
           "\n"
           "log4cpp.appender.file.layout=PatternLayout\n"
           "log4cpp.appender.file.layout.ConversionPattern=%p %m%n\n";
}

CPPLogger& Logger() { return CPPLogger::GetLoggerInstance(LOGGER_LIBRARY); }

// Starts out empty in a process made by Alone; tests that share a process clear it first.
Lines heard;
void Hear(const LoggingEventRecord& event) { heard.push_back(event.priorityName + ' ' + event.message); }

/// Destroyed after everything else in the process.
struct Farewell
{
    // Stays null unless a test sets it, so other runs end silently. Priority 101 is the earliest
    // open to applications, and what is constructed first is destroyed last.
    void (*say)() = nullptr;
    ~Farewell()
    {
        if (say)
            say();
    }
} farewell __attribute__((init_priority(101)));

void SayTooLate() { LoggerWrapper::LoggingError("too late"); }

} // namespace

TEST(Logger, WritesToTheFileOfItsProperties)
{
    // The path combines a variable, letters beyond ASCII and folders that don't exist yet.
    Alone(LoggingTo("$(VEXMORA_TEST_LOGS)/größe/new/vexmora.log"), [](const Folder& folder) {
        ::setenv("VEXMORA_TEST_LOGS", folder.Path().c_str(), 1);
        // The first message makes the logger read its properties, so the variable had to be set
        // before it.
        LoggerWrapper::LoggingDebug("first", "123");
        LoggerWrapper::LoggingFatal("last");
        EXPECT_EQ(folder.Read("größe/new/vexmora.log"), "DEBUG [SN:123] first\nFATAL last\n");
        // The message comes after the logger's end, and the process must still exit with 0.
        farewell.say = SayTooLate;
    });
}

TEST(Logger, WorksWithoutAPropertyFileThatNamesAMissingVariable)
{
    Alone(LoggingTo("$(VEXMORA_TEST_MISSING)/vexmora.log"), [](const Folder&) {
        testing::internal::CaptureStdout();
        LoggerWrapper::LoggingDebug("first"); // the library logs like this before it handles a removal
        Logger().RegisterLoggingCallback(Hear);
        const Place here{"Stream.cpp", "Vexmora::Stream::"};
        // Raise logs the failure before it throws. The explicit 7 replaces the line of this call
        // and keeps the expected text stable.
        EXPECT_THROW(Raise(here.At("StopStream", 7), VEXMORA_ERR_NO_DATA, "No buffers."), Exception);
        // The problem is printed only once, although the logger is used three times.
        EXPECT_EQ(testing::internal::GetCapturedStdout(),
                  "Configure Problem!!! Environment variable not found. Name: VEXMORA_TEST_MISSING\n");
        EXPECT_EQ(heard, Lines{"ERROR Vexo Trace: Stream.cpp, line 7, Vexmora::Stream::StopStream: Message = No buffers. Error "
                               "Code = VEXMORA_ERR_NO_DATA (-1008)"});
    });
}

TEST(Logger, ReportsFailuresWithAFullDisk)
{
    // This device can be opened, but every write to it fails as on a full disk.
    Alone(LoggingTo("/dev/full"), [](const Folder&) {
        Logger().RegisterLoggingCallback(Hear);
        const Place here{"Stream.cpp", "Vexmora::Stream::"};
        // The caller must get the failure that was raised, and the callback hears just that one,
        // without a second message about the disk.
        EXPECT_THROW(Raise(here.At("StartStream"), VEXMORA_ERR_NO_DATA, "No buffers."), Exception);
        EXPECT_EQ(heard.size(), 1u);
    });
}

TEST(Logger, IsNotMadeForAMessageAfterItsEnd)
{
    // Nothing logs during the test itself, so the farewell's message is the first of the process
    // and arrives when it is too late to set up a logger.
    Alone(LoggingTo("$(VEXMORA_TEST_MISSING)/vexmora.log"), [](const Folder&) { farewell.say = SayTooLate; });
}

TEST(Logger, HasAPriorityUntilTheProcessHasEnded)
{
    Alone("", [](const Folder&) {
        Logger().SetCallbackPriority(int(Priority::Warning));
        farewell.say = [] {
            const int before = Logger().GetCallbackPriority();
            Logger().SetCallbackPriority(int(Priority::Error));
            // The exit code is already chosen when this runs, so an expectation would go
            // unnoticed. Only ending the process at once can still report the failure.
            if (before != int(Priority::Warning) || Logger().GetCallbackPriority() != int(Priority::Error))
                std::_Exit(1);
        };
    });
}

TEST(Logger, RollsItsFileAsItsPropertiesSay)
{
    // A line like "Cam 1" takes 6 bytes with its line end, so the second one exceeds the 10 bytes
    // and makes the file roll. The filter admits only texts with "Cam".
    const std::string properties = "log4cpp.rootCategory=INFO\n"
                                   "log4cpp.category.Vexmora=INFO, file\n"
                                   "log4cpp.appender.file=org.apache.log4j.RollingFileAppender\n"
                                   "log4cpp.appender.file.fileName=logs/größe.log\n"
                                   "log4cpp.appender.file.maxFileSize=10\n"
                                   "log4cpp.appender.file.maxBackupIndex=10\n"
                                   "log4cpp.appender.file.compression=true\n"
                                   "log4cpp.appender.file.textFilter=Cam\n"
                                   "log4cpp.appender.file.layout=PatternLayout\n";
    Alone(properties, [](const Folder& folder) {
        std::filesystem::create_directory("logs");
        LoggerWrapper::LoggingInfo("Cam 1");
        std::filesystem::current_path("logs"); // the log stays where it was
        for (const char* message : {"Cam 2", "Cam 3", "System"})
            LoggerWrapper::LoggingInfo(message);
        // The category is set to INFO, so this message is dropped although it passes the filter.
        LoggerWrapper::LoggingDebug("Cam 4");
        // The index has two digits, like the 10 of maxBackupIndex.
        EXPECT_TRUE(std::filesystem::exists(folder.Path("logs/größe.log.01.zip")));
        EXPECT_EQ(folder.Read("logs/größe.log"), "Cam 3\n");
    });
}

TEST(Logger, TellsOnceThatItsFileCantBeWritten)
{
    Alone(LoggingTo("$(VEXMORA_TEST_LOGS)/folder"), [](const Folder& folder) {
        // A folder with the name of the log file makes opening it fail, for root as well.
        std::filesystem::create_directory(folder.Path("folder"));
        ::setenv("VEXMORA_TEST_LOGS", folder.Path().c_str(), 1);
        // The file already fails here, but the report must wait for somebody who can hear it.
        LoggerWrapper::LoggingInfo("nobody listens");
        Logger().RegisterLoggingCallback(Hear);
        LoggerWrapper::LoggingInfo("one");
        LoggerWrapper::LoggingInfo("two");
        // The report follows the message that ran into the problem and isn't repeated after the
        // next one.
        EXPECT_EQ(heard, (Lines{"INFO one", "ERROR Problem accessing log file. Access is Denied.", "INFO two"}));
    });
}

TEST(Logger, TellsWhichFileCantBeWrittenAndWritesTheOthers)
{
    for (const std::string type : {"FileAppender", "RollingFileAppender", "DailyRollingFileAppender"})
        Alone(LoggingTo("vexmora.log") + "log4cpp.appender.lost=" + type +
                  "\nlog4cpp.appender.lost.fileName=missing/vexmora.log\nlog4cpp.appender.lost.layout=SimpleLayout\n",
              [](const Folder& folder) {
                  // Capturing starts before the first message, since that is when the properties
                  // are read and the problem is printed.
                  testing::internal::CaptureStdout();
                  LoggerWrapper::LoggingInfo("text");
                  EXPECT_EQ(testing::internal::GetCapturedStdout(),
                            "Configure Problem!!! Can't write missing/vexmora.log: No such file or directory\n");
                  // One unusable appender must not cost the other its output.
                  EXPECT_EQ(folder.Read("vexmora.log"), "INFO text\n");
              });
}

TEST(Logger, LeavesTheRootToAnApplicationThatUsesIt)
{
    Alone(LoggingTo("vexmora.log"), [](const Folder& folder) {
        std::ostringstream written;
        log4cpp::OstreamAppender appender("application", &written);
        log4cpp::Category& root = log4cpp::Category::getRoot();
        // Passed by reference, the appender stays the test's own, so it has to be removed from the
        // root before it goes out of scope.
        root.addAppender(appender);
        LoggerWrapper::LoggingInfo("the library's");
        root.error("the application's");
        root.removeAppender(&appender);
        // Searches only for the text, because the appender's layout writes more around it.
        EXPECT_NE(written.str().find("the application's"), std::string::npos);
        EXPECT_EQ(folder.Read("vexmora.log"), "INFO the library's\n");
    });
}

TEST(Logger, LeavesOutOnlyTheLibrarysOwnFailuresThatComeAgain)
{
    // The second category writes to the same file, so a message that isn't held back appears there
    // twice.
    const std::string console = "log4cpp.category.VexmoraConsole=DEBUG, file\n";
    Alone(LoggingTo("vexmora.log") + console, [](const Folder& folder) {
        Logger().RegisterLoggingCallback(Hear);
        const auto log = [](const std::string& failure) {
            const Place here{"Stream.cpp", "Vexmora::Stream::"};
            // Of the three messages only this one is subject to the suppression: the warning isn't
            // an error, and the fatal one doesn't come from LogTrace.
            LogTrace(here.At("StartStream"), Priority::Error, failure, VEXMORA_ERR_NO_DATA);
            LogTrace(here.At("StartStream"), Priority::Warning, "warning", VEXMORA_ERR_NO_DATA);
            LoggerWrapper::LoggingFatal("The reject gate doesn't answer");
        };
        const auto countLines = [&](const std::string& text) {
            std::istringstream lines(folder.Read("vexmora.log"));
            int count = 0;
            for (std::string line; std::getline(lines, line);)
                count += line.find(text) != std::string::npos;
            return count;
        };
        // Each failure occurs six times, each time in a new thread, so what has been written must
        // be remembered for the whole process and not per thread.
        for (int i = 0; i < 12; ++i)
            std::thread(log, i % 2 ? "no buffers" : "no memory").join();
        // Callbacks get everything, repeated or not: 12 rounds of 3 messages.
        EXPECT_EQ(heard.size(), 36u);
        EXPECT_EQ(countLines("The reject gate doesn't answer"), 24) << "on the console and in the file";
        EXPECT_EQ(countLines("warning"), 24);
        const int before = countLines("no buffers");
        // One failure let through makes 2 lines, and a second one in the next minute makes 4.
        EXPECT_TRUE(before == 2 || before == 4) << before << " lines, and a new minute may have begun";

        // The child inherits the memory of what was written but must still write its own first
        // failure, as it is another process.
        const pid_t child = ::fork();
        if (child == 0) {
            // Leaves by _exit, so the child neither runs the parent's exit handlers nor goes on
            // with the tests.
            log("no buffers");
            ::_exit(0);
        }
        ::waitpid(child, nullptr, 0);
        EXPECT_EQ(countLines("no buffers"), before + 2) << "the child's own";
    });
}

TEST(Logger, WritesAFailureAgainInTheNextMinute)
{
    static std::chrono::minutes minute(0); // goes on when the test is repeated
    for (int i = 0; i < 3; ++i) {
        // A new minute makes a known text new once more, and only for its first appearance.
        ++minute;
        EXPECT_TRUE(IsNewIn(minute, "no image"));
        EXPECT_FALSE(IsNewIn(minute, "no image"));
    }
    // When the memory is full, texts not seen before must still get through. ASSERT stops at the
    // first failure instead of printing up to 100,000 of them.
    for (int i = 0; i < 100'000; ++i) // more than it can remember
        ASSERT_TRUE(IsNewIn(minute, std::to_string(i)));
}

TEST(Logger, WorksWithoutWhatItsPropertiesGetWrong)
{
    Alone("log4cpp.category.Vexmora=DEBUG, window\nlog4cpp.appender.window=Win32DebugAppender\n", [](const Folder&) {
        testing::internal::CaptureStdout();
        // Registering a callback is enough to read the properties, as the output is compared
        // before anything is logged.
        Logger().RegisterLoggingCallback(Hear);
        EXPECT_EQ(testing::internal::GetCapturedStdout(),
                  "Configure Problem!!! Appender 'window' has unknown type 'Win32DebugAppender'\n");
        LoggerWrapper::LoggingWarning("still here");
        // Callbacks work even if no appender could be made.
        EXPECT_EQ(heard, Lines{"WARN still here"});
    });
}

TEST(Logger, ReadsItsPropertiesFromFilesOnly)
{
    Alone("", [](const Folder& folder) {
        std::filesystem::remove(folder.Path("log4cpp.vexmora.property"));
        // Opening a pipe for reading normally blocks until a writer comes, so a logger that did so
        // would hang here.
        ASSERT_EQ(::mkfifo(folder.Path("log4cpp.vexmora.property").c_str(), 0600), 0);
        LoggerWrapper::LoggingInfo("goes on"); // and doesn't wait for a writer
    });
}

TEST(Logger, TakesNoPropertiesFromStrangersInASharedFolder)
{
    if (::getuid() != 0)
        GTEST_SKIP() << "only root can play several users";
    constexpr uid_t me = 1234, stranger = 1235, root = 0;
    // Only the combination counts: a stranger's properties are ignored in a folder where everybody
    // may write (01777) but used in one where only its owner may (0755). One's own file and root's
    // are used in the shared folder too.
    const struct
    {
        uid_t owner;
        mode_t folder;
        const char* log;
    } cases[] = {
        {stranger, 01777, ""}, {stranger, 0755, "INFO text\n"}, {me, 01777, "INFO text\n"}, {root, 01777, "INFO text\n"}};
    for (const auto& file : cases)
        Alone(LoggingTo("vexmora.log"), [&](const Folder& folder) {
            // The log exists beforehand and belongs to the user, who couldn't create it in a
            // folder of root's with mode 0755. An empty result then means that the properties were
            // ignored.
            folder.Write("vexmora.log", "");
            ASSERT_EQ(::chown("vexmora.log", me, me), 0);
            ASSERT_EQ(::chown("log4cpp.vexmora.property", file.owner, file.owner), 0);
            ASSERT_EQ(::chmod(".", file.folder), 0);
            // Changing owners needs root, so this comes after it. Root remains as the saved user,
            // which allows the return below.
            ASSERT_EQ(::setresuid(me, me, root), 0);
            // The first message has to come now, so that the properties are read with the user's
            // rights.
            LoggerWrapper::LoggingInfo("text");
            ASSERT_EQ(::setresuid(root, root, root), 0);
            EXPECT_EQ(folder.Read("vexmora.log"), file.log) << file.owner << " " << file.folder;
        });
}

/// This test is also the program: a copy of it that belongs to root and lends every user root's rights.
TEST(ProgramWithRootsRights, TakesNothingFromItsCaller)
{
    // The kernel sets this flag when a program starts with rights its caller lacks, so only the
    // copy started below takes this branch. Its failed expectations become its exit code.
    if (::getauxval(AT_SECURE)) {
        GenICam::gcstring value;
        EXPECT_FALSE(GenICam::GetValueOfEnvironmentVariable("GENICAM_GENTL64_PATH", value));
        EXPECT_EQ(Os::CacheFolder(), "");
        // Would empty the file "precious" if the properties in the current folder were followed.
        LoggerWrapper::LoggingInfo("text");
        return;
    }
    const Folder folder;
    // On a disk mounted with nosuid the copy would run without root's rights and never reach the
    // branch above.
    struct statvfs disk;
    if (::getuid() != 0 || ::statvfs(folder.Path().c_str(), &disk) != 0 || (disk.f_flag & ST_NOSUID))
        GTEST_SKIP() << "only root can lend root's rights, and not on every disk";
    const std::string program = folder.Path("program");
    std::filesystem::copy_file("/proc/self/exe", program);
    // Without append the file is cut to nothing as soon as it is opened, so even a logger that
    // writes no line would leave a trace.
    folder.Write("log4cpp.vexmora.property", LoggingTo("precious") + "log4cpp.appender.file.append=false\n");
    folder.Write("precious", "root's text");
    ASSERT_EQ(::chmod(folder.Path("precious").c_str(), 0600), 0);
    constexpr uid_t user = 1234;
    ASSERT_EQ(::chown(folder.Path().c_str(), 0, user), 0); // nobody else gets at the program
    // The group gets in to start the program but can't change the folder.
    ASSERT_EQ(::chmod(folder.Path().c_str(), 0750), 0);
    // The leading 4 makes the program run with the rights of its owner, root.
    ASSERT_EQ(::chmod(program.c_str(), 04755), 0);
    const pid_t caller = ::fork();
    if (caller == 0) {
        // The copy looks for its properties in the current folder, so it must start in the one
        // that has them.
        std::filesystem::current_path(folder.Path());
        ::setenv("GENICAM_GENTL64_PATH", "/home/user", 1);
        // The group has to change first, because after setuid the process no longer has the right
        // to do it.
        if (::setgid(user) == 0 && ::setuid(user) == 0)
            ::execl(program.c_str(), program.c_str(), "--gtest_filter=ProgramWithRootsRights.*", nullptr);
        ::_exit(127);
    }
    int status = -1;
    ::waitpid(caller, &status, 0);
    // Zero means a normal end with code 0; a failed start gives 127 and a failed expectation 1.
    EXPECT_EQ(status, 0);
    EXPECT_EQ(folder.Read("precious"), "root's text");
}

TEST(Logger, KeepsThePastDaysWhenSeveralProgramsWriteIt)
{
    const Folder folder;
    folder.Write("daily.log", "before\n");
    // With its last change two days back, the file is due to be moved aside before the next line
    // is written.
    std::filesystem::last_write_time(folder.Path("daily.log"),
                                     std::filesystem::file_time_type::clock::now() - std::chrono::days(2));
    // Two categories, each with an appender of its own for the same file, behave like two programs
    // that don't know of each other.
    for (const std::string program : {"One", "Two"}) {
        std::istringstream properties("rootCategory=INFO\n"
                                      "category." +
                                      program +
                                      "=INFO, daily\n"
                                      "appender.daily=DailyRollingFileAppender\n"
                                      "appender.daily.layout=SimpleLayout\n"
                                      "appender.daily.fileName=" +
                                      folder.Path("daily.log"));
        configureFromStream(properties);
    }
    log4cpp::Category::getInstance("One").info("one");
    log4cpp::Category::getInstance("Two").info("two");
    // The first writer moves the old file away. The second must notice this and add its line
    // instead of moving the new file as well.
    EXPECT_EQ(folder.Read("daily.log"), "INFO    : one\nINFO    : two\n");
    // The name of the past file depends on the date, so the current one is removed and whatever
    // remains is taken.
    std::filesystem::remove(folder.Path("daily.log"));
    const std::filesystem::directory_iterator past(folder.Path());
    // The iterator may only be dereferenced if a file is left, hence ASSERT.
    ASSERT_NE(past, std::filesystem::directory_iterator());
    EXPECT_EQ(folder.Read(past->path().filename()), "before\n");
}

TEST(Logger, CountsSyslogFacilitiesAsOtherProgramsDo)
{
    const int listener = ::socket(AF_INET, SOCK_DGRAM, 0);
    // Limits the wait to 10 seconds, so a datagram that never comes fails the test instead of
    // blocking it.
    const timeval patience{10, 0};
    ::setsockopt(listener, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0, which lets the system choose a free one; getsockname then tells which,
    // for the properties below.
    ASSERT_EQ(::bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size), 0);

    std::istringstream properties("rootCategory=INFO\n"
                                  "category.Remote=INFO, log\n"
                                  "appender.log=SyslogAppender\n"
                                  "appender.log.syslogHost=127.0.0.1\n"
                                  "appender.log.facility=3\n"
                                  "appender.log.layout=SimpleLayout\n"
                                  "appender.log.portNumber=" +
                                  std::to_string(ntohs(address.sin_port)));
    configureFromStream(properties);
    log4cpp::Category::getInstance("Remote").error("x");
    char line[100] = "";
    // One byte less than the array holds keeps the final zero in place.
    EXPECT_GT(::recv(listener, line, sizeof line - 1, 0), 0);
    EXPECT_EQ(std::string(line).substr(0, 4), "<27>"); // daemons: 3 * 8, and 3 for an error
    ::close(listener);
}

TEST(LoggingCallbacks, MayUseTheLibrary)
{
    static int calls;
    // The callback is a plain function pointer and can't capture, so the counter is static and has
    // to be reset when the test is repeated.
    calls = 0;
    const LoggingCallback busy = [](const LoggingEventRecord&) {
        ++calls;
        // Neither this message nor the raised failure may call the callback again, or it would
        // never end.
        LoggerWrapper::LoggingError("from the callback");
        const Place here{"Client.cpp", "Client::"};
        EXPECT_THROW(Raise(here.At("OnLogEvent"), VEXMORA_ERR_ERROR, "from the callback"), Exception);
        CPPLogger::ClearLoggingCallbacks();
    };
    Logger().RegisterLoggingCallback(busy);
    Logger().RegisterLoggingCallback(busy);
    LoggerWrapper::LoggingError("one");
    LoggerWrapper::LoggingError("two");
    // Registered twice, the callback is still called just once: it removes itself during "one",
    // and "two" finds nobody.
    EXPECT_EQ(calls, 1);
}

TEST(LoggingCallbacks, AreCalledWhenTheOutermostOperationEnds)
{
    heard.clear();
    Logger().RegisterLoggingCallback(Hear);
    const Place here{"Stream.cpp", "Vexmora::Stream::"};
    const auto work = [&] {
        // This operation ends inside the outer one, so its message must still be held back, as the
        // empty list below shows.
        Forward(here, "Inner", [] { LoggerWrapper::LoggingInfo("one"); });
        LoggerWrapper::LoggingInfo("two");
        EXPECT_EQ(heard, Lines{});
        throw std::bad_alloc();
    };
    // The messages are delivered even though the operation ends with an exception, which passes on
    // unchanged.
    EXPECT_THROW(Forward(here, "Outer", work), std::bad_alloc);
    CPPLogger::ClearLoggingCallbacks();
    EXPECT_EQ(heard, (Lines{"INFO one", "INFO two"}));
}

TEST(LoggingCallbacks, HearWhatTheirPriorityLetsThrough)
{
    heard.clear();
    Logger().RegisterLoggingCallback(Hear);
    Logger().SetCallbackPriority(int(Priority::Error));
    // The numbers fall as the severity rises: a limit of 300 lets errors through and keeps
    // warnings out.
    EXPECT_EQ(Logger().GetCallbackPriority(), 300);
    LoggerWrapper::LoggingWarning("warning");
    LoggerWrapper::LoggingError("error");
    Logger().SetCallbackPriority(int(Priority::Debug));
    // IsLogged must take the callbacks into account as well, or callers that ask it first would
    // skip their debug messages.
    EXPECT_TRUE(IsLogged(Priority::Debug));
    LoggerWrapper::LoggingDebug("debug");
    CPPLogger::ClearLoggingCallbacks();
    LoggerWrapper::LoggingFatal("nobody listens");
    EXPECT_EQ(heard, (Lines{"ERROR error", "DEBUG debug"}));
}

TEST(LoggingCallbacks, ComeAndGoWhileOtherThreadsLog)
{
    static std::atomic<int> calls;
    const LoggingCallback count = [](const LoggingEventRecord&) { ++calls; };
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([](const std::stop_token& stopping) {
            while (!stopping.stop_requested())
                LoggerWrapper::LoggingError("busy");
        });
    for (int i = 0; i < 50; ++i) {
        Logger().RegisterLoggingCallback(count);
        // Waits until a message from one of the threads has reached the new callback, so that each
        // round removes one that is really in use.
        for (const int before = calls; calls == before;)
            std::this_thread::yield();
        CPPLogger::ClearLoggingCallbacks();
    }
    // Destroying a jthread asks it to stop and joins it, so afterwards no other thread can change
    // the counter.
    threads.clear();
    const int before = calls;
    LoggerWrapper::LoggingError("nobody listens");
    EXPECT_EQ(calls, before);
}

TEST(LogTimestamp, ShowsMilliseconds)
{
    ::setenv("TZ", "UTC", 1);
    ::tzset();
    // The second argument counts microseconds: 5 of them make 0 milliseconds. The time zone had to
    // be set first, as the text shows local time.
    EXPECT_EQ(FormatLogTimestamp(log4cpp::TimeStamp(0, 5)), "1970-01-01 00:00:00,000");
    // 999999 microseconds are cut to 999 milliseconds; rounding would carry the time into 2026.
    EXPECT_EQ(FormatLogTimestamp(log4cpp::TimeStamp(1767225599, 999999)), "2025-12-31 23:59:59,999");
}
