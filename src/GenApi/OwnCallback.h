#pragma once

#include <vexmora/GenApi/NodeCallback.h>

namespace Vexmora::GenApi {

/// A feature callback that the library registers for itself. It runs outside the lock of the node map, so that it may use other
/// node maps: a client's callback inside the lock of one of those may need the first.
///
/// It is ended through its node, which frees its record: `Deregister` would keep that as long as the node, and a module's nodes
/// outlive any number of initialisations.
class OwnCallback
{
public:
    template <class Client>
    OwnCallback(INode* node, Client& client, void (Client::*member)(INode*))
        : m_node(node)
        , m_handle(Register(node, client, member, PostOutsideLock))
    {}

    /// To be called before the node's description is unloaded.
    void End() const { m_node->DeregisterCallback(m_handle); }
    int64_t GetHandle() const { return m_handle; }

private:
    INode* m_node;
    int64_t m_handle;
};

} // namespace Vexmora::GenApi
