/*
 * Tests how a GUI description gets from a camera or a file to plain text. The Uncompress test
 * feeds archives, zlib streams and damaged data to UncompressGenICamXML directly. For the others,
 * Place writes a manifest and a file into the simulated camera's memory and points
 * GuiXmlManifestAddress at the manifest, and Read then fetches the text through XmlFileUtils.
 */
#include <tests/gentl/Modules.h>

#include <gentl/Uncompress.h>
#include <gentl/XmlFileUtils.h>

#include <core/CZipper.h>

#include <zlib.h>

#include <cstring>

using namespace Vexmora;

namespace {

// The buffer starts at the largest size that zlib may need; compress puts the real size into the
// same variable, and resize cuts off the rest. The result is a bare zlib stream without an archive
// around it.
std::string Compress(const std::string& text)
{
    uLongf size = ::compressBound(text.size());
    std::string data(size, '\0');
    ::compress(reinterpret_cast<Bytef*>(data.data()), &size, reinterpret_cast<const Bytef*>(text.data()), text.size());
    data.resize(size);
    return data;
}

/// An archive with one file.
std::string Zip(const Folder& folder, const std::string& text)
{
    folder.Write("gui.xml", text);
    EXPECT_TRUE(CZipper::ZipOneFile("gui.xml", folder.Path("gui.zip")));
    return folder.Read("gui.zip");
}

TEST(Uncompress, ReadsArchivesAndStreams)
{
    const Folder folder;
    const std::string text(100'000, 'a'); // more than a hundredfold
    const std::string zipped = Zip(folder, text), stream = Compress(text);
    EXPECT_EQ(UncompressGenICamXML(zipped), text);
    EXPECT_EQ(UncompressGenICamXML(stream), text);

    const std::string noArchive = "-1001 Unable to uncompress ZIP file", noStream = "-1001 Unable to uncompress XML data";
    const auto failureOf = [](const std::string& data) { return GetFailure([&] { UncompressGenICamXML(data); }); };
    // The shortest piece still holds the four bytes of the ZIP signature, so the data is taken for
    // an archive and has to fail as one.
    for (size_t length = 4; length < 100; length += 7)
        EXPECT_EQ(failureOf(zipped.substr(0, length)), noArchive) << length;
    EXPECT_EQ(failureOf(stream.substr(0, stream.size() / 2)), noStream);
    // Data without the ZIP signature is treated as a stream, so plain XML and empty input get the
    // stream's message.
    EXPECT_EQ(failureOf("<Gui/>"), noStream);
    EXPECT_EQ(failureOf(""), noStream);
    std::string wildHead = zipped;
    // In a ZIP local file header, the 12 bytes from 18 on are the compressed and uncompressed
    // sizes (4 bytes each) and the lengths of the name and the extra field (2 each). Set to all
    // ones, they reach far beyond the data.
    std::memset(wildHead.data() + 18, 0xFF, 12); // sizes and lengths of names
    EXPECT_EQ(failureOf(wildHead), noArchive);
    // 40 MiB of zeros shrink about a thousandfold, close to the most that deflate can do. The
    // 100,000 letters above shrink more than a hundredfold too, but have to pass.
    EXPECT_EQ(failureOf(Compress(std::string(40 << 20, '\0'))), noStream) << "bombs are given up";
}

struct GuiXmlTest : ModulesTest
{
    // The base class has initialized the producer and opened the system by now, which OpenDevice
    // needs.
    GuiXmlTest()
        : camera(OpenCamera(OpenDevice("SimGEV/Cam0")))
    {
        // Fills nodeMap and port. Until then nodeMap is null, and Read dereferences it.
        XmlFileUtils::ConnectXmlToNodemap(camera, nodeMap, port);
    }

    std::string Read(const std::string& path = {}) const { return XmlFileUtils::ReadGuiXml(camera, *nodeMap, path); }

    /// Lists a file in the camera's memory, in its big-endian words.
    void Place(const std::string& file, uint32_t type, uint64_t count = 1, uint64_t address = 0x70001000)
    {
        const auto words = [](std::initializer_list<uint32_t> values) {
            std::string bytes;
            // Takes the highest byte first, so 0x0AFF0102 becomes 0A FF 01 02 whatever the byte
            // order of the host.
            for (const uint32_t value : values)
                for (int shift = 24; shift >= 0; shift -= 8)
                    bytes += char(value >> shift);
            return bytes;
        };
        // The first two words are the 64-bit number of entries, high word first. One entry
        // follows, with the type from bit 10 up and then the address and the size as 64-bit
        // values: 0x70001000 is written as 0 and 0x70001000. However large count is, no further
        // entry is written.
        folder.Write("manifest", words({0, uint32_t(count), 1, type << 10, uint32_t(address >> 32), uint32_t(address), 0,
                                        uint32_t(file.size()), 0x0AFF0102, 1, 2, 3, 4}));
        // The file goes to 0x70001000 whatever the address argument says, so another address makes
        // an entry that points away from it.
        folder.Write("file", file);
        EXPECT_EQ(simulate("mem SimGEV/Cam0/remote 0x70000000 " + folder.Path("manifest")), 0);
        EXPECT_EQ(simulate("mem SimGEV/Cam0/remote 0x70001000 " + folder.Path("file")), 0);
        EXPECT_EQ(simulate("set SimGEV/Cam0/remote GuiXmlManifestAddress 0x70000000"), 0);
    }

    const ModuleHandle camera;
    std::shared_ptr<GenApi::NodeMap> nodeMap;
    std::shared_ptr<Port> port;
};

TEST_F(GuiXmlTest, ComesFromTheCameraOnceAndIsKept)
{
    const std::string first = Read();
    EXPECT_TRUE(first.find("<Gui Model=") != first.npos) << first;

    // The manifest claims three entries but holds one, so the text has to come from the first.
    Place(Zip(folder, "<Gui/>"), 1, 3);
    EXPECT_EQ(Read(), "<Gui/>");
    // Counts the port reads of the second Read only. It needs the manifest again to learn which
    // file is meant, but not the file itself.
    const int reads = simulate("count GCReadPort");
    EXPECT_EQ(Read(), "<Gui/>");
    EXPECT_LT(simulate("count GCReadPort") - reads, 14) << "the manifest alone";
    // ModulesTest points XDG_CACHE_HOME at this folder, so nothing from an earlier run can answer
    // the first Read.
    EXPECT_TRUE(std::filesystem::exists(folder.Path("cache/Vexmora/Shared/XML/")));
}

TEST_F(GuiXmlTest, SaysWhatIsWrong)
{
    const auto failure = [&] { return GetFailure([&] { Read(); }); };
    Place("<Gui/>", 0, 0);
    EXPECT_EQ(failure(), "-1001 No manifest entries are available for GUI XML!");
    Place("<Gui/>", 0, 1, 0);
    EXPECT_EQ(failure(), "-1001 Unable to parse first URL for \"local:\" format");
    Place("PK\3\4 and nothing more", 1);
    EXPECT_EQ(failure(), "-1001 Unable to uncompress ZIP file");
    // Puts a readable file back, so that the failures below come from the simulated faults alone.
    Place("<Gui/>", 0);
    const std::pair<const char*, const char*> faults[] = {
        {"GCGetPortInfo:3 -1010", "-1010 Could not read port TLType"},
        {"GCGetPortInfo:6 -1010", "-1010 Could not read port endianness"},
        {"GCReadPort -1011 2 1", "-1011 Could not read From port at address 70000004"},
    };
    for (const auto& [fault, expected] : faults) {
        simulate("fail " + std::string(fault));
        EXPECT_EQ(failure(), expected) << fault;
    }
}

TEST_F(GuiXmlTest, IsEmptyWhenThereIsNone)
{
    const LogLines log;
    // Type 0 is read as plain text and type 1 as an archive; type 2 is neither, which gives an
    // empty text and a log line but no exception.
    Place("<Gui/>", 2);
    EXPECT_EQ(Read(), "");
    EXPECT_EQ(log.Count("No GUI XML Extension Available"), 1);
    // A path makes Read take a file of the host instead of the camera's. If it can't be opened,
    // that is logged and the text is empty.
    EXPECT_EQ(Read("/nowhere/gui.xml"), "");
    EXPECT_EQ(log.Count("Failed to open file /nowhere/gui.xml."), 1);

    folder.Write("host.xml", "<Host/>");
    EXPECT_EQ(Read(folder.Path("host.xml")), "<Host/>");

    simulate("xml SimGEV/Cam0/remote GuiXmlManifestAddress hide");
    // The node map from the constructor was made before the feature was hidden, so it has to be
    // built anew.
    XmlFileUtils::ConnectXmlToNodemap(camera, nodeMap, port);
    EXPECT_EQ(Read(), "");
    EXPECT_EQ(log.Count("No GUI XML Available"), 1);
}

} // namespace
