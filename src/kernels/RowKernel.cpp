/*
 * Runs the one or two steps of a kernel over pixels. Convert and ConvertRows divide the work among
 * threads, and both end in ConvertWhole, where the loops are called; ConvertRun comes between for
 * a source that may be too short. Offsets are pixels times bits / 8, so parts must begin at whole
 * bytes.
 */
#include <kernels/RowKernel.h>

#include <kernels/Threads.h>

#include <algorithm>
#include <vector>

namespace Vexmora::Kernels {

RowKernel operator|(RowKernel first, const RowKernel& second)
{
    // An empty kernel on either side adds nothing; a third step makes at() throw.
    for (std::size_t i = 0; i < second.m_count; ++i)
        first.m_steps.at(first.m_count++) = second.m_steps[i];
    return first;
}

void RowKernel::ConvertWhole(const std::uint8_t* source, std::uint8_t* target, std::size_t pixels) const
{
    if (m_count == 1) {
        First().loop(source, target, pixels * First().elementsPerPixel);
        return;
    }
    alignas(64) std::uint8_t block[12 * 1024];
    // Multiples of 64 pixels keep offsets at whole bytes. If the last step reads 6 bytes per
    // pixel, 12288 / 6 = 2048 pixels fit.
    const std::size_t blockPixels = sizeof block / (Last().sourceBits * Last().elementsPerPixel / 8) / 64 * 64;
    for (std::size_t done = 0; done < pixels; done += blockPixels) {
        const std::size_t count = std::min(blockPixels, pixels - done);
        First().loop(source + done * SourceBits() / 8, block, count * First().elementsPerPixel);
        Last().loop(block, target + done * TargetBits() / 8, count * Last().elementsPerPixel);
    }
}

void RowKernel::ConvertRun(std::span<const std::uint8_t> source, std::uint8_t* target, std::size_t pixels) const
{
    const std::size_t present = source.size() * 8 / SourceBits();
    if (present >= pixels) {
        ConvertWhole(source.data(), target, pixels);
        return;
    }
    // With 12 bits, groups of 2, 11 bytes and 8 pixels wanted, 7 are present and 6 converted here;
    // the last 2 bytes go into a zeroed buffer of 3.
    const std::size_t whole = present - present % First().groupPixels;
    ConvertWhole(source.data(), target, whole);

    const std::span<const std::uint8_t> rest = source.subspan(whole * SourceBits() / 8);
    std::vector<std::uint8_t> padded(((pixels - whole) * SourceBits() + 7) / 8);
    std::ranges::copy(rest, padded.begin());
    ConvertWhole(padded.data(), target + whole * TargetBits() / 8, pixels - whole);
}

void RowKernel::Convert(std::span<const std::uint8_t> source, std::uint8_t* target, std::size_t pixels) const
{
    ShareRun(pixels, [&](std::size_t first, std::size_t count) {
        // Parts behind the source's end get an empty span, as subspan() must not begin beyond it.
        const std::size_t offset = std::min(first * SourceBits() / 8, source.size());
        ConvertRun(source.subspan(offset), target + first * TargetBits() / 8, count);
    });
}

void RowKernel::ConvertRows(const std::uint8_t* source, std::size_t sourceStride, std::uint8_t* target, std::size_t targetStride,
                            std::size_t width, std::size_t height) const
{
    // Rows merge into one run only without gaps and with whole groups; otherwise a group would
    // reach into the next row.
    if (width % First().groupPixels == 0 && sourceStride * 8 == width * SourceBits() &&
        targetStride * 8 == width * TargetBits()) {
        ShareRun(width * height, [&](std::size_t first, std::size_t count) {
            ConvertWhole(source + first * SourceBits() / 8, target + first * TargetBits() / 8, count);
        });
        return;
    }
    ShareRows(std::int64_t(height), [&](std::size_t first, std::size_t end) {
        for (std::size_t y = first; y < end; ++y)
            ConvertWhole(source + y * sourceStride, target + y * targetStride, width);
    });
}

} // namespace Vexmora::Kernels
