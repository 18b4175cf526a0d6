/*
 * Runs acquisitions on simulated cameras and checks the frames that arrive: their bytes, numbers
 * and times, and which of them are held back, dropped or never made. The usual path is to set
 * features, call Start, fetch a buffer with Next, ask it with Info or Bytes and give it back with
 * Queue; a null from Next means that no frame came in time. Where memory, events or several
 * streams matter, the tests call the GenTL functions of library directly. A frame that must come
 * gets a generous timeout, one that mustn't come a short one, unless a long exposure has to be
 * outlasted.
 */
#include <platform/features/Chunks.h>
#include <tests/simulator/Client.h>
#include <tests/support/Folder.h>

#include <atomic>
#include <chrono>
#include <malloc.h>
#include <numeric>
#include <zlib.h>

using namespace GenApi_3_0;
using namespace std::chrono_literals;

TEST_F(SimulatorTest, SendsCountingBytesInEveryPixelFormat)
{
    for (const char* path : {"SimGEV/Cam0", "SimU3V/Cam0"}) {
        // A single buffer is enough, as only one frame is fetched between each Start and Stop.
        Camera camera(library, system, path, 1);
        Features& features = *camera.features;
        // 24 * 6 = 144 pixels fill whole bytes in packed formats too: 180 bytes at 10 bits a pixel
        // and 216 at 12.
        features.Set("Width", 24);
        features.Set("Height", 6);
        features.Set("TestPattern", "Increment");
        node_vector entries;
        features.Get<IEnumeration>("PixelFormat")->GetEntries(entries);
        // Formats that aren't implemented are collected and compared as one list at the end, so a
        // newly missing one shows up by name.
        std::string missing;
        for (INode* node : entries) {
            const CPointer<IEnumEntry> entry(node);
            const std::string format = entry->GetSymbolic().str();
            if (entry->GetAccessMode() == NI) {
                const bool hasCode = entry->GetValue() >> 24 != 0; // others are second names
                missing += hasCode ? format + " " : "";
                continue;
            }
            features.Set("PixelFormat", format);
            EXPECT_EQ(features["PixelFormat"], format);
            camera.Start();
            const BUFFER_HANDLE buffer = camera.Next();
            // Bits 16 to 23 of a format's code are the bits of a pixel. Mono12p with 0x010C0047
            // has 0x0C = 12 there, which gives "Bpp12" and 24 * 6 * 12 / 8 = 216 expected bytes.
            const uint64_t code = camera.Info(buffer, BUFFER_INFO_PIXELFORMAT);
            EXPECT_EQ(features["PixelSize"], "Bpp" + std::to_string(code >> 16 & 0xFF)) << format;
            std::vector<uint8_t> expected(24 * 6 * (code >> 16 & 0xFF) / 8);
            // The pattern starts with the frame's number and goes up by one for each byte,
            // wrapping after 255. Frame 1 holds 1, 2, ... 255, 0, 1 and so on, whatever the pixels
            // mean.
            std::iota(expected.begin(), expected.end(), uint8_t(camera.Info(buffer, BUFFER_INFO_FRAMEID)));
            const bool isCompressed = format.starts_with("LLC") || format.starts_with("JPEG");
            EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_PAYLOADTYPE) != PAYLOAD_TYPE_IMAGE, isCompressed) << format;
            // The comparison covers the length as well, so an uncompressed image must have exactly
            // the expected size. Compressed ones have to differ from the pattern.
            EXPECT_EQ(std::ranges::equal(camera.Bytes(buffer), expected), !isCompressed) << format;
            EXPECT_FALSE(camera.Info(buffer, BUFFER_INFO_IS_INCOMPLETE)) << format;
            camera.Stop();
        }
        // libjpeg writes no 12 bits, and GigE Vision's code of YCbCr709_422_8 has 24 bits for its 16.
        const bool isGev = features.Info(PORT_INFO_TLTYPE) == "GEV";
        EXPECT_EQ(missing, std::string(isGev ? "YCbCr709_422_8 " : "") + "R12_Jpeg GR12_Jpeg GB12_Jpeg B12_Jpeg ");
    }
}

namespace {

/// Mean of the first row's bytes.
double Brightness(Camera& camera)
{
    camera.Start();
    // The span points into the buffer's own memory, so the mean is taken before the acquisition is
    // stopped.
    const auto row = camera.Bytes(camera.Next()).first(64);
    const double mean = std::accumulate(row.begin(), row.end(), 0.) / double(row.size());
    camera.Stop();
    return mean;
}

} // namespace

TEST_F(SimulatorTest, PictureFollowsTheSettings)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("OffsetY", 4);
    const double usual = Brightness(camera);
    // The exposure goes from 5000 to 2500 microseconds, which halves the light.
    features.Set("ExposureTime", "2500");
    EXPECT_NEAR(Brightness(camera), usual / 2, 1);
    // 20 * log10(2) = 6.0206 dB is a factor of two and makes up for the halved exposure.
    features.Set("Gain", "6.0206");
    EXPECT_NEAR(Brightness(camera), usual, 1);
    features.Set("Gain", "0");
    // The black level is a percentage of the full range and is added to the picture: 10 % of 255
    // is 25.5.
    features.Set("BlackLevel", "10");
    EXPECT_NEAR(Brightness(camera), usual / 2 + 25.5, 1);

    // An image further right and down is a part of the larger one.
    camera.Start();
    const auto whole = camera.Bytes(camera.Next());
    // Row 10 and column 80 of an image 640 pixels wide. The 16 bytes are copied, as the buffer is
    // used again for later frames.
    const std::vector<uint8_t> corner(whole.begin() + 10 * 640 + 80, whole.begin() + 10 * 640 + 80 + 16);
    camera.Stop();
    features.Set("Width", 16);
    features.Set("Height", 2);
    // The larger image began in row 4 of the sensor, so its row 10 is the sensor's row 14. Offsets
    // of 80 and 14 therefore start at the very pixel where the copied corner does.
    features.Set("OffsetX", 80);
    features.Set("OffsetY", 14);
    camera.Start();
    EXPECT_TRUE(std::ranges::equal(camera.Bytes(camera.Next()).first(16), corner));
    camera.Stop();
}

