/*
 * Switches the simulated producer into unusual behaviour by text commands and checks what a client
 * then sees. A test passes a list of habits after "plain", usually through Open, which connects a
 * Camera once they are set. It then calls the C functions directly where the return code matters,
 * and goes through Camera for the ordinary steps. Further commands change or clear the habits
 * while handles stay open, and "breaches" returns a count of forbidden accesses.
 */
#include <tests/simulator/Client.h>

#include <cstring>

/// The producer with the habits of other makers' ones.
class PlainTest : public SimulatorTest
{
protected:
    void Open(const std::string& habits)
    {
        // The habits come first, so that the camera is already opened under them.
        EXPECT_EQ(Control("plain " + habits), 0);
        camera = std::make_unique<Camera>(library, system, "SimGEV/Cam0", 12);
    }

    // Null until Open is called.
    std::unique_ptr<Camera> camera;
};

TEST_F(PlainTest, WhatIsNotThereIsRefusedWithTheCodeToldUntilReset)
{
    // Returns the bare code and drops the value, since a refusal is an expected answer here.
    const auto ask = [&](BUFFER_HANDLE buffer, int32_t cmd) {
        uint64_t value = 0;
        size_t size = sizeof value;
        INFO_DATATYPE type = 0;
        return library.DSGetBufferInfo(camera->stream, buffer, cmd, &type, &value, &size);
    };
    // -1017 is GC_ERR_INVALID_INDEX, the code expected for the absent items below.
    Open("buffer-info ticks code=-1017");
    camera->Start();
    const BUFFER_HANDLE buffer = camera->Next();
    for (const int32_t absent :
         {BUFFER_INFO_SIZE_FILLED, BUFFER_INFO_XPADDING, BUFFER_INFO_TIMESTAMP_NS, BUFFER_INFO_VEXMORA_PAYLOADTYPE})
        EXPECT_EQ(ask(buffer, absent), GC_ERR_INVALID_INDEX) << absent;
    for (const int32_t present : {BUFFER_INFO_BASE, BUFFER_INFO_SIZE, BUFFER_INFO_WIDTH, BUFFER_INFO_TIMESTAMP})
        EXPECT_EQ(ask(buffer, present), GC_ERR_SUCCESS) << present;
    const uint64_t ticks = camera->Info(buffer, BUFFER_INFO_TIMESTAMP);
    EXPECT_EQ(Control("plain off"), 0);
    // The same buffer asked both ways: a tick is 8 ns, so 8000 ns correspond to 1000 ticks.
    EXPECT_EQ(camera->Info(buffer, BUFFER_INFO_TIMESTAMP_NS) / 8, ticks);
    EXPECT_EQ(Control("plain bare-buffers"), 0);
    // This command names no code, and the -1017 from before no longer applies.
    EXPECT_EQ(ask(buffer, BUFFER_INFO_WIDTH), GC_ERR_NOT_AVAILABLE);
    EXPECT_EQ(ask(buffer, BUFFER_INFO_SIZE), GC_ERR_SUCCESS);
    Control("reset");
    EXPECT_EQ(ask(buffer, BUFFER_INFO_SIZE_FILLED), GC_ERR_SUCCESS);
    // An unknown habit is reported by a negative result.
    EXPECT_LT(Control("plain nonsense"), 0);
}

