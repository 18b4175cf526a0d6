// Files of the library's own formats, byte for byte: other installations read and write them too.

#include <tests/image/Support.h>

#include <core/PixelFormats.h>
#include <image/ChunkDataImpl.h>
#include <image/InferenceBoundingBoxResultImpl.h>
#include <vexmora/ImageList.h>

#include <cstdlib>
#include <cstring>

namespace {

// Numbers in this format are a count of bytes and then that many bytes, the lowest first. 01 16 is
// therefore 22, the length of the text behind it, and 01 13 is the archive version 19. A zero is
// the single byte 00. The header is 27 bytes long, and the tests below build their offsets into
// files on that.
const Bytes archiveHeader = FromHex("01 16 73 65 72 69 61 6C 69 7A 61 74 69 6F 6E 3A 3A 61 72 63 68 69 76 65 01 13 00");

// In an archive a number that is 0 takes one byte, so a run of these can stand for as many fields,
// not just for padding.
Bytes Zeros(size_t count) { return Bytes(count); }

// The numbers here have a fixed width: 0A 00 14 00 05 00 is 10, 20 and 5. The archive writes the
// same three as 01 0A 01 14 01 05, while the float 0.5 is 00 00 00 3F in both places.
const Bytes inferenceChunk = FromHex("01 01 00 0E  01 00 02 00 00 00 00 3F 0A 00 14 00 05 00");

/// The image whose files are spelled out below.
ImagePtr MakeDocumentedImage()
{
    // The pixels count up from 0x10, so a byte that is lost or shifted shows in the comparison.
    // Sizes in the tests follow from this image: stride 4, 8 bytes of pixels.
    ImagePtr image = MakeImage(4, 2, PixelFormat_Mono8);
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.info.frameID = 300;
    // More than 32 bits can hold, so the file needs five bytes for it: 05 00 F2 05 2A 01.
    impl.info.timeStamp = 5000000000;
    impl.info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    impl.info.dataAbsoluteMax = 200.0F;
    impl.info.serialNumber = "S1";
    ChunkDataImpl& chunkData = impl.EditChunkData();
    // The frame ID is kept twice, in the image and in its chunk data, and the record holds 02 2C
    // 01 for each of them.
    chunkData.FrameID = 300;
    chunkData.ExposureTime = 1.5;
    chunkData.Gain = -2.0;
    chunkData.InferenceBoundingBoxResult =
        std::make_shared<InferenceBoundingBoxResultImpl>(inferenceChunk.data(), int64_t(inferenceChunk.size()));
    return image;
}

/// Its record without the archive's header.
Bytes GetDocumentedRecord()
{
    // Up to the pixels the record takes 73 bytes, and with them 81. The first row ends with width
    // 4, height 2, stride 4 and image size 8. Further on, 04 01 00 08 01 is the pixel format, 01
    // 05 and five letters are the name Mono8, and 00 00 48 43 is the float 200. A field added or
    // moved here shifts the fixed offsets used in the tests below.
    Bytes record = FromHex("01 08 01 04 01 02 01 04 01 08"
                           "00 00 00 00 02 2C 01"
                           "04 01 00 08 01 01 01 00 01 01"
                           "00 00 00 00 00 00 00 00 00 00 00 00"
                           "01 08 01 08 00 00 05 00 F2 05 2A 01"
                           "00 00 00 00 01 05 4D 6F 6E 6F 38 01 01 00"
                           "00 00 48 43 00 00 00 00"
                           "10 11 12 13 14 15 16 17");
    // The chunk data begins here. Floating-point fields are stored at full width without a count:
    // 1.5 ends in F8 3F and -2.0 in C0, so even a zero takes eight bytes there.
    record += FromHex("00 00 00 00 00 00 00 00 02 2C 01 00 00 00 00 00 00"
                      "00 00 00 00 00 00 F8 3F 00 00 00 00 00 00 00 00 00 00 00 00 C0");
    record += Zeros(99);
    // The box from inferenceChunk, field by field in the archive's own number format instead of as
    // the 18 bytes that came in.
    record += FromHex("01 01 01 01 01 0E 01 01 01 02 00 00 00 3F 01 0A 01 14 01 05");
    record += Zeros(53);
    // These last 16 bytes are six numbers that are 0, the serial number S1 twice, and two more
    // zeros. Other tests cut off or replace exactly this piece.
    record += FromHex("00 00 00 00 00 00 01 02 53 31 01 02 53 31 00 00");
    return record;
}

// Checks a selection from all parts of the record: pixels, geometry, numbers, text and the nested
// chunk data. If the reader loses its place somewhere, a later value comes out wrong.
void ExpectDocumentedImage(const ImagePtr& image)
{
    EXPECT_EQ(GetPixels(image), FromHex("10 11 12 13 14 15 16 17"));
    EXPECT_EQ(image->GetWidth(), 4U);
    EXPECT_EQ(image->GetFrameID(), 300U);
    EXPECT_EQ(image->GetTimeStamp(), 5000000000U);
    EXPECT_EQ(image->GetDataAbsoluteMax(), 200);
    EXPECT_EQ(image->GetDataAbsoluteMin(), 0);
    EXPECT_EQ(image->GetSerialNumber(), "S1");
    EXPECT_EQ(image->GetPixelFormatName(), "Mono8");
    const ChunkDataImpl& chunkData = ChunkDataInternal::GetImpl(*ImageInternal::GetImpl(image).chunkData);
    EXPECT_EQ(chunkData.Gain, -2.0);
    EXPECT_EQ(chunkData.InferenceBoundingBoxResult->GetBoxAt(0).circle[1], 20);
}

/// Destroyed after everything else in the process, while another thread may still work.
struct LastWork
{
    // Stays null unless a test sets it, so the destructor does nothing in an ordinary run.
    void (*call)() = nullptr;
    // Objects with static storage are destroyed in reverse order of construction. Priority 101 is
    // the earliest open to programs, so this object is built before the ordinary statics and its
    // destructor runs after theirs.
    ~LastWork()
    {
        if (call)
            call();
    }
} lastWork __attribute__((init_priority(101)));

class ImageFiles : public testing::Test
{
protected:
    // The ending of the name chooses the format, so tests of containers have to pass a name with
    // .gendc. An existing file of that name is replaced.
    ImagePtr Load(const Bytes& bytes, const char* name = "a.si")
    {
        WriteFile(m_folder.Path(name), bytes);
        return Image::Load((m_folder.Path(name)).c_str());
    }
    // Returns what is on disk after saving, which lets tests compare whole files and feed the
    // bytes, altered or not, back to Load.
    Bytes Save(const ImagePtr& image, const char* name)
    {
        image->Save((m_folder.Path(name)).c_str());
        return ReadFile(m_folder.Path(name));
    }

