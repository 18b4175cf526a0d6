/*
 * Follows data on its way between nodes and whatever stands behind a port: device memory, a list
 * of recorded writes, a chunk buffer or the data of an event. The tests record writes on one
 * camera and replay them on another, put wrappers and adapters between a node map and its port,
 * and attach buffers whose pieces are matched to ports by chunk or event ID. What arrived is
 * checked by reading features or memory. Selector sets and file access, which also work on a node
 * map, come last.
 */
#include <tests/GenApi/Fixture.h>

#include <GenApi/PortAdapter.h>
#include <vexmora/GenApi/ChunkAdapter.h>
#include <vexmora/GenApi/ChunkPort.h>
#include <vexmora/GenApi/EventAdapter.h>
#include <vexmora/GenApi/EventPort.h>
#include <vexmora/GenApi/Filestream.h>
#include <vexmora/GenApi/PortNode.h>
#include <vexmora/GenApi/PortWriteList.h>
#include <vexmora/GenApi/SelectorSet.h>

#include <algorithm>
#include <endian.h>

TEST(Ports, RecordedWritesSetUpAnotherDevice)
{
    Camera first, second;
    auto* device = dynamic_cast<IPort*>(first.map.GetNode("Device"));
    PortRecorder recorder;
    recorder.SetReference(device);
    EXPECT_EQ(recorder.GetAccessMode(), RW);
    EXPECT_NE(recorder.GetPortReplayHandle(), nullptr);

    CPortWriteList list;
    recorder.StartRecording(&list);
    first.Get<IInteger>("Width").SetValue(320);
    first.Get<IFloat>("ExposureTime").SetValue(1.5);
    recorder.StopRecording();
    // Comes after StopRecording, so the list ends with the write of 1.5 and the replay gives 320,
    // not 64.
    first.Get<IInteger>("Width").SetValue(64);
    list.SetCookie(7);
    EXPECT_EQ(CPortWriteList(list).GetCookie(), 7);

    EXPECT_EQ(second.Get<IInteger>("Width").GetValue(), 0); // and keeps it in the cache
    PortReplay replay;
    replay.SetReference(dynamic_cast<IPort*>(second.map.GetNode("Device")));
    replay.SetReference(nullptr); // changes nothing
    // Replaying with true also drops cached values. Without that, the read below could still
    // answer with the 0 cached before the replay.
    replay.Replay(&list, true);
    EXPECT_EQ(second.Get<IInteger>("Width").GetValue(), 320);
    EXPECT_EQ(second.Get<IFloat>("ExposureTime").GetValue(), 1.5);

    // Width of the first camera is 64 by now, whose high byte is 0; after the replay byte 1 is 320
    // >> 8 = 1 again.
    list.Replay(&first.device); // a port that is no node
    EXPECT_EQ(first.device.memory[1], 320 >> 8);
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortAdapter", [&] { list.Replay(nullptr); });
}

TEST(Ports, AListMayGoWhileItIsRecordedInto)
{
    Camera camera;
    auto& port = camera.Get<IPortRecorder>("Device");
    {
        // The list ends with this block while the recording is still on, so the write of 320 below
        // has no list to go to and still must reach the device.
        CPortWriteList list;
        port.StartRecording(&list);
        CPortWriteList second;
        ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "recording already", [&] { port.StartRecording(&second); });
    }
    camera.Get<IInteger>("Width").SetValue(320);
    port.StopRecording();
    EXPECT_EQ(camera.Get<IInteger>("Width").GetValue(false, true), 320);
}

TEST(Ports, ForeignPortsAndListsAreRefused)
{
    // Implements the whole interface, yet PortNode refuses to replay it: being an IPortWriteList
    // is not enough.
    struct ForeignList : IPortWriteList
    {
        void Write(const void*, int64_t, int64_t) override {}
        void Replay(IPort*) override {}
        void SetCookie(int64_t) override {}
        int64_t GetCookie() override { return 0; }
    } list;
    Camera camera;
    auto& port = dynamic_cast<PortNode&>(*camera.map.GetNode("Device"));
    // A null list is accepted by a bound PortNode, whereas the PortRecorder bound to the same port
    // refuses it at the end.
    port.Replay(nullptr);
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortNode", [&] { port.Replay(&list); });
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortNode", [&] { port.StartRecording(nullptr); });
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortNode", [&] { port.SetPortImpl(&camera.device); });
    PortRecorder recorder;
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortReplay", [&] { recorder.SetReference(static_cast<IPort*>(&camera.device)); });
    recorder.SetReference(&port);
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortReplay", [&] { recorder.Replay(nullptr); });
}

