#include <vexmora/GenApi/NodeCallback.h>

#include <GenApi/Forwarder.h>
#include <core/AwaitedThread.h>
#include <core/LoggerWrapper.h>

#include <algorithm>
#include <tuple>
#include <utility>

namespace Vexmora::GenApi {

namespace {

constexpr Forwarder<Gc::INode> node{"Node", "GenApi\\Node.cpp", "Vexmora::GenApi::Node::"};
constexpr Place here{"GenApi\\Node.cpp", "Vexmora::GenApi::"};

constinit std::mutex listsMutex; // guards the lists of callbacks of all nodes: they rarely change

/// A client's callback object, taken over once its registration has succeeded and destroyed with the last share: the record's or
/// that of a call in progress.
class OwnedCallback
{
public:
    explicit OwnedCallback(CNodeCallback& callback)
        : m_callback(callback)
    {}
    ~OwnedCallback()
    {
        if (m_isTaken)
            m_callback.Destroy();
    }
    void Take() { m_isTaken = true; }
    const CNodeCallback& operator*() const { return m_callback; }

private:
    CNodeCallback& m_callback;
    bool m_isTaken = false;
};

/// Stands between a GenICam node and the client's callback. Belongs to the node.
class CallbackAdapter : public Gc::CNodeCallback
{
public:
    CallbackAdapter(Gc::INode& watched, std::shared_ptr<const OwnedCallback> callback)
        : CNodeCallback(&watched, ToLayer((**callback).GetCallbackType()))
        , m_callback(std::move(callback))
    {}

    void operator()(Gc::_ECallbackType type) const override
    {
        if (type != GetCallbackType())
            return;
        if (IsLogged(Priority::Debug))
            LoggerWrapper::LoggingDebug("Vexmora Callback: Feature=\"" + std::string(GetNode()->GetName(false).c_str()) + '"');
        using Reason = AwaitedThread::Reason;
        const AwaitedThread awaited(type == Gc::_ECallbackType::InsideLock ? Reason::FeatureLock : Reason::Callback);
        (**m_callback)(FromLayer(type));
    }

    void Destroy() override { delete this; }

private:
    const std::shared_ptr<const OwnedCallback> m_callback;
};

/// The nodes of all registrations by the GenApi layer's handles, which are never given twice.
class Registrations
{
public:
    void Add(int64_t handle, const BoundNode& watched)
    {
        std::lock_guard lock(m_mutex);
        m_nodes[handle] = watched.Map().Share(watched);
    }

    /// Ends the calls. False when they have ended already, also with their node.
    bool End(int64_t handle)
    {
        const std::shared_ptr<const BoundNode> watched = Find(handle);
        return watched && watched->As<Gc::INode>()->DeregisterCallback(handle);
    }

    void Forget(int64_t handle)
    {
        std::lock_guard lock(m_mutex);
        m_nodes.erase(handle);
    }

private:
    std::shared_ptr<const BoundNode> Find(int64_t handle) const
    {
        std::lock_guard lock(m_mutex);
        const auto found = m_nodes.find(handle);
        return found == m_nodes.end() ? nullptr : found->second.lock();
    }

    mutable std::mutex m_mutex; // guards the map
    std::unordered_map<int64_t, std::weak_ptr<const BoundNode>> m_nodes;
};

Registrations& AllRegistrations()
{
    static auto& registrations = *new Registrations; // never destroyed: clients may hold nodes until the very end
    return registrations;
}

} // namespace

/// A registration, shared by the node that it was made through and that node's copies. It ends with the last of them.
class CallbackRecord
{
public:
    CallbackRecord(const BoundNode& watched, CNodeCallback& callback)
        : m_given(callback.GetNode())
        , m_callback(std::make_shared<OwnedCallback>(callback))
    {
        Gc::INode& target = *watched.As<Gc::INode>();
        auto adapter = std::make_unique<CallbackAdapter>(target, m_callback);
        m_handle = target.RegisterCallback(adapter.get());
        std::ignore = adapter.release(); // the node owns it now
        m_callback->Take();
        AllRegistrations().Add(m_handle, watched);
    }
    ~CallbackRecord()
    {
        End();
        AllRegistrations().Forget(m_handle);
    }
    CallbackRecord(const CallbackRecord&) = delete;
    CallbackRecord& operator=(const CallbackRecord&) = delete;

    int64_t Handle() const { return m_handle; }
    /// Whether this wrapper is the node that the client's callback gets as its argument.
    bool PassesNode(const INode* wrapper) const { return m_given == wrapper; }

    /// Ends the calls and destroys the client's object. False, and the object stays, when the calls had ended before.
    bool End()
    {
        if (!AllRegistrations().End(m_handle))
            return false;
        m_callback.reset();
        return true;
    }

private:
    const INode* const m_given;
    std::shared_ptr<OwnedCallback> m_callback;
    int64_t m_handle = 0;
};

int64_t Node::RegisterCallback(CNodeCallback* callback)
{
    return node.Run(m_handle, "RegisterCallback", [&](Gc::INode&, const BoundNode& bound) {
        if (!callback)
            GenICam_3_0::Throw<GenICam_3_0::InvalidArgumentException>("The callback is NULL");
        const auto record = std::make_shared<CallbackRecord>(bound, *callback);
        std::lock_guard lock(listsMutex);
        m_callbacks.push_back(record);
        return record->Handle();
    });
}

bool Node::DeregisterCallback(int64_t handle)
{
    return node.Run(m_handle, "DeregisterCallback", [&](Gc::INode&, const BoundNode&) {
        const Callbacks records = GetCallbacks();
        const auto found = std::ranges::find_if(records, [&](const auto& record) { return record->Handle() == handle; });
        if (found == records.end() || !(*found)->End())
            return false;
        std::lock_guard lock(listsMutex);
        std::erase(m_callbacks, *found);
        return true;
    });
}

Node::Callbacks Node::GetCallbacks() const
{
    std::lock_guard lock(listsMutex);
    return m_callbacks;
}

void Node::ReplaceCallbacks(Callbacks callbacks)
{
    Callbacks left; // destroyed after unlocking, since that runs the client's code
    {
        std::lock_guard lock(listsMutex);
        left = std::exchange(m_callbacks, callbacks);
    }
    for (const auto& record : left) {
        if (record->PassesNode(this) && std::ranges::count(callbacks, record) == 0)
            record->End(); // or a copy of this node would keep it, and it would pass a destroyed node
    }
}

void EndCallbacks(Node& wrapper) { wrapper.ReplaceCallbacks({}); }

int64_t Register(INode* watched, std::unique_ptr<CNodeCallback> callback)
{
    if (!watched)
        node.RaiseUnbound("RegisterCallback");
    const int64_t handle = watched->RegisterCallback(callback.get());
    std::ignore = callback.release(); // the node owns it now
    return handle;
}

void Deregister(int64_t handle)
{
    Translate(here.At("Deregister"), [&] { AllRegistrations().End(handle); });
}

} // namespace Vexmora::GenApi
