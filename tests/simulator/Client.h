/*
 * Drives the simulator through its GenTL functions, without the camera library above them.
 * SimulatorTest resets the simulation and opens the system; a Camera then opens interface, device
 * and stream by path, and reaches the camera's settings through a Features object on the remote
 * port. Features fetches the module's description through that same port and builds a node map,
 * whose reads and writes come back to its Read and Write. In a test the settings come first, then
 * Start, Next and Queue for the frames, and Stop.
 */
#pragma once

#include <tests/support/Simulation.h>

#include <platform/features/NodeMapRef.h>
#include <platform/features/Pointer.h>

#include <gtest/gtest.h>

#include <span>
#include <string>
#include <thread>
#include <vector>

/// The features of one module, read and written through its port.
class Features : public GenApi_3_0::IPort
{
public:
    // Afterwards the node map holds a pointer to this object as its port, so the object has to
    // stay where it was built.
    Features(Simulation& library, PORT_HANDLE port)
        : m_library(library)
        , m_port(port)
    {
        const std::string url = Text(library.GCGetPortURL);
        unsigned long address = 0, length = 0;
        char extension = 0;
        // Takes the first letter of the file's extension, then address and length in hexadecimal:
        // "local:a.zip;1000;2f0" gives 'z', 4096 and 752. The skipped parts do not count, so three
        // results mean a full match.
        if (std::sscanf(url.c_str(), "local:%*[^.].%c%*[^;];%lx;%lx", &extension, &address, &length) != 3)
            throw std::runtime_error("bad URL: " + url);
        std::string file(length, '\0');
        Read(file.data(), int64_t(address), int64_t(length));
        if (extension == 'z')
            map.LoadXMLFromZIPData(file.data(), file.size());
        else
            map.LoadXMLFromString(file);
        const bool isConnected = map->Connect(this, Info(PORT_INFO_PORTNAME));
        EXPECT_TRUE(isConnected) << "the description names another port";
    }

    std::string Info(int32_t cmd) const
    {
        return Text([&](PORT_HANDLE port, char* text, size_t* size) {
            INFO_DATATYPE type;
            return m_library.GCGetPortInfo(port, cmd, &type, text, size);
        });
    }
    bool Flag(int32_t cmd) const
    {
        bool8_t flag = 0;
        size_t size = sizeof flag;
        INFO_DATATYPE type;
        Require(m_library.GCGetPortInfo(m_port, cmd, &type, &flag, &size));
        return flag != 0;
    }

    template <class Face>
    GenApi_3_0::CPointer<Face> Get(const std::string& name) const
    {
        // Null when the name is unknown, but also when the feature has no such interface, as with
        // a command that is asked for as an integer. Both end in the exception.
        GenApi_3_0::CPointer<Face> face(map->GetNode(name));
        if (!face)
            throw std::runtime_error("no feature " + name);
        return face;
    }
    std::string operator[](const std::string& name) const { return Get<GenApi_3_0::IValue>(name)->ToString().str(); }
    void Set(const std::string& name, const std::string& value) { Get<GenApi_3_0::IValue>(name)->FromString(value); }
    // Goes through text, so that it also suits features that are not integers but understand a
    // number, such as booleans.
    void Set(const std::string& name, int64_t value) { Set(name, std::to_string(value)); }
    void Run(const std::string& command) { Get<GenApi_3_0::ICommand>(command)->Execute(); }
    int64_t Integer(const std::string& name) const { return Get<GenApi_3_0::IInteger>(name)->GetValue(); }

    GenApi_3_0::_EAccessMode GetAccessMode() const override { return GenApi_3_0::RW; }
    void Read(void* buffer, int64_t address, int64_t length) override
    {
        size_t size = size_t(length);
        Require(m_library.GCReadPort(m_port, uint64_t(address), buffer, &size));
    }
    void Write(const void* buffer, int64_t address, int64_t length) override
    {
        size_t size = size_t(length);
        Require(m_library.GCWritePort(m_port, uint64_t(address), buffer, &size));
    }

    GenApi_3_0::CNodeMapRef map;

private:
    template <class Call>
    std::string Text(Call&& call) const
    {
        // Information that needs more than 512 bytes makes the call fail, and so ends in an
        // exception instead of a cut text.
        char text[512];
        size_t size = sizeof text;
        Require(call(m_port, text, &size));
        return text;
    }
    static void Require(GC_ERROR code)
    {
        // GenICam's own exception type, since most failures pass through the node map on their way
        // to the test.
        if (code)
            GenICam_3_0::Throw<GenICam_3_0::RuntimeException>("code ", code);
    }

    Simulation& m_library;
    PORT_HANDLE m_port;
};

/// Every test starts with the cameras as after switching on, and nothing open but what it opens.
class SimulatorTest : public testing::Test
{
protected:
    SimulatorTest()
    {
        // Comes before the library is initialised, so that nothing an earlier test plugged,
        // unplugged or set is seen by this one.
        Control("reset");
        EXPECT_EQ(library.GCInitLib(), GC_ERR_SUCCESS);
        EXPECT_EQ(library.TLOpen(&system), GC_ERR_SUCCESS);
    }
    ~SimulatorTest() override { EXPECT_EQ(library.GCCloseLib(), GC_ERR_SUCCESS); }

    int32_t Control(const std::string& command) { return library.control(command.c_str()); }

