#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>

namespace Vexmora::Kernels {

/// Turns a run of pixels of one layout into as many of another. RowKernels.h has the single steps; `a | b` is the kernel that
/// does one after the other, in blocks that stay in the cache. Buffers need no alignment and must not overlap.
class RowKernel
{
public:
    /// A loop over `count` elements: whole pixels, or single samples where the channels are all treated alike.
    using Loop = void (*)(const std::uint8_t* source, std::uint8_t* target, std::size_t count);

    /// What happens to the source's groups of pixels at the end of a row.
    enum class Groups {
        EndWithRows, ///< every row begins with a new group
        SpanRows     ///< the whole image is one run
    };

    struct Step
    {
        Loop loop;
        int sourceBits; ///< of an element
        int targetBits;
        int elementsPerPixel = 1;
        int groupPixels = 1; ///< how many pixels of the source share some bytes
        Groups groups = Groups::EndWithRows;
    };

    /// The kernel that does nothing to pixels, for chains with a step that isn't always needed. It can't run by itself.
    RowKernel() = default;
    explicit RowKernel(const Step& step)
        : m_steps{step}
        , m_count(1)
    {}

    friend RowKernel operator|(RowKernel first, const RowKernel& second);

    std::size_t SourceBits() const { return std::size_t(First().sourceBits) * First().elementsPerPixel; } ///< of a pixel
    std::size_t TargetBits() const { return std::size_t(Last().targetBits) * Last().elementsPerPixel; }
    bool SpansRows() const { return First().groups == Groups::SpanRows; }

    /// Converts one run, and shares large ones with the other cores. Where the source ends before its last pixels do, the missing
    /// bytes count as 0.
    void Convert(std::span<const std::uint8_t> source, std::uint8_t* target, std::size_t pixels) const;

    /// Likewise converts the rows of an image, which begin a stride of bytes after each other. What lies between them isn't
    /// touched.
    void ConvertRows(const std::uint8_t* source, std::size_t sourceStride, std::uint8_t* target, std::size_t targetStride,
                     std::size_t width, std::size_t height) const;

private:
    const Step& First() const { return m_steps[0]; }
    const Step& Last() const { return m_steps[m_count - 1]; }
    void ConvertRun(std::span<const std::uint8_t> source, std::uint8_t* target, std::size_t pixels) const;
    void ConvertWhole(const std::uint8_t* source, std::uint8_t* target, std::size_t pixels) const;

    std::array<Step, 2> m_steps = {};
    std::size_t m_count = 0;
};

} // namespace Vexmora::Kernels
