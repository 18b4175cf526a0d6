// Images that cameras send as JPEG streams.

#include <image/JPEGDecoder.h>

#include <vector>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    if (size == 0)
        return 0;
    std::vector<uint8_t> output(64 * 64 * 4);
    Vexmora::JPEGDecoder::Decode({data + 1, size - 1}, Vexmora::JPEGOrder(data[0] % 6), output);
    return 0;
}
