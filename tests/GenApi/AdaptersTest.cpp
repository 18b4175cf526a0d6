// Chunks, events and files on their way through the exported adapters and ports.

#include <tests/GenApi/Fixture.h>
#include <tests/support/DeviceFiles.h>

#include <vexmora/GenApi/ChunkAdapter.h>
#include <vexmora/GenApi/ChunkPort.h>
#include <vexmora/GenApi/EventAdapter.h>
#include <vexmora/GenApi/EventPort.h>
#include <vexmora/GenApi/Filestream.h>
#include <vexmora/GenApi/NodeCallback.h>

#include <numeric>

namespace {

using Bytes = std::vector<uint8_t>;

// Laying out test buffers reads as a sum of pieces. `left` is taken by value, so a chain such as
// `head + body + tail` extends temporaries and leaves the named operands unchanged.
Bytes operator+(Bytes left, const Bytes& right)
{
    std::ranges::copy(right, std::back_inserter(left));
    return left;
}

// The ID of a port decides which data reaches the registers behind it: chunk A1 feeds ChunkGain,
// event 9001 feeds EventEnd. The address -1 counts from the end of the event, so EventEnd reads
// its last byte, whatever its length. Width sits behind an ordinary port and shows that the device
// stays reachable.
const std::string elements = R"(
    <Port Name="Device"/><Port Name="ChunkPort"><ChunkID>A1</ChunkID></Port><Port Name="EventPort"><EventID>9001</EventID></Port>
    <IntReg Name="Width"><Address>0</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <IntReg Name="ChunkGain"><Address>0</Address><Length>4</Length><pPort>ChunkPort</pPort></IntReg>
    <IntReg Name="EventEnd"><Address>-1</Address><Length>1</Length><pPort>EventPort</pPort></IntReg>)";

// Each chunk here is followed by its trailer, so the adapter finds the chunks from the end of the
// buffer backwards. The test attaches one buffer, swaps in another of the same layout and then
// spoils the layout.
TEST(Adapters, ADcamBufferShowsItsChunks)
{
    // A trailer takes 24 bytes: 15 zeros, the ID, the length in four bytes and the complement of
    // the length in four more. A length of 4 gives 04 00 00 00 and FB FF FF FF.
    const auto trailer = [](uint8_t id, uint8_t length) {
        return Bytes(15) + Bytes{id, length, 0, 0, 0, uint8_t(~length), 0xFF, 0xFF, 0xFF};
    };
    // Chunk 1 takes bytes 0 to 7 and its trailer 8 to 31, so the gain lies at 32 to 35 and the
    // last trailer at 36 to 59. That is why changing byte 32 of the copy changes the gain and
    // nothing else.
    Bytes first = Bytes(8) + trailer(1, 8) + Bytes{5, 0, 0, 0} + trailer(0xA1, 4), second = first;
    second[32] = 6;
    Camera camera(elements);
    IInteger& gain = camera.Get<IInteger>("ChunkGain");
    CChunkAdapterDcam adapter(&camera.map);
    EXPECT_TRUE(adapter.CheckBufferLayout(first.data(), first.size()));
    EXPECT_FALSE(adapter.HasCRC(first.data(), first.size()));
    ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "no checksum", [&] { adapter.CheckCRC(first.data(), first.size()); });
    AttachStatistics_t statistics{};
    adapter.AttachBuffer(first.data(), first.size(), &statistics);
    EXPECT_EQ(gain.GetValue(), 5);
    // Both chunks count, though only 0xA1 has a port in the node map.
    EXPECT_EQ(statistics.NumChunks, 2u);
    // No size is passed here: the new buffer has to have the layout of the one attached before.
    adapter.UpdateBuffer(second.data());
    EXPECT_EQ(gain.GetValue(), 6);

    first.back() = 0; // the length no longer matches its complement
    EXPECT_FALSE(adapter.CheckBufferLayout(first.data(), first.size()));
    ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "don't add up", [&] { adapter.AttachBuffer(first.data(), first.size()); });
    // The failed attachment also lets go of the earlier buffer, so the gain is unavailable instead
    // of still showing 6.
    EXPECT_EQ(gain.GetAccessMode(), NA);
}

