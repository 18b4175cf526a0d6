// Images that cameras send compressed without loss.

#include <image/HuffmanDecoder.h>

#include <stdexcept>
#include <vector>

// Decompresses the input into a fixed 100-byte buffer with a decoder kept between inputs; its
// thread count is set to 1 once, before the first image.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static Vexmora::HuffmanDecoder::HuffmanDecompressor decoder;
    static const bool isAlone = (decoder.SetNumDecompressionThreads(1), true);
    (void)isAlone;
    std::vector<uint8_t> output(100);
    try {
        decoder.DecodeCompressedImage({data, size}, output);
    } catch (const std::runtime_error&) {
    }
    return 0;
}
