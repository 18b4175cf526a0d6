#include <image/HuffmanDecoder.h>

#include <core/ByteReader.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <thread>
#include <vector>

namespace Vexmora::HuffmanDecoder {

// A payload: a header with the lengths of the codes, blocks that can be decoded by themselves, and 8 bytes that mean nothing. A
// block starts with two pixels; the others are coded as differences to the pixel before, or, in a Bayer mosaic, to the one before
// that. Its last 8 bytes say which pixels of the image it holds.

namespace {

const size_t footerSize = 8;
const size_t rawPixels = 2;
const int symbolCount = 512;
const int tableBits = 14; ///< longest code
const size_t tableSize = size_t(1) << tableBits;

const char* const endOfBlock = "Decoding error: reached end of block before decoding enough pixels";

[[noreturn]] void Fail(const char* text) { throw std::runtime_error(text); }

struct Header
{
    char signature[4];
    uint8_t versionMajor;
    uint8_t versionMinor;
    uint8_t isMono;
    uint8_t bitDepth;
    uint32_t blockWords; ///< the size of a block in units of 8 bytes; the last block may be shorter
    uint32_t unused;
    uint8_t codeLengths[symbolCount / 2]; ///< 4 bits each
};
static_assert(sizeof(Header) == 272);

/// The last bytes of a block.
struct Trailer
{
    uint32_t firstPixel;
    uint32_t pixelCount;
};

Header ReadHeader(ByteReader& payload)
{
    if (!payload.Has(sizeof(Header) + footerSize))
        Fail("Invalid compressed image size.");
    const auto header = payload.Read<Header>();
    if (std::memcmp(header.signature, "ZECI", sizeof header.signature) != 0)
        Fail("Invalid header");
    if (header.versionMajor != 1 || header.versionMinor != 0)
        Fail("Unsupported compressed file version");
    if (header.bitDepth != 8)
        Fail("Unsupported image bit depth");
    if (header.isMono > 1)
        Fail("Invalid header: Unknown value for color or mono");
    return header;
}

/// The 8 bytes from a place in a block's stream on. This needs no test: FindBlocks has seen the trailer behind the stream.
uint64_t LoadWindow(const uint8_t* next)
{
    static_assert(sizeof(uint64_t) <= sizeof(Trailer));
    uint64_t window;
    std::memcpy(&window, next, sizeof window);
    return window;
}

/// Looks up the codes in the next 14 bits of a stream.
class Table
{
public:
    /// As many whole codes as there are in the bits, up to three.
    struct Entry
    {
        uint8_t differences[3]; ///< modulo 256; 0 behind the last one
        uint8_t bitsAndCount;

        unsigned GetBits() const { return bitsAndCount & 15; }
        unsigned GetCount() const { return bitsAndCount >> 4; }
    };
    /// The first code alone.
    struct Symbol
    {
        uint8_t difference;
        uint8_t bits;
    };

    explicit Table(const uint8_t* codeLengths)
        : m_symbols(tableSize)
        , m_entries(tableSize)
    {
        FillSymbols(codeLengths);
        for (size_t bits = 0; bits < tableSize; ++bits)
            m_entries[bits] = Combine(bits);
    }

    const Entry& Find(uint64_t bits) const { return m_entries[bits % tableSize]; }
    const Symbol& FindFirst(uint64_t bits) const { return m_symbols[bits % tableSize]; }

private:
    void FillSymbols(const uint8_t* codeLengths)
    {
        std::array<std::vector<int>, tableBits + 1> byLength;
        size_t used = 0;
        for (int symbol = 0; symbol < symbolCount; ++symbol) {
            const int length = codeLengths[symbol / 2] >> (symbol % 2 * 4) & 15;
            if (length <= tableBits) {
                byLength[length].push_back(symbol);
                used += tableSize >> length;
            }
        }
        if (used != tableSize)
            Fail("Error forming LUT table.  The parsed header data is not valid.");

        // Codes count upwards, first by length, then by symbol. Their first bit comes first in the stream, so it is bit 0 here.
        size_t code = 0;
        for (int length = 0; length <= tableBits; ++length, code <<= 1) {
            for (int symbol : byLength[length]) {
                size_t reversed = 0;
                for (int bit = 0; bit < length; ++bit)
                    reversed |= (code >> bit & 1) << (length - 1 - bit);
                for (size_t bits = reversed; bits < tableSize; bits += size_t(1) << length)
                    m_symbols[bits] = {uint8_t(symbol - 255), uint8_t(length)};
                ++code;
            }
        }
    }

    Entry Combine(size_t bits) const
    {
        Entry entry = {};
        int used = 0;
        int count = 0;
        for (; count < 3; ++count) {
            const Symbol& next = m_symbols[bits >> used];
            if (used + next.bits > tableBits)
                break;
            entry.differences[count] = next.difference;
            used += next.bits;
        }
        entry.bitsAndCount = uint8_t(used | count << 4);
        return entry;
    }

