/*
 * Saves images to files. The public overloads of Save turn their options into a file format and
 * FreeImage flags and hand over to SaveUsingFreeImage, except for indexed BMP, which has a path of
 * its own. SaveUsingFreeImage settles the file name, looks up in a table which pixel format the
 * file can hold, converts the image if needed and picks a writer: raw bytes, PGM and PPM are
 * written here, the rest goes through a FreeImage bitmap. The writers hold the image's lock while
 * they read its pixels, and write through an OutputFile, whose Close has the last word on success.
 */
#include <image/ImageFiler.h>

#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <image/ImagePtrInternal.h>
#include <image/OutputFile.h>
#include <platform/os/LetterCase.h>

#include <FreeImage.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <climits>
#include <cstring>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace Vexmora {

static const Place here{"ImageFiler.cpp", "Vexmora::ImageFiler::"};

namespace {

// File names

struct FileFormat
{
    ImageFileFormat format;
    // FIF_UNKNOWN marks a format that FreeImage never gets to see: SaveUsingFreeImage branches off
    // to SaveRAW before it reads this field.
    FREE_IMAGE_FORMAT freeImageFormat;
    // Formats with one extension leave the second entry empty, so code that goes through both has
    // to cope with an empty one.
    std::array<std::string_view, 2> extensions; ///< the first one is appended to names without
};

// Extensions stand here in lower case and with their dot, since they are compared with the lowered
// end of a path. A format without an entry, such as IMAGE_FILE_FORMAT_JPEG_PAYLOAD, gets no
// extension appended and can't be chosen by one.
constexpr FileFormat fileFormats[] = {
    {IMAGE_FILE_FORMAT_PGM, FIF_PGM, {".pgm"}},      {IMAGE_FILE_FORMAT_PPM, FIF_PPM, {".ppm"}},
    {IMAGE_FILE_FORMAT_BMP, FIF_BMP, {".bmp"}},      {IMAGE_FILE_FORMAT_JPEG, FIF_JPEG, {".jpg", ".jpeg"}},
    {IMAGE_FILE_FORMAT_JPEG2000, FIF_JP2, {".jp2"}}, {IMAGE_FILE_FORMAT_TIFF, FIF_TIFF, {".tiff", ".tif"}},
    {IMAGE_FILE_FORMAT_PNG, FIF_PNG, {".png"}},      {IMAGE_FILE_FORMAT_RAW, FIF_UNKNOWN, {".raw"}},
};

// Takes what follows the last dot, dot included, and compares it in lower case: "a.b.PNG" gives
// ".png" and so IMAGE_FILE_FORMAT_PNG. Raises an error instead of falling back to a default
// format.
ImageFileFormat DetermineFileFormat(std::string_view path)
{
    const Site site = here.At("DetermineFileFormat");
    const char* const unrecognizable = "The given path has an unrecognizable file extension.";
    // The shortest extensions, such as ".pgm", have four letters with their dot. A path of just
    // these four passes here and is refused below, because its dot is at 0.
    if (path.size() < 4)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "The path given was too short to hold a file extension.");
    const size_t dot = path.rfind('.');
    if (dot == std::string_view::npos)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, unrecognizable);
    if (dot == 0)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "The given path has an empty file name.");
    // The empty second extension of some entries can't match, because the text compared with it
    // contains at least the dot.
    for (const FileFormat& candidate : fileFormats)
        for (std::string_view extension : candidate.extensions)
            if (Os::ToLower(path.substr(dot)) == extension)
                return candidate.format;
    Raise(site, VEXMORA_ERR_INVALID_PARAMETER, unrecognizable);
}

// Null for a format without an entry in the table. SaveUsingFreeImage uses the result untested,
// which holds as long as each format from PGM to PNG has its entry.
const FileFormat* FindFileFormat(ImageFileFormat format)
{
    const auto* found = std::find_if(std::begin(fileFormats), std::end(fileFormats),
                                     [&](const FileFormat& candidate) { return candidate.format == format; });
    return found == std::end(fileFormats) ? nullptr : found;
}

// Leaves a name alone that ends with one of the format's extensions, else appends the first: for
// TIFF, "photo.tif" stays and "photo" becomes "photo.tiff". A foreign extension is kept, so
// "photo.png" saved as JPEG becomes "photo.png.jpg".
std::string AppendFileFormatExtension(ImageFileFormat format, std::string name)
{
    static const Place local{"ImageFiler.cpp", "Vexmora::"};
    if (name[0] == '.')
        Raise(local.At("AppendFileFormatExtensionHelper"), VEXMORA_ERR_INVALID_PARAMETER, "Name cannot be extension only.");
    if (const FileFormat* found = FindFileFormat(format)) {
        const bool isThere = std::any_of(found->extensions.begin(), found->extensions.end(), [&](std::string_view extension) {
            // Every string ends with an empty one, so without the first test formats with a single
            // extension would never get it appended.
            return !extension.empty() && name.ends_with(extension);
        });
        if (!isThere)
            name += found->extensions[0];
    }
    return name;
}

