/*
 * Puts the public image interface on top of an ImageImpl, which holds the image's description and
 * does the work. An Image owns an ImageData, and that holds a shared pointer to the ImageImpl, so
 * copied and assigned images refer to the same state, while DeepCopy has the ImageImpl copy from
 * another one. Many calls pass through Forward together with the method's name, while plain
 * getters read the ImageImpl directly. Saving goes either to the ImageImpl itself or to an
 * ImageFiler, which gets ConvertForFile as its way to convert.
 */
#include <analysis/ImageStatsCalculator.h>
#include <conversion/ImageProcessorImpl.h>
#include <conversion/SourceFormat.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <core/PixelFormats.h>
#include <image/FileExtension.h>
#include <image/ImageFiler.h>
#include <image/ImagePtrInternal.h>

#include <array>

namespace Vexmora {

static const Place here{"Public\\Image.cpp", "Vexmora::Image::"};

// Hands out a changeable ImageImpl even for a const Image, so const on the methods below does not
// by itself protect the state that copies share.
static ImageImpl& Impl(const Image* image) { return ImageInternal::GetImpl(*image); }

/// How image files get pixels that they can hold: from a processor with the default settings.
static ImagePtr ConvertForFile(const Image& source, PixelFormatEnums format)
{
    // The Image made here shares the source's ImageImpl, so wrapping it in the pointer that
    // Convert takes copies no pixels.
    ImagePtr converted = ImageProcessorImpl().Convert(ImagePtrInternal(std::make_shared<Image>(source)), format);
    // A conversion tells of damaged lossless data by its result's status, which whoever saves never sees.
    if (IsLosslessCompressed(source) && converted->GetImageStatus() == VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE)
        Raise(here.At("Save"), VEXMORA_ERR_IM_DECOMPRESSION,
              ErrorMessages::ImageDecodingFailed("The compressed data is damaged"));
    return converted;
}

// Making images

Image::Image()
    : m_data(std::make_unique<ImageData>(ImageData{std::make_shared<ImageImpl>()}))
{}

// Image() has to finish first, because Impl(this) reaches the ImageImpl through m_data. Once it
// has, the object counts as constructed, and an exception from the deep copy still runs the
// destructor.
Image::Image(ImagePtr source)
    : Image()
{
    Forward(here, "Image", [&] { Impl(this).DeepCopy(ImageInternal::GetImpl(source)); });
}

Image::Image(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data)
    : Image()
{
    Forward(here, "Image", [&] { ResetImage(width, height, offsetX, offsetY, format, data); });
}

Image::Image(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data,
             TLPayloadType payloadType, uint64_t dataSize)
    : Image()
{
    Forward(here, "Image", [&] { ResetImage(width, height, offsetX, offsetY, format, data, payloadType, dataSize); });
}

// Copies the ImageData but not the ImageImpl that it points to. A ResetImage or Release on either
// image therefore acts on both; a separate ImageImpl comes from the constructor that takes an
// ImagePtr.
Image::Image(const Image& other)
    : IImage(other)
    , m_data(std::make_unique<ImageData>(*other.m_data))
{}

// Swaps the shared pointer inside the existing ImageData, so a pointer from GetImageData stays
// usable and now leads to the other image's state. The former ImageImpl goes away if no other
// owner is left. Self-assignment changes nothing.
Image& Image::operator=(const Image& other)
{
    m_data->impl = other.m_data->impl;
    return *this;
}

Image::~Image() = default;

ImagePtr Image::Create() { return ImagePtrInternal(std::shared_ptr<Image>(new Image())); }

ImagePtr Image::Create(ImagePtr source)
{
    return Forward(here, "Create", [&] { return ImagePtrInternal(std::shared_ptr<Image>(new Image(source))); });
}

ImagePtr Image::Create(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data)
{
    return Forward(here, "Create", [&] {
        return ImagePtrInternal(std::shared_ptr<Image>(new Image(width, height, offsetX, offsetY, format, data)));
    });
}

ImagePtr Image::Create(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data,
                       TLPayloadType payloadType, uint64_t dataSize)
{
    return Forward(here, "Create", [&] {
        return ImagePtrInternal(
            std::shared_ptr<Image>(new Image(width, height, offsetX, offsetY, format, data, payloadType, dataSize)));
    });
}

// Makes a new Image around the same ImageImpl. The result follows changes made to that ImageImpl
// through either image, but not a later assignment, which swaps the pointer.
ImagePtr Image::CreateShared() const { return ImagePtrInternal(std::make_shared<Image>(*this)); }

ImagePtr Image::Load(const char* fileName, ImageFileFormat)
{
    return Forward(here, "Load", [&] { return ImageImpl::Load(fileName); });
}

ImagePtr Image::LoadData(void* data, uint64_t size)
{
    return Forward(here, "LoadData", [&] { return ImageImpl::LoadData(data, size); });
}

// Overwrites the ImageImpl in place instead of replacing it, so images that share it change as
// well.
void Image::DeepCopy(ImagePtr source)
{
    Forward(here, "DeepCopy", [&] { Impl(this).DeepCopy(ImageInternal::GetImpl(source)); });
}

void Image::DeepCopy(const Image& source)
{
    Forward(here, "DeepCopy", [&] { Impl(this).DeepCopy(Impl(&source)); });
}

void Image::ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data,
                       TLPayloadType payloadType, uint64_t dataSize)
{
    Forward(here, "ResetImage", [&] {
        Impl(this).ResetImage(width, height, offsetX, offsetY, format, {data, payloadType, dataSize});
    });
}