TEST_F(SimulatorTest, FramesComeAtTheSetRateAndNumbered)
{
    // The period is the longest of three times: the exposure, the 2 ms of 500 Hz if the rate is
    // switched on, and 1 ms, below which the camera doesn't go. So 5000 us win over 2 ms in the
    // second case, and 100 us without a rate end at 1 ms.
    const struct
    {
        int hasRate;
        int exposure;    ///< microseconds
        uint64_t period; ///< nanoseconds
    } cases[] = {{1, 100, 2'000'000}, {1, 5000, 5'000'000}, {0, 5000, 5'000'000}, {0, 100, 1'000'000}};
    Camera camera(library, system, "SimGEV/Cam0");
    // The rate only matters when the camera keeps to the clock instead of to the pace of its
    // client.
    camera.features->Set("SimulatorUnpaced", 0);
    camera.features->Set("AcquisitionFrameRate", "500");
    for (const auto& [hasRate, exposure, period] : cases) {
        SCOPED_TRACE(testing::Message() << (hasRate ? "500 Hz, " : "no rate, ") << exposure << " us");
        camera.features->Set("AcquisitionFrameRateEnable", hasRate);
        camera.features->Set("ExposureTime", exposure);
        camera.Start();
        uint64_t lastId = 0, lastTime = 0;
        for (int i = 0; i < 5; ++i) {
            const BUFFER_HANDLE buffer = camera.Next();
            const uint64_t id = camera.Info(buffer, BUFFER_INFO_FRAMEID), time = camera.Info(buffer, BUFFER_INFO_TIMESTAMP_NS);
            // The distance is measured in frame numbers, so frames lost on a busy machine do no
            // harm: after a gap of 3 numbers 3 periods must have passed. Numbers start at 1, which
            // lets 0 stand for "no frame yet".
            if (lastId)
                EXPECT_EQ(time - lastTime, (id - lastId) * period);
            else
                EXPECT_EQ(id, 1u);
            lastId = id;
            lastTime = time;
            camera.Queue(buffer);
        }
        camera.Stop();
    }
}

TEST_F(SimulatorTest, SettingsPutNoFrameOff)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("SimulatorUnpaced", 0);
    // 50 Hz give a period of 20 ms, the 20'000'000 ns expected below.
    features.Set("AcquisitionFrameRate", "50");
    camera.Start();
    BUFFER_HANDLE buffer = camera.Next();
    for (int frame = 0; frame < 10; ++frame) {
        const uint64_t id = camera.Info(buffer, BUFFER_INFO_FRAMEID), time = camera.Info(buffer, BUFFER_INFO_TIMESTAMP_NS);
        camera.Queue(buffer);
        // Five changes at least 2 ms apart fall between two frames. A camera that began its
        // waiting anew with each of them would send the next frame late.
        for (int change = 0; change < 5; ++change) {
            std::this_thread::sleep_for(2ms);
            // Each value differs from the one before, so every write is a real change. The
            // largest, 1000 + 90 + 4 = 1094 us, is still far below the period and can't lengthen
            // it.
            features.Set("ExposureTime", 1000 + 10 * frame + change);
        }
        buffer = camera.Next();
        // The times have to match to the nanosecond, again allowing for frames that were lost in
        // between.
        EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_TIMESTAMP_NS) - time,
                  (camera.Info(buffer, BUFFER_INFO_FRAMEID) - id) * 20'000'000);
    }
}

TEST_F(SimulatorTest, AutomaticSettingsAreFoundWithinAFewFrames)
{
    // A mode that adjusts a setting, a value to start from and the value it has to find.
    struct Case
    {
        const char *mode, *setting, *wrong, *right;
    };
    const Case cases[] = {{"ExposureAuto", "ExposureTime", "100", "5000"},
                          {"GainAuto", "Gain", "12", "0"},
                          {"BlackLevelAuto", "BlackLevel", "3", "0"},
                          {"BalanceWhiteAuto", "BalanceRatio", "2", "1"}};
    Camera camera(library, system, "SimU3V/Cam0");
    Features& features = *camera.features;
    camera.Start();
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.mode);
        const auto setting = features.Get<IFloat>(expected.setting);
        const std::string itsRegister = std::string(expected.setting) + "Reg";
        for (const std::string mode : {"Once", "Continuous"}) {
            // The setting can be written only while its mode is Off. Once falls back to Off by
            // itself, and after Continuous the line behind the inner loop sees to it for the next
            // case.
            features.Set(expected.setting, expected.wrong);
            features.Set(expected.mode, mode);
            EXPECT_EQ(setting->GetAccessMode(), RO);
            // Writing to the register goes past the access mode that the feature shows, so the
            // refusal comes from the camera.
            EXPECT_THROW(features.Set(itsRegister, expected.wrong), GenICam_3_0::RuntimeException) << "it refuses it itself";
            // Each buffer goes straight back, so the camera can go on and gets three frames to
            // settle.
            for (int frame = 0; frame < 3; ++frame)
                camera.Queue(camera.Next());
            EXPECT_EQ(features[expected.setting], expected.right);
            EXPECT_EQ(features[expected.mode], mode == "Once" ? "Off" : mode);
            EXPECT_EQ(setting->GetAccessMode(), mode == "Once" ? RW : RO);
        }
        features.Set(expected.mode, "Off");
    }
    // The exposure would have to be 5000 us but may only be 1000, a fifth of the light. The gain
    // has to supply the rest: 20 * log10(5) = 13.98 dB.
    features.Set("AutoExposureExposureTimeUpperLimit", 1000);
    features.Set("ExposureAuto", "Continuous");
    features.Set("GainAuto", "Continuous");
    for (int frame = 0; frame < 3; ++frame)
        camera.Queue(camera.Next());
    EXPECT_EQ(features["ExposureTime"], "1000");
    EXPECT_NEAR(features.Get<IFloat>("Gain")->GetValue(), 13.98, 0.01) << "five times as bright";
}

