/*
 * Delivers event messages in the forms of several transport layers and checks that the features
 * behind an event port take the new data and call their callbacks. A test builds a node map,
 * registers a listener that records values, hands bytes to an adapter and compares what was heard.
 * The address in the description is counted from the start of the event item, or of the plain data
 * where there is no header. The remaining tests cover refused messages, a port used without an
 * adapter, and delivery in parallel with detaching.
 */
#include <tests/features/Fixture.h>

#include <platform/features/Events.h>

#include <gtest/gtest.h>

#include <array>
#include <thread>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

/// The event 0x9001 with a number at the place where it stands in every transport layer's messages, and a host-side event.
std::string Description(int dataAddress)
{
    return R"(
    <Integer Name="EventData"><pValue>EventDataRegister</pValue></Integer>
    <IntReg Name="EventDataRegister">
        <Address>)" +
           std::to_string(dataAddress) + R"(</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>EventPort</pPort>
        <Sign>Unsigned</Sign><Endianess>LittleEndian</Endianess>
    </IntReg>
    <Port Name="EventPort"><EventID>9001</EventID></Port>
    <Integer Name="ListChanged"><Value>7</Value><EventID>ListChangedEvent</EventID></Integer>)";
}

// Records the node's value at each call of its own callback type and ignores calls with another
// type, so one change is counted once. It keeps only a reference to the vector, which therefore
// has to exist as long as events can arrive.
struct Listener : CNodeCallback
{
    Listener(INode* node, _ECallbackType type, std::vector<int64_t>& heard)
        : CNodeCallback(node, type)
        , heard(heard)
    {}
    void operator()(_ECallbackType type) const override
    {
        if (type == GetCallbackType())
            heard.push_back(dynamic_cast<IInteger&>(*GetNode()).GetValue());
    }
    // The listeners are created with new and handed over at registration, so they are freed here
    // and must not live on the stack.
    void Destroy() override { delete this; }
    std::vector<int64_t>& heard;
};

/// A message without its data, which the tests append.
const std::vector<uint8_t> gevHeader = {0x42, 0, 0, 0xC2, 0, 20, 0, 1, /* item */ 0, 20, 0x90, 0x01, 0, 0, 0, 0,
                                        0,    0, 0, 0,    0, 0,  0, 0};
// Numbers are little-endian. The message header has 12 bytes and so has the item's, so the length
// is 12 + 4 = 16 and the data has address 12.
const std::vector<uint8_t> u3vHeader = {'U',          '3', 'V',  'E',  0, 0, 0, 0x0C, 16, 0, 1, 0,
                                        /* item */ 0, 0,   0x01, 0x90, 0, 0, 0, 0,    0,  0, 0, 0};

std::vector<uint8_t> Message(std::vector<uint8_t> header, uint32_t data)
{
    const auto bytes = BytesOf(data);
    header.insert(header.end(), bytes.begin(), bytes.end());
    return header;
}

