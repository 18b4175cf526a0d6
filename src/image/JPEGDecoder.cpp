#include <image/JPEGDecoder.h>

#include <image/ImagePtrInternal.h>

#include <csetjmp>
#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>

namespace Vexmora {

namespace {

/// How libjpeg reports: errors jump back to the caller, warnings about missing data are remembered. Left alone, the library would
/// end the process on an error and turn missing data into grey pixels.
struct Reporter
{
    jpeg_error_mgr base;
    std::jmp_buf caller;
    bool isDamaged;
};

Reporter& GetReporter(j_common_ptr decoder) { return *reinterpret_cast<Reporter*>(decoder->err); }

void OnError(j_common_ptr decoder) { std::longjmp(GetReporter(decoder).caller, 1); }

/// Whether libjpeg would notice by itself that data is missing in front of the end marker. It doesn't miss whole scans, and an
/// arithmetic code may end anywhere.
bool NoticesMissingData(const jpeg_decompress_struct& decoder)
{
    return !decoder.progressive_mode && !decoder.arith_code &&
           (decoder.comps_in_scan == decoder.num_components || decoder.input_scan_number >= decoder.num_components);
}

void OnMessage(j_common_ptr decoder, int level)
{
    switch (decoder->err->msg_code) {
    case JWRN_EXTRANEOUS_DATA:
    case JWRN_ADOBE_XFORM:
    case JWRN_JFIF_MAJOR:
        return;
    case JWRN_JPEG_EOF: // some cameras leave out the end marker
        if (NoticesMissingData(*reinterpret_cast<j_decompress_ptr>(decoder)))
            return;
    }
    if (level < 0)
        GetReporter(decoder).isDamaged = true;
}

J_COLOR_SPACE ToColorSpace(JPEGOrder order)
{
    switch (order) {
    case JPEGOrder::GREY:
        return JCS_GRAYSCALE;
    case JPEGOrder::RGB:
        return JCS_EXT_RGB;
    case JPEGOrder::BGR:
        return JCS_EXT_BGR;
    case JPEGOrder::RGBA:
        return JCS_EXT_RGBA;
    case JPEGOrder::BGRA:
        return JCS_EXT_BGRA;
    case JPEGOrder::NONE:
        break;
    }
    return JCS_UNKNOWN;
}

/// Decodes after the header was read. The errors of libjpeg jump out of here: no object with a destructor may live in it.
int DecodeImage(jpeg_decompress_struct& decoder, J_COLOR_SPACE colorSpace, uint8_t* output, size_t capacity, JPEGExtent* written)
{
    if (decoder.num_components != 1 && (decoder.num_components != 3 || colorSpace == JCS_UNKNOWN))
        return JPEG_UNSUPPORTED;
    decoder.out_color_space = decoder.num_components == 1 ? JCS_GRAYSCALE : colorSpace;
    jpeg_calc_output_dimensions(&decoder);
    const size_t rowSize = size_t(decoder.output_width) * size_t(decoder.output_components);
    if (rowSize > capacity / decoder.output_height) // before memory is asked for
        return JPEG_BAD_HEADER;
    if (written)
        *written = {rowSize, decoder.output_height};
    jpeg_start_decompress(&decoder);
    while (decoder.output_scanline < decoder.output_height) {
        JSAMPROW row = output + rowSize * decoder.output_scanline;
        jpeg_read_scanlines(&decoder, &row, 1);
    }
    jpeg_finish_decompress(&decoder);
    return GetReporter(reinterpret_cast<j_common_ptr>(&decoder)).isDamaged ? JPEG_BAD_DATA : JPEG_OK;
}

JPEGOrder GetOrder(PixelFormatEnums format)
{
    switch (format) {
    case PixelFormat_Mono8:
    case PixelFormat_Mono16:
    case PixelFormat_R12:
    case PixelFormat_G12:
    case PixelFormat_B12:
    case PixelFormat_GR12:
    case PixelFormat_GB12:
        return JPEGOrder::GREY;
    case PixelFormat_BGR8:
        return JPEGOrder::BGR;
    case PixelFormat_BGRa8:
        return JPEGOrder::BGRA;
    case PixelFormat_RGBa8:
        return JPEGOrder::RGBA;
    case PixelFormat_RGB8:
    case PixelFormat_RGB16:
        return JPEGOrder::RGB;
    default:
        return JPEGOrder::NONE;
    }
}

} // namespace

int JPEGDecoder::Decode(const Image& source, Image& destination, JPEGExtent* written) const
{
    const ImageImpl& from = ImageInternal::GetImpl(source);
    const ImageImpl& to = ImageInternal::GetImpl(destination);
    const auto lock = from.Lock();
    if (!from.GetData())
        return JPEG_BAD_HEADER;
    return Decode(from.Payload(), GetOrder(to.geometry.pixelFormat), to.Pixels(to.GetBufferSize() - to.GetDataOffset()), written);
}

int JPEGDecoder::Decode(std::span<const uint8_t> stream, JPEGOrder order, std::span<uint8_t> output, JPEGExtent* written)
{
    jpeg_decompress_struct decoder;
    Reporter reporter;
    reporter.isDamaged = false;
    decoder.err = jpeg_std_error(&reporter.base);
    reporter.base.error_exit = OnError;
    reporter.base.emit_message = OnMessage;
    volatile bool isHeaderRead = false;
    int status = JPEG_OK;
    if (setjmp(reporter.caller) == 0) {
        jpeg_create_decompress(&decoder);
        jpeg_mem_src(&decoder, stream.data(), stream.size());
        jpeg_read_header(&decoder, TRUE);
        isHeaderRead = true;
        status = DecodeImage(decoder, ToColorSpace(order), output.data(), output.size(), written);
    } else {
        status = isHeaderRead ? JPEG_BAD_DATA : JPEG_BAD_HEADER;
    }
    const bool has12Bits = status != JPEG_OK && reporter.base.msg_code == JERR_BAD_PRECISION;
    jpeg_destroy_decompress(&decoder);
    return has12Bits ? DecodeJPEG12(stream, order, output, written) : status;
}

} // namespace Vexmora
