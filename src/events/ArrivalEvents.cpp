#include <events/ArrivalEvents.h>

#include <core/ByteReader.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>

#include <cstring>
#include <type_traits>

namespace Vexmora {

static const Place here{"EventProcessor.cpp", "Vexmora::EventProcessor::"};

namespace {

/// The event by which Vexmora's own producer reports a change.
struct Event
{
    int32_t type;
    const char* name;
    uint32_t lowest, highest; // the range of its values, for the message that refuses others
};

template <class Kind>
constexpr Event eventOf = {EVENT_VEXMORA_DEVICE_CHANGE, "EVENT_BUS_ARRIVAL_REMOVAL", 0, 1};
template <>
constexpr Event eventOf<InterfaceArrivals> = {EVENT_VEXMORA_INTERFACE_CHANGE, "EVENT_INTERFACE_ARRIVAL_REMOVAL_DATA", 3, 4};

struct Change
{
    ListChange change;
    std::string id;
};

Change ReadChange(std::span<const uint8_t> bytes, const Event& event)
{
    ByteReader reader(bytes);
    if (!reader.Has(sizeof(LIST_CHANGE_DATA) + 1))
        RaiseNoEventData();
    const auto head = reader.Read<LIST_CHANGE_DATA>();
    if (head.Arrived > 1)
        Raise(here.At("GetCallbackType"), VEXMORA_ERR_INVALID_PARAMETER,
              ErrorMessages::InvalidEnum(event.name, head.Arrived, event.lowest, event.highest));
    const std::string_view id = reader.ReadText(reader.GetRest().size());
    return {head.Arrived ? ListChange::Arrival : ListChange::Removal, std::string(id.substr(0, id.find('\0')))};
}

} // namespace

/// Shared by the removal callbacks that are under way. The last of them to end runs the step that waits for them.
template <class Kind>
struct ArrivalEvents<Kind>::Removals
{
    ~Removals()
    {
        if (next)
            DeliverSafely(next);
    }
    std::function<void()> next;
};

template <class Kind>
ArrivalEvents<Kind>::ArrivalEvents(const ModuleHandle& module, OnChange onChange)
    : m_producerId(module.producerId)
    , m_removals(std::make_shared<Removals>())
    , m_processor(module, eventOf<Kind>.type, [onChange = std::move(onChange)](const EventData& data) {
        const Change change = ReadChange(data.GetBytes(), eventOf<Kind>);
        onChange(change.change, change.id);
    })
{}

template <class Kind>
void ArrivalEvents<Kind>::Start()
{
    constexpr bool isForCameras = std::is_same_v<Kind, DeviceArrivals>;
    if (IsOwnProducer(m_producerId))
        m_processor.Start();
    else if (!isForCameras || !IsPendrake2(m_producerId))
        RaiseUnsupportedEvent(m_producerId);
    m_isRegistered = true;
}

template <class Kind>
auto ArrivalEvents<Kind>::TargetOf(EventHandler& handler) -> Target
{
    return {dynamic_cast<typename Kind::ArrivalHandler*>(&handler), dynamic_cast<typename Kind::RemovalHandler*>(&handler)};
}

template <class Kind>
void ArrivalEvents<Kind>::FireUserCallbacks(ListChange change, const Handle& object)
{
    const bool isArrival = change == ListChange::Arrival;
    std::shared_ptr<Removals> removals;
    if (!isArrival) {
        std::lock_guard lock(m_mutex);
        removals = m_removals;
    }
    for (const auto clients = m_clients.GetAll(); const auto& client : *clients) {
        const Target target = client->target;
        if (isArrival && target.arrival)
            Callback::Start(client, [target, object] { (target.arrival->*Kind::onArrival)(object); });
        if (!isArrival && target.removal)
            Callback::Start(client, [target, object, removals] { (target.removal->*Kind::onRemoval)(object); });
    }
}

template <class Kind>
void ArrivalEvents<Kind>::AfterRemovals(std::function<void()> step)
{
    auto removals = std::make_shared<Removals>();
    {
        std::lock_guard lock(m_mutex);
        removals.swap(m_removals);
    }
    removals->next = std::move(step); // runs right here when no callback is under way
}

template class ArrivalEvents<DeviceArrivals>;
template class ArrivalEvents<InterfaceArrivals>;

} // namespace Vexmora
