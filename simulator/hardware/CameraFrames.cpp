/*
 * Turns registers into frames in two stages. Expose takes a snapshot when a frame is due: image
 * settings, timestamp, pending change and chunk values. MakeFrame later writes the bytes from that
 * snapshot, so settings that change in between don't affect the frame. The image's length and
 * checksum are unknown until then, so the first stage notes just their places in the chunk and the
 * second fills them in. RefreshImages stands before the methods that need current image settings
 * and reads them again when the registers' version differs.
 */
#include <simulator/hardware/Camera.h>

#include <simulator/base/Numbers.h>
#include <simulator/features/Description.h>
#include <simulator/hardware/AutomaticFeatures.h>
#include <simulator/hardware/Counters.h>
#include <simulator/hardware/LookUpTable.h>
#include <simulator/hardware/StereoFeatures.h>
#include <simulator/picture/Compression.h>

#include <algorithm>
#include <cmath>
#include <zlib.h>

namespace Simulator {
namespace {

size_t ChunkSize(const FeatureSet& features)
{
    uint64_t end = 0;
    for (const Feature& feature : features.All()) {
        if (feature.place == Feature::Place::Chunk)
            end = std::max(end, feature.address + feature.length);
    }
    // The furthest end of a value counts, not the sum of lengths, so gaps are included. It's
    // rounded up to a multiple of 8: 37 becomes 44 / 8 * 8 = 40.
    return (end + 7) / 8 * 8;
}

} // namespace

size_t Frame::PayloadSize() const
{
    // Bytes from a command replace the image and the chunk alike, so nothing is added to them.
    if (change.bytes)
        return change.bytes->size();
    // Two trailers, one for the image and one for the values: 1000 bytes of image and a chunk of
    // 40 make 1056.
    return imageSize + (chunk.empty() ? 0 : chunk.size() + 2 * trailerSize);
}

ImageSettings Camera::ReadImage() const
{
    const Registers& registers = m_remote.registers;
    // Stands in for a format that the transport's table lacks. It's static because the settings
    // keep a pointer to it.
    static constexpr PixelFormat other{.name = "Unknown", .code = 0x01080000, .codeNamespace = 1};
    const auto integer = [&registers](const char* feature) { return int(registers.Integer(feature)); };
    const auto balance = [&registers](const char* colour) {
        return registers.FloatFor("BalanceRatio",
                                  {{"BalanceRatioSelector", EntryValue(registers, "BalanceRatioSelector", colour)}});
    };
    const auto blackLevel = [&registers](const char* stage) {
        return registers.FloatFor("BlackLevel", {{"BlackLevelSelector", EntryValue(registers, "BlackLevelSelector", stage)}});
    };
    // In other modes the factor is 1, as the brightness then stays the same. Summing 2 by 2 pixels
    // makes the image 4 times as bright.
    const auto added = [&registers](const std::string& direction) { // pixels whose light is added up
        const int64_t sum = EntryValue(registers, "Binning" + direction + "Mode", "Sum");
        return registers.Integer("Binning" + direction + "Mode") == sum ? registers.Float("Binning" + direction) : 1;
    };
    const PixelFormat* format = FindPixelFormat(m_model.transport, registers.Integer("PixelFormat"));
    // Brightness is 1 at the usual exposure without gain or summing: 2500 microseconds with 20 dB
    // give 2500 / 5000 * 10 = 5. The three black levels are percentages that add up: 4, 1 and 0
    // become 0.05.
    return {
        .format = format ? format : &other,
        .pattern = static_cast<TestPattern>(integer("TestPattern")),
        .width = integer("Width"),
        .height = integer("Height"),
        .offsetX = integer("OffsetX"),
        .offsetY = integer("OffsetY"),
        .stepX = int(SensorPixels("Horizontal")),
        .stepY = int(SensorPixels("Vertical")),
        .reverseX = integer("ReverseX") != 0,
        .reverseY = integer("ReverseY") != 0,
        .hasColour = integer("DeviceSensorChroma") == 1,
        .hasCrosstalk = integer("DeviceSensorChroma") == 1 && integer("SimulatorColorCrosstalk") != 0,
        .brightness = registers.Float("ExposureTime") / AutomaticFeatures::usualExposure *
                      std::pow(10, registers.Float("Gain") / 20) * added("Horizontal") * added("Vertical"),
        .blackLevel = (blackLevel("All") + blackLevel("Analog") + blackLevel("Digital")) / 100,
        .gamma = integer("GammaEnable") ? registers.Float("Gamma") : 1,
        .red = balance("Red"),
        .blue = balance("Blue"),
        .lookUpTable = LookUpTable::Entries(registers),
        .jpegQuality = integer("ImageCompressionQuality"),
    };
}

/// Reading the registers costs more than a small frame, so the images are read again only when a register has changed.
void Camera::RefreshImages()
{
    const Registers& registers = m_remote.registers;
    if (m_imageVersion == registers.Version())
        return;
    m_image = ReadImage();
    for (size_t i = 0; i < m_streams.size(); ++i) {
        // A single stream shows the first sensor. With several, a stream may have no view; it then
        // counts as unused but still gets the first sensor's settings, so its sizes stay defined.
        const std::optional<View> view = m_streams.size() == 1 ? View::FirstSensor : StereoFeatures::ViewOfStream(registers, i);
        Stream& stream = *m_streams[i];
        stream.isUsed = view.has_value();
        stream.image = view == View::Disparity ? StereoFeatures::DisparityImage(registers, m_image) : m_image;
        stream.image.view = view.value_or(View::FirstSensor);
        stream.imageRoom = RoomFor(stream.image);
    }
    // Kept with the images so that Announce needn't search the registers at each frame.
    m_adjusts = AutomaticFeatures::AreOn(registers);
    m_counts = Counters::AreOn(registers);
    m_imageVersion = registers.Version();
}

// The reference leads to m_image itself, so the next refresh changes what it shows; copy it to
// keep a state.
const ImageSettings& Camera::CurrentImage()
{
    RefreshImages();
    return m_image;
}

bool Camera::IsStreamUsed(size_t index)
{
    RefreshImages();
    return m_streams[index]->isUsed;
}

// Adds the same parts as Frame::PayloadSize, but from the present settings. A frame whose bytes
// come from a command may have another length.
size_t Camera::PayloadSize(size_t stream)
{
    RefreshImages();
    const size_t image = m_streams[stream]->imageRoom;
    return m_remote.registers.Integer("ChunkModeActive")
               ? image + ChunkSize(m_remote.registers.Features()) + 2 * Frame::trailerSize
               : image;
}

uint64_t Camera::PacketCount(size_t payloadSize) const
{
    if (m_model.transport != Transport::GigEVision)
        return 0;
    constexpr int64_t headers = 36; // of IP, UDP and GVSP
    constexpr size_t leaderAndTrailer = 2;
    // At least 1, so that a packet size of 36 or less can't lead to a division by zero or a
    // negative room.
    const auto room = size_t(std::max<int64_t>(m_remote.registers.Integer("GevSCPSPacketSize") - headers, 1));
    // Rounds up: packets of 1500 bytes have room for 1464, so 3000 bytes need 3 packets, and 5
    // with leader and trailer.
    return leaderAndTrailer + (payloadSize + room - 1) / room;
}

Frame Camera::Expose(const FrameClock::Frame& due, size_t stream)
{
    RefreshImages();
    Stream& source = *m_streams[stream];
    Frame frame;
    frame.id = due.id;
    frame.timestamp = Nanoseconds(due.time);
    frame.stream = stream;
    frame.image = source.image;
    frame.imageSize = source.imageRoom;
    // Each frame uses up one change. It must be moved into the frame before MakeChunk, which looks
    // there for wanted chunk values.
    if (!source.changes.empty()) {
        frame.change = std::move(source.changes.front());
        source.changes.pop_front();
    }
    if (m_remote.registers.Integer("ChunkModeActive") && !frame.change.bytes)
        MakeChunk(frame);
    return frame;
}

void Camera::MakeChunk(Frame& frame)
{
    const Registers& registers = m_remote.registers;
    std::vector<uint8_t>& chunk = frame.chunk;
    // Filled with zeros, so the gaps between values have defined content.
    chunk.assign(ChunkSize(registers.Features()), 0);
    for (const Feature& feature : registers.Features().All()) {
        if (feature.place != Feature::Place::Chunk)
            continue;
        const auto wanted = frame.change.chunks.find(feature.name);
        const bool isWanted = wanted != frame.change.chunks.end();
        // An offset of 0 means "nowhere" here, so the checksum can't be the chunk's first value.
        if (feature.name == "ChunkCRC" && !isWanted && IsChunkEnabled("CRC")) // made only on demand: it costs more than the frame
            frame.checksumAt = feature.address;
        if (feature.name == "ChunkImage" && !isWanted)
            frame.imageSizeAt = feature.address;
        // A value from a command goes before the camera's own. What is written for the image's
        // length and checksum is provisional wherever their places were noted above.
        PutValue(std::span(chunk).subspan(feature.address, feature.length), feature,
                 isWanted ? ParseValue(feature, wanted->second) : ChunkValue(feature, frame), registers.IsBigEndian());
    }
}

bool Camera::IsChunkEnabled(std::string_view chunk) const
{
    const Registers& registers = m_remote.registers;
    return registers.IntegerFor("ChunkEnable", {{"ChunkSelector", EntryValue(registers, "ChunkSelector", chunk)}}) != 0;
}

/// Most chunk values are those of the camera's feature with the same name.
Value Camera::ChunkValue(const Feature& feature, const Frame& frame) const
{
    const Registers& registers = m_remote.registers;
    // "ChunkGain" becomes "Gain", the name under which the camera's own feature is looked up
    // below. The names must therefore begin with "Chunk".
    std::string_view name = std::string_view(feature.name).substr(std::string_view("Chunk").size());
    if (name == "FrameID" || name == "FrameCounter" || name == "InferenceFrameId")
        return int64_t(frame.id);
    if (name == "Timestamp")
        return int64_t(frame.timestamp);
    // The PixelFormat register describes the sensor's image, while a disparity stream has a format
    // of its own.
    if (name == "PixelFormat" && frame.image.view == View::Disparity)
        return frame.image.format->registerValue;
    // These registers end in "Sent" and tell whether the chunk named before it is enabled:
    // "ChunkGainSent" would ask for "Gain".
    if (!feature.isFeature) {
        name.remove_suffix(std::string_view("Sent").size());
        return int64_t{IsChunkEnabled(name)};
    }
    const Feature* source = registers.Features().Find(name);
    // Only a feature that lies in memory and agrees on being a number or text can be copied;
    // otherwise the value is 0.
    if (!source || source->place != Feature::Place::Memory || source->IsNumber() != feature.IsNumber())
        return int64_t{0};
    if (!feature.IsNumber())
        return registers.Text(name);
    return feature.kind == Feature::Kind::Float ? Value(registers.Float(name)) : Value(registers.Integer(name));
}

size_t Camera::MakeFrame(const Frame& frame, std::span<uint8_t> memory)
{
    if (const std::optional<std::string>& bytes = frame.change.bytes) {
        // Copies what fits but answers the full length, so the caller can tell that the memory was
        // too small.
        std::copy_n(bytes->data(), std::min(memory.size(), bytes->size()), memory.begin());
        return bytes->size();
    }
    const size_t imageSize = m_streams[frame.stream]->maker.Write(frame.image, frame.id, memory);
    // The chunk is written completely or not at all: if it doesn't fit with both trailers, the
    // image goes alone.
    if (frame.chunk.empty() || memory.size() < imageSize + frame.chunk.size() + 2 * Frame::trailerSize)
        return imageSize;

    const bool bigEndian = m_remote.registers.IsBigEndian();
    // Begins at the image's real end, which for a compressed image may lie before the room
    // reserved for it.
    uint8_t* end = memory.data() + imageSize;
    // ID and length follow the data that they describe, so a reader starts at the buffer's end and
    // goes backwards.
    const auto putTrailer = [&](uint64_t id, size_t length) {
        PutNumber({end, 4}, id, bigEndian);
        PutNumber({end + 4, 4}, length, bigEndian);
        end += Frame::trailerSize;
    };
    putTrailer(imageChunkId, imageSize);
    uint8_t* chunk = end;
    end = std::ranges::copy(frame.chunk, end).out;
    // Written into the copy in the buffer, not into the frame, which is const. Both this field and
    // the checksum take 8 bytes.
    if (frame.imageSizeAt)
        PutNumber({chunk + *frame.imageSizeAt, 8}, imageSize, bigEndian);
    if (frame.checksumAt) {
        // Covers the image alone, without trailers or values, and so needs the finished image.
        const uLong checksum = crc32(0, memory.data(), static_cast<uInt>(imageSize));
        PutNumber({chunk + frame.checksumAt, 8}, checksum, bigEndian);
    }
    putTrailer(valuesChunkId, frame.chunk.size());
    return imageSize;
}

} // namespace Simulator