    Folder m_folder;
};

} // namespace

TEST_F(ImageFiles, SiFilesHaveTheDocumentedBytes)
{
    // The file is the archive header, the class information with version 9, and the record. The
    // version is thus at offset 29 and the record begins at offset 30.
    Bytes expected = archiveHeader;
    expected += FromHex("00 01 09");
    expected += GetDocumentedRecord();
    // The ending is in capitals here and must still select the format.
    EXPECT_EQ(Save(MakeDocumentedImage(), "a.SI"), expected);
    ExpectDocumentedImage(Load(expected));
}

TEST_F(ImageFiles, SilFilesHaveTheDocumentedBytes)
{
    const std::string path = m_folder.Path("a.sil");
    ImageList images;
    images.Save(path.c_str());
    Bytes expected = archiveHeader;
    // Version 3 of the list and the number of images, 0. Without images there is no class
    // information for them either.
    expected += FromHex("00 01 03 00");
    EXPECT_EQ(ReadFile(path), expected);

    images.Add(MakeDocumentedImage());
    images.Add(MakeDocumentedImage());
    images.Save(path.c_str());
    expected = archiveHeader;
    // 01 02 is the count of two images. The class information 00 01 09 comes once, before the
    // first record, and the second record follows the first without anything between them.
    expected += FromHex("00 01 03 01 02 00 01 09");
    expected += GetDocumentedRecord();
    expected += GetDocumentedRecord();
    EXPECT_EQ(ReadFile(path), expected);

    ImageList loaded = ImageList::Load(path.c_str());
    ASSERT_EQ(loaded.GetSize(), 2U);
    ExpectDocumentedImage(loaded[0]);
    ExpectDocumentedImage(loaded[1]);

    expected += Zeros(10); // nothing says that a list ends with its file
    WriteFile(path, expected);
    ExpectDocumentedImage(ImageList::Load(path.c_str())[1]);
}

TEST_F(ImageFiles, EveryFieldSurvives)
{
    ImagePtr image = MakeDocumentedImage();
    ImageImpl& impl = ImageInternal::GetImpl(image);
    // Extreme and unusual values: the largest unsigned number, a number of three bytes and, below,
    // a negative one. A field read with too small a width or the wrong sign would change them.
    impl.info.xPadding = uint64_t(-1);
    impl.info.streamIndex = 70000;
    impl.info.bufferErrors[BUFFER_MISSING_TRAILER] = true;
    impl.info.incomplete = true;
    impl.info.status = VEXMORA_IMAGE_STATUS_UNKNOWN_ERROR;
    impl.info.hasCRC = true;
    impl.info.crc = -5;
    impl.info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR2;
    // Room for an offset of 3 and the 8 bytes of pixels behind it, so that the offset has to
    // survive as well.
    impl.GrowBuffer(3 + 8);
    impl.SetDataOffset(3);
    impl.genDC.chunkOffset = 1;
    impl.genDC.chunkSize = 2;
    impl.genDC.partType = GENDC_PART_JPEG;
    const Bytes bytes = Save(image, "a.si");
    const ImagePtr copy = Load(bytes);
    const ImageImpl& loaded = ImageInternal::GetImpl(copy);
    EXPECT_EQ(loaded.info.xPadding, uint64_t(-1));
    EXPECT_EQ(loaded.info.status, VEXMORA_IMAGE_STATUS_UNKNOWN_ERROR);
    EXPECT_EQ(loaded.info.crc, -5);
    EXPECT_EQ(loaded.GetDataOffset(), 3U);
    // Saving the copy again covers the fields without a check of their own: one that is written
    // but not restored would make the second file differ.
    EXPECT_EQ(Save(copy, "b.si"), bytes);
}

TEST_F(ImageFiles, ImagesWithSerialDataCanBeReadBack)
{
    // The bytes stand in front of their length, so every length has to be told from the others by what follows.
    for (const size_t length : {1, 2, 3, 7, 300, 5000, 70000}) {
        // The lengths take one byte (1 to 7), two (300, 5000) or three (70000) in the file. The
        // content is all 0, 1 or 2, for example 1 for length 7, which looks like the zeros and
        // byte counts of ordinary fields.
        ImagePtr image = MakeDocumentedImage();
        ChunkDataImpl& chunkData = ImageInternal::GetImpl(image).EditChunkData();
        chunkData.SerialData.assign(length, uint8_t(length % 3));
        chunkData.SerialDataLength = int64_t(length);
        const Bytes bytes = Save(image, "a.si");
        const ImagePtr loaded = Load(bytes);
        ExpectDocumentedImage(loaded);
        EXPECT_EQ(ChunkDataInternal::GetImpl(*ImageInternal::GetImpl(loaded).chunkData).SerialData, chunkData.SerialData);
        EXPECT_NE(GetFailure([&] { Load(Bytes(bytes.begin(), bytes.end() - 1)); }), "") << length; // not read with a shorter one

        // In a list the image with serial data comes first. The second image can be read only if
        // the first record was found to end at the right byte.
        ImageList images;
        images.Add(image);
        images.Add(MakeDocumentedImage());
        images.Save((m_folder.Path("a.sil")).c_str());
        ExpectDocumentedImage(ImageList::Load((m_folder.Path("a.sil")).c_str())[1]);
    }
}

