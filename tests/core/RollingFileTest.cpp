#include <tests/support/Folder.h>

#include <core/CZipper.h>
#include <core/RollingFileAppender.h>

#include <fcntl.h>
#include <gtest/gtest.h>
#include <log4cpp/PatternLayout.hh>
#include <minizip/unzip.h>
#include <sched.h>
#include <sys/file.h>
#include <sys/mount.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <thread>

using namespace Vexmora;

namespace {

/// An archive's one entry: "name: text"
std::string Unzipped(const std::string& path)
{
    const unzFile archive = ::unzOpen64(path.c_str());
    char name[256] = "";
    unz_file_info64 info{};
    EXPECT_EQ(::unzGetCurrentFileInfo64(archive, &info, name, sizeof name, nullptr, 0, nullptr, 0), UNZ_OK) << path;
    std::string text(info.uncompressed_size, '\0');
    EXPECT_EQ(::unzOpenCurrentFile(archive), UNZ_OK);
    EXPECT_EQ(::unzReadCurrentFile(archive, text.data(), unsigned(text.size())), int(text.size()));
    ::unzCloseCurrentFile(archive);
    EXPECT_EQ(::unzGoToNextFile(archive), UNZ_END_OF_LIST_OF_FILE);
    ::unzClose(archive);
    return std::string(name) + ": " + text;
}

/// A log that moves into a backup after every second line.
class Log : public RollingFileAppender
{
public:
    explicit Log(const Folder& folder, unsigned maxBackupIndex, bool compression, const std::string& filter = "",
                 bool append = true)
        : RollingFileAppender("log", folder.Path("größe.log"), 8, maxBackupIndex, append, compression, 0664, filter)
    {
        auto* layout = new log4cpp::PatternLayout; // the appender owns it
        layout->setConversionPattern("%m%n");
        setLayout(layout);
    }

    void Write(std::initializer_list<const char*> lines)
    {
        for (const char* line : lines)
            doAppend({"category", line, "", log4cpp::Priority::INFO});
    }
};

} // namespace

TEST(RollingFile, KeepsItsNewestBackupsZipped)
{
    const Folder folder;
    Log log(folder, 3, true);
    log.Write({"001", "002", "003", "004", "005", "006", "007", "008", "009"});
    EXPECT_EQ(folder.Read("größe.log"), "009\n");
    EXPECT_EQ(Unzipped(folder.Path("größe.log.1.zip")), "größe.log: 007\n008\n");
    EXPECT_EQ(Unzipped(folder.Path("größe.log.2.zip")), "größe.log: 005\n006\n");
    EXPECT_EQ(Unzipped(folder.Path("größe.log.3.zip")), "größe.log: 003\n004\n");
    EXPECT_FALSE(std::filesystem::exists(folder.Path("größe.log.4.zip")));
}

TEST(RollingFile, LosesNothingWhenItCantBeZipped)
{
    const Folder folder;
    Log log(folder, 3, true, "", false); // which empties the file when it first opens it, and only then
    log.Write({"001", "002"});
    std::filesystem::create_directories(folder.Path("größe.log.part/in the way"));
    log.Write({"003", "004", "005"});
    EXPECT_EQ(folder.Read("größe.log"), "003\n004\n005\n");
    EXPECT_EQ(Unzipped(folder.Path("größe.log.1.zip")), "größe.log: 001\n002\n");

    std::filesystem::remove_all(folder.Path("größe.log.part"));
    log.Write({"006", "007"});
    EXPECT_EQ(Unzipped(folder.Path("größe.log.1.zip")), "größe.log: 003\n004\n005\n006\n");
    EXPECT_EQ(Unzipped(folder.Path("größe.log.2.zip")), "größe.log: 001\n002\n");
    EXPECT_EQ(folder.Read("größe.log"), "007\n");
}

TEST(RollingFile, IsNotZippedWhileAnotherProgramHasItOpen)
{
    const Folder folder;
    Log log(folder, 3, true);
    {
        Log other(folder, 3, true);
        log.Write({"001", "002"});
        other.Write({"003"});
        log.Write({"004"});
        EXPECT_EQ(folder.Read("größe.log"), "001\n002\n003\n004\n");
    }
    log.Write({"005", "006"});
    EXPECT_EQ(Unzipped(folder.Path("größe.log.1.zip")), "größe.log: 001\n002\n003\n004\n005\n006\n");
}