TEST(Events, OfEveryFamilyUpdateTheirFeaturesAndOutliveTheMessage)
{
    struct Family
    {
        const char* name;
        int dataAddress;
        std::function<void(NodeMap*, const std::vector<uint8_t>&)> deliver;
        std::vector<uint8_t> header;
    };
    // Declared before the families, whose functions refer to the adapters. Two families share an
    // adapter, so attaching the next tree also has to replace one that has been destroyed.
    CEventAdapterGEV gev;
    CEventAdapterU3V u3v;
    CEventAdapterGeneric generic;
    CEventAdapter1394 ieee1394;
    // Binds an adapter by reference and a way of delivery by value, so that all families have the
    // same function type despite their different adapter classes.
    const auto through = [](auto& adapter, auto&& deliver) {
        return [&adapter, deliver](NodeMap* map, const std::vector<uint8_t>& message) {
            adapter.AttachNodeMap(map);
            deliver(adapter, message.data(), uint32_t(message.size()));
        };
    };
    const auto asMessage = [](auto& adapter, const uint8_t* data, uint32_t size) { adapter.DeliverMessage(data, size); };
    // The null pointer only carries the record type for deduction and is never read. This form of
    // delivery passes no size, so the length has to come from the record itself.
    const auto asRecord = []<class Record>(const Record*) {
        return [](auto& adapter, const uint8_t* data, uint32_t) {
            adapter.DeliverEventMessage(reinterpret_cast<const Record*>(data));
        };
    };
    const Family families[] = {
        {"GigE Vision", 16, through(gev, asMessage), gevHeader},
        {"GigE Vision record", 16, through(gev, asRecord(static_cast<GVCP_EVENTDATA_REQUEST*>(nullptr))), gevHeader},
        {"USB3 Vision", 12, through(u3v, asMessage), u3vHeader},
        {"USB3 Vision record", 12, through(u3v, asRecord(static_cast<U3V_EVENT_MESSAGE*>(nullptr))), u3vHeader},
        {"number",
         0,
         through(generic, [](auto& a, const uint8_t* data, uint32_t size) { a.DeliverMessage(data, size, 0x9001); }),
         {}},
        {"text",
         0,
         through(generic, [](auto& a, const uint8_t* data, uint32_t size) { a.DeliverMessage(data, size, "0x9001"); }),
         {}},
        {"IEEE 1394",
         0,
         through(ieee1394,
                 [](auto& a, const uint8_t* data, uint32_t size) {
                     EventData1394 event{0x9001, data};
                     a.DeliverEventMessage(event, size);
                 }),
         {}},
    };
    for (const Family& family : families) {
        SCOPED_TRACE(family.name);
        Tree tree(Description(family.dataAddress));
        const CPointer<IInteger> data(tree["EventData"]);
        std::vector<int64_t> heard;
        tree["EventData"]->RegisterCallback(new Listener(tree["EventData"], _ECallbackType::InsideLock, heard));
        EXPECT_EQ(data->GetAccessMode(), NA);
        for (uint32_t value : {5u, 6u}) {
            auto message = Message(family.header, value);
            family.deliver(tree.Map(), message);
            // Overwriting the message proves that the data was copied during delivery; a port that
            // kept the pointer would read 0xEEEEEEEE.
            std::ranges::fill(message, uint8_t(0xEE)); // the event thread uses its buffer again
            EXPECT_EQ(data->GetValue(), value);
        }
        // One call for each delivery, in order.
        EXPECT_EQ(heard, (std::vector<int64_t>{5, 6}));
    }
}

// The id stands on the integer node itself, so the event has no bytes to attach and only triggers
// the callback, which reads the constant 7.
TEST(Events, WithATextAsIdReachNodesWithoutData)
{
    Tree tree(Description(0));
    std::vector<int64_t> heard;
    tree["ListChanged"]->RegisterCallback(new Listener(tree["ListChanged"], _ECallbackType::OutsideLock, heard));
    CEventAdapterGeneric adapter(tree.Map());
    adapter.DeliverMessage(nullptr, 0, "ListChangedEvent");
    // Unknown and empty ids are passed over without an exception and without calling anyone.
    adapter.DeliverMessage(nullptr, 0, "Another");
    adapter.DeliverMessage(nullptr, 0, "");
    EXPECT_EQ(heard, std::vector<int64_t>{7});
    adapter.DetachNodeMap();
    // Without a node map the delivery is dropped silently, so the count stays at 1.
    adapter.DeliverMessage(nullptr, 0, "ListChangedEvent");
    EXPECT_EQ(heard.size(), 1u);
}

