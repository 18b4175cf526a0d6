#include <transport/SystemImpl.h>

#include <core/CPPLogger.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <core/LoggerWrapper.h>
#include <core/ProcessEnd.h>
#include <core/PtrInternal.h>
#include <events/Callback.h>
#include <gentl/OpenModule.h>
#include <vexmora/GenICam/GCUtilities.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <pthread.h>
#include <thread>

namespace Vexmora {

static const Place here{"SystemImpl.cpp", "Vexmora::SystemImpl::"};

namespace {

constexpr const char* ownProducerFile = "Vexmora_GenTL_v140.cti";
constexpr const char* ownProducerVariable = "VEXMORA_GENTL64_CTI_VS140";

CPPLogger& Logger() { return CPPLogger::GetLoggerInstance(LOGGER_LIBRARY); }

std::vector<std::filesystem::path> GetProducerFolders()
{
    GenICam::gcstring value;
    GenICam::gcstring_vector listed;
    if (GenICam::GetValueOfEnvironmentVariable("GENICAM_GENTL64_PATH", value))
        GenICam::Tokenize(value, listed, ";:");
    std::vector<std::filesystem::path> folders;
    for (const gcstring& folder : listed)
        folders.emplace_back(folder.c_str());
    return folders;
}

/// The producers on the search path that the library works with. The log names the others.
std::vector<std::string> FindProducers()
{
    std::vector<std::string> paths;
    for (const std::filesystem::path& folder : GetProducerFolders()) {
        std::error_code failure;
        for (const auto& entry : std::filesystem::directory_iterator(folder, failure)) {
            const std::string path = entry.path().string();
            if (IsPendrake2(path) && path.ends_with(".cti"))
                paths.push_back(path);
            else if (path.ends_with(".cti"))
                LoggerWrapper::LoggingInfo("Producer passed over, as it isn't supported: " + path);
        }
        if (failure)
            LoggerWrapper::LoggingInfo("No producers from " + folder.string() + ": " + failure.message());
    }
    return paths;
}

// The end of a process whose clients haven't let go

std::mutex endMutex; // guards the pointer, and keeps the system alive while it is closed
SystemImpl* openSystem = nullptr;

void CloseOpenSystem()
{
    std::lock_guard lock(endMutex);
    if (SystemImpl* const system = std::exchange(openSystem, nullptr))
        system->Close();
    WaitForAllClientCalls(); // global handlers are destroyed next, and unregistering them no longer waits
}

/// Stops the cameras and the threads that wait inside the producers, before the producers' static objects are destroyed.
///
/// Closing has a thread of its own, which is left behind after a time limit: it may be waiting for a lock that is held by a
/// callback that never returns, such as the one that has called exit().
void CloseAtExit()
{
    if (ProcessEnd::IsCutOff() || !GenTLProducer::IsAnyLoaded())
        return;
    ProcessEnd::Begin(std::chrono::milliseconds(1500));
    try {
        std::packaged_task<void()> close(CloseOpenSystem);
        const std::future<void> closed = close.get_future();
        std::thread thread(std::move(close));
        if (closed.wait_for(std::chrono::seconds(3)) == std::future_status::ready)
            thread.join();
        else
            thread.detach();
    } catch (const std::exception&) {
        // Without a thread the cameras stay as they are; the process still ends.
    }
    ProcessEnd::CutOff();
    // A callback that has returned too late may just be letting go of the last image, and with it of the producer.
    OpenModule::WaitForClosings(std::chrono::seconds(1));
}

void CutOffChild()
{
    if (GenTLProducer::IsAnyLoaded())
        ProcessEnd::CutOff();
}

std::shared_ptr<ProducerInternal> LoadProducer(const std::string& path, const std::string& environmentVariable = {})
{
    [[maybe_unused]] static const int once = pthread_atfork(nullptr, nullptr, CutOffChild);
    auto producer = ProducerInternal::Load(path, environmentVariable);
    std::atexit(CloseAtExit); // what is registered later runs earlier: this runs before the destructors of the new producer
    return producer;
}

} // namespace

SystemImpl::SystemImpl()
{
    try {
        m_producers.push_back(LoadProducer(ownProducerFile, ownProducerVariable));
    } catch (const Exception& failure) {
        Raise(here.At("CreateProducer"), failure.GetError(),
              std::string("Could not load producer. Make sure that the environment variable ") + ownProducerVariable +
                  " exists, and points to the location of the file " + ownProducerFile,
              {}, Priority::Warning);
    }
    UpdateProducers();
    std::lock_guard lock(endMutex);
    openSystem = this;
}

SystemImpl::~SystemImpl()
{
    std::lock_guard lock(endMutex);
    openSystem = nullptr;
}

/// Unregisters the logging handlers that clients have left registered: they may be destroyed once the system has gone.
void SystemImpl::ForgetLoggingHandlers()
{
    UnregisterAllLoggingEventHandlers();
    InterfaceImpl::UnregisterAllLoggingEventHandlers();
}

void SystemImpl::Close()
{
    ForgetLoggingHandlers();
    for (const SharedProducer& producer : GetAll())
        producer->GetImpl().Close();
}

std::vector<SystemImpl::SharedProducer> SystemImpl::GetAll()
{
    std::lock_guard lock(m_mutex);
    return m_producers;
}

void SystemImpl::CleanUp()
{
    const auto refuseIf = [](bool isInUse, const std::string& what, int line = __builtin_LINE()) {
        if (isInUse)
            Raise(here.At("CleanUp", line), VEXMORA_ERR_RESOURCE_IN_USE,
                  "Can't clear a " + what + " because something still holds a reference to the " + what, {}, Priority::Fatal);
    };
    if (AwaitedThread::IsThis())
        AwaitedThread::Refuse(here.At("ReleaseInstance"));
    refuseIf(IsCameraInUse(), "camera");
    refuseIf(IsInterfaceInUse(), "interface");
    refuseIf(IsProducerInUse(), "producer");
    ForgetLoggingHandlers();
    for (const SharedProducer& producer : GetAll()) {
        producer->GetImpl().StopEvents();
        producer->GetImpl().ReleaseInstance();
    }
}

// Producers

bool SystemImpl::UpdateProducers(const std::string& path)
{
    if (path.empty()) {
        bool isAnyNew = false;
        for (const std::string& found : FindProducers())
            isAnyNew |= Load(found);
        return isAnyNew;
    }
    if (!IsPendrake2(path))
        return false;
    if (Load(path))
        return true;
    const auto folders = GetProducerFolders();
    return std::any_of(folders.begin(), folders.end(), [&](const std::filesystem::path& folder) {
        std::error_code ignored;
        return std::filesystem::exists(folder / path, ignored) && Load((folder / path).string());
    });
}

/// Gives false for a producer that is loaded already or can't be loaded, and on an awaited thread.
bool SystemImpl::Load(const std::string& path)
{
    if (AwaitedThread::IsThis())
        return false;
    std::lock_guard loading(m_loading);
    for (const SharedProducer& producer : GetAll())
        if (producer->GetImpl().GetProducerFilePath() == path)
            return false;
    try {
        const SharedProducer producer = LoadProducer(path);
        std::lock_guard lock(m_mutex);
        m_producers.push_back(producer);
        return true;
    } catch (const Exception& failure) {
        LogTrace(here.At("UpdateProducers"), Priority::Warning,
                 "Unable to load producer with path = " + path + ". " + failure.what(), VEXMORA_ERR_NOT_AVAILABLE);
        return false;
    }
}

ProducerList SystemImpl::GetProducers(bool updateProducers)
{
    if (updateProducers)
        UpdateProducers();
    ProducerList producers;
    for (const SharedProducer& producer : GetAll())
        producers.Add(PtrInternal<ProducerPtr>(producer));
    return producers;
}

bool SystemImpl::IsProducerInUse()
{
    std::lock_guard lock(m_mutex);
    return std::any_of(m_producers.begin(), m_producers.end(),
                       [](const SharedProducer& producer) { return producer.use_count() > 1; });
}

GenApi::INodeMap& SystemImpl::GetTLNodeMap() { return GetAll().front()->GetTLNodeMap(); }

void SystemImpl::SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime,
                                   bool requestResults, uint32_t* resultCount, ActionCommandResult* results)
{
    GetAll().front()->SendActionCommand(deviceKey, groupKey, groupMask, actionTime, requestResults, resultCount, results);
}