TEST_F(ImageFiles, ARecordWithoutSerialDataIsNotMistakenForOneWithIt)
{
    // Read a few bytes late, the counter stands where the length of the serial data should.
    const ImagePtr image = MakeDocumentedImage();
    ImageImpl& impl = ImageInternal::GetImpl(image);
    // With both of these 0, the bytes around the counter are zeros too and offer no hint where a
    // field begins.
    impl.EditChunkData().ExposureTime = impl.EditChunkData().Gain = 0;
    for (int64_t counter = 0; counter < 40; ++counter) {
        impl.EditChunkData().CounterValue = counter;
        Bytes file = Save(image, "a.si");
        for (const size_t spare : {1, 5, 100}) {
            // SaveData leaves out the 8 bytes of pixels, so the archive is 8 bytes shorter than
            // the file. The spare bytes behind it are zeros, and the reader must not take them as
            // a reason to look for serial data.
            Bytes block(file.size() - 8 + spare);
            impl.SaveData(block.data(), block.size());
            const ImagePtr loaded = ImageImpl::LoadData(block.data(), block.size());
            EXPECT_EQ(ImageInternal::GetImpl(loaded).chunkData->GetCounterValue(), counter) << spare;
        }
        // The same for a file: zeros behind the end must not change how the record is read.
        file += Zeros(100);
        EXPECT_EQ(ImageInternal::GetImpl(Load(file)).chunkData->GetCounterValue(), counter);
    }
}

TEST_F(ImageFiles, OfTwoCopiesOfAFieldTheSecondCounts)
{
    Bytes file = Save(MakeDocumentedImage(), "a.si");
    // Cuts off the last 16 bytes of the record, the six numbers and the two serial numbers, to
    // write them anew with copies that differ.
    file.resize(file.size() - 16);
    // The six numbers become 7, 0, 8, 0, 0, 0 and the texts S1 and S2. The stream index must come
    // out as 8, not 7, and the serial number as S2.
    file += FromHex("01 07 00 01 08 00 00 00  01 02 53 31 01 02 53 32  00 00");
    const ImagePtr loaded = Load(file);
    EXPECT_EQ(loaded->GetStreamIndex(), 8U);
    EXPECT_EQ(loaded->GetSerialNumber(), "S2");
}

TEST_F(ImageFiles, AListLoadsWhenItsSecondImageHasNoFormatName)
{
    const std::string path = m_folder.Path("a.sil");
    // Once without serial data in the first image and once with 300 zeros of it, since the second
    // image is reached only behind the end of the first.
    for (const int64_t serialLength : {0, 300}) {
        ImageList images;
        images.Add(MakeDocumentedImage());
        images.Add(MakeDocumentedImage());
        ChunkDataImpl& chunkData = ImageInternal::GetImpl(images[0]).EditChunkData();
        chunkData.SerialData = Zeros(size_t(serialLength));
        chunkData.SerialDataLength = serialLength;
        // An image without a format name is valid, so the name can't be what tells the reader that
        // a record begins here.
        ImageInternal::GetImpl(images[1]).geometry.pixelFormatName.clear();
        images.Save(path.c_str());
        EXPECT_EQ(GetPixels(ImageList::Load(path.c_str())[1]), GetPixels(images[1])) << serialLength;
    }
}

TEST_F(ImageFiles, OlderAndNewerVersionsLoad)
{
    const Bytes record = GetDocumentedRecord();
    const size_t tail = 81; // the chunk record begins here
    Bytes old = archiveHeader;
    // Version 4. Its record stops right after the inference result, so the payload type and the
    // serial number are absent and keep their defaults, -1 and an empty text.
    old += FromHex("00 01 04");
    old += Bytes(record.begin(), record.begin() + tail);
    old += Zeros(8);
    // One zero fewer than in the current record: 16 bytes stand before the exposure time instead
    // of 17.
    old += FromHex("02 2C 01 00 00 00 00 00"); // no data rate yet
    old += FromHex("00 00 00 00 00 00 F8 3F 00 00 00 00 00 00 00 00 00 00 00 00 C0");
    old += Zeros(99);
    old += FromHex("01 01 01 01 01 0E 01 01 01 02 00 00 00 3F 01 0A 01 14 01 05");
    const ImagePtr loaded = Load(old);
    EXPECT_EQ(loaded->GetFrameID(), 300U);
    EXPECT_EQ(loaded->GetImagePayloadType(), -1);
    EXPECT_EQ(loaded->GetSerialNumber(), "");

    old[29] = 3; // neither flags nor serial data, but the length of it
    // 30 bytes lie before the record and 81 before its chunk data. The four zeros at offset 12 of
    // the chunk data are the flags to remove.
    const auto flags = old.begin() + 30 + tail + 12;
    // erase returns the position behind the removed bytes, which is the exposure time. 34 bytes
    // further on, past that, five zeros, the gain and 13 more zeros, is the length of the serial
    // data.
    const auto length = old.erase(flags, flags + 4) + 34;
    *length = 5;
    // The zero has become a 5, and the count 1 in front of it makes it the number 01 05. Inserting
    // comes last because it can invalidate the iterator.
    old.insert(length, 1);
    // The file claims a length of 5 but has no such bytes, so the length is dropped, and the gain
    // shows that the other fields stay in place.
    EXPECT_EQ(ImageInternal::GetImpl(Load(old)).chunkData->GetSerialDataLength(), 0);
    EXPECT_EQ(ImageInternal::GetImpl(Load(old)).chunkData->GetGain(), -2.0);

    Bytes newer = archiveHeader;
    // Version 11, later than the 9 that this library writes. The known fields are read as usual
    // and the rest is left alone.
    newer += FromHex("00 01 0B");
    newer += record;
    newer += FromHex("01 02 03"); // fields that this library doesn't know
    ExpectDocumentedImage(Load(newer));
}

