/*
 * Checks the life of an image: who owns its pixels, when a buffer goes back to its stream or
 * client, and what resetting, copying, saving and checksums do at their limits. Buffers come from
 * three places, namely a stream through a lease, the client's own memory, or the image itself, and
 * the rules differ for each. Helpers stand in for the stream and for the client's release handler
 * and record each call. Many cases set the implementation's fields directly to reach states that
 * the public interface does not offer in one step.
 */
#include <tests/image/Support.h>

#include <image/ChunkDataImpl.h>
#include <tests/support/Sharing.h>
#include <vexmora/EventHandlers.h>
#include <vexmora/ImageList.h>

#include <algorithm>
#include <numeric>
#include <thread>

namespace {

/// A stream's buffer that counts how often it was given back.
struct CountingLease : BufferLease
{
    uint64_t GetHandle() const override { return 77; }
    void Release() override
    {
        // Counted before the refusal, so a release that throws is counted too.
        ++released;
        if (refuses)
            throw Exception(1, "", "", "Could not queue buffer ", VEXMORA_ERR_IO);
    }
    int released = 0;
    bool refuses = false;
};

// An image of one row that lies in a stream's buffer, with one byte per pixel. The image looks at
// `memory` and does not copy it, so a test can change the bytes afterwards and the image sees it.
// Members are destroyed in reverse order, so the image goes before the memory it looks at.
struct StreamImage
{
    explicit StreamImage(size_t size = 8)
        : memory(size)
        , lease(std::make_shared<CountingLease>())
        , image(ImagePtrInternal(ImageInternal::Make()))
    {
        ImageImpl& impl = ImageInternal::GetImpl(image);
        impl.AttachStreamBuffer(lease, memory, nullptr);
        impl.geometry.width = size;
        impl.geometry.height = 1;
        impl.geometry.tlPixelFormat = 0x01080001;
        impl.geometry.tlPixelFormatNamespace = TL_PIXEL_FORMAT_NAMESPACE_GEV;
        // Works from the geometry, so it has to come after the fields above are set.
        impl.DeriveDescription();
        impl.info.dataSize = impl.info.validPayloadSize = size;
    }
    ImageImpl& GetImpl() { return ImageInternal::GetImpl(image); }

    Bytes memory;
    std::shared_ptr<CountingLease> lease;
    ImagePtr image;
};

// Calls Release again from inside the notification. If the image still held its registration
// during the call, the handler would run three times and `buffers` would hold three entries. The
// test expects one.
struct ReleaseHandler : ImageReleaseEvent
{
    void OnImageReleaseEvent(void* buffer) override
    {
        buffers.push_back(buffer);
        if (buffers.size() < 3) // one that is called again and again has to come to an end
            image->Release();
    }
    ImagePtr image;
    std::vector<void*> buffers;
};

} // namespace

TEST(Image, ReleaseGivesTheStreamItsBufferBackOnce)
{
    StreamImage held;
    EXPECT_TRUE(held.image->IsInUse());
    EXPECT_EQ(held.image->GetID(), 77U);
    held.image->Release();
    // Neither this second call nor the destruction below may hand the buffer back again, as the
    // stream could already be filling it with another picture.
    held.image->Release();
    EXPECT_FALSE(held.image->IsInUse());
    held.image = ImagePtr();
    EXPECT_EQ(held.lease->released, 1);

    StreamImage dropped;
    // Without a call to Release, the destruction of the last reference has to return the buffer.
    dropped.image = ImagePtr();
    EXPECT_EQ(dropped.lease->released, 1);
}

TEST(Image, AFailedReleaseIsReportedButNotByTheDestructor)
{
    StreamImage image;
    image.lease->refuses = true;
    EXPECT_EQ(GetFailure([&] { image.image->Release(); }), "-1010 Could not queue buffer ");

    StreamImage dropped;
    dropped.lease->refuses = true;
    // The empty pointer drops the last reference, so the destructor runs into the refusal.
    // Destructors are noexcept by default, and an exception leaving one would end the process, so
    // the failure has to stay inside.
    EXPECT_NO_THROW(dropped.image = ImagePtr());
}

