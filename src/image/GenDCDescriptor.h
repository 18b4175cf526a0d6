#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace Vexmora {

// The headers of a GenDC container as they lie in memory: little-endian, without gaps.
#pragma pack(push, 1)

struct GenDCContainerHeader
{
    char Signature[4];
    uint8_t VersionMajor;
    uint8_t VersionMinor;
    uint8_t VersionSubMinor;
    uint8_t Reserved;
    uint16_t HeaderType;
    uint16_t Flags;
    uint32_t HeaderSize;
    uint64_t Id;
    uint64_t VariableFields;
    uint64_t DataSize;
    uint64_t DataOffset;
    uint32_t DescriptorSize;
    uint32_t ComponentCount;
};
static_assert(sizeof(GenDCContainerHeader) == 56);

struct GenDCComponentHeader
{
    uint16_t HeaderType;
    uint16_t Flags;
    uint32_t HeaderSize;
    uint16_t Reserved;
    uint16_t GroupId;
    uint16_t SourceId;
    uint16_t RegionId;
    uint32_t RegionOffsetX;
    uint32_t RegionOffsetY;
    uint64_t Timestamp;
    uint64_t TypeId;
    uint32_t Format;
    uint16_t Reserved2;
    uint16_t PartCount;
};
static_assert(sizeof(GenDCComponentHeader) == 48);

struct GenDCPartHeader
{
    uint16_t HeaderType;
    uint16_t Flags;
    uint32_t HeaderSize;
    uint32_t Format;
    uint16_t Reserved;
    uint16_t FlowId;
    uint64_t FlowOffset;
    uint64_t DataSize;
    uint64_t DataOffset;
};
static_assert(sizeof(GenDCPartHeader) == 40);

/// Follows the part header of an image.
struct GenDCImageInfo
{
    uint32_t SizeX;
    uint32_t SizeY;
    uint16_t PaddingX;
    uint16_t PaddingY;
    uint32_t InfoReserved;
};
static_assert(sizeof(GenDCImageInfo) == 16);

/// Follows the part header of chunk data.
struct GenDCChunkInfo
{
    uint64_t Reserved[2];
    uint64_t ChunkLayoutId;
};
static_assert(sizeof(GenDCChunkInfo) == 24);

#pragma pack(pop)

/// What a part holds.
enum GenDCPartType : uint16_t {
    GENDC_PART_CHUNK = 0x4000,
    GENDC_PART_IMAGE = 0x4200,
    GENDC_PART_JPEG = 0x4201,
    GENDC_PART_JPEG2000 = 0x4202
};

struct GenDCPartDescriptor : GenDCPartHeader, GenDCImageInfo
{
    uint64_t ChunkLayoutId = 0; ///< of chunk data; the image fields are 0 then
};

struct GenDCComponentDescriptor : GenDCComponentHeader
{
    std::vector<GenDCPartDescriptor> parts;

    /// Whether the first part is an image that this library can hand out.
    bool IsImage() const;
    bool IsChunkData() const;
    /// Whether the pixel format's code stands for lossless compression, for which containers have no part type.
    bool IsLossless() const;
    /// Whether the first part has bytes for all pixels of its image. A compressed one always has.
    bool HoldsItsImage() const;
};

/// The headers of a container: what it holds and where.
struct GenDCContainerDescriptor
{
    GenDCContainerHeader header = {};
    std::vector<GenDCComponentDescriptor> components;

    /// The n-th component that is an image, or null.
    const GenDCComponentDescriptor* FindImage(size_t n) const;
    const GenDCComponentDescriptor* FindChunkData() const;
    uint32_t GetImageCount() const;
};

/// Reads the headers of the container that starts the given bytes.
/// @throws Exception VEXMORA_ERR_INVALID_BUFFER: a header lies outside the bytes
GenDCContainerDescriptor ParseGenDCDescriptor(std::span<const uint8_t> container);

} // namespace Vexmora
