/*
 * Checks through GenTL and GenApi that the features of simulated cameras exist, depend on each
 * other as they should and show one value wherever they are written. A test opens a Camera by a
 * path such as SimGEV/Cam0 and sets and reads features of the remote device; for the modules on
 * the host it makes a Features from their port handle. Control hands the simulator a text command
 * for what clients can't do themselves, such as plugging in a camera, and 0 means that it worked.
 * The first test takes its expectations from two tables in the project's data folder, the others
 * carry theirs as literals.
 */
#include <platform/features/FeatureBag.h>
#include <tests/simulator/Client.h>

#include <fstream>
#include <map>
#include <set>

using namespace GenApi_3_0;

namespace {

/// Rows of a table of the project as texts by their headings.
std::vector<std::map<std::string, std::string>> ReadTable(const std::string& name)
{
    // A file that can't be opened gives no lines and thus an empty result instead of an error, so
    // callers have to check the number of rows.
    std::ifstream file(TEST_DATA "/../../data/" + name);
    std::vector<std::map<std::string, std::string>> rows;
    std::vector<std::string> headings;
    for (std::string line; std::getline(file, line);) {
        // One column exists from the start and each tab opens another, so empty cells are kept:
        // "a", tab, tab, "b" becomes "a", "" and "b".
        std::vector<std::string> columns(1);
        for (const char c : line)
            c == '\t' ? columns.emplace_back() : columns.back() += c;
        // The first line names the columns. As a line has at least one column, the headings can't
        // be empty again after it.
        if (headings.empty()) {
            headings = columns;
            continue;
        }
        // A row with fewer cells than headings is filled up with empty texts, which keeps the
        // index below in range. Cells beyond the last heading are dropped.
        columns.resize(headings.size());
        auto& row = rows.emplace_back();
        for (size_t i = 0; i < headings.size(); ++i)
            row[headings[i]] = columns[i];
    }
    return rows;
}

// Translates the interface names used in the tables. Enumerations are written there as
// IEnumerationT, while GenApi reports IEnumeration for them.
_EInterfaceType TypeOf(const std::string& interface_)
{
    static const std::map<std::string, _EInterfaceType> types = {
        {"IInteger", _EInterfaceType::IInteger},  {"IFloat", _EInterfaceType::IFloat},
        {"IBoolean", _EInterfaceType::IBoolean},  {"ICommand", _EInterfaceType::ICommand},
        {"IString", _EInterfaceType::IString},    {"IEnumerationT", _EInterfaceType::IEnumeration},
        {"IRegister", _EInterfaceType::IRegister}};
    // An unknown name throws std::out_of_range, so a new kind of interface in a table ends the
    // test until it gets an entry above.
    return types.at(interface_);
}

/// Names what is missing or of another kind, and what should be readable and isn't.
std::string Complaints(const Features& features, const std::string& name, const std::string& interface_)
{
    // The checks build on each other and the first that fails ends them for this feature: a null
    // node can't be asked for its type, and only a node of the right type can be read as expected.
    INode* node = features.map->GetNode(name);
    if (!node)
        return name + " is missing\n";
    if (node->GetPrincipalInterfaceType() != TypeOf(interface_))
        return name + " is of another kind\n";
    if (!node->IsFeature())
        return name + " is in no category\n";
    // Only NI is a complaint. A feature that merely isn't available at the moment passes and is
    // left out of the reading below.
    if (node->GetAccessMode() == NI)
        return name + " isn't implemented\n";
    // The exception becomes one more line of text, so a feature that can't be read doesn't keep
    // the rest of the table from being checked.
    try {
        // Commands have no value worth reading, and features that are write-only or not available
        // would throw for that reason alone.
        if (interface_ != "ICommand" && (node->GetAccessMode() == RO || node->GetAccessMode() == RW))
            CPointer<IValue>(node)->ToString();
    } catch (const GenICam_3_0::GenericException& error) {
        return name + ": " + error.what() + "\n";
    }
    return {};
}

} // namespace