TEST_F(ImageFiles, DamagedSiFilesAreRefused)
{
    const Bytes good = Save(MakeDocumentedImage(), "a.si");
    const std::string refused = "-1001 Failed to load image from file.";
    // Every shorter beginning of the file, the empty one included, has to fail with the same
    // message, wherever the cut falls.
    for (size_t size = 0; size < good.size(); ++size)
        EXPECT_EQ(GetFailure([&] { Load(Bytes(good.begin(), good.begin() + std::ptrdiff_t(size))); }), refused) << size;

    // Each case overwrites a few bytes at a fixed offset in the file, so the offsets must be
    // adapted when the record's layout changes.
    struct Case
    {
        const char* what;
        size_t offset;
        const char* bytes;
    };
    // Offset 5 is inside the header's text and 25 is its version, raised from 19 to 20. The other
    // two put a five-byte number, 0x4000000000 or 256 GiB, where a size belongs. It must be
    // refused, not allocated.
    for (const Case& damage :
         {Case{"signature", 5, "00"}, Case{"a later archive version", 25, "14"},
          Case{"gigabytes of pixels", 71, "05 00 00 00 00 40"}, Case{"a long name", 85, "05 00 00 00 00 40"}}) {
        Bytes bytes = good;
        const Bytes replacement = FromHex(damage.bytes);
        std::copy(replacement.begin(), replacement.end(), bytes.begin() + std::ptrdiff_t(damage.offset));
        EXPECT_EQ(GetFailure([&] { Load(bytes); }), refused) << damage.what;
    }
    std::filesystem::create_directory(m_folder.Path("folder.si"));
    EXPECT_EQ(GetFailure([&] { Image::Load((m_folder.Path("folder.si")).c_str()); }), refused);
    // A file that can't be opened gets a message of its own, unlike one that opens but can't be
    // read.
    EXPECT_EQ(GetFailure([&] { Image::Load((m_folder.Path("none.si")).c_str()); }), "-1001 Failed to open image file.");
}

TEST_F(ImageFiles, DamagedListsAreRefusedWithTheReason)
{
    Bytes tooWide = archiveHeader;
    tooWide += FromHex("00 01 03 01 01 00 01 09");
    tooWide += GetDocumentedRecord();
    // The next to last byte becomes a count of 5, with only one byte behind it. The message is
    // about the number and not about the end of the input, so the count is checked before the
    // bytes are fetched.
    tooWide[tooWide.size() - 2] = 5; // bytes of a number that has 4 at most

    Bytes references = archiveHeader; // 35 tracked objects: behind the first image every 0 would stand for another one
    // 01 23 is the count of 35 images, and 01 01 in place of 00 turns tracking on. One record is
    // written out, and the 34 zeros behind it stand for the other images.
    references += FromHex("00 01 03 01 23 01 01 01 09 00");
    references += GetDocumentedRecord();
    references += Zeros(34);
    references += FromHex("01 FE"); // seen as an image, this is its pixel format
    references += Zeros(11);

    const std::string path = m_folder.Path("a.sil");
    WriteFile(path, tooWide);
    EXPECT_EQ(GetFailure([&] { ImageList::Load(path.c_str()); }), "-1001 integer cannot be represented");
    WriteFile(path, references);
    EXPECT_EQ(GetFailure([&] { ImageList::Load(path.c_str()); }), "-1001 input stream error");
}

/// Clients take width, height and stride for true.
TEST_F(ImageFiles, NoDamagedByteMakesAnImageLargerThanItsMemory)
{
    const Bytes good = Save(MakeDocumentedImage(), "a.si");
    // Offset 103 is 30 bytes before the record plus 73 to its pixels. The last 16 bytes follow the
    // chunk data.
    const size_t pixels = 103, behindChunkData = good.size() - 16;
    // Starts behind the archive header and jumps from the byte before the pixels to the one behind
    // the chunk data, since nothing in between describes the size of the image.
    for (size_t at = archiveHeader.size(); at < good.size(); at = at + 1 == pixels ? behindChunkData : at + 1) {
        // The values hit byte counts as well as the numbers themselves: 0 to 7 are plausible
        // counts, 0x7F and 0xFF are large values or impossible counts.
        for (const int value : {0, 1, 2, 7, 0x7F, 0xFF}) {
            Bytes bytes = good;
            bytes[at] = uint8_t(value);
            ImagePtr image;
            // A refused file is fine here. The failure is swallowed, the image stays invalid and
            // the loop goes on.
            GetFailure([&] { image = Load(bytes); });
            if (!image.IsValid() || image->IsCompressed() || image->GetHeight() == 0)
                continue;
            const double pixelSize = double(PixelFormatTranslator::GetBitsPerPixel(image->GetPixelFormat())) / 8;
            // The last row counts with its width only, not its whole stride: for the undamaged
            // image 1 * 4 + 4 * 1 = 8 bytes. It is calculated in double because damaged sizes
            // could overflow an integer and look small. Height 0 was left out above, as height - 1
            // would wrap around.
            const double end =
                double(image->GetHeight() - 1) * double(image->GetStride()) + double(image->GetWidth()) * pixelSize;
            const ImageImpl& impl = ImageInternal::GetImpl(image);
            EXPECT_LE(std::max(end, double(image->GetImageSize())), double(impl.GetBufferSize() - impl.GetDataOffset()))
                << "byte " << at << " is " << value;
        }
    }
}

