/*
 * Turns the bytes of a GenDC container into nested descriptors and answers questions about them.
 * ParseGenDCDescriptor hands the bytes to a HeaderParser, which follows the offsets from the
 * container header to the components and from there to their parts. Only headers are read: whether
 * a part's data lies inside the bytes is for the caller to test. The descriptors' methods judge a
 * component by its first part.
 */
#include <image/GenDCDescriptor.h>

#include <core/ByteReader.h>
#include <core/Failure.h>
#include <core/PixelFormats.h>

#include <algorithm>
#include <functional>

namespace Vexmora {

static const Place here{"GenDCDescriptor.cpp", "Vexmora::"};

namespace {

/// Reads the headers of a container, which find each other by offsets from its start.
class HeaderParser
{
public:
    explicit HeaderParser(std::span<const uint8_t> container)
        : m_container(container)
        , m_allowance(container)
    {}

    GenDCContainerDescriptor ReadContainer()
    {
        // A copy that moves on through the header and the offsets behind it, while m_container
        // stays at the start, from which At counts.
        ByteReader bytes = m_container;
        GenDCContainerDescriptor container = {Read<GenDCContainerHeader>(bytes), {}};
        // The count comes from the bytes, but a huge one can't keep the loop going: each round
        // takes 8 + 48 bytes or more from m_allowance, which runs out.
        for (uint32_t i = 0; i < container.header.ComponentCount; ++i)
            container.components.push_back(ReadComponent(m_container.At(Read<uint64_t>(bytes))));
        return container;
    }

private:
    GenDCComponentDescriptor ReadComponent(ByteReader bytes)
    {
        GenDCComponentDescriptor component = {Read<GenDCComponentHeader>(bytes), {}};
        for (unsigned i = 0; i < component.PartCount; ++i)
            component.parts.push_back(ReadPart(m_container.At(Read<uint64_t>(bytes))));
        return component;
    }

    GenDCPartDescriptor ReadPart(ByteReader bytes)
    {
        GenDCPartDescriptor part = {Read<GenDCPartHeader>(bytes), {}};
        // The image fields follow the part header directly, so the same cursor reads them. For
        // other types, JPEG 2000 included, they stay 0.
        if (part.HeaderType == GENDC_PART_IMAGE || part.HeaderType == GENDC_PART_JPEG)
            static_cast<GenDCImageInfo&>(part) = Read<GenDCImageInfo>(bytes);
        if (part.HeaderType == GENDC_PART_CHUNK)
            part.ChunkLayoutId = Read<GenDCChunkInfo>(bytes).ChunkLayoutId;
        return part;
    }

    template <class Header>
    Header Read(ByteReader& bytes)
    {
        // Counts the offsets too: a container with one image takes 56 + 8 + 48 + 8 + 40 + 16 = 176
        // bytes.
        m_allowance.Skip(sizeof(Header));
        return bytes.Read<Header>();
    }

    const ByteReader m_container;
    /// Moves on with every header that is read: together they can't be larger than the container. Without this limit, a header
    /// that thousands of others point to would ask for thousands of times its memory.
    ByteReader m_allowance;
};

} // namespace

bool GenDCComponentDescriptor::IsImage() const
{
    return !parts.empty() && (parts[0].HeaderType == GENDC_PART_IMAGE || parts[0].HeaderType == GENDC_PART_JPEG);
}

bool GenDCComponentDescriptor::IsChunkData() const { return !parts.empty() && parts[0].HeaderType == GENDC_PART_CHUNK; }

bool GenDCComponentDescriptor::IsLossless() const
{
    const PixelFormatEnums format = PixelFormatTranslator::GevPixelFormatToEnum(Format); // the standard has no name for them
    return format == PixelFormat_LLCMono8 || format == PixelFormat_LLCBayerRG8;
}

bool GenDCComponentDescriptor::HoldsItsImage() const
{
    // Throws std::out_of_range for a component without parts, so callers ask IsImage first.
    const GenDCPartDescriptor& part = parts.at(0);
    const PixelFormatEnums format = PixelFormatTranslator::PfncPixelFormatToEnum(Format);
    if (part.HeaderType == GENDC_PART_JPEG || format == PixelFormat_JPEGMono8 || format == PixelFormat_JPEGColor8 || IsLossless())
        return true;
    const uint64_t stride = part.SizeX * PixelFormatTranslator::GetBitsPerPixel(uint64_t(Format)) / 8;
    // Dividing avoids a product that might overflow. For 640 x 480 pixels of 8 bits, 307200 bytes
    // give 640 per line and pass; 307199 give 639 and fail.
    return part.SizeY == 0 || stride <= part.DataSize / part.SizeY;
}

const GenDCComponentDescriptor* GenDCContainerDescriptor::FindImage(size_t n) const
{
    // The order of the tests matters: n counts down at images only. The result points into
    // components and is valid as long as they are.
    for (const GenDCComponentDescriptor& component : components)
        if (component.IsImage() && n-- == 0)
            return &component;
    return nullptr;
}

const GenDCComponentDescriptor* GenDCContainerDescriptor::FindChunkData() const
{
    const auto found = std::find_if(components.begin(), components.end(), std::mem_fn(&GenDCComponentDescriptor::IsChunkData));
    return found == components.end() ? nullptr : &*found;
}

uint32_t GenDCContainerDescriptor::GetImageCount() const
{
    return uint32_t(std::count_if(components.begin(), components.end(), std::mem_fn(&GenDCComponentDescriptor::IsImage)));
}

GenDCContainerDescriptor ParseGenDCDescriptor(std::span<const uint8_t> container)
try {
    return HeaderParser(container).ReadContainer();
} catch (const ByteReader::Overrun&) {
    Raise(here.At("ParseGenDCDescriptor"), VEXMORA_ERR_INVALID_BUFFER, "The headers of the GenDC container are damaged.");
}

} // namespace Vexmora