// Pixel formats

/// What pixels of some formats are saved as, by file format.
struct Preparation
{
    std::vector<PixelFormatEnums> sources;
    // Indexed by the value of ImageFileFormat itself, so the order here has to follow that
    // enumeration. PixelFormat_None means that the pixels are saved as they are.
    std::array<PixelFormatEnums, 7> targets; ///< PGM, PPM, BMP, JPEG, JPEG 2000, TIFF, PNG
};

// The table behind FindSavableFormat, built on the first call. A pixel format that no entry lists
// among its sources can't be saved through it. For example, Mono12 becomes Mono16 in a PNG file
// but Mono8 in a JPEG file.
const std::vector<Preparation>& Preparations()
{
    // PixelFormat_None is free to serve as this mark, because CheckArguments refuses images that
    // have it as their own format.
    const auto asIs = PixelFormat_None;
    const auto Mono8 = PixelFormat_Mono8, Mono16 = PixelFormat_Mono16, Raw8 = PixelFormat_Raw8;
    const auto RGB8 = PixelFormat_RGB8, BGR8 = PixelFormat_BGR8, BGR16 = PixelFormat_BGR16;
    // Never destroyed: images may be saved until the very end
    static const auto& preparations = *new std::vector<Preparation>{
        {{PixelFormat_Mono8, PixelFormat_BayerGR8, PixelFormat_BayerRG8, PixelFormat_BayerGB8, PixelFormat_BayerBG8,
          PixelFormat_Polarized8, PixelFormat_Raw8},
         {asIs, RGB8, asIs, asIs, asIs, asIs, asIs}},
        {{PixelFormat_BayerRGPolarized8}, {asIs, asIs, asIs, asIs, asIs, asIs, asIs}},
        {{PixelFormat_JPEGMono8}, {Mono8, Mono8, Mono8, Mono8, Mono8, Mono8, Mono8}},
        {{PixelFormat_Mono10, PixelFormat_Mono12, PixelFormat_Mono14, PixelFormat_Mono10Packed, PixelFormat_Mono12Packed,
          PixelFormat_Mono10p, PixelFormat_Mono12p, PixelFormat_Polarized10p, PixelFormat_Polarized12p, PixelFormat_Polarized16},
         {Mono16, Mono16, Mono8, Mono8, Mono16, Mono16, Mono16}},
        {{PixelFormat_Mono16}, {asIs, asIs, Mono8, Mono8, asIs, asIs, asIs}},
        {{PixelFormat_Raw16, PixelFormat_BayerGR16, PixelFormat_BayerRG16, PixelFormat_BayerGB16, PixelFormat_BayerBG16},
         {asIs, asIs, Raw8, Raw8, asIs, asIs, asIs}},
        {{PixelFormat_BayerGR10,       PixelFormat_BayerRG10,       PixelFormat_BayerGB10,       PixelFormat_BayerBG10,
          PixelFormat_BayerGR12,       PixelFormat_BayerRG12,       PixelFormat_BayerGB12,       PixelFormat_BayerBG12,
          PixelFormat_BayerGR10Packed, PixelFormat_BayerRG10Packed, PixelFormat_BayerGB10Packed, PixelFormat_BayerBG10Packed,
          PixelFormat_BayerGR12Packed, PixelFormat_BayerRG12Packed, PixelFormat_BayerGB12Packed, PixelFormat_BayerBG12Packed,
          PixelFormat_BayerGR10p,      PixelFormat_BayerRG10p,      PixelFormat_BayerGB10p,      PixelFormat_BayerBG10p,
          PixelFormat_BayerGR12p,      PixelFormat_BayerRG12p,      PixelFormat_BayerGB12p,      PixelFormat_BayerBG12p},
         {Mono16, BGR16, RGB8, RGB8, BGR16, BGR16, BGR16}},
        {{PixelFormat_BGR8, PixelFormat_RGB8, PixelFormat_BGRa8, PixelFormat_RGBa8}, {Mono8, asIs, asIs, asIs, asIs, asIs, asIs}},
        {{PixelFormat_RGB12, PixelFormat_BGR12}, {Mono16, asIs, RGB8, RGB8, RGB8, asIs, asIs}},
        {{PixelFormat_RGB16}, {Mono8, asIs, RGB8, RGB8, RGB8, asIs, asIs}},
        {{PixelFormat_BGR16}, {Mono8, asIs, BGR8, BGR8, BGR8, asIs, asIs}},
        {{PixelFormat_YUV411Packed, PixelFormat_YUV422Packed, PixelFormat_YUV444Packed, PixelFormat_YCbCr8,
          PixelFormat_YCbCr422_8, PixelFormat_YCbCr411_8, PixelFormat_YUV8_UYV, PixelFormat_YUV411_8_UYYVYY, PixelFormat_YUV422_8,
          PixelFormat_R12, PixelFormat_G12, PixelFormat_B12, PixelFormat_GR12, PixelFormat_GB12, PixelFormat_JPEGColor8},
         {BGR8, BGR8, BGR8, BGR8, BGR8, BGR8, BGR8}},
        {{PixelFormat_R12_Jpeg, PixelFormat_GR12_Jpeg, PixelFormat_GB12_Jpeg, PixelFormat_B12_Jpeg},
         {Mono16, Mono8, Mono8, Mono8, Mono8, Mono8, Mono8}},
    };
    return preparations;
}