TEST(Ports, MayUseTheirNodeMapDuringAnAccess)
{
    // Plays a device whose accesses call back into the node map, so that nodes are read, written
    // or invalidated while an access to Width is still under way. The base class does its work
    // first, so the callback finds the memory already up to date.
    struct Port : MemoryDevice
    {
        void Read(void* buffer, int64_t address, int64_t length) override
        {
            MemoryDevice::Read(buffer, address, length);
            if (address == 0 && onWidth)
                onWidth();
        }
        void Write(const void* buffer, int64_t address, int64_t length) override
        {
            MemoryDevice::Write(buffer, address, length);
            if (address == 0 && onWidth)
                onWidth();
        }
        std::function<void()> onWidth; // during each access to that register
    } port;
    struct Reader
    {
        void OnChange(INode* node)
        {
            ++calls;
            value = CIntegerPtr(node)->GetValue();
        }
        int calls = 0;
        int64_t value = 0;
    };
    Camera camera;
    camera.map.Connect(&port);
    auto& width = camera.Get<IInteger>("Width");
    auto& offset = camera.Get<IInteger>("Offset");
    Reader readers[8];
    // The first four readers are called with the lock held and the other four after its release,
    // so reading a feature has to work from both places.
    for (Reader& reader : readers)
        Register(&width, reader, &Reader::OnChange, &reader < readers + 4 ? PostInsideLock : PostOutsideLock);

    const std::pair<const char*, std::function<void()>> uses[] = {
        {"lets all be read anew", [&] { port.InvalidateNode(); }},
        {"reads a feature", [&] { EXPECT_EQ(offset.GetValue(false, true), 7); }},
        {"writes a feature", [&] { offset.SetValue(7); }},
        {"clips the value",
         [&] {
             // Clears the high byte behind the node map's back: the 0x130 written becomes 0x30,
             // and both the feature and the readers must arrive at 0x30 after the invalidation.
             port.memory[1] = 0;
             port.InvalidateNode();
         }},
    };
    offset.SetValue(7);
    for (const auto& [name, use] : uses) {
        SCOPED_TRACE(name);
        std::ranges::fill(readers, Reader());
        port.onWidth = use;
        width.SetValue(0x130);
        const int64_t stored = port.memory[0] + 0x100 * port.memory[1];
        EXPECT_EQ(width.GetValue(), stored);
        for (const Reader& reader : readers) {
            EXPECT_EQ(reader.value, stored);
            EXPECT_GT(reader.calls, 0);
            // A reader's GetValue can trigger the function again, which may invalidate and cause
            // another call, so the bound catches a round that doesn't end.
            EXPECT_LT(reader.calls, 100);
        }
    }
}

TEST(Ports, ATakenOverPortServesThePortOperationsOnly)
{
    Camera camera;
    camera.device.memory[5] = 9;
    PortNode port;
    port.SetPortImpl(dynamic_cast<IPort*>(camera.map.GetNode("Device")));
    uint8_t byte = 0;
    port.Read(&byte, 5, 1);
    EXPECT_EQ(byte, 9);
    EXPECT_TRUE(port == 0);

    Camera other;
    auto& ofMap = dynamic_cast<PortNode&>(*other.map.GetNode("Device"));
    // Accesses now take two steps: the port node of the second map passes them to port, which
    // passes them to the first camera. The node still belongs to its own map.
    ofMap.SetPortImpl(&port);
    ofMap.Read(&byte, 5, 1);
    EXPECT_EQ(byte, 9);
    EXPECT_EQ(ofMap.GetNodeMap(), &other.map);

    PortReplay replay;
    replay.SetReference(&port);
    CPortWriteList list;
    list.Write(&byte, 6, 1);
    replay.Replay(&list);
    EXPECT_EQ(camera.device.memory[6], 9);
}

