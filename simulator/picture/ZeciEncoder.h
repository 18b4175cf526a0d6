/*
 * Encodes each pixel as its difference from an earlier one, with short codes for frequent
 * differences. The constructor counts the differences and settles the code table, so `Encode`
 * changes nothing in the object and can be called repeatedly. The payload is a header with the
 * code lengths, then blocks that each begin with raw pixels and end with their position and count,
 * then eight zero bytes.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <queue>
#include <vector>

namespace Simulator {

/// Compresses 8-bit pixels without loss, as cameras do. The tests and benchmarks of the library's decoder use it too.
class ZeciEncoder
{
public:
    ZeciEncoder(std::vector<uint8_t> pixels, bool isMono, uint32_t blockSize)
        : m_pixels(std::move(pixels))
        , m_isMono(isMono)
        , m_blockSize(blockSize / 8 * 8)
    {
        // Comes after the members are set, since the counts depend on the pixels and on
        // `m_isMono`.
        ChooseCodes();
    }

    std::vector<uint8_t> Encode() const
    {
        std::vector<uint8_t> payload(272);
        const uint8_t start[] = {'Z', 'E', 'C', 'I', 1, 0, m_isMono, 8};
        std::copy(std::begin(start), std::end(start), payload.begin());
        Store(payload, 8, m_blockSize / 8);
        // Two lengths share a byte, the even symbol in the lower half: symbol 255 goes to the
        // upper half of byte 143.
        for (int symbol = 0; symbol < 512; ++symbol)
            payload[16 + size_t(symbol) / 2] |= uint8_t(m_lengths[symbol] << (symbol % 2 * 4));
        for (size_t first = 0; first < m_pixels.size();)
            first = AddBlock(payload, first);
        payload.resize(payload.size() + 8);
        return payload;
    }

private:
    // Compares with the pixel before, or in colour with the last but one, modulo 256. No change
    // gives 255, and 10 after 250 gives 15. The index must reach back that far.
    int GetSymbol(size_t index) const { return uint8_t(m_pixels[index] - m_pixels[index - (m_isMono ? 1 : 2)] + 255); }

    static void Store(std::vector<uint8_t>& bytes, size_t offset, uint32_t value)
    {
        std::memcpy(&bytes[offset], &value, sizeof(value));
    }

    /// Adds a block with as many pixels as fit into it. Answers the first pixel that didn't fit.
    size_t AddBlock(std::vector<uint8_t>& payload, size_t first) const
    {
        std::vector<uint8_t> block(m_blockSize);
        const size_t bitsEnd = (m_blockSize - 8) * 8 - 1; // the last bit stays free
        size_t bit = 0;
        size_t next = first;
        for (; next < m_pixels.size() && next < first + 2; ++next, bit += 8)
            block[next - first] = m_pixels[next];
        bit = 16;
        for (; next < m_pixels.size(); ++next) {
            const int symbol = GetSymbol(next);
            // Checked before the first bit is written, so that no code is split between two
            // blocks.
            if (bit + m_lengths[symbol] > bitsEnd)
                break;
            // The highest bit of a code goes first, into the lowest free bit of a byte.
            for (int i = m_lengths[symbol] - 1; i >= 0; --i, ++bit)
                block[bit / 8] |= uint8_t((m_codes[symbol] >> i & 1) << (bit % 8));
        }
        // The last block is cut behind its data, and the eight bytes of position and count move up
        // to there.
        if (next == m_pixels.size())
            block.resize(bit / 8 + 1 + 8);
        Store(block, block.size() - 8, uint32_t(first));
        Store(block, block.size() - 4, uint32_t(next - first));
        payload.insert(payload.end(), block.begin(), block.end());
        return next;
    }

    void ChooseCodes()
    {
        std::array<uint64_t, 512> counts = {};
        for (size_t i = 2; i < m_pixels.size(); ++i)
            ++counts[GetSymbol(i)];
        counts[255] += 1;
        counts[256] += 1; // a code needs two symbols
        // Halving evens the counts out and so shortens the longest codes. Rounding up keeps a
        // count of 1 at 1, so no symbol in use loses its code.
        while (!TryCodes(counts))
            for (uint64_t& count : counts)
                count = (count + 1) / 2;

        // Codes count up by length, then by symbol, so the lengths alone are enough to rebuild
        // them. Lengths 1, 2 and 2 give 0, 10 and 11.
        int code = 0;
        for (int length = 1; length <= 14; ++length, code <<= 1)
            for (int symbol = 0; symbol < 512; ++symbol)
                if (m_lengths[symbol] == length)
                    m_codes[symbol] = code++;
    }

    /// Huffman's algorithm; false when a code would be too long.
    bool TryCodes(const std::array<uint64_t, 512>& counts)
    {
        struct Node
        {
            uint64_t count;
            std::vector<int> symbols;
            bool operator>(const Node& other) const { return count > other.count; }
        };
        std::priority_queue<Node, std::vector<Node>, std::greater<>> nodes;
        // 15 marks a symbol without a code, as 14 is the longest real length.
        m_lengths.fill(15);
        for (int symbol = 0; symbol < 512; ++symbol) {
            if (counts[symbol] > 0) {
                m_lengths[symbol] = 0;
                nodes.push({counts[symbol], {symbol}});
            }
        }
        while (nodes.size() > 1) {
            Node a = nodes.top();
            nodes.pop();
            const Node b = nodes.top();
            nodes.pop();
            a.count += b.count;
            a.symbols.insert(a.symbols.end(), b.symbols.begin(), b.symbols.end());
            // Joining two nodes puts the symbols of both one bit deeper.
            for (int symbol : a.symbols)
                if (++m_lengths[symbol] > 14)
                    return false;
            nodes.push(a);
        }
        return true;
    }

    std::vector<uint8_t> m_pixels;
    bool m_isMono;
    uint32_t m_blockSize;
    std::array<int, 512> m_lengths = {};
    std::array<int, 512> m_codes = {};
};

} // namespace Simulator
