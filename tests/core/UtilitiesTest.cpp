/*
 * Checks the helper layer that the rest of the library builds on: environment text, settings, file
 * listing, string helpers, locks and pixel format tables. The groups are independent, but settings
 * and environment variables belong to the whole process, so a test sets or clears what it depends
 * on before asking. The global lock tests share a fixture that gives each test its own lock name
 * and removes the shared memory afterwards. They probe a lock from a second thread or a forked
 * process, because the thread that holds it could simply take it again.
 */
#include <tests/support/Failures.h>
#include <tests/support/Folder.h>

#include <core/PixelFormats.h>
#include <vexmora/Exception.h>
#include <vexmora/GenApi/Lock.h>
#include <vexmora/GenICam/GCUtilities.h>

#include <gtest/gtest.h>
#include <platform/features/Lock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cfloat>
#include <chrono>
#include <cstdlib>
#include <optional>
#include <set>
#include <string>
#include <thread>
#include <vector>

using namespace Vexmora;
using namespace Vexmora::GenICam;

/// The thread sanitiser doesn't see mutexes being taken with a time limit, and complains when they are released.
extern "C" __attribute__((visibility("default"))) const char* __tsan_default_options() { return "report_mutex_bugs=0"; }

namespace {

TEST(Environment, ReplacesVariablesOnce)
{
    ::setenv("VEXMORA_TEST_LONG", "a value with its own $(VEXMORA_TEST_LONG)", 1);
    ::setenv("VEXMORA_TEST_SHORT", "ü", 1);
    // The text mixes three cases: a value that contains a reference to itself, a value outside
    // ASCII used twice in a row, and a reference that is never closed.
    gcstring text("$(VEXMORA_TEST_LONG)/$(VEXMORA_TEST_SHORT)$(VEXMORA_TEST_SHORT)/$(open");
    // With true the inserted values are URL-encoded, so the spaces of the first become %20. The
    // result isn't scanned again: the $(VEXMORA_TEST_LONG) that came in with the value stays as it
    // is, which also keeps a self-reference from expanding for ever.
    ReplaceEnvironmentVariables(text, true);
    EXPECT_STREQ(text, "a%20value%20with%20its%20own%20$(VEXMORA_TEST_LONG)/üü/$(open");

    text = "$(VEXMORA_TEST_SHORT)$(VEXMORA_TEST_MISSING)";
    // The first variable could be replaced and the second doesn't exist. The failure must leave
    // the text untouched, not half replaced.
    EXPECT_EQ(Caught([&] { ReplaceEnvironmentVariables(text); }).GetError(), VEXMORA_ERR_GENICAM_RUN_TIME);
    EXPECT_STREQ(text, "$(VEXMORA_TEST_SHORT)$(VEXMORA_TEST_MISSING)");

    gcstring value("kept");
    // A missing variable is reported by the result alone, and the caller's string keeps its old
    // value.
    EXPECT_FALSE(GetValueOfEnvironmentVariable("VEXMORA_TEST_MISSING", value));
    EXPECT_STREQ(value, "kept");
    ::setenv("VEXMORA_TEST_EMPTY", "", 1);
    // Existing and having content are different questions: a variable set to nothing still exists.
    EXPECT_TRUE(DoesEnvironmentVariableExist("VEXMORA_TEST_EMPTY"));
}

TEST(Settings, EachHasItsOwnVariableAndValue)
{
    ::setenv("GENICAM_CACHE_V3_0", "/cache", 1);
    ::setenv("GENICAM_LOG_CONFIG_V3_0", "/log.properties", 1);
    EXPECT_STREQ(GetGenICamCacheFolder(), "/cache");
    // The setters and getters are interleaved on purpose. If both settings shared one variable or
    // one static value, the log configuration would now read /other.
    SetGenICamCacheFolder("/other");
    EXPECT_STREQ(GetGenICamLogConfig(), "/log.properties");
    SetGenICamLogConfig("/other.properties");
    EXPECT_STREQ(GetGenICamCacheFolder(), "/other");
    EXPECT_STREQ(GetGenICamLogConfig(), "/other.properties");
    // These values would outlast the test, since they are kept for the process and not for an
    // object.
    SetGenICamCacheFolder("");
    SetGenICamLogConfig("");
}

TEST(Settings, FallBackToTheEnvironment)
{
    ::unsetenv("GENICAM_CLPROTOCOL");
    // The exact message matters here as well as the code, so the exception is caught by hand and
    // its text compared.
    try {
        GetGenICamCLProtocolFolder();
        ADD_FAILURE();
    } catch (const Exception& caught) {
        EXPECT_EQ(caught.GetError(), VEXMORA_ERR_GENICAM_RUN_TIME);
        EXPECT_STREQ(caught.GetErrorMessage(),
                     "GenICam::RuntimeException. GenICam CLProtocol folder not set. Call "
                     "SetGenICamCLProtocolFolder(path) or set the environment variable= GENICAM_CLPROTOCOL");
    }
    ::setenv("GENICAM_CLPROTOCOL", "/from/environment\\", 1);
    // One trailing separator is cut off, be it a slash or a backslash. Only one goes: /set// below
    // becomes /set/ and not /set.
    EXPECT_STREQ(GetGenICamCLProtocolFolder(), "/from/environment");
    SetGenICamCLProtocolFolder("/set//");
    EXPECT_STREQ(GetGenICamCLProtocolFolder(), "/set/");
    // Setting an empty path takes the explicit value back, and the environment variable counts
    // again.
    SetGenICamCLProtocolFolder("");
    EXPECT_STREQ(GetGenICamCLProtocolFolder(), "/from/environment");
}

TEST(GetFiles, TellsFilesFromFolders)
{
    const Folder folder;
    folder.Write("Größe.xml", "");
    folder.Write("plain", "");
    std::filesystem::create_directory(folder.Path("sub.xml"));
    // Collects the names into a set, because a folder is listed in no particular order. The names
    // come back without their folder, as the expectations show.
    const auto found = [&](const std::string& pattern, bool folders) {
        gcstring_vector names;
        GetFiles(folder.Path(pattern).c_str(), names, folders);
        return std::set<std::string>(names.begin(), names.end());
    };
    using Names = std::set<std::string>;
    // The folder is called sub.xml so that the pattern fits it too. Only its being a folder can
    // keep it out of this result.
    EXPECT_EQ(found("*.xml", false), Names{"Größe.xml"});
    // As on Windows, *.* also matches names without a dot, such as plain.
    EXPECT_EQ(found("*.*", false), (Names{"Größe.xml", "plain"}));
    EXPECT_EQ(found("*.*", true), Names{"sub.xml"});
    // Backslashes separate folders too, and the path leads into sub.xml and back out, so the same
    // file is found as with the plain pattern.
    EXPECT_EQ(found("sub.xml\\..\\*.xml", false), Names{"Größe.xml"});
    // A folder that doesn't exist gives an empty list and no exception.
    EXPECT_EQ(found("missing/*", false), Names{});
}

TEST(Module, IsFoundByAnAddress)
{
    // Caught is linked into the test program itself, so the module that contains its address must
    // be the running executable.
    EXPECT_EQ(std::string(GetModulePathFromFunction(reinterpret_cast<void*>(&Caught))),
              std::filesystem::read_symlink("/proc/self/exe"));
    EXPECT_STREQ(GetModulePathFromFunction(nullptr), "");
}

TEST(Tokenize, GivesNoEmptyPieces)
{
    gcstring_vector tokens(1, "kept");
    // Tokenize appends to the vector and doesn't clear it. The single entry from before stays at
    // index 0, this call adds two pieces and the next one, with nothing but separators, adds none:
    // 1 + 2 + 0 = 3.
    Tokenize(",one,,zwö,", tokens, ",");
    Tokenize(",,,", tokens, ",");
    ASSERT_EQ(tokens.size(), 3u);
    EXPECT_STREQ(tokens[1], "one");
    EXPECT_STREQ(tokens[2], "zwö");
}

TEST(Url, EncodesAndDecodes)
{
    // A backslash turns into a slash before anything else is encoded. The é is two bytes in UTF-8
    // and gives %c3%a9 in lower case, while a percent sign is left alone and not turned into %25.
    EXPECT_STREQ(UrlEncode("a\\b #é%"), "a/b%20%23%c3%a9%");
    // Hexadecimal digits are read in either case. A plus isn't a space here, and %4 at the end has
    // too few digits and stays literal.
    EXPECT_STREQ(UrlDecode("%4a%4A%c3%A9+%4"), "JJé+%4");
    // After a percent sign that starts no valid code, reading goes on with the very next
    // character. So in %%41 the first sign is kept and the second still begins the code for A.
    EXPECT_STREQ(UrlDecode("%zz%%41%"), "%zz%A%");
}

TEST(CLock, CountsItsTakings)
{
    GenApi_3_0::CLock layer;
    {
        // The wrapper works on the lock it is given and has no count of its own, which is why the
        // takings are read from layer below.
        GenApi::CLock wrapped(&layer);
        wrapped.Lock();
        EXPECT_TRUE(wrapped.TryLock());
        EXPECT_EQ(layer.GetRecursionCount(), 2);
        // Another thread must be refused while this one holds the lock twice. Joining at once
        // keeps the order of the checks fixed.
        std::thread([&] { EXPECT_FALSE(wrapped.TryLock()); }).join();
        wrapped.Unlock();
        wrapped.Unlock();
    }
    // The wrapper has gone, but the lock it was given lives on and is free.
    EXPECT_TRUE(layer.TryLock());
    layer.Unlock();

    CLockEx own;
    own.Lock();
    EXPECT_EQ(own.GetRecursionCount(), 1);
    own.Unlock();
    EXPECT_EQ(own.GetRecursionCount(), 0);
}

class GlobalLock : public testing::Test
{
protected:
    /// The memory of the named locks that this process has used.
    static std::vector<std::string> MappedFiles()
    {
        // The kernel lists one mapping per line with the path as its last field, so reading word
        // by word finds the paths without parsing the rest. A file mapped in several pieces would
        // appear several times.
        std::vector<std::string> files;
        std::ifstream mappings("/proc/self/maps");
        for (std::string word; mappings >> word;)
            if (word.starts_with("/dev/shm/vexmora-lock-"))
                files.push_back(word);
        return files;
    }

