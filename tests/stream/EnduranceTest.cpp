/*
 * Streams small frames without pacing while four threads read features, and checks that no frame
 * is lost and memory doesn't grow. The handler raises an atomic count, and the test waits for that
 * count before it measures or stops.
 */
#include <tests/support/CameraTest.h>

#include <array>
#include <cstdlib>
#include <malloc.h>

namespace {

/// Wants every frame once, and holds on to some.
struct Watcher : ImageEventHandler
{
    void OnImageEvent(ImagePtr image) override
    {
        // IDs must run 1, 2, 3 and so on. If 3 is lost, frame 4 meets a count of 2 and is a fault,
        // as are those after it.
        if (image->GetFrameID() != count + 1 || image->IsIncomplete())
            ++faults;
        // Frame 4 comes at a count of 3, takes slot 0 and drops frame 1, so at most three images
        // are held.
        held[count % held.size()] = image;
        ++count;
    }
    std::array<ImagePtr, 3> held;
    std::atomic<uint64_t> count = 0;
    std::atomic<uint64_t> faults = 0;
};

} // namespace

/// FRAMES=2000000 makes it a long run.
TEST_F(CameraTest, LosesNoFrameAtFullSpeed)
{
    const char* const wanted = std::getenv("FRAMES");
    const uint64_t frames = wanted ? std::strtoull(wanted, nullptr, 10) : 20000;
    camera->Init();
    camera->Width->SetValue(64);
    camera->Height->SetValue(16);
    SetUnpaced();
    Watcher watcher;
    camera->RegisterEventHandler(watcher);

    std::atomic<bool> isDone = false;
    std::vector<std::thread> readers;
    for (int i = 0; i < 4; ++i)
        readers.emplace_back([&] {
            while (!isDone) {
                EXPECT_EQ(camera->Width->GetValue(), 64);
                EXPECT_EQ(camera->deviceView.DeviceID->GetValue(), "SimGEV/Cam0");
                EXPECT_GT(camera->DeviceTemperature->GetValue(), 0);
                EXPECT_GE(camera->streamView.StreamDeliveredFrameCount->GetValue(), 0);
                std::this_thread::yield();
            }
        });

    camera->BeginAcquisition();
    const auto waitFor = [&](uint64_t count) {
        return Eventually([&] { return watcher.count >= count; }, std::chrono::seconds(600));
    };
    EXPECT_TRUE(waitFor(frames / 10));
    // A tenth of the run, 2000 of 20000 frames, goes by first, so that what is allocated at the
    // start doesn't count as growth.
    const size_t memoryBefore = mallinfo2().uordblks;
    EXPECT_TRUE(waitFor(frames));
    const size_t memoryAfter = mallinfo2().uordblks;
    isDone = true;
    for (std::thread& reader : readers)
        reader.join();
    camera->EndAcquisition();
    camera->UnregisterEventHandler(watcher);

    RecordProperty("bytesMore", std::to_string(int64_t(memoryAfter - memoryBefore)));
    EXPECT_EQ(watcher.faults, 0u);
    EXPECT_EQ(camera->streamView.StreamLostFrameCount->GetValue(), 0);
    // Written as a sum because the sizes are unsigned: a difference would wrap if less memory were
    // in use at the end.
    EXPECT_LT(memoryAfter, memoryBefore + 100'000);
}
