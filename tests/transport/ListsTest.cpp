/*
 * Checks how lists of cameras, interfaces and producers are searched and emptied, and with what
 * words they refuse. The fixture brings a fresh simulator state and the system; a test takes its
 * lists from there and changes the devices through simulate. Pointers and lists are locals of the
 * test body, so they are gone before the fixture's destructor expects the release to succeed.
 */
#include <tests/support/SystemTest.h>

using namespace Vexmora;

class ListsTest : public SystemTest
{};

TEST_F(ListsTest, CamerasAreFoundAndRemovedByWhatIdentifiesThem)
{
    CameraList cameras = system->GetCameras();
    const std::string serial = cameras[1]->GetDeviceSerialNumber().c_str();
    EXPECT_TRUE(cameras.GetBySerial(serial) == cameras.GetByDeviceID("SimU3V/Cam0"));
    EXPECT_FALSE(cameras.GetBySerial("").IsValid());
    // IDs are compared with regard to case, and a search without a match gives an invalid pointer
    // where GetByIndex would throw.
    EXPECT_FALSE(cameras.GetByDeviceID("simu3v/cam0").IsValid());

    const CameraList copy = cameras;
    // Appending the list to itself has to double it once, from 2 to 4. With the null pointer it
    // holds GEV, U3V, GEV, U3V, null. Removing by serial leaves GEV, GEV, U3V, null; removing by
    // pointer takes both GEV entries and leaves U3V, null.
    cameras.Append(cameras);
    cameras.Add(CameraPtr()); // matches nothing
    EXPECT_EQ(cameras.GetSize(), 5u);
    cameras.RemoveBySerial(serial); // the first of them
    EXPECT_EQ(cameras.GetSize(), 4u);
    cameras.Remove(copy.GetByIndex(0)); // all
    EXPECT_EQ(cameras.GetSize(), 2u);
    cameras.RemoveByDeviceID("SimU3V/Cam0");
    // Only the null entry is left by now, and the index still reaches it.
    cameras.RemoveByIndex(0);
    EXPECT_EQ(cameras.GetSize(), 0u);
    EXPECT_EQ(copy.GetSize(), 2u);
}

/// Other producers name their modules at length, take time for an update, open cameras only with control, or leave out their
/// serial numbers.
TEST_F(ListsTest, FindTheCamerasOfOtherProducers)
{
    // Read before any habit is set, as the value that the library has to find under each of them,
    // even when the producer gives no serial numbers.
    const std::string serial = GetCamera("SimGEV/Cam0")->GetDeviceSerialNumber().c_str();
    for (const char* habit : {"long-ids", "slow-update", "control-only", "no-serial", "own-events",
                              "long-ids slow-update control-only no-serial own-events"}) {
        SCOPED_TRACE(habit);
        // The habit is set while the system is released, so the next GetInstance meets it from its
        // first call. Lists and cameras of a round end with it; otherwise the release of the next
        // round would be refused.
        system->ReleaseInstance();
        simulate(std::string("plain ") + habit);
        system = System::GetInstance();
        CameraList cameras = system->GetCameras();
        ASSERT_EQ(cameras.GetSize(), 2u);
        const CameraPtr camera = cameras.GetBySerial(serial.c_str());
        ASSERT_TRUE(camera.IsValid());
        EXPECT_STREQ(camera->GetDeviceSerialNumber().c_str(), serial.c_str());
        const gcstring id = camera->GetDeviceID();
        EXPECT_TRUE(cameras.GetByDeviceID(id.c_str()) == camera);
        // Checks the simulator as well: long IDs appear exactly in the rounds that ask for them.
        EXPECT_EQ(id.length() >= 299, std::string(habit).find("long-ids") != std::string::npos);

        simulate("unplug SimGEV/Cam0");
        EXPECT_TRUE(Eventually([&] { return system->GetCameras().GetSize() == 1; }));
        simulate("plug SimGEV/Cam0");
        EXPECT_TRUE(Eventually([&] { return system->GetCameras().GetSize() == 2; }));
        // The pointer from before the unplugging has to open the camera that came back.
        EXPECT_EQ(GetFailure([&] { camera->Init(); }), "");
        camera->DeInit();
        cameras.RemoveBySerial(serial.c_str());
        EXPECT_EQ(cameras.GetSize(), 1u);
    }
}

TEST_F(ListsTest, FailuresSayWhatIsMissing)
{
    // The lists stay empty while the three pointers below are valid, so Remove gets past its NULL
    // check and fails in the search.
    CameraList cameras;
    InterfaceList interfaces;
    ProducerList producers;
    const CameraPtr camera = system->GetCameras().GetByIndex(0);
    const InterfacePtr interface = system->GetInterfaces().GetByIndex(0);
    const ProducerPtr producer = system->GetProducers().GetByIndex(0);
    const struct
    {
        std::function<void()> call;
        const char* failure;
    } cases[] = {
        {[&] { cameras.GetByIndex(0); }, "-1009 Index is out of range, list error = invalid vector<T> subscript"},
        {[&] { cameras[0]; }, "-1009 Index is out of range, list error = invalid vector<T> subscript"},
        {[&] { cameras.RemoveByIndex(0); }, "-1009 Index is out of range"},
        {[&] { cameras.Remove(CameraPtr()); }, "-1009 Camera pointer is NULL"},
        {[&] { interfaces.Remove(InterfacePtr()); }, "-1009 Interface pointer is NULL"},
        {[&] { producers.Remove(ProducerPtr()); }, "-1009 Producer pointer is NULL"},
        {[&] { interfaces.Append(nullptr); }, "-1009 Parameter is not initialized. other is NULL."},
        {[&] { cameras.Remove(camera); }, "-1009 Error removing camera, list error = Vexmora: Error removing camera by pointer, "
                                          "list error = camera object pointed "
                                          "to by the camera pointer not found. [-1014]"},
        {[&] { interfaces.Remove(interface); },
         "-1009 Error removing interface, list error = Vexmora: Error removing interface by pointer, list error = interface "
         "object pointed to by the interface pointer not found. [-1014]"},
        {[&] { producers.Remove(producer); },
         "-1009 Error removing producer, list error = Vexmora: Error removing producer by pointer, list error = producer object "
         "pointed to by the producer pointer not found. [-1014]"},
        {[&] { cameras.RemoveBySerial("7"); }, "-1009 Error removing camera, list error = Vexmora: Error removing camera by "
                                               "serial, list error = serial number \"7\" not "
                                               "found. [-1014]"},
        {[&] { cameras.RemoveByDeviceID("7"); }, "-1009 Error removing camera, list error = Vexmora: Error removing camera by "
                                                 "device ID, list error = device ID \"7\" not "
                                                 "found. [-1014]"},
    };
    // GetFailure gives an empty text when nothing is thrown, so a call that quietly does nothing
    // fails here too.
    for (const auto& refused : cases)
        EXPECT_EQ(GetFailure(refused.call), refused.failure);
}
