/*
 * Tests how point clouds are computed from a disparity image and a reference picture, copied,
 * printed, and saved to and loaded from PLY text. List turns a cloud into one line of text, so a
 * wrong order, count or value shows in a single comparison. Tables of cases join the text of a
 * failure to that of the cloud, which also shows what a refused call leaves behind. Clouds that
 * receive a result often start with points from Row, to prove that old points are replaced. The
 * timestamp is reached through Store.
 */
#include <analysis/stereo/PointCloudInternal.h>
#include <tests/stereo/Images.h>
#include <tests/support/Folder.h>

#include <cfloat>
#include <cmath>
#include <iostream>

namespace {

/// One text for all points, made by a function of a point.
template <class Describe>
std::string List(const PointCloud& cloud, const Describe& describe)
{
    // The stream takes the global locale of this moment, so List must not run while a CommaLocale
    // lives if points are expected as decimal signs.
    std::ostringstream text;
    for (unsigned i = 0; i < cloud.GetNumPoints(); ++i)
        describe(text << (i ? " " : ""), cloud.GetPoint(i));
    return text.str();
}

void Pixel(std::ostream& text, const Stereo3DPoint& p) { text << p.u << ',' << p.v; }
// The unary plus promotes a channel to int; a stream would write a byte-sized value as a
// character.
void Colour(std::ostream& text, const Stereo3DPoint& p) { text << +p.r << ',' << +p.g << ',' << +p.b; }
void Whole(std::ostream& text, const Stereo3DPoint& p)
{
    Colour(text << p.x << ',' << p.y << ',' << p.z << '/', p);
    Pixel(text << '/', p);
}

PointCloudImpl& Store(const PointCloud& cloud) { return PointCloudInternal::GetImpl(cloud); }

/// Points in the columns 0 to count - 1.
PointCloud Row(unsigned count)
{
    PointCloud cloud;
    for (unsigned u = 0; u < count; ++u)
        cloud.AddPoint({0.5F, 0, 1, 1, 2, 3, u, 0});
    return cloud;
}

/// While it lives, numbers are written with a decimal comma, and points between the thousands.
class CommaLocale
{
public:
    ~CommaLocale() { std::locale::global(m_before); }

private:
    struct Punctuation : std::numpunct<char>
    {
        char do_decimal_point() const override { return ','; }
        char do_thousands_sep() const override { return '.'; }
        std::string do_grouping() const override { return "\3"; }
    };
    // Setting the global locale returns the former one, so this initialiser both installs the
    // commas and keeps what the destructor restores. The new locale owns the facet and deletes it.
    // Streams made from now on write 1234.5 as 1.234,5.
    const std::locale m_before = std::locale::global(std::locale(std::locale::classic(), new Punctuation));
};

} // namespace

TEST(ComputePointCloud, GivesThePointOfEveryValidPixelInOrder)
{
    constexpr unsigned width = 601, height = 3;
    Raw raw(width * height);
    Bytes greys(raw.size());
    for (size_t i = 0; i < raw.size(); ++i) {
        // Every seventh pixel is invalid. The rest wrap at 65536: pixel 68 gets 66436 - 65536 =
        // 900. As 977 is odd, wrapping makes no further zero among these 1803 pixels; only pixel 0
        // adds one.
        raw[i] = i % 7 == 3 ? 0 : uint16_t(i * 977);
        greys[i] = uint8_t(i * 5);
    }
    const ImagePtr disparity = Disparity(raw, height);
    ImageInternal::GetImpl(disparity).info.timeStamp = 123456789012;
    const StereoCameraParameters camera = {0.3F, 0.11F, 811.7F, 300.2F, 1.4F, 0.0157F, 0, true, 0};
    // The two points already here must vanish, or the first comparison and the final count fail.
    PointCloud cloud = Row(2);
    Utility::ComputePointCloud(disparity, Rectified(greys, height), everything, camera, cloud);

    unsigned index = 0;
    for (unsigned i = 0; i < raw.size(); ++i) {
        if (raw[i] == 0)
            continue;
        const unsigned u = i % width, v = i / width;
        // Depth is baseline times focal length over the scaled and offset disparity. Raw 900 gives
        // 89.287 / (14.13 + 0.3), about 6.19.
        const float z = 0.11F * 811.7F / (float(raw[i]) * 0.0157F + 0.3F);
        const Stereo3DPoint p = cloud.GetPoint(index++);
        // The floats are compared exactly, so the order of operations here matters: regrouping a
        // product or quotient may change the last bit and fail the test.
        ASSERT_EQ(std::tie(p.x, p.y, p.z, p.g, p.u, p.v),
                  std::tuple((float(u) - 300.2F) * z / 811.7F, (float(v) - 1.4F) * z / 811.7F, z, greys[i], u, v));
    }
    EXPECT_EQ(cloud.GetNumPoints(), index);
    EXPECT_EQ(Store(cloud).GetTimestamp(), 123456789012U);
}

