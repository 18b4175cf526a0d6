/*
 * Converts single images and applies gamma curves. The public conversions guard the pixels of
 * their images and meet in ConvertInto, which undoes lossless compression first and then hands the
 * image to the process's one converter. The colour processing method belongs to each processor and
 * travels to the converter in the info of the source image, whereas the number of decompression
 * threads is shared by all processors. Gamma is applied in place through a lookup table, so the
 * forms with a source copy it first.
 */
#include <conversion/ImageProcessorImpl.h>

#include <conversion/BayerProcessor.h>
#include <conversion/Conversion.h>
#include <conversion/ImageConverterDispatcher.h>
#include <core/ImageSizes.h>
#include <core/PixelFormats.h>
#include <image/PixelGuard.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace Vexmora {

static const Place& here = inProcessor;

void ImageProcessorImpl::SetColorProcessing(ColorProcessingAlgorithm algorithm)
{
    // Having a kernel is the test for a method that can be chosen. The error leaves the earlier
    // setting in force, since the assignment comes after it.
    if (!BayerProcessor::FindKernel(algorithm))
        Raise(here.At("SetColorProcessing"), VEXMORA_ERR_INVALID_PARAMETER,
              "Invalid color processing method. Please select a specific method.");
    m_colorProcessing = algorithm;
}

ColorProcessingAlgorithm ImageProcessorImpl::GetColorProcessing() const { return m_colorProcessing; }

void ImageProcessorImpl::SetNumDecompressionThreads(unsigned int count)
{
    // The count is kept by the one converter of the process, so a change made through one
    // processor holds for all of them.
    ImageConverterDispatcher::SetNumDecompressionThreads(count);
}

unsigned int ImageProcessorImpl::GetNumDecompressionThreads() const
{
    return ImageConverterDispatcher::GetNumDecompressionThreads();
}

// Single images

void ImageProcessorImpl::Convert(const ImagePtr& source, ImagePtr& destination, PixelFormatEnums format) const
{
    Convert(GetImage(source), GetImage(destination), format);
}

ImagePtr ImageProcessorImpl::Convert(const ImagePtr& source, PixelFormatEnums format) const
{
    const Image* const image = GetImage(source);
    // The guard lives until the function returns and so covers the whole of ConvertInto, which
    // takes none itself.
    const PixelGuard guard(here.At("Convert"), Impl(image));
    guard.Require(Impl(image), bufferNotAvailable);
    return ConvertInto(image, nullptr, format);
}

void ImageProcessorImpl::Convert(const Image* source, Image* destination, PixelFormatEnums format) const
{
    const Site site = here.At("Convert");
    // Null pointers have to be dealt with before Impl turns them into references for the guard.
    if (!source || !destination)
        return RequireImages(site, source, destination);
    const PixelGuard guard(site, Impl(source), Impl(destination));
    guard.Require(Impl(source), bufferNotAvailable);
    RequireDistinct(site, Impl(source), Impl(destination));
    ConvertInto(source, destination, format);
}

/// Converts guarded images. Without a destination the result is a new image, which is returned.
ImagePtr ImageProcessorImpl::ConvertInto(const Image* source, Image* destination, PixelFormatEnums format) const
{
    // Comes before the size is used to allocate a scratch image.
    Impl(source).RequireCredibleSize(here.At("Convert"));
    // Read once, so that the method requested and the method recorded as applied are the same.
    const ColorProcessingAlgorithm method = m_colorProcessing;
    // The dispatcher has no parameter for the method; the source's info is what carries it.
    Impl(source).info.requestedColorProcessing = method;

    std::shared_ptr<Image> made;
    std::shared_ptr<Image> decompressed;
    if (IsLosslessCompressed(*source)) {
        const PixelFormatEnums plain = ImageConverterDispatcher::GetDecompressedPixelFormat(source->GetPixelFormat());
        // If undoing the compression already gives the wanted format, the pixels go straight to
        // the result, without a scratch image or a second step.
        if (plain == format) {
            made = destination ? nullptr : ImageInternal::Make();
            ImageConverterDispatcher::Decompress(source, destination ? destination : made.get());
            return ImagePtrInternal(made);
        }
        decompressed = MakeScratchImage(source->GetWidth(), source->GetHeight(), plain);
        ImageConverterDispatcher::Decompress(source, decompressed.get());
        source = decompressed.get();
        // The scratch image has taken the place of the source and doesn't carry the request yet.
        Impl(source).info.requestedColorProcessing = method;
    }

    if (destination)
        ImageConverterDispatcher::Convert(source, format, destination);
    else
        made = ImageConverterDispatcher::Convert(source, format);
    Impl(destination ? destination : made.get()).info.appliedColorProcessing = method;
    return ImagePtrInternal(made);
}

