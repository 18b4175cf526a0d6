#pragma once

#include <GenApi/Operation.h>
#include <platform/features/Interfaces.h>
#include <vexmora/GenApi/INode.h>
#include <vexmora/GenApi/IPort.h>

#include <mutex>

namespace Vexmora::GenApi {

/// Presents one of the library's ports to the GenApi layer, one thread at a time. It owns neither the port nor its node.
class PortAdapter : public GenApi_3_0::IPortConstruct,
                    public GenApi_3_0::IChunkPort,
                    public GenApi_3_0::IPortRecorder,
                    public GenApi_3_0::INode
{
    // The bases bring in the layer's interfaces under the same names; in this class they mean the library's.
    using IPort = Vexmora::GenApi::IPort;
    using IPortConstruct = Vexmora::GenApi::IPortConstruct;
    using IChunkPort = Vexmora::GenApi::IChunkPort;
    using IPortRecorder = Vexmora::GenApi::IPortRecorder;
    using INode = Vexmora::GenApi::INode;
    using gcstring = GenICam_3_0::gcstring;
    using gcstring_vector = GenICam_3_0::gcstring_vector;

public:
    /// When no node is given, the port is taken as the node if it is one.
    explicit PortAdapter(IPort* port, INode* node = nullptr);

    /// Waits for an access in progress: afterwards the old port can be destroyed.
    void SetPort(IPort* port, INode* node = nullptr);

    GenApi_3_0::_EAccessMode GetAccessMode() const override; ///< NA without a port
    void Read(void* buffer, int64_t address, int64_t length) override;
    void Write(const void* buffer, int64_t address, int64_t length) override;

    /// Tells the port which node stands for it.
    void SetPortImpl(GenApi_3_0::IPort* port) override;
    GenApi_3_0::_EYesNo GetSwapEndianess() override;
    gcstring GetChunkID() const override;
    GenApi_3_0::_EYesNo CacheChunkData() const override;

    /// Sends the writes through this adapter.
    void Replay(GenApi_3_0::IPortWriteList* list, bool invalidate) override;
    void StartRecording(GenApi_3_0::IPortWriteList* list) override;
    void StopRecording() override;

    // The operations of the port's node.

    gcstring GetName(bool fullyQualified) const override;
    GenApi_3_0::_ENameSpace GetNameSpace() const override;
    GenApi_3_0::_EVisibility GetVisibility() const override;
    void InvalidateNode() override;
    bool IsCachable() const override;
    GenApi_3_0::_EYesNo IsAccessModeCacheable() const override;
    GenApi_3_0::_ECachingMode GetCachingMode() const override;
    int64_t GetPollingTime() const override;
    gcstring GetToolTip() const override;
    gcstring GetDescription() const override;
    gcstring GetDisplayName() const override;
    gcstring GetDeviceName() const override;
    void GetChildren(GenApi_3_0::node_vector& children, GenApi_3_0::_ELinkType linkType) const override;
    void GetParents(GenApi_3_0::node_vector& parents) const override;
    int64_t RegisterCallback(GenApi_3_0::CNodeCallback* callback) override;
    bool DeregisterCallback(int64_t handle) override;
    GenApi_3_0::INodeMap* GetNodeMap() const override;
    gcstring GetEventID() const override;
    bool IsStreamable() const override;
    void GetPropertyNames(gcstring_vector& names) const override;
    bool GetProperty(const gcstring& name, gcstring& value, gcstring& attribute) override;
    void ImposeAccessMode(GenApi_3_0::_EAccessMode accessMode) override;
    void ImposeVisibility(GenApi_3_0::_EVisibility visibility) override;
    GenApi_3_0::INode* GetAlias() const override;
    GenApi_3_0::INode* GetCastAlias() const override;
    gcstring GetDocuURL() const override;
    bool IsDeprecated() const override;
    GenApi_3_0::_EInterfaceType GetPrincipalInterfaceType() const override;
    bool IsFeature() const override;

private:
    template <class Interface, class Function, class... Args>
    auto Ask(Operation operation, Function function, const Args&... args) const;
    GenApi_3_0::INode* Find(Operation operation, INode* (INode::*alias)() const) const;

    /// Guards the pointers, and is held during each call of the port. The port may use features that it serves meanwhile, which
    /// comes back here.
    mutable std::recursive_mutex m_mutex;
    IPort* m_port;
    INode* m_node;
};

} // namespace Vexmora::GenApi