TEST_F(SimulatorTest, AcquisitionStatusTellsWhatTheCameraDoes)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    // Asks for each status through the selector and joins the names of the active ones with
    // spaces, in the order of the list. It leaves the selector on the last entry.
    const auto states = [&] {
        std::string all;
        for (const char* state : {"AcquisitionTriggerWait", "AcquisitionActive", "FrameTriggerWait", "ExposureActive"}) {
            features.Set("AcquisitionStatusSelector", state);
            if (features["AcquisitionStatus"] == "1")
                all += std::string(all.empty() ? "" : " ") + state;
        }
        return all;
    };
    EXPECT_EQ(states(), "");
    camera.Start();
    EXPECT_EQ(states(), "AcquisitionActive ExposureActive");
    camera.Stop();

    // An exposure of a whole second leaves time to read all states between the trigger and the end
    // of the exposure.
    features.Set("ExposureTime", 1'000'000);
    features.Set("TriggerMode", "On");
    camera.Start();
    EXPECT_EQ(states(), "AcquisitionActive FrameTriggerWait");
    features.Run("TriggerSoftware");
    EXPECT_EQ(states(), "AcquisitionActive ExposureActive");
    // The arrival of the frame marks the end of its exposure. From then on the camera has to wait
    // for the next trigger.
    EXPECT_NE(camera.Next(), nullptr);
    EXPECT_EQ(states(), "AcquisitionActive FrameTriggerWait");
    camera.Stop();

    // TriggerMode belongs to the trigger that is selected. The frame's trigger has to be switched
    // off before the selector moves on, or it would stay on beside the other.
    features.Set("TriggerMode", "Off");
    features.Set("TriggerSelector", "AcquisitionStart");
    features.Set("TriggerMode", "On");
    // Now the acquisition itself waits for its trigger, so neither it nor a frame may be reported
    // as active.
    camera.Start();
    EXPECT_EQ(states(), "AcquisitionTriggerWait");
}

TEST_F(SimulatorTest, LookUpTableReplacesThePixels)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    const double usual = Brightness(camera);
    features.Set("LUTEnable", 1);
    EXPECT_EQ(Brightness(camera), usual) << "at first each value stands for itself";
    // Each entry is checked to hold its own index and then replaced by its mirror image. Once all
    // 256 are done, a pixel of 10 comes out as 245 and the mean m as 255 - m.
    for (int value = 0; value < 256; ++value) {
        features.Set("LUTIndex", value);
        EXPECT_EQ(features.Integer("LUTValue"), value);
        features.Set("LUTValue", 255 - value);
    }
    EXPECT_NEAR(Brightness(camera), 255 - usual, 1);
    // The table has 256 entries of one byte, written as two hexadecimal digits each, hence 512
    // digits. All entries become 255.
    features.Set("LUTValueAll", "0x" + std::string(512, 'f'));
    // LUTIndex still points at 255 from the loop, whose entry was 255 - 255 = 0 until the whole
    // table was written.
    EXPECT_EQ(features.Integer("LUTValue"), 255);
    EXPECT_EQ(Brightness(camera), 255);
}

TEST_F(SimulatorTest, CountersCountExposuresUntilTheyAreComplete)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    // Source and duration apply to the selected counter, so Counter1 is chosen before they are
    // set. Counter0 stays without a source and serves for comparison.
    features.Set("CounterSelector", "Counter1");
    features.Set("CounterEventSource", "ExposureEnd");
    features.Set("CounterDuration", 3);
    features.Set("CounterSelector", "Counter0");
    camera.Start();
    for (int frame = 0; frame < 5; ++frame)
        camera.Queue(camera.Next());
    EXPECT_EQ(features.Integer("CounterValue"), 0) << "it has nothing to count";
    features.Set("CounterSelector", "Counter1");
    // Five exposures have ended, but the counter stops at its duration of 3 and reports that it is
    // complete.
    EXPECT_EQ(features.Integer("CounterValue"), 3);
    EXPECT_EQ(features["CounterStatus"], "CounterCompleted");
    // The reset starts the counting again and keeps the old value: the next frame makes it 1,
    // while CounterValueAtReset still shows the 3.
    features.Run("CounterReset");
    camera.Next();
    EXPECT_EQ(features.Integer("CounterValue"), 1);
    EXPECT_EQ(features.Integer("CounterValueAtReset"), 3);
    EXPECT_EQ(features["CounterStatus"], "CounterActive");
}

/// Some clients never wait. They ask what there is, and fetch it then.
TEST_F(SimulatorTest, FramesComeToAClientThatAsksForThem)
{
    for (const int isUnpaced : {0, 1}) {
        Camera camera(library, system, "SimGEV/Cam0");
        camera.features->Set("SimulatorUnpaced", isUnpaced);
        camera.Start();
        size_t size = sizeof(size_t), inQueue = 0, awaitsDelivery = 0;
        INFO_DATATYPE type = 0;
        // Asks again every millisecond, up to 1000 times, and doesn't wait on the event, as a
        // frame has to show up without a waiting client.
        for (int i = 0; i < 1000 && inQueue == 0; ++i) {
            ASSERT_EQ(library.EventGetInfo(camera.newBuffer, EVENT_NUM_IN_QUEUE, &type, &inQueue, &size), GC_ERR_SUCCESS);
            std::this_thread::sleep_for(1ms);
        }
        EXPECT_GE(inQueue, 1u);
        // A new acquisition, so that the second question is about new frames and not about those
        // counted above.
        camera.Stop();
        camera.Start();
        for (int i = 0; i < 1000 && awaitsDelivery == 0; ++i) {
            ASSERT_EQ(library.DSGetInfo(camera.stream, STREAM_INFO_NUM_AWAIT_DELIVERY, &type, &awaitsDelivery, &size),
                      GC_ERR_SUCCESS);
            std::this_thread::sleep_for(1ms);
        }
        EXPECT_GE(awaitsDelivery, 1u);
        // With a timeout of 0 the frame that was just reported must be handed over at once.
        EXPECT_NE(camera.Next(0), nullptr);
        camera.Stop();
    }
}

