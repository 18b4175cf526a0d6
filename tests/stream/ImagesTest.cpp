/*
 * Tests what becomes of a buffer that the producer delivers: the image's status, sizes, timestamp
 * and chunk data, the images of a container, and the buffer's way back to the stream. The fixture
 * sets up a simulated camera with a trigger. Grab then starts the stream if need be, sends the
 * changes, triggers and fetches, in this order, because a change applies to the frame that comes
 * next. Errors come out as exceptions, which GetFailure turns into text with the code in front.
 */
#include <tests/support/CameraTest.h>

#include <tests/image/Support.h>

#include <core/PixelFormats.h>

#include <limits>

namespace {

/// A simulated camera whose next frames are steered by commands: "KEY=VALUE …", see simulator/README.md.
class StreamTest : public CameraTest
{
protected:
    explicit StreamTest(const std::string& id = "SimGEV/Cam0")
        : CameraTest(id)
        , m_command("frame " + id + "/Stream0 ")
    {
        InitWithTrigger();
    }

    /// The next frame will be different.
    void Change(const std::string& changes) { simulate(m_command + changes); }

    // Starts the acquisition only if none is running, so a test can end it, set something that
    // needs a new start and simply grab again. Frame IDs then begin at 1 again.
    ImagePtr Grab(const std::string& changes = "")
    {
        if (!camera->IsStreaming())
            camera->BeginAcquisition();
        if (!changes.empty())
            Change(changes);
        Trigger();
        return camera->GetNextImage(1000);
    }

    Folder folder;

private:
    const std::string m_command;
};

// The same steps on a USB camera, whose ID also goes into the commands that change its frames.
class UsbStreamTest : public StreamTest
{
protected:
    UsbStreamTest()
        : StreamTest("SimU3V/Cam0")
    {}
};

} // namespace

/// 64 x 16 pixels, 1024 bytes. Whatever the producer says, the status tells what is wrong and nobody reads past the buffer.
TEST_F(StreamTest, TellsWhatIsWrongWithAnImage)
{
    // Several keys at once show which report wins: 1006=1 gives NO_SYSTEM_RESOURCES beside 1008=1,
    // but MISSING_LEADER beside 1007=1. Status and incompleteness are separate answers, as
    // DATA_OVERFLOW isn't incomplete while DATA_INCOMPLETE is.
    const struct
    {
        const char* changes;
        ImageStatus status;
        bool isIncomplete;
    } cases[] = {
        {"", VEXMORA_IMAGE_STATUS_NO_ERROR, false},
        {"7=1", VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE, true},
        {"1001=1 1002=1", VEXMORA_IMAGE_STATUS_DATA_OVERFLOW, false},
        {"1002=1 1008=1 7=1", VEXMORA_IMAGE_STATUS_MISSING_PACKETS, true},
        {"1004=1 1008=1", VEXMORA_IMAGE_STATUS_TRAILER_INCOMPLETE, false},
        {"1006=1 1008=1", VEXMORA_IMAGE_STATUS_NO_SYSTEM_RESOURCES, false},
        {"1006=1 1007=1", VEXMORA_IMAGE_STATUS_MISSING_LEADER, false},
        {"9=0", VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE, true},
        {"10=0", VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE, true},
        {"9=1023", VEXMORA_IMAGE_STATUS_INFO_CORRUPTED, true},
        {"9=999999 27=999999", VEXMORA_IMAGE_STATUS_NO_ERROR, false},
        {"11=17 9=999999", VEXMORA_IMAGE_STATUS_INFO_CORRUPTED, true},
        {"1=999999 9=999999 11=17", VEXMORA_IMAGE_STATUS_INFO_CORRUPTED, true},
        {"10=9223372036854775807 11=9223372036854775807", VEXMORA_IMAGE_STATUS_INFO_CORRUPTED, true},
        {"19=5 9=100", VEXMORA_IMAGE_STATUS_NO_ERROR, false},
        {"30=1", VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID, true},
    };
    for (const auto& [changes, status, isIncomplete] : cases) {
        const ImagePtr image = Grab(changes);
        EXPECT_EQ(image->GetImageStatus(), status) << changes;
        EXPECT_EQ(image->IsIncomplete(), isIncomplete) << changes;
        // The real size of the buffer, even in the cases where the producer claims 999999.
        EXPECT_EQ(image->GetBufferSize(), 1024u) << changes;
        EXPECT_LE(image->GetValidPayloadSize(), 1024u) << changes;
        // The pixels may be read as long as the image fits, even with a bad status. An image of
        // exactly 1024 bytes still fits; a larger one must be refused before anything is read.
        const bool fits = image->GetImageSize() <= image->GetBufferSize();
        EXPECT_EQ(GetFailure([&] { GetPixels(image); }), fits ? "" : "-1013 The image is larger than its buffer.") << changes;
    }
}

