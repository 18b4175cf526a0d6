#include <image/ImageArchive.h>

#include <core/Failure.h>
#include <core/ImageSizes.h>
#include <core/PixelFormats.h>
#include <image/ChunkDataImpl.h>
#include <image/FileExtension.h>
#include <image/ImagePtrInternal.h>

#include <cctype>
#include <iostream>

namespace Vexmora {

using boost::archive::archive_exception;

static const Place here{"ImageImpl.cpp", "Vexmora::ImageImpl::"};

/// What follows the pixels in an image's record. Some fields stand there twice: the second one counts.
struct ImageTail
{
    ChunkDataImpl chunkData;
    uint64_t streamIndex = 0;
    uint64_t streamIndexAgain = 0;
    int64_t imagePayloadType = ImagePayloadType_None;
    uint64_t dataOffset = 0;
    uint64_t chunkOffset = 0;
    uint64_t chunkSize = 0;
    std::string serialNumber;
    std::string serialNumberAgain;
    uint32_t partType = 0;
    uint64_t partTypeAgain = 0;

    /// Without the start of the chunk data and its serial data.
    template <class Archive>
    void SerializeRest(Archive& archive, unsigned version)
    {
        if (version > 2) {
            chunkData.SerializeMiddle(archive, version);
            chunkData.SerializeEnd(archive, version);
        }
        if (version > 4)
            SerializeFields(archive, streamIndex, imagePayloadType);
        streamIndexAgain = streamIndex;
        if (version > 6)
            SerializeFields(archive, streamIndexAgain, dataOffset, chunkOffset, chunkSize);
        if (version > 7)
            SerializeFields(archive, serialNumber, serialNumberAgain);
        if (version > 8)
            SerializeFields(archive, partType, partTypeAgain);
    }

    bool IsConsistent() const
    {
        return streamIndex == streamIndexAgain && serialNumber == serialNumberAgain && partType == partTypeAgain;
    }
};

namespace {

/// Enumerations are stored as numbers of 64 bits.
template <class Archive, class Enum>
void SerializeEnum(Archive& archive, Enum& value)
{
    int64_t number = int64_t(value);
    SerializeFields(archive, number);
    if constexpr (Archive::is_loading::value)
        value = Enum(number);
}

/// An optional limit of the data's range is stored as a number; 0 stands for "not set".
template <class Archive>
void SerializeOverride(Archive& archive, std::optional<float>& value)
{
    float number = value.value_or(0.0F);
    SerializeFields(archive, number);
    if constexpr (Archive::is_loading::value)
        value = number == 0.0F ? std::nullopt : std::optional(number);
}

/// What stands in front of the pixels.
template <class Archive>
void SerializeHead(Archive& archive, uint64_t& bufferSize, ImageGeometry& geometry, ImageInfo& info)
{
    SerializeFields(archive, bufferSize, geometry.width, geometry.height, geometry.stride, geometry.imageSize, geometry.xOffset,
                    geometry.yOffset, info.xPadding, info.yPadding, info.frameID, geometry.tlPixelFormat);
    SerializeEnum(archive, geometry.tlPixelFormatNamespace);
    SerializeFields(archive, info.payloadType);
    SerializeEnum(archive, info.tlPayloadType);
    SerializeFields(archive, info.losslessCompressed, info.jpegCompressed, info.incomplete);
    for (bool& error : info.bufferErrors)
        SerializeFields(archive, error);
    SerializeFields(archive, info.hasChunkData, info.validPayloadSize, info.dataSize, info.imageChunkLength, info.chunkLayoutID,
                    info.timeStamp, info.hasCRC, info.crc);
    SerializeEnum(archive, info.status);
    SerializeEnum(archive, geometry.pixelFormat);
    SerializeFields(archive, geometry.pixelFormatName);
    SerializeEnum(archive, info.requestedColorProcessing);
    SerializeEnum(archive, info.appliedColorProcessing);
    SerializeOverride(archive, info.dataAbsoluteMax);
    SerializeOverride(archive, info.dataAbsoluteMin);
}

/// Whether an image's record begins here. Serial data that repeats itself can be read as the fields of one, but then neither the
/// name of the pixel format nor the size makes sense.
bool IsImageNext(portable_binary_iarchive& trial)
{
    uint64_t bufferSize = 0;
    ImageGeometry geometry;
    ImageInfo info;
    SerializeHead(trial, bufferSize, geometry, info);
    const bool isNamed = geometry.pixelFormat == PixelFormat_None || std::isalpha(uint8_t(geometry.pixelFormatName[0]));
    const bool hasSize = geometry.imageSize > 1 && geometry.imageSize == geometry.stride * geometry.height;
    return !trial.HasFailed() && (isNamed || hasSize);
}

/// A way to read the end of an image's record, all fields of which could be read.
struct FoundTail
{
    ImageTail tail;
    size_t size = 0;
    bool isSure = false; ///< the archive ends right behind it, or goes on with the image that is due