TEST_F(SimulatorTest, DescribesEveryFeatureOfTheTables)
{
    // SimCXP and its camera have to be plugged in first, the interface before the camera on it.
    // Without them no Camera could be opened for the last round of the loop.
    ASSERT_EQ(Control("plug SimCXP tl=CXP"), 0);
    ASSERT_EQ(Control("plug SimCXP/Cam0"), 0);
    const auto cameraFeatures = ReadTable("camera_features.tsv"), moduleFeatures = ReadTable("transport_features.tsv");
    // An empty or truncated table would produce no complaints and let the test pass, hence a lower
    // bound for the rows.
    ASSERT_GT(cameraFeatures.size(), 900u);
    std::string complaints;
    for (const std::string interface_ : {"SimGEV", "SimU3V", "SimCXP"}) {
        const Camera camera(library, system, interface_ + "/Cam0");
        for (const auto& row : cameraFeatures) {
            // Features whose names start with Gev are expected of the camera on SimGEV alone.
            if (interface_ == "SimGEV" || !row.at("member").starts_with("Gev"))
                complaints += Complaints(*camera.features, row.at("member"), row.at("interface"));
        }
        // The keys have to match the texts of the table's class column, as they decide which rows
        // apply to which port.
        const std::map<std::string, PORT_HANDLE> modules = {{"TransportLayerSystem", system},
                                                            {"TransportLayerInterface", camera.interface_},
                                                            {"TransportLayerDevice", camera.device},
                                                            {"TransportLayerStream", camera.stream}};
        for (const auto& [name, port] : modules) {
            const Features features(library, port);
            for (const auto& row : moduleFeatures) {
                // The system is the same in each round and has to offer its Gev features every
                // time. The interface, device and stream have theirs only when they belong to
                // SimGEV.
                const bool needsNetwork = port != system && row.at("member").starts_with("Gev");
                if (row.at("class") == name && (interface_ == "SimGEV" || !needsNetwork))
                    complaints += Complaints(features, row.at("member"), row.at("interface"));
            }
        }
    }
    // The complaints are compared as one text, so a failure lists all features concerned at once.
    EXPECT_EQ(complaints, "");
}

TEST_F(SimulatorTest, LimitsDependOnEachOther)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    const auto width = features.Get<IInteger>("Width"), offset = features.Get<IInteger>("OffsetX");
    EXPECT_EQ(width->GetMax(), 2448);
    // Width and offset share the 2448 pixels of a row: a width of 2000 leaves 2448 - 2000 = 448
    // for the offset, and an offset of 400 leaves 2048 for the width.
    width->SetValue(2000);
    EXPECT_EQ(offset->GetMax(), 448);
    offset->SetValue(400);
    EXPECT_EQ(width->GetMax(), 2048);
    // Binning by two leaves 2448 / 2 = 1224 pixels. The width of 2000 shrinks to that, which
    // leaves no room for the offset of 400, so it falls to 0.
    features.Set("BinningHorizontal", 2);
    EXPECT_EQ(width->GetValue(), 1224) << "the sensor has half as many pixels now";
    EXPECT_EQ(offset->GetValue(), 0);

    // Taken after the binning, so that only the pixel format differs between the two sizes: one
    // byte for a pixel before, two with Mono16.
    const int64_t payload = features.Integer("PayloadSize");
    features.Set("PixelFormat", "Mono16");
    EXPECT_EQ(features.Integer("PayloadSize"), 2 * payload);

    // At 1000 Hz a frame has 1000 microseconds, less than the exposure of 5000. The exposure
    // stays, and the resulting rate is 1,000,000 / 5000 = 200 Hz.
    features.Set("AcquisitionFrameRate", "1000");
    EXPECT_EQ(features.Get<IFloat>("ExposureTime")->GetValue(), 5000) << "brightness doesn't change behind a client's back";
    EXPECT_EQ(features.Get<IFloat>("AcquisitionResultingFrameRate")->GetValue(), 200);
}

TEST_F(SimulatorTest, ACameraHasOneNameWhereverItIsWritten)
{
    Camera camera(library, system, "SimU3V/Cam0");
    const Features device(library, camera.device);
    // The name is written once on each side and read on the other: first through the remote
    // device, later through the device module on the host.
    camera.features->Set("DeviceUserID", "left");
    EXPECT_EQ(device["DeviceUserID"], "left");
    // Loading a user set puts settings back, but the name isn't one of them and has to survive.
    camera.features->Run("UserSetLoad");
    EXPECT_EQ((*camera.features)["DeviceUserID"], "left");
    device.Get<IString>("DeviceUserID")->SetValue("right");
    EXPECT_EQ((*camera.features)["DeviceUserID"], "right");
    EXPECT_FALSE(device.map->GetNode("GevDeviceIPAddress")) << "there is no network";
}

