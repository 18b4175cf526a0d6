#pragma once
// The steps from which conversions between pixel formats are put together. Words are little-endian. Every step gives the same
// bytes on every processor.

#include <kernels/RowKernel.h>

namespace Vexmora::Kernels {

// Depth

/// How samples of more than 8 bits are stored.
enum class Packing {
    Words,    ///< each in the low bits of a word; the bits above mean nothing
    Pairs,    ///< two in three bytes: the high bits of the first, the low bits of both, the high bits of the second
    BitStream ///< one after the other, lowest bit first
};

struct Samples
{
    int depth; ///< 10, 12, 14 or 16 bits; packed samples have 10 or 12
    Packing packing = Packing::Words;
    int channels = 1;
};

/// The highest 8 bits of each sample.
RowKernel ToBytes(Samples samples);
/// Each sample in the high bits of a word.
RowKernel ToWords(Samples samples);
/// Bytes become words of the same brightness: 255 becomes 65535.
RowKernel Widen(int channels);

// Channels

RowKernel Copy(int pixelBytes);

/// Whether the first and the third channel change places.
enum class Order { Kept, Reversed };

/// From 1, 3 or 4 channels of a byte to 3 or 4. A single channel goes to all colours; a fourth one becomes 255.
RowKernel ArrangeBytes(int sourceChannels, int targetChannels, Order order = Order::Kept);
/// From 1 or 4 channels of a word to 3.
RowKernel ArrangeWords(int sourceChannels);

// Grey: 0.299 red + 0.587 green + 0.114 blue. Red comes first, unless the order is reversed.

/// Rounded to nearest, from 3 or 4 channels.
RowKernel GreyOfBytes(int channels, Order order = Order::Kept);
/// Rounded to nearest.
RowKernel GreyOfWords();
/// Added up in double precision and rounded down.
RowKernel TruncatedGreyOfBytes();
/// Added up in single precision and rounded down.
RowKernel TruncatedGreyOfWords();

// Luma and chroma

/// The bytes of a group of pixels that share their chroma. U is Cb, V is Cr.
enum class YuvLayout { UYV, YUV, UYVY, YUYV, UYYVYY, YYUYYV };

/// BT.601 with luma from 16 to 235, to 3 or 4 channels: red first, unless the order is reversed. Rows need at least one whole
/// group; pixels behind the last whole one repeat their left neighbour.
RowKernel FromVideoYuv(YuvLayout layout, int channels, Order order);
/// With luma from 0 to 255, to red, green and blue. Groups run on from one row into the next.
RowKernel FromFullRangeYuv(YuvLayout layout);

// Operations that aren't from one image to another

/// Sets the fourth byte of each pixel to 255. The other three are neither read nor written: another thread may be filling them.
void FillAlpha(std::uint8_t* pixels, std::size_t count);

/// Replaces samples by their entries in a table of all values. A fourth channel stays as it is.
void LookUp(const std::array<std::uint8_t, 256>& table, std::uint8_t* pixels, std::size_t count, int channels);
void LookUp(const std::array<std::uint16_t, 65536>& table, std::uint8_t* pixels, std::size_t count, int channels);

/// Takes 12-bit words from two rows in turn, `count` of each, and stores them with a depth of 8, 12 or 16 bits.
void Interleave(const std::uint8_t* left, const std::uint8_t* right, std::uint8_t* target, std::size_t count, int depth);

} // namespace Vexmora::Kernels
