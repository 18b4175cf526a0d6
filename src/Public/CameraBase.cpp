/*
 * Passes the public camera calls on to CameraBaseImpl, many of them through Forward or LetGo under
 * the operation's name. Init, BeginAcquisition and the two calls that fetch images first raise an
 * error if ProcessEnd reports that the camera's threads are cut off; the state queries
 * IsInitialized, IsValid and IsStreaming then answer false instead. DeInit, EndAcquisition and the
 * removal of handlers go through LetGo without that refusal. Device and general event handlers are
 * checked by type before they reach the implementation.
 */
#include <Public/LetGo.h>
#include <camera/CameraBaseImpl.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <vexmora/CameraBase.h>
#include <vexmora/EventHandlers.h>

namespace Vexmora {

static const Place here{"Public\\CameraBase.cpp", "Vexmora::CameraBase::"};

/// Refuses what needs the camera's threads where they don't exist any more.
static void RequireReach(const char* operation, int line = __builtin_LINE())
{
    // The default argument __builtin_LINE() is evaluated at the call, so the error carries the
    // line in Init or GetNextImage, not one in this helper.
    if (ProcessEnd::IsCutOff())
        Raise(here.At(operation, line), VEXMORA_ERR_NOT_AVAILABLE,
              "Cameras can't be used while the process ends, nor in a child that was forked while the system was open.");
}

CameraBase::CameraBase() = default;
CameraBase::~CameraBase() = default;

// Initialisation

void CameraBase::Init()
{
    // Has to come first: after the cut-off the implementation must not be entered to start
    // anything.
    RequireReach("Init");
    Forward(here, "Init", [&] { m_impl->Init(); });
}

void CameraBase::DeInit()
{
    // No RequireReach here, so that a client's clean-up late in the process isn't answered with
    // that error.
    LetGo(here, "DeInit", [&] { m_impl->DeInit(); });
}

bool CameraBase::IsInitialized()
{
    // The order matters: && stops at the cut-off, so the implementation isn't asked at all then.
    return !ProcessEnd::IsCutOff() && Forward(here, "IsInitialized", [&] { return m_impl->IsInitialized(); });
}

bool CameraBase::IsValid() { return !ProcessEnd::IsCutOff() && m_impl->IsValid(); }

// What the camera holds

GenApi::INodeMap& CameraBase::GetNodeMap() const
{
    // The return type is spelled out because a lambda would otherwise deduce a plain INodeMap and
    // try to copy the map. The two node map getters below need it for the same reason.
    return Forward(here, "GetNodeMap", [&]() -> GenApi::INodeMap& { return m_impl->GetNodeMap(); });
}

GenApi::INodeMap& CameraBase::GetTLDeviceNodeMap() const
{
    return Forward(here, "GetTLDeviceNodeMap", [&]() -> GenApi::INodeMap& { return m_impl->GetGenTLNodeMap(); });
}

GenApi::INodeMap& CameraBase::GetTLStreamNodeMap(uint64_t streamIndex) const
{
    return Forward(here, "GetTLStreamNodeMap", [&]() -> GenApi::INodeMap& { return m_impl->GetStreamNodeMap(streamIndex); });
}

ProducerPtr CameraBase::GetProducer() const
{
    return Forward(here, "GetProducer", [&] { return m_impl->GetProducer(); });
}

// The text is converted by way of a C string, so it would end at the first null character.
gcstring CameraBase::GetDeviceID() { return m_impl->GetDeviceID().c_str(); }
// The unique ID is the device ID, so the two can be compared with each other.
gcstring CameraBase::GetUniqueID() { return GetDeviceID(); }
gcstring CameraBase::GetDeviceSerialNumber() { return m_impl->GetDeviceSerialNumber().c_str(); }

gcstring CameraBase::GetGuiXml() const
{
    // The gcstring is built inside the lambda, so a failure while copying the text is handled by
    // Forward too.
    return Forward(here, "GetGuiXml", [&] { return gcstring(m_impl->GetGuiXml().c_str()); });
}

unsigned int CameraBase::GetNumDataStreams()
{
    return Forward(here, "GetNumDataStreams", [&] { return m_impl->GetNumDataStreams(); });
}

unsigned int CameraBase::GetActiveNumDataStreams()
{
    return Forward(here, "GetActiveNumDataStreams", [&] { return m_impl->GetActiveNumDataStreams(); });
}

// The device

GenApi::_EAccessMode CameraBase::GetAccessMode() const { return m_impl->GetAccessMode(); }

void CameraBase::ReadPort(uint64_t address, void* buffer, uint64_t length)
{
    // The address comes first here, while PortNode::Read and the other GenApi ports take the
    // buffer first. Mind the order when passing a call from one to the other.
    Forward(here, "ReadPort", [&] { m_impl->ReadPort(address, buffer, length); });
}

void CameraBase::WritePort(uint64_t address, const void* buffer, uint64_t length)
{
    Forward(here, "WritePort", [&] { m_impl->WritePort(address, buffer, length); });
}

unsigned int CameraBase::DiscoverMaxPacketSize()
{
    return Forward(here, "DiscoverMaxPacketSize", [&] { return m_impl->DiscoverMaxPacketSize(); });
}

void CameraBase::ForceIP()
{
    Forward(here, "ForceIP", [&] { m_impl->ForceIP(); });
}

// Acquisition

void CameraBase::BeginAcquisition()
{
    // Acquisition depends on the camera's threads, so it is refused before the implementation is
    // touched.
    RequireReach("BeginAcquisition");
    Forward(here, "BeginAcquisition", [&] { m_impl->BeginAcquisition(); });
}

void CameraBase::EndAcquisition()
{
    // Ending is passed on even after the cut-off, where beginning is refused.
    LetGo(here, "EndAcquisition", [&] { m_impl->EndAcquisition(); });
}

bool CameraBase::IsStreaming() const { return !ProcessEnd::IsCutOff() && m_impl->IsStreaming(); }

ImagePtr CameraBase::GetNextImage(uint64_t grabTimeout, uint64_t streamIndex)
{
    // Checked before the wait starts: with the threads gone, no image could arrive within any
    // timeout.
    RequireReach("GetNextImage");
    return Forward(here, "GetNextImage", [&] { return m_impl->GetNextImage(grabTimeout, streamIndex); });
}

ImageList CameraBase::GetNextImageSync(uint64_t grabTimeout)
{
    RequireReach("GetNextImageSync");
    return Forward(here, "GetNextImageSync", [&] { return m_impl->GetNextImageSync(grabTimeout); });
}

unsigned int CameraBase::GetNumImagesInUse() { return m_impl->GetNumImagesInUse(); }

// Memory of the client's

BufferOwnership CameraBase::GetBufferOwnership() const { return m_impl->bufferOwnership; }
// Sets a plain field of the implementation; the call itself moves or frees no buffer.
void CameraBase::SetBufferOwnership(BufferOwnership ownership) { m_impl->bufferOwnership = ownership; }

uint64_t CameraBase::GetUserBufferCount() const
{
    return Forward(here, "GetUserBufferCount", [&] { return m_impl->GetUserBuffers().GetCount(); });
}

uint64_t CameraBase::GetUserBufferSize() const
{
    return Forward(here, "GetUserBufferSize", [&] { return m_impl->GetUserBuffers().GetSize(); });
}

uint64_t CameraBase::GetUserBufferTotalSize() const
{
    return Forward(here, "GetUserBufferTotalSize", [&] { return m_impl->GetUserBuffers().GetTotalSize(); });
}

void CameraBase::SetUserBuffers(void** const buffers, uint64_t count, uint64_t sizeOfEach)
{
    // Takes an array of count pointers, each to a buffer of sizeOfEach bytes. With count 3, the
    // array must hold three pointers.
    Forward(here, "SetUserBuffers", [&] { m_impl->GetUserBuffers().Set(buffers, count, sizeOfEach); });
}

void CameraBase::SetUserBuffers(void* const block, uint64_t totalSize)
{
    // Takes one block and its total size. No count is given, so dividing the block is left to the
    // implementation.
    Forward(here, "SetUserBuffers", [&] { m_impl->GetUserBuffers().Set(block, totalSize); });
}

// Events

bool CameraBase::IsValidEventHandlerType(EventType type)
{
    // Relies on the order of the enumerators, both ends included. An event type inserted between
    // the two becomes valid for cameras without a change here.
    return type >= VEXMORA_EVENT_DEVICE_EVENT && type <= VEXMORA_EVENT_LOGGING;
}

void CameraBase::RegisterEventHandler(ImageEventHandler& handler, uint64_t streamIndex)
{
    // No type check is needed, as the parameter already admits image handlers only.
    Forward(here, "RegisterEventHandler", [&] { m_impl->RegisterEventHandler(handler, streamIndex); });
}

/// Handlers of things that come and go belong on an interface or on the system.
static void RequireCameraHandler(bool isValid, const Site& site, const char* context, const char* parameter)
{
    // The site comes from the caller, so the error names the public method and not this helper.
    if (!isValid)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::InvalidParameterName(context, parameter));
}

