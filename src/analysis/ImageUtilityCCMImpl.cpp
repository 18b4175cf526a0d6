/*
 * Corrects the colours of an image with a matrix, either from the catalogue or from a custom code.
 * CreateColorCorrected checks the two images, makes the fourth samples of the destination opaque,
 * turns the settings into parameters and hands everything to the kernel. The factors of custom
 * codes stay in a cache shared by all threads, so parameters can point at them without owning
 * them. EncryptColorCorrectionMatrix tests a new code by reading it back the way a correction
 * does, which also puts it in the cache.
 */
#include <analysis/ImageUtilityCCMImpl.h>

#include <analysis/CCMCatalog.h>
#include <analysis/CCMCode.h>
#include <analysis/ImageUtilityImpl.h>
#include <analysis/UtilityImages.h>
#include <core/ErrorMessages.h>
#include <kernels/ColorCorrection.h>
#include <kernels/Threads.h>

#include <algorithm>
#include <cstring>
#include <map>
#include <mutex>

namespace Vexmora {

static const Place here{"ImageUtilityCCMImpl.cpp", "Vexmora::ImageUtilityCCMImpl::"};

namespace {

constexpr const char* released = "Image buffer not available when correcting colors.";

// Choosing the matrix

/// The factors of every custom code that was read. They stay where they are until the process ends.
class CodeCache
{
public:
    static CodeCache& Instance()
    {
        static CodeCache& cache = *new CodeCache; // a client's thread may still correct images while statics are destroyed
        return cache;
    }

    /// Empty for a code that wasn't stored.
    std::span<const float> Find(const std::string& code) const
    {
        // The span stays valid after the lock is released: entries of a map don't move when others
        // are added, and none is erased.
        const std::lock_guard lock(m_mutex);
        const auto found = m_factors.find(code);
        return found == m_factors.end() ? std::span<const float>() : found->second;
    }

    std::span<const float> Store(const std::string& code, const std::vector<float>& factors)
    {
        const std::lock_guard lock(m_mutex);
        // Two threads may have read the same code at once. The first to come here stores it, and
        // the other gets the entry that is there already.
        return m_factors.try_emplace(code, factors).first->second;
    }

private:
    mutable std::mutex m_mutex; ///< guards the map; its entries never change
    std::map<std::string, std::vector<float>> m_factors;
};

/// The factors of a custom code. They are empty when it holds no matrix.
struct CustomMatrix
{
    std::span<const float> factors = {};
    bool isReadable = true; ///< false when the code holds something other than numbers
    bool isNew = false;     ///< the code was read for the first time
};

// Text that isn't numbers is unreadable, a count other than 9 or 27 gives no factors, and the rest
// is stored. A code of odd length counts as an empty text, which parses to no numbers and so ends
// in the second case. Only matrices are cached, so a bad code is deciphered anew each time.
CustomMatrix ReadCode(const std::string& code)
{
    if (const std::span<const float> known = CodeCache::Instance().Find(code); !known.empty())
        return {.factors = known};
    const std::optional<std::vector<float>> factors = CcmParseFactors(CcmDecryptFromHex(code).value_or(""));
    if (!factors)
        return {.isReadable = false};
    if (factors->size() != CCMCatalog::linearFactors && factors->size() != CCMCatalog::advancedFactors)
        return {};
    return {.factors = CodeCache::Instance().Store(code, *factors), .isNew = true};
}

/// The same, with a warning when a light without a brightness limit goes with a new or an advanced matrix.
CustomMatrix GetCustomCCM(const std::string& code, CCMColorTemperature temperature)
{
    const CustomMatrix matrix = ReadCode(code);
    // A linear matrix warns only when its code is newly read, an advanced one each time, as the
    // limit is for advanced matrices. GetCCM does the falling back that the message speaks of.
    if ((matrix.isNew || matrix.factors.size() == CCMCatalog::advancedFactors) && !CCMCatalog::FindBrightnessLimit(temperature))
        LogTrace(here.At("GetCustomCCM"), Priority::Warning,
                 "Selected color temperature is not supported in current CCM settings, defaulting to "
                 "'VEXMORA_CCM_COLOR_TEMP_GENERAL'.",
                 VEXMORA_ERR_NOT_IMPLEMENTED);
    return matrix;
}

std::span<const float> RequireCustomMatrix(const CCMSettings& settings)
{
    const CustomMatrix matrix = GetCustomCCM(settings.CustomCCMCode, settings.ColorTemperature);
    if (!matrix.isReadable)
        Raise(here.At("GetCCM"), VEXMORA_ERR_INVALID_PARAMETER,
              "Unable to decrypt the custom ccm code. Please check that the input custom ccm code is properly created calling "
              "EncryptColorCorrectionMatrix().");
    if (matrix.factors.empty())
        Raise(here.At("CreateColorCorrected"), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidCustomCCM(settings.CustomCCMCode));
    return matrix.factors;
}

// Logs the first setting that rules out a matrix. The type must be tested before the sensor, since
// HasSensor looks for a matrix of that type and would blame the sensor for a bad one. What passes
// both tests is put down to the light.
void LogWhyNotBuiltIn(const CCMSettings& settings)
{
    const Site site = here.At("GetCCM");
    if (settings.Type != VEXMORA_CCM_TYPE_LINEAR && settings.Type != VEXMORA_CCM_TYPE_ADVANCED)
        LogTrace(site, Priority::Error, "Invalid CCM type provided.", VEXMORA_ERR_INVALID_PARAMETER);
    else if (!CCMCatalog::HasSensor(settings))
        LogTrace(site, Priority::Error, "Selected sensor type is not supported in current CCM settings.",
                 VEXMORA_ERR_NOT_IMPLEMENTED);
    else
        LogTrace(site, Priority::Error, "Selected color temperature is not supported in current CCM settings.",
                 VEXMORA_ERR_NOT_IMPLEMENTED);
}

std::span<const float> RequireBuiltInMatrix(const CCMSettings& settings)
{
    using CCMCatalog::Name;
    const std::span<const float> factors = CCMCatalog::FindMatrix(settings);
    if (factors.empty()) {
        LogWhyNotBuiltIn(settings);
        Raise(here.At("CreateColorCorrected"), VEXMORA_ERR_NOT_IMPLEMENTED,
              ErrorMessages::CCMSettingsNotSupported(Name(settings.Sensor), Name(settings.Type), Name(settings.ColorTemperature),
                                                     Name(settings.ColorSpace), Name(settings.Application)));
    }
    return factors;
}

// A custom code wins over the catalogue: application, type and sensor then have no effect, while
// colour space and light still count. The number of factors decides the kind of matrix: 9 make 3
// columns and a linear one, 27 make 9 columns and an advanced one. The factors aren't copied; they
// are constant data or cache entries, which last until the process ends.
ColorCorrectionParams GetCCM(const CCMSettings& settings)
{
    const std::span<const float> factors =
        settings.CustomCCMCode.empty() ? RequireBuiltInMatrix(settings) : RequireCustomMatrix(settings);
    // Read without a test: the catalogue must have a limit for the general light, as it stands in
    // for any light that has none.
    const float generalLimit = *CCMCatalog::FindBrightnessLimit(VEXMORA_CCM_COLOR_TEMP_GENERAL);
    return {.srgbEncode = settings.ColorSpace == VEXMORA_CCM_COLOR_SPACE_SRGB,
            .type = factors.size() == CCMCatalog::linearFactors ? ColorCorrectionParams::linear : ColorCorrectionParams::advanced,
            .rows = 3,
            .columns = int32_t(factors.size() / 3),
            .matrix = factors.data(),
            .luminanceLimit = CCMCatalog::FindBrightnessLimit(settings.ColorTemperature).value_or(generalLimit)};
}

// The images

struct Layout
{
    PixelFormatEnums format;
    KernelPixelFormat code;
    size_t channels;
    size_t sampleSize;

