// What a conversion carries along, what it refuses, gamma, and lists of colour planes.

#include <tests/support/CameraTest.h>

#include <tests/conversion/Images.h>
#include <tests/support/Folder.h>

#include <image/ChunkDataImpl.h>

#include <cmath>
#include <limits>

namespace {

// Sets both the value and the flag, because the tests read them separately:
// GetChunkData().GetWidth() shows which image the data came from, HasChunkData() only whether
// there is any.
void GiveChunkData(const ImagePtr& image, int64_t width)
{
    Inside(image).EditChunkData().Width = width;
    Inside(image).info.hasChunkData = true;
}

// The flag and the status are separate fields, so both are set to make an image look like a
// damaged frame that came from elsewhere.
void MarkIncomplete(const ImagePtr& image, ImageStatus status)
{
    Inside(image).info.incomplete = true;
    Inside(image).info.status = status;
}

// Pairs the two signs of damage so that one comparison catches a result that carries the flag but
// loses the status, or the reverse.
std::pair<bool, ImageStatus> DamageOf(const ImagePtr& image) { return {image->IsIncomplete(), image->GetImageStatus()}; }

ImageList ListOf(std::initializer_list<ImagePtr> images)
{
    ImageList list;
    for (const ImagePtr& image : images)
        list.Add(image);
    return list;
}

class Processor : public testing::Test
{
protected:
    // Returns the text of the failure, or an empty string when the conversion succeeds. The
    // destination pointer is taken by value, so a test can pass a constant or a temporary one, and
    // a change to the pointer itself would not reach the test. Changes to the image behind it
    // would.
    std::string Failure(const ImagePtr& source, ImagePtr into, PixelFormatEnums format)
    {
        return GetFailure([&] { processor.Convert(source, into, format); });
    }

    ImageProcessor processor;
    ImagePtr destination = Image::Create();
};

// Four planes of two pixels each, whose samples tell where they came from: the top hex digit names
// the plane, the middle one the pixel. Plane 3 holds 0x303 and 0x313, so a sample in the wrong
// place of a mosaic can be recognised.
class Planes : public Processor
{
protected:
    static ImagePtr Plane(PixelFormatEnums format, uint16_t first, uint64_t height = 1)
    {
        return ImageOf(2, height, format, BytesOf(Words{first, uint16_t(first + 0x10)}));
    }

    const ImagePtr r = Plane(PixelFormat_R12, 0x101), gr = Plane(PixelFormat_GR12, 0x202), gb = Plane(PixelFormat_GB12, 0x303),
                   b = Plane(PixelFormat_B12, 0x404);
    // This order matches no Bayer tile read row by row, so a mosaic comes out right only if planes
    // are placed by their pixel format and not by their position in the list.
    const ImageList planes = ListOf({gb, r, b, gr});
};

using ConvertedFrames = InitialisedCameraTest;

} // namespace

TEST_F(Processor, CopiesHaveTheirOwnMethod)
{
    EXPECT_EQ(processor.GetColorProcessing(), COLOR_PROCESSING_REPLICATE_2X2);
    processor.SetColorProcessing(COLOR_PROCESSING_WEIGHTED_DIRECTIONAL);
    // Numbers above and below the known methods are refused. The weighted directional method set
    // before must survive both attempts, since the copies made next are expected to have it.
    for (const int bad : {1000, -1})
        EXPECT_EQ(GetFailure([&] { processor.SetColorProcessing(static_cast<ColorProcessingAlgorithm>(bad)); }),
                  "-1009 Invalid color processing method. Please select a specific method.");
    ImageProcessor copy(processor), assigned;
    assigned = processor;
    // The original is changed after copying, so a copy that shared its setting with the original
    // would now report NONE.
    processor.SetColorProcessing(COLOR_PROCESSING_NONE);
    EXPECT_EQ(copy.GetColorProcessing(), COLOR_PROCESSING_WEIGHTED_DIRECTIONAL);
    EXPECT_EQ(assigned.GetColorProcessing(), COLOR_PROCESSING_WEIGHTED_DIRECTIONAL);
}

// Each call uses a new temporary processor, so a number that is read back can only come from state
// that all processors share.
TEST(DecompressionThreads, TheirNumberOutlivesEveryProcessor)
{
    const unsigned before = ImageProcessor().GetNumDecompressionThreads();
    ImageProcessor().SetNumDecompressionThreads(before + 2);
    // Zero is refused with a thrown C string, and the number set just before must remain.
    EXPECT_THROW(ImageProcessor().SetNumDecompressionThreads(0), const char*);
    EXPECT_EQ(ImageProcessor().GetNumDecompressionThreads(), before + 2);
    // The number outlives this test too, so it is put back for the tests that run after it in the
    // same process.
    ImageProcessor().SetNumDecompressionThreads(before);
}