TEST(Events, ThatAreCutOffOrUnknownAreRefused)
{
    Tree tree(Description(16));
    const CPointer<IInteger> data(tree["EventData"]);
    const auto expectRefused = [&](CEventAdapter& adapter, const std::vector<uint8_t>& good,
                                   std::array<std::size_t, 3> essential) {
        // Tries every length from nothing to one byte short. The copy has no spare bytes behind
        // it, so a read past the end shows up in a sanitiser run.
        for (std::size_t size = 0; size < good.size(); ++size) {
            const std::vector<uint8_t> cut(good.begin(), good.begin() + size); // exactly as long, for the sanitiser
            EXPECT_THROW(adapter.DeliverMessage(cut.data(), size), RuntimeException) << size;
        }
        for (std::size_t place : essential) {
            auto other = good;
            // Flips two bits of one byte. In the length it hits the high byte, so 20 becomes
            // 0x8114, far more than the message holds.
            other[place] ^= 0x81;
            EXPECT_THROW(adapter.DeliverMessage(other.data(), other.size()), RuntimeException) << place;
        }
        EXPECT_EQ(data->GetAccessMode(), NA);
    };
    CEventAdapterGEV gev(tree.Map());
    expectRefused(gev, Message(gevHeader, 5), {0, 3, 4}); // magic, command, length
    CEventAdapterU3V u3v(tree.Map());
    expectRefused(u3v, Message(u3vHeader, 5), {0, 7, 9});
    EXPECT_THROW(gev.DeliverEventMessage(static_cast<const GVCP_EVENT_REQUEST*>(nullptr)), InvalidArgumentException);
}

TEST(Events, OfOneGigEVisionMessageAreAllDelivered)
{
    Tree tree(Description(8)); // the time stamp
    std::vector<int64_t> heard;
    tree["EventData"]->RegisterCallback(new Listener(tree["EventData"], _ECallbackType::InsideLock, heard));
    // The length 48 is that of three items of 16 bytes each, with no data after their time stamps.
    std::vector<uint8_t> message = {0x42, 0, 0, 0xC0, 0, 48, 0, 1};
    const auto append = [&](uint8_t event, uint8_t timestamp) {
        // The time stamp begins at byte 8 of the item, the address in the description. The
        // register reads it as little-endian, so the first byte alone gives the value.
        const std::initializer_list<uint8_t> item = {0, 16, 0x90, event, 0, 0, 0, 0, timestamp, 0, 0, 0, 0, 0, 0, 0};
        message.insert(message.end(), item);
    };
    append(1, 2);
    append(2, 3); // unknown to the node map
    append(1, 9);
    CEventAdapterGEV(tree.Map()).DeliverMessage(message.data(), message.size());
    // The unknown item in the middle is skipped by its length and does not stop the third. The
    // callback runs after each item, or the value 2 would be lost.
    EXPECT_EQ(heard, (std::vector<int64_t>{2, 9}));
}

TEST(Events, CanBeAttachedOneByOneThroughAPort)
{
    Tree tree(Description(0));
    const CPointer<IInteger> data(tree["EventData"]);
    {
        CEventPort port(tree["EventPort"]);
        EXPECT_EQ(port.GetEventIDLength(), 2);
        EXPECT_TRUE(port.CheckEventID(0x9001));
        EXPECT_FALSE(port.CheckEventID(0x9002));
        const auto bytes = BytesOf(77u);
        port.AttachEvent(bytes.data(), bytes.size());
        EXPECT_EQ(data->GetValue(), 77);
        port.DetachEvent();
        EXPECT_EQ(data->GetAccessMode(), NA);
        // Left attached on purpose: leaving the block destroys the port, which has to detach the
        // event itself.
        port.AttachEvent(bytes.data(), bytes.size());
    }
    EXPECT_EQ(data->GetAccessMode(), NA) << "the port has gone";
}

// Deliveries may find the map attached, detached or released, and have to end normally or with an
// AccessException. Any other exception would leave the thread's function and end the program.
TEST(Events, CanArriveWhileTheNodeMapIsDetachedAndReleased)
{
    for (int round = 0; round < 20; ++round) {
        Tree tree(Description(0));
        CEventAdapterGeneric adapter(tree.Map());
        std::thread events([&] {
            const auto bytes = BytesOf(5u);
            for (int i = 0; i < 200; ++i)
                try {
                    adapter.DeliverMessage(bytes.data(), bytes.size(), 0x9001);
                } catch (const AccessException&) { // released between two steps of the delivery
                }
        });
        for (int i = 0; i < 20; ++i) {
            adapter.DetachNodeMap();
            adapter.AttachNodeMap(tree.Map());
        }
        tree.Release();
        // The thread uses the adapter and the tree, so it has to finish before the round destroys
        // them.
        events.join();
    }
}

} // namespace
