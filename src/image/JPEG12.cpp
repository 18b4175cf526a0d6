/*
 * Decodes sequential Huffman-coded JPEG streams with 12-bit samples into packed 16-bit pixels.
 * DecodeJPEG12 builds a Stream, which reads segments up to the frame header, so that the image
 * size can be checked against the output before memory for samples is taken. Stream::Decode then
 * reads the rest: tables are stored as they come, and a scan is decoded block by block, from
 * BitReader through HuffmanTable to Transform, into the sample plane of its component. GetPixel
 * finally joins the planes and converts the colours. Failures travel as thrown JPEGStatus values
 * or reader overruns, and DecodeJPEG12 turns both into its return value.
 */
#include <image/JPEGDecoder.h>

#include <core/ByteReader.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <numbers>
#include <numeric>
#include <vector>

namespace Vexmora {

namespace {

const int blockEdge = 8;
const int blockSize = blockEdge * blockEdge;
const int sampleBits = 12;

enum Marker {
    baselineFrame = 0xC0,
    extendedFrame = 0xC1,
    huffmanTables = 0xC4,
    firstRestart = 0xD0, ///< of eight, used in turn
    endOfImage = 0xD9,
    startOfScan = 0xDA,
    quantisationTables = 0xDB,
    restartInterval = 0xDD
};

/// Where the coefficients of a block go, in the order of the stream.
constexpr uint8_t zigzag[blockSize] = {0,  1,  8,  16, 9,  2,  3,  10, 17, 24, 32, 25, 18, 11, 4,  5,  12, 19, 26, 33, 40, 48,
                                       41, 34, 27, 20, 13, 6,  7,  14, 21, 28, 35, 42, 49, 56, 57, 50, 43, 36, 29, 22, 15, 23,
                                       30, 37, 44, 51, 58, 59, 52, 45, 38, 31, 39, 46, 53, 60, 61, 54, 47, 55, 62, 63};

// Throws the status itself, which DecodeJPEG12 catches and returns, so no method in between has to
// pass errors on.
void Require(bool condition, JPEGStatus otherwise)
{
    if (!condition)
        throw otherwise;
}

/// Takes bits from the compressed data, up to the next marker. Bits behind that are 0 and remembered.
class BitReader
{
public:
    explicit BitReader(std::span<const uint8_t> data)
        : m_next(data.data())
        , m_end(data.data() + data.size())
    {}

    /// Makes sure that Peek and Take find 32 bits.
    void Refill()
    {
        // Another byte fits as long as 56 bits or fewer are held, so the loop leaves 57 to 64.
        // That covers the longest code (16 bits) together with the longest number (15 bits).
        while (m_count <= 56) {
            // In compressed data the pair FF 00 stands for one data byte FF. An FF with anything
            // else behind it, or as the last byte, begins a marker or ends the data, and m_next
            // stays in front of it.
            const bool isStuffed = m_end - m_next >= 2 && m_next[0] == 0xFF && m_next[1] == 0;
            if (m_next < m_end && (*m_next != 0xFF || isStuffed)) {
                m_bits |= uint64_t(*m_next) << (56 - m_count);
                m_next += isStuffed ? 2 : 1;
            } else {
                // Nothing has to be put into m_bits: Skip shifts zeros in from below, so the bits
                // behind the valid ones are 0 already.
                m_missing += 8;
            }
            m_count += 8;
        }
    }
    // The count must not be 0, since a shift by 64 is undefined. TakeNumber returns early for that
    // reason.
    unsigned Peek(int count) const { return unsigned(m_bits >> (64 - count)); }
    void Skip(int count)
    {
        m_bits <<= count;
        m_count -= count;
    }
    /// A number in the form of JPEG: with a leading 0 it is negative.
    int TakeNumber(int count)
    {
        if (count == 0)
            return 0;
        const int number = int(Peek(count));
        Skip(count);
        // With three bits, 101 is 5 and stays 5, while 010 is 2 and becomes 2 - 8 + 1 = -5. So
        // three bits stand for -7 to -4 and 4 to 7.
        return number >> (count - 1) ? number : number - (1 << count) + 1;
    }
    // Added zeros are the last bits in line. With 16 of them added and 12 bits left, 4 have been
    // used up. Once true it stays true, because Refill then raises both numbers alike.
    bool HasOverrun() const { return m_missing > m_count; }

