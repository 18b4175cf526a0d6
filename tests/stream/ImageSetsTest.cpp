/*
 * Tests how images of several streams are joined by frame ID into sets, and how single images are
 * fetched from the same store. The first tests feed ImageSets with handmade images and need no
 * camera; between Start and Stop they add images and take sets or images with a time limit. The
 * others run a simulated stereo camera with five streams and check fetching, event handlers,
 * logging, refused settings and fetches by several threads at once.
 */
#include <tests/support/CameraTest.h>

#include <image/ImagePtrInternal.h>
#include <stream/ImageSets.h>

#include <barrier>
#include <future>
#include <sstream>

namespace {

using Mode = ImageSets::HandlingMode;

// Writes the numbers straight into the image's internals, so that a test can choose frame, stream
// and status without a camera. The image has no pixels.
ImagePtr MakeImage(uint64_t frameId, uint32_t streamIndex, ImageStatus status = VEXMORA_IMAGE_STATUS_NO_ERROR)
{
    ImagePtr image = Image::Create();
    ImageInfo& info = ImageInternal::GetImpl(image).info;
    info.frameID = frameId;
    info.streamIndex = streamIndex;
    info.status = status;
    return image;
}

/// "7:01" for a set of frame 7 with the images of streams 0 and 1.
std::string Describe(const ImageList& images)
{
    // The frame ID is taken from the first image alone, so the list must not be empty.
    std::string text = std::to_string(images.GetByIndex(0)->GetFrameID()) + ":";
    for (unsigned i = 0; i < images.GetSize(); ++i)
        text += std::to_string(images.GetByIndex(i)->GetStreamIndex());
    return text;
}

// Takes sets with a time limit of 0 until the timeout error says that none is left. With that
// limit incomplete sets come out too, so the result shows all that was kept. Another error than
// the timeout fails the test.
std::string TakeAll(ImageSets& sets)
{
    std::string all;
    try {
        while (true)
            all += Describe(sets.TakeSet(0)) + " ";
    } catch (const Exception& failure) {
        EXPECT_EQ(failure.GetError(), VEXMORA_ERR_TIMEOUT);
    }
    return all;
}

} // namespace

/// Images come in as frame and stream, and sets are taken when all are in.
TEST(ImageSets, JoinsImagesOfTheSameFrame)
{
    struct Arrival
    {
        uint64_t frameId;
        uint32_t streamIndex;
    };
    const struct
    {
        const char* name;
        Mode mode;
        // Limits what is kept. With 2 buffers under OldestFirst, frame 3 of stream 0 finds no room
        // after 1 and 2, and no set of it appears. Under OldestFirstOverwrite the older sets go
        // instead: 4 buffers keep the last two of three sets, and 1 buffer still keeps one.
        uint64_t bufferCount;
        std::vector<Arrival> images;
        // In the order in which they are taken, each followed by a space as TakeAll writes them.
        const char* sets;
    } cases[] = {
        {"in any order", Mode::OldestFirst, 10, {{7, 1}, {7, 0}, {8, 0}, {8, 1}}, "7:01 8:01 "},
        {"the incomplete before the complete", Mode::OldestFirst, 10, {{5, 0}, {6, 1}, {7, 0}, {7, 1}}, "5:0 6:1 7:01 "},
        {"late images", Mode::OldestFirst, 10, {{1, 0}, {2, 0}, {2, 1}, {1, 1}}, "1:01 2:01 "},
        {"as many as there are buffers", Mode::OldestFirst, 2, {{1, 0}, {2, 0}, {3, 0}, {1, 1}, {2, 1}}, "1:01 2:01 "},
        {"the last ones", Mode::OldestFirstOverwrite, 4, {{1, 0}, {1, 1}, {2, 0}, {2, 1}, {3, 0}, {3, 1}}, "2:01 3:01 "},
        {"at least one", Mode::OldestFirstOverwrite, 1, {{1, 0}, {1, 1}, {2, 0}, {2, 1}}, "2:01 "},
        {"the last one", Mode::NewestOnly, 10, {{1, 0}, {1, 1}, {2, 0}, {2, 1}, {3, 0}, {3, 1}}, "3:01 "},
        {"the last one first", Mode::NewestFirst, 10, {{1, 0}, {1, 1}, {2, 0}, {2, 1}}, "2:01 1:01 "},
        {"newer ones stay until they are complete", Mode::NewestFirst, 10, {{1, 0}, {2, 0}, {1, 1}}, "1:01 2:0 "},
        {"a replaced image counts once", Mode::OldestFirst, 2, {{1, 0}, {1, 0}, {2, 0}, {2, 1}}, "1:0 2:01 "},
        {"frames without numbers", Mode::OldestFirst, 10, {{0, 1}, {0, 0}, {0, 0}}, "0:1 0:0 0:0 "},
    };
    for (const auto& [name, mode, bufferCount, images, expected] : cases) {
        ImageSets sets;
        // A set is complete with the images of 2 streams.
        sets.Start(mode, 2, bufferCount);
        for (const Arrival& image : images)
            sets.Add(MakeImage(image.frameId, image.streamIndex));
        EXPECT_EQ(TakeAll(sets), expected) << name;
    }
}