TEST_F(SimulatorTest, EveryTriggerGivesItsFrames)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("ExposureTime", "10");
    features.Set("TriggerMode", "On");
    camera.Start();
    // Without a trigger nothing may come, and the reason has to be a timeout and not some other
    // error.
    EXPECT_EQ(camera.Next(20), nullptr);
    EXPECT_EQ(camera.lastCode, GC_ERR_TIMEOUT);
    camera.Trigger();
    camera.Trigger();
    // Two triggers give exactly the frames 1 and 2, and the third wait must come back empty.
    EXPECT_EQ(camera.Info(camera.Next(), BUFFER_INFO_FRAMEID), 1u);
    EXPECT_EQ(camera.Info(camera.Next(), BUFFER_INFO_FRAMEID), 2u);
    EXPECT_EQ(camera.Next(20), nullptr);
    camera.Stop();

    // The trigger selected so far is switched off first, as only the one for the burst is to hold
    // frames back.
    features.Set("TriggerMode", "Off");
    features.Set("TriggerSelector", "FrameBurstStart");
    features.Set("TriggerMode", "On");
    features.Set("AcquisitionBurstFrameCount", 3);
    camera.Start();
    // One trigger releases the whole burst of three. The numbers start at 1 again because a new
    // acquisition has begun.
    features.Run("TriggerSoftware");
    for (uint64_t id = 1; id <= 3; ++id)
        EXPECT_EQ(camera.Info(camera.Next(), BUFFER_INFO_FRAMEID), id);
    EXPECT_EQ(camera.Next(20), nullptr);
}

TEST_F(SimulatorTest, TriggersDuringAnExposureAreIgnored)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    // Half a second is long enough for all three triggers below to fall into the first exposure.
    features.Set("ExposureTime", 500'000);
    features.Set("AcquisitionStatusSelector", "FrameTriggerWait");
    features.Set("TriggerMode", "On");
    // With Off and ReadOut only the first trigger counts. PreviousFrame keeps one more until the
    // running frame is done, so the second trigger gives frame 2 and the third is dropped.
    const std::pair<const char*, uint64_t> cases[] = {{"Off", 1}, {"ReadOut", 1}, {"PreviousFrame", 2}};
    for (const auto& [overlap, frames] : cases) {
        SCOPED_TRACE(overlap);
        features.Set("TriggerOverlap", overlap);
        camera.Start();
        for (int i = 0; i < 3; ++i)
            features.Run("TriggerSoftware");
        for (uint64_t id = 1; id <= frames; ++id) {
            EXPECT_EQ(features["AcquisitionStatus"], "0");
            EXPECT_EQ(camera.Info(camera.Next(), BUFFER_INFO_FRAMEID), id);
        }
        // The camera waits for a trigger again only if no kept one is left. This shows without
        // another long wait that no further frame is on its way.
        EXPECT_EQ(features["AcquisitionStatus"], "1") << "nothing else was released";
        camera.Stop();
    }
}

TEST_F(SimulatorTest, TheLastFrameStillComesAfterAcquisitionStop)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("ExposureTime", 200'000);
    features.Set("TriggerMode", "On");
    // Both commands arrive during the exposure of 200 ms. Stop lets the frame finish, abort throws
    // it away. The wait of 250 ms is longer than the exposure, so a frame that is only late isn't
    // taken for one that was dropped.
    const std::pair<const char*, bool> cases[] = {{"AcquisitionStop", true}, {"AcquisitionAbort", false}};
    for (const auto& [command, comes] : cases) {
        camera.Start();
        features.Run("TriggerSoftware");
        features.Run(command);
        EXPECT_EQ(camera.Next(comes ? 5000 : 250) != nullptr, comes) << command;
        camera.Stop();
    }
}

TEST_F(SimulatorTest, TheLastFrameDoesNotComeIntoTheNextAcquisition)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("ExposureTime", 200'000);
    features.Set("TriggerMode", "On");
    camera.Start();
    features.Run("TriggerSoftware");
    features.Run("AcquisitionStop");
    // Only the host's stream is stopped and started again, the camera gets no new start. So the
    // only frame that could arrive is the one still being exposed, and it belongs to the
    // acquisition before.
    EXPECT_EQ(library.DSStopAcquisition(camera.stream, 0), GC_ERR_SUCCESS);
    EXPECT_EQ(library.DSStartAcquisition(camera.stream, 0, GENTL_INFINITE), GC_ERR_SUCCESS);
    EXPECT_EQ(camera.Next(250), nullptr);
}

TEST_F(SimulatorTest, FramesWaitForTheTriggerOfTheirAcquisition)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("ExposureTime", 10);
    // Both triggers are switched on, and the loop ends with FrameStart selected. The first Trigger
    // below therefore is one for a frame, although the acquisition hasn't been released yet.
    for (const char* trigger : {"AcquisitionStart", "FrameStart"}) {
        features.Set("TriggerSelector", trigger);
        features.Set("TriggerMode", "On");
    }
    camera.Start();
    camera.Trigger();
    EXPECT_EQ(camera.Next(20), nullptr) << "a frame's trigger comes too early";
    features.Set("TriggerSelector", "AcquisitionStart");
    camera.Trigger();
    EXPECT_EQ(camera.Next(20), nullptr) << "it releases the acquisition, and no frame";
    // The order matters: a frame comes only for a trigger given after the acquisition's own. The
    // early one from above isn't made up for, so exactly one frame arrives.
    features.Set("TriggerSelector", "FrameStart");
    camera.Trigger();
    EXPECT_NE(camera.Next(), nullptr);
    EXPECT_EQ(camera.Next(20), nullptr);
}

