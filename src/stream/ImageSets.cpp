#include <stream/ImageSets.h>

#include <core/Failure.h>
#include <core/LoggerWrapper.h>
#include <core/Text.h>
#include <vexmora/Image.h>

#include <algorithm>
#include <chrono>

namespace Vexmora {

static const Place here{"ImageSets.cpp", "Vexmora::ImageSetInspector::"};

void ImageSets::Start(HandlingMode mode, uint32_t setSize, uint64_t bufferCount)
{
    std::lock_guard lock(m_mutex);
    m_mode = mode;
    m_setSize = setSize;
    m_capacity = GetCapacity(bufferCount);
    m_isRunning = true;
}

void ImageSets::SetBufferCount(uint64_t bufferCount)
{
    std::lock_guard lock(m_mutex);
    m_capacity = GetCapacity(bufferCount);
}

uint64_t ImageSets::GetCapacity(uint64_t bufferCount) const
{
    const bool keepsReserve = m_mode == HandlingMode::OldestFirstOverwrite || m_mode == HandlingMode::NewestOnly;
    const uint64_t reserve = keepsReserve ? 2 : 0; // buffers for the images that are on their way
    return std::max(bufferCount, reserve + 1) - reserve;
}

void ImageSets::Stop()
{
    std::lock_guard lock(m_mutex);
    m_isRunning = false;
    m_changed.notify_all();
}

void ImageSets::Clear()
{
    std::lock_guard lock(m_mutex);
    m_sets.clear();
    m_rounds.clear();
    m_begunFrame = 0;
}

// Images come in

void ImageSets::Add(const ImagePtr& image)
{
    const Site site = here.At("AddToTable");
    const auto discard = [&](const char* reason, Error code) {
        LogTrace(site, Priority::Debug, "An image from stream " + NumberText(image->GetStreamIndex()) + reason, code);
    };
    std::vector<uint64_t> givenUp; // frame IDs
    if (image->GetFrameID() == 0)
        discard(" has an unexpected frame ID.", VEXMORA_ERR_INVALID_VALUE);
    else if (image->GetImageStatus() == VEXMORA_IMAGE_STATUS_MISSING_LEADER)
        discard(" is discarded due to VEXMORA_IMAGE_STATUS_MISSING_LEADER.", VEXMORA_ERR_ERROR);
    else if (!Insert(image, givenUp))
        discard(" is discarded because too many images wait to be fetched.", VEXMORA_ERR_RESOURCE_EXHAUSTED);
    for (const uint64_t frameId : givenUp)
        LogTrace(site, Priority::Debug, "The image set of frame " + NumberText(frameId) + " is discarded for a newer one.",
                 VEXMORA_ERR_RESOURCE_EXHAUSTED);
}

bool ImageSets::Insert(const ImagePtr& image, std::vector<uint64_t>& givenUp)
{
    const uint64_t frameId = image->GetFrameID();
    const auto streamIndex = uint32_t(image->GetStreamIndex());
    std::lock_guard lock(m_mutex);
    auto set = std::ranges::find(m_sets, frameId, &ImageSet::frameId);
    if (set == m_sets.end()) {
        if (frameId != m_begunFrame && !MakeRoom(streamIndex, givenUp))
            return false;
        const Position next = FindPlace(frameId);
        const bool isLate = m_mode != HandlingMode::NewestFirst && next != m_sets.end() && next->isReady;
        set = m_sets.insert(next, ImageSet{frameId, {}, isLate});
    }
    set->images[streamIndex] = image;
    ReleaseSets(*set);
    m_changed.notify_all();
    return true;
}

/// Counters of 16 bits begin anew.
static bool IsBefore(uint64_t frameId, uint64_t other) { return int16_t(other - frameId) > 0; }

/// The set of a late image comes before those of later frames, so that each stream's images stay in order.
ImageSets::Position ImageSets::FindPlace(uint64_t frameId)
{
    return std::ranges::find_if(m_sets, [&](const ImageSet& set) {
        return m_mode == HandlingMode::NewestFirst ? IsBefore(set.frameId, frameId) : IsBefore(frameId, set.frameId);
    });
}

/// Gives whether an image of this stream can begin a new set. Depending on the mode, the oldest set is given up for it.
bool ImageSets::MakeRoom(uint32_t streamIndex, std::vector<uint64_t>& givenUp)
{
    const auto giveUpOldest = [&] {
        const auto isUntouched = [&](const ImageSet& set) { return set.frameId != m_begunFrame; }; // else a client wants the rest
        const Position oldest = std::ranges::find_if(m_sets, isUntouched);
        if (oldest == m_sets.end())
            return;
        givenUp.push_back(oldest->frameId);
        m_sets.erase(oldest);
    };
    if (m_mode == HandlingMode::NewestOnly)
        giveUpOldest();
    const auto holdsStream = [&](const ImageSet& set) { return set.images.contains(streamIndex); };
    if (uint64_t(std::ranges::count_if(m_sets, holdsStream)) < m_capacity)
        return true;
    if (m_mode != HandlingMode::OldestFirstOverwrite)
        return false;
    giveUpOldest();
    return true;
}

/// Finds the sets that can be given out now.
void ImageSets::ReleaseSets(const ImageSet& changed)
{
    if (changed.images.size() == m_setSize) {
        auto set = m_sets.begin();
        do
            set->isReady = true; // those before it have waited long enough
        while (&*set++ != &changed);
    }
    constexpr size_t mostUnfinished = 2;
    if (m_sets.size() > mostUnfinished)
        (m_mode == HandlingMode::NewestFirst ? m_sets.back() : m_sets[m_sets.size() - 1 - mostUnfinished]).isReady = true;
}

// Images go out

/// Gives false when the time is over.
template <class Condition>
bool ImageSets::WaitFor(std::unique_lock<std::mutex>& lock, uint64_t timeoutMs, Condition&& isMet)
{
    constexpr uint64_t century = 100ull * 365 * 24 * 3600 * 1000; // stands for an endless wait, and doesn't overflow the clock
    return m_changed.wait_for(lock, std::chrono::milliseconds(std::min(timeoutMs, century)),
                              [&] { return !m_isRunning || isMet(); });
}

ImageSets::Position ImageSets::FindReady() { return std::ranges::find(m_sets, true, &ImageSet::isReady); }

ImageList ImageSets::Remove(Position set)
{
    ImageList list;
    for (const auto& [streamIndex, image] : set->images)
        list.Add(image);
    m_sets.erase(set);
    return list;
}

std::optional<ImageList> ImageSets::AwaitSet(const std::function<bool()>& isWanted)
{
    std::unique_lock lock(m_mutex);
    m_changed.wait(lock, [&] { return !m_isRunning || (FindReady() != m_sets.end() && isWanted()); });
    return m_isRunning ? std::optional(Remove(FindReady())) : std::nullopt;
}

ImageList ImageSets::TakeSet(uint64_t timeoutMs)
{
    std::unique_lock lock(m_mutex);
    const bool isInTime = WaitFor(lock, timeoutMs, [&] { return FindReady() != m_sets.end(); });
    const Site site = here.At("GetNextImageListInternal");
    if (!m_isRunning) {
        lock.unlock();
        Raise(site, VEXMORA_ERR_ABORT, "Streams have been aborted.");
    }
    ImageList list;
    if (!m_sets.empty())
        list = Remove(isInTime ? FindReady() : m_sets.begin());
    lock.unlock();
    if (!isInTime)
        LoggerWrapper::LoggingDebug("GetNextImageSync() timeout received");
    if (list.GetSize() == 0)
        Raise(site, VEXMORA_ERR_TIMEOUT, "Failed waiting for synchronized image set within the specified timeout.");
    return list;
}

/// That of the calling thread.
ImageSets::Round& ImageSets::FindRound()
{
    const auto self = std::this_thread::get_id();
    const auto round = std::ranges::find(m_rounds, self, &Round::thread);
    return round != m_rounds.end() ? *round : m_rounds.emplace_back(Round{self, {}, {}});
}

/// Notes that the calling thread fetches an image of this stream. Gives the streams of its last round when it begins another.
std::vector<uint32_t> ImageSets::GoOn(uint32_t streamIndex)
{
    for (Round& round : m_rounds) // a stream that several threads fetch belongs to the last one
        if (round.thread != std::this_thread::get_id())
            std::erase(round.streams, streamIndex);
    std::erase_if(m_rounds, [](const Round& round) { return round.streams.empty(); });
    auto& [thread, streams, failed] = FindRound();
    const bool triesAgain = failed == streamIndex;
    failed.reset();
    std::vector<uint32_t> lastRound;
    if (!triesAgain && std::ranges::find(streams, streamIndex) != streams.end()) {
        if (streams.size() > 1 && streams.front() == streamIndex)
            lastRound = streams;
        streams.clear();
    }
    if (!triesAgain)
        streams.push_back(streamIndex);
    return lastRound;
}

/// Waits for a set with images of all these streams. What they have sent before it has lost its partners and is let go.
bool ImageSets::AwaitWhole(std::unique_lock<std::mutex>& lock, uint64_t timeoutMs, const std::vector<uint32_t>& streams)
{
    const auto isWhole = [&](const ImageSet& set) {
        return std::ranges::all_of(streams, [&](uint32_t index) { return set.images.contains(index); });
    };
    Position whole;
    if (!WaitFor(lock, timeoutMs, [&] { return (whole = std::ranges::find_if(m_sets, isWhole)) != m_sets.end(); }) ||
        !m_isRunning)
        return false;
    m_begunFrame = whole->frameId;
    for (ImageSet& set : m_sets)
        if (IsBefore(set.frameId, m_begunFrame) && !isWhole(set))
            for (const uint32_t index : streams)
                set.images.erase(index);
    std::erase_if(m_sets, [](const ImageSet& set) { return set.images.empty(); });
    return true;
}

/// The set with the next image of a stream.
ImageSets::Position ImageSets::FindImage(uint32_t streamIndex)
{
    const auto holdsStream = [&](const ImageSet& set) { return set.images.contains(streamIndex); };
    const auto begun = [&](const ImageSet& set) { return set.frameId == m_begunFrame && holdsStream(set); };
    if (m_mode == HandlingMode::NewestFirst) // newer ones may have come since the round began
        if (const Position set = std::ranges::find_if(m_sets, begun); set != m_sets.end())
            return set;
    return std::ranges::find_if(m_sets, holdsStream);
}

ImagePtr ImageSets::TakeImage(uint64_t timeoutMs, uint32_t streamIndex)
{
    constexpr uint64_t mostForPartners = 100; // milliseconds; then an image is given out without them
    std::unique_lock lock(m_mutex);
    const bool waits = timeoutMs > 0; // who doesn't takes what there is
    if (waits) {
        const std::vector<uint32_t> streams = GoOn(streamIndex);
        const uint64_t patience = std::min(timeoutMs, mostForPartners);
        if (!streams.empty() && !AwaitWhole(lock, patience, streams))
            timeoutMs -= patience;
    }
    Position set;
    const bool isInTime = WaitFor(lock, timeoutMs, [&] { return (set = FindImage(streamIndex)) != m_sets.end(); });
    const auto raise = [&](Error code, const std::string& message, int line = __builtin_LINE()) {
        lock.unlock();
        Raise(here.At("GetNextImage", line), code, message);
    };
    if (!m_isRunning)
        raise(VEXMORA_ERR_ABORT, "Stream have been aborted.");
    if (!isInTime) {
        if (waits)
            FindRound().failed = streamIndex;
        raise(VEXMORA_ERR_TIMEOUT, "GetNextImage() timeout received for stream index " + NumberText(streamIndex));
    }

    m_begunFrame = set->frameId;
    ImagePtr image = set->images.extract(streamIndex).mapped();
    if (set->images.empty())
        m_sets.erase(set);
    return image;
}

} // namespace Vexmora
