#include <tests/support/Folder.h>

#include <core/CZipper.h>
#include <core/RollingFileAppender.h>

#include <gtest/gtest.h>
#include <log4cpp/PatternLayout.hh>
#include <minizip/unzip.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>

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