    std::vector<Symbol> m_symbols;
    std::vector<Entry> m_entries;
};

struct Block
{
    std::span<const uint8_t> stream; ///< from the two raw pixels to the trailer, which stands behind it
    std::span<uint8_t> pixels;
};

/// Pixels are differences to the one `distance` before. False when the stream ends too early; the rest is 0 then.
template <int distance>
bool DecodeBlock(const Table& table, const Block& block)
{
    uint8_t* pixel = block.pixels.data();
    uint8_t* const end = pixel + block.pixels.size();
    const uint8_t* next = block.stream.data();
    const uint8_t* const streamEnd = next + block.stream.size();
    for (size_t i = 0; i < rawPixels; ++i, ++next)
        if (pixel < end)
            *pixel++ = *next;

    // The next stream bit is bit `offset` of the byte at `next`.
    const int lookUps = 4; // as many as fit into a load
    unsigned offset = 0;
    while (end - pixel >= 3 * lookUps && next < streamEnd) {
        const uint64_t window = LoadWindow(next);
        for (int i = 0; i < lookUps; ++i) {
            const Table::Entry entry = table.Find(window >> offset);
            for (int j = 0; j < 3; ++j)
                pixel[j] = uint8_t(pixel[j - distance] + entry.differences[j]);
            offset += entry.GetBits();
            pixel += entry.GetCount();
        }
        next += offset / 8;
        offset %= 8;
    }
    while (pixel < end && next < streamEnd) {
        const Table::Symbol symbol = table.FindFirst(LoadWindow(next) >> offset);
        *pixel = uint8_t(pixel[-distance] + symbol.difference);
        ++pixel;
        offset += symbol.bits;
        next += offset / 8;
        offset %= 8;
    }
    const bool isComplete = pixel == end && (next < streamEnd || (next == streamEnd && offset == 0));
    if (!isComplete)
        std::fill(pixel, end, uint8_t(0));
    return isComplete;
}

/// Finds the blocks and what they hold. The gaps between their pixels become 0.
std::vector<Block> FindBlocks(ByteReader behindHeader, size_t blockSize, std::span<uint8_t> output)
{
    ByteReader bytes(behindHeader.ReadBytes(behindHeader.GetRest().size() - footerSize));
    if (bytes.IsAtEnd() || blockSize == 0)
        Fail("Invalid compressed image size.");
    std::vector<Block> blocks;
    while (!bytes.IsAtEnd()) {
        const size_t size = std::min(blockSize, bytes.GetRest().size());
        if (size < rawPixels + sizeof(Trailer))
            Fail(endOfBlock);
        const std::span<const uint8_t> stream = bytes.ReadBytes(size - sizeof(Trailer));
        const auto trailer = bytes.Read<Trailer>();
        const uint64_t first = trailer.firstPixel;
        const uint64_t count = trailer.pixelCount;
        if (count == 0)
            Fail("Invalid compressed data block trailer, numPixels == 0");
        if (first > output.size())
            Fail("Invalid compressed data block trailer, pImageData > OutputImageEnd");
        if (first + count > output.size())
            Fail("Invalid compressed data block trailer, pImageDataEnd > OutputImageEnd");
        blocks.push_back({stream, output.subspan(first, count)});
    }

    std::sort(blocks.begin(), blocks.end(), [](const Block& a, const Block& b) { return a.pixels.data() < b.pixels.data(); });
    uint8_t* covered = output.data();
    for (const Block& block : blocks) {
        if (block.pixels.data() < covered) // two threads would write the same pixels
            Fail("Invalid compressed data block trailer, pImageDataEnd > OutputImageEnd");
        std::fill(covered, block.pixels.data(), uint8_t(0));
        covered = block.pixels.data() + block.pixels.size();
    }
    std::fill(covered, output.data() + output.size(), uint8_t(0));
    return blocks;
}

/// A payload whose header and trailers are sound, and the memory for its pixels.
class CompressedImage
{
public:
    CompressedImage(ByteReader payload, std::span<uint8_t> output)
        : m_output(output)
        , m_header(ReadHeader(payload))
        , m_table(m_header.codeLengths)
        , m_blocks(FindBlocks(payload, size_t(m_header.blockWords) * 8, output))
    {}

    /// Decodes the blocks whose first pixels are among these. False when one is damaged.
    bool DecodeFrom(size_t firstPixel, size_t count) const
    {
        const auto getStart = [&](const Block& block) { return size_t(block.pixels.data() - m_output.data()); };
        bool isSound = true;
        for (auto block = std::ranges::lower_bound(m_blocks, firstPixel, {}, getStart);
             block != m_blocks.end() && getStart(*block) < firstPixel + count; ++block)
            isSound &= m_header.isMono == 1 ? DecodeBlock<1>(m_table, *block) : DecodeBlock<2>(m_table, *block);
        return isSound;
    }

    /// Whether there is a block for every pixel. A payload that was cut between two blocks has no other flaw.
    bool IsComplete() const
    {
        size_t count = 0;
        for (const Block& block : m_blocks)
            count += block.pixels.size();
        return count == m_output.size();
    }

private:
    const std::span<uint8_t> m_output;
    const Header m_header;
    const Table m_table;
    const std::vector<Block> m_blocks; ///< in the order of their pixels
};

} // namespace

HuffmanDecompressor::HuffmanDecompressor()
    : m_threadCount(std::max(std::thread::hardware_concurrency(), 2U) - 1)
{}

void HuffmanDecompressor::DecodeCompressedImage(std::span<const uint8_t> payload, std::span<uint8_t> output)
{
    std::optional<CompressedImage> image;
    try {
        image.emplace(ByteReader(payload), output);
    } catch (...) {
        std::fill(output.begin(), output.end(), uint8_t(0)); // a caller that goes on must not see old memory
        throw;
    }
    std::atomic<bool> isSound = image->IsComplete();
    const auto decode = [&](size_t firstPixel, size_t count) {
        if (!image->DecodeFrom(firstPixel, count))
            isSound = false;
    };
    Kernels::ShareRun(output.size(), decode, int(std::min<uint32_t>(m_threadCount, Kernels::allCores)));
    if (!isSound)
        Fail(endOfBlock);
}

void HuffmanDecompressor::SetNumDecompressionThreads(uint32_t count)
{
    if (count == 0)
        throw "Unable to set number of decompression threads to 0"; // clients catch the plain text
    m_threadCount = count;
}

uint32_t HuffmanDecompressor::GetNumDecompressionThreads() const { return m_threadCount; }

} // namespace Vexmora::HuffmanDecoder
