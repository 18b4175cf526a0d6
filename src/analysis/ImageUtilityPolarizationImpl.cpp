/*
 * Derives images from the four polarization quadrants of a Polarized8 or BayerRGPolarized8 source,
 * at half its width and height. PreparePolarizationParams checks the source, then makes the result
 * or checks the one given. Angle, degree and Stokes values are table entries of type Measure that
 * Apply runs: a mono source is read cell by cell, while a colour source is first split into
 * quadrants and demosaiced to RGB. Glare reduction and quadrant extraction skip that step and work
 * on the raw samples.
 */
#include <analysis/ImageUtilityPolarizationImpl.h>

#include <analysis/Polarization.h>
#include <analysis/UtilityImages.h>
#include <conversion/ImageProcessorImpl.h>
#include <core/ErrorMessages.h>

#include <numbers>

namespace Vexmora {

static const Place here{"ImageUtilityPolarizationImpl.cpp", "Vexmora::ImageUtilityPolarizationImpl::"};
static const Place outsideClass{"ImageUtilityPolarizationImpl.cpp", "Vexmora::"};

namespace {

using Polarization::Quadrants;

constexpr const char* released = "Image buffer not available when evaluating polarization.";

/// The pixel formats of a result, by the kind of its source.
struct ResultFormats
{
    PixelFormatEnums mono;
    PixelFormatEnums color;
};

constexpr ResultFormats floats = {PixelFormat_Mono32f, PixelFormat_RGB32f};
// Signed because two of the Stokes measures report a range that starts at -255.
constexpr ResultFormats signedIntegers = {PixelFormat_Mono16s, PixelFormat_RGB16s};
// A colour source stays a mosaic here, since these results consist of raw samples and are not
// demosaiced.
constexpr ResultFormats rawSamples = {PixelFormat_Mono8, PixelFormat_BayerRG8};

/// Something that is worked out for each colour of each cell.
template <class Sample>
struct Measure
{
    // The name under which Apply reports errors about the images' buffers.
    const char* operation;
    void (*find)(const Quadrants&, SampleSpan<Sample>);
    ResultFormats formats;
    float min; ///< the range that the result reports
    float max;
};

constexpr Measure<float> aolp = {"ApplyAolpAlg", Polarization::FindAngle, floats, 0, std::numbers::pi_v<float>};
constexpr Measure<float> dolp = {"ApplyDolpAlg", Polarization::FindDegree, floats, 0, 1};
constexpr Measure<int16_t> stokesS0 = {"ApplyStokesAlg", Polarization::FindStokesS0, signedIntegers, 0, 511};
constexpr Measure<int16_t> stokesS1 = {"ApplyStokesAlg", Polarization::FindStokesS1, signedIntegers, -255, 255};
constexpr Measure<int16_t> stokesS2 = {"ApplyStokesAlg", Polarization::FindStokesS2, signedIntegers, -255, 255};

/// The two images of an operation, after their checks.
struct PolarizationParams
{
    // Refers into the image that the caller's `srcImage` holds, so the parameters must not outlive
    // that pointer.
    const ImageImpl& source;
    // Either the caller's image or a new one; the operations return this pointer in both cases.
    ImagePtr destImage;
    bool isColorSource;

    ImageImpl& Destination() const { return ImageInternal::GetImpl(destImage); }
};

/// Tells whether the source has colours.
bool ValidateSrcImg(const ImagePtr& srcImage)
{
    const Site site = here.At("ValidateSrcImg");
    const std::string& format = RequireFilledImage(site, srcImage, "srcImage", released).geometry.pixelFormatName;
    // Returns false for Polarized8 and true for BayerRGPolarized8, the two names that get past
    // this check.
    if (format == "Polarized8" || format == "BayerRGPolarized8")
        return format != "Polarized8";
    const char* supported = "This function is currently implemented for image pixel formats Polarized8 and BayerRGPolarized8.";
    // Other polarized formats count as not implemented, and formats without polarization as an
    // invalid parameter.
    if (format.find("Polarized") != std::string::npos)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::FunctionNotImplemented() + " " + supported);
    Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::InvalidParameterName(supported, "srcImage"));
}

