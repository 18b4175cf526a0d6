// The code of a custom colour-correction matrix, and the list of numbers inside it.

#include <analysis/CCMCode.h>
#include <kernels/ColorCorrection.h>

#include <cstdlib>

using namespace Vexmora;

/// Whatever the factors are, correcting with them stays within the buffers and tables.
static void CorrectWith(const std::string& plain)
{
    const std::vector<float> factors = CcmParseFactors(plain).value_or(std::vector<float>());
    if (factors.size() != 9 && factors.size() != 27)
        return;
    const int32_t type = factors.size() == 9 ? ColorCorrectionParams::linear : ColorCorrectionParams::advanced;
    const ColorCorrectionParams params = {true, type, 3, int32_t(factors.size() / 3), factors.data(), 0.25F};
    for (KernelPixelFormat format : {KernelPixelFormat::RGB8, KernelPixelFormat::RGB16}) {
        uint16_t pixels[] = {0, 0, 0, 1, 300, 65535, 65535, 65535, 65535};
        ApplyColorCorrectionMatrix(&params, format, pixels, 1, 3, format, pixels, 1);
    }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string text(data, data + size);
    CorrectWith(CcmDecryptFromHex(text).value_or(""));

    // Few codes that a fuzzer makes up decipher to numbers, so the input serves as a plain text too.
    CorrectWith(text);
    if (CcmDecryptFromHex(CcmEncryptToHex(text)) != text.c_str())
        std::abort();
    return 0;
}
