/*
 * Passes the calls on an interface to its InterfaceImpl. Queries, updates and commands go through
 * Forward with the operation's name, while the two functions that unregister handlers go through
 * LetGo and so do nothing in a process that is cut off.
 */
#include <Public/LetGo.h>
#include <core/Failure.h>
#include <transport/InterfaceImpl.h>
#include <vexmora/Interface.h>

namespace Vexmora {

static const Place here{"Public\\Interface.cpp", "Vexmora::Interface::"};

Interface::Interface() = default;
Interface::~Interface() = default;

// Goes straight to the implementation, so a failure here wouldn't carry an operation name from
// this class.
bool Interface::IsValid() { return m_impl->IsValid(); }

CameraList Interface::GetCameras(bool updateCameras) const
{
    return Forward(here, "GetCameras", [&] { return m_impl->GetCameras(updateCameras); });
}

ProducerPtr Interface::GetProducer() const
{
    return Forward(here, "GetProducer", [&] { return m_impl->GetProducer(); });
}

bool Interface::UpdateCameras()
{
    return Forward(here, "UpdateCameras", [&] { return m_impl->UpdateCameras(); });
}

GenApi::INodeMap& Interface::GetTLNodeMap() const
{
    // The return type must be spelled out: a lambda would otherwise deduce a value and try to copy
    // the node map.
    return Forward(here, "GetTLNodeMap", [&]() -> GenApi::INodeMap& { return m_impl->GetNodeMap(); });
}

void Interface::RegisterEventHandler(EventHandler& handler)
{
    Forward(here, "RegisterEventHandler", [&] { m_impl->RegisterEventHandler(handler); });
}

void Interface::UnregisterEventHandler(EventHandler& handler)
{
    LetGo(here, "UnregisterEventHandler", [&] { m_impl->UnregisterEventHandler(handler); });
}

void Interface::UnregisterAllLoggingEventHandlers()
{
    // Calls a static function, so the effect doesn't depend on which interface is asked.
    LetGo(here, "UnregisterAllLoggingEventHandlers", [] { InterfaceImpl::UnregisterAllLoggingEventHandlers(); });
}

bool Interface::IsCameraInUse() const
{
    return Forward(here, "IsCameraInUse", [&] { return m_impl->IsCameraInUse(); });
}

void Interface::SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime,
                                  bool requestResults, uint32_t* resultCount, ActionCommandResult* results) const
{
    Forward(here, "SendActionCommand",
            [&] { m_impl->SendActionCommand(deviceKey, groupKey, groupMask, actionTime, requestResults, resultCount, results); });
}

} // namespace Vexmora
