#pragma once

#include <vexmora/GenApi/INode.h>

#include <atomic>
#include <cstddef>
#include <memory>
#include <vector>

namespace Vexmora::GenApi {

class CallbackRecord;

/// The base of all nodes that a node map hands out, and of nodes that clients make and bind themselves.
///
/// A node is bound to a feature of a node map or unbound. Copies share their binding: binding one binds all. A node may outlive
/// its node map; it is unbound from then on, like one whose feature doesn't exist. Any thread may use and bind a node at any
/// time; only an assignment and SetNodeHandle() need the object to themselves.
class VEXMORA_API Node : virtual public INode, public std::enable_shared_from_this<Node>
{
public:
    struct NodeImpl; ///< what copies share

    Node(); ///< unbound
    explicit Node(std::shared_ptr<NodeImpl> handle);
    /// The copy also shares the callbacks that are registered so far.
    Node(const Node& other);
    Node& operator=(const Node& other);
    /// Ends the callbacks that were registered through this node. Those that a copy shares go on, unless they are given this very
    /// object as their node.
    virtual ~Node();

    /// The binding, for the constructor or SetNodeHandle() of another node. Never null.
    std::shared_ptr<NodeImpl> GetNodeHandle() const;
    /// Shares another node's binding. Throws Exception when this node is unbound.
    void SetNodeHandle(std::shared_ptr<NodeImpl> handle);

    /// Lets GetNodeMap() name another node map than that of the feature, until the node is bound anew. Null takes it back.
    void SetNodeMap(INodeMap* nodeMap) { m_nodeMap = nodeMap; }

    /// Binds to the feature that another node stands for. An interface that the feature doesn't have stays unbound.
    void SetReference(INode* node) override;
    virtual void SetReference(ISelector* selector);
    void SetReference(std::nullptr_t) { SetReference(static_cast<INode*>(nullptr)); }

    _EAccessMode GetAccessMode() const override;

    bool IsSelector() const override;
    void GetSelectedFeatures(value_vector& features) const override;
    void GetSelectingFeatures(value_vector& features) const override;

    GenICam::gcstring GetName(bool fullyQualified = false) const override;
    _ENameSpace GetNameSpace() const override;
    _EVisibility GetVisibility() const override;
    void InvalidateNode() override;
    bool IsCachable() const override;
    _EYesNo IsAccessModeCacheable() const override;
    _ECachingMode GetCachingMode() const override;
    int64_t GetPollingTime() const override;
    GenICam::gcstring GetToolTip() const override;
    GenICam::gcstring GetDescription() const override;
    GenICam::gcstring GetDisplayName() const override;
    GenICam::gcstring GetDeviceName() const override;
    void GetChildren(node_vector& children, _ELinkType linkType = ReadingChildren) const override;
    void GetParents(node_vector& parents) const override;
    void GetLockNodes(node_vector& lockNodes) const override;
    int64_t RegisterCallback(CNodeCallback* callback) override;
    bool DeregisterCallback(int64_t handle) override;
    INodeMap* GetNodeMap() const override;
    GenICam::gcstring GetEventID() const override;
    bool IsStreamable() const override;
    void GetPropertyNames(GenICam::gcstring_vector& names) const override;
    bool GetProperty(const GenICam::gcstring& name, GenICam::gcstring& value, GenICam::gcstring& attribute) override;
    void ImposeAccessMode(_EAccessMode accessMode) override;
    void ImposeVisibility(_EVisibility visibility) override;
    INode* GetAlias() const override;
    INode* GetCastAlias() const override;
    GenICam::gcstring GetDocuURL() const override;
    bool IsDeprecated() const override;
    _EInterfaceType GetPrincipalInterfaceType() const override;
    bool IsFeature() const override;
    bool operator==(int nMustBeNull) const override;
    bool operator!=(int nMustBeNull) const override;

protected:
    std::shared_ptr<NodeImpl> m_handle; // never null

private:
    using Callbacks = std::vector<std::shared_ptr<CallbackRecord>>;

    friend void EndCallbacks(Node& node);

    std::shared_ptr<const void> Share() const override { return weak_from_this().lock(); }
    Callbacks GetCallbacks() const;
    void ReplaceCallbacks(Callbacks callbacks);

    std::atomic<INodeMap*> m_nodeMap{nullptr}; // given by SetNodeMap()
    Callbacks m_callbacks;
};

} // namespace Vexmora::GenApi