TEST_F(SimulatorTest, UserSetsHoldSettingsAndNothingElse)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("UserSetSelector", "UserSet1");
    features.Set("Gain", 6);
    // The lock is on while the set is saved and off before it is loaded. Had the set recorded it,
    // loading would switch it on again.
    features.Set("TLParamsLocked", 1);
    features.Run("UserSetSave");
    features.Set("TLParamsLocked", 0);
    // Changed after the saving, so that a load which also restored this choice would undo it and
    // be noticed.
    features.Set("UserSetDefault", "UserSet1");
    // The set holds 6 and the camera now has 12, so a gain of 6 after the load can only come from
    // the set.
    features.Set("Gain", 12);
    features.Run("UserSetLoad");
    EXPECT_EQ(features["Gain"], "6");
    EXPECT_EQ(features["UserSetDefault"], "UserSet1");
    EXPECT_EQ(features.Integer("TLParamsLocked"), 0) << "the set was saved while the camera streamed";
    // The reset has two effects to check: the gain goes to 0 at once, and loading UserSet1
    // afterwards gives 0 too instead of the 6 it held.
    features.Run("FactoryReset");
    EXPECT_EQ(features["Gain"], "0");
    features.Set("UserSetSelector", "UserSet1");
    features.Run("UserSetLoad");
    EXPECT_EQ(features["Gain"], "0") << "it was forgotten";
}

TEST_F(SimulatorTest, RefusesWrongSettingsItself)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    // The second argument switches GenApi's own range check off. Together with the Reg nodes that
    // the callers name, this lets a value reach the camera, so that the refusal has to come from
    // there.
    const auto write = [&](const std::string& feature, int64_t value) {
        features.Get<IInteger>(feature)->SetValue(value, false);
    };
    // 4000 is more than the sensor's 2448 pixels, 13 is small enough but not on a step of the
    // width, and 1 << 20 = 1,048,576 lies far outside the sensor.
    const std::pair<std::string, int64_t> wrong[] = {{"Width", 4000}, {"Width", 13}, {"OffsetX", 1 << 20}};
    for (const auto& [feature, value] : wrong) {
        // A refusal must also leave the old value in place, so it is kept for the comparison after
        // the throw.
        const int64_t before = features.Integer(feature);
        EXPECT_THROW(write(feature + "Reg", value), GenICam_3_0::RuntimeException) << feature << " " << value;
        EXPECT_EQ(features.Integer(feature), before);
    }
    // While the lock is on, the node shows Width as read-only and the register refuses even 320, a
    // width that would otherwise be fine.
    features.Set("TLParamsLocked", 1);
    EXPECT_EQ(features.Get<IInteger>("Width")->GetAccessMode(), RO);
    EXPECT_THROW(write("WidthReg", 320), GenICam_3_0::RuntimeException);
}

TEST_F(SimulatorTest, SelectorsShowTheirOwnValues)
{
    Camera camera(library, system, "SimU3V/Cam0");
    Features& features = *camera.features;
    // BalanceRatio is one node with a value for each selector entry. Red gets 1.5 while Blue still
    // shows its initial 1, and giving Blue 2.5 doesn't touch Red.
    features.Set("BalanceRatioSelector", "Red");
    features.Set("BalanceRatio", "1.5");
    features.Set("BalanceRatioSelector", "Blue");
    EXPECT_EQ(features["BalanceRatio"], "1");
    features.Set("BalanceRatio", "2.5");
    features.Set("BalanceRatioSelector", "Red");
    EXPECT_EQ(features["BalanceRatio"], "1.5");
    features.Run("UserSetLoad");
    EXPECT_EQ(features["BalanceRatio"], "1") << "the default set holds what the camera starts with";
}

