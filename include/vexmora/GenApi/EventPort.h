#pragma once

#include <vexmora/GenApi/INode.h>
#include <vexmora/GenApi/IPort.h>

#include <memory>

namespace GenApi_3_0 {
class CEventPort;
}

namespace Vexmora::GenApi {

/// A port whose memory is the data of a device event. Attached to a port node, it lets the features behind that node read the
/// event. Use it from one thread at a time. Copies share their event.
class VEXMORA_API CEventPort : public IPortConstruct
{
public:
    explicit CEventPort(INode* node = nullptr);

    /// RO with an event, NA without.
    _EAccessMode GetAccessMode() const override;
    virtual _EInterfaceType GetPrincipalInterfaceType() const;
    /// Address 0 is the event's first byte. Throws Exception beyond its end, and for every write.
    void Read(void* buffer, int64_t address, int64_t length) override;
    void Write(const void* buffer, int64_t address, int64_t length) override;

    /// Always throws Exception: the port is given with its node.
    void SetPortImpl(IPort* port) override;
    _EYesNo GetSwapEndianess() override { return No; }
    /// Lets the features behind the port node be read anew.
    void InvalidateNode();

    /// False, and nothing changes, unless the node is a port with an event ID.
    bool AttachNode(INode* node);
    void DetachNode();

    /// Copies the data. Callbacks of the features behind the port node run on the calling thread.
    void AttachEvent(uint8_t* data, int64_t length);
    void DetachEvent();

    /// In bytes, 0 without an ID.
    int GetEventIDLength();
    /// Whether the node has this ID; of its bytes the most significant comes first.
    bool CheckEventID(uint8_t* id, int length);
    bool CheckEventID(uint64_t id);

private:
    std::shared_ptr<GenApi_3_0::CEventPort> m_event;
};

} // namespace Vexmora::GenApi
