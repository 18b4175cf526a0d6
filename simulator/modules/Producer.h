#pragma once

#include <simulator/modules/OpenStream.h>

namespace Simulator {

/// The state of the whole simulator: what is plugged in, what clients have opened, and who wants to hear its log.
/// It outlives the library's opening and closing; commands may come at any time.
class Producer
{
public:
    static Producer& Get();

    Lock Enter() { return Lock(m_mutex); }
    /// Enters for a call that needs the library to be open.
    Lock EnterOpen();

    void Open();
    void Close(Lock& lock);

    template <class Kind>
    Kind& Find(void* handle) const
    {
        return m_handles.Find<Kind>(handle);
    }
    /// Gives an object its handle, and a module its place below its parent.
    template <class Kind>
    std::shared_ptr<Kind> Add(std::shared_ptr<Kind> object)
    {
        m_handles.Add(object);
        if constexpr (std::is_base_of_v<OpenModule, Kind>) {
            if (object->parent)
                object->parent->children.push_back(object.get());
        }
        return object;
    }
    void Remove(const Object& object) { m_handles.Remove(object); }
    /// Closes a module with everything below it and ends its waits.
    void CloseModule(OpenModule& closed, Lock& lock);

    Port& System() { return m_system; }
    OpenSystem* openSystem = nullptr; ///< there is one at most
    std::vector<std::string> PluggedInterfaces() const;
    /// Null when no such interface is plugged in.
    std::shared_ptr<Interface> FindInterface(std::string_view id) const;

    // What commands do. Paths look like "SimGEV", "SimGEV/Cam0", "SimGEV/Cam0/remote", "SimGEV/Cam0/Stream0"; they also name
    // what is unplugged at the moment. An unknown one raises Failure.
    void Reset();
    void Plug(const Interface::Model& model);
    void Plug(const std::string& path, std::optional<Transport> transport, std::optional<int> streams);
    void Unplug(std::string_view path);
    /// Plugs the cameras in again whose restart is over.
    void EndRestarts();
    /// When the next restart is over.
    std::optional<TimePoint> NextRestart() const
    {
        return m_restarting.empty() ? std::nullopt : std::optional(m_restarting.front().first);
    }
    Port& FindPort(std::string_view path);
    /// What an interface was when it was last plugged in; GigE Vision for a new one.
    Transport TransportOf(std::string_view interface_) const;
    Camera& FindCamera(std::string_view path) const;
    /// The module with these registers that a client has open, or null.
    OpenModule* FindOpen(const Port& port) const;

    std::string identity;
    std::vector<GenTLLogCallback> logCallbacks;  ///< each once
    static constexpr int32_t allLogLevels = 800; ///< the level until a client sets one
    int32_t logLevel = allLogLevels;

private:
    Producer();
    void SetSystemModule();
    void PlugDefaults();
    void ForgetAdditions(Interface& interface_);
    /// Null when there never was such an interface.
    std::shared_ptr<Interface> FindKnown(std::string_view id) const;
    Interface& RequireKnown(std::string_view id) const;
    void Restart(const std::string& camera);
    void Disconnect(OpenModule& module, std::vector<std::shared_ptr<OpenModule>>& closed);
    void TellInterfaceChange(const std::string& id, bool arrived);
    void TellDeviceChange(Interface& interface_, const std::string& path, bool arrived);

    std::mutex m_mutex; ///< guards the whole simulator, except frames that are being written and the counts of calls
    bool m_isOpen = false;
    HandleTable m_handles;
    Port m_system;
    std::vector<std::shared_ptr<Interface>> m_interfaces;
    std::deque<std::pair<TimePoint, std::string>> m_restarting; ///< cameras with the time at which they are back, the next first
    int m_cameras = 0; ///< how many were plugged in since the last reset; a new camera's serial number comes from it
};

} // namespace Simulator