TEST_F(SimulatorTest, RawFeaturesAreTheSameValuesInSteps)
{
    // The last column is the value divided by the step of the raw feature: 3.5 / 0.01 = 350 for
    // the gain, 1.25 / 0.01 = 125 for the black level, and 777 / 1 = 777 for the exposure.
    const std::tuple<const char*, const char*, const char*, int64_t> cases[] = {{"Gain", "GainRaw", "3.5", 350},
                                                                                {"BlackLevel", "BlackLevelRaw", "1.25", 125},
                                                                                {"ExposureTime", "ExposureTimeRaw", "777", 777}};
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    for (const auto& [name, raw, value, steps] : cases) {
        SCOPED_TRACE(raw);
        const auto number = features.Get<IFloat>(name);
        const auto rawNumber = features.Get<IInteger>(raw);
        features.Set(name, value);
        EXPECT_EQ(rawNumber->GetValue(), steps);
        // The ends of both ranges have to meet exactly, so the raw limits are written and the
        // limits of the float feature expected.
        rawNumber->SetValue(rawNumber->GetMax());
        EXPECT_DOUBLE_EQ(number->GetValue(), number->GetMax());
        rawNumber->SetValue(rawNumber->GetMin());
        EXPECT_DOUBLE_EQ(number->GetValue(), number->GetMin());
        // Here GenApi's range check stays on, and one step past the maximum is refused.
        EXPECT_THROW(rawNumber->SetValue(rawNumber->GetMax() + 1), GenICam_3_0::GenericException);
    }
}

TEST_F(SimulatorTest, PixelFormatFactsFollowTheFormat)
{
    // The range is that of one component: 12 bits reach 4096 - 1 = 4095, signed 8 bits run from
    // -128 to 127, and each colour of RGB16 goes up to 65535.
    const std::tuple<const char*, int64_t, int64_t> cases[] = {
        {"Mono8", 0, 255}, {"Mono12p", 0, 4095}, {"Mono8s", -128, 127}, {"RGB16", 0, 65535}, {"JPEGColor8", 0, 255}};
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    for (const auto& [format, lowest, highest] : cases) {
        features.Set("PixelFormat", format);
        EXPECT_EQ(features.Integer("PixelDynamicRangeMin"), lowest) << format;
        EXPECT_EQ(features.Integer("PixelDynamicRangeMax"), highest) << format;
    }
    // The info features describe the format chosen by their own selector. The camera itself is
    // still set to JPEGColor8 from the last round.
    features.Set("PixelFormatInfoSelector", "Mono12p");
    EXPECT_EQ(features.Integer("PixelFormatInfoID"), 0x010C0047);
}

TEST_F(SimulatorTest, OutputLinesShowTheirSignal)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("LineSelector", "Line2");
    features.Set("LineMode", "Output");
    features.Set("LineSource", "UserOutput1");
    EXPECT_EQ(features.Integer("LineStatusAll"), 0);
    features.Set("UserOutputSelector", "UserOutput1");
    // UserOutput1 is bit 1 of the outputs, hence 2 in UserOutputValueAll. Line2 follows it and is
    // bit 2 of the lines, hence 4 in LineStatusAll.
    features.Set("UserOutputValue", 1);
    EXPECT_EQ(features.Integer("UserOutputValueAll"), 2);
    EXPECT_EQ(features["LineStatus"], "1");
    EXPECT_EQ(features.Integer("LineStatusAll"), 4);
    // With a mask of 1 only bit 0 can be written. Writing 1 sets that bit and leaves bit 1 as it
    // was, so 2 becomes 3; without the mask UserOutput1 would be switched off.
    features.Set("UserOutputValueAllMask", 1);
    features.Set("UserOutputValueAll", 1);
    EXPECT_EQ(features["UserOutputValue"], "1") << "the mask keeps it";
    EXPECT_EQ(features.Integer("UserOutputValueAll"), 3);
    features.Set("LineInverter", 1);
    EXPECT_EQ(features["LineStatus"], "0");
    features.Set("LineInverter", 0);
    // The line now follows the exposure: low as long as no acquisition runs, high once the camera
    // has started.
    features.Set("LineSource", "ExposureActive");
    EXPECT_EQ(features["LineStatus"], "0");
    camera.Start();
    EXPECT_EQ(features["LineStatus"], "1");
}

