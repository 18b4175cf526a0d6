/*
 * Saves images as GenDC containers and loads the first image of such a file. An image whose buffer
 * still holds the camera's container is saved by copying that buffer; for others, SaveGenDCFile
 * lists the components, builds all headers in memory, and writes them with the data behind, in the
 * order of the list. Loading parses the headers and copies the data of one part into a new image.
 * Buffers are read under the image's lock, and the tests come before the output file is opened.
 */
#include <image/GenDCFile.h>

#include <core/ByteReader.h>
#include <core/ErrorMessages.h>
#include <core/PixelFormats.h>
#include <image/ImagePtrInternal.h>
#include <image/OutputFile.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <optional>
#include <vector>

namespace Vexmora {

static const Place here{"ImageImpl.cpp", "Vexmora::ImageImpl::"};

namespace {

/// A component of the container, with its one part: some bytes of an image's buffer.
struct Component
{
    // Not owned: the images have to outlive the list of components.
    const ImageImpl* image;
    uint16_t partType;
    // Counted from the start of the image's buffer, not from its pixels.
    uint64_t start;
    uint64_t size;

    bool IsChunkData() const { return partType == GENDC_PART_CHUNK; }
    /// The part's data; valid while the image is locked.
    std::span<const uint8_t> GetBytes() const { return image->BufferBytes(start, size); }
};

/// Size of a component's headers.
const uint64_t imageHeadersSize =
    sizeof(GenDCComponentHeader) + sizeof(uint64_t) + sizeof(GenDCPartHeader) + sizeof(GenDCImageInfo);
// 48 + 8 + 40 + 24 = 120 bytes, where an image takes 112.
const uint64_t chunkHeadersSize = imageHeadersSize - sizeof(GenDCImageInfo) + sizeof(GenDCChunkInfo);

class HeaderWriter
{
public:
    template <class Header>
    void Write(const Header& header)
    {
        // Copies the memory as it is, which gives the file's layout only because the header
        // structs are packed and the machine is little-endian.
        const auto* data = reinterpret_cast<const uint8_t*>(&header);
        bytes.insert(bytes.end(), data, data + sizeof(header));
    }