TEST_F(ImageFiles, WhatAnImageLacksIsLoadedAsZeros)
{
    const ImagePtr image = MakeDocumentedImage();
    ImageInfo& info = ImageInternal::GetImpl(image).info;
    // Only 5 of the 8 bytes of pixels count as received, so the other 3 have to come back as
    // zeros, whether or not the image is marked as incomplete.
    info.dataSize = 5;
    for (const bool isMarked : {true, false}) {
        info.incomplete = isMarked;
        Bytes bytes = Save(image, "a.si");
        EXPECT_EQ(GetPixels(Load(bytes)), FromHex("10 11 12 13 14 00 00 00")) << isMarked;
        // All three are one-byte numbers before and after the change, so no offset moves. The
        // buffer must hold two rows of 127 bytes, 254 in all, although the image size in the file
        // says 127.
        bytes[33] = bytes[37] = bytes[39] = 0x7F; // width, stride, image size: more than the buffer had
        EXPECT_EQ(Load(bytes)->GetBufferSize(), 2U * 0x7F) << isMarked;
    }
}

/// A small file must not take all memory, nor one image that claims too much keep the others from their owner.
TEST_F(ImageFiles, IncompleteImagesOfAListShareTheMemoryForWhatTheyLack)
{
    ImageList images;
    // Each image really has 8 bytes. The second claims 4 * 2^40 bytes, far beyond any share, and
    // is cut to its two rows. The third lacks just 4 bytes and still gets them.
    for (const uint64_t height : {uint64_t(2), uint64_t(1) << 40, uint64_t(3)}) {
        images.Add(MakeDocumentedImage());
        ImageImpl& impl = ImageInternal::GetImpl(images[images.GetSize() - 1]);
        impl.info.incomplete = true;
        impl.geometry.height = height;
        impl.geometry.imageSize = 4 * height;
    }
    images.Save(m_folder.Path("a.sil").c_str());
    ImageList loaded = ImageList::Load(m_folder.Path("a.sil").c_str());
    EXPECT_EQ(GetPixels(loaded[0]), FromHex("10 11 12 13 14 15 16 17"));
    EXPECT_EQ(GetPixels(loaded[1]), FromHex("10 11 12 13 14 15 16 17")); // the rows that it has
    EXPECT_EQ(GetPixels(loaded[2]), FromHex("10 11 12 13 14 15 16 17 00 00 00 00"));
}

TEST_F(ImageFiles, ArchivesInMemoryLeaveThePixelsWhereTheyAre)
{
    const ImagePtr image = MakeDocumentedImage();
    // The archive without its pixels: 27 + 3 + 307 - 8 = 329 bytes. The 8 bytes behind it are
    // where the pixels belong.
    const size_t size = archiveHeader.size() + 3 + GetDocumentedRecord().size() - 8;
    Bytes memory(size + 8);
    // One byte too few must be reported and not overrun.
    EXPECT_EQ(GetFailure([&] { ImageInternal::GetImpl(image).SaveData(memory.data(), size - 1); }),
              "-1013 Failed to serialize image data to input buffer.");
    ImageInternal::GetImpl(image).SaveData(memory.data(), size);
    const Bytes pixels = GetPixels(image);
    // SaveData wrote only the archive, so the pixels have to be placed directly behind it before
    // loading.
    std::copy(pixels.begin(), pixels.end(), memory.begin() + std::ptrdiff_t(size));

    const ImagePtr loaded = ImageImpl::LoadData(memory.data(), size);
    ExpectDocumentedImage(loaded);
    // The loaded image points into this memory instead of holding a copy, so the memory has to
    // outlive it.
    EXPECT_EQ(loaded->GetData(), &memory[size]);
    // 26 bytes are one short of the archive header.
    EXPECT_EQ(GetFailure([&] { ImageImpl::LoadData(memory.data(), 26); }), "-1013 input stream error");

    const ImagePtr withSerialData = MakeImage(4, 2, PixelFormat_Mono8);
    ChunkDataImpl& chunkData = ImageInternal::GetImpl(withSerialData).EditChunkData();
    chunkData.SerialData = Zeros(100); // could be taken for the fields behind it
    chunkData.SerialDataLength = 100;
    // Resizing may move the memory that the image loaded above points into, so that image must not
    // be read from here on.
    memory.resize(Save(withSerialData, "a.si").size());
    ImageInternal::GetImpl(withSerialData).SaveData(memory.data(), memory.size() - 8);
    EXPECT_EQ(ImageInternal::GetImpl(ImageImpl::LoadData(memory.data(), memory.size() - 8)).chunkData->GetSerialDataLength(),
              100);
}

