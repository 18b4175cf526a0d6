#include <platform/features/Events.h>

#include <platform/features/ByteOrder.h>

#include <cstddef>
#include <deque>
#include <span>

namespace GenApi_3_0 {

using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::RuntimeException;

namespace {

using Bytes = std::span<const uint8_t>;

/// Cuts the events of a message apart. Each begins with its size, which `readSize` reads; old devices write 0 there, which stands
/// for `usualSize`. Empty when an event is shorter than `minSize`, or the sizes don't add up to the message's.
std::vector<Bytes> SplitEvents(Bytes rest, uint16_t (*readSize)(const uint8_t*), size_t minSize, size_t usualSize)
{
    std::vector<Bytes> events;
    while (rest.size() >= minSize) {
        const size_t toldSize = readSize(rest.data());
        const size_t size = toldSize != 0 ? toldSize : usualSize;
        if (size < minSize || size > rest.size())
            break;
        events.push_back(rest.first(size));
        rest = rest.subspan(size);
    }
    return rest.empty() ? events : std::vector<Bytes>();
}

} // namespace

void CEventPort::AttachEvent(const uint8_t* data, int64_t length)
{
    Change([&] { AttachData(data, 0, length, true); });
}

void CEventPort::DetachEvent()
{
    Change([&] { DetachData(); });
}

gcstring CEventPort::EventID() const
{
    const auto node = Target();
    return node ? node->GetEventID() : gcstring();
}

int CEventPort::GetEventIDLength() const { return DataId::LengthOf(EventID()); }

bool CEventPort::CheckEventID(const uint8_t* id, int length) const
{
    const auto wanted = DataId::FromBytes(id, length);
    return wanted && wanted == DataId::FromText(EventID());
}

bool CEventPort::CheckEventID(uint64_t id) const { return DataId::FromText(EventID()) == DataId{0, id}; }

/// The nodes of a node map that have an event ID, with a port over the event's data for each port node among them.
class EventLink
{
public:
    explicit EventLink(NodeMap& map)
        : m_map(map.weak_from_this())
    {
        for (Node* node : map.EventNodes()) {
            Target& target = m_targets.emplace_back();
            target.node = node;
            target.text = node->GetEventID();
            target.id = DataId::FromText(target.text);
            if (auto* portNode = dynamic_cast<PortNode*>(node))
                target.port.emplace(*portNode);
        }
    }

