#include <camera/CameraBaseImpl.h>

#include <stdexcept>

namespace Vexmora {

static const Place here{"CameraEvents.cpp", "Vexmora::CameraBaseImpl::"};

void CameraBaseImpl::RegisterEventHandler(ImageEventHandler& handler, uint64_t streamIndex)
{
    CheckCameraValidity();
    const auto streams = m_device.GetStreams();
    if (streamIndex >= streams->size())
        throw std::out_of_range("invalid vector<T> subscript");
    (*streams)[streamIndex]->RegisterImageEventHandler(handler);
}

void CameraBaseImpl::RegisterEventHandler(DeviceEventHandler& handler, const std::string& eventName)
{
    CheckCameraValidity();
    RegisterDeviceEventHandler(handler, eventName);
}

void CameraBaseImpl::RegisterEventHandler(EventHandler& handler)
{
    CheckCameraValidity();
    switch (handler.GetEventType()) {
    case VEXMORA_EVENT_NEW_BUFFER:
        for (const auto streams = m_device.GetStreams(); const auto& stream : *streams)
            stream->RegisterImageEventHandler(dynamic_cast<IImageEventHandler&>(handler));
        break;
    case VEXMORA_EVENT_NEW_BUFFER_LIST:
        RegisterImageListEventHandler(dynamic_cast<IImageListEventHandler&>(handler));
        break;
    case VEXMORA_EVENT_LOGGING:
        if (auto* const loggingHandler = dynamic_cast<LoggingEventHandler*>(&handler)) {
            Stream::GetLoggingHandlers().Register(*loggingHandler);
            CameraDevice::GetLoggingHandlers().Register(*loggingHandler);
        }
        break;
    default:
        RegisterDeviceEventHandler(handler, {});
    }
}

void CameraBaseImpl::UnregisterEventHandler(EventHandler& handler)
{
    switch (handler.GetEventType()) {
    case VEXMORA_EVENT_NEW_BUFFER:
        UnregisterImageEventHandler(dynamic_cast<IImageEventHandler&>(handler));
        break;
    case VEXMORA_EVENT_NEW_BUFFER_LIST:
        UnregisterImageListEventHandler(dynamic_cast<IImageListEventHandler&>(handler));
        break;
    case VEXMORA_EVENT_LOGGING:
        if (auto* const loggingHandler = dynamic_cast<LoggingEventHandler*>(&handler)) {
            Stream::GetLoggingHandlers().Unregister(*loggingHandler);
            CameraDevice::GetLoggingHandlers().Unregister(*loggingHandler);
        }
        break;
    default:
        UnregisterDeviceEventHandler(handler);
    }
}

void CameraBaseImpl::UnregisterAllLoggingEventHandlers()
{
    Stream::GetLoggingHandlers().UnregisterAll();
    CameraDevice::GetLoggingHandlers().UnregisterAll();
}

// Device events

void CameraBaseImpl::RegisterDeviceEventHandler(EventHandler& handler, const std::string& eventName)
{
    const ClientGuard guard(*this, here.At("RegisterEventHandler"), Work::Using); // the device stays open
    const auto events = m_device.GetEvents();
    if (!events)
        Refuse(here.At("RegisterEventHandler"), VEXMORA_ERR_NOT_INITIALIZED, "Error registering events");
    events->RegisterEventHandler(handler, eventName);
}

void CameraBaseImpl::UnregisterDeviceEventHandler(EventHandler& handler)
{
    const auto events = m_device.GetEvents();
    if (!events)
        Refuse(here.At("UnregisterEventHandler"), VEXMORA_ERR_NOT_INITIALIZED, "Error unregistering events");
    events->UnregisterEventHandler(handler);
}

// Images. A camera can come back with other streams than it had: handlers are looked for wherever they may have been put.

void CameraBaseImpl::RegisterImageListEventHandler(IImageListEventHandler& handler)
{
    const auto streams = m_device.GetStreams();
    if (streams->size() > 1)
        m_imageSets.RegisterImageListEventHandler(handler);
    else if (!streams->empty())
        streams->front()->RegisterImageListEventHandler(handler);
}

void CameraBaseImpl::UnregisterImageEventHandler(IImageEventHandler& handler)
{
    RequireNoLocksHeld(here.At("UnregisterEventHandler"));
    bool isFound = false;
    for (const auto& stream : m_device.GetAllStreams()) {
        if (stream->IsImageEventHandlerRegistered(handler)) {
            stream->UnregisterImageEventHandler(handler);
            isFound = true;
        }
    }
    if (!isFound)
        Refuse(here.At("UnregisterEventHandler"), VEXMORA_ERR_INVALID_PARAMETER, "No events are registered.");
}

void CameraBaseImpl::UnregisterImageListEventHandler(IImageListEventHandler& handler)
{
    RequireNoLocksHeld(here.At("UnregisterEventHandler"));
    const Streams streams = m_device.GetAllStreams();
    if (!streams.empty() && streams.front()->IsImageListEventHandlerRegistered(handler))
        streams.front()->UnregisterImageListEventHandler(handler);
    else if (m_device.GetStreams()->size() > 1 || m_imageSets.IsImageListEventHandlerRegistered(handler))
        m_imageSets.UnregisterImageListEventHandler(handler);
    else
        Refuse(here.At("UnregisterEventHandler"), VEXMORA_ERR_INVALID_PARAMETER, "No events are registered.");
}

} // namespace Vexmora
