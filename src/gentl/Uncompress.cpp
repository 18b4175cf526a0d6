#include "Uncompress.h"

#include <core/Failure.h>

#include <zlib.h>

#include <cstdint>
#include <optional>
#include <string_view>

namespace Vexmora {

static const Place here{"XmlFileUtils.cpp", "Vexmora::XmlFileUtils::"};

namespace {

constexpr size_t maxText = 32u << 20;
constexpr int rawDeflate = -MAX_WBITS;

/// Nothing when the data is damaged, incomplete or expands beyond all measure.
std::optional<std::string> Inflate(std::string_view data, int windowBits)
{
    z_stream stream{};
    if (::inflateInit2(&stream, windowBits) != Z_OK)
        return std::nullopt;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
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

/// What follows the head of an archive's first file.
std::string_view FirstEntry(std::string_view archive)
{
    constexpr size_t headSize = 30, nameLengthAt = 26, extraLengthAt = 28;
    const auto number = [&](size_t at) { return uint8_t(archive[at]) | uint8_t(archive[at + 1]) << 8; };
    if (archive.size() < headSize)
        return {};
    const size_t begin = headSize + number(nameLengthAt) + number(extraLengthAt);
    return archive.substr(std::min(begin, archive.size()));
}

} // namespace

std::string UncompressGenICamXML(const std::string& data)
{
    const bool isArchive = data.starts_with("PK\3\4");
    std::optional<std::string> text = isArchive ? Inflate(FirstEntry(data), rawDeflate) : Inflate(data, MAX_WBITS);
    if (!text)
        Raise(here.At("UncompressGenICamXML"), VEXMORA_ERR_ERROR,
              isArchive ? "Unable to uncompress ZIP file" : "Unable to uncompress XML data");
    return isArchive ? *text : text->c_str();
}

} // namespace Vexmora