void ValidateDestImg(const ImagePtr& destImage, uint64_t width, uint64_t height, PixelFormatEnums format)
{
    const Site site = here.At("ValidateDestImg");
    const ImageGeometry& is = RequireImage(site, destImage, "destImage").geometry;
    if (is.width != width || is.height != height)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::ImageSizeMismatch("Desination image should be half the size of the source image.", is.width,
                                               is.height, width, height));
    if (is.pixelFormat != format)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::ImagePixelFormatIncorrect("destination", ErrorMessages::PixelFormatName(format)));
}

PolarizationParams PreparePolarizationParams(const ImagePtr& srcImage, const ImagePtr* destImage, ResultFormats formats)
{
    // The source comes first, since the size and format demanded of the destination follow from
    // it.
    const bool isColorSource = ValidateSrcImg(srcImage);
    const ImageImpl& source = ImageInternal::GetImpl(srcImage);
    // A cell is two pixels wide and high and yields one result pixel, so 8 by 6 becomes 4 by 3. An
    // odd last column or row is left out: 5 becomes 2.
    const uint64_t width = source.geometry.width / 2, height = source.geometry.height / 2;
    const PixelFormatEnums format = isColorSource ? formats.color : formats.mono;
    // A null `destImage` asks for a new image. A pointer to an empty ImagePtr does not, and goes
    // to the destination check.
    if (destImage)
        ValidateDestImg(*destImage, width, height, format);
    return {source, destImage ? *destImage : MakeResult(here.At("PreparePolarizationParams"), source, width, height, format),
            isColorSource};
}

Quadrants CellsOf(const UtilityImages& images, const ImageImpl& source)
{
    // The width and height are those of the source in pixels, not the number of cells, which is
    // half of each.
    return Quadrants::InCells(images.Source<uint8_t>().Bytes(), source.geometry.width, source.geometry.height);
}

/// A mosaic of the source's size whose quarters are the source's quadrants.
ImagePtr SplitPolarQuadrants(const ImageImpl& source)
{
    const uint64_t width = source.geometry.width, height = source.geometry.height;
    const Site site = here.At("SplitPolarQuadrants");
    // Within one quadrant the colours of a BayerRGPolarized8 source form an ordinary mosaic, so
    // the composite can carry the BayerRG8 format and go through the normal colour conversion.
    ImagePtr composite = MakeResult(site, source, width, height, PixelFormat_BayerRG8);
    const UtilityImages images(site, source, ImageInternal::GetImpl(composite), released);
    Polarization::SplitPolarQuadrants(CellsOf(images, source), images.Destination<uint8_t>().Bytes(), width, height);
    return composite;
}

ImagePtr Demosaic(const ImagePtr& mosaic, ColorProcessingAlgorithm algorithm)
{
    ImageProcessorImpl processor;
    if (algorithm != COLOR_PROCESSING_REPLICATE_2X2) // which stands for the processor's default
        processor.SetColorProcessing(algorithm);
    // RGB8 is what Apply counts on when it reads the quarters with 3 channels.
    return processor.Convert(mosaic, PixelFormat_RGB8);
}