    /// That memory outlives its users.
    static void TearDownTestSuite()
    {
        // Works only because the mappings are still listed after the lock objects have gone. It
        // covers what this process has mapped; a forked child has to clean up after itself.
        for (const std::string& file : MappedFiles())
            std::remove(file.c_str());
    }

    // Must be declared before m_name, which is built from its path.
    const Folder m_folder;
    const std::string m_name = "Global\\" + m_folder.Path(); // nobody else's
};

// Tells whether another thread could take the lock within the timeout, in milliseconds. It must be
// a real thread, as the mutex lets its holder in again. What was taken is given back in that same
// thread, and the join makes it valid to read the result afterwards.
bool TakenElsewhere(CGlobalLock& lock, unsigned timeout = 0)
{
    bool taken = false;
    std::thread([&] {
        taken = lock.Lock(timeout);
        if (taken)
            lock.Unlock();
    }).join();
    return taken;
}

TEST_F(GlobalLock, IsOneMutexPerName)
{
    // One object gets its name as narrow and the other as wide characters. Both must arrive at the
    // same mutex.
    CGlobalLock first(m_name.c_str()), second(gcstring(m_name.c_str()).w_str().c_str());
    ASSERT_TRUE(first.Lock());
    EXPECT_TRUE(first.TryLock());
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_FALSE(TakenElsewhere(second, 50));
    // Refusing isn't enough: the call has to use up its whole time limit before it gives up.
    EXPECT_GE(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(50));
    // Returns one of two takings, so the mutex is still held for the check that follows.
    first.Unlock();
    EXPECT_FALSE(TakenElsewhere(second));
    first.Unlock();
    EXPECT_TRUE(TakenElsewhere(second));
    second.Unlock(); // nobody's: ignored

    // Locks without a name share nothing, neither with each other nor with other processes.
    CGlobalLock nameless(""), other(gcstring{});
    EXPECT_TRUE(nameless.TryLock());
    EXPECT_TRUE(TakenElsewhere(other));
    // The unlocker didn't take the lock, it only promises to release it. After UnlockEarly the
    // lock is free although the unlocker is still in scope.
    CGlobalLockUnlocker unlocker(nameless);
    unlocker.UnlockEarly();
    EXPECT_TRUE(TakenElsewhere(nameless));
}

TEST_F(GlobalLock, StaysHeldWhenTheObjectThatFirstTookItGoes)
{
    // Held in an optional so that it can be destroyed in the middle of the test.
    std::optional<CGlobalLock> first(std::in_place, m_name.c_str());
    CGlobalLock second(m_name.c_str()), another("");
    // Both objects stand for one mutex and one thread, so this counts two takings. The first
    // Unlock leaves one, which must survive the destruction of the object that began it.
    ASSERT_TRUE(first->Lock() && second.Lock());
    first->Unlock();
    first.reset();
    EXPECT_TRUE(another.Lock()); // walks the list of what this thread holds
    another.Unlock();
    EXPECT_FALSE(TakenElsewhere(second));
    second.Unlock();
    EXPECT_TRUE(TakenElsewhere(second));
}

TEST_F(GlobalLock, OutlivesAnOwnerThatDies)
{
    const pid_t owner = ::fork();
    if (owner == 0) {
        // The child leaves through _exit, which runs no destructors, so it dies while holding the
        // lock. Exit code 0 tells the parent that the lock really was taken.
        CGlobalLock lock(m_name.c_str());
        ::_exit(lock.Lock() ? 0 : 1);
    }
    int status = -1;
    ::waitpid(owner, &status, 0);
    ASSERT_EQ(status, 0);
    CGlobalLock lock(m_name.c_str());
    // The limit of one second makes the test fail instead of hang if the dead owner's hold weren't
    // cleared.
    EXPECT_TRUE(lock.Lock(1000));
    lock.Unlock();
    EXPECT_TRUE(TakenElsewhere(lock));
}

TEST_F(GlobalLock, IsEachUsersOwn)
{
    if (::getuid() != 0)
        GTEST_SKIP() << "only root can play another user";
    constexpr uid_t stranger = 1234;
    // Runs the function in a child process and returns its answer. True becomes exit code 1 and so
    // a status other than zero. A user change or a mapping made in there ends with the child.
    const auto runApart = [](auto&& act) {
        const pid_t process = ::fork();
        if (process == 0)
            ::_exit(act());
        int status = 0;
        ::waitpid(process, &status, 0);
        return status != 0;
    };
    EXPECT_TRUE(runApart([&] { return CGlobalLock(m_name.c_str()).IsValid(); }));
    EXPECT_TRUE(runApart([&] {
        // Changing the user can't be undone, hence the child process. Here the stranger uses the
        // very name that root used just before, and must get a lock of its own.
        const bool isOwn = ::setuid(stranger) == 0 && CGlobalLock(m_name.c_str()).IsValid();
        // The child's mappings are unknown to the parent, so the child removes its files before it
        // leaves.
        TearDownTestSuite();
        return isOwn;
    }));
    EXPECT_TRUE(CGlobalLock(m_name.c_str()).IsValid());

    const std::string trap = m_name + " with a stranger's memory behind it";
    EXPECT_TRUE(runApart([&] {
        // Noted before the lock is made, so that the difference between the two lists is the file
        // behind this one lock.
        const std::vector<std::string> others = MappedFiles();
        const CGlobalLock planted(trap.c_str());
        std::vector<std::string> files = MappedFiles();
        std::erase_if(files, [&](const std::string& file) { return std::ranges::count(others, file) > 0; });
        // Parent and child share no memory after the fork. The path is handed over through a file
        // in the test folder.
        m_folder.Write("trap", files.at(0));
        return ::chown(files.at(0).c_str(), stranger, stranger) == 0;
    }));
    // The memory has the right name but belongs to another user, so the lock must refuse it.
    EXPECT_FALSE(CGlobalLock(trap.c_str()).IsValid());
    EXPECT_EQ(std::remove(m_folder.Read("trap").c_str()), 0);
}

TEST(PixelFormats, TranslateCodesByNamespace)
{
    using Formats = PixelFormatTranslator;
    const auto gev = TL_PIXEL_FORMAT_NAMESPACE_GEV, pfnc = TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT;
    // Each row gives one code with its expected enum value and name in either namespace. The same
    // number can differ: 0x02180020 is YUV444Packed for GEV and YUV8_UYV for PFNC. Unknown codes
    // are named by their lower-case hexadecimal digits without leading zeros, so 0x0220001C ends
    // in 220001c. Name and enum are separate answers, as that row has a GEV name but no enum
    // value. The last row exceeds 32 bits and would pass for Mono8 if it were truncated.
    const struct
    {
        uint64_t code;
        PixelFormatEnums gev, pfnc;
        const char *gevName, *pfncName;
    } cases[] = {
        {0x01080001, PixelFormat_Mono8, PixelFormat_Mono8, "Mono8", "Mono8"},
        {0x02180014, PixelFormat_RGB8, PixelFormat_RGB8, "RGB8", "RGB8"},
        {0x02180020, PixelFormat_YUV444Packed, PixelFormat_YUV8_UYV, "YUV444Packed", "YUV8_UYV"},
        {0x020C001E, PixelFormat_YUV411_8_UYYVYY, PixelFormat_YUV411_8_UYYVYY, "YUV411_8", "YUV411_8_UYYVYY"},
        {0x02180041, PixelFormat_YCbCr709_422_8, UNKNOWN_PIXELFORMAT, "YCbCr709_422_8", "UNKNOWN_PIXELFORMAT_2180041"},
        {0x02100041, UNKNOWN_PIXELFORMAT, PixelFormat_YCbCr709_422_8, "UNKNOWN_PIXELFORMAT_2100041", "YCbCr709_422_8"},
        {0x010800C9, PixelFormat_R8, PixelFormat_R8, "PixelFormat_R8", "R8"},
        {0x0220001C, UNKNOWN_PIXELFORMAT, UNKNOWN_PIXELFORMAT, "RGB10V1Packed", "UNKNOWN_PIXELFORMAT_220001c"},
        {0x01100121, PixelFormat_R12, PixelFormat_R12, "R12", "UNKNOWN_PIXELFORMAT_1100121"},
        {0x81080080, PixelFormat_JPEGMono8, PixelFormat_JPEGMono8, "JPEGMono8", "JPEGMono8"},
        {0x1'0108'0001, UNKNOWN_PIXELFORMAT, UNKNOWN_PIXELFORMAT, "UNKNOWN_PIXELFORMAT_101080001",
         "UNKNOWN_PIXELFORMAT_101080001"},
    };
    for (const auto& expected : cases) {
        EXPECT_EQ(Formats::TLPixelFormatToEnum(expected.code, gev), expected.gev) << expected.gevName;
        EXPECT_EQ(Formats::TLPixelFormatToEnum(expected.code, pfnc), expected.pfnc) << expected.pfncName;
        EXPECT_EQ(Formats::TLPixelFormatToSymbolicName(expected.code, gev), expected.gevName);
        EXPECT_EQ(Formats::TLPixelFormatToSymbolicName(expected.code, pfnc), expected.pfncName);
    }
    // Only the two namespaces above exist. Any other value is an error of the caller and not an
    // unknown format.
    EXPECT_EQ(Caught([] { Formats::TLPixelFormatToEnum(0x01080001, TLPixelFormatNamespace(2)); }).GetError(),
              VEXMORA_ERR_INVALID_PARAMETER);
}

TEST(PixelFormats, KnowTheirSamples)
{
    using Formats = PixelFormatTranslator;
    EXPECT_EQ(Formats::EnumToTLPixelFormat(PixelFormat_JPEGColor8), 0x81080081u);
    EXPECT_EQ(Formats::GetBitsPerPixel(PixelFormat_YCbCr709_422_8), 24u);
    // A format without a known size answers 0 and doesn't throw, so callers must check before
    // dividing.
    EXPECT_EQ(Formats::GetBitsPerPixel(PixelFormat_RGBa10), 0u);
    EXPECT_EQ(Formats::GetPixelFormatMin(PixelFormat_Mono8s), -128);
    EXPECT_EQ(Formats::GetPixelFormatMax(PixelFormat_Mono32f), FLT_MAX);
    // Twelve bits reach up to 2^12 - 1 = 4095, not to the 65535 of the 16 bits that store them.
    EXPECT_EQ(Formats::GetPixelFormatMax(PixelFormat_BayerRG12), 4095);
    // The unpacked format of the same depth has a maximum, the packed one throws.
    EXPECT_EQ(Caught([] { Formats::GetPixelFormatMax(PixelFormat_Mono12Packed); }).GetError(), VEXMORA_ERR_NOT_IMPLEMENTED);
    EXPECT_EQ(Formats::GetBayerTileFormat(PixelFormat_BayerRGPolarized16), 1);
    EXPECT_EQ(Formats::GetBayerTileFormat(PixelFormat_BayerRGPolarized8), 0);
    EXPECT_EQ(Formats::GetNumChannels(PixelFormat_Mono10Packed), 0u);
    // Numbers below and above the enum must be caught before they index a table.
    for (const int outside : {-1, 253, 254, 100000}) {
        EXPECT_EQ(Formats::GetPixelFormatIntType(PixelFormatEnums(outside)), INT_TYPE_UNKNOWN);
        EXPECT_EQ(Formats::EnumToTLPixelFormat(PixelFormatEnums(outside)), 0u);
    }
}

} // namespace