void Image::ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format, void* data)
{
    Forward(here, "ResetImage", [&] {
        // Without a size from the caller the third member stays empty, and the payload counts as a
        // plain image.
        Impl(this).ResetImage(width, height, offsetX, offsetY, format, {data, TL_PAYLOAD_TYPE_IMAGE, {}});
    });
}

void Image::ResetImage(uint64_t width, uint64_t height, uint64_t offsetX, uint64_t offsetY, PixelFormatEnums format)
{
    Forward(here, "ResetImage", [&] { Impl(this).ResetImage(width, height, offsetX, offsetY, format); });
}

// The buffer

void Image::Release()
{
    Forward(here, "Release", [&] { Impl(this).Release(); });
}

void Image::RegisterImageReleaseEvent(EventHandler& handler, void* buffer)
{
    Forward(here, "RegisterImageReleaseEvent", [&] { Impl(this).RegisterImageReleaseEvent(handler, buffer); });
}

bool Image::IsInUse() { return Impl(this).IsInUse(); }
uint64_t Image::GetID() const { return Impl(this).GetID(); }
void* Image::GetData() const { return Impl(this).GetData(); }
void* Image::GetPrivateData() const { return Impl(this).GetPrivateData(); }
uint64_t Image::GetBufferSize() const { return Impl(this).GetBufferSize(); }
// Stays owned by this Image; the pointer must not be deleted or kept longer than the Image lives.
Image::ImageData* Image::GetImageData() const { return m_data.get(); }

// The description

uint64_t Image::GetWidth() const { return Impl(this).geometry.width; }
uint64_t Image::GetHeight() const { return Impl(this).geometry.height; }
uint64_t Image::GetStride() const { return Impl(this).geometry.stride; }
uint64_t Image::GetXOffset() const { return Impl(this).geometry.xOffset; }
uint64_t Image::GetYOffset() const { return Impl(this).geometry.yOffset; }
uint64_t Image::GetXPadding() const { return Impl(this).info.xPadding; }
uint64_t Image::GetYPadding() const { return Impl(this).info.yPadding; }
uint64_t Image::GetImageSize() const { return Impl(this).GetImageSize(); }

PixelFormatEnums Image::GetPixelFormat() const { return Impl(this).geometry.pixelFormat; }
gcstring Image::GetPixelFormatName() const { return Impl(this).geometry.pixelFormatName.c_str(); }
uint64_t Image::GetTLPixelFormat() const { return Impl(this).geometry.tlPixelFormat; }
TLPixelFormatNamespace Image::GetTLPixelFormatNamespace() const { return Impl(this).geometry.tlPixelFormatNamespace; }
// This and the integer type below are looked up from the current pixel format on each call, so
// they cannot lag behind a ResetImage.
uint64_t Image::GetNumChannels() const { return PixelFormatTranslator::GetNumChannels(GetPixelFormat()); }
PixelFormatIntType Image::GetPixelFormatIntType() const { return PixelFormatTranslator::GetPixelFormatIntType(GetPixelFormat()); }

uint64_t Image::GetBitsPerPixel() const
{
    return Forward(here, "GetBitsPerPixel", [&] { return Impl(this).GetBitsPerPixel(); });
}

float Image::GetDataAbsoluteMax() const
{
    return Forward(here, "GetDataAbsoluteMax", [&] { return Impl(this).GetDataAbsoluteMax(); });
}

float Image::GetDataAbsoluteMin() const
{
    return Forward(here, "GetDataAbsoluteMin", [&] { return Impl(this).GetDataAbsoluteMin(); });
}

uint64_t Image::GetFrameID() const { return Impl(this).info.frameID; }
uint64_t Image::GetTimeStamp() const { return Impl(this).info.timeStamp; }
uint64_t Image::GetStreamIndex() const { return Impl(this).info.streamIndex; }
gcstring Image::GetSerialNumber() const { return Impl(this).info.serialNumber.c_str(); }
ImagePayloadType Image::GetImagePayloadType() const { return Impl(this).info.imagePayloadType; }
uint64_t Image::GetPayloadType() const { return Impl(this).info.payloadType; }
TLPayloadType Image::GetTLPayloadType() const { return Impl(this).info.tlPayloadType; }
uint64_t Image::GetValidPayloadSize() const { return Impl(this).info.validPayloadSize; }
uint64_t Image::GetChunkLayoutId() const { return Impl(this).info.chunkLayoutID; }
ColorProcessingAlgorithm Image::GetColorProcessing() const { return Impl(this).info.appliedColorProcessing; }
bool Image::IsCompressed() const { return Impl(this).IsCompressed(); }
bool Image::IsIncomplete() const { return Impl(this).info.incomplete; }
ImageStatus Image::GetImageStatus() const { return Impl(this).info.status; }
bool Image::HasChunkData() const { return Impl(this).info.hasChunkData; }
bool Image::HasCRC() const { return Impl(this).info.hasCRC; }

