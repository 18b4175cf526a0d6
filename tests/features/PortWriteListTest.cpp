/*
 * Records the register writes made through one camera's port, then replays the list on a second
 * camera built from the same description, so that both end with the same register content.
 */
#include <tests/features/Fixture.h>

#include <platform/features/PortWriteList.h>

#include <gtest/gtest.h>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

TEST(PortWriteList, BringsRecordedWritesToAnotherCamera)
{
    const char* description = R"(<Port Name="Device"/>
        <IntReg Name="Value"><Address>4</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>)";
    MemoryDevice first(16), second(16);
    Tree tree(description, &first), other(description, &second);
    CPortWriteList list;
    auto& recorder = dynamic_cast<IPortRecorder&>(*tree["Device"]);
    recorder.StartRecording(&list);
    for (int value : {5, 6})
        dynamic_cast<IInteger&>(*tree["Value"]).SetValue(value);
    // Replaying 5 and 6 on the port still being recorded appends both again, so the list then
    // holds 5, 6, 5, 6, hence the four writes counted on the second camera.
    list.Replay(dynamic_cast<IPort*>(tree["Device"])); // while it records: must come to an end
    recorder.StopRecording();
    dynamic_cast<IInteger&>(*tree["Value"]).SetValue(7);
    EXPECT_EQ(first.Get<int>(4), 7) << "the camera is set as well";

    const CPointer<IInteger> value(other["Value"]);
    // Reading 0 here fills the cache, so the 6 below also shows that the replay invalidated the
    // old value.
    EXPECT_EQ(value->GetValue(), 0);
    dynamic_cast<IPortReplay&>(*other["Device"]).Replay(&list, true);
    EXPECT_EQ(value->GetValue(), 6);
    EXPECT_EQ(second.writes, 4);

    EXPECT_THROW(list.Replay(nullptr), InvalidArgumentException);
    EXPECT_THROW(list.Write(nullptr, 0, 4), InvalidArgumentException);
}

} // namespace