TEST_F(ImageFiles, GenDCFilesHaveTheDocumentedBytes)
{
    // Layout of the file: 56 bytes of container header, 8 for the offset of the one component, 56
    // each for the component and its part, then the pixels. The descriptor therefore ends at 64 +
    // 56 + 56 = 176, which is the B0 that appears as size and as data offset.
    Bytes expected = FromHex("47 4E 44 43 01 01 00 00 00 10 01 00 40 00 00 00");
    expected += Zeros(16);
    expected += FromHex("08 00 00 00 00 00 00 00 B0 00 00 00 00 00 00 00"
                        "B0 00 00 00 01 00 00 00 40 00 00 00 00 00 00 00"
                        "00 20 00 00 38 00 00 00 00 00 00 00 00 00 00 00");
    expected += Zeros(16);
    // The pixel format is at offset 104 here and again at 128 in the part. The part type is at 120
    // and the width at 160. Other tests change the file at these places.
    expected += FromHex("01 00 00 00 00 00 00 00 01 00 08 01 00 00 01 00"
                        "78 00 00 00 00 00 00 00"
                        "00 42 00 00 38 00 00 00 01 00 08 01 00 00 00 00"
                        "B0 00 00 00 00 00 00 00 08 00 00 00 00 00 00 00"
                        "B0 00 00 00 00 00 00 00 04 00 00 00 02 00 00 00");
    expected += Zeros(8);
    expected += FromHex("10 11 12 13 14 15 16 17");
    EXPECT_EQ(Save(MakeDocumentedImage(), "a.gendc"), expected);

    const ImagePtr loaded = Load(expected, "b.gendc");
    EXPECT_EQ(loaded->GetWidth(), 4U);
    EXPECT_EQ(loaded->GetPixelFormat(), PixelFormat_Mono8);
    EXPECT_EQ(loaded->GetImagePayloadType(), VEXMORA_IMAGE_PAYLOAD_TYPE_GENDC);
    EXPECT_EQ(GetPixels(loaded), FromHex("10 11 12 13 14 15 16 17"));
    EXPECT_EQ(Save(loaded, "c.gendc"), expected); // a container again, not the bare pixels
}

TEST_F(ImageFiles, ChunkDataBecomesAComponentOfItsOwn)
{
    // 8 bytes of pixels, a trailer of 8 bytes and then 4 bytes of chunk data. The trailer is not
    // saved: in the container the chunk data directly follows the pixels.
    Bytes memory = FromHex("10 11 12 13 14 15 16 17  00 00 00 00 00 00 00 00  A0 A1 A2 A3");
    ImagePtr image = Image::Create(4, 2, 0, 0, PixelFormat_Mono8, memory.data());
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.UseBuffer(memory);
    impl.info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    impl.info.hasChunkData = true;
    impl.info.validPayloadSize = memory.size();
    impl.info.chunkLayoutID = 7;
    const Bytes file = Save(image, "a.gendc");
    Bytes expected = FromHex("00 20 00 00 38 00 00 00");
    expected += Zeros(24);
    expected += FromHex("01 80 00 00 00 00 00 00 01 00 08 01 00 00 01 00"
                        "F0 00 00 00 00 00 00 00"
                        "00 40 00 00 40 00 00 00 01 00 08 01 00 00 00 00"
                        "38 01 00 00 00 00 00 00 04 00 00 00 00 00 00 00"
                        "38 01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00"
                        "07 00 00 00 00 00 00 00"
                        "10 11 12 13 14 15 16 17 A0 A1 A2 A3");
    // A second component costs 8 bytes for its offset, 56 for its header and 64 for its part. The
    // descriptor ends at 72 + 112 + 56 + 64 = 304, and 8 + 4 bytes of data make 316.
    ASSERT_EQ(file.size(), 316U);
    // The chunk data's component begins at 72 + 112 = 184, behind the headers of the image. The 07
    // near the end is the layout ID.
    EXPECT_EQ(Bytes(file.begin() + 184, file.end()), expected);

    impl.info.validPayloadSize = 16; // the chunk data is empty
    // Empty chunk data keeps its component and loses only its 4 bytes. In the next case the
    // component is gone as well, which leaves the 184 bytes of a plain image.
    EXPECT_EQ(Save(image, "b.gendc").size(), 312U);
    impl.info.validPayloadSize = 9; // less than the pixels and their trailer: there can't be chunk data
    EXPECT_EQ(Save(image, "b.gendc").size(), 184U);
}

TEST_F(ImageFiles, AListBecomesOneContainer)
{
    ImageList images;
    const std::string path = m_folder.Path("a.gendc");
    images.Save(path.c_str());
    // A list without images still gives a valid container, which is the 56 bytes of its header.
    EXPECT_EQ(ReadFile(path).size(), 56U);
    images.Add(MakeImage(10, 10, PixelFormat_Mono8));
    images.Add(MakeImage(10, 10, PixelFormat_RGB8, 0x80));
    images.Save(path.c_str());
    const Bytes file = ReadFile(path);
    const GenDCContainerDescriptor container = ParseGenDCDescriptor(file);
    ASSERT_EQ(container.GetImageCount(), 2U);
    // Two images need 56 + 2 * 8 + 2 * 112 = 296 bytes of descriptor. The first has 100 bytes of
    // pixels, so the second begins at 396 and ends, with 300 bytes, at 696.
    EXPECT_EQ(container.FindImage(1)->parts[0].DataOffset, 396U);
    EXPECT_EQ(file.size(), 696U);
    EXPECT_EQ(file[396], 0x80);
}