// Converts one source through both overloads. Description, damage and method must arrive in both
// results, but chunk data only in the image that Convert creates itself.
TEST_F(Processor, ResultsCarryTheDescriptionAndOnlyNewOnesTheChunkData)
{
    const ImagePtr source = Image::Create(4, 2, 6, 8, PixelFormat_BayerRG12p, nullptr);
    std::ranges::fill(Inside(source).Pixels(), 0);
    GiveChunkData(source, 77);
    // The reused destination starts with chunk data of its own, so the check below fails both if
    // the old data stays and if the data of the source is copied in.
    GiveChunkData(destination, 1);
    Inside(source).info.frameID = 41;
    MarkIncomplete(source, VEXMORA_IMAGE_STATUS_MISSING_PACKETS);
    processor.SetColorProcessing(COLOR_PROCESSING_BILINEAR);

    const ImagePtr made = processor.Convert(source, PixelFormat_BGR8);
    processor.Convert(source, destination, PixelFormat_BGR8);
    for (const ImagePtr& result : {made, destination}) {
        // The offsets 6 and 8 are those of the source, while the stride belongs to the new format:
        // 4 pixels of 3 bytes make 12.
        EXPECT_EQ(std::tuple(result->GetXOffset(), result->GetYOffset(), result->GetStride(), result->GetFrameID()),
                  std::tuple(6, 8, 12, 41));
        EXPECT_STREQ(result->GetPixelFormatName().c_str(), "BGR8");
        EXPECT_TRUE(result->IsIncomplete());
        EXPECT_EQ(result->GetImageStatus(), VEXMORA_IMAGE_STATUS_MISSING_PACKETS);
        EXPECT_EQ(result->GetColorProcessing(), COLOR_PROCESSING_BILINEAR);
    }
    EXPECT_EQ(made->GetChunkData().GetWidth(), 77);
    EXPECT_FALSE(destination->HasChunkData());
    // The method is recorded in the result only; the source must not be touched by being
    // converted.
    EXPECT_EQ(source->GetColorProcessing(), COLOR_PROCESSING_NONE);
}

// Without a change of format both overloads copy the whole image, so here, unlike in a real
// conversion, a given destination also receives the chunk data.
TEST_F(Processor, TheSameFormatIsACopyWithItsAlpha)
{
    const ImagePtr source = NoiseImage(5, 3, PixelFormat_BGRa8);
    GiveChunkData(source, 77);
    processor.Convert(source, destination, PixelFormat_BGRa8);
    for (const ImagePtr& copy : {processor.Convert(source, PixelFormat_BGRa8), destination}) {
        EXPECT_EQ(BytesOf(copy), BytesOf(source));
        // Equal bytes at a different address: the copy has its own memory and doesn't depend on
        // the buffer of the source.
        EXPECT_NE(copy->GetData(), source->GetData());
        EXPECT_TRUE(copy->HasChunkData());
    }
}

// Every refusal must come before the destination is changed. The same image is offered each time
// and checked once at the end, so damage by any of the four attempts that receive it would show.
TEST_F(Processor, RefusedRequestsLeaveTheDestinationAlone)
{
    const ImagePtr source = NoiseImage(4, 4, PixelFormat_Mono8), own = ImageOf(2, 2, PixelFormat_Mono16);
    // Only the error code is compared here, the first five characters of the text.
    EXPECT_EQ(Failure(source, own, PixelFormat_LLCMono8).substr(0, 5), "-1003");
    EXPECT_EQ(Failure(Image::Create(), own, PixelFormat_BGR8), "-1009 Parameter is not initialized. Input image is NULL.");
    EXPECT_EQ(Failure(ImagePtr(), own, PixelFormat_BGR8), "-1015 NULL pointer dereferenced.");
    EXPECT_EQ(Failure(source, ImagePtr(), PixelFormat_BGR8), "-1015 NULL pointer dereferenced.");
    EXPECT_EQ(own->GetPixelFormat(), PixelFormat_Mono16);
    // Two by two pixels of two bytes are 8 bytes, all still holding the fill value.
    EXPECT_EQ(BytesOf(own), Bytes(8, 0x5A));
}

// What counts is whether the memory overlaps, not whether both pointers name the same object.
// Writing four bytes per pixel over a source that is still being read would destroy it.
TEST_F(Processor, AnImageIsNotConvertedIntoItself)
{
    // The twin is a second Image object copied from the first, so comparing pointers to the
    // objects would not notice that the two belong together.
    const ImagePtr image = NoiseImage(4, 4, PixelFormat_BGR8), twin = ImagePtrInternal(std::make_shared<Image>(*Raw(image)));
    // This view covers bytes 5 to 12 of the 48 bytes of the image. It starts at another address
    // than the image, so comparing the start addresses is not enough either.
    const ImagePtr view = Image::Create(4, 2, 0, 0, PixelFormat_Mono8, Inside(image).GetData() + 5);
    const ImagePtr compressed = CompressWithoutLoss(NoiseImage(4, 4, PixelFormat_Mono8));
    const Bytes before = BytesOf(image);
    // The view is tried as source and as destination, since overlap must be found in both
    // directions. The last pair shows that a compressed source gets the same refusal, although it
    // has to be decoded first.
    for (const auto& [from, to] :
         {std::pair(image, image), {image, twin}, {view, image}, {image, view}, {compressed, compressed}})
        EXPECT_EQ(Failure(from, to, PixelFormat_RGBa8), "-1009 Destination image is same as source.");
    EXPECT_EQ(BytesOf(image), before);
}

