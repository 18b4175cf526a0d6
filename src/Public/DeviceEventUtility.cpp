/*
 * Turns the raw bytes of two device events into typed fields, refusing a payload whose pointer is
 * null or whose size is not exact before a read takes place.
 */
#include <core/ByteReader.h>
#include <core/Failure.h>
#include <vexmora/EventHandlers.h>

#include <string>

namespace Vexmora {

static const Place here{"Public\\DeviceEventUtility.cpp", "Vexmora::DeviceEventUtility::"};

namespace {

void RequirePayload(const Site& site, const char* event, const uint8_t* data, bool hasItsSize)
{
    if (!data || !hasItsSize)
        Raise(site, VEXMORA_ERR_INVALID_VALUE, std::string(event) + " payload data cannot be parsed.", {}, Priority::Fatal);
}

} // namespace

void DeviceEventUtility::ParseDeviceEventExposureEnd(const uint8_t* data, size_t size, DeviceEventExposureEndData& out)
{
    RequirePayload(here.At("ParseDeviceEventExposureEnd"), "EventExposureEnd", data, size == 8);
    out.frameId = ByteReader(std::span(data, size)).Read<uint64_t>();
}

void DeviceEventUtility::ParseDeviceEventInference(const uint8_t* data, size_t size, DeviceEventInferenceData& out)
{
    // Four bytes of result, four of confidence and eight of frame id make the 16; the reads below
    // must keep that order.
    RequirePayload(here.At("ParseDeviceEventInference"), "EventInference", data, size == 16);
    ByteReader payload(std::span(data, size));
    out.result = payload.Read<uint32_t>();
    // Scales so that 65535 becomes 1.0; a raw 13107 gives 0.2.
    out.confidence = float(payload.Read<uint32_t>()) / 65535.0f;
    out.frameId = payload.Read<uint64_t>();
}

} // namespace Vexmora