bool Contains(std::span<const PixelFormatEnums> formats, PixelFormatEnums format)
{
    return std::find(formats.begin(), formats.end(), format) != formats.end();
}

/// The pixel format that an image is saved in; nothing when the file format can't hold it.
std::optional<PixelFormatEnums> FindSavableFormat(PixelFormatEnums source, ImageFileFormat fileFormat)
{
    // Keeps the index into the seven targets in range; formats outside PGM to PNG have no column
    // there.
    if (fileFormat < IMAGE_FILE_FORMAT_PGM || fileFormat > IMAGE_FILE_FORMAT_PNG)
        return std::nullopt;
    // The first entry that lists the source decides, so a format should stand in one entry only.
    for (const Preparation& preparation : Preparations()) {
        if (Contains(preparation.sources, source)) {
            const PixelFormatEnums target = preparation.targets[fileFormat];
            return target == PixelFormat_None ? source : target;
        }
    }
    return std::nullopt;
}

// Bitmaps

struct BitmapDeleter
{
    void operator()(FIBITMAP* bitmap) const { FreeImage_Unload(bitmap); }
};
using Bitmap = std::unique_ptr<FIBITMAP, BitmapDeleter>;

/// Copies a row of pixels with `From` samples each into one whose pixels have the first `To` of them.
template <class Sample, int From, int To, bool SwapRedAndBlue, int Shift = 0>
void CopyRow(const uint8_t* source, uint8_t* line, size_t width)
{
    // Nothing changes within the pixels here, so the whole row is copied at once. The other cases
    // go sample by sample.
    if constexpr (From == To && !SwapRedAndBlue && Shift == 0) {
        std::memcpy(line, source, width * From * sizeof(Sample));
        return;
    }
    for (size_t x = 0; x < width; ++x, source += From * sizeof(Sample), line += To * sizeof(Sample)) {
        for (int channel = 0; channel < To; ++channel) {
            Sample sample;
            // With swapping, channels 0, 1, 2 are read from 2, 1, 0, while a fourth one, alpha,
            // keeps its place. When To is less than From, the last samples are skipped by the
            // larger step of the source. Going through memcpy allows rows that aren't aligned for
            // 16-bit samples.
            std::memcpy(&sample, source + (SwapRedAndBlue && channel < 3 ? 2 - channel : channel) * sizeof(Sample),
                        sizeof(Sample));
            // Moves samples of 12 bits to the top of their 16: with a shift of 4, 0x0ABC becomes
            // 0xABC0 and the largest value, 4095, becomes 65520. The cast is needed because
            // shifting yields an int.
            sample = Sample(sample << Shift);
            std::memcpy(line + channel * sizeof(Sample), &sample, sizeof(Sample));
        }
    }
}

/// Copies the high bytes of a row of 16-bit samples.
void CopyHighBytes(const uint8_t* source, uint8_t* line, size_t width)
{
    // Samples lie in memory with the low byte first, so the bytes 0x12 0xAB are the sample 0xAB12
    // and give 0xAB.
    for (size_t x = 0; x < width; ++x)
        line[x] = source[2 * x + 1];
}

/// How pixels become a bitmap.
struct BitmapKind
{
    FREE_IMAGE_TYPE type;
    int bits;      ///< of a pixel in the bitmap
    // Differs from bits / 8 when copying drops something: alpha, with 4 bytes in the image and 24
    // bits in the bitmap, or the low byte of 16-bit samples.
    int pixelSize; ///< bytes of a pixel in the image
    // Reads width * pixelSize bytes and writes width * bits / 8, so both buffers have to be at
    // least that large.
    void (*copyRow)(const uint8_t* source, uint8_t* line, size_t width);

    // Whether samples have 16 bits. The types in use besides FIT_BITMAP are FIT_UINT16 and
    // FIT_RGB16.
    bool HasWords() const { return type != FIT_BITMAP; }
    // Works because grey pixels have 8 or 16 bits here, and coloured ones at least 24.
    bool IsGrey() const { return bits <= 16; }
};