    size_t PixelSize() const { return channels * sampleSize; }
};

// MakeOpaque relies on three colours at the start of a pixel and, with four channels, one more
// sample behind them.
constexpr Layout layouts[] = {
    {PixelFormat_BGR8, KernelPixelFormat::BGR8, 3, 1},   {PixelFormat_BGRa8, KernelPixelFormat::BGRa8, 4, 1},
    {PixelFormat_BGR16, KernelPixelFormat::BGR16, 3, 2}, {PixelFormat_BGRa16, KernelPixelFormat::BGRa16, 4, 2},
    {PixelFormat_RGB8, KernelPixelFormat::RGB8, 3, 1},   {PixelFormat_RGBa8, KernelPixelFormat::RGBa8, 4, 1},
    {PixelFormat_RGB16, KernelPixelFormat::RGB16, 3, 2}, {PixelFormat_RGBa16, KernelPixelFormat::RGBa16, 4, 2}};

/// Null for a format whose colours can't be corrected.
const Layout* FindLayout(const ImageImpl& image)
{
    const Layout* found = std::ranges::find(layouts, image.geometry.pixelFormat, &Layout::format);
    return found != std::end(layouts) ? found : nullptr;
}

// A format outside the table counts as one channel, so RGB8 with Mono8 fails for its channels,
// while Mono8 with Mono8 gets as far as the test for formats.
size_t CountChannels(const ImageImpl& image) { return FindLayout(image) ? FindLayout(image)->channels : 1; }

// After this both layouts exist and have the same number of channels, on which
// CreateColorCorrected builds. The order of the colours and the sample size may differ, as from
// RGB8 to BGR16.
void ValidateSrcAndDestImages(const ImagePtr& srcImage, const ImagePtr& destImage)
{
    const Site site = here.At("ValidateSrcAndDestImages");
    const ImageImpl& source = RequireFilledImage(site, srcImage, "srcImage", released);
    const ImageImpl& destination = RequireFilledImage(site, destImage, "destImage", released);
    const ImageGeometry& from = source.geometry;
    const ImageGeometry& to = destination.geometry;
    if (to.width != from.width || to.height != from.height)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::ImageSizeMismatch("Desination image should be the same size as the source image.", to.width,
                                               to.height, from.width, from.height));
    if (CountChannels(source) != CountChannels(destination))
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER,
              "Desination pixel format should have the same number of channels as the source pixel format. "
              "Source pixel format channels: " +
                  std::to_string(CountChannels(source)) +
                  ". Dest pixel format channels: " + std::to_string(CountChannels(destination)) + ".");
    if (!FindLayout(source) || !FindLayout(destination))
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::ColorCorrectionNotSupported(from.pixelFormat, to.pixelFormat));
}