    /// An ID that is a number is compared as such, another text as it stands.
    void Deliver(const std::optional<DataId>& id, std::string_view text, const uint8_t* data, std::size_t length)
    {
        const auto map = m_map.lock();
        if (!map || !map->IsAlive())
            return;
        std::vector<Node*> nodes;
        map->Change([&] {
            for (Target& target : m_targets) {
                if (id ? target.id != id : target.text != text)
                    continue;
                if (target.port) {
                    static_cast<PortNode*>(target.node)->Reconnect(*target.port);
                    target.port->AttachData(data, 0, int64_t(length), true);
                }
                nodes.push_back(target.node);
            }
            map->Invalidate(nodes);
        });
    }

private:
    struct Target
    {
        Node* node = nullptr;
        gcstring text;
        std::optional<DataId> id;
        std::optional<PluggedPort> port;
    };
    const std::weak_ptr<NodeMap> m_map;
    std::deque<Target> m_targets;
};

CEventAdapter::CEventAdapter(INodeMap* nodeMap)
{
    if (nodeMap)
        AttachNodeMap(nodeMap);
}

CEventAdapter::~CEventAdapter() = default;

void CEventAdapter::AttachNodeMap(INodeMap* nodeMap) { m_link.Open(nodeMap); }

void CEventAdapter::Deliver(uint64_t id, const uint8_t* data, std::size_t length)
{
    if (const auto link = m_link.Get())
        link->Deliver(DataId{0, id}, {}, data, length);
}

void CEventAdapter::Deliver(const gcstring& id, const uint8_t* data, std::size_t length)
{
    if (const auto link = m_link.Get())
        link->Deliver(DataId::FromText(id), id, data, length);
}

void CEventAdapterGeneric::DeliverMessage(const uint8_t*, uint32_t)
{
    Throw<RuntimeException>("An event message of this kind needs its event ID");
}

void CEventAdapter1394::DeliverMessage(const uint8_t*, uint32_t)
{
    Throw<RuntimeException>("An IEEE 1394 event needs its event ID");
}

void CEventAdapterGEV::DeliverMessage(const uint8_t* message, uint32_t length)
{
    constexpr uint32_t headerSize = sizeof(GVCP_REQUEST_HEADER), itemSize = sizeof(GVCP_EVENT_ITEM);
    constexpr uint32_t extendedItemSize = itemSize + 8;
    constexpr uint8_t magic = 0x42, extendedIdFlag = 0x10;
    enum Command : uint16_t { Event = 0x00C0, EventData = 0x00C2 };

    if (!message || length < headerSize || message[0] != magic)
        Throw<RuntimeException>("A message of ", length, " bytes is no GigE Vision event");
    const auto command = LoadBig<uint16_t>(message + offsetof(GVCP_REQUEST_HEADER, Command));
    const uint32_t size = LoadBig<uint16_t>(message + offsetof(GVCP_REQUEST_HEADER, Length));
    if ((command != Event && command != EventData) || size < itemSize || size > length - headerSize)
        Throw<RuntimeException>("A GigE Vision message with command ", command, " and ", size, " bytes is no complete event");

    const Bytes body(message + headerSize, size);
    const bool isExtended = message[offsetof(GVCP_REQUEST_HEADER, Flags)] & extendedIdFlag;
    const size_t usualSize = command == EventData ? size : isExtended ? extendedItemSize : itemSize;
    std::vector<Bytes> events = SplitEvents(body, LoadBig<uint16_t>, itemSize, usualSize);
    if (events.empty() && command == Event)
        Throw<RuntimeException>("The events of a GigE Vision message don't add up to its ", size, " bytes");
    if (events.empty()) // one event, and all that follows it is its data
        events = {body};
    for (const Bytes event : events)
        Deliver(LoadBig<uint16_t>(event.data() + offsetof(GVCP_EVENT_ITEM, EventID)), event.data(), event.size());
}

void CEventAdapterU3V::DeliverMessage(const uint8_t* message, uint32_t length)
{
    constexpr uint32_t headerSize = offsetof(U3V_EVENT_MESSAGE, Reserved),
                       itemSize = offsetof(U3V_EVENT_MESSAGE, Data) - headerSize;
    constexpr uint32_t prefix = 0x45563355; // "U3VE"
    constexpr uint16_t eventCommand = 0x0C00;

    if (!message || length < headerSize || LoadLittle<uint32_t>(message) != prefix)
        Throw<RuntimeException>("A message of ", length, " bytes is no USB3 Vision event");
    const auto command = LoadLittle<uint16_t>(message + offsetof(U3V_EVENT_MESSAGE, Command));
    const uint32_t size = LoadLittle<uint16_t>(message + offsetof(U3V_EVENT_MESSAGE, Length));
    if (command != eventCommand || size < itemSize || size > length - headerSize)
        Throw<RuntimeException>("A USB3 Vision message with command ", command, " and ", size, " bytes is no complete event");

    const Bytes body(message + headerSize, size);
    std::vector<Bytes> events = SplitEvents(body, LoadLittle<uint16_t>, itemSize, size);
    if (events.empty()) // one event, and all that follows it is its data
        events = {body};
    for (const Bytes event : events)
        Deliver(LoadLittle<uint16_t>(event.data() + offsetof(U3V_EVENT_MESSAGE, EventID) - headerSize), event.data(),
                event.size());
}

// A record holds its own length; the caller must provide as many bytes.

void CEventAdapterGEV::DeliverEventMessage(const GVCP_EVENT_REQUEST* message)
{
    DeliverRecord(message ? &message->Header : nullptr);
}

void CEventAdapterGEV::DeliverEventMessage(const GVCP_EVENTDATA_REQUEST* message)
{
    DeliverRecord(message ? &message->Header : nullptr);
}

void CEventAdapterGEV::DeliverRecord(const GVCP_REQUEST_HEADER* header)
{
    if (!header)
        Throw<InvalidArgumentException>("There is no event message");
    const auto* bytes = reinterpret_cast<const uint8_t*>(header);
    DeliverMessage(bytes, sizeof *header + LoadBig<uint16_t>(bytes + offsetof(GVCP_REQUEST_HEADER, Length)));
}

void CEventAdapterU3V::DeliverEventMessage(const U3V_EVENT_MESSAGE* message)
{
    if (!message)
        Throw<InvalidArgumentException>("There is no event message");
    DeliverMessage(reinterpret_cast<const uint8_t*>(message), offsetof(U3V_EVENT_MESSAGE, Reserved) + message->Length);
}

} // namespace GenApi_3_0