/// Bitmaps are blue first with 8 bits and red first with 16.
std::optional<BitmapKind> FindBitmapKind(PixelFormatEnums format, bool withAlpha)
{
    // The order of channels in the image decides about swapping: RGB8 is swapped to get blue
    // first, BGR16 to get red first, and BGR8 and RGB16 are copied as they are.
    switch (format) {
    case PixelFormat_Mono8:
    // Bayer and polarized pixels that reach this point unconverted are stored as plain grey
    // values, with their pattern intact.
    case PixelFormat_BayerGR8:
    case PixelFormat_BayerRG8:
    case PixelFormat_BayerGB8:
    case PixelFormat_BayerBG8:
    case PixelFormat_Polarized8:
    case PixelFormat_BayerRGPolarized8:
    case PixelFormat_Raw8:
        return BitmapKind{FIT_BITMAP, 8, 1, CopyRow<uint8_t, 1, 1, false>};
    case PixelFormat_Mono16:
    case PixelFormat_Raw16:
        return BitmapKind{FIT_UINT16, 16, 2, CopyRow<uint16_t, 1, 1, false>};
    case PixelFormat_BGR8:
        return BitmapKind{FIT_BITMAP, 24, 3, CopyRow<uint8_t, 3, 3, false>};
    case PixelFormat_RGB8:
        return BitmapKind{FIT_BITMAP, 24, 3, CopyRow<uint8_t, 3, 3, true>};
    case PixelFormat_BGRa8:
        // Without alpha the image still has 4 bytes per pixel, but only the first three channels
        // reach the bitmap.
        return withAlpha ? BitmapKind{FIT_BITMAP, 32, 4, CopyRow<uint8_t, 4, 4, false>}
                         : BitmapKind{FIT_BITMAP, 24, 4, CopyRow<uint8_t, 4, 3, false>};
    case PixelFormat_RGBa8:
        return withAlpha ? BitmapKind{FIT_BITMAP, 32, 4, CopyRow<uint8_t, 4, 4, true>}
                         : BitmapKind{FIT_BITMAP, 24, 4, CopyRow<uint8_t, 4, 3, true>};
    case PixelFormat_RGB12:
        return BitmapKind{FIT_RGB16, 48, 6, CopyRow<uint16_t, 3, 3, false, 4>};
    case PixelFormat_BGR12:
        return BitmapKind{FIT_RGB16, 48, 6, CopyRow<uint16_t, 3, 3, true, 4>};
    case PixelFormat_RGB16:
        return BitmapKind{FIT_RGB16, 48, 6, CopyRow<uint16_t, 3, 3, false>};
    case PixelFormat_BGR16:
        return BitmapKind{FIT_RGB16, 48, 6, CopyRow<uint16_t, 3, 3, true>};
    default:
        return std::nullopt;
    }
}

/// Null when the image is too large for a bitmap.
Bitmap MakeBitmap(const ImageImpl& image, const BitmapKind& kind)
{
    // Held until the last row is copied, since the pixels are read straight from the image's
    // memory. The bitmap is a copy and needs no lock afterwards.
    const auto lock = image.Lock();
    image.RequireBuffer(here.At("PrepareSourceImage"), "Buffer not available when deep copying image.");
    const ImageGeometry& geometry = image.geometry;
    const std::span<const uint8_t> pixels = image.Rows(geometry.width * uint64_t(kind.pixelSize));
    // FreeImage takes sizes as int, and a larger number would change its value in the casts below.
    if (geometry.width > INT_MAX || geometry.height > INT_MAX)
        return nullptr;
    Bitmap bitmap(FreeImage_AllocateT(kind.type, int(geometry.width), int(geometry.height), kind.bits, 0, 0, 0));
    if (!bitmap)
        return nullptr;
    for (uint64_t y = 0; y < geometry.height; ++y)
        kind.copyRow(pixels.data() + y * geometry.stride, FreeImage_GetScanLine(bitmap.get(), int(geometry.height - 1 - y)),
                     geometry.width);
    // Bitmaps of 8 bits have a palette, which makes value i the grey level i here; for the other
    // kinds FreeImage returns null.
    if (RGBQUAD* palette = FreeImage_GetPalette(bitmap.get()))
        for (int i = 0; i < 256; ++i)
            palette[i].rgbRed = palette[i].rgbGreen = palette[i].rgbBlue = BYTE(i);
    return bitmap;
}

/// Tells readers of the file what the image showed and when it was taken.
void AttachXMP(FIBITMAP* bitmap, const ImageInfo& info)
{
    const std::string packet = "<x:xmpmeta xmlns:x='adobe:ns:meta/'>\n"
                               "<rdf:RDF xmlns:rdf='http://www.w3.org/1999/02/22-rdf-syntax-ns#'>\n"
                               "<VexmoraImage:ImagePayloadType>" +
                               ErrorMessages::ImagePayloadTypeName(info.imagePayloadType) +
                               "</VexmoraImage:ImagePayloadType>\n"
                               "<VexmoraImage:TimeStamp>" +
                               std::to_string(info.timeStamp) +
                               "</VexmoraImage:TimeStamp>\n"
                               "</rdf:RDF>\n"
                               "</x:xmpmeta>\n";
    const std::unique_ptr<FITAG, void (*)(FITAG*)> tag(FreeImage_CreateTag(), FreeImage_DeleteTag);
    // The key under which FreeImage's writers look for an XMP packet.
    FreeImage_SetTagKey(tag.get(), "XMLPacket");
    FreeImage_SetTagLength(tag.get(), DWORD(packet.size()));
    // Count and length are the same because an ASCII element takes one byte. FreeImage checks that
    // they agree when the value is set, so length, count and type come first.
    FreeImage_SetTagCount(tag.get(), DWORD(packet.size()));
    FreeImage_SetTagType(tag.get(), FIDT_ASCII);
    FreeImage_SetTagValue(tag.get(), packet.c_str()); // copies, by the length and type set before
    // FreeImage stores a copy of the tag with the bitmap, so this one can be deleted on return.
    FreeImage_SetMetadata(FIMD_XMP, bitmap, FreeImage_GetTagKey(tag.get()), tag.get());
}