    // Starts with the container header, so its size is also the offset in the file of whatever is
    // written next.
    std::vector<uint8_t> bytes;
};

bool IsJpeg(const ImageImpl& image)
{
    return image.IsJpeg() ||
           (image.info.losslessCompressed && image.info.tlPayloadType == TL_PAYLOAD_TYPE_JPEG_LOSSLESS_COMPRESSED);
}

/// The code of the pixel format in a container. It is the only place there that can tell of lossless compression.
uint32_t GetFormatCode(const ImageImpl& image)
{
    PixelFormatEnums format = image.geometry.pixelFormat;
    if (image.info.losslessCompressed && !IsJpeg(image)) {
        if (format == PixelFormat_Mono8)
            format = PixelFormat_LLCMono8;
        if (format == PixelFormat_BayerRG8)
            format = PixelFormat_LLCBayerRG8;
    }
    // An unknown format keeps the code that it came with. So does YCbCr709_422_8 of USB3 Vision, whose pixels have 16 bits: those
    // of GigE Vision have 24.
    const uint64_t code = PixelFormatTranslator::EnumToTLPixelFormat(format);
    const uint64_t received = image.geometry.tlPixelFormat;
    // Tells two layouts apart that share one enum value: if the translated code has another pixel
    // size than the received one, it would describe the wrong data.
    const bool hasSize = PixelFormatTranslator::GetBitsPerPixel(code) == PixelFormatTranslator::GetBitsPerPixel(received);
    // A code of 0 gives way to the received one. Compressed images skip the comparison of sizes,
    // so that a lossless code chosen above isn't dropped for it.
    return uint32_t(code && (hasSize || image.IsCompressed()) ? code : received);
}

/// The test of the loader. The writers make it too, so that no file is saved that can't be loaded.
void RequireWholeImage(const Site& site, const GenDCComponentDescriptor& component, bool isInside = true)
{
    // The loader passes whether the data lies inside the file. The writer tests headers that have
    // no data behind them yet, and leaves isInside true.
    if (!isInside || !component.HoldsItsImage())
        Raise(site, VEXMORA_ERR_INVALID_BUFFER, "The image data of the GenDC container is incomplete.");
}

/// The image that a file with these bytes is loaded as, and its data; no component when there is no image.
struct FirstImage
{
    // A copy, because the parsed container is gone when FindFirstImage returns.
    std::optional<GenDCComponentDescriptor> component;
    // A view of the file's bytes, valid only as long as they are.
    std::span<const uint8_t> data;
};

FirstImage FindFirstImage(const Site& site, std::span<const uint8_t> file)
{
    const GenDCContainerDescriptor container = ParseGenDCDescriptor(file);
    if (container.components.empty())
        Raise(site, VEXMORA_ERR_ERROR, "Unexpected gendc format, as the GenDC Component descriptor cannot be located.");
    // Only the first component has to have a part. Later ones without parts just don't count as
    // images.
    if (container.components[0].parts.empty())
        Raise(site, VEXMORA_ERR_ERROR, "Unexpected gendc format, as the GenDC Part descriptor cannot be located.");
    const GenDCComponentDescriptor* const component = container.FindImage(0);
    if (!component)
        return {};
    const GenDCPartDescriptor& part = component->parts[0];
    const ByteReader bytes(file);
    // Has to come before the data is read: At and ReadBytes would otherwise fail with a
    // ByteReader::Overrun, which isn't translated here.
    RequireWholeImage(site, *component, bytes.HasAt(part.DataOffset, part.DataSize));
    return {*component, bytes.At(part.DataOffset).ReadBytes(part.DataSize)};
}

/// The chunk data that a camera sent: a part of its container, or else behind the pixels and the trailer of their own chunk.
std::optional<Component> FindChunkData(const ImageImpl& image)
{
    if (image.genDC.chunkSize > 0)
        return Component{&image, GENDC_PART_CHUNK, image.genDC.chunkOffset, image.genDC.chunkSize};
    const uint64_t trailerSize = 8;
    const uint64_t size = image.GetImageSize();
    const uint64_t filled = image.info.validPayloadSize;
    // The first test keeps the unsigned subtraction in the second from wrapping around. With an
    // image of 1000 bytes and 1108 filled, the chunk data starts 1008 bytes behind the data offset
    // and has 100 bytes.
    if (filled < trailerSize || filled - trailerSize < size)
        return std::nullopt;
    return Component{&image, GENDC_PART_CHUNK, image.GetDataOffset() + size + trailerSize, filled - trailerSize - size};
}

std::vector<Component> ListComponents(std::span<const ImageImpl* const> images)
{
    std::vector<Component> components;
    for (const ImageImpl* image : images) {
        const uint16_t type = IsJpeg(*image) ? GENDC_PART_JPEG : GENDC_PART_IMAGE;
        components.push_back({image, type, image->GetDataOffset(), image->GetImageSize()});
    }
    // Searches from the back for the last image marked as having chunk data. If none is found in
    // its buffer, earlier images aren't tried. The chunk data goes to the end of the list, where
    // MakeHeaders expects it.
    const auto source = std::find_if(images.rbegin(), images.rend(), [](const auto* image) { return image->info.hasChunkData; });
    if (source != images.rend())
        if (const std::optional<Component> chunkData = FindChunkData(**source))
            components.push_back(*chunkData);
    return components;
}

void WriteComponentHeaders(HeaderWriter& headers, const Component& component, uint64_t dataOffset)
{
    const ImageGeometry& geometry = component.image->geometry;
    const ImageInfo& info = component.image->info;

    GenDCComponentHeader header = {};
    header.HeaderType = 0x2000;
    // Counts the header and its one offset, 48 + 8 = 56 bytes, but not the part header behind
    // them.
    header.HeaderSize = sizeof(header) + sizeof(uint64_t);
    header.RegionOffsetX = component.IsChunkData() ? 0 : uint32_t(geometry.xOffset);
    header.RegionOffsetY = component.IsChunkData() ? 0 : uint32_t(geometry.yOffset);
    header.TypeId = component.IsChunkData() ? 0x8001 : 1;
    header.Format = GetFormatCode(*component.image);
    header.PartCount = 1;
    headers.Write(header);
    // The offset itself takes the next 8 bytes, and the part starts behind it. In a container with
    // one component, the component's header ends at 64 + 48 = 112, so the part is at 120.
    headers.Write(uint64_t(headers.bytes.size() + sizeof(uint64_t))); // offset of the part

    GenDCPartHeader part = {};
    part.HeaderType = component.partType;
    part.HeaderSize = sizeof(part) + (component.IsChunkData() ? sizeof(GenDCChunkInfo) : sizeof(GenDCImageInfo));
    part.Format = header.Format;
    part.FlowOffset = dataOffset;
    part.DataSize = component.size;
    part.DataOffset = dataOffset;
    headers.Write(part);
    if (component.IsChunkData())
        headers.Write(GenDCChunkInfo{{}, info.chunkLayoutID});
    else
        headers.Write(GenDCImageInfo{uint32_t(geometry.width), uint32_t(geometry.height), uint16_t(info.xPadding),
                                     uint16_t(info.yPadding), 0});
}

HeaderWriter MakeHeaders(const std::vector<Component>& components)
{
    const uint64_t count = components.size();
    // Only the last component can be chunk data, so its longer headers don't move those of any
    // other.
    const bool hasChunkData = count > 0 && components.back().IsChunkData();

    GenDCContainerHeader container = {{'G', 'N', 'D', 'C'}, 1, 1, 0, 0, 0x1000, 1, 0, 0, 0, 0, 0, 0, uint32_t(count)};
    container.HeaderSize = uint32_t(sizeof(container) + sizeof(uint64_t) * count);
    for (const Component& component : components)
        container.DataSize += component.size;
    // For two images and chunk data: a container header of 56 + 3 * 8 = 80 bytes, then 3 * 112 +
    // 8, which makes 424. This must equal the number of bytes written below, because the data
    // starts there.
    container.DescriptorSize =
        uint32_t(container.HeaderSize + imageHeadersSize * count + (hasChunkData ? chunkHeadersSize - imageHeadersSize : 0));
    container.DataOffset = container.DescriptorSize;

    HeaderWriter headers;
    headers.Write(container);
    // In the same example the components' headers start at 80, 192 and 304.
    for (uint64_t i = 0; i < count; ++i)
        headers.Write(uint64_t(container.HeaderSize + imageHeadersSize * i));
    uint64_t dataOffset = container.DataOffset;
    for (const Component& component : components) {
        WriteComponentHeaders(headers, component, dataOffset);
        // The data lies without gaps, so SaveGenDCFile has to write it in exactly this order.
        dataOffset += component.size;
    }
    return headers;
}

} // namespace

void SaveGenDCFile(const Site& site, const char* path, std::span<const ImageImpl* const> images)
{
    const std::vector<Component> components = ListComponents(images);
    for (const Component& component : components) { // what can't be saved leaves an earlier file of that name alone
        const auto lock = component.image->Lock();
        if (component.GetBytes().empty() && !component.IsChunkData()) // a pixel format of unknown size
            Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED,
                  "Error preparing source image with pixel format " +
                      ErrorMessages::PixelFormatName(component.image->geometry.pixelFormat) + " for saving to GenDC");
    }
    const HeaderWriter headers = MakeHeaders(components);
    // Reads the new headers back with the loader's parser, so that an image with too few bytes for
    // its size is refused before the file is opened.
    for (const GenDCComponentDescriptor& component : ParseGenDCDescriptor(headers.bytes).components)
        if (component.IsImage())
            RequireWholeImage(site, component);
    OutputFile file(path);
    bool isGood = file.Write(headers.bytes.data(), headers.bytes.size());
    for (const Component& component : components) {
        // Locked anew for each component, since the bytes are only valid under the lock. They are
        // fetched again for the same reason.
        const auto lock = component.image->Lock();
        const std::span<const uint8_t> bytes = component.GetBytes();
        isGood = isGood && file.Write(bytes.data(), bytes.size());
    }
    // Closing counts as well, as a write error may show only then.
    if (!isGood || !file.Close())
        Raise(site, VEXMORA_ERR_ERROR, ErrorMessages::FileWriteFailed(path ? path : ""));
}

