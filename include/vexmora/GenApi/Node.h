#pragma once

#include <vexmora/GenApi/INode.h>

#include <cstddef>
#include <memory>

namespace Vexmora::GenApi {

/// The base of all nodes that a node map hands out, and of nodes that clients make and bind themselves.
///
/// A node is bound to a feature of a node map or unbound. Copies share their binding: binding one binds all. A node may outlive
/// its node map; it is unbound from then on, like one whose feature doesn't exist. Any thread may use a node at any time.
class VEXMORA_API Node : virtual public INode
{
public:
    struct NodeImpl; ///< what copies share

    Node(); ///< unbound
    explicit Node(std::shared_ptr<NodeImpl> handle);
    Node(const Node& other) = default;
    Node& operator=(const Node& other) = default;
    /// Ends the callbacks that were registered through this node, unless a copy is left.
    virtual ~Node();

    std::shared_ptr<NodeImpl> GetNodeHandle() const;
    /// Shares another node's binding. Throws Exception when this node is unbound.
    void SetNodeHandle(std::shared_ptr<NodeImpl> handle);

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
};

} // namespace Vexmora::GenApi