TEST(ComputePointCloud, SelectsPixelsAndPoints)
{
    // A pixel's point is (u, v, 1), but that of (0, 0) is (0, 0, 0.5).
    Raw raw(10 * 4, 1);
    // With a baseline, focal length and scale of 1, depth is 1 / raw, so the 2 puts this one pixel
    // at 0.5 and lets the depth limits tell it from its neighbours.
    raw[0] = 2;
    const ImagePtr disparity = Disparity(raw, 4), rectified = Rectified(Bytes(raw.size()), 4);
    // The parameters are the step, left, top, right and bottom of the region, then the limits of
    // x, y and z, which are inclusive. A region holds as many steps as fit whole: 10 columns by 3
    // give 0, 3 and 6 but not 9, and 4 rows give just row 0. A step of 0 acts as 1, and right and
    // bottom are cut to the image. Left is checked before top, and each against its own maximum
    // before the image size.
    const std::pair<PointCloudParameters, const char*> cases[] = {
        {{}, ""},
        {{3, 0, 0, 10, 4, 0, 99, 0, 99, 0, 99}, "0,0 3,0 6,0"},
        {{2, 5, 1, 10, 3, 0, 99, 0, 99, 0, 99}, "5,1 7,1"},
        {{0, 8, 2, 99, 99, 0, 99, 0, 99, 0, 99}, "8,2 9,2 8,3 9,3"},
        {{1, 10, 4, 10, 4, 0, 99, 0, 99, 0, 99}, ""},
        {{~0U, 0, 0, 10, 4, 0, 99, 0, 99, 0, 99}, ""},
        {{1, 0, 0, 10, 4, 4, 5, 2, 2, 1, 1}, "4,2 5,2"},
        {{1, 0, 0, 10, 4, 0, 1, 0, 0, 0.6F, 9}, "1,0"},
        {{1, 0, 0, 10, 4, 0, 1, 0, 0, 0, 0.9F}, "0,0"},
        {{1, 5, 0, 3, 0, 0, 0, 0, 0, 0, 0}, "-1009 Point Cloud ROIImageLeft: 5 exceeds the ROIImageCordinatesUMax: 3"},
        {{1, 11, 9, 12, 0, 0, 0, 0, 0, 0, 0}, "-1009 Point Cloud ROIImageLeft: 11 exceeds the image width: 10"},
        {{1, 0, 9, 0, 8, 0, 0, 0, 0, 0, 0}, "-1009 Point Cloud ROIImageTop: 9 exceeds the ROIImageCordinatesVMax: 8"},
        {{1, 0, 5, 0, 8, 0, 0, 0, 0, 0, 0}, "-1009 Point Cloud ROIImageTop: 5 exceeds the image height: 4"},
    };
    for (const auto& c : cases) {
        PointCloud cloud;
        const std::string failure = GetFailure([&] {
            Utility::ComputePointCloud(disparity, rectified, c.first, {0, 1, 1, 0, 0, 1, 0, true, 0}, cloud);
        });
        // A refused call must leave the cloud empty, since any point would be appended to the
        // message.
        EXPECT_EQ(failure + List(cloud, Pixel), c.second);
    }
    // Comparisons with NaN are false, so rejecting values below the minimum or above the maximum
    // keeps this point, while accepting those between them would drop it.
    const PointCloud noNumbers = Utility::ComputePointCloud(disparity, rectified, {1, 0, 0, 1, 1, 5, 5, 5, 5, 5, 5}, {});
    EXPECT_EQ(List(noNumbers, Pixel), "0,0") << "0 / 0 lies outside of no range";
}

