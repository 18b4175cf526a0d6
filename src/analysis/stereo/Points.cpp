/*
 * Computes the coloured 3D points of a disparity image. ComputePoints lays a Grid over the
 * selected region and picks the Collect made for the picture's format. Collect goes through the
 * grid row by row in batches: Locate computes coordinates and marks which to keep, then the marked
 * ones get their colour and are appended. The points therefore come out in row order, left to
 * right.
 */
#include <analysis/stereo/Points.h>

#include <kernels/Processor.h>

#include <algorithm>

namespace Vexmora::Stereo {

namespace {

using Bytes = std::span<const uint8_t>;

struct Colour
{
    uint8_t r, g, b;
};

// The colour of pixel i, by pixel format

Colour FromMono8(Bytes bytes, size_t i) { return {bytes[i], bytes[i], bytes[i]}; }

/// Two pixels share three bytes, of which the outer ones hold their upper bits.
Colour FromMono12Packed(Bytes bytes, size_t i) { return FromMono8(bytes, i / 2 * 3 + i % 2 * 2); }

Colour FromRgb8(Bytes bytes, size_t i) { return {bytes[3 * i], bytes[3 * i + 1], bytes[3 * i + 2]}; }

Colour FromRgb12(Bytes bytes, size_t i)
{
    // Each sample takes two bytes, the lower first, and its upper 8 of 12 bits are kept. 0xABC is
    // stored as BC 0A and gives 0xA0 | 0x0B = 0xAB.
    const auto upperBits = [&](size_t sample) { return uint8_t(bytes[2 * sample + 1] << 4 | bytes[2 * sample] >> 4); };
    return {upperBits(3 * i), upperBits(3 * i + 1), upperBits(3 * i + 2)};
}

/// Two pixels share the bytes U, Y, V, Y. The last of an odd number of pixels has no V.
Colour FromYuv422(Bytes bytes, size_t i)
{
    // Pixel 5 belongs to the pair at byte 8: its own Y is byte 11, and it shares U in byte 8 and V
    // in byte 10 with pixel 4.
    const size_t pair = i / 2 * 4;
    const int luma = bytes[2 * i + 1];
    const int u = bytes[pair] - 128;
    const int v = pair + 2 < bytes.size() ? bytes[pair + 2] - 128 : 0;
    // Strong colours leave the range of a byte and must be clamped before the cast. A luma of 200
    // with v = 100 gives a red of 200 + 140 = 340, which becomes 255 instead of wrapping to 84.
    const auto lumaLess = [&](double chroma) { return uint8_t(std::clamp(luma - int(chroma), 0, 255)); };
    return {lumaLess(v * -1.402), lumaLess(u * 0.344136 + v * 0.714136), lumaLess(u * -1.772)};
}

/// The pixels that are looked at: `columns` times `rows` of them, `step` apart.
struct Grid
{
    // Right and bottom are exclusive and cut to the image. The division rounds down: from 0 to 10
    // with a step of 3 there are 3 columns, at 0, 3 and 6. Left and top must not lie beyond the
    // cut edges, as the unsigned difference would wrap to a huge count.
    Grid(const PointCloudParameters& selection, int width, int height)
        : left(selection.ROIImageLeft)
        , top(selection.ROIImageTop)
        , step(std::max(selection.decimationFactor, 1U))
        , columns((std::min(selection.ROIImageRight, uint32_t(width)) - left) / step)
        , rows((std::min(selection.ROIImageBottom, uint32_t(height)) - top) / step)
    {}

    uint32_t U(size_t column) const { return left + step * uint32_t(column); }
    uint32_t V(size_t row) const { return top + step * uint32_t(row); }

    // Members are initialised in this order, so columns and rows must stay behind the left, top
    // and step they are computed from.
    uint32_t left, top, step, columns, rows;
};

// Holds views of the disparities and the picture, not their pixels, so both must outlive it.
struct Task
{
    Plane<const uint16_t> disparity;
    Bytes picture;
    Triangulation camera;
    PointCloudParameters selection;
    Grid grid;
};

/// The coordinates of some neighbouring pixels of the grid, side by side so that they are computed as vectors.
struct Batch
{
    static constexpr size_t capacity = 256;