// Gamma

void ImageProcessorImpl::ApplyGamma(const ImagePtr& source, ImagePtr& destination, float gamma, bool inverse) const
{
    const ImageImpl& from = ImageInternal::GetImpl(source);
    ImageImpl& to = ImageInternal::GetImpl(destination);
    const PixelGuard guard(here.At("ApplyGamma"), from, to);
    // The copy gives the destination the source's pixels, which the table then changes in place;
    // the source stays as it was.
    to.DeepCopy(from);
    ApplyGammaLookupTable(GetImage(destination), gamma, inverse);
}

ImagePtr ImageProcessorImpl::ApplyGamma(const ImagePtr& source, float gamma, bool inverse) const
{
    ImagePtr result = Image::Create();
    ApplyGamma(source, result, gamma, inverse);
    return result;
}

/// How many values a sample in a word can have.
static size_t CountWordLevels(PixelFormatEnums format)
{
    // A format with the maximum 1023 has 1024 levels and one with 4095 has 4096. A maximum that is
    // not in the list counts as the full 65536.
    if (PixelFormatTranslator::GetPixelFormatIntType(format) != INT_TYPE_UNKNOWN)
        for (const size_t levels : {1024, 4096, 16384})
            if (PixelFormatTranslator::GetPixelFormatMax(format) == float(levels - 1))
                return levels;
    return 65536;
}

/// levels * (value / levels) ^ exponent, rounded down and kept below `levels`.
static float BendValue(float value, float levels, float exponent, float scale)
{
    // The same as the formula above, with the part that doesn't depend on the value moved into
    // `scale`. With 256 levels and the exponent 0.5 the scale is 16, and 64 becomes 8 * 16 = 128.
    float bent = std::pow(value, exponent) * scale;
    if (!std::isfinite(bent) || !std::isnormal(scale)) // with a steep curve the two factors leave the range of floats
        bent = levels * std::pow(value / levels, exponent);
    // NaN fails the comparison and becomes 0. The upper limit matters for an exponent of 0, for
    // example, which would turn each of 256 levels into 256, one more than a byte can hold.
    return bent > 0 ? std::min(bent, levels - 1) : 0;
}

/// Values that the format can't have stay as they are.
template <class Sample>
static void ApplyCurve(const ImageImpl& image, uint64_t channels, size_t levels, float exponent)
{
    // One entry for each value of the type, so no sample can index past the end. For words that is
    // 128 KiB, which is kept off the stack.
    const auto table = std::make_unique_for_overwrite<std::array<Sample, size_t(1) << 8 * sizeof(Sample)>>();
    // Entries from `levels` upwards keep this identity: with 1024 levels a word of 5000 stays
    // 5000.
    std::iota(table->begin(), table->end(), Sample(0));
    const float scale = std::pow(float(levels), 1 - exponent);
    for (size_t value = 0; value < levels; ++value)
        (*table)[value] = Sample(BendValue(float(value), float(levels), exponent, scale));

    const ImageGeometry& size = image.geometry;
    const std::span<uint8_t> rows = image.Rows(MultiplySizes(size.width, channels * sizeof(Sample)));
    // The table is complete before the rows are shared out and is only read from then on.
    Kernels::ShareRows(int64_t(size.height), [&](uint64_t first, uint64_t end) {
        for (uint64_t y = first; y < end; ++y)
            Kernels::LookUp(*table, rows.data() + y * size.stride, size.width, int(channels));
    });
}

void ImageProcessorImpl::ApplyGammaLookupTable(Image* image, float gamma, bool inverse)
{
    ImageImpl& impl = Impl(image);
    const uint64_t channels = image->GetNumChannels();
    // Bits of one sample: 24 bits in 3 channels give 8. Without channels the result is 0, which
    // avoids the division and is refused below.
    const uint64_t bits = channels == 0 ? 0 : impl.GetBitsPerPixel() / channels;
    if (impl.IsCompressed() || (bits != 8 && bits != 16))
        Raise(here.At("ApplyGammaLookupTable"), VEXMORA_ERR_INVALID_PARAMETER,
              "Unable to do gamma adjustment for " + std::to_string(bits) + ".000000 bit images.");

    // A checksum of the old pixels no longer fits the changed ones.
    impl.info.hasCRC = false;
    // With 256 levels and a gamma of 2, the value 64 becomes 128, and with `inverse` it becomes
    // 16.
    const float exponent = inverse ? gamma : 1 / gamma;
    if (bits == 8)
        ApplyCurve<uint8_t>(impl, channels, 256, exponent);
    else
        ApplyCurve<uint16_t>(impl, channels, CountWordLevels(image->GetPixelFormat()), exponent);
}

} // namespace Vexmora