/// Sets the fourth samples to their highest value, and for speed the colours too, unless they are still to be read.
void MakeOpaque(SampleSpan<uint8_t> pixels, const Layout& layout, bool keepColors)
{
    // A pixel of BGRa16 has 8 bytes, 6 of them colours; two bytes of 0xFF make the highest 16-bit
    // value, 65535.
    const size_t pixelSize = layout.PixelSize(), colors = 3 * layout.sampleSize;
    Kernels::ShareRun(pixels.Size() / pixelSize, [&](size_t first, size_t count) {
        uint8_t* const start = pixels.Bytes() + first * pixelSize;
        if (!keepColors)
            std::memset(start, 0xFF, count * pixelSize);
        else
            for (size_t i = 0; i < count; ++i)
                std::memset(start + i * pixelSize + colors, 0xFF, pixelSize - colors);
    });
}

} // namespace

std::string ImageUtilityCCMImpl::ApplicationToString(const CCMApplication& value) { return CCMCatalog::Name(value); }
std::string ImageUtilityCCMImpl::ColorSpaceToString(const CCMColorSpace& value) { return CCMCatalog::Name(value); }
std::string ImageUtilityCCMImpl::ColorTemperatureToString(const CCMColorTemperature& value) { return CCMCatalog::Name(value); }
std::string ImageUtilityCCMImpl::SensorToString(const CCMSensor& value) { return CCMCatalog::Name(value); }
std::string ImageUtilityCCMImpl::TypeToString(const CCMType& value) { return CCMCatalog::Name(value); }

ImagePtr ImageUtilityCCMImpl::CreateColorCorrected(const ImagePtr& srcImage, const CCMSettings& settings)
{
    const ImageImpl& source = ImageInternal::GetImpl(srcImage);
    ImagePtr result = MakeResult(here.At("CreateColorCorrected"), source, source.geometry.pixelFormat);
    CreateColorCorrected(srcImage, result, settings);
    return result;
}

void ImageUtilityCCMImpl::CreateColorCorrected(const ImagePtr& srcImage, ImagePtr& destImage, const CCMSettings& settings)
{
    // Must come first: the layouts are dereferenced below without a test.
    ValidateSrcAndDestImages(srcImage, destImage);
    const Site site = here.At("CreateColorCorrected");
    const ImageImpl& source = ImageInternal::GetImpl(srcImage);
    ImageImpl& destination = ImageInternal::GetImpl(destImage);
    const Layout& from = *FindLayout(source);
    const Layout& to = *FindLayout(destination);

    const UtilityImages images(site, source, destination, released);
    const uint8_t* input = images.Source<uint8_t>(from.PixelSize()).Bytes();
    const SampleSpan<uint8_t> output = images.Destination<uint8_t>(to.PixelSize());
    // Must run before the correction, as it overwrites the colours too when the output starts
    // elsewhere than the input. When both start at the same place, the colours there are still the
    // input.
    if (to.channels == 4)
        MakeOpaque(output, to, output.Bytes() == input);

    const ColorCorrectionParams params = GetCCM(settings);
    const uint64_t width = source.geometry.width, height = source.geometry.height;
    // The kernel takes 32-bit sizes, height first. A larger image is refused before the call, as
    // its size wouldn't fit. A result other than 0 counts as a failure.
    if (std::max(width, height) > INT32_MAX ||
        ApplyColorCorrectionMatrix(&params, from.code, input, int32_t(height), int32_t(width), to.code, output.Bytes(),
                                   ImageUtilityImpl::GetUsableThreads()) != 0)
        Raise(site, VEXMORA_ERR_IM_CONVERT, ErrorMessages::PixelFormatConversionFailed(from.format, to.format));
}

std::string ImageUtilityCCMImpl::EncryptColorCorrectionMatrix(const std::string& matrix)
{
    std::string code = CcmEncryptToHex(matrix);
    // The default light serves only for the warning. Unreadable entries and a wrong count end in
    // the same failure here, since both leave the factors empty.
    if (GetCustomCCM(code, CCMSettings().ColorTemperature).factors.empty())
        Raise(here.At("EncryptColorCorrectionMatrix"), VEXMORA_ERR_INVALID_PARAMETER,
              "Unable to encrypt the input matrix entries. Please check that the entries are comma separated and is of either "
              "3x3 or 9x3 CCM types.");
    return code;
}

} // namespace Vexmora
