/*
 * Normalises the sample values of images, scales images by whole steps, and holds the process's
 * thread count. For normalising, the public overloads settle the destination format and the wanted
 * range, have both validated, and pass on to Normalize, which picks the sample types at run time
 * and hands typed spans to Normalization::Map. For scaling, a ScalingPlan is worked out from the
 * geometry first; the same plan then sizes a new destination or checks a given one, and steers the
 * copying. The thread count is the only state that lasts between calls.
 */
#include <analysis/ImageUtilityImpl.h>

#include <analysis/Normalization.h>
#include <analysis/Scaling.h>
#include <analysis/UtilityImages.h>
#include <core/ErrorMessages.h>
#include <core/PixelFormats.h>

#include <atomic>
#include <initializer_list>
#include <new>
#include <optional>
#include <thread>

namespace Vexmora {

static const Place here{"ImageUtilityImpl.cpp", "Vexmora::ImageUtilityImpl::"};
// For errors that are reported under a free function's name instead of a member's.
static const Place outsideClass{"ImageUtilityImpl.cpp", "Vexmora::"};

namespace {

using Normalization::Limits;

constexpr const char* releasedNormalizing = "Image buffer not available when normalizing image.";
constexpr const char* releasedScaling = "Image buffer not available when scaling image.";

const ImageImpl& ValidateSrcImageNotNull(const ImagePtr& srcImage, const char* released)
{
    return RequireFilledImage(here.At("ValidateSrcImageNotNull"), srcImage, "srcImage", released);
}

ImageImpl& ValidateDestImageNotNull(const ImagePtr& destImage)
{
    return RequireImage(here.At("ValidateDestImageNotNull"), destImage, "destImage");
}

/// Calls `use` with a sample of the format's type. A format of another type is refused as that of the parameter `name`.
template <class Use>
auto WithSampleType(const Site& site, PixelFormatEnums format, const char* name, const Use& use)
{
    // The sample handed to `use` is a zero that only carries its type. As the return type is
    // deduced, `use` must return the same type for each of the five samples.
    switch (PixelFormatTranslator::GetPixelFormatIntType(format)) {
    case INT_TYPE_UINT8:
        return use(uint8_t());
    case INT_TYPE_INT8:
        return use(int8_t());
    case INT_TYPE_UINT16:
        return use(uint16_t());
    case INT_TYPE_INT16:
        return use(int16_t());
    case INT_TYPE_FLOAT32:
        return use(float());
    default:
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::UnsupportedImageDataType(name));
    }
}

size_t RequireChannels(const Site& site, PixelFormatEnums format, const char* name)
{
    const size_t channels = PixelFormatTranslator::GetNumChannels(format);
    // Zero is refused here because the count goes on to shape the sample spans and to multiply
    // into the size of a pixel.
    if (channels == 0)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("Could not determine number of channels in image.", name));
    return channels;
}

// Normalisation

/// All values that a sample of the format can have.
Limits<double> SampleLimits(const Site& site, PixelFormatEnums format, const char* name)
{
    return WithSampleType(site, format, name, []<class Sample>(Sample) {
        // lowest() and not min(), which for float is the smallest positive value. The results are
        // 0 to 255 for uint8_t and -32768 to 32767 for int16_t; double holds the limits of all
        // five types exactly.
        return Limits<double>{std::numeric_limits<Sample>::lowest(), std::numeric_limits<Sample>::max()};
    });
}

Limits<double> DetermineMinMax(PixelFormatEnums format)
{
    return SampleLimits(outsideClass.At("DetermineMinMax"), format, "destImage");
}

bool CheckMinMax(Limits<double> wanted, PixelFormatEnums format)
{
    const Limits<double> possible = SampleLimits(here.At("CheckMinMax"), format, "srcImage");
    // For an 8-bit unsigned format 0 to 255 passes, while 0 to 256 and 10 to 10 fail. A NaN fails
    // too, since each comparison with it is false.
    return wanted.min < wanted.max && wanted.min >= possible.min && wanted.max <= possible.max;
}