TEST(Adapters, AChunkPortFollowsItsBuffer)
{
    Camera camera(elements);
    IInteger& gain = camera.Get<IInteger>("ChunkGain");
    CChunkPort port(dynamic_cast<IPort*>(camera.map.GetNode("ChunkPort")));
    // The chunk starts at byte 2 of each buffer, so that a port that ignored the offset would read
    // a wrong number: bytes 2 to 5 give 5, bytes 0 to 3 would give 0x00050000.
    uint8_t id[] = {0xA1}, first[] = {0, 0, 5, 0, 0, 0}, second[] = {0, 0, 6, 0, 0, 0}, byte = 0;
    EXPECT_EQ(port.GetChunkIDLength(), 1);
    EXPECT_TRUE(port.CheckChunkID(id, 1));
    // The arguments are the offset 2, the length 4 and the wish for a cached copy. With the copy,
    // a later change of the buffer stays unseen until the cache is cleared.
    port.AttachChunk(first, 2, 4, true);
    first[2] = 7;
    EXPECT_EQ(gain.GetValue(), 5) << "the chunk was copied";
    port.ClearCache();
    EXPECT_EQ(gain.GetValue(), 7);
    // Offset and length carry over from the attachment, so the 6 is found at byte 2 of the new
    // buffer.
    port.UpdateBuffer(second);
    EXPECT_EQ(gain.GetValue(), 6);
    second[2] = 8;
    // Invalidating makes the changed buffer visible as well, this time without a call to
    // ClearCache.
    port.InvalidateNode();
    EXPECT_EQ(gain.GetValue(), 8);
    port.Read(&byte, 0, 1);
    EXPECT_EQ(byte, 8);
    // Addresses count from the start of the chunk, which has four bytes: 0 to 3 are valid, and 4
    // is refused although the call asks for a single byte.
    ExpectFailure(VEXMORA_ERR_GENICAM_OUT_OF_RANGE, "", [&] { port.Read(&byte, 4, 1); });
    ExpectFailure(VEXMORA_ERR_GENICAM_ACCESS, "", [&] { port.Write(&byte, 0, 1); });
    port.DetachChunk();
    EXPECT_EQ(gain.GetAccessMode(), NA);
}

TEST(Adapters, AnEventPortKeepsTheDataOfItsEvent)
{
    Camera camera(elements);
    IInteger& end = camera.Get<IInteger>("EventEnd");
    CEventPort port;
    ASSERT_TRUE(port.AttachNode(camera.map.GetNode("EventPort")));
    // The ID is compared as bytes in the order of its digits, 9001 being 0x90 followed by 0x01.
    uint8_t id[] = {0x90, 0x01}, data[] = {1, 2}, byte = 0;
    EXPECT_EQ(port.GetEventIDLength(), 2);
    EXPECT_TRUE(port.CheckEventID(id, 2));
    port.AttachEvent(data, 2);
    // The caller's buffer may be reused at once: the port has its own copy, so EventEnd still
    // finds the 2 that has just been overwritten here.
    data[0] = data[1] = 0;
    EXPECT_EQ(end.GetValue(), 2);
    port.Read(&byte, 0, 1);
    EXPECT_EQ(byte, 1);
    port.DetachEvent();
    EXPECT_EQ(port.GetAccessMode(), NA);
    // Detaching the node has to cut it off even while an event is attached, hence the second event
    // before the node goes.
    port.AttachEvent(data, 2);
    port.DetachNode();
    EXPECT_EQ(end.GetAccessMode(), NA);
}

TEST(Adapters, PortsThatRefuseANodeChangeNothing)
{
    Camera camera(elements);
    // As a little endian number the four bytes are 0x06000005, and the last one alone is the 6
    // that EventEnd reads. Both values show that the two ports keep their data in every round.
    uint8_t data[] = {5, 0, 0, 6};
    CChunkPort chunk(dynamic_cast<IPort*>(camera.map.GetNode("ChunkPort")));
    CEventPort event(camera.map.GetNode("EventPort"));
    chunk.AttachChunk(data, 0, 4, false);
    event.AttachEvent(data, 4);
    // Three ways to be unsuitable: a port with neither a chunk ID nor an event ID, a node that is
    // no port at all, so that the cast gives null, and a name without a node.
    for (const char* name : {"Device", "Width", "Missing"}) {
        SCOPED_TRACE(name);
        INode* const node = camera.map.GetNode(name);
        EXPECT_FALSE(chunk.AttachPort(dynamic_cast<IPort*>(node)));
        EXPECT_FALSE(event.AttachNode(node));
        // These two are refused in their constructors and destroyed at the end of the round.
        // Neither may disconnect the node that it was offered, which the checks of Width in this
        // and the next round would notice.
        const CChunkPort otherChunk(dynamic_cast<IPort*>(node));
        const CEventPort otherEvent(node);
        EXPECT_NO_THROW(camera.Get<IInteger>("Width").SetValue(1));
        EXPECT_EQ(camera.Get<IInteger>("ChunkGain").GetValue(), 0x06000005);
        EXPECT_EQ(camera.Get<IInteger>("EventEnd").GetValue(), 6);
    }
}

