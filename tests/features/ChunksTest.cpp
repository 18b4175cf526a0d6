/*
 * Builds buffers of chunks in memory, attaches them through chunk adapters and checks what the
 * features of a small node map then read. A chunk is its data followed by a trailer of id and
 * length, so a buffer is taken apart from its end; the transport layers differ in the byte order
 * of the trailer. The fixture owns the node map and the feature pointers, while each test makes
 * its own adapters on that map. Attached buffers are mostly read in place, so they have to live
 * until they are detached or replaced.
 */
#include <tests/features/Fixture.h>

#include <platform/features/Chunks.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

/// Two chunk features: 0x11 holds "ChunkWidth", 0xAB12 holds "ChunkGain" and asks for its data to be copied.
constexpr const char* description = R"(
    <Integer Name="ChunkWidth"><pValue>ChunkWidthRegister</pValue></Integer>
    <IntReg Name="ChunkWidthRegister">
        <Address>0</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>ChunkWidthPort</pPort>
        <Sign>Unsigned</Sign><Endianess>LittleEndian</Endianess>
    </IntReg>
    <Port Name="ChunkWidthPort"><ChunkID>11</ChunkID></Port>
    <Float Name="ChunkGain"><pValue>ChunkGainRegister</pValue></Float>
    <FloatReg Name="ChunkGainRegister">
        <Address>4</Address><Length>8</Length><AccessMode>RO</AccessMode><pPort>ChunkGainPort</pPort>
        <Endianess>LittleEndian</Endianess>
    </FloatReg>
    <Port Name="ChunkGainPort"><ChunkID>0xab12</ChunkID><CacheChunkData>Yes</CacheChunkData></Port>
    <IntSwissKnife Name="ChunkArea"><pVariable Name="WIDTH">ChunkWidth</pVariable><Formula>WIDTH * 10</Formula></IntSwissKnife>)";

struct Chunk
{
    uint32_t id;
    std::vector<uint8_t> data;
};

Chunk Width(uint32_t width) { return {0x11, BytesOf(width)}; }

// The gain register has address 4 within its chunk, so four zero bytes come before the eight of
// the number. The chunk is therefore 12 bytes long, a size that the offsets and limits in the
// tests below rely on.
Chunk Gain(double gain)
{
    Chunk chunk{0xAB12, std::vector<uint8_t>(4)};
    const auto bytes = BytesOf(gain);
    chunk.data.insert(chunk.data.end(), bytes.begin(), bytes.end());
    return chunk;
}

// Decides the byte order of the trailers alone: the chunk data is little-endian in both layouts,
// as the registers in the description demand.
enum class Layout { GEV, U3V };

void Append(std::vector<uint8_t>& buffer, uint32_t number, Layout layout)
{
    auto bytes = BytesOf(number);
    // GEV trailers are big-endian. The length 12 is appended as 00 00 00 0C for GEV and as 0C 00
    // 00 00 for U3V.
    if (layout == Layout::GEV)
        std::reverse(bytes.begin(), bytes.end());
    buffer.insert(buffer.end(), bytes.begin(), bytes.end());
}

// Puts the chunks one behind the other, each as data, id and length. The length counts the data
// without the 8 bytes of the trailer: Width and Gain give 4 + 8 + 12 + 8 = 32 bytes, with Gain's
// data starting at offset 12.
std::vector<uint8_t> Buffer(const std::vector<Chunk>& chunks, Layout layout)
{
    std::vector<uint8_t> buffer;
    for (const Chunk& chunk : chunks) {
        buffer.insert(buffer.end(), chunk.data.begin(), chunk.data.end());
        Append(buffer, chunk.id, layout);
        Append(buffer, uint32_t(chunk.data.size()), layout);
    }
    return buffer;
}

struct Chunks : testing::Test
{
    // Has to stay the first member, because the pointers below are initialised from it in the
    // order of declaration.
    Tree tree{description};
    CPointer<IInteger> width{tree["ChunkWidth"]};
    CPointer<IFloat> gain{tree["ChunkGain"]};
    CPointer<IInteger> area{tree["ChunkArea"]};

    // Checks the derived feature too: ChunkArea has no port of its own and has to lose its access
    // together with ChunkWidth.
    void ExpectNothingAttached()
    {
        EXPECT_EQ(width->GetAccessMode(), NA);
        EXPECT_EQ(gain->GetAccessMode(), NA);
        EXPECT_EQ(area->GetAccessMode(), NA) << "there is nothing to work it out from";
        EXPECT_THROW(width->GetValue(), AccessException);
    }
};

