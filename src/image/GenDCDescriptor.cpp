#include <image/GenDCDescriptor.h>

#include <core/Failure.h>

#include <algorithm>
#include <cstring>
#include <functional>

namespace Vexmora {

static const Place here{"GenDCDescriptor.cpp", "Vexmora::"};

namespace {

/// Reads headers of a container that somebody else has written.
class HeaderReader
{
public:
    explicit HeaderReader(std::span<const uint8_t> container)
        : m_container(container)
    {}

    /// Every header is read once, so together they can't be larger than the container. Without this test, headers that are
    /// shared by thousands of others would ask for thousands of times their memory.
    template <class Header>
    void Read(uint64_t offset, Header& header)
    {
        const uint64_t size = m_container.size();
        m_headerSize += sizeof(header);
        if (m_headerSize > size || offset > size - sizeof(header))
            Raise(here.At("ParseGenDCDescriptor"), VEXMORA_ERR_INVALID_BUFFER, "The headers of the GenDC container are damaged.");
        std::memcpy(&header, m_container.data() + offset, sizeof(header));
    }

private:
    std::span<const uint8_t> m_container;
    uint64_t m_headerSize = 0;
};

GenDCPartDescriptor ReadPart(HeaderReader& reader, uint64_t offset)
{
    GenDCPartDescriptor part = {};
    const uint64_t infoOffset = offset + sizeof(GenDCPartHeader);
    reader.Read(offset, static_cast<GenDCPartHeader&>(part));
    if (part.HeaderType == GENDC_PART_IMAGE || part.HeaderType == GENDC_PART_JPEG)
        reader.Read(infoOffset, static_cast<GenDCImageInfo&>(part));
    if (part.HeaderType == GENDC_PART_CHUNK) {
        GenDCChunkInfo info = {};
        reader.Read(infoOffset, info);
        part.ChunkLayoutId = info.ChunkLayoutId;
    }
    return part;
}

GenDCComponentDescriptor ReadComponent(HeaderReader& reader, uint64_t offset)
{
    GenDCComponentDescriptor component = {};
    reader.Read(offset, static_cast<GenDCComponentHeader&>(component));
    for (unsigned i = 0; i < component.PartCount; ++i) {
        uint64_t partOffset = 0;
        reader.Read(offset + sizeof(GenDCComponentHeader) + i * sizeof(partOffset), partOffset);
        component.parts.push_back(ReadPart(reader, partOffset));
    }
    return component;
}

} // namespace

bool GenDCComponentDescriptor::IsImage() const
{
    return !parts.empty() && (parts[0].HeaderType == GENDC_PART_IMAGE || parts[0].HeaderType == GENDC_PART_JPEG);
}

bool GenDCComponentDescriptor::IsChunkData() const { return !parts.empty() && parts[0].HeaderType == GENDC_PART_CHUNK; }

const GenDCComponentDescriptor* GenDCContainerDescriptor::FindImage(size_t n) const
{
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
{
    GenDCContainerDescriptor descriptor;
    HeaderReader reader(container);
    reader.Read(0, descriptor.header);
    for (uint64_t i = 0; i < descriptor.header.ComponentCount; ++i) {
        uint64_t offset = 0;
        reader.Read(sizeof(GenDCContainerHeader) + i * sizeof(offset), offset);
        descriptor.components.push_back(ReadComponent(reader, offset));
    }
    return descriptor;
}

} // namespace Vexmora
