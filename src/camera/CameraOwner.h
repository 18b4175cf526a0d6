#pragma once

#include <gentl/OpenModule.h>
#include <vexmora/Handles.h>

#include <string>

namespace Vexmora {

namespace GenApi {
class INodeMap;
}

/// What a camera asks of the interface that it is attached to. The interface implements this, and calls CameraBaseImpl::Detach on
/// every camera that somebody still holds before it goes.
///
/// A camera asks on any thread while holding locks of its own: the answers must not take locks under which cameras are used.
class CameraOwner
{
public:
    /// The open interface: through it the camera opens its device.
    virtual ModuleHandle GetModule() const = 0;
    virtual GenApi::INodeMap& GetNodeMap() const = 0;
    /// A new handle of the producer that the interface belongs to.
    virtual ProducerPtr GetProducer() const = 0;
    /// Held images have kept a camera's device open, with control: calls CameraBaseImpl::GiveUpControl once they are released.
    virtual void GiveUpControlLater(const std::string& deviceId, OpenModule::Observer device) = 0;

protected:
    ~CameraOwner() = default;
};

} // namespace Vexmora