TEST(Ports, TheAdapterAnswersForAPortThatIsNoNode)
{
    MemoryDevice device;
    PortAdapter adapter(&device);
    // With a plain device the adapter has no node to ask, so access mode and byte order get fixed
    // answers, and calls for a name or chunk ID are refused.
    EXPECT_EQ(adapter.GetAccessMode(), GenApi_3_0::RW);
    EXPECT_EQ(adapter.GetSwapEndianess(), GenApi_3_0::_EYesNo::No);
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortAdapter", [&] { adapter.GetName(false); });
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortAdapter", [&] { adapter.GetChunkID(); });
    ExpectFailure(VEXMORA_ERR_NOT_IMPLEMENTED, "not been implemented", [&] { adapter.StartRecording(nullptr); });
    adapter.StopRecording();
    adapter.SetPort(nullptr);
    EXPECT_EQ(adapter.GetAccessMode(), GenApi_3_0::NA);
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortAdapter", [&] { adapter.Read(nullptr, 0, 0); });

    Camera camera;
    auto* node = camera.map.GetNode("Device");
    adapter.SetPort(dynamic_cast<IPort*>(node));
    EXPECT_STREQ(adapter.GetName(false).c_str(), "Device");
    EXPECT_EQ(adapter.GetNodeMap(), camera.map.GetNodeMapHandle());
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "PortAdapter", [&] { adapter.GetAlias(); });
}

namespace {

// Both chunk registers start at address 0, since addresses count from the start of the chunk
// attached to their port. The IDs are hexadecimal: A1 is matched by 0xA1 and 9001 by 0x9001.
const std::string chunkElements = R"(
<Port Name="Device"/>
<Port Name="GainPort"><ChunkID>A1</ChunkID></Port>
<Port Name="LinePort"><ChunkID>B2</ChunkID></Port>
<IntReg Name="ChunkGain"><Address>0</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>GainPort</pPort></IntReg>
<IntReg Name="ChunkLine"><Address>0</Address><Length>2</Length><AccessMode>RO</AccessMode><pPort>LinePort</pPort></IntReg>
<Port Name="EventPort"><EventID>9001</EventID></Port>
<IntReg Name="EventFrame"><Address>0</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>EventPort</pPort></IntReg>
)";

} // namespace

TEST(Ports, ChunkFeaturesReadTheAttachedBuffer)
{
    Camera camera(chunkElements);
    auto& gain = camera.Get<IInteger>("ChunkGain");
    auto& line = camera.Get<IInteger>("ChunkLine");
    EXPECT_EQ(gain.GetAccessMode(), NA);

    uint8_t buffer[] = {0, 0, 0, 0, 7, 0, 0, 0, 3, 0};
    // Each triple is ID, offset and length: A1 covers bytes 4 to 7, which read as 7, and B2 covers
    // bytes 8 and 9, which read as 3.
    SingleChunkData_t chunks[] = {{0xA1, 4, 4}, {0xB2, 8, 2}};
    CChunkAdapterGeneric adapter(&camera.map);
    adapter.AttachBuffer(buffer, chunks, 2);
    EXPECT_EQ(gain.GetValue(), 7);
    EXPECT_EQ(line.GetValue(), 3);
    buffer[4] = 8;
    adapter.AttachBuffer(buffer, chunks, 1); // the next image lacks the other chunk
    EXPECT_EQ(gain.GetValue(), 8);
    EXPECT_EQ(line.GetAccessMode(), NA);
    CChunkAdapter& base = adapter;
    base.DetachBuffer();
    EXPECT_EQ(gain.GetAccessMode(), NA);

    // The four data bytes come first, then a tail of ID 0xA1 and length 4, both with the high byte
    // first.
    uint8_t trailer[] = {9, 0, 0, 0, 0, 0, 0, 0xA1, 0, 0, 0, 4}; // GigE Vision
    CChunkAdapterGEV gev(&camera.map);
    EXPECT_TRUE(gev.CheckBufferLayout(trailer, sizeof trailer));
    AttachStatistics_t statistics{};
    gev.AttachBuffer(trailer, sizeof trailer, &statistics);
    EXPECT_EQ(gain.GetValue(), 9);
    EXPECT_EQ(statistics.NumAttachedChunks, 1u);
    // A length of 200 can't fit into the 12 bytes of the buffer, so attaching fails.
    trailer[11] = 200;
    ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "", [&] { gev.AttachBuffer(trailer, sizeof trailer); });

    camera.map.Destroy(); // adapters may stay behind
    gev.DetachBuffer();
}

