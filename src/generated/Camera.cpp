// Written by scripts/generate from the tables in data/. Change the tables, not this file.
// clang-format off
#include <GenApi/FeatureSet.h>
#include <vexmora/Camera.h>
#include <vexmora/GenApi/BooleanNode.h>
#include <vexmora/GenApi/CommandNode.h>
#include <vexmora/GenApi/FloatNode.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/RegisterNode.h>
#include <vexmora/GenApi/StringNode.h>

namespace Vexmora {
namespace {

// Names of the values of DeviceType. Add gets this list and the type DeviceTypeEnums but no
// numbers, so a name's place, counted from 0, is the one link to an enumerator that shows here:
// Transmitter stands at 0, Receiver at 1, Transceiver at 2 and Peripheral at 3. The same holds for
// the lists below, so a name put in the middle moves all that follow it.
constexpr const char* DeviceTypeEntries[] = {
    "Transmitter", "Receiver", "Transceiver", "Peripheral"};
// One name still makes an array, of length 1, so DeviceScanType goes through the same
// three-argument Add as the features with many values. Areascan stands at 0.
constexpr const char* DeviceScanTypeEntries[] = {
    "Areascan"};
// Runs from GigEVision at 0 to Custom at 5. CameraLinkHS stands at 2, between CameraLink and
// CoaXPress; a name put in front of it would move four others, Custom included.
constexpr const char* DeviceTLTypeEntries[] = {
    "GigEVision", "CameraLink", "CameraLinkHS", "CoaXPress", "USB3Vision", "Custom"};
// The good state comes first here: Active is at 0 and Inactive at 1. DeviceIndicatorModeEntries
// begins the other way round, so places mustn't be carried from one to the other.
constexpr const char* DeviceConnectionStatusEntries[] = {
    "Active", "Inactive"};
// On stands at 0 and Off at 1, the reverse of TriggerModeEntries and RegionModeEntries. A shortcut
// such as "not zero means on" would therefore turn the meaning round for this feature.
constexpr const char* DeviceLinkThroughputLimitModeEntries[] = {
    "On", "Off"};
// On comes before Off, as in DeviceLinkThroughputLimitModeEntries. The list is repeated and not
// shared because every enumeration feature here has a table and an enum type of its own.
constexpr const char* DeviceLinkHeartbeatModeEntries[] = {
    "On", "Off"};
// The same two names in the same order as GevSCPDirectionEntries, and the first two of
// DeviceTypeEntries. Each of them belongs to another enum type, so a change to one leaves the
// others alone.
constexpr const char* DeviceStreamChannelTypeEntries[] = {
    "Transmitter", "Receiver"};
// Big stands at 0 and Little at 1. DeviceRegistersEndiannessEntries has them the other way round,
// so the byte order of the stream and that of the registers can't be compared by place.
constexpr const char* DeviceStreamChannelEndiannessEntries[] = {
    "Big", "Little"};
// UTF8 is at 0, ASCII at 1. Text of pure ASCII has the same bytes under both, since UTF-8 keeps
// those codes unchanged; a difference shows from byte value 128 upwards.
constexpr const char* DeviceCharacterSetEntries[] = {
    "UTF8", "ASCII"};
// Little stands at 0 and Big at 1, opposite to DeviceStreamChannelEndiannessEntries. With Little
// the register value 0x0102 lies in memory as 02 01, with Big as 01 02.
constexpr const char* DeviceRegistersEndiannessEntries[] = {
    "Little", "Big"};
// Inactive is at 0, Active at 1 and ErrorStatus at 2. The first two are swapped against
// DeviceConnectionStatusEntries, although the words are the same.
constexpr const char* DeviceIndicatorModeEntries[] = {
    "Inactive", "Active", "ErrorStatus"};
// Sensor is at 0, Mainboard at 1. A selector gives no temperature itself: it decides whose value
// DeviceTemperature stands for, so it has to be set before that feature is read.
constexpr const char* DeviceTemperatureSelectorEntries[] = {
    "Sensor", "Mainboard"};
// External is at 0, Poe at 1. PowerSupplyVoltage and PowerSupplyCurrent follow in the constructor
// as plain numbers; they are read for the supply that is selected at that time.
constexpr const char* DevicePowerSupplySelectorEntries[] = {
    "External", "Poe"};
// Three clocks: Sensor at 0, SensorDigitization at 1, CameraLink at 2. DeviceClockFrequency is a
// single float feature, so to read all three the selector has to be moved three times.
constexpr const char* DeviceClockSelectorEntries[] = {
    "Sensor", "SensorDigitization", "CameraLink"};
// CameraLink is the one port named here, at 0. SerialPortSelectorEntries is a separate list for
// another feature and names SerialPort0 instead, so the two selectors have no value in common.
constexpr const char* DeviceSerialPortSelectorEntries[] = {
    "CameraLink"};
// Eight speeds from Baud9600 at 0 to Baud921600 at 7. SerialPortBaudRateEntries has fourteen and
// begins at Baud300, so Baud9600 stands at 5 there: the rates mustn't be exchanged by place.
constexpr const char* DeviceSerialPortBaudRateEntries[] = {
    "Baud9600", "Baud19200", "Baud38400", "Baud57600", "Baud115200", "Baud230400", "Baud460800", "Baud921600"};
// Mono at 0, RGB at 1, NIR at 2, then the polarized pair: PolarizationMono at 3 and
// PolarizationColor at 4. Colour is thus at 1 and 4, not in one run.
constexpr const char* DeviceSensorChromaEntries[] = {
    "Mono", "RGB", "NIR", "PolarizationMono", "PolarizationColor"};
// The place isn't the number of taps: One stands at 0, Four at 3, and after the gap Eight at 4 and
// Ten at 5. A count has to be taken from the name.
constexpr const char* SensorTapsEntries[] = {
    "One", "Two", "Three", "Four", "Eight", "Ten"};
// The same six words as SensorTapsEntries, with the same gaps after Four and Eight. It is a list
// of its own because SensorDigitizationTaps has its own enum type and can grow separately.
constexpr const char* SensorDigitizationTapsEntries[] = {
    "One", "Two", "Three", "Four", "Eight", "Ten"};
// Region0 to Region2 stand at their own numbers, and All follows at 3. A fourth region would take
// the place of All unless it were added behind it.
constexpr const char* RegionSelectorEntries[] = {
    "Region0", "Region1", "Region2", "All"};
// Off at 0 and On at 1, the usual order for switches here; the two DeviceLink modes above are the
// exceptions. RegionMode applies to the region that RegionSelector has chosen.
constexpr const char* RegionModeEntries[] = {
    "Off", "On"};
// Stream0 to Stream2, each at its own number. ComponentDestinationEntries goes on to Stream4, so a
// destination that is valid for a component may have no name for a region.
constexpr const char* RegionDestinationEntries[] = {
    "Stream0", "Stream1", "Stream2"};
// Eight components, from Intensity at 0 to Scatter at 7. ChunkImageComponentEntries repeats them
// in the same order, so the component set here and the one reported with an image have equal
// places.
constexpr const char* ImageComponentSelectorEntries[] = {
    "Intensity", "Color", "Infrared", "Ultraviolet", "Range", "Disparity", "Confidence", "Scatter"};
// Disparity stands at 2 here but at 5 in ImageComponentSelectorEntries. The two selectors exist
// side by side, with ComponentEnable and ImageComponentEnable as their switches, and their values
// must not be mixed.
constexpr const char* ComponentSelectorEntries[] = {
    "Raw", "Rectified", "Disparity"};
// Five streams, Stream0 to Stream4, each at its own number. This is the longest of the stream
// lists in these tables: RegionDestinationEntries ends with Stream2 and
// ChunkTransferStreamIDEntries with Stream3.
constexpr const char* ComponentDestinationEntries[] = {
    "Stream0", "Stream1", "Stream2", "Stream3", "Stream4"};
// All at 0, Sensor at 1, ISP at 2. The binning features that follow in the constructor are set for
// the selected stage, so the selector comes first in a sequence of writes.
constexpr const char* BinningSelectorEntries[] = {
    "All", "Sensor", "ISP"};
// Sum at 0, Average at 1. Two neighbours of 100 and 120 become 220 with Sum and 110 with Average;
// a sum may therefore reach the top of the pixel range sooner.
constexpr const char* BinningHorizontalModeEntries[] = {
    "Sum", "Average"};
// The same names as for the horizontal direction, yet a separate feature: a camera can sum along a
// line and average across lines. With both at 2, four pixels make one.
constexpr const char* BinningVerticalModeEntries[] = {
    "Sum", "Average"};
// All at 0 and Sensor at 1, which are the first two places of BinningSelectorEntries. There is no
// ISP here, so a stage that can bin may have no name for decimation.
constexpr const char* DecimationSelectorEntries[] = {
    "All", "Sensor"};
// Discard is the one way named: pixels in between are left out and not combined. With
// DecimationHorizontal at 2 a line of 640 pixels keeps 320.
constexpr const char* DecimationHorizontalModeEntries[] = {
    "Discard"};
// Discard again, now for whole lines: with DecimationVertical at 4, an image of 480 lines keeps
// 120. Unlike binning, this brings no gain in brightness, because nothing is added up.
constexpr const char* DecimationVerticalModeEntries[] = {
    "Discard"};
// The formats an image can have, in an order of its own: Mono8 at 0, Mono16 at 1, RGB8Packed at 2,
// the four 8-bit Bayer formats at 3 to 6, and UNKNOWN at the very end. Names that look alike are
// different formats: Mono12Packed and Mono12p both put two pixels into 3 bytes but lay the bits
// out differently, so neither may replace the other. Since most names follow no sorting rule, a
// new one belongs behind the existing ones or later places move.
constexpr const char* PixelFormatEntries[] = {
    "Mono8", "Mono16", "RGB8Packed", "BayerGR8", "BayerRG8", "BayerGB8", "BayerBG8", "BayerGR16", "BayerRG16", "BayerGB16",
    "BayerBG16", "Mono12Packed", "BayerGR12Packed", "BayerRG12Packed", "BayerGB12Packed", "BayerBG12Packed", "YUV411Packed",
    "YUV422Packed", "YUV444Packed", "Mono12p", "BayerGR12p", "BayerRG12p", "BayerGB12p", "BayerBG12p", "YCbCr8", "YCbCr422_8",
    "YCbCr411_8", "BGR8", "BGRa8", "Mono10Packed", "BayerGR10Packed", "BayerRG10Packed", "BayerGB10Packed", "BayerBG10Packed",
    "Mono10p", "BayerGR10p", "BayerRG10p", "BayerGB10p", "BayerBG10p", "Mono1p", "Mono2p", "Mono4p", "Mono8s", "Mono10", "Mono12",
    "Mono14", "Mono16s", "Mono32f", "BayerBG10", "BayerBG12", "BayerGB10", "BayerGB12", "BayerGR10", "BayerGR12", "BayerRG10",
    "BayerRG12", "RGBa8", "RGBa10", "RGBa10p", "RGBa12", "RGBa12p", "RGBa14", "RGBa16", "RGB8", "RGB8_Planar", "RGB10",
    "RGB10_Planar", "RGB10p", "RGB10p32", "RGB12", "RGB12_Planar", "RGB12p", "RGB14", "RGB16", "RGB16s", "RGB32f", "RGB16_Planar",
    "RGB565p", "BGRa10", "BGRa10p", "BGRa12", "BGRa12p", "BGRa14", "BGRa16", "RGBa32f", "BGR10", "BGR10p", "BGR12", "BGR12p",
    "BGR14", "BGR16", "BGR565p", "R8", "R10", "R12", "R16", "G8", "G10", "G12", "G16", "B8", "B10", "B12", "B16", "Coord3D_ABC8",
    "Coord3D_ABC8_Planar", "Coord3D_ABC10p", "Coord3D_ABC10p_Planar", "Coord3D_ABC12p", "Coord3D_ABC12p_Planar", "Coord3D_ABC16",
    "Coord3D_ABC16_Planar", "Coord3D_ABC32f", "Coord3D_ABC32f_Planar", "Coord3D_AC8", "Coord3D_AC8_Planar", "Coord3D_AC10p",
    "Coord3D_AC10p_Planar", "Coord3D_AC12p", "Coord3D_AC12p_Planar", "Coord3D_AC16", "Coord3D_AC16_Planar", "Coord3D_AC32f",
    "Coord3D_AC32f_Planar", "Coord3D_A8", "Coord3D_A10p", "Coord3D_A12p", "Coord3D_A16", "Coord3D_A32f", "Coord3D_B8",
    "Coord3D_B10p", "Coord3D_B12p", "Coord3D_B16", "Coord3D_B32f", "Coord3D_C8", "Coord3D_C10p", "Coord3D_C12p", "Coord3D_C16",
    "Coord3D_C32f", "Confidence1", "Confidence1p", "Confidence8", "Confidence16", "Confidence32f", "BiColorBGRG8",
    "BiColorBGRG10", "BiColorBGRG10p", "BiColorBGRG12", "BiColorBGRG12p", "BiColorRGBG8", "BiColorRGBG10", "BiColorRGBG10p",
    "BiColorRGBG12", "BiColorRGBG12p", "SCF1WBWG8", "SCF1WBWG10", "SCF1WBWG10p", "SCF1WBWG12", "SCF1WBWG12p", "SCF1WBWG14",
    "SCF1WBWG16", "SCF1WGWB8", "SCF1WGWB10", "SCF1WGWB10p", "SCF1WGWB12", "SCF1WGWB12p", "SCF1WGWB14", "SCF1WGWB16", "SCF1WGWR8",
    "SCF1WGWR10", "SCF1WGWR10p", "SCF1WGWR12", "SCF1WGWR12p", "SCF1WGWR14", "SCF1WGWR16", "SCF1WRWG8", "SCF1WRWG10",
    "SCF1WRWG10p", "SCF1WRWG12", "SCF1WRWG12p", "SCF1WRWG14", "SCF1WRWG16", "YCbCr8_CbYCr", "YCbCr10_CbYCr", "YCbCr10p_CbYCr",
    "YCbCr12_CbYCr", "YCbCr12p_CbYCr", "YCbCr411_8_CbYYCrYY", "YCbCr422_8_CbYCrY", "YCbCr422_10", "YCbCr422_10_CbYCrY",
    "YCbCr422_10p", "YCbCr422_10p_CbYCrY", "YCbCr422_12", "YCbCr422_12_CbYCrY", "YCbCr422_12p", "YCbCr422_12p_CbYCrY",
    "YCbCr601_8_CbYCr", "YCbCr601_10_CbYCr", "YCbCr601_10p_CbYCr", "YCbCr601_12_CbYCr", "YCbCr601_12p_CbYCr",
    "YCbCr601_411_8_CbYYCrYY", "YCbCr601_422_8", "YCbCr601_422_8_CbYCrY", "YCbCr601_422_10", "YCbCr601_422_10_CbYCrY",
    "YCbCr601_422_10p", "YCbCr601_422_10p_CbYCrY", "YCbCr601_422_12", "YCbCr601_422_12_CbYCrY", "YCbCr601_422_12p",
    "YCbCr601_422_12p_CbYCrY", "YCbCr709_8_CbYCr", "YCbCr709_10_CbYCr", "YCbCr709_10p_CbYCr", "YCbCr709_12_CbYCr",
    "YCbCr709_12p_CbYCr", "YCbCr709_411_8_CbYYCrYY", "YCbCr709_422_8", "YCbCr709_422_8_CbYCrY", "YCbCr709_422_10",
    "YCbCr709_422_10_CbYCrY", "YCbCr709_422_10p", "YCbCr709_422_10p_CbYCrY", "YCbCr709_422_12", "YCbCr709_422_12_CbYCrY",
    "YCbCr709_422_12p", "YCbCr709_422_12p_CbYCrY", "YUV8_UYV", "YUV411_8_UYYVYY", "YUV422_8", "YUV422_8_UYVY", "Polarized8",
    "Polarized10p", "Polarized12p", "Polarized16", "BayerRGPolarized8", "BayerRGPolarized10p", "BayerRGPolarized12p",
    "BayerRGPolarized16", "LLCMono8", "LLCBayerRG8", "JPEGMono8", "JPEGColor8", "Raw16", "Raw8", "R12_Jpeg", "GR12_Jpeg",
    "GB12_Jpeg", "B12_Jpeg", "GR12", "GB12", "UNKNOWN"};
// A list for looking formats up, sorted differently from PixelFormatEntries: it starts with
// Mono1p, so Mono8 stands at 3 here and at 0 there. It has none of the names that end in Packed,
// and it ends with JPEGColor8, where the other list goes on with nine more names up to UNKNOWN. A
// selection for PixelFormatInfoID therefore has to be made by name and not by a place copied from
// PixelFormat.
constexpr const char* PixelFormatInfoSelectorEntries[] = {
    "Mono1p", "Mono2p", "Mono4p", "Mono8", "Mono8s", "Mono10", "Mono10p", "Mono12", "Mono12p", "Mono14", "Mono16", "Mono16s",
    "Mono32f", "BayerBG8", "BayerBG10", "BayerBG10p", "BayerBG12", "BayerBG12p", "BayerBG16", "BayerGB8", "BayerGB10",
    "BayerGB10p", "BayerGB12", "BayerGB12p", "BayerGB16", "BayerGR8", "BayerGR10", "BayerGR10p", "BayerGR12", "BayerGR12p",
    "BayerGR16", "BayerRG8", "BayerRG10", "BayerRG10p", "BayerRG12", "BayerRG12p", "BayerRG16", "RGBa8", "RGBa10", "RGBa10p",
    "RGBa12", "RGBa12p", "RGBa14", "RGBa16", "RGB8", "RGB8_Planar", "RGB10", "RGB10_Planar", "RGB10p", "RGB10p32", "RGB12",
    "RGB12_Planar", "RGB12p", "RGB14", "RGB16", "RGB16s", "RGB32f", "RGB16_Planar", "RGB565p", "BGRa8", "BGRa10", "BGRa10p",
    "BGRa12", "BGRa12p", "BGRa14", "BGRa16", "RGBa32f", "BGR8", "BGR10", "BGR10p", "BGR12", "BGR12p", "BGR14", "BGR16", "BGR565p",
    "R8", "R10", "R12", "R16", "G8", "G10", "G12", "G16", "B8", "B10", "B12", "B16", "Coord3D_ABC8", "Coord3D_ABC8_Planar",
    "Coord3D_ABC10p", "Coord3D_ABC10p_Planar", "Coord3D_ABC12p", "Coord3D_ABC12p_Planar", "Coord3D_ABC16", "Coord3D_ABC16_Planar",
    "Coord3D_ABC32f", "Coord3D_ABC32f_Planar", "Coord3D_AC8", "Coord3D_AC8_Planar", "Coord3D_AC10p", "Coord3D_AC10p_Planar",
    "Coord3D_AC12p", "Coord3D_AC12p_Planar", "Coord3D_AC16", "Coord3D_AC16_Planar", "Coord3D_AC32f", "Coord3D_AC32f_Planar",
    "Coord3D_A8", "Coord3D_A10p", "Coord3D_A12p", "Coord3D_A16", "Coord3D_A32f", "Coord3D_B8", "Coord3D_B10p", "Coord3D_B12p",
    "Coord3D_B16", "Coord3D_B32f", "Coord3D_C8", "Coord3D_C10p", "Coord3D_C12p", "Coord3D_C16", "Coord3D_C32f", "Confidence1",
    "Confidence1p", "Confidence8", "Confidence16", "Confidence32f", "BiColorBGRG8", "BiColorBGRG10", "BiColorBGRG10p",
    "BiColorBGRG12", "BiColorBGRG12p", "BiColorRGBG8", "BiColorRGBG10", "BiColorRGBG10p", "BiColorRGBG12", "BiColorRGBG12p",
    "SCF1WBWG8", "SCF1WBWG10", "SCF1WBWG10p", "SCF1WBWG12", "SCF1WBWG12p", "SCF1WBWG14", "SCF1WBWG16", "SCF1WGWB8", "SCF1WGWB10",
    "SCF1WGWB10p", "SCF1WGWB12", "SCF1WGWB12p", "SCF1WGWB14", "SCF1WGWB16", "SCF1WGWR8", "SCF1WGWR10", "SCF1WGWR10p",
    "SCF1WGWR12", "SCF1WGWR12p", "SCF1WGWR14", "SCF1WGWR16", "SCF1WRWG8", "SCF1WRWG10", "SCF1WRWG10p", "SCF1WRWG12",
    "SCF1WRWG12p", "SCF1WRWG14", "SCF1WRWG16", "YCbCr8", "YCbCr8_CbYCr", "YCbCr10_CbYCr", "YCbCr10p_CbYCr", "YCbCr12_CbYCr",
    "YCbCr12p_CbYCr", "YCbCr411_8", "YCbCr411_8_CbYYCrYY", "YCbCr422_8", "YCbCr422_8_CbYCrY", "YCbCr422_10", "YCbCr422_10_CbYCrY",
    "YCbCr422_10p", "YCbCr422_10p_CbYCrY", "YCbCr422_12", "YCbCr422_12_CbYCrY", "YCbCr422_12p", "YCbCr422_12p_CbYCrY",
    "YCbCr601_8_CbYCr", "YCbCr601_10_CbYCr", "YCbCr601_10p_CbYCr", "YCbCr601_12_CbYCr", "YCbCr601_12p_CbYCr",
    "YCbCr601_411_8_CbYYCrYY", "YCbCr601_422_8", "YCbCr601_422_8_CbYCrY", "YCbCr601_422_10", "YCbCr601_422_10_CbYCrY",
    "YCbCr601_422_10p", "YCbCr601_422_10p_CbYCrY", "YCbCr601_422_12", "YCbCr601_422_12_CbYCrY", "YCbCr601_422_12p",
    "YCbCr601_422_12p_CbYCrY", "YCbCr709_8_CbYCr", "YCbCr709_10_CbYCr", "YCbCr709_10p_CbYCr", "YCbCr709_12_CbYCr",
    "YCbCr709_12p_CbYCr", "YCbCr709_411_8_CbYYCrYY", "YCbCr709_422_8", "YCbCr709_422_8_CbYCrY", "YCbCr709_422_10",
    "YCbCr709_422_10_CbYCrY", "YCbCr709_422_10p", "YCbCr709_422_10p_CbYCrY", "YCbCr709_422_12", "YCbCr709_422_12_CbYCrY",
    "YCbCr709_422_12p", "YCbCr709_422_12p_CbYCrY", "YUV8_UYV", "YUV411_8_UYYVYY", "YUV422_8", "YUV422_8_UYVY", "Polarized8",
    "Polarized10p", "Polarized12p", "Polarized16", "BayerRGPolarized8", "BayerRGPolarized10p", "BayerRGPolarized12p",
    "BayerRGPolarized16", "LLCMono8", "LLCBayerRG8", "JPEGMono8", "JPEGColor8"};
// Sixteen sizes in bits for each pixel, rising from Bpp1 at 0 to Bpp96 at 15, with gaps: Bpp8 is
// at 3 and Bpp16 at 7. The bytes of a line follow from the name: 1920 pixels at Bpp12 take 1920 *
// 12 / 8 = 2880.
constexpr const char* PixelSizeEntries[] = {
    "Bpp1", "Bpp2", "Bpp4", "Bpp8", "Bpp10", "Bpp12", "Bpp14", "Bpp16", "Bpp20", "Bpp24", "Bpp30", "Bpp32", "Bpp36", "Bpp48",
    "Bpp64", "Bpp96"};
// None at 0, then BayerRG, BayerGB, BayerGR and BayerBG. The two letters are the first two pixels
// of the top line. PixelFormatEntries begins its Bayer groups with GR, so the order differs.
constexpr const char* PixelColorFilterEntries[] = {
    "None", "BayerRG", "BayerGB", "BayerGR", "BayerBG"};
// Steps of two bits from 8: the name at place n means 8 + 2n, so Bit12 stands at 2. Twelve bits
// tell 4096 levels apart, ten bits 1024.
constexpr const char* AdcBitDepthEntries[] = {
    "Bit8", "Bit10", "Bit12", "Bit14"};
// Sensor at 0, PipelineStart at 1: the point where the pattern is made. TestPattern is set for the
// selected generator, so switching the selector can show a different pattern setting.
constexpr const char* TestPatternGeneratorSelectorEntries[] = {
    "Sensor", "PipelineStart"};
// Off at 0, then Increment, SensorTestPattern and VariableFrameSequence. Off being first means
// that a value of zero asks for real images. TestImageSelector is another feature with its own
// list of patterns.
constexpr const char* TestPatternEntries[] = {
    "Off", "Increment", "SensorTestPattern", "VariableFrameSequence"};
// Off at 0, LineDuplication at 1, Weave at 2. The first method fills missing lines by repeating a
// neighbour, the second by putting the lines of two fields together.
constexpr const char* DeinterlacingEntries[] = {
    "Off", "LineDuplication", "Weave"};
// Off at 0, Lossless at 1. The word Lossless occurs again in
// ImageCompressionJPEGFormatOptionEntries, at 0, so the same word has two places depending on the
// feature that is asked.
constexpr const char* ImageCompressionModeEntries[] = {
    "Off", "Lossless"};
// FixBitrate at 0 goes with ImageCompressionBitrate, a float, and FixQuality at 1 with
// ImageCompressionQuality, an integer. The choice tells which of the two numbers is the one that
// counts.
constexpr const char* ImageCompressionRateOptionEntries[] = {
    "FixBitrate", "FixQuality"};
// Lossless at 0, BaselineStandard at 1, BaselineOptimized at 2, Progressive at 3. They tell how
// the JPEG stream is coded; whether images are compressed at all is for ImageCompressionMode.
constexpr const char* ImageCompressionJPEGFormatOptionEntries[] = {
    "Lossless", "BaselineStandard", "BaselineOptimized", "Progressive"};
// What gives way when compressed data exceeds the rate: DropFrame at 0 loses images,
// ReduceFrameRate at 1 slows down. CompressedFrameDropCount is the number to watch with the first.
constexpr const char* CompressionSaturationPriorityEntries[] = {
    "DropFrame", "ReduceFrameRate"};
// Eight windows, ROI0 to ROI7, each at its own number. MultiRoiWidth, MultiRoiHeight and the two
// offsets are single features, so the selector has to be set before each window is written or
// read.
constexpr const char* MultiRoiSelectorEntries[] = {
    "ROI0", "ROI1", "ROI2", "ROI3", "ROI4", "ROI5", "ROI6", "ROI7"};
// None at 0, so zero means a valid layout. After SensorSpecific the reasons come in pairs, X
// before Y: overlap at 2 and 3, bounds at 4 and 5, minimum at 6 and 7.
constexpr const char* MultiRoiConfigurationInvalidReasonEntries[] = {
    "None", "SensorSpecific", "OverlapX", "OverlapY", "BoundX", "BoundY", "MinX", "MinY"};
// Continuous at 0, SingleFrame at 1, MultiFrame at 2. AcquisitionFrameCount has a meaning with
// MultiFrame, where it says after how many images the acquisition ends by itself.
constexpr const char* AcquisitionModeEntries[] = {
    "Continuous", "SingleFrame", "MultiFrame"};
// Six states, AcquisitionTriggerWait at 0 to ExposureActive at 5. AcquisitionStatus is one boolean
// and answers for the selected state, so a question takes a write of the selector and then a read.
constexpr const char* AcquisitionStatusSelectorEntries[] = {
    "AcquisitionTriggerWait", "AcquisitionActive", "AcquisitionTransfer", "FrameTriggerWait", "FrameActive", "ExposureActive"};
// AcquisitionStart at 0, FrameStart at 1, FrameBurstStart at 2. Mode, source, activation, overlap
// and delay are kept for each trigger, so choose the trigger first or another one's settings are
// changed.
constexpr const char* TriggerSelectorEntries[] = {
    "AcquisitionStart", "FrameStart", "FrameBurstStart"};
// Off at 0, On at 1. The mode belongs to the trigger that TriggerSelector names: switching
// FrameStart on leaves AcquisitionStart as it was.
constexpr const char* TriggerModeEntries[] = {
    "Off", "On"};
// Eighteen sources. Line0 to Line3 stand at 0 to 3, but Line4 and Line5 come after the user
// outputs, at 8 and 9, so a line's number can't be used as its place. Software, at 17, is the
// source to which the command TriggerSoftware belongs.
constexpr const char* TriggerSourceEntries[] = {
    "Line0", "Line1", "Line2", "Line3", "UserOutput0", "UserOutput1", "UserOutput2", "UserOutput3", "Line4", "Line5",
    "Counter0Start", "Counter1Start", "Counter0End", "Counter1End", "LogicBlock0", "LogicBlock1", "Action0", "Software"};
// Levels before edges: LevelLow 0, LevelHigh 1, FallingEdge 2, RisingEdge 3, AnyEdge 4. The timer,
// encoder, sequencer and transfer lists start with RisingEdge at 0 instead, so a place doesn't
// carry over.
constexpr const char* TriggerActivationEntries[] = {
    "LevelLow", "LevelHigh", "FallingEdge", "RisingEdge", "AnyEdge"};
// Off at 0, ReadOut at 1, PreviousFrame at 2. They tell how early a trigger is accepted while the
// image before is still in work, from not at all to during that image.
constexpr const char* TriggerOverlapEntries[] = {
    "Off", "ReadOut", "PreviousFrame"};
// With Timed, at 0, the length of an exposure comes from ExposureTime; with TriggerWidth, at 1, it
// lasts as long as the trigger signal, so the number in ExposureTime doesn't decide it.
constexpr const char* ExposureModeEntries[] = {
    "Timed", "TriggerWidth"};
// Common at 0 uses one time for everything, Individual at 1 allows a time for each entry of
// ExposureTimeSelector. The word Common is also the first entry of that selector.
constexpr const char* ExposureTimeModeEntries[] = {
    "Common", "Individual"};
// Common at 0, seven colours and bands up to Infrared at 7, Ultraviolet at 8, then Stage1 at 9 and
// Stage2 at 10. The digits in the last two names are neither places nor offsets.
constexpr const char* ExposureTimeSelectorEntries[] = {
    "Common", "Red", "Green", "Blue", "Cyan", "Magenta", "Yellow", "Infrared", "Ultraviolet", "Stage1", "Stage2"};
// Off at 0, Once at 1, Continuous at 2. Once adjusts until it has settled and then goes back to
// Off, so reading Off after writing Once is the normal end and no refusal.
constexpr const char* ExposureAutoEntries[] = {
    "Off", "Once", "Continuous"};
// Global at 0 exposes all lines together, Rolling at 1 one after another. GlobalReset at 2 starts
// them together but ends them line by line, so lower lines are exposed longer.
constexpr const char* SensorShutterModeEntries[] = {
    "Global", "Rolling", "GlobalReset"};
// All is the one gain that can be selected. ChunkGainSelectorEntries also has Red, Green and Blue;
// All is at 0 in both, so a value written here is also valid there.
constexpr const char* GainSelectorEntries[] = {
    "All"};
// The usual three steps, Off, Once and Continuous. While the camera adjusts the gain itself, a
// value written to Gain would be overruled, so manual control begins with Off.
constexpr const char* GainAutoEntries[] = {
    "Off", "Once", "Continuous"};
// Has the same three names as GainAutoEntries, but belongs to the balance between channels or taps
// and not to the overall gain. Each can be on while the other is off.
constexpr const char* GainAutoBalanceEntries[] = {
    "Off", "Once", "Continuous"};
// LCG at 0 and HCG at 1. GainConversion is a feature apart from Gain, so changing it doesn't write
// the number kept there, and the two have to be set separately.
constexpr const char* GainConversionEntries[] = {
    "LCG", "HCG"};
// All at 0, Analog at 1, Digital at 2. BlackLevel takes a float and BlackLevelRaw an integer for
// the selected stage. ChunkBlackLevelSelectorEntries has nothing but All.
constexpr const char* BlackLevelSelectorEntries[] = {
    "All", "Analog", "Digital"};
// Off, Once and Continuous at 0, 1 and 2, as for exposure and gain, so the three automatic modes
// can be compared by place. BlackLevelClampingEnable is a separate boolean feature.
constexpr const char* BlackLevelAutoEntries[] = {
    "Off", "Once", "Continuous"};
// Repeats the names of BlackLevelAutoEntries for the balance among channels or taps. It is a table
// of its own because its enum type, BlackLevelAutoBalanceEnums, is another one.
constexpr const char* BlackLevelAutoBalanceEntries[] = {
    "Off", "Once", "Continuous"};
// Nine choices of three kinds: All at 0, the colours Red, Green, Blue at 1 to 3, then Y, U, V at 4
// to 6, and Tap1 and Tap2 at 7 and 8. WhiteClip holds the limit for the selected one.
constexpr const char* WhiteClipSelectorEntries[] = {
    "All", "Red", "Green", "Blue", "Y", "U", "V", "Tap1", "Tap2"};
// Red at 0, Blue at 1. Green is missing because the ratios are relative to it: with a BalanceRatio
// of 1.5 for Red, a red value of 100 becomes 150 and green stays.
constexpr const char* BalanceRatioSelectorEntries[] = {
    "Red", "Blue"};
// Off, Once, Continuous. Writing BalanceRatio by hand makes sense with Off; with Continuous the
// camera keeps moving both ratios. The limits for that are BalanceWhiteAutoLowerLimit and
// BalanceWhiteAutoUpperLimit.
constexpr const char* BalanceWhiteAutoEntries[] = {
    "Off", "Once", "Continuous"};
// Awb at 0, Ae at 1. The five AasRoi features behind it in the constructor describe one window, so
// select the algorithm first: each of the two has a window of its own.
constexpr const char* AutoAlgorithmSelectorEntries[] = {
    "Awb", "Ae"};
// Gain at 0, ExposureTime at 1: which of the two the automatic exposure moves first. The range of
// either is bounded by its own pair of limits, such as AutoExposureGainLowerLimit and
// AutoExposureGainUpperLimit.
constexpr const char* AutoExposureControlPriorityEntries[] = {
    "Gain", "ExposureTime"};
// Five ways to weigh an image: Average at 0, Spot at 1, Partial at 2, CenterWeighted at 3 and
// HistgramPeak at 4. Average treats all pixels alike, so small bright spots count for little.
constexpr const char* AutoExposureMeteringModeEntries[] = {
    "Average", "Spot", "Partial", "CenterWeighted", "HistgramPeak"};
// AutoDetect at 0 leaves the judgement to the camera; Backlight, Frontlight and Normal at 1 to 3
// fix it. Normal is last, so zero doesn't mean the plain case here.
constexpr const char* AutoExposureLightingModeEntries[] = {
    "AutoDetect", "Backlight", "Frontlight", "Normal"};
// There is no Once here: Off is at 0 and Continuous at 1. In ExposureAutoEntries Continuous stands
// at 2, so the places of the two automatic modes must not be compared.
constexpr const char* AutoExposureTargetGreyValueAutoEntries[] = {
    "Off", "Continuous"};
// Indoor at 0, Outdoor at 1. The profile has an effect while BalanceWhiteAuto is adjusting; it
// doesn't switch that on, so both features have to be set.
constexpr const char* BalanceWhiteAutoProfileEntries[] = {
    "Indoor", "Outdoor"};
// LUT1 stands at 0, though its name ends in 1. It is the one table that can be selected; LUTIndex
// and LUTValue then address its entries one by one, and LUTValueAll is a register for the whole.
constexpr const char* LUTSelectorEntries[] = {
    "LUT1"};
// RGBtoRGB at 0, RGBtoYUV at 1. The coefficients belong to the selected transformation, so this
// selector is the outer one and ColorTransformationValueSelector the inner one when a matrix is
// written.
constexpr const char* ColorTransformationSelectorEntries[] = {
    "RGBtoRGB", "RGBtoYUV"};
// A 3 by 3 matrix, row by row, and then three offsets. A gain in row r and column c stands at 3r +
// c, so Gain12 is at 5; offset n stands at 9 + n, so Offset2 is at 11. Writing a whole
// transformation takes twelve pairs of writes, the selector and then ColorTransformationValue.
constexpr const char* ColorTransformationValueSelectorEntries[] = {
    "Gain00", "Gain01", "Gain02", "Gain10", "Gain11", "Gain12", "Gain20", "Gain21", "Gain22", "Offset0", "Offset1", "Offset2"};
// General at 0, then six lights that rise in colour temperature from 2800K at 1 to 8000K at 6,
// then Custom at 7. Custom is where coefficients of one's own belong.
constexpr const char* RgbTransformLightSourceEntries[] = {
    "General", "Tungsten2800K", "WarmFluorescent3000K", "CoolFluorescent4000K", "Daylight5000K", "Cloudy6500K", "Shade8000K",
    "Custom"};
// Line0 to Line5, each at its own number. That is not so in TriggerSourceEntries or
// LineSourceEntries, where Line4 is at 8, so a selected line can't be passed on as a source by
// place.
constexpr const char* LineSelectorEntries[] = {
    "Line0", "Line1", "Line2", "Line3", "Line4", "Line5"};
// Input at 0, Output at 1. Selecting a source with LineSource matters for a line in Output mode;
// an input is read through LineStatus. The mode belongs to the selected line.
constexpr const char* LineModeEntries[] = {
    "Input", "Output"};
// Seven electrical kinds, from NoConnect at 0 to OpenDrain at 6. LVDS and RS422 use a pair of
// wires for one signal; an OpenDrain output pulls low and needs a resistor to get high.
constexpr const char* LineFormatEntries[] = {
    "NoConnect", "TriState", "TTL", "LVDS", "RS422", "OptoCoupled", "OpenDrain"};
// What an output line can carry, 21 names. The first ten are in the order of TriggerSourceEntries,
// but then come Counter0Active and Counter1Active at 10 and 11, where that list has Counter0Start.
// Off is the last, at 20, so zero means Line0 and not "nothing".
constexpr const char* LineSourceEntries[] = {
    "Line0", "Line1", "Line2", "Line3", "UserOutput0", "UserOutput1", "UserOutput2", "UserOutput3", "Line4", "Line5",
    "Counter0Active", "Counter1Active", "LogicBlock0", "LogicBlock1", "ExposureActive", "FrameTriggerWait", "AllPixel",
    "AnyPixel", "PPSSignal", "SerialPort0", "Off"};
// Deglitch at 0, Debounce at 1. LineFilterWidth is one number for the selected filter, so the two
// widths are set in turn, with a write of this selector before each.
constexpr const char* LineInputFilterSelectorEntries[] = {
    "Deglitch", "Debounce"};
// UserOutput0 to UserOutput3 at their own numbers. UserOutputValue is the boolean of the selected
// output, UserOutputValueAll one integer for them together, which allows several to change with
// one write.
constexpr const char* UserOutputSelectorEntries[] = {
    "UserOutput0", "UserOutput1", "UserOutput2", "UserOutput3"};
// Line1 at 0, AnyPixels at 1, AllPixels at 2. LineSourceEntries spells the last two without the
// final s and has them in the opposite order, so match neither text nor place between these lists.
constexpr const char* ExposureActiveModeEntries[] = {
    "Line1", "AnyPixels", "AllPixels"};
// Output_V3_3 at 0, Output_V5_0 at 1, OutputAdjustable at 2. ExternalVoltageEnable switches the
// selected output, and ExternalVoltageValue is its number. V3_3Enable is a separate feature
// without a selector.
constexpr const char* ExternalVoltageSelectorEntries[] = {
    "Output_V3_3", "Output_V5_0", "OutputAdjustable"};
// Two counters, while ChunkCounterSelectorEntries names three. The sources, durations and status
// that follow in the constructor belong to the selected counter, so select before each group of
// writes.
constexpr const char* CounterSelectorEntries[] = {
    "Counter0", "Counter1"};
// What a counter counts, 21 names. ExposureStart and ExposureEnd are at 16 and 17. MHzTick, at 19,
// makes a clock of the counter: one count each microsecond, so a CounterDuration of 5000 is 5 ms.
// It is the one name that the lists for reset and trigger lack, which moves Off to 20 here.
constexpr const char* CounterEventSourceEntries[] = {
    "Line0", "Line1", "Line2", "Line3", "UserOutput0", "UserOutput1", "UserOutput2", "UserOutput3", "Line4", "Line5",
    "Counter0Start", "Counter1Start", "Counter0End", "Counter1End", "LogicBlock0", "LogicBlock1", "ExposureStart", "ExposureEnd",
    "FrameTriggerWait", "MHzTick", "Off"};
// The five activations in the order of TriggerActivationEntries. AnyEdge, at 4, counts both
// flanks, so a signal with 100 pulses gives 200 counts, where RisingEdge gives 100.
constexpr const char* CounterEventActivationEntries[] = {
    "LevelLow", "LevelHigh", "FallingEdge", "RisingEdge", "AnyEdge"};
// Twenty sources for setting the counter back. It is CounterEventSourceEntries without MHzTick, so
// the first nineteen places agree and Off stands at 19 here, not at 20.
constexpr const char* CounterResetSourceEntries[] = {
    "Line0", "Line1", "Line2", "Line3", "UserOutput0", "UserOutput1", "UserOutput2", "UserOutput3", "Line4", "Line5",
    "Counter0Start", "Counter1Start", "Counter0End", "Counter1End", "LogicBlock0", "LogicBlock1", "ExposureStart", "ExposureEnd",
    "FrameTriggerWait", "Off"};
// The same five names in the same order as for counting. This list belongs to the reset signal
// alone, so a counter can count rising edges of one line and be reset by a level of another.
constexpr const char* CounterResetActivationEntries[] = {
    "LevelLow", "LevelHigh", "FallingEdge", "RisingEdge", "AnyEdge"};
// Five states: CounterIdle 0, CounterTriggerWait 1, CounterActive 2, CounterCompleted 3,
// CounterOverflow 4. The first four have their match in TimerStatusEntries at the same places; the
// overflow has none there.
constexpr const char* CounterStatusEntries[] = {
    "CounterIdle", "CounterTriggerWait", "CounterActive", "CounterCompleted", "CounterOverflow"};
// What starts a counter, with the same twenty names and places as CounterResetSourceEntries. Off
// is at 19, so zero selects Line0; a counter that should need no trigger has to be given Off by
// name.
constexpr const char* CounterTriggerSourceEntries[] = {
    "Line0", "Line1", "Line2", "Line3", "UserOutput0", "UserOutput1", "UserOutput2", "UserOutput3", "Line4", "Line5",
    "Counter0Start", "Counter1Start", "Counter0End", "Counter1End", "LogicBlock0", "LogicBlock1", "ExposureStart", "ExposureEnd",
    "FrameTriggerWait", "Off"};
// Which part of the trigger signal counts, levels at 0 and 1 and edges at 2 to 4. It has no use
// while CounterTriggerSource is Off, for then there is no signal.
constexpr const char* CounterTriggerActivationEntries[] = {
    "LevelLow", "LevelHigh", "FallingEdge", "RisingEdge", "AnyEdge"};
// Timer0 to Timer2, each at its own number. There is one more timer than CounterSelectorEntries
// has counters, so a loop over both needs two different bounds.
constexpr const char* TimerSelectorEntries[] = {
    "Timer0", "Timer1", "Timer2"};
// TimerIdle, TimerTriggerWait, TimerActive and TimerCompleted at 0 to 3. They run in the order a
// timer passes through them when a trigger source is set.
constexpr const char* TimerStatusEntries[] = {
    "TimerIdle", "TimerTriggerWait", "TimerActive", "TimerCompleted"};
// The longest source list for triggers, 44 names, with Off at 0, so zero means none, unlike in the
// counter lists. The camera's own signals stand at 1 to 13 and Line0 to Line2 at 14 to 16; after
// that come groups of three, such as Timer0Start at 26 and LinkTrigger0 at 41.
constexpr const char* TimerTriggerSourceEntries[] = {
    "Off", "AcquisitionTrigger", "AcquisitionStart", "AcquisitionEnd", "FrameTrigger", "FrameStart", "FrameEnd",
    "FrameBurstStart", "FrameBurstEnd", "LineTrigger", "LineStart", "LineEnd", "ExposureStart", "ExposureEnd", "Line0", "Line1",
    "Line2", "UserOutput0", "UserOutput1", "UserOutput2", "Counter0Start", "Counter1Start", "Counter2Start", "Counter0End",
    "Counter1End", "Counter2End", "Timer0Start", "Timer1Start", "Timer2Start", "Timer0End", "Timer1End", "Timer2End", "Encoder0",
    "Encoder1", "Encoder2", "SoftwareSignal0", "SoftwareSignal1", "SoftwareSignal2", "Action0", "Action1", "Action2",
    "LinkTrigger0", "LinkTrigger1", "LinkTrigger2"};
// Edges first: RisingEdge 0, FallingEdge 1, AnyEdge 2, LevelHigh 3, LevelLow 4. In
// CounterTriggerActivationEntries zero is LevelLow, so copying a place from a counter to a timer
// changes the meaning.
constexpr const char* TimerTriggerActivationEntries[] = {
    "RisingEdge", "FallingEdge", "AnyEdge", "LevelHigh", "LevelLow"};
// Encoder0 to Encoder2 at their own numbers. The two inputs, the mode, the divider and the reset
// settings that follow are kept for the selected encoder.
constexpr const char* EncoderSelectorEntries[] = {
    "Encoder0", "Encoder1", "Encoder2"};
// Off at 0 shifts the lines by one: Line0 stands at 1, Line1 at 2 and Line2 at 3. In
// LineSelectorEntries the places equal the line numbers, so add one when going over.
constexpr const char* EncoderSourceAEntries[] = {
    "Off", "Line0", "Line1", "Line2"};
// Same names and shift as for input A. Direction is known from which of the two signals leads, so
// A and B need different lines; with B at Off there is one signal and no direction.
constexpr const char* EncoderSourceBEntries[] = {
    "Off", "Line0", "Line1", "Line2"};
// FourPhase at 0, HighResolution at 1. The mode decides how many steps of the two signals make one
// count, so EncoderValue and EncoderDivider have to be read with it in mind.
constexpr const char* EncoderModeEntries[] = {
    "FourPhase", "HighResolution"};
// Off at 0, then two pairs, PositionUp and PositionDown at 1 and 2, DirectionUp and DirectionDown
// at 3 and 4, and Motion at 5, which takes steps in both directions.
constexpr const char* EncoderOutputModeEntries[] = {
    "Off", "PositionUp", "PositionDown", "DirectionUp", "DirectionDown", "Motion"};
// EncoderUp at 0, EncoderDown at 1, EncoderIdle at 2, EncoderStatic at 3. Here zero is a movement
// and not the resting state, unlike in CounterStatusEntries and TimerStatusEntries.
constexpr const char* EncoderStatusEntries[] = {
    "EncoderUp", "EncoderDown", "EncoderIdle", "EncoderStatic"};
// Thirty-six sources, Off at 0. It looks like TimerTriggerSourceEntries but lacks eight of its
// names: the two of the frame burst, the three of the line trigger and the three encoders. The
// user outputs come later as well, at 24, so places agree up to FrameEnd at 6 and differ from
// there on.
constexpr const char* EncoderResetSourceEntries[] = {
    "Off", "AcquisitionTrigger", "AcquisitionStart", "AcquisitionEnd", "FrameTrigger", "FrameStart", "FrameEnd", "ExposureStart",
    "ExposureEnd", "Line0", "Line1", "Line2", "Counter0Start", "Counter1Start", "Counter2Start", "Counter0End", "Counter1End",
    "Counter2End", "Timer0Start", "Timer1Start", "Timer2Start", "Timer0End", "Timer1End", "Timer2End", "UserOutput0",
    "UserOutput1", "UserOutput2", "SoftwareSignal0", "SoftwareSignal1", "SoftwareSignal2", "Action0", "Action1", "Action2",
    "LinkTrigger0", "LinkTrigger1", "LinkTrigger2"};
// RisingEdge first, as for the timers. The choice goes with EncoderResetSource; with that at Off,
// EncoderReset is the command that sets the encoder back by hand.
constexpr const char* EncoderResetActivationEntries[] = {
    "RisingEdge", "FallingEdge", "AnyEdge", "LevelHigh", "LevelLow"};
// LogicBlock0 and LogicBlock1. Both names also occur as sources, for triggers, lines, counters and
// even for the inputs of a logic block, so one block's result can feed the other.
constexpr const char* LogicBlockSelectorEntries[] = {
    "LogicBlock0", "LogicBlock1"};
// Value at 0, Enable at 1: each logic block has two truth tables. LogicBlockLUTOutputValue is
// written for the selected table, so filling a block means going through the rows twice.
constexpr const char* LogicBlockLUTSelectorEntries[] = {
    "Value", "Enable"};
// Four inputs, Input0 to Input3. Four signals have 2^4 = 16 combinations, so a full truth table
// for them has 16 rows. Source and activation are set for each input after selecting it.
constexpr const char* LogicBlockLUTInputSelectorEntries[] = {
    "Input0", "Input1", "Input2", "Input3"};
// Twenty-one names, with the lines in an order of their own: Line0, Line1, Line4, Line2, Line5,
// Line3 at 0 to 5. From Counter0Start at 10 to FrameTriggerWait at 18 the places agree with
// CounterEventSourceEntries. Zero, at 20, is a constant for an input that isn't needed.
constexpr const char* LogicBlockLUTInputSourceEntries[] = {
    "Line0", "Line1", "Line4", "Line2", "Line5", "Line3", "UserOutput0", "UserOutput1", "UserOutput2", "UserOutput3",
    "Counter0Start", "Counter1Start", "Counter0End", "Counter1End", "LogicBlock0", "LogicBlock1", "ExposureStart", "ExposureEnd",
    "FrameTriggerWait", "AcquisitionActive", "Zero"};
// The order of TriggerActivationEntries, levels before edges. A level passes on the present state
// of the signal; an edge is an instant, so the logic block has to remember that it has happened.
constexpr const char* LogicBlockLUTInputActivationEntries[] = {
    "LevelLow", "LevelHigh", "FallingEdge", "RisingEdge", "AnyEdge"};
// SoftwareSignal0 to SoftwareSignal2. SoftwareSignalPulse is a command for the selected one, so to
// pulse two signals the selector is moved in between. The names return as sources for timers,
// encoders and transfers.
constexpr const char* SoftwareSignalSelectorEntries[] = {
    "SoftwareSignal0", "SoftwareSignal1", "SoftwareSignal2"};
// Off at 0, On at 1. With On the camera accepts action commands even from applications that don't
// control it; with Off they need the control privilege first.
constexpr const char* ActionUnconditionalModeEntries[] = {
    "Off", "On"};
// Action0 is the one action that can be set up here, while TimerTriggerSourceEntries goes on to
// Action2. ActionGroupKey and ActionGroupMask belong to the selected action.
constexpr const char* ActionSelectorEntries[] = {
    "Action0"};
// Error at 0, ExposureEnd at 1, SerialPortReceive at 2. The constructor adds features for many
// more events, such as EventFrameStart; those here are the ones that can be switched by this
// selector. The feature of an event has the word Event in front: ExposureEnd here,
// EventExposureEnd there.
constexpr const char* EventSelectorEntries[] = {
    "Error", "ExposureEnd", "SerialPortReceive"};
// Off at 0, On at 1, for the event that EventSelector names. Registering a handler in this library
// doesn't write this feature in the code above, so a camera set to Off sends nothing to it.
constexpr const char* EventNotificationEntries[] = {
    "Off", "On"};
// Default at 0, then UserSet1 at 1 and UserSet0 at 2: the digits don't match the places.
// UserSetDefaultEntries has the two the other way round, so always go by the name.
constexpr const char* UserSetSelectorEntries[] = {
    "Default", "UserSet1", "UserSet0"};
// Default at 0, UserSet0 at 1, UserSet1 at 2. This tells which set the camera loads when it
// starts. Place 1 is UserSet0 here and UserSet1 in UserSetSelectorEntries, so a value taken over
// from there would pick the wrong set.
constexpr const char* UserSetDefaultEntries[] = {
    "Default", "UserSet0", "UserSet1"};
// Off at 0, On at 1. With On the camera goes through its sets by itself, so the features that are
// part of a set are no longer steady. Configuring is a separate mode.
constexpr const char* SequencerModeEntries[] = {
    "Off", "On"};
// Off and On again, for editing the sets. SequencerSetSave and SequencerSetLoad work while this is
// On; running the sequence needs it back at Off, so the two modes exclude each other.
constexpr const char* SequencerConfigurationModeEntries[] = {
    "Off", "On"};
// No at 0, Yes at 1, so the place can be read like a truth value. It judges the sequence as a
// whole; SequencerSetValid does it for a single set.
constexpr const char* SequencerConfigurationValidEntries[] = {
    "No", "Yes"};
// No and Yes for the set that SequencerSetSelector has chosen. One set may be valid while the
// whole sequence isn't, for instance when a path leads to another set that hasn't been saved.
constexpr const char* SequencerSetValidEntries[] = {
    "No", "Yes"};
// Off at 0, FrameStart at 1. It is the signal that leads from one set to the next, given for each
// path; SequencerSetNext tells where that path goes.
constexpr const char* SequencerTriggerSourceEntries[] = {
    "Off", "FrameStart"};
// RisingEdge 0, FallingEdge 1, AnyEdge 2, LevelHigh 3, LevelLow 4, the order shared with timers
// and encoders. SequencerTriggerSourceEntries offers no line, so this matters little beside
// FrameStart.
constexpr const char* SequencerTriggerActivationEntries[] = {
    "RisingEdge", "FallingEdge", "AnyEdge", "LevelHigh", "LevelLow"};
// Eight files in the camera. UserSetDefault is at 0 and shifts the user sets by one, UserSet0 to 1
// and UserSet1 to 2. The two UserShadingCoeff files at 5 and 6 have the names of
// LensShadingCoefficientActiveSetEntries, where they stand at 0 and 1.
constexpr const char* FileSelectorEntries[] = {
    "UserSetDefault", "UserSet0", "UserSet1", "UserFile1", "SerialPort0", "UserShadingCoeff1", "UserShadingCoeff2",
    "StereoCalibrationFile"};
// Read at 0, Write at 1, ReadWrite at 2. The mode has to be chosen before the operation Open is
// executed, because it is part of opening and not of later reads and writes.
constexpr const char* FileOpenModeEntries[] = {
    "Read", "Write", "ReadWrite"};
// Open 0, Close 1, Read 2, Write 3, Delete 4. Selecting does nothing by itself:
// FileOperationExecute runs the operation, and FileOperationStatus tells how it went. A read goes
// Open, Read as often as needed, Close, with FileAccessOffset and FileAccessLength set before each
// Read.
constexpr const char* FileOperationSelectorEntries[] = {
    "Open", "Close", "Read", "Write", "Delete"};
// Success at 0, Failure at 1, Overflow at 2. This is the outcome of the last operation executed;
// the number of bytes that it moved is in FileOperationResult, which has to be read as well.
constexpr const char* FileOperationStatusEntries[] = {
    "Success", "Failure", "Overflow"};
// Sensor1 stands at 0 and Sensor2 at 1, so the digit is one above the place. ChunkSourceIDEntries
// counts from Source0, which makes Source0 the entry with the place of Sensor1.
constexpr const char* SourceSelectorEntries[] = {
    "Sensor1", "Sensor2"};
// Stream0 to Stream2 at their own numbers and All at 3, built like RegionSelectorEntries. The
// transfer settings and commands that follow in the constructor are for the selected stream.
constexpr const char* TransferSelectorEntries[] = {
    "Stream0", "Stream1", "Stream2", "All"};
// Basic at 0, Automatic at 1, UserControlled at 2. The commands TransferStart and TransferStop are
// meant for the last one, where images wait in the camera until they are called for.
constexpr const char* TransferControlModeEntries[] = {
    "Basic", "Automatic", "UserControlled"};
// Continuous at 0 sends until it is stopped; MultiBlock at 1 sends a fixed number.
// TransferBlockCount is that number, so it means nothing with Continuous.
constexpr const char* TransferOperationModeEntries[] = {
    "Continuous", "MultiBlock"};
// FirstInFirstOut is the one order named, so images leave the camera's queue as they came in. When
// the queue is full, TransferQueueOverflowCount is where the loss shows.
constexpr const char* TransferQueueModeEntries[] = {
    "FirstInFirstOut"};
// Eight moments of a transfer that a trigger can control. The first five, TransferStart to
// TransferResume, also exist as command features of the same names; TransferActive at 5 and the
// two burst entries at 6 and 7 don't.
constexpr const char* TransferTriggerSelectorEntries[] = {
    "TransferStart", "TransferStop", "TransferAbort", "TransferPause", "TransferResume", "TransferActive", "TransferBurstStart",
    "TransferBurstStop"};
// Off at 0, On at 1, for the trigger that TransferTriggerSelector names. This is the one way to
// switch such a trigger off, since TransferTriggerSourceEntries has no entry Off.
constexpr const char* TransferTriggerModeEntries[] = {
    "Off", "On"};
// Twenty-one sources in seven groups of three, so source k of group g stands at 3g + k: Timer1End
// is in group 4 and stands at 13. There is no Off and no Line3, so places don't match those of
// TriggerSourceEntries beyond Line2.
constexpr const char* TransferTriggerSourceEntries[] = {
    "Line0", "Line1", "Line2", "Counter0Start", "Counter1Start", "Counter2Start", "Counter0End", "Counter1End", "Counter2End",
    "Timer0Start", "Timer1Start", "Timer2Start", "Timer0End", "Timer1End", "Timer2End", "SoftwareSignal0", "SoftwareSignal1",
    "SoftwareSignal2", "Action0", "Action1", "Action2"};
// The order with RisingEdge at 0. TriggerActivationEntries for image triggers starts with
// LevelLow, so the same wiring needs different places for an image trigger and a transfer trigger.
constexpr const char* TransferTriggerActivationEntries[] = {
    "RisingEdge", "FallingEdge", "AnyEdge", "LevelHigh", "LevelLow"};
// Five states, Streaming at 0 to QueueOverflow at 4. TransferStatus is a boolean for the selected
// state, so several may be true at once and each needs a read of its own.
constexpr const char* TransferStatusSelectorEntries[] = {
    "Streaming", "Paused", "Stopping", "Stopped", "QueueOverflow"};
// Red, Green, Blue at 0 to 2 and All at 3. ChunkGainSelectorEntries has the same four words with
// All in front, so zero means one colour here and everything there.
constexpr const char* TransferComponentSelectorEntries[] = {
    "Red", "Green", "Blue", "All"};
// Millimeter 0, Meter 1, Inch 2, Pixel 3. ChunkScan3dDistanceUnitEntries has just two of them and
// Inch stands at 1 there. Mixing these up is an error of 1000 to 25.4.
constexpr const char* Scan3dDistanceUnitEntries[] = {
    "Millimeter", "Meter", "Inch", "Pixel"};
// Cartesian at 0, Spherical at 1, Cylindrical at 2. The system decides what the coordinates A, B
// and C are: three lengths in the first, lengths and angles in the others.
constexpr const char* Scan3dCoordinateSystemEntries[] = {
    "Cartesian", "Spherical", "Cylindrical"};
// Eleven modes. UncalibratedC is at 0, the two with all three coordinates are at 1 and 2, and from
// 3 on each mode is followed by its variant for line scan: CalibratedC at 5, CalibratedC_Linescan
// at 6. Modes that name C alone send one value for each pixel, so the other two coordinates follow
// from its position.
constexpr const char* Scan3dOutputModeEntries[] = {
    "UncalibratedC", "CalibratedABC_Grid", "CalibratedABC_PointCloud", "CalibratedAC", "CalibratedAC_Linescan", "CalibratedC",
    "CalibratedC_Linescan", "RectifiedC", "RectifiedC_Linescan", "DisparityC", "DisparityC_Linescan"};
// Anchor at 0 is the camera's own reference point, Transformed at 1 the one moved by the rotation
// and translation values. The transformation has no effect on coordinates while Anchor is set.
constexpr const char* Scan3dCoordinateSystemReferenceEntries[] = {
    "Anchor", "Transformed"};
// CoordinateA, CoordinateB and CoordinateC at 0 to 2. Scale, offset, limits and the invalid value
// are kept for each axis: with a scale of 0.5 and an offset of 10, a raw 200 means 200 * 0.5 + 10
// = 110.
constexpr const char* Scan3dCoordinateSelectorEntries[] = {
    "CoordinateA", "CoordinateB", "CoordinateC"};
// Three rotations at 0 to 2 and three translations at 3 to 5, each in the order X, Y, Z.
// Scan3dTransformValue holds the selected one, so its unit changes between angle and length with
// the selector.
constexpr const char* Scan3dCoordinateTransformSelectorEntries[] = {
    "RotationX", "RotationY", "RotationZ", "TranslationX", "TranslationY", "TranslationZ"};
// The same six names as for the transformation, but Scan3dCoordinateReferenceValue is what the
// selected one gives access to. The two selectors move independently, so setting one doesn't
// prepare the other.
constexpr const char* Scan3dCoordinateReferenceSelectorEntries[] = {
    "RotationX", "RotationY", "RotationZ", "TranslationX", "TranslationY", "TranslationZ"};
// Nineteen pieces of data that can travel with an image. Each name, with Chunk in front, is a
// feature of this camera: Gain at 8 belongs to ChunkGain, CRC at 1 to ChunkCRC. ChunkEnable
// switches the selected piece, and ChunkModeActive has to be on for any of them to be sent.
constexpr const char* ChunkSelectorEntries[] = {
    "Image", "CRC", "FrameID", "OffsetX", "OffsetY", "Width", "Height", "ExposureTime", "Gain", "BlackLevel", "PixelFormat",
    "SequencerSetActive", "Timestamp", "SerialData", "LineStatusAll", "ExposureEndLineStatusAll", "CompressionMode",
    "CompressionRatio", "CurrentDatarate"};
// Ten formats that the chunk can report, far fewer than PixelFormatEntries has and in another
// order: Mono16 is at 2 here and at 1 there, Mono12Packed at 1 against 11. A chunk's format has to
// be compared with the camera's by name.
constexpr const char* ChunkPixelFormatEntries[] = {
    "Mono8", "Mono12Packed", "Mono16", "RGB8Packed", "YUV422Packed", "BayerGR8", "BayerRG8", "BayerGB8", "BayerBG8",
    "YCbCr601_422_8_CbYCrY"};
// Eight components in the same order as ImageComponentSelectorEntries, so Range is at 4 in both.
// It is a list of its own because the chunk feature has a type of its own.
constexpr const char* ChunkImageComponentEntries[] = {
    "Intensity", "Color", "Infrared", "Ultraviolet", "Range", "Disparity", "Confidence", "Scatter"};
// Region0 to Region2 at their own numbers. There is no All as in RegionSelectorEntries, since an
// image comes from one region; the three regions themselves have equal places in both lists.
constexpr const char* ChunkRegionIDEntries[] = {
    "Region0", "Region1", "Region2"};
// Source0 to Source2, counted from 0. SourceSelectorEntries names Sensor1 and Sensor2, counted
// from 1 and with another word, so the two can't be matched by their text.
constexpr const char* ChunkSourceIDEntries[] = {
    "Source0", "Source1", "Source2"};
// The eleven names of ExposureTimeSelectorEntries in the same order, Common at 0 to Stage2 at 10.
// Here the selector picks which time ChunkExposureTime gives, and nothing in the camera is changed
// by it.
constexpr const char* ChunkExposureTimeSelectorEntries[] = {
    "Common", "Red", "Green", "Blue", "Cyan", "Magenta", "Yellow", "Infrared", "Ultraviolet", "Stage1", "Stage2"};
// All at 0, then Red, Green and Blue. GainSelectorEntries can set nothing but All, so the colours
// are for reading what an image was taken with.
constexpr const char* ChunkGainSelectorEntries[] = {
    "All", "Red", "Green", "Blue"};
// Holds All and nothing else, while BlackLevelSelectorEntries also has Analog and Digital. A black
// level from a chunk is therefore the overall one, whichever stage was set.
constexpr const char* ChunkBlackLevelSelectorEntries[] = {
    "All"};
// Counter0 to Counter2, one more than CounterSelectorEntries. A loop over this list must allow for
// a counter that the camera has no settings for.
constexpr const char* ChunkCounterSelectorEntries[] = {
    "Counter0", "Counter1", "Counter2"};
// Timer0 to Timer2, the same three as TimerSelectorEntries at the same places. ChunkTimerValue is
// a float, as TimerValue is, so both can be compared without conversion.
constexpr const char* ChunkTimerSelectorEntries[] = {
    "Timer0", "Timer1", "Timer2"};
// The three encoders of EncoderSelectorEntries. ChunkScanLineSelector stands next to it in the
// constructor: in a line-scan image the value may differ from line to line, so both choose what
// ChunkEncoderValue gives.
constexpr const char* ChunkEncoderSelectorEntries[] = {
    "Encoder0", "Encoder1", "Encoder2"};
// The same four names and places as EncoderStatusEntries, EncoderUp at 0 and EncoderStatic at 3.
// It is the state at the time of the image; the live one is in EncoderStatus.
constexpr const char* ChunkEncoderStatusEntries[] = {
    "EncoderUp", "EncoderDown", "EncoderIdle", "EncoderStatic"};
// Stream0 to Stream3, one stream more than TransferSelectorEntries, which has All at place 3.
// Going from one to the other by place would turn Stream3 into All.
constexpr const char* ChunkTransferStreamIDEntries[] = {
    "Stream0", "Stream1", "Stream2", "Stream3"};
// Millimeter at 0 and Inch at 1. In Scan3dDistanceUnitEntries place 1 is Meter and Inch stands at
// 2, so the unit of an image must be taken over by its name.
constexpr const char* ChunkScan3dDistanceUnitEntries[] = {
    "Millimeter", "Inch"};
// The eleven modes of Scan3dOutputModeEntries at the same places. An image keeps the mode that it
// was made with, so read it here and not from the camera, whose setting may have changed since.
constexpr const char* ChunkScan3dOutputModeEntries[] = {
    "UncalibratedC", "CalibratedABC_Grid", "CalibratedABC_PointCloud", "CalibratedAC", "CalibratedAC_Linescan", "CalibratedC",
    "CalibratedC_Linescan", "RectifiedC", "RectifiedC_Linescan", "DisparityC", "DisparityC_Linescan"};
// The three systems of Scan3dCoordinateSystemEntries, Cartesian at 0. A reader needs this before
// the coordinates, because angles and lengths can't be told apart from the numbers alone.
constexpr const char* ChunkScan3dCoordinateSystemEntries[] = {
    "Cartesian", "Spherical", "Cylindrical"};
// Anchor at 0 and Transformed at 1, as in Scan3dCoordinateSystemReferenceEntries. With Transformed
// the coordinates in the image have the transformation in them already, so it mustn't be applied
// once more.
constexpr const char* ChunkScan3dCoordinateSystemReferenceEntries[] = {
    "Anchor", "Transformed"};
// The three axes at 0 to 2. ChunkScan3dCoordinateScale and ChunkScan3dCoordinateOffset are read
// for the selected axis, so a whole point needs three rounds of selecting and reading.
constexpr const char* ChunkScan3dCoordinateSelectorEntries[] = {
    "CoordinateA", "CoordinateB", "CoordinateC"};
// Rotations at 0 to 2, translations at 3 to 5, in the order of
// Scan3dCoordinateTransformSelectorEntries. ChunkScan3dTransformValue gives the selected part of
// the transformation that came with the image.
constexpr const char* ChunkScan3dCoordinateTransformSelectorEntries[] = {
    "RotationX", "RotationY", "RotationZ", "TranslationX", "TranslationY", "TranslationZ"};
// The same six parts for the reference position; ChunkScan3dCoordinateReferenceValue gives the
// selected one. TranslationX is at 3 in all four lists of this kind, so one loop from 0 to 5 fits
// them.
constexpr const char* ChunkScan3dCoordinateReferenceSelectorEntries[] = {
    "RotationX", "RotationY", "RotationZ", "TranslationX", "TranslationY", "TranslationZ"};
// Forty-seven geometries, and names that differ in their ending are different ones: Geometry_1X_1Y
// stands at 0 and Geometry_1X at 13, Geometry_10X_1Y at 44 and Geometry_10X at 46. The list isn't
// sorted by the number of taps throughout, so search it by the full name; comparing just the
// beginning would take Geometry_1X for Geometry_1X2 or Geometry_1X10.
constexpr const char* DeviceTapGeometryEntries[] = {
    "Geometry_1X_1Y", "Geometry_1X2_1Y", "Geometry_1X2_1Y2", "Geometry_2X_1Y", "Geometry_2X_1Y2", "Geometry_2XE_1Y",
    "Geometry_2XE_1Y2", "Geometry_2XM_1Y", "Geometry_2XM_1Y2", "Geometry_1X_1Y2", "Geometry_1X_2YE", "Geometry_1X3_1Y",
    "Geometry_3X_1Y", "Geometry_1X", "Geometry_1X2", "Geometry_2X", "Geometry_2XE", "Geometry_2XM", "Geometry_1X3", "Geometry_3X",
    "Geometry_1X4_1Y", "Geometry_4X_1Y", "Geometry_2X2_1Y", "Geometry_2X2E_1Y", "Geometry_2X2M_1Y", "Geometry_1X2_2YE",
    "Geometry_2X_2YE", "Geometry_2XE_2YE", "Geometry_2XM_2YE", "Geometry_1X4", "Geometry_4X", "Geometry_2X2", "Geometry_2X2E",
    "Geometry_2X2M", "Geometry_1X8_1Y", "Geometry_8X_1Y", "Geometry_4X2_1Y", "Geometry_2X2E_2YE", "Geometry_1X8", "Geometry_8X",
    "Geometry_4X2", "Geometry_4X2E", "Geometry_4X2E_1Y", "Geometry_1X10_1Y", "Geometry_10X_1Y", "Geometry_1X10", "Geometry_10X"};
// SingleLink 0, MultiLink 1, StaticLAG 2, DynamicLAG 3. This is the configuration that is asked
// for; what is in use now is read from GevCurrentPhysicalLinkConfiguration, and the two may
// differ.
constexpr const char* GevPhysicalLinkConfigurationEntries[] = {
    "SingleLink", "MultiLink", "StaticLAG", "DynamicLAG"};
// The same four names for the configuration in use. Equal places make a direct comparison with
// GevPhysicalLinkConfiguration possible, though the enum types differ and a cast or the name is
// needed.
constexpr const char* GevCurrentPhysicalLinkConfigurationEntries[] = {
    "SingleLink", "MultiLink", "StaticLAG", "DynamicLAG"};
// Twenty-three abilities a GigE Vision camera may have. GevSupportedOption is one boolean and
// answers for the selected ability, so a full survey takes 23 writes of the selector. Where two
// names differ by an ending, the longer one comes first: ExtendedStatusCodesVersion2_0 at 7 before
// ExtendedStatusCodes at 8, DiscoveryAckDelayWritable at 9 before DiscoveryAckDelay at 10.
constexpr const char* GevSupportedOptionSelectorEntries[] = {
    "CommandsConcatenation", "WriteMem", "PacketResend", "Event", "EventData", "PendingAck", "Action",
    "ExtendedStatusCodesVersion2_0", "ExtendedStatusCodes", "DiscoveryAckDelayWritable", "DiscoveryAckDelay", "TestData",
    "ManifestTable", "CCPApplicationSocket", "LinkSpeed", "HeartbeatDisable", "SerialNumber", "UserDefinedName",
    "IPConfigurationPersistentIP", "IPConfigurationDHCP", "IPConfigurationLLA", "MessageChannelSourceSocket",
    "StreamChannelSourceSocket"};
// How the camera came by its address: None 0, PersistentIP 1, DHCP 2, LLA 3, ForceIP 4. The three
// in the middle have switches of their own, such as GevCurrentIPConfigurationDHCP.
constexpr const char* GevIPConfigurationStatusEntries[] = {
    "None", "PersistentIP", "DHCP", "LLA", "ForceIP"};
// Transmitter at 0, Receiver at 1, seen from the camera: a channel that sends images is a
// Transmitter. The direction is that of the channel chosen with GevStreamChannelSelector.
constexpr const char* GevSCPDirectionEntries[] = {
    "Transmitter", "Receiver"};
// Version1_1 at 0, Version2_0 at 1. GevGVCPExtendedStatusCodes is the boolean for the selected
// version, so the codes of each version are switched on separately.
constexpr const char* GevGVCPExtendedStatusCodesSelectorEntries[] = {
    "Version1_1", "Version2_0"};
// Off at 0, On at 1. With extended IDs the stream packets carry a 64-bit block number instead of
// one of 16 bits, which would start again after 65535 images.
constexpr const char* GevGVSPExtendedIDModeEntries[] = {
    "Off", "On"};
// OpenAccess at 0, ExclusiveAccess at 1, ControlAccess at 2. The order isn't one of rising rights:
// ExclusiveAccess, in the middle, is the strictest, as it keeps others from reading too.
constexpr const char* GevCCPEntries[] = {
    "OpenAccess", "ExclusiveAccess", "ControlAccess"};
// Auto at 0 lets the camera become master or slave as the protocol decides; SlaveOnly at 1 keeps
// it from ever giving the time to others. Neither has an effect unless GevIEEE1588 is on.
constexpr const char* GevIEEE1588ModeEntries[] = {
    "Auto", "SlaveOnly"};
// The nine port states of IEEE 1588 in the standard's order. The standard numbers them from 1, the
// places start at 0: Master is 6 there and stands at 5 here, Slave is 9 and stands at 8.
constexpr const char* GevIEEE1588StatusEntries[] = {
    "Initializing", "Faulty", "Disabled", "Listening", "PreMaster", "Master", "Passive", "Uncalibrated", "Slave"};
// Unknown is the one accuracy named, at 0. A camera that reports a real accuracy would need
// further names here, so this feature can't be used to judge how good the clock is.
constexpr const char* GevIEEE1588ClockAccuracyEntries[] = {
    "Unknown"};
// Same names and places as GevIEEE1588StatusEntries. The value is frozen by the command
// GevIEEE1588DataSetLatch, together with offset and parent clock, so that the three belong to one
// moment; without a new latch it stays old.
constexpr const char* GevIEEE1588StatusLatchedEntries[] = {
    "Initializing", "Faulty", "Disabled", "Listening", "PreMaster", "Master", "Passive", "Uncalibrated", "Slave"};
// The USB speeds in rising order: LowSpeed 1.5 Mbit/s, FullSpeed 12, HighSpeed 480, SuperSpeed
// 5000. A camera at HighSpeed or below is often on a wrong port or cable, so "place 3 or more" is
// a useful test.
constexpr const char* U3VCurrentSpeedEntries[] = {
    "LowSpeed", "FullSpeed", "HighSpeed", "SuperSpeed"};
// Base at 0, Medium at 1, Full at 2, DualBase at 3, EightyBit at 4. Up to Full the width rises,
// 24, 48 and 64 bits; DualBase is two Base links, so the order isn't by width throughout.
constexpr const char* ClConfigurationEntries[] = {
    "Base", "Medium", "Full", "DualBase", "EightyBit"};
// One, Two and Three at 0 to 2, so the number of slots is the place plus one. With more slots the
// pixels of a line share the same wires in turn.
constexpr const char* ClTimeSlotsCountEntries[] = {
    "One", "Two", "Three"};
// None at 0 and Pending at 1, then all pairs of five speeds and one to six cables. The speeds run
// fastest: with s from 0 to 4 for CXP1, CXP2, CXP3, CXP5, CXP6 and n cables the place is 2 + 5(n -
// 1) + s. CXP6_X4 is at 2 + 15 + 4 = 21, and the last is at 31.
constexpr const char* CxpLinkConfigurationStatusEntries[] = {
    "None", "Pending", "CXP1_X1", "CXP2_X1", "CXP3_X1", "CXP5_X1", "CXP6_X1", "CXP1_X2", "CXP2_X2", "CXP3_X2", "CXP5_X2",
    "CXP6_X2", "CXP1_X3", "CXP2_X3", "CXP3_X3", "CXP5_X3", "CXP6_X3", "CXP1_X4", "CXP2_X4", "CXP3_X4", "CXP5_X4", "CXP6_X4",
    "CXP1_X5", "CXP2_X5", "CXP3_X5", "CXP5_X5", "CXP6_X5", "CXP1_X6", "CXP2_X6", "CXP3_X6", "CXP5_X6", "CXP6_X6"};
// The thirty pairs without anything in front: the place is 5(n - 1) + s, which puts CXP6_X4 at 19.
// In CxpLinkConfigurationStatusEntries it is at 21, so a preferred link must be compared with the
// present one by name.
constexpr const char* CxpLinkConfigurationPreferredEntries[] = {
    "CXP1_X1", "CXP2_X1", "CXP3_X1", "CXP5_X1", "CXP6_X1", "CXP1_X2", "CXP2_X2", "CXP3_X2", "CXP5_X2", "CXP6_X2", "CXP1_X3",
    "CXP2_X3", "CXP3_X3", "CXP5_X3", "CXP6_X3", "CXP1_X4", "CXP2_X4", "CXP3_X4", "CXP5_X4", "CXP6_X4", "CXP1_X5", "CXP2_X5",
    "CXP3_X5", "CXP5_X5", "CXP6_X5", "CXP1_X6", "CXP2_X6", "CXP3_X6", "CXP5_X6", "CXP6_X6"};
// Auto at 0 and then the thirty pairs, so each stands one later than in
// CxpLinkConfigurationPreferredEntries and one earlier than in the status list: CXP6_X4 is at 20.
// Each of the three lists thus has its own shift.
constexpr const char* CxpLinkConfigurationEntries[] = {
    "Auto", "CXP1_X1", "CXP2_X1", "CXP3_X1", "CXP5_X1", "CXP6_X1", "CXP1_X2", "CXP2_X2", "CXP3_X2", "CXP5_X2", "CXP6_X2",
    "CXP1_X3", "CXP2_X3", "CXP3_X3", "CXP5_X3", "CXP6_X3", "CXP1_X4", "CXP2_X4", "CXP3_X4", "CXP5_X4", "CXP6_X4", "CXP1_X5",
    "CXP2_X5", "CXP3_X5", "CXP5_X5", "CXP6_X5", "CXP1_X6", "CXP2_X6", "CXP3_X6", "CXP5_X6", "CXP6_X6"};
// Off at 0, Mode1 at 1. While the test runs, CxpConnectionTestErrorCount and
// CxpConnectionTestPacketCount go up; errors mean something only in relation to packets, so read
// both. CxpConnectionSelector tells for which connection.
constexpr const char* CxpConnectionTestModeEntries[] = {
    "Off", "Mode1"};
// Auto at 0, Off at 1, Tripped at 2. There is a command for leaving each state: CxpPoCxpAuto,
// CxpPoCxpTurnOff, and CxpPoCxpTripReset after the protection has tripped.
constexpr const char* CxpPoCxpStatusEntries[] = {
    "Auto", "Off", "Tripped"};
// Nine links, in groups by the number of cables: CXP3_X1 alone at 0, four with two cables at 1 to
// 4, four with four cables at 5 to 8. Within a group the speed rises. The names CXP10 and CXP12
// don't occur in the Cxp lists above, so the two families of features can't be converted into each
// other in full.
constexpr const char* ConnectionConfigEntries[] = {
    "CXP3_X1", "CXP3_X2", "CXP6_X2", "CXP10_X2", "CXP12_X2", "CXP3_X4", "CXP6_X4", "CXP10_X4", "CXP12_X4"};
// ConnectionConfigEntries without CXP3_X1, so every name stands one place earlier: CXP12_X4 is at
// 7 here and at 8 there. Setting the link back to its default has to go by name.
constexpr const char* ConnectionConfigDefaultEntries[] = {
    "CXP3_X2", "CXP6_X2", "CXP10_X2", "CXP12_X2", "CXP3_X4", "CXP6_X4", "CXP10_X4", "CXP12_X4"};
// Off and Mode1, like CxpConnectionTestModeEntries, but for a separate feature with counters of
// its own: TestErrorCount, TestPacketCountTx and TestPacketCountRx. Switching one test on doesn't
// show in the other's numbers.
constexpr const char* TestModeEntries[] = {
    "Off", "Mode1"};
// NormalOperatingMode at 0 is the state for taking images. The other six are pairs of CXP3 and
// CXP6 for one, two and four cables, with CXP6 at the even places 2, 4 and 6.
constexpr const char* ElectricalCompliancyTestEntries[] = {
    "NormalOperatingMode", "CXP3_X1", "CXP6_X1", "CXP3_X2", "CXP6_X2", "CXP3_X4", "CXP6_X4"};
// Average at 0 replaces a defect pixel by what its neighbours give. Highlight at 1 and Zero at 2
// make it visible instead, bright or dark, which is for checking the table and not for real
// images.
constexpr const char* DefectCorrectionModeEntries[] = {
    "Average", "Highlight", "Zero"};
// Factory at 0, User at 1, Calibration at 2. FfcUserGain, FfcUserOffset and the user table belong
// to the second; FfcEnable is the switch, so choosing a mode alone corrects nothing.
constexpr const char* FfcModeEntries[] = {
    "Factory", "User", "Calibration"};
// Off, Once and Continuous as for the other automatic features. BsiFlatFieldCorrectionEnable is a
// separate switch for the correction itself; this list is about who finds the gains, the camera or
// the client.
constexpr const char* BsiFlatFieldCorrectionAutoEntries[] = {
    "Off", "Once", "Continuous"};
// Pixel0 to Pixel3 at their own numbers. BsiFlatFieldCorrectionGain is one float for the selected
// one, so four gains take four rounds of selecting and writing.
constexpr const char* BsiFlatFieldCorrectionGainSelectorEntries[] = {
    "Pixel0", "Pixel1", "Pixel2", "Pixel3"};
// Off at 0, Active at 1. The second word isn't On, so code that sets switches by text can't treat
// this feature like LUT or trigger modes. Which coefficients are used is for
// LensShadingCoefficientActiveSet.
constexpr const char* LensShadingCorrectionModeEntries[] = {
    "Off", "Active"};
// UserShadingCoeff1 at 0 and UserShadingCoeff2 at 1, the digit being one above the place. The same
// names are files in FileSelectorEntries, which is how coefficients get into the camera before
// they are chosen here.
constexpr const char* LensShadingCoefficientActiveSetEntries[] = {
    "UserShadingCoeff1", "UserShadingCoeff2"};
// SerialPort0 is the one port. The name also occurs in LineSourceEntries, for the line that sends,
// and in FileSelectorEntries, so data goes out by writing to that file.
constexpr const char* SerialPortSelectorEntries[] = {
    "SerialPort0"};
// The line on which the port receives: Line0 to Line6 at their own numbers, Off at 7.
// LineSelectorEntries ends with Line5, so Line6 is a source without settings of its own there.
constexpr const char* SerialPortSourceEntries[] = {
    "Line0", "Line1", "Line2", "Line3", "Line4", "Line5", "Line6", "Off"};
// Fourteen rates from Baud300 at 0 to Baud921600 at 13. They double at each step at first, but
// Baud14400 at 6 breaks that, so a rate can't be computed from its place. Both ends of the line
// need the same rate.
constexpr const char* SerialPortBaudRateEntries[] = {
    "Baud300", "Baud600", "Baud1200", "Baud2400", "Baud4800", "Baud9600", "Baud14400", "Baud19200", "Baud38400", "Baud57600",
    "Baud115200", "Baud230400", "Baud460800", "Baud921600"};
// None 0, Odd 1, Mark 2, Even 3, Space 4; Odd and Even aren't neighbours. With Even, a byte with
// three one bits gets a parity bit of 1 to make four.
constexpr const char* SerialPortParityEntries[] = {
    "None", "Odd", "Mark", "Even", "Space"};
// Bits1 at 0, Bits1AndAHalf at 1, Bits2 at 2. Start bit, 8 data bits and one stop bit make 10
// bits, so 115200 baud carry 11520 characters a second; with two stop bits it is 10472.
constexpr const char* SerialPortStopBitsEntries[] = {
    "Bits1", "Bits1AndAHalf", "Bits2"};
// FullRes at 0, HalfRes at 1. StereoWidth and StereoHeight follow in the constructor; with half
// the width a disparity in pixels is halved too, so distances have to be computed with matching
// numbers.
constexpr const char* StereoResolutionEntries[] = {
    "FullRes", "HalfRes"};
// Off at 0, so zero gives real images, and five patterns up to SensorGradient at 5.
// TestImageVideoLevel belongs to UniformVideoLevel at 2, where the whole image has one value.
// TestPattern is another feature with its own list.
constexpr const char* TestImageSelectorEntries[] = {
    "Off", "AdimecTestPattern", "UniformVideoLevel", "DiagonalPattern", "DiagonalPatternRunning", "SensorGradient"};
// Disabled at 0, Automatic at 1, Programmed at 2. FlashStrobeDuration and FlashStrobeDelay are the
// numbers for Programmed; with Automatic the camera derives the pulse itself.
constexpr const char* FlashStrobeModeEntries[] = {
    "Disabled", "Automatic", "Programmed"};
// ActiveLow at 0, ActiveHigh at 1: the level that means "flash on". A wrong choice keeps the light
// on all the time except during the pulse, so set this before the mode.
constexpr const char* FlashStrobeActiveStateEntries[] = {
    "ActiveLow", "ActiveHigh"};
// Four trade-offs, MaximumFullWell at 0, HighFullWell at 1, MaximumDynamicRange at 2 and
// HighSensitivity at 3. From first to last the pixels hold less charge before they clip and show
// weaker light better.
constexpr const char* GainModeEntries[] = {
    "MaximumFullWell", "HighFullWell", "MaximumDynamicRange", "HighSensitivity"};
// WhiteBalanceIdle 0, WhiteBalanceStarted 1, WhiteBalanceCalibrateOK 2, then two failures, too
// dark at 3 and clipped at 4. After WhiteBalanceCalibrate poll until the state is neither 0 nor 1,
// and then judge.
constexpr const char* WhiteBalanceStatusEntries[] = {
    "WhiteBalanceIdle", "WhiteBalanceStarted", "WhiteBalanceCalibrateOK", "WhiteBalance_SensorTooDark",
    "WhiteBalance_ColorClipped"};
// Resolution_10_Bit at 0, Resolution_12_Bit at 1. Ten bits give values up to 1023, twelve up to
// 4095, so thresholds chosen for one are wrong by a factor of four for the other.
constexpr const char* SensorBitDepthEntries[] = {
    "Resolution_10_Bit", "Resolution_12_Bit"};
// No_Fan at 0, PWM_Fan at 1, Non_PWM_Fan at 2. FanPercentage needs a fan whose speed can be set by
// pulse width, which is the middle entry; the last can just be switched.
constexpr const char* FanTypeEntries[] = {
    "No_Fan", "PWM_Fan", "Non_PWM_Fan"};
// DirectRegisterAccess at 0 reaches the sensor at once. NonVolatileRegisterAccess at 1 works on a
// stored list, so a write there stays after a restart until SensorRegisterRemove or
// SensorRegisterRemoveAll takes it out.
constexpr const char* SensorRegisterReadWriteModeEntries[] = {
    "DirectRegisterAccess", "NonVolatileRegisterAccess"};
// Read at 0, Write at 1: the direction in which DeviceData is used. Choose it before the transfer
// begins, as DeviceDataIndex and DeviceDataRestart then apply to that direction.
constexpr const char* DeviceDataRW_SelectEntries[] = {
    "Read", "Write"};
// DD_OK at 0, five errors at 1 to 5, and two states of progress behind them, DD_EnterNext at 6 and
// DD_Complete at 7. So "not zero" doesn't mean failure: during a transfer in several pieces 6 asks
// for more and 7 is the good end.
constexpr const char* DeviceDataStatusEntries[] = {
    "DD_OK", "DD_WriteOutsideDataSpace", "DD_ReadOutsideDataSpace", "DD_ProtocolMismach", "DD_CRCMismach", "DD_FWIDMismach",
    "DD_EnterNext", "DD_Complete"};
// Off at 0 and three ways to see the defects: white or black on the live video at 1 and 2, or
// white on a black background at 3, where the video itself is gone.
constexpr const char* DefectPixelTestModeEntries[] = {
    "Off", "MarkDefectsWhiteOnVideo", "MarkDefectsBlackOnVideo", "ShowDefectsAsWhiteOnBlackBackground"};
// Success isn't zero here: DP_AddNOK is at 0, DP_OK at 1 and DP_AddOK at 7, with five errors
// between them. After DefectPixelAdd the good answer is DP_AddOK, after other commands DP_OK, so
// test for the names and never for zero.
constexpr const char* DefectPixelStatusEntries[] = {
    "DP_AddNOK", "DP_OK", "DP_ListEmpty", "DP_DefectNotFound", "DP_DefectOutOfRange", "DP_TableAlreadyFull",
    "DP_DefectAlreadyExists", "DP_AddOK"};
// Peak at 0 brings all pixels up to the brightest one, so gains are 1 or more. Average at 1 aims
// at the mean, so bright pixels get less than 1: with a mean of 100, a pixel of 125 gets 0.8.
constexpr const char* LF_FF_ReferencePointEntries[] = {
    "Peak", "Average"};
// Manual at 0 uses the set in LF_FF_ManualSetSelector, Sequencer at 1 takes the sets in the
// programmed order. A change of the manual selector shows nothing while the second is chosen.
constexpr const char* LF_FF_SetSelectionModeEntries[] = {
    "Manual", "Sequencer"};
// UserROI at 0, SensorROI at 1: the area from which the correction is computed. With the first,
// pixels outside the user's window aren't calibrated, so a larger window later needs a new
// calibration.
constexpr const char* LF_FF_CalibrationROIEntries[] = {
    "UserROI", "SensorROI"};
// LF_FF_CalibrateOK at 0 and LF_FF_CalibrationIdle at 1, then errors at 2 to 6. The last,
// LF_FF_GainClipped_Warning at 7, is a warning and no failure, so "greater than 1 means failed" is
// too strict by one entry.
constexpr const char* LF_FF_CalibrationStatusEntries[] = {
    "LF_FF_CalibrateOK", "LF_FF_CalibrationIdle", "LF_FF_ImageTooDark", "LF_FF_ImageTooBright", "LF_FF_ImagePeakTooLow",
    "LF_FF_ImagePeakTooHigh", "LF_FF_CalibrationError", "LF_FF_GainClipped_Warning"};
// Nine states that mix progress and results: good ends are at 2, 6 and 7 for programming, saving
// and loading, failures at 3 and 8. LF_FF_SequenceProgramLimitReached at 5 means that no further
// set fits in.
constexpr const char* LF_FF_SequenceStatusEntries[] = {
    "LF_FF_SequenceProgramIdle", "LF_FF_SequenceProgramming", "LF_FF_SequenceProgramFinished", "LF_FF_SequenceProgramFailed",
    "LF_FF_SequenceProgrammingNotStarted", "LF_FF_SequenceProgramLimitReached", "LF_FF_SequenceSaved", "LF_FF_SequenceLoaded",
    "LF_FF_SequenceLoadFailed"};
// LF_FF_RawSetDataOK at 0, reading and writing under way at 1 and 2, a wrong size at 3 and a wrong
// checksum at 4. The last two can be judged after LF_FF_RawSetDataEnd, when all data is there.
constexpr const char* LF_FF_RawSetDataStatusEntries[] = {
    "LF_FF_RawSetDataOK", "LF_FF_RawSetDataReading", "LF_FF_RawSetDataWriting", "LF_FF_RawSetDataSizeNotCorrect",
    "LF_FF_RawSetDataCRCerror"};
// ProgrammableLUT at 0 uses a table that the client fills between LUTStart and LUTEnd. Gamma at 1
// uses a curve given by GammaFactor alone, so nothing has to be transferred.
constexpr const char* LUTSelectionEntries[] = {
    "ProgrammableLUT", "Gamma"};
// LUT_Stored at 5 is the success. LUT_Idle, LUT_Started and LUT_Restarted stand at 0 to 2, the two
// wrong numbers of entries at 3 and 4, and LUT_NotStarted at 6 when the start was left out.
// Checking for zero after LUTEnd would therefore miss the result.
constexpr const char* LUTStatusEntries[] = {
    "LUT_Idle", "LUT_Started", "LUT_Restarted", "LUT_TooMuchEntries", "LUT_NotEnoughEntries", "LUT_Stored", "LUT_NotStarted"};
// Twelve states of an update. The first five, 0 to 4, are the steps of a good run, from
// SoftwareUpdateIdle to SoftwareUpdateFileSystemSoftwareVerified; the seven from 5 to 11 are
// failures, so a place of 5 or more means that the update has gone wrong. A new step of a good run
// put behind them would break that split.
constexpr const char* SoftwareUpdateStatusEntries[] = {
    "SoftwareUpdateIdle", "SoftwareUpdateStarting", "SoftwareUpdateEvaluateRunningFromFileSystem",
    "SoftwareUpdateFileSystemSoftwareValidated", "SoftwareUpdateFileSystemSoftwareVerified",
    "SoftwareUpdateFileSystemSoftwareHasErrors", "SoftwareUpdateActivateInFlashFailed", "SoftwareUpdateNewSoftwareFailedToStart",
    "SoftwareUpdateFileSystemAccessFailed", "SoftwareUpdateLoadUpdatePackageFailed", "SoftwareUpdatePackageIsCorrupt",
    "SoftwareUpdateFailedToStart"};

} // namespace

// Builds the feature members before any camera is connected: each Add call gives the set a number,
// a name and, for enumerations, the list of value names, and its result initialises the member.
// m_features has to be declared ahead of the features in the class, since members are initialised
// in that order and all others use it. The numbers run from 0, AcquisitionLineRate, to 935,
// WriteParamsLocked, which fits the 936 given to the set; they don't follow the order of the
// members, so a feature must keep its number when lines move.
Camera::Camera()
    : m_features(std::make_unique<FeatureSet>(936))
    , DeviceType(m_features->Add<DeviceTypeEnums>(429, "DeviceType", DeviceTypeEntries))
    , DeviceScanType(m_features->Add<DeviceScanTypeEnums>(139, "DeviceScanType", DeviceScanTypeEntries))
    , DeviceVendorName(m_features->Add<GenApi::StringNode>(132, "DeviceVendorName"))
    , DeviceModelName(m_features->Add<GenApi::StringNode>(150, "DeviceModelName"))
    , DeviceFamilyName(m_features->Add<GenApi::StringNode>(430, "DeviceFamilyName"))
    , DeviceManufacturerInfo(m_features->Add<GenApi::StringNode>(134, "DeviceManufacturerInfo"))
    , DeviceVersion(m_features->Add<GenApi::StringNode>(147, "DeviceVersion"))
    , DeviceFirmwareVersion(m_features->Add<GenApi::StringNode>(143, "DeviceFirmwareVersion"))
    , DeviceSerialNumber(m_features->Add<GenApi::StringNode>(131, "DeviceSerialNumber"))
    , DeviceID(m_features->Add<GenApi::StringNode>(156, "DeviceID"))
    , DeviceUserID(m_features->Add<GenApi::StringNode>(127, "DeviceUserID"))
    , DeviceSFNCVersionMajor(m_features->Add<GenApi::IntegerNode>(431, "DeviceSFNCVersionMajor"))
    , DeviceSFNCVersionMinor(m_features->Add<GenApi::IntegerNode>(432, "DeviceSFNCVersionMinor"))
    , DeviceSFNCVersionSubMinor(m_features->Add<GenApi::IntegerNode>(433, "DeviceSFNCVersionSubMinor"))
    , DeviceManifestEntrySelector(m_features->Add<GenApi::IntegerNode>(434, "DeviceManifestEntrySelector"))
    , DeviceManifestXMLMajorVersion(m_features->Add<GenApi::IntegerNode>(435, "DeviceManifestXMLMajorVersion"))
    , DeviceManifestXMLMinorVersion(m_features->Add<GenApi::IntegerNode>(436, "DeviceManifestXMLMinorVersion"))
    , DeviceManifestXMLSubMinorVersion(m_features->Add<GenApi::IntegerNode>(437, "DeviceManifestXMLSubMinorVersion"))
    , DeviceManifestSchemaMajorVersion(m_features->Add<GenApi::IntegerNode>(438, "DeviceManifestSchemaMajorVersion"))
    , DeviceManifestSchemaMinorVersion(m_features->Add<GenApi::IntegerNode>(439, "DeviceManifestSchemaMinorVersion"))
    , DeviceManifestPrimaryURL(m_features->Add<GenApi::StringNode>(440, "DeviceManifestPrimaryURL"))
    , DeviceManifestSecondaryURL(m_features->Add<GenApi::StringNode>(441, "DeviceManifestSecondaryURL"))
    , DeviceTLType(m_features->Add<DeviceTLTypeEnums>(146, "DeviceTLType", DeviceTLTypeEntries))
    , DeviceTLVersionMajor(m_features->Add<GenApi::IntegerNode>(151, "DeviceTLVersionMajor"))
    , DeviceTLVersionMinor(m_features->Add<GenApi::IntegerNode>(130, "DeviceTLVersionMinor"))
    , DeviceTLVersionSubMinor(m_features->Add<GenApi::IntegerNode>(442, "DeviceTLVersionSubMinor"))
    , DeviceGenCPVersionMajor(m_features->Add<GenApi::IntegerNode>(145, "DeviceGenCPVersionMajor"))
    , DeviceGenCPVersionMinor(m_features->Add<GenApi::IntegerNode>(166, "DeviceGenCPVersionMinor"))
    , DeviceConnectionSelector(m_features->Add<GenApi::IntegerNode>(443, "DeviceConnectionSelector"))
    , DeviceConnectionSpeed(m_features->Add<GenApi::IntegerNode>(444, "DeviceConnectionSpeed"))
    , DeviceConnectionStatus(m_features->Add<DeviceConnectionStatusEnums>(445, "DeviceConnectionStatus", DeviceConnectionStatusEntries))
    , DeviceLinkSelector(m_features->Add<GenApi::IntegerNode>(446, "DeviceLinkSelector"))
    , DeviceLinkSpeed(m_features->Add<GenApi::IntegerNode>(135, "DeviceLinkSpeed"))
    , DeviceLinkThroughputLimitMode(m_features->Add<DeviceLinkThroughputLimitModeEnums>(447, "DeviceLinkThroughputLimitMode", DeviceLinkThroughputLimitModeEntries))
    , DeviceLinkThroughputLimit(m_features->Add<GenApi::IntegerNode>(142, "DeviceLinkThroughputLimit"))
    , DeviceLinkCurrentThroughput(m_features->Add<GenApi::IntegerNode>(158, "DeviceLinkCurrentThroughput"))
    , DeviceLinkBandwidthReserve(m_features->Add<GenApi::FloatNode>(165, "DeviceLinkBandwidthReserve"))
    , DeviceMaxThroughput(m_features->Add<GenApi::IntegerNode>(159, "DeviceMaxThroughput"))
    , DeviceLinkConnectionCount(m_features->Add<GenApi::IntegerNode>(448, "DeviceLinkConnectionCount"))
    , DeviceLinkHeartbeatMode(m_features->Add<DeviceLinkHeartbeatModeEnums>(449, "DeviceLinkHeartbeatMode", DeviceLinkHeartbeatModeEntries))
    , DeviceLinkHeartbeatTimeout(m_features->Add<GenApi::FloatNode>(450, "DeviceLinkHeartbeatTimeout"))
    , DeviceLinkCommandTimeout(m_features->Add<GenApi::FloatNode>(451, "DeviceLinkCommandTimeout"))
    , DeviceStreamChannelCount(m_features->Add<GenApi::IntegerNode>(144, "DeviceStreamChannelCount"))
    , DeviceStreamChannelSelector(m_features->Add<GenApi::IntegerNode>(452, "DeviceStreamChannelSelector"))
    , DeviceStreamChannelType(m_features->Add<DeviceStreamChannelTypeEnums>(453, "DeviceStreamChannelType", DeviceStreamChannelTypeEntries))
    , DeviceStreamChannelLink(m_features->Add<GenApi::IntegerNode>(454, "DeviceStreamChannelLink"))
    , DeviceStreamChannelEndianness(m_features->Add<DeviceStreamChannelEndiannessEnums>(455, "DeviceStreamChannelEndianness", DeviceStreamChannelEndiannessEntries))
    , DeviceStreamChannelPacketSize(m_features->Add<GenApi::IntegerNode>(456, "DeviceStreamChannelPacketSize"))
    , DeviceEventChannelCount(m_features->Add<GenApi::IntegerNode>(137, "DeviceEventChannelCount"))
    , DeviceCharacterSet(m_features->Add<DeviceCharacterSetEnums>(141, "DeviceCharacterSet", DeviceCharacterSetEntries))
    , DeviceRegistersEndianness(m_features->Add<DeviceRegistersEndiannessEnums>(133, "DeviceRegistersEndianness", DeviceRegistersEndiannessEntries))
    , DeviceReset(m_features->Add<GenApi::CommandNode>(140, "DeviceReset"))
    , FactoryReset(m_features->Add<GenApi::CommandNode>(161, "FactoryReset"))
    , MaxDeviceResetTime(m_features->Add<GenApi::IntegerNode>(129, "MaxDeviceResetTime"))
    , DeviceIndicatorMode(m_features->Add<DeviceIndicatorModeEnums>(164, "DeviceIndicatorMode", DeviceIndicatorModeEntries))
    , DeviceFeaturePersistenceStart(m_features->Add<GenApi::CommandNode>(457, "DeviceFeaturePersistenceStart"))
    , DeviceFeaturePersistenceEnd(m_features->Add<GenApi::CommandNode>(458, "DeviceFeaturePersistenceEnd"))
    , DeviceRegistersStreamingStart(m_features->Add<GenApi::CommandNode>(459, "DeviceRegistersStreamingStart"))
    , DeviceRegistersStreamingEnd(m_features->Add<GenApi::CommandNode>(460, "DeviceRegistersStreamingEnd"))
    , DeviceRegistersCheck(m_features->Add<GenApi::CommandNode>(461, "DeviceRegistersCheck"))
    , DeviceRegistersValid(m_features->Add<GenApi::BooleanNode>(462, "DeviceRegistersValid"))
    , DeviceTemperatureSelector(m_features->Add<DeviceTemperatureSelectorEnums>(152, "DeviceTemperatureSelector", DeviceTemperatureSelectorEntries))
    , DeviceTemperature(m_features->Add<GenApi::FloatNode>(128, "DeviceTemperature"))
    , DevicePowerSupplySelector(m_features->Add<DevicePowerSupplySelectorEnums>(148, "DevicePowerSupplySelector", DevicePowerSupplySelectorEntries))
    , PowerSupplyVoltage(m_features->Add<GenApi::FloatNode>(163, "PowerSupplyVoltage"))
    , PowerSupplyCurrent(m_features->Add<GenApi::FloatNode>(155, "PowerSupplyCurrent"))
    , DeviceClockSelector(m_features->Add<DeviceClockSelectorEnums>(463, "DeviceClockSelector", DeviceClockSelectorEntries))
    , DeviceClockFrequency(m_features->Add<GenApi::FloatNode>(464, "DeviceClockFrequency"))
    , DeviceSerialPortSelector(m_features->Add<DeviceSerialPortSelectorEnums>(465, "DeviceSerialPortSelector", DeviceSerialPortSelectorEntries))
    , DeviceSerialPortBaudRate(m_features->Add<DeviceSerialPortBaudRateEnums>(466, "DeviceSerialPortBaudRate", DeviceSerialPortBaudRateEntries))
    , Timestamp(m_features->Add<GenApi::IntegerNode>(467, "Timestamp"))
    , TimestampReset(m_features->Add<GenApi::CommandNode>(126, "TimestampReset"))
    , TimestampLatch(m_features->Add<GenApi::CommandNode>(138, "TimestampLatch"))
    , TimestampLatchValue(m_features->Add<GenApi::IntegerNode>(125, "TimestampLatchValue"))
    , TimestampIncrement(m_features->Add<GenApi::IntegerNode>(153, "TimestampIncrement"))
    , DeviceUptime(m_features->Add<GenApi::IntegerNode>(157, "DeviceUptime"))
    , LinkUptime(m_features->Add<GenApi::IntegerNode>(136, "LinkUptime"))
    , EnumerationCount(m_features->Add<GenApi::IntegerNode>(154, "EnumerationCount"))
    , ControlPacketsReservedBandwidth(m_features->Add<GenApi::IntegerNode>(160, "ControlPacketsReservedBandwidth"))
    , SensorDescription(m_features->Add<GenApi::StringNode>(149, "SensorDescription"))
    , DeviceSensorChroma(m_features->Add<DeviceSensorChromaEnums>(162, "DeviceSensorChroma", DeviceSensorChromaEntries))
    , SensorWidth(m_features->Add<GenApi::IntegerNode>(260, "SensorWidth"))
    , SensorHeight(m_features->Add<GenApi::IntegerNode>(251, "SensorHeight"))
    , SensorTaps(m_features->Add<SensorTapsEnums>(468, "SensorTaps", SensorTapsEntries))
    , SensorDigitizationTaps(m_features->Add<SensorDigitizationTapsEnums>(469, "SensorDigitizationTaps", SensorDigitizationTapsEntries))
    , WidthMax(m_features->Add<GenApi::IntegerNode>(234, "WidthMax"))
    , HeightMax(m_features->Add<GenApi::IntegerNode>(246, "HeightMax"))
    , RegionSelector(m_features->Add<RegionSelectorEnums>(470, "RegionSelector", RegionSelectorEntries))
    , RegionMode(m_features->Add<RegionModeEnums>(471, "RegionMode", RegionModeEntries))
    , RegionDestination(m_features->Add<RegionDestinationEnums>(472, "RegionDestination", RegionDestinationEntries))
    , ImageComponentSelector(m_features->Add<ImageComponentSelectorEnums>(473, "ImageComponentSelector", ImageComponentSelectorEntries))
    , ImageComponentEnable(m_features->Add<GenApi::BooleanNode>(474, "ImageComponentEnable"))
    , ComponentSelector(m_features->Add<ComponentSelectorEnums>(247, "ComponentSelector", ComponentSelectorEntries))
    , ComponentEnable(m_features->Add<GenApi::BooleanNode>(261, "ComponentEnable"))
    , ComponentDestination(m_features->Add<ComponentDestinationEnums>(259, "ComponentDestination", ComponentDestinationEntries))
    , ComponentActiveCount(m_features->Add<GenApi::IntegerNode>(245, "ComponentActiveCount"))
    , Width(m_features->Add<GenApi::IntegerNode>(475, "Width"))
    , Height(m_features->Add<GenApi::IntegerNode>(476, "Height"))
    , OffsetX(m_features->Add<GenApi::IntegerNode>(477, "OffsetX"))
    , OffsetY(m_features->Add<GenApi::IntegerNode>(478, "OffsetY"))
    , LinePitch(m_features->Add<GenApi::IntegerNode>(479, "LinePitch"))
    , BinningSelector(m_features->Add<BinningSelectorEnums>(220, "BinningSelector", BinningSelectorEntries))
    , BinningHorizontalMode(m_features->Add<BinningHorizontalModeEnums>(257, "BinningHorizontalMode", BinningHorizontalModeEntries))
    , BinningHorizontal(m_features->Add<GenApi::IntegerNode>(225, "BinningHorizontal"))
    , BinningVerticalMode(m_features->Add<BinningVerticalModeEnums>(263, "BinningVerticalMode", BinningVerticalModeEntries))
    , BinningVertical(m_features->Add<GenApi::IntegerNode>(239, "BinningVertical"))
    , DecimationSelector(m_features->Add<DecimationSelectorEnums>(252, "DecimationSelector", DecimationSelectorEntries))
    , DecimationHorizontalMode(m_features->Add<DecimationHorizontalModeEnums>(254, "DecimationHorizontalMode", DecimationHorizontalModeEntries))
    , DecimationHorizontal(m_features->Add<GenApi::IntegerNode>(249, "DecimationHorizontal"))
    , DecimationVerticalMode(m_features->Add<DecimationVerticalModeEnums>(262, "DecimationVerticalMode", DecimationVerticalModeEntries))
    , DecimationVertical(m_features->Add<GenApi::IntegerNode>(256, "DecimationVertical"))
    , ReverseX(m_features->Add<GenApi::BooleanNode>(228, "ReverseX"))
    , ReverseY(m_features->Add<GenApi::BooleanNode>(229, "ReverseY"))
    , PixelFormat(m_features->Add<PixelFormatEnums>(236, "PixelFormat", PixelFormatEntries))
    , PixelFormatInfoSelector(m_features->Add<PixelFormatInfoSelectorEnums>(480, "PixelFormatInfoSelector", PixelFormatInfoSelectorEntries))
    , PixelFormatInfoID(m_features->Add<GenApi::IntegerNode>(481, "PixelFormatInfoID"))
    , PixelSize(m_features->Add<PixelSizeEnums>(250, "PixelSize", PixelSizeEntries))
    , PixelColorFilter(m_features->Add<PixelColorFilterEnums>(233, "PixelColorFilter", PixelColorFilterEntries))
    , PixelDynamicRangeMin(m_features->Add<GenApi::IntegerNode>(221, "PixelDynamicRangeMin"))
    , PixelDynamicRangeMax(m_features->Add<GenApi::IntegerNode>(224, "PixelDynamicRangeMax"))
    , AdcBitDepth(m_features->Add<AdcBitDepthEnums>(244, "AdcBitDepth", AdcBitDepthEntries))
    , TestPatternGeneratorSelector(m_features->Add<TestPatternGeneratorSelectorEnums>(226, "TestPatternGeneratorSelector", TestPatternGeneratorSelectorEntries))
    , TestPattern(m_features->Add<TestPatternEnums>(230, "TestPattern", TestPatternEntries))
    , Deinterlacing(m_features->Add<DeinterlacingEnums>(482, "Deinterlacing", DeinterlacingEntries))
    , IspEnable(m_features->Add<GenApi::BooleanNode>(253, "IspEnable"))
    , ImageCompressionMode(m_features->Add<ImageCompressionModeEnums>(255, "ImageCompressionMode", ImageCompressionModeEntries))
    , ImageCompressionRateOption(m_features->Add<ImageCompressionRateOptionEnums>(483, "ImageCompressionRateOption", ImageCompressionRateOptionEntries))
    , ImageCompressionQuality(m_features->Add<GenApi::IntegerNode>(484, "ImageCompressionQuality"))
    , ImageCompressionBitrate(m_features->Add<GenApi::FloatNode>(485, "ImageCompressionBitrate"))
    , ImageCompressionJPEGFormatOption(m_features->Add<ImageCompressionJPEGFormatOptionEnums>(486, "ImageCompressionJPEGFormatOption", ImageCompressionJPEGFormatOptionEntries))
    , AdaptiveCompressionEnable(m_features->Add<GenApi::BooleanNode>(243, "AdaptiveCompressionEnable"))
    , CompressionSaturationPriority(m_features->Add<CompressionSaturationPriorityEnums>(238, "CompressionSaturationPriority", CompressionSaturationPriorityEntries))
    , CompressedFrameDropCount(m_features->Add<GenApi::IntegerNode>(237, "CompressedFrameDropCount"))
    , MaxDatarateThreshold(m_features->Add<GenApi::IntegerNode>(222, "MaxDatarateThreshold"))
    , MultiRoiFeatureEnable(m_features->Add<GenApi::BooleanNode>(242, "MultiRoiFeatureEnable"))
    , MultiRoiEnable(m_features->Add<GenApi::BooleanNode>(248, "MultiRoiEnable"))
    , MultiRoiSelector(m_features->Add<MultiRoiSelectorEnums>(227, "MultiRoiSelector", MultiRoiSelectorEntries))
    , MultiRoiWindows(m_features->Add<GenApi::IntegerNode>(235, "MultiRoiWindows"))
    , MultiRoiWidth(m_features->Add<GenApi::IntegerNode>(223, "MultiRoiWidth"))
    , MultiRoiHeight(m_features->Add<GenApi::IntegerNode>(240, "MultiRoiHeight"))
    , MultiRoiOffsetX(m_features->Add<GenApi::IntegerNode>(232, "MultiRoiOffsetX"))
    , MultiRoiOffsetY(m_features->Add<GenApi::IntegerNode>(231, "MultiRoiOffsetY"))
    , MultiRoiConfigurationInvalidReason(m_features->Add<MultiRoiConfigurationInvalidReasonEnums>(258, "MultiRoiConfigurationInvalidReason", MultiRoiConfigurationInvalidReasonEntries))
    , MultiRoiConfigurationInvalidReasonAll(m_features->Add<GenApi::IntegerNode>(241, "MultiRoiConfigurationInvalidReasonAll"))
    , AcquisitionMode(m_features->Add<AcquisitionModeEnums>(7, "AcquisitionMode", AcquisitionModeEntries))
    , AcquisitionStart(m_features->Add<GenApi::CommandNode>(1, "AcquisitionStart"))
    , AcquisitionStop(m_features->Add<GenApi::CommandNode>(12, "AcquisitionStop"))
    , AcquisitionAbort(m_features->Add<GenApi::CommandNode>(487, "AcquisitionAbort"))
    , AcquisitionArm(m_features->Add<GenApi::CommandNode>(488, "AcquisitionArm"))
    , AcquisitionFrameCount(m_features->Add<GenApi::IntegerNode>(13, "AcquisitionFrameCount"))
    , AcquisitionBurstFrameCount(m_features->Add<GenApi::IntegerNode>(22, "AcquisitionBurstFrameCount"))
    , AcquisitionFrameRateEnable(m_features->Add<GenApi::BooleanNode>(11, "AcquisitionFrameRateEnable"))
    , AcquisitionFrameRate(m_features->Add<GenApi::FloatNode>(21, "AcquisitionFrameRate"))
    , AcquisitionFrameRatePersistence(m_features->Add<GenApi::BooleanNode>(18, "AcquisitionFrameRatePersistence"))
    , AcquisitionResultingFrameRate(m_features->Add<GenApi::FloatNode>(3, "AcquisitionResultingFrameRate"))
    , AcquisitionTransferFrameRate(m_features->Add<GenApi::FloatNode>(19, "AcquisitionTransferFrameRate"))
    , AcquisitionLineRate(m_features->Add<GenApi::FloatNode>(0, "AcquisitionLineRate"))
    , AcquisitionStatusSelector(m_features->Add<AcquisitionStatusSelectorEnums>(489, "AcquisitionStatusSelector", AcquisitionStatusSelectorEntries))
    , AcquisitionStatus(m_features->Add<GenApi::BooleanNode>(490, "AcquisitionStatus"))
    , BufferedBurstMode(m_features->Add<GenApi::BooleanNode>(15, "BufferedBurstMode"))
    , BufferedBurstFrameCountMax(m_features->Add<GenApi::IntegerNode>(10, "BufferedBurstFrameCountMax"))
    , TriggerSelector(m_features->Add<TriggerSelectorEnums>(6, "TriggerSelector", TriggerSelectorEntries))
    , TriggerMode(m_features->Add<TriggerModeEnums>(17, "TriggerMode", TriggerModeEntries))
    , TriggerSoftware(m_features->Add<GenApi::CommandNode>(4, "TriggerSoftware"))
    , TriggerSource(m_features->Add<TriggerSourceEnums>(8, "TriggerSource", TriggerSourceEntries))
    , TriggerActivation(m_features->Add<TriggerActivationEnums>(5, "TriggerActivation", TriggerActivationEntries))
    , TriggerOverlap(m_features->Add<TriggerOverlapEnums>(16, "TriggerOverlap", TriggerOverlapEntries))
    , TriggerDelay(m_features->Add<GenApi::FloatNode>(20, "TriggerDelay"))
    , TriggerDivider(m_features->Add<GenApi::IntegerNode>(491, "TriggerDivider"))
    , TriggerMultiplier(m_features->Add<GenApi::IntegerNode>(492, "TriggerMultiplier"))
    , ExposureMode(m_features->Add<ExposureModeEnums>(2, "ExposureMode", ExposureModeEntries))
    , ExposureTimeMode(m_features->Add<ExposureTimeModeEnums>(493, "ExposureTimeMode", ExposureTimeModeEntries))
    , ExposureTimeSelector(m_features->Add<ExposureTimeSelectorEnums>(494, "ExposureTimeSelector", ExposureTimeSelectorEntries))
    , ExposureTime(m_features->Add<GenApi::FloatNode>(495, "ExposureTime"))
    , ExposureAuto(m_features->Add<ExposureAutoEnums>(9, "ExposureAuto", ExposureAutoEntries))
    , SensorShutterMode(m_features->Add<SensorShutterModeEnums>(14, "SensorShutterMode", SensorShutterModeEntries))
    , GainSelector(m_features->Add<GainSelectorEnums>(44, "GainSelector", GainSelectorEntries))
    , Gain(m_features->Add<GenApi::FloatNode>(496, "Gain"))
    , GainAuto(m_features->Add<GainAutoEnums>(40, "GainAuto", GainAutoEntries))
    , GainAutoBalance(m_features->Add<GainAutoBalanceEnums>(497, "GainAutoBalance", GainAutoBalanceEntries))
    , GainConversion(m_features->Add<GainConversionEnums>(37, "GainConversion", GainConversionEntries))
    , BlackLevelSelector(m_features->Add<BlackLevelSelectorEnums>(41, "BlackLevelSelector", BlackLevelSelectorEntries))
    , BlackLevel(m_features->Add<GenApi::FloatNode>(45, "BlackLevel"))
    , BlackLevelRaw(m_features->Add<GenApi::IntegerNode>(38, "BlackLevelRaw"))
    , BlackLevelAuto(m_features->Add<BlackLevelAutoEnums>(498, "BlackLevelAuto", BlackLevelAutoEntries))
    , BlackLevelAutoBalance(m_features->Add<BlackLevelAutoBalanceEnums>(499, "BlackLevelAutoBalance", BlackLevelAutoBalanceEntries))
    , BlackLevelClampingEnable(m_features->Add<GenApi::BooleanNode>(31, "BlackLevelClampingEnable"))
    , WhiteClipSelector(m_features->Add<WhiteClipSelectorEnums>(500, "WhiteClipSelector", WhiteClipSelectorEntries))
    , WhiteClip(m_features->Add<GenApi::FloatNode>(501, "WhiteClip"))
    , BalanceRatioSelector(m_features->Add<BalanceRatioSelectorEnums>(36, "BalanceRatioSelector", BalanceRatioSelectorEntries))
    , BalanceRatio(m_features->Add<GenApi::FloatNode>(43, "BalanceRatio"))
    , BalanceWhiteAuto(m_features->Add<BalanceWhiteAutoEnums>(32, "BalanceWhiteAuto", BalanceWhiteAutoEntries))
    , GammaEnable(m_features->Add<GenApi::BooleanNode>(42, "GammaEnable"))
    , Gamma(m_features->Add<GenApi::FloatNode>(39, "Gamma"))
    , Sharpening(m_features->Add<GenApi::FloatNode>(35, "Sharpening"))
    , SharpeningEnable(m_features->Add<GenApi::BooleanNode>(46, "SharpeningEnable"))
    , SharpeningAuto(m_features->Add<GenApi::BooleanNode>(34, "SharpeningAuto"))
    , SharpeningThreshold(m_features->Add<GenApi::FloatNode>(33, "SharpeningThreshold"))
    , AutoAlgorithmSelector(m_features->Add<AutoAlgorithmSelectorEnums>(64, "AutoAlgorithmSelector", AutoAlgorithmSelectorEntries))
    , AasRoiEnable(m_features->Add<GenApi::BooleanNode>(66, "AasRoiEnable"))
    , AasRoiWidth(m_features->Add<GenApi::IntegerNode>(68, "AasRoiWidth"))
    , AasRoiHeight(m_features->Add<GenApi::IntegerNode>(52, "AasRoiHeight"))
    , AasRoiOffsetX(m_features->Add<GenApi::IntegerNode>(48, "AasRoiOffsetX"))
    , AasRoiOffsetY(m_features->Add<GenApi::IntegerNode>(47, "AasRoiOffsetY"))
    , AutoExposureControlPriority(m_features->Add<AutoExposureControlPriorityEnums>(49, "AutoExposureControlPriority", AutoExposureControlPriorityEntries))
    , AutoExposureControlLoopDamping(m_features->Add<GenApi::FloatNode>(60, "AutoExposureControlLoopDamping"))
    , AutoExposureMeteringMode(m_features->Add<AutoExposureMeteringModeEnums>(57, "AutoExposureMeteringMode", AutoExposureMeteringModeEntries))
    , AutoExposureLightingMode(m_features->Add<AutoExposureLightingModeEnums>(67, "AutoExposureLightingMode", AutoExposureLightingModeEntries))
    , AutoExposureTargetGreyValueAuto(m_features->Add<AutoExposureTargetGreyValueAutoEnums>(65, "AutoExposureTargetGreyValueAuto", AutoExposureTargetGreyValueAutoEntries))
    , AutoExposureTargetGreyValue(m_features->Add<GenApi::FloatNode>(54, "AutoExposureTargetGreyValue"))
    , AutoExposureGreyValueLowerLimit(m_features->Add<GenApi::FloatNode>(56, "AutoExposureGreyValueLowerLimit"))
    , AutoExposureGreyValueUpperLimit(m_features->Add<GenApi::FloatNode>(53, "AutoExposureGreyValueUpperLimit"))
    , AutoExposureEVCompensation(m_features->Add<GenApi::FloatNode>(61, "AutoExposureEVCompensation"))
    , AutoExposureExposureTimeLowerLimit(m_features->Add<GenApi::FloatNode>(62, "AutoExposureExposureTimeLowerLimit"))
    , AutoExposureExposureTimeUpperLimit(m_features->Add<GenApi::FloatNode>(58, "AutoExposureExposureTimeUpperLimit"))
    , AutoExposureGainLowerLimit(m_features->Add<GenApi::FloatNode>(55, "AutoExposureGainLowerLimit"))
    , AutoExposureGainUpperLimit(m_features->Add<GenApi::FloatNode>(59, "AutoExposureGainUpperLimit"))
    , BalanceWhiteAutoProfile(m_features->Add<BalanceWhiteAutoProfileEnums>(63, "BalanceWhiteAutoProfile", BalanceWhiteAutoProfileEntries))
    , BalanceWhiteAutoDamping(m_features->Add<GenApi::FloatNode>(51, "BalanceWhiteAutoDamping"))
    , BalanceWhiteAutoLowerLimit(m_features->Add<GenApi::FloatNode>(50, "BalanceWhiteAutoLowerLimit"))
    , BalanceWhiteAutoUpperLimit(m_features->Add<GenApi::FloatNode>(69, "BalanceWhiteAutoUpperLimit"))
    , LUTSelector(m_features->Add<LUTSelectorEnums>(281, "LUTSelector", LUTSelectorEntries))
    , LUTEnable(m_features->Add<GenApi::BooleanNode>(282, "LUTEnable"))
    , LUTIndex(m_features->Add<GenApi::IntegerNode>(280, "LUTIndex"))
    , LUTValue(m_features->Add<GenApi::IntegerNode>(283, "LUTValue"))
    , LUTValueAll(m_features->Add<GenApi::RegisterNode>(502, "LUTValueAll"))
    , ColorTransformationSelector(m_features->Add<ColorTransformationSelectorEnums>(98, "ColorTransformationSelector", ColorTransformationSelectorEntries))
    , ColorTransformationEnable(m_features->Add<GenApi::BooleanNode>(97, "ColorTransformationEnable"))
    , ColorTransformationValueSelector(m_features->Add<ColorTransformationValueSelectorEnums>(102, "ColorTransformationValueSelector", ColorTransformationValueSelectorEntries))
    , ColorTransformationValue(m_features->Add<GenApi::FloatNode>(96, "ColorTransformationValue"))
    , RgbTransformLightSource(m_features->Add<RgbTransformLightSourceEnums>(99, "RgbTransformLightSource", RgbTransformLightSourceEntries))
    , SaturationEnable(m_features->Add<GenApi::BooleanNode>(101, "SaturationEnable"))
    , Saturation(m_features->Add<GenApi::FloatNode>(100, "Saturation"))
    , LineSelector(m_features->Add<LineSelectorEnums>(181, "LineSelector", LineSelectorEntries))
    , LineMode(m_features->Add<LineModeEnums>(167, "LineMode", LineModeEntries))
    , LineFormat(m_features->Add<LineFormatEnums>(171, "LineFormat", LineFormatEntries))
    , LineInverter(m_features->Add<GenApi::BooleanNode>(173, "LineInverter"))
    , LineStatus(m_features->Add<GenApi::BooleanNode>(180, "LineStatus"))
    , LineStatusAll(m_features->Add<GenApi::IntegerNode>(503, "LineStatusAll"))
    , LineSource(m_features->Add<LineSourceEnums>(177, "LineSource", LineSourceEntries))
    , LineInputFilterSelector(m_features->Add<LineInputFilterSelectorEnums>(178, "LineInputFilterSelector", LineInputFilterSelectorEntries))
    , LineFilterWidth(m_features->Add<GenApi::FloatNode>(174, "LineFilterWidth"))
    , UserOutputSelector(m_features->Add<UserOutputSelectorEnums>(182, "UserOutputSelector", UserOutputSelectorEntries))
    , UserOutputValue(m_features->Add<GenApi::BooleanNode>(168, "UserOutputValue"))
    , UserOutputValueAll(m_features->Add<GenApi::IntegerNode>(179, "UserOutputValueAll"))
    , UserOutputValueAllMask(m_features->Add<GenApi::IntegerNode>(504, "UserOutputValueAllMask"))
    , ExposureActiveMode(m_features->Add<ExposureActiveModeEnums>(172, "ExposureActiveMode", ExposureActiveModeEntries))
    , V3_3Enable(m_features->Add<GenApi::BooleanNode>(175, "V3_3Enable"))
    , ExternalVoltageSelector(m_features->Add<ExternalVoltageSelectorEnums>(169, "ExternalVoltageSelector", ExternalVoltageSelectorEntries))
    , ExternalVoltageEnable(m_features->Add<GenApi::BooleanNode>(176, "ExternalVoltageEnable"))
    , ExternalVoltageValue(m_features->Add<GenApi::FloatNode>(170, "ExternalVoltageValue"))
    , CounterSelector(m_features->Add<CounterSelectorEnums>(110, "CounterSelector", CounterSelectorEntries))
    , CounterEventSource(m_features->Add<CounterEventSourceEnums>(114, "CounterEventSource", CounterEventSourceEntries))
    , CounterEventActivation(m_features->Add<CounterEventActivationEnums>(105, "CounterEventActivation", CounterEventActivationEntries))
    , CounterResetSource(m_features->Add<CounterResetSourceEnums>(113, "CounterResetSource", CounterResetSourceEntries))
    , CounterResetActivation(m_features->Add<CounterResetActivationEnums>(107, "CounterResetActivation", CounterResetActivationEntries))
    , CounterReset(m_features->Add<GenApi::CommandNode>(505, "CounterReset"))
    , CounterValue(m_features->Add<GenApi::IntegerNode>(109, "CounterValue"))
    , CounterValueAtReset(m_features->Add<GenApi::IntegerNode>(103, "CounterValueAtReset"))
    , CounterDuration(m_features->Add<GenApi::IntegerNode>(106, "CounterDuration"))
    , CounterDelay(m_features->Add<GenApi::IntegerNode>(112, "CounterDelay"))
    , CounterStatus(m_features->Add<CounterStatusEnums>(111, "CounterStatus", CounterStatusEntries))
    , CounterTriggerSource(m_features->Add<CounterTriggerSourceEnums>(104, "CounterTriggerSource", CounterTriggerSourceEntries))
    , CounterTriggerActivation(m_features->Add<CounterTriggerActivationEnums>(108, "CounterTriggerActivation", CounterTriggerActivationEntries))
    , TimerSelector(m_features->Add<TimerSelectorEnums>(506, "TimerSelector", TimerSelectorEntries))
    , TimerDuration(m_features->Add<GenApi::FloatNode>(507, "TimerDuration"))
    , TimerDelay(m_features->Add<GenApi::FloatNode>(508, "TimerDelay"))
    , TimerReset(m_features->Add<GenApi::CommandNode>(509, "TimerReset"))
    , TimerValue(m_features->Add<GenApi::FloatNode>(510, "TimerValue"))
    , TimerStatus(m_features->Add<TimerStatusEnums>(511, "TimerStatus", TimerStatusEntries))
    , TimerTriggerSource(m_features->Add<TimerTriggerSourceEnums>(512, "TimerTriggerSource", TimerTriggerSourceEntries))
    , TimerTriggerActivation(m_features->Add<TimerTriggerActivationEnums>(513, "TimerTriggerActivation", TimerTriggerActivationEntries))
    , EncoderSelector(m_features->Add<EncoderSelectorEnums>(514, "EncoderSelector", EncoderSelectorEntries))
    , EncoderSourceA(m_features->Add<EncoderSourceAEnums>(515, "EncoderSourceA", EncoderSourceAEntries))
    , EncoderSourceB(m_features->Add<EncoderSourceBEnums>(516, "EncoderSourceB", EncoderSourceBEntries))
    , EncoderMode(m_features->Add<EncoderModeEnums>(517, "EncoderMode", EncoderModeEntries))
    , EncoderDivider(m_features->Add<GenApi::IntegerNode>(518, "EncoderDivider"))
    , EncoderOutputMode(m_features->Add<EncoderOutputModeEnums>(519, "EncoderOutputMode", EncoderOutputModeEntries))
    , EncoderStatus(m_features->Add<EncoderStatusEnums>(520, "EncoderStatus", EncoderStatusEntries))
    , EncoderTimeout(m_features->Add<GenApi::FloatNode>(521, "EncoderTimeout"))
    , EncoderResetSource(m_features->Add<EncoderResetSourceEnums>(522, "EncoderResetSource", EncoderResetSourceEntries))
    , EncoderResetActivation(m_features->Add<EncoderResetActivationEnums>(523, "EncoderResetActivation", EncoderResetActivationEntries))
    , EncoderReset(m_features->Add<GenApi::CommandNode>(524, "EncoderReset"))
    , EncoderValue(m_features->Add<GenApi::IntegerNode>(525, "EncoderValue"))
    , EncoderValueAtReset(m_features->Add<GenApi::IntegerNode>(526, "EncoderValueAtReset"))
    , LogicBlockSelector(m_features->Add<LogicBlockSelectorEnums>(273, "LogicBlockSelector", LogicBlockSelectorEntries))
    , LogicBlockLUTSelector(m_features->Add<LogicBlockLUTSelectorEnums>(279, "LogicBlockLUTSelector", LogicBlockLUTSelectorEntries))
    , LogicBlockLUTInputSelector(m_features->Add<LogicBlockLUTInputSelectorEnums>(275, "LogicBlockLUTInputSelector", LogicBlockLUTInputSelectorEntries))
    , LogicBlockLUTInputSource(m_features->Add<LogicBlockLUTInputSourceEnums>(276, "LogicBlockLUTInputSource", LogicBlockLUTInputSourceEntries))
    , LogicBlockLUTInputActivation(m_features->Add<LogicBlockLUTInputActivationEnums>(274, "LogicBlockLUTInputActivation", LogicBlockLUTInputActivationEntries))
    , LogicBlockLUTRowIndex(m_features->Add<GenApi::IntegerNode>(272, "LogicBlockLUTRowIndex"))
    , LogicBlockLUTOutputValue(m_features->Add<GenApi::BooleanNode>(277, "LogicBlockLUTOutputValue"))
    , LogicBlockLUTOutputValueAll(m_features->Add<GenApi::IntegerNode>(278, "LogicBlockLUTOutputValueAll"))
    , SoftwareSignalSelector(m_features->Add<SoftwareSignalSelectorEnums>(527, "SoftwareSignalSelector", SoftwareSignalSelectorEntries))
    , SoftwareSignalPulse(m_features->Add<GenApi::CommandNode>(528, "SoftwareSignalPulse"))
    , ActionUnconditionalMode(m_features->Add<ActionUnconditionalModeEnums>(29, "ActionUnconditionalMode", ActionUnconditionalModeEntries))
    , ActionDeviceKey(m_features->Add<GenApi::IntegerNode>(28, "ActionDeviceKey"))
    , ActionQueueSize(m_features->Add<GenApi::IntegerNode>(26, "ActionQueueSize"))
    , ActionQueueEmpty(m_features->Add<GenApi::CommandNode>(24, "ActionQueueEmpty"))
    , ActionSelector(m_features->Add<ActionSelectorEnums>(30, "ActionSelector", ActionSelectorEntries))
    , ActionGroupKey(m_features->Add<GenApi::IntegerNode>(25, "ActionGroupKey"))
    , ActionGroupMask(m_features->Add<GenApi::IntegerNode>(27, "ActionGroupMask"))
    , ActionSignalSize(m_features->Add<GenApi::IntegerNode>(23, "ActionSignalSize"))
    , EventSelector(m_features->Add<EventSelectorEnums>(192, "EventSelector", EventSelectorEntries))
    , EventNotification(m_features->Add<EventNotificationEnums>(198, "EventNotification", EventNotificationEntries))
    , EventTest(m_features->Add<GenApi::IntegerNode>(183, "EventTest"))
    , EventTestTimestamp(m_features->Add<GenApi::IntegerNode>(184, "EventTestTimestamp"))
    , EventError(m_features->Add<GenApi::IntegerNode>(188, "EventError"))
    , EventErrorTimestamp(m_features->Add<GenApi::IntegerNode>(189, "EventErrorTimestamp"))
    , EventErrorFrameID(m_features->Add<GenApi::IntegerNode>(190, "EventErrorFrameID"))
    , EventErrorCode(m_features->Add<GenApi::IntegerNode>(191, "EventErrorCode"))
    , EventExposureStart(m_features->Add<GenApi::IntegerNode>(568, "EventExposureStart"))
    , EventExposureStartTimestamp(m_features->Add<GenApi::IntegerNode>(569, "EventExposureStartTimestamp"))
    , EventExposureStartFrameID(m_features->Add<GenApi::IntegerNode>(570, "EventExposureStartFrameID"))
    , EventExposureEnd(m_features->Add<GenApi::IntegerNode>(185, "EventExposureEnd"))
    , EventExposureEndTimestamp(m_features->Add<GenApi::IntegerNode>(186, "EventExposureEndTimestamp"))
    , EventExposureEndFrameID(m_features->Add<GenApi::IntegerNode>(187, "EventExposureEndFrameID"))
    , EventAcquisitionTrigger(m_features->Add<GenApi::IntegerNode>(529, "EventAcquisitionTrigger"))
    , EventAcquisitionTriggerTimestamp(m_features->Add<GenApi::IntegerNode>(530, "EventAcquisitionTriggerTimestamp"))
    , EventAcquisitionTriggerFrameID(m_features->Add<GenApi::IntegerNode>(531, "EventAcquisitionTriggerFrameID"))
    , EventAcquisitionStart(m_features->Add<GenApi::IntegerNode>(532, "EventAcquisitionStart"))
    , EventAcquisitionStartTimestamp(m_features->Add<GenApi::IntegerNode>(533, "EventAcquisitionStartTimestamp"))
    , EventAcquisitionStartFrameID(m_features->Add<GenApi::IntegerNode>(534, "EventAcquisitionStartFrameID"))
    , EventAcquisitionEnd(m_features->Add<GenApi::IntegerNode>(535, "EventAcquisitionEnd"))
    , EventAcquisitionEndTimestamp(m_features->Add<GenApi::IntegerNode>(536, "EventAcquisitionEndTimestamp"))
    , EventAcquisitionEndFrameID(m_features->Add<GenApi::IntegerNode>(537, "EventAcquisitionEndFrameID"))
    , EventAcquisitionTransferStart(m_features->Add<GenApi::IntegerNode>(538, "EventAcquisitionTransferStart"))
    , EventAcquisitionTransferStartTimestamp(m_features->Add<GenApi::IntegerNode>(539, "EventAcquisitionTransferStartTimestamp"))
    , EventAcquisitionTransferStartFrameID(m_features->Add<GenApi::IntegerNode>(540, "EventAcquisitionTransferStartFrameID"))
    , EventAcquisitionTransferEnd(m_features->Add<GenApi::IntegerNode>(541, "EventAcquisitionTransferEnd"))
    , EventAcquisitionTransferEndTimestamp(m_features->Add<GenApi::IntegerNode>(542, "EventAcquisitionTransferEndTimestamp"))
    , EventAcquisitionTransferEndFrameID(m_features->Add<GenApi::IntegerNode>(543, "EventAcquisitionTransferEndFrameID"))
    , EventAcquisitionError(m_features->Add<GenApi::IntegerNode>(544, "EventAcquisitionError"))
    , EventAcquisitionErrorTimestamp(m_features->Add<GenApi::IntegerNode>(545, "EventAcquisitionErrorTimestamp"))
    , EventAcquisitionErrorFrameID(m_features->Add<GenApi::IntegerNode>(546, "EventAcquisitionErrorFrameID"))
    , EventFrameTrigger(m_features->Add<GenApi::IntegerNode>(547, "EventFrameTrigger"))
    , EventFrameTriggerTimestamp(m_features->Add<GenApi::IntegerNode>(548, "EventFrameTriggerTimestamp"))
    , EventFrameTriggerFrameID(m_features->Add<GenApi::IntegerNode>(549, "EventFrameTriggerFrameID"))
    , EventFrameStart(m_features->Add<GenApi::IntegerNode>(550, "EventFrameStart"))
    , EventFrameStartTimestamp(m_features->Add<GenApi::IntegerNode>(551, "EventFrameStartTimestamp"))
    , EventFrameStartFrameID(m_features->Add<GenApi::IntegerNode>(552, "EventFrameStartFrameID"))
    , EventFrameEnd(m_features->Add<GenApi::IntegerNode>(553, "EventFrameEnd"))
    , EventFrameEndTimestamp(m_features->Add<GenApi::IntegerNode>(554, "EventFrameEndTimestamp"))
    , EventFrameEndFrameID(m_features->Add<GenApi::IntegerNode>(555, "EventFrameEndFrameID"))
    , EventFrameBurstStart(m_features->Add<GenApi::IntegerNode>(556, "EventFrameBurstStart"))
    , EventFrameBurstStartTimestamp(m_features->Add<GenApi::IntegerNode>(557, "EventFrameBurstStartTimestamp"))
    , EventFrameBurstStartFrameID(m_features->Add<GenApi::IntegerNode>(558, "EventFrameBurstStartFrameID"))
    , EventFrameBurstEnd(m_features->Add<GenApi::IntegerNode>(559, "EventFrameBurstEnd"))
    , EventFrameBurstEndTimestamp(m_features->Add<GenApi::IntegerNode>(560, "EventFrameBurstEndTimestamp"))
    , EventFrameBurstEndFrameID(m_features->Add<GenApi::IntegerNode>(561, "EventFrameBurstEndFrameID"))
    , EventFrameTransferStart(m_features->Add<GenApi::IntegerNode>(562, "EventFrameTransferStart"))
    , EventFrameTransferStartTimestamp(m_features->Add<GenApi::IntegerNode>(563, "EventFrameTransferStartTimestamp"))
    , EventFrameTransferStartFrameID(m_features->Add<GenApi::IntegerNode>(564, "EventFrameTransferStartFrameID"))
    , EventFrameTransferEnd(m_features->Add<GenApi::IntegerNode>(565, "EventFrameTransferEnd"))
    , EventFrameTransferEndTimestamp(m_features->Add<GenApi::IntegerNode>(566, "EventFrameTransferEndTimestamp"))
    , EventFrameTransferEndFrameID(m_features->Add<GenApi::IntegerNode>(567, "EventFrameTransferEndFrameID"))
    , EventStream0TransferStart(m_features->Add<GenApi::IntegerNode>(571, "EventStream0TransferStart"))
    , EventStream0TransferStartTimestamp(m_features->Add<GenApi::IntegerNode>(572, "EventStream0TransferStartTimestamp"))
    , EventStream0TransferStartFrameID(m_features->Add<GenApi::IntegerNode>(573, "EventStream0TransferStartFrameID"))
    , EventStream0TransferEnd(m_features->Add<GenApi::IntegerNode>(574, "EventStream0TransferEnd"))
    , EventStream0TransferEndTimestamp(m_features->Add<GenApi::IntegerNode>(575, "EventStream0TransferEndTimestamp"))
    , EventStream0TransferEndFrameID(m_features->Add<GenApi::IntegerNode>(576, "EventStream0TransferEndFrameID"))
    , EventStream0TransferPause(m_features->Add<GenApi::IntegerNode>(577, "EventStream0TransferPause"))
    , EventStream0TransferPauseTimestamp(m_features->Add<GenApi::IntegerNode>(578, "EventStream0TransferPauseTimestamp"))
    , EventStream0TransferPauseFrameID(m_features->Add<GenApi::IntegerNode>(579, "EventStream0TransferPauseFrameID"))
    , EventStream0TransferResume(m_features->Add<GenApi::IntegerNode>(580, "EventStream0TransferResume"))
    , EventStream0TransferResumeTimestamp(m_features->Add<GenApi::IntegerNode>(581, "EventStream0TransferResumeTimestamp"))
    , EventStream0TransferResumeFrameID(m_features->Add<GenApi::IntegerNode>(582, "EventStream0TransferResumeFrameID"))
    , EventStream0TransferBlockStart(m_features->Add<GenApi::IntegerNode>(583, "EventStream0TransferBlockStart"))
    , EventStream0TransferBlockStartTimestamp(m_features->Add<GenApi::IntegerNode>(584, "EventStream0TransferBlockStartTimestamp"))
    , EventStream0TransferBlockStartFrameID(m_features->Add<GenApi::IntegerNode>(585, "EventStream0TransferBlockStartFrameID"))
    , EventStream0TransferBlockEnd(m_features->Add<GenApi::IntegerNode>(586, "EventStream0TransferBlockEnd"))
    , EventStream0TransferBlockEndTimestamp(m_features->Add<GenApi::IntegerNode>(587, "EventStream0TransferBlockEndTimestamp"))
    , EventStream0TransferBlockEndFrameID(m_features->Add<GenApi::IntegerNode>(588, "EventStream0TransferBlockEndFrameID"))
    , EventStream0TransferBlockTrigger(m_features->Add<GenApi::IntegerNode>(589, "EventStream0TransferBlockTrigger"))
    , EventStream0TransferBlockTriggerTimestamp(m_features->Add<GenApi::IntegerNode>(590, "EventStream0TransferBlockTriggerTimestamp"))
    , EventStream0TransferBlockTriggerFrameID(m_features->Add<GenApi::IntegerNode>(591, "EventStream0TransferBlockTriggerFrameID"))
    , EventStream0TransferBurstStart(m_features->Add<GenApi::IntegerNode>(592, "EventStream0TransferBurstStart"))
    , EventStream0TransferBurstStartTimestamp(m_features->Add<GenApi::IntegerNode>(593, "EventStream0TransferBurstStartTimestamp"))
    , EventStream0TransferBurstStartFrameID(m_features->Add<GenApi::IntegerNode>(594, "EventStream0TransferBurstStartFrameID"))
    , EventStream0TransferBurstEnd(m_features->Add<GenApi::IntegerNode>(595, "EventStream0TransferBurstEnd"))
    , EventStream0TransferBurstEndTimestamp(m_features->Add<GenApi::IntegerNode>(596, "EventStream0TransferBurstEndTimestamp"))
    , EventStream0TransferBurstEndFrameID(m_features->Add<GenApi::IntegerNode>(597, "EventStream0TransferBurstEndFrameID"))
    , EventStream0TransferOverflow(m_features->Add<GenApi::IntegerNode>(598, "EventStream0TransferOverflow"))
    , EventStream0TransferOverflowTimestamp(m_features->Add<GenApi::IntegerNode>(599, "EventStream0TransferOverflowTimestamp"))
    , EventStream0TransferOverflowFrameID(m_features->Add<GenApi::IntegerNode>(600, "EventStream0TransferOverflowFrameID"))
    , EventSequencerSetChange(m_features->Add<GenApi::IntegerNode>(601, "EventSequencerSetChange"))
    , EventSequencerSetChangeTimestamp(m_features->Add<GenApi::IntegerNode>(602, "EventSequencerSetChangeTimestamp"))
    , EventSequencerSetChangeFrameID(m_features->Add<GenApi::IntegerNode>(603, "EventSequencerSetChangeFrameID"))
    , EventCounter0Start(m_features->Add<GenApi::IntegerNode>(604, "EventCounter0Start"))
    , EventCounter0StartTimestamp(m_features->Add<GenApi::IntegerNode>(605, "EventCounter0StartTimestamp"))
    , EventCounter0StartFrameID(m_features->Add<GenApi::IntegerNode>(606, "EventCounter0StartFrameID"))
    , EventCounter1Start(m_features->Add<GenApi::IntegerNode>(607, "EventCounter1Start"))
    , EventCounter1StartTimestamp(m_features->Add<GenApi::IntegerNode>(608, "EventCounter1StartTimestamp"))
    , EventCounter1StartFrameID(m_features->Add<GenApi::IntegerNode>(609, "EventCounter1StartFrameID"))
    , EventCounter0End(m_features->Add<GenApi::IntegerNode>(610, "EventCounter0End"))
    , EventCounter0EndTimestamp(m_features->Add<GenApi::IntegerNode>(611, "EventCounter0EndTimestamp"))
    , EventCounter0EndFrameID(m_features->Add<GenApi::IntegerNode>(612, "EventCounter0EndFrameID"))
    , EventCounter1End(m_features->Add<GenApi::IntegerNode>(613, "EventCounter1End"))
    , EventCounter1EndTimestamp(m_features->Add<GenApi::IntegerNode>(614, "EventCounter1EndTimestamp"))
    , EventCounter1EndFrameID(m_features->Add<GenApi::IntegerNode>(615, "EventCounter1EndFrameID"))
    , EventTimer0Start(m_features->Add<GenApi::IntegerNode>(616, "EventTimer0Start"))
    , EventTimer0StartTimestamp(m_features->Add<GenApi::IntegerNode>(617, "EventTimer0StartTimestamp"))
    , EventTimer0StartFrameID(m_features->Add<GenApi::IntegerNode>(618, "EventTimer0StartFrameID"))
    , EventTimer1Start(m_features->Add<GenApi::IntegerNode>(619, "EventTimer1Start"))
    , EventTimer1StartTimestamp(m_features->Add<GenApi::IntegerNode>(620, "EventTimer1StartTimestamp"))
    , EventTimer1StartFrameID(m_features->Add<GenApi::IntegerNode>(621, "EventTimer1StartFrameID"))
    , EventTimer0End(m_features->Add<GenApi::IntegerNode>(622, "EventTimer0End"))
    , EventTimer0EndTimestamp(m_features->Add<GenApi::IntegerNode>(623, "EventTimer0EndTimestamp"))
    , EventTimer0EndFrameID(m_features->Add<GenApi::IntegerNode>(624, "EventTimer0EndFrameID"))
    , EventTimer1End(m_features->Add<GenApi::IntegerNode>(625, "EventTimer1End"))
    , EventTimer1EndTimestamp(m_features->Add<GenApi::IntegerNode>(626, "EventTimer1EndTimestamp"))
    , EventTimer1EndFrameID(m_features->Add<GenApi::IntegerNode>(627, "EventTimer1EndFrameID"))
    , EventEncoder0Stopped(m_features->Add<GenApi::IntegerNode>(628, "EventEncoder0Stopped"))
    , EventEncoder0StoppedTimestamp(m_features->Add<GenApi::IntegerNode>(629, "EventEncoder0StoppedTimestamp"))
    , EventEncoder0StoppedFrameID(m_features->Add<GenApi::IntegerNode>(630, "EventEncoder0StoppedFrameID"))
    , EventEncoder1Stopped(m_features->Add<GenApi::IntegerNode>(631, "EventEncoder1Stopped"))
    , EventEncoder1StoppedTimestamp(m_features->Add<GenApi::IntegerNode>(632, "EventEncoder1StoppedTimestamp"))
    , EventEncoder1StoppedFrameID(m_features->Add<GenApi::IntegerNode>(633, "EventEncoder1StoppedFrameID"))
    , EventEncoder0Restarted(m_features->Add<GenApi::IntegerNode>(634, "EventEncoder0Restarted"))
    , EventEncoder0RestartedTimestamp(m_features->Add<GenApi::IntegerNode>(635, "EventEncoder0RestartedTimestamp"))
    , EventEncoder0RestartedFrameID(m_features->Add<GenApi::IntegerNode>(636, "EventEncoder0RestartedFrameID"))
    , EventEncoder1Restarted(m_features->Add<GenApi::IntegerNode>(637, "EventEncoder1Restarted"))
    , EventEncoder1RestartedTimestamp(m_features->Add<GenApi::IntegerNode>(638, "EventEncoder1RestartedTimestamp"))
    , EventEncoder1RestartedFrameID(m_features->Add<GenApi::IntegerNode>(639, "EventEncoder1RestartedFrameID"))
    , EventLine0RisingEdge(m_features->Add<GenApi::IntegerNode>(640, "EventLine0RisingEdge"))
    , EventLine0RisingEdgeTimestamp(m_features->Add<GenApi::IntegerNode>(641, "EventLine0RisingEdgeTimestamp"))
    , EventLine0RisingEdgeFrameID(m_features->Add<GenApi::IntegerNode>(642, "EventLine0RisingEdgeFrameID"))
    , EventLine1RisingEdge(m_features->Add<GenApi::IntegerNode>(643, "EventLine1RisingEdge"))
    , EventLine1RisingEdgeTimestamp(m_features->Add<GenApi::IntegerNode>(644, "EventLine1RisingEdgeTimestamp"))
    , EventLine1RisingEdgeFrameID(m_features->Add<GenApi::IntegerNode>(645, "EventLine1RisingEdgeFrameID"))
    , EventLine0FallingEdge(m_features->Add<GenApi::IntegerNode>(646, "EventLine0FallingEdge"))
    , EventLine0FallingEdgeTimestamp(m_features->Add<GenApi::IntegerNode>(647, "EventLine0FallingEdgeTimestamp"))
    , EventLine0FallingEdgeFrameID(m_features->Add<GenApi::IntegerNode>(648, "EventLine0FallingEdgeFrameID"))
    , EventLine1FallingEdge(m_features->Add<GenApi::IntegerNode>(649, "EventLine1FallingEdge"))
    , EventLine1FallingEdgeTimestamp(m_features->Add<GenApi::IntegerNode>(650, "EventLine1FallingEdgeTimestamp"))
    , EventLine1FallingEdgeFrameID(m_features->Add<GenApi::IntegerNode>(651, "EventLine1FallingEdgeFrameID"))
    , EventLine0AnyEdge(m_features->Add<GenApi::IntegerNode>(652, "EventLine0AnyEdge"))
    , EventLine0AnyEdgeTimestamp(m_features->Add<GenApi::IntegerNode>(653, "EventLine0AnyEdgeTimestamp"))
    , EventLine0AnyEdgeFrameID(m_features->Add<GenApi::IntegerNode>(654, "EventLine0AnyEdgeFrameID"))
    , EventLine1AnyEdge(m_features->Add<GenApi::IntegerNode>(655, "EventLine1AnyEdge"))
    , EventLine1AnyEdgeTimestamp(m_features->Add<GenApi::IntegerNode>(656, "EventLine1AnyEdgeTimestamp"))
    , EventLine1AnyEdgeFrameID(m_features->Add<GenApi::IntegerNode>(657, "EventLine1AnyEdgeFrameID"))
    , EventLinkTrigger0(m_features->Add<GenApi::IntegerNode>(658, "EventLinkTrigger0"))
    , EventLinkTrigger0Timestamp(m_features->Add<GenApi::IntegerNode>(659, "EventLinkTrigger0Timestamp"))
    , EventLinkTrigger0FrameID(m_features->Add<GenApi::IntegerNode>(660, "EventLinkTrigger0FrameID"))
    , EventLinkTrigger1(m_features->Add<GenApi::IntegerNode>(661, "EventLinkTrigger1"))
    , EventLinkTrigger1Timestamp(m_features->Add<GenApi::IntegerNode>(662, "EventLinkTrigger1Timestamp"))
    , EventLinkTrigger1FrameID(m_features->Add<GenApi::IntegerNode>(663, "EventLinkTrigger1FrameID"))
    , EventActionLate(m_features->Add<GenApi::IntegerNode>(664, "EventActionLate"))
    , EventActionLateTimestamp(m_features->Add<GenApi::IntegerNode>(665, "EventActionLateTimestamp"))
    , EventActionLateFrameID(m_features->Add<GenApi::IntegerNode>(666, "EventActionLateFrameID"))
    , EventLinkSpeedChange(m_features->Add<GenApi::IntegerNode>(667, "EventLinkSpeedChange"))
    , EventLinkSpeedChangeTimestamp(m_features->Add<GenApi::IntegerNode>(668, "EventLinkSpeedChangeTimestamp"))
    , EventLinkSpeedChangeFrameID(m_features->Add<GenApi::IntegerNode>(669, "EventLinkSpeedChangeFrameID"))
    , EventSerialPortReceive(m_features->Add<GenApi::IntegerNode>(193, "EventSerialPortReceive"))
    , EventSerialPortReceiveTimestamp(m_features->Add<GenApi::IntegerNode>(196, "EventSerialPortReceiveTimestamp"))
    , EventSerialData(m_features->Add<GenApi::StringNode>(194, "EventSerialData"))
    , EventSerialDataLength(m_features->Add<GenApi::IntegerNode>(195, "EventSerialDataLength"))
    , EventSerialReceiveOverflow(m_features->Add<GenApi::BooleanNode>(197, "EventSerialReceiveOverflow"))
    , UserSetSelector(m_features->Add<UserSetSelectorEnums>(427, "UserSetSelector", UserSetSelectorEntries))
    , UserSetLoad(m_features->Add<GenApi::CommandNode>(428, "UserSetLoad"))
    , UserSetSave(m_features->Add<GenApi::CommandNode>(426, "UserSetSave"))
    , UserSetDefault(m_features->Add<UserSetDefaultEnums>(670, "UserSetDefault", UserSetDefaultEntries))
    , UserSetFeatureEnable(m_features->Add<GenApi::BooleanNode>(425, "UserSetFeatureEnable"))
    , SequencerMode(m_features->Add<SequencerModeEnums>(298, "SequencerMode", SequencerModeEntries))
    , SequencerConfigurationMode(m_features->Add<SequencerConfigurationModeEnums>(294, "SequencerConfigurationMode", SequencerConfigurationModeEntries))
    , SequencerConfigurationReset(m_features->Add<GenApi::CommandNode>(305, "SequencerConfigurationReset"))
    , SequencerConfigurationValid(m_features->Add<SequencerConfigurationValidEnums>(299, "SequencerConfigurationValid", SequencerConfigurationValidEntries))
    , SequencerFeatureEnable(m_features->Add<GenApi::BooleanNode>(304, "SequencerFeatureEnable"))
    , SequencerSetSelector(m_features->Add<GenApi::IntegerNode>(300, "SequencerSetSelector"))
    , SequencerSetSave(m_features->Add<GenApi::CommandNode>(301, "SequencerSetSave"))
    , SequencerSetLoad(m_features->Add<GenApi::CommandNode>(302, "SequencerSetLoad"))
    , SequencerSetValid(m_features->Add<SequencerSetValidEnums>(296, "SequencerSetValid", SequencerSetValidEntries))
    , SequencerSetStart(m_features->Add<GenApi::IntegerNode>(297, "SequencerSetStart"))
    , SequencerSetActive(m_features->Add<GenApi::IntegerNode>(671, "SequencerSetActive"))
    , SequencerPathSelector(m_features->Add<GenApi::IntegerNode>(292, "SequencerPathSelector"))
    , SequencerSetNext(m_features->Add<GenApi::IntegerNode>(295, "SequencerSetNext"))
    , SequencerTriggerSource(m_features->Add<SequencerTriggerSourceEnums>(303, "SequencerTriggerSource", SequencerTriggerSourceEntries))
    , SequencerTriggerActivation(m_features->Add<SequencerTriggerActivationEnums>(293, "SequencerTriggerActivation", SequencerTriggerActivationEntries))
    , FileSelector(m_features->Add<FileSelectorEnums>(206, "FileSelector", FileSelectorEntries))
    , FileSize(m_features->Add<GenApi::IntegerNode>(207, "FileSize"))
    , FileOpenMode(m_features->Add<FileOpenModeEnums>(203, "FileOpenMode", FileOpenModeEntries))
    , FileOperationSelector(m_features->Add<FileOperationSelectorEnums>(205, "FileOperationSelector", FileOperationSelectorEntries))
    , FileOperationExecute(m_features->Add<GenApi::CommandNode>(202, "FileOperationExecute"))
    , FileOperationStatus(m_features->Add<FileOperationStatusEnums>(201, "FileOperationStatus", FileOperationStatusEntries))
    , FileOperationResult(m_features->Add<GenApi::IntegerNode>(204, "FileOperationResult"))
    , FileAccessBuffer(m_features->Add<GenApi::RegisterNode>(672, "FileAccessBuffer"))
    , FileAccessOffset(m_features->Add<GenApi::IntegerNode>(199, "FileAccessOffset"))
    , FileAccessLength(m_features->Add<GenApi::IntegerNode>(200, "FileAccessLength"))
    , SourceCount(m_features->Add<GenApi::IntegerNode>(320, "SourceCount"))
    , SourceSelector(m_features->Add<SourceSelectorEnums>(319, "SourceSelector", SourceSelectorEntries))
    , TransferSelector(m_features->Add<TransferSelectorEnums>(673, "TransferSelector", TransferSelectorEntries))
    , TransferControlMode(m_features->Add<TransferControlModeEnums>(346, "TransferControlMode", TransferControlModeEntries))
    , TransferOperationMode(m_features->Add<TransferOperationModeEnums>(343, "TransferOperationMode", TransferOperationModeEntries))
    , TransferBlockCount(m_features->Add<GenApi::IntegerNode>(338, "TransferBlockCount"))
    , TransferBurstCount(m_features->Add<GenApi::IntegerNode>(674, "TransferBurstCount"))
    , TransferQueueMode(m_features->Add<TransferQueueModeEnums>(342, "TransferQueueMode", TransferQueueModeEntries))
    , TransferQueueMaxBlockCount(m_features->Add<GenApi::IntegerNode>(340, "TransferQueueMaxBlockCount"))
    , TransferQueueCurrentBlockCount(m_features->Add<GenApi::IntegerNode>(341, "TransferQueueCurrentBlockCount"))
    , TransferQueueOverflowCount(m_features->Add<GenApi::IntegerNode>(345, "TransferQueueOverflowCount"))
    , TransferStart(m_features->Add<GenApi::CommandNode>(339, "TransferStart"))
    , TransferStop(m_features->Add<GenApi::CommandNode>(344, "TransferStop"))
    , TransferAbort(m_features->Add<GenApi::CommandNode>(675, "TransferAbort"))
    , TransferPause(m_features->Add<GenApi::CommandNode>(676, "TransferPause"))
    , TransferResume(m_features->Add<GenApi::CommandNode>(677, "TransferResume"))
    , TransferTriggerSelector(m_features->Add<TransferTriggerSelectorEnums>(678, "TransferTriggerSelector", TransferTriggerSelectorEntries))
    , TransferTriggerMode(m_features->Add<TransferTriggerModeEnums>(679, "TransferTriggerMode", TransferTriggerModeEntries))
    , TransferTriggerSource(m_features->Add<TransferTriggerSourceEnums>(680, "TransferTriggerSource", TransferTriggerSourceEntries))
    , TransferTriggerActivation(m_features->Add<TransferTriggerActivationEnums>(681, "TransferTriggerActivation", TransferTriggerActivationEntries))
    , TransferStatusSelector(m_features->Add<TransferStatusSelectorEnums>(682, "TransferStatusSelector", TransferStatusSelectorEntries))
    , TransferStatus(m_features->Add<GenApi::BooleanNode>(683, "TransferStatus"))
    , TransferComponentSelector(m_features->Add<TransferComponentSelectorEnums>(684, "TransferComponentSelector", TransferComponentSelectorEntries))
    , TransferStreamChannel(m_features->Add<GenApi::IntegerNode>(685, "TransferStreamChannel"))
    , Scan3dDistanceUnit(m_features->Add<Scan3dDistanceUnitEnums>(686, "Scan3dDistanceUnit", Scan3dDistanceUnitEntries))
    , Scan3dCoordinateSystem(m_features->Add<Scan3dCoordinateSystemEnums>(687, "Scan3dCoordinateSystem", Scan3dCoordinateSystemEntries))
    , Scan3dOutputMode(m_features->Add<Scan3dOutputModeEnums>(688, "Scan3dOutputMode", Scan3dOutputModeEntries))
    , Scan3dCoordinateSystemReference(m_features->Add<Scan3dCoordinateSystemReferenceEnums>(689, "Scan3dCoordinateSystemReference", Scan3dCoordinateSystemReferenceEntries))
    , Scan3dCoordinateSelector(m_features->Add<Scan3dCoordinateSelectorEnums>(690, "Scan3dCoordinateSelector", Scan3dCoordinateSelectorEntries))
    , Scan3dCoordinateScale(m_features->Add<GenApi::FloatNode>(291, "Scan3dCoordinateScale"))
    , Scan3dCoordinateOffset(m_features->Add<GenApi::FloatNode>(286, "Scan3dCoordinateOffset"))
    , Scan3dInvalidDataFlag(m_features->Add<GenApi::BooleanNode>(290, "Scan3dInvalidDataFlag"))
    , Scan3dInvalidDataValue(m_features->Add<GenApi::FloatNode>(284, "Scan3dInvalidDataValue"))
    , Scan3dAxisMin(m_features->Add<GenApi::FloatNode>(691, "Scan3dAxisMin"))
    , Scan3dAxisMax(m_features->Add<GenApi::FloatNode>(692, "Scan3dAxisMax"))
    , Scan3dCoordinateTransformSelector(m_features->Add<Scan3dCoordinateTransformSelectorEnums>(693, "Scan3dCoordinateTransformSelector", Scan3dCoordinateTransformSelectorEntries))
    , Scan3dTransformValue(m_features->Add<GenApi::FloatNode>(694, "Scan3dTransformValue"))
    , Scan3dCoordinateReferenceSelector(m_features->Add<Scan3dCoordinateReferenceSelectorEnums>(695, "Scan3dCoordinateReferenceSelector", Scan3dCoordinateReferenceSelectorEntries))
    , Scan3dCoordinateReferenceValue(m_features->Add<GenApi::FloatNode>(696, "Scan3dCoordinateReferenceValue"))
    , Scan3dFocalLength(m_features->Add<GenApi::FloatNode>(285, "Scan3dFocalLength"))
    , Scan3dBaseline(m_features->Add<GenApi::FloatNode>(287, "Scan3dBaseline"))
    , Scan3dPrincipalPointU(m_features->Add<GenApi::FloatNode>(288, "Scan3dPrincipalPointU"))
    , Scan3dPrincipalPointV(m_features->Add<GenApi::FloatNode>(289, "Scan3dPrincipalPointV"))
    , ChunkModeActive(m_features->Add<GenApi::BooleanNode>(78, "ChunkModeActive"))
    , ChunkSelector(m_features->Add<ChunkSelectorEnums>(81, "ChunkSelector", ChunkSelectorEntries))
    , ChunkEnable(m_features->Add<GenApi::BooleanNode>(93, "ChunkEnable"))
    , ChunkImage(m_features->Add<GenApi::IntegerNode>(84, "ChunkImage"))
    , ChunkCRC(m_features->Add<GenApi::IntegerNode>(90, "ChunkCRC"))
    , ChunkFrameID(m_features->Add<GenApi::IntegerNode>(71, "ChunkFrameID"))
    , ChunkTimestamp(m_features->Add<GenApi::IntegerNode>(77, "ChunkTimestamp"))
    , ChunkTimestampLatchValue(m_features->Add<GenApi::IntegerNode>(701, "ChunkTimestampLatchValue"))
    , ChunkWidth(m_features->Add<GenApi::IntegerNode>(83, "ChunkWidth"))
    , ChunkHeight(m_features->Add<GenApi::IntegerNode>(85, "ChunkHeight"))
    , ChunkOffsetX(m_features->Add<GenApi::IntegerNode>(91, "ChunkOffsetX"))
    , ChunkOffsetY(m_features->Add<GenApi::IntegerNode>(92, "ChunkOffsetY"))
    , ChunkLinePitch(m_features->Add<GenApi::IntegerNode>(711, "ChunkLinePitch"))
    , ChunkPixelFormat(m_features->Add<ChunkPixelFormatEnums>(86, "ChunkPixelFormat", ChunkPixelFormatEntries))
    , ChunkPixelDynamicRangeMin(m_features->Add<GenApi::IntegerNode>(699, "ChunkPixelDynamicRangeMin"))
    , ChunkPixelDynamicRangeMax(m_features->Add<GenApi::IntegerNode>(700, "ChunkPixelDynamicRangeMax"))
    , ChunkImageComponent(m_features->Add<ChunkImageComponentEnums>(698, "ChunkImageComponent", ChunkImageComponentEntries))
    , ChunkPartSelector(m_features->Add<GenApi::IntegerNode>(697, "ChunkPartSelector"))
    , ChunkRegionID(m_features->Add<ChunkRegionIDEnums>(713, "ChunkRegionID", ChunkRegionIDEntries))
    , ChunkSourceID(m_features->Add<ChunkSourceIDEnums>(712, "ChunkSourceID", ChunkSourceIDEntries))
    , ChunkExposureTime(m_features->Add<GenApi::FloatNode>(75, "ChunkExposureTime"))
    , ChunkExposureTimeSelector(m_features->Add<ChunkExposureTimeSelectorEnums>(710, "ChunkExposureTimeSelector", ChunkExposureTimeSelectorEntries))
    , ChunkGain(m_features->Add<GenApi::FloatNode>(87, "ChunkGain"))
    , ChunkGainSelector(m_features->Add<ChunkGainSelectorEnums>(80, "ChunkGainSelector", ChunkGainSelectorEntries))
    , ChunkBlackLevel(m_features->Add<GenApi::FloatNode>(70, "ChunkBlackLevel"))
    , ChunkBlackLevelSelector(m_features->Add<ChunkBlackLevelSelectorEnums>(82, "ChunkBlackLevelSelector", ChunkBlackLevelSelectorEntries))
    , ChunkSequencerSetActive(m_features->Add<GenApi::IntegerNode>(88, "ChunkSequencerSetActive"))
    , ChunkLineStatusAll(m_features->Add<GenApi::IntegerNode>(72, "ChunkLineStatusAll"))
    , ChunkExposureEndLineStatusAll(m_features->Add<GenApi::IntegerNode>(79, "ChunkExposureEndLineStatusAll"))
    , ChunkCounterSelector(m_features->Add<ChunkCounterSelectorEnums>(702, "ChunkCounterSelector", ChunkCounterSelectorEntries))
    , ChunkCounterValue(m_features->Add<GenApi::IntegerNode>(703, "ChunkCounterValue"))
    , ChunkTimerSelector(m_features->Add<ChunkTimerSelectorEnums>(704, "ChunkTimerSelector", ChunkTimerSelectorEntries))
    , ChunkTimerValue(m_features->Add<GenApi::FloatNode>(705, "ChunkTimerValue"))
    , ChunkScanLineSelector(m_features->Add<GenApi::IntegerNode>(707, "ChunkScanLineSelector"))
    , ChunkEncoderSelector(m_features->Add<ChunkEncoderSelectorEnums>(706, "ChunkEncoderSelector", ChunkEncoderSelectorEntries))
    , ChunkEncoderValue(m_features->Add<GenApi::IntegerNode>(708, "ChunkEncoderValue"))
    , ChunkEncoderStatus(m_features->Add<ChunkEncoderStatusEnums>(709, "ChunkEncoderStatus", ChunkEncoderStatusEntries))
    , ChunkTransferBlockID(m_features->Add<GenApi::IntegerNode>(714, "ChunkTransferBlockID"))
    , ChunkTransferStreamID(m_features->Add<ChunkTransferStreamIDEnums>(715, "ChunkTransferStreamID", ChunkTransferStreamIDEntries))
    , ChunkTransferQueueCurrentBlockCount(m_features->Add<GenApi::IntegerNode>(716, "ChunkTransferQueueCurrentBlockCount"))
    , ChunkStreamChannelID(m_features->Add<GenApi::IntegerNode>(717, "ChunkStreamChannelID"))
    , ChunkCompressionMode(m_features->Add<GenApi::IntegerNode>(94, "ChunkCompressionMode"))
    , ChunkCompressionRatio(m_features->Add<GenApi::FloatNode>(89, "ChunkCompressionRatio"))
    , ChunkCurrentDatarate(m_features->Add<GenApi::IntegerNode>(74, "ChunkCurrentDatarate"))
    , ChunkSerialData(m_features->Add<GenApi::StringNode>(73, "ChunkSerialData"))
    , ChunkSerialDataLength(m_features->Add<GenApi::IntegerNode>(95, "ChunkSerialDataLength"))
    , ChunkSerialReceiveOverflow(m_features->Add<GenApi::BooleanNode>(76, "ChunkSerialReceiveOverflow"))
    , ChunkScan3dDistanceUnit(m_features->Add<ChunkScan3dDistanceUnitEnums>(718, "ChunkScan3dDistanceUnit", ChunkScan3dDistanceUnitEntries))
    , ChunkScan3dOutputMode(m_features->Add<ChunkScan3dOutputModeEnums>(719, "ChunkScan3dOutputMode", ChunkScan3dOutputModeEntries))
    , ChunkScan3dCoordinateSystem(m_features->Add<ChunkScan3dCoordinateSystemEnums>(720, "ChunkScan3dCoordinateSystem", ChunkScan3dCoordinateSystemEntries))
    , ChunkScan3dCoordinateSystemReference(m_features->Add<ChunkScan3dCoordinateSystemReferenceEnums>(721, "ChunkScan3dCoordinateSystemReference", ChunkScan3dCoordinateSystemReferenceEntries))
    , ChunkScan3dCoordinateSelector(m_features->Add<ChunkScan3dCoordinateSelectorEnums>(722, "ChunkScan3dCoordinateSelector", ChunkScan3dCoordinateSelectorEntries))
    , ChunkScan3dCoordinateScale(m_features->Add<GenApi::FloatNode>(723, "ChunkScan3dCoordinateScale"))
    , ChunkScan3dCoordinateOffset(m_features->Add<GenApi::FloatNode>(724, "ChunkScan3dCoordinateOffset"))
    , ChunkScan3dInvalidDataFlag(m_features->Add<GenApi::BooleanNode>(725, "ChunkScan3dInvalidDataFlag"))
    , ChunkScan3dInvalidDataValue(m_features->Add<GenApi::FloatNode>(726, "ChunkScan3dInvalidDataValue"))
    , ChunkScan3dAxisMin(m_features->Add<GenApi::FloatNode>(727, "ChunkScan3dAxisMin"))
    , ChunkScan3dAxisMax(m_features->Add<GenApi::FloatNode>(728, "ChunkScan3dAxisMax"))
    , ChunkScan3dCoordinateTransformSelector(m_features->Add<ChunkScan3dCoordinateTransformSelectorEnums>(729, "ChunkScan3dCoordinateTransformSelector", ChunkScan3dCoordinateTransformSelectorEntries))
    , ChunkScan3dTransformValue(m_features->Add<GenApi::FloatNode>(730, "ChunkScan3dTransformValue"))
    , ChunkScan3dCoordinateReferenceSelector(m_features->Add<ChunkScan3dCoordinateReferenceSelectorEnums>(731, "ChunkScan3dCoordinateReferenceSelector", ChunkScan3dCoordinateReferenceSelectorEntries))
    , ChunkScan3dCoordinateReferenceValue(m_features->Add<GenApi::FloatNode>(732, "ChunkScan3dCoordinateReferenceValue"))
    , ChunkScan3dFocalLength(m_features->Add<GenApi::FloatNode>(733, "ChunkScan3dFocalLength"))
    , ChunkScan3dBaseline(m_features->Add<GenApi::FloatNode>(734, "ChunkScan3dBaseline"))
    , ChunkScan3dPrincipalPointU(m_features->Add<GenApi::FloatNode>(735, "ChunkScan3dPrincipalPointU"))
    , ChunkScan3dPrincipalPointV(m_features->Add<GenApi::FloatNode>(736, "ChunkScan3dPrincipalPointV"))
    , ChunkStereoWidth(m_features->Add<GenApi::IntegerNode>(737, "ChunkStereoWidth"))
    , ChunkStereoHeight(m_features->Add<GenApi::IntegerNode>(738, "ChunkStereoHeight"))
    , ChunkMinZ(m_features->Add<GenApi::FloatNode>(739, "ChunkMinZ"))
    , ChunkMaxZ(m_features->Add<GenApi::FloatNode>(740, "ChunkMaxZ"))
    , ChunkSmallPenalty(m_features->Add<GenApi::IntegerNode>(741, "ChunkSmallPenalty"))
    , ChunkLargePenalty(m_features->Add<GenApi::IntegerNode>(742, "ChunkLargePenalty"))
    , ChunkUniquenessRatio(m_features->Add<GenApi::IntegerNode>(743, "ChunkUniquenessRatio"))
    , ChunkInferenceFrameId(m_features->Add<GenApi::IntegerNode>(774, "ChunkInferenceFrameId"))
    , ChunkInferenceResult(m_features->Add<GenApi::IntegerNode>(775, "ChunkInferenceResult"))
    , ChunkInferenceConfidence(m_features->Add<GenApi::FloatNode>(776, "ChunkInferenceConfidence"))
    , ChunkInferenceBoundingBoxResult(m_features->Add<GenApi::RegisterNode>(777, "ChunkInferenceBoundingBoxResult"))
    , PayloadSize(m_features->Add<GenApi::IntegerNode>(416, "PayloadSize"))
    , TLParamsLocked(m_features->Add<GenApi::IntegerNode>(423, "TLParamsLocked"))
    , DeviceTapGeometry(m_features->Add<DeviceTapGeometryEnums>(744, "DeviceTapGeometry", DeviceTapGeometryEntries))
    , LinkErrorCount(m_features->Add<GenApi::IntegerNode>(415, "LinkErrorCount"))
    , LinkRecoveryCount(m_features->Add<GenApi::IntegerNode>(418, "LinkRecoveryCount"))
    , PacketResendRequestCount(m_features->Add<GenApi::IntegerNode>(417, "PacketResendRequestCount"))
    , PacketResendRequestsDroppedCount(m_features->Add<GenApi::IntegerNode>(422, "PacketResendRequestsDroppedCount"))
    , PauseFrameCount(m_features->Add<GenApi::IntegerNode>(420, "PauseFrameCount"))
    , TransmissionDelay(m_features->Add<GenApi::IntegerNode>(424, "TransmissionDelay"))
    , TransmissionDelayAverage(m_features->Add<GenApi::IntegerNode>(421, "TransmissionDelayAverage"))
    , TransmissionDelayMax(m_features->Add<GenApi::IntegerNode>(419, "TransmissionDelayMax"))
    , GevPhysicalLinkConfiguration(m_features->Add<GevPhysicalLinkConfigurationEnums>(396, "GevPhysicalLinkConfiguration", GevPhysicalLinkConfigurationEntries))
    , GevCurrentPhysicalLinkConfiguration(m_features->Add<GevCurrentPhysicalLinkConfigurationEnums>(745, "GevCurrentPhysicalLinkConfiguration", GevCurrentPhysicalLinkConfigurationEntries))
    , GevPhysicalLinkConfigurationCapability(m_features->Add<GenApi::IntegerNode>(369, "GevPhysicalLinkConfigurationCapability"))
    , GevActiveLinkCount(m_features->Add<GenApi::IntegerNode>(746, "GevActiveLinkCount"))
    , GevNumberOfActiveLinks(m_features->Add<GenApi::IntegerNode>(374, "GevNumberOfActiveLinks"))
    , GevNumberOfInterfaces(m_features->Add<GenApi::IntegerNode>(373, "GevNumberOfInterfaces"))
    , GevSupportedOptionSelector(m_features->Add<GevSupportedOptionSelectorEnums>(399, "GevSupportedOptionSelector", GevSupportedOptionSelectorEntries))
    , GevSupportedOption(m_features->Add<GenApi::BooleanNode>(360, "GevSupportedOption"))
    , GevInterfaceSelector(m_features->Add<GenApi::IntegerNode>(348, "GevInterfaceSelector"))
    , GevMACAddress(m_features->Add<GenApi::IntegerNode>(385, "GevMACAddress"))
    , GevPAUSEFrameReception(m_features->Add<GenApi::BooleanNode>(379, "GevPAUSEFrameReception"))
    , GevPAUSEFrameTransmission(m_features->Add<GenApi::BooleanNode>(747, "GevPAUSEFrameTransmission"))
    , GevCurrentIPConfigurationLLA(m_features->Add<GenApi::BooleanNode>(394, "GevCurrentIPConfigurationLLA"))
    , GevCurrentIPConfigurationDHCP(m_features->Add<GenApi::BooleanNode>(347, "GevCurrentIPConfigurationDHCP"))
    , GevCurrentIPConfigurationPersistentIP(m_features->Add<GenApi::BooleanNode>(395, "GevCurrentIPConfigurationPersistentIP"))
    , GevIPConfigurationStatus(m_features->Add<GevIPConfigurationStatusEnums>(748, "GevIPConfigurationStatus", GevIPConfigurationStatusEntries))
    , GevCurrentIPAddress(m_features->Add<GenApi::IntegerNode>(378, "GevCurrentIPAddress"))
    , GevCurrentSubnetMask(m_features->Add<GenApi::IntegerNode>(355, "GevCurrentSubnetMask"))
    , GevCurrentDefaultGateway(m_features->Add<GenApi::IntegerNode>(376, "GevCurrentDefaultGateway"))
    , GevPersistentIPAddress(m_features->Add<GenApi::IntegerNode>(390, "GevPersistentIPAddress"))
    , GevPersistentSubnetMask(m_features->Add<GenApi::IntegerNode>(386, "GevPersistentSubnetMask"))
    , GevPersistentDefaultGateway(m_features->Add<GenApi::IntegerNode>(367, "GevPersistentDefaultGateway"))
    , GevFirstURL(m_features->Add<GenApi::StringNode>(384, "GevFirstURL"))
    , GevSecondURL(m_features->Add<GenApi::StringNode>(398, "GevSecondURL"))
    , GevDiscoveryAckDelay(m_features->Add<GenApi::IntegerNode>(749, "GevDiscoveryAckDelay"))
    , GevMCPHostPort(m_features->Add<GenApi::IntegerNode>(387, "GevMCPHostPort"))
    , GevMCDA(m_features->Add<GenApi::IntegerNode>(358, "GevMCDA"))
    , GevMCTT(m_features->Add<GenApi::IntegerNode>(353, "GevMCTT"))
    , GevMCRC(m_features->Add<GenApi::IntegerNode>(400, "GevMCRC"))
    , GevMCSP(m_features->Add<GenApi::IntegerNode>(381, "GevMCSP"))
    , GevStreamChannelSelector(m_features->Add<GenApi::IntegerNode>(377, "GevStreamChannelSelector"))
    , GevSCPInterfaceIndex(m_features->Add<GenApi::IntegerNode>(359, "GevSCPInterfaceIndex"))
    , GevSCPHostPort(m_features->Add<GenApi::IntegerNode>(388, "GevSCPHostPort"))
    , GevSCPDirection(m_features->Add<GevSCPDirectionEnums>(393, "GevSCPDirection", GevSCPDirectionEntries))
    , GevSCPSFireTestPacket(m_features->Add<GenApi::BooleanNode>(397, "GevSCPSFireTestPacket"))
    , GevSCPSDoNotFragment(m_features->Add<GenApi::BooleanNode>(354, "GevSCPSDoNotFragment"))
    , GevSCPSBigEndian(m_features->Add<GenApi::BooleanNode>(401, "GevSCPSBigEndian"))
    , GevSCPSPacketSize(m_features->Add<GenApi::IntegerNode>(351, "GevSCPSPacketSize"))
    , GevSCPD(m_features->Add<GenApi::IntegerNode>(350, "GevSCPD"))
    , GevSCDA(m_features->Add<GenApi::IntegerNode>(370, "GevSCDA"))
    , GevSCSP(m_features->Add<GenApi::IntegerNode>(362, "GevSCSP"))
    , GevSCCFGUnconditionalStreaming(m_features->Add<GenApi::BooleanNode>(352, "GevSCCFGUnconditionalStreaming"))
    , GevSCCFGExtendedChunkData(m_features->Add<GenApi::BooleanNode>(364, "GevSCCFGExtendedChunkData"))
    , GevSCCFGPacketResendDestination(m_features->Add<GenApi::BooleanNode>(754, "GevSCCFGPacketResendDestination"))
    , GevSCCFGAllInTransmission(m_features->Add<GenApi::BooleanNode>(755, "GevSCCFGAllInTransmission"))
    , GevSCZoneCount(m_features->Add<GenApi::IntegerNode>(756, "GevSCZoneCount"))
    , GevSCZoneDirectionAll(m_features->Add<GenApi::IntegerNode>(757, "GevSCZoneDirectionAll"))
    , GevSCZoneConfigurationLock(m_features->Add<GenApi::BooleanNode>(758, "GevSCZoneConfigurationLock"))
    , GevTimestampTickFrequency(m_features->Add<GenApi::IntegerNode>(375, "GevTimestampTickFrequency"))
    , GevHeartbeatTimeout(m_features->Add<GenApi::IntegerNode>(366, "GevHeartbeatTimeout"))
    , GevGVCPHeartbeatDisable(m_features->Add<GenApi::BooleanNode>(371, "GevGVCPHeartbeatDisable"))
    , GevGVCPPendingTimeout(m_features->Add<GenApi::IntegerNode>(382, "GevGVCPPendingTimeout"))
    , GevGVCPPendingAck(m_features->Add<GenApi::BooleanNode>(389, "GevGVCPPendingAck"))
    , GevGVCPExtendedStatusCodesSelector(m_features->Add<GevGVCPExtendedStatusCodesSelectorEnums>(365, "GevGVCPExtendedStatusCodesSelector", GevGVCPExtendedStatusCodesSelectorEntries))
    , GevGVCPExtendedStatusCodes(m_features->Add<GenApi::BooleanNode>(380, "GevGVCPExtendedStatusCodes"))
    , GevGVSPExtendedIDMode(m_features->Add<GevGVSPExtendedIDModeEnums>(751, "GevGVSPExtendedIDMode", GevGVSPExtendedIDModeEntries))
    , GevCCP(m_features->Add<GevCCPEnums>(368, "GevCCP", GevCCPEntries))
    , GevPrimaryApplicationSwitchoverKey(m_features->Add<GenApi::IntegerNode>(750, "GevPrimaryApplicationSwitchoverKey"))
    , GevPrimaryApplicationSocket(m_features->Add<GenApi::IntegerNode>(752, "GevPrimaryApplicationSocket"))
    , GevPrimaryApplicationIPAddress(m_features->Add<GenApi::IntegerNode>(753, "GevPrimaryApplicationIPAddress"))
    , GevIEEE1588(m_features->Add<GenApi::BooleanNode>(363, "GevIEEE1588"))
    , GevIEEE1588Mode(m_features->Add<GevIEEE1588ModeEnums>(361, "GevIEEE1588Mode", GevIEEE1588ModeEntries))
    , GevIEEE1588Status(m_features->Add<GevIEEE1588StatusEnums>(357, "GevIEEE1588Status", GevIEEE1588StatusEntries))
    , GevIEEE1588ClockAccuracy(m_features->Add<GevIEEE1588ClockAccuracyEnums>(356, "GevIEEE1588ClockAccuracy", GevIEEE1588ClockAccuracyEntries))
    , GevIEEE1588ClockId(m_features->Add<GenApi::IntegerNode>(349, "GevIEEE1588ClockId"))
    , GevIEEE1588DataSetLatch(m_features->Add<GenApi::CommandNode>(391, "GevIEEE1588DataSetLatch"))
    , GevIEEE1588StatusLatched(m_features->Add<GevIEEE1588StatusLatchedEnums>(383, "GevIEEE1588StatusLatched", GevIEEE1588StatusLatchedEntries))
    , GevIEEE1588OffsetFromMasterLatched(m_features->Add<GenApi::IntegerNode>(392, "GevIEEE1588OffsetFromMasterLatched"))
    , GevIEEE1588ParentClockIdLatched(m_features->Add<GenApi::IntegerNode>(372, "GevIEEE1588ParentClockIdLatched"))
    , aPAUSEMACCtrlFramesTransmitted(m_features->Add<GenApi::IntegerNode>(759, "aPAUSEMACCtrlFramesTransmitted"))
    , aPAUSEMACCtrlFramesReceived(m_features->Add<GenApi::IntegerNode>(760, "aPAUSEMACCtrlFramesReceived"))
    , U3VVersionMajor(m_features->Add<GenApi::IntegerNode>(413, "U3VVersionMajor"))
    , U3VVersionMinor(m_features->Add<GenApi::IntegerNode>(414, "U3VVersionMinor"))
    , U3VCPCapability(m_features->Add<GenApi::IntegerNode>(407, "U3VCPCapability"))
    , U3VCPSIRMAvailable(m_features->Add<GenApi::BooleanNode>(404, "U3VCPSIRMAvailable"))
    , U3VCPEIRMAvailable(m_features->Add<GenApi::BooleanNode>(411, "U3VCPEIRMAvailable"))
    , U3VCPIIDC2Available(m_features->Add<GenApi::BooleanNode>(406, "U3VCPIIDC2Available"))
    , U3VMaxCommandTransferLength(m_features->Add<GenApi::IntegerNode>(412, "U3VMaxCommandTransferLength"))
    , U3VMaxAcknowledgeTransferLength(m_features->Add<GenApi::IntegerNode>(409, "U3VMaxAcknowledgeTransferLength"))
    , U3VMaxDeviceResponseTime(m_features->Add<GenApi::IntegerNode>(402, "U3VMaxDeviceResponseTime"))
    , U3VNumberOfStreamChannels(m_features->Add<GenApi::IntegerNode>(403, "U3VNumberOfStreamChannels"))
    , U3VMessageChannelID(m_features->Add<GenApi::IntegerNode>(410, "U3VMessageChannelID"))
    , U3VCurrentSpeed(m_features->Add<U3VCurrentSpeedEnums>(405, "U3VCurrentSpeed", U3VCurrentSpeedEntries))
    , U3VAccessPrivilege(m_features->Add<GenApi::IntegerNode>(408, "U3VAccessPrivilege"))
    , ClConfiguration(m_features->Add<ClConfigurationEnums>(761, "ClConfiguration", ClConfigurationEntries))
    , ClTimeSlotsCount(m_features->Add<ClTimeSlotsCountEnums>(762, "ClTimeSlotsCount", ClTimeSlotsCountEntries))
    , CxpLinkConfigurationStatus(m_features->Add<CxpLinkConfigurationStatusEnums>(763, "CxpLinkConfigurationStatus", CxpLinkConfigurationStatusEntries))
    , CxpLinkConfigurationPreferred(m_features->Add<CxpLinkConfigurationPreferredEnums>(764, "CxpLinkConfigurationPreferred", CxpLinkConfigurationPreferredEntries))
    , CxpLinkConfiguration(m_features->Add<CxpLinkConfigurationEnums>(765, "CxpLinkConfiguration", CxpLinkConfigurationEntries))
    , CxpConnectionSelector(m_features->Add<GenApi::IntegerNode>(766, "CxpConnectionSelector"))
    , CxpConnectionTestMode(m_features->Add<CxpConnectionTestModeEnums>(767, "CxpConnectionTestMode", CxpConnectionTestModeEntries))
    , CxpConnectionTestErrorCount(m_features->Add<GenApi::IntegerNode>(768, "CxpConnectionTestErrorCount"))
    , CxpConnectionTestPacketCount(m_features->Add<GenApi::IntegerNode>(769, "CxpConnectionTestPacketCount"))
    , CxpPoCxpAuto(m_features->Add<GenApi::CommandNode>(770, "CxpPoCxpAuto"))
    , CxpPoCxpTurnOff(m_features->Add<GenApi::CommandNode>(771, "CxpPoCxpTurnOff"))
    , CxpPoCxpTripReset(m_features->Add<GenApi::CommandNode>(772, "CxpPoCxpTripReset"))
    , CxpPoCxpStatus(m_features->Add<CxpPoCxpStatusEnums>(773, "CxpPoCxpStatus", CxpPoCxpStatusEntries))
    , Standard(m_features->Add<GenApi::IntegerNode>(778, "Standard"))
    , Revision(m_features->Add<GenApi::IntegerNode>(779, "Revision"))
    , XmlManifestSize(m_features->Add<GenApi::IntegerNode>(780, "XmlManifestSize"))
    , XmlManifestSelector(m_features->Add<GenApi::IntegerNode>(781, "XmlManifestSelector"))
    , XmlVersion(m_features->Add<GenApi::IntegerNode>(782, "XmlVersion"))
    , XmlSchemeVersion(m_features->Add<GenApi::IntegerNode>(783, "XmlSchemeVersion"))
    , XmlUrlAddress(m_features->Add<GenApi::IntegerNode>(784, "XmlUrlAddress"))
    , Iidc2Address(m_features->Add<GenApi::IntegerNode>(785, "Iidc2Address"))
    , ConnectionReset(m_features->Add<GenApi::IntegerNode>(786, "ConnectionReset"))
    , DeviceConnectionID(m_features->Add<GenApi::IntegerNode>(787, "DeviceConnectionID"))
    , MasterHostConnectionID(m_features->Add<GenApi::IntegerNode>(788, "MasterHostConnectionID"))
    , ControlPacketSizeMax(m_features->Add<GenApi::IntegerNode>(789, "ControlPacketSizeMax"))
    , StreamPacketSizeMax(m_features->Add<GenApi::IntegerNode>(790, "StreamPacketSizeMax"))
    , ConnectionConfig(m_features->Add<ConnectionConfigEnums>(791, "ConnectionConfig", ConnectionConfigEntries))
    , ConnectionConfigDefault(m_features->Add<ConnectionConfigDefaultEnums>(792, "ConnectionConfigDefault", ConnectionConfigDefaultEntries))
    , TestMode(m_features->Add<TestModeEnums>(793, "TestMode", TestModeEntries))
    , TestErrorCountSelector(m_features->Add<GenApi::IntegerNode>(794, "TestErrorCountSelector"))
    , TestErrorCount(m_features->Add<GenApi::IntegerNode>(795, "TestErrorCount"))
    , TestPacketCountTx(m_features->Add<GenApi::IntegerNode>(796, "TestPacketCountTx"))
    , TestPacketCountRx(m_features->Add<GenApi::IntegerNode>(797, "TestPacketCountRx"))
    , ElectricalCompliancyTest(m_features->Add<ElectricalCompliancyTestEnums>(798, "ElectricalCompliancyTest", ElectricalCompliancyTestEntries))
    , TestPendingAck(m_features->Add<GenApi::IntegerNode>(333, "TestPendingAck"))
    , TestEventGenerate(m_features->Add<GenApi::CommandNode>(337, "TestEventGenerate"))
    , TriggerEventTest(m_features->Add<GenApi::CommandNode>(334, "TriggerEventTest"))
    , Test0001(m_features->Add<GenApi::IntegerNode>(336, "Test0001"))
    , GuiXmlManifestAddress(m_features->Add<GenApi::IntegerNode>(335, "GuiXmlManifestAddress"))
    , DefectCorrectionMode(m_features->Add<DefectCorrectionModeEnums>(119, "DefectCorrectionMode", DefectCorrectionModeEntries))
    , DefectCorrectStaticEnable(m_features->Add<GenApi::BooleanNode>(123, "DefectCorrectStaticEnable"))
    , DefectTableSensor(m_features->Add<GenApi::IntegerNode>(122, "DefectTableSensor"))
    , DefectTablePixelCount(m_features->Add<GenApi::IntegerNode>(121, "DefectTablePixelCount"))
    , DefectTableIndex(m_features->Add<GenApi::IntegerNode>(115, "DefectTableIndex"))
    , DefectTableCoordinateX(m_features->Add<GenApi::IntegerNode>(120, "DefectTableCoordinateX"))
    , DefectTableCoordinateY(m_features->Add<GenApi::IntegerNode>(117, "DefectTableCoordinateY"))
    , DefectTableApply(m_features->Add<GenApi::CommandNode>(124, "DefectTableApply"))
    , DefectTableSave(m_features->Add<GenApi::CommandNode>(118, "DefectTableSave"))
    , DefectTableFactoryRestore(m_features->Add<GenApi::CommandNode>(116, "DefectTableFactoryRestore"))
    , FfcMode(m_features->Add<FfcModeEnums>(211, "FfcMode", FfcModeEntries))
    , FfcEnable(m_features->Add<GenApi::BooleanNode>(219, "FfcEnable"))
    , FfcUserGain(m_features->Add<GenApi::FloatNode>(213, "FfcUserGain"))
    , FfcUserOffset(m_features->Add<GenApi::IntegerNode>(215, "FfcUserOffset"))
    , FfcUserTableXCoordinate(m_features->Add<GenApi::IntegerNode>(214, "FfcUserTableXCoordinate"))
    , FfcUserTableSave(m_features->Add<GenApi::CommandNode>(216, "FfcUserTableSave"))
    , FfcUserTableReset(m_features->Add<GenApi::CommandNode>(217, "FfcUserTableReset"))
    , BsiFlatFieldCorrectionEnable(m_features->Add<GenApi::BooleanNode>(212, "BsiFlatFieldCorrectionEnable"))
    , BsiFlatFieldCorrectionAuto(m_features->Add<BsiFlatFieldCorrectionAutoEnums>(209, "BsiFlatFieldCorrectionAuto", BsiFlatFieldCorrectionAutoEntries))
    , BsiFlatFieldCorrectionAutoDamping(m_features->Add<GenApi::FloatNode>(210, "BsiFlatFieldCorrectionAutoDamping"))
    , BsiFlatFieldCorrectionGainSelector(m_features->Add<BsiFlatFieldCorrectionGainSelectorEnums>(208, "BsiFlatFieldCorrectionGainSelector", BsiFlatFieldCorrectionGainSelectorEntries))
    , BsiFlatFieldCorrectionGain(m_features->Add<GenApi::FloatNode>(218, "BsiFlatFieldCorrectionGain"))
    , LensShadingCorrectionMode(m_features->Add<LensShadingCorrectionModeEnums>(270, "LensShadingCorrectionMode", LensShadingCorrectionModeEntries))
    , LensShadingCoefficientActiveSet(m_features->Add<LensShadingCoefficientActiveSetEnums>(267, "LensShadingCoefficientActiveSet", LensShadingCoefficientActiveSetEntries))
    , LensShadingCorrectionVersion(m_features->Add<GenApi::IntegerNode>(264, "LensShadingCorrectionVersion"))
    , LensShadingCorrectionStepSize(m_features->Add<GenApi::IntegerNode>(265, "LensShadingCorrectionStepSize"))
    , LensShadingCorrectionCalibrationSetup(m_features->Add<GenApi::CommandNode>(266, "LensShadingCorrectionCalibrationSetup"))
    , LensShadingCorrectionCalibration(m_features->Add<GenApi::CommandNode>(271, "LensShadingCorrectionCalibration"))
    , LensShadingCorrectionCalibrationStatus(m_features->Add<GenApi::StringNode>(268, "LensShadingCorrectionCalibrationStatus"))
    , LensShadingCorrectionCalibrationGainLimit(m_features->Add<GenApi::IntegerNode>(269, "LensShadingCorrectionCalibrationGainLimit"))
    , SerialPortSelector(m_features->Add<SerialPortSelectorEnums>(316, "SerialPortSelector", SerialPortSelectorEntries))
    , SerialPortSource(m_features->Add<SerialPortSourceEnums>(317, "SerialPortSource", SerialPortSourceEntries))
    , SerialPortBaudRate(m_features->Add<SerialPortBaudRateEnums>(312, "SerialPortBaudRate", SerialPortBaudRateEntries))
    , SerialPortDataBits(m_features->Add<GenApi::IntegerNode>(313, "SerialPortDataBits"))
    , SerialPortParity(m_features->Add<SerialPortParityEnums>(314, "SerialPortParity", SerialPortParityEntries))
    , SerialPortStopBits(m_features->Add<SerialPortStopBitsEnums>(306, "SerialPortStopBits", SerialPortStopBitsEntries))
    , SerialReceiveQueueClear(m_features->Add<GenApi::CommandNode>(309, "SerialReceiveQueueClear"))
    , SerialReceiveQueueCurrentCharacterCount(m_features->Add<GenApi::IntegerNode>(315, "SerialReceiveQueueCurrentCharacterCount"))
    , SerialReceiveQueueMaxCharacterCount(m_features->Add<GenApi::IntegerNode>(318, "SerialReceiveQueueMaxCharacterCount"))
    , SerialReceiveFramingErrorCount(m_features->Add<GenApi::IntegerNode>(308, "SerialReceiveFramingErrorCount"))
    , SerialReceiveParityErrorCount(m_features->Add<GenApi::IntegerNode>(311, "SerialReceiveParityErrorCount"))
    , SerialTransmitQueueCurrentCharacterCount(m_features->Add<GenApi::IntegerNode>(310, "SerialTransmitQueueCurrentCharacterCount"))
    , SerialTransmitQueueMaxCharacterCount(m_features->Add<GenApi::IntegerNode>(307, "SerialTransmitQueueMaxCharacterCount"))
    , StereoResolution(m_features->Add<StereoResolutionEnums>(321, "StereoResolution", StereoResolutionEntries))
    , StereoWidth(m_features->Add<GenApi::IntegerNode>(326, "StereoWidth"))
    , StereoHeight(m_features->Add<GenApi::IntegerNode>(324, "StereoHeight"))
    , MinZ(m_features->Add<GenApi::FloatNode>(331, "MinZ"))
    , MaxZ(m_features->Add<GenApi::FloatNode>(332, "MaxZ"))
    , TotalDisparity(m_features->Add<GenApi::IntegerNode>(329, "TotalDisparity"))
    , NumDirections(m_features->Add<GenApi::IntegerNode>(325, "NumDirections"))
    , SmallPenalty(m_features->Add<GenApi::IntegerNode>(330, "SmallPenalty"))
    , LargePenalty(m_features->Add<GenApi::IntegerNode>(322, "LargePenalty"))
    , UniquenessRatio(m_features->Add<GenApi::IntegerNode>(323, "UniquenessRatio"))
    , WindowSizeH(m_features->Add<GenApi::IntegerNode>(327, "WindowSizeH"))
    , WindowSizeW(m_features->Add<GenApi::IntegerNode>(328, "WindowSizeW"))
    , WidthAddress(m_features->Add<GenApi::IntegerNode>(799, "WidthAddress"))
    , HeightAddress(m_features->Add<GenApi::IntegerNode>(800, "HeightAddress"))
    , AcquisitionModeAddress(m_features->Add<GenApi::IntegerNode>(801, "AcquisitionModeAddress"))
    , AcquisitionStartAddress(m_features->Add<GenApi::IntegerNode>(802, "AcquisitionStartAddress"))
    , AcquisitionStopAddress(m_features->Add<GenApi::IntegerNode>(803, "AcquisitionStopAddress"))
    , PixelFormatAddress(m_features->Add<GenApi::IntegerNode>(804, "PixelFormatAddress"))
    , DeviceTapGeometryAddress(m_features->Add<GenApi::IntegerNode>(805, "DeviceTapGeometryAddress"))
    , Image1StreamIDAddress(m_features->Add<GenApi::IntegerNode>(806, "Image1StreamIDAddress"))
    , Image2StreamIDAddress(m_features->Add<GenApi::IntegerNode>(807, "Image2StreamIDAddress"))
    , HsUpconnection(m_features->Add<GenApi::IntegerNode>(808, "HsUpconnection"))
    , BuiltInTest(m_features->Add<GenApi::IntegerNode>(809, "BuiltInTest"))
    , FPGATemperature(m_features->Add<GenApi::FloatNode>(810, "FPGATemperature"))
    , SensorTemperature(m_features->Add<GenApi::FloatNode>(811, "SensorTemperature"))
    , TestImageSelector(m_features->Add<TestImageSelectorEnums>(812, "TestImageSelector", TestImageSelectorEntries))
    , TestImageVideoLevel(m_features->Add<GenApi::IntegerNode>(813, "TestImageVideoLevel"))
    , Image1StreamID(m_features->Add<GenApi::IntegerNode>(814, "Image1StreamID"))
    , Image2StreamID(m_features->Add<GenApi::IntegerNode>(815, "Image2StreamID"))
    , CrosshairOverlay(m_features->Add<GenApi::BooleanNode>(816, "CrosshairOverlay"))
    , FrameCounterOverlay(m_features->Add<GenApi::BooleanNode>(817, "FrameCounterOverlay"))
    , FrameCounterReset(m_features->Add<GenApi::CommandNode>(818, "FrameCounterReset"))
    , AcquisitionFramePeriod(m_features->Add<GenApi::FloatNode>(819, "AcquisitionFramePeriod"))
    , AcquisitionMaxFrameRate(m_features->Add<GenApi::CommandNode>(820, "AcquisitionMaxFrameRate"))
    , TriggerDeglitch(m_features->Add<GenApi::IntegerNode>(821, "TriggerDeglitch"))
    , InterfaceUtilization(m_features->Add<GenApi::IntegerNode>(822, "InterfaceUtilization"))
    , FlashStrobeMode(m_features->Add<FlashStrobeModeEnums>(823, "FlashStrobeMode", FlashStrobeModeEntries))
    , FlashStrobeDuration(m_features->Add<GenApi::FloatNode>(824, "FlashStrobeDuration"))
    , FlashStrobeDelay(m_features->Add<GenApi::FloatNode>(825, "FlashStrobeDelay"))
    , FlashStrobeActiveState(m_features->Add<FlashStrobeActiveStateEnums>(826, "FlashStrobeActiveState", FlashStrobeActiveStateEntries))
    , GainMode(m_features->Add<GainModeEnums>(827, "GainMode", GainModeEntries))
    , WhiteBalanceWidth(m_features->Add<GenApi::IntegerNode>(828, "WhiteBalanceWidth"))
    , WhiteBalanceHeight(m_features->Add<GenApi::IntegerNode>(829, "WhiteBalanceHeight"))
    , WhiteBalanceOffsetX(m_features->Add<GenApi::IntegerNode>(830, "WhiteBalanceOffsetX"))
    , WhiteBalanceOffsetY(m_features->Add<GenApi::IntegerNode>(831, "WhiteBalanceOffsetY"))
    , WhiteBalanceCalibrate(m_features->Add<GenApi::CommandNode>(832, "WhiteBalanceCalibrate"))
    , WhiteBalanceStatus(m_features->Add<WhiteBalanceStatusEnums>(833, "WhiteBalanceStatus", WhiteBalanceStatusEntries))
    , WhiteBalanceStatusProgress(m_features->Add<GenApi::IntegerNode>(834, "WhiteBalanceStatusProgress"))
    , SensitivityMatching(m_features->Add<GenApi::BooleanNode>(835, "SensitivityMatching"))
    , SensorBitDepth(m_features->Add<SensorBitDepthEnums>(836, "SensorBitDepth", SensorBitDepthEntries))
    , FanEnabled(m_features->Add<GenApi::BooleanNode>(837, "FanEnabled"))
    , FanPercentage(m_features->Add<GenApi::IntegerNode>(838, "FanPercentage"))
    , FanSpeed(m_features->Add<GenApi::IntegerNode>(839, "FanSpeed"))
    , FanType(m_features->Add<FanTypeEnums>(840, "FanType", FanTypeEntries))
    , UserMode(m_features->Add<GenApi::StringNode>(841, "UserMode"))
    , UserModeUpdate(m_features->Add<GenApi::CommandNode>(842, "UserModeUpdate"))
    , AdvancedParameterSelector(m_features->Add<GenApi::IntegerNode>(843, "AdvancedParameterSelector"))
    , AdvancedParameter(m_features->Add<GenApi::IntegerNode>(844, "AdvancedParameter"))
    , AdvancedParameterSave(m_features->Add<GenApi::CommandNode>(845, "AdvancedParameterSave"))
    , ConfigurationInfo(m_features->Add<GenApi::IntegerNode>(846, "ConfigurationInfo"))
    , ConfigurationFactoryInfo(m_features->Add<GenApi::IntegerNode>(847, "ConfigurationFactoryInfo"))
    , SensorRegisterReadWriteMode(m_features->Add<SensorRegisterReadWriteModeEnums>(848, "SensorRegisterReadWriteMode", SensorRegisterReadWriteModeEntries))
    , SensorRegisterNonVolatileReadSelector(m_features->Add<GenApi::IntegerNode>(849, "SensorRegisterNonVolatileReadSelector"))
    , SensorRegisterNonVolatileListSize(m_features->Add<GenApi::IntegerNode>(850, "SensorRegisterNonVolatileListSize"))
    , SensorRegisterAddress(m_features->Add<GenApi::IntegerNode>(851, "SensorRegisterAddress"))
    , SensorRegisterSize(m_features->Add<GenApi::IntegerNode>(852, "SensorRegisterSize"))
    , SensorRegisterData(m_features->Add<GenApi::IntegerNode>(853, "SensorRegisterData"))
    , SensorRegisterRead(m_features->Add<GenApi::CommandNode>(854, "SensorRegisterRead"))
    , SensorRegisterWrite(m_features->Add<GenApi::CommandNode>(855, "SensorRegisterWrite"))
    , SensorRegisterRemove(m_features->Add<GenApi::CommandNode>(856, "SensorRegisterRemove"))
    , SensorRegisterRemoveAll(m_features->Add<GenApi::CommandNode>(857, "SensorRegisterRemoveAll"))
    , FPGA_RegisterAddress(m_features->Add<GenApi::IntegerNode>(858, "FPGA_RegisterAddress"))
    , FPGA_RegisterSize(m_features->Add<GenApi::IntegerNode>(859, "FPGA_RegisterSize"))
    , FPGA_RegisterData(m_features->Add<GenApi::IntegerNode>(860, "FPGA_RegisterData"))
    , FPGA_RegisterRead(m_features->Add<GenApi::CommandNode>(861, "FPGA_RegisterRead"))
    , FPGA_RegisterWrite(m_features->Add<GenApi::CommandNode>(862, "FPGA_RegisterWrite"))
    , UserSetLock(m_features->Add<GenApi::BooleanNode>(863, "UserSetLock"))
    , DefectPixelSaveAsFactoryDefault(m_features->Add<GenApi::CommandNode>(864, "DefectPixelSaveAsFactoryDefault"))
    , DeviceData(m_features->Add<GenApi::StringNode>(865, "DeviceData"))
    , DeviceDataIndex(m_features->Add<GenApi::IntegerNode>(866, "DeviceDataIndex"))
    , DeviceDataRestart(m_features->Add<GenApi::CommandNode>(867, "DeviceDataRestart"))
    , DeviceDataRW_Select(m_features->Add<DeviceDataRW_SelectEnums>(868, "DeviceDataRW_Select", DeviceDataRW_SelectEntries))
    , DeviceDataFinalWrite(m_features->Add<GenApi::CommandNode>(869, "DeviceDataFinalWrite"))
    , DeviceDataStatus(m_features->Add<DeviceDataStatusEnums>(870, "DeviceDataStatus", DeviceDataStatusEntries))
    , DefectPixelCorrectionEnable(m_features->Add<GenApi::BooleanNode>(871, "DefectPixelCorrectionEnable"))
    , DefectPixelTestMode(m_features->Add<DefectPixelTestModeEnums>(872, "DefectPixelTestMode", DefectPixelTestModeEntries))
    , MaxNumberOfDefects(m_features->Add<GenApi::IntegerNode>(873, "MaxNumberOfDefects"))
    , DefectPixelTotal(m_features->Add<GenApi::IntegerNode>(874, "DefectPixelTotal"))
    , DefectPixelSelect(m_features->Add<GenApi::IntegerNode>(875, "DefectPixelSelect"))
    , DefectPixelReadX(m_features->Add<GenApi::IntegerNode>(876, "DefectPixelReadX"))
    , DefectPixelReadY(m_features->Add<GenApi::IntegerNode>(877, "DefectPixelReadY"))
    , DefectPixelWriteX(m_features->Add<GenApi::IntegerNode>(878, "DefectPixelWriteX"))
    , DefectPixelWriteY(m_features->Add<GenApi::IntegerNode>(879, "DefectPixelWriteY"))
    , DefectPixelAdd(m_features->Add<GenApi::CommandNode>(880, "DefectPixelAdd"))
    , DefectPixelRemove(m_features->Add<GenApi::CommandNode>(881, "DefectPixelRemove"))
    , DefectPixelClearAll(m_features->Add<GenApi::CommandNode>(882, "DefectPixelClearAll"))
    , DefectPixelStatus(m_features->Add<DefectPixelStatusEnums>(883, "DefectPixelStatus", DefectPixelStatusEntries))
    , DefectPixelSave(m_features->Add<GenApi::CommandNode>(884, "DefectPixelSave"))
    , DefectPixelRestore(m_features->Add<GenApi::CommandNode>(885, "DefectPixelRestore"))
    , DefectPixelRestoreFactory(m_features->Add<GenApi::CommandNode>(886, "DefectPixelRestoreFactory"))
    , LF_FF_Correction(m_features->Add<GenApi::BooleanNode>(887, "LF_FF_Correction"))
    , LF_FF_ReferencePoint(m_features->Add<LF_FF_ReferencePointEnums>(888, "LF_FF_ReferencePoint", LF_FF_ReferencePointEntries))
    , LF_FF_SetSelectionMode(m_features->Add<LF_FF_SetSelectionModeEnums>(889, "LF_FF_SetSelectionMode", LF_FF_SetSelectionModeEntries))
    , LF_FF_ManualSetSelector(m_features->Add<GenApi::IntegerNode>(890, "LF_FF_ManualSetSelector"))
    , LF_FF_CalibrationROI(m_features->Add<LF_FF_CalibrationROIEnums>(891, "LF_FF_CalibrationROI", LF_FF_CalibrationROIEntries))
    , LF_FF_Calibrate(m_features->Add<GenApi::CommandNode>(892, "LF_FF_Calibrate"))
    , LF_FF_ResetCurrentSet(m_features->Add<GenApi::CommandNode>(893, "LF_FF_ResetCurrentSet"))
    , LF_FF_CalibrationStatus(m_features->Add<LF_FF_CalibrationStatusEnums>(894, "LF_FF_CalibrationStatus", LF_FF_CalibrationStatusEntries))
    , LF_FF_SequenceStartProgram(m_features->Add<GenApi::CommandNode>(895, "LF_FF_SequenceStartProgram"))
    , LF_FF_SequenceSet(m_features->Add<GenApi::IntegerNode>(896, "LF_FF_SequenceSet"))
    , LF_FF_SequenceStopProgram(m_features->Add<GenApi::CommandNode>(897, "LF_FF_SequenceStopProgram"))
    , LF_FF_SequenceStatus(m_features->Add<LF_FF_SequenceStatusEnums>(898, "LF_FF_SequenceStatus", LF_FF_SequenceStatusEntries))
    , LF_FF_SequenceTotal(m_features->Add<GenApi::IntegerNode>(899, "LF_FF_SequenceTotal"))
    , LF_FF_SequenceSave(m_features->Add<GenApi::CommandNode>(900, "LF_FF_SequenceSave"))
    , LF_FF_SequenceLoad(m_features->Add<GenApi::CommandNode>(901, "LF_FF_SequenceLoad"))
    , LF_FF_SequenceReset(m_features->Add<GenApi::CommandNode>(902, "LF_FF_SequenceReset"))
    , LF_FF_SequenceRepeat(m_features->Add<GenApi::BooleanNode>(903, "LF_FF_SequenceRepeat"))
    , LF_FF_SequenceReadCurrentSet(m_features->Add<GenApi::CommandNode>(904, "LF_FF_SequenceReadCurrentSet"))
    , LF_FF_SequenceIndexSelector(m_features->Add<GenApi::IntegerNode>(905, "LF_FF_SequenceIndexSelector"))
    , LF_FF_SequenceReadSelectedIndex(m_features->Add<GenApi::CommandNode>(906, "LF_FF_SequenceReadSelectedIndex"))
    , LF_FF_ViewCorrection(m_features->Add<GenApi::BooleanNode>(907, "LF_FF_ViewCorrection"))
    , LF_FF_ViewMetaData(m_features->Add<GenApi::BooleanNode>(908, "LF_FF_ViewMetaData"))
    , LF_FF_RawSetDataWriteStart(m_features->Add<GenApi::CommandNode>(909, "LF_FF_RawSetDataWriteStart"))
    , LF_FF_RawSetDataReadStart(m_features->Add<GenApi::CommandNode>(910, "LF_FF_RawSetDataReadStart"))
    , LF_FF_RawSetDataEnd(m_features->Add<GenApi::CommandNode>(911, "LF_FF_RawSetDataEnd"))
    , LF_FF_RawSetData(m_features->Add<GenApi::IntegerNode>(912, "LF_FF_RawSetData"))
    , LF_FF_RawSetDataTransferSize(m_features->Add<GenApi::IntegerNode>(913, "LF_FF_RawSetDataTransferSize"))
    , LF_FF_RawSetDataStatus(m_features->Add<LF_FF_RawSetDataStatusEnums>(914, "LF_FF_RawSetDataStatus", LF_FF_RawSetDataStatusEntries))
    , LUTSelection(m_features->Add<LUTSelectionEnums>(915, "LUTSelection", LUTSelectionEntries))
    , LUTStart(m_features->Add<GenApi::CommandNode>(916, "LUTStart"))
    , LUTEnd(m_features->Add<GenApi::CommandNode>(917, "LUTEnd"))
    , LUTStatus(m_features->Add<LUTStatusEnums>(918, "LUTStatus", LUTStatusEntries))
    , GammaFactor(m_features->Add<GenApi::FloatNode>(919, "GammaFactor"))
    , UserSetIsLocked(m_features->Add<GenApi::BooleanNode>(920, "UserSetIsLocked"))
    , UserSetRestoreCurrentSet(m_features->Add<GenApi::CommandNode>(921, "UserSetRestoreCurrentSet"))
    , SoftwareUpdateStatus(m_features->Add<SoftwareUpdateStatusEnums>(922, "SoftwareUpdateStatus", SoftwareUpdateStatusEntries))
    , CFG_FACTORY(m_features->Add<GenApi::BooleanNode>(923, "CFG_FACTORY"))
    , CFG_COLOR(m_features->Add<GenApi::BooleanNode>(924, "CFG_COLOR"))
    , CFG_LF_FFC(m_features->Add<GenApi::BooleanNode>(925, "CFG_LF_FFC"))
    , CFG_GAMMA(m_features->Add<GenApi::BooleanNode>(926, "CFG_GAMMA"))
    , AcquisitionFramePeriodRaw(m_features->Add<GenApi::IntegerNode>(927, "AcquisitionFramePeriodRaw"))
    , ExposureTimeRaw(m_features->Add<GenApi::IntegerNode>(928, "ExposureTimeRaw"))
    , FPGATemperatureRaw(m_features->Add<GenApi::IntegerNode>(929, "FPGATemperatureRaw"))
    , SensorTemperatureRaw(m_features->Add<GenApi::IntegerNode>(930, "SensorTemperatureRaw"))
    , GainRaw(m_features->Add<GenApi::IntegerNode>(931, "GainRaw"))
    , FlashStrobeDurationRaw(m_features->Add<GenApi::IntegerNode>(932, "FlashStrobeDurationRaw"))
    , FlashStrobeDelayRaw(m_features->Add<GenApi::IntegerNode>(933, "FlashStrobeDelayRaw"))
    , GammaFactorRaw(m_features->Add<GenApi::IntegerNode>(934, "GammaFactorRaw"))
    , WriteParamsLocked(m_features->Add<GenApi::IntegerNode>(935, "WriteParamsLocked"))
{}

// Defined here, where FeatureSet.h is included, because destroying the unique_ptr needs the
// complete type. The set goes after the feature members, which were initialised later and are
// destroyed first.
Camera::~Camera() = default;

// Gives the features their connection to the real camera: up to here they know their names alone.
// The steps run under one lock, so two threads that call this at once do so one after the other
// and neither binds while the other is still initialising.
void Camera::Init()
{
    std::lock_guard lock(m_features->initMutex);
    // Has to come first, since the node map is asked for in the next step. If it throws, the lock
    // is released, Bind is left out and the features stay as they were.
    CameraBase::Init();
    // Takes the address of what GetNodeMap returns, so the set points to that node map and doesn't
    // own it. A further Init binds again, to whatever node map is current then.
    m_features->Bind(&GetNodeMap());
}

} // namespace Vexmora