static void RequireRegistrable(bool isValid, int line = __builtin_LINE())
{
    // Serves both overloads that check the type; the line default again points at the overload
    // that was called.
    RequireCameraHandler(isValid, here.At("RegisterEventHandler", line),
                         "The event handler type is invalid to be registered on device.", "evtHandlerToRegister");
}

void CameraBase::RegisterEventHandler(DeviceEventHandler& handler, const gcstring& eventName)
{
    // Done outside Forward, so a handler of the wrong type raises the error before the
    // implementation sees it.
    RequireRegistrable(IsValidEventHandlerType(handler.GetEventType()));
    Forward(here, "RegisterEventHandler", [&] { m_impl->RegisterEventHandler(handler, eventName.c_str()); });
}

void CameraBase::RegisterEventHandler(EventHandler& handler)
{
    RequireRegistrable(IsValidEventHandlerType(handler.GetEventType()));
    Forward(here, "RegisterEventHandler", [&] { m_impl->RegisterEventHandler(handler); });
}

void CameraBase::UnregisterEventHandler(EventHandler& handler)
{
    // The same range as for registering, so whatever could be registered here can be removed as
    // well.
    RequireCameraHandler(IsValidEventHandlerType(handler.GetEventType()), here.At("UnregisterEventHandler"),
                         "The event handler type is invalid to be unregistered on device.", "evtHandlerToUnregister");
    LetGo(here, "UnregisterEventHandler", [&] { m_impl->UnregisterEventHandler(handler); });
}

void CameraBase::UnregisterAllLoggingEventHandlers()
{
    LetGo(here, "UnregisterAllLoggingEventHandlers", [&] { m_impl->UnregisterAllLoggingEventHandlers(); });
}

} // namespace Vexmora
