#include <stream/ImageSets.h>

#include <core/Failure.h>
#include <core/LoggerWrapper.h>
#include <core/Text.h>
#include <vexmora/Image.h>

#include <algorithm>
#include <chrono>
#include <iterator>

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
    if (m_mode == HandlingMode::NewestOnly)
        return 1;
    const uint64_t reserve = m_mode == HandlingMode::OldestFirstOverwrite ? 2 : 0; // buffers for the images that are on their way
    return std::max(bufferCount, reserve + 1) - reserve;
}

void ImageSets::Stop()
{
    std::lock_guard lock(m_mutex);
    m_isRunning = false;
    m_sets.clear();
    m_changed.notify_all();
}

// Images come in

void ImageSets::Add(ImagePtr image)
{
    const Site site = here.At("AddToTable");
    const auto discard = [&](const char* reason, Error code) {
        LogTrace(site, Priority::Debug, "An image from stream " + NumberText(image->GetStreamIndex()) + reason, code);
    };
    std::optional<uint64_t> givenUp; // a frame ID
    if (image->GetImageStatus() == VEXMORA_IMAGE_STATUS_MISSING_LEADER)
        discard(" is discarded due to VEXMORA_IMAGE_STATUS_MISSING_LEADER.", VEXMORA_ERR_ERROR);
    else if (!Insert(image, givenUp))
        discard(" is discarded because too many images wait to be fetched.", VEXMORA_ERR_RESOURCE_EXHAUSTED);
    else if (image.IsValid())
        discard(" is discarded for a newer one with the same frame ID.", VEXMORA_ERR_RESOURCE_EXHAUSTED);
    if (givenUp)
        LogTrace(site, Priority::Debug, "The image set of frame " + NumberText(*givenUp) + " is discarded for a newer one.",
                 VEXMORA_ERR_RESOURCE_EXHAUSTED);
}

/// Whether a late image belongs before another frame. None is late by so many frames as pass while nobody fetches.
static bool IsBefore(uint64_t frameId, uint64_t other)
{
    constexpr uint64_t few = 1000, end16Bit = 1 << 16;
    if (other < frameId && frameId < end16Bit)
        other += end16Bit; // the counter may have begun anew
    return frameId < other && other - frameId < few;
}

/// Gives whether there is room for the image. Then `image` becomes the one whose place it has taken, or empty.
bool ImageSets::Insert(ImagePtr& image, std::optional<uint64_t>& givenUp)
{
    const uint64_t frameId = image->GetFrameID();
    const auto streamIndex = uint32_t(image->GetStreamIndex());
    std::lock_guard lock(m_mutex);
    if (!MakeRoom(streamIndex, givenUp))
        return false;
    const bool isNumbered = frameId != 0;
    const auto isSameFrame = [&](const ImageSet& set) { return isNumbered && set.frameId == frameId; };
    const auto isLater = [&](const ImageSet& set) { return IsBefore(frameId, set.frameId); };
    auto set = std::ranges::find_if(m_sets, isSameFrame);
    if (set == m_sets.end())
        set = m_sets.insert(std::ranges::find_if(m_sets, isLater), ImageSet{frameId, {}, !isNumbered});
    std::swap(set->images[streamIndex], image);
    ReleaseSets();
    m_changed.notify_all();
    return true;
}

static auto HoldsStream(uint32_t streamIndex)
{
    return [streamIndex](const auto& set) { return set.images.contains(streamIndex); };
}

/// Gives whether another image of this stream may wait. Depending on the mode, the oldest set with one is given up for it.
bool ImageSets::MakeRoom(uint32_t streamIndex, std::optional<uint64_t>& givenUp)
{
    if (uint64_t(std::ranges::count_if(m_sets, HoldsStream(streamIndex))) < m_capacity)
        return true;
    if (m_mode != HandlingMode::OldestFirstOverwrite && m_mode != HandlingMode::NewestOnly)
        return false;
    const Position oldest = std::ranges::find_if(m_sets, HoldsStream(streamIndex));
    givenUp = oldest->frameId;
    m_sets.erase(oldest);
    return true;
}

/// A complete set can be given out, and so can those that are older than it, or than two unfinished ones.
void ImageSets::ReleaseSets()
{
    constexpr int mostUnfinished = 2;
    int unfinished = 0;
    bool isReady = false;
    std::for_each(m_sets.rbegin(), m_sets.rend(), [&](ImageSet& set) {
        isReady = isReady || set.isReady || set.images.size() == m_setSize || ++unfinished > mostUnfinished;
        set.isReady = isReady;
    });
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

/// The first of these sets that is to be given out.
template <class Condition>
ImageSets::Position ImageSets::FindNext(Condition&& isWanted)
{
    if (m_mode != HandlingMode::NewestFirst)
        return std::ranges::find_if(m_sets, isWanted);
    const auto newest = std::ranges::find_if(m_sets.rbegin(), m_sets.rend(), isWanted);
    return newest == m_sets.rend() ? m_sets.end() : std::prev(newest.base());
}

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
    if (const Position set = FindNext([&](const ImageSet& each) { return each.isReady || !isInTime; }); set != m_sets.end())
        list = Remove(set);
    lock.unlock();
    if (!isInTime)
        LoggerWrapper::LoggingDebug("GetNextImageSync() timeout received");
    if (list.GetSize() == 0)
        Raise(site, VEXMORA_ERR_TIMEOUT, "Failed waiting for synchronized image set within the specified timeout.");
    return list;
}

ImagePtr ImageSets::TakeImage(uint64_t timeoutMs, uint32_t streamIndex)
{
    std::unique_lock lock(m_mutex);
    Position set;
    const bool isInTime = WaitFor(lock, timeoutMs, [&] { return (set = FindNext(HoldsStream(streamIndex))) != m_sets.end(); });
    if (const bool isStopped = !m_isRunning; isStopped || !isInTime) {
        lock.unlock();
        const Site site = here.At("GetNextImage");
        if (isStopped)
            Raise(site, VEXMORA_ERR_ABORT, "Stream have been aborted.");
        Raise(site, VEXMORA_ERR_TIMEOUT, "GetNextImage() timeout received for stream index " + NumberText(streamIndex));
    }
    ImagePtr image = set->images.extract(streamIndex).mapped();
    if (set->images.empty())
        m_sets.erase(set);
    return image;
}

} // namespace Vexmora
