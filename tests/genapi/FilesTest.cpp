/*
 * Runs FileProtocolAdapter against a simulated camera whose registers lie in the memory of a
 * MemoryDevice. The description maps the file access features to fixed addresses, and the adapter
 * works through those nodes. A write to the execute register at address 12 calls Files::Execute,
 * which takes the request from the other registers and leaves data, status, result and size for
 * the adapter to read. The first test covers transfers larger than the buffer, the second one the
 * ways in which access can fail.
 */
#include "Fixture.h"

#include "platform/genapi/FileAdapter.h"

#include <gtest/gtest.h>

#include <ios>
#include <map>
#include <numeric>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

/// A camera with two files and a buffer of 64 bytes.
constexpr const char* description = R"(
    <Port Name="Device"/>
    <Enumeration Name="FileSelector"><EnumEntry Name="UserFile1"><Value>0</Value></EnumEntry>
        <EnumEntry Name="UserSet1"><Value>1</Value></EnumEntry><pValue>File</pValue></Enumeration>
    <IntReg Name="File"><Address>0</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Enumeration Name="FileOperationSelector"><EnumEntry Name="Open"><Value>0</Value></EnumEntry>
        <EnumEntry Name="Close"><Value>1</Value></EnumEntry><EnumEntry Name="Read"><Value>2</Value></EnumEntry>
        <EnumEntry Name="Write"><Value>3</Value></EnumEntry><EnumEntry Name="Delete"><Value>4</Value></EnumEntry><pValue>Operation</pValue></Enumeration>
    <IntReg Name="Operation"><Address>4</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Enumeration Name="FileOpenMode"><EnumEntry Name="Read"><Value>0</Value></EnumEntry><EnumEntry Name="Write"><Value>1</Value></EnumEntry>
        <EnumEntry Name="ReadWrite"><Value>2</Value></EnumEntry><pValue>Mode</pValue></Enumeration>
    <IntReg Name="Mode"><Address>8</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Command Name="FileOperationExecute"><pValue>Execute</pValue><CommandValue>1</CommandValue></Command>
    <IntReg Name="Execute"><Address>12</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort><Cachable>NoCache</Cachable></IntReg>
    <IntReg Name="FileAccessOffset"><Address>16</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Integer Name="FileAccessLength"><pValue>Length</pValue><Min>0</Min><Max>1000</Max></Integer>
    <IntReg Name="Length"><Address>20</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Enumeration Name="FileOperationStatus"><EnumEntry Name="Success"><Value>0</Value></EnumEntry>
        <EnumEntry Name="Failure"><Value>1</Value></EnumEntry><pValue>Status</pValue></Enumeration>
    <IntReg Name="Status"><Address>24</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>
    <IntReg Name="FileOperationResult"><Address>28</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>
    <IntReg Name="FileSize"><Address>32</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>
    <Register Name="FileAccessBuffer"><Address>64</Address><Length>64</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></Register>)";

// The tree keeps a pointer to the camera, so it is declared after it: it is built later and
// destroyed earlier. The test bodies change the members in between to make the camera misbehave.
struct Files : testing::Test
{
    // The order matches the entry values of FileOperationSelector, so the number in the register
    // at address 4 can be compared directly.
    enum Operation { Open, Close, Read, Write, Delete };

    Files()
    {
        // Only address 12 starts an operation, so file, operation, offset, length and data have to
        // be in their registers by then.
        camera.onWrite = [this](int64_t address) {
            if (address == 12)
                Execute();
        };
    }

    void Execute()
    {
        const auto file = camera.Get<uint32_t>(0), operation = camera.Get<uint32_t>(4), offset = camera.Get<uint32_t>(16);
        // FileAccessLength accepts up to 1000, but one operation moves no more than the 64 bytes
        // of the buffer at address 64.
        const auto length = std::min(camera.Get<uint32_t>(20), 64u);
        // Looking a file up creates it empty, so an operation on an unknown file finds a content
        // of size 0.
        std::vector<uint8_t>& content = files[file];
        uint32_t done = 0;
        bool isGood = true;
        if (operation == Open)
            openModes.push_back(camera.Get<uint32_t>(8));
        // A read may be short but must start inside the file. With 300 bytes, offset 266 yields
        // the last 34, while offset 300 is a failure.
        if (operation == Read && (isGood = offset < content.size())) {
            done = std::min<uint32_t>(length, content.size() - offset);
            std::copy_n(content.begin() + offset, done, camera.memory.begin() + 64);
        }
        // A piece is written whole or not at all, and the file only ever grows. With a capacity of
        // 100, the piece at offset 0 fits, but the one at 64 would end at 128 and is refused.
        if (operation == Write && (isGood = offset + length <= capacity)) {
            done = length;
            content.resize(std::max<std::size_t>(content.size(), offset + done));
            std::copy_n(camera.memory.begin() + 64, done, content.begin() + offset);
        }
        // The lookup above has made sure that the entry exists, so erase returns 1 and isReadOnly
        // alone decides the status. The reference content is invalid from here on.
        if (operation == Delete)
            isGood = files.erase(file) && !isReadOnly;
        // 0 tells the adapter that the command is done; a stuck camera leaves the command value 1
        // standing.
        camera.Set<uint32_t>(12, isStuck);
        camera.Set<uint32_t>(24, !isGood);
        camera.Set<uint32_t>(28, done + excess);
        // Asks with contains first, because the index operator would bring a deleted file back.
        camera.Set<uint32_t>(32, files.contains(file) ? files[file].size() : 0);
    }