TEST_F(StreamTest, TakesWhatTheTransportLayerTells)
{
    const ImagePtr image = Grab("3=7 28=0 12=8 13=6 14=1 15=2 16=42 1009=3 27=0");
    // The 7 that was sent arrives as 700, so one count is taken as 100 nanoseconds here.
    EXPECT_EQ(image->GetTimeStamp(), 700u);
    EXPECT_EQ(image->GetXOffset(), 8u);
    EXPECT_EQ(image->GetYOffset(), 6u);
    EXPECT_EQ(image->GetXPadding(), 1u);
    EXPECT_EQ(image->GetYPadding(), 2u);
    EXPECT_EQ(image->GetFrameID(), 42u);
    EXPECT_EQ(image->GetPayloadType(), 3u);
    EXPECT_EQ(image->GetSerialNumber(), camera->GetDeviceSerialNumber());
    EXPECT_EQ(image->GetPixelFormat(), PixelFormat_Mono8);
    EXPECT_EQ(image->GetImagePayloadType(), VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE);
}

/// Producers must know where a buffer is and its size. Whatever else they can't tell, the image arrives.
TEST_F(StreamTest, TakesWhatOtherProducersLeaveOut)
{
    const Bytes pixels = GetPixels(Grab());
    // Ended here and after each code, so that every code is tried on an acquisition that starts
    // with it.
    camera->EndAcquisition();
    for (const int code : {-1003, -1006, -1007, -1008, -1009, -1014, -1017}) {
        const std::string unknown = " code=" + std::to_string(code);
        simulate("plain buffer-info" + unknown);
        ImagePtr image = Grab();
        EXPECT_EQ(image->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR) << code;
        EXPECT_FALSE(image->IsIncomplete()) << code;
        EXPECT_EQ(image->GetPixelFormat(), PixelFormat_Mono8) << code;
        EXPECT_EQ(image->GetValidPayloadSize(), pixels.size()) << code;
        EXPECT_EQ(GetPixels(image).size(), pixels.size()) << code;
        // A producer that can't tell other things is still believed when it reports missing data.
        EXPECT_EQ(Grab("7=1")->GetImageStatus(), VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE) << code;

        for (const char* const habit : {"plain bare-buffers", "plain parts"}) {
            simulate(habit + unknown);
            image = Grab();
            EXPECT_EQ(image->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR) << habit << unknown;
            EXPECT_FALSE(image->IsIncomplete()) << habit << unknown;
            // Here not even the format is known, but the size of the buffer still gives the
            // payload: all 1024 bytes.
            EXPECT_EQ(image->GetPixelFormat(), UNKNOWN_PIXELFORMAT) << habit << unknown;
            EXPECT_EQ(image->GetBufferSize(), pixels.size()) << habit << unknown;
            EXPECT_EQ(image->GetValidPayloadSize(), pixels.size()) << habit << unknown;
        }
        camera->EndAcquisition();
    }
    // The counterpart: without the buffer's address there is nothing to make an image of, and the
    // fetch fails.
    simulate("fail DSGetBufferInfo:0 -1014");
    EXPECT_EQ(GetFailure([&] { Grab(); }), "-1014 Could not get buffer pointer BUFFER_INFO_CMD = 0");
}

/// Without the size of a pixel, or of the image, there are no rows to save.
TEST_F(StreamTest, SavesTheWholePayloadOfAnUnknownFormat)
{
    const std::string path = folder.Path("a.raw");
    for (const char* const changes : {"20=0", "20=0 9=1000", "10=0 11=0", "10=0 11=0 19=10 20=0"}) {
        const ImagePtr image = Grab(changes);
        image->Save(path.c_str());
        // The file must be the payload byte for byte, with no header and nothing cut into rows.
        const auto* const data = static_cast<const uint8_t*>(image->GetData());
        EXPECT_EQ(ReadFile(path), Bytes(data, data + image->GetValidPayloadSize())) << changes;
    }
    // A raw file can do without a format, but GenDC can't, so the same image is refused there.
    EXPECT_EQ(GetFailure([&] { Grab("20=0")->Save(folder.Path("a.gendc").c_str()); }),
              "-1003 Error preparing source image with pixel format UNKNOWN_PIXELFORMAT_0 for saving to GenDC");
}