TEST_F(ImageFiles, AReceivedContainerIsSavedAsItCame)
{
    ImageList images;
    images.Add(MakeImage(10, 10, PixelFormat_Mono8));
    images.Add(MakeImage(4, 2, PixelFormat_Mono8, 0x80));
    images.Save((m_folder.Path("a.gendc")).c_str());
    Bytes received = ReadFile(m_folder.Path("a.gendc"));

    const ImagePtr image = Image::Create(); // the second one, as a stream fills it
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.UseBuffer(received);
    // The container's description stays with the image. It is what lets a save return the whole
    // container with both images instead of a new one with only this image.
    impl.genDC.container = ParseGenDCDescriptor(received);
    const GenDCComponentDescriptor& component = *impl.genDC.container.FindImage(1);
    impl.info.tlPayloadType = TL_PAYLOAD_TYPE_GENDC;
    impl.info.dataSize = impl.info.validPayloadSize = received.size();
    // The offset and the geometry come from the second component, so the image shows the small one
    // although its buffer is the whole container.
    impl.SetDataOffset(component.parts[0].DataOffset);
    impl.SetGenDCGeometry(component);
    impl.DeriveDescription();
    const Bytes pixels = FromHex("80 81 82 83 84 85 86 87");
    EXPECT_EQ(GetPixels(image), pixels);
    EXPECT_EQ(Save(image, "b.gendc"), received);

    // The way through an .si file must keep the whole container too, not only the pixels of this
    // image.
    EXPECT_EQ(Save(Load(Save(image, "a.si")), "c.gendc"), received);

    // The payload counts the whole container, but a compressed image ends with its part, also when it comes from a file.
    received.resize(received.size() + 4);
    impl.UseBuffer(received);
    impl.SetDataOffset(component.parts[0].DataOffset);
    impl.info.dataSize = received.size();
    impl.genDC.partType = GENDC_PART_JPEG;
    impl.DeriveDescription();
    // From the data offset to the end of the payload there are now 12 bytes, of which the part has
    // 8.
    EXPECT_EQ(Save(image, "a.raw"), pixels);
    EXPECT_EQ(Save(Load(Save(image, "a.si")), "b.raw"), pixels);
}

TEST_F(ImageFiles, AListTakesTheChunkDataOfAReceivedContainerFromItsPart)
{
    // The chunk data is in front of the pixels here, as a container may have it. The EE bytes
    // belong to neither and must not turn up in the file.
    Bytes received = FromHex("EE EE EE EE  A0 A1 A2 A3  10 11 12 13 14 15 16 17  EE EE EE EE EE EE");
    const ImagePtr image = Image::Create(4, 2, 0, 0, PixelFormat_Mono8, received.data());
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.UseBuffer(received);
    impl.SetDataOffset(8);
    impl.info.tlPayloadType = TL_PAYLOAD_TYPE_GENDC;
    impl.info.validPayloadSize = received.size();
    impl.info.hasChunkData = true;
    // Offset 4 and size 4, exactly A0 to A3. Looking behind the pixels, as for an ordinary
    // payload, would find only filler.
    impl.genDC.chunkOffset = impl.genDC.chunkSize = 4;

    ImageList images;
    images.Add(image);
    images.Save((m_folder.Path("a.gendc")).c_str());
    const Bytes file = ReadFile(m_folder.Path("a.gendc"));
    ASSERT_EQ(file.size(), 316U);
    // The list writes a new container in its own order, pixels first, with the data again at 304.
    EXPECT_EQ(Bytes(file.begin() + 304, file.end()), FromHex("10 11 12 13 14 15 16 17 A0 A1 A2 A3"));
}

TEST_F(ImageFiles, ALosslessPartMayBeSmallerThanItsImage)
{
    Bytes file = Save(MakeDocumentedImage(), "a.gendc");
    const Bytes llcMono8 = FromHex("70 00 08 81");
    // Turns the component's format into a lossless one. 200 * 2 pixels would need 400 bytes
    // uncompressed, but compressed data may be shorter, so the 8 bytes of the part are accepted
    // and are all that the buffer holds.
    std::copy(llcMono8.begin(), llcMono8.end(), file.begin() + 104);
    file[160] = 200; // width
    EXPECT_EQ(Load(file, "b.gendc")->GetBufferSize(), 8U);
}

TEST_F(ImageFiles, ALoadedContainerIsSavedAsItWas)
{
    struct Case
    {
        const char* what;
        const char* code;
        uint8_t partType; ///< its low byte
        uint8_t width;
    };
    // The compressed cases claim a width of 200, which their 8 bytes could not hold as raw pixels.
    // The unknown format keeps width 4, so the part is large enough for it.
    for (const Case& part : {Case{"JPEG in RGB8", "14 00 18 02", 1, 200}, Case{"JPEG of 12 bits", "4A 00 0C 02", 1, 200},
                             Case{"lossless", "70 00 08 81", 0, 200}, Case{"an unknown format", "EF BE 08 81", 0, 4}}) {
        Bytes file = Save(MakeDocumentedImage(), "a.gendc");
        // The format is written in the component and in its part, and both have to agree.
        for (const int codeAt : {104, 128})
            std::ranges::copy(FromHex(part.code), file.begin() + codeAt);
        file[120] = part.partType;
        file[160] = part.width;
        EXPECT_EQ(Save(Load(file, "b.gendc"), "c.gendc"), file) << part.what;
    }
}

TEST_F(ImageFiles, APixelFormatWithTwoSizesKeepsItsOwn)
{
    const ImagePtr image = MakeImage(4, 2, PixelFormat_Mono16);
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    // In this numbering the third byte from the right gives the bits per pixel: 0x10 is 16, so 4 *
    // 2 pixels take 16 bytes, as many as the Mono16 image has.
    impl.geometry.tlPixelFormat = 0x02100041; // as a USB3 camera sends it
    impl.geometry.tlPixelFormatNamespace = TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT;
    // Has to follow the two lines above, because the image's description is derived from the code
    // and its namespace.
    impl.DeriveDescription();
    const ImagePtr loaded = Load(Save(image, "a.gendc"), "b.gendc");
    EXPECT_EQ(loaded->GetPixelFormat(), PixelFormat_YCbCr709_422_8);
    EXPECT_EQ(GetPixels(loaded), GetPixels(image));
}

