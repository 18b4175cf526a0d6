/*
 * Puts itself as the image sink into each stream, collects the images in sets, and either lets
 * clients fetch the sets or hands them to list handlers from a thread of its own. The two ways
 * exclude each other: fetching is refused while there are handlers. Stopping runs in a fixed
 * order: the waits end, the thread is joined, and only then are the sinks and streams let go.
 */
#include <stream/ImageSetInspector.h>

#include <GenApi/Features.h>
#include <core/AwaitedThread.h>
#include <core/Failure.h>
#include <stream/ImageTwin.h>
#include <stream/Stream.h>

#include <algorithm>

namespace Vexmora {

static const Place here{"ImageSetInspector.cpp", "Vexmora::ImageSetInspector::"};

void ImageSetInspector::StartImageSetInspector(const std::vector<std::shared_ptr<Stream>>& streams, uint32_t setSize,
                                               uint64_t bufferCount)
{
    using Mode = ImageSets::HandlingMode;
    // The first stream speaks for all. A missing mode becomes -1, and that or a number above
    // NewestFirst falls back to OldestFirst. The cast below needs the feature's numbers to match
    // those of the enumeration.
    const int64_t mode =
        GenApi::Read<GenApi::IEnumeration>(streams.front()->FindNodeMap(), "StreamBufferHandlingMode").value_or(-1);
    const bool isKnown = mode >= 0 && mode <= int64_t(Mode::NewestFirst);
    m_sets.Start(isKnown ? Mode(mode) : Mode::OldestFirst, setSize, bufferCount);
    m_streams = streams;
    // The sets are started before this, so the first image finds them ready. The sink holds a bare
    // pointer to this object and has to be taken out before the object goes.
    for (const auto& stream : m_streams)
        stream->SetImageSink([this](const ImagePtr& image) { OnImageEvent(image); });
    // Whether there is a thread is decided once for each start.
    if (!m_handlers.IsEmpty())
        m_thread = std::jthread([this](const std::stop_token& stopping) { InspectorThread(stopping); });
}

void ImageSetInspector::KillInspectorThread()
{
    // The stop is requested first: a thread that wakes when the sets stop must find the request,
    // or it would go round and wait again. Without a thread the request does nothing.
    m_thread.request_stop();
    m_sets.Stop();
}

void ImageSetInspector::StopImageSetInspector()
{
    KillInspectorThread(); // also lets go of what has come since it was called to end the waits
    // There is no thread to join when no handlers were registered at the start, or when this was
    // stopped before.
    if (m_thread.joinable())
        m_thread.join();
    for (const auto& stream : m_streams)
        stream->SetImageSink({});
    m_streams.clear();
}

bool ImageSetInspector::HasImageHandlers() const
{
    return std::ranges::any_of(m_streams, [](const auto& stream) { return stream->HasImageEventHandlers(); });
}

void ImageSetInspector::OnImageEvent(const ImagePtr& image)
{
    // With image handlers and no list handler nobody would fetch the sets, and they would use up the buffers.
    if (!m_handlers.IsEmpty() || !HasImageHandlers())
        m_sets.Add(image);
}

void ImageSetInspector::InspectorThread(const std::stop_token& stopping)
{
    const AwaitedThread awaited(AwaitedThread::Reason::LibraryWork);
    const auto hasHandlers = [this] { return !m_handlers.IsEmpty(); }; // without any, clients fetch the sets
    while (!stopping.stop_requested()) {
        try {
            // No set means that the wait has ended without one, and the loop then looks at the
            // stop request again.
            if (const std::optional<ImageList> images = m_sets.AwaitSet(hasHandlers))
                Deliver(*images, stopping);
        } catch (const std::exception&) {
            // Memory ran short: this set is lost, the next may succeed.
        }
    }
}

void ImageSetInspector::Deliver(const ImageList& images, const std::stop_token& stopping) const
{
    // One snapshot serves for both the loop and the count, so handlers that come or go meanwhile
    // don't change who gets this set. With two or more, each gets a twin of the list, while a
    // single one gets the list itself.
    const auto handlers = m_handlers.GetAll();
    for (const auto& handler : *handlers)
        handler->target->OnImageListEvent(handlers->size() > 1 ? MakeTwin(images) : images, stopping);
}

void ImageSetInspector::RequireNoHandlers(const Site& site) const
{
    // Image handlers on any of the streams count as well as list handlers here.
    if (!m_handlers.IsEmpty() || HasImageHandlers())
        Raise(site, VEXMORA_ERR_RESOURCE_IN_USE, "Stream is configured for event driven acquisition.");
}

ImagePtr ImageSetInspector::GetNextImage(uint64_t timeoutMs, uint32_t streamIndex)
{
    RequireNoHandlers(here.At("GetNextImage"));
    return m_sets.TakeImage(timeoutMs, streamIndex);
}

ImageList ImageSetInspector::GetNextImageList(uint64_t timeoutMs)
{
    RequireNoHandlers(here.At("GetNextImageList"));
    return m_sets.TakeSet(timeoutMs);
}

void ImageSetInspector::RegisterImageListEventHandler(IImageListEventHandler& handler)
{
    if (handler.GetEventType() != VEXMORA_EVENT_NEW_BUFFER_LIST)
        Raise(here.At("RegisterImageListEventHandler"), VEXMORA_ERR_INVALID_PARAMETER,
              "You can only register VEXMORA_EVENT_NEW_BUFFER_LIST for multi-stream ImageSetInspector.");
    m_handlers.Add(handler, std::make_shared<ImageListEventHandlerInternal>(handler));
}

void ImageSetInspector::UnregisterImageListEventHandler(IImageListEventHandler& handler)
{
    // The default argument is evaluated where refuse is called, so the error carries the line of
    // the failed test and not that of this lambda.
    const auto refuse = [](const char* reason, int line = __builtin_LINE()) {
        Raise(here.At("UnregisterImageListEventHandler", line), VEXMORA_ERR_INVALID_PARAMETER, reason);
    };
    if (handler.GetEventType() != VEXMORA_EVENT_NEW_BUFFER_LIST)
        refuse("You can only unregister a VEXMORA_EVENT_NEW_BUFFER_LIST for multi-stream ImageSetInspector.");
    if (m_handlers.IsEmpty())
        refuse("No Events are registered.");
    // The workers are stopped only after they have left the list, so no later snapshot contains
    // them.
    for (const auto& dropped : m_handlers.Drop(&handler))
        dropped->target->Stop();
}

} // namespace Vexmora