void ImageImpl::SaveGenDC(const char* path) const
{
    // SaveGenDCFile locks this image again while this lock is held, so the lock must let one
    // thread take it twice.
    const auto lock = Lock();
    const bool isGenDC = info.imagePayloadType == VEXMORA_IMAGE_PAYLOAD_TYPE_GENDC;
    if (!isGenDC && info.imagePayloadType != VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE)
        Raise(here.At("SaveGenDC"), VEXMORA_ERR_ERROR, ErrorMessages::FileWriteFailed(path ? path : ""));
    // The payload type alone doesn't decide: LoadGenDC marks its images as GenDC too, but puts
    // only the data of one part into the buffer, without headers.
    if (!isGenDC || genDC.container.components.empty()) {
        const ImageImpl* const image = this;
        SaveGenDCFile(here.At("SaveGenDCFromImagePayload"), path, {&image, 1});
        return;
    }

    // The buffer still holds the container that the camera sent.
    const Site site = here.At("SaveGenDCFromGenDCPayload");
    const std::span<const uint8_t> container = BufferBytes(0, GetBufferSize());
    // Called for its exceptions alone. A container without an image passes, as it does when
    // loading.
    FindFirstImage(site, container); // refuses what couldn't be loaded
    OutputFile file(path);
    if (!file.Write(container.data(), container.size()) || !file.Close())
        Raise(site, VEXMORA_ERR_ERROR, ErrorMessages::FileWriteFailed(path ? path : ""));
}