/// Whether two formats differ in nothing but the type of their samples.
bool CheckPixelFormats(PixelFormatEnums source, PixelFormatEnums destination)
{
    // Both formats must be in the same family: Mono8 to Mono32f passes, BayerRG8 to BayerGB16 does
    // not. Members of a family have equally many channels, which Normalize relies on.
    const auto areAmong = [&](std::initializer_list<PixelFormatEnums> family) {
        return std::ranges::count(family, source) > 0 && std::ranges::count(family, destination) > 0;
    };
    // clang-format off
    return source == destination ||
           areAmong({PixelFormat_Mono8, PixelFormat_Mono16, PixelFormat_Mono8s, PixelFormat_Mono16s, PixelFormat_Mono32f}) ||
           areAmong({PixelFormat_BayerGR8, PixelFormat_BayerGR16}) ||
           areAmong({PixelFormat_BayerRG8, PixelFormat_BayerRG16}) ||
           areAmong({PixelFormat_BayerGB8, PixelFormat_BayerGB16}) ||
           areAmong({PixelFormat_BayerBG8, PixelFormat_BayerBG16}) ||
           areAmong({PixelFormat_BGR8, PixelFormat_BGR16}) ||
           areAmong({PixelFormat_BGRa8, PixelFormat_BGRa16}) ||
           areAmong({PixelFormat_RGBa8, PixelFormat_RGBa16, PixelFormat_RGBa32f}) ||
           areAmong({PixelFormat_RGB8, PixelFormat_RGB16, PixelFormat_RGB16s, PixelFormat_RGB32f});
    // clang-format on
}