// The handle is the OutputFile that SaveBitmap passes to FreeImage_SaveToHandle; the cast holds
// for no other handle.
std::FILE* StreamOf(fi_handle file) { return static_cast<OutputFile*>(file)->GetStream(); }

/// Writes a bitmap through an OutputFile, because FreeImage's own writing to a path reports a full disk as success.
bool SaveBitmap(FREE_IMAGE_FORMAT format, FIBITMAP* bitmap, const char* path, int flags)
{
    OutputFile file(path);
    // Nothing has been raised yet: the caller turns false into an error that names the formats and
    // the path.
    if (!file.IsOpen())
        return false;
    // The functions stand in the order that FreeImageIO asks for: read, write, seek, tell. They
    // capture nothing, which lets them become plain function pointers.
    FreeImageIO io = {
        [](void* data, unsigned size, unsigned count, fi_handle handle) {
            return unsigned(std::fread(data, size, count, StreamOf(handle)));
        },
        [](void* data, unsigned size, unsigned count, fi_handle handle) {
            static_cast<OutputFile*>(handle)->Write(data, size_t(size) * count);
            return count; // a failure shows when the file is closed; FreeImage would leak memory if it were told now
        },
        [](fi_handle handle, long offset, int origin) { return std::fseek(StreamOf(handle), offset, origin); },
        [](fi_handle handle) { return std::ftell(StreamOf(handle)); },
    };
    const bool isSaved = FreeImage_SaveToHandle(format, bitmap, &io, &file, flags) == TRUE;
    // FreeImage's success alone isn't enough, because the write function above reports each write
    // as complete. Close tells whether the data really got there.
    return isSaved && file.Close();
}

// Files without FreeImage

/// Appends the samples of a row as right-aligned numbers. Lines are filled up to 70 letters, wherever a row ends.
void AppendAsText(std::string& text, std::span<const uint8_t> row, const BitmapKind& kind, uint64_t firstPixel)
{
    const size_t sampleSize = kind.HasWords() ? 2 : 1;
    const size_t digits = kind.HasWords() ? 5 : 3;
    const size_t channels = kind.IsGrey() ? 1 : 3;
    // Rounds down to whole pixels, so that none is split between lines. Grey bytes take 4 letters
    // each, which gives 70 / 4 = 17 samples; coloured bytes take 12 per pixel, which gives 5
    // pixels or 15 samples.
    const size_t samplesPerLine = 70 / (channels * (digits + 1)) * channels;
    // Goes on counting from the rows before, so line breaks ignore where rows end. With 10 grey
    // bytes per row, the second row starts at 10 and breaks after 7 samples, at 17.
    uint64_t count = firstPixel * channels;
    for (size_t i = 0; i < row.size(); i += sampleSize) {
        // Expects the high byte first, which is how SavePNM leaves words after SwapBytes.
        unsigned value = kind.HasWords() ? row[i] << 8 | row[i + 1] : row[i];
        // Room for the number and one space behind it. The digits then replace spaces from the
        // right, so 7 becomes two spaces, "7" and a space. The iterator has to be taken after
        // appending, which may move the text.
        text.append(digits + 1, ' ');
        auto digit = text.rbegin() + 1;
        // Runs at least once, so that 0 is written as a digit and not left blank.
        do
            *digit++ = char('0' + value % 10);
        while (value /= 10);
        if (++count % samplesPerLine == 0)
            text += '\n';
    }
}

/// Turns the bytes of each word around.
void SwapBytes(std::span<uint8_t> words)
{
    // Stops before a single byte left over at the end, which stays as it is.
    for (size_t i = 0; i + 1 < words.size(); i += 2) {
        uint16_t word;
        std::memcpy(&word, &words[i], sizeof(word));
        word = __builtin_bswap16(word);
        std::memcpy(&words[i], &word, sizeof(word));
    }
}

