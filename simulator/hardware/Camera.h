#pragma once

#include <simulator/features/Port.h>
#include <simulator/hardware/FrameClock.h>
#include <simulator/picture/PreparedImage.h>

#include <deque>
#include <functional>

namespace Simulator {

/// What a command wants to be different in one frame.
struct FrameChange
{
    std::optional<std::string> bytes; ///< the buffer's content
    std::map<int32_t, int64_t> info;  ///< answers of DSGetBufferInfo
    std::map<std::string, std::string> chunks;
};

/// A frame as it was when it fell due. Its bytes are made when somebody takes it.
struct Frame
{
    uint64_t id = 0;
    uint64_t timestamp = 0; ///< nanoseconds of the camera's clock
    ImageSettings image;
    std::vector<uint8_t> chunk; ///< values that travel with the image; empty: none do
    size_t checksumAt = 0;      ///< where the image's checksum belongs in the chunk; 0: it is there
    FrameChange change;

    static constexpr size_t trailerSize = 8; ///< behind each chunk: its ID and length
    size_t PayloadSize() const;
};

/// One simulated camera with everything a client reaches of it. Whoever holds the producer's lock may use it; only MakeFrame
/// works without.
class Camera
{
public:
    struct Model
    {
        std::string path, serial;
        Transport transport = Transport::GigEVision;
        int streams = 1;

        bool operator==(const Model&) const = default;
    };

    explicit Camera(Model model);

    const Model& About() const { return m_model; }
    Port& Device() { return m_device; }
    Port& Remote() { return m_remote; }
    Port& StreamPort(size_t index) { return *m_streams[index]; }
    size_t StreamCount() const { return m_streams.size(); }
    /// Whether some part of the picture goes to this stream.
    bool IsStreamUsed(size_t index) const;

    /// Wishes for the next frames of a stream, one each.
    std::deque<FrameChange>& Changes(size_t index) { return m_changes[index]; }

    /// Everything as after switching on.
    void Reset();
    /// How the device is open now, as "DeviceAccessStatus" tells it.
    int64_t accessStatus = 1;
    void StopSending();

    /// The next frame that has fallen due, or that the camera is free to send after the given one.
    std::optional<FrameClock::Frame> NextDue(TimePoint now);
    std::optional<FrameClock::Frame> NextFree(TimePoint now, uint64_t last);
    std::optional<TimePoint> NextTime() const { return m_clock.NextTime(); }
    /// Counts the acquisitions; the frames of each begin with number 1.
    uint64_t Run() const { return m_clock.Run(); }

    Frame Expose(const FrameClock::Frame& frame, FrameChange change);
    size_t PayloadSize();

    /// Writes a frame into memory, answers the bytes written. Needs no lock.
    size_t MakeFrame(const Frame& frame, std::span<uint8_t> memory);

    void Trigger(TimePoint now, std::string_view source);
    bool AcceptsAction(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask) const;

    /// The camera has something to say: an event message, or that its frames have changed their pace.
    std::function<void(std::string)> onEvent;
    std::function<void()> onWake;

    bool IsNotified(std::string_view event) const;

private:
    uint64_t Nanoseconds(TimePoint now) const;
    void SetStreamModule(Registers& registers, const std::string& id);
    void DescribeItself();
    void SetLimits();
    void SetCommands();
    void SetTime();
    void SetDeviceModule();
    void PlaceGuiDescription();
    void StartSending();
    void ChangePace();
    void FitImageToSensor();
    void Announce(const FrameClock::Frame& frame);
    void SendEvent(std::string_view name, std::string_view payload);
    FrameClock::Timing ReadTiming() const;
    const ImageSettings& CurrentImage();
    std::vector<uint8_t> MakeChunk(const Frame& frame, size_t& checksumAt);
    bool IsChunkEnabled(std::string_view chunk) const;
    Value ChunkValue(const Feature& feature, const Frame& frame) const;
    int64_t SensorPixels(const char* direction) const;

    Model m_model;
    Port m_device, m_remote;
    std::vector<std::unique_ptr<Port>> m_streams;
    std::vector<std::deque<FrameChange>> m_changes; ///< for each stream
    FrameClock m_clock;
    ImageMaker m_maker;
    TimePoint m_started = Clock::now(); ///< zero of the camera's clock
    uint64_t m_latched = 0;
    ImageSettings m_image; ///< read from the registers at their version below
    uint64_t m_imageVersion = 0;
    std::map<int64_t, Registers::Snapshot> m_userSets;
};

} // namespace Simulator
