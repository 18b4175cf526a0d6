#include <camera/CameraInternal.h>

#include <core/Failure.h>
#include <core/LogEventHold.h>

#include <utility>

namespace Vexmora {

static const Place here{"CameraInternal.cpp", "Vexmora::CameraInternal::"};

CameraInternal::CameraInternal(CameraOwner& owner, const std::string& deviceId)
{
    m_impl = std::make_shared<CameraBaseImpl>(owner, deviceId);
    // Without a description, or without a stream, the members stay unbound.
    if (GenApi::INodeMap* const device = m_impl->GetDevice().GetNodeMap())
        deviceView = *device;
    BindStreamView();
}

/// Binds the view only once: a stream keeps its node map from then on, and other threads may be using the members.
void CameraInternal::BindStreamView()
{
    const auto streams = m_impl->GetDevice().GetStreams();
    GenApi::INodeMap* const stream = streams->empty() ? nullptr : streams->front()->FindNodeMap();
    if (stream && !std::exchange(m_hasStreamView, true))
        streamView = *stream;
}

void CameraInternal::Init()
{
    const LogEventHold hold;
    m_impl->RequireNoLocksHeld(here.At("Init"));
    const CameraBaseImpl::Initialisation initialisation(*m_impl, CameraLock::Caller::Client);
    InitWithStreams();
}

void CameraInternal::InitWithStreams()
{
    Camera::Init();
    BindStreamView(); // a device that gave no access at first has its streams only now
}

void CameraInternal::Reconnect()
{
    const LogEventHold hold;
    const CameraBaseImpl::Initialisation initialisation(*m_impl, CameraLock::Caller::Library);
    const bool wasInitialised = m_impl->ResetDeviceAccessStatus();
    BindStreamView();
    if (wasInitialised)
        InitWithStreams();
}

} // namespace Vexmora