TEST(ComputePointCloud, TakesColoursFromEveryFormat)
{
    // The bytes run U, Y, V, Y, and two pixels share U and V, which are centred on 128. The first
    // has Y 100, U 128 and V 228, so red rises to 240, green falls to 29 and blue stays 100. For
    // the last pixel the expected colours treat V as 128.
    const Bytes yuv = {128, 100, 228, 250, 28, 100};
    // RGB12 holds little-endian words of which bits 4 to 11 count: 0x001F gives 1, 0x0100 gives
    // 16, and 0xF020 gives 2 because its top four bits are ignored. In Mono12Packed the second of
    // three bytes holds the low bits of two pixels, so 0xFF there changes nothing.
    const std::tuple<PixelFormatEnums, int, Bytes, const char*> cases[] = {
        {PixelFormat_RGB8, 2, {1, 2, 3, 4, 5, 6}, "1,2,3 4,5,6"},
        {PixelFormat_RGB8Packed, 2, {1, 2, 3, 4, 5, 6}, "1,2,3 4,5,6"},
        {PixelFormat_RGB12, 2, {0x1F, 0, 0, 0x01, 0xFF, 0x0F, 0x20, 0xF0, 0x30, 0, 0x40, 0}, "1,16,255 2,3,4"},
        {PixelFormat_Mono12Packed, 3, {1, 0xFF, 2, 3}, "1,1,1 2,2,2 3,3,3"},
        {PixelFormat_YUV422_8, 3, yuv, "240,29,100 255,179,250 100,134,0"}, // the last pixel has no V
        {PixelFormat_YUV422Packed, 3, yuv, "240,29,100 255,179,250 100,134,0"},
    };
    for (const auto& [format, width, bytes, colours] : cases) {
        const ImagePtr picture = MakeTypedImage(width, 1, format, VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE, bytes);
        EXPECT_EQ(List(Utility::ComputePointCloud(Disparity(Raw(width, 64)), picture, everything, calibration), Colour), colours)
            << picture->GetPixelFormatName();
    }
}

TEST(PointCloud, IsAValue)
{
    PointCloud original = Row(2);
    Store(original).SetTimestamp(5);
    PointCloud copy(original), assigned = Row(9);
    assigned = original;
    // This assigns the cloud to itself, which must not lose its points. The point added next must
    // not show up in the copies.
    original = std::as_const(original);
    original.AddPoint({});
    EXPECT_EQ(List(original, Pixel), "0,0 1,0 0,0");
    for (const PointCloud* cloud : {&copy, &assigned}) {
        EXPECT_EQ(List(*cloud, Pixel), "0,0 1,0");
        EXPECT_EQ(Store(*cloud).GetTimestamp(), 5U);
    }
    // Index 2 equals the number of points, the first value that must be refused.
    EXPECT_EQ(GetFailure([&] { copy.GetPoint(2); }), "-1017 Point index is out of range");
    EXPECT_STREQ(Caught([&] { copy.GetPoint(2); }).GetFunctionName(), "Vexmora::PointCloud::GetPoint");
}

