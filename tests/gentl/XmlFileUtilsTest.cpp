/*
 * Tests how a GenICam description gets from a GenTL module, the host's cache or a file into a node
 * map, and what is left behind when a step fails. A test sets up faults, memory and URLs in a
 * simulated producer by text commands, connects a module, and then compares failure texts, feature
 * values, the number of port reads or the cached files. The fixture's node map and port pass from
 * one connection to the next, so the order of steps within a test matters. The last table parses
 * URLs without any module.
 */
#include <tests/gentl/Modules.h>

#include <GenApi/Features.h>
#include <core/CZipper.h>
#include <gentl/ModuleFile.h>
#include <gentl/XmlFileUtils.h>

using namespace Vexmora;
using namespace Vexmora::XmlFileUtils;

namespace {

struct DescriptionTest : ModulesTest
{
    DescriptionTest()
        : device(OpenDevice("SimGEV/Cam0"))
        , camera(OpenCamera(device))
    {}

    // Gives an empty text on success, else the error code followed by the message. A second call
    // hands over the node map and port that the first one filled.
    std::string Connect(const ModuleHandle& module, const DescriptionSource& source = {})
    {
        return GetFailure([&] { ConnectXmlToNodemap(module, nodeMap, port, source); });
    }

    int64_t Width() const { return GenApi::Read<GenApi::IInteger>(nodeMap.get(), "Width").value_or(-1); }
    /// Reads from the camera's port, for the description and anything else.
    int CountReads() const { return simulate("count GCReadPort"); }

    // The iterator throws if the folder doesn't exist. The order of the files is unspecified, so
    // callers take the front one only after asserting that there is exactly one.
    std::vector<std::filesystem::path> CachedFiles() const
    {
        const std::filesystem::directory_iterator files(folder.Path("cache/Vexmora/Shared/XML"));
        return {begin(files), end(files)};
    }