TEST(Image, NothingReadsABufferThatWasGivenBack)
{
    Folder folder;
    StreamImage released;
    ImageImpl& impl = released.GetImpl();
    // Without this flag CheckCRC would fail earlier, with the message that there is no checksum,
    // and the missing buffer would not be what is tested.
    impl.info.hasCRC = true;
    impl.info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    released.image->Release();
    const std::string gone = "-1013 Image buffer not available.";
    EXPECT_EQ(GetFailure([&] { impl.Pixels(); }), gone);
    EXPECT_EQ(GetFailure([&] { released.image->Save((folder.Path("a.raw")).c_str()); }), gone);
    EXPECT_EQ(GetFailure([&] { released.image->Save((folder.Path("a.png")).c_str()); }),
              "-1013 Buffer not available when deep copying image.");
    EXPECT_EQ(GetFailure([&] { released.image->Save((folder.Path("a.gendc")).c_str()); }), gone);
    // This format reports a general failure to save with -1001, where the others name the missing
    // buffer with -1013.
    EXPECT_EQ(GetFailure([&] { released.image->Save((folder.Path("a.si")).c_str()); }), "-1001 Failed to save image to file");
    EXPECT_EQ(GetFailure([&] { released.image->CheckCRC(); }), "-1013 Image buffer not available when checking CRC.");
    EXPECT_EQ(GetFailure([&] { Image::Create(released.image); }), "-1013 Buffer not available when deep copying image.");
}

TEST(Image, SavingAReleasedImageLeavesAnEarlierFileAlone)
{
    Folder folder;
    StreamImage released;
    released.GetImpl().info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    released.image->Release();
    ImageList list;
    // The valid image comes first, so a list that wrote entry by entry into the target would have
    // destroyed the earlier file before it met the released one.
    list.Add(MakeImage(2, 2, PixelFormat_Mono8));
    list.Add(released.image);
    const Bytes earlier = {1, 2, 3};
    for (const std::string name : {"a.si", "a.gendc", "a.raw", "a.png", "list.sil", "list.gendc"}) {
        const std::string path = folder.Path(name);
        WriteFile(path, earlier);
        // Only that saving fails matters here, since the texts differ by format. GetFailure gives
        // an empty string when nothing was thrown.
        EXPECT_NE(GetFailure([&] { name.starts_with("list") ? list.Save(path.c_str()) : released.image->Save(path.c_str()); }),
                  "");
        EXPECT_EQ(ReadFile(path), earlier) << name;
    }
}

TEST(Image, TwinsGiveTheirBufferBackTogether)
{
    StreamImage first;
    const ImagePtr second = ImagePtrInternal(ImageInternal::Make());
    // Both images now refer to one stream buffer. It goes back to the stream when the last of them
    // is released, and until then the other one can still read its pixels.
    ImageInternal::GetImpl(second).ShareStreamImage(first.GetImpl());
    first.image->Release();
    EXPECT_EQ(first.lease->released, 0);
    EXPECT_EQ(GetPixels(second), first.memory);
    second->Release();
    EXPECT_EQ(first.lease->released, 1);
}

TEST(Image, TellsTheClientThatItsMemoryIsFree)
{
    ReleaseHandler handler;
    const ImagePtr image = handler.image = MakeImage(2, 2, PixelFormat_Mono8);
    ImageImpl& impl = ImageInternal::GetImpl(image);
    int memory = 0;
    // The refused registration must leave nothing behind, because the handler is registered
    // properly next and may be called only once.
    EXPECT_EQ(GetFailure([&] { impl.RegisterImageReleaseEvent(handler, nullptr); }),
              "-1009 Buffer to be released cannot be null");
    impl.RegisterImageReleaseEvent(handler, &memory);
    // A registered handler is enough to mark the image as in use, even with no stream buffer
    // attached.
    EXPECT_TRUE(image->IsInUse());
    image->Release();
    image->Release();
    // Two calls to Release, plus the one the handler makes itself, lead to a single notification
    // with the registered pointer.
    EXPECT_EQ(handler.buffers, std::vector<void*>{&memory});
    EXPECT_FALSE(image->IsInUse());
}