    /// Where to look for the marker that ends the data: the reader never passes one.
    std::span<const uint8_t> GetRest() const { return {m_next, m_end}; }

private:
    const uint8_t* m_next;
    const uint8_t* m_end;
    uint64_t m_bits = 0; ///< the next one is the highest
    int m_count = 0;     ///< of bits in m_bits
    int m_missing = 0;   ///< of those bits, the zeros that were added behind the end of the data
};

// Codes of up to shortBits bits are found with one look into m_short, longer ones by comparing the
// next 16 bits with m_ends, length by length.
class HuffmanTable
{
public:
    /// From 16 counts of codes by length, and the symbols in the order of their codes.
    void Set(std::span<const uint8_t> counts, std::span<const uint8_t> symbols)
    {
        Require(symbols.size() <= m_symbols.size(), JPEG_BAD_HEADER);
        std::ranges::copy(symbols, m_symbols.begin());
        // A stream may define the same table again, and entries of the earlier codes must not
        // survive.
        m_short = {};
        unsigned code = 0;
        unsigned index = 0;
        // Codes of one length are consecutive, and the step to the next length appends a 0. With
        // one code of length 2 and two of length 3 the codes are 00, 010 and 011. Then
        // m_offsets[3] is 1 - 2 = -1, which leads code 2 to symbol 1, and m_ends[3] is 4 << 13 =
        // 32768.
        for (int length = 1; length <= 16; ++length, code <<= 1) {
            m_offsets[length] = int(index) - int(code);
            for (unsigned i = 0; i < counts[length - 1]; ++i, ++code, ++index) {
                // Counts that ask for more codes than a length can hold end here, before the fill
                // below could run past the end of m_short.
                Require(code < 1U << length, JPEG_BAD_HEADER);
                // A short code fills all entries that begin with it: one of length 2 takes 128 of
                // the 512, whatever the seven bits behind it are.
                if (length <= shortBits)
                    std::fill_n(m_short.begin() + (code << (shortBits - length)), 1 << (shortBits - length),
                                Short{uint8_t(length), m_symbols[index]});
            }
            m_ends[length] = code << (16 - length);
        }
    }