// What every producer is asked

/// Gives whether any producer answers true.
template <class Question>
bool SystemImpl::AskAll(Question&& question)
{
    bool isAny = false;
    ForAll(GetAll(), [&](const SharedProducer& producer) { isAny |= question(producer->GetImpl()); });
    return isAny;
}

InterfaceList SystemImpl::GetInterfaces(bool updateInterfaces)
{
    InterfaceList interfaces;
    for (const SharedProducer& producer : GetAll()) {
        const InterfaceList found = producer->GetInterfaces(updateInterfaces);
        interfaces.Append(&found);
    }
    return interfaces;
}

CameraList SystemImpl::GetCameras(bool updateInterfaces, bool updateCameras)
{
    if (updateCameras)
        UpdateCameras(updateInterfaces, std::launch::async);
    else if (updateInterfaces)
        UpdateInterfaceList();
    CameraList cameras;
    for (const SharedProducer& producer : GetAll())
        cameras.Append(producer->GetImpl().GetCameras(false, false));
    if (updateCameras && cameras.GetSize() == 0)
        for (const SharedProducer& producer : GetAll())
            producer->GetImpl().RaiseRefusal();
    return cameras;
}

bool SystemImpl::UpdateInterfaceList()
{
    return AskAll([](ProducerImpl& producer) { return producer.UpdateInterfaceList(); });
}