/// Writes a PGM or PPM file. FreeImage, which hands the pixels over one by one, takes twenty times as long for the same bytes.
bool SavePNM(const char* path, const ImageImpl& image, const BitmapKind& kind, bool asText)
{
    const auto lock = image.Lock();
    image.RequireBuffer(here.At("PrepareSourceImage"), "Buffer not available when deep copying image.");
    const ImageGeometry& geometry = image.geometry;
    const std::span<const uint8_t> pixels = image.Rows(geometry.width * uint64_t(kind.pixelSize));
    // An empty image is refused before the file is opened, so an earlier file of that name isn't
    // touched. It also keeps the loop below from indexing into no pixels.
    if (geometry.width == 0 || geometry.height == 0)
        return false;

    OutputFile file(path);
    // The digit of the format's mark: 2 for grey and 3 for coloured text, 5 and 6 for the same in
    // binary.
    const int number = (kind.IsGrey() ? 2 : 3) + (asText ? 0 : 3);
    const std::string header = "P" + std::to_string(number) + "\n" + std::to_string(geometry.width) + " " +
                               std::to_string(geometry.height) + "\n" + (kind.HasWords() ? "65535\n" : "255\n");
    bool isGood = file.Write(header.data(), header.size());
    // One row as it goes to the file, reused for each; 100 pixels of 48 bits take 600 bytes.
    std::vector<uint8_t> row(geometry.width * kind.bits / 8);
    std::string text;
    for (uint64_t y = 0; y < geometry.height && isGood; ++y) {
        // Gives the order of a FreeImage bitmap, which PNM doesn't share entirely. Words are red
        // first already and need only their bytes swapped; coloured bytes need only red and blue
        // swapped; grey bytes are ready.
        kind.copyRow(&pixels[y * geometry.stride], row.data(), geometry.width);
        if (kind.HasWords()) // the most significant byte comes first
            SwapBytes(row);
        else if (!kind.IsGrey()) // red comes first
            for (size_t i = 0; i < row.size(); i += 3)
                std::swap(row[i], row[i + 2]);
        if (asText)
            AppendAsText(text, row, kind, y * geometry.width);
        isGood = asText ? file.Write(text.data(), text.size()) : file.Write(row.data(), row.size());
        text.clear();
    }
    return isGood && file.Close();
}

/// Writes a file from pieces of an image.
template <class WritePieces>
void SavePieces(const Site& site, const std::string& path, WritePieces&& writePieces)
{
    // Opens, writes and closes, and raises an error for whichever step fails. The callback gets
    // the open file and returns false when a write failed.
    OutputFile file(path.c_str());
    if (!file.IsOpen())
        Raise(site, VEXMORA_ERR_ERROR, ErrorMessages::FileOpenFailed(path));
    if (!writePieces(file))
        Raise(site, VEXMORA_ERR_ERROR, ErrorMessages::FileWriteFailed(path));
    if (!file.Close())
        Raise(site, VEXMORA_ERR_ERROR, "Failure on file close.");
}

/// The pixels row by row, without padding; compressed data as it is. Where nobody knows the size of a pixel or of the image, all
/// that the camera sent.
void SaveRAW(const std::string& path, const ImageImpl& image)
{
    const Site site = here.At("SaveRAW");
    const auto lock = image.Lock();
    // In both cases rows can't be told apart: compressed data has none, and without an image size
    // there is nothing to compute them from.
    if (image.IsCompressed() || image.GetImageSize() == 0) {
        const std::span<const uint8_t> data = image.IsCompressed() ? image.Pixels() : image.Payload();
        SavePieces(site, path, [&](OutputFile& file) { return file.Write(data.data(), data.size()); });
        return;
    }
    const uint64_t stride = image.geometry.stride;
    // Compared with the stride, this decides how rows are written: equal means one single write,
    // smaller means that padding is left out, and one larger means packed pixels that share a byte
    // with the next row.
    const uint64_t rowSize = image.GetRowSize();
    // Packed pixels: the last row can end within the byte behind the image, which needn't be there.
    const bool lacksByte = rowSize == stride + 1 && image.GetImageSize() == image.GetBufferSize() - image.GetDataOffset();
    // Asks for one byte less per row when the shared byte behind the last row isn't in the buffer,
    // so that the request stays within it.
    const std::span<const uint8_t> rows = image.Rows(lacksByte ? stride : rowSize);
    SavePieces(site, path, [&](OutputFile& file) {
        if (rowSize == stride)
            return file.Write(rows.data(), rows.size());
        bool isGood = true;
        // The minimum shortens only a last row that lacks its byte. With a stride of 4, a row size
        // of 5 and 12 bytes in rows, row 2 gets 12 - 8 = 4 bytes, and the write after the loop
        // adds the fifth.
        for (uint64_t y = 0; y < image.geometry.height && isGood; ++y)
            isGood = file.Write(&rows[y * stride], std::min<uint64_t>(rowSize, rows.size() - y * stride));
        return isGood && file.Write("", lacksByte ? 1 : 0);
    });
}

/// The payload as the camera sent it.
void SaveJPEG12_C(const std::string& path, const ImageImpl& image)
{
    // Kept until the file is closed, because the span refers to the image's memory.
    const auto lock = image.Lock();
    const std::span<const uint8_t> payload = image.Payload();
    SavePieces(here.At("SaveJPEG12_C"), path, [&](OutputFile& file) { return file.Write(payload.data(), payload.size()); });
}