TEST(Ports, ChunkAdaptersWithoutANodeMap)
{
    ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "INodeMap is NULL.", [] { CChunkAdapterGeneric(); });
    ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "INodeMap is NULL.", [] { CChunkAdapterDcam(); });
    // This kind may be made without a node map and fails on use instead, while the two above fail
    // in their constructor.
    CChunkAdapterU3V u3v;
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "CChunkAdapterU3V", [&] { u3v.CheckBufferLayout(nullptr, 0); });
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "CChunkAdapter.", [&] { u3v.DetachBuffer(); });

    Camera camera(chunkElements);
    CChunkAdapterGeneric generic(&camera.map);
    // Assigning through the base class puts the GEV adapter's state into the generic wrapper,
    // whose own AttachBuffer then refuses to work with it.
    static_cast<CChunkAdapter&>(generic) = CChunkAdapterGEV(&camera.map);
    SingleChunkData_t chunk{};
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "CChunkAdapterGeneric", [&] { generic.AttachBuffer(nullptr, &chunk, 0); });
}

TEST(Ports, AChunkPortServesThePortNodeItIsAttachedTo)
{
    Camera camera(chunkElements);
    auto* node = dynamic_cast<IPort*>(camera.map.GetNode("GainPort"));
    uint8_t buffer[] = {5, 0, 0, 0};
    CChunkPort port;
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "type Port.", [&] { port.GetAccessMode(); });
    port.AttachChunk(buffer, 0, 4, false);
    EXPECT_TRUE(port.AttachPort(node));
    EXPECT_TRUE(port.CheckChunkID(0xA1));
    EXPECT_EQ(port.GetAccessMode(), RO);
    EXPECT_EQ(camera.Get<IInteger>("ChunkGain").GetValue(), 5);
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "type Port.", [&] { port.SetPortImpl(node); });
    port.DetachPort();
    EXPECT_EQ(camera.Get<IInteger>("ChunkGain").GetAccessMode(), NA);
    EXPECT_FALSE(port.AttachPort(dynamic_cast<IPort*>(camera.map.GetNode("Device")))) << "it has no chunk ID";
    EXPECT_EQ(GetFailure([&] { port.GetAccessMode(); }), "") << "but is a node";
    // The failed AttachPort has left the node attached, so it is detached before SetPortImpl,
    // which was refused above while a node was attached.
    port.DetachPort();
    port.SetPortImpl(node);
}

TEST(Ports, EventDataReachesFeaturesAndCallbacks)
{
    struct Watcher
    {
        int64_t frame = 0;
        void OnEvent(INode* node) { frame = CIntegerPtr(node)->GetValue(); }
    } watcher;
    Camera camera(chunkElements);
    INode* const frame = camera.map.GetNode("EventFrame");
    Register(frame, watcher, &Watcher::OnEvent);

    CEventAdapterGeneric adapter;
    adapter.DetachNodeMap();
    const uint8_t data[] = {42, 0, 0, 0};
    // No map is attached yet, so the message is dropped and the watcher keeps its 0.
    adapter.DeliverMessage(data, sizeof data, 0x9001);
    EXPECT_EQ(watcher.frame, 0);
    adapter.AttachNodeMap(&camera.map);
    adapter.DeliverMessage(data, sizeof data, 0x9001);
    EXPECT_EQ(watcher.frame, 42);
    const uint8_t next[] = {43, 0, 0, 0};
    adapter.DeliverMessage(next, sizeof next, "9001");
    EXPECT_EQ(watcher.frame, 43);
    // No port carries this ID; the message passes without an error.
    adapter.DeliverMessage(next, sizeof next, "9999");

    CEventPort port(camera.map.GetNode("EventPort"));
    uint8_t last[] = {44, 0, 0, 0};
    port.AttachEvent(last, sizeof last);
    EXPECT_EQ(watcher.frame, 44);
    EXPECT_TRUE(port.CheckEventID(0x9001));
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "Parameter is already set. CEventPort was expected to be NULL.",
                  [&] { port.SetPortImpl(nullptr); });

    struct Own : CEventAdapter
    {
        void DeliverMessage(const unsigned char* message, unsigned int length) override
        {
            CEventAdapter::DeliverMessage(message, length);
        }
    } own;
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "event adapter", [&] { own.DeliverMessage(data, 4); });
}