    int Take(BitReader& reader) const
    {
        const Short found = m_short[reader.Peek(shortBits)];
        if (found.length > 0) {
            reader.Skip(found.length);
            return found.symbol;
        }
        const unsigned bits = reader.Peek(16);
        // Longer codes have higher values when they are aligned to 16 bits, so the first length
        // whose end lies above the bits is the right one.
        for (int length = shortBits + 1; length <= 16; ++length) {
            if (bits < m_ends[length]) {
                reader.Skip(length);
                return m_symbols[size_t(int(bits >> (16 - length)) + m_offsets[length]) % m_symbols.size()];
            }
        }
        // Also reached with a table that the stream never defined: its lengths and ends are all 0,
        // so nothing matches.
        throw JPEG_BAD_DATA;
    }

private:
    static const int shortBits = 9;
    struct Short
    {
        uint8_t length; ///< 0: the code is longer
        uint8_t symbol;
    };
    std::array<Short, 1 << shortBits> m_short = {};
    std::array<unsigned, 17> m_ends = {}; ///< first 16 bits that are no code of this length any more
    std::array<int, 17> m_offsets = {};   ///< from a code of this length to the index of its symbol
    std::array<uint8_t, 256> m_symbols = {};
};

/// A block's samples from its coefficients.
void Transform(const float (&coefficients)[blockSize], uint16_t* samples, size_t stride)
{
    // Made once, at the first call. The factors 0.5 and sqrt(1/8) are the scaling of the inverse
    // cosine transform, already split between its two directions.
    static const auto cosines = [] {
        std::array<std::array<float, blockEdge>, blockEdge> made; // by frequency, then place
        for (int u = 0; u < blockEdge; ++u)
            for (int x = 0; x < blockEdge; ++x)
                made[u][x] = float((u ? 0.5 : std::sqrt(0.125)) * std::cos((2 * x + 1) * u * std::numbers::pi / 16));
        return made;
    }();

    float block[blockEdge][blockEdge];
    // Samples are coded around the middle of their range, so 2048 is added back. A block with just
    // a first coefficient of 80 gets 80 / 8 + 2048.5 = 2058.5 everywhere, which is cut to 2058.
    for (auto& row : block)
        std::fill_n(row, blockEdge, float(1 << (sampleBits - 1)) + 0.5F); // rounds when it is cut off
    // The transform is done in two steps: each row of coefficients is first turned into eight
    // values across, which are then spread down the columns. Zero coefficients and empty rows add
    // nothing and are passed over.
    for (int v = 0; v < blockEdge; ++v) {
        float row[blockEdge] = {};
        bool isEmpty = true;
        for (int u = 0; u < blockEdge; ++u) {
            const float coefficient = coefficients[v * blockEdge + u];
            if (coefficient == 0)
                continue;
            isEmpty = false;
            for (int x = 0; x < blockEdge; ++x)
                row[x] += coefficient * cosines[u][x];
        }
        if (isEmpty)
            continue;
        for (int y = 0; y < blockEdge; ++y)
            for (int x = 0; x < blockEdge; ++x)
                block[y][x] += cosines[v][y] * row[x];
    }
    // The limits have to be applied while the value is still a float, as converting one outside
    // the range of uint16_t is undefined.
    for (int y = 0; y < blockEdge; ++y)
        for (int x = 0; x < blockEdge; ++x)
            samples[y * stride + x] = uint16_t(std::clamp(block[y][x], 0.0F, float((1 << sampleBits) - 1)));
}

struct Component
{
    int id;
    int across; ///< blocks in a unit of the image
    int down;
    int quantisation;
    int dcTable = 0;
    int acTable = 0;
    // The first coefficient of the component's previous block, before it is multiplied. The stream
    // holds just the difference to it.
    int prediction = 0;
    bool isScanned = false;
    // Samples from one row to the next. It covers whole units and can therefore exceed the width
    // of the image.
    size_t stride = 0;
    std::vector<uint16_t> samples = {};
};

class Stream
{
public:
    explicit Stream(std::span<const uint8_t> data)
        : m_bytes(data)
    {
        Require(m_bytes.ReadBigEndian<uint16_t>() == 0xFFD8, JPEG_BAD_HEADER);
        // Stops right behind the frame header, when the size is known and no sample memory has
        // been taken yet. A stream that ends before it has no usable header.
        while (m_components.empty())
            Require(ReadSegment(), JPEG_BAD_HEADER);
    }

    void Decode()
    {
        // The planes cover whole units, because blocks at the right and lower edge are decoded in
        // full. At a width of 100 and two blocks across, a unit is 16 pixels wide: 7 units, so a
        // stride of 112, or 56 for a component with one block.
        for (Component& component : m_components) {
            component.stride = GetUnitsAcross() * size_t(component.across) * blockEdge;
            component.samples.resize(component.stride * GetUnitsDown() * size_t(component.down) * blockEdge);
        }
        while (ReadSegment()) {
        }
        // Components may come in separate scans. One without a scan would leave its plane at 0 and
        // give wrong colours.
        Require(std::ranges::all_of(m_components, &Component::isScanned), JPEG_BAD_DATA);
    }

    size_t GetWidth() const { return m_width; }
    size_t GetHeight() const { return m_height; }
    size_t GetComponentCount() const { return m_components.size(); }
    /// A component's sample for a pixel of the image.
    int GetSample(size_t index, size_t x, size_t y) const
    {
        const Component& component = m_components[index];
        // Components with fewer samples repeat them: with one block across where the unit has two,
        // pixels 6 and 7 both get sample 3.
        return component
            .samples[y * size_t(component.down) / m_down * component.stride + x * size_t(component.across) / m_across];
    }

private:
    size_t GetUnitsAcross() const { return (m_width + m_across * blockEdge - 1) / (m_across * blockEdge); }
    size_t GetUnitsDown() const { return (m_height + m_down * blockEdge - 1) / (m_down * blockEdge); }