TEST_F(PlainTest, LongIdsOpenWhatTheyName)
{
    // No Open here, because the test walks through the opening steps itself.
    ASSERT_EQ(Control("plain long-ids slow-update control-only"), 0);
    // With slow-update a timeout of 0 runs out, while the 1000 ms on the next line are enough.
    EXPECT_EQ(library.TLUpdateInterfaceList(system, nullptr, 0), GC_ERR_TIMEOUT);
    ASSERT_EQ(library.TLUpdateInterfaceList(system, nullptr, 1000), GC_ERR_SUCCESS);
    char id[1000];
    size_t size = sizeof id;
    ASSERT_EQ(library.TLGetInterfaceID(system, 0, id, &size), GC_ERR_SUCCESS);
    EXPECT_EQ(std::strlen(id), 300u);
    IF_HANDLE interface_ = nullptr;
    ASSERT_EQ(library.TLOpenInterface(system, id, &interface_), GC_ERR_SUCCESS);
    EXPECT_EQ(Features(library, interface_)["InterfaceID"], id) << "clients recognise an interface by this feature";
    ASSERT_EQ(library.IFUpdateDeviceList(interface_, nullptr, 1000), GC_ERR_SUCCESS);
    // The size holds the length of the last id by now; the assignment restores it and yields the
    // variable itself, whose address is passed.
    ASSERT_EQ(library.IFGetDeviceID(interface_, 0, id, &(size = sizeof id)), GC_ERR_SUCCESS);
    DEV_HANDLE device = nullptr;
    // The same id opens on the next line, so the refusal is due to the access mode alone.
    EXPECT_EQ(library.IFOpenDevice(interface_, id, DEVICE_ACCESS_READONLY, &device), GC_ERR_INVALID_PARAMETER);
    ASSERT_EQ(library.IFOpenDevice(interface_, id, DEVICE_ACCESS_CONTROL, &device), GC_ERR_SUCCESS);
    EXPECT_EQ(Features(library, device)["DeviceID"], id);
    DS_HANDLE stream = nullptr;
    ASSERT_EQ(library.DevGetDataStreamID(device, 0, id, &(size = sizeof id)), GC_ERR_SUCCESS);
    EXPECT_EQ(library.DevOpenDataStream(device, id, &stream), GC_ERR_SUCCESS);
}

TEST_F(PlainTest, FeaturesThatNotEveryProducerHasAreAbsent)
{
    Open("stream-features no-lock no-serial");
    // These two maps belong to the producer's device and stream modules, unlike camera->features,
    // which describes the camera itself.
    const Features device(library, camera->device), stream(library, camera->stream);
    EXPECT_FALSE(device.map->GetNode("DeviceSerialNumber"));
    EXPECT_FALSE(stream.map->GetNode("StreamBufferHandlingMode"));
    EXPECT_FALSE(camera->features->map->GetNode("TLParamsLocked"));
    EXPECT_TRUE(camera->features->map->GetNode("DeviceSerialNumber")) << "the camera's own is another";
    EXPECT_EQ(Control("plain off"), 0);
    // Built anew, because the map above was read while the habit was still on.
    EXPECT_TRUE(Features(library, camera->stream).map->GetNode("StreamBufferHandlingMode"));
}

