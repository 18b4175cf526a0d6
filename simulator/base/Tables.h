#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace Simulator {

/// How a device talks to its host. It decides the byte order of a camera's registers and which features it has.
enum class Transport { GigEVision, Usb3Vision, CoaXPress };

constexpr std::string_view ShortName(Transport transport)
{
    return transport == Transport::GigEVision ? "GEV" : transport == Transport::Usb3Vision ? "U3V" : "CXP";
}

/// Value of the entry that stands for a transport wherever a feature tells it ("DeviceType", "StreamType", ...).
constexpr int64_t TransportEntry(Transport transport)
{
    return transport == Transport::GigEVision ? 0 : transport == Transport::Usb3Vision ? 4 : 3;
}

struct FeatureRow
{
    std::string_view owner; ///< "Camera", "TransportLayerSystem", "TransportLayerInterface", ...
    std::string_view name;
    std::string_view interface_; ///< "IInteger", "IFloat", ...
    std::string_view enumeration;
    std::string_view family; ///< group of a camera feature, in words
    std::string_view comment;
};

struct EntryRow
{
    std::string_view enumeration, name;
    int64_t value;
};

struct PixelFormat
{
    std::string_view name;
    uint64_t code = 0; ///< as the buffers of this transport carry it; 0: the format has no code and can't be sent
    uint64_t codeNamespace = 0;
    uint64_t sharedCode = 0;   ///< of a format without a code: that of the same format under another name
    int64_t registerValue = 0; ///< its entry in "PixelFormat": the code, if there is one

    int BitsPerPixel() const { return int(code >> 16 & 0xFF); }
};

const std::vector<FeatureRow>& FeatureTable();
/// The entries of an enumeration, in their order.
std::span<const EntryRow> EntriesOf(std::string_view enumeration);
const std::vector<PixelFormat>& PixelFormats(Transport transport);

/// The format whose entry has this value; null when there is none.
const PixelFormat* FindPixelFormat(Transport transport, int64_t registerValue);

} // namespace Simulator