TEST_F(SimulatorTest, UserOutputsTriggerWhenTheyAreSwitchedOn)
{
    Camera camera(library, system, "SimGEV/Cam0");
    Features& features = *camera.features;
    features.Set("ExposureTime", 10);
    features.Set("TriggerSource", "UserOutput1");
    features.Set("TriggerMode", "On");
    features.Set("UserOutputSelector", "UserOutput1");
    camera.Start();
    // Only the change of UserOutput1, bit 1 of the outputs, from 0 to 1 triggers. The cases build
    // on each other: on, still on, still on as 3 contains bit 1, off, on again through 2, and off
    // through 1, which sets bit 0 alone.
    const std::tuple<const char*, int, bool> cases[] = {{"UserOutputValue", 1, true},     {"UserOutputValue", 1, false},
                                                        {"UserOutputValueAll", 3, false}, {"UserOutputValue", 0, false},
                                                        {"UserOutputValueAll", 2, true},  {"UserOutputValueAll", 1, false}};
    for (const auto& [feature, value, isTrigger] : cases) {
        features.Set(feature, value);
        EXPECT_EQ(camera.Next(isTrigger ? 5000 : 20) != nullptr, isTrigger) << feature << " " << value;
    }
}

TEST_F(SimulatorTest, AcquisitionModeEndsTheFrames)
{
    Camera camera(library, system, "SimU3V/Cam0");
    camera.features->Set("AcquisitionMode", "MultiFrame");
    camera.features->Set("AcquisitionFrameCount", 2);
    camera.Start();
    // The count of two ends the acquisition by itself: no stop is sent, and a third frame still
    // mustn't come.
    EXPECT_NE(camera.Next(), nullptr);
    EXPECT_NE(camera.Next(), nullptr);
    EXPECT_EQ(camera.Next(20), nullptr);
}

TEST_F(SimulatorTest, HandlingModeSaysWhichFramesWait)
{
    // A handling mode with the numbers of the frames that are fetched, in that order, and how many
    // were lost for want of a buffer or thrown away for newer ones.
    struct Case
    {
        const char* mode;
        std::vector<uint64_t> frames;
        int64_t lost, trashed;
    };
    // Seven frames meet four buffers. The modes that overwrite nothing keep 1 to 4 and lose the
    // other three; the others throw away older frames and lose none. Fetched, lost and trashed
    // frames add up to seven each time: 4 + 3 + 0, 2 + 0 + 5, 1 + 0 + 6 and 4 + 3 + 0.
    const Case cases[] = {{"OldestFirst", {1, 2, 3, 4}, 3, 0},
                          {"OldestFirstOverwrite", {6, 7}, 0, 5},
                          {"NewestOnly", {7}, 0, 6},
                          {"NewestFirst", {4, 3, 2, 1}, 3, 0}};
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.mode);
        Camera camera(library, system, "SimGEV/Cam0", 4);
        Features stream(library, camera.stream);
        stream.Set("StreamBufferHandlingMode", expected.mode);
        camera.features->Set("ExposureTime", "10");
        camera.features->Set("TriggerMode", "On");
        camera.Start();
        for (int i = 0; i < 7; ++i)
            camera.Trigger();
        std::this_thread::sleep_for(5ms); // nobody waits while the frames come
        std::vector<uint64_t> frames;
        // Takes what is there without waiting. The buffers aren't queued again, so the loop sees
        // only what the seven triggers left.
        while (const BUFFER_HANDLE buffer = camera.Next(0))
            frames.push_back(camera.Info(buffer, BUFFER_INFO_FRAMEID));
        EXPECT_EQ(frames, expected.frames);
        EXPECT_EQ(stream.Integer("StreamLostFrameCount"), expected.lost);
        EXPECT_EQ(stream.Integer("StreamLostFrameTrashedCount"), expected.trashed);
        EXPECT_EQ(stream.Integer("StreamDroppedFrameCount"), 0) << "all have arrived";
        camera.features->Set("TriggerMode", "Off");
    }
}

TEST_F(SimulatorTest, ChunkValuesTravelWithTheirImage)
{
    const std::pair<const char*, const char*> cases[] = {
        {"SimGEV/Cam0", "Mono8"}, {"SimU3V/Cam0", "Mono8"}, {"SimGEV/Cam0", "JPEGMono8"}};
    for (const auto& [path, format] : cases) {
        SCOPED_TRACE(std::string(path) + " " + format);
        Camera camera(library, system, path);
        Features& features = *camera.features;
        features.Set("PixelFormat", format);
        features.Set("ChunkModeActive", 1);
        features.Set("Gain", "3.5");
        // The chunk for OffsetX alone is switched off. The end of the test relies on its feature
        // not being available.
        features.Set("ChunkSelector", "OffsetX");
        features.Set("ChunkEnable", 0);
        // Given before the start, so the values apply to the first frame. 77 differs from what the
        // camera would expose with, so it can only come from the chunk.
        EXPECT_EQ(Control("frame " + std::string(path) + "/Stream0 ChunkExposureTime=77 ChunkSerialData=hello"), 0);
        camera.Start();
        const BUFFER_HANDLE buffer = camera.Next();

        std::vector<SINGLE_CHUNK_DATA> chunks(8);
        // The count goes in as the room in the array and comes back as the number of chunks found.
        size_t count = chunks.size();
        ASSERT_EQ(library.DSGetBufferChunkData(camera.stream, buffer, chunks.data(), &count), GC_ERR_SUCCESS);
        // GenTL and GenApi each have a struct of their own for a chunk, with the same three facts:
        // ID, offset and length.
        std::vector<SingleChunkData_t> list;
        for (const SINGLE_CHUNK_DATA& chunk : std::span(chunks).first(count))
            list.push_back({chunk.ChunkID, chunk.ChunkOffset, chunk.ChunkLength});
        const size_t imageSize = list.back().ChunkLength; // the image is the last entry
        // An image in Mono8 takes 640 * 480 = 307,200 bytes. The compressed one must have another
        // length, which the checks on ChunkImage and the checksum then use.
        EXPECT_EQ(imageSize == 640 * 480, std::string(format) == "Mono8");

        auto bytes = camera.Bytes(buffer);
        // The adapter takes a pointer to bytes that aren't const, while the client's view of a
        // buffer is read-only.
        auto* start = const_cast<uint8_t*>(bytes.data());
        CChunkAdapterGeneric adapter(features.map.Share().get());
        // From here on the chunk features of the camera's node map read from this buffer instead
        // of from the camera.
        adapter.AttachBuffer(start, list.data(), int64_t(list.size()));
        EXPECT_EQ(features["ChunkGain"], "3.5");
        EXPECT_EQ(features["ChunkExposureTime"], "77");
        EXPECT_EQ(features["ChunkSerialData"], "hello");
        EXPECT_EQ(features.Integer("ChunkWidth"), 640);
        EXPECT_EQ(features.Integer("ChunkFrameID"), 1);
        EXPECT_EQ(features["ChunkPixelFormat"], format);
        EXPECT_EQ(features.Integer("ChunkImage"), int64_t(imageSize));
        // The checksum covers the image alone, not the chunks behind it.
        EXPECT_EQ(features.Integer("ChunkCRC"), int64_t(crc32(0, start, uInt(imageSize))));
        EXPECT_EQ(features.Get<IInteger>("ChunkOffsetX")->GetAccessMode(), NA) << "switched off";

        // The same chunks can be read from the end of the buffer.
        const bool isBigEndian = features.Info(PORT_INFO_TLTYPE) == "GEV";
        // Both layouts are read backwards from the end of the buffer but differ in byte order, so
        // the check has to be the one of the camera's transport.
        const bool fits = isBigEndian ? CChunkAdapterGEV().CheckBufferLayout(start, int64_t(bytes.size()))
                                      : CChunkAdapterU3V().CheckBufferLayout(start, int64_t(bytes.size()));
        EXPECT_TRUE(fits);
        // Detached while the buffer still exists, so that no feature refers to its memory later.
        adapter.DetachBuffer();
    }
}