TEST(Image, ResetGivesPackedPixelsOfTheWantedSize)
{
    struct Case
    {
        PixelFormatEnums format;
        uint64_t width;
        uint64_t stride;
    };
    ImagePtr image = Image::Create();
    // The stride is width times bits per pixel divided by 8, rounded down. Three pixels of 12 bits
    // are 36 bits and give 4, three of 48 bits give 18. The last width is 2^25 + 3, which a float
    // cannot hold, and 33554435 * 12 / 8 is 50331652.5, so 50331652 is expected.
    for (const Case& expected : {Case{PixelFormat_Mono8, 5, 5}, Case{PixelFormat_Mono12p, 3, 4}, Case{PixelFormat_RGB16, 3, 18},
                                 Case{PixelFormat_Mono12p, 33554435, 50331652}}) { // past the precision of a float
        image->ResetImage(expected.width, 2, 7, 9, expected.format);
        EXPECT_EQ(image->GetStride(), expected.stride);
        EXPECT_EQ(image->GetBufferSize(), 2 * expected.stride);
        EXPECT_EQ(image->GetYOffset(), 9U);
        EXPECT_NE(image->GetData(), nullptr);
    }
}

TEST(Image, ARefusedResetChangesNothing)
{
    uint8_t memory[6] = {};
    const uint64_t huge = uint64_t(1) << 62;
    const std::string unable = "Unable to reset image.";
    const std::string unsupported = unable + " Unsupported compressed pixel format.";
    struct Case
    {
        uint64_t width, height;
        PixelFormatEnums format;
        // Pointer, payload type and size. Left empty, the image provides the memory itself. A size
        // without a pointer is refused, and so is a size that does not match the dimensions, such
        // as 6 bytes for the 4 that 2 x 2 pixels of Mono8 need.
        ImageImpl::ClientBuffer buffer;
        std::string failure;
    };
    const Case cases[] = {
        {0, 2, PixelFormat_Mono8, {}, "-1009 " + unable + "Invalid parameter Width = 0."},
        {2, 0, PixelFormat_Mono8, {}, "-1009 " + unable + "Invalid parameter Height = 0."},
        {2, 2, PixelFormat_Mono8, {nullptr, TL_PAYLOAD_TYPE_IMAGE, 4}, "-1009 Parameter is not initialized. pData is NULL."},
        {2, 2, PixelFormat_LLCMono8, {}, "-3004 " + unsupported},
        {2, 2, PixelFormat_JPEGColor8, {}, "-1003 " + unsupported},
        {2, 2, PixelFormat_Mono8, {memory, TLPayloadType(2), 4}, "-1003 " + unable + " Invalid parameter dataPayloadType = 2."},
        {2, 2, PixelFormat_Mono8, {nullptr, TL_PAYLOAD_TYPE_JPEG, {}}, "-3004 Unable to create compressed image with no data."},
        {2,
         2,
         PixelFormat_RGBa10,
         {},
         "-1003 The input pixel format is not supported for conversion to the desired output format."},
        {2,
         2,
         PixelFormat_Mono8,
         {memory, TL_PAYLOAD_TYPE_IMAGE, 6},
         "-1009 Provided datasize not expected for given image dimensions.Invalid parameter dataSize = 6 Expected value = 4."},
        {huge, huge, PixelFormat_Mono8, {}, "-1009 " + unable + "Invalid parameter Width = 0."},
    };
    // One image goes through all the cases, and its pixels are compared after each, so a case that
    // damaged it is named at once. The last case multiplies 2^62 by 2^62, which wraps to 0 in 64
    // bits. It has to be refused instead of passing as a tiny image.
    ImagePtr image = MakeImage(4, 2, PixelFormat_Mono8);
    const Bytes before = GetPixels(image);
    for (const Case& refused : cases) {
        EXPECT_EQ(GetFailure([&] {
                      ImageInternal::GetImpl(image).ResetImage(refused.width, refused.height, 0, 0, refused.format,
                                                               refused.buffer);
                  }),
                  refused.failure);
        EXPECT_EQ(GetPixels(image), before);
    }

    // Memory that belongs to a stream cannot be reshaped until the image has been released.
    StreamImage held;
    EXPECT_EQ(GetFailure([&] { held.image->ResetImage(2, 2, 0, 0, PixelFormat_Mono8); }), "-1013 Buffer is in use by system.");
}