// Has to run before the path is made a std::string, which must not be built from null. The test
// for null comes first, as the next one reads the first letter.
void CheckArguments(const Site& site, const char* path, const Image& image)
{
    if (!path)
        Raise(site, VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::FileOpenFailed("The given path was NULL."));
    if (!*path)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, "The given path was empty.");
    if (image.GetPixelFormat() == PixelFormat_None)
        Raise(site, VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::ImageNotInitialized());
}

} // namespace

void ImageFiler::Save(const char* path, const BMPOption& option, const Image& image) const
{
    // The indexed way writes to the path exactly as given, while the other one appends ".bmp"
    // where it is missing.
    if (option.indexedColor)
        SaveIndexedBMP(path, image);
    else
        SaveUsingFreeImage(path, IMAGE_FILE_FORMAT_BMP, image, 0);
}

void ImageFiler::Save(const char* path, const JPEGOption& option, const Image& image) const
{
    // FreeImage takes the quality from the low bits of the flags, with the progressive mark as a
    // separate bit beside it.
    SaveUsingFreeImage(path, IMAGE_FILE_FORMAT_JPEG, image, int(option.quality | (option.progressive ? JPEG_PROGRESSIVE : 0)));
}

void ImageFiler::Save(const char* path, const JPG2Option& option, const Image& image) const
{
    SaveUsingFreeImage(path, IMAGE_FILE_FORMAT_JPEG2000, image, int(option.quality));
}

void ImageFiler::Save(const char* path, const PGMOption& option, const Image& image) const
{
    // These flags don't reach FreeImage: SaveUsingFreeImage only compares them with PNM_SAVE_ASCII
    // to choose between text and binary.
    SaveUsingFreeImage(path, IMAGE_FILE_FORMAT_PGM, image, option.binaryFile ? PNM_SAVE_RAW : PNM_SAVE_ASCII);
}

void ImageFiler::Save(const char* path, const PPMOption& option, const Image& image) const
{
    SaveUsingFreeImage(path, IMAGE_FILE_FORMAT_PPM, image, option.binaryFile ? PNM_SAVE_RAW : PNM_SAVE_ASCII);
}

void ImageFiler::Save(const char* path, const PNGOption& option, const Image& image) const
{
    // The level shares one number with the interlacing bit, so its range is tested before the two
    // are combined.
    if (option.compressionLevel > 9)
        Raise(here.At("Save"), VEXMORA_ERR_INVALID_PARAMETER, "Invalid compression level.");
    SaveUsingFreeImage(path, IMAGE_FILE_FORMAT_PNG, image,
                       int(option.compressionLevel | (option.interlaced ? PNG_INTERLACED : 0)));
}

void ImageFiler::Save(const char* path, const TIFFOption& option, const Image& image) const
{
    // Stands in the order of the TIFF compression enumeration, from NONE to JPEG. The test below
    // keeps the index within these eight, so a new compression needs a change in both places.
    static const int flags[] = {TIFF_NONE,      TIFF_PACKBITS,  TIFF_DEFLATE, TIFF_ADOBE_DEFLATE,
                                TIFF_CCITTFAX3, TIFF_CCITTFAX4, TIFF_LZW,     TIFF_JPEG};
    if (option.compression < TIFF_COMPRESSION_NONE || option.compression > TIFF_COMPRESSION_JPEG)
        Raise(here.At("Save"), VEXMORA_ERR_INVALID_PARAMETER, "Unable to determine the file option.");
    SaveUsingFreeImage(path, IMAGE_FILE_FORMAT_TIFF, image, flags[option.compression - TIFF_COMPRESSION_NONE]);
}

void ImageFiler::Save(const char* path, ImageFileFormat format, const Image& image) const
{
    SaveUsingFreeImage(path, format, image, 0);
}

/// Converts the image for saving; gives an empty handle when it has that format already. Compressed images are always converted.
ImagePtr ImageFiler::Convert(const Image& image, PixelFormatEnums format) const
{
    // Callers take an empty handle as a sign to go on with the original image, which saves a copy
    // of the pixels.
    return image.GetPixelFormat() == format && !image.IsCompressed() ? ImagePtr() : m_convert(image, format);
}

