#pragma once

#include <platform/features/MemoryPort.h>

#include <vexmora/GenApi/AdapterRecords.h>

#include <cstdint>

namespace GenApi_3_0 {

using Vexmora::GenApi::EventData1394;
using Vexmora::GenApi::GVCP_EVENT_ITEM;
using Vexmora::GenApi::GVCP_EVENT_REQUEST;
using Vexmora::GenApi::GVCP_EVENTDATA_REQUEST;
using Vexmora::GenApi::GVCP_REQUEST_HEADER;
using Vexmora::GenApi::U3V_EVENT_MESSAGE;

class EventLink;

/// A port over the data of one event, for clients that attach events themselves.
class CEventPort final : public PluggedPort
{
public:
    explicit CEventPort(INode* node = nullptr) { AttachNode(node); }
    ~CEventPort() override { Unplug(); }

    /// Serves the port node that the node is or stands for. False, and nothing changes, unless that node has an event ID.
    bool AttachNode(INode* node) { return TryPlug(node, &PortNode::IsForEvents); }
    void DetachNode() { Unplug(); }

    /// Copies the data: event buffers are used again at once, while the features stay readable.
    void AttachEvent(const uint8_t* data, int64_t length);
    void DetachEvent();

    /// The length of the node's event ID in bytes, 0 without one.
    int GetEventIDLength() const;
    bool CheckEventID(const uint8_t* id, int length) const;
    bool CheckEventID(uint64_t id) const;

private:
    gcstring EventID() const;
};

/// Brings event messages to the nodes of a node map. All nodes with the message's event ID become invalid with everything
/// that depends on them, the port nodes among them read the event's data from then on, and callbacks run on the calling
/// thread. Without a node map, or without such a node, a message has no effect.
class CEventAdapter
{
public:
    virtual ~CEventAdapter();
    CEventAdapter(const CEventAdapter&) = delete;
    CEventAdapter& operator=(const CEventAdapter&) = delete;

    void AttachNodeMap(INodeMap* nodeMap);
    void DetachNodeMap() { m_link.Close(); }

    /// Raises RuntimeException for a message that its family doesn't know or that is cut off.
    virtual void DeliverMessage(const uint8_t* message, uint32_t length) = 0;

protected:
    explicit CEventAdapter(INodeMap* nodeMap);

    /// Address 0 of the event's registers is the first byte given.
    void Deliver(const gcstring& id, const uint8_t* data, std::size_t length);
    void Deliver(uint64_t id, const uint8_t* data, std::size_t length);

private:
    Connection<EventLink> m_link;
};

/// Any transport layer: the caller tells the event ID.
class CEventAdapterGeneric final : public CEventAdapter
{
public:
    explicit CEventAdapterGeneric(INodeMap* nodeMap = nullptr)
        : CEventAdapter(nodeMap)
    {}

    /// Always fails: such a message doesn't tell its event ID.
    void DeliverMessage(const uint8_t* message, uint32_t length) override;
    void DeliverMessage(const uint8_t* message, uint32_t length, uint64_t eventId) { Deliver(eventId, message, length); }
    /// The ID as hexadecimal text, with or without "0x"; other texts are compared as they are.
    void DeliverMessage(const uint8_t* message, uint32_t length, const gcstring& eventId) { Deliver(eventId, message, length); }
};

/// GigE Vision. A message may hold several events. An event's registers begin with its item, which has 16 bytes, or 24 with a
/// 64-bit block ID.
class CEventAdapterGEV final : public CEventAdapter
{
public:
    explicit CEventAdapterGEV(INodeMap* nodeMap = nullptr)
        : CEventAdapter(nodeMap)
    {}

    void DeliverMessage(const uint8_t* message, uint32_t length) override;
    void DeliverEventMessage(const GVCP_EVENT_REQUEST* message);
    void DeliverEventMessage(const GVCP_EVENTDATA_REQUEST* message);

private:
    void DeliverRecord(const GVCP_REQUEST_HEADER* header);
};

/// USB3 Vision. The event's registers begin behind the request ID.
class CEventAdapterU3V final : public CEventAdapter
{
public:
    explicit CEventAdapterU3V(INodeMap* nodeMap = nullptr)
        : CEventAdapter(nodeMap)
    {}

    void DeliverMessage(const uint8_t* message, uint32_t length) override;
    void DeliverEventMessage(const U3V_EVENT_MESSAGE* message);
};

/// IEEE 1394.
class CEventAdapter1394 final : public CEventAdapter
{
public:
    explicit CEventAdapter1394(INodeMap* nodeMap = nullptr)
        : CEventAdapter(nodeMap)
    {}

    /// Always fails: the bytes alone don't tell the event ID.
    void DeliverMessage(const uint8_t* message, uint32_t length) override;
    void DeliverEventMessage(EventData1394& event, uint32_t length) { Deliver(event.EventID, event.Data, length); }
};

} // namespace GenApi_3_0