void ValidateNormalization(const ImageImpl& source, PixelFormatEnums format, Limits<double> wanted)
{
    // `format` is that of the destination, so `wanted` is measured against the samples that will
    // be written, not against those that are read.
    if (!CheckPixelFormats(source.geometry.pixelFormat, format))
        Raise(here.At("CreateNormalized"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::NormalizePixelFormatMismatch());
    if (!CheckMinMax(wanted, format))
        Raise(here.At("CreateNormalized"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::NormalizeRangeInvalid());
}

template <class Sample>
void RequireWidth(Limits<Sample> limits)
{
    // The negated comparison also refuses a NaN width. Small integer samples are subtracted as
    // int, so limits of 200 and 100 in the wrong order give -100 and are refused instead of
    // wrapping round.
    if (!(limits.max - limits.min >= std::numeric_limits<double>::epsilon()))
        Raise(here.At("GetSrcMinMax"), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("Invalid source image data. Cannot normalize.", "srcImage"));
}

/// An image's absolute limit as a sample. An image from a file can claim any limit.
template <class Sample>
Sample LimitAsSample(float limit)
{
    // Clamping has to come before the cast, as converting a float that the integer type can't hold
    // is undefined. For uint8_t a limit of 300 becomes 255 and -5 becomes 0; a NaN becomes the
    // lowest value, because fmax returns its other argument.
    return Sample(std::fmin(std::fmax(limit, std::numeric_limits<Sample>::lowest()), std::numeric_limits<Sample>::max()));
}

/// The two samples that go to the ends of the new range.
template <class Sample>
Limits<Sample> GetSrcMinMax(const ImageImpl& image, SampleSpan<Sample> samples, SourceDataRange range)
{
    // The test takes these two enumerators for the first and the last, so a new range outside them
    // needs a change here as well as below.
    if (range < DATA_RANGE_FROM_IMAGE || range > DATA_RANGE_ABSOLUTE_MIN_IMAGE_MAX)
        Raise(here.At("CreateNormalized"), VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::UnsupportedSourceDataRange());
    Limits<Sample> limits = {};
    if (range != DATA_RANGE_ABSOLUTE) {
        limits = Normalization::FindLimits(samples);
        // Checked before an absolute limit replaces one of the two, so an image whose samples are
        // all equal is refused in each mode except DATA_RANGE_ABSOLUTE, which doesn't search the
        // samples.
        RequireWidth(limits);
    }
    // With samples from 40 to 200 and absolute limits of 0 and 255, the result is 40 to 200 from
    // the image, 0 to 255 for absolute, 40 to 255 for image minimum with absolute maximum, and 0
    // to 200 for the reverse.
    if (range == DATA_RANGE_ABSOLUTE || range == DATA_RANGE_ABSOLUTE_MIN_IMAGE_MAX)
        limits.min = LimitAsSample<Sample>(image.GetDataAbsoluteMin());
    if (range == DATA_RANGE_ABSOLUTE || range == DATA_RANGE_IMAGE_MIN_ABSOLUTE_MAX)
        limits.max = LimitAsSample<Sample>(image.GetDataAbsoluteMax());
    // A mixed pair can still be the wrong way round, as when the image's minimum is 200 and its
    // claimed absolute maximum is 100.
    RequireWidth(limits);
    return limits;
}

void Normalize(const ImageImpl& source, ImageImpl& destination, Limits<double> wanted, SourceDataRange range)
{
    const Site site = here.At("CreateNormalized");
    const UtilityImages images(site, source, destination, releasedNormalizing);
    // The destination's channel count serves both images, which holds because
    // ValidateNormalization has admitted only formats that differ in their sample type.
    const size_t channels = RequireChannels(site, destination.geometry.pixelFormat, "destImage");
    WithSampleType(site, source.geometry.pixelFormat, "srcImage", [&]<class From>(From) {
        const SampleSpan<From> samples = images.Source<From>(channels);
        const Limits<From> limits = GetSrcMinMax(source, samples, range);
        // True where limits.min is the least sample found or the least of the type, so that no
        // smaller sample is to be expected. An int8_t image with an absolute minimum of -100 gives
        // false, as its samples can go down to -128.
        const bool startsAtMin = range == DATA_RANGE_FROM_IMAGE || range == DATA_RANGE_IMAGE_MIN_ABSOLUTE_MAX ||
                                 limits.min == std::numeric_limits<From>::lowest();
        // The second dispatch sits inside the first so that Map is instantiated for the pair of
        // source and destination types.
        WithSampleType(site, destination.geometry.pixelFormat, "destImage", [&]<class To>(To) {
            Normalization::Map(samples, images.Destination<To>(channels), limits, wanted, startsAtMin);
        });
    });
}

ImagePtr NormalizeIntoNew(const ImageImpl& source, PixelFormatEnums format, Limits<double> wanted, SourceDataRange range)
{
    // Validation precedes the allocation, so a refused format or range costs no image.
    ValidateNormalization(source, format, wanted);
    ImagePtr result = MakeResult(here.At("CreateNormalized"), source, source.geometry.width, source.geometry.height, format);
    Normalize(source, ImageInternal::GetImpl(result), wanted, range);
    return result;
}

/// Without limits, onto all values of the destination's samples.
void NormalizeIntoGiven(const ImagePtr& srcImage, const ImagePtr& destImage, std::optional<Limits<double>> limits,
                        SourceDataRange range)
{
    const ImageImpl& source = ValidateSrcImageNotNull(srcImage, releasedNormalizing);
    ImageImpl& destination = ValidateDestImageNotNull(destImage);
    // Map is told no widths or heights, so the two images must already cover the same region.
    RequireSameRegion(here.At("ValidateDestImageToNormalize"), source, destination);
    const Limits<double> wanted = limits ? *limits : DetermineMinMax(destination.geometry.pixelFormat);
    ValidateNormalization(source, destination.geometry.pixelFormat, wanted);
    Normalize(source, destination, wanted, range);
}

// Scaling

/// What a factor makes of an image.
struct ScalingPlan
{
    bool enlarges;
    // A whole number of at least 1, by which lengths are multiplied when enlarging and divided
    // when shrinking.
    size_t step;
    size_t width;
    size_t height;
    // Bytes of one pixel with all its channels, also when these lie in separate planes.
    size_t pixelSize;
};

// The default argument is evaluated at the call, so the error carries the line of the check that
// failed and not one in this function.
[[noreturn]] void RefuseFactor(bool tooLarge, int line = __builtin_LINE())
{
    Raise(outsideClass.At("ValidateScaledHeightWidth", line), VEXMORA_ERR_INVALID_PARAMETER,
          ErrorMessages::ScalingFactorOutOfRange(tooLarge));
}

const ImageImpl& ValidateSrcImageToScale(const ImagePtr& srcImage)
{
    const ImageImpl& source = ValidateSrcImageNotNull(srcImage, releasedScaling);
    // Neighbours in a mosaic stand for different colours, so repeating or dropping single pixels
    // would break the pattern. Searching the name catches each format that has Bayer in it,
    // BayerRGPolarized8 included.
    if (source.geometry.pixelFormatName.find("Bayer") != std::string::npos)
        Raise(here.At("ValidateSrcPixelFormatNotBayer"), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("Raw bayer image scaling is not supported.", "srcImage"));
    return source;
}

ScalingPlan PlanScaling(const ImageGeometry& source, ImageScalingAlgorithm algorithm, double factor)
{
    const Site site = here.At("CreateScaledImage");
    const size_t sampleSize = WithSampleType(site, source.pixelFormat, "srcImage", [](auto sample) { return sizeof sample; });
    if (algorithm != SCALING_NEAREST_NEIGHBOUR)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The specified image scaling algorithm is not supported.", "scalingAlg"));
    const size_t pixelSize = sampleSize * RequireChannels(site, source.pixelFormat, "srcImage");

    const bool enlarges = factor >= 1;
    // The factor is rounded to a whole step: 2.6 enlarges by 3, 0.3 shrinks by 3 (from 3.33), and
    // both 1.4 and 0.7 end at 1, which keeps the size.
    const double step = std::round(enlarges ? factor : 1 / factor);
    const double width = double(source.width), height = double(source.height);
    // Shrinking needs a step no longer than the shorter side, or a length would become 0: a height
    // of 4 with a factor of 0.2 is refused. A factor of 0 gives an infinite step and fails here
    // too, as do negative factors and NaN.
    if (!(step >= 1) || std::min(width, height) < (enlarges ? 1 : step))
        RefuseFactor(false);
    constexpr double mostBytes = 0x1p56; // no processor has more addresses
    // Calculated in double so that the product can't wrap. A 1000 by 1000 image of one byte per
    // pixel enlarged by 1000000 would need 1e18 bytes, which is over the bound of about 7.2e16.
    if ((enlarges ? step * step : 1) * width * height * double(pixelSize) >= mostBytes)
        RefuseFactor(true);

    // The casts are defined only because the checks above have ruled out NaN, infinite and huge
    // steps. Shrinking drops the remainder: 641 by 2 is 320.
    const auto scaled = [&](size_t length) { return enlarges ? length * size_t(step) : length / size_t(step); };
    return {enlarges, size_t(step), scaled(source.width), scaled(source.height), pixelSize};
}

void ValidateDestImageToScale(const ImageGeometry& destination, PixelFormatEnums format, const ScalingPlan& plan)
{
    const Site site = outsideClass.At("ValidateDestImageToScale");
    if (destination.width != plan.width || destination.height != plan.height)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::ImageSizeMismatch("Destination image dimensions cannot store scaled image.", destination.width,
                                               destination.height, plan.width, plan.height));
    // Scale copies bytes without converting them, so the formats must be identical.
    if (destination.pixelFormat != format)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::PixelFormatMismatch(ErrorMessages::PixelFormatName(destination.pixelFormat),
                                                 ErrorMessages::PixelFormatName(format)));
}