TEST(Adapters, DeliverEveryEventOfAMessageAndNoOther)
{
    // An event of `size` bytes that ends in `last`; from its 16th byte on it looks like the event 0x9001.
    const auto event = [](Bytes head, size_t size, uint8_t last) {
        // The head takes 4 bytes, so the decoy ID stands at bytes 16 to 19. A size of 16 cuts it
        // off, a size of 24 keeps it: an adapter that stepped by 16 bytes through longer items
        // would report an event too many.
        Bytes bytes = head + Bytes(12) + Bytes{0, 0, 0x90, 0x01};
        bytes.resize(size);
        bytes.back() = last;
        return bytes;
    };
    // The header has 8 bytes and the size in it counts only the body. It is written to a single
    // byte, so a body may have at most 255.
    const auto gev = [](uint8_t flags, uint8_t command, const Bytes& body) {
        return Bytes{0x42, flags, 0, command, 0, uint8_t(body.size()), 0, 1} + body;
    };
    // Here the header has 12 bytes, and the numbers are little endian: the size stands at byte 8,
    // and the events of the USB cases carry their ID as 01 90.
    const auto u3v = [](const Bytes& body) {
        return Bytes{'U', '3', 'V', 'E', 0, 0, 0, 0x0C, uint8_t(body.size()), 0, 1, 0} + body;
    };
    CEventAdapterGEV gigE;
    CEventAdapterU3V usb;
    CEventAdapterGeneric generic;
    CEventAdapter1394 ieee1394;
    const struct
    {
        const char* name;
        CEventAdapter& adapter;
        Bytes message;
        Bytes heard; // nothing: the message is refused
    } cases[] = {
        {"items without a size", gigE, gev(0, 0xC0, event({0, 0, 0x90, 1}, 16, 7) + event({0, 0, 0x90, 1}, 16, 8)), {7, 8}},
        {"items of 24 bytes", gigE, gev(0, 0xC0, event({0, 24, 0x90, 2}, 24, 7) + event({0, 24, 0x90, 1}, 24, 8)), {8}},
        {"extended IDs", gigE, gev(0x10, 0xC0, event({0, 0, 0x90, 1}, 24, 7) + event({0, 0, 0x90, 1}, 24, 8)), {7, 8}},
        {"second item cut off", gigE, gev(0, 0xC0, event({0, 24, 0x90, 1}, 24, 7) + event({0, 24, 0x90, 1}, 16, 8)), {}},
        {"item too small", gigE, gev(0, 0xC0, event({0, 8, 0x90, 1}, 16, 7)), {}},
        {"data", gigE, gev(0, 0xC2, event({0, 0, 0x90, 1}, 36, 7)), {7}},
        {"two with data", gigE, gev(0, 0xC2, event({0, 20, 0x90, 1}, 20, 7) + event({0, 28, 0x90, 1}, 28, 8)), {7, 8}},
        {"USB", usb, u3v(event({0, 0, 1, 0x90}, 28, 7)), {7}},
        {"two over USB", usb, u3v(event({12, 0, 1, 0x90}, 12, 7) + event({16, 0, 1, 0x90}, 16, 8)), {7, 8}},
        {"generic, without an ID", generic, Bytes(16), {}},
        {"IEEE 1394, without an ID", ieee1394, Bytes(16), {}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        struct Watcher
        {
            // The value is read while the event is being delivered. The last byte differs between
            // the events of a message, so the list shows which ones arrived and in which order.
            void OnEvent(INode* node) { heard.push_back(uint8_t(CIntegerPtr(node)->GetValue())); }
            Bytes heard;
        } watcher;
        // The camera is declared after the watcher and so is destroyed before it, together with
        // the callback that points to the watcher.
        Camera camera(elements);
        Register(camera.map.GetNode("EventEnd"), watcher, &Watcher::OnEvent);
        // Cases share their adapter, so this also moves it from the node map of the case before to
        // a new one.
        each.adapter.AttachNodeMap(&camera.map);
        const auto deliver = [&] { each.adapter.DeliverMessage(each.message.data(), each.message.size()); };
        if (each.heard.empty())
            ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "", deliver);
        else
            deliver();
        // A refused message must have delivered nothing at all. With the second item cut off, the
        // first one is complete, yet its 7 may not be heard either.
        EXPECT_EQ(watcher.heard, each.heard);
    }
}

