#pragma once

#include <simulator/modules/OpenModules.h>
#include <simulator/modules/QueueWriter.h>

namespace Simulator {

class OpenStream;

/// Memory for one frame.
class Buffer : public Object
{
public:
    /// With null memory the buffer brings its own.
    Buffer(const OpenStream& stream, void* memory, size_t size, void* user);
    ~Buffer() override;
    Buffer(const Buffer&) = delete;
    Buffer& operator=(const Buffer&) = delete;

    /// Whether the frame didn't fit into the buffer, or a command has marked it as incomplete.
    bool IsIncomplete() const;

    /// Fills the memory with another byte, after a look whether a client has written to it since the last time.
    void Touch();
    void CheckUntouched();

    const OpenStream& stream;
    uint8_t* const memory;
    const size_t size;
    void* const user;
    const bool isOwn;

    enum class State { Idle, Queued, Filled }; ///< Filled: waits until a client takes it
    State state = State::Idle;
    bool isBeingWritten = false; ///< by a call that doesn't hold the lock meanwhile
    bool hasData = false;
    size_t sizeFilled = 0;
    Frame frame;

private:
    std::optional<uint8_t> m_touch; ///< what the memory was filled with; none while a client may write to it
};

/// A data stream as a client has opened it, with its buffers.
class OpenStream : public OpenModule
{
public:
    OpenStream(const std::shared_ptr<OpenDevice>& device, size_t index);
    Port& ThePort() const override { return m_camera.StreamPort(m_index); }

    void Announce(std::shared_ptr<Buffer> buffer) { m_announced.push_back(std::move(buffer)); }
    std::shared_ptr<Buffer> Revoke(Buffer& buffer, Lock& lock);
    void Queue(Buffer& buffer);
    void Flush(int32_t operation);
    /// Queues the filled buffers that nobody has fetched as empty ones again.
    void RecycleFilled();

    void Start(uint64_t frames, std::mutex& producer);
    void Stop();
    /// Writes to the next one of the buffers that wait in the queue of a running stream.
    void TouchNextQueued();

    /// Whether a camera that sends whenever there is room has to wait for this stream: it has no empty buffer, or its last frame
    /// wasn't fetched yet.
    bool HoldsUpCamera() const;
    /// A frame of the camera has fallen due.
    void Receive(const FrameClock::Frame& frame);
    /// The next filled buffer, or none. The lock is released while its bytes are written.
    Buffer* Take(Lock& lock);

    void LetTimePass(TimePoint now) override { parent->LetTimePass(now); }
    /// The same, and a camera that sends whenever there is room takes its next frame.
    void LookForFrame(TimePoint now);
    std::optional<TimePoint> NextTime(int32_t eventType) const override;
    /// Waits for calls that are still writing into a buffer.
    void Finish(Lock& lock);

    const std::vector<std::shared_ptr<Buffer>>& Announced() const { return m_announced; }
    size_t QueuedCount() const { return m_queued.size(); }
    size_t FilledCount() const { return m_filled.size(); }
    bool IsGrabbing() const { return m_isGrabbing; }
    size_t Index() const { return m_index; }
    Camera& Source() const { return m_camera; }

    struct Counters
    {
        uint64_t started = 0, incomplete = 0, lost = 0, trashed = 0, packets = 0;
        uint64_t delivered = 0; ///< since the last start
        uint64_t Received() const { return started - lost; }
    };
    const Counters& Counts() const { return m_counters; }

private:
    void SetBehaviour();
    void Release() override;
    bool TakesFrames() const;
    bool IsAheadOfOtherStreams() const;
    void WakeFetchers();
    void WakeOtherStreams();
    Buffer* FindRoom();
    void Recycle(std::deque<Buffer*>::iterator filled);
    void Put(Buffer& buffer, const FrameClock::Frame& frame);

    OpenDevice& m_device; ///< the parent
    Camera& m_camera;
    size_t m_index;
    std::vector<std::shared_ptr<Buffer>> m_announced;
    std::deque<Buffer*> m_queued, m_filled; ///< oldest first
    std::condition_variable m_written;
    std::unique_ptr<QueueWriter> m_writer; ///< only with the habit Writer
    size_t m_touched = 0;                  ///< how many buffers it has written to
    bool m_isGrabbing = false;
    uint64_t m_framesLeft = 0;
    Counters m_counters;
};

} // namespace Simulator