TEST(Image, WrapsMemoryOfTheClient)
{
    Bytes memory(12, 5);
    ImagePtr image = Image::Create(4, 3, 0, 0, PixelFormat_Mono8, memory.data());
    EXPECT_EQ(image->GetData(), memory.data());
    // 4 x 4 pixels need 16 bytes and the client gave 12. The 3 x 2 pixels of 16 bits below need
    // exactly 12, so they stay in the same memory.
    EXPECT_EQ(GetFailure([&] { image->ResetImage(4, 4, 0, 0, PixelFormat_Mono8); }),
              "-1013 User-managed destination image buffer size is too small.");
    image->ResetImage(3, 2, 0, 0, PixelFormat_Mono16);
    EXPECT_EQ(image->GetData(), memory.data());

    // 400 x 300 pixels would need 120000 bytes, but for compressed data the size comes from the
    // last argument and not from the dimensions.
    ImagePtr compressed =
        Image::Create(400, 300, 0, 0, PixelFormat_Mono8, memory.data(), TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED, 12);
    EXPECT_TRUE(compressed->IsCompressed());
    EXPECT_EQ(compressed->GetImageSize(), 12U);
    // A later reset with plain memory has to clear the compressed state too.
    compressed->ResetImage(4, 3, 0, 0, PixelFormat_Mono8, memory.data());
    EXPECT_FALSE(compressed->IsCompressed());
}

TEST(Image, ItsOwnPixelsCanBeGivenAnotherFormat)
{
    const ImagePtr image = MakeImage(64, 2, PixelFormat_Mono8);
    const Bytes pixels = GetPixels(image);
    // The image is handed the memory it already owns. It must not free or clear that memory while
    // taking it over, or the pixels compared below would be lost.
    image->ResetImage(64, 2, 0, 0, PixelFormat_BayerRG8, image->GetData());
    EXPECT_EQ(GetPixels(image), pixels);
    // From now on the memory counts as the client's, but its limit is still known: 64 x 2 pixels
    // of 16 bits need 256 bytes and there are 128.
    EXPECT_EQ(GetFailure([&] { image->ResetImage(64, 2, 0, 0, PixelFormat_Mono16, image->GetData()); }),
              "-1013 User-managed destination image buffer size is too small.");
}

TEST(Image, CopiesAreIndependentAndKeepEverything)
{
    ImagePtr image = MakeImage(4, 2, PixelFormat_Mono8);
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.info.frameID = 300;
    impl.info.serialNumber = "S1";
    impl.info.hasChunkData = true;
    impl.EditChunkData().SerialData = {1, 2, 3};

    const ImagePtr copy = Image::Create(image);
    EXPECT_EQ(copy->GetFrameID(), 300U);
    EXPECT_EQ(copy->GetSerialNumber(), "S1");
    EXPECT_EQ(copy->GetPixelFormatName(), "Mono8");
    const Bytes pixels = GetPixels(image);
    const uint8_t* serialData = copy->GetChunkData().GetSerialData();
    EXPECT_NE(serialData, image->GetChunkData().GetSerialData());
    // The source goes away first, so the comparisons below read only what the copy holds for
    // itself, including the chunk data behind `serialData`.
    image = ImagePtr();
    EXPECT_EQ(GetPixels(copy), pixels);
    EXPECT_EQ(Bytes(serialData, serialData + 3), (Bytes{1, 2, 3}));

    EXPECT_EQ(GetFailure([&] { copy->DeepCopy(copy); }), "-1009 Destination image is same as source.");
    EXPECT_EQ(GetFailure([&] { copy->DeepCopy(ImagePtr()); }), "-1015 NULL pointer dereferenced.");
}

TEST(Image, CopiesIntoMemoryOfTheClientOnlyWhatFits)
{
    StreamImage source(20); // chunk data follows the 8 pixels
    // The image is now only the first 8 of the 20 bytes, while the payload sizes still say 20. The
    // copy has to go by the image size, or it would write past the client's 10 bytes.
    source.GetImpl().geometry.width = source.GetImpl().geometry.stride = source.GetImpl().geometry.imageSize = 8;
    std::iota(source.memory.begin(), source.memory.end(), uint8_t(0));

    Bytes memory(10, 0xEE);
    const ImagePtr copy = Image::Create(8, 1, 0, 0, PixelFormat_Mono8, memory.data());
    copy->DeepCopy(source.image);
    // The last two bytes lie behind the image and must keep their filling.
    EXPECT_EQ(memory, (Bytes{0, 1, 2, 3, 4, 5, 6, 7, 0xEE, 0xEE}));
    EXPECT_EQ(copy->GetValidPayloadSize(), 8U);

    // Again 8 bytes, but in another shape. The client's image is not reshaped to fit, so an equal
    // size is not enough.
    const ImagePtr other = Image::Create(4, 2, 0, 0, PixelFormat_Mono8, memory.data());
    EXPECT_EQ(GetFailure([&] { other->DeepCopy(source.image); }),
              "-1009 User-managed destination image dimensions are incorrect. Current image W x H = 4 x 2. "
              "Expected image W x H = 8 x 1.");
    // The width is wrong as well, yet the message speaks of the format, so that is compared before
    // the dimensions.
    const ImagePtr mono16 = Image::Create(4, 1, 0, 0, PixelFormat_Mono16, memory.data());
    EXPECT_EQ(GetFailure([&] { mono16->DeepCopy(source.image); }),
              "-1009 The image pixel format for the user-managed destination image is incorrect. Expected pixel format: Mono8");
}