    /// Finds the next marker behind any padding. The end of the bytes counts as the end marker, which some cameras leave out.
    int ReadMarker()
    {
        for (; m_bytes.Has(2); m_bytes.Skip(1)) {
            const std::span<const uint8_t> next = m_bytes.GetRest();
            // FF FF is padding in front of a marker and FF 00 is data, so both are stepped over
            // one byte at a time.
            if (next[0] == 0xFF && next[1] != 0xFF && next[1] != 0)
                return m_bytes.ReadBytes(2)[1];
        }
        return endOfImage;
    }

    /// Reads the next segment; false at the end of the image.
    bool ReadSegment()
    {
        const int marker = ReadMarker();
        if (marker == endOfImage)
            return false;
        if (marker == 1 || (marker >= firstRestart && marker < firstRestart + 8)) // these have no content
            return true;
        const size_t size = m_bytes.ReadBigEndian<uint16_t>(); // counts its own two bytes
        Require(size >= 2, JPEG_BAD_HEADER);
        // The content gets a reader of its own, so no segment can read into the next. m_bytes
        // already stands behind it, which for a scan header is where the compressed data starts.
        ByteReader content(m_bytes.ReadBytes(size - 2));
        switch (marker) {
        case baselineFrame:
        case extendedFrame:
            ReadFrame(content);
            break;
        case huffmanTables:
            ReadHuffmanTables(content);
            break;
        case startOfScan:
            ReadScan(content);
            break;
        case quantisationTables:
            ReadQuantisation(content);
            break;
        case restartInterval:
            m_restartInterval = content.ReadBigEndian<uint16_t>();
            break;
        default: // progressive, lossless and arithmetic streams start a frame of their own; all other segments mean nothing here
            Require(marker < 0xC2 || marker > 0xCF || marker == 0xC8 || marker == 0xCC, JPEG_BAD_DATA);
        }
        return true;
    }

    void ReadFrame(ByteReader content)
    {
        // One frame per stream: a second one would change the components under the planes that
        // were sized for the first.
        Require(m_components.empty(), JPEG_BAD_HEADER);
        const int bits = content.Read<uint8_t>();
        m_height = content.ReadBigEndian<uint16_t>();
        m_width = content.ReadBigEndian<uint16_t>();
        const size_t count = content.Read<uint8_t>();
        Require(content.Has(3 * count), JPEG_BAD_HEADER);
        Require(bits == sampleBits && m_width > 0 && m_height > 0, JPEG_BAD_DATA);
        Require(count == 1 || count == 3, JPEG_UNSUPPORTED);
        for (size_t i = 0; i < count; ++i) {
            // The sampling byte holds two numbers: 0x21 means two blocks across and one down. The
            // mask on the table number keeps it within m_quantisation.
            const auto [id, sampling, table] = content.Read<std::array<uint8_t, 3>>();
            const Component component = {id, sampling >> 4, sampling & 15, table & 3};
            Require(component.across >= 1 && component.across <= 4 && component.down >= 1 && component.down <= 4,
                    JPEG_BAD_HEADER);
            m_across = std::max(m_across, size_t(component.across));
            m_down = std::max(m_down, size_t(component.down));
            m_components.push_back(component);
        }
    }

    void ReadQuantisation(ByteReader content)
    {
        while (!content.IsAtEnd()) {
            const int kind = content.Read<uint8_t>();
            const bool has16Bits = kind >> 4;
            // The steps stay in the order of the stream, which is why DecodeBlock looks them up by
            // i and not by zigzag[i].
            for (float& step : m_quantisation[kind & 3])
                step = float(has16Bits ? content.ReadBigEndian<uint16_t>() : content.Read<uint8_t>());
        }
    }

    void ReadHuffmanTables(ByteReader content)
    {
        while (!content.IsAtEnd()) {
            const int kind = content.Read<uint8_t>();
            const std::span<const uint8_t> counts = content.ReadBytes(16);
            const size_t symbolCount = std::accumulate(counts.begin(), counts.end(), size_t(0));
            // Bit 4 chooses between first and other coefficients, the low bits choose the table:
            // 0x11 goes to m_tables[1][1].
            m_tables[kind >> 4 & 1][kind & 3].Set(counts, content.ReadBytes(symbolCount));
        }
    }

