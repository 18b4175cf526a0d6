/*
 * Tests a decoder for compressed 8-bit images with payloads made by hand and with those of the
 * simulator's encoder. MakePayload puts a header, a table of code lengths and blocks with trailers
 * together, and the damage tests change bytes at fixed offsets, so its layout and their offsets
 * have to change together. Other tests share one decoder between threads, change its thread count
 * while it works, or use it after a fork.
 */
#include <image/HuffmanDecoder.h>
#include <tests/support/Failures.h>

#include <simulator/picture/ZeciEncoder.h>

#include <gtest/gtest.h>

#include <random>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using Vexmora::HuffmanDecoder::HuffmanDecompressor;

namespace {

std::vector<uint8_t> Decode(const std::vector<uint8_t>& payload, size_t pixelCount, unsigned threads = 1)
{
    std::vector<uint8_t> pixels(pixelCount, 0xEE); // old memory must not shine through
    HuffmanDecompressor decoder;
    decoder.SetNumDecompressionThreads(threads);
    decoder.DecodeCompressedImage(payload, pixels);
    return pixels;
}

/// One block whose code has the lengths 1 for "as before", 2 for one less and one more.
std::vector<uint8_t> MakePayload(bool isMono, const std::vector<uint8_t>& block)
{
    // The header takes bytes 0 to 15, the code lengths 16 to 271, and the blocks start at 272.
    // Each byte of the table has two lengths, the lower half first, with F where there is no code:
    // 0x12 and 0xF2 read 2, 1, 2, F.
    std::vector<uint8_t> payload = {'Z', 'E', 'C', 'I', 1, 0, isMono, 8, 3, 0, 0, 0, 0, 0, 0, 0};
    payload.resize(272, 0xFF);
    payload[16 + 127] = 0x12;
    payload[16 + 128] = 0xF2;
    payload.insert(payload.end(), block.begin(), block.end());
    payload.resize(payload.size() + 8);
    return payload;
}

// Two pixels of 100 stand uncoded. Then 0x56 and 0x0C hold the codes from the lowest bit up: 0,
// 11, 0, 10, 10, 0, 0, 11, where 11 is one more and 10 one less. The trailer names the first
// pixel, 0, and the number of pixels, 10, in four bytes each.
const std::vector<uint8_t> monoBlock = {0x64, 0x64, 0x56, 0x0C, 0, 0, 0, 0, 10, 0, 0, 0};

std::string GetDecodingFailure(const std::vector<uint8_t>& payload, size_t pixelCount = 10)
{
    return GetFailure<std::runtime_error>([&] { Decode(payload, pixelCount); });
}

} // namespace

TEST(HuffmanDecoder, PredictsMonoPixelsFromTheirNeighbourAndBayerPixelsFromTheSameColour)
{
    EXPECT_EQ(Decode(MakePayload(true, monoBlock), 10), (std::vector<uint8_t>{100, 100, 100, 101, 101, 100, 99, 99, 99, 100}));
    // Each difference counts from the pixel two places back: the codes 0, 11, 11 turn 100, 50 into
    // 100, 51, 101.
    EXPECT_EQ(Decode(MakePayload(false, {0x64, 0x32, 0x5E, 0x05, 0, 0, 0, 0, 10, 0, 0, 0}), 10),
              (std::vector<uint8_t>{100, 50, 100, 51, 101, 51, 100, 50, 99, 50}));
}

TEST(HuffmanDecoder, DoesNotWaitForItsThreadsInAForkedChild)
{
    auto decoder = std::make_unique<HuffmanDecompressor>();
    decoder->SetNumDecompressionThreads(4);
    std::vector<uint8_t> pixels(10);
    decoder->DecodeCompressedImage(MakePayload(true, monoBlock), pixels);
    const pid_t child = fork();
    if (child == 0) {
        // Only the forking thread lives on in the child. Should the decoder wait for its workers
        // there, the alarm kills the child, and the status below differs from an exit with 100.
        alarm(60);
        decoder->SetNumDecompressionThreads(1); // the thread sanitiser allows a child no threads
        // Cleared so that the exit code 100 can only come from decoding again in the child.
        pixels[9] = 0;
        decoder->DecodeCompressedImage(MakePayload(true, monoBlock), pixels);
        decoder.reset();
        _exit(pixels[9]);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, W_EXITCODE(100, 0));
}

TEST(HuffmanDecoder, GivesBackWhatWasCompressedOnAnyNumberOfThreads)
{
    std::mt19937 random(1);
    for (const bool isMono : {true, false}) {
        for (const size_t size : {1, 2, 3, 50, 100000}) {
            std::vector<uint8_t> pixels(size);
            for (size_t i = 0; i < size; ++i) // smooth with a few jumps, so that codes of all lengths appear
                pixels[i] = uint8_t(i / 50 + random() % 4 + (random() % 500 == 0 ? random() : 0));
            const std::vector<uint8_t> payload = Simulator::ZeciEncoder(pixels, isMono, 1024).Encode();
            for (const unsigned threads : {1, 2, 5, 100})
                EXPECT_EQ(Decode(payload, size, threads), pixels) << "size " << size << ", threads " << threads;
        }
    }
}

