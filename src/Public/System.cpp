/*
 * Gives clients a System object that borrows the one SystemImpl between GetInstance and
 * ReleaseInstance. A non-null m_impl means that this object still holds its share; once it is
 * null, operations that go through Ask raise an error. A mutex keeps taking and releasing the
 * system apart. Operations by which a client lets go use AskToLetGo, which skips even the null
 * check when the process is cut off.
 */
#include <core/AwaitedThread.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <core/LoggerWrapper.h>
#include <core/ProcessEnd.h>
#include <core/PtrInternal.h>
#include <transport/SystemImpl.h>
#include <vexmora/System.h>

namespace Vexmora {

static const Place here{"Public\\System.cpp", "Vexmora::System::"};

/// Makes GetInstance wait while the last ReleaseInstance closes the cameras, so that the caller gets a new system.
static std::mutex comingAndGoing;

/// Runs an operation, unless the object has let go of the system.
template <class Call>
static decltype(auto) Ask(SystemImpl* system, const char* operation, Call&& call, int line = __builtin_LINE())
{
    // The line comes from the default argument, which is evaluated where Ask is called, so the
    // error names the public method's line and not this one.
    if (!system)
        Raise(here.At(operation, line), VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::SystemNotInitialized(), {}, Priority::Fatal);
    return Forward(
        here, operation, [&]() -> decltype(auto) { return call(*system); }, line);
}

/// `Ask` for the operations by which a client lets go; see `LetGo`.
template <class Call>
static void AskToLetGo(SystemImpl* system, const char* operation, Call&& call, int line = __builtin_LINE())
{
    // Outside a cut-off process the null check still applies: unregistering a handler after
    // ReleaseInstance raises an error.
    if (!ProcessEnd::IsCutOff())
        Ask(system, operation, call, line);
}

System::System() = default;

System::~System()
{
    // A destructor is noexcept by default, so an exception that left it would end the process.
    // When ReleaseInstance is refused, LeaveInstance gives up the share instead, without the
    // clean-up function.
    try {
        ReleaseInstance();
    } catch (const Exception&) {
        SystemImpl::LeaveInstance(); // the refusal is in the log
    }
}

SystemPtr System::GetInstance()
{
    std::string reason;
    try {
        // If a later step throws, this shared_ptr destroys the object, and the destructor gives
        // back whatever share m_impl holds by then.
        const std::shared_ptr<System> system(new System);
        {
            // The lock has to end with this block. Should GetTLNodeMap fail below, the destructor
            // runs ReleaseInstance, which takes the same mutex; a std::mutex still held by this
            // thread would never be granted again.
            const auto turn = LockUnlessAwaited(comingAndGoing);
            system->m_impl = SystemImpl::GetInstance();
        }
        // GetTLNodeMap goes through Ask, so m_impl must be set by now.
        system->systemView = system->GetTLNodeMap();
        return PtrInternal<SystemPtr>(system);
    } catch (const Exception& failure) {
        reason = failure.GetErrorMessage();
    } catch (const std::system_error& refusal) {
        // This handler must stand before the one for std::exception, its base class, which would
        // otherwise catch the failure and lose the reason.
        reason = DescribeRefusal(refusal);
    } catch (const std::exception&) {
        // The failure has no message that a client could use.
    }
    // The failures caught above end here with one error code. Without a reason the message is just
    // its first line and the line break.
    Raise(here.At("GetInstance"), VEXMORA_ERR_ABORT, "System instance cannot be acquired.\n" + reason, {}, Priority::Fatal);
}

void System::ReleaseInstance()
{
    // A second call finds m_impl null and does nothing, so the destructor may follow an explicit
    // release.
    if (m_impl && !ProcessEnd::IsCutOff()) {
        const auto turn = LockUnlessAwaited(comingAndGoing);
        SystemImpl::ReleaseInstance([](SystemImpl& system) { system.CleanUp(); });
    }
    // Reached only if the release didn't throw; after a refusal the object keeps its share and the
    // caller can try again. In a cut-off process the pointer is dropped without a release.
    m_impl = nullptr;
}

ProducerList System::GetProducers(bool updateProducers)
{
    return Ask(m_impl, "GetProducers", [&](SystemImpl& system) {
        // Logged inside the call, so a request to a released system leaves no such line.
        LoggerWrapper::LoggingDebug("Vexmora: GetProducers()");
        return system.GetProducers(updateProducers);
    });
}

bool System::UpdateProducers(gcstring path)
{
    return Ask(m_impl, "UpdateProducers", [&](SystemImpl& system) {
        LoggerWrapper::LoggingDebug("Vexmora: UpdateProducers()");
        return system.UpdateProducers(path.c_str());
    });
}

InterfaceList System::GetInterfaces(bool updateInterfaces)
{
    return Ask(m_impl, "GetInterfaces", [&](SystemImpl& system) {
        LoggerWrapper::LoggingDebug("Vexmora: GetInterface()");
        return system.GetInterfaces(updateInterfaces);
    });
}

void System::UpdateInterfaceList()
{
    Ask(m_impl, "UpdateInterfaceList", [](SystemImpl& system) { system.UpdateInterfaceList(); });
}

CameraList System::GetCameras(bool updateInterfaces, bool updateCameras)
{
    return Ask(m_impl, "GetCameras", [&](SystemImpl& system) {
        LoggerWrapper::LoggingDebug("Vexmora: GetCameras()");
        return system.GetCameras(updateInterfaces, updateCameras);
    });
}

bool System::UpdateCameras(bool updateInterfaces)
{
    return Ask(m_impl, "UpdateCameras", [&](SystemImpl& system) { return system.UpdateCameras(updateInterfaces); });
}

void System::RegisterEventHandler(EventHandler& handler, bool updateInterfaces)
{
    Ask(m_impl, "RegisterEventHandler", [&](SystemImpl& system) { system.RegisterEventHandler(handler, updateInterfaces); });
}

void System::UnregisterEventHandler(EventHandler& handler)
{
    AskToLetGo(m_impl, "UnregisterEventHandler", [&](SystemImpl& system) { system.UnregisterEventHandler(handler); });
}

void System::RegisterLoggingEventHandler(LoggingEventHandler& handler)
{
    Ask(m_impl, "RegisterLoggingEventHandler", [&](SystemImpl& system) { system.RegisterLoggingEventHandler(handler); });
}

void System::UnregisterAllLoggingEventHandlers()
{
    AskToLetGo(m_impl, "UnregisterAllLoggingEventHandlers",
               [](SystemImpl& system) { system.UnregisterAllLoggingEventHandlers(); });
}

void System::UnregisterLoggingEventHandler(LoggingEventHandler& handler)
{
    AskToLetGo(m_impl, "UnregisterLoggingEventHandler",
               [&](SystemImpl& system) { system.UnregisterLoggingEventHandler(handler); });
}

void System::SetLoggingEventPriorityLevel(VexmoraLogLevel level)
{
    Ask(m_impl, "SetLoggingEventPriorityLevel", [&](SystemImpl& system) { system.SetLoggingEventPriorityLevel(level); });
}

VexmoraLogLevel System::GetLoggingEventPriorityLevel()
{
    return Ask(m_impl, "GetLoggingEventPriorityLevel", [](SystemImpl& system) { return system.GetLoggingEventPriorityLevel(); });
}

bool System::IsInUse()
{
    return Ask(m_impl, "IsInUse", [](SystemImpl& system) {
        // A cut-off process counts as not in use, and the system isn't questioned. Otherwise the
        // first yes ends the search. Ask has checked for null before, so a released system raises
        // an error in either case.
        return !ProcessEnd::IsCutOff() && (system.IsProducerInUse() || system.IsInterfaceInUse() || system.IsCameraInUse());
    });
}

void System::SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime,
                               bool requestResults, uint32_t* resultCount, ActionCommandResult* results)
{
    Ask(m_impl, "SendActionCommand", [&](SystemImpl& system) {
        system.SendActionCommand(deviceKey, groupKey, groupMask, actionTime, requestResults, resultCount, results);
    });
}

// Needs no system, so it answers after ReleaseInstance too.
const LibraryVersion System::GetLibraryVersion() { return {4, 3, 0, 190}; }

GenApi::INodeMap& System::GetTLNodeMap() const
{
    return Ask(m_impl, "GetTLNodeMap", [](SystemImpl& system) -> GenApi::INodeMap& { return system.GetTLNodeMap(); });
}

} // namespace Vexmora