// Memory that belongs to the caller can't be reallocated, so format, dimensions and size must
// already be right; otherwise the conversion is refused and no byte is written.
TEST_F(Processor, TheCallersMemoryMustFit)
{
    const ImagePtr source = NoiseImage(4, 4, PixelFormat_Mono8);
    // Exactly one 4 by 4 image of 3 bytes per pixel: 4 * 4 * 3 = 48.
    Bytes memory(48, 0x5A);
    const auto around = [&](uint64_t height, PixelFormatEnums format) {
        return Image::Create(4, height, 0, 0, format, memory.data());
    };
    const ImagePtr tooSmall = around(4, PixelFormat_BGR8);
    // The description still says 4 by 4 BGR8, but the buffer is now one byte short of the 48 it
    // needs.
    Inside(tooSmall).UseBuffer(std::span(memory).first(47));

    EXPECT_EQ(Failure(source, around(4, PixelFormat_RGB8), PixelFormat_BGR8),
              "-1009 The image pixel format for the user-managed destination image is incorrect. Expected pixel format: BGR8");
    EXPECT_EQ(Failure(source, around(3, PixelFormat_BGR8), PixelFormat_BGR8).substr(0, 62),
              "-1009 User-managed destination image dimensions are incorrect.");
    const std::string refusal = "-1013 User-managed destination image buffer size is too small.";
    EXPECT_EQ(Failure(source, tooSmall, PixelFormat_BGR8), refusal);
    // A lossless source whose format stays the same is refused for the size of the buffer, not for
    // its dimensions: three rows of Mono8 hold 12 bytes, the decoded image needs 16.
    EXPECT_EQ(Failure(CompressWithoutLoss(source), around(3, PixelFormat_Mono8), PixelFormat_Mono8), refusal);
    EXPECT_EQ(memory, Bytes(48, 0x5A));
}

// The geometry is falsified after the buffer was made, so the conversion must compare the two
// before it reads. Otherwise it would read behind the end of the buffer.
TEST_F(Processor, ADescriptionThatExceedsItsBufferIsRefused)
{
    // The first two lies are simply too large. The last two aim at overflow: 2^32 * 2^32 is 2^64,
    // which wraps to 0 in 64 bits, and 2^61 pixels of 8 bits are 2^64 bits, which wrap to 0 as
    // well. A size computed without care would then seem to fit.
    const std::function<void(ImageGeometry&)> lies[] = {
        [](ImageGeometry& geometry) { geometry.height += 1; },
        [](ImageGeometry& geometry) { geometry.width += 4; },
        [](ImageGeometry& geometry) { geometry.width = geometry.height = uint64_t(1) << 32; },
        [](ImageGeometry& geometry) { geometry.width = uint64_t(1) << 61; },
    };
    for (const PixelFormatEnums format : {PixelFormat_Mono8, PixelFormat_Mono12p, PixelFormat_BayerRG8, PixelFormat_BayerRG10p,
                                          PixelFormat_BayerRG16, PixelFormat_YUV422_8, PixelFormat_RGB8}) {
        for (const auto& lie : lies) {
            const ImagePtr source = NoiseImage(8, 4, format);
            lie(Inside(source).geometry);
            EXPECT_EQ(Failure(source, destination, PixelFormat_BGRa8), "-1013 The image is larger than its buffer.") << format;
        }
    }
    for (const PixelFormatEnums format : {PixelFormat_Mono8, PixelFormat_BayerRG8}) {
        const ImagePtr source = NoiseImage(8, 4, format);
        // With a stride of 9 the last of the four rows ends at byte 3 * 9 + 8 = 35, but the buffer
        // has only 32. Width and height alone are still correct.
        Inside(source).geometry.stride = 9;
        EXPECT_EQ(Failure(source, destination, PixelFormat_BGR8), "-1013 The image is larger than its buffer.");
    }
}

TEST_F(Processor, PaddingBehindRowsIsSkipped)
{
    for (const PixelFormatEnums format : {PixelFormat_Mono8, PixelFormat_BayerRG8}) {
        const ImagePtr padded = ImageOf(3, 2, format, {10, 20, 0, 30, 40, 0});
        // Narrowing the width leaves the stride at 3, so the third byte of each row becomes
        // padding. The result must equal that of 10, 20, 30, 40 stored without gaps.
        Inside(padded).geometry.width = 2;
        EXPECT_EQ(BytesOf(processor.Convert(padded, PixelFormat_BGR8)),
                  BytesOf(processor.Convert(ImageOf(2, 2, format, {10, 20, 30, 40}), PixelFormat_BGR8)));
    }
}