TEST(HuffmanDecoder, DecodesForSeveralCamerasAtOnceWhileItsThreadsAreChanged)
{
    HuffmanDecompressor decoder;
    // Declared after the decoder, so that the threads are joined before it is destroyed.
    std::vector<std::jthread> cameras;
    for (unsigned camera = 1; camera <= 3; ++camera) {
        cameras.emplace_back([&decoder, camera] {
            std::mt19937 random(camera);
            std::vector<uint8_t> pixels(20000);
            for (uint8_t& pixel : pixels)
                pixel = uint8_t(50 * camera + random() % 8);
            const std::vector<uint8_t> payload = Simulator::ZeciEncoder(pixels, true, 256).Encode();
            for (unsigned frame = 0; frame < 20; ++frame) {
                if (camera == 1)
                    decoder.SetNumDecompressionThreads(1 + frame % 4);
                std::vector<uint8_t> decoded(pixels.size());
                decoder.DecodeCompressedImage(payload, decoded);
                ASSERT_TRUE(decoded == pixels);
            }
        });
    }
}

TEST(HuffmanDecoder, RefusesDamagedPayloads)
{
    const std::vector<uint8_t> good = MakePayload(true, monoBlock);
    struct Case
    {
        size_t offset;
        uint8_t value;
        const char* failure;
    };
    // In a payload of this one block the trailer starts at 276 with the first pixel, and the
    // number of pixels is at 280. A first pixel of 1 is already too much, since 1 + 10 goes beyond
    // the 10 pixels of the output.
    const Case cases[] = {
        {0, 'X', "Invalid header"},
        {5, 1, "Unsupported compressed file version"},
        {6, 2, "Invalid header: Unknown value for color or mono"},
        {7, 10, "Unsupported image bit depth"},
        {8, 0, "Invalid compressed image size."},
        {8, 1, "Decoding error: reached end of block before decoding enough pixels"},
        {16, 0xF1, "Error forming LUT table.  The parsed header data is not valid."},
        {276, 11, "Invalid compressed data block trailer, pImageData > OutputImageEnd"},
        {276, 1, "Invalid compressed data block trailer, pImageDataEnd > OutputImageEnd"},
        {280, 0, "Invalid compressed data block trailer, numPixels == 0"},
    };
    for (const Case& damage : cases) {
        std::vector<uint8_t> payload = good;
        payload[damage.offset] = damage.value;
        EXPECT_EQ(GetDecodingFailure(payload), damage.failure) << "byte " << damage.offset;
    }
    EXPECT_EQ(GetDecodingFailure(std::vector<uint8_t>(good.begin(), good.begin() + 279)), "Invalid compressed image size.");
    EXPECT_EQ(GetDecodingFailure(std::vector<uint8_t>(good.begin(), good.begin() + 280)), "Invalid compressed image size.");
}

TEST(HuffmanDecoder, RefusesCodesThatReachIntoTheTrailer)
{
    std::vector<uint8_t> block = monoBlock;
    block[8] = 14; // 10 pixels need 12 of the 16 bits; the others are 0, "as before"
    EXPECT_EQ(GetDecodingFailure(MakePayload(true, block), 14), "");
    block[8] = 15;
    EXPECT_EQ(GetDecodingFailure(MakePayload(true, block), 15),
              "Decoding error: reached end of block before decoding enough pixels");
}

TEST(HuffmanDecoder, RefusesBlocksThatShareTheirPixels)
{
    std::vector<uint8_t> blocks(24);
    std::copy(monoBlock.begin(), monoBlock.begin() + 4, blocks.begin());
    // The trailer is at 16 in each block of 24 bytes, with the first pixel 0 and here the count of
    // 10. As copies, both blocks claim pixels 0 to 9 and leave 10 to 19 empty, until the second
    // one's first pixel is set to 10.
    blocks[20] = 10;
    blocks.insert(blocks.end(), blocks.begin(), blocks.end());
    std::vector<uint8_t> payload = MakePayload(true, blocks);
    EXPECT_NE(GetDecodingFailure(payload, 20), "");
    payload[272 + 24 + 16] = 10; // the second one behind the first
    EXPECT_EQ(GetDecodingFailure(payload, 20), "");
}

TEST(HuffmanDecoder, PixelsThatNoBlockHoldsAreBlackAndReported)
{
    std::vector<uint8_t> pixels(12, 0xEE);
    EXPECT_THROW(HuffmanDecompressor().DecodeCompressedImage(MakePayload(true, monoBlock), pixels), std::runtime_error);
    EXPECT_EQ(pixels, (std::vector<uint8_t>{100, 100, 100, 101, 101, 100, 99, 99, 99, 100, 0, 0}));

    // Unlike the missing pixels above, these faults leave nothing to rely on, so the whole output
    // has to be black and must not keep its old 0xEE.
    for (const size_t damaged : {0, 16, 276}) { // header, code, trailer
        std::vector<uint8_t> payload = MakePayload(true, monoBlock);
        payload[damaged] = 0x11;
        std::vector<uint8_t> output(10, 0xEE);
        EXPECT_THROW(HuffmanDecompressor().DecodeCompressedImage(payload, output), std::runtime_error);
        EXPECT_EQ(output, std::vector<uint8_t>(10)) << damaged;
    }
}

TEST(HuffmanDecoder, KeepsItsThreadsWhenNoneAreWanted)
{
    HuffmanDecompressor decoder;
    decoder.SetNumDecompressionThreads(3);
    // What is thrown is a plain text, which a handler for std::exception doesn't catch. The thread
    // count must stay as it was.
    EXPECT_THROW(decoder.SetNumDecompressionThreads(0), const char*);
    EXPECT_EQ(decoder.GetNumDecompressionThreads(), 3U);
}
