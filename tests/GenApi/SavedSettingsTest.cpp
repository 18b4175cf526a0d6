// Settings of the simulated cameras, saved and loaded again.

#include <tests/GenApi/Fixture.h>
#include <tests/GenApi/SimulatedCamera.h>

#include <vexmora/GenApi/Persistence.h>

#include <sstream>

namespace {

using Settings = std::vector<std::pair<const char*, const char*>>;

/// In an order in which they can be set.
const Settings plain = {{"OffsetX", "0"},
                        {"OffsetY", "0"},
                        {"BinningHorizontal", "1"},
                        {"BinningVertical", "1"},
                        {"DecimationHorizontal", "1"},
                        {"DecimationVertical", "1"},
                        {"Width", "640"},
                        {"Height", "480"},
                        {"PixelFormat", "Mono8"},
                        {"AcquisitionFrameRateEnable", "1"},
                        {"AcquisitionFrameRate", "30"},
                        {"ExposureAuto", "Off"},
                        {"ExposureTime", "5000"}};

// Each variant is set on top of `plain`, so a feature it leaves out keeps its plain value. The
// numbers reach the limits: 1808 + 640 = 2448 and 1568 + 480 = 2048, or with decimation by 2, 584
// + 640 = 1224. In the fifth, Width must shrink to 8 before OffsetX can become 600, as binning and
// decimation together leave 612 columns.
const Settings variants[] = {
    {{"Width", "2448"}, {"Height", "2048"}, {"PixelFormat", "Mono16"}, {"AcquisitionFrameRate", "1000"}},
    {{"OffsetX", "1808"}, {"OffsetY", "1568"}, {"AcquisitionFrameRate", "2"}, {"ExposureTime", "500000"}},
    {{"BinningHorizontal", "2"}, {"BinningVertical", "2"}, {"Width", "1224"}, {"Height", "1024"}},
    {{"DecimationHorizontal", "2"}, {"DecimationVertical", "2"}, {"OffsetX", "584"}, {"OffsetY", "544"}},
    {{"BinningHorizontal", "2"},
     {"DecimationHorizontal", "2"},
     {"DecimationVertical", "2"},
     {"Width", "8"},
     {"OffsetX", "600"},
     {"AcquisitionFrameRateEnable", "0"},
     {"ExposureTime", "2000000"}},
    {{"ExposureTime", "700"}, {"ExposureAuto", "Continuous"}}, // which locks the exposure time
};

// Values are written one by one in list order, so the limits met by an entry are those left by the
// entries before it.
void Set(NodeMap& map, const Settings& settings)
{
    for (const auto& [name, value] : settings)
        CValuePtr(map.GetNode(name))->FromString(value);
}

// The text form lets two states of a camera be compared as plain strings.
std::string Saved(NodeMap& map)
{
    CFeatureBag bag;
    bag.StoreToBag(&map);
    std::ostringstream text;
    text << bag;
    return text.str();
}

bool Load(NodeMap& map, const std::string& saved, gcstring_vector& errors)
{
    CFeatureBag bag;
    std::istringstream text(saved);
    text >> bag;
    return bag.LoadFromBag(&map, true, &errors);
}

struct SavedSettings : testing::Test
{
    // The producer is shared by the whole program, so changes would leak into later tests. Cameras
    // are locals of the test bodies and are closed before this runs.
    ~SavedSettings() override { SimulatedProducer::Get()("reset"); }
    gcstring_vector errors;
};

TEST_F(SavedSettings, ComeBackWhateverTheCameraWasSetTo)
{
    for (const char* id : {"SimGEV/Cam0", "SimU3V/Cam0"}) {
        SimulatedCamera camera(id);
        for (const Settings& first : variants) {
            Set(camera.map, plain);
            Set(camera.map, first);
            const std::string saved = Saved(camera.map);
            for (const Settings& second : variants) {
                SCOPED_TRACE(testing::Message() << id << ": " << &first - variants << " over " << &second - variants);
                // Starting from `plain` works after any variant: the offsets drop to 0 before the
                // size grows, and ExposureAuto goes Off before ExposureTime is written.
                Set(camera.map, plain);
                Set(camera.map, second);
                // The message is evaluated only on failure, so the empty list of a successful load
                // is not touched.
                EXPECT_TRUE(Load(camera.map, saved, errors)) << errors.front();
                // Without this, the second save could repeat values cached during the load instead
                // of asking the camera.
                camera.map.InvalidateNodes();
                EXPECT_TRUE(Saved(camera.map) == saved);
            }
        }
    }
}

TEST_F(SavedSettings, NeitherLiftNorSetTheLockOfAnAcquisition)
{
    SimulatedCamera camera("SimGEV/Cam0");
    const CIntegerPtr lock = camera.map.GetNode("TLParamsLocked");
    const std::string idle = Saved(camera.map);
    // The lock comes last, since Width can't be written once it is set.
    Set(camera.map, {{"Width", "320"}, {"TLParamsLocked", "1"}});
    const std::string acquiring = Saved(camera.map);

    EXPECT_FALSE(Load(camera.map, idle, errors));
    ASSERT_EQ(errors.size(), 1u) << "locked features that are as saved are no failures";
    EXPECT_STREQ(errors[0], "Width: Node Width is not writable");
    EXPECT_EQ(lock->GetValue(false, true), 1);
    lock->SetValue(0);
    // The text was saved while the lock was 1, yet loading it must leave the lock at 0.
    EXPECT_TRUE(Load(camera.map, acquiring, errors));
    EXPECT_EQ(lock->GetValue(false, true), 0);

    for (const char* name : {"GevCCP", "GevSCDA", "GevPersistentIPAddress", "DeviceUserID", "FileAccessBuffer", "CounterValue"})
        EXPECT_EQ(idle.find(std::string("\n") + name + "\t"), std::string::npos) << name << " is no setting";
}

} // namespace