struct FileCamera : MemoryDevice, DeviceFiles
{
    void Write(const void* buffer, int64_t address, int64_t length) override
    {
        // The bytes have to be in memory before the device reacts, because the reaction works on
        // that memory.
        MemoryDevice::Write(buffer, address, length);
        React(memory, address);
    }
};

TEST(Adapters, FilesAreWrittenReadAndDeletedWhateverTheCamerasIncrements)
{
    const struct
    {
        const char* lengthSteps;
        const char* offsetSteps;
        uint32_t lengthStep;
        // The 75 bytes are rounded up to whole steps: 19 * 4 = 76 and 4 * 24 = 96.
        size_t sizeOnCamera;
    } cases[] = {
        {"", "", 1, 75},
        {"<Inc>4</Inc>", "", 4, 76},
        {"<Min>4</Min><Inc>4</Inc>", "<Inc>4</Inc>", 4, 76},
        {"<Min>24</Min><Inc>24</Inc>", "<Inc>4</Inc>", 24, 96}, // the buffer holds no whole number of them
    };
    Bytes content(75);
    // The bytes 1 to 75 all differ, and none equals the zeros that fill a piece up or the 0xEE
    // that marks untouched memory.
    std::iota(content.begin(), content.end(), 1);
    const char* const text = reinterpret_cast<const char*>(content.data());
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(each.lengthSteps) + each.offsetSteps);
        FileCamera device;
        device.lengthStep = each.lengthStep;
        NodeMap map;
        map.LoadXMLFromString(Describe(DeviceFiles::Description(each.lengthSteps, each.offsetSteps)).c_str());
        map.Connect(&device);
        FileProtocolAdapter files;
        ASSERT_TRUE(files.attach(&map));

        ASSERT_TRUE(files.openFile("UserSet1", std::ios_base::out));
        // The usable size is the 64 bytes of the buffer rounded down to whole steps, which makes
        // 48 for steps of 24.
        EXPECT_EQ(files.getBufSize("UserSet1", std::ios_base::out), 64 / each.lengthStep * each.lengthStep);
        EXPECT_EQ(files.write(text, 0, 75, "UserSet1"), 75);
        EXPECT_TRUE(files.closeFile("UserSet1"));
        EXPECT_EQ(device.files[1], content + Bytes(each.sizeOnCamera - 75));

        // The file is put back to 75 bytes without the padding, so the reads below meet an end
        // that lies inside a step.
        device.files[1] = content;
        ASSERT_TRUE(files.openFile("UserSet1", std::ios_base::in | std::ios_base::out));
        EXPECT_EQ(files.write(text + 8, 8, 3, "UserSet1"), 3);
        EXPECT_EQ(device.files[1], content) << "what fills a piece up overwrites nothing";
        // The whole file, more than there is, a piece that starts and ends between steps, and the
        // last byte. Asking for 90 bytes at 0 returns 75.
        for (const auto& [offset, length] : {std::pair{0, 75}, {0, 90}, {3, 70}, {74, 1}}) {
            Bytes back(100, 0xEE);
            const int end = std::min(offset + length, 75);
            EXPECT_EQ(files.read(reinterpret_cast<char*>(back.data()), offset, length, "UserSet1"), end - offset);
            // Whatever the adapter reads in addition to complete a step has to stay out of the
            // caller's memory, so the rest is still 0xEE.
            EXPECT_EQ(back, Bytes(content.begin() + offset, content.begin() + end) + Bytes(100 - (end - offset), 0xEE));
        }
        EXPECT_TRUE(files.deleteFile("UserSet1"));
        EXPECT_FALSE(device.files.contains(1));
    }
}

} // namespace
