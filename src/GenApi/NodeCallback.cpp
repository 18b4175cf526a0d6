#include <GenApi/Binding.h>
#include <GenApi/Conversion.h>
#include <core/Failure.h>
#include <core/LoggerWrapper.h>

#include <algorithm>

namespace Vexmora::GenApi {

namespace {

constexpr Place here{"GenApi\\Node.cpp", "Vexmora::GenApi::"};

/// Stands between a GenICam node and the client's callback. Belongs to the node.
class CallbackAdapter : public Gc::CNodeCallback
{
public:
    CallbackAdapter(Gc::INode& node, Gc::_ECallbackType type, std::shared_ptr<const OwnedCallback> callback)
        : CNodeCallback(&node, type)
        , m_callback(std::move(callback))
    {}

    void operator()(Gc::_ECallbackType type) const override
    {
        if (type != GetCallbackType())
            return;
        if (IsLogged(Priority::Debug))
            LoggerWrapper::LoggingDebug("Vexmora Callback: Feature=\"" + std::string(GetNode()->GetName(false).c_str()) + '"');
        (**m_callback)(FromLayer(type));
    }

    void Destroy() override { delete this; }

private:
    const std::shared_ptr<const OwnedCallback> m_callback;
};

/// The nodes of all registrations, for Deregister(), which is given nothing but a handle.
class Registrations
{
public:
    void Add(int64_t handle, std::weak_ptr<const BoundNode> node)
    {
        std::lock_guard lock(m_mutex);
        m_nodes[handle] = std::move(node);
    }

    void Remove(int64_t handle)
    {
        std::lock_guard lock(m_mutex);
        m_nodes.erase(handle);
    }

    std::weak_ptr<const BoundNode> Find(int64_t handle) const
    {
        std::lock_guard lock(m_mutex);
        const auto found = m_nodes.find(handle);
        return found == m_nodes.end() ? std::weak_ptr<const BoundNode>() : found->second;
    }

private:
    mutable std::mutex m_mutex; // guards the map
    std::unordered_map<int64_t, std::weak_ptr<const BoundNode>> m_nodes;
};

Registrations& AllRegistrations()
{
    static auto& registrations = *new Registrations; // never destroyed: clients may hold nodes until the very end
    return registrations;
}

/// Ends the calls. False when the node is gone or doesn't know the handle.
bool EndCalls(const std::weak_ptr<const BoundNode>& node, int64_t handle)
{
    const std::shared_ptr<const BoundNode> bound = node.lock();
    return bound && bound->Map().Owner() && bound->As<Gc::INode>()->DeregisterCallback(handle);
}

} // namespace

int64_t Node::NodeImpl::AddCallback(const BoundNode& node, CNodeCallback* callback)
{
    if (!callback)
        GenICam_3_0::Throw<GenICam_3_0::InvalidArgumentException>("The callback is NULL");
    auto owned = std::make_shared<OwnedCallback>(*callback);
    auto* face = node.As<Gc::INode>();
    auto adapter = std::make_unique<CallbackAdapter>(*face, ToLayer(callback->GetCallbackType()), owned);
    const int64_t handle = face->RegisterCallback(adapter.get());
    adapter.release();
    owned->Take();

    const std::shared_ptr<const BoundNode> bound = node.Map().Share(node);
    AllRegistrations().Add(handle, bound);
    std::lock_guard lock(m_mutex);
    m_callbacks.push_back({handle, bound, std::move(owned)});
    return handle;
}

bool Node::NodeImpl::RemoveCallback(int64_t handle)
{
    const auto hasHandle = [&](const CallbackRecord& record) { return record.handle == handle; };
    std::weak_ptr<const BoundNode> node;
    {
        std::lock_guard lock(m_mutex);
        const auto found = std::find_if(m_callbacks.begin(), m_callbacks.end(), hasHandle);
        if (found == m_callbacks.end())
            return false;
        node = found->node;
    }
    if (!EndCalls(node, handle))
        return false;

    AllRegistrations().Remove(handle);
    std::shared_ptr<OwnedCallback> callback; // destroyed after the lock: the client's code runs then
    std::lock_guard lock(m_mutex);
    const auto found = std::find_if(m_callbacks.begin(), m_callbacks.end(), hasHandle);
    callback.swap(found->callback);
    m_callbacks.erase(found);
    return true;
}

Node::NodeImpl::~NodeImpl()
{
    for (const CallbackRecord& record : m_callbacks) {
        AllRegistrations().Remove(record.handle);
        try {
            EndCalls(record.node, record.handle);
        } catch (const GenICam_3_0::GenericException&) {
            // the node map was released this moment, and the registration with it
        }
    }
}

void Deregister(int64_t handle)
{
    Translate(here.At("Deregister"), [&] { EndCalls(AllRegistrations().Find(handle), handle); });
}

} // namespace Vexmora::GenApi