TEST_F(SimulatorTest, ModuleSelectorsEndWithTheirLists)
{
    const Camera camera(library, system, "SimGEV/Cam0");
    const Features producer(library, system);
    Features interface_(library, camera.interface_);
    // The selectors count from 0, so a maximum of 1 stands for two interfaces and the 0 below for
    // a single device.
    EXPECT_EQ(producer.Get<IInteger>("InterfaceSelector")->GetMax(), 1);
    const auto selector = interface_.Get<IInteger>("DeviceSelector");
    EXPECT_EQ(selector->GetMax(), 0);
    ASSERT_EQ(Control("plug SimGEV/Cam1"), 0);
    // This is the node fetched before the second camera was plugged in. It has to show the new
    // limit without a new Features, so a maximum remembered from the first call would fail here.
    EXPECT_EQ(selector->GetMax(), 1);
    selector->SetValue(1);
    EXPECT_EQ(interface_["DeviceID"], "SimGEV/Cam1");
}

TEST_F(SimulatorTest, TakesItsSavedSettingsBack)
{
    for (const char* path : {"SimGEV/Cam0", "SimU3V/Cam0"}) {
        const Camera camera(library, system, path);
        Features& features = *camera.features;
        features.Set("Width", 2000);
        // ExposureTimeRaw counts whole microseconds, so the half would be lost if the value came
        // back through the raw feature.
        features.Set("ExposureTime", "100000.5");
        features.Set("Gain", "3.456"); // lies between two steps of GainRaw
        GenApi_3_0::CFeatureBag saved, again;
        saved.StoreToBag(features.map.Share().get());
        // Back to the defaults, so that the bag really has something to change.
        features.Run("UserSetLoad");
        // An offset of 800 leaves 2448 - 800 = 1648 pixels, too few for the saved width of 2000.
        // Loading works only if the smaller saved offset gets its turn before the width is given
        // up.
        features.Set("OffsetX", 800);

        GenICam_3_0::gcstring_vector errors;
        // The message is built only if the expectation fails, so the first error isn't taken from
        // an empty list when loading succeeds.
        EXPECT_TRUE(saved.LoadFromBag(features.map.Share().get(), true, &errors)) << errors.front().str();
        again.StoreToBag(features.map.Share().get());
        EXPECT_TRUE(again == saved) << path;
    }
}

TEST_F(SimulatorTest, ModulesTellWhoTheyAre)
{
    // One port and the answers that it has to give about itself.
    struct Module
    {
        PORT_HANDLE port;
        std::string name, module, transport;
        uint8_t bigEndian;
    };
    const Camera gev(library, system, "SimGEV/Cam0"), u3v(library, system, "SimU3V/Cam0");
    // The system serves several transports and says Mixed, the modules below it name their own.
    // Big-endian registers are expected of the GEV camera alone, not of the host's modules on its
    // way.
    const Module modules[] = {
        {system, "SystemPort", "TLSystem", "Mixed", 0},   {gev.interface_, "InterfacePort", "TLInterface", "GEV", 0},
        {gev.device, "DevicePort", "TLDevice", "GEV", 0}, {gev.stream, "StreamPort", "TLDataStream", "GEV", 0},
        {gev.remote, "Device", "Device", "GEV", 1},       {u3v.remote, "Device", "Device", "U3V", 0}};
    for (const Module& expected : modules) {
        SCOPED_TRACE(expected.name);
        const Features features(library, expected.port);
        EXPECT_EQ(features.Info(PORT_INFO_PORTNAME), expected.name);
        EXPECT_EQ(features.Info(PORT_INFO_MODULE), expected.module);
        EXPECT_EQ(features.Info(PORT_INFO_TLTYPE), expected.transport);
        const auto [isBigEndian, readable, writable] = std::tuple(
            features.Flag(PORT_INFO_BIG_ENDIAN), features.Flag(PORT_INFO_ACCESS_READ), features.Flag(PORT_INFO_ACCESS_WRITE));
        EXPECT_EQ(isBigEndian, expected.bigEndian);
        EXPECT_TRUE(readable && writable);
    }
    char serial[32];
    // The size goes in as the room in the array and comes back as the length written.
    size_t size = sizeof serial;
    INFO_DATATYPE type = 0;
    ASSERT_EQ(library.DevGetInfo(gev.device, DEVICE_INFO_SERIAL_NUMBER, &type, serial, &size), GC_ERR_SUCCESS);
    // One serial number has to come out of three places: the GenTL call, the features of the
    // device module and those of the camera.
    EXPECT_EQ(Features(library, gev.device)["DeviceSerialNumber"], serial);
    EXPECT_EQ((*gev.features)["DeviceSerialNumber"], serial);
}