ImagePtr MakeScaledImage(const ImageImpl& source, const ScalingPlan& plan)
{
    try {
        return MakeResult(here.At("CreateScaledImage"), source, plan.width, plan.height, source.geometry.pixelFormat);
    } catch (const std::bad_alloc&) {
        // The plan is bounded by addresses and not by free memory, so an allocation can still
        // fail; the caller then gets the same error as for a factor that is too large.
        RefuseFactor(true);
    }
}

void Scale(const ImageImpl& source, ImageImpl& destination, const ScalingPlan& plan)
{
    const UtilityImages images(here.At("CreateScaledImage"), source, destination, releasedScaling);
    // Pixels are copied whole, so their bytes are enough and the sample type no longer matters.
    const SampleSpan<uint8_t> from = images.Source<uint8_t>(plan.pixelSize), to = images.Destination<uint8_t>(plan.pixelSize);
    const PixelFormatEnums format = source.geometry.pixelFormat;
    const size_t planes = format == PixelFormat_RGB8_Planar || format == PixelFormat_RGB16_Planar ? 3 : 1;
    for (size_t plane = 0; plane < planes; ++plane) {
        // Each plane is scaled as an image of its own. An RGB8_Planar image of 4 by 2 has planes
        // at bytes 0, 8 and 16; enlarged by 2 they go to 0, 32 and 64, with a pixel size of 1
        // instead of 3.
        const Scaling scaling{.source = from.Bytes() + from.Size() / planes * plane,
                              .destination = to.Bytes() + to.Size() / planes * plane,
                              .width = source.geometry.width,
                              .height = source.geometry.height,
                              .pixelSize = plan.pixelSize / planes,
                              .step = plan.step};
        plan.enlarges ? ScaleImageUp(scaling) : ScaleImageDown(scaling);
    }
}