TEST(ImageSets, GivesOutIncompleteSetsInTime)
{
    ImageSets sets;
    sets.Start(Mode::OldestFirst, 2, 10);
    // An image with this status begins no set, although it has a frame ID. Otherwise the next call
    // would hand out "9:0", since a limit of 0 gives incomplete sets as well.
    sets.Add(MakeImage(9, 0, VEXMORA_IMAGE_STATUS_MISSING_LEADER));
    EXPECT_EQ(GetFailure([&] { sets.TakeSet(0); }),
              "-1011 Failed waiting for synchronized image set within the specified timeout.");
    sets.Add(MakeImage(0, 1));
    // The limit is the largest number there is, so the call returns only because the set is final
    // at once.
    EXPECT_EQ(Describe(sets.TakeSet(~uint64_t(0))), "0:1") << "without a number it has no others";
    // Frame 10 has no image of stream 0 and the wait has practically no limit, so only later
    // frames can end it. The thread may start before or after the images are added; the result is
    // the same.
    auto waiting = std::async(std::launch::async, [&] { return Describe(sets.TakeSet(~uint64_t(0))); });
    for (uint64_t frame = 10; frame <= 12; ++frame)
        sets.Add(MakeImage(frame, 1));
    EXPECT_EQ(waiting.get(), "10:1") << "two later ones have begun";
    // Only frame 12 is later than 11, which isn't enough to give it up, so the limit of 1 has to
    // run out first.
    EXPECT_EQ(Describe(sets.TakeSet(1)), "11:1") << "the time is over";
    // An image can be fetched by itself although its set is incomplete. It leaves the set, so the
    // same fetch finds nothing the second time.
    EXPECT_EQ(sets.TakeImage(0, 1)->GetFrameID(), 12u);
    EXPECT_EQ(GetFailure([&] { sets.TakeImage(0, 1); }), "-1011 GetNextImage() timeout received for stream index 1");

    // Waits on stream 0, so frame 13 on stream 1 must not end the wait; Stop has to. Whether the
    // thread waits already or comes after the stop, the error must be the same.
    auto aborted = std::async(std::launch::async, [&] { return GetFailure([&] { sets.TakeImage(~uint64_t(0), 0); }); });
    sets.Add(MakeImage(13, 1));
    sets.Stop();
    EXPECT_EQ(aborted.get(), "-1012 Stream have been aborted.");
    EXPECT_EQ(GetFailure([&] { sets.TakeSet(~uint64_t(0)); }), "-1012 Streams have been aborted.");
    // Frame 13 was still waiting to be taken at the stop. A new start must not bring it back.
    sets.Start(Mode::OldestFirst, 2, 10);
    EXPECT_EQ(TakeAll(sets), "") << "nothing is left from before the stop";
}