bool SystemImpl::UpdateCameras(bool updateInterfaces, std::launch polling)
{
    ForAll(GetAll(), [&](const SharedProducer& producer) { producer->GetImpl().SearchCameras(updateInterfaces, polling); });
    return AskAll([](ProducerImpl& producer) { return producer.TakeCameraChange(); });
}

bool SystemImpl::IsInterfaceInUse()
{
    return AskAll([](ProducerImpl& producer) { return producer.IsInterfaceInUse(); });
}

bool SystemImpl::IsCameraInUse()
{
    return AskAll([](ProducerImpl& producer) { return producer.IsCameraInUse(); });
}

// Clients' handlers

static bool IsForSystem(EventHandler& handler)
{
    const EventType type = handler.GetEventType();
    return type == VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL || type == VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL;
}

void SystemImpl::RegisterEventHandler(EventHandler& handler, bool updateInterfaces)
{
    if (!IsForSystem(handler))
        Raise(here.At("RegisterEventHandler"), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The event handler type is invalid to be registered on system. ",
                                                  "evtHandlerToRegister"));
    for (const SharedProducer& producer : GetAll())
        producer->GetImpl().RegisterEventHandler(handler, updateInterfaces, true);
}

void SystemImpl::UnregisterEventHandler(EventHandler& handler)
{
    if (!IsForSystem(handler))
        Raise(here.At("UnregisterEventHandler"), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidParameterName("The event handler type is invalid to be unregistered on system. ",
                                                  "evtHandlerToUnregister"));
    std::exception_ptr refusal;
    bool isDone = false; // producers that were loaded later don't know the handler
    for (const SharedProducer& producer : GetAll()) {
        try {
            producer->GetImpl().UnregisterEventHandler(handler, true);
            isDone = true;
        } catch (const Exception&) {
            refusal = std::current_exception();
        }
    }
    if (!isDone)
        std::rethrow_exception(refusal);
}

// Producers also hand on the messages of the library, to each handler once.

void SystemImpl::RegisterLoggingEventHandler(LoggingEventHandler& handler)
{
    for (const SharedProducer& producer : GetAll())
        producer->GetImpl().RegisterLoggingEventHandler(handler);
    m_loggingHandlers.Register(handler);
}

void SystemImpl::UnregisterLoggingEventHandler(LoggingEventHandler& handler)
{
    for (const SharedProducer& producer : GetAll())
        producer->GetImpl().UnregisterLoggingEventHandler(handler);
    m_loggingHandlers.Unregister(handler);
    if (m_loggingHandlers.IsEmpty())
        CPPLogger::ClearLoggingCallbacks(); // also for the handlers of single producers
}

void SystemImpl::UnregisterAllLoggingEventHandlers()
{
    for (const SharedProducer& producer : GetAll())
        producer->GetImpl().UnregisterAllLoggingEventHandlers();
    m_loggingHandlers.UnregisterAll();
}

void SystemImpl::SetLoggingEventPriorityLevel(VexmoraLogLevel level)
{
    for (const SharedProducer& producer : GetAll())
        producer->GetImpl().SetLoggingCallbackPriorityLevel(level);
    Logger().SetCallbackPriority(level);
}

VexmoraLogLevel SystemImpl::GetLoggingEventPriorityLevel()
{
    int lowest = std::min<int>(VEXMORA_LOG_LEVEL_NOTSET, Logger().GetCallbackPriority());
    for (const SharedProducer& producer : GetAll())
        lowest = std::min<int>(lowest, producer->GetImpl().GetLoggingCallbackPriorityLevel());
    return VexmoraLogLevel(lowest);
}

} // namespace Vexmora