TEST_F(SimulatorTest, AQueuedBufferSaysSo)
{
    Camera camera(library, system, "SimGEV/Cam0");
    camera.Start();
    const BUFFER_HANDLE buffer = camera.Next();
    uint32_t parts = 0;
    EXPECT_EQ(library.DSGetNumBufferParts(camera.stream, buffer, &parts), GC_ERR_NO_DATA) << "a plain image has none";
    // The same buffer is asked twice. In the client's hands it is new and holds 640 * 480 bytes;
    // once queued it must say so and forget its contents.
    for (const bool isQueued : {false, true}) {
        if (isQueued)
            camera.Queue(buffer);
        EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_IS_QUEUED), isQueued);
        EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_NEW_DATA), !isQueued);
        EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_SIZE_FILLED), isQueued ? 0u : 640u * 480);
    }
}

TEST_F(SimulatorTest, CommandsChangeOneFrame)
{
    const Folder folder;
    folder.Write("frame.bin", "compressed");
    Camera camera(library, system, "SimGEV/Cam0");
    // The numbers before the equals signs are GenTL's and the producer's identifiers of buffer
    // infos: 7 is the incomplete flag, 1002 the missing packets and 16 the frame's number, as the
    // checks below confirm.
    EXPECT_EQ(Control("frame SimGEV/Cam0/Stream0 7=1 1002=1 16=0"), 0);
    // Commands for the same stream line up, one frame for each: this one changes the second frame,
    // gives it payload type 5, which is JPEG, and takes its bytes from the file.
    EXPECT_EQ(Control("frame SimGEV/Cam0/Stream0 19=5 file=" + folder.Path("frame.bin")), 0);
    camera.Start();
    BUFFER_HANDLE buffer = camera.Next();
    EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_IS_INCOMPLETE), 1u);
    EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_VEXMORA_MISSING_PACKETS), 1u);
    EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_FRAMEID), 0u);
    buffer = camera.Next();
    EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_PAYLOADTYPE), uint64_t{PAYLOAD_TYPE_JPEG});
    EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_VEXMORA_PAYLOADTYPE), uint64_t{PAYLOAD_TYPE_JPEG});
    const auto bytes = camera.Bytes(buffer);
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), "compressed");
    buffer = camera.Next();
    EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_IS_INCOMPLETE), 0u);
    // The third frame is untouched again. Its number is 3 although the first one claimed 0, so a
    // command changes what a buffer says and not the camera's own count.
    EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_FRAMEID), 3u);
    EXPECT_EQ(Features(library, camera.stream).Integer("StreamIncompleteFrameCount"), 1);
}

TEST_F(SimulatorTest, StreamsOfOneCameraSendTheSameFrames)
{
    ASSERT_EQ(Control("plug SimGEV/Stereo streams=5"), 0);
    // Opened without buffers, as the streams below get their own.
    Camera camera(library, system, "SimGEV/Stereo", 0);
    Features& features = *camera.features;
    EXPECT_EQ(features.Integer("ComponentActiveCount"), 5);
    // Component and source together choose one of the five images. Rectified of Sensor2 goes to
    // Stream3, so that stream must stay silent once the component is off.
    features.Set("SourceSelector", "Sensor2");
    features.Set("ComponentSelector", "Rectified");
    EXPECT_EQ(features["ComponentDestination"], "Stream3");
    features.Set("ComponentEnable", 0);
    EXPECT_EQ(features.Integer("ComponentActiveCount"), 4);

    // With the trigger on, nothing is sent before all three streams are ready.
    features.Set("TriggerMode", "On");
    std::vector<EVENT_HANDLE> events;
    for (const char* id : {"Stream1", "Stream2", "Stream3"}) {
        DS_HANDLE stream = nullptr;
        BUFFER_HANDLE buffer = nullptr;
        ASSERT_EQ(library.DevOpenDataStream(camera.device, id, &stream), GC_ERR_SUCCESS);
        // The address of the new element is used only within this call. Later growth of the vector
        // moves the handles, but their values stay good.
        ASSERT_EQ(library.GCRegisterEvent(stream, EVENT_NEW_BUFFER, &events.emplace_back()), GC_ERR_SUCCESS);
        ASSERT_EQ(library.DSAllocAndAnnounceBuffer(stream, 640 * 480, nullptr, &buffer), GC_ERR_SUCCESS);
        ASSERT_EQ(library.DSQueueBuffer(stream, buffer), GC_ERR_SUCCESS);
        ASSERT_EQ(library.DSStartAcquisition(stream, 1, GENTL_INFINITE), GC_ERR_SUCCESS);
    }
    // The camera starts after its streams, and a single trigger then has to reach all of them.
    features.Run("AcquisitionStart");
    features.Run("TriggerSoftware");
    const auto wait = [&](EVENT_HANDLE event, uint64_t timeoutMs) {
        EVENT_NEW_BUFFER_DATA data{};
        size_t size = sizeof data;
        return library.EventGetData(event, &data, &size, timeoutMs);
    };
    // Stream1 and Stream2 each get the frame of that one trigger, though each has only one buffer.
    EXPECT_EQ(wait(events[0], 5000), GC_ERR_SUCCESS);
    EXPECT_EQ(wait(events[1], 5000), GC_ERR_SUCCESS);
    EXPECT_EQ(wait(events[2], 20), GC_ERR_TIMEOUT) << "the component that would go there is off";
}