/// "7:01" is the arrival of frame 7 on streams 0 and 1, "0" a fetch from stream 0.
TEST(ImageSets, GivesTheNextImageOfAStream)
{
    const struct
    {
        const char* name;
        Mode mode;
        // Frame IDs may begin anew after 65535, so 1 follows 65535. Yet a jump isn't always a step
        // back: from 100000 to 165000 it is 65000 forward, which in 16 bits would look like 536
        // back, and 100000 must still come first.
        const char* steps;
        const char* frames; // that were fetched; "-" for none
    } cases[] = {
        {"late images", Mode::OldestFirst, "1:0 0 2:0 1:1 2:1 1 0 1", "1 1 2 2 "},
        {"another stream has lost one", Mode::OldestFirst, "1:1 2:01 0 1 1", "2 1 2 "},
        {"another stream is silent", Mode::OldestFirst, "1:0 2:0 3:0 0 0 1 0", "1 2 - 3 "},
        {"nobody fetches the other stream", Mode::OldestFirstOverwrite, "1:01 0 2:01 0 3:01 0 1 1 1", "1 2 3 2 3 - "},
        {"older frames make room", Mode::OldestFirstOverwrite, "1:01 0 2:01 3:01 4:01 1 0 1", "1 3 3 4 "},
        {"only the newest stays", Mode::NewestOnly, "1:01 0 2:01 3:01 1 0 1", "1 3 3 - "},
        {"the other stream is late", Mode::NewestOnly, "1:0 2:0 1:1 3:0 2:1 1 0", "2 3 "},
        {"the newest first", Mode::NewestFirst, "1:01 2:01 0 3:01 1 0 1 0 1", "2 3 3 2 1 1 "},
        {"the counter begins anew", Mode::OldestFirst, "65535:0 0 1:0 65535:1 1:1 1 0 1", "65535 65535 1 1 "},
        {"after a long pause", Mode::OldestFirst, "100:01 101:01 0 40000:0 0 0 1 1", "100 101 40000 100 101 "},
        {"a pause in which it begins anew", Mode::OldestFirst, "60000:01 60001:01 0 40000:0 0 0", "60000 60001 40000 "},
        {"a long pause, the newest first", Mode::NewestFirst, "100:0 40000:0 0 0", "40000 100 "},
        {"numbers of more bits", Mode::OldestFirst, "100000:0 165000:0 0 0", "100000 165000 "},
        {"frames without numbers", Mode::OldestFirst, "0:01 0:0 0 0 0 1 1", "0 0 - 0 - "},
        {"the newest without a number", Mode::NewestOnly, "0:01 0:01 0 1 0", "0 0 - "},
    };
    for (const auto& [name, mode, steps, expected] : cases) {
        ImageSets sets;
        // With 4 buffers under OldestFirstOverwrite two frames stay: in "older frames make room"
        // stream 1 hasn't fetched frame 1 when 2, 3 and 4 arrive, and its next images are 3 and 4.
        sets.Start(mode, 2, 4);
        std::string frames;
        std::istringstream words(steps);
        for (std::string step; words >> step;) {
            const size_t colon = step.find(':');
            if (colon == step.npos) {
                try {
                    // A fetch step is one digit, the stream. The limit is short because some steps
                    // are meant to find nothing, and any exception then counts as "-".
                    frames += std::to_string(sets.TakeImage(1, uint32_t(step[0] - '0'))->GetFrameID()) + " ";
                } catch (const Exception&) {
                    frames += "- ";
                }
            } else {
                // Each digit after the colon is a stream: "3:01" adds frame 3 to stream 0 and then
                // to stream 1. stoull stops at the colon and so reads the frame ID alone.
                for (const char stream : step.substr(colon + 1))
                    sets.Add(MakeImage(std::stoull(step), uint32_t(stream - '0')));
            }
        }
        EXPECT_EQ(frames, expected) << name;
    }
}

