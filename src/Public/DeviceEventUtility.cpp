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

/// Payloads have their least significant byte first.
template <class Number>
Number Parse(const uint8_t* bytes)
{
    Number number = 0;
    for (size_t i = sizeof number; i-- > 0;)
        number = static_cast<Number>(number << 8 | bytes[i]);
    return number;
}

} // namespace

void DeviceEventUtility::ParseDeviceEventExposureEnd(const uint8_t* data, size_t size, DeviceEventExposureEndData& out)
{
    RequirePayload(here.At("ParseDeviceEventExposureEnd"), "EventExposureEnd", data, size == 8);
    out.frameId = Parse<uint64_t>(data);
}

void DeviceEventUtility::ParseDeviceEventInference(const uint8_t* data, size_t size, DeviceEventInferenceData& out)
{
    RequirePayload(here.At("ParseDeviceEventInference"), "EventInference", data, size == 16);
    out.result = Parse<uint32_t>(data);
    out.confidence = static_cast<float>(Parse<uint32_t>(data + 4)) / 65535.0f;
    out.frameId = Parse<uint64_t>(data + 8);
}

} // namespace Vexmora