    // The device has to be declared before the camera: members are initialised in this order, and
    // OpenCamera needs the opened device.
    const ModuleHandle device, camera;
    std::shared_ptr<GenApi::NodeMap> nodeMap;
    std::shared_ptr<Port> port;
};

TEST_F(DescriptionTest, FeaturesReachTheRegistersOfTheirModule)
{
    ASSERT_EQ(Connect(system), "");
    ASSERT_EQ(Connect(device), "") << "the same node map takes another description";
    EXPECT_EQ(GenApi::Read<GenApi::IString>(nodeMap.get(), "DeviceID").value_or(""), "SimGEV/Cam0");

    ASSERT_EQ(Connect(camera, {.serialNumber = "4711"}), "");
    EXPECT_EQ(port->GetSerialNumber(), "4711");
    EXPECT_EQ(Width(), 640);
    EXPECT_TRUE(GenApi::Write<GenApi::IInteger>(nodeMap.get(), "Width", 320));
    EXPECT_TRUE(GenApi::Execute(nodeMap.get(), "AcquisitionStart"));
    EXPECT_FALSE(GenApi::Execute(nodeMap.get(), "Width")) << "is no command";
    EXPECT_FALSE(GenApi::Write<GenApi::IInteger>(nodeMap.get(), "DeviceModelName", 1));
    EXPECT_EQ(Caught([&] { GenApi::Find<GenApi::IInteger>(nodeMap.get(), "Missing")->GetValue(); }).GetError(), -2005);
}

TEST_F(DescriptionTest, SaysWhatIsWrong)
{
    folder.Write("empty", "");
    folder.Write("cut", "<RegisterDescription><Integer Name=\"Width\">");
    // Each failure is only the beginning of the expected text, because some messages go on with an
    // address or a further cause. The URL call's -1006 is turned into -1003, while its -1010 is
    // passed on. Lengths in a URL are hexadecimal, so 7FFFFFFF is refused as 2147483647 bytes.
    const struct
    {
        std::string fault;
        ModuleHandle module;
        std::string failure;
    } cases[] = {
        {"fail GCGetPortURL -1006", device, "-1003 Could not read the XML URL"},
        {"fail GCGetPortURL -1010 2", device, "-1010 Could not read the XML URL"},
        {"url SimGEV/Cam0 file:///some.xml", device, "-1001 Unable to parse first URL for \"local:\" format"},
        {"url SimGEV/Cam0 Local:a.xml;F0000000;7FFFFFFF", device, "-1001 XML file is too large: 2147483647 bytes"},
        {"fail GCGetPortInfo:4 -1010", device, "-1010 Could not read port name"},
        {"fail GCReadPort -1011 2", device, "-1011 Could not read port on GenTL module"},
        {"fail GCReadPort -1011 2 2", camera, "-1011 Could not read XML from device at address: "},
        {"fail GCReadPort 0 0", camera, "-1010 Could not read XML from device at address: "},
        {"fail GCReadPort 0", device, "-1001 Cannot load NodeMap, Error: "},
        {"fail GCGetPortInfo:7 -1010", device,
         "-1001 Cannot connect NodeMap to Port, Error: Vexmora: Could not read access mode [-1010]"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.fault);
        ASSERT_EQ(simulate(each.fault), 0);
        // Only this failing attempt asks for the cache, so the check after the loop shows that no
        // failed description was stored.
        const std::string failure = Connect(each.module, {.useCache = true});
        EXPECT_TRUE(failure.starts_with(each.failure)) << failure;
        EXPECT_EQ(nodeMap, nullptr);
        EXPECT_EQ(port, nullptr);
        simulate("reset");
        // The reset closes nothing.
        EXPECT_EQ(Connect(each.module), "");
        nodeMap.reset();
        port.reset();
    }
    EXPECT_TRUE(CachedFiles().empty()) << "what is of no use isn't kept";
}

TEST_F(DescriptionTest, AsksOnceMoreForWhatIsLostOnItsWay)
{
    // A single failure is made good by a second attempt. With a 2 behind the same code,
    // SaysWhatIsWrong expects the connection to fail, so there is no third attempt.
    simulate("fail GCGetPortURL -1010");
    EXPECT_EQ(Connect(device), "");
    simulate("fail GCReadPort -1011 1 2");
    EXPECT_EQ(Connect(camera), "");
}

TEST_F(DescriptionTest, ReadsCamerasInSmallPieces)
{
    const std::string text =
        "<RegisterDescription ModelName=\"M\" VendorName=\"V\" StandardNameSpace=\"None\" SchemaMajorVersion=\"1\" "
        "SchemaMinorVersion=\"1\"><Port Name=\"Device\"/><Integer Name=\"Width\"><Value>17</Value></Integer>"
        "</RegisterDescription>";
    // Spaces behind the root element are valid XML and fill the text up to 1200 bytes, the 4B0 of
    // the URL below. The text itself must stay shorter, or the subtraction wraps around.
    folder.Write("small.xml", text + std::string(1200 - text.size(), ' '));
    simulate("mem SimGEV/Cam0/remote 0x70000000 " + folder.Path("small.xml"));
    simulate("url SimGEV/Cam0/remote Local:Small.XML;70000000;4B0?SchemaVersion=1.1.0");
    const int before = CountReads();
    ASSERT_EQ(Connect(camera), "");
    EXPECT_EQ(CountReads() - before, 3);
    EXPECT_EQ(Width(), 17);
}

TEST_F(DescriptionTest, KeepsCameraDescriptionsOnTheHost)
{
    const DescriptionSource cached{.useCache = true};
    ASSERT_EQ(Connect(camera, cached), "");
    ASSERT_EQ(CachedFiles().size(), 1u);
    const std::filesystem::path file = CachedFiles().front();
    // Needed later for a damaged file of the right length, which a comparison of sizes alone would
    // accept.
    const size_t size = std::filesystem::file_size(file);
    EXPECT_TRUE(file.string().ends_with("_GENICAM.zip")) << file;

    const auto countReads = [&] {
        const int before = CountReads();
        EXPECT_EQ(Connect(camera, cached), "");
        EXPECT_EQ(Width(), 640);
        return CountReads() - before;
    };
    constexpr int few = 3; // registers, not the description
    EXPECT_LE(countReads(), few);

    // The stream is a temporary that closes at the end of the statement, so the damaged content is
    // on disk before the next connection looks for it.
    std::ofstream(file) << "cut";
    EXPECT_GT(countReads(), 10);
    std::ofstream(file) << std::string(size, 'x');
    EXPECT_GT(countReads(), 10) << "a damaged file is of no use, whatever its length";
    EXPECT_LE(countReads(), few) << "and is replaced";

    ::unsetenv("XDG_CACHE_HOME");
    ::unsetenv("HOME");
    EXPECT_GT(countReads(), 10) << "without a place there is no cache";
}

/// New firmware may bring a description of the same name and length, with other registers.
TEST_F(DescriptionTest, AKeptDescriptionOfAnotherVersionIsReplaced)
{
    // The tag inside the comment and the > inside an attribute would mislead a search for the root
    // tag that only looks for brackets. Versions have one digit and widths two in this test, so
    // both descriptions are equally long.
    const auto describe = [](int version, int width) {
        return "<?xml version=\"1.0\"?>\n<!-- <not> --> <RegisterDescription ToolTip=\">\" ModelName=\"M\" VendorName=\"V\" "
               "StandardNameSpace=\"None\" SchemaMajorVersion=\"1\" SchemaMinorVersion=\"1\" SubMinorVersion=\"" +
               std::to_string(version) + "\"><Port Name=\"Device\"/><Integer Name=\"Width\"><Value>" + std::to_string(width) +
               "</Value></Integer>" + std::string(3000, '\n') + "</RegisterDescription>";
    };
    const auto place = [&](std::string file, const std::string& extension) {
        if (extension == "zip") {
            folder.Write("same.xml", file);
            EXPECT_TRUE(CZipper::ZipOneFile("same.xml", folder.Path("same.zip")));
            file = folder.Read("same.zip");
            // Zero bytes fill the archive up to 512, which gives both versions the same length
            // however they compress. A larger archive would lose its end here.
            file.resize(512);
        }
        folder.Write("camera", file);
        simulate("mem SimGEV/Cam0/remote 0x70000000 " + folder.Path("camera"));
        char length[20];
        std::snprintf(length, sizeof length, "%zX", file.size());
        simulate("url SimGEV/Cam0/remote local:same." + extension + ";70000000;" + length);
    };
    for (const std::string extension : {"xml", "zip"}) {
        place(describe(1, 17), extension);
        EXPECT_EQ(Connect(camera, {.useCache = true}), "");
        EXPECT_EQ(Width(), 17);
        const int before = CountReads();
        EXPECT_EQ(Connect(camera, {.useCache = true}), "");
        EXPECT_EQ(CountReads() - before, 1) << "only where versions differ";

        place(describe(2, 71), extension);
        EXPECT_EQ(Connect(camera, {.useCache = true}), "");
        EXPECT_EQ(Width(), 71) << extension;
    }
}

TEST_F(DescriptionTest, NeedsNoMoreThanTheStandardDemands)
{
    // This call may answer -1014 without harm, whereas its -1010 ends the connection in
    // SaysWhatIsWrong.
    simulate("fail GCGetPortInfo -1014 0");
    EXPECT_EQ(Connect(device), "");
    EXPECT_EQ(GenApi::Read<GenApi::IString>(nodeMap.get(), "DeviceID").value_or(""), "SimGEV/Cam0");
    ConnectNodemapToPort(device, nodeMap, port);
    EXPECT_EQ(GenApi::Read<GenApi::IString>(nodeMap.get(), "DeviceID").value_or(""), "SimGEV/Cam0");
    EXPECT_EQ(Connect(camera), "");
    EXPECT_EQ(Width(), 640) << "its description has ports for chunks and events too";

    simulate("fail GCGetPortURL -1014");
    EXPECT_EQ(Connect(device), "-1003 Could not read the XML URL") << "says that there is no description, as with -1003";
}

TEST_F(DescriptionTest, NamesFromCamerasStayInTheCacheFolder)
{
    folder.Write("evil.xml", "<RegisterDescription/>");
    simulate("mem SimGEV/Cam0/remote 0x70000000 " + folder.Path("evil.xml"));
    // The last dot divides the name from its extension, here /l. Slashes, the backslash, the space
    // and the control character become underscores in both parts, and the name is put in capitals
    // and gets _GENICAM. The length 16 is hexadecimal for the 22 bytes of the description.
    simulate("url SimGEV/Cam0/remote local:../../../../My\\Camera \x01.x/../l;70000000;16");
    Connect(camera, {.useCache = true});
    ASSERT_EQ(CachedFiles().size(), 1u);
    EXPECT_EQ(CachedFiles().front().filename(), ".._.._.._.._MY_CAMERA__.X_._GENICAM._l");
}

TEST_F(DescriptionTest, TakesADescriptionFromAFileOfTheHost)
{
    // A missing file, a folder and a device without an end give the same message. Reading
    // /dev/zero to its end would never finish.
    for (const std::string& path : {folder.Path("missing.xml"), folder.Path(), std::string("/dev/zero")})
        EXPECT_EQ(Connect(camera, {.path = path, .useCache = true}), "-1001 Failed to open file " + path + ".");
    folder.Write("own.xml",
                 "<RegisterDescription ModelName=\"M\" VendorName=\"V\" StandardNameSpace=\"None\" SchemaMajorVersion=\"1\" "
                 "SchemaMinorVersion=\"1\"><Port Name=\"Device\"/><Integer Name=\"Width\"><Value>3</Value></Integer>"
                 "</RegisterDescription>");
    EXPECT_EQ(Connect(camera, {.path = folder.Path("own.xml"), .useCache = true}), "");
    EXPECT_EQ(Width(), 3);
    EXPECT_FALSE(std::filesystem::exists(folder.Path("cache/Vexmora/Shared/XML"))) << "it is on the host already";
}

TEST_F(DescriptionTest, FeaturesSurviveTheReopeningOfTheirModule)
{
    ASSERT_EQ(Connect(device), "");
    const GenApi::INode* const id = nodeMap->GetNode("DeviceID");
    const auto readId = [&] { return GenApi::Read<GenApi::IString>(nodeMap.get(), "DeviceID").value_or("none"); };

    producer->DevClose(device.handle);
    simulate("fail GCGetPortInfo:7 -1010");
    EXPECT_EQ(GetFailure([&] { ConnectNodemapToPort(device, nodeMap, port); }),
              "-1001 Cannot connect NodeMap to Port, Error: Vexmora: Could not read access mode [-1010]");
    // A failed reconnection clears the port but keeps the node map. Its features then read as
    // empty, and they work again through the next port, with their node pointers unchanged.
    EXPECT_EQ(port, nullptr);
    EXPECT_EQ(readId(), "none") << "nothing leads to the port that has gone";

    ConnectNodemapToPort(OpenDevice("SimGEV/Cam0"), nodeMap, port);
    EXPECT_EQ(readId(), "SimGEV/Cam0");
    EXPECT_EQ(nodeMap->GetNode("DeviceID"), id);
}

TEST(ModuleFile, IsFoundByItsUrl)
{
    // Names and extensions come out in lower case and are divided at the last dot: a.B.Zip gives
    // a.b and zip. Numbers are hexadecimal, with or without 0x and spaces, so 0x10 is 16. Text
    // before local: is skipped. An address or length of 0 is refused, and so is the length
    // 100000000, which is 2 to the power of 32.
    const struct
    {
        const char* url;
        ModuleFile file; // without a name: refused
    } cases[] = {
        {"local:Model_A.zip;B8000;33A?SchemaVersion=1.0.0", {"model_a", "zip", 0xB8000, 0x33A}},
        {"LOCAL:a.B.Zip; 0x10 ;0xfF", {"a.b", "zip", 16, 255}},
        {"see local:plain;FFFFFFFFFFFFFFFF;1", {"plain", "", UINT64_MAX, 1}},
        {"local:a.xml;0;10", {}},
        {"local:a.xml;10;0", {}},
        {"local:a.xml;10;100000000", {}},
        {"local:a.xml;10;zz", {}},
        {"local:;10;10", {}},
        {"local:a.xml;10", {}},
        {"file:///a.xml;10;10", {}},
        {"", {}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.url);
        const ModuleFile& expected = each.file;
        ModuleFile file;
        const Exception failure = Caught([&] { file = GetXMLInfoFromUrl(each.url); });
        // The error is 0 when nothing was thrown. A refused URL must also leave the file at its
        // default values, which the comparisons below expect for such rows.
        EXPECT_EQ(failure.GetError(), expected.name.empty() ? -1001 : 0);
        EXPECT_EQ(file.name, expected.name);
        EXPECT_EQ(file.extension, expected.extension);
        EXPECT_EQ(file.address, expected.address);
        EXPECT_EQ(file.length, expected.length);
    }
}

} // namespace