namespace {

/// A stereo camera with five images at a time, each on a stream of its own.
class StereoTest : public CameraTest
{
protected:
    StereoTest()
    {
        Plug("SimGEV/Stereo", "streams=5");
        InitWithTrigger();
    }

    // Looks a feature up in the node map of one stream, so that a test can set this stream
    // differently from the others.
    template <class Face>
    GenApi::CPointer<Face> GetFeature(uint64_t streamIndex, const char* name)
    {
        return GenApi::Find<Face>(&camera->GetTLStreamNodeMap(streamIndex), name);
    }
};

} // namespace

TEST_F(StereoTest, DeliversWhatWasTakenAtTheSameTime)
{
    // Set to something other than the first sensor before the start, so that a selector moved
    // during the start and not put back would be noticed.
    camera->SourceSelector->SetValue(SourceSelector_Sensor2);
    camera->BeginAcquisition();
    EXPECT_EQ(camera->SourceSelector->GetValue(), SourceSelector_Sensor2) << "selectors stay as they were";
    for (uint64_t frame = 1; frame <= 3; ++frame) {
        Trigger();
        const ImageList images = camera->GetNextImageSync(30000);
        // An assertion, because index 4 is read below and a shorter set doesn't have it.
        ASSERT_EQ(Describe(images), std::to_string(frame) + ":01234");
        EXPECT_EQ(camera->GetNumImagesInUse(), 5u) << "of all streams";
        EXPECT_EQ(images.GetByIndex(0)->GetImagePayloadType(), VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR1);
        EXPECT_EQ(images.GetByIndex(4)->GetImagePayloadType(), VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1);
    }
    // This exposure is fetched image by image, each from its own stream, rather than as a set.
    Trigger();
    for (uint64_t stream = 0; stream < 5; ++stream)
        EXPECT_EQ(camera->GetNextImage(30000, stream)->GetStreamIndex(), stream);
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(0, 5); }), "-1014 No stream available with the specified stream Index = 5");

    auto waiting = std::async(std::launch::async, [&] { return GetFailure([&] { camera->GetNextImageSync(); }); });
    // Gives the thread time to begin its wait. Nothing guarantees that it has, so the check below
    // accepts two errors.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    camera->EndAcquisition();
    const std::string end = waiting.get();
    EXPECT_TRUE(end.starts_with("-1012") || end.starts_with("-1010")) << end;
}

/// The rectified images are switched off, and the disparities still go to the last stream.
TEST_F(StereoTest, FetchesImagesWithoutAskingTheCamera)
{
    camera->ComponentSelector->SetValue(ComponentSelector_Rectified);
    // ComponentEnable applies to the selected component of the selected source, so each sensor
    // needs a write of its own after the selectors are set.
    for (const SourceSelectorEnums sensor : {SourceSelector_Sensor1, SourceSelector_Sensor2}) {
        camera->SourceSelector->SetValue(sensor);
        camera->ComponentEnable->SetValue(false);
    }
    camera->BeginAcquisition();
    Trigger();
    // From here on the camera can't be asked how many components are active; the fetches below
    // must manage with what was known at the start.
    simulate("fail GCReadPort:ComponentActiveCount -1011 0");
    // The disparity is fetched from stream 4: it doesn't move up into the gap that the rectified
    // images leave.
    for (const uint64_t stream : {0, 1, 4})
        EXPECT_EQ(GetFailure([&] { camera->GetNextImage(30000, stream); }), "") << "stream " << stream;
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(0, 3); }), "-1014 No stream available with the specified stream Index = 3");
}

