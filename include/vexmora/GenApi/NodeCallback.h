#pragma once

#include <vexmora/GenApi/INode.h>

#include <memory>

namespace Vexmora::GenApi {

/// Called when a feature has changed. Derive from it, or let Register() make one for a member function. A camera's callbacks end
/// when it is de-initialised or unplugged.
///
/// An exception that a callback throws reaches whoever changed the feature; the change stands. That of a chunk feature costs the
/// image its chunk data. A callback may set features. When that changes its own feature again, it is called for that once, not
/// for ever. What else it may call is said in EventHandlers.h.
///
/// A PostInsideLock callback keeps other threads from the features of its node map. Callbacks of two cameras that use each
/// other's features block each other for ever, unless they are PostOutsideLock.
class VEXMORA_API CNodeCallback
{
public:
    CNodeCallback(INode* node, _ECallbackType callbackType)
        : m_node(node)
        , m_callbackType(callbackType)
    {}
    virtual ~CNodeCallback() = default;

    /// Runs on the thread that has changed or polled the feature, or has received its event.
    virtual void operator()(_ECallbackType callbackType) const = 0;
    /// The object disposes of itself; called once, when its registration ends.
    virtual void Destroy() = 0;

    INode* GetNode() const { return m_node; }
    _ECallbackType GetCallbackType() const { return m_callbackType; }

protected:
    INode* m_node;
    _ECallbackType m_callbackType;
};

/// Calls a member function of a client object with the node that has changed.
template <class Client, class Member>
class Member_NodeCallback : public CNodeCallback
{
public:
    Member_NodeCallback(INode* node, Client* client, Member member, _ECallbackType callbackType)
        : CNodeCallback(node, callbackType)
        , m_client(client)
        , m_member(member)
    {}

    void operator()(_ECallbackType callbackType) const override
    {
        if (m_member && callbackType == m_callbackType)
            (m_client->*m_member)(m_node);
    }
    void Destroy() override { delete this; }

private:
    Client* m_client;
    Member m_member;
};

/// Hands a callback to a node. Returns the handle for Deregister() or DeregisterCallback(). Throws Exception, and deletes the
/// callback, when the node is null or unbound.
VEXMORA_API int64_t Register(INode* node, std::unique_ptr<CNodeCallback> callback);

/// The same for a member function: calls client.member(node) whenever the feature has changed.
template <class Client, class Member>
int64_t Register(INode* node, Client& client, Member member, _ECallbackType callbackType = PostInsideLock)
{
    return Register(node, std::make_unique<Member_NodeCallback<Client, Member>>(node, &client, member, callbackType));
}

/// Ends the calls of a callback, whichever node it was registered at. Its object stays alive until the node is gone.
/// Handles that are unknown or have ended already are passed over.
VEXMORA_API void Deregister(int64_t handle);

} // namespace Vexmora::GenApi
