/*
 * Checks the JPEG decoder with streams of 8 and 12 bits, in grey and in colour. Whole streams are
 * decoded and compared with the computed scene they were made from, within a tolerance because the
 * compression loses detail. Damaged, cut or unsuitable input has to give an error code. Two tests
 * build or alter streams byte by byte to reach cases an encoder seldom produces, and the last one
 * goes through images instead of plain bytes.
 */
#include <tests/image/Scene.h>

#include <image/JPEGDecoder.h>

#include <algorithm>

namespace {

/// The scene as a stream of 8 bits.
Bytes Compress(const ImagePtr& image)
{
    const Folder folder;
    image->Save((folder.Path("a.jpg")).c_str(), JPEGOption{false, 100});
    return ReadFile(folder.Path("a.jpg"));
}

// The test framework builds a new fixture for each test, so the streams are made and read afresh
// every time and stay constant within a test.
class JPEGDecoding : public testing::Test
{
protected:
    const Bytes m_grey = Compress(MakeScene<uint8_t>(PixelFormat_Mono8, {0}, 255));
    const Bytes m_colour = Compress(MakeScene<uint8_t>(PixelFormat_RGB8, {0, 1, 2}, 255));
    const Bytes m_grey12 = ReadFile(TEST_DATA "/grey12.jpg");     // made with Debian's jpeg-tools, quality 95
    const Bytes m_colour12 = ReadFile(TEST_DATA "/colour12.jpg"); // the same with half the colours and restarts
};

/// How far the pixels are from the scene, as a part of the whole range. `order` gives the channel of every sample.
template <class Sample>
double GetWorst(const Bytes& pixels, const std::vector<int>& order, int max)
{
    double worst = 0;
    const uint8_t* next = pixels.data();
    for (int y = 0; y < sceneHeight; ++y) {
        for (int x = 0; x < sceneWidth; ++x) {
            for (const int channel : order) {
                Sample sample;
                // Copied because the bytes need not be aligned for a sample of 16 bits.
                std::memcpy(&sample, next, sizeof(sample));
                next += sizeof(sample);
                const double expected = channel == 3 ? 1 : GetScene(x, y)[size_t(channel)];
                worst = std::max(worst, std::abs(double(sample) / max - expected));
            }
        }
    }
    return worst;
}

} // namespace

TEST_F(JPEGDecoding, GivesThePixelsInTheWantedOrder)
{
    struct Case
    {
        const Bytes& stream;
        JPEGOrder order;
        std::vector<int> channels;
        bool has12Bits;
    };
    const Case cases[] = {
        {m_grey, JPEGOrder::GREY, {0}, false},
        {m_grey, JPEGOrder::NONE, {0}, false}, // one component needs no order
        {m_colour, JPEGOrder::RGB, {0, 1, 2}, false},
        {m_colour, JPEGOrder::BGR, {2, 1, 0}, false},
        {m_colour, JPEGOrder::RGBA, {0, 1, 2, 3}, false},
        {m_colour, JPEGOrder::BGRA, {2, 1, 0, 3}, false},
        {m_grey12, JPEGOrder::NONE, {0}, true},
        {m_colour12, JPEGOrder::RGB, {0, 1, 2}, true},
        {m_colour12, JPEGOrder::BGRA, {2, 1, 0, 3}, true},
    };
    for (const Case& decoded : cases) {
        // Samples of 12 bits take two bytes each and keep their range up to 4095; they are not
        // stretched to 65535. The buffer has exactly the size needed, and one byte less is refused
        // below.
        Bytes pixels(size_t(sceneWidth * sceneHeight) * decoded.channels.size() * (decoded.has12Bits ? 2 : 1));
        ASSERT_EQ(JPEGDecoder::Decode(decoded.stream, decoded.order, pixels), JPEG_OK);
        EXPECT_LT(decoded.has12Bits ? GetWorst<uint16_t>(pixels, decoded.channels, 4095)
                                    : GetWorst<uint8_t>(pixels, decoded.channels, 255),
                  0.03);
        EXPECT_EQ(JPEGDecoder::Decode(decoded.stream, decoded.order, std::span(pixels).first(pixels.size() - 1)),
                  JPEG_BAD_HEADER);
    }
}

TEST_F(JPEGDecoding, ReportsWhatItCannotDecode)
{
    // Room for four channels of two bytes per pixel, the largest output there is, so no failure
    // here comes from a short buffer.
    Bytes pixels(size_t(sceneWidth * sceneHeight) * 8);
    // Three components need an order, unlike a single one, which is decoded without it.
    for (const Bytes& stream : {m_colour, m_colour12})
        EXPECT_EQ(JPEGDecoder::Decode(stream, JPEGOrder::NONE, pixels), JPEG_UNSUPPORTED);
    EXPECT_EQ(JPEGDecoder::Decode(Bytes(100, 7), JPEGOrder::GREY, pixels), JPEG_BAD_HEADER);
    EXPECT_EQ(JPEGDecoder::Decode({}, JPEGOrder::GREY, pixels), JPEG_BAD_HEADER);

    // Cut streams have grey pixels at their end. The last two bytes only say that nothing more comes.
    for (const Bytes& stream : {m_grey, m_colour, m_grey12, m_colour12})
        for (size_t size = 0; size + 3 < stream.size(); size += 7)
            EXPECT_LT(JPEGDecoder::Decode(std::span(stream).first(size), JPEGOrder::RGB, pixels), 0) << size;

    // A header that asks for gigabytes.
    for (Bytes stream : {m_grey, m_grey12}) {
        // The frame header stores the height before the width, each in two bytes with the high one
        // first. Filling all four with 0xFF asks for 65535 x 65535 pixels, which has to be
        // refused.
        const Bytes size = {0, sceneHeight, 0, sceneWidth};
        const auto found = std::search(stream.begin(), stream.end(), size.begin(), size.end());
        ASSERT_NE(found, stream.end());
        std::fill_n(found, 4, uint8_t(0xFF));
        EXPECT_LT(JPEGDecoder::Decode(stream, JPEGOrder::GREY, pixels), 0);
    }
}

