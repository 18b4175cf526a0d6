/*
 * Checks reads from a seven-byte array: both byte orders, the limits of offset and size, and an
 * unchanged position after a refusal.
 */
#include <core/ByteReader.h>

#include <gtest/gtest.h>

#include <limits>

namespace Vexmora {
namespace {

const uint8_t bytes[] = {1, 2, 3, 4, 5, 6, 7};

TEST(ByteReader, ReadsBothByteOrdersAtAnyAlignment)
{
    ByteReader reader(bytes);
    reader.Skip(1);
    // At counts from the current position, here 1 + 2 = 3, and doesn't move the reader, so the
    // next read still starts at index 1.
    EXPECT_EQ(reader.At(2).ReadBigEndian<uint32_t>(), 0x04050607U);
    EXPECT_EQ(reader.Read<uint32_t>(), 0x05040302U);
    EXPECT_EQ(reader.ReadText(2), "\6\7");
    EXPECT_TRUE(reader.IsAtEnd());
}

TEST(ByteReader, RefusesWhatLiesOutsideEvenWhenTheSumWrapsAround)
{
    const uint64_t huge = std::numeric_limits<uint64_t>::max();
    const ByteReader reader(bytes);
    // 2 + huge wraps around to 1, which a check of the sum alone would accept. Offset 8 is refused
    // even for no bytes.
    for (const auto& [offset, size] : {std::pair<uint64_t, uint64_t>{0, 8}, {7, 1}, {8, 0}, {2, huge}, {huge, 2}}) {
        EXPECT_FALSE(reader.HasAt(offset, size)) << offset << " " << size;
        EXPECT_THROW(reader.At(offset).ReadBytes(size), ByteReader::Overrun) << offset << " " << size;
    }
    EXPECT_TRUE(reader.HasAt(7, 0));
}

TEST(ByteReader, StaysWhereItWasAfterARefusal)
{
    ByteReader reader(bytes);
    EXPECT_THROW(reader.Read<uint64_t>(), ByteReader::Overrun);
    EXPECT_EQ(reader.Read<uint8_t>(), 1);
}

} // namespace
} // namespace Vexmora
