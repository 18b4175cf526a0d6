/*
 * Turns the pixels of a plain image into the payload of a compressed format. A table pairs each
 * compressed format's name with its plain format, its payload type and the function that does the
 * work; Compression::Of looks it up, and null means that the format is sent as it is.
 * BeforeCompression and RoomFor go through the same lookup, so sizes and pixels are always worked
 * out for the plain format.
 */
#include <simulator/picture/Compression.h>

#include <simulator/base/Failure.h>
#include <simulator/picture/ZeciEncoder.h>

#include <csetjmp>
#include <cstdio>
#include <cstdlib>

#include <jpeglib.h>

namespace Simulator {
namespace {

// The outer remainder turns a padding of 4 into 0: size 13 gives 3, size 16 gives 0.
size_t PaddingToFour(size_t size) { return (4 - size % 4) % 4; }

std::vector<uint8_t> CompressLossless(std::vector<uint8_t> pixels, const ImageSettings& image)
{
    constexpr uint32_t blockSize = 16384;
    constexpr ptrdiff_t trailers = 16; // of the last block and of the payload: padding goes in front of them
    std::vector<uint8_t> payload = ZeciEncoder(std::move(pixels), image.format->name == "Mono8", blockSize).Encode();
    // The size is taken before the insertion: a payload of 1001 bytes gets 3 zeros in front of its
    // last 16 bytes and ends up with 1004.
    payload.insert(payload.end() - trailers, PaddingToFour(payload.size()), 0);
    return payload;
}

/// libjpeg's encoder, writing into memory.
class JpegEncoder
{
public:
    JpegEncoder()
    {
        m_encoder.err = jpeg_std_error(&m_errors);
        m_encoder.client_data = this;
        // libjpeg doesn't expect this handler to return, so it jumps back into Encode. It can't
        // capture anything as a plain function pointer and finds the encoder through client_data.
        m_errors.error_exit = [](j_common_ptr encoder) {
            std::longjmp(static_cast<JpegEncoder*>(encoder->client_data)->m_onError, 1);
        };
    }
    ~JpegEncoder()
    {
        jpeg_destroy_compress(&m_encoder);
        // jpeg_mem_dest allocates the stream with malloc and leaves freeing it to its user.
        std::free(m_stream);
    }
    // The err and client_data pointers lead back into this very object, so a copy would still
    // refer to the first one.
    JpegEncoder(const JpegEncoder&) = delete;
    JpegEncoder& operator=(const JpegEncoder&) = delete;

    /// The result lives as long as the encoder.
    std::span<const uint8_t> Encode(uint8_t* pixels, const ImageSettings& image)
    {
        if (setjmp(m_onError)) // left alone, libjpeg would end the process
            Refuse(GC_ERR_ERROR, "The image can't be compressed as JPEG");
        jpeg_create_compress(&m_encoder);
        jpeg_mem_dest(&m_encoder, &m_stream, &m_size);
        m_encoder.image_width = JDIMENSION(image.width);
        m_encoder.image_height = JDIMENSION(image.height);
        m_encoder.input_components = image.format->BitsPerPixel() / 8;
        m_encoder.in_color_space = m_encoder.input_components == 1 ? JCS_GRAYSCALE : JCS_RGB;
        jpeg_set_defaults(&m_encoder);
        jpeg_set_quality(&m_encoder, image.jpegQuality, TRUE);
        jpeg_start_compress(&m_encoder, TRUE);
        while (m_encoder.next_scanline < m_encoder.image_height) {
            JSAMPROW row = pixels + image.Size() / m_encoder.image_height * m_encoder.next_scanline;
            jpeg_write_scanlines(&m_encoder, &row, 1);
        }
        jpeg_finish_compress(&m_encoder);
        return {m_stream, m_size};
    }

private:
    jpeg_compress_struct m_encoder{};
    jpeg_error_mgr m_errors{};
    std::jmp_buf m_onError{};
    unsigned char* m_stream = nullptr;
    unsigned long m_size = 0;
};

std::vector<uint8_t> CompressJpeg(std::vector<uint8_t> pixels, const ImageSettings& image)
{
    JpegEncoder encoder;
    const std::span<const uint8_t> stream = encoder.Encode(pixels.data(), image);
    // Copied because the stream dies with the encoder; the bytes beyond it stay zero as padding.
    std::vector<uint8_t> payload(stream.size() + PaddingToFour(stream.size()));
    std::ranges::copy(stream, payload.begin());
    return payload;
}

constexpr PixelFormat mono8{"Mono8", 0x01080001}, bayerRG8{"BayerRG8", 0x01080009}, rgb8{"RGB8", 0x02180014};

/// The JPEG formats of 12 bits are missing: libjpeg writes 8 bits only.
constexpr Compression compressions[] = {
    {"LLCMono8", mono8, PAYLOAD_TYPE_VEXMORA_LOSSLESS, CompressLossless},
    {"LLCBayerRG8", bayerRG8, PAYLOAD_TYPE_VEXMORA_LOSSLESS, CompressLossless},
    {"JPEGMono8", mono8, PAYLOAD_TYPE_JPEG, CompressJpeg},
    {"JPEGColor8", rgb8, PAYLOAD_TYPE_JPEG, CompressJpeg},
};

} // namespace

const Compression* Compression::Of(const PixelFormat& format)
{
    const auto found = std::ranges::find(compressions, format.name, &Compression::name);
    return found == std::end(compressions) ? nullptr : &*found;
}

ImageSettings BeforeCompression(ImageSettings image)
{
    if (const Compression* compression = Compression::Of(*image.format))
        image.format = &compression->plain;
    return image;
}

size_t RoomFor(const ImageSettings& image)
{
    constexpr size_t headers = 1024;
    // An 8 x 8 image in LLCMono8 has 64 bytes of pixels and gets 2 * 64 + 1024 = 1152.
    return Compression::Of(*image.format) ? 2 * BeforeCompression(image).Size() + headers : image.Size();
}

} // namespace Simulator