TEST_F(SimulatorTest, CarriesPagesForGraphicalClients)
{
    for (const char* path : {"SimGEV/Cam0", "SimU3V/Cam0"}) {
        Camera camera(library, system, path);
        const bool isBigEndian = camera.features->Info(PORT_INFO_TLTYPE) == "GEV";
        // Puts a number of up to 8 bytes together, highest byte first. In little-endian registers
        // that is the last byte: 01 00 00 00 is read from index 3 down to 0 and gives 1.
        const auto number = [&](int64_t address, int64_t length) {
            uint8_t bytes[8];
            camera.features->Read(bytes, address, length);
            uint64_t value = 0;
            for (int64_t i = 0; i < length; ++i)
                value = value << 8 | bytes[isBigEndian ? i : length - 1 - i];
            return int64_t(value);
        };
        // The manifest starts with the number of its entries in 8 bytes, and the first entry
        // follows. Counted from the entry, the file's type is in the word at 4, its address at 8
        // and its size at 16.
        const int64_t directory = camera.features->Integer("GuiXmlManifestAddress"), entry = directory + 8;
        EXPECT_EQ(number(directory, 8), 1);
        EXPECT_EQ(number(entry + 4, 4) & 0xFC00, 0) << "plain text";
        // The text gets the size from the entry before the read, as Read fills memory that has to
        // be there already.
        std::string pages(size_t(number(entry + 16, 8)), '\0');
        camera.features->Read(pages.data(), number(entry + 8, 8), int64_t(pages.size()));
        EXPECT_TRUE(pages.starts_with("<?xml") && pages.ends_with("</Gui>\n")) << pages;
    }
}

/// What goes wrong with hosts and cameras is shown to clients by features that only a command can set.
TEST_F(SimulatorTest, CommandsSetWhatClientsOnlyRead)
{
    const Camera camera(library, system, "SimGEV/Cam0");
    Features interface_(library, camera.interface_), device(library, camera.device);
    // One of the values contains a space, so the command has to take everything after the
    // feature's name as the value.
    const std::tuple<Features*, std::string, std::string> settings[] = {
        {&interface_, "GevInterfaceIsIPConflict", "1"}, {&interface_, "HostAdapterVendor", "Fresco Logic"},
        {&device, "GevDeviceIsWrongSubnet", "1"},       {&device, "DeviceIsUpdater", "1"},
        {&device, "DeviceBootloaderVersion", "0"},      {&device, "DeviceU3VProtocol", "0"},
        {&device, "DeviceMulticastMonitorMode", "1"},   {&device, "GenICamXMLLocation", "Host"},
        {&device, "GenICamXMLPath", "/tmp/camera.xml"}, {&device, "GUIXMLLocation", "Host"},
        {&device, "GUIXMLPath", "/tmp/gui.xml"}};
    for (const auto& [features, name, value] : settings) {
        // The new value must differ from the present one, or the last check would pass even if the
        // command did nothing.
        EXPECT_NE((*features)[name], value) << name;
        const std::string module = features == &interface_ ? "SimGEV " : "SimGEV/Cam0 ";
        EXPECT_EQ(Control("set " + module + name + " " + value), 0) << name;
        EXPECT_EQ((*features)[name], value) << name;
    }
    // The loop has set this flag to 1, and forcing an address has to clear it.
    device.Run("GevDeviceAutoForceIP");
    EXPECT_EQ(device["GevDeviceIsWrongSubnet"], "0");
    device.Run("GevDeviceDiscoverMaximumPacketSize");
    EXPECT_EQ(device.Integer("GevDeviceMaximumPacketSize"), 9000);
}