// Packed rows of one pixel don't end on a byte: four pixels of 12 bits fill 6 bytes, although the
// image size says 4. The last pixel lies in bytes 4 and 5, so it can be read only if the limit is
// the delivered buffer and not the stated size.
TEST_F(Processor, PackedPixelsBehindTheImageSizeCountWhenTheyWereDelivered)
{
    const ImagePtr source = ImageOf(4, 1, PixelFormat_Mono12p, {0xFF}); // six bytes
    ImageGeometry& geometry = Inside(source).geometry;
    geometry.width = geometry.stride = 1;
    geometry.height = geometry.imageSize = 4;
    EXPECT_EQ(BytesOf(processor.Convert(source, PixelFormat_Mono8)), Bytes(4, 255));
}

// Each row gives a method, a source format, a size and the start of the expected failure. The
// limits differ by method, and so do the error codes. YUV 4:2:2 shares its colour between 2 pixels
// and 4:1:1 between 4, so widths of 1 and 6 leave a group incomplete.
TEST_F(Processor, SizesThatAMethodOrASamplingCannotHaveAreRefused)
{
    const std::string failed = "Error converting source image from pixel format ";
    const std::tuple<int, PixelFormatEnums, int, int, std::string> cases[] = {
        {1, PixelFormat_BayerRG8, 5, 4, "-1001 There was an error performing Bayer processing on the image."},
        {1, PixelFormat_BayerRG8, 301, 300, "-1001 There was an error performing Bayer processing on the image."},
        {3, PixelFormat_BayerRG16, 4, 5, "-1001 The color processing encountered an error."},
        {6, PixelFormat_BayerRG8, 4, 5,
         "-3001 Failed on IPP call to restore RGB image from a gray-scale CFA imagestatus: ippStsSizeErr"},
        {6, PixelFormat_BayerRGPolarized8, 4, 4, "-1003 " + failed + "BayerRGPolarized8 to destination image pixel format BGR8."},
        {1, PixelFormat_YUV422_8, 1, 4, "-3004 " + failed},
        {1, PixelFormat_YCbCr411_8, 6, 4, "-3004 " + failed},
    };
    for (const auto& [method, format, width, height, failure] : cases) {
        processor.SetColorProcessing(static_cast<ColorProcessingAlgorithm>(method));
        // Only as much of the message is compared as the row gives, so some rows can stop before
        // the names of the formats.
        EXPECT_EQ(Failure(ImageOf(width, height, format), destination, PixelFormat_BGRa8).substr(0, failure.size()), failure);
    }
    processor.SetColorProcessing(COLOR_PROCESSING_WEIGHTED_DIRECTIONAL);
    // Odd sizes are not refused in general: this method takes 5 by 5, and an empty text means that
    // nothing was thrown.
    EXPECT_EQ(Failure(ImageOf(5, 5, PixelFormat_BayerRG8), destination, PixelFormat_BGRa8), "");
}

// Lossless data cut short doesn't make Convert fail; it yields a result marked incomplete. Because
// the destination is reused, the next whole frame must clear that mark again.
TEST_F(Processor, DamagedLosslessDataMarksTheResultButNotTheNextOne)
{
    const ImagePtr pixels = NoiseImage(64, 64, PixelFormat_Mono8), whole = CompressWithoutLoss(pixels);
    Bytes payload = BytesOf(whole);
    payload.resize(payload.size() - 100);
    const ImagePtr damaged = CompressedImage(64, 64, PixelFormat_LLCMono8, payload);
    for (const PixelFormatEnums format : {PixelFormat_BGR8, PixelFormat_Mono8}) {
        processor.Convert(damaged, destination, format);
        EXPECT_TRUE(destination->IsIncomplete());
        EXPECT_EQ(destination->GetImageStatus(), VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE);
        processor.Convert(whole, destination, format);
        EXPECT_FALSE(destination->IsIncomplete());
        // Going to Mono8 only unpacks the data, so no method is recorded. Going on to BGR8 records
        // the processor's default.
        EXPECT_EQ(destination->GetColorProcessing(),
                  format == PixelFormat_Mono8 ? COLOR_PROCESSING_NONE : COLOR_PROCESSING_REPLICATE_2X2);
    }
}

// The compressed data is whole here and decodes without error, so the damage is known only from
// the mark on the source. Decoding must not replace that mark with its own success, in either
// overload.
TEST_F(Processor, ADamagedLosslessFrameThatStillDecodesStaysDamaged)
{
    const ImagePtr frame = CompressWithoutLoss(NoiseImage(64, 64, PixelFormat_Mono8));
    MarkIncomplete(frame, VEXMORA_IMAGE_STATUS_CRC_CHECK_FAILED);
    for (const PixelFormatEnums format : {PixelFormat_BGR8, PixelFormat_Mono8}) {
        processor.Convert(frame, destination, format);
        EXPECT_EQ(DamageOf(destination), DamageOf(frame)) << format;
        EXPECT_EQ(DamageOf(processor.Convert(frame, format)), DamageOf(frame)) << format;
    }
}