    Simulation library;
    TL_HANDLE system = nullptr;
};

/// A camera that is open with its first stream.
class Camera
{
public:
    Camera(Simulation& library, TL_HANDLE system, const std::string& path, int buffers = 4)
        : library(library)
    {
        // The part before the slash names the interface: "SimGEV/Cam0" is opened on "SimGEV".
        const std::string interfaceId = path.substr(0, path.find('/'));
        EXPECT_EQ(library.TLOpenInterface(system, interfaceId.c_str(), &interface_), GC_ERR_SUCCESS);
        EXPECT_EQ(library.IFOpenDevice(interface_, path.c_str(), DEVICE_ACCESS_CONTROL, &device), GC_ERR_SUCCESS);
        EXPECT_EQ(library.DevGetPort(device, &remote), GC_ERR_SUCCESS);
        EXPECT_EQ(library.DevOpenDataStream(device, "Stream0", &stream), GC_ERR_SUCCESS);
        EXPECT_EQ(library.GCRegisterEvent(stream, EVENT_NEW_BUFFER, &newBuffer), GC_ERR_SUCCESS);
        features = std::make_unique<Features>(library, remote);
        features->Set("SimulatorUnpaced", 1);
        m_bufferCount = buffers;
    }
    // Closing the interface closes the device and the stream below it too. The result is not
    // checked, as a test may have closed parts itself.
    ~Camera() { library.IFClose(interface_); }
    Camera(const Camera&) = delete;
    Camera& operator=(const Camera&) = delete;

    // Settings that change the image size have to be made before, because the buffers are measured
    // here. The stream starts before the camera, so that the first frame finds it ready.
    void Start()
    {
        const auto size = size_t(features->Integer("PayloadSize"));
        for (int i = 0; i < m_bufferCount; ++i) {
            BUFFER_HANDLE buffer = nullptr;
            EXPECT_EQ(library.DSAllocAndAnnounceBuffer(stream, size, nullptr, &buffer), GC_ERR_SUCCESS);
            Queue(buffer);
        }
        EXPECT_EQ(library.DSStartAcquisition(stream, 0, GENTL_INFINITE), GC_ERR_SUCCESS);
        features->Run("AcquisitionStart");
    }
    // The reverse of Start: the camera falls silent first. The flush takes the buffers out of the
    // queues, as a queued buffer cannot be revoked.
    void Stop()
    {
        features->Run("AcquisitionStop");
        EXPECT_EQ(library.DSStopAcquisition(stream, 0), GC_ERR_SUCCESS);
        EXPECT_EQ(library.DSFlushQueue(stream, ACQ_QUEUE_ALL_DISCARD), GC_ERR_SUCCESS);
        BUFFER_HANDLE buffer = nullptr;
        // Asks for index 0 each time, since the list gets shorter with each revoked buffer. The
        // loop ends when there is no first one left.
        while (library.DSGetBufferID(stream, 0, &buffer) == GC_ERR_SUCCESS)
            EXPECT_EQ(library.DSRevokeBuffer(stream, buffer, nullptr, nullptr), GC_ERR_SUCCESS);
    }

    /// One frame. Returns when it is exposed: until then the camera ignores triggers.
    void Trigger()
    {
        features->Run("TriggerSoftware");
        std::this_thread::sleep_for(std::chrono::microseconds(features->Integer("ExposureTimeRaw")));
    }

    /// Waits for a frame; null when none comes.
    BUFFER_HANDLE Next(uint64_t timeoutMs = 5000)
    {
        // Zeroed, so that the handle stays null when the wait fails; lastCode then tells a timeout
        // from an abort.
        EVENT_NEW_BUFFER_DATA data{};
        size_t size = sizeof data;
        lastCode = library.EventGetData(newBuffer, &data, &size, timeoutMs);
        return data.BufferHandle;
    }
    void Queue(BUFFER_HANDLE buffer) { EXPECT_EQ(library.DSQueueBuffer(stream, buffer), GC_ERR_SUCCESS); }

    uint64_t Info(BUFFER_HANDLE buffer, int32_t cmd) const
    {
        // Zeroed because some information is shorter than eight bytes: a flag of one byte fills
        // the lowest one, on a little-endian machine, and the rest must be 0.
        uint64_t value = 0;
        size_t size = sizeof value;
        INFO_DATATYPE type = 0;
        EXPECT_EQ(library.DSGetBufferInfo(stream, buffer, cmd, &type, &value, &size), GC_ERR_SUCCESS) << "information " << cmd;
        return value;
    }
    std::span<const uint8_t> Bytes(BUFFER_HANDLE buffer) const
    {
        // A view of the buffer's own memory, valid until the buffer is revoked. Once it is queued
        // again, a new frame may overwrite it.
        return {reinterpret_cast<const uint8_t*>(Info(buffer, BUFFER_INFO_BASE)), Info(buffer, BUFFER_INFO_SIZE_FILLED)};
    }

    Simulation& library;
    IF_HANDLE interface_ = nullptr;
    DEV_HANDLE device = nullptr;
    PORT_HANDLE remote = nullptr;
    DS_HANDLE stream = nullptr;
    EVENT_HANDLE newBuffer = nullptr;
    std::unique_ptr<Features> features;
    GC_ERROR lastCode = 0;

private:
    int m_bufferCount;
};