TEST_F(JPEGDecoding, AStreamIsWholeWhenEveryComponentHasItsScan)
{
    const std::string frame = "00 08 00 08 03 01 11 00 02 11 00 03 11 00"; // 8 x 8 pixels, three components
    for (const bool has12Bits : {false, true}) {
        // Start of image, then a quantisation table. Its length of 0x43 is 67: two bytes for the
        // length itself, one for the table's number and 64 entries.
        Bytes stream = FromHex("FF D8 FF DB 00 43 00");
        stream += Bytes(64, 0x10);
        // The frame type FF C1 allows both 8 and 12 bits per sample, so only the precision byte
        // differs. The length of 17 covers itself, that byte and the 14 bytes of `frame`.
        stream += FromHex((has12Bits ? "FF C1 00 11 0C" : "FF C1 00 11 08") + frame);
        for (const std::string table : {"00", "10"}) // one code each: no difference, end of block
            stream += FromHex("FF C4 00 14" + table + "01" + std::string(32, '0'));
        Bytes pixels(size_t(8 * 8 * 3 * 2));
        for (const std::string component : {"01", "02", "03"}) {
            // Tried before the component's scan is added, so the decoder sees streams with none,
            // one and two of the three scans and must refuse each.
            EXPECT_LT(JPEGDecoder::Decode(stream, JPEGOrder::RGB, pixels), 0) << "without component " << component;
            // A scan of one component. Its data byte 3F starts with two zero bits, one for the
            // single code of each table, which makes one flat block; the ones that follow are
            // padding. No end marker is ever added, so a stream without one passes once all scans
            // are there.
            stream += FromHex("FF DA 00 08 01" + component + "00 00 3F 00  3F");
        }
        EXPECT_EQ(JPEGDecoder::Decode(stream, JPEGOrder::RGB, pixels), JPEG_OK);
    }
}

TEST_F(JPEGDecoding, PaddingInFrontOfMarkersMeansNothing)
{
    for (const Bytes& stream : {m_colour, m_colour12}) {
        Bytes padded;
        for (size_t i = 0; i < stream.size(); ++i) {
            // A 0xFF that belongs to the compressed data is followed by 00, so it is not taken for
            // a marker here.
            const int marker = stream[i] == 0xFF && i + 1 < stream.size() ? stream[i + 1] : 0;
            // The added bytes go in front of the marker's own 0xFF, so the decoder meets 00 00 FF
            // FF D9 instead of FF D9 and has to skip to the marker.
            if (marker == 0xD0 || marker == 0xD9) // the first restart, the end
                padded += FromHex("00 00 FF");
            padded.push_back(stream[i]);
        }
        Bytes expected(size_t(sceneWidth * sceneHeight) * 6);
        Bytes pixels(expected.size());
        JPEGDecoder::Decode(stream, JPEGOrder::RGB, expected);
        EXPECT_EQ(JPEGDecoder::Decode(padded, JPEGOrder::RGB, pixels), JPEG_OK);
        // Compared exactly and not within a tolerance, as padding may not change a single sample.
        EXPECT_TRUE(pixels == expected);
    }
}

TEST_F(JPEGDecoding, DecodesFromImageToImage)
{
    // A copy that can be written to, since the image takes a pointer to changeable memory. It has
    // to outlive `source`, which refers to it.
    Bytes payload = m_colour;
    const ImagePtr source =
        Image::Create(sceneWidth, sceneHeight, 0, 0, PixelFormat_RGB8, payload.data(), TL_PAYLOAD_TYPE_JPEG, payload.size());
    const auto decode = [&](const ImagePtr& from, const ImagePtr& to) {
        return JPEGDecoder().Decode(static_cast<Image&>(*from.get()), static_cast<Image&>(*to.get()));
    };
    const ImagePtr rgb = Image::Create(sceneWidth, sceneHeight, 0, 0, PixelFormat_RGB8, nullptr);
    EXPECT_EQ(decode(source, rgb), JPEG_OK);
    EXPECT_LT(GetWorst<uint8_t>(GetPixels(rgb), {0, 1, 2}, 255), 0.03);
    // The target's format decides the order of the channels, and a Bayer pattern has none that
    // fits a colour stream. The sizes of stream and target must agree too, so one row less is
    // refused below.
    EXPECT_EQ(decode(source, Image::Create(sceneWidth, sceneHeight, 0, 0, PixelFormat_BayerRG8, nullptr)), JPEG_UNSUPPORTED);
    EXPECT_EQ(decode(source, Image::Create(sceneWidth, sceneHeight - 1, 0, 0, PixelFormat_RGB8, nullptr)), JPEG_BAD_HEADER);
    EXPECT_EQ(decode(Image::Create(), rgb), JPEG_BAD_HEADER);
}
