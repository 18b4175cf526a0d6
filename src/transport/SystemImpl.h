#pragma once

#include <core/Singleton.h>
#include <transport/ProducerInternal.h>
#include <vexmora/ProducerList.h>

#include <future>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace Vexmora {

/// The one system behind every System object: all loaded producers. It passes each question on to all of them, in the order in
/// which they were loaded; the library's own comes first.
class SystemImpl : public Singleton<SystemImpl>
{
public:
    /// Loads the library's own producer and those on the search path.
    /// @throws Exception: its own can't be loaded
    SystemImpl();
    ~SystemImpl() override;

    /// Refuses while clients hold cameras, interfaces or producers; else closes everything that the producers have open. A system
    /// that is used again afterwards opens it again.
    void CleanUp();
    /// Closes everything for good, whoever still holds it.
    void Close();

    ProducerList GetProducers(bool updateProducers);
    /// Loads those on the search path that aren't loaded yet, or the one at a path. Gives whether there was any.
    bool UpdateProducers(const std::string& path = {});
    InterfaceList GetInterfaces(bool updateInterfaces);
    bool UpdateInterfaceList();
    CameraList GetCameras(bool updateInterfaces, bool updateCameras);
    bool UpdateCameras(bool updateInterfaces, std::launch polling = std::launch::deferred);
    GenApi::INodeMap& GetTLNodeMap();
    void SendActionCommand(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime, bool requestResults,
                           uint32_t* resultCount, ActionCommandResult* results);

    bool IsProducerInUse();
    bool IsInterfaceInUse();
    bool IsCameraInUse();

    void RegisterEventHandler(EventHandler& handler, bool updateInterfaces);
    void UnregisterEventHandler(EventHandler& handler);

    void RegisterLoggingEventHandler(LoggingEventHandler& handler);
    void UnregisterLoggingEventHandler(LoggingEventHandler& handler);
    void UnregisterAllLoggingEventHandlers();
    void SetLoggingEventPriorityLevel(VexmoraLogLevel level);
    VexmoraLogLevel GetLoggingEventPriorityLevel();

private:
    using SharedProducer = std::shared_ptr<ProducerInternal>;

    std::vector<SharedProducer> GetAll();
    template <class Question>
    bool AskAll(Question&& question);
    bool Load(const std::string& path);
    void ForgetLoggingHandlers();

    std::mutex m_loading; ///< held while a producer is loaded

    std::mutex m_mutex; ///< guards the list; nothing is called while it is held
    std::vector<SharedProducer> m_producers;

    LoggingHandlers m_loggingHandlers; ///< remembers who is registered with the system; the producers' list calls them
};

} // namespace Vexmora