// Typed tests are parametrised by types only, so this wraps an adapter class and the layout it
// expects into a single type.
template <class Adapter, Layout layout>
struct TrailerCase
{
    using Type = Adapter;
    static constexpr Layout Of = layout;
};

template <class Case>
struct ChunkTrailers : Chunks
{
    // Hides the free function of the same name, which is why that one is called with a leading
    // "::". Tests reach this one through "this->", since the base class depends on the template
    // parameter.
    std::vector<uint8_t> Buffer(const std::vector<Chunk>& chunks) { return ::Buffer(chunks, Case::Of); }
};
using TrailerCases = testing::Types<TrailerCase<CChunkAdapterGEV, Layout::GEV>, TrailerCase<CChunkAdapterU3V, Layout::U3V>>;
TYPED_TEST_SUITE(ChunkTrailers, TrailerCases);

TYPED_TEST(ChunkTrailers, FeaturesFollowEachBufferAndNeverKeepTheLastOne)
{
    typename TypeParam::Type adapter(this->tree.Map());
    // No port asks for the id 1. The chunk has to be stepped over, yet it counts in the
    // statistics: three chunks found, two of them attached to the two ports.
    const Chunk image{1, std::vector<uint8_t>(1000)};

    auto both = this->Buffer({image, Width(640), Gain(1.5)});
    AttachStatistics_t statistics;
    EXPECT_TRUE(adapter.CheckBufferLayout(both.data(), both.size()));
    adapter.AttachBuffer(both.data(), both.size(), &statistics);
    EXPECT_EQ(this->width->GetValue(), 640);
    EXPECT_EQ(this->gain->GetValue(), 1.5);
    EXPECT_EQ(statistics.NumChunkPorts, 2u);
    EXPECT_EQ(statistics.NumChunks, 3u);
    EXPECT_EQ(statistics.NumAttachedChunks, 2u);

    // Attached without detaching first. The gain is missing here and must become unavailable
    // instead of keeping 1.5, and the area must be worked out again from the new width, 320 * 10 =
    // 3200.
    auto widthOnly = this->Buffer({image, Width(320)});
    adapter.AttachBuffer(widthOnly.data(), widthOnly.size());
    EXPECT_EQ(this->width->GetValue(), 320);
    EXPECT_EQ(this->area->GetValue(), 3200);
    EXPECT_EQ(this->gain->GetAccessMode(), NA);

    adapter.DetachBuffer();
    this->ExpectNothingAttached();
}

TYPED_TEST(ChunkTrailers, BrokenTrailersDetachEverything)
{
    typename TypeParam::Type adapter(this->tree.Map());
    const auto good = this->Buffer({Width(640), Gain(1.5)});
    // Replaces the four bytes that begin fromEnd bytes before the end of the good buffer and keeps
    // what follows them. fromEnd has to be at least 4, or the unsigned subtraction wraps round.
    // With 4 it is the length of the last chunk that changes.
    const auto with = [&](std::size_t fromEnd, uint32_t number) {
        auto buffer = good;
        buffer.resize(buffer.size() - fromEnd);
        Append(buffer, number, TypeParam::Of);
        buffer.insert(buffer.end(), good.end() - (fromEnd - 4), good.end());
        return buffer;
    };
    // With the length 13 the next trailer would end at 32 - 8 - 13 = 11 instead of 12, and the
    // length read there exceeds the three bytes left before it. In the last entry each trailer is
    // valid in itself, with id 0 and length 0, but there are 65537 of them, so only a limit on
    // their number can refuse it.
    const std::vector<std::vector<uint8_t>> broken = {
        {},
        {1, 2, 3},
        with(4, 0xFFFFFFFF),                                // longer than any buffer
        with(4, 13),                                        // the next trailer is read a byte too early
        std::vector<uint8_t>(good.begin() + 1, good.end()), // the first byte is missing
        std::vector<uint8_t>(8 * ((1 << 16) + 1)),          // empty chunks without end
    };
    for (auto buffer : broken) {
        // A good buffer goes first in every round; otherwise the features would be unavailable
        // anyway and the check at the end would prove nothing.
        auto first = good;
        adapter.AttachBuffer(first.data(), first.size());
        ASSERT_EQ(this->width->GetValue(), 640);
        EXPECT_FALSE(adapter.CheckBufferLayout(buffer.data(), buffer.size()));
        EXPECT_THROW(adapter.AttachBuffer(buffer.data(), buffer.size()), RuntimeException) << buffer.size();
        this->ExpectNothingAttached();
    }
}