bool Image::CheckCRC() const
{
    return Forward(here, "CheckCRC", [&] { return Impl(this).CheckCRC32(); });
}

const ChunkData& Image::GetChunkData() const
{
    // The spelled-out return type matters: without it the lambda would return a ChunkData by
    // value, and the caller would get a reference to a temporary.
    return Forward(here, "GetChunkData", [&]() -> const ChunkData& { return Impl(this).GetChunkData(); });
}

void Image::CalculateStatistics(ImageStatistics& statistics)
{
    // The namespace is needed because inside this method the plain name finds the member itself
    // and hides the free function.
    Forward(here, "CalculateStatistics", [&] { Vexmora::CalculateStatistics(Impl(this), statistics); });
}

const char* Image::GetImageStatusDescription(ImageStatus status)
{
    // Serve as pieces for the texts, which copy them on the first call, so returned pointers do
    // not depend on these two strings.
    static const std::string packets = "This could be caused by missing packet(s). ";
    static const std::string more = "For more information see docs/cameras.md";
    // Never destroyed: clients may ask until the very end
    static const auto& texts = *new std::array<std::string, 14>{
        "Image has an unknown error.",
        "Image is returned from GetNextImage() call without any errors.",
        "Image failed CRC check.",
        "Received more data than the size of the image.",
        "Image has missing packets. Potential fixes include enabling jumbo packets and adjusting packet size/delay. " + more,
        "Image leader is incomplete. " + packets + more,
        "Image trailer is incomplete. " + packets + more,
        "Image has an inconsistent packet id. ",
        "Image leader is missing. " + packets + more,
        "Image trailer is missing. " + packets + more,
        "Image data is incomplete. " + packets + more,
        "Image info is corrupted. " + packets + more,
        "Image chunk data is invalid.",
        "Image cannot be processed due to lack of system resources. Try reducing the stream default buffer count.",
    };
    // The texts must stand in the order of the enum, counted from the unknown error. That status
    // gives index 0, and the one two above it gives 2 and so the CRC text. The signed 64-bit type
    // keeps a status below the unknown error negative, and an index of 14 or more fails the other
    // bound; both end in the fallback text.
    const int64_t index = int64_t(status) - VEXMORA_IMAGE_STATUS_UNKNOWN_ERROR;
    return index >= 0 && index < int64_t(texts.size()) ? texts[size_t(index)].c_str() : "Unknown status.";
}

// Files

void Image::SaveData(void* buffer, uint64_t size)
{
    Forward(here, "SaveData", [&] { Impl(this).SaveData(buffer, size); });
}

// The option's type picks this overload; the image's own ImageImpl writes the file, without an
// ImageFiler or ConvertForFile from here.
void Image::Save(const char* fileName, const SIOption&) const
{
    Forward(here, "Save", [&] { Impl(this).SaveSi(fileName); });
}

void Image::Save(const char* fileName, const GenDCOption&) const
{
    Forward(here, "Save", [&] { Impl(this).SaveGenDC(fileName); });
}

/// Saves in a format of other programs.
template <class Option>
static void SaveWithFiler(const Image* image, const char* fileName, const Option& option)
{
    Forward(here, "Save", [&] { ImageFiler(ConvertForFile).Save(fileName, option, *image); });
}

void Image::Save(const char* fileName, const BMPOption& option) const { SaveWithFiler(this, fileName, option); }
void Image::Save(const char* fileName, const JPG2Option& option) const { SaveWithFiler(this, fileName, option); }
void Image::Save(const char* fileName, const JPEGOption& option) const { SaveWithFiler(this, fileName, option); }
void Image::Save(const char* fileName, const TIFFOption& option) const { SaveWithFiler(this, fileName, option); }
void Image::Save(const char* fileName, const PGMOption& option) const { SaveWithFiler(this, fileName, option); }
void Image::Save(const char* fileName, const PPMOption& option) const { SaveWithFiler(this, fileName, option); }
void Image::Save(const char* fileName, const PNGOption& option) const { SaveWithFiler(this, fileName, option); }

// A name with an extension not handled here reaches the ImageFiler with
// IMAGE_FILE_FORMAT_FROM_EXTENSION still in place, so the ImageFiler has to resolve it.
void Image::Save(const char* fileName, ImageFileFormat format) const
{
    // The name matters just when the caller leaves the choice to it. With
    // IMAGE_FILE_FORMAT_FROM_EXTENSION a name such as a.si takes the first branch; with another
    // format given, the same name does not, and the given format decides. GenDC can be reached
    // both ways.
    const std::string extension = format == IMAGE_FILE_FORMAT_FROM_EXTENSION ? GetFileExtension(fileName) : std::string();
    if (extension == "si")
        Save(fileName, SIOption());
    else if (extension == "gendc" || format == IMAGE_FILE_FORMAT_GENDC)
        Save(fileName, GenDCOption());
    else
        SaveWithFiler(this, fileName, format);
}

} // namespace Vexmora
