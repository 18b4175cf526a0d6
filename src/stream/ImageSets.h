#pragma once

#include <vexmora/ImageList.h>

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

namespace Vexmora {

/// Joins the images that several streams took at the same time: they have the same frame ID.
///
/// A set is complete with one image of each stream that sends any. An incomplete one is given out when a later set is complete,
/// when two later ones have begun, or when somebody has waited for it in vain. Any thread may use it at any time.
///
/// Images that are fetched one by one come in the order of their stream. A thread that goes round several streams gets images of
/// one frame in each round: where an image was lost, its partners are left out.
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
    /// Ends all waits.
    void Stop();
    void Clear();

    /// Images that can't be part of a set or find no room, and sets that have to make room, are let go, with a line in the log.
    void Add(const ImagePtr& image);

    /// The first set that is to be given out. After the time-out also an incomplete one.
    /// @throws Exception VEXMORA_ERR_TIMEOUT: there is none; VEXMORA_ERR_ABORT: stopped
    ImageList TakeSet(uint64_t timeoutMs);
    /// The same for a thread that hands the sets out: it takes none while `isWanted` says no, and gets none when stopped.
    std::optional<ImageList> AwaitSet(const std::function<bool()>& isWanted);
    /// The first image of a stream, whatever set it is in.
    /// @throws Exception as above
    ImagePtr TakeImage(uint64_t timeoutMs, uint32_t streamIndex);

private:
    struct ImageSet
    {
        uint64_t frameId;
        std::map<uint32_t, ImagePtr> images; // by stream index
        bool isReady = false;
    };

    /// What a thread has fetched one by one since it last came to the first of these streams.
    struct Round
    {
        std::thread::id thread;
        std::vector<uint32_t> streams;
        std::optional<uint32_t> failed; // the last one, when no image came
    };

    using Position = std::deque<ImageSet>::iterator;

    uint64_t GetCapacity(uint64_t bufferCount) const;
    bool Insert(const ImagePtr& image, std::vector<uint64_t>& givenUp);
    Position FindPlace(uint64_t frameId);
    bool MakeRoom(uint32_t streamIndex, std::vector<uint64_t>& givenUp);
    Round& FindRound();
    std::vector<uint32_t> GoOn(uint32_t streamIndex);
    bool AwaitWhole(std::unique_lock<std::mutex>& lock, uint64_t timeoutMs, const std::vector<uint32_t>& streams);
    Position FindImage(uint32_t streamIndex);
    Position FindReady();
    ImageList Remove(Position set);
    void ReleaseSets(const ImageSet& changed);
    template <class Condition>
    bool WaitFor(std::unique_lock<std::mutex>& lock, uint64_t timeoutMs, Condition&& isMet);

    std::mutex m_mutex; // guards everything; images are let go under it
    std::condition_variable m_changed;
    bool m_isRunning = false;
    HandlingMode m_mode = HandlingMode::OldestFirst;
    uint32_t m_setSize = 1;
    uint64_t m_capacity = 1;     // sets that may hold an image of the same stream
    std::deque<ImageSet> m_sets; // in the order in which they are given out
    std::vector<Round> m_rounds; // at most one per stream
    uint64_t m_begunFrame = 0;   // of the last image that was fetched alone
};

} // namespace Vexmora
