/*
 * Answers questions about pixel formats from constant tables, so there is no state to lock or to
 * set up. Questions about a format mostly go through FactsOf, which takes the row at the enum's
 * value; questions about a code go through Find, a binary search in the table of one namespace. A
 * sample range takes two steps, from the format's row to its integer type and from there to an
 * entry of ranges. Unknown formats and codes get a neutral answer, while an unsupported namespace
 * or a missing range is refused through Raise.
 */
#include <core/PixelFormats.h>

#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <core/PixelFormatTable.h>

#include <algorithm>
#include <cfloat>
#include <cstdio>
#include <iterator>
#include <span>

namespace Vexmora {

static constexpr Place here{"PixelFormats.cpp", "Vexmora::PixelFormatTranslator::"};

namespace {

using PixelFormatTable::Code;
using PixelFormatTable::Facts;

// Stands in for a value outside the table: code 0, so 0 bits per pixel, no channels, and a type
// that makes RangeOf refuse it.
constexpr Facts unknown{0, 0, INT_TYPE_UNKNOWN, 0};

const Facts& FactsOf(PixelFormatEnums format)
{
    // The enum may carry a number cast by a caller, so both ends are checked before it becomes an
    // index.
    return format >= 0 && format < std::ssize(PixelFormatTable::byFormat) ? PixelFormatTable::byFormat[format] : unknown;
}

const Code* Find(std::span<const Code> codes, uint64_t code)
{
    // The search stops at the first entry not below the code: in gevCodes 0x01080003 lands on
    // 0x01080008, and the comparison below turns that into null.
    const auto found = std::ranges::lower_bound(codes, code, {}, [](const Code& entry) { return uint64_t(entry.code); });
    return found != codes.end() && found->code == code ? &*found : nullptr;
}

PixelFormatEnums FormatOf(std::span<const Code> codes, uint64_t code)
{
    const Code* found = Find(codes, code);
    return found ? found->format : UNKNOWN_PIXELFORMAT;
}

std::string NameOf(std::span<const Code> codes, uint64_t code)
{
    if (const Code* found = Find(codes, code); found && found->name)
        return found->name;
    // The prefix takes 20 characters, a 64-bit code up to 16 hex digits and the terminator one: 37
    // at most.
    char name[48];
    std::snprintf(name, sizeof name, "UNKNOWN_PIXELFORMAT_%llx", static_cast<unsigned long long>(code));
    return name;
}

/// The codes of a namespace.
std::span<const Code> CodesOf(TLPixelFormatNamespace codeNamespace, const Site& site)
{
    switch (codeNamespace) {
    case TL_PIXEL_FORMAT_NAMESPACE_GEV:
        return PixelFormatTable::gevCodes;
    case TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT:
        return PixelFormatTable::pfncCodes;
    default:
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::UnsupportedPixelFormatNamespace());
    }
}

struct Range
{
    float min;
    float max;
};

constexpr Range ranges[] = { // by PixelFormatIntType
    {0, 255},  {-128, 127}, {0, 1023},  {0, 1023},  {0, 1023},       {0, 4095},
    {0, 4095}, {0, 4095},   {0, 16383}, {0, 65535}, {-32768, 32767}, {-FLT_MAX, FLT_MAX}};

Range RangeOf(PixelFormatEnums format, const Site& site)
{
    const PixelFormatIntType type = PixelFormatTranslator::GetPixelFormatIntType(format);
    // This has to come before the index, since ranges has no entry for the unknown type.
    if (type == INT_TYPE_UNKNOWN)
        Raise(site, VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::PixelFormatMinMaxUnknown(format));
    return ranges[type];
}

} // namespace

uint64_t PixelFormatTranslator::EnumToTLPixelFormat(PixelFormatEnums format) { return FactsOf(format).code; }

PixelFormatEnums PixelFormatTranslator::TLPixelFormatToEnum(uint64_t code, TLPixelFormatNamespace codeNamespace)
{
    return FormatOf(CodesOf(codeNamespace, here.At("TLPixelFormatToEnum")), code);
}

std::string PixelFormatTranslator::TLPixelFormatToSymbolicName(uint64_t code, TLPixelFormatNamespace codeNamespace)
{
    return NameOf(CodesOf(codeNamespace, here.At("TLPixelFormatToSymbolicName")), code);
}

PixelFormatEnums PixelFormatTranslator::GevPixelFormatToEnum(uint64_t code) { return FormatOf(PixelFormatTable::gevCodes, code); }
PixelFormatEnums PixelFormatTranslator::PfncPixelFormatToEnum(uint64_t code)
{
    return FormatOf(PixelFormatTable::pfncCodes, code);
}

std::string PixelFormatTranslator::GevPixelFormatToSymbolicName(uint64_t code)
{
    return NameOf(PixelFormatTable::gevCodes, code);
}
std::string PixelFormatTranslator::PfncPixelFormatToSymbolicName(uint64_t code)
{
    return NameOf(PixelFormatTable::pfncCodes, code);
}

// For Mono12Packed, 0x010C0006 shifted is 0x010C; the mask drops the upper byte and leaves 0x0C,
// 12.
uint64_t PixelFormatTranslator::GetBitsPerPixel(uint64_t code) { return code >> 16 & 0xFF; }
uint32_t PixelFormatTranslator::GetBitsPerPixel(PixelFormatEnums format)
{
    return uint32_t(GetBitsPerPixel(EnumToTLPixelFormat(format)));
}

unsigned PixelFormatTranslator::GetNumChannels(PixelFormatEnums format) { return FactsOf(format).channels; }
int PixelFormatTranslator::GetBayerTileFormat(PixelFormatEnums format) { return FactsOf(format).bayerTile; }

bool PixelFormatTranslator::IsJpegFormat(PixelFormatEnums format)
{
    // The tables have no column for this, so a new JPEG format needs its own case here.
    switch (format) {
    case PixelFormat_JPEGMono8:
    case PixelFormat_JPEGColor8:
    case PixelFormat_R12_Jpeg:
    case PixelFormat_GR12_Jpeg:
    case PixelFormat_GB12_Jpeg:
    case PixelFormat_B12_Jpeg:
        return true;
    default:
        return false;
    }
}

PixelFormatIntType PixelFormatTranslator::GetPixelFormatIntType(PixelFormatEnums format)
{
    return static_cast<PixelFormatIntType>(FactsOf(format).intType);
}

float PixelFormatTranslator::GetPixelFormatMax(PixelFormatEnums format)
{
    return RangeOf(format, here.At("GetPixelFormatMax")).max;
}
float PixelFormatTranslator::GetPixelFormatMin(PixelFormatEnums format)
{
    return RangeOf(format, here.At("GetPixelFormatMin")).min;
}

} // namespace Vexmora