TEST(RollingFile, IsNotZippedWhileAForkedChildWritesIt)
{
    const Folder folder;
    Log log(folder, 3, true);
    const pid_t child = ::fork();
    if (child == 0) {
        log.Write({"001"});
        ::raise(SIGSTOP);
        ::_exit(0);
    }
    ::waitpid(child, nullptr, WUNTRACED);
    log.Write({"002", "003"});
    EXPECT_EQ(folder.Read("größe.log"), "001\n002\n003\n");
    ::kill(child, SIGCONT);
    ::waitpid(child, nullptr, 0);
}

TEST(RollingFile, StartsAndLogsWhileAnotherUserLocksIt)
{
    const Folder folder;
    folder.Write("größe.log", "");
    const int reader = ::open(folder.Path("größe.log").c_str(), O_RDONLY | O_CLOEXEC);
    ASSERT_EQ(::flock(reader, LOCK_EX), 0);
    Log log(folder, 3, true);
    log.Write({"001", "002", "003", "004"});
    EXPECT_EQ(folder.Read("größe.log"), "001\n002\n003\n004\n");

    ::close(reader);
    log.Write({"005"});
    Log(folder, 3, true).Write({"006"}); // isn't alone: the log has got its share of the lock
    EXPECT_EQ(folder.Read("größe.log"), "001\n002\n003\n004\n005\n006\n");
    log.Write({"007"});
    EXPECT_EQ(Unzipped(folder.Path("größe.log.1.zip")), "größe.log: 001\n002\n003\n004\n005\n006\n007\n");
}

TEST(RollingFile, LosesNothingWhenAProgramIsStoppedWhileItZips)
{
    const Folder folder;
    std::string old; // zipping it takes long enough to be caught at it
    for (unsigned number = 1; old.size() < 5'000'000; number = number * 1664525 + 1013904223)
        old += std::to_string(number) + '\n';
    folder.Write("größe.log", old);
    const pid_t zipping = ::fork();
    if (zipping == 0) {
        Log(folder, 3, true).Write({"001"});
        ::_exit(0);
    }
    while (!std::filesystem::exists(folder.Path("größe.log.part")) && ::waitpid(zipping, nullptr, WNOHANG) == 0)
        std::this_thread::yield();
    ::kill(zipping, SIGSTOP);
    Log(folder, 3, true).Write({"002"});
    ::kill(zipping, SIGCONT);
    ::waitpid(zipping, nullptr, 0);
    EXPECT_TRUE(folder.Read("größe.log") == old + "001\n002\n");

    Log(folder, 3, true).Write({"003"});
    EXPECT_TRUE(Unzipped(folder.Path("größe.log.1.zip")) == "größe.log: " + old + "001\n002\n003\n");
    EXPECT_FALSE(std::filesystem::exists(folder.Path("größe.log.part")));
}

/// Mounts a file on itself, for this process alone. It can't be moved then, like a log that a container has been given.
bool Mount(const std::string& file)
{
    return (::unshare(CLONE_NEWNS) == 0 || ::unshare(CLONE_NEWUSER | CLONE_NEWNS) == 0) &&
           ::mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
           ::mount(file.c_str(), file.c_str(), nullptr, MS_BIND, nullptr) == 0;
}