TEST(Ports, EventRecordsLieAsTheMessagesOfTheirTransport)
{
    // Head shows the first four bytes of whatever record the adapter hands to the port, which
    // tells where the record starts.
    Camera camera(R"(<Port Name="EventPort"><EventID>9001</EventID></Port>
        <Register Name="Head"><Address>0</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>EventPort</pPort></Register>)");
    IValue& head = camera.Get<IValue>("Head");

    GVCP_EVENT_REQUEST gev{};
    gev.Header = {0x42, 0, htobe16(0xC0), htobe16(16), 1};
    gev.Events[0].EventID = htobe16(0x9001);
    CEventAdapterGEV gevAdapter(&camera.map);
    gevAdapter.DeliverEventMessage(&gev);
    // The ID was stored with its high byte first and follows two zero bytes, which gives 00 00 90
    // 01.
    EXPECT_STREQ(head.ToString(), "0x00009001");

    U3V_EVENT_MESSAGE u3v{};
    std::memcpy(&u3v.Prefix, "U3VE", 4);
    u3v.Command = 0x0C00;
    u3v.Length = 12;
    u3v.EventID = 0x9001;
    CEventAdapterU3V u3vAdapter(&camera.map);
    u3vAdapter.DeliverEventMessage(&u3v);
    // Here the ID follows two bytes as well but with its low byte first, so 0x9001 shows up as 01
    // 90.
    EXPECT_STREQ(head.ToString(), "0x00000190");

    const uint8_t data[] = {1, 2, 3, 4};
    EventData1394 event{0x9001, data};
    CEventAdapter1394 adapter(&camera.map);
    adapter.DeliverEventMessage(event, sizeof data);
    // This record has no head: the port sees the data itself.
    EXPECT_STREQ(head.ToString(), "0x01020304");
}

TEST(Ports, ASelectorSetStepsThroughTheSettingsOfAFeature)
{
    Camera camera;
    camera.Get<IEnumeration>("GainSelector") = "Blue";
    std::vector<std::string> settings;
    CSelectorSet selectors(camera.map.GetNode("Gain"));
    CSelectorSet copy(selectors);
    // SetFirst selects Red and SetNext moves to Blue; the following SetNext returns false and ends
    // the loop.
    for (bool more = selectors.SetFirst(); more; more = selectors.SetNext())
        settings.emplace_back(*camera.Get<IEnumeration>("GainSelector"));
    copy.Restore();
    EXPECT_EQ(settings, (std::vector<std::string>{"Red", "Blue"}));
    EXPECT_STREQ(*camera.Get<IEnumeration>("GainSelector"), "Blue");

    value_vector list(2);
    selectors.GetSelectorList(list);
    EXPECT_EQ(NamesOf(list), std::vector<std::string>{"GainSelector"});
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "Node", [&] { selectors.GetName(); });
    EXPECT_TRUE(CSelectorSet(camera.map.GetNode("Width")).IsEmpty());
    EXPECT_TRUE(CSelectorSet(nullptr).IsEmpty());
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "Node", [&] { CSelectorSet(nullptr).GetSelectorList(list); });
    Node missing; // as the member for a feature that the camera lacks
    // An unbound Node yields an empty list, whereas the null pointer above raises an error. The
    // list held GainSelector before, so it is emptied too.
    CSelectorSet(&missing).GetSelectorList(list);
    EXPECT_TRUE(list.empty());
}

TEST(Ports, FilesNeedADeviceThatHasThem)
{
    Camera camera;
    FileProtocolAdapter files;
    EXPECT_FALSE(files.attach(&camera.map));
    // On this camera the calls report failure through their results, false or 0 bytes, and don't
    // throw.
    EXPECT_FALSE(files.openFile("UserFile", std::ios_base::in));
    char byte = 0;
    EXPECT_EQ(files.read(&byte, 0, 1, "UserFile"), 0);
}
