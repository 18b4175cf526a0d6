/*
 * Tests how GenTLProducer finds, loads and checks a producer library. The tests work on copies of
 * the simulator's libraries in a folder of their own, while IsLoaded tells whether a file is in
 * the process and LogLines what was logged. They cover the search along a path list from the
 * environment, files that are no producer, and libraries that lack some of the functions.
 */
#include <platform/os/Files.h>
#include <tests/gentl/Modules.h>

using namespace Vexmora;

namespace {

// Serves as a library that can be loaded but has no GenTL functions. It is found through the
// address of zlibVersion, so its path need not be known.
const std::string noProducer = Os::ModulePath(::dlsym(RTLD_DEFAULT, "zlibVersion"));

bool IsLoaded(const std::string& file)
{
    // RTLD_NOLOAD gives a handle only if the library is already loaded. That handle counts as a
    // further user, so it has to be closed again, or the check itself would keep the library
    // loaded.
    void* const library = ::dlopen(file.c_str(), RTLD_NOW | RTLD_NOLOAD);
    if (library)
        ::dlclose(library);
    return library != nullptr;
}

struct ProducerSearch : testing::Test
{
    /// A producer of its own, which nobody else has loaded.
    std::string Copy(const std::string& name, const std::string& original = "Vexmora_GenTL_v140.cti") const
    {
        // The loader treats the new file as a library apart from the original, so IsLoaded speaks
        // of this test's producer alone. copy_file throws if the name is already taken in the
        // folder.
        std::filesystem::copy_file(SIMULATOR_FOLDER "/" + original, folder.Path(name));
        return folder.Path(name);
    }

    const Folder folder;
    const LogLines log;
};

TEST_F(ProducerSearch, LoadsTheFirstFileThatIsThere)
{
    const std::string file = Copy("Second.cti");
    // The list reads "/nowhere/First.cti;" or "/nowhere/First.cti:" followed by the copy, so the
    // search has to split at either separator and go on after a file that isn't there.
    for (const char* const separator : {";", ":"}) {
        ::setenv("VEXMORA_TEST_CTI", ("/nowhere/First.cti" + (separator + file)).c_str(), 1);
        const GenTLProducer producer("Vexmora_Missing.cti", "VEXMORA_TEST_CTI");
        EXPECT_TRUE(IsLoaded(file));
        // GCInitLib hasn't been called, so this code can only come from the library; a function
        // that the library lacks would give GC_ERR_NOT_IMPLEMENTED.
        EXPECT_EQ(producer.GCRegisterLoggingCallback(nullptr), GC_ERR_NOT_INITIALIZED) << "asks the library";
    }
    EXPECT_FALSE(IsLoaded(file)) << "unloaded with its last user";
    // The expected count is 2 because each of the two separators makes one search.
    EXPECT_EQ(log.Count("Unable to find Vexmora_Missing.cti. Looking in current module path."), 2);
    EXPECT_EQ(log.Count("/Vexmora_Missing.cti. Default to looking in VEXMORA_TEST_CTI path."), 2);
    EXPECT_EQ(log.Count("or path specified in"), 0);
}

TEST_F(ProducerSearch, RefusesWhatIsNoProducerAndLeavesNothingLoaded)
{
    // The "%s" would be garbled if the path were ever used as a format string for the message.
    const std::string other = folder.Path("Other%s.cti");
    std::filesystem::copy_file(noProducer, other);
    EXPECT_EQ(GetFailure([&] { GenTLProducer producer(other); }),
              "-1014 Unable to load one or more GenTL functions at " + other + ".");
    EXPECT_FALSE(IsLoaded(other));

    folder.Write("Text.cti", "no library at all");
    for (const std::string& file : {folder.Path("Text.cti"), folder.Path("Missing.cti"), std::string()}) {
        const std::string failure = GetFailure([&] { GenTLProducer producer(file); });
        // The message ends with a path made by appending the given name as it stands, even if that
        // name is absolute or empty.
        EXPECT_TRUE(failure.starts_with("-1014 Unable to load /") && failure.ends_with("/../../cti64/vs2015/" + file + "."))
            << failure;
    }
}

TEST_F(ProducerSearch, OnlyWhatTheLibraryCallsHasToBeThere)
{
    const GenTLProducer young(Copy("Young.cti", "young/Vexmora_GenTL_v140.cti"));
    EXPECT_EQ(young.GCInitLib(), GC_ERR_SUCCESS);
    // A function that this library lacks doesn't stop it from loading; calling it gives an error
    // code instead.
    EXPECT_EQ(young.IFGetParentTL(nullptr, nullptr), GC_ERR_NOT_IMPLEMENTED);
    EXPECT_EQ(young.GCCloseLib(), GC_ERR_SUCCESS);

    std::string bytes = folder.Read("Young.cti");
    // The zero bytes on both sides find the name as a whole and not as part of a longer one.
    // Adding 1 skips the leading zero, so "TLClose" becomes "_LClose" and nothing else in the file
    // moves. The name has to be a std::string, as '\0' plus a const char* would be pointer
    // arithmetic.
    for (const std::string name : {"TLClose", "DSQueueBuffer"})
        bytes[bytes.find('\0' + name + '\0') + 1] = '_';
    folder.Write("Lacking.cti", bytes);
    EXPECT_EQ(GetFailure([&] { GenTLProducer producer(folder.Path("Lacking.cti")); }),
              "-1014 Unable to load one or more GenTL functions at " + folder.Path("Lacking.cti") +
                  ". Missing: TLClose, DSQueueBuffer.");
}

TEST_F(ProducerSearch, ProducersWithTheStandardFunctionsAloneWork)
{
    const std::string file = Copy("Standard.cti", "standard/Vexmora_GenTL_v140.cti");
    const GenTLProducer producer(file);
    EXPECT_EQ(log.Count("Loaded " + file + " without Zelt custom GenTL functions."), 1);
    EXPECT_EQ(producer.GCInitLib(), GC_ERR_SUCCESS);
    EXPECT_EQ(producer.GCRegisterLoggingCallback(nullptr), GC_ERR_NOT_IMPLEMENTED);
    // The 7 is a marker: a call that isn't implemented has to leave the caller's count alone.
    uint32_t count = 7;
    EXPECT_EQ(producer.IFSendActionCommand(nullptr, 1, 2, 3, 4, 0, &count, nullptr), GC_ERR_NOT_IMPLEMENTED);
    EXPECT_EQ(count, 7u);
    EXPECT_EQ(producer.GCCloseLib(), GC_ERR_SUCCESS);
}

} // namespace