TEST_F(Processor, AJpegStreamFromAContainerIsDecodedToMono8)
{
    const Folder folder;
    const ImagePtr grey = ImageOf(16, 16, PixelFormat_Mono8, {128});
    grey->Save(folder.Path("a.jpg").c_str());
    const ImagePtr stream = CompressedImage(16, 16, PixelFormat_JPEGMono8, ReadBytes(folder.Path("a.jpg")));
    // Asking for the compressed format itself copies the stream without decoding it.
    processor.Convert(stream, destination, PixelFormat_JPEGMono8);
    EXPECT_EQ(BytesOf(destination), BytesOf(stream));

    Inside(stream).geometry.tlPixelFormat = grey->GetTLPixelFormat(); // a container names the format of the decoded pixels
    processor.Convert(stream, destination, PixelFormat_Mono8);
    EXPECT_EQ(destination->GetPixelFormat(), PixelFormat_Mono8);
    // JPEG loses detail in general, but an even area of 128 comes back exactly, so the decoded
    // pixels can be compared with the original.
    EXPECT_EQ(BytesOf(destination), BytesOf(grey));
}

/// However it came: from a client, from a camera that gives the format of the pixels, from a file.
TEST_F(Processor, AJpegStreamIsDecodedThoughItsImageHasTheFormatOfItsPixels)
{
    const Folder folder;
    for (const auto& [plain, compressed] :
         {std::pair(PixelFormat_Mono8, PixelFormat_JPEGMono8), {PixelFormat_RGB8, PixelFormat_JPEGColor8}}) {
        NoiseImage(40, 34, plain)->Save(folder.Path("a.jpg").c_str());
        Bytes stream = ReadBytes(folder.Path("a.jpg"));
        const ImagePtr wrapped = Image::Create(40, 34, 0, 0, plain, stream.data(), TL_PAYLOAD_TYPE_JPEG, stream.size());
        ListOf({wrapped}).Save(folder.Path("a.gendc").c_str());
        wrapped->Save(folder.Path("a.si").c_str());
        // The same stream in four wrappings: the caller's memory with a JPEG payload type, a
        // compressed image that states the plain format, and both kinds of file read back.
        for (const ImagePtr& image : {wrapped, CompressedImage(40, 34, plain, stream),
                                      Image::Load(folder.Path("a.gendc").c_str()), Image::Load(folder.Path("a.si").c_str())}) {
            Inside(image).info.frameID = 41;
            for (const PixelFormatEnums format : {PixelFormat_Mono8, PixelFormat_RGB8, PixelFormat_BGRa8}) {
                // The reference is the same stream under its proper compressed format, so losses
                // from the JPEG encoding are the same on both sides and can't cause a difference.
                const Bytes pixels = BytesOf(processor.Convert(CompressedImage(40, 34, compressed, stream), format));
                processor.Convert(image, destination, format);
                EXPECT_TRUE(BytesOf(destination) == pixels) << plain << " to " << format;
                EXPECT_TRUE(BytesOf(processor.Convert(image, format)) == pixels) << plain << " to " << format;
                // The result must keep the frame ID but no longer call itself compressed, since it
                // now holds plain pixels.
                EXPECT_EQ(std::tuple(destination->GetFrameID(), destination->IsCompressed()), std::tuple(41, false));
            }
        }
    }
}

// Two kinds of failure are told apart by status: -7 for a stream that lacks its last 40 bytes, -4
// for bytes that are no JPEG or a stream that contradicts its image. A height one row too small is
// refused as well, not cropped, and a plain format such as Mono12 gives the same statuses as a
// compressed one.
TEST_F(Processor, JpegStreamsMustBeWholeAndWhatTheirImageSays)
{
    Bytes cut = Jpeg12();
    cut.resize(cut.size() - 40);
    const std::pair<ImagePtr, std::string> cases[] = {
        {CompressedImage(jpegWidth, jpegHeight, PixelFormat_R12_Jpeg, cut), "-7"},
        {CompressedImage(jpegWidth, jpegHeight, PixelFormat_JPEGMono8, Noise(500)), "-4"},
        {CompressedImage(jpegWidth, jpegHeight, PixelFormat_Mono8, Noise(500)), "-4"},
        {CompressedImage(jpegWidth, jpegHeight, PixelFormat_Mono12, cut), "-7"},
        {CompressedImage(jpegWidth, jpegHeight - 1, PixelFormat_R12_Jpeg, Jpeg12()), "-4"},
        {CompressedImage(jpegWidth + 1, jpegHeight, PixelFormat_R12_Jpeg, Jpeg12()), "-4"},
        {CompressedImage(jpegWidth, jpegHeight, PixelFormat_JPEGColor8, Jpeg12()), "-4"},
    };
    for (const auto& [source, status] : cases)
        EXPECT_EQ(Failure(source, destination, PixelFormat_BGR8), "-3009 Failed on JPEG decompression call. Status: " + status);
}