    uint16_t raw[capacity];
    float x[capacity], y[capacity], z[capacity];
    bool isKept[capacity];
};

/// A coordinate that is no number lies outside of no range.
bool IsOutside(float coordinate, float smallest, float largest) { return (smallest > coordinate) | (coordinate > largest); }

// Fills the first `count` entries of the batch, which must not exceed its capacity.
void Locate(const Task& task, size_t firstColumn, size_t count, uint32_t v, Batch& __restrict batch)
{
    for (size_t i = 0; i < count; ++i)
        batch.raw[i] = task.disparity.At(int(task.grid.U(firstColumn + i)), int(v));

    const PointCloudParameters& box = task.selection;
    for (size_t i = 0; i < count; ++i) {
        const float z = batch.z[i] = task.camera.Z(batch.raw[i]);
        const float x = batch.x[i] = task.camera.X(float(int(task.grid.U(firstColumn + i))), z);
        const float y = batch.y[i] = task.camera.Y(float(v), z);
        // The comparisons are joined with | rather than ||, so no jump depends on a coordinate and
        // the loop can become vectors.
        int outside = IsOutside(x, box.pointCloudXMin, box.pointCloudXMax);
        outside |= IsOutside(y, box.pointCloudYMin, box.pointCloudYMax);
        outside |= IsOutside(z, box.pointCloudZMin, box.pointCloudZMax);
        // Coordinates are computed for invalid disparities too. The raw value decides here, since
        // a coordinate that is NaN would pass the box.
        batch.isKept[i] = task.camera.IsValid(batch.raw[i]) && !outside;
    }
}

template <Colour (*colourOf)(Bytes, size_t)>
void Collect(const Task task, std::vector<Stereo3DPoint>& points)
{
    const auto locate = Kernels::ForThisProcessor<Locate>();
    const Grid& grid = task.grid;
    Batch batch;
    Stereo3DPoint kept[Batch::capacity];
    for (size_t row = 0; row < grid.rows; ++row) {
        const uint32_t v = grid.V(row);
        for (size_t first = 0; first < grid.columns; first += Batch::capacity) {
            const size_t count = std::min(grid.columns - first, Batch::capacity);
            locate(task, first, count, v, batch);

            Stereo3DPoint* end = kept;
            for (size_t i = 0; i < count; ++i) {
                const uint32_t u = grid.U(first + i);
                // The index counts pixels through rows without padding, so the picture must be as
                // wide as the disparity image.
                const auto [r, g, b] = colourOf(task.picture, size_t(v) * size_t(task.disparity.width) + u);
                *end = {batch.x[i], batch.y[i], batch.z[i], r, g, b, u, v};
                // Every point is written, but the end moves on only for one that is kept, so the
                // next overwrites a rejected one. Flags 1, 0, 1 leave the first and third.
                end += batch.isKept[i];
            }
            points.insert(points.end(), kept, end);
        }
    }
}

struct ColourFormat
{
    PixelFormatEnums format;
    unsigned bitsPerPixel;
    void (*collect)(Task, std::vector<Stereo3DPoint>&);
};

// A further format needs a row here with its bits per pixel and a colour function, for which
// Collect is instantiated separately.
constexpr ColourFormat colourFormats[] = {
    {PixelFormat_Mono8, 8, Collect<FromMono8>},      {PixelFormat_Mono12Packed, 12, Collect<FromMono12Packed>},
    {PixelFormat_RGB8, 24, Collect<FromRgb8>},       {PixelFormat_RGB8Packed, 24, Collect<FromRgb8>},
    {PixelFormat_RGB12, 48, Collect<FromRgb12>},     {PixelFormat_YUV422Packed, 16, Collect<FromYuv422>},
    {PixelFormat_YUV422_8, 16, Collect<FromYuv422>},
};

// Gives the end of the table for an unknown format, which must not be dereferenced.
const ColourFormat* Find(PixelFormatEnums format) { return std::ranges::find(colourFormats, format, &ColourFormat::format); }

} // namespace

std::optional<unsigned> ColourBitsPerPixel(PixelFormatEnums format)
{
    const ColourFormat* const found = Find(format);
    return found == std::end(colourFormats) ? std::nullopt : std::optional(found->bitsPerPixel);
}

std::vector<Stereo3DPoint> ComputePoints(Plane<const uint16_t> disparity, const Picture& picture, const Triangulation& camera,
                                         const PointCloudParameters& selection)
{
    if (disparity.Count() == 0)
        return {};
    const Grid grid(selection, disparity.width, disparity.height);
    std::vector<Stereo3DPoint> points;
    // No more points than grid pixels can come out, so the vector doesn't have to move while it
    // grows.
    points.reserve(size_t(grid.columns) * grid.rows);
    // Find's result is used unchecked: the format must be one for which ColourBitsPerPixel gives a
    // value.
    Find(picture.format)->collect({disparity, picture.bytes, camera, selection, grid}, points);
    // With room for 1000000 points, 249999 are moved to a smaller block and 250000 stay where they
    // are.
    if (points.size() < points.capacity() / 4) // a small part of the scene must not hold the memory for all of it
        points.shrink_to_fit();
    return points;
}

} // namespace Vexmora::Stereo
