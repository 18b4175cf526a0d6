#pragma once

#include <camera/CameraBaseImpl.h>
#include <vexmora/Camera.h>

#include <string>

namespace Vexmora {

/// Every camera that clients hold, as the library makes it for a device: the handle is PtrInternal<CameraPtr>(camera).
class CameraInternal : public Camera
{
public:
    /// Opens the device.
    /// @throws Exception: it can't be opened
    CameraInternal(CameraOwner& owner, const std::string& deviceId);

    void Init() override;

    /// The device is back under the same ID: opens it again and, when the client had initialised the camera, initialises it
    /// again with all its features. The camera is valid then, whatever else fails.
    /// @throws DeviceBlockedByImages: nothing has changed
    void Reconnect();

    CameraBaseImpl& GetImpl() const { return *m_impl; }
    const std::string& GetID() const { return m_impl->GetDeviceID(); }

private:
    void InitWithStreams();
    void BindStreamView();

    bool m_hasStreamView = false; // guarded by the camera's lock
};

} // namespace Vexmora