// Decoding has to write into the given memory, two bytes per pixel, and leave the pointer as it
// was. The image must not take over the compressed state of its source.
TEST_F(Processor, TheCallersMemoryIsNotMarkedCompressed)
{
    Bytes memory(2 * jpegWidth * jpegHeight);
    ImagePtr own = Image::Create(jpegWidth, jpegHeight, 0, 0, PixelFormat_Mono16, memory.data());
    processor.Convert(CompressedImage(jpegWidth, jpegHeight, PixelFormat_B12_Jpeg, Jpeg12()), own, PixelFormat_Mono16);
    EXPECT_EQ(own->GetData(), memory.data());
    EXPECT_FALSE(own->IsCompressed());
}

TEST_F(ConvertedFrames, ABufferOfAStreamIsNeitherOverwrittenNorReadAfterItsRelease)
{
    const ImageProcessor processor;
    camera->BeginAcquisition();
    ImagePtr frame = camera->GetNextImage(std::chrono::milliseconds(patience).count());
    const uint64_t width = frame->GetWidth();
    // A frame that still belongs to the stream can be read but not written: it is refused as a
    // destination and accepted as a source on the next call.
    EXPECT_EQ(GetFailure([&] { processor.Convert(NoiseImage(4, 4, PixelFormat_Mono8), frame, PixelFormat_BGR8); }),
              "-1013 Buffer is in use by system.");
    EXPECT_EQ(processor.Convert(frame, PixelFormat_BGR8)->GetWidth(), width);

    frame->Release();
    const std::string gone = "-1013 Image buffer not available when converting image.";
    EXPECT_EQ(GetFailure([&] { processor.Convert(frame, PixelFormat_BGR8); }), gone);
    // The same frame four times would also be a duplicate, but the missing buffer is reported
    // first.
    EXPECT_EQ(GetFailure([&] { processor.Convert(ListOf({frame, frame, frame, frame}), PixelFormat_BGR8); }), gone);
    EXPECT_EQ(GetFailure([&] { processor.ApplyGamma(frame, 2); }), "-1013 Buffer not available when deep copying image.");
}

// A sample becomes max * (sample / max)^(1 / gamma), or with the inverse flag ^gamma, rounded. For
// Mono8 and gamma 2, 64 gives 255 * sqrt(64 / 255) = 127.7, so 128. The maximum follows the
// format: 4095 for Mono12 and 1023 for RGB10, though both are stored in 16 bits. Alpha stays as it
// is, and a gamma that is not a number gives 0.
TEST_F(Processor, GammaBendsSamplesOverTheRangeOfTheirFormat)
{
    const float nothing = std::numeric_limits<float>::quiet_NaN();
    const std::tuple<PixelFormatEnums, float, bool, Bytes, Bytes> cases[] = {
        {PixelFormat_Mono8, 2, false, {0, 1, 64, 255}, {0, 16, 128, 255}},
        {PixelFormat_RGB8, 2, true, {128, 0, 16}, {64, 0, 1}},
        {PixelFormat_BGRa8, 2, false, {64}, {128, 128, 128, 64}},
        {PixelFormat_Mono16, 2, false, BytesOf(Words{16384}), BytesOf(Words{32768})},
        {PixelFormat_Mono16, 1, false, Noise(8), Noise(8)},
        {PixelFormat_Mono12, 2, false, BytesOf(Words{1024, 4095}), BytesOf(Words{2048, 4095})},
        {PixelFormat_RGB10, 2, false, BytesOf(Words{256}), BytesOf(Words{512})},
        {PixelFormat_Mono16, 12, true, BytesOf(Words{32768, 100}), BytesOf(Words{16, 0})},
        {PixelFormat_Mono8, nothing, false, {7}, {0}},
    };
    for (const auto& [format, gamma, inverse, before, after] : cases) {
        const ImagePtr source = ImageOf(4, 2, format, before);
        // A checksum of the source would not fit the changed samples, so the result must not claim
        // to have one.
        Inside(source).info.hasCRC = true;
        processor.ApplyGamma(source, destination, gamma, inverse);
        EXPECT_EQ(BytesOf(destination), BytesOf(ImageOf(4, 2, format, after))) << format;
        EXPECT_EQ(BytesOf(processor.ApplyGamma(source, gamma, inverse)), BytesOf(destination));
        EXPECT_EQ(BytesOf(source), BytesOf(ImageOf(4, 2, format, before)));
        EXPECT_FALSE(destination->HasCRC());
    }
}

// What decides is the bits per pixel in memory: Mono12p is refused with 12, while Mono12, stored
// in 16 bits, is accepted in the test above. The last case has an accepted depth of 8, so it is
// the compressed payload that makes it fail.
TEST_F(Processor, GammaRefusesOtherDepthsAndCompressedData)
{
    Bytes payload(3);
    const std::pair<ImagePtr, std::string> cases[] = {
        {ImageOf(4, 2, PixelFormat_Mono12p), "12"},
        {ImageOf(4, 2, PixelFormat_Mono32f), "32"},
        {ImageOf(4, 2, PixelFormat_YUV411Packed), "0"},
        {Image::Create(40, 20, 0, 0, PixelFormat_Mono8, payload.data(), TL_PAYLOAD_TYPE_JPEG, payload.size()), "8"},
    };
    for (const auto& [source, bits] : cases)
        EXPECT_EQ(GetFailure([&, source = source] { processor.ApplyGamma(source, 2); }),
                  "-1009 Unable to do gamma adjustment for " + bits + ".000000 bit images.");
}

