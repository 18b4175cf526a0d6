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
    const bool keepsReserve = mode == HandlingMode::OldestFirstOverwrite || mode == HandlingMode::NewestOnly;
    const uint64_t reserve = keepsReserve ? 2 : 0; // buffers for the images that are on their way
    std::lock_guard lock(m_mutex);
    m_mode = mode;
    m_setSize = setSize;
    m_capacity = std::max(bufferCount, reserve + 1) - reserve;
    m_isRunning = true;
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
        if (!MakeRoom(streamIndex, givenUp))
            return false;
        set = m_sets.insert(m_mode == HandlingMode::NewestFirst ? m_sets.begin() : m_sets.end(), ImageSet{frameId, {}});
    }
    set->images[streamIndex] = image;
    ReleaseSets(*set);
    m_changed.notify_all();
    return true;
}

/// Gives whether an image of this stream can begin a new set. Depending on the mode, the oldest set is given up for it.
bool ImageSets::MakeRoom(uint32_t streamIndex, std::vector<uint64_t>& givenUp)
{
    const auto giveUpOldest = [&] {
        givenUp.push_back(m_sets.front().frameId);
        m_sets.pop_front();
    };
    if (m_mode == HandlingMode::NewestOnly && !m_sets.empty())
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
    const auto raise = [&](Error code, const char* message, int line = __builtin_LINE()) {
        lock.unlock();
        Raise(here.At("GetNextImageListInternal", line), code, message);
    };
    if (!m_isRunning)
        raise(VEXMORA_ERR_ABORT, "Streams have been aborted.");
    if (m_sets.empty())
        raise(VEXMORA_ERR_TIMEOUT, "Failed waiting for synchronized image set within the specified timeout.");

    ImageList list = Remove(isInTime ? FindReady() : m_sets.begin());
    lock.unlock();
    if (!isInTime)
        LoggerWrapper::LoggingDebug("GetNextImageSync() timeout received");
    return list;
}

ImagePtr ImageSets::TakeImage(uint64_t timeoutMs, uint32_t streamIndex)
{
    std::unique_lock lock(m_mutex);
    const auto find = [&] {
        return std::ranges::find_if(m_sets, [&](const ImageSet& set) { return set.images.contains(streamIndex); });
    };
    const bool isInTime = WaitFor(lock, timeoutMs, [&] { return find() != m_sets.end(); });
    const auto raise = [&](Error code, const std::string& message, int line = __builtin_LINE()) {
        lock.unlock();
        Raise(here.At("GetNextImage", line), code, message);
    };
    if (!m_isRunning)
        raise(VEXMORA_ERR_ABORT, "Stream have been aborted.");
    if (!isInTime)
        raise(VEXMORA_ERR_TIMEOUT, "GetNextImage() timeout received for stream index " + NumberText(streamIndex));

    const auto set = find();
    const ImagePtr image = set->images.extract(streamIndex).mapped();
    if (set->images.empty())
        m_sets.erase(set);
    return image;
}

} // namespace Vexmora
