#pragma once

#include <simulator/hardware/Camera.h>
#include <simulator/hardware/Interface.h>
#include <simulator/modules/HandleTable.h>

#include <condition_variable>

namespace Simulator {

using Lock = std::unique_lock<std::mutex>;

class OpenModule;
class OpenStream;

/// Events of one kind that a client has asked a module for.
class Event : public Object
{
public:
    Event(int32_t type, std::shared_ptr<OpenModule> module)
        : type(type)
        , module(std::move(module))
    {}

    void Push(std::string data);
    /// Ends every wait; without one, the next wait ends at once.
    void Kill();
    void Close();

    const int32_t type;
    const std::shared_ptr<OpenModule> module;
    std::deque<std::string> queue;
    std::condition_variable wake;
    uint64_t fired = 0;
    uint64_t kills = 0;
    int waiting = 0;
    bool killNext = false, isClosed = false;
};

/// A module as a client has opened it: what its handle stands for.
class OpenModule : public Object
{
public:
    /// `kinds` are the events that can be had here.
    OpenModule(std::shared_ptr<OpenModule> parent, std::vector<int32_t> kinds)
        : parent(std::move(parent))
        , m_kinds(std::move(kinds))
    {}

    virtual Port& ThePort() const = 0;

    virtual bool Offers(int32_t eventType) const;
    void Fire(int32_t eventType, std::string data);
    /// Wakes the calls that wait for this module's events, so that they check their conditions again.
    void Wake();

    /// Produces the frames and events that have fallen due since the last call.
    virtual void LetTimePass(TimePoint) {}
    /// When the next event of this kind falls due; none if it only comes by a call or a command.
    virtual std::optional<TimePoint> NextTime(int32_t) const { return {}; }
    /// Lets go of the hardware: it was unplugged, or the module is being closed.
    void Leave();

    const std::shared_ptr<OpenModule> parent;
    std::vector<OpenModule*> children;
    std::map<int32_t, std::shared_ptr<Event>> events;
    bool isGone = false; ///< its hardware was unplugged or it is closed: its registers don't answer any more
    bool isReadOnly = false;

private:
    virtual void Release() {}

    std::vector<int32_t> m_kinds;
};

/// Modules below another one, as a client last asked for them.
struct ModuleList
{
    std::vector<std::string> ids;
    bool isChanged = true;
};

class OpenSystem : public OpenModule
{
public:
    explicit OpenSystem(Port& port);
    Port& ThePort() const override { return m_port; }

    ModuleList interfaces;

private:
    Port& m_port;
};

class OpenInterface : public OpenModule
{
public:
    OpenInterface(std::shared_ptr<Interface> source, std::shared_ptr<OpenModule> system);
    Port& ThePort() const override { return source->ThePort(); }
    bool Offers(int32_t eventType) const override;

    // Cameras that restart come back after a while.
    void LetTimePass(TimePoint now) override;
    std::optional<TimePoint> NextTime(int32_t eventType) const override;

    std::shared_ptr<Interface> source; ///< replaced when the interface comes back as another one
    ModuleList devices;
};

class OpenDevice : public OpenModule
{
public:
    OpenDevice(std::shared_ptr<Camera> source, std::shared_ptr<OpenModule> interface_, int32_t access);
    Port& ThePort() const override { return source->Device(); }

    void LetTimePass(TimePoint now) override;
    std::optional<TimePoint> NextTime(int32_t eventType) const override;

    /// Lets a camera that sends whenever there is room take its next frame, if every stream is ready for it.
    void ExposeIfReady(TimePoint now);

    const std::shared_ptr<Camera> source;
    std::vector<OpenStream*> streams; ///< those that are open
    const int32_t access;
    void* remote = nullptr; ///< handle of the camera's own registers

private:
    void Release() override;
    void SendToStreams(const FrameClock::Frame& frame);
};

/// The camera's own registers.
class OpenRemote : public OpenModule
{
public:
    explicit OpenRemote(const std::shared_ptr<OpenDevice>& device);
    Port& ThePort() const override { return m_device.source->Remote(); }
    void LetTimePass(TimePoint now) override { m_device.LetTimePass(now); }

private:
    OpenDevice& m_device; ///< the parent
};

} // namespace Simulator
