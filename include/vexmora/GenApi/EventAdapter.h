#pragma once

#include <vexmora/GenApi/AdapterRecords.h>
#include <vexmora/GenApi/INodeMap.h>

#include <memory>

namespace GenApi_3_0 {
class CEventAdapter;
}

namespace Vexmora::GenApi {

/// Brings the event messages of a camera to the features of a node map. Features that the message updates are read anew and
/// their callbacks run on the calling thread. Copies share their node map.
class VEXMORA_API CEventAdapter
{
public:
    virtual ~CEventAdapter() = default;

    /// Serves another node map. Throws Exception when it is null or has no description.
    virtual void AttachNodeMap(INodeMap* nodeMap);
    virtual void DetachNodeMap();
    /// The length counts bytes. Throws Exception for a message that is cut off or of another kind. Without a node map, and for
    /// events that it has no features for, nothing happens.
    virtual void DeliverMessage(const unsigned char* message, unsigned int length) = 0;

protected:
    explicit CEventAdapter(INodeMap* = nullptr) {}

    std::shared_ptr<GenApi_3_0::CEventAdapter> m_adapter; // null in classes of the client's own
};

/// Messages of any transport; the caller tells the event's number.
class VEXMORA_API CEventAdapterGeneric : public CEventAdapter
{
public:
    explicit CEventAdapterGeneric(INodeMap* nodeMap = nullptr);

    void DeliverMessage(const unsigned char* message, unsigned int length) override;
    virtual void DeliverMessage(const unsigned char* message, unsigned int length, unsigned long long eventId);
    /// The number as hexadecimal text.
    virtual void DeliverMessage(const unsigned char* message, unsigned int length, const GenICam::gcstring& eventId);
};

/// Event and event data commands of GigE Vision.
class VEXMORA_API CEventAdapterGEV : public CEventAdapter
{
public:
    explicit CEventAdapterGEV(INodeMap* nodeMap = nullptr);

    void DeliverMessage(const unsigned char* message, unsigned int length) override;
    void DeliverEventMessage(const GVCP_EVENT_REQUEST* message);
    void DeliverEventMessage(const GVCP_EVENTDATA_REQUEST* message);
};

/// Event messages of USB3 Vision.
class VEXMORA_API CEventAdapterU3V : public CEventAdapter
{
public:
    explicit CEventAdapterU3V(INodeMap* nodeMap = nullptr);

    void DeliverMessage(const unsigned char* message, unsigned int length) override;
    void DeliverEventMessage(const U3V_EVENT_MESSAGE* message);
};

/// Event data of IEEE 1394 cameras.
class VEXMORA_API CEventAdapter1394 : public CEventAdapter
{
public:
    explicit CEventAdapter1394(INodeMap* nodeMap = nullptr);
    CEventAdapter1394(const CEventAdapter1394&) = delete;
    CEventAdapter1394& operator=(const CEventAdapter1394&) = delete;

    void DeliverMessage(const unsigned char* message, unsigned int length) override;
    void DeliverEventMessage(EventData1394& event, unsigned int length);
};

} // namespace Vexmora::GenApi
