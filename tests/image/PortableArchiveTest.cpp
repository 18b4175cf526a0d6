/*
 * Checks how the portable archive stores numbers, byte by byte, against hexadecimal strings.
 * Values written without a header must match the string and read back unchanged; other strings
 * stand for foreign byte order, wider types and broken input. Read turns a string into a value,
 * and GetArchiveFailure runs Read for the exception's text.
 */
#include <tests/image/Support.h>

#include <image/PortableArchive.h>

#include <limits>
#include <sstream>

namespace {

/// Reads a value from an archive without signature: its flags, then the bytes.
template <class T>
T Read(const char* hex)
{
    const Bytes bytes = FromHex(hex);
    std::stringbuf buffer(std::string(bytes.begin(), bytes.end()), std::ios::in);
    portable_binary_iarchive archive(buffer, boost::archive::no_header);
    T value = {};
    archive >> value;
    return value;
}

template <class T>
std::string GetArchiveFailure(const char* hex)
{
    return GetFailure<boost::archive::archive_exception>([&] { Read<T>(hex); });
}

} // namespace

// After the flags comes a signed count, then the magnitude, lowest byte first; a negative count
// marks a negative value. So -256 is FE, which is -2, then 00 01, and zero is a count of 0 with
// nothing behind it.
TEST(PortableArchive, IntegersTakeTheBytesThatTheyNeed)
{
    struct Case
    {
        int64_t value;
        const char* hex;
    };
    for (const Case& stored : {Case{0, "00 00"}, Case{255, "00 01 FF"}, Case{-1, "00 FF 01"}, Case{-256, "00 FE 00 01"},
                               Case{70000, "00 03 70 11 01"}, Case{int64_t(1) << 32, "00 05 00 00 00 00 01"},
                               Case{std::numeric_limits<int64_t>::max(), "00 08 FF FF FF FF FF FF FF 7F"},
                               Case{std::numeric_limits<int64_t>::min(), "00 F8 00 00 00 00 00 00 00 80"}}) {
        std::stringbuf buffer;
        portable_binary_oarchive(buffer, boost::archive::no_header) << stored.value;
        const std::string written = buffer.str();
        EXPECT_EQ(Bytes(written.begin(), written.end()), FromHex(stored.hex)) << stored.value;
        EXPECT_EQ(Read<int64_t>(stored.hex), stored.value);
    }
}

TEST(PortableArchive, ReadsWhatOtherMachinesWrote)
{
    EXPECT_EQ(Read<int>("40 02 01 00"), 256); // most significant byte first
    // The flag 40 turns the integer above but not this double, whose lowest byte still comes
    // first.
    EXPECT_EQ(Read<double>("40 00 00 00 00 00 00 F8 3F"), 1.5);
    EXPECT_EQ(Read<int>("00 03 01 02 03"), 0x030201); // from a wider type
    EXPECT_TRUE(Read<bool>("00 01 05"));
    EXPECT_EQ(GetArchiveFailure<int16_t>("00 03 01 02 03"), "integer cannot be represented");
    // The count is enough to refuse: two bytes are too many for a bool, though the higher one is
    // zero.
    EXPECT_EQ(GetArchiveFailure<bool>("00 02 05 00"), "integer cannot be represented");
    EXPECT_EQ(GetArchiveFailure<int>("00 03 01 02"), "input stream error");
}