TEST(PointCloud, PrintsEvenlySpreadPoints)
{
    const auto print = [](const PointCloud& cloud, unsigned count) {
        testing::internal::CaptureStdout();
        cloud.PrintPoints(count);
        return testing::internal::GetCapturedStdout();
    };
    const auto line = [](int u) { return "0.500000 0.000000 1.000000 1 2 3 " + std::to_string(u) + " 0\n"; };
    const std::string columns = " points\nx, y, z, r, g, b, u, v\n";
    const std::ios::fmtflags notation = std::cout.flags();
    EXPECT_EQ(print({}, 3), "Total number of points: 0\nPrinting 3 points out of 0\nskipping every 0" + columns);
    EXPECT_EQ(std::cout.flags(), notation);
    // 10 / 3 = 3 points are skipped between two printed ones, so the index grows by 4: 0, 4, 8.
    EXPECT_EQ(print(Row(10), 3), "Total number of points: 10\nPrinting 3 points out of 10\nskipping every 3" + columns + line(0) +
                                     line(4) + line(8));
    // A count of 0, or one that covers the whole cloud, prints each point.
    for (const unsigned all : {0U, 2U})
        EXPECT_TRUE(print(Row(2), all).ends_with("every 0" + columns + line(0) + line(1)));
    // Setting flags returns the former ones, so this both shows that printing points left the
    // stream in fixed notation and puts the old notation back.
    EXPECT_TRUE(std::cout.flags(notation) & std::ios::fixed);
}

TEST(PlyFile, IsTheSameTextInEveryLocale)
{
    const Folder folder;
    PointCloud cloud, loaded = Row(9);
    // The values sit at the edges of the format: a negative that rounds to -0.000000, a thousand
    // that a locale could group, and the largest 32-bit row. The next point adds the longest
    // finite number, an infinity, and a NaN that is written without its sign.
    cloud.AddPoint({1.5F, -0.0000004F, 1234.5678F, 0, 128, 255, 1279, 4294967295});
    cloud.AddPoint({-FLT_MAX, -INFINITY, -NAN, 1, 2, 3, 4, 5});
    Store(cloud).SetTimestamp(18446744073709551615U);
    {
        // The inner scope covers both saving and loading, and ends before the text is compared.
        const CommaLocale commas;
        cloud.SavePointCloudAsPly(folder.Path(".ply"));
        loaded.LoadPointCloudFromPly(folder.Path(".ply"));
    }
    EXPECT_EQ(folder.Read(".ply"), R"(ply
format ascii 1.0
element vertex 2
comment timestamp 18446744073709551615
property float x
property float y
property float z
property uchar red
property uchar green
property uchar blue
property uint u
property uint v
end_header
1.500000 -0.000000 1234.567749 0 128 255 1279 4294967295
-340282346638528859811704183484516925440.000000 -inf nan 1 2 3 4 5
)");
    // List writes six significant digits, hence 1234.57 for the 1234.567749 in the file.
    EXPECT_EQ(List(loaded, Whole), "1.5,-0,1234.57/0,128,255/1279,4294967295 -3.40282e+38,-inf,nan/1,2,3/4,5");
    EXPECT_EQ(Store(loaded).GetTimestamp(), Store(cloud).GetTimestamp());
}

TEST(PlyFile, HoldsEveryPointOfALargeCloud)
{
    const Folder folder;
    PointCloud loaded;
    Row(9000).SavePointCloudAsPly(folder.Path("large.ply"));
    loaded.LoadPointCloudFromPly(folder.Path("large.ply"));
    // The file has about 350 kB. Comparing inside EXPECT_TRUE keeps two such texts out of the
    // report on a failure.
    EXPECT_TRUE(List(loaded, Whole) == List(Row(9000), Whole));
}