TEST_F(StreamTest, ReadsChunkDataOfProducersThatDoNotAnnounceIt)
{
    camera->ChunkModeActive->SetValue(true);
    simulate("plain buffer-info");
    EXPECT_EQ(Grab("ChunkExposureTime=77")->GetChunkData().GetExposureTime(), 77);
    // Back to normal answers, so that the failure below is the only thing out of the ordinary.
    simulate("plain off");
    // With this code the producer merely can't list chunks, and the image stays good. Other codes
    // count as damage, as ShowsDamagedChunkDataInTheStatus tests with -1018.
    simulate("fail DSGetBufferChunkData -1003");
    const ImagePtr image = Grab();
    EXPECT_EQ(image->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR) << "its pixels are good";
    EXPECT_FALSE(image->IsIncomplete());
}

TEST_F(StreamTest, CountsNanosecondsWhereTheProducerCountsTicks)
{
    simulate("plain ticks");
    // One tick is 8 nanoseconds here: 20000000001 * 8 = 160000000008. The number is large and odd
    // so that rounding or an overflow of 32 bits would show in the last digits.
    EXPECT_EQ(Grab("3=20000000001")->GetTimeStamp(), 160'000'000'008u);
}

TEST_F(UsbStreamTest, TakesTheUsualTicksWhenNobodyKnowsThem)
{
    simulate("plain ticks");
    // Set before the first grab, so the tick frequency can't be learnt. A tick then counts as 100
    // nanoseconds: 1000000001 becomes 100000000100.
    simulate("fail DevGetInfo:9 -1014 0");
    EXPECT_EQ(Grab("3=1000000001")->GetTimeStamp(), 100'000'000'100u);
}

/// A buffer that no image can be made of goes back at once.
TEST_F(StreamTest, KeepsNoBufferOfAFailedImage)
{
    // Ten frames fail with only three buffers. If each failure kept its buffer, none would be left
    // after the third.
    camera->streamView.StreamBufferCountManual->SetValue(3);
    // The text must be the translator's own: substr(6) cuts its code and the space, as long as
    // "-1009 ", and the code of the fetch takes their place.
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(GetFailure([&] { Grab("21=9"); }),
                  "-1009 " +
                      GetFailure([] { PixelFormatTranslator::TLPixelFormatToEnum(0, TLPixelFormatNamespace(9)); }).substr(6));
    EXPECT_EQ(camera->GetNumImagesInUse(), 0u);
    // Reports a buffer that the stream doesn't know. The fetch fails, but the stream has to go on
    // working.
    simulate("event SimGEV/Cam0/Stream0 1 01000000000000000000000000000000");
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(1000); }), "-1013 Could not find resulting Image in inputQueue");
    // The ten failed frames were counted by the camera, and the event was no frame, so this is the
    // eleventh.
    EXPECT_EQ(Grab()->GetFrameID(), 11u);
}

/// As on a device that has gone.
TEST_F(StreamTest, PausesWhenEveryWaitFailsAtOnce)
{
    Images images;
    camera->RegisterEventHandler(images);
    simulate("fail EventGetData:1 -1010 0");
    camera->BeginAcquisition();
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    // Fewer than 100 waits in 200 milliseconds mean at least 2 milliseconds for each on average; a
    // loop without a pause would make far more.
    EXPECT_LT(simulate("count EventGetData:1"), 100);
    camera->EndAcquisition();
    camera->UnregisterEventHandler(images);
}

TEST_F(StreamTest, HandsOutNoBufferThatAnImageHolds)
{
    const ImagePtr held = Grab();
    std::string handle;
    // Writes the ID as 16 hexadecimal digits with the lowest byte first: 0x1234 becomes "3412" and
    // twelve zeros. Each round takes one byte, its upper digit before its lower.
    for (uint64_t rest = held->GetID(); handle.size() < 16; rest >>= 8)
        for (const uint64_t digit : {rest >> 4 & 15, rest & 15})
            handle += "0123456789abcdef"[digit];
    simulate("event SimGEV/Cam0/Stream0 1 " + handle + "0000000000000000"); // the producer reports it again
    // The image is still held, so its buffer isn't among those that may be delivered, and a second
    // image on the same memory is refused.
    EXPECT_EQ(GetFailure([&] { camera->GetNextImage(1000); }), "-1013 Could not find resulting Image in inputQueue");
}