    /// The higher, the more likely this is what was written.
    int GetRank() const { return 2 * isSure + tail.IsConsistent(); }
    static constexpr int bestRank = 3;
};

/// Whether the chunk record, read on behind so many bytes of serial data, says that it has that many.
bool ConfirmsLength(portable_binary_iarchive& trial, size_t length, unsigned version)
{
    ChunkDataImpl chunkData;
    trial.Restart(length);
    chunkData.SerializeMiddle(trial, version);
    return !trial.HasFailed() && std::max<int64_t>(chunkData.SerialDataLength, 0) == int64_t(length);
}

/// The serial data of a chunk record stands in front of its length, so each length is tried. Nearly always there is none: that
/// reading comes first and is taken whenever it is whole, unless one with serial data fits better.
///
/// Nothing is found in a file that ends within a record with serial data, although zeros in that data may read as a whole record.
std::optional<FoundTail> FindTail(portable_binary_iarchive& archive, std::vector<char>& ahead, const ImageTail& start,
                                  unsigned version)
{
    const int maxCandidates = 16; // chance brings a few; a file made to bring thousands would take minutes
    const bool hasSerialData = version > 3;
    const ImageArchiveContents& contents = archive.get_helper<ImageArchiveContents>();
    const bool isRest = ahead.size() == archive.GetRemainingSize();
    MemoryStreamBuf buffer(ahead.data(), ahead.size());
    portable_binary_iarchive trial(buffer, archive, portable_binary_iarchive::Trial());

    std::optional<FoundTail> best;
    bool seemsCut = false;
    int candidates = 0;
    for (size_t length = 0; length <= (hasSerialData ? ahead.size() : 0) && candidates < maxCandidates; ++length) {
        if (hasSerialData && !ConfirmsLength(trial, length, version))
            continue;
        ++candidates;
        FoundTail found = {start};
        trial.Restart(length);
        found.tail.SerializeRest(trial, version);
        seemsCut |= trial.HasRunOut() && isRest && contents.withPixels; // a client's block of memory may end anywhere
        if (trial.HasFailed() || (length > 0 && !found.tail.IsConsistent()))
            continue;
        if (!hasSerialData)
            found.tail.chunkData.SerialDataLength = 0;
        found.tail.chunkData.SerialData.assign(ahead.begin(), ahead.begin() + std::ptrdiff_t(length));
        found.size = ahead.size() - trial.GetRemainingSize();
        found.isSure = contents.isFollowed ? IsImageNext(trial) : isRest && found.size == ahead.size();
        if (!best || found.GetRank() > best->GetRank())
            best = std::move(found);
        if (best->GetRank() == FoundTail::bestRank)
            break;
    }
    return best && (best->isSure || !seemsCut) ? best : std::nullopt;
}

ImageTail LoadTail(portable_binary_iarchive& archive, unsigned version)
{
    ImageTail start;
    if (version > 2)
        start.chunkData.SerializeStart(archive);
    std::optional<FoundTail> found;
    for (const size_t window : {size_t(4) << 10, size_t(1) << 20}) { // cameras send some kilobytes of serial data at most
        std::vector<char> ahead = archive.Peek(window);
        found = FindTail(archive, ahead, start, version);
        if (ahead.size() < window || (found && found->isSure))
            break;
    }
    if (!found)
        start.SerializeRest(archive, version); // throws the archive's own exception, which says what is wrong
    archive.Require(found.has_value());
    archive.Skip(found->size);
    return std::move(found->tail);
}

/// An image that came in a GenDC container is stored with the whole container. Finds the image's part in it after loading.
void FindGenDCPart(ImageImpl& image)
{
    if (image.info.tlPayloadType != TL_PAYLOAD_TYPE_GENDC || image.GetDataOffset() == 0)
        return;
    try {
        image.genDC.container = ParseGenDCDescriptor(image.BufferBytes(0, image.GetBufferSize()));
    } catch (const Exception&) {
        return; // the pixels can be used all the same
    }
    const uint64_t rest = image.GetBufferSize() - image.GetDataOffset();
    for (const GenDCComponentDescriptor& component : image.genDC.container.components)
        if (component.IsImage() && component.parts[0].DataOffset == image.GetDataOffset())
            image.genDC.partSize = std::min(component.parts[0].DataSize, rest);
}

/// The bytes of data that an image's description promises. Clients read by the description and test nothing.
uint64_t GetPromisedSize(const ImageImpl& image)
{
    const ImageGeometry& geometry = image.geometry;
    return image.IsCompressed() ? image.GetImageSize()
                                : std::max(geometry.imageSize, MultiplySizes(geometry.stride, geometry.height));
}

/// What is missing of an image becomes 0: frames come shorter than their format asks, and aren't always marked as incomplete.
/// Where that takes more than the archive may add, the image ends with its last whole row.
void AddMissingPixels(ImageImpl& image, uint64_t& mostAdded)
{
    const uint64_t available = image.GetBufferSize() - image.GetDataOffset();
    const uint64_t missing = std::max(GetPromisedSize(image), available) - available;
    ImageGeometry& geometry = image.geometry;
    if (missing <= mostAdded) {
        image.GrowBuffer(image.GetBufferSize() + missing);
        mostAdded -= missing;
    } else if (geometry.stride > 0) {
        geometry.height = std::min(geometry.height, available / geometry.stride);
        geometry.imageSize = geometry.stride * geometry.height;
    }
}

/// Whether an image's memory holds what its description promises.
bool HoldsItsImage(const ImageImpl& image)
{
    const ImageGeometry& geometry = image.geometry;
    if (GetPromisedSize(image) > image.GetBufferSize() - image.GetDataOffset())
        return false;
    if (image.IsCompressed())
        return true;
    // One format has two codes with different sizes: its own code counts then.
    const bool isOwnCode = PixelFormatTranslator::PfncPixelFormatToEnum(geometry.tlPixelFormat) == geometry.pixelFormat;
    const uint64_t bitsByCode = PixelFormatTranslator::GetBitsPerPixel(geometry.tlPixelFormat);
    const uint64_t bitsByFormat = isOwnCode ? 0 : PixelFormatTranslator::GetBitsPerPixel(geometry.pixelFormat);
    return GetRowStride(geometry.width, std::max(bitsByCode, bitsByFormat)) <= geometry.stride;
}

} // namespace

template <class Archive>
void ImageImpl::serialize(Archive& archive, unsigned version)
{
    ImageArchiveContents& contents = archive.template get_helper<ImageArchiveContents>();
    const bool withPixels = contents.withPixels;
    uint64_t bufferSize = GetBufferSize();
    SerializeHead(archive, bufferSize, geometry, info);
    if constexpr (Archive::is_loading::value) {
        if (withPixels) {
            const std::span<uint8_t> pixels = AllocateBuffer(archive.CheckedSize(info.dataSize));
            archive.load_binary(pixels.data(), pixels.size());
        } else {
            UseBuffer({static_cast<uint8_t*>(nullptr), bufferSize}); // the caller knows where the pixels are
        }
        SetTail(LoadTail(archive, version));
        if (withPixels) {
            FindGenDCPart(*this);
            AddMissingPixels(*this, contents.mostAdded);
        }
        archive.Require(HoldsItsImage(*this));
    } else {
        if (withPixels) {
            const std::span<const uint8_t> pixels = BufferBytes(0, info.dataSize);
            archive.save_binary(pixels.data(), pixels.size());
        }
        ImageTail tail = GetTail();
        tail.chunkData.SerializeStart(archive);
        archive.save_binary(tail.chunkData.SerialData.data(), tail.chunkData.SerialData.size());
        tail.SerializeRest(archive, version);
    }
}

template void ImageImpl::serialize(portable_binary_oarchive&, unsigned);
template void ImageImpl::serialize(portable_binary_iarchive&, unsigned);

ImageTail ImageImpl::GetTail() const
{
    ImageTail tail;
    tail.chunkData = ChunkDataInternal::GetImpl(*chunkData);
    tail.streamIndex = info.streamIndex;
    tail.imagePayloadType = info.imagePayloadType;
    tail.dataOffset = m_dataOffset;
    tail.chunkOffset = genDC.chunkOffset;
    tail.chunkSize = genDC.chunkSize;
    tail.serialNumber = tail.serialNumberAgain = info.serialNumber;
    tail.partType = genDC.partType;
    tail.partTypeAgain = genDC.partType;
    return tail;
}

void ImageImpl::SetTail(ImageTail&& tail)
{
    EditChunkData() = std::move(tail.chunkData);
    info.streamIndex = tail.streamIndexAgain;
    info.imagePayloadType = ImagePayloadType(tail.imagePayloadType);
    SetDataOffset(tail.dataOffset);
    genDC.chunkOffset = tail.chunkOffset;
    genDC.chunkSize = tail.chunkSize;
    info.serialNumber = std::move(tail.serialNumberAgain);
    genDC.partType = uint16_t(tail.partTypeAgain);
    genDC.partSize = genDC.partType ? m_buffer.size() - m_dataOffset : 0; // compressed data: its length isn't stored
}

void RequireArchivable(const ImageImpl& image)
{
    const auto lock = image.Lock();
    image.BufferBytes(0, image.info.dataSize);
}

void ImageImpl::SaveSi(const char* path) const
{
    const Site site = here.At("SaveSi");
    const auto lock = Lock();
    try {
        RequireArchivable(*this);
        SaveArchive(path, *this);
    } catch (const archive_exception&) {
        Raise(site, VEXMORA_ERR_ERROR, "Failed to save image to file.");
    } catch (const Exception&) {
        Raise(site, VEXMORA_ERR_ERROR, "Failed to save image to file");
    }
}

ImagePtr ImageImpl::LoadSi(const char* path)
{
    const Site site = here.At("LoadSi");
    std::filebuf file;
    if (!file.open(path, std::ios_base::in | std::ios_base::binary)) {
        std::cerr << "Failed to open file: " << path << std::endl;
        Raise(site, VEXMORA_ERR_ERROR, "Failed to open image file.");
    }
    auto image = ImageInternal::Make();
    try {
        LoadArchive(file, ImageInternal::GetImpl(*image));
    } catch (const archive_exception&) {
        Raise(site, VEXMORA_ERR_ERROR, "Failed to load image from file.");
    }
    return ImagePtrInternal(image);
}

ImagePtr ImageImpl::Load(const char* path)
{
    const std::string extension = GetFileExtension(path);
    if (extension == "si")
        return LoadSi(path);
    if (extension == "gendc")
        return LoadGenDC(path);
    Raise(here.At("Load"), VEXMORA_ERR_INVALID_PARAMETER, "Failed to load image file due to unknown/unsupported extension.");
}

void ImageImpl::SaveData(void* data, uint64_t size) const
{
    const Site site = here.At("SaveData");
    const auto lock = Lock();
    try {
        MemoryStreamBuf buffer(data, size);
        portable_binary_oarchive archive(buffer, 0);
        archive.get_helper<ImageArchiveContents>().withPixels = false;
        SerializeObject(archive, const_cast<ImageImpl&>(*this)); // only read
    } catch (const archive_exception&) {
        Raise(site, VEXMORA_ERR_INVALID_BUFFER, "Failed to serialize image data to input buffer.");
    } catch (const Exception&) {
        Raise(site, VEXMORA_ERR_INVALID_BUFFER, "Failed to serialize image data to input buffer");
    }
}

ImagePtr ImageImpl::LoadData(void* data, uint64_t size)
{
    auto image = ImageInternal::Make();
    ImageImpl& impl = ImageInternal::GetImpl(*image);
    try {
        MemoryStreamBuf buffer(data, size);
        portable_binary_iarchive archive(buffer, 0);
        archive.get_helper<ImageArchiveContents>().withPixels = false;
        SerializeObject(archive, impl);
    } catch (const archive_exception& failure) {
        Raise(here.At("LoadData"), VEXMORA_ERR_INVALID_BUFFER, failure.what());
    }
    const uint64_t dataOffset = impl.GetDataOffset();
    impl.UseBuffer({static_cast<uint8_t*>(data) + size, impl.GetBufferSize()});
    impl.SetDataOffset(dataOffset);
    return ImagePtrInternal(image);
}

} // namespace Vexmora
