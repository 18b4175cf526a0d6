#include <camera/StreamSetup.h>

#include <GenApi/Features.h>
#include <core/Failure.h>
#include <core/LoggerWrapper.h>
#include <core/Text.h>

namespace Vexmora {

using namespace GenApi;

static const Place here{"StreamSetup.cpp", "Vexmora::CameraBaseImpl::"};

// Stereo cameras

namespace {

struct StereoImage
{
    const char* source;    // entry of "SourceSelector"
    const char* component; // entry of "ComponentSelector"
    ImagePayloadType type;
    const char* name;
};

constexpr StereoImage stereoImages[] = {
    {"Sensor1", "Raw", VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR1, "raw sensor1"},
    {"Sensor2", "Raw", VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR2, "raw sensor2"},
    {"Sensor1", "Rectified", VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1, "rectified sensor1"},
    {"Sensor2", "Rectified", VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR2, "rectified sensor2"},
    {"Sensor1", "Disparity", VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1, "disparity sensor1"},
};

/// A selector that is put back when everything is done.
class Selection
{
public:
    explicit Selection(const CEnumerationPtr& selector)
        : m_selector(selector)
        , m_value(selector->GetIntValue())
    {}
    ~Selection()
    {
        try {
            m_selector->SetIntValue(m_value);
        } catch (const Exception&) {
            // in the log already
        }
    }
    Selection(const Selection&) = delete;
    Selection& operator=(const Selection&) = delete;

    void Select(const char* entry) { m_selector->SetIntValue(CEnumEntryPtr(m_selector->GetEntryByName(entry))->GetValue()); }

private:
    const CEnumerationPtr m_selector;
    const int64_t m_value;
};

void AssignPayloadTypes(const INodeMap& nodeMap, const CameraDevice::Streams& streams)
{
    Selection component(Find<IEnumeration>(&nodeMap, "ComponentSelector"));
    Selection source(Find<IEnumeration>(&nodeMap, "SourceSelector")); // put back first: each source has its component
    for (const StereoImage& image : stereoImages) {
        source.Select(image.source);
        component.Select(image.component);
        if (!Find<IBoolean>(&nodeMap, "ComponentEnable")->GetValue())
            continue;
        const auto stream = Read<IEnumeration>(&nodeMap, "ComponentDestination");
        if (stream && *stream >= 0 && *stream < int64_t(streams.size())) {
            streams[size_t(*stream)]->SetActive(true);
            streams[size_t(*stream)]->SetPayloadType(image.type);
        } else {
            LogTrace(here.At("ConfigureStreamExpectedPayloadTypes"), Priority::Warning,
                     std::string("Could not read ComponentDestination for ") + image.name +
                         " stream. Stream image will default to image payload types.",
                     VEXMORA_ERR_GENICAM_GENERIC);
        }
    }
}

/// Walks through the camera's selectors.
void ConfigureStreamExpectedPayloadTypes(const INodeMap& nodeMap, const CameraDevice::Streams& streams,
                                         const std::string& serialNumber)
{
    const auto log = [&](Priority priority) {
        LogTrace(
            here.At("ConfigureStreamExpectedPayloadTypes"), priority,
            "Could not access stereo related selectors to assign the appropriate stream image payload type. Stream images will "
            "default to image payload types.",
            VEXMORA_ERR_GENICAM_GENERIC, serialNumber);
    };
    const bool isStereo = IsReadable(Find<IEnumeration>(&nodeMap, "SourceSelector")) &&
                          IsReadable(Find<IEnumeration>(&nodeMap, "ComponentSelector")) &&
                          IsReadable(Find<IBoolean>(&nodeMap, "ComponentEnable"));
    if (!isStereo)
        return log(Priority::Error);
    try {
        AssignPayloadTypes(nodeMap, streams);
    } catch (const Exception&) {
        log(Priority::Warning);
    }
}

} // namespace

uint32_t SettleActiveStreams(const INodeMap& nodeMap, const CameraDevice::Streams& streams, const std::string& serialNumber)
{
    constexpr int64_t defaultCount = 4;
    const auto activeCount = Read<IInteger>(&nodeMap, "ComponentActiveCount");
    for (const auto& stream : streams)
        stream->SetActive(!activeCount || stream->GetStreamIndex() < *activeCount);
    if (activeCount)
        ConfigureStreamExpectedPayloadTypes(nodeMap, streams, serialNumber);
    return uint32_t(activeCount.value_or(defaultCount));
}

// Buffers

void ValidateConditionsForMultiStream(const INodeMap& nodeMap, const CameraDevice::Streams& streams, uint32_t setSize,
                                      const std::string& serialNumber)
{
    const auto require = [&](bool condition, const std::string& failure, int line = __builtin_LINE()) {
        if (!condition)
            Raise(here.At("ValidateConditionsForMultiStream", line), VEXMORA_ERR_INVALID_PARAMETER, failure, serialNumber);
    };
    const auto readEntry = [&](const INodeMap* from, const char* name, const char* failure, const char* entryFailure) {
        const CEnumerationPtr feature = Find<IEnumeration>(from, name);
        require(IsReadable(feature), failure);
        const CEnumEntryPtr entry(feature->GetCurrentEntry());
        require(IsReadable(entry), entryFailure);
        return entry->GetSymbolic();
    };
    const INodeMap* const first = streams.front()->FindNodeMap();
    if (readEntry(&nodeMap, "PixelFormat", "Unable to read pixel format mode.", "Unable to read pixel format entry.") ==
        "JPEG12") {
        readEntry(first, "StreamMode", "Unable to read StreamMode.", "Unable to read StreamMode entry.");
        require(streams.size() >= setSize, "Incorrect number of streams. Expected number of streams: " + NumberText(setSize) +
                                               ". Actual number of streams: " + NumberText(streams.size()));
    }

    // Streams that lack one of these features work with what the others have, or with the defaults.
    const auto expectedMode = Read<IEnumeration>(first, "StreamBufferHandlingMode");
    const auto expectedCount = Read<IInteger>(first, "StreamBufferCountResult");
    for (const auto& stream : streams) {
        const INodeMap* const features = stream->FindNodeMap();
        const auto mode = Read<IEnumeration>(features, "StreamBufferHandlingMode");
        if (mode && expectedMode && mode != expectedMode) {
            const std::string index = NumberText(stream->GetStreamIndex()), expected = NumberText(*expectedMode);
            LoggerWrapper::LoggingWarning("Buffer handling mode mismatch. StreamIndex:0 BufferHandling Mode:" + expected +
                                          ". StreamIndex:" + index + " BufferHandling Mode: " + NumberText(*mode));
            LoggerWrapper::LoggingWarning("Setting StreamIndex:" + index + " BufferHandlingMode to " + expected);
            Write<IEnumeration>(features, "StreamBufferHandlingMode", *expectedMode);
        }
        const auto count = Read<IInteger>(features, "StreamBufferCountResult");
        require(
            !count || !expectedCount || count == expectedCount,
            "Incorrect number of stream buffers. Expected number of stream buffers: " + NumberText(expectedCount.value_or(0)) +
                ". Actual number of stream buffers for one of the streams is: " + NumberText(count.value_or(0)));
    }
}

} // namespace Vexmora