    MemoryDevice camera{256};
    std::map<uint32_t, std::vector<uint8_t>> files;
    std::vector<uint32_t> openModes;
    std::size_t capacity = 1000;
    uint32_t excess = 0; // by which the camera exaggerates what it has done
    bool isReadOnly = false;
    bool isStuck = false;
    Tree tree{description, &camera};
};

TEST_F(Files, AreWrittenAndReadInPiecesOfTheCamerasBuffer)
{
    FileProtocolAdapter adapter;
    ASSERT_TRUE(adapter.attach(tree.Map()));
    // The bytes count upwards and wrap after 256, so pieces of 64 that were swapped or repeated
    // would show in the comparison.
    std::string text(300, ' ');
    std::iota(text.begin(), text.end(), 0);

    EXPECT_TRUE(adapter.openFile("UserSet1", std::ios_base::out));
    // The buffer register's 64 bytes are the limit here, not the 1000 that the length feature
    // allows.
    EXPECT_EQ(adapter.getBufSize("UserSet1", std::ios_base::out), 64);
    // 200 bytes take three full pieces and one of 8; the next call goes on at offset 200 with 64
    // and 36.
    EXPECT_EQ(adapter.write(text.data(), 0, 200, "UserSet1"), 200);
    EXPECT_EQ(adapter.write(text.data() + 200, 200, 100, "UserSet1"), 100);
    EXPECT_TRUE(adapter.closeFile("UserSet1"));
    EXPECT_EQ(std::string(files[1].begin(), files[1].end()), text);
    EXPECT_TRUE(files[0].empty());

    EXPECT_TRUE(adapter.openFile("UserSet1", std::ios_base::in));
    EXPECT_TRUE(adapter.openFile("UserSet1", std::ios_base::in | std::ios_base::out));
    // The numbers are the entries of FileOpenMode: Write for out, Read for in, ReadWrite for both.
    EXPECT_EQ(openModes, (std::vector<uint32_t>{1, 0, 2}));
    std::string back(400, ' ');
    EXPECT_EQ(adapter.read(back.data(), 10, 400, "UserSet1"), 290) << "up to the end of the file";
    EXPECT_EQ(back.substr(0, 290), text.substr(10));
    EXPECT_EQ(back.substr(290), std::string(110, ' '));
    EXPECT_TRUE(adapter.deleteFile("UserSet1"));
}

TEST_F(Files, ThatCannotBeAccessedNeverLookComplete)
{
    // The short timeout keeps the stuck camera at the end from holding up the test.
    FileProtocolAdapter adapter(std::chrono::milliseconds(20));
    char buffer[200] = {};
    // Before a successful attach, opening fails and reading yields 0 bytes, without an exception.
    EXPECT_FALSE(adapter.openFile("UserFile1", std::ios_base::in));
    EXPECT_EQ(adapter.read(buffer, 0, 1, "UserFile1"), 0);
    EXPECT_FALSE(adapter.attach(nullptr));
    // Here FileSelector is an integer instead of an enumeration and the other nodes are absent, so
    // attach has to refuse the map.
    Tree other("<Integer Name='FileSelector'><Value>0</Value></Integer>");
    EXPECT_FALSE(adapter.attach(other.Map()));
    ASSERT_TRUE(adapter.attach(tree.Map()));

    EXPECT_FALSE(adapter.openFile("NoSuchFile", std::ios_base::in));
    EXPECT_FALSE(adapter.openFile(nullptr, std::ios_base::in));
    EXPECT_FALSE(adapter.openFile("UserFile1", 0));
    EXPECT_THROW(adapter.read(buffer, -1, 1, "UserFile1"), InvalidArgumentException);
    EXPECT_THROW(adapter.write(nullptr, 0, 1, "UserFile1"), InvalidArgumentException);

    // The first 64 bytes still get through, but a partial write has to end in an exception and not
    // in a smaller count.
    capacity = 100; // bytes on the camera
    EXPECT_THROW(adapter.write(buffer, 0, 200, "UserFile1"), RuntimeException);
    isReadOnly = true;
    EXPECT_FALSE(adapter.deleteFile("UserFile1"));
    isReadOnly = false;

    files[0].resize(50);
    // The camera claims 40 + 1000 bytes for a request of 40. The adapter must not trust that
    // number when it copies.
    excess = 1000; // more than fits into the caller's buffer
    EXPECT_THROW(adapter.read(buffer, 0, 40, "UserFile1"), RuntimeException);
    excess = 0;
    isStuck = true;
    EXPECT_THROW(adapter.read(buffer, 0, 40, "UserFile1"), TimeoutException);
}

} // namespace
