/*
 * Transfers files to and from a simulated camera through FileProtocolAdapter and checks the
 * contents and the failures. The adapter works on the node map of tree, whose registers are in
 * camera; a write to them calls React, through which DeviceFiles plays the camera's side. The
 * tests look at the result in files and openModes, and set switches such as capacity or isStuck to
 * provoke failures.
 */
#include <tests/features/Fixture.h>

#include <platform/features/FileAdapter.h>

#include <tests/support/DeviceFiles.h>

#include <gtest/gtest.h>

#include <ios>
#include <numeric>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

// DeviceFiles is a base class, so it is ready when tree asks for Description(). The camera comes
// before the tree, which keeps a pointer to it.
struct Files : testing::Test, DeviceFiles
{
    Files()
    {
        camera.onWrite = [this](int64_t address) { React(camera.memory, address); };
    }

    MemoryDevice camera{256};
    Tree tree{Description(), &camera};
};

TEST_F(Files, AreWrittenAndReadInPiecesOfTheCamerasBuffer)
{
    FileProtocolAdapter adapter;
    ASSERT_TRUE(adapter.attach(tree.Map()));
    // The bytes count up and start again after 256, so a piece of 64 bytes in the wrong place is
    // noticed, and the zeros at 0 and 256 show that nothing stops at a terminator.
    std::string text(300, ' ');
    std::iota(text.begin(), text.end(), 0);

    EXPECT_TRUE(adapter.openFile("UserSet1", std::ios_base::out));
    EXPECT_EQ(adapter.getBufSize("UserSet1", std::ios_base::out), 64);
    // 200 bytes need four pieces, 64 + 64 + 64 + 8; the next call goes on at offset 200.
    EXPECT_EQ(adapter.write(text.data(), 0, 200, "UserSet1"), 200);
    EXPECT_EQ(adapter.write(text.data() + 200, 200, 100, "UserSet1"), 100);
    EXPECT_TRUE(adapter.closeFile("UserSet1"));
    EXPECT_EQ(std::string(files[1].begin(), files[1].end()), text);
    EXPECT_TRUE(files[0].empty());

    EXPECT_TRUE(adapter.openFile("UserSet1", std::ios_base::in));
    EXPECT_TRUE(adapter.openFile("UserSet1", std::ios_base::in | std::ios_base::out));
    EXPECT_EQ(openModes, (std::vector<uint32_t>{1, 0, 2}));
    std::string back(400, ' ');
    // The file has 300 bytes and reading starts at 10, so 290 come back and the last 110
    // characters of the buffer stay as they were.
    EXPECT_EQ(adapter.read(back.data(), 10, 400, "UserSet1"), 290) << "up to the end of the file";
    EXPECT_EQ(back.substr(0, 290), text.substr(10));
    EXPECT_EQ(back.substr(290), std::string(110, ' '));
    EXPECT_TRUE(adapter.deleteFile("UserSet1"));
}

TEST_F(Files, ThatCannotBeAccessedNeverLookComplete)
{
    // The short time limit keeps the stuck camera at the end from holding up the test.
    FileProtocolAdapter adapter(std::chrono::milliseconds(20));
    char buffer[200] = {};
    EXPECT_FALSE(adapter.openFile("UserFile1", std::ios_base::in));
    EXPECT_EQ(adapter.read(buffer, 0, 1, "UserFile1"), 0);
    EXPECT_FALSE(adapter.attach(nullptr));
    // A selector alone doesn't make a file access. The same adapter can still be attached to a
    // proper camera afterwards.
    Tree other("<Integer Name='FileSelector'><Value>0</Value></Integer>");
    EXPECT_FALSE(adapter.attach(other.Map()));
    ASSERT_TRUE(adapter.attach(tree.Map()));

    EXPECT_FALSE(adapter.openFile("NoSuchFile", std::ios_base::in));
    EXPECT_FALSE(adapter.openFile(nullptr, std::ios_base::in));
    EXPECT_FALSE(adapter.openFile("UserFile1", 0));
    EXPECT_THROW(adapter.read(buffer, -1, 1, "UserFile1"), InvalidArgumentException);
    EXPECT_THROW(adapter.write(nullptr, 0, 1, "UserFile1"), InvalidArgumentException);

    capacity = 100; // bytes on the camera
    // Room for 100 of 200 bytes must give an exception, not a short count that a caller might
    // overlook.
    EXPECT_THROW(adapter.write(buffer, 0, 200, "UserFile1"), RuntimeException);
    isReadOnly = true;
    EXPECT_FALSE(adapter.deleteFile("UserFile1"));
    isReadOnly = false;

    files[0].resize(50);
    // The camera claims more bytes than were asked for; copying them would run past the end of
    // buffer.
    excess = 1000; // more than fits into the caller's buffer
    EXPECT_THROW(adapter.read(buffer, 0, 40, "UserFile1"), RuntimeException);
    excess = 0;
    isStuck = true;
    EXPECT_THROW(adapter.read(buffer, 0, 40, "UserFile1"), TimeoutException);
}

} // namespace