/// As a picture of a line-scan camera does.
TEST(Image, ScrollsInItsMemory)
{
    constexpr uint64_t width = 1000, height = 300, lines = 7;
    for (const bool isUpwards : {true, false}) {
        const ImagePtr all = MakeImage(width, height + lines, PixelFormat_Mono8);
        // Both images are windows into the memory of `all`, shifted by 7 rows, so 293 of their 300
        // rows overlap. A copy upwards has to start with the first row and a copy downwards with
        // the last, or rows would be overwritten before they were read.
        const auto rowsFrom = [&](uint64_t first) {
            return Image::Create(width, height, 0, 0, PixelFormat_Mono8, static_cast<uint8_t*>(all->GetData()) + first * width);
        };
        const ImagePtr source = rowsFrom(isUpwards ? lines : 0), destination = rowsFrom(isUpwards ? 0 : lines);
        // Taken beforehand, because the copy changes most of the source.
        const Bytes expected = GetPixels(source);
        Shared([&] { destination->DeepCopy(source); });
        EXPECT_TRUE(GetPixels(destination) == expected) << isUpwards;
    }
}

TEST(Image, ChecksItsData)
{
    StreamImage image(9);
    std::copy_n("123456789", 9, image.memory.begin());
    EXPECT_EQ(GetFailure([&] { image.image->CheckCRC(); }), "-1001 Image does not contain CRC checksum.");
    image.GetImpl().info.hasCRC = true;
    // The well-known check value of CRC-32 for the digits 1 to 9. One flipped bit below must
    // change the result.
    image.GetImpl().info.crc = 0xCBF43926;
    EXPECT_TRUE(image.image->CheckCRC());
    image.memory[3] ^= 1;
    EXPECT_FALSE(image.image->CheckCRC());
    // The size now claims 1000 bytes where the buffer has 9. The answer has to be false, without
    // an exception.
    image.GetImpl().geometry.imageSize = 1000; // what a damaged header may say
    EXPECT_FALSE(image.image->CheckCRC());
}

TEST(Image, RangesFollowThePixelFormat)
{
    const ImagePtr image = MakeImage(2, 2, PixelFormat_Mono8);
    EXPECT_EQ(image->GetDataAbsoluteMax(), 255);
    // The payload type overrides the maximum of the pixel format, 255 for Mono8, and a maximum
    // stored in the image, as set below, overrides both.
    ImageInternal::GetImpl(image).info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1;
    EXPECT_EQ(image->GetDataAbsoluteMax(), 16383);
    ImageInternal::GetImpl(image).info.dataAbsoluteMax = 200.0F;
    EXPECT_EQ(image->GetDataAbsoluteMax(), 200);
}

TEST(Image, ANewImageIsEmpty)
{
    const ImagePtr image = Image::Create();
    EXPECT_EQ(image->GetID(), 0U);
    EXPECT_EQ(image->GetPixelFormat(), 254);
    EXPECT_EQ(image->GetImagePayloadType(), -1);
    EXPECT_FALSE(image->IsInUse());
    EXPECT_EQ(GetFailure([&] { image->GetChunkData(); }), "-1001 Image does not contain chunk data.");
    EXPECT_EQ(GetFailure([&] { image->GetBitsPerPixel(); }), "-1009 Unsupported pixel format namespace.");
    EXPECT_STREQ(Image::GetImageStatusDescription(VEXMORA_IMAGE_STATUS_INCONSISTENT_PACKET_ID),
                 "Image has an inconsistent packet id. ");
    // Goes past both ends of the known values: -1 to 12 have a description of their own, while -2,
    // 13 and 14 do not.
    for (int status = -2; status <= 14; ++status)
        EXPECT_EQ(Image::GetImageStatusDescription(ImageStatus(status)) == std::string("Unknown status."),
                  status == -2 || status >= 13)
            << status;
}
