/*
 * Lets GenICam use a client's port: calls made on the adapter as a GenICam port or node are passed
 * to the library's own IPort in `m_port`. Ask does this for the further interfaces a port may
 * have, converting arguments on the way in and the result on the way out, while Read and Write go
 * to the port directly. SetPort can exchange the port between calls, so `m_mutex` is held while
 * the port is in use. Starting a recording and asking for children, parents or callbacks raise a
 * not-implemented error.
 */
#include <GenApi/PortAdapter.h>

#include <GenApi/Conversion.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <vexmora/GenApi/NodeMap.h>
#include <vexmora/GenApi/PortNode.h>

#include <functional>

namespace Vexmora::GenApi {

namespace Gc = GenApi_3_0;

namespace {

constexpr Place here{"GenApi\\PortAdapter.cpp", "Vexmora::GenApi::PortAdapter::"};

// Takes an Operation, so that the error names the method that was called and its line, even when
// Ask or Find raises it.
[[noreturn]] void RaiseNotAvailable(Operation operation)
{
    Raise(here.At(operation.name, operation.line), VEXMORA_ERR_INVALID_HANDLE, ErrorMessages::InvalidHandle("PortAdapter"));
}

[[noreturn]] void RaiseNotImplemented(Operation operation)
{
    Raise(here.At(operation.name, operation.line), VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::FunctionNotImplemented());
}

} // namespace

/// Calls one of the port's interfaces; a port without it can't answer.
template <class Interface, class Function, class... Args>
auto PortAdapter::Ask(Operation operation, Function function, const Args&... args) const
{
    std::lock_guard lock(m_mutex);
    // The cast also gives null when there is no port, so both cases end in the same invalid-handle
    // error.
    auto* target = dynamic_cast<Interface*>(m_port);
    if (!target)
        RaiseNotAvailable(operation);
    // A void result can't be passed to ToLayer, so functions without a result need a branch of
    // their own.
    if constexpr (std::is_void_v<decltype(std::invoke(function, *target, FromLayer(args)...))>)
        std::invoke(function, *target, FromLayer(args)...);
    else
        return ToLayer(std::invoke(function, *target, FromLayer(args)...));
}

PortAdapter::PortAdapter(IPort* port, INode* node) { SetPort(port, node); }

// The port isn't owned: the caller keeps it alive until another is set or the adapter is gone.
// Without a node, the port itself is taken if it is an INode too. Both change under one lock, so
// no call sees the new port with the old node.
void PortAdapter::SetPort(IPort* port, INode* node)
{
    std::lock_guard lock(m_mutex);
    m_port = port;
    m_node = node ? node : dynamic_cast<INode*>(port);
}

Gc::_EAccessMode PortAdapter::GetAccessMode() const
{
    std::lock_guard lock(m_mutex);
    // Having no port is an ordinary answer here, NA, whereas Read and Write raise an error.
    return m_port ? ToLayer(m_port->GetAccessMode()) : Gc::NA;
}

void PortAdapter::Read(void* buffer, int64_t address, int64_t length)
{
    // The lock spans the whole transfer: once SetPort has returned on another thread, no read from
    // the old port is still running.
    std::lock_guard lock(m_mutex);
    if (!m_port)
        RaiseNotAvailable("Read");
    m_port->Read(buffer, address, length);
}

void PortAdapter::Write(const void* buffer, int64_t address, int64_t length)
{
    std::lock_guard lock(m_mutex);
    if (!m_port)
        RaiseNotAvailable("Write");
    m_port->Write(buffer, address, length);
}

// The port passed in is ignored: the client's port is given `m_node` instead, or null if that is
// no IPort. A port without IPortConstruct is left alone without an error.
void PortAdapter::SetPortImpl(Gc::IPort*)
{
    std::lock_guard lock(m_mutex);
    // The port node of another node map would give up its own port for this one, and the two would read each other for ever.
    if (auto* port = dynamic_cast<IPortConstruct*>(m_port); port && !dynamic_cast<PortNode*>(port))
        port->SetPortImpl(dynamic_cast<IPort*>(m_node));
}

Gc::_EYesNo PortAdapter::GetSwapEndianess() { return Ask<IPortConstruct>("GetSwapEndianess", &IPortConstruct::GetSwapEndianess); }
GenICam_3_0::gcstring PortAdapter::GetChunkID() const { return Ask<IChunkPort>("GetChunkID", &IChunkPort::GetChunkID); }
Gc::_EYesNo PortAdapter::CacheChunkData() const { return Ask<IChunkPort>("CacheChunkData", &IChunkPort::CacheChunkData); }

void PortAdapter::Replay(Gc::IPortWriteList* list, bool)
{
    // The list gets this adapter as its target, so its writes arrive through Write, which takes
    // the lock itself. A null list does nothing.
    if (list)
        list->Replay(this);
}

void PortAdapter::StartRecording(Gc::IPortWriteList*) { RaiseNotImplemented("StartRecording"); }

void PortAdapter::StopRecording()
{
    std::lock_guard lock(m_mutex);
    if (auto* port = dynamic_cast<IPortRecorder*>(m_port))
        port->StopRecording();
}

// The INode questions go to `m_port`, not to `m_node`: a port that isn't a node itself raises the
// invalid-handle error even if a separate node was given to SetPort.
GenICam_3_0::gcstring PortAdapter::GetName(bool fullyQualified) const
{
    return Ask<INode>("GetName", &INode::GetName, fullyQualified);
}
Gc::_ENameSpace PortAdapter::GetNameSpace() const { return Ask<INode>("GetNameSpace", &INode::GetNameSpace); }
Gc::_EVisibility PortAdapter::GetVisibility() const { return Ask<INode>("GetVisibility", &INode::GetVisibility); }
void PortAdapter::InvalidateNode() { Ask<INode>("InvalidateNode", &INode::InvalidateNode); }
bool PortAdapter::IsCachable() const { return Ask<INode>("IsCachable", &INode::IsCachable); }
Gc::_EYesNo PortAdapter::IsAccessModeCacheable() const
{
    return Ask<INode>("IsAccessModeCacheable", &INode::IsAccessModeCacheable);
}
Gc::_ECachingMode PortAdapter::GetCachingMode() const { return Ask<INode>("GetCachingMode", &INode::GetCachingMode); }
int64_t PortAdapter::GetPollingTime() const { return Ask<INode>("GetPollingTime", &INode::GetPollingTime); }
GenICam_3_0::gcstring PortAdapter::GetToolTip() const { return Ask<INode>("GetToolTip", &INode::GetToolTip); }
GenICam_3_0::gcstring PortAdapter::GetDescription() const { return Ask<INode>("GetDescription", &INode::GetDescription); }
GenICam_3_0::gcstring PortAdapter::GetDisplayName() const { return Ask<INode>("GetDisplayName", &INode::GetDisplayName); }
GenICam_3_0::gcstring PortAdapter::GetDeviceName() const { return Ask<INode>("GetDeviceName", &INode::GetDeviceName); }
GenICam_3_0::gcstring PortAdapter::GetEventID() const { return Ask<INode>("GetEventID", &INode::GetEventID); }
bool PortAdapter::IsStreamable() const { return Ask<INode>("IsStreamable", &INode::IsStreamable); }
void PortAdapter::ImposeAccessMode(Gc::_EAccessMode accessMode)
{
    Ask<INode>("ImposeAccessMode", &INode::ImposeAccessMode, accessMode);
}
void PortAdapter::ImposeVisibility(Gc::_EVisibility visibility)
{
    Ask<INode>("ImposeVisibility", &INode::ImposeVisibility, visibility);
}
GenICam_3_0::gcstring PortAdapter::GetDocuURL() const { return Ask<INode>("GetDocuURL", &INode::GetDocuURL); }
bool PortAdapter::IsDeprecated() const { return Ask<INode>("IsDeprecated", &INode::IsDeprecated); }
Gc::_EInterfaceType PortAdapter::GetPrincipalInterfaceType() const
{
    return Ask<INode>("GetPrincipalInterfaceType", &INode::GetPrincipalInterfaceType);
}
bool PortAdapter::IsFeature() const { return Ask<INode>("IsFeature", &INode::IsFeature); }

// These four fail whether or not a port is set. RaiseNotImplemented never returns, which is why
// the two with a result need no return statement.
void PortAdapter::GetChildren(Gc::node_vector&, Gc::_ELinkType) const { RaiseNotImplemented("GetChildren"); }
void PortAdapter::GetParents(Gc::node_vector&) const { RaiseNotImplemented("GetParents"); }
int64_t PortAdapter::RegisterCallback(Gc::CNodeCallback*) { RaiseNotImplemented("RegisterCallback"); }
bool PortAdapter::DeregisterCallback(int64_t) { RaiseNotImplemented("DeregisterCallback"); }

void PortAdapter::GetPropertyNames(gcstring_vector& names) const
{
    std::lock_guard lock(m_mutex);
    const auto* node = dynamic_cast<const Gc::INode*>(m_port);
    if (!node)
        RaiseNotAvailable("GetPropertyNames");
    node->GetPropertyNames(names);
}

bool PortAdapter::GetProperty(const gcstring& name, gcstring& value, gcstring& attribute)
{
    // Ask converts a single result, so the two strings are collected on the side and converted
    // afterwards. Both outputs are overwritten even if the property doesn't exist; if Ask raises,
    // they stay untouched.
    GenICam::gcstring foundValue, foundAttribute;
    const bool exists =
        Ask<INode>("GetProperty", [&](INode& node) { return node.GetProperty(FromLayer(name), foundValue, foundAttribute); });
    value = ToLayer(foundValue);
    attribute = ToLayer(foundAttribute);
    return exists;
}

Gc::INodeMap* PortAdapter::GetNodeMap() const
{
    return Ask<INode>("GetNodeMap", [](const INode& node) {
        // Null results for a node map of another class and for one with nothing loaded. The handle
        // comes as void*, so the cast is right only as long as GetNodeMapHandle gives out a
        // Gc::INodeMap pointer.
        const auto* map = dynamic_cast<const NodeMap*>(node.GetNodeMap());
        return map ? static_cast<Gc::INodeMap*>(map->GetNodeMapHandle()) : nullptr;
    });
}

Gc::INode* PortAdapter::Find(Operation operation, INode* (INode::*alias)() const) const
{
    // Only the name crosses between the two sides: the alias is found through the library's node,
    // then looked up in the GenICam map by its unqualified name. A missing alias raises an error,
    // a missing map gives null.
    const gcstring name = Ask<INode>(operation, [&](const INode& node) {
        const INode* found = (node.*alias)();
        if (!found)
            RaiseNotAvailable(operation);
        return found->GetName(false);
    });
    const Gc::INodeMap* map = GetNodeMap();
    return map ? map->GetNode(name) : nullptr;
}

Gc::INode* PortAdapter::GetAlias() const { return Find("GetAlias", &INode::GetAlias); }
Gc::INode* PortAdapter::GetCastAlias() const { return Find("GetCastAlias", &INode::GetCastAlias); }

} // namespace Vexmora::GenApi