TEST_F(SimulatorTest, PixelsLieAsTheirFormatSays)
{
    struct Case
    {
        const char* format;
        std::vector<uint8_t> red; ///< the first pixels of a red surface
    };
    // Full red in each layout. BayerBG8 shows 0s because its first row has only blue and green.
    // BayerGR10p starts with a green 0, so the red 0x3FF begins at bit 10 and fills 0xFC of the
    // second byte and 0x0F of the third. Mono8 is 0.299 * 255 = 76, and Mono16 is 0.299 * 65535 =
    // 19594 = 0x4C8A with its low byte first. The YCbCr formats order the same three values, 81
    // for Y, 90 for Cb and 240 for Cr.
    const Case cases[] = {{"RGB8", {255, 0, 0, 255, 0, 0}},
                          {"BGRa8", {0, 0, 255, 255}},
                          {"RGB565p", {0x1F, 0x00}},
                          {"BayerRG8", {255, 0, 255, 0}},
                          {"BayerBG8", {0, 0, 0, 0}},
                          {"BayerRG12p", {0xFF, 0x0F, 0x00}},
                          {"BayerRG12Packed", {0xFF, 0x0F, 0x00}},
                          {"BayerGR10p", {0x00, 0xFC, 0x0F}},
                          {"Mono8", {76, 76}},
                          {"Mono16", {0x8A, 0x4C}},
                          {"YCbCr422_8", {81, 90, 81, 240}},
                          {"YCbCr8", {81, 90, 240}},
                          {"YCbCr411_8_CbYYCrYY", {90, 81, 81, 240, 81, 81}}};
    Camera camera(library, system, "SimU3V/Cam0");
    Features& features = *camera.features;
    features.Set("TestPattern", "SensorTestPattern");
    features.Set("Width", 8);
    // Moves the window of 8 pixels onto the red part of the pattern.
    features.Set("OffsetX", 440);
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.format);
        features.Set("PixelFormat", expected.format);
        camera.Start();
        // Only the first bytes are compared, one or a few pixels, with a tolerance of 1 for
        // rounding.
        const auto bytes = camera.Bytes(camera.Next()).first(expected.red.size());
        for (size_t i = 0; i < bytes.size(); ++i)
            EXPECT_NEAR(bytes[i], expected.red[i], 1) << "byte " << i;
        camera.Stop();
    }
}

TEST_F(SimulatorTest, FramesWithoutABufferAreLostAndCounted)
{
    Camera camera(library, system, "SimGEV/Cam0", 2);
    const Features stream(library, camera.stream);
    camera.Start();
    // The calls in the braces run from left to right, so held[0] is the older frame.
    std::vector<BUFFER_HANDLE> held = {camera.Next(), camera.Next()};
    EXPECT_EQ(camera.Next(20), nullptr) << "every buffer is in the client's hands";
    for (const BUFFER_HANDLE buffer : held)
        camera.Queue(buffer);
    // By default the camera makes no frame without a free buffer. After the pause it goes on with
    // number 3 and nothing is lost.
    EXPECT_EQ(camera.Info(camera.Next(), BUFFER_INFO_FRAMEID), 3u) << "the camera waits for its client";
    EXPECT_EQ(stream.Integer("StreamLostFrameCount"), 0);
    camera.Stop();

    // Now the camera keeps to the clock and makes a frame each millisecond, whether or not a
    // buffer is free.
    camera.features->Set("SimulatorUnpaced", 0);
    camera.features->Set("AcquisitionFrameRate", "1000");
    camera.features->Set("ExposureTime", "100");
    camera.Start();
    std::this_thread::sleep_for(20ms);
    held = {camera.Next(), camera.Next()};
    EXPECT_EQ(camera.Info(held[0], BUFFER_INFO_FRAMEID), 1u) << "the oldest first";
    EXPECT_EQ(camera.Info(held[1], BUFFER_INFO_FRAMEID), 2u);
    // One buffer is free again and gets whichever frame comes next. About 20 ms have passed at
    // 1000 Hz, so its number is well above 10.
    camera.Queue(held[0]);
    const uint64_t next = camera.Info(camera.Next(), BUFFER_INFO_FRAMEID);
    EXPECT_GT(next, 10u);
    // Every frame between 2 and this one was lost: for number 21 these are 3 to 20, thus 21 - 3 =
    // 18. More can be lost before the counter is read, hence no exact comparison.
    EXPECT_GE(stream.Integer("StreamLostFrameCount"), int64_t(next) - 3);
    EXPECT_EQ(stream.Integer("StreamDeliveredFrameCount"), 3) << "since the last start";
}

