/*
 * Tests what Port makes of a producer's answers and errors: the access mode it derives, the texts
 * of its exceptions and the modules it refuses. Faults are armed by a "fail" command with a
 * function, where needed the number of the requested information after a colon, and the result to
 * give. They are set before a Port is built if its constructor is to meet them.
 */
#include <tests/gentl/Modules.h>

#include <gentl/Port.h>

using namespace Vexmora;

namespace {

using PortTest = ModulesTest;

TEST_F(PortTest, KnowsWhatItMayDo)
{
    using namespace GenApi;
    // The cases show that information 7 stands for reading and 8 for writing. In the last one the
    // producer answers none of the questions, and the port then counts as readable and writable.
    const struct
    {
        std::vector<std::string> faults; // "0": the answer is no
        _EAccessMode mode;
    } cases[] = {
        {{}, RW},
        {{"GCGetPortInfo:8 0"}, RO},
        {{"GCGetPortInfo:7 0"}, WO},
        {{"GCGetPortInfo:7 0", "GCGetPortInfo:8 0"}, NI},
        {{"GCGetPortInfo:9 -1003", "GCGetPortInfo:7 -1014", "GCGetPortInfo:8 -1009"}, RW},
    };
    for (const auto& each : cases) {
        // Clears the faults of the case before, so that each mode follows from its own list. The
        // system's handle stays usable.
        simulate("reset");
        for (const std::string& fault : each.faults)
            simulate("fail " + fault);
        EXPECT_EQ(Port(system).GetAccessMode(), each.mode);
    }
}

TEST_F(PortTest, NamesTheDeviceInItsFailures)
{
    const ModuleHandle device = OpenDevice("SimGEV/Cam0");
    // The camera's port is given its serial number, while the device's port has to find its own.
    Port devicePort(device), cameraPort(OpenCamera(device), "4711");
    const std::string serial = devicePort.GetSerialNumber();
    EXPECT_EQ(serial.find_first_not_of("0123456789"), serial.npos) << serial;

    uint32_t word = 0;
    const auto read = [&](Port& port, int64_t address) { return GetFailure([&] { port.Read(&word, address, 4); }); };
    simulate("fail GCReadPort -1011 4");
    // The message shows the low 32 bits of the address as eight hexadecimal digits, so
    // 0x1'0000'00AB appears as 000000AB.
    EXPECT_EQ(read(devicePort, 0x1'0000'00AB), "-1011 Error reading from DevicePort [SN:" + serial +
                                                   "], at register address: 000000AB. Please try reconnecting the device.");
    EXPECT_EQ(read(cameraPort, 16),
              "-1011 Error reading from Device [SN:4711], at register address: 00000010. Please try reconnecting the device.");

    simulate("fail GCWritePort -1005");
    const auto write = [&] { return GetFailure([&] { cameraPort.Write(&word, 0xFACE, 4); }); };
    EXPECT_EQ(write(), "-1005 Error writing to Device [SN:4711], at register address: 0000FACE. "
                       "Please try reconnecting the device.");
    // This code gets a text of its own, without the port, the serial number and the address.
    simulate("fail GCWritePort -1004");
    EXPECT_EQ(write(), "-1004 Operation cannot be performed while camera is initialized. Try deinitializing the camera.");

    // This fault has to be in place before the port is built. Without a name or a serial number,
    // the message says "unknown" for both.
    simulate("fail GCGetPortInfo:12 -1014");
    simulate("fail GCReadPort -1010");
    Port nameless(OpenCamera(device));
    EXPECT_EQ(
        read(nameless, 0),
        "-1010 Error reading from unknown [SN:unknown], at register address: 00000000. Please try reconnecting the device.");
    // GetSerialNumber gives "Unknown" with a capital letter, unlike the message above.
    simulate("fail DevGetInfo:7 -1014 0");
    EXPECT_EQ(Port(device).GetSerialNumber(), "Unknown");
}

TEST_F(PortTest, NeedsAnOpenModule)
{
    // Module() without an argument has a null handle, which the constructor refuses.
    EXPECT_EQ(GetFailure([&] { Port port(Module()); }), "-1009 Invalid handle of type camera handle.");
    // Unlike the codes in the last case of KnowsWhatItMayDo, -1010 is not taken for a yes but
    // makes the constructor throw.
    for (const int command : {PORT_INFO_ACCESS_NA, PORT_INFO_ACCESS_READ, PORT_INFO_ACCESS_WRITE}) {
        simulate("fail GCGetPortInfo:" + std::to_string(command) + " -1010");
        EXPECT_EQ(GetFailure([&] { Port port(system); }), "-1010 Could not read access mode");
    }
}

} // namespace