TEST_F(StereoTest, HandsSetsAndImagesToHandlers)
{
    struct : ImageListEventHandler
    {
        void OnImageListEvent(ImageList images) override { sets.Add(Describe(images)); }
        Heard<std::string> sets;
    } lists;
    Images images;
    camera->RegisterEventHandler(lists);
    // The handler of single images is registered for stream 2 only, and so hears one image for
    // each exposure.
    camera->RegisterEventHandler(images, 2);
    // The second round shows that handlers stay registered after the end of an acquisition. Frame
    // IDs start again, so the set is "1:01234" both times, while the handlers' lists go on
    // growing.
    for (int round = 0; round < 2; ++round) {
        camera->BeginAcquisition();
        EXPECT_EQ(GetFailure([&] { camera->GetNextImageSync(0); }), "-1004 Stream is configured for event driven acquisition.");
        Trigger();
        EXPECT_EQ(lists.sets.WaitFor(size_t(round) + 1).back(), "1:01234");
        EXPECT_EQ(images.frames.WaitFor(size_t(round) + 1).size(), size_t(round) + 1);
        camera->EndAcquisition();
    }
    camera->UnregisterEventHandler(lists);
    EXPECT_EQ(GetFailure([&] { camera->UnregisterEventHandler(lists); }), "-1009 No Events are registered.");

    // Nobody fetches sets now: they don't pile up.
    camera->BeginAcquisition();
    // The handler on stream 2 is enough to refuse a fetch from stream 0.
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(0, 0); }), "-1004 Stream is configured for event driven acquisition.");
    // The two rounds gave two images, so counting goes on at 3. Thirty more frames are three times
    // the 10 buffers of a stream: sets that kept their buffers would bring the stream to a halt.
    for (size_t count = 3; count <= 32; ++count) {
        Trigger();
        ASSERT_EQ(images.frames.WaitFor(count).size(), count);
    }
    camera->UnregisterEventHandler(images);
}

TEST_F(StereoTest, LetsSetsBeFetchedWhenTheLastHandlerHasGone)
{
    ImageLists lists;
    camera->RegisterEventHandler(lists);
    camera->BeginAcquisition();
    Trigger();
    EXPECT_EQ(lists.frames.WaitFor(1).size(), 1u);
    camera->UnregisterEventHandler(lists);
    // Frame 1 went to the handler, so the first set to be fetched is that of frame 2.
    for (int frame = 2; frame <= 6; ++frame) {
        Trigger();
        std::this_thread::sleep_for(std::chrono::milliseconds(2)); // time for anybody else to take it
        ASSERT_EQ(Describe(camera->GetNextImageSync(30000)), std::to_string(frame) + ":01234");
    }
}

/// The producer has delivered these images and counts nothing: the log is all there is to tell.
TEST_F(StereoTest, LogsWhatItGivesUp)
{
    Log log(system, VEXMORA_LOG_LEVEL_DEBUG);
    // With one stream each image is a complete set, and in both modes frame 8 pushes out frame 7.
    // That makes two messages in the log.
    for (const Mode mode : {Mode::OldestFirstOverwrite, Mode::NewestOnly}) {
        ImageSets sets;
        sets.Start(mode, 1, 3);
        sets.Add(MakeImage(7, 0));
        sets.Add(MakeImage(8, 0));
    }
    EXPECT_EQ(log.Count("The image set of frame 7 is discarded"), 2);
    // These sets were never started, so the call fails at once and must not be logged as a
    // timeout. The started ones below add the first such message.
    GetFailure([] { ImageSets().TakeSet(0); });
    EXPECT_EQ(log.Count("GetNextImageSync() timeout received"), 0) << "stopped";
    ImageSets sets;
    sets.Start(Mode::OldestFirst, 1, 3);
    GetFailure([&] { sets.TakeSet(0); });
    EXPECT_EQ(log.Count("GetNextImageSync() timeout received"), 1);
    sets.Add(MakeImage(7, 0));
    sets.Add(MakeImage(7, 0));
    EXPECT_EQ(log.Count("An image from stream 0 is discarded for a newer one with the same frame ID."), 1);
}