void ImageFiler::SaveUsingFreeImage(const char* path, ImageFileFormat format, const Image& image, int flags) const
{
    const Site site = here.At("SaveUsingFreeImage");
    CheckArguments(site, path, image);
    std::string name = path;
    if (format == IMAGE_FILE_FORMAT_FROM_EXTENSION)
        format = DetermineFileFormat(name);
    else
        name = AppendFileFormatExtension(format, name);

    const ImageImpl& source = ImageInternal::GetImpl(image);
    // Both formats take bytes as they are, so they branch off before the table is asked and work
    // for pixel formats that it doesn't list.
    if (format == IMAGE_FILE_FORMAT_RAW)
        return SaveRAW(name, source);
    if (format == IMAGE_FILE_FORMAT_JPEG_PAYLOAD)
        return SaveJPEG12_C(name, source);

    const PixelFormatEnums sourceFormat = image.GetPixelFormat();
    // Settled before a file is opened, so an image that can't be saved leaves an existing file as
    // it was.
    const std::optional<PixelFormatEnums> savable = FindSavableFormat(sourceFormat, format);
    if (!savable)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED,
              "Error preparing source image with pixel format " + ErrorMessages::PixelFormatName(sourceFormat) +
                  " for saving to " + name);
    // No conversion goes from 16 bits to Raw8: the bitmap takes the high bytes.
    const bool isRaw8 = *savable == PixelFormat_Raw8 && sourceFormat != PixelFormat_Raw8 && !image.IsCompressed();
    // Has to live until the file is written, because prepared below refers to the image it holds.
    const ImagePtr converted = isRaw8 ? ImagePtr() : Convert(image, *savable);

    // Leaves three channels for PPM, where SavePNM steps through a row by 3 bytes, and for JPEG,
    // which has no alpha.
    const bool withAlpha = format != IMAGE_FILE_FORMAT_PPM && format != IMAGE_FILE_FORMAT_JPEG;
    // For Raw8 the source stays unconverted: its pixels have 2 bytes, of which the bitmap gets
    // one.
    const std::optional<BitmapKind> kind =
        isRaw8 ? BitmapKind{FIT_BITMAP, 8, 2, CopyHighBytes} : FindBitmapKind(*savable, withAlpha);
    if (!kind)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::SaveFormatNotSupported(*savable, format));
    const ImageImpl& prepared = converted.IsValid() ? ImageInternal::GetImpl(converted) : source;
    bool isSaved = false;
    if (format == IMAGE_FILE_FORMAT_PGM || format == IMAGE_FILE_FORMAT_PPM) {
        isSaved = SavePNM(name.c_str(), prepared, *kind, flags == PNM_SAVE_ASCII);
    } else if (const Bitmap bitmap = MakeBitmap(prepared, *kind)) {
        // The facts come from the image that the caller passed, not from the converted one.
        if (format == IMAGE_FILE_FORMAT_JPEG || format == IMAGE_FILE_FORMAT_TIFF || format == IMAGE_FILE_FORMAT_PNG)
            AttachXMP(bitmap.get(), source.info);
        isSaved = SaveBitmap(FindFileFormat(format)->freeImageFormat, bitmap.get(), name.c_str(), flags);
    }
    // A bitmap that couldn't be made and a file that couldn't be written both end here.
    if (!isSaved)
        Raise(site, VEXMORA_ERR_ERROR, ErrorMessages::FreeImageSaveFailed(*savable, format, path));
}

void ImageFiler::SaveIndexedBMP(const char* path, const Image& image) const
{
    // What may be converted to BGR8 for this purpose. BGR8 itself is tested apart, since it needs
    // no conversion.
    static constexpr PixelFormatEnums convertible[] = {PixelFormat_BayerGR8, PixelFormat_BayerRG8, PixelFormat_BayerGB8,
                                                       PixelFormat_BayerBG8, PixelFormat_BGRa8,    PixelFormat_RGBa8,
                                                       PixelFormat_RGBa16,   PixelFormat_RGB8,     PixelFormat_RGB16,
                                                       PixelFormat_BGRa16,   PixelFormat_BGR16};
    const Site site = here.At("Save");
    CheckArguments(site, path, image);
    const PixelFormatEnums format = image.GetPixelFormat();
    if (format != PixelFormat_BGR8 && !Contains(convertible, format))
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::SaveFormatNotSupported(format, IMAGE_FILE_FORMAT_BMP));

    const ImagePtr converted = Convert(image, PixelFormat_BGR8);
    const ImageImpl& pixels = converted.IsValid() ? ImageInternal::GetImpl(converted) : ImageInternal::GetImpl(image);
    // The kind can be used untested because BGR8 always has one. The bitmap gets 24 bits, which
    // the quantizer below works on.
    const Bitmap colours = MakeBitmap(pixels, *FindBitmapKind(PixelFormat_BGR8, false));
    if (!colours)
        Raise(site, VEXMORA_ERR_ERROR, "Failed calling FreeImage to create intermediate image.");
    // Chooses a palette of at most 256 colours and gives a new bitmap of 8 bits, owned apart from
    // the first.
    const Bitmap indexed(FreeImage_ColorQuantize(colours.get(), FIQ_WUQUANT));
    if (!indexed)
        Raise(site, VEXMORA_ERR_ERROR, "Failed calling FreeImage to create 8-bit color indexed image.");
    if (!SaveBitmap(FIF_BMP, indexed.get(), path, 0))
        Raise(site, VEXMORA_ERR_ERROR, ErrorMessages::FreeImageSaveFailed(PixelFormat_BGR8, IMAGE_FILE_FORMAT_BMP, path));
}

} // namespace Vexmora