/// Reads a file. When that fails, says so on the standard error stream and gives false.
static bool ReadWholeFile(const char* path, std::vector<uint8_t>& bytes)
{
    std::ifstream file(path, std::ios_base::binary);
    std::error_code error;
    // With an error code, file_size reports a missing file through it and doesn't throw.
    const uint64_t size = std::filesystem::file_size(path, error);
    if (error || !file) {
        std::cerr << "Error opening file: " << path << std::endl;
        return false;
    }
    bytes.resize(size);
    // An empty file counts as read here; the parser then refuses it, since it has no container
    // header.
    if (!file.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(size))) {
        std::cerr << "Error reading file: " << path << std::endl;
        return false;
    }
    return true;
}

// Fails in two ways: a file that can't be read gives an empty pointer, while damaged or incomplete
// contents raise an exception. A sound container without an image gives a new image that nothing
// was filled into.
ImagePtr ImageImpl::LoadGenDC(const char* path)
{
    const Site site = here.At("LoadGenDC");
    std::vector<uint8_t> bytes;
    if (!ReadWholeFile(path, bytes))
        return ImagePtr();

    const auto [component, data] = FindFirstImage(site, bytes);
    auto image = ImageInternal::Make();
    if (component) {
        ImageImpl& impl = ImageInternal::GetImpl(*image);
        impl.info.tlPayloadType = TL_PAYLOAD_TYPE_GENDC;
        impl.info.timeStamp = component->Timestamp;
        impl.SetGenDCGeometry(*component);
        impl.DeriveDescription();
        // Copied because data points into bytes, which are freed on return.
        std::ranges::copy(data, impl.AllocateBuffer(data.size()).begin());
        impl.info.validPayloadSize = impl.info.dataSize = data.size();
    }
    return ImagePtrInternal(image);
}

} // namespace Vexmora