TEST_F(ImageFiles, ACompressedPayloadLoadsFromAContainerOrIsNotSaved)
{
    const std::string path = m_folder.Path("a.gendc");
    Bytes payload = FromHex("01 02 03");
    // Wraps three bytes as the payload of a 100 x 100 image and returns the message of the failed
    // save, or an empty text if it worked.
    const auto save = [&](PixelFormatEnums format, TLPayloadType type) {
        ImageList images;
        images.Add(Image::Create(100, 100, 0, 0, format, payload.data(), type, payload.size()));
        return GetFailure([&] { images.Save(path.c_str()); });
    };
    // The image is given as plain Mono8 and a payload type. The container has to express the
    // compression in its format, so the loaded image reports the compressed counterpart.
    for (const auto& [type, loadedFormat] : {std::pair(TL_PAYLOAD_TYPE_JPEG, PixelFormat_JPEGMono8),
                                             std::pair(TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED, PixelFormat_LLCMono8)}) {
        EXPECT_EQ(save(PixelFormat_Mono8, type), "");
        const ImagePtr loaded = Image::Load(path.c_str());
        EXPECT_EQ(loaded->GetPixelFormat(), loadedFormat);
        EXPECT_EQ(GetPixels(loaded), payload);
    }
    // Without a code for the compressed format, 3 bytes can't pass for 100 x 100 pixels, so the
    // save has to fail.
    EXPECT_EQ(save(PixelFormat_BayerGB8, TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED), // no code says that
              "-1013 The image data of the GenDC container is incomplete.");
}

TEST_F(ImageFiles, DamagedContainersAreRefused)
{
    const Bytes good = Save(MakeDocumentedImage(), "a.gendc");
    // The message depends on where the cut falls, so the test only asks for some failure.
    for (size_t size = 0; size < good.size(); ++size)
        EXPECT_NE(GetFailure([&] { Load(Bytes(good.begin(), good.begin() + std::ptrdiff_t(size)), "b.gendc"); }), "") << size;

    Bytes manyHeaders(3000000); // 250 000 times the same component with 65535 times the same part
    std::copy(good.begin(), good.begin() + 56, manyHeaders.begin());
    const uint32_t count = 250000;
    std::memcpy(&manyHeaders[52], &count, sizeof(count));
    manyHeaders[48 + 46] = manyHeaders[48 + 47] = 0xFF;
    EXPECT_EQ(GetFailure([&] { ParseGenDCDescriptor(manyHeaders); }), "-1013 The headers of the GenDC container are damaged.");

    Bytes tooWide = good;
    // Unlike in the lossless case the format is still Mono8, so 200 * 2 pixels need 400 bytes and
    // the part has 8.
    tooWide[160] = 200;
    EXPECT_EQ(GetFailure([&] { Load(tooWide, "b.gendc"); }), "-1013 The image data of the GenDC container is incomplete.");
    // A missing container gives an invalid image without a failure, while a missing .si file
    // raises one.
    EXPECT_FALSE(Image::Load((m_folder.Path("none.gendc")).c_str()).IsValid());
}

TEST_F(ImageFiles, CanBeSavedAndLoadedUntilTheProcessHasEnded)
{
    // In this style the child process starts the program anew and runs the test up to the
    // statement, instead of continuing from a copy of a process that may have threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The string is deliberately never destroyed, because work runs after the statics have gone.
    // Being static, it also needs no capture, and so the lambda converts to the plain function
    // pointer of LastWork.
    static const std::string& folder = *new std::string(m_folder.Path());
    const auto work = [] {
        const std::string list = folder + "a.sil", single = folder + "a.si";
        ImageList images;
        images.Add(MakeImage(4, 2, PixelFormat_Mono8));
        images.Save(list.c_str());
        images[0]->Save(single.c_str());
        const bool isDone = ImageList::Load(list.c_str()).GetSize() == 1 && Image::Load(single.c_str()).IsValid();
        // std::exit doesn't unwind the stack or destroy the fixture, so the child has to remove
        // its folder itself.
        std::filesystem::remove_all(folder);
        // Ends the process at once. The code 7 can't be confused with the 0 of std::exit, so it
        // proves that the destructor ran and that both files could be read back.
        std::_Exit(isDone ? 7 : 1);
    };
    EXPECT_EXIT(
        {
            lastWork.call = work;
            std::exit(0);
        },
        testing::ExitedWithCode(7), "");
}

TEST_F(ImageFiles, OtherEndingsAreRefused)
{
    const ImagePtr image = MakeDocumentedImage();
    // A list is not accepted as a single image, and a name without an ending or an empty one gets
    // the same answer.
    for (const char* name : {"a.sil", "a.bmp", "a", ""})
        EXPECT_EQ(GetFailure([&] { Image::Load((m_folder.Path(name)).c_str()); }),
                  "-1009 Failed to load image file due to unknown/unsupported extension.");
    const std::string unknown = "-1009 Failed to save image list file due to unknown/unsupport extension.";
    ImageList images;
    // The reverse holds for lists: .si is refused for saving and loading alike.
    for (const char* name : {"a.si", "a.bmp", "a"}) {
        EXPECT_EQ(GetFailure([&] { images.Save((m_folder.Path(name)).c_str()); }), unknown);
        EXPECT_EQ(GetFailure([&] { ImageList::Load((m_folder.Path(name)).c_str()); }), unknown);
    }
    // Lists can be saved as .gendc but not loaded from it, hence a message other than the one for
    // an unknown ending.
    EXPECT_EQ(GetFailure([&] { ImageList::Load("a.gendc"); }), "-1001 Load gendc file not supported.");
    EXPECT_EQ(GetFailure([&] { ImageList::Load("none.sil"); }), "-1001 input stream error");
    EXPECT_EQ(GetFailure([&] { Image::Load(nullptr); }), "-1009 Failed to load image file due to unknown/unsupported extension.");
}
