#pragma once

#include <simulator/features/Port.h>
#include <simulator/hardware/FrameClock.h>
#include <simulator/picture/ImageMaker.h>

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
    size_t stream = 0;
    ImageSettings image;
    size_t imageSize = 0;              ///< bytes of the image; for a compressed one the most that it may take, until it is made
    std::vector<uint8_t> chunk;        ///< values that travel with the image; empty: none do
    size_t checksumAt = 0;             ///< where MakeFrame writes the image's checksum into the chunk; 0: nowhere
    std::optional<size_t> imageSizeAt; ///< where it writes the image's length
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
    Port& StreamPort(size_t index) { return m_streams[index]->port; }
    size_t StreamCount() const { return m_streams.size(); }
    /// Whether one of the camera's images goes to this stream.
    bool IsStreamUsed(size_t index);

    /// What commands want changed in the next frames of a stream, one entry for each frame.
    std::deque<FrameChange>& Changes(size_t index) { return m_streams[index]->changes; }

    /// Everything as on delivery.
    void Reset();
    /// The settings that the user wants at the start, and clocks that begin anew.
    void SwitchOn();
    /// Called when a client wants the camera to restart: it should be gone for a while.
    std::function<void()> onRestart;
    /// How the device is open now, as "DeviceAccessStatus" tells it.
    int64_t accessStatus = 1;
    void StopSending();
    /// A stopped camera still sends the frame that it was exposing, but not to streams that start later.
    void DropLastExposure() { m_clock.DropLastExposure(); }

    /// The next frame that has fallen due.
    std::optional<FrameClock::Frame> NextDue(TimePoint now);
    /// The next frame of a camera that sends whenever there is room; none if it keeps a pace or waits for triggers.
    std::optional<FrameClock::Frame> NextFree(TimePoint now);
    std::optional<TimePoint> NextTime() const { return m_clock.NextTime(); }

    /// What a stream gets of a frame, with the next change that a command has asked for.
    Frame Expose(const FrameClock::Frame& frame, size_t stream);
    /// Bytes that a buffer of this stream needs.
    size_t PayloadSize(size_t stream);
    /// Packets in which a GigE Vision camera sends so many bytes; others have none.
    uint64_t PacketCount(size_t payloadSize) const;

    /// Writes as much of a frame as fits into the memory, and answers the size of its image. Needs no lock.
    size_t MakeFrame(const Frame& frame, std::span<uint8_t> memory);

    /// A signal of this source, for all triggers that are set to it.
    void Trigger(TimePoint now, std::string_view source);
    bool AcceptsAction(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask) const;

    /// Set by the client's open device: `onEvent` gets each event message, `onWake` is called when the times of frames have
    /// changed.
    std::function<void(std::string)> onEvent;
    std::function<void()> onWake;

    /// Whether a client has switched any event on. Most come with frames.
    bool SendsEvents() const;

private:
    bool IsNotified(std::string_view event) const;

    struct Stream
    {
        Port port;
        std::deque<FrameChange> changes{};
        ImageSettings image{}; ///< read from the registers together with m_image
        size_t imageRoom = 0;
        bool isUsed = false;
        ImageMaker maker{};
    };

    uint64_t Nanoseconds(TimePoint now) const;
    void ConnectStreamModule(Registers& registers, const std::string& id);
    void DescribeItself();
    void ConnectLimits();
    void ConnectPixelFormatFacts();
    void ConnectStatus();
    void ConnectCommands();
    void ConnectTime();
    void ConnectDeviceModule();
    void PlaceGuiDescription();
    void LoadUserSet(std::string_view name);
    void StartSending();
    void Trigger(TimePoint now, std::string_view source, std::string_view trigger);
    void ChangePace();
    void FitImageToSensor();
    void Announce(const FrameClock::Frame& frame);
    void Notify(std::string_view event, uint64_t frame);
    void SendEvent(std::string_view name, std::string_view payload);
    FrameClock::Timing ReadTiming() const;
    bool IsTriggerOn(std::string_view trigger) const;
    ImageSettings ReadImage() const;
    void RefreshImages();
    const ImageSettings& CurrentImage();
    void MakeChunk(Frame& frame);
    bool IsChunkEnabled(std::string_view chunk) const;
    Value ChunkValue(const Feature& feature, const Frame& frame) const;
    int64_t SensorPixels(const char* direction) const;

    Model m_model;
    Port m_device, m_remote;
    std::vector<std::unique_ptr<Stream>> m_streams;
    FrameClock m_clock;
    TimePoint m_switchedOn = Clock::now();
    TimePoint m_started = m_switchedOn; ///< zero of the camera's clock
    uint64_t m_latched = 0;
    ImageSettings m_image;       ///< the first sensor's picture, as the registers last described it
    uint64_t m_imageVersion = 0; ///< of the registers at that time
    bool m_adjusts = false;      ///< whether it finds any of its settings itself
    bool m_counts = false;       ///< whether any of its counters runs
    std::map<std::string, Registers::Snapshot, std::less<>> m_userSets; ///< by their names
};

} // namespace Simulator