namespace {

// Counts a node's notifications in a variable of the test. The call operator is told the type of
// the present call and adds 1 only if it is the type registered for, so a change announced inside
// and outside the lock counts once.
class Counter : public CNodeCallback
{
public:
    Counter(INode* node, int& changes)
        : CNodeCallback(node, _ECallbackType::InsideLock)
        , m_changes(changes)
    {}
    void operator()(_ECallbackType type) const override { m_changes += type == GetCallbackType(); }
    // The object deletes itself here, so it has to be made with new and nobody else may delete it.
    void Destroy() override { delete this; }

private:
    int& m_changes;
};

} // namespace

TEST_F(SimulatorTest, PayloadSizeTellsOfItsChanges)
{
    Camera camera(library, system, "SimU3V/Cam0");
    Features& features = *camera.features;
    int changes = 0;
    INode* payloadSize = features.map->GetNode("PayloadSize");
    payloadSize->RegisterCallback(new Counter(payloadSize, changes));
    // The settings add up, and each has to change the payload that the one before it left behind.
    const std::pair<const char*, const char*> settings[] = {
        {"Width", "320"}, {"PixelFormat", "RGB8"}, {"ChunkModeActive", "1"}, {"Height", "100"}};
    for (const auto& [feature, value] : settings) {
        const int64_t before = features.Integer("PayloadSize");
        // Reset after the size has been read, so that only calls caused by the next Set are
        // counted.
        changes = 0;
        features.Set(feature, value);
        EXPECT_GT(changes, 0) << feature;
        EXPECT_NE(features.Integer("PayloadSize"), before) << feature;
    }
    int changesOfGain = 0;
    INode* gain = features.map->GetNode("Gain");
    gain->RegisterCallback(new Counter(gain, changesOfGain));
    // This lock makes features such as Width read-only. Gain isn't touched by it and mustn't be
    // announced as changed.
    features.Set("TLParamsLocked", 1);
    EXPECT_EQ(changesOfGain, 0) << "the start of an acquisition is no change of it";
}

TEST_F(SimulatorTest, StreamsSayHowManyBuffersTheyWant)
{
    const Camera camera(library, system, "SimGEV/Cam0");
    Features stream(library, camera.stream);
    const auto manual = stream.Get<IInteger>("StreamBufferCountManual");
    EXPECT_EQ(manual->GetMin(), 3);
    // The result is the count asked for, cut to the maximum: 25 at first, then 12 when the maximum
    // falls below it. In Auto mode the manual 25 plays no part and the result is 10.
    stream.Set("StreamBufferCountMode", "Manual");
    manual->SetValue(25);
    EXPECT_EQ(stream.Integer("StreamBufferCountResult"), 25);
    stream.Set("StreamBufferCountMax", 12);
    EXPECT_EQ(stream.Integer("StreamBufferCountResult"), 12);
    stream.Set("StreamBufferCountMode", "Auto");
    EXPECT_EQ(stream.Integer("StreamBufferCountResult"), 10);
}

TEST_F(SimulatorTest, FrameGrabbersMirrorTheirCamera)
{
    EXPECT_EQ(Control("plug SimCXP tl=CXP"), 0);
    EXPECT_EQ(Control("plug SimCXP/Cam0"), 0);
    const Camera camera(library, system, "SimCXP/Cam0");
    EXPECT_EQ(Features(library, camera.stream)["StreamType"], "CXP");
    Features device(library, camera.device);
    value_vector mirrored;
    device.Get<ICategory>("DeviceAcquisitionControl")->GetFeatures(mirrored);
    // An empty category would let the loop below pass without a single check.
    EXPECT_GT(mirrored.size(), 0u);
    for (IValue* feature : mirrored)
        EXPECT_NE(camera.features->map->GetNode(feature->GetNode()->GetName()), nullptr) << feature->GetNode()->GetName().c_str();
    device.Set("Width", 8);
    // With the automatic update off, only the command can replace the 8 by the camera's own width.
    device.Set("ResyncWithRemoteDeviceAuto", "Off");
    device.Run("ResyncWithRemoteDevice");
    EXPECT_EQ(device["Width"], (*camera.features)["Width"]);
}