TEST_F(Chunks, AreFoundThroughTheListOfTheTransportLayer)
{
    CChunkAdapterGeneric adapter(tree.Map());
    auto buffer = Buffer({Width(640), Gain(2.5)}, Layout::U3V);
    // Each entry is id, offset and length. The order differs from that in the buffer, and 0x99
    // belongs to no port, so neither may matter. Gain's offset 12 is Width's 4 data bytes plus its
    // trailer of 8.
    const SingleChunkData_t list[] = {{0xAB12, 12, 12}, {0x99, 0, 4}, {0x11, 0, 4}};
    adapter.AttachBuffer(buffer.data(), list, 3);
    EXPECT_EQ(width->GetValue(), 640);
    EXPECT_EQ(gain->GetValue(), 2.5);

    constexpr int64_t most = std::numeric_limits<int64_t>::max();
    // A negative offset, an offset and length whose sum overflows 64 signed bits, and a length
    // beyond the signed range. The last one has an id without a port, so entries are checked even
    // if nobody would read them.
    const SingleChunkData_t impossible[] = {{0x11, -4, 4}, {0x11, 4, uint64_t(most)}, {0x99, 0, ~uint64_t(0)}};
    for (const SingleChunkData_t& entry : impossible) {
        adapter.AttachBuffer(buffer.data(), list, 3);
        // The valid gain entry comes first, so a failure at the second entry must also leave the
        // first one detached.
        const SingleChunkData_t mixed[] = {list[0], entry};
        EXPECT_THROW(adapter.AttachBuffer(buffer.data(), mixed, 2), InvalidArgumentException) << entry.ChunkOffset;
        ExpectNothingAttached();
    }
}

// Attaching succeeds, as the trailer is consistent. Only reading the four-byte register from the
// three bytes fails.
TEST_F(Chunks, ShorterThanTheirFeatureRaiseAnError)
{
    CChunkAdapterU3V adapter(tree.Map());
    auto buffer = Buffer({{0x11, {1, 2, 3}}}, Layout::U3V);
    adapter.AttachBuffer(buffer.data(), buffer.size());
    EXPECT_THROW(width->GetValue(), OutOfRangeException);
}

TEST_F(Chunks, ThatAskForItAreCopiedWithinTheLimit)
{
    auto buffer = Buffer({Width(640), Gain(1.5)}, Layout::U3V);
    auto changed = Buffer({Width(320), Gain(3.5)}, Layout::U3V);
    // The gain chunk has 12 bytes. The limit -1 lets it be copied, so it keeps 1.5 when the buffer
    // is overwritten; the limit 11 is one byte too small, so it is read in place and follows to
    // 3.5. The width never asks for a copy and shows 320 in both rounds.
    for (const auto& [limit, expected] : {std::pair(int64_t(-1), 1.5), std::pair(int64_t(11), 3.5)}) {
        CChunkAdapterU3V adapter(tree.Map(), limit);
        auto reused = buffer;
        adapter.AttachBuffer(reused.data(), reused.size());
        std::copy(changed.begin(), changed.end(), reused.begin());
        EXPECT_EQ(width->GetValue(), 320);
        EXPECT_EQ(gain->GetValue(), expected) << "limit " << limit;
        // Drops the copy, after which the gain comes from the overwritten buffer with either
        // limit.
        adapter.ClearCaches();
        EXPECT_EQ(gain->GetValue(), 3.5);

        // Passes no size: the offsets found by the last attachment are applied to the new address,
        // so the buffer must have the same layout.
        adapter.UpdateBuffer(buffer.data());
        EXPECT_EQ(width->GetValue(), 640);
        EXPECT_EQ(gain->GetValue(), 1.5);
    }
}

TEST_F(Chunks, OutliveNeitherTheirAdapterNorTheirNodeMap)
{
    auto buffer = Buffer({Width(640)}, Layout::U3V);
    auto first = std::make_unique<CChunkAdapterU3V>(tree.Map());
    CChunkAdapterU3V second(tree.Map());
    first.reset(); // must not take the second one's place away
    second.AttachBuffer(buffer.data(), buffer.size());
    EXPECT_EQ(width->GetValue(), 640);

    tree.Release();
    EXPECT_THROW(second.AttachBuffer(buffer.data(), buffer.size()), AccessException);
    // Detaching has to stay harmless after the node map was released, unlike attaching, which
    // needs the map.
    EXPECT_NO_THROW(second.DetachBuffer());
    EXPECT_NO_THROW(second.DetachNodeMap());
    EXPECT_THROW(second.AttachBuffer(buffer.data(), buffer.size()), AccessException);
}