// Threads

std::atomic<uint32_t>& ThreadCount()
{
    // hardware_concurrency() may return 0 when the number is unknown. Raising it to 2 before
    // subtracting keeps the result at 1 or more: 0 and 1 give 1, and 8 gives 7.
    static std::atomic<uint32_t> count = std::max(std::thread::hardware_concurrency(), 2U) - 1;
    return count;
}

} // namespace

ImagePtr ImageUtilityImpl::CreateNormalized(const ImagePtr& srcImage, double min, double max, PixelFormatEnums destFormat,
                                            SourceDataRange range)
{
    return NormalizeIntoNew(ValidateSrcImageNotNull(srcImage, releasedNormalizing), destFormat, {min, max}, range);
}

ImagePtr ImageUtilityImpl::CreateNormalized(const ImagePtr& srcImage, double min, double max, SourceDataRange range)
{
    const ImageImpl& source = ValidateSrcImageNotNull(srcImage, releasedNormalizing);
    return NormalizeIntoNew(source, source.geometry.pixelFormat, {min, max}, range);
}

ImagePtr ImageUtilityImpl::CreateNormalized(const ImagePtr& srcImage, PixelFormatEnums destFormat, SourceDataRange range)
{
    const ImageImpl& source = ValidateSrcImageNotNull(srcImage, releasedNormalizing);
    // The full range is looked up before the formats are compared, so a destination format with an
    // unsupported sample type is reported as such first.
    return NormalizeIntoNew(source, destFormat, DetermineMinMax(destFormat), range);
}

void ImageUtilityImpl::CreateNormalized(const ImagePtr& srcImage, ImagePtr& destImage, double min, double max,
                                        SourceDataRange range)
{
    NormalizeIntoGiven(srcImage, destImage, Limits<double>{min, max}, range);
}

void ImageUtilityImpl::CreateNormalized(const ImagePtr& srcImage, ImagePtr& destImage, SourceDataRange range)
{
    NormalizeIntoGiven(srcImage, destImage, std::nullopt, range);
}

ImagePtr ImageUtilityImpl::CreateScaled(const ImagePtr& srcImage, ImageScalingAlgorithm scalingAlg, double scalingFactor)
{
    const ImageImpl& source = ValidateSrcImageToScale(srcImage);
    const ScalingPlan plan = PlanScaling(source.geometry, scalingAlg, scalingFactor);
    ImagePtr result = MakeScaledImage(source, plan);
    Scale(source, ImageInternal::GetImpl(result), plan);
    return result;
}

void ImageUtilityImpl::CreateScaled(const ImagePtr& srcImage, ImagePtr& destImage, ImageScalingAlgorithm scalingAlg,
                                    double scalingFactor)
{
    const ImageImpl& source = ValidateSrcImageToScale(srcImage);
    ImageImpl& destination = ValidateDestImageNotNull(destImage);
    const ScalingPlan plan = PlanScaling(source.geometry, scalingAlg, scalingFactor);
    // The plan is made from the source alone, so a given destination has to match it exactly: 640
    // by 480 with a factor of 0.5 accepts just 320 by 240.
    ValidateDestImageToScale(destination.geometry, source.geometry.pixelFormat, plan);
    Scale(source, destination, plan);
}

uint32_t ImageUtilityImpl::GetNumThreads() { return ThreadCount(); }
// Any count is stored and read back unchanged, 0 included; GetUsableThreads does the limiting.
void ImageUtilityImpl::SetNumThreads(uint32_t count) { ThreadCount() = count; }

int ImageUtilityImpl::GetUsableThreads()
{
    constexpr uint32_t most = 256; // far more than there are cores
    // A stored 0 becomes 1 and 1000 becomes 256, so the cast to int can't overflow.
    return int(std::clamp(GetNumThreads(), 1U, most));
}

} // namespace Vexmora