    void ReadScan(ByteReader content)
    {
        const size_t count = content.IsAtEnd() ? 0 : content.Read<uint8_t>();
        // Two bytes for each component and three more at the end, which aren't needed for
        // sequential streams and stay unread.
        Require(count >= 1 && count <= m_components.size() && content.Has(2 * count + 3), JPEG_BAD_DATA);
        std::vector<Component*> scanned;
        for (size_t i = 0; i < count; ++i) {
            const auto [id, tables] = content.Read<std::array<uint8_t, 2>>();
            const auto found = std::ranges::find(m_components, id, &Component::id);
            // The steps start out as 0, so a first step of 0 shows a table that was never read.
            Require(found != m_components.end() && m_quantisation[found->quantisation][0] != 0, JPEG_BAD_DATA);
            found->dcTable = tables >> 4 & 3;
            found->acTable = tables & 3;
            found->isScanned = true;
            // The pointer stays valid during the scan, since m_components doesn't grow after the
            // frame header.
            scanned.push_back(&*found);
        }
        DecodeScan(scanned);
    }

    void DecodeScan(const std::vector<Component*>& scanned)
    {
        size_t across = GetUnitsAcross();
        size_t down = GetUnitsDown();
        const bool isAlone = scanned.size() == 1; // then the scan has only the blocks that the component needs
        if (isAlone) {
            // At a width of 100, a component with two blocks across needs 13 blocks here, although
            // its plane has room for 14. Counting whole units instead would shift all rows after
            // the first.
            across = ((m_width * size_t(scanned[0]->across) + m_across - 1) / m_across + blockEdge - 1) / blockEdge;
            down = ((m_height * size_t(scanned[0]->down) + m_down - 1) / m_down + blockEdge - 1) / blockEdge;
        }
        const size_t units = across * down;
        for (size_t start = 0, end = 0; start < units; start = end) {
            end = m_restartInterval ? std::min(units, start + m_restartInterval) : units;
            // Restart markers count from 0 to 7 and start over. With an interval of 10, unit 10
            // expects the first marker, and so does unit 90: (9 - 1) % 8 = 0. A missing or wrong
            // one means that data was lost.
            if (start > 0)
                Require(ReadMarker() == firstRestart + int((start / m_restartInterval - 1) % 8), JPEG_BAD_DATA);
            // Each part starts at a whole byte and with predictions of 0, so the bits left over
            // from the part before are dropped with its reader.
            BitReader reader(m_bytes.GetRest());
            for (Component* component : scanned)
                component->prediction = 0;
            for (size_t unit = start; unit < end; ++unit) {
                for (Component* component : scanned) {
                    const size_t width = isAlone ? 1 : size_t(component->across);
                    const size_t height = isAlone ? 1 : size_t(component->down);
                    for (size_t y = 0; y < height; ++y)
                        for (size_t x = 0; x < width; ++x)
                            DecodeBlock(reader, *component, unit % across * width + x, unit / across * height + y);
                }
            }
            m_bytes = ByteReader(reader.GetRest());
        }
    }

    void DecodeBlock(BitReader& reader, Component& component, size_t blockX, size_t blockY)
    {
        const HuffmanTable& dcTable = m_tables[0][component.dcTable];
        const HuffmanTable& acTable = m_tables[1][component.acTable];
        const auto& quantisation = m_quantisation[component.quantisation];
        float coefficients[blockSize] = {};

        reader.Refill();
        // The symbol gives the number of bits of the difference. The cast keeps the sum within 16
        // bits, however far the differences of a damaged stream add up.
        component.prediction = int16_t(component.prediction + reader.TakeNumber(dcTable.Take(reader) & 15));
        coefficients[0] = float(component.prediction) * quantisation[0];
        for (int i = 1; i < blockSize; ++i) {
            reader.Refill();
            const int symbol = acTable.Take(reader); // how many zeros, and the size of the number behind them
            if (symbol == 0)
                break;
            // Symbol 0x23 at i = 1 skips two zeros and puts a number of three bits at i = 3, which
            // zigzag sends to place 16, the start of the third row.
            i += symbol >> 4;
            // Stands for sixteen zeros without a number: fifteen were added above, the loop adds
            // the last.
            if (symbol == 0xF0)
                continue;
            // A run of zeros can lead past the block, so this has to come before i is used as an
            // index.
            Require(i < blockSize, JPEG_BAD_DATA);
            coefficients[zigzag[i]] = float(reader.TakeNumber(symbol & 15)) * quantisation[i];
        }
        // One check per block is enough, because the added zeros decode to something harmless
        // until then. Without it, a stream that was cut short would pass as complete.
        Require(!reader.HasOverrun(), JPEG_BAD_DATA);
        Transform(coefficients, &component.samples[(blockY * component.stride + blockX) * blockEdge], component.stride);
    }