TEST(RollingFile, KeepsItsBackupsWhenItCantBeMoved)
{
    for (const bool compression : {false, true}) {
        const Folder folder;
        Log(folder, 2, compression).Write({"001", "002", "003", "004"});
        const std::string ending = compression ? ".zip" : "";
        const std::string newest = folder.Read("größe.log.1" + ending), oldest = folder.Read("größe.log.2" + ending);
        const pid_t guest = ::fork();
        if (guest == 0) {
            if (!Mount(folder.Path("größe.log")))
                ::_exit(1);
            Log(folder, 2, compression).Write({"005", "006", "007", "008"});
            ::_exit(0);
        }
        int status = 0;
        ::waitpid(guest, &status, 0);
        if (WEXITSTATUS(status) == 1)
            GTEST_SKIP() << "mounting isn't allowed here";
        ASSERT_EQ(status, 0);
        if (compression) { // moves without the log's name
            EXPECT_EQ(Unzipped(folder.Path("größe.log.1.zip")), "größe.log: 007\n008\n");
            EXPECT_EQ(Unzipped(folder.Path("größe.log.2.zip")), "größe.log: 005\n006\n");
        } else {
            EXPECT_EQ(folder.Read("größe.log"), "005\n006\n007\n008\n");
            EXPECT_EQ(folder.Read("größe.log.1"), newest);
            EXPECT_EQ(folder.Read("größe.log.2"), oldest);
        }
    }
}

TEST(RollingFile, IsNotZippedThroughAnotherUsersLink)
{
    const Folder folder;
    folder.Write("precious", "text");
    std::filesystem::create_symlink("precious", folder.Path("größe.log.part"));
    Log(folder, 3, true).Write({"001", "002"});
    EXPECT_EQ(folder.Read("precious"), "text");
    EXPECT_EQ(Unzipped(folder.Path("größe.log.1.zip")), "größe.log: 001\n002\n");
}

TEST(RollingFile, LosesNothingWhenAnotherProgramHasMovedIt)
{
    const Folder folder;
    Log log(folder, 1, false), other(folder, 1, false);
    log.Write({"001", "002"});
    other.Write({"003"});
    EXPECT_EQ(folder.Read("größe.log.1"), "001\n002\n");
    EXPECT_EQ(folder.Read("größe.log"), "003\n");
}

TEST(RollingFile, KeepsEveryLineOfSeveralPrograms)
{
    constexpr int programs = 4, lines = 100;
    for (const bool compression : {false, true}) {
        const Folder folder;
        for (int program = 0; program < programs; ++program) {
            if (::fork() != 0)
                continue;
            for (int line = 0; line < lines; ++line)
                Log(folder, 999, compression).Write({"one"}); // opened for each line: time and again nobody else has it open
            ::_exit(0);
        }
        while (::wait(nullptr) > 0) {
        }
        std::ptrdiff_t found = 0;
        for (const auto& file : std::filesystem::directory_iterator(folder.Path())) {
            const std::string text =
                file.path().extension() == ".zip" ? Unzipped(file.path()) : folder.Read(file.path().filename());
            found += std::ranges::count(text, '\n');
        }
        EXPECT_EQ(found, programs * lines) << compression;
    }
}

TEST(RollingFile, WritesPlainBackupsAndOnlyWhatItsFilterLetsThrough)
{
    const Folder folder;
    Log log(folder, 10, false, "0");
    log.Write({"001", "x", "002", "003"});
    EXPECT_EQ(folder.Read("größe.log.01"), "001\n002\n");
    EXPECT_EQ(folder.Read("größe.log"), "003\n");
}

TEST(Zipper, KeepsToItsRootFolder)
{
    const Folder folder;
    std::filesystem::create_directory(folder.Path("sub"));
    folder.Write("sub/a.txt", "text");
    CZipper zipper;
    EXPECT_FALSE(zipper.AddFile("sub/a.txt"));
    ASSERT_TRUE(zipper.Open(folder.Path("a.zip")));
    EXPECT_FALSE(zipper.AddFile("../a.txt"));
    EXPECT_FALSE(zipper.AddFile("/etc/passwd"));
    EXPECT_FALSE(zipper.AddFile("missing"));
    EXPECT_TRUE(zipper.AddFile("./sub/a.txt"));
    EXPECT_TRUE(zipper.Close());
    EXPECT_EQ(Unzipped(folder.Path("a.zip")), "sub/a.txt: text");

    ASSERT_TRUE(zipper.Open(folder.Path("a.zip"))); // replaces the archive
    EXPECT_TRUE(zipper.AddFile(folder.Path("sub/a.txt"), true));
    EXPECT_TRUE(zipper.Close());
    EXPECT_EQ(Unzipped(folder.Path("a.zip")), "a.txt: text");
}
