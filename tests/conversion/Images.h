/*
 * Builds images and byte vectors for conversion tests and reads results back. A test makes its
 * source with ImageOf, NoiseImage or one of the compressing helpers, converts it, and compares
 * BytesOf of the result with what it expects. Inside and Raw lead from the handle to the object
 * behind it, so that pixels can be written and geometry changed directly. Noise depends on its
 * seed alone, so a failure can be repeated.
 */
#pragma once

#include <core/PixelFormats.h>
#include <image/ImagePtrInternal.h>
#include <simulator/picture/ZeciEncoder.h>
#include <vexmora/ImageProcessor.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <random>
#include <vector>

using namespace Vexmora;
using Bytes = std::vector<uint8_t>;
using Words = std::vector<uint16_t>;

inline ImageImpl& Inside(const ImagePtr& image) { return ImageInternal::GetImpl(image); }
inline Image* Raw(const ImagePtr& image) { return static_cast<Image*>(image.get()); }

inline Bytes BytesOf(const ImagePtr& image)
{
    const std::span<const uint8_t> pixels = Inside(image).Pixels();
    return Bytes(pixels.begin(), pixels.end());
}

inline Bytes BytesOf(const Words& words)
{
    Bytes bytes(2 * words.size());
    // Keeps the machine's byte order: on a little-endian one, 0x0ABC gives BC, 0A.
    std::memcpy(bytes.data(), words.data(), bytes.size());
    return bytes;
}

/// An image whose bytes repeat the given ones.
inline ImagePtr ImageOf(uint64_t width, uint64_t height, PixelFormatEnums format, const Bytes& bytes = {0x5A})
{
    const ImagePtr image = Image::Create(width, height, 0, 0, format, nullptr);
    size_t next = 0;
    // Starts over at the end of the given bytes, which therefore mustn't be empty; surplus ones
    // are cut off.
    std::ranges::generate(Inside(image).Pixels(), [&] { return bytes[next++ % bytes.size()]; });
    return image;
}

inline Bytes Noise(size_t size, unsigned seed = 1)
{
    Bytes bytes(size);
    // The generator's sequence is fixed by the C++ standard, so a seed gives the same bytes on
    // every platform.
    std::ranges::generate(bytes, [random = std::minstd_rand(seed)]() mutable { return uint8_t(random() >> 8); });
    return bytes;
}

inline ImagePtr NoiseImage(uint64_t width, uint64_t height, PixelFormatEnums format, unsigned seed = 1)
{
    return ImageOf(width, height, format, Noise(width * height * PixelFormatTranslator::GetBitsPerPixel(format) / 8, seed));
}

/// Compressed data as a camera delivers it: clients can't make images of these formats.
inline ImagePtr CompressedImage(uint64_t width, uint64_t height, PixelFormatEnums format, Bytes payload)
{
    const bool isLossless = format == PixelFormat_LLCMono8 || format == PixelFormat_LLCBayerRG8;
    // The inner image is made over payload, which ends with this call; the outer Create makes from
    // it the one that is returned.
    const ImagePtr image =
        Image::Create(Image::Create(width, height, 0, 0, PixelFormat_Mono8, payload.data(),
                                    isLossless ? TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED : TL_PAYLOAD_TYPE_JPEG, payload.size()));
    Inside(image).geometry.tlPixelFormat = PixelFormatTranslator::EnumToTLPixelFormat(format);
    // Follows the new format code, so that the description is derived from it.
    Inside(image).DeriveDescription();
    return image;
}

/// Of a Mono8 or BayerRG8 image.
inline ImagePtr CompressWithoutLoss(const ImagePtr& image)
{
    const bool isMono = image->GetPixelFormat() == PixelFormat_Mono8;
    return CompressedImage(image->GetWidth(), image->GetHeight(), isMono ? PixelFormat_LLCMono8 : PixelFormat_LLCBayerRG8,
                           Simulator::ZeciEncoder(BytesOf(image), isMono, 512).Encode());
}

inline Bytes ReadBytes(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    // A file that can't be opened gives no bytes rather than an error.
    return Bytes(std::istreambuf_iterator<char>(file), {});
}

/// The size of the picture in Jpeg12().
constexpr int jpegWidth = 40, jpegHeight = 34;
inline Bytes Jpeg12() { return ReadBytes(TEST_DATA "/../image/grey12.jpg"); }

inline ImageProcessor ProcessorWith(ColorProcessingAlgorithm method)
{
    ImageProcessor processor;
    processor.SetColorProcessing(method);
    return processor;
}