TEST_F(Chunks, AreThoseOfTheLastBufferWhicheverAdapterBroughtIt)
{
    std::vector<uint8_t> own = Buffer({Width(1)}, Layout::U3V), other = Buffer({Width(2)}, Layout::U3V);
    CChunkAdapterU3V streams(tree.Map()), clients(tree.Map());
    clients.AttachBuffer(other.data(), std::ssize(other));
    EXPECT_EQ(width->GetValue(), 2);
    streams.AttachBuffer(own.data(), std::ssize(own));
    EXPECT_EQ(width->GetValue(), 1);
}

// The id is looked up when a buffer is attached, not when the adapter is made: with 0x10 the chunk
// 0x11 finds no port, and after the change the same buffer does. The port whose id node is
// unavailable must not disturb the others.
TEST(ChunkIds, MayBeValuesOfOtherNodes)
{
    const Tree tree(R"(
        <Integer Name="Id"><Value>0x10</Value></Integer>
        <Port Name="WidthPort"><pChunkID>Id</pChunkID></Port>
        <IntReg Name="Width"><Address>0</Address><Length>4</Length><pPort>WidthPort</pPort></IntReg>
        <Integer Name="NoId"><ImposedAccessMode>NA</ImposedAccessMode><Value>0</Value></Integer>
        <Port Name="AbsentPort"><pChunkID>NoId</pChunkID></Port>)");
    CChunkAdapterU3V adapter(tree.Map());
    std::vector<uint8_t> buffer = Buffer({Width(640)}, Layout::U3V);
    adapter.AttachBuffer(buffer.data(), std::ssize(buffer));
    EXPECT_EQ(tree["Width"]->GetAccessMode(), NA);
    CPointer<IInteger>(tree["Id"])->SetValue(0x11);
    adapter.AttachBuffer(buffer.data(), std::ssize(buffer));
    EXPECT_EQ(CPointer<IInteger>(tree["Width"])->GetValue(), 640);
}

TEST_F(Chunks, CanBeAttachedOneByOneThroughAPort)
{
    CChunkPort port;
    EXPECT_EQ(port.GetAccessMode(), NA);
    EXPECT_FALSE(port.AttachPort(nullptr));
    EXPECT_TRUE(port.AttachPort(dynamic_cast<IPort*>(tree["ChunkWidthPort"])));
    EXPECT_EQ(port.GetChunkIDLength(), 1);
    EXPECT_TRUE(port.CheckChunkID(0x11));
    // The id as bytes with the most significant first. Leading zeros are allowed, so two bytes
    // match the one-byte id 0x11, while the first byte alone is 0 and does not.
    const uint8_t id[] = {0, 0x11};
    EXPECT_TRUE(port.CheckChunkID(id, 2));
    EXPECT_FALSE(port.CheckChunkID(id, 1));

    // The shift places 640 in bytes 4 to 7, so the chunk starts at offset 4. An ignored offset
    // would read 0.
    auto buffer = BytesOf(uint64_t(640) << 32);
    port.AttachChunk(buffer.data(), 4, 4, false);
    EXPECT_EQ(width->GetValue(), 640);
    uint8_t byte;
    EXPECT_THROW(port.Read(&byte, 4, 1), OutOfRangeException);
    // Address plus length would overflow here, so the range check has to get by without forming
    // that sum.
    EXPECT_THROW(port.Read(&byte, std::numeric_limits<int64_t>::max(), 1), OutOfRangeException);
    EXPECT_THROW(port.Write(&byte, 0, 1), AccessException);
    port.DetachPort();
    EXPECT_EQ(width->GetAccessMode(), NA);
    EXPECT_EQ(port.GetAccessMode(), RO) << "the bytes stay readable through the port itself";
}

// The buffer dies at the end of each pass, so after DetachBuffer returns the reader must not touch
// its bytes any more. The reader may see 1, 2 or no access, but no mixture.
TEST_F(Chunks, CanBeReadWhileOtherBuffersAreAttached)
{
    CChunkAdapterU3V adapter(tree.Map());
    std::atomic<bool> isDone{false};
    std::thread reader([&] {
        while (!isDone)
            try {
                const int64_t value = width->GetValue();
                EXPECT_TRUE(value == 1 || value == 2) << value;
            } catch (const AccessException&) { // between two buffers
            }
    });
    for (int i = 0; i < 2000; ++i) {
        auto buffer = Buffer({Width(1 + i % 2)}, Layout::U3V);
        adapter.AttachBuffer(buffer.data(), buffer.size());
        adapter.DetachBuffer();
        // Attaching the same node map again replaces the ports while the reader may be using them.
        if (i % 100 == 0)
            adapter.AttachNodeMap(tree.Map());
    }
    isDone = true;
    reader.join();
}

} // namespace