TEST_F(StreamTest, ReadsTheChunkDataOfEachImage)
{
    camera->ChunkModeActive->SetValue(true);
    camera->Gain->SetValue(3.5);
    // The two are grabbed in the order they are written, so the first is frame 1 and the second
    // frame 2. The changes apply to the first only.
    const ImagePtr first = Grab("ChunkExposureTime=77 ChunkSerialData=hello ChunkSerialDataLength=5 "
                                "ChunkInferenceBoundingBoxResult=01010010000007000000803f0100020003000400"),
                   second = Grab();
    // Read after the second image has arrived: the first must keep its own values, 77 against 10
    // for the exposure time.
    const ChunkData& chunks = first->GetChunkData();
    EXPECT_EQ(first->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
    EXPECT_EQ(chunks.GetFrameID(), 1);
    EXPECT_EQ(chunks.GetGain(), 3.5);
    EXPECT_EQ(chunks.GetExposureTime(), 77);
    // The length comes from a chunk of its own, and the text is built from it rather than up to a
    // terminating zero.
    EXPECT_EQ(std::string(reinterpret_cast<const char*>(chunks.GetSerialData()), size_t(chunks.GetSerialDataLength())), "hello");
    EXPECT_EQ(second->GetChunkData().GetFrameID(), 2);
    EXPECT_EQ(second->GetChunkData().GetExposureTime(), 10);
    EXPECT_TRUE(second->CheckCRC());
    const InferenceBoundingBoxResult boxes = chunks.GetInferenceBoundingBoxResult();
    // An assertion, because box 0 is read next.
    ASSERT_EQ(boxes.GetBoxCount(), 1);
    EXPECT_EQ(boxes.GetBoxAt(0).classId, 7);
    EXPECT_EQ(boxes.GetBoxAt(0).rect[3], 4);
}

TEST_F(StreamTest, ShowsDamagedChunkDataInTheStatus)
{
    camera->ChunkModeActive->SetValue(true);
    for (const char* failure :
         {"fail DSGetBufferChunkData -1018", "fail DSGetBufferChunkData 0", "fail DSGetBufferChunkData -1016 1 1"}) {
        simulate(failure);
        // Each failure strikes one image: the grab after the loop is good again without any reset.
        // The damage concerns the chunks alone, so all 1024 bytes of pixels can still be read.
        const ImagePtr image = Grab();
        EXPECT_EQ(image->GetImageStatus(), VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID) << failure;
        EXPECT_TRUE(image->IsIncomplete()) << failure;
        EXPECT_EQ(GetPixels(image).size(), 1024u) << failure;
    }
    EXPECT_EQ(Grab("1=100")->GetImageStatus(), VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID) << "it lies behind the buffer";
    EXPECT_EQ(Grab()->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
}

TEST_F(StreamTest, TestsChecksumsWhenAsked)
{
    camera->ChunkModeActive->SetValue(true);
    camera->streamView.StreamCRCCheckEnable->SetValue(true);
    EXPECT_EQ(Grab()->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
    const ImagePtr damaged = Grab("ChunkCRC=1");
    EXPECT_EQ(damaged->GetImageStatus(), VEXMORA_IMAGE_STATUS_CRC_CHECK_FAILED);
    EXPECT_TRUE(damaged->IsIncomplete());
    // The checksum test doesn't hide that the frame's description is wrong: that status is still
    // reported.
    EXPECT_EQ(Grab("11=5000")->GetImageStatus(), VEXMORA_IMAGE_STATUS_INFO_CORRUPTED);
    // With the test switched off, the same wrong checksum goes unnoticed and the image counts as
    // good.
    camera->streamView.StreamCRCCheckEnable->SetValue(false);
    EXPECT_EQ(Grab("ChunkCRC=1")->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
}

/// A container with two images in one buffer, which goes back when both are released.
TEST_F(StreamTest, HandsOutTheImagesOfAContainer)
{
    ImageList saved;
    saved.Add(MakeImage(8, 4, PixelFormat_Mono8));
    // Filled with 0x80, so that its first byte can be told from the container's header further
    // down.
    saved.Add(MakeImage(4, 4, PixelFormat_RGB8, 0x80));
    const std::string file = folder.Path("two.gendc");
    saved.Save(file.c_str());
    const std::string container = "19=11 file=" + file;

    // GetNextImage gives the first image of a container; it takes GetNextImageSync to get both.
    EXPECT_EQ(GetPixels(Grab(container)), GetPixels(saved.GetByIndex(0)));

    Change(container);
    Trigger();
    ImageList images = camera->GetNextImageSync(1000);
    ASSERT_EQ(images.GetSize(), 2u);
    for (unsigned i = 0; i < 2; ++i) {
        EXPECT_EQ(images.GetByIndex(i)->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
        EXPECT_EQ(images.GetByIndex(i)->GetPixelFormat(), saved.GetByIndex(i)->GetPixelFormat());
        EXPECT_EQ(GetPixels(images.GetByIndex(i)), GetPixels(saved.GetByIndex(i)));
    }
    // The second argument bypasses the cached value, as the count changes without the node map
    // knowing. Both images share one buffer, so the first release leaves the count as it is and
    // the second adds 1.
    const int64_t queued = camera->streamView.StreamInputBufferCount->GetValue(false, true);
    images.GetByIndex(0)->Release();
    EXPECT_EQ(camera->streamView.StreamInputBufferCount->GetValue(false, true), queued);
    images.GetByIndex(1)->Release();
    EXPECT_EQ(camera->streamView.StreamInputBufferCount->GetValue(false, true), queued + 1);

    // What wasn't delivered isn't shown, though bytes of an earlier frame lie there.
    const Bytes whole = ReadFile(file);
    // Shortens the file and reports the same size for the frame, so that the producer's word and
    // the data agree and only the container is cut.
    const auto sendCut = [&](size_t size) {
        WriteFile(file, Bytes(whole.begin(), whole.begin() + std::ptrdiff_t(size)));
        Change(container + " 9=" + std::to_string(size));
        Trigger();
        return camera->GetNextImageSync(1000);
    };
    // One byte less hits the end of the second image; the first is whole and must stay good.
    images = sendCut(whole.size() - 1);
    EXPECT_EQ(images.GetByIndex(0)->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
    EXPECT_EQ(images.GetByIndex(1)->GetImageStatus(), VEXMORA_IMAGE_STATUS_GENDC_DECODING_INVALID);
    EXPECT_EQ(*static_cast<uint8_t*>(images.GetByIndex(1)->GetData()), 0x80) << "what has arrived, not the container's header";
    // Even a container cut down to one byte gives an image, marked as invalid, instead of an
    // exception.
    for (const size_t size : {300, 57, 1}) {
        images = sendCut(size);
        EXPECT_EQ(images.GetByIndex(0)->GetImageStatus(), VEXMORA_IMAGE_STATUS_GENDC_DECODING_INVALID) << size;
        EXPECT_TRUE(images.GetByIndex(0)->IsIncomplete()) << size;
    }

    Bytes tooHigh = whole; // the first image's last row would be bytes of the second
    // One row more makes 5 rows of 8 pixels, 40 bytes where the image has 32. The file is as long
    // as before, so the size of the whole doesn't give the mistake away.
    ++tooHigh[128 + 44];
    WriteFile(file, tooHigh);
    const ImagePtr image = Grab(container);
    EXPECT_EQ(image->GetImageStatus(), VEXMORA_IMAGE_STATUS_GENDC_DECODING_INVALID);
    EXPECT_TRUE(image->IsIncomplete());
    EXPECT_EQ(GetFailure([&] { image->Save(file.c_str()); }), "-1013 The image data of the GenDC container is incomplete.");
}

/// The chunk data of a container is a part of its own, read from its end.
TEST_F(UsbStreamTest, ReadsTheChunkDataOfAContainer)
{
    camera->ChunkModeActive->SetValue(true);
    const std::string file = folder.Path("chunks.gendc");
    Grab("ChunkExposureTime=77")->Save(file.c_str());
    // The height is changed between acquisitions, so that the next start works with the new size.
    camera->EndAcquisition();
    camera->Height->SetValue(32); // the container needs more room than its image
    const std::string container = "19=11 file=" + file;
    EXPECT_EQ(Grab(container)->GetImageStatus(), VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID) << "the camera says it sends none";
    camera->EndAcquisition();

    // The simulator changes the value behind the back of the node map, which may still hold the
    // old one; hence the call that invalidates its nodes.
    simulate("set SimU3V/Cam0/remote GenDCStreamingStatus On");
    camera->GetNodeMap().InvalidateNodes();
    const ImagePtr image = Grab(container);
    EXPECT_EQ(image->GetImageStatus(), VEXMORA_IMAGE_STATUS_NO_ERROR);
    // Nothing was changed for this frame: 77 comes from the file, where the first grab was saved
    // with its chunks.
    EXPECT_EQ(image->GetChunkData().GetExposureTime(), 77);
    EXPECT_EQ(image->GetChunkData().GetFrameID(), 1);
}
