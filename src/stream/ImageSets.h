#pragma once

#include <vexmora/ImageList.h>

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <optional>

namespace Vexmora {

/// Joins the images that several streams took at the same time: they have the same frame ID. Any thread may use it at any time.
///
/// A set is complete with one image of each stream that sends any. An incomplete one is given out when a later set is complete,
/// when two later ones have begun, or when somebody has waited for it in vain. Producers that don't number their frames give each
/// the ID 0: such an image is a set of its own.
class ImageSets
{
public:
    /// Which sets are given out first, and which are given up when too many wait. The numbers of "StreamBufferHandlingMode".
    enum class HandlingMode { OldestFirst, OldestFirstOverwrite, NewestOnly, NewestFirst };

    /// @param setSize images of a complete set
    /// @param bufferCount of each stream: it limits the sets that wait
    void Start(HandlingMode mode, uint32_t setSize, uint64_t bufferCount);
    /// For streams that got other numbers of buffers than expected.
    void SetBufferCount(uint64_t bufferCount);
    /// Ends all waits and lets go of the images.
    void Stop();

    /// Images that can't be part of a set or find no room, and those that have to make room, are let go, with a line in the log.
    void Add(ImagePtr image);

    /// The first set that is to be given out. After the time-out also an incomplete one.
    /// @throws Exception VEXMORA_ERR_TIMEOUT: there is none; VEXMORA_ERR_ABORT: stopped
    ImageList TakeSet(uint64_t timeoutMs);
    /// The same for a thread that hands the sets out: it takes none while `isWanted` says no, and gets none when stopped.
    std::optional<ImageList> AwaitSet(const std::function<bool()>& isWanted);
    /// The next image of a stream, whatever has become of the others in its set.
    /// @throws Exception as above
    ImagePtr TakeImage(uint64_t timeoutMs, uint32_t streamIndex);

private:
    struct ImageSet
    {
        uint64_t frameId;
        std::map<uint32_t, ImagePtr> images; // by stream index
        bool isReady = false;
    };

    using Position = std::deque<ImageSet>::iterator;

    uint64_t GetCapacity(uint64_t bufferCount) const;
    bool Insert(ImagePtr& image, std::optional<uint64_t>& givenUp);
    bool MakeRoom(uint32_t streamIndex, std::optional<uint64_t>& givenUp);
    void ReleaseSets();
    template <class Condition>
    Position FindNext(Condition&& isWanted);
    Position FindReady() { return FindNext(&ImageSet::isReady); }
    ImageList Remove(Position set);
    template <class Condition>
    bool WaitFor(std::unique_lock<std::mutex>& lock, uint64_t timeoutMs, Condition&& isMet);

    std::mutex m_mutex; // guards everything; images are let go under it
    std::condition_variable m_changed;
    bool m_isRunning = false;
    HandlingMode m_mode = HandlingMode::OldestFirst;
    uint32_t m_setSize = 1;
    uint64_t m_capacity = 1;     // sets that may hold an image of the same stream
    std::deque<ImageSet> m_sets; // the oldest frame first
};

} // namespace Vexmora
