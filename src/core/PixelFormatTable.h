// Written by scripts/generate from data/pixel_formats.tsv. Change the table, not this file.
#pragma once

#include <vexmora/PixelFormat.h>

#include <cstdint>

namespace Vexmora::PixelFormatTable {

// One row of byFormat, the properties of one pixel format. FactsOf in PixelFormats.cpp uses the
// numeric value of PixelFormatEnums as the row index, and no row stores the format it belongs to,
// so the rows must stand in the order of the enum without gaps: value 0 reads the first row,
// Mono8. A row inserted in the middle without the same change in the enum shifts the facts of the
// formats behind it by one. Rows are filled by position and the three byte fields share a type, so
// exchanging two of them still compiles and mixes up their values.
struct Facts
{
    // What EnumToTLPixelFormat returns, and the only source of a format's bits per pixel:
    // BayerRG10p has 0x010A0058, whose bits 16 to 23 hold 0x0A, so 10. A row with code 0 therefore
    // reports 0 bits, as RGBa10 does although it has 4 channels, and a caller that computes a size
    // from it has to expect that. Rows may share a code: RGB8Packed and RGB8 both hold 0x02180014,
    // so turning a format into its code and back can end at another format, here RGB8.
    uint32_t code; // 0: the format has none
    // What GetNumChannels returns, 0 to 4 in these rows. 0 stands on rows such as JPEGMono8 and
    // UNKNOWN and is also the answer for a value outside the table, so test for it before dividing
    // by the count. The number is stored, not derived from the code, and the bits of a pixel need
    // not divide evenly by it: RGB565p has 3 channels in 16 bits. YUV422Packed has the same 16
    // bits with 2 channels.
    uint8_t channels;
    // A PixelFormatIntType kept in one byte; GetPixelFormatIntType casts it back. RangeOf uses it
    // as the index into ranges, which has 12 entries, so 0 to 11 have a sample range: Mono16 holds
    // 9 and gets 0 to 65535, Mono16s holds 10 and gets -32768 to 32767. Different types can share
    // a range: Mono10 with 2, Mono10p with 3 and BayerGR10Packed with 4 all get 0 to 1023. The
    // value 12, on rows such as JPEGMono8 and UNKNOWN, lies just past the end, so RangeOf relies
    // on it being INT_TYPE_UNKNOWN. Renumbering the enum means changing these rows and ranges
    // together.
    uint8_t intType;
    // What GetBayerTileFormat returns: BayerRG8 holds 1, BayerGB8 2, BayerGR8 3 and BayerBG8 4.
    // The Bayer formats of 10, 12 and 16 bits that spend 16 bits on each pixel carry the same
    // numbers, for example BayerRG12 with code 0x01100011 and tile 1. Rows of tighter layouts,
    // such as BayerRG12p, hold 0. As the last member it would silently become 0 if a row were
    // written with only three values.
    uint8_t bayerTile;
};

// One entry of gevCodes or pfncCodes, which lead from a code back to a format and a name, the
// opposite direction of byFormat. Find in PixelFormats.cpp runs a binary search over the entries,
// so each array must be in strictly ascending order of code: an entry out of place can make itself
// or others impossible to find, and of two with the same code only the first would be returned.
// The arrays are separate because a code can have a different answer in each: 0x02180020 gives
// YUV444Packed in gevCodes and YUV8_UYV in pfncCodes.
struct Code
{
    // The search key. It is unsigned, so codes with the top bit set, such as 0x81080080, sort
    // behind the others; as signed numbers they would come first and break the order. Find widens
    // it to 64 bits and compares it with the caller's full value, so 0x101080001 is not taken for
    // 0x01080001, Mono8. No entry has code 0, so the 0 that EnumToTLPixelFormat gives for a format
    // without a code does not lead back to that format: looking it up yields UNKNOWN_PIXELFORMAT
    // and the name "UNKNOWN_PIXELFORMAT_0".
    uint32_t code;
    // The result of a lookup from code to enum. It may be UNKNOWN_PIXELFORMAT, which is also the
    // answer for an unlisted code; such an entry serves only to give the code a name. In gevCodes,
    // 0x0220001C yields UNKNOWN_PIXELFORMAT from GevPixelFormatToEnum but "RGB10V1Packed" from
    // GevPixelFormatToSymbolicName, so an unknown format does not prove that the code is unlisted.
    // Where formats share a code, this field decides which one is returned: byFormat has
    // 0x020C001E for both YUV411Packed and YUV411_8_UYYVYY, and both arrays answer with the
    // second.
    PixelFormatEnums format;
    // Points to a string literal, which lives as long as the program; NameOf returns a std::string
    // built from it. It may be null for a code that has a format but no name in its namespace, so
    // check it before making a string of it. NameOf then builds the same text as for an unlisted
    // code: PfncPixelFormatToSymbolicName(0x01100121) gives "UNKNOWN_PIXELFORMAT_1100121", in hex
    // without the leading zero, while PfncPixelFormatToEnum gives PixelFormat_R12 for the same
    // code.
    const char* name;
};

// clang-format off
inline constexpr Facts byFormat[] = {
    {0x01080001, 1, 0, 0}, // Mono8
    {0x01100007, 1, 9, 0}, // Mono16
    {0x02180014, 3, 0, 0}, // RGB8Packed
    {0x01080008, 1, 0, 3}, // BayerGR8
    {0x01080009, 1, 0, 1}, // BayerRG8
    {0x0108000A, 1, 0, 2}, // BayerGB8
    {0x0108000B, 1, 0, 4}, // BayerBG8
    {0x0110002E, 1, 9, 3}, // BayerGR16
    {0x0110002F, 1, 9, 1}, // BayerRG16
    {0x01100030, 1, 9, 2}, // BayerGB16
    {0x01100031, 1, 9, 4}, // BayerBG16
    {0x010C0006, 1, 12, 0}, // Mono12Packed
    {0x010C002A, 1, 7, 0}, // BayerGR12Packed
    {0x010C002B, 1, 7, 0}, // BayerRG12Packed
    {0x010C002C, 1, 7, 0}, // BayerGB12Packed
    {0x010C002D, 1, 7, 0}, // BayerBG12Packed
    {0x020C001E, 0, 0, 0}, // YUV411Packed
    {0x0210001F, 2, 0, 0}, // YUV422Packed
    {0x02180020, 3, 0, 0}, // YUV444Packed
    {0x010C0047, 1, 6, 0}, // Mono12p
    {0x010C0057, 1, 6, 0}, // BayerGR12p
    {0x010C0059, 1, 6, 0}, // BayerRG12p
    {0x010C0055, 1, 6, 0}, // BayerGB12p
    {0x010C0053, 1, 6, 0}, // BayerBG12p
    {0x0218005B, 3, 0, 0}, // YCbCr8
    {0x0210003B, 2, 0, 0}, // YCbCr422_8
    {0x020C005A, 0, 0, 0}, // YCbCr411_8
    {0x02180015, 3, 0, 0}, // BGR8
    {0x02200017, 4, 0, 0}, // BGRa8
    {0x010C0004, 0, 12, 0}, // Mono10Packed
    {0x010C0026, 1, 4, 0}, // BayerGR10Packed
    {0x010C0027, 1, 4, 0}, // BayerRG10Packed
    {0x010C0028, 1, 4, 0}, // BayerGB10Packed
    {0x010C0029, 1, 4, 0}, // BayerBG10Packed
    {0x010A0046, 1, 3, 0}, // Mono10p
    {0x010A0056, 1, 3, 0}, // BayerGR10p
    {0x010A0058, 1, 3, 0}, // BayerRG10p
    {0x010A0054, 1, 3, 0}, // BayerGB10p
    {0x010A0052, 1, 3, 0}, // BayerBG10p
    {0x01010037, 1, 12, 0}, // Mono1p
    {0x01020038, 1, 12, 0}, // Mono2p
    {0x01040039, 1, 12, 0}, // Mono4p
    {0x01080002, 1, 1, 0}, // Mono8s
    {0x01100003, 1, 2, 0}, // Mono10
    {0x01100005, 1, 5, 0}, // Mono12
    {0x01100025, 1, 8, 0}, // Mono14
    {0x81100020, 1, 10, 0}, // Mono16s
    {0x81200001, 1, 11, 0}, // Mono32f
    {0x0110000F, 1, 2, 4}, // BayerBG10
    {0x01100013, 1, 5, 4}, // BayerBG12
    {0x0110000E, 1, 2, 2}, // BayerGB10
    {0x01100012, 1, 5, 2}, // BayerGB12
    {0x0110000C, 1, 2, 3}, // BayerGR10
    {0x01100010, 1, 5, 3}, // BayerGR12
    {0x0110000D, 1, 2, 1}, // BayerRG10
    {0x01100011, 1, 5, 1}, // BayerRG12
    {0x02200016, 4, 0, 0}, // RGBa8
    {0, 4, 2, 0}, // RGBa10
    {0, 4, 3, 0}, // RGBa10p
    {0, 4, 5, 0}, // RGBa12
    {0, 4, 6, 0}, // RGBa12p
    {0, 4, 8, 0}, // RGBa14
    {0, 4, 9, 0}, // RGBa16
    {0x02180014, 3, 0, 0}, // RGB8
    {0x02180021, 3, 0, 0}, // RGB8_Planar
    {0x02300018, 3, 2, 0}, // RGB10
    {0x02300022, 3, 2, 0}, // RGB10_Planar
    {0, 3, 3, 0}, // RGB10p
    {0, 3, 3, 0}, // RGB10p32
    {0x0230001A, 3, 5, 0}, // RGB12
    {0x02300023, 3, 5, 0}, // RGB12_Planar
    {0, 0, 6, 0}, // RGB12p
    {0, 3, 8, 0}, // RGB14
    {0x02300033, 3, 9, 0}, // RGB16
    {0x82300001, 3, 10, 0}, // RGB16s
    {0x82600001, 3, 11, 0}, // RGB32f
    {0x02300024, 3, 9, 0}, // RGB16_Planar
    {0x02100035, 3, 12, 0}, // RGB565p
    {0, 4, 2, 0}, // BGRa10
    {0, 4, 3, 0}, // BGRa10p
    {0, 4, 5, 0}, // BGRa12
    {0, 4, 6, 0}, // BGRa12p
    {0, 4, 8, 0}, // BGRa14
    {0, 4, 9, 0}, // BGRa16
    {0x82800001, 4, 11, 0}, // RGBa32f
    {0x02300019, 3, 2, 0}, // BGR10
    {0, 3, 3, 0}, // BGR10p
    {0x0230001B, 3, 5, 0}, // BGR12
    {0, 0, 6, 0}, // BGR12p
    {0, 0, 8, 0}, // BGR14
    {0x0230004B, 3, 9, 0}, // BGR16
    {0x02100036, 3, 12, 0}, // BGR565p
    {0x010800C9, 1, 0, 0}, // R8
    {0, 1, 2, 0}, // R10
    {0x01100121, 1, 5, 0}, // R12
    {0, 1, 9, 0}, // R16
    {0x010800CD, 1, 0, 0}, // G8
    {0, 1, 2, 0}, // G10
    {0x01100123, 1, 5, 0}, // G12
    {0, 1, 9, 0}, // G16
    {0x010800D1, 1, 0, 0}, // B8
    {0, 1, 2, 0}, // B10
    {0x01100125, 1, 5, 0}, // B12
    {0, 1, 9, 0}, // B16
    {0, 0, 0, 0}, // Coord3D_ABC8
    {0, 0, 0, 0}, // Coord3D_ABC8_Planar
    {0, 0, 3, 0}, // Coord3D_ABC10p
    {0, 0, 3, 0}, // Coord3D_ABC10p_Planar
    {0, 0, 6, 0}, // Coord3D_ABC12p
    {0, 0, 6, 0}, // Coord3D_ABC12p_Planar
    {0, 0, 9, 0}, // Coord3D_ABC16
    {0, 0, 9, 0}, // Coord3D_ABC16_Planar
    {0, 0, 11, 0}, // Coord3D_ABC32f
    {0, 0, 11, 0}, // Coord3D_ABC32f_Planar
    {0, 0, 0, 0}, // Coord3D_AC8
    {0, 0, 0, 0}, // Coord3D_AC8_Planar
    {0, 0, 3, 0}, // Coord3D_AC10p
    {0, 0, 3, 0}, // Coord3D_AC10p_Planar
    {0, 0, 6, 0}, // Coord3D_AC12p
    {0, 0, 6, 0}, // Coord3D_AC12p_Planar
    {0, 0, 9, 0}, // Coord3D_AC16
    {0, 0, 9, 0}, // Coord3D_AC16_Planar
    {0, 0, 11, 0}, // Coord3D_AC32f
    {0, 0, 12, 0}, // Coord3D_AC32f_Planar
    {0, 0, 0, 0}, // Coord3D_A8
    {0, 0, 3, 0}, // Coord3D_A10p
    {0, 0, 6, 0}, // Coord3D_A12p
    {0, 0, 9, 0}, // Coord3D_A16
    {0, 0, 11, 0}, // Coord3D_A32f
    {0, 0, 0, 0}, // Coord3D_B8
    {0, 0, 3, 0}, // Coord3D_B10p
    {0, 0, 6, 0}, // Coord3D_B12p
    {0, 0, 9, 0}, // Coord3D_B16
    {0, 0, 11, 0}, // Coord3D_B32f
    {0, 0, 0, 0}, // Coord3D_C8
    {0, 0, 3, 0}, // Coord3D_C10p
    {0, 0, 6, 0}, // Coord3D_C12p
    {0, 0, 9, 0}, // Coord3D_C16
    {0, 0, 11, 0}, // Coord3D_C32f
    {0, 1, 12, 0}, // Confidence1
    {0, 1, 12, 0}, // Confidence1p
    {0, 1, 0, 0}, // Confidence8
    {0, 1, 9, 0}, // Confidence16
    {0, 1, 11, 0}, // Confidence32f
    {0, 0, 0, 0}, // BiColorBGRG8
    {0, 0, 2, 0}, // BiColorBGRG10
    {0, 0, 3, 0}, // BiColorBGRG10p
    {0, 0, 5, 0}, // BiColorBGRG12
    {0, 0, 6, 0}, // BiColorBGRG12p
    {0, 0, 0, 0}, // BiColorRGBG8
    {0, 0, 2, 0}, // BiColorRGBG10
    {0, 0, 3, 0}, // BiColorRGBG10p
    {0, 0, 5, 0}, // BiColorRGBG12
    {0, 0, 6, 0}, // BiColorRGBG12p
    {0, 4, 0, 0}, // SCF1WBWG8
    {0, 4, 2, 0}, // SCF1WBWG10
    {0, 4, 3, 0}, // SCF1WBWG10p
    {0, 4, 5, 0}, // SCF1WBWG12
    {0, 4, 6, 0}, // SCF1WBWG12p
    {0, 4, 8, 0}, // SCF1WBWG14
    {0, 4, 9, 0}, // SCF1WBWG16
    {0, 4, 0, 0}, // SCF1WGWB8
    {0, 4, 2, 0}, // SCF1WGWB10
    {0, 4, 3, 0}, // SCF1WGWB10p
    {0, 4, 5, 0}, // SCF1WGWB12
    {0, 4, 6, 0}, // SCF1WGWB12p
    {0, 4, 8, 0}, // SCF1WGWB14
    {0, 4, 9, 0}, // SCF1WGWB16
    {0, 4, 0, 0}, // SCF1WGWR8
    {0, 4, 2, 0}, // SCF1WGWR10
    {0, 4, 3, 0}, // SCF1WGWR10p
    {0, 4, 5, 0}, // SCF1WGWR12
    {0, 4, 6, 0}, // SCF1WGWR12p
    {0, 4, 8, 0}, // SCF1WGWR14
    {0, 4, 9, 0}, // SCF1WGWR16
    {0, 4, 0, 0}, // SCF1WRWG8
    {0, 4, 2, 0}, // SCF1WRWG10
    {0, 4, 3, 0}, // SCF1WRWG10p
    {0, 4, 5, 0}, // SCF1WRWG12
    {0, 4, 6, 0}, // SCF1WRWG12p
    {0, 4, 8, 0}, // SCF1WRWG14
    {0, 4, 9, 0}, // SCF1WRWG16
    {0x0218003A, 3, 0, 0}, // YCbCr8_CbYCr
    {0, 3, 2, 0}, // YCbCr10_CbYCr
    {0, 3, 3, 0}, // YCbCr10p_CbYCr
    {0, 3, 5, 0}, // YCbCr12_CbYCr
    {0, 3, 6, 0}, // YCbCr12p_CbYCr
    {0x020C003C, 0, 0, 0}, // YCbCr411_8_CbYYCrYY
    {0x02100043, 2, 0, 0}, // YCbCr422_8_CbYCrY
    {0, 2, 2, 0}, // YCbCr422_10
    {0, 2, 2, 0}, // YCbCr422_10_CbYCrY
    {0, 2, 3, 0}, // YCbCr422_10p
    {0, 2, 3, 0}, // YCbCr422_10p_CbYCrY
    {0, 2, 5, 0}, // YCbCr422_12
    {0, 2, 5, 0}, // YCbCr422_12_CbYCrY
    {0, 2, 6, 0}, // YCbCr422_12p
    {0, 2, 6, 0}, // YCbCr422_12p_CbYCrY
    {0x0218003D, 3, 0, 0}, // YCbCr601_8_CbYCr
    {0, 3, 2, 0}, // YCbCr601_10_CbYCr
    {0, 3, 3, 0}, // YCbCr601_10p_CbYCr
    {0, 3, 5, 0}, // YCbCr601_12_CbYCr
    {0, 3, 6, 0}, // YCbCr601_12p_CbYCr
    {0x020C003F, 0, 0, 0}, // YCbCr601_411_8_CbYYCrYY
    {0x0210003E, 2, 0, 0}, // YCbCr601_422_8
    {0, 2, 0, 0}, // YCbCr601_422_8_CbYCrY
    {0, 2, 2, 0}, // YCbCr601_422_10
    {0, 2, 2, 0}, // YCbCr601_422_10_CbYCrY
    {0, 2, 3, 0}, // YCbCr601_422_10p
    {0, 2, 3, 0}, // YCbCr601_422_10p_CbYCrY
    {0, 2, 5, 0}, // YCbCr601_422_12
    {0, 2, 5, 0}, // YCbCr601_422_12_CbYCrY
    {0, 2, 6, 0}, // YCbCr601_422_12p
    {0, 2, 6, 0}, // YCbCr601_422_12p_CbYCrY
    {0, 3, 0, 0}, // YCbCr709_8_CbYCr
    {0, 3, 2, 0}, // YCbCr709_10_CbYCr
    {0, 3, 3, 0}, // YCbCr709_10p_CbYCr
    {0, 3, 5, 0}, // YCbCr709_12_CbYCr
    {0, 3, 6, 0}, // YCbCr709_12p_CbYCr
    {0, 0, 0, 0}, // YCbCr709_411_8_CbYYCrYY
    {0x02180041, 2, 0, 0}, // YCbCr709_422_8
    {0, 2, 0, 0}, // YCbCr709_422_8_CbYCrY
    {0, 2, 2, 0}, // YCbCr709_422_10
    {0, 2, 2, 0}, // YCbCr709_422_10_CbYCrY
    {0, 2, 3, 0}, // YCbCr709_422_10p
    {0, 2, 3, 0}, // YCbCr709_422_10p_CbYCrY
    {0, 2, 5, 0}, // YCbCr709_422_12
    {0, 2, 5, 0}, // YCbCr709_422_12_CbYCrY
    {0, 2, 6, 0}, // YCbCr709_422_12p
    {0, 2, 6, 0}, // YCbCr709_422_12p_CbYCrY
    {0x02180020, 3, 0, 0}, // YUV8_UYV
    {0x020C001E, 0, 0, 0}, // YUV411_8_UYYVYY
    {0x02100032, 2, 0, 0}, // YUV422_8
    {0, 2, 0, 0}, // YUV422_8_UYVY
    {0x01080060, 1, 0, 0}, // Polarized8
    {0x010A0061, 1, 3, 0}, // Polarized10p
    {0x010C0062, 1, 6, 0}, // Polarized12p
    {0x01100063, 1, 9, 0}, // Polarized16
    {0x01080064, 1, 0, 0}, // BayerRGPolarized8
    {0x010A0065, 0, 3, 0}, // BayerRGPolarized10p
    {0x010C0066, 0, 6, 0}, // BayerRGPolarized12p
    {0x01100067, 0, 9, 1}, // BayerRGPolarized16
    {0x81080070, 0, 12, 0}, // LLCMono8
    {0x81080071, 0, 12, 0}, // LLCBayerRG8
    {0x81080080, 0, 12, 0}, // JPEGMono8
    {0x81080081, 0, 12, 0}, // JPEGColor8
    {0x00100001, 1, 9, 0}, // Raw16
    {0x00080001, 1, 0, 0}, // Raw8
    {0x020C004A, 0, 12, 0}, // R12_Jpeg
    {0x020C004B, 0, 12, 0}, // GR12_Jpeg
    {0x020C004C, 0, 12, 0}, // GB12_Jpeg
    {0x020C004D, 0, 12, 0}, // B12_Jpeg
    {0x81100126, 1, 5, 0}, // GR12
    {0x81100127, 1, 5, 0}, // GB12
    {0, 0, 12, 0}, // UNKNOWN
    {0, 0, 12, 0}, // NONE
};

// Searched by the Gev functions and for TL_PIXEL_FORMAT_NAMESPACE_GEV. It has codes that pfncCodes
// lacks, among them those of Raw8, YUV422Packed, Polarized8 and LLCMono8, and five entries with a
// name but no format. Each entry here has a name, but the text is not always the enumerator
// without its prefix: 0x010800C9 gives "PixelFormat_R8" and 0x020C001E gives "YUV411_8", where
// pfncCodes has "R8" and "YUV411_8_UYYVYY". Code that compares names therefore has to know from
// which namespace they came.
inline constexpr Code gevCodes[] = {
    {0x00080001, PixelFormat_Raw8, "Raw8"},
    {0x00100001, PixelFormat_Raw16, "Raw16"},
    {0x01010037, PixelFormat_Mono1p, "Mono1p"},
    {0x01020038, PixelFormat_Mono2p, "Mono2p"},
    {0x01040039, PixelFormat_Mono4p, "Mono4p"},
    {0x01080001, PixelFormat_Mono8, "Mono8"},
    {0x01080002, PixelFormat_Mono8s, "Mono8s"},
    {0x01080008, PixelFormat_BayerGR8, "BayerGR8"},
    {0x01080009, PixelFormat_BayerRG8, "BayerRG8"},
    {0x0108000A, PixelFormat_BayerGB8, "BayerGB8"},
    {0x0108000B, PixelFormat_BayerBG8, "BayerBG8"},
    {0x01080060, PixelFormat_Polarized8, "Polarized8"},
    {0x01080064, PixelFormat_BayerRGPolarized8, "BayerRGPolarized8"},
    {0x010800C9, PixelFormat_R8, "PixelFormat_R8"},
    {0x010800CD, PixelFormat_G8, "PixelFormat_G8"},
    {0x010800D1, PixelFormat_B8, "PixelFormat_B8"},
    {0x010A0046, PixelFormat_Mono10p, "Mono10p"},
    {0x010A0052, PixelFormat_BayerBG10p, "BayerBG10p"},
    {0x010A0054, PixelFormat_BayerGB10p, "BayerGB10p"},
    {0x010A0056, PixelFormat_BayerGR10p, "BayerGR10p"},
    {0x010A0058, PixelFormat_BayerRG10p, "BayerRG10p"},
    {0x010A0061, PixelFormat_Polarized10p, "Polarized10p"},
    {0x010A0065, PixelFormat_BayerRGPolarized10p, "BayerRGPolarized10p"},
    {0x010C0004, PixelFormat_Mono10Packed, "Mono10Packed"},
    {0x010C0006, PixelFormat_Mono12Packed, "Mono12Packed"},
    {0x010C0026, PixelFormat_BayerGR10Packed, "BayerGR10Packed"},
    {0x010C0027, PixelFormat_BayerRG10Packed, "BayerRG10Packed"},
    {0x010C0028, PixelFormat_BayerGB10Packed, "BayerGB10Packed"},
    {0x010C0029, PixelFormat_BayerBG10Packed, "BayerBG10Packed"},
    {0x010C002A, PixelFormat_BayerGR12Packed, "BayerGR12Packed"},
    {0x010C002B, PixelFormat_BayerRG12Packed, "BayerRG12Packed"},
    {0x010C002C, PixelFormat_BayerGB12Packed, "BayerGB12Packed"},
    {0x010C002D, PixelFormat_BayerBG12Packed, "BayerBG12Packed"},
    {0x010C0047, PixelFormat_Mono12p, "Mono12p"},
    {0x010C0053, PixelFormat_BayerBG12p, "BayerBG12p"},
    {0x010C0055, PixelFormat_BayerGB12p, "BayerGB12p"},
    {0x010C0057, PixelFormat_BayerGR12p, "BayerGR12p"},
    {0x010C0059, PixelFormat_BayerRG12p, "BayerRG12p"},
    {0x010C0062, PixelFormat_Polarized12p, "Polarized12p"},
    {0x010C0066, PixelFormat_BayerRGPolarized12p, "BayerRGPolarized12p"},
    {0x01100003, PixelFormat_Mono10, "Mono10"},
    {0x01100005, PixelFormat_Mono12, "Mono12"},
    {0x01100007, PixelFormat_Mono16, "Mono16"},
    {0x0110000C, PixelFormat_BayerGR10, "BayerGR10"},
    {0x0110000D, PixelFormat_BayerRG10, "BayerRG10"},
    {0x0110000E, PixelFormat_BayerGB10, "BayerGB10"},
    {0x0110000F, PixelFormat_BayerBG10, "BayerBG10"},
    {0x01100010, PixelFormat_BayerGR12, "BayerGR12"},
    {0x01100011, PixelFormat_BayerRG12, "BayerRG12"},
    {0x01100012, PixelFormat_BayerGB12, "BayerGB12"},
    {0x01100013, PixelFormat_BayerBG12, "BayerBG12"},
    {0x01100025, PixelFormat_Mono14, "Mono14"},
    {0x0110002E, PixelFormat_BayerGR16, "BayerGR16"},
    {0x0110002F, PixelFormat_BayerRG16, "BayerRG16"},
    {0x01100030, PixelFormat_BayerGB16, "BayerGB16"},
    {0x01100031, PixelFormat_BayerBG16, "BayerBG16"},
    {0x01100063, PixelFormat_Polarized16, "Polarized16"},
    {0x01100067, PixelFormat_BayerRGPolarized16, "BayerRGPolarized16"},
    {0x01100121, PixelFormat_R12, "R12"},
    {0x01100123, PixelFormat_G12, "G12"},
    {0x01100125, PixelFormat_B12, "B12"},
    {0x020C001E, PixelFormat_YUV411_8_UYYVYY, "YUV411_8"},
    {0x020C003C, PixelFormat_YCbCr411_8_CbYYCrYY, "YCbCr411_8_CbYYCrYY"},
    {0x020C003F, PixelFormat_YCbCr601_411_8_CbYYCrYY, "YCbCr601_411_8_CbYYCrYY"},
    {0x020C004A, PixelFormat_R12_Jpeg, "R12_Jpeg"},
    {0x020C004B, PixelFormat_GR12_Jpeg, "GR12_Jpeg"},
    {0x020C004C, PixelFormat_GB12_Jpeg, "GB12_Jpeg"},
    {0x020C004D, PixelFormat_B12_Jpeg, "B12_Jpeg"},
    {0x020C005A, PixelFormat_YCbCr411_8, "YCbCr411_8"},
    {0x0210001F, PixelFormat_YUV422Packed, "YUV422Packed"},
    {0x02100032, PixelFormat_YUV422_8, "YUV422_8"},
    {0x02100035, PixelFormat_RGB565p, "RGB565p"},
    {0x02100036, PixelFormat_BGR565p, "BGR565p"},
    {0x0210003B, PixelFormat_YCbCr422_8, "YCbCr422_8"},
    {0x0210003E, PixelFormat_YCbCr601_422_8, "YCbCr601_422_8"},
    {0x02100043, PixelFormat_YCbCr422_8_CbYCrY, "YCbCr422_8_CbYCrY"},
    {0x02180014, PixelFormat_RGB8, "RGB8"},
    {0x02180015, PixelFormat_BGR8, "BGR8"},
    {0x02180020, PixelFormat_YUV444Packed, "YUV444Packed"},
    {0x02180021, PixelFormat_RGB8_Planar, "RGB8_Planar"},
    {0x0218003A, PixelFormat_YCbCr8_CbYCr, "YCbCr8_CbYCr"},
    {0x0218003D, PixelFormat_YCbCr601_8_CbYCr, "YCbCr601_8_CbYCr"},
    {0x02180040, UNKNOWN_PIXELFORMAT, "YCbCr709_8"},
    {0x02180041, PixelFormat_YCbCr709_422_8, "YCbCr709_422_8"},
    {0x02180042, UNKNOWN_PIXELFORMAT, "YCbCr709_411_8"},
    {0x0218005B, PixelFormat_YCbCr8, "YCbCr8"},
    {0x02200016, PixelFormat_RGBa8, "RGBa8"},
    {0x02200017, PixelFormat_BGRa8, "BGRa8"},
    {0x0220001C, UNKNOWN_PIXELFORMAT, "RGB10V1Packed"},
    {0x0220001D, UNKNOWN_PIXELFORMAT, "RGB10V2Packed"},
    {0x02240034, UNKNOWN_PIXELFORMAT, "RGB12V1Packed"},
    {0x02300018, PixelFormat_RGB10, "RGB10"},
    {0x02300019, PixelFormat_BGR10, "BGR10"},
    {0x0230001A, PixelFormat_RGB12, "RGB12"},
    {0x0230001B, PixelFormat_BGR12, "BGR12"},
    {0x02300022, PixelFormat_RGB10_Planar, "RGB10_Planar"},
    {0x02300023, PixelFormat_RGB12_Planar, "RGB12_Planar"},
    {0x02300024, PixelFormat_RGB16_Planar, "RGB16_Planar"},
    {0x02300033, PixelFormat_RGB16, "RGB16"},
    {0x0230004B, PixelFormat_BGR16, "BGR16"},
    {0x81080070, PixelFormat_LLCMono8, "LLCMono8"},
    {0x81080071, PixelFormat_LLCBayerRG8, "LLCBayerRG8"},
    {0x81080080, PixelFormat_JPEGMono8, "JPEGMono8"},
    {0x81080081, PixelFormat_JPEGColor8, "JPEGColor8"},
    {0x81100020, PixelFormat_Mono16s, "Mono16s"},
    {0x81100126, PixelFormat_GR12, "GR12"},
    {0x81100127, PixelFormat_GB12, "GB12"},
    {0x81200001, PixelFormat_Mono32f, "Mono32f"},
    {0x82300001, PixelFormat_RGB16s, "RGB16s"},
    {0x82600001, PixelFormat_RGB32f, "RGB32f"},
    {0x82800001, PixelFormat_RGBa32f, "RGBa32f"},
};

// Searched by the Pfnc functions and for TL_PIXEL_FORMAT_NAMESPACE_PFNC_32BIT. Each entry leads to
// a real format, but those of R12, G12 and B12 have no name. A code missing here is unknown in
// this namespace even if byFormat holds it: EnumToTLPixelFormat gives 0x00080001 for
// PixelFormat_Raw8, GevPixelFormatToEnum turns that back into PixelFormat_Raw8, and
// PfncPixelFormatToEnum returns UNKNOWN_PIXELFORMAT. Neither lookup falls back on the other array,
// so a caller has to choose the namespace that the code belongs to.
inline constexpr Code pfncCodes[] = {
    {0x01010037, PixelFormat_Mono1p, "Mono1p"},
    {0x01020038, PixelFormat_Mono2p, "Mono2p"},
    {0x01040039, PixelFormat_Mono4p, "Mono4p"},
    {0x01080001, PixelFormat_Mono8, "Mono8"},
    {0x01080002, PixelFormat_Mono8s, "Mono8s"},
    {0x01080008, PixelFormat_BayerGR8, "BayerGR8"},
    {0x01080009, PixelFormat_BayerRG8, "BayerRG8"},
    {0x0108000A, PixelFormat_BayerGB8, "BayerGB8"},
    {0x0108000B, PixelFormat_BayerBG8, "BayerBG8"},
    {0x010800C9, PixelFormat_R8, "R8"},
    {0x010800CD, PixelFormat_G8, "G8"},
    {0x010800D1, PixelFormat_B8, "B8"},
    {0x010A0046, PixelFormat_Mono10p, "Mono10p"},
    {0x010A0052, PixelFormat_BayerBG10p, "BayerBG10p"},
    {0x010A0054, PixelFormat_BayerGB10p, "BayerGB10p"},
    {0x010A0056, PixelFormat_BayerGR10p, "BayerGR10p"},
    {0x010A0058, PixelFormat_BayerRG10p, "BayerRG10p"},
    {0x010C0004, PixelFormat_Mono10Packed, "Mono10Packed"},
    {0x010C0006, PixelFormat_Mono12Packed, "Mono12Packed"},
    {0x010C0026, PixelFormat_BayerGR10Packed, "BayerGR10Packed"},
    {0x010C0027, PixelFormat_BayerRG10Packed, "BayerRG10Packed"},
    {0x010C0028, PixelFormat_BayerGB10Packed, "BayerGB10Packed"},
    {0x010C0029, PixelFormat_BayerBG10Packed, "BayerBG10Packed"},
    {0x010C002A, PixelFormat_BayerGR12Packed, "BayerGR12Packed"},
    {0x010C002B, PixelFormat_BayerRG12Packed, "BayerRG12Packed"},
    {0x010C002C, PixelFormat_BayerGB12Packed, "BayerGB12Packed"},
    {0x010C002D, PixelFormat_BayerBG12Packed, "BayerBG12Packed"},
    {0x010C0047, PixelFormat_Mono12p, "Mono12p"},
    {0x010C0053, PixelFormat_BayerBG12p, "BayerBG12p"},
    {0x010C0055, PixelFormat_BayerGB12p, "BayerGB12p"},
    {0x010C0057, PixelFormat_BayerGR12p, "BayerGR12p"},
    {0x010C0059, PixelFormat_BayerRG12p, "BayerRG12p"},
    {0x01100003, PixelFormat_Mono10, "Mono10"},
    {0x01100005, PixelFormat_Mono12, "Mono12"},
    {0x01100007, PixelFormat_Mono16, "Mono16"},
    {0x0110000C, PixelFormat_BayerGR10, "BayerGR10"},
    {0x0110000D, PixelFormat_BayerRG10, "BayerRG10"},
    {0x0110000E, PixelFormat_BayerGB10, "BayerGB10"},
    {0x0110000F, PixelFormat_BayerBG10, "BayerBG10"},
    {0x01100010, PixelFormat_BayerGR12, "BayerGR12"},
    {0x01100011, PixelFormat_BayerRG12, "BayerRG12"},
    {0x01100012, PixelFormat_BayerGB12, "BayerGB12"},
    {0x01100013, PixelFormat_BayerBG12, "BayerBG12"},
    {0x01100025, PixelFormat_Mono14, "Mono14"},
    {0x0110002E, PixelFormat_BayerGR16, "BayerGR16"},
    {0x0110002F, PixelFormat_BayerRG16, "BayerRG16"},
    {0x01100030, PixelFormat_BayerGB16, "BayerGB16"},
    {0x01100031, PixelFormat_BayerBG16, "BayerBG16"},
    {0x01100121, PixelFormat_R12, nullptr},
    {0x01100123, PixelFormat_G12, nullptr},
    {0x01100125, PixelFormat_B12, nullptr},
    {0x020C001E, PixelFormat_YUV411_8_UYYVYY, "YUV411_8_UYYVYY"},
    {0x020C003C, PixelFormat_YCbCr411_8_CbYYCrYY, "YCbCr411_8_CbYYCrYY"},
    {0x020C003F, PixelFormat_YCbCr601_411_8_CbYYCrYY, "YCbCr601_411_8_CbYYCrYY"},
    {0x020C005A, PixelFormat_YCbCr411_8, "YCbCr411_8"},
    {0x02100032, PixelFormat_YUV422_8, "YUV422_8"},
    {0x02100035, PixelFormat_RGB565p, "RGB565p"},
    {0x02100036, PixelFormat_BGR565p, "BGR565p"},
    {0x0210003B, PixelFormat_YCbCr422_8, "YCbCr422_8"},
    {0x0210003E, PixelFormat_YCbCr601_422_8, "YCbCr601_422_8"},
    {0x02100041, PixelFormat_YCbCr709_422_8, "YCbCr709_422_8"},
    {0x02100043, PixelFormat_YCbCr422_8_CbYCrY, "YCbCr422_8_CbYCrY"},
    {0x02180014, PixelFormat_RGB8, "RGB8"},
    {0x02180015, PixelFormat_BGR8, "BGR8"},
    {0x02180020, PixelFormat_YUV8_UYV, "YUV8_UYV"},
    {0x02180021, PixelFormat_RGB8_Planar, "RGB8_Planar"},
    {0x0218003A, PixelFormat_YCbCr8_CbYCr, "YCbCr8_CbYCr"},
    {0x0218003D, PixelFormat_YCbCr601_8_CbYCr, "YCbCr601_8_CbYCr"},
    {0x0218005B, PixelFormat_YCbCr8, "YCbCr8"},
    {0x02200016, PixelFormat_RGBa8, "RGBa8"},
    {0x02200017, PixelFormat_BGRa8, "BGRa8"},
    {0x02300018, PixelFormat_RGB10, "RGB10"},
    {0x02300019, PixelFormat_BGR10, "BGR10"},
    {0x0230001A, PixelFormat_RGB12, "RGB12"},
    {0x0230001B, PixelFormat_BGR12, "BGR12"},
    {0x02300022, PixelFormat_RGB10_Planar, "RGB10_Planar"},
    {0x02300023, PixelFormat_RGB12_Planar, "RGB12_Planar"},
    {0x02300024, PixelFormat_RGB16_Planar, "RGB16_Planar"},
    {0x02300033, PixelFormat_RGB16, "RGB16"},
    {0x0230004B, PixelFormat_BGR16, "BGR16"},
    {0x81080080, PixelFormat_JPEGMono8, "JPEGMono8"},
    {0x81080081, PixelFormat_JPEGColor8, "JPEGColor8"},
};
// clang-format on

} // namespace Vexmora::PixelFormatTable