TEST(PlyFile, IsReadWholeOrNotAtAll)
{
    const Folder folder;
    const std::string path = folder.Path("cloud.txt");
    // The single point of Row(1) as Whole writes it, expected behind each message because a failed
    // load must not touch the cloud.
    const std::string unchanged = " 0.5,0,1/1,2,3/0,0";
    const std::string noEnd = "-3203 Error: PLY file header not properly terminated in file: " + path + unchanged;
    const std::string noPoints = "-3203 Error: PLY points are missing or are not numbers in file: " + path + unchanged;
    const std::string one = "element vertex 1\nend_header\n";
    // The last vertex line counts, other elements are passed over, and text after the last needed
    // number is ignored. 1e-60 underflows to 0 and red 257 keeps its low byte, 1, but 1e60 and a
    // column of 4294967296 are refused. A header without a vertex line means no points, and
    // end_header must fill its line, though the line break may be missing.
    const std::pair<std::string, std::string> cases[] = {
        {"ply\r\nelement vertex 1\r\nend_header\r\n1 2 3 4 5 6 7 8\r\n", " 1,2,3/4,5,6/7,8"},
        {"element vertex 9\n element\tvertex 1\nelement face 5\nend_header\n+1\n\n1e-60 -2.5e1\t257 +5 6 7 8 more",
         " 1,0,-25/1,5,6/7,8"},
        {"comment timestamp today\nend_header", " "},
        {"", noEnd},
        {"element vertex 0\nend_header \n", noEnd},
        {"element vertex 2\nend_header\n1 2 3 4 5 6 7 8\n1 2 3 4 5 6 7", noPoints},
        {"element vertex 18446744073709551615\nend_header\n1 2 3 4 5 6 7 8\n", noPoints},
        {"element vertex -1\nend_header\n", noPoints},
        {"element vertex many\nend_header\n", noPoints},
        {one + "1,5 2 3 4 5 6 7 8", noPoints},
        {one + "1e60 2 3 4 5 6 7 8", noPoints},
        {one + "1 2 3 0.5 5 6 7 8", noPoints},
        {one + "1 2 3 4 5 6 7 4294967296", noPoints},
    };
    for (const auto& [text, expected] : cases) {
        folder.Write("cloud.txt", text);
        PointCloud cloud = Row(1);
        const std::string failure = GetFailure([&] { cloud.LoadPointCloudFromPly(path); });
        EXPECT_EQ(failure + " " + List(cloud, Whole), expected) << text;
    }
}

TEST(PlyFile, ReportsWhatTheDiskRefuses)
{
    const Folder folder;
    // The ending is case-sensitive, and "abc" is shorter than the ending itself. The name must be
    // checked before a file is created, as the folder has to stay empty.
    for (const char* name : {"cloud.PLY", "cloud.ply.txt", "abc"})
        EXPECT_EQ(GetFailure([&] { Row(1).SavePointCloudAsPly(folder.Path(name)); }), "-3202 Filename must end with '.ply'.");
    EXPECT_TRUE(std::filesystem::is_empty(folder.Path()));

    const std::string missing = folder.Path("missing/cloud.ply"), full = folder.Path("full.ply");
    EXPECT_EQ(GetFailure([&] { Row(1).SavePointCloudAsPly(missing); }), "-1010 Error opening file: " + missing);
    EXPECT_EQ(GetFailure([&] { Row(1).LoadPointCloudFromPly(missing); }), "-1010 Error opening file: " + missing);
    // On Linux a folder can be opened for reading but not read, so this reaches the read error and
    // not the open error.
    EXPECT_EQ(GetFailure([&] { Row(1).LoadPointCloudFromPly(folder.Path()); }), "-1010 Error reading file: " + folder.Path());
    // The device /dev/full opens normally and refuses each write as if the disk were full; the
    // link gives it the required ending.
    std::filesystem::create_symlink("/dev/full", full);
    for (const unsigned count : {1, 5000}) // noticed when closing, and when writing
        EXPECT_EQ(GetFailure([&] { Row(count).SavePointCloudAsPly(full); }), "-1010 Error writing file: " + full);
}