template <class Sample>
ImagePtr Apply(const Measure<Sample>& measure, const ImagePtr& srcImage, const ImagePtr* destImage,
               ColorProcessingAlgorithm algorithm)
{
    const PolarizationParams params = PreparePolarizationParams(srcImage, destImage, measure.formats);
    ImageImpl& destination = params.Destination();
    if (params.isColorSource) {
        // `quarters` has to stay in scope until the measure has run, as `images` below works on
        // its pixels. `algorithm` matters on this branch only.
        const ImagePtr quarters = Demosaic(SplitPolarQuadrants(params.source), algorithm);
        const UtilityImages images(here.At(measure.operation), ImageInternal::GetImpl(quarters), destination, released);
        const ImageGeometry& size = params.source.geometry;
        // Splitting and demosaicing keep the source's size, so its geometry also describes the
        // quarters. An 8 by 8 source gives four RGB quarters of 4 by 4, from which one 4 by 4 RGB
        // result is worked out.
        measure.find(Quadrants::InQuarters(images.Source<uint8_t>(3).Bytes(), size.width, size.height, 3),
                     images.Destination<Sample>(3));
    } else {
        // A mono source needs no demosaicing, so its cells are read in place without an
        // intermediate image.
        const UtilityImages images(here.At(measure.operation), params.source, destination, released);
        measure.find(CellsOf(images, params.source), images.Destination<Sample>());
    }
    // Set after the measure has run, on a caller's own image as well as on a new one. The values
    // describe the measure and not the samples found: a degree image reports 0 to 1 whatever it
    // contains.
    destination.info.dataAbsoluteMin = measure.min;
    destination.info.dataAbsoluteMax = measure.max;
    return params.destImage;
}

} // namespace

ImagePtr ImageUtilityPolarizationImpl::CreateAolp(const ImagePtr& srcImage, const ImagePtr* destImage,
                                                  ColorProcessingAlgorithm algorithm)
{
    return Apply(aolp, srcImage, destImage, algorithm);
}

ImagePtr ImageUtilityPolarizationImpl::CreateDolp(const ImagePtr& srcImage, const ImagePtr* destImage,
                                                  ColorProcessingAlgorithm algorithm)
{
    return Apply(dolp, srcImage, destImage, algorithm);
}

ImagePtr ImageUtilityPolarizationImpl::CreateStokesS0(const ImagePtr& srcImage, const ImagePtr* destImage,
                                                      ColorProcessingAlgorithm algorithm)
{
    return Apply(stokesS0, srcImage, destImage, algorithm);
}

ImagePtr ImageUtilityPolarizationImpl::CreateStokesS1(const ImagePtr& srcImage, const ImagePtr* destImage,
                                                      ColorProcessingAlgorithm algorithm)
{
    return Apply(stokesS1, srcImage, destImage, algorithm);
}

ImagePtr ImageUtilityPolarizationImpl::CreateStokesS2(const ImagePtr& srcImage, const ImagePtr* destImage,
                                                      ColorProcessingAlgorithm algorithm)
{
    return Apply(stokesS2, srcImage, destImage, algorithm);
}

ImagePtr ImageUtilityPolarizationImpl::CreateGlareReduced(const ImagePtr& srcImage, const ImagePtr* destImage)
{
    // There is no algorithm to pass, because the mosaic of a colour source is kept and the result
    // is BayerRG8.
    const PolarizationParams params = PreparePolarizationParams(srcImage, destImage, rawSamples);
    const UtilityImages images(here.At("ApplyGlareReductionAlg"), params.source, params.Destination(), released);
    Polarization::FindDarkest(CellsOf(images, params.source), images.Destination<uint8_t>());
    return params.destImage;
}

ImagePtr ImageUtilityPolarizationImpl::ExtractPolarQuadrant(const ImagePtr& srcImage, const ImagePtr* destImage,
                                                            PolarizationQuadrant desiredQuadrant)
{
    const PolarizationParams params = PreparePolarizationParams(srcImage, destImage, rawSamples);
    // This must come before the cast to size_t further down, which would turn a negative value
    // into a huge index. The images are checked earlier still, so an unsuitable image is reported
    // ahead of a wrong quadrant.
    if (desiredQuadrant < POLARIZATION_QUADRANT_0 || desiredQuadrant > POLARIZATION_QUADRANT_135)
        Raise(outsideClass.At("DetermineOffsets"), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("Specified polarization algorithm is not supported.", "desiredQuadrant"));
    const UtilityImages images(here.At("ExtractQuadrant"), params.source, params.Destination(), released);
    Polarization::Extract(CellsOf(images, params.source), size_t(desiredQuadrant), images.Destination<uint8_t>());
    return params.destImage;
}

} // namespace Vexmora