/// Each of these is what clients of a driver with a thread of its own must not do.
TEST_F(PlainTest, TouchingWhatTheProducerUsesIsNoticed)
{
    Open("writer");
    camera->Start();
    const BUFFER_HANDLE buffer = camera->Next();
    ASSERT_NE(buffer, nullptr);
    auto* const memory = reinterpret_cast<uint8_t*>(camera->Info(buffer, BUFFER_INFO_BASE));
    // Copied while the buffer is still the client's, to compare with once it is queued.
    const std::vector<uint8_t> image(memory, memory + 5000);
    EXPECT_EQ(Control("breaches"), 0);

    camera->Queue(buffer);
#ifndef __SANITIZE_THREAD__ // which notices this by itself
    EXPECT_NE(std::memcmp(memory, image.data(), image.size()), 0) << "a queued image could still be read";
    // The first byte behind the compared 5000. Flipping a bit changes it whatever it held, so the
    // write cannot go unnoticed by chance.
    memory[image.size()] ^= 1;
    // The breach is counted some time after the write, so this polls for 10000 rounds of at least
    // 1 ms, about ten seconds, and stops at the first count.
    for (int i = 0; i < 10000 && Control("breaches") == 0; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(Control("breaches"), 1);
#endif
    // Taken afresh because the count is 1 after the block above, but that block is left out under
    // the thread sanitizer.
    const int32_t before = Control("breaches");
    // The call itself succeeds; only the count tells that it came too early.
    EXPECT_EQ(library.GCUnregisterEvent(camera->stream, EVENT_NEW_BUFFER), GC_ERR_SUCCESS);
    EXPECT_EQ(Control("breaches"), before + 1) << "the stream still runs";
}

TEST_F(PlainTest, AStubbornStreamStopsOnlyWhenItIsKilled)
{
    Open("stubborn-stop buffer-limits start-flags");
    EXPECT_EQ(library.DSStartAcquisition(camera->stream, 1, GENTL_INFINITE), GC_ERR_INVALID_PARAMETER);
    // The flags 0 are accepted, so this gets as far as the buffers and fails there.
    EXPECT_EQ(library.DSStartAcquisition(camera->stream, 0, GENTL_INFINITE), GC_ERR_INVALID_BUFFER) << "without enough buffers";
    camera->Start();
    BUFFER_HANDLE more = nullptr;
    // After Start there is room for exactly one more buffer; the second one exceeds the limit.
    EXPECT_EQ(library.DSAllocAndAnnounceBuffer(camera->stream, 1, nullptr, &more), GC_ERR_SUCCESS);
    EXPECT_EQ(library.DSAllocAndAnnounceBuffer(camera->stream, 1, nullptr, &more), GC_ERR_RESOURCE_EXHAUSTED);
    // A refused stop leaves the stream running, which the image fetched next proves; only the kill
    // flag ends it.
    EXPECT_EQ(library.DSStopAcquisition(camera->stream, ACQ_STOP_FLAGS_DEFAULT), GC_ERR_BUSY);
    EXPECT_NE(camera->Next(), nullptr);
    EXPECT_EQ(library.DSStopAcquisition(camera->stream, ACQ_STOP_FLAGS_KILL), GC_ERR_SUCCESS);
}

TEST_F(PlainTest, EventsAreLargerThanAnnouncedAndTellTheirIdInBytes)
{
    Open("event-bytes large-events");
    EVENT_HANDLE event = nullptr;
    // Registered before the camera is made to send its event.
    ASSERT_EQ(library.GCRegisterEvent(camera->device, EVENT_REMOTE_DEVICE, &event), GC_ERR_SUCCESS);
    camera->features->Run("TestEventGenerate");
    size_t announced = 0, size = sizeof announced;
    INFO_DATATYPE type = 0;
    ASSERT_EQ(library.EventGetInfo(event, EVENT_SIZE_MAX, &type, &announced, &size), GC_ERR_SUCCESS);
    std::vector<uint8_t> message(announced);
    // The buffer has just the announced size. The failing call puts the size really needed into
    // the variable and keeps the event, so a second call with a larger buffer gets it.
    ASSERT_EQ(library.EventGetData(event, message.data(), &(size = announced), 1000), GC_ERR_BUFFER_TOO_SMALL);
    ASSERT_GT(size, announced) << "the size that it needs";
    message.resize(size);
    ASSERT_EQ(library.EventGetData(event, message.data(), &size, 1000), GC_ERR_SUCCESS) << "it isn't lost";
    char id[32];
    size_t length = sizeof id;
    EXPECT_EQ(library.EventGetDataInfo(event, message.data(), size, EVENT_DATA_ID, &type, id, &length), GC_ERR_SUCCESS);
    EXPECT_EQ(type, INFO_DATATYPE_BUFFER);
    // The id comes as hexadecimal text of the given length, while the message holds it as a
    // big-endian number in bytes 2 and 3: the text "9001" matches the bytes 0x90 0x01.
    EXPECT_EQ(std::stoul(std::string(id, length), nullptr, 16), uint64_t{message[2]} << 8 | message[3]);
}
