#include <gentl/Uncompress.h>

#include <core/ByteReader.h>
#include <core/Failure.h>

#define ZLIB_CONST
#include <zlib.h>

#include <cstdint>
#include <optional>
#include <span>

namespace Vexmora {

static const Place here{"Uncompress.cpp", "Vexmora::XmlFileUtils::"};

namespace {

constexpr size_t maxText = 32u << 20;
constexpr int rawDeflate = -MAX_WBITS;

/// Expands deflated data. Gives nothing when the data is damaged or incomplete, or the text is longer than `maxText`.
std::optional<std::string> Inflate(std::span<const uint8_t> data, int windowBits)
{
    z_stream stream{};
    if (::inflateInit2(&stream, windowBits) != Z_OK)
        return std::nullopt;
    stream.next_in = data.data();
    stream.avail_in = static_cast<uInt>(data.size());

    std::string text;
    int code = Z_OK;
    while (code == Z_OK && text.size() < maxText) {
        char piece[1 << 14];
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof piece;
        code = ::inflate(&stream, Z_NO_FLUSH); // Z_BUF_ERROR when the data ends too early
        text.append(piece, sizeof piece - stream.avail_out);
    }
    ::inflateEnd(&stream);
    return code == Z_STREAM_END ? std::optional(std::move(text)) : std::nullopt;
}

/// What follows the header of an archive's first file; nothing when that header is cut off. The archive's directory and checksum
/// aren't needed, so a camera's file is read without them: minizip would refuse it.
std::span<const uint8_t> FirstEntry(ByteReader archive)
try {
    constexpr size_t nameLengthAt = 26;
    archive.Skip(nameLengthAt);
    const size_t nameLength = archive.Read<uint16_t>();
    const size_t extraLength = archive.Read<uint16_t>();
    return archive.At(nameLength + extraLength).GetRest();
} catch (const ByteReader::Overrun&) {
    return {};
}

} // namespace

std::string UncompressGenICamXML(const std::string& data)
{
    const bool isArchive = data.starts_with("PK\3\4");
    const ByteReader bytes(data);
    std::optional<std::string> text = isArchive ? Inflate(FirstEntry(bytes), rawDeflate) : Inflate(bytes.GetRest(), MAX_WBITS);
    if (!text)
        Raise(here.At("UncompressGenICamXML"), VEXMORA_ERR_ERROR,
              isArchive ? "Unable to uncompress ZIP file" : "Unable to uncompress XML data");
    return isArchive ? *text : text->c_str();
}

} // namespace Vexmora
