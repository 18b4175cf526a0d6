// Files for other programs, read back with FreeImage.

#include <tests/image/Scene.h>

#include <vexmora/ImageList.h>

#include <FreeImage.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <sys/resource.h>

namespace {

using Bitmap = std::unique_ptr<FIBITMAP, void (*)(FIBITMAP*)>;

// The format is detected from the file itself, so a file written in another format than its name
// says would still load. The result may be null, and callers have to check it before use.
Bitmap LoadBitmap(const std::string& path)
{
    testing::internal::CaptureStderr(); // libtiff names every tag that it doesn't know
    Bitmap bitmap(FreeImage_Load(FreeImage_GetFileType(path.c_str()), path.c_str()), FreeImage_Unload);
    testing::internal::GetCapturedStderr();
    EXPECT_TRUE(bitmap) << path;
    return bitmap;
}

/// Of a loaded picture, between 0 and 1. Grey pictures have their brightness as red.
std::array<double, 3> GetPixel(FIBITMAP* bitmap, int x, int y)
{
    // FreeImage stores the lowest line first, so the scene's row 0 is the last scan line.
    const BYTE* line = FreeImage_GetScanLine(bitmap, sceneHeight - 1 - y);
    // Bytes for each pixel, without the padding of the line: 3 for 24 bits and 6 for 48 bits. In
    // get16 the 6 becomes a step of 3 samples of 16 bits.
    const int samples = int(FreeImage_GetLine(bitmap)) / sceneWidth;
    const auto get16 = [&](int sample) { return reinterpret_cast<const uint16_t*>(line)[x * samples / 2 + sample] / 65535.0; };
    if (FreeImage_GetImageType(bitmap) == FIT_UINT16)
        return {get16(0)};
    if (FreeImage_GetImageType(bitmap) == FIT_RGB16)
        return {get16(0), get16(1), get16(2)};
    const BYTE* pixel = line + x * samples;
    if (samples == 1)
        return {pixel[0] / 255.0};
    return {pixel[FI_RGBA_RED] / 255.0, pixel[FI_RGBA_GREEN] / 255.0, pixel[FI_RGBA_BLUE] / 255.0};
}

// Compares every pixel and reports only the largest deviation. Up to 16 bits the picture is grey
// and has one channel to compare; at 32 bits the alpha channel is left out.
void ExpectScene(const std::string& path, unsigned bits, double tolerance)
{
    const Bitmap bitmap = LoadBitmap(path);
    ASSERT_TRUE(bitmap);
    EXPECT_EQ(FreeImage_GetBPP(bitmap.get()), bits) << path;
    ASSERT_EQ(FreeImage_GetWidth(bitmap.get()), unsigned(sceneWidth));
    ASSERT_EQ(FreeImage_GetHeight(bitmap.get()), unsigned(sceneHeight));
    double worst = 0;
    for (int y = 0; y < sceneHeight; ++y)
        for (int x = 0; x < sceneWidth; ++x)
            for (size_t channel = 0; channel < (bits <= 16 ? 1 : 3); ++channel)
                worst = std::max(worst, std::abs(GetPixel(bitmap.get(), x, y)[channel] - GetScene(x, y)[channel]));
    EXPECT_LE(worst, tolerance) << path;
}

bool Contains(const Bytes& bytes, const std::string& text)
{
    return std::string(bytes.begin(), bytes.end()).find(text) != std::string::npos;
}

/// While it lives, no file of this process grows beyond a size: writes fail there as they do on a full disk.
class SmallDisk
{
public:
    // SIGXFSZ would end the process at the first write beyond the limit. Once ignored, the write
    // fails with an error that the code under test can see. Limit and signal apply to the whole
    // process, so nothing else should write large files meanwhile.
    explicit SmallDisk(uint64_t size)
        : m_onTooLarge(std::signal(SIGXFSZ, SIG_IGN))
    {
        getrlimit(RLIMIT_FSIZE, &m_before);
        // Only the soft limit is lowered. The hard one stays, since a process without privileges
        // couldn't raise it again in the destructor.
        const rlimit limit = {size, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~SmallDisk()
    {
        setrlimit(RLIMIT_FSIZE, &m_before);
        std::signal(SIGXFSZ, m_onTooLarge);
    }

private:
    void (*m_onTooLarge)(int);
    rlimit m_before = {};
};

class ImageFiler : public testing::Test
{
protected:
    std::string Path(const std::string& name) { return m_folder.Path(name); }
    Bytes Read(const std::string& name) { return ReadFile(m_folder.Path(name)); }

    Folder m_folder;
    // The braces name the scene's channel for each sample in memory, so BGR lists 2, 1, 0. The
    // last argument is the largest value of a sample.
    ImagePtr m_grey = MakeScene<uint8_t>(PixelFormat_Mono8, {0}, 255);
    ImagePtr m_colour = MakeScene<uint8_t>(PixelFormat_BGR8, {2, 1, 0}, 255);
};

} // namespace

TEST_F(ImageFiler, PicturesShowThePixels)
{
    const ImagePtr grey16 = MakeScene<uint16_t>(PixelFormat_Mono16, {0}, 65535);
    const ImagePtr rgb = MakeScene<uint8_t>(PixelFormat_RGB8, {0, 1, 2}, 255);
    const ImagePtr bgra = MakeScene<uint8_t>(PixelFormat_BGRa8, {2, 1, 0, 3}, 255);
    const ImagePtr rgba = MakeScene<uint8_t>(PixelFormat_RGBa8, {0, 1, 2, 3}, 255);
    const ImagePtr rgb12 = MakeScene<uint16_t>(PixelFormat_RGB12, {0, 1, 2}, 4095);
    const ImagePtr rgb16 = MakeScene<uint16_t>(PixelFormat_RGB16, {0, 1, 2}, 65535);
    const ImagePtr bgr16 = MakeScene<uint16_t>(PixelFormat_BGR16, {2, 1, 0}, 65535);
    const ImagePtr bayer16 = MakeScene<uint16_t>(PixelFormat_BayerRG16, {0}, 65535);
    struct Case
    {
        const char* name;
        ImagePtr image;
        unsigned bits;
        double tolerance;
    };
    // Rounding to 8 bits is off by up to 0.5 / 255, about 0.002. For 12 bits half a step is about
    // 0.00012, which leaves some room below 0.0005.
    const double exact8 = 0.5 / 255 + 1e-9; // half a step
    const double exact12 = 0.0005;
    const double lossy = 0.15;
    // The bits show what a format keeps. JPEG and PPM drop the alpha channel, from 32 to 24 bits,
    // while BMP, PNG and TIFF keep it. RGB12 fills the full range of 16-bit samples. Bayer pixels
    // of 16 bits become 8 grey bits in BMP, with twice the tolerance, a whole step.
    const Case cases[] = {
        {"grey.pgm", m_grey, 8, exact8},         {"grey.bmp", m_grey, 8, exact8},    {"grey.jpg", m_grey, 8, lossy},
        {"grey.jp2", m_grey, 8, lossy},          {"grey.tif", m_grey, 8, exact8},    {"grey.png", m_grey, 8, exact8},
        {"grey16.pgm", grey16, 16, exact12},     {"grey16.jp2", grey16, 16, lossy},  {"grey16.tiff", grey16, 16, exact12},
        {"grey16.png", grey16, 16, exact12},     {"bgr.ppm", m_colour, 24, exact8},  {"bgr.bmp", m_colour, 24, exact8},
        {"bgr.JPEG", m_colour, 24, lossy},       {"bgr.jp2", m_colour, 24, lossy},   {"bgr.tif", m_colour, 24, exact8},
        {"bgr.png", m_colour, 24, exact8},       {"rgb.ppm", rgb, 24, exact8},       {"rgb.png", rgb, 24, exact8},
        {"bgra.jpg", bgra, 24, lossy},           {"bgra.ppm", bgra, 24, exact8},     {"bgra.bmp", bgra, 32, exact8},
        {"rgba.png", rgba, 32, exact8},          {"rgba.tif", rgba, 32, exact8},     {"rgb12.png", rgb12, 48, exact12},
        {"rgb16.ppm", rgb16, 48, exact12},       {"bgr16.tif", bgr16, 48, exact12},  {"bgr16.png", bgr16, 48, exact12},
        {"bayer16.bmp", bayer16, 8, 2 * exact8}, {"bayer16.jpg", bayer16, 8, lossy},
    };
    for (const Case& saved : cases) {
        saved.image->Save(Path(saved.name).c_str());
        ExpectScene(Path(saved.name), saved.bits, saved.tolerance);
    }
}

TEST_F(ImageFiler, OptionsChangeTheFile)
{
    m_colour->Save(Path("a.jpg").c_str(), JPEGOption{true, 90});
    EXPECT_TRUE(Contains(Read("a.jpg"), "\xFF\xC2")); // a progressive frame
    m_colour->Save(Path("b.jpg").c_str(), JPEGOption{false, 10});
    EXPECT_LT(Read("b.jpg").size(), Read("a.jpg").size());
    m_colour->Save(Path("a.jp2").c_str(), JPG2Option{4});
    m_colour->Save(Path("b.jp2").c_str(), JPG2Option{100});
    EXPECT_LT(Read("b.jp2").size(), Read("a.jp2").size());
    m_grey->Save(Path("a.pgm").c_str(), PGMOption{false});
    EXPECT_EQ(Read("a.pgm")[1], '2'); // P2: as text
    m_colour->Save(Path("a.ppm").c_str(), PPMOption{false});
    EXPECT_EQ(Read("a.ppm")[1], '3');
    m_grey->Save(Path("a.png").c_str(), PNGOption{true, 9});
    // The 8 bytes of the signature, 8 for the length and name of the first chunk, 8 for width and
    // height and 4 for single-byte fields come before the interlace method, which is therefore at
    // 28.
    EXPECT_EQ(Read("a.png")[28], 1); // interlaced
    m_grey->Save(Path("a.tif").c_str(), TIFFOption{TIFF_COMPRESSION_NONE});
    EXPECT_GT(Read("a.tif").size(), size_t(sceneWidth * sceneHeight));
    m_colour->Save(Path("a.bmp").c_str(), BMPOption{true});
    // An indexed picture has 8 bits for each pixel and a palette. A grey image can't be saved this
    // way and gets -1003 below.
    EXPECT_EQ(FreeImage_GetBPP(LoadBitmap(Path("a.bmp")).get()), 8U);
    EXPECT_EQ(FreeImage_GetColorsUsed(LoadBitmap(Path("a.bmp")).get()), 256U);

    EXPECT_EQ(GetFailure([&] { m_grey->Save(Path("c.png").c_str(), PNGOption{false, 10}); }), "-1009 Invalid compression level.");
    // One value on either side of the known compression methods; neither may fall back to some
    // default.
    for (const int method : {0, 9})
        EXPECT_EQ(GetFailure([&] { m_grey->Save(Path("c.tif").c_str(), TIFFOption{TIFFCompression(method)}); }),
                  "-1009 Unable to determine the file option.");
    EXPECT_EQ(GetFailure([&] { m_grey->Save(Path("c.bmp").c_str(), BMPOption{true}); }).substr(0, 5), "-1003");
}

TEST_F(ImageFiler, NamesGetTheEndingOfTheirFormat)
{
    struct Case
    {
        const char* name;
        ImageFileFormat format;
        const char* file; ///< or the failure
    };
    // An ending counts only if it is written in lower case when the format is given: c.PNG gets a
    // second one. Without a given format, f.TIF is recognised in capitals. JPEG has two accepted
    // endings, and a JPEG payload gets none.
    const Case cases[] = {
        {"a", IMAGE_FILE_FORMAT_PNG, "a.png"},
        {"b.png", IMAGE_FILE_FORMAT_PNG, "b.png"},
        {"c.PNG", IMAGE_FILE_FORMAT_PNG, "c.PNG.png"},
        {"d.jpeg", IMAGE_FILE_FORMAT_JPEG, "d.jpeg"},
        {"e.si", IMAGE_FILE_FORMAT_BMP, "e.si.bmp"},
        {"f.TIF", IMAGE_FILE_FORMAT_FROM_EXTENSION, "f.TIF"},
        {"g", IMAGE_FILE_FORMAT_RAW, "g.raw"},
        {"h", IMAGE_FILE_FORMAT_JPEG_PAYLOAD, "h"},
        {"i.x", IMAGE_FILE_FORMAT_FROM_EXTENSION, "-1009 The given path has an unrecognizable file extension."},
    };
    for (const Case& named : cases) {
        const std::string failure = GetFailure([&] { m_grey->Save(Path(named.name).c_str(), named.format); });
        // The column has two uses. If a file of that name exists, saving must have reported
        // nothing; otherwise the entry is the expected failure. A file written under a wrong name
        // thus shows up as a mismatch.
        EXPECT_EQ(failure, std::filesystem::exists(Path(named.file)) ? "" : named.file) << named.name;
    }

    // In both names the only dot is the first character, so ./frame is refused like .png although
    // it names a file. These paths don't lead into the test's folder, and as they are refused,
    // nothing is written there.
    const std::string endingOnly = "-1009 Name cannot be extension only.";
    EXPECT_EQ(GetFailure([&] { m_grey->Save(".png", IMAGE_FILE_FORMAT_PNG); }), endingOnly);
    EXPECT_EQ(GetFailure([&] { m_grey->Save("./frame", IMAGE_FILE_FORMAT_PNG); }), endingOnly);
    EXPECT_EQ(GetFailure([&] { m_grey->Save("x.p"); }), "-1009 The path given was too short to hold a file extension.");
    EXPECT_EQ(GetFailure([&] { m_grey->Save("frame"); }), "-1009 The given path has an unrecognizable file extension.");
    EXPECT_EQ(GetFailure([&] { m_grey->Save(".tiff"); }), "-1009 The given path has an empty file name.");
    EXPECT_EQ(GetFailure([&] { m_grey->Save(""); }), "-1009 The given path was empty.");
    EXPECT_EQ(GetFailure([&] { m_grey->Save(nullptr); }).substr(0, 5), "-1002");
    EXPECT_EQ(GetFailure([&] { Image::Create()->Save(Path("a.png").c_str()); }).substr(0, 5), "-1002");
}

TEST_F(ImageFiler, WhatAFileCannotHoldIsRefusedBeforeThereIsAFile)
{
    // The pixel format is refused for TIFF, though BMP and JPEG take it in PicturesShowThePixels.
    const ImagePtr bayer16 = MakeScene<uint16_t>(PixelFormat_BayerRG16, {0}, 65535);
    EXPECT_EQ(GetFailure([&] { bayer16->Save(Path("a.tif").c_str()); }).substr(0, 5), "-1003");
    const ImagePtr bits = MakeImage(8, 8, PixelFormat_Mono1p);
    EXPECT_EQ(GetFailure([&] { bits->Save(Path("a.tif").c_str()); }),
              "-1003 Error preparing source image with pixel format Mono1p for saving to " + Path("a.tif"));
    EXPECT_FALSE(std::filesystem::exists(Path("a.tif")));

    // Changed behind the image's public interface. From here on m_grey is of no use as a scene.
    ImageInternal::GetImpl(m_grey).geometry.width = 0;
    for (const char* name : {"a.pgm", "a.ppm", "a.png", "a.bmp", "a.tif", "a.jpg", "a.jp2"}) {
        EXPECT_NE(GetFailure([&] { m_grey->Save(Path(name).c_str()); }), "") << name;
        EXPECT_FALSE(std::filesystem::exists(Path(name))) << name;
    }
}

TEST_F(ImageFiler, FilesTellWhatTheImageWasAndWhen)
{
    ImageInternal::GetImpl(m_grey).info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    ImageInternal::GetImpl(m_grey).info.timeStamp = 5000000000;
    // The packet has to appear in one piece and uncompressed, even within a PNG. The time stamp is
    // larger than 32 bits can hold, so a shortened one would be noticed.
    const std::string packet =
        "<x:xmpmeta xmlns:x='adobe:ns:meta/'>\n<rdf:RDF xmlns:rdf='http://www.w3.org/1999/02/22-rdf-syntax-ns#'>\n"
        "<VexmoraImage:ImagePayloadType>VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE</VexmoraImage:ImagePayloadType>\n"
        "<VexmoraImage:TimeStamp>5000000000</VexmoraImage:TimeStamp>\n</rdf:RDF>\n</x:xmpmeta>\n";
    for (const char* name : {"a.jpg", "a.tif", "a.png"}) {
        m_grey->Save(Path(name).c_str());
        EXPECT_TRUE(Contains(Read(name), packet)) << name;
    }
}

TEST_F(ImageFiler, RawFilesHoldTheRowsWithoutPadding)
{
    ImagePtr image = MakeImage(10, 3, PixelFormat_Mono12p, 0);
    image->Save(Path("a.raw").c_str());
    EXPECT_EQ(Read("a.raw").size(), 45U);

    // Three rows of 16 bytes, of which 10 pixels of 12 bits fill 15. The bytes 15, 31 and 47 are
    // padding and must be missing from the file, which is why the expected rows end one byte
    // early.
    Bytes padded(48);
    for (size_t i = 0; i < padded.size(); ++i)
        padded[i] = uint8_t(i);
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.UseBuffer(padded);
    impl.geometry.stride = 16;
    impl.geometry.imageSize = 48;
    image->Save(Path("b.raw").c_str());
    Bytes expected(padded.begin(), padded.begin() + 15);
    expected += Bytes(padded.begin() + 16, padded.begin() + 31);
    expected += Bytes(padded.begin() + 32, padded.begin() + 47);
    EXPECT_EQ(Read("b.raw"), expected);

    // Three pixels of 12 bits take four and a half bytes.
    image = MakeImage(3, 2, PixelFormat_Mono12p, 1);
    // Every row is written as 5 whole bytes. The 5 stands at the end of the first row and again at
    // the start of the second, because the rows meet within that byte, and the file ends with a 0.
    image->Save(Path("c.raw").c_str());
    EXPECT_EQ(Read("c.raw"), (Bytes{1, 2, 3, 4, 5, 5, 6, 7, 8, 0}));
}

TEST_F(ImageFiler, PayloadsComeOutAsTheyCame)
{
    Bytes payload = {0xFF, 0xD8, 1, 2, 3, 0xFF, 0xD9};
    // The size of the payload, 7, counts here and not width times height. The bytes between the
    // JPEG markers are no real picture, so the file can only match if they are copied unread.
    const ImagePtr image =
        Image::Create(sceneWidth, sceneHeight, 0, 0, PixelFormat_Mono8, payload.data(), TL_PAYLOAD_TYPE_JPEG, 7);
    for (const ImageFileFormat format : {IMAGE_FILE_FORMAT_JPEG_PAYLOAD, IMAGE_FILE_FORMAT_RAW}) {
        image->Save(Path("a.raw").c_str(), format);
        EXPECT_EQ(Read("a.raw"), payload);
    }
}

TEST_F(ImageFiler, CompressedDataIsNotTakenForPixels)
{
    Bytes buffer(size_t(sceneWidth * sceneHeight)); // as large as the pixels would be, like the buffers of streams
    const ImagePtr image =
        Image::Create(sceneWidth, sceneHeight, 0, 0, PixelFormat_Mono8, buffer.data(), TL_PAYLOAD_TYPE_JPEG, buffer.size());
    // The payload type alone has to cause the refusal, for the size of the buffer fits the pixel
    // format.
    EXPECT_NE(GetFailure([&] { image->Save(Path("a.png").c_str()); }), "");
    EXPECT_FALSE(std::filesystem::exists(Path("a.png")));
}

TEST_F(ImageFiler, AFullDiskOrAMissingFolderIsAFailureInEveryFormat)
{
    const ImagePtr image = MakeImage(201, 150, PixelFormat_BGR8); // more than the buffers on the way to the disk hold
    ImageInternal::GetImpl(image).info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE;
    ImageList list;
    list.Add(image);
    for (const std::string name :
         {"a.si", "a.gendc", "list.sil", "list.gendc", "a.ppm", "a.bmp", "a.jpg", "a.jp2", "a.tif", "a.png", "a.raw"}) {
        // Returns the error code alone, since a code such as -1001 takes five characters, or an
        // empty text on success.
        const auto save = [&](const std::string& path) {
            const bool isList = name.starts_with("list");
            return GetFailure([&] { isList ? list.Save(path.c_str()) : image->Save(path.c_str()); }).substr(0, 5);
        };
        ASSERT_EQ(save(Path(name)), "") << name;
        const uint64_t size = std::filesystem::file_size(Path(name));
        // Covers a failure at the first byte, early on, in the middle and at the very last byte.
        // The last one may come up only when buffers are flushed or the file is closed, so errors
        // there must be reported too.
        for (const uint64_t room : {uint64_t(0), uint64_t(20), size / 2, size - 1}) {
            // The temporary before the comma lives until the end of the whole statement, so the
            // limit holds during the save and is lifted before the checks. A complete file from
            // the first save was there at the start, and it must be gone as well.
            const std::string failure = (SmallDisk(room), save(Path(name)));
            EXPECT_EQ(failure, "-1001") << name << " with room for " << room << " of " << size << " bytes";
            EXPECT_FALSE(std::filesystem::exists(Path(name))) << "a part would pass for the whole";
        }
        EXPECT_EQ(save(Path("missing/" + name)), "-1001") << name;
    }
}