    ByteReader m_bytes;
    size_t m_width = 0;
    size_t m_height = 0;
    size_t m_across = 1; ///< blocks in a unit of the image, for the component with the most
    size_t m_down = 1;
    size_t m_restartInterval = 0; ///< units from one restart to the next, 0: none
    std::vector<Component> m_components;
    std::array<std::array<float, blockSize>, 4> m_quantisation = {};
    std::array<std::array<HuffmanTable, 4>, 2> m_tables; ///< for first coefficients, for all others
};

/// A pixel's samples in the wanted order; gives their number.
int GetPixel(const Stream& stream, JPEGOrder order, size_t x, size_t y, uint16_t (&samples)[4])
{
    const int max = (1 << sampleBits) - 1;
    const int luma = stream.GetSample(0, x, y);
    samples[0] = uint16_t(luma);
    // The first component is the brightness, so a grey image from a colour stream needs no
    // conversion.
    if (stream.GetComponentCount() == 1 || order == JPEGOrder::GREY)
        return 1;
    // The colour components are centred on 2048, which stands for no colour.
    const double cb = stream.GetSample(1, x, y) - (1 << (sampleBits - 1));
    const double cr = stream.GetSample(2, x, y) - (1 << (sampleBits - 1));
    // Strong colours can leave the range: a brightness of 4000 with cr = 100 gives 4140 for red,
    // which becomes 4095. The samples keep their 12-bit scale in 16 bits.
    const auto round = [&](double value) { return uint16_t(std::clamp(int(std::lround(value)), 0, max)); };
    samples[0] = round(luma + 1.402 * cr);
    samples[1] = round(luma - 0.344136 * cb - 0.714136 * cr);
    samples[2] = round(luma + 1.772 * cb);
    samples[3] = uint16_t(max);
    if (order == JPEGOrder::BGR || order == JPEGOrder::BGRA)
        std::swap(samples[0], samples[2]);
    return order == JPEGOrder::RGBA || order == JPEGOrder::BGRA ? 4 : 3;
}

} // namespace

int DecodeJPEG12(std::span<const uint8_t> data, JPEGOrder order, std::span<uint8_t> output, JPEGExtent* written)
try {
    Stream stream(data);
    const bool isGrey = stream.GetComponentCount() == 1 || order == JPEGOrder::GREY;
    // A stream with one component is accepted for any order and always gives one sample per pixel.
    Require(isGrey || order != JPEGOrder::NONE, JPEG_UNSUPPORTED);
    const bool hasAlpha = order == JPEGOrder::RGBA || order == JPEGOrder::BGRA;
    const size_t pixelSize = sizeof(uint16_t) * (isGrey ? 1 : hasAlpha ? 4 : 3);
    Require(stream.GetWidth() * stream.GetHeight() * pixelSize <= output.size(), JPEG_BAD_HEADER);
    // Filled in before the pixels are decoded, so the extent is known even when the data turn out
    // to be damaged.
    if (written)
        *written = {stream.GetWidth() * pixelSize, stream.GetHeight()};

    stream.Decode();
    uint8_t* next = output.data();
    for (size_t y = 0; y < stream.GetHeight(); ++y) {
        for (size_t x = 0; x < stream.GetWidth(); ++x, next += pixelSize) {
            uint16_t samples[4];
            GetPixel(stream, order, x, y, samples);
            // Copies as many of the samples as the pixel has, in the byte order of the machine.
            // The output is plain bytes and needn't be aligned for uint16_t.
            std::memcpy(next, samples, pixelSize);
        }
    }
    return JPEG_OK;
} catch (JPEGStatus status) {
    return status;
} catch (const ByteReader::Overrun&) {
    // Some segment was shorter than its content requires, or the stream ended inside one.
    return JPEG_BAD_HEADER;
}

} // namespace Vexmora
