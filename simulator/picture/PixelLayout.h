#pragma once

#include <simulator/base/Tables.h>

#include <optional>
#include <span>
#include <string_view>

namespace Simulator {

struct Sample
{
    uint16_t red = 0, green = 0, blue = 0; ///< each up to 65535
};

/// How a pixel format puts colours into bytes.
class PixelLayout
{
public:
    /// None for compressed formats, and for those whose code tells another number of bits than their name.
    static std::optional<PixelLayout> Of(const PixelFormat& format);

    int Planes() const { return m_isPlanar ? int(m_samples.size()) : 1; }

    /// Whether every 2 x 2 pixels are a cell under four polarisers. A colour filter then covers a whole cell.
    bool IsPolarised() const { return m_isPolarised; }

    /// The smallest and the largest value of a sample.
    std::pair<int64_t, int64_t> Range() const;

    /// Writes one row of pixels, whose number is a multiple of eight. `out` has room for exactly that.
    void WriteRow(std::span<const Sample> pixels, int plane, int y, std::span<uint8_t> out) const;

private:
    enum class Packing { Bytes, Words, Bits, GigE10, GigE12, Float, Rgb565 };

    void ReadDepth(std::string_view depth);
    size_t SampleBits() const;
    char MosaicColour(size_t x, int y) const;
    uint16_t Component(char sample, const Sample& pixel, const Sample& mean) const;
    void Pack(std::span<const uint16_t> samples, std::span<uint8_t> out) const;
    static void PackBits(std::span<const uint16_t> samples, std::span<const int> depths, uint8_t* to);

    std::string_view m_samples; ///< the samples of one group of pixels: R G B A, M grey, X mosaic, Y U V
    std::string_view m_mosaic;  ///< colours of the first two pixels in the first row
    size_t m_groupSize = 1;     ///< pixels that share the colour parts U and V
    int m_bits = 8;
    Packing m_packing = Packing::Bytes;
    bool m_isPlanar = false, m_isSigned = false, m_isHdtv = false, m_isPolarised = false;
};

} // namespace Simulator
