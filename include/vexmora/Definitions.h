#pragma once

#include <vexmora/GenICam/GCString.h>

#include <cstdint>

namespace Vexmora {

using GenICam::gcstring;

/// Importance of a log message: a smaller number is more important. A level lets through itself and everything above it.
enum VexmoraLogLevel : int32_t {
    VEXMORA_LOG_LEVEL_OFF = -1,
    VEXMORA_LOG_LEVEL_FATAL = 0,
    VEXMORA_LOG_LEVEL_ALERT = 100,
    VEXMORA_LOG_LEVEL_CRIT = 200,
    VEXMORA_LOG_LEVEL_ERROR = 300,
    VEXMORA_LOG_LEVEL_WARN = 400,
    VEXMORA_LOG_LEVEL_NOTICE = 500,
    VEXMORA_LOG_LEVEL_INFO = 600,
    VEXMORA_LOG_LEVEL_DEBUG = 700, ///< everything
    VEXMORA_LOG_LEVEL_NOTSET = 800 ///< as the log's property file has it for the root category; INFO without one
};

/// What a handler hears; decides where it can be registered.
enum EventType : int32_t {
    VEXMORA_EVENT_DEVICE_ARRIVAL_REMOVAL = 0,
    VEXMORA_EVENT_DEVICE_EVENT,
    VEXMORA_EVENT_DEVICE_EVENT_NAMED,
    VEXMORA_EVENT_NEW_BUFFER,
    VEXMORA_EVENT_NEW_BUFFER_LIST,
    VEXMORA_EVENT_LOGGING,
    VEXMORA_EVENT_INTERFACE_ARRIVAL_REMOVAL = 6
};

/// Who allocates the memory that a camera's images arrive in.
enum BufferOwnership : int32_t {
    BUFFER_OWNERSHIP_LIBRARY = 0,
    BUFFER_OWNERSHIP_USER = 1 ///< see CameraBase::SetUserBuffers
};

/// How an image arrived. Image::GetImageStatusDescription says each in words.
enum ImageStatus : int32_t {
    VEXMORA_IMAGE_STATUS_UNKNOWN_ERROR = -1,
    VEXMORA_IMAGE_STATUS_NO_ERROR = 0,
    VEXMORA_IMAGE_STATUS_CRC_CHECK_FAILED,
    VEXMORA_IMAGE_STATUS_DATA_OVERFLOW,
    VEXMORA_IMAGE_STATUS_MISSING_PACKETS,
    VEXMORA_IMAGE_STATUS_LEADER_INCOMPLETE,
    VEXMORA_IMAGE_STATUS_TRAILER_INCOMPLETE,
    VEXMORA_IMAGE_STATUS_INCONSISTENT_PACKET_ID,
    VEXMORA_IMAGE_STATUS_MISSING_LEADER,
    VEXMORA_IMAGE_STATUS_MISSING_TRAILER,
    VEXMORA_IMAGE_STATUS_DATA_INCOMPLETE,
    VEXMORA_IMAGE_STATUS_INFO_CORRUPTED,
    VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID,
    VEXMORA_IMAGE_STATUS_NO_SYSTEM_RESOURCES,
    VEXMORA_IMAGE_STATUS_GENDC_DECODING_INVALID = 13 ///< the image's GenDC container is damaged; "Unknown status." in words
};

/// What an image shows and how its bytes are stored.
enum ImagePayloadType : int32_t {
    VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE = 0,
    VEXMORA_IMAGE_PAYLOAD_TYPE_EXTENDED_CHUNK,
    VEXMORA_IMAGE_PAYLOAD_TYPE_JPEG,
    VEXMORA_IMAGE_PAYLOAD_TYPE_LOSSLESS_COMPRESSED,
    VEXMORA_IMAGE_PAYLOAD_TYPE_LOSSY_COMPRESSED,
    VEXMORA_IMAGE_PAYLOAD_TYPE_JPEG_LOSSLESS_COMPRESSED,
    VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR1,
    VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR2,
    VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1,
    VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR2,
    VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1 = 10,
    VEXMORA_IMAGE_PAYLOAD_TYPE_GENDC = 11
};

/// Payload type as the transport layer numbers it.
enum TLPayloadType : uint64_t {
    TL_PAYLOAD_TYPE_UNKNOWN = 0,
    TL_PAYLOAD_TYPE_IMAGE = 1,
    TL_PAYLOAD_TYPE_JPEG = 5,
    TL_PAYLOAD_TYPE_GENDC = 11,
    TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED = 1001,
    TL_PAYLOAD_TYPE_JPEG_COMPRESSED = 1002,
    TL_PAYLOAD_TYPE_JPEG_LOSSLESS_COMPRESSED = 1003
};

/// Which standard a transport-layer pixel-format code belongs to.
enum TLPixelFormatNamespace : uint64_t {
    TL_PIXEL_FORMAT_NAMESPACE_UNKNOWN = 0,
    TL_PIXEL_FORMAT_NAMESPACE_GEV = 1,
    TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT = 4
};

/// How one sample of a pixel format is stored.
enum PixelFormatIntType : int32_t {
    INT_TYPE_UINT8,
    INT_TYPE_INT8,
    INT_TYPE_UINT10,
    INT_TYPE_UINT10P,
    INT_TYPE_UINT10PACKED,
    INT_TYPE_UINT12,
    INT_TYPE_UINT12P,
    INT_TYPE_UINT12PACKED,
    INT_TYPE_UINT14,
    INT_TYPE_UINT16,
    INT_TYPE_INT16,
    INT_TYPE_FLOAT32,
    INT_TYPE_UNKNOWN = 12
};

/// How colours are made from a Bayer mosaic. The figures are peak signal-to-noise ratios on photographs: the higher, the nearer
/// to the true colours. The order of the values is neither that of speed nor that of quality.
enum ColorProcessingAlgorithm : int32_t {
    /// No colours: the mosaic as a grey image, to look at the sensor's own samples.
    COLOR_PROCESSING_NONE = 0,
    /// 26.9 dB. The fastest, for previews: colours have half the resolution, and edges have steps.
    COLOR_PROCESSING_REPLICATE_2X2,
    /// 26.4 dB. For previews without the 2x2 blocks; the picture moves by half a pixel.
    COLOR_PROCESSING_WINDOW_2X2,
    /// 30.7 dB. Fast and smooth, without overshoot at edges; fine detail is blurred and gets coloured fringes.
    COLOR_PROCESSING_BILINEAR,
    /// 27.1 dB. Fast, with green that stays sharp along upright and level edges; red and blue are only copied, and fringe.
    COLOR_PROCESSING_EDGE_SENSING,
    /// 34.7 dB. Sharp at little more than the cost of bilinear: the choice for most live images.
    COLOR_PROCESSING_GRADIENT_CORRECTED,
    /// The pixels of COLOR_PROCESSING_BILINEAR; for programs that already ask for it.
    COLOR_PROCESSING_IPP,
    /// 36.6 dB. The truest, for fine patterns and for stills; several times slower than gradient-corrected.
    COLOR_PROCESSING_DIRECTIONAL_FILTER,
    /// 34.6 dB. Follows edges in eight directions, slanted ones too; as slow as the directional filter.
    COLOR_PROCESSING_VARIABLE_GRADIENTS,
    /// 36.4 dB. Nearly as true as the directional filter and faster; the only colours for odd widths and heights.
    COLOR_PROCESSING_WEIGHTED_DIRECTIONAL = 9
};

/// File format of a saved image.
enum ImageFileFormat : int32_t {
    IMAGE_FILE_FORMAT_FROM_EXTENSION = -1,
    IMAGE_FILE_FORMAT_PGM = 0,
    IMAGE_FILE_FORMAT_PPM,
    IMAGE_FILE_FORMAT_BMP,
    IMAGE_FILE_FORMAT_JPEG,
    IMAGE_FILE_FORMAT_JPEG2000,
    IMAGE_FILE_FORMAT_TIFF,
    IMAGE_FILE_FORMAT_PNG,
    IMAGE_FILE_FORMAT_RAW,              ///< the rows of pixels, without header or padding
    IMAGE_FILE_FORMAT_JPEG_PAYLOAD = 8, ///< the bytes as the camera sent them
    IMAGE_FILE_FORMAT_GENDC = 9
};

// Options of Image::Save, one record per format. A default record saves as a save without options does.

struct BMPOption
{
    bool indexedColor = false; ///< 256 chosen colours instead of 24 bits a pixel
};

struct JPEGOption
{
    bool progressive = false;
    uint32_t quality = 75; ///< 1 (small) to 100 (good); 0 stands for 75
};

struct JPG2Option
{
    uint32_t quality = 16; ///< compression ratio, 1 to 512
};

struct PGMOption
{
    bool binaryFile = true;
};

struct PPMOption
{
    bool binaryFile = true;
};

struct PNGOption
{
    bool interlaced = false;
    uint32_t compressionLevel = 6; ///< 1 (fastest) to 9 (smallest); 0 stands for 6
};

enum TIFFCompression : int32_t {
    TIFF_COMPRESSION_NONE = 1,
    TIFF_COMPRESSION_PACKBITS,
    TIFF_COMPRESSION_DEFLATE,
    TIFF_COMPRESSION_ADOBE_DEFLATE,
    TIFF_COMPRESSION_CCITTFAX3,
    TIFF_COMPRESSION_CCITTFAX4,
    TIFF_COMPRESSION_LZW,
    TIFF_COMPRESSION_JPEG = 8
};

struct TIFFOption
{
    TIFFCompression compression = TIFF_COMPRESSION_LZW;
};

struct SIOption
{};

struct GenDCOption
{};

/// Version of the library: major.minor.patch.build.
struct LibraryVersion
{
    int32_t major;
    int32_t minor;
    int32_t patch;
    int32_t build;
};

/// One camera's answer to an action command.
struct ActionCommandResult
{
    uint32_t deviceAddress; ///< IPv4 address
    int32_t status;
};

} // namespace Vexmora