TEST_F(SimulatorTest, ClientsBringTheirOwnMemory)
{
    Camera camera(library, system, "SimGEV/Cam0", 0);
    camera.Start();
    // The first block holds a whole image in Mono8, the second only its first 1000 bytes.
    std::vector<uint8_t> memory(640 * 480), small(1000);
    for (std::vector<uint8_t>* block : {&memory, &small}) {
        BUFFER_HANDLE buffer = nullptr;
        // The fourth argument is the client's own pointer, here the block itself. Revoking has to
        // give it back unchanged.
        ASSERT_EQ(library.DSAnnounceBuffer(camera.stream, block->data(), block->size(), block, &buffer), GC_ERR_SUCCESS);
        camera.Queue(buffer);
        ASSERT_EQ(camera.Next(), buffer);
        // A frame that doesn't fit is cut to the size of the memory and marked as incomplete and
        // overflowing, but it is still delivered.
        const bool isSmall = block == &small;
        EXPECT_EQ(camera.Bytes(buffer).data(), block->data());
        EXPECT_EQ(camera.Bytes(buffer).size(), block->size());
        EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_IS_INCOMPLETE), isSmall);
        EXPECT_EQ(camera.Info(buffer, BUFFER_INFO_VEXMORA_DATA_OVERFLOW), isSmall);
        void *returned = nullptr, *user = nullptr;
        // The buffer is withdrawn before the next block is announced, so each round has just one
        // buffer that a frame can go to.
        EXPECT_EQ(library.DSRevokeBuffer(camera.stream, buffer, &returned, &user), GC_ERR_SUCCESS);
        EXPECT_EQ(returned, block->data());
        EXPECT_EQ(user, block);
    }
    // The vector started with zeros, so any other contents prove that the image was written into
    // the client's memory.
    EXPECT_NE(memory, std::vector<uint8_t>(640 * 480));
}

/// There they would leave holes whenever a camera starts anew.
TEST_F(SimulatorTest, BuffersDontLieOnTheHeap)
{
    // Adds what malloc has handed out from its heap and what it has mapped separately for large
    // blocks, as 16 MiB could be served in either way.
    const auto heapInUse = [] { // always 0 under the sanitisers
        const struct mallinfo2 heap = mallinfo2();
        return heap.uordblks + heap.hblkhd;
    };
    constexpr size_t size = 1 << 24;
    Camera camera(library, system, "SimGEV/Cam0", 0);
    // Measured once the camera is open, so that only the new buffer counts.
    const size_t before = heapInUse();
    BUFFER_HANDLE buffer = nullptr;
    ASSERT_EQ(library.DSAllocAndAnnounceBuffer(camera.stream, size, nullptr, &buffer), GC_ERR_SUCCESS);
    // Growth below the buffer's size is allowed, as the producer may need some bytes to keep track
    // of it.
    EXPECT_LT(heapInUse(), before + size);
}

/// Memory that was revoked, or whose stream was closed, is the client's again at once: nothing writes to it any more.
TEST_F(SimulatorTest, MemoryIsFreeAfterRevokingAndClosing)
{
    for (int round = 0; round < 10; ++round) {
        Camera camera(library, system, "SimGEV/Cam0", 0);
        // The largest image, about 5 MB, makes each copy take long and so raises the chance that
        // revoking or closing falls into one.
        camera.features->Set("Width", 2448);
        camera.features->Set("Height", 2048);
        std::vector<std::pair<BUFFER_HANDLE, std::vector<uint8_t>>> buffers(3);
        for (auto& [handle, memory] : buffers) {
            memory.resize(size_t{2448} * 2048);
            ASSERT_EQ(library.DSAnnounceBuffer(camera.stream, memory.data(), memory.size(), nullptr, &handle), GC_ERR_SUCCESS);
            camera.Queue(handle);
        }
        camera.Start();
        std::atomic<int> frames = 0;
        // Stands for a client's thread that grabs without pause. It ends when Next returns null
        // after the device was closed, and it doesn't look at the result of queueing because the
        // buffer may be revoked at that moment.
        std::thread client([&] {
            while (const BUFFER_HANDLE buffer = camera.Next()) {
                ++frames;
                library.DSQueueBuffer(camera.stream, buffer);
            }
        });
        // Waits until frames really flow, so that the steps below meet a running acquisition.
        while (frames < 3)
            std::this_thread::yield();
        while (library.DSRevokeBuffer(camera.stream, buffers.back().first, nullptr, nullptr) == GC_ERR_BUSY)
            std::this_thread::yield(); // it is in a queue
        // Frees the memory as soon as the revoking has succeeded, while the acquisition goes on
        // with the two other buffers.
        buffers.pop_back();
        // From 0 to 900 microseconds over the ten rounds, so that the closing meets different
        // moments of a frame.
        std::this_thread::sleep_for(std::chrono::microseconds(100 * round));
        EXPECT_EQ(library.DevClose(camera.device), GC_ERR_SUCCESS);
        // The memory goes before the thread is joined: when DevClose returns, nothing may write to
        // it, even though the client is still waiting for a frame.
        buffers.clear();
        client.join();
    }
}

/// An exit handler stands in for a client's thread. It is older than the scene, so it runs after ordinary statics would have
/// died.
TEST_F(SimulatorTest, FramesCanBeMadeWhileTheProcessEnds)
{
    // A handler for atexit is a plain function and can't capture, so what it uses has to be
    // static.
    static Camera* camera;
    static std::vector<uint8_t> before;
    static constexpr auto grab = [](const char* format) {
        camera->features->Set("PixelFormat", format);
        camera->Start();
        const auto bytes = camera->Bytes(camera->Next());
        // Copied before the stop, as the bytes belong to the buffer.
        std::vector<uint8_t> copy(bytes.begin(), bytes.end());
        camera->Stop();
        return copy;
    };
    const auto grabAndExit = [&] {
        // Registered before the first frame, so it runs after the destructors of statics that this
        // frame creates. The vector it compares with is older still and thus alive. _Exit ends the
        // process there with the result as its code.
        std::atexit([] { std::_Exit(grab("Mono8") == before ? 0 : 1); });
        before = grab("Mono8");
        grab("Mono16"); // the next frame in Mono8 has to look at the scene again
        // The 2 remains only if the handler doesn't get as far as its own exit code. As exit
        // doesn't unwind the stack, the camera of the test is still open while the handler grabs.
        std::exit(2);
    };
    Camera open(library, system, "SimGEV/Cam0");
    camera = &open;
    // The grabbing and exiting happen in a child process, so the test program itself goes on.
    EXPECT_EXIT(grabAndExit(), testing::ExitedWithCode(0), "");
}