// Two by one pixels from each of four planes make a 4 by 2 mosaic. For BayerRG12 the first row
// takes turns between planes 1 and 2, the second between 3 and 4. Other depths shift the 12 bits:
// 0x202 becomes 0x2020 in 16 bits, and 0x303 becomes 0x30 in 8.
TEST_F(Planes, BecomeAMosaicOfAnyTileAndDepth)
{
    const std::pair<PixelFormatEnums, Bytes> cases[] = {
        {PixelFormat_BayerRG12, BytesOf(Words{0x101, 0x202, 0x111, 0x212, 0x303, 0x404, 0x313, 0x414})},
        {PixelFormat_BayerGR16, BytesOf(Words{0x2020, 0x1010, 0x2120, 0x1110, 0x4040, 0x3030, 0x4140, 0x3130})},
        {PixelFormat_BayerGB8, {0x30, 0x40, 0x31, 0x41, 0x10, 0x20, 0x11, 0x21}},
        {PixelFormat_BayerBG8, {0x40, 0x30, 0x41, 0x31, 0x20, 0x10, 0x21, 0x11}},
    };
    for (const auto& [format, mosaic] : cases) {
        processor.Convert(planes, destination, format);
        EXPECT_EQ(std::tuple(destination->GetWidth(), destination->GetHeight(), destination->GetPixelFormat()),
                  std::tuple(4, 2, format));
        EXPECT_EQ(BytesOf(destination), mosaic);
    }
}

TEST_F(Planes, AreDecodedAndDemosaicedByTheProcessorsMethod)
{
    const ImagePtr compressed = CompressedImage(jpegWidth, jpegHeight, PixelFormat_GB12_Jpeg, Jpeg12());
    const auto noise = [](PixelFormatEnums format) { return NoiseImage(jpegWidth, jpegHeight, format, format); };
    const ImagePtr red = noise(PixelFormat_R12), green = noise(PixelFormat_GR12), blue = noise(PixelFormat_B12);
    // The expected picture is built in steps: the JPEG plane is decoded first, then all four are
    // joined to a 16-bit mosaic, which is demosaiced below. Converting the list directly must give
    // the same bytes.
    const ImagePtr mosaic =
        processor.Convert(ListOf({red, green, processor.Convert(compressed, PixelFormat_GB12), blue}), PixelFormat_BayerRG16);
    Inside(compressed).info.imageChunkLength = compressed->GetImageSize();
    GiveChunkData(compressed, 2);
    GiveChunkData(blue, 4);

    processor.SetColorProcessing(COLOR_PROCESSING_EDGE_SENSING);
    const ImagePtr picture = processor.Convert(ListOf({red, compressed, green, blue}), PixelFormat_RGB8);
    processor.Convert(ListOf({red, compressed, green, blue}), destination, PixelFormat_RGB8);
    EXPECT_TRUE(BytesOf(picture) == BytesOf(processor.Convert(mosaic, PixelFormat_RGB8)));
    EXPECT_TRUE(BytesOf(destination) == BytesOf(picture));
    // Two planes carry chunk data, with widths 2 and 4. The result has that of the compressed
    // plane, which stands before the blue one in the list.
    EXPECT_EQ(picture->GetChunkData().GetWidth(), 2);
}

TEST_F(Planes, OneDamagedPlaneMarksTheResultButNotTheNextOne)
{
    const ImagePtr damaged = Plane(PixelFormat_B12, 0);
    MarkIncomplete(damaged, VEXMORA_IMAGE_STATUS_MISSING_PACKETS);
    // The damaged plane stands third, so looking only at the first or last plane would miss it.
    const ImageList list = ListOf({r, gr, damaged, gb});
    for (const PixelFormatEnums format : {PixelFormat_BayerRG8, PixelFormat_RGB8}) {
        processor.Convert(list, destination, format);
        EXPECT_EQ(DamageOf(destination), DamageOf(damaged)) << format;
        EXPECT_EQ(DamageOf(processor.Convert(list, format)), DamageOf(damaged)) << format;
        processor.Convert(planes, destination, format);
        EXPECT_EQ(DamageOf(destination), DamageOf(r)) << format;
    }
}

