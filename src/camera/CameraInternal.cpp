#include <camera/CameraInternal.h>

namespace Vexmora {

CameraInternal::CameraInternal(CameraOwner& owner, const std::string& deviceId)
{
    m_impl = std::make_shared<CameraBaseImpl>(owner, deviceId);
    // Without a description, or without a stream, the members stay unbound.
    if (GenApi::INodeMap* const device = m_impl->GetDevice().GetNodeMap())
        deviceView = *device;
    const auto streams = m_impl->GetDevice().GetStreams();
    if (GenApi::INodeMap* const stream = streams->empty() ? nullptr : streams->front()->FindNodeMap())
        streamView = *stream;
}

void CameraInternal::Init()
{
    const CameraBaseImpl::Initialisation initialisation(*m_impl);
    Camera::Init();
}

void CameraInternal::Reconnect()
{
    const CameraBaseImpl::Initialisation initialisation(*m_impl);
    if (m_impl->ResetDeviceAccessStatus())
        Init();
}

} // namespace Vexmora
