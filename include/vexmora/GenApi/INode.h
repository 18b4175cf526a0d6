#pragma once

#include <vexmora/GenApi/IReference.h>
#include <vexmora/GenApi/ISelector.h>
#include <vexmora/GenICam/GCStringVector.h>

namespace Vexmora::GenApi {

class CNodeCallback;
class INodeMap;

/// A node of a node map: the name, texts, relations and callbacks that all features have in common.
///
/// Every operation throws Exception when the node isn't bound to a feature (GetAccessMode answers NI instead), and when the
/// device or its description refuses.
class VEXMORA_API INode : virtual public ISelector, virtual public IReference
{
public:
    /// The node's name ("ExposureTime"); with its name space in front ("Std::ExposureTime") when asked for.
    virtual GenICam::gcstring GetName(bool fullyQualified = false) const = 0;
    virtual _ENameSpace GetNameSpace() const = 0;
    virtual _EVisibility GetVisibility() const = 0;

    /// Forgets the cached value of the node and of all that depend on it: the next read goes to the device.
    virtual void InvalidateNode() = 0;
    /// Whether the value, and whether the access mode, is kept from one read to the next.
    virtual bool IsCachable() const = 0;
    virtual _EYesNo IsAccessModeCacheable() const = 0;
    virtual _ECachingMode GetCachingMode() const = 0;

    /// How often the value should be polled, in milliseconds; -1 when it needs no polling.
    virtual int64_t GetPollingTime() const = 0;

    /// Texts for users: a short and a long explanation, both possibly empty, and a name to show.
    virtual GenICam::gcstring GetToolTip() const = 0;
    virtual GenICam::gcstring GetDescription() const = 0;
    virtual GenICam::gcstring GetDisplayName() const = 0;
    /// That of the node map.
    virtual GenICam::gcstring GetDeviceName() const = 0;

    /// These three replace the list's contents.
    virtual void GetChildren(node_vector& children, _ELinkType linkType = ReadingChildren) const = 0;
    virtual void GetParents(node_vector& parents) const = 0;
    /// The features that can lock this one, in the order of their names.
    virtual void GetLockNodes(node_vector& lockNodes) const = 0;

    /// Calls the callback when the feature has changed. The node takes over the callback object and destroys it in the end.
    /// Returns a handle for DeregisterCallback().
    virtual int64_t RegisterCallback(CNodeCallback* callback) = 0;
    /// Ends a registration and destroys its callback object. False for a handle that isn't registered at this node.
    virtual bool DeregisterCallback(int64_t handle) = 0;

    /// The node map that the node belongs to; null while it is unbound.
    virtual INodeMap* GetNodeMap() const = 0;

    /// The number of the device event that updates the node, as a hexadecimal text; empty for most nodes.
    virtual GenICam::gcstring GetEventID() const = 0;

    /// Whether the feature belongs to a saved configuration.
    virtual bool IsStreamable() const = 0;

    /// Adds the names of the properties that the device description gives the node.
    virtual void GetPropertyNames(GenICam::gcstring_vector& names) const = 0;
    /// False when the node has no such property. Several values are separated by tabs.
    virtual bool GetProperty(const GenICam::gcstring& name, GenICam::gcstring& value, GenICam::gcstring& attribute) = 0;

    /// Restricts access further than the device does; RW lifts the restriction.
    virtual void ImposeAccessMode(_EAccessMode accessMode) = 0;
    virtual void ImposeVisibility(_EVisibility visibility) = 0;

    /// Another node for the same setting; null when there is none.
    virtual INode* GetAlias() const = 0;
    /// A node that gives the same setting as another type; null when there is none.
    virtual INode* GetCastAlias() const = 0;

    virtual GenICam::gcstring GetDocuURL() const = 0;
    virtual bool IsDeprecated() const = 0;
    virtual _EInterfaceType GetPrincipalInterfaceType() const = 0;

    /// Whether the node can be reached from a category, so that users see it.
    virtual bool IsFeature() const = 0;

    /// Whether the node is unbound (==) or bound (!=). The number must be 0.
    virtual bool operator==(int nMustBeNull) const = 0;
    virtual bool operator!=(int nMustBeNull) const = 0;
};

} // namespace Vexmora::GenApi
