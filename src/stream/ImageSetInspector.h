#pragma once

#include <core/Failure.h>
#include <events/ClientHandlers.h>
#include <events/ImageListEventHandlerInternal.h>
#include <stream/ImageSets.h>

#include <cstdint>
#include <memory>
#include <thread>
#include <vector>

namespace Vexmora {

class Stream;

/// Gathers the images of a camera's streams in sets, for clients who fetch them and for those who have registered handlers.
///
/// The camera starts and stops it under a lock of its own; everything else may be called at any time.
class ImageSetInspector
{
public:
    ~ImageSetInspector() { StopImageSetInspector(); }

    /// Takes the images of these streams from now on; they start afterwards.
    /// @param setSize images that the camera takes at the same time
    /// @param bufferCount of each stream
    void StartImageSetInspector(const std::vector<std::shared_ptr<Stream>>& streams, uint32_t setSize, uint64_t bufferCount);
    /// For streams that got other numbers of buffers than expected.
    void SetBufferCount(uint64_t bufferCount) { m_sets.SetBufferCount(bufferCount); }
    /// Ends all waits for sets and the delivery to handlers.
    void KillInspectorThread();
    /// Lets go of the streams, which have stopped before, and of all images.
    void StopImageSetInspector();

    /// @throws Exception VEXMORA_ERR_RESOURCE_IN_USE: the images go to handlers
    ImagePtr GetNextImage(uint64_t timeoutMs, uint32_t streamIndex);
    ImageList GetNextImageList(uint64_t timeoutMs);

    /// Handlers get sets from the next start on.
    void RegisterImageListEventHandler(IImageListEventHandler& handler);
    void UnregisterImageListEventHandler(IImageListEventHandler& handler);
    bool IsImageListEventHandlerRegistered(const EventHandler& handler) const { return m_handlers.Contains(handler); }

private:
    bool HasImageHandlers() const;
    void RequireNoHandlers(const Site& site) const;
    void OnImageEvent(const ImagePtr& image);
    void InspectorThread(const std::stop_token& stopping);
    void Deliver(const ImageList& images, const std::stop_token& stopping) const;

    ImageSets m_sets;
    ClientHandlers<std::shared_ptr<ImageListEventHandlerInternal>> m_handlers;
    std::vector<std::shared_ptr<Stream>> m_streams; // empty while stopped
    std::jthread m_thread;                          // hands sets to the handlers
};

} // namespace Vexmora
