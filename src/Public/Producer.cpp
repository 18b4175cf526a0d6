/*
 * Passes the calls on a producer to its ProducerImpl, which holds the state. Ordinary operations
 * go through Forward. Those that unregister handlers, stop the event threads or release the
 * instance go through LetGo, so that they succeed without doing anything in a process that is cut
 * off. The last two also refuse to run on a thread that they would have to wait for.
 */
#include <Public/LetGo.h>
#include <core/AwaitedThread.h>
#include <core/Failure.h>
#include <transport/ProducerImpl.h>
#include <vexmora/Producer.h>

namespace Vexmora {

static const Place here{"Public\\Producer.cpp", "Vexmora::Producer::"};

Producer::Producer() = default;
Producer::~Producer() = default;

// The gcstring is built from the characters of the path, so the caller gets a copy of its own.
gcstring Producer::GetProducerFilePath() { return m_impl->GetProducerFilePath().c_str(); }

InterfaceList Producer::GetInterfaces(bool updateInterfaces)
{
    return Forward(here, "GetInterfaces", [&] { return m_impl->GetInterfaces(updateInterfaces); });
}

CameraList Producer::GetCameras(bool updateInterfaces, bool updateCameras)
{
    return Forward(here, "GetCameras", [&] { return m_impl->GetCameras(updateInterfaces, updateCameras); });
}

bool Producer::UpdateCameras(bool updateInterfaces)
{
    return Forward(here, "UpdateCameras", [&] { return m_impl->UpdateCameras(updateInterfaces); });
}

void Producer::UpdateInterfaceList()
{
    Forward(here, "UpdateInterfaceList", [&] { m_impl->UpdateInterfaceList(); });
}

GenApi::INodeMap& Producer::GetTLNodeMap()
{
    return Forward(here, "GetTLNodeMap", [&]() -> GenApi::INodeMap& { return m_impl->GetTLNodeMap(); });
}

void Producer::RegisterEventHandler(EventHandler& handler, bool updateInterfaces)
{
    // The closing false is the same in UnregisterEventHandler, so registering and unregistering
    // ask the implementation alike.
    Forward(here, "RegisterEventHandler", [&] { m_impl->RegisterEventHandler(handler, updateInterfaces, false); });
}

void Producer::UnregisterEventHandler(EventHandler& handler)
{
    LetGo(here, "UnregisterEventHandler", [&] { m_impl->UnregisterEventHandler(handler, false); });
}

void Producer::RegisterLoggingEventHandler(LoggingEventHandler& handler)
{
    Forward(here, "RegisterLoggingEventHandler", [&] { m_impl->RegisterLoggingEventHandler(handler); });
}

void Producer::UnregisterAllLoggingEventHandlers()
{
    LetGo(here, "UnregisterAllLoggingEventHandlers", [&] { m_impl->UnregisterAllLoggingEventHandlers(); });
}

void Producer::UnregisterLoggingEventHandler(LoggingEventHandler& handler)
{
    LetGo(here, "UnregisterLoggingEventHandler", [&] { m_impl->UnregisterLoggingEventHandler(handler); });
}

void Producer::SetLoggingCallbackPriorityLevel(VexmoraLogLevel level)
{
    Forward(here, "SetLoggingCallbackPriorityLevel", [&] { m_impl->SetLoggingCallbackPriorityLevel(level); });
}

VexmoraLogLevel Producer::GetLoggingCallbackPriorityLevel()
{
    return Forward(here, "GetLoggingCallbackPriorityLevel", [&] { return m_impl->GetLoggingCallbackPriorityLevel(); });
}

bool Producer::IsInterfaceInUse()
{
    return Forward(here, "IsInterfaceInUse", [&] { return m_impl->IsInterfaceInUse(); });
}

bool Producer::IsCameraInUse()
{
    return Forward(here, "IsCameraInUse", [&] { return m_impl->IsCameraInUse(); });
}

void Producer::SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime,
                                 bool requestResults, uint32_t* resultCount, ActionCommandResult* results)
{
    Forward(here, "SendActionCommand",
            [&] { m_impl->SendActionCommand(deviceKey, groupKey, groupMask, actionTime, requestResults, resultCount, results); });
}

/// These two wait for the producer's event threads and for the callbacks that run there.
static void RequireNoAwaitedThread(const Site& site)
{
    // A thread can't wait for its own end. If an event callback called ReleaseInstance, the
    // release would wait for the callback and the callback for the release, and neither would
    // return.
    if (AwaitedThread::IsThis())
        AwaitedThread::Refuse(site);
}

void Producer::StopInternalEventHandler()
{
    // The check stands inside the LetGo call, so in a process that is cut off it is skipped along
    // with the stop, and even an awaited thread gets no refusal.
    LetGo(here, "StopInternalEventHandler", [&] {
        RequireNoAwaitedThread(here.At("StopInternalEventHandler"));
        m_impl->StopInternalEventHandler();
    });
}

void Producer::ReleaseInstance()
{
    LetGo(here, "ReleaseInstance", [&] {
        // The check comes first, so a refused release leaves the implementation as it was.
        RequireNoAwaitedThread(here.At("ReleaseInstance"));
        // Unlike System::ReleaseInstance, this leaves m_impl in place.
        m_impl->ReleaseInstance();
    });
}

} // namespace Vexmora