TEST_F(StereoTest, RefusesStreamsThatDoNotFitTogether)
{
    // The start brings a different handling mode back to OldestFirst without an error, whereas a
    // different buffer count, below, makes it fail.
    GetFeature<GenApi::IEnumeration>(3, "StreamBufferHandlingMode")->SetIntValue(StreamBufferHandlingMode_NewestOnly);
    camera->BeginAcquisition();
    EXPECT_EQ(GetFeature<GenApi::IEnumeration>(3, "StreamBufferHandlingMode")->GetIntValue(),
              StreamBufferHandlingMode_OldestFirst);
    camera->EndAcquisition();
    GetFeature<GenApi::IInteger>(1, "StreamBufferCountManual")->SetValue(8);
    EXPECT_EQ(
        GetFailure([&] { camera->BeginAcquisition(); }),
        "-1009 Incorrect number of stream buffers. Expected number of stream buffers: 10. Actual number of stream buffers for "
        "one of the streams is: 8");
    // Put back, so that the next start can fail for no other reason than the user's buffers.
    GetFeature<GenApi::IInteger>(1, "StreamBufferCountManual")->SetValue(10);

    std::vector<uint8_t> memory(1 << 20);
    camera->SetBufferOwnership(BUFFER_OWNERSHIP_USER);
    camera->SetUserBuffers(memory.data(), memory.size());
    EXPECT_EQ(GetFailure([&] { camera->BeginAcquisition(); }), "-1003 User buffers are not supported in the current stream mode");
}

namespace {

/// Frames at the speed of memory. ROUNDS=30000 makes it a long run.
class StereoRoundsTest : public StereoTest
{
protected:
    StereoRoundsTest()
    {
        // The base class has switched the trigger on; here the camera runs freely.
        camera->TriggerMode->SetValue(TriggerMode_Off);
        SetUnpaced();
        if (const char* const wanted = std::getenv("ROUNDS"))
            rounds = std::strtoull(wanted, nullptr, 10);
    }

    // Set before the constructor's body runs, so ROUNDS replaces it there.
    uint64_t rounds = 3000;
};

} // namespace

TEST_F(StereoRoundsTest, GivesAParallelLoopTheImagesOfOneFrame)
{
    camera->BeginAcquisition();
    std::atomic<uint64_t> mixed = 0;
    // Holds all five threads until each has its image. Without it, thread 0 could go on to stream
    // 2 for round 2 while thread 1 hasn't yet taken round 1 from that stream, and they would get
    // each other's frames.
    std::barrier roundIsOver(5);
    std::vector<std::thread> threads;
    for (uint64_t thread = 0; thread < 5; ++thread)
        threads.emplace_back([&, thread] {
            for (uint64_t round = 1; round <= rounds; ++round) {
                // The threads change streams each round: thread 0 takes stream 1, then 2, and
                // thread 4 takes 0, then 1. A wrong frame ID adds 1.
                mixed += camera->GetNextImage(30000, (thread + round) % 5)->GetFrameID() != round;
                roundIsOver.arrive_and_wait();
            }
        });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(mixed, 0u);
}

TEST_F(StereoRoundsTest, GivesThreadsTheImagesOfTheirStreamsInOrder)
{
    camera->BeginAcquisition();
    std::atomic<uint64_t> mixed = 0;
    std::vector<std::thread> threads;
    // There is no barrier here: a thread may be rounds ahead of the others, and still image n of
    // its stream must be frame n.
    for (uint64_t stream = 0; stream < 5; ++stream)
        threads.emplace_back([&, stream] {
            for (uint64_t round = 1; round <= rounds; ++round)
                mixed += camera->GetNextImage(30000, stream)->GetFrameID() != round;
        });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(mixed, 0u);
}