// Runs each conversion once into an empty image and once into a used one. Any difference between
// the two results is something left over from the earlier frame.
TEST_F(Planes, AReusedDestinationShowsNothingOfAnEarlierFrame)
{
    const ImagePtr disparities = NoiseImage(8, 8, PixelFormat_Mono16);
    ImageInfo& info = Inside(disparities).info;
    info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1;
    info.frameID = info.timeStamp = info.streamIndex = info.payloadType = info.chunkLayoutID = 7;
    info.serialNumber = "7";

    const ImagePtr lossless = CompressWithoutLoss(NoiseImage(64, 64, PixelFormat_Mono8));
    const std::function<void(ImagePtr&)> conversions[] = {
        [&](ImagePtr& result) { processor.Convert(lossless, result, PixelFormat_Mono8); },
        [&](ImagePtr& result) { processor.Convert(lossless, result, PixelFormat_BGR8); },
        [&](ImagePtr& result) { processor.Convert(planes, result, PixelFormat_BayerRG16); },
        [&](ImagePtr& result) { processor.Convert(planes, result, PixelFormat_BGR8); },
    };
    for (const auto& convert : conversions) {
        ImagePtr fresh = Image::Create();
        convert(fresh);
        // The destination is filled with the conspicuous frame again in every round, since the
        // conversion before has replaced it. The assertion makes sure that there really is
        // something to clear away.
        processor.Convert(disparities, destination, PixelFormat_Mono16);
        ASSERT_EQ(destination->GetFrameID(), 7U);
        convert(destination);
        const auto describe = [&](const ImagePtr& image) {
            return std::tuple(image->GetFrameID(), image->GetTimeStamp(), image->GetStreamIndex(), image->GetPayloadType(),
                              image->GetImagePayloadType(), image->GetChunkLayoutId(), Inside(image).info.serialNumber,
                              BytesOf(processor.Convert(image, PixelFormat_RGB8)));
        };
        // The difference of the two pointers is the index of the conversion, which tells a failure
        // message which one it was.
        EXPECT_EQ(describe(destination), describe(fresh)) << &convert - conversions;
    }
}

TEST_F(Planes, ListsThatAreNoSetOfPlanesAreRefused)
{
    const std::string duplicate = "-1009 Duplicate images found in the source image list.";
    const ImagePtr tooLarge = Plane(PixelFormat_B12, 0);
    // The two samples fill all 4 bytes of the buffer, so starting one byte later puts the end of
    // the plane outside it.
    Inside(tooLarge).SetDataOffset(1);
    // Each list has one thing wrong. A duplicate is found by pixel format: a different image of
    // the same format is refused just like the same image given twice.
    const std::pair<ImageList, std::string> cases[] = {
        {ListOf({r, gr, gb}), "-1009 Invalid number of images in the source image list. Expected 4 images in the image list."},
        {ListOf({r, gr, gb, ImagePtr()}), "-1009 Parameter is not initialized. srcImage is NULL."},
        {ListOf({r, gr, gb, Image::Create()}), "-1009 The image is not initialized."},
        {ListOf({r, gr, gb, r}), duplicate},
        {ListOf({r, gr, gb, Plane(PixelFormat_R12, 0)}), duplicate},
        {ListOf({r, gr, gb, Plane(PixelFormat_Mono16, 0)}),
         "-3004 Pixel format Mono16 in the image list is not supported for conversion."},
        {ListOf({r, gr, gb, Plane(PixelFormat_B12, 0, 2)}), "-1009 Image row or columns are inconsistent across the image list."},
        {ListOf({r, gr, gb, Plane(PixelFormat_B12_Jpeg, 0)}), "-1009 Pixel format B12_Jpeg is not supported for interleaving."},
        {ListOf({r, gr, gb, tooLarge}), "-1013 The image is larger than its buffer."},
    };
    // Both kinds of target are tried, since a mosaic and a finished picture must refuse a bad list
    // with the same words.
    for (const auto& row : cases)
        for (const PixelFormatEnums format : {PixelFormat_BayerRG8, PixelFormat_RGB8})
            EXPECT_EQ(GetFailure([&] { processor.Convert(row.first, destination, format); }), row.second);
    // After all these refusals the destination still has no memory, so every list was rejected
    // before anything was allocated for it.
    EXPECT_EQ(destination->GetData(), nullptr);

    ImagePtr aPlane = r;
    EXPECT_EQ(GetFailure([&] { processor.Convert(planes, aPlane, PixelFormat_BayerRG8); }),
              "-1009 Destination image is same as source.");
    EXPECT_EQ(GetFailure([&] { processor.Convert(planes, PixelFormat_Mono12); }),
              "-3004 Pixel format Mono12 is not supported as a destination pixel format for conversion.");
}

// The stated size is 2^24 * 2^24 = 2^48 bytes of pixels against 100 bytes of data. It must be
// refused by comparing the two, because memory for the decoded image could not be provided.
TEST(Conversion, RefusesCompressedImagesOfASizeThatTheirDataCannotHold)
{
    std::vector<uint8_t> data(100);
    for (const TLPayloadType type : {TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED, TL_PAYLOAD_TYPE_JPEG_COMPRESSED}) {
        const ImagePtr image = Image::Create(1 << 24, 1 << 24, 0, 0, PixelFormat_Mono8, data.data(), type, data.size());
        ExpectFailure(VEXMORA_ERR_INVALID_BUFFER, "larger than its buffer",
                      [&] { ImageProcessor().Convert(image, PixelFormat_RGB8); });
    }
}
