// Written by scripts/generate from data/enumerations.tsv. Change the table, not this file.
#pragma once

#include <cstdint>

namespace Vexmora {

// The entries of a camera's enumeration features: TriggerModeEnums are those of Camera::TriggerMode.

enum AcquisitionModeEnums : int32_t {
    // The enumerations here are unscoped, so their entries land directly in namespace Vexmora and
    // convert to integers without a cast. The feature name in front of each entry keeps the many
    // Off, All and Line0 entries from colliding. The fixed int32_t base gives each type four bytes
    // and lets another header declare the type without listing its entries.
    AcquisitionMode_Continuous = 0,
    AcquisitionMode_SingleFrame = 1,
    AcquisitionMode_MultiFrame = 2,
};

// By GenICam convention a selector holds no state of its own: it says which instance a companion
// feature refers to. FrameActive here means "report on the frame-active signal", not that a frame
// is active, so the selector has to be written before the matching status is read.
enum AcquisitionStatusSelectorEnums : int32_t {
    AcquisitionStatusSelector_AcquisitionTriggerWait = 0,
    AcquisitionStatusSelector_AcquisitionActive = 1,
    AcquisitionStatusSelector_AcquisitionTransfer = 2,
    AcquisitionStatusSelector_FrameTriggerWait = 3,
    AcquisitionStatusSelector_FrameActive = 4,
    AcquisitionStatusSelector_ExposureActive = 5,
};

// Off, Once and Continuous are 0, 1 and 2 here and in the white balance, black level and gain
// automatics below. By GenICam convention Once adjusts until it converges and then falls back to
// Off, so reading Off after writing Once is a normal outcome. AutoExposureTargetGreyValueAuto
// breaks the numbering, with Continuous at 1.
enum ExposureAutoEnums : int32_t { ExposureAuto_Off = 0, ExposureAuto_Once = 1, ExposureAuto_Continuous = 2 };

// Timed takes the duration from the exposure time setting, while TriggerWidth lets the length of
// the trigger pulse decide it. Under TriggerWidth a configured exposure time therefore doesn't
// determine the length of the exposure.
enum ExposureModeEnums : int32_t { ExposureMode_Timed = 0, ExposureMode_TriggerWidth = 1 };

// Common uses one exposure time for all components. Individual gives each its own, and
// ExposureTimeSelector then says which one a write is meant for.
enum ExposureTimeModeEnums : int32_t { ExposureTimeMode_Common = 0, ExposureTimeMode_Individual = 1 };

// The entries and values match ChunkExposureTimeSelector one for one, Common at 0 up to Stage2 at
// 10. The two remain distinct types, so moving a value between them takes an explicit cast, and a
// change to one list has to be mirrored in the other to keep such a cast valid.
enum ExposureTimeSelectorEnums : int32_t {
    ExposureTimeSelector_Common = 0,
    ExposureTimeSelector_Red = 1,
    ExposureTimeSelector_Green = 2,
    ExposureTimeSelector_Blue = 3,
    ExposureTimeSelector_Cyan = 4,
    ExposureTimeSelector_Magenta = 5,
    ExposureTimeSelector_Yellow = 6,
    ExposureTimeSelector_Infrared = 7,
    ExposureTimeSelector_Ultraviolet = 8,
    ExposureTimeSelector_Stage1 = 9,
    ExposureTimeSelector_Stage2 = 10,
};

// Global exposes all rows over the same interval and Rolling exposes them one after another, which
// skews moving objects. GlobalReset starts the rows together but ends them in turn, so later rows
// collect light for longer unless the light itself is pulsed.
enum SensorShutterModeEnums : int32_t {
    SensorShutterMode_Global = 0,
    SensorShutterMode_Rolling = 1,
    SensorShutterMode_GlobalReset = 2,
};

// Two orders of these five conditions exist in this header. This one, with the levels first, is
// shared by the counter activations and LogicBlockLUTInputActivation. The timer, encoder,
// sequencer and transfer activations start with RisingEdge. Casting across the groups changes the
// meaning: RisingEdge is 3 here, and 3 there is LevelHigh. Convert by name, not by number.
enum TriggerActivationEnums : int32_t {
    TriggerActivation_LevelLow = 0,
    TriggerActivation_LevelHigh = 1,
    TriggerActivation_FallingEdge = 2,
    TriggerActivation_RisingEdge = 3,
    TriggerActivation_AnyEdge = 4,
};

// Off is 0 and On is 1, so the value reads correctly as a truth value. That doesn't hold for each
// On/Off pair in this header: DeviceLinkHeartbeatMode and DeviceLinkThroughputLimitMode have On at
// 0.
enum TriggerModeEnums : int32_t { TriggerMode_Off = 0, TriggerMode_On = 1 };

// Says how early a new trigger may arrive relative to the frame before it. Off accepts no overlap,
// ReadOut accepts a trigger while the previous frame is being read out, and PreviousFrame accepts
// one earlier still, during that frame's capture.
enum TriggerOverlapEnums : int32_t { TriggerOverlap_Off = 0, TriggerOverlap_ReadOut = 1, TriggerOverlap_PreviousFrame = 2 };

// The trigger mode, source, activation and overlap belong to the trigger chosen here. Select first
// and then write the others; with the order reversed, the settings go to whichever trigger was
// selected before.
enum TriggerSelectorEnums : int32_t {
    TriggerSelector_AcquisitionStart = 0,
    TriggerSelector_FrameStart = 1,
    TriggerSelector_FrameBurstStart = 2,
};

// Values 0 to 15 name the same signals as in CounterEventSource, CounterResetSource and
// CounterTriggerSource, but from 16 on the lists part: 16 is Action0 here and ExposureStart there.
// There is no Off entry, since TriggerMode does the switching off, and a zero-initialised value
// means Line0.
enum TriggerSourceEnums : int32_t {
    TriggerSource_Line0 = 0,
    TriggerSource_Line1 = 1,
    TriggerSource_Line2 = 2,
    TriggerSource_Line3 = 3,
    TriggerSource_UserOutput0 = 4,
    TriggerSource_UserOutput1 = 5,
    TriggerSource_UserOutput2 = 6,
    TriggerSource_UserOutput3 = 7,
    // Line number and value part ways here, because the four user outputs hold 4 to 7. Line3 is 3,
    // but Line4 is 8 and Line5 is 9. Adding a line index of 4 to TriggerSource_Line0 would give
    // UserOutput0. The counter source lists and LineSource have the same gap.
    TriggerSource_Line4 = 8,
    TriggerSource_Line5 = 9,
    TriggerSource_Counter0Start = 10,
    TriggerSource_Counter1Start = 11,
    TriggerSource_Counter0End = 12,
    TriggerSource_Counter1End = 13,
    TriggerSource_LogicBlock0 = 14,
    TriggerSource_LogicBlock1 = 15,
    TriggerSource_Action0 = 16,
    // With this source the trigger comes from a command issued by the host, not from a signal on a
    // pin, so TriggerActivation has no electrical edge or level to act on.
    TriggerSource_Software = 17,
};

// A single action exists here, although TimerTriggerSource, EncoderResetSource and
// TransferTriggerSource name Action0 to Action2. Action0 is 0 as a selector, but 16 as a trigger
// source and 38 as a timer trigger source.
enum ActionSelectorEnums : int32_t { ActionSelector_Action0 = 0 };

// In GigE Vision an action command is normally honoured while a controlling application holds the
// device. On lets the device act on such commands even without an open control channel.
enum ActionUnconditionalModeEnums : int32_t { ActionUnconditionalMode_Off = 0, ActionUnconditionalMode_On = 1 };

// Green has no entry, so a balance ratio can be addressed for red and blue only. Blue is therefore
// 1 here, while it is 3 in WhiteClipSelector and in ChunkGainSelector, where green sits in
// between.
enum BalanceRatioSelectorEnums : int32_t { BalanceRatioSelector_Red = 0, BalanceRatioSelector_Blue = 1 };

enum BalanceWhiteAutoEnums : int32_t { BalanceWhiteAuto_Off = 0, BalanceWhiteAuto_Once = 1, BalanceWhiteAuto_Continuous = 2 };

// Concerns the balance of black level between colour channels or taps, whereas BlackLevelAuto
// below drives the level itself. The values are the same, so a cast from the wrong one of the two
// compiles and goes unnoticed.
enum BlackLevelAutoBalanceEnums : int32_t {
    BlackLevelAutoBalance_Off = 0,
    BlackLevelAutoBalance_Once = 1,
    BlackLevelAutoBalance_Continuous = 2,
};

enum BlackLevelAutoEnums : int32_t { BlackLevelAuto_Off = 0, BlackLevelAuto_Once = 1, BlackLevelAuto_Continuous = 2 };

// All is 0, so a zero-initialised selector addresses the overall level. Analog and Digital split
// it by stage, a split that ChunkBlackLevelSelector doesn't offer.
enum BlackLevelSelectorEnums : int32_t {
    BlackLevelSelector_All = 0,
    BlackLevelSelector_Analog = 1,
    BlackLevelSelector_Digital = 2,
};

// The same division as for black level: this one evens out the gain between channels or taps, and
// GainAuto below adjusts the gain that sets image brightness.
enum GainAutoBalanceEnums : int32_t { GainAutoBalance_Off = 0, GainAutoBalance_Once = 1, GainAutoBalance_Continuous = 2 };

enum GainAutoEnums : int32_t { GainAuto_Off = 0, GainAuto_Once = 1, GainAuto_Continuous = 2 };

enum GainConversionEnums : int32_t { GainConversion_LCG = 0, GainConversion_HCG = 1 };

// The numbers are labels and not a scale from low to high gain: HighFullWell at 1 stands between
// MaximumFullWell and MaximumDynamicRange. Compare for equality rather than with less-than or
// greater-than.
enum GainModeEnums : int32_t {
    GainMode_MaximumFullWell = 0,
    GainMode_HighFullWell = 1,
    GainMode_MaximumDynamicRange = 2,
    GainMode_HighSensitivity = 3,
};

// Has the All entry alone, while ChunkGainSelector also lists Red, Green and Blue. All is 0 in
// both, so that is the one value with a counterpart in each.
enum GainSelectorEnums : int32_t { GainSelector_All = 0 };

// Progress and outcome share this one list. 0 and 1 are idle and started, 2 is the good result,
// and 3 and 4 name reasons for a failed one. A loop that waits for 2 alone would not end on a dark
// sensor, and a test for nonzero would take Started for a result.
enum WhiteBalanceStatusEnums : int32_t {
    WhiteBalanceStatus_WhiteBalanceIdle = 0,
    WhiteBalanceStatus_WhiteBalanceStarted = 1,
    WhiteBalanceStatus_WhiteBalanceCalibrateOK = 2,
    WhiteBalanceStatus_WhiteBalance_SensorTooDark = 3,
    WhiteBalanceStatus_WhiteBalance_ColorClipped = 4,
};

// Four ways of addressing share one numbering: everything at 0, RGB at 1 to 3, YUV at 4 to 6 and
// taps from 7. A tap number is thus the value minus 6, for example Tap2 at 8.
enum WhiteClipSelectorEnums : int32_t {
    WhiteClipSelector_All = 0,
    WhiteClipSelector_Red = 1,
    WhiteClipSelector_Green = 2,
    WhiteClipSelector_Blue = 3,
    WhiteClipSelector_Y = 4,
    WhiteClipSelector_U = 5,
    WhiteClipSelector_V = 6,
    WhiteClipSelector_Tap1 = 7,
    WhiteClipSelector_Tap2 = 8,
};

enum AutoAlgorithmSelectorEnums : int32_t { AutoAlgorithmSelector_Awb = 0, AutoAlgorithmSelector_Ae = 1 };

// Names the two quantities that automatic exposure can trade against each other. Raising gain
// amplifies noise along with the signal, and a longer exposure time adds motion blur.
enum AutoExposureControlPriorityEnums : int32_t {
    AutoExposureControlPriority_Gain = 0,
    AutoExposureControlPriority_ExposureTime = 1,
};

// Zero is AutoDetect and not Normal, which is 3. A zero-initialised setting therefore asks for
// detection, and code that wants the plain mode has to name it.
enum AutoExposureLightingModeEnums : int32_t {
    AutoExposureLightingMode_AutoDetect = 0,
    AutoExposureLightingMode_Backlight = 1,
    AutoExposureLightingMode_Frontlight = 2,
    AutoExposureLightingMode_Normal = 3,
};

// The modes differ in which part of the image the brightness is measured on. Average weighs the
// frame evenly, Spot and Partial look at a limited area, and CenterWeighted favours the middle, so
// one scene can lead to different exposures under each.
enum AutoExposureMeteringModeEnums : int32_t {
    AutoExposureMeteringMode_Average = 0,
    AutoExposureMeteringMode_Spot = 1,
    AutoExposureMeteringMode_Partial = 2,
    AutoExposureMeteringMode_CenterWeighted = 3,
    AutoExposureMeteringMode_HistgramPeak = 4,
};

// There is no Once here, which moves Continuous to 1. A cast from ExposureAuto_Continuous, which
// is 2, gives a value with no entry in this enumeration.
enum AutoExposureTargetGreyValueAutoEnums : int32_t {
    AutoExposureTargetGreyValueAuto_Off = 0,
    AutoExposureTargetGreyValueAuto_Continuous = 1,
};

enum BalanceWhiteAutoProfileEnums : int32_t { BalanceWhiteAutoProfile_Indoor = 0, BalanceWhiteAutoProfile_Outdoor = 1 };

// The values don't rise with bandwidth. Camera Link carries 24 bits per clock in Base, 48 in
// Medium and 64 in Full, yet DualBase at 3 is two Base links, 48 bits together. EightyBit at 4 is
// the widest.
enum ClConfigurationEnums : int32_t {
    ClConfiguration_Base = 0,
    ClConfiguration_Medium = 1,
    ClConfiguration_Full = 2,
    ClConfiguration_DualBase = 3,
    ClConfiguration_EightyBit = 4,
};

// The stored value is the number of slots minus one: Three is 2. Add one before using it as a
// divisor or a count.
enum ClTimeSlotsCountEnums : int32_t { ClTimeSlotsCount_One = 0, ClTimeSlotsCount_Two = 1, ClTimeSlotsCount_Three = 2 };

// The Chunk enumerations describe metadata that travels with an image, as opposed to the live
// setting of the camera. Several of them have a twin without the prefix, and the twins don't all
// share the same entries or numbers, so check each pair before casting.
enum ChunkBlackLevelSelectorEnums : int32_t { ChunkBlackLevelSelector_All = 0 };

// Lists three counters, while CounterSelector has two. Counter2 at 2 has no counterpart there.
enum ChunkCounterSelectorEnums : int32_t {
    ChunkCounterSelector_Counter0 = 0,
    ChunkCounterSelector_Counter1 = 1,
    ChunkCounterSelector_Counter2 = 2,
};

enum ChunkEncoderSelectorEnums : int32_t {
    ChunkEncoderSelector_Encoder0 = 0,
    ChunkEncoderSelector_Encoder1 = 1,
    ChunkEncoderSelector_Encoder2 = 2,
};

// Entries and values equal those of EncoderStatus. By GenICam convention Idle means that the
// encoder isn't active and Static that it is active but hasn't moved within its timeout, so the
// two shouldn't be treated as one "not moving" state.
enum ChunkEncoderStatusEnums : int32_t {
    ChunkEncoderStatus_EncoderUp = 0,
    ChunkEncoderStatus_EncoderDown = 1,
    ChunkEncoderStatus_EncoderIdle = 2,
    ChunkEncoderStatus_EncoderStatic = 3,
};

enum ChunkExposureTimeSelectorEnums : int32_t {
    ChunkExposureTimeSelector_Common = 0,
    ChunkExposureTimeSelector_Red = 1,
    ChunkExposureTimeSelector_Green = 2,
    ChunkExposureTimeSelector_Blue = 3,
    ChunkExposureTimeSelector_Cyan = 4,
    ChunkExposureTimeSelector_Magenta = 5,
    ChunkExposureTimeSelector_Yellow = 6,
    ChunkExposureTimeSelector_Infrared = 7,
    ChunkExposureTimeSelector_Ultraviolet = 8,
    ChunkExposureTimeSelector_Stage1 = 9,
    ChunkExposureTimeSelector_Stage2 = 10,
};

// Adds the colour channels that GainSelector lacks. Values 1 to 3 have no matching entry there, so
// a selector read from chunk data can't be cast back in general.
enum ChunkGainSelectorEnums : int32_t {
    ChunkGainSelector_All = 0,
    ChunkGainSelector_Red = 1,
    ChunkGainSelector_Green = 2,
    ChunkGainSelector_Blue = 3,
};

// Identical in order and value to ImageComponentSelector, from Intensity at 0 to Scatter at 7.
// ComponentSelector is a different list despite its similar name: Disparity is 5 here and 2 there.
enum ChunkImageComponentEnums : int32_t {
    ChunkImageComponent_Intensity = 0,
    ChunkImageComponent_Color = 1,
    ChunkImageComponent_Infrared = 2,
    ChunkImageComponent_Ultraviolet = 3,
    ChunkImageComponent_Range = 4,
    ChunkImageComponent_Disparity = 5,
    ChunkImageComponent_Confidence = 6,
    ChunkImageComponent_Scatter = 7,
};

// This list has its own short numbering, unrelated to PixelFormatInfoSelector: Mono8 is 0 here and
// 3 there. The Bayer entries also run GR, RG, GB, BG, an order used by neither
// PixelFormatInfoSelector nor PixelColorFilter. Map between them by name.
enum ChunkPixelFormatEnums : int32_t {
    ChunkPixelFormat_Mono8 = 0,
    ChunkPixelFormat_Mono12Packed = 1,
    ChunkPixelFormat_Mono16 = 2,
    ChunkPixelFormat_RGB8Packed = 3,
    ChunkPixelFormat_YUV422Packed = 4,
    ChunkPixelFormat_BayerGR8 = 5,
    ChunkPixelFormat_BayerRG8 = 6,
    ChunkPixelFormat_BayerGB8 = 7,
    ChunkPixelFormat_BayerBG8 = 8,
    ChunkPixelFormat_YCbCr601_422_8_CbYCrY = 9,
};

// An image comes from one particular region, and there is no All entry. In RegionSelector the
// value 3 is All, so a range check written for that list would let one value too many through
// here.
enum ChunkRegionIDEnums : int32_t { ChunkRegionID_Region0 = 0, ChunkRegionID_Region1 = 1, ChunkRegionID_Region2 = 2 };

// Rotations come first and translations follow, so the axis is the value modulo 3 and the kind is
// the value divided by 3: TranslationY is 4, which gives axis 1 and kind 1. The transform selector
// below is laid out the same way.
enum ChunkScan3dCoordinateReferenceSelectorEnums : int32_t {
    ChunkScan3dCoordinateReferenceSelector_RotationX = 0,
    ChunkScan3dCoordinateReferenceSelector_RotationY = 1,
    ChunkScan3dCoordinateReferenceSelector_RotationZ = 2,
    ChunkScan3dCoordinateReferenceSelector_TranslationX = 3,
    ChunkScan3dCoordinateReferenceSelector_TranslationY = 4,
    ChunkScan3dCoordinateReferenceSelector_TranslationZ = 5,
};

// The axes have neutral letters because their meaning depends on the coordinate system. In a
// Cartesian system A, B and C are x, y and z; in spherical and cylindrical systems some of them
// are angles. Read the system along with the coordinate before doing arithmetic on it.
enum ChunkScan3dCoordinateSelectorEnums : int32_t {
    ChunkScan3dCoordinateSelector_CoordinateA = 0,
    ChunkScan3dCoordinateSelector_CoordinateB = 1,
    ChunkScan3dCoordinateSelector_CoordinateC = 2,
};

enum ChunkScan3dCoordinateSystemEnums : int32_t {
    ChunkScan3dCoordinateSystem_Cartesian = 0,
    ChunkScan3dCoordinateSystem_Spherical = 1,
    ChunkScan3dCoordinateSystem_Cylindrical = 2,
};

// Anchor gives points relative to the device's own reference, and Transformed gives them after the
// configured rotation and translation. Applying the transform again to points already marked
// Transformed would move them twice.
enum ChunkScan3dCoordinateSystemReferenceEnums : int32_t {
    ChunkScan3dCoordinateSystemReference_Anchor = 0,
    ChunkScan3dCoordinateSystemReference_Transformed = 1,
};

// Has the same six entries as the reference selector above. The transform holds the parameters
// applied to the points, while the reference describes the pose of the coordinate system, so equal
// numbers here don't make the two interchangeable.
enum ChunkScan3dCoordinateTransformSelectorEnums : int32_t {
    ChunkScan3dCoordinateTransformSelector_RotationX = 0,
    ChunkScan3dCoordinateTransformSelector_RotationY = 1,
    ChunkScan3dCoordinateTransformSelector_RotationZ = 2,
    ChunkScan3dCoordinateTransformSelector_TranslationX = 3,
    ChunkScan3dCoordinateTransformSelector_TranslationY = 4,
    ChunkScan3dCoordinateTransformSelector_TranslationZ = 5,
};

// Inch is 1 in this list but 2 in Scan3dDistanceUnit, where 1 is Meter. A plain cast would turn
// inches into metres, a factor of about 39, so translate by name.
enum ChunkScan3dDistanceUnitEnums : int32_t { ChunkScan3dDistanceUnit_Millimeter = 0, ChunkScan3dDistanceUnit_Inch = 1 };

// Same entries and values as Scan3dOutputMode. After the two ABC modes the list runs in pairs,
// with the plain mode on an odd value and its Linescan variant one higher: CalibratedC is 5 and
// CalibratedC_Linescan is 6. The letters say which coordinates are delivered, so C modes carry one
// value per point and AC modes two.
enum ChunkScan3dOutputModeEnums : int32_t {
    ChunkScan3dOutputMode_UncalibratedC = 0,
    ChunkScan3dOutputMode_CalibratedABC_Grid = 1,
    ChunkScan3dOutputMode_CalibratedABC_PointCloud = 2,
    ChunkScan3dOutputMode_CalibratedAC = 3,
    ChunkScan3dOutputMode_CalibratedAC_Linescan = 4,
    ChunkScan3dOutputMode_CalibratedC = 5,
    ChunkScan3dOutputMode_CalibratedC_Linescan = 6,
    ChunkScan3dOutputMode_RectifiedC = 7,
    ChunkScan3dOutputMode_RectifiedC_Linescan = 8,
    ChunkScan3dOutputMode_DisparityC = 9,
    ChunkScan3dOutputMode_DisparityC_Linescan = 10,
};

// Picks the piece of metadata that the companion chunk settings apply to, so enabling several
// items takes one select-and-enable round for each. The values identify items and shouldn't be
// used as offsets into the chunk data.
enum ChunkSelectorEnums : int32_t {
    ChunkSelector_Image = 0,
    ChunkSelector_CRC = 1,
    ChunkSelector_FrameID = 2,
    ChunkSelector_OffsetX = 3,
    ChunkSelector_OffsetY = 4,
    ChunkSelector_Width = 5,
    ChunkSelector_Height = 6,
    ChunkSelector_ExposureTime = 7,
    ChunkSelector_Gain = 8,
    ChunkSelector_BlackLevel = 9,
    ChunkSelector_PixelFormat = 10,
    ChunkSelector_SequencerSetActive = 11,
    ChunkSelector_Timestamp = 12,
    ChunkSelector_SerialData = 13,
    ChunkSelector_LineStatusAll = 14,
    ChunkSelector_ExposureEndLineStatusAll = 15,
    ChunkSelector_CompressionMode = 16,
    ChunkSelector_CompressionRatio = 17,
    ChunkSelector_CurrentDatarate = 18,
};

// Sources count from Source0 here, whereas SourceSelector names its entries Sensor1 and Sensor2.
// The values line up from 0, but the digits in the names differ by one.
enum ChunkSourceIDEnums : int32_t { ChunkSourceID_Source0 = 0, ChunkSourceID_Source1 = 1, ChunkSourceID_Source2 = 2 };

enum ChunkTimerSelectorEnums : int32_t {
    ChunkTimerSelector_Timer0 = 0,
    ChunkTimerSelector_Timer1 = 1,
    ChunkTimerSelector_Timer2 = 2,
};

// Value 3 is Stream3 here, while in TransferSelector it is All. Casting the stream of a received
// image into that selector would address all the streams at once.
enum ChunkTransferStreamIDEnums : int32_t {
    ChunkTransferStreamID_Stream0 = 0,
    ChunkTransferStreamID_Stream1 = 1,
    ChunkTransferStreamID_Stream2 = 2,
    ChunkTransferStreamID_Stream3 = 3,
};

// CoaXPress names give the speed grade after CXP and the number of connections after X, so
// CXP12_X4 is four links of the fastest grade listed here. This list has no single-connection
// entry, which puts each value one below its namesake in ConnectionConfig: CXP12_X4 is 7 here and
// 8 there.
enum ConnectionConfigDefaultEnums : int32_t {
    ConnectionConfigDefault_CXP3_X2 = 0,
    ConnectionConfigDefault_CXP6_X2 = 1,
    ConnectionConfigDefault_CXP10_X2 = 2,
    ConnectionConfigDefault_CXP12_X2 = 3,
    ConnectionConfigDefault_CXP3_X4 = 4,
    ConnectionConfigDefault_CXP6_X4 = 5,
    ConnectionConfigDefault_CXP10_X4 = 6,
    ConnectionConfigDefault_CXP12_X4 = 7,
};

// CXP3_X1 takes the value 0 and moves the rest up by one compared with ConnectionConfigDefault. To
// go from a default to a configuration, add one or match by name; copying the number turns CXP6_X2
// into CXP3_X2.
enum ConnectionConfigEnums : int32_t {
    ConnectionConfig_CXP3_X1 = 0,
    ConnectionConfig_CXP3_X2 = 1,
    ConnectionConfig_CXP6_X2 = 2,
    ConnectionConfig_CXP10_X2 = 3,
    ConnectionConfig_CXP12_X2 = 4,
    ConnectionConfig_CXP3_X4 = 5,
    ConnectionConfig_CXP6_X4 = 6,
    ConnectionConfig_CXP10_X4 = 7,
    ConnectionConfig_CXP12_X4 = 8,
};

enum CxpConnectionTestModeEnums : int32_t { CxpConnectionTestMode_Off = 0, CxpConnectionTestMode_Mode1 = 1 };

// After Auto the list is a regular grid: five speeds (1, 2, 3, 5, 6) for each width from 1 to 6.
// The value is 1 + 5 * (width - 1) + the position of the speed. CXP5_X4 is 1 + 15 + 3 = 19. There
// is no CXP4, so speed 5 is at position 3.
enum CxpLinkConfigurationEnums : int32_t {
    CxpLinkConfiguration_Auto = 0,
    CxpLinkConfiguration_CXP1_X1 = 1,
    CxpLinkConfiguration_CXP2_X1 = 2,
    CxpLinkConfiguration_CXP3_X1 = 3,
    CxpLinkConfiguration_CXP5_X1 = 4,
    CxpLinkConfiguration_CXP6_X1 = 5,
    CxpLinkConfiguration_CXP1_X2 = 6,
    CxpLinkConfiguration_CXP2_X2 = 7,
    CxpLinkConfiguration_CXP3_X2 = 8,
    CxpLinkConfiguration_CXP5_X2 = 9,
    CxpLinkConfiguration_CXP6_X2 = 10,
    CxpLinkConfiguration_CXP1_X3 = 11,
    CxpLinkConfiguration_CXP2_X3 = 12,
    CxpLinkConfiguration_CXP3_X3 = 13,
    CxpLinkConfiguration_CXP5_X3 = 14,
    CxpLinkConfiguration_CXP6_X3 = 15,
    CxpLinkConfiguration_CXP1_X4 = 16,
    CxpLinkConfiguration_CXP2_X4 = 17,
    CxpLinkConfiguration_CXP3_X4 = 18,
    CxpLinkConfiguration_CXP5_X4 = 19,
    CxpLinkConfiguration_CXP6_X4 = 20,
    CxpLinkConfiguration_CXP1_X5 = 21,
    CxpLinkConfiguration_CXP2_X5 = 22,
    CxpLinkConfiguration_CXP3_X5 = 23,
    CxpLinkConfiguration_CXP5_X5 = 24,
    CxpLinkConfiguration_CXP6_X5 = 25,
    CxpLinkConfiguration_CXP1_X6 = 26,
    CxpLinkConfiguration_CXP2_X6 = 27,
    CxpLinkConfiguration_CXP3_X6 = 28,
    CxpLinkConfiguration_CXP5_X6 = 29,
    CxpLinkConfiguration_CXP6_X6 = 30,
};

// The same grid without Auto, so it starts at 0 and each value is one below that of
// CxpLinkConfiguration: CXP5_X4 is 18 here and 19 there. A preference that is copied over as a
// number would pick the neighbouring entry.
enum CxpLinkConfigurationPreferredEnums : int32_t {
    CxpLinkConfigurationPreferred_CXP1_X1 = 0,
    CxpLinkConfigurationPreferred_CXP2_X1 = 1,
    CxpLinkConfigurationPreferred_CXP3_X1 = 2,
    CxpLinkConfigurationPreferred_CXP5_X1 = 3,
    CxpLinkConfigurationPreferred_CXP6_X1 = 4,
    CxpLinkConfigurationPreferred_CXP1_X2 = 5,
    CxpLinkConfigurationPreferred_CXP2_X2 = 6,
    CxpLinkConfigurationPreferred_CXP3_X2 = 7,
    CxpLinkConfigurationPreferred_CXP5_X2 = 8,
    CxpLinkConfigurationPreferred_CXP6_X2 = 9,
    CxpLinkConfigurationPreferred_CXP1_X3 = 10,
    CxpLinkConfigurationPreferred_CXP2_X3 = 11,
    CxpLinkConfigurationPreferred_CXP3_X3 = 12,
    CxpLinkConfigurationPreferred_CXP5_X3 = 13,
    CxpLinkConfigurationPreferred_CXP6_X3 = 14,
    CxpLinkConfigurationPreferred_CXP1_X4 = 15,
    CxpLinkConfigurationPreferred_CXP2_X4 = 16,
    CxpLinkConfigurationPreferred_CXP3_X4 = 17,
    CxpLinkConfigurationPreferred_CXP5_X4 = 18,
    CxpLinkConfigurationPreferred_CXP6_X4 = 19,
    CxpLinkConfigurationPreferred_CXP1_X5 = 20,
    CxpLinkConfigurationPreferred_CXP2_X5 = 21,
    CxpLinkConfigurationPreferred_CXP3_X5 = 22,
    CxpLinkConfigurationPreferred_CXP5_X5 = 23,
    CxpLinkConfigurationPreferred_CXP6_X5 = 24,
    CxpLinkConfigurationPreferred_CXP1_X6 = 25,
    CxpLinkConfigurationPreferred_CXP2_X6 = 26,
    CxpLinkConfigurationPreferred_CXP3_X6 = 27,
    CxpLinkConfigurationPreferred_CXP5_X6 = 28,
    CxpLinkConfigurationPreferred_CXP6_X6 = 29,
};

// The grid again, moved up by None and Pending: CXP5_X4 is 20, against 19 in CxpLinkConfiguration
// and 18 in the preferred list. To check that a requested link came up, subtract one from this
// value or compare names. Values 0 and 1 mean that there is no configuration to compare yet.
enum CxpLinkConfigurationStatusEnums : int32_t {
    CxpLinkConfigurationStatus_None = 0,
    CxpLinkConfigurationStatus_Pending = 1,
    CxpLinkConfigurationStatus_CXP1_X1 = 2,
    CxpLinkConfigurationStatus_CXP2_X1 = 3,
    CxpLinkConfigurationStatus_CXP3_X1 = 4,
    CxpLinkConfigurationStatus_CXP5_X1 = 5,
    CxpLinkConfigurationStatus_CXP6_X1 = 6,
    CxpLinkConfigurationStatus_CXP1_X2 = 7,
    CxpLinkConfigurationStatus_CXP2_X2 = 8,
    CxpLinkConfigurationStatus_CXP3_X2 = 9,
    CxpLinkConfigurationStatus_CXP5_X2 = 10,
    CxpLinkConfigurationStatus_CXP6_X2 = 11,
    CxpLinkConfigurationStatus_CXP1_X3 = 12,
    CxpLinkConfigurationStatus_CXP2_X3 = 13,
    CxpLinkConfigurationStatus_CXP3_X3 = 14,
    CxpLinkConfigurationStatus_CXP5_X3 = 15,
    CxpLinkConfigurationStatus_CXP6_X3 = 16,
    CxpLinkConfigurationStatus_CXP1_X4 = 17,
    CxpLinkConfigurationStatus_CXP2_X4 = 18,
    CxpLinkConfigurationStatus_CXP3_X4 = 19,
    CxpLinkConfigurationStatus_CXP5_X4 = 20,
    CxpLinkConfigurationStatus_CXP6_X4 = 21,
    CxpLinkConfigurationStatus_CXP1_X5 = 22,
    CxpLinkConfigurationStatus_CXP2_X5 = 23,
    CxpLinkConfigurationStatus_CXP3_X5 = 24,
    CxpLinkConfigurationStatus_CXP5_X5 = 25,
    CxpLinkConfigurationStatus_CXP6_X5 = 26,
    CxpLinkConfigurationStatus_CXP1_X6 = 27,
    CxpLinkConfigurationStatus_CXP2_X6 = 28,
    CxpLinkConfigurationStatus_CXP3_X6 = 29,
    CxpLinkConfigurationStatus_CXP5_X6 = 30,
    CxpLinkConfigurationStatus_CXP6_X6 = 31,
};

// Zero is Auto and not Off. Power over the coaxial cable can also be absent because protection has
// tripped, so a test for Off alone doesn't cover each unpowered case.
enum CxpPoCxpStatusEnums : int32_t { CxpPoCxpStatus_Auto = 0, CxpPoCxpStatus_Off = 1, CxpPoCxpStatus_Tripped = 2 };

// NormalOperatingMode at 0 is the state without a test. The tests come in pairs of CXP3 and CXP6
// for widths 1, 2 and 4, so an odd value is CXP3 and an even one above 0 is CXP6. There is no
// width 3.
enum ElectricalCompliancyTestEnums : int32_t {
    ElectricalCompliancyTest_NormalOperatingMode = 0,
    ElectricalCompliancyTest_CXP3_X1 = 1,
    ElectricalCompliancyTest_CXP6_X1 = 2,
    ElectricalCompliancyTest_CXP3_X2 = 3,
    ElectricalCompliancyTest_CXP6_X2 = 4,
    ElectricalCompliancyTest_CXP3_X4 = 5,
    ElectricalCompliancyTest_CXP6_X4 = 6,
};

enum TestModeEnums : int32_t { TestMode_Off = 0, TestMode_Mode1 = 1 };

enum ColorTransformationSelectorEnums : int32_t {
    ColorTransformationSelector_RGBtoRGB = 0,
    ColorTransformationSelector_RGBtoYUV = 1,
};

// A 3 by 3 matrix in row order followed by a column of offsets. Gain with row r and column c has
// the value 3 * r + c, so Gain12 is 3 + 2 = 5, and Offset with row r is 9 + r. Each output channel
// is its row of gains times the input channels, plus its offset. Swapping the two digits would
// transpose the matrix.
enum ColorTransformationValueSelectorEnums : int32_t {
    ColorTransformationValueSelector_Gain00 = 0,
    ColorTransformationValueSelector_Gain01 = 1,
    ColorTransformationValueSelector_Gain02 = 2,
    ColorTransformationValueSelector_Gain10 = 3,
    ColorTransformationValueSelector_Gain11 = 4,
    ColorTransformationValueSelector_Gain12 = 5,
    ColorTransformationValueSelector_Gain20 = 6,
    ColorTransformationValueSelector_Gain21 = 7,
    ColorTransformationValueSelector_Gain22 = 8,
    ColorTransformationValueSelector_Offset0 = 9,
    ColorTransformationValueSelector_Offset1 = 10,
    ColorTransformationValueSelector_Offset2 = 11,
};

// Entries 1 to 6 rise in colour temperature, from 2800 K to 8000 K, so neighbouring values are
// neighbouring lights. General at 0 and Custom at 7 stand outside that scale and must be kept out
// of any nearest-temperature search.
enum RgbTransformLightSourceEnums : int32_t {
    RgbTransformLightSource_General = 0,
    RgbTransformLightSource_Tungsten2800K = 1,
    RgbTransformLightSource_WarmFluorescent3000K = 2,
    RgbTransformLightSource_CoolFluorescent4000K = 3,
    RgbTransformLightSource_Daylight5000K = 4,
    RgbTransformLightSource_Cloudy6500K = 5,
    RgbTransformLightSource_Shade8000K = 6,
    RgbTransformLightSource_Custom = 7,
};

enum CounterEventActivationEnums : int32_t {
    CounterEventActivation_LevelLow = 0,
    CounterEventActivation_LevelHigh = 1,
    CounterEventActivation_FallingEdge = 2,
    CounterEventActivation_RisingEdge = 3,
    CounterEventActivation_AnyEdge = 4,
};

// MHzTick at 19 exists in this list alone and pushes Off to 20. In CounterResetSource and
// CounterTriggerSource Off is 19, so an Off copied from those would make the counter count clock
// ticks. Off isn't zero in any of the three, and a zero-initialised source means Line0.
enum CounterEventSourceEnums : int32_t {
    CounterEventSource_Line0 = 0,
    CounterEventSource_Line1 = 1,
    CounterEventSource_Line2 = 2,
    CounterEventSource_Line3 = 3,
    CounterEventSource_UserOutput0 = 4,
    CounterEventSource_UserOutput1 = 5,
    CounterEventSource_UserOutput2 = 6,
    CounterEventSource_UserOutput3 = 7,
    CounterEventSource_Line4 = 8,
    CounterEventSource_Line5 = 9,
    CounterEventSource_Counter0Start = 10,
    CounterEventSource_Counter1Start = 11,
    CounterEventSource_Counter0End = 12,
    CounterEventSource_Counter1End = 13,
    CounterEventSource_LogicBlock0 = 14,
    CounterEventSource_LogicBlock1 = 15,
    CounterEventSource_ExposureStart = 16,
    CounterEventSource_ExposureEnd = 17,
    CounterEventSource_FrameTriggerWait = 18,
    CounterEventSource_MHzTick = 19,
    CounterEventSource_Off = 20,
};

enum CounterResetActivationEnums : int32_t {
    CounterResetActivation_LevelLow = 0,
    CounterResetActivation_LevelHigh = 1,
    CounterResetActivation_FallingEdge = 2,
    CounterResetActivation_RisingEdge = 3,
    CounterResetActivation_AnyEdge = 4,
};

// Entry for entry the same as CounterTriggerSource. Both lack the clock tick of
// CounterEventSource, so Off here is 19.
enum CounterResetSourceEnums : int32_t {
    CounterResetSource_Line0 = 0,
    CounterResetSource_Line1 = 1,
    CounterResetSource_Line2 = 2,
    CounterResetSource_Line3 = 3,
    CounterResetSource_UserOutput0 = 4,
    CounterResetSource_UserOutput1 = 5,
    CounterResetSource_UserOutput2 = 6,
    CounterResetSource_UserOutput3 = 7,
    CounterResetSource_Line4 = 8,
    CounterResetSource_Line5 = 9,
    CounterResetSource_Counter0Start = 10,
    CounterResetSource_Counter1Start = 11,
    CounterResetSource_Counter0End = 12,
    CounterResetSource_Counter1End = 13,
    CounterResetSource_LogicBlock0 = 14,
    CounterResetSource_LogicBlock1 = 15,
    CounterResetSource_ExposureStart = 16,
    CounterResetSource_ExposureEnd = 17,
    CounterResetSource_FrameTriggerWait = 18,
    CounterResetSource_Off = 19,
};

// For both entries the value equals the counter number. In the source lists the same counters
// appear as separate start and end signals, from 10 to 13, with the two starts ahead of the two
// ends.
enum CounterSelectorEnums : int32_t { CounterSelector_Counter0 = 0, CounterSelector_Counter1 = 1 };

// Values 0 to 3 describe the same stages as TimerStatus. Overflow at 4 has no timer counterpart:
// it ends a count too, so code waiting for Completed has to look for it as well.
enum CounterStatusEnums : int32_t {
    CounterStatus_CounterIdle = 0,
    CounterStatus_CounterTriggerWait = 1,
    CounterStatus_CounterActive = 2,
    CounterStatus_CounterCompleted = 3,
    CounterStatus_CounterOverflow = 4,
};

enum CounterTriggerActivationEnums : int32_t {
    CounterTriggerActivation_LevelLow = 0,
    CounterTriggerActivation_LevelHigh = 1,
    CounterTriggerActivation_FallingEdge = 2,
    CounterTriggerActivation_RisingEdge = 3,
    CounterTriggerActivation_AnyEdge = 4,
};

// This signal starts a counter, as opposed to the one that is counted (CounterEventSource) or the
// one that clears it (CounterResetSource). The three are set separately, and a level or edge from
// CounterTriggerActivation belongs to this one.
enum CounterTriggerSourceEnums : int32_t {
    CounterTriggerSource_Line0 = 0,
    CounterTriggerSource_Line1 = 1,
    CounterTriggerSource_Line2 = 2,
    CounterTriggerSource_Line3 = 3,
    CounterTriggerSource_UserOutput0 = 4,
    CounterTriggerSource_UserOutput1 = 5,
    CounterTriggerSource_UserOutput2 = 6,
    CounterTriggerSource_UserOutput3 = 7,
    CounterTriggerSource_Line4 = 8,
    CounterTriggerSource_Line5 = 9,
    CounterTriggerSource_Counter0Start = 10,
    CounterTriggerSource_Counter1Start = 11,
    CounterTriggerSource_Counter0End = 12,
    CounterTriggerSource_Counter1End = 13,
    CounterTriggerSource_LogicBlock0 = 14,
    CounterTriggerSource_LogicBlock1 = 15,
    CounterTriggerSource_ExposureStart = 16,
    CounterTriggerSource_ExposureEnd = 17,
    CounterTriggerSource_FrameTriggerWait = 18,
    CounterTriggerSource_Off = 19,
};

// The value is the logic level at which the strobe is on: 0 for low, 1 for high. A
// zero-initialised setting is thus active low, which leaves a lamp wired for active high lit
// between flashes.
enum FlashStrobeActiveStateEnums : int32_t { FlashStrobeActiveState_ActiveLow = 0, FlashStrobeActiveState_ActiveHigh = 1 };

enum FlashStrobeModeEnums : int32_t {
    FlashStrobeMode_Disabled = 0,
    FlashStrobeMode_Automatic = 1,
    FlashStrobeMode_Programmed = 2,
};

enum TimerSelectorEnums : int32_t { TimerSelector_Timer0 = 0, TimerSelector_Timer1 = 1, TimerSelector_Timer2 = 2 };

// The same four stages, with the same values, as the first four of CounterStatus.
enum TimerStatusEnums : int32_t {
    TimerStatus_TimerIdle = 0,
    TimerStatus_TimerTriggerWait = 1,
    TimerStatus_TimerActive = 2,
    TimerStatus_TimerCompleted = 3,
};

// This order begins with the edges, unlike TriggerActivation: RisingEdge is 0 here and 3 there,
// and LevelLow is 4 here and 0 there. EncoderResetActivation, SequencerTriggerActivation and
// TransferTriggerActivation use the order shown here.
enum TimerTriggerActivationEnums : int32_t {
    TimerTriggerActivation_RisingEdge = 0,
    TimerTriggerActivation_FallingEdge = 1,
    TimerTriggerActivation_AnyEdge = 2,
    TimerTriggerActivation_LevelHigh = 3,
    TimerTriggerActivation_LevelLow = 4,
};

// Off is 0 in this list, so a zero-initialised timer has no trigger, in contrast to the counter
// sources, where 0 is Line0. The numbering follows neither TriggerSource nor the counter lists,
// and no range of it can be shared with them.
enum TimerTriggerSourceEnums : int32_t {
    TimerTriggerSource_Off = 0,
    TimerTriggerSource_AcquisitionTrigger = 1,
    TimerTriggerSource_AcquisitionStart = 2,
    TimerTriggerSource_AcquisitionEnd = 3,
    TimerTriggerSource_FrameTrigger = 4,
    TimerTriggerSource_FrameStart = 5,
    TimerTriggerSource_FrameEnd = 6,
    TimerTriggerSource_FrameBurstStart = 7,
    TimerTriggerSource_FrameBurstEnd = 8,
    // These three entries concern a line of the image, as in a line-scan acquisition. They are
    // unrelated to the input pins Line0 to Line2 that follow at 14 to 16.
    TimerTriggerSource_LineTrigger = 9,
    TimerTriggerSource_LineStart = 10,
    TimerTriggerSource_LineEnd = 11,
    TimerTriggerSource_ExposureStart = 12,
    TimerTriggerSource_ExposureEnd = 13,
    TimerTriggerSource_Line0 = 14,
    TimerTriggerSource_Line1 = 15,
    TimerTriggerSource_Line2 = 16,
    TimerTriggerSource_UserOutput0 = 17,
    TimerTriggerSource_UserOutput1 = 18,
    TimerTriggerSource_UserOutput2 = 19,
    // The starts are grouped ahead of the ends, here for counters and below for timers. For a
    // given index the end is three above the start: Counter1Start is 21 and Counter1End is 24.
    TimerTriggerSource_Counter0Start = 20,
    TimerTriggerSource_Counter1Start = 21,
    TimerTriggerSource_Counter2Start = 22,
    TimerTriggerSource_Counter0End = 23,
    TimerTriggerSource_Counter1End = 24,
    TimerTriggerSource_Counter2End = 25,
    TimerTriggerSource_Timer0Start = 26,
    TimerTriggerSource_Timer1Start = 27,
    TimerTriggerSource_Timer2Start = 28,
    TimerTriggerSource_Timer0End = 29,
    TimerTriggerSource_Timer1End = 30,
    TimerTriggerSource_Timer2End = 31,
    TimerTriggerSource_Encoder0 = 32,
    TimerTriggerSource_Encoder1 = 33,
    TimerTriggerSource_Encoder2 = 34,
    TimerTriggerSource_SoftwareSignal0 = 35,
    TimerTriggerSource_SoftwareSignal1 = 36,
    TimerTriggerSource_SoftwareSignal2 = 37,
    TimerTriggerSource_Action0 = 38,
    TimerTriggerSource_Action1 = 39,
    TimerTriggerSource_Action2 = 40,
    TimerTriggerSource_LinkTrigger0 = 41,
    TimerTriggerSource_LinkTrigger1 = 42,
    TimerTriggerSource_LinkTrigger2 = 43,
};

enum DefectCorrectionModeEnums : int32_t {
    DefectCorrectionMode_Average = 0,
    DefectCorrectionMode_Highlight = 1,
    DefectCorrectionMode_Zero = 2,
};

// Success has two codes, DP_OK at 1 and DP_AddOK at 7, while 0 is DP_AddNOK, a failed addition.
// The usual test against zero would report that failure as success. DP_DefectAlreadyExists at 6
// also leaves the pixel in the table, so a caller may want to treat it apart from the real errors.
enum DefectPixelStatusEnums : int32_t {
    DefectPixelStatus_DP_AddNOK = 0,
    DefectPixelStatus_DP_OK = 1,
    DefectPixelStatus_DP_ListEmpty = 2,
    DefectPixelStatus_DP_DefectNotFound = 3,
    DefectPixelStatus_DP_DefectOutOfRange = 4,
    DefectPixelStatus_DP_TableAlreadyFull = 5,
    DefectPixelStatus_DP_DefectAlreadyExists = 6,
    DefectPixelStatus_DP_AddOK = 7,
};

// The two Mark entries draw on top of the live image, so the colour has to contrast with the
// scene: white marks vanish in a bright area. ShowDefectsAsWhiteOnBlackBackground replaces the
// scene and doesn't depend on it.
enum DefectPixelTestModeEnums : int32_t {
    DefectPixelTestMode_Off = 0,
    DefectPixelTestMode_MarkDefectsWhiteOnVideo = 1,
    DefectPixelTestMode_MarkDefectsBlackOnVideo = 2,
    DefectPixelTestMode_ShowDefectsAsWhiteOnBlackBackground = 3,
};

// ASCII text is valid UTF-8, so a reader that decodes UTF-8 copes with both values. The reverse
// isn't true for characters above 127.
enum DeviceCharacterSetEnums : int32_t { DeviceCharacterSet_UTF8 = 0, DeviceCharacterSet_ASCII = 1 };

enum DeviceClockSelectorEnums : int32_t {
    DeviceClockSelector_Sensor = 0,
    DeviceClockSelector_SensorDigitization = 1,
    DeviceClockSelector_CameraLink = 2,
};

// Active is 0 and Inactive is 1, the reverse of DeviceIndicatorMode just below. Used as a truth
// value, an active connection would read as false.
enum DeviceConnectionStatusEnums : int32_t { DeviceConnectionStatus_Active = 0, DeviceConnectionStatus_Inactive = 1 };

enum DeviceIndicatorModeEnums : int32_t {
    DeviceIndicatorMode_Inactive = 0,
    DeviceIndicatorMode_Active = 1,
    DeviceIndicatorMode_ErrorStatus = 2,
};

// On is 0 and Off is 1, the opposite of TriggerMode. A bool converted straight to this type does
// the reverse of what it says: true becomes Off and disables the heartbeat.
enum DeviceLinkHeartbeatModeEnums : int32_t { DeviceLinkHeartbeatMode_On = 0, DeviceLinkHeartbeatMode_Off = 1 };

// Shares the inverted order of the heartbeat mode: 0 turns the limit on. A zero-initialised
// setting therefore limits the throughput.
enum DeviceLinkThroughputLimitModeEnums : int32_t { DeviceLinkThroughputLimitMode_On = 0, DeviceLinkThroughputLimitMode_Off = 1 };

enum DevicePowerSupplySelectorEnums : int32_t { DevicePowerSupplySelector_External = 0, DevicePowerSupplySelector_Poe = 1 };

// Little is 0 here, while DeviceStreamChannelEndianness has Big at 0. The byte order of registers
// and that of stream data are separate questions with opposite numbering, so a value of one must
// not be reused for the other.
enum DeviceRegistersEndiannessEnums : int32_t { DeviceRegistersEndianness_Little = 0, DeviceRegistersEndianness_Big = 1 };

enum DeviceScanTypeEnums : int32_t { DeviceScanType_Areascan = 0 };

// Nonzero doesn't mean colour: NIR at 2 and PolarizationMono at 3 have no colour filter to
// interpolate. Code that decides on demosaicing has to name the entries it wants.
enum DeviceSensorChromaEnums : int32_t {
    DeviceSensorChroma_Mono = 0,
    DeviceSensorChroma_RGB = 1,
    DeviceSensorChroma_NIR = 2,
    DeviceSensorChroma_PolarizationMono = 3,
    DeviceSensorChroma_PolarizationColor = 4,
};

// The value is an index and not a rate. This list starts at 9600, so it can't be cast to
// SerialPortBaudRate: 9600 is 0 here and 5 there. The distance isn't constant either, because that
// list also has 14400: 19200 is 1 here and 7 there.
enum DeviceSerialPortBaudRateEnums : int32_t {
    DeviceSerialPortBaudRate_Baud9600 = 0,
    DeviceSerialPortBaudRate_Baud19200 = 1,
    DeviceSerialPortBaudRate_Baud38400 = 2,
    DeviceSerialPortBaudRate_Baud57600 = 3,
    DeviceSerialPortBaudRate_Baud115200 = 4,
    DeviceSerialPortBaudRate_Baud230400 = 5,
    DeviceSerialPortBaudRate_Baud460800 = 6,
    DeviceSerialPortBaudRate_Baud921600 = 7,
};

enum DeviceSerialPortSelectorEnums : int32_t { DeviceSerialPortSelector_CameraLink = 0 };

// Big comes first, against Little in DeviceRegistersEndianness. The order matters for pixels wider
// than 8 bits, whose bytes have to be swapped when stream and host differ.
enum DeviceStreamChannelEndiannessEnums : int32_t {
    DeviceStreamChannelEndianness_Big = 0,
    DeviceStreamChannelEndianness_Little = 1,
};

enum DeviceStreamChannelTypeEnums : int32_t { DeviceStreamChannelType_Transmitter = 0, DeviceStreamChannelType_Receiver = 1 };

// Names the transport by which the device is reached, and so which of the transport-specific
// groups in this header can apply: the Gev entries belong to GigE Vision, the Cxp ones to
// CoaXPress, the Cl ones to Camera Link and the U3V ones to USB3 Vision.
enum DeviceTLTypeEnums : int32_t {
    DeviceTLType_GigEVision = 0,
    DeviceTLType_CameraLink = 1,
    DeviceTLType_CameraLinkHS = 2,
    DeviceTLType_CoaXPress = 3,
    DeviceTLType_USB3Vision = 4,
    DeviceTLType_Custom = 5,
};

enum DeviceTemperatureSelectorEnums : int32_t { DeviceTemperatureSelector_Sensor = 0, DeviceTemperatureSelector_Mainboard = 1 };

enum DeviceTypeEnums : int32_t {
    DeviceType_Transmitter = 0,
    DeviceType_Receiver = 1,
    DeviceType_Transceiver = 2,
    DeviceType_Peripheral = 3,
};

// With a rolling shutter the rows expose at staggered times, so "exposure active" needs a
// definition. AnyPixels covers the span in which at least one row is exposing, and AllPixels the
// shorter span in which all rows are. A flash that must light the rows evenly belongs in the
// second.
enum ExposureActiveModeEnums : int32_t {
    ExposureActiveMode_Line1 = 0,
    ExposureActiveMode_AnyPixels = 1,
    ExposureActiveMode_AllPixels = 2,
};

// The underscore between the digits stands for the decimal point: V3_3 is 3.3 volts and V5_0 is
// 5.0 volts. The value itself isn't a voltage.
enum ExternalVoltageSelectorEnums : int32_t {
    ExternalVoltageSelector_Output_V3_3 = 0,
    ExternalVoltageSelector_Output_V5_0 = 1,
    ExternalVoltageSelector_OutputAdjustable = 2,
};

// The electrical kinds aren't interchangeable at the connector. LVDS and RS422 are differential
// and use a pair of wires, TTL is single-ended, and an open-drain output needs a pull-up to reach
// the high level. NoConnect is 0.
enum LineFormatEnums : int32_t {
    LineFormat_NoConnect = 0,
    LineFormat_TriState = 1,
    LineFormat_TTL = 2,
    LineFormat_LVDS = 3,
    LineFormat_RS422 = 4,
    LineFormat_OptoCoupled = 5,
    LineFormat_OpenDrain = 6,
};

// Deglitching ignores pulses that are too short to be real, which delays the accepted edge.
// Debouncing deals with the burst of extra edges that follows a genuine one. The filter settings
// have to be written for the one that is selected.
enum LineInputFilterSelectorEnums : int32_t { LineInputFilterSelector_Deglitch = 0, LineInputFilterSelector_Debounce = 1 };

enum LineModeEnums : int32_t { LineMode_Input = 0, LineMode_Output = 1 };

// Here the value is the line number for all six lines. The source lists don't follow this:
// LineSelector_Line4 is 4, which is UserOutput0 in TriggerSource, LineSource and the counter
// lists, where Line4 is 8.
enum LineSelectorEnums : int32_t {
    LineSelector_Line0 = 0,
    LineSelector_Line1 = 1,
    LineSelector_Line2 = 2,
    LineSelector_Line3 = 3,
    LineSelector_Line4 = 4,
    LineSelector_Line5 = 5,
};

// Matches TriggerSource from 0 to 9 and then departs from it. An output follows the state of a
// counter, so one Active entry per counter replaces the start and end pair, and LogicBlock0 moves
// from 14 to 12. Off is 20, not 0, and an uninitialised zero would mirror Line0.
enum LineSourceEnums : int32_t {
    LineSource_Line0 = 0,
    LineSource_Line1 = 1,
    LineSource_Line2 = 2,
    LineSource_Line3 = 3,
    LineSource_UserOutput0 = 4,
    LineSource_UserOutput1 = 5,
    LineSource_UserOutput2 = 6,
    LineSource_UserOutput3 = 7,
    LineSource_Line4 = 8,
    LineSource_Line5 = 9,
    LineSource_Counter0Active = 10,
    LineSource_Counter1Active = 11,
    LineSource_LogicBlock0 = 12,
    LineSource_LogicBlock1 = 13,
    LineSource_ExposureActive = 14,
    LineSource_FrameTriggerWait = 15,
    LineSource_AllPixel = 16,
    LineSource_AnyPixel = 17,
    LineSource_PPSSignal = 18,
    LineSource_SerialPort0 = 19,
    LineSource_Off = 20,
};

// The value is the output number, and each source list adds its own base: 4 in TriggerSource,
// LineSource and the counter lists, 6 in LogicBlockLUTInputSource, 17 in TimerTriggerSource and 24
// in EncoderResetSource. UserOutput2 is thus 6, 8, 19 or 26. The last two lists stop at
// UserOutput2.
enum UserOutputSelectorEnums : int32_t {
    UserOutputSelector_UserOutput0 = 0,
    UserOutputSelector_UserOutput1 = 1,
    UserOutputSelector_UserOutput2 = 2,
    UserOutputSelector_UserOutput3 = 3,
};

// A quadrature cycle has four phases. FourPhase counts once per full cycle, which filters jitter,
// and HighResolution counts each phase, so the same movement gives about four times the count.
// Positions recorded in one mode can't be compared with those of the other.
enum EncoderModeEnums : int32_t { EncoderMode_FourPhase = 0, EncoderMode_HighResolution = 1 };

// Position and Direction differ when the encoder turns back: Direction entries react to motion one
// way as such, while Position entries react to new positions in that way. Motion covers both ways.
enum EncoderOutputModeEnums : int32_t {
    EncoderOutputMode_Off = 0,
    EncoderOutputMode_PositionUp = 1,
    EncoderOutputMode_PositionDown = 2,
    EncoderOutputMode_DirectionUp = 3,
    EncoderOutputMode_DirectionDown = 4,
    EncoderOutputMode_Motion = 5,
};

enum EncoderResetActivationEnums : int32_t {
    EncoderResetActivation_RisingEdge = 0,
    EncoderResetActivation_FallingEdge = 1,
    EncoderResetActivation_AnyEdge = 2,
    EncoderResetActivation_LevelHigh = 3,
    EncoderResetActivation_LevelLow = 4,
};

// Agrees with TimerTriggerSource from 0 to 6 and then drifts, because the frame burst and image
// line entries don't appear: ExposureStart is 7 here and 12 there. Timers also come before user
// outputs here. Keep separate mapping code for the two lists.
enum EncoderResetSourceEnums : int32_t {
    EncoderResetSource_Off = 0,
    EncoderResetSource_AcquisitionTrigger = 1,
    EncoderResetSource_AcquisitionStart = 2,
    EncoderResetSource_AcquisitionEnd = 3,
    EncoderResetSource_FrameTrigger = 4,
    EncoderResetSource_FrameStart = 5,
    EncoderResetSource_FrameEnd = 6,
    EncoderResetSource_ExposureStart = 7,
    EncoderResetSource_ExposureEnd = 8,
    EncoderResetSource_Line0 = 9,
    EncoderResetSource_Line1 = 10,
    EncoderResetSource_Line2 = 11,
    EncoderResetSource_Counter0Start = 12,
    EncoderResetSource_Counter1Start = 13,
    EncoderResetSource_Counter2Start = 14,
    EncoderResetSource_Counter0End = 15,
    EncoderResetSource_Counter1End = 16,
    EncoderResetSource_Counter2End = 17,
    EncoderResetSource_Timer0Start = 18,
    EncoderResetSource_Timer1Start = 19,
    EncoderResetSource_Timer2Start = 20,
    EncoderResetSource_Timer0End = 21,
    EncoderResetSource_Timer1End = 22,
    EncoderResetSource_Timer2End = 23,
    EncoderResetSource_UserOutput0 = 24,
    EncoderResetSource_UserOutput1 = 25,
    EncoderResetSource_UserOutput2 = 26,
    EncoderResetSource_SoftwareSignal0 = 27,
    EncoderResetSource_SoftwareSignal1 = 28,
    EncoderResetSource_SoftwareSignal2 = 29,
    EncoderResetSource_Action0 = 30,
    EncoderResetSource_Action1 = 31,
    EncoderResetSource_Action2 = 32,
    EncoderResetSource_LinkTrigger0 = 33,
    EncoderResetSource_LinkTrigger1 = 34,
    EncoderResetSource_LinkTrigger2 = 35,
};

enum EncoderSelectorEnums : int32_t { EncoderSelector_Encoder0 = 0, EncoderSelector_Encoder1 = 1, EncoderSelector_Encoder2 = 2 };

// Off takes 0, so the value is the line number plus one: Line2 is 3. A LineSelector value would
// have to be raised by one first, or the input ends up on the line before it, with Line0 turning
// into Off.
enum EncoderSourceAEnums : int32_t {
    EncoderSourceA_Off = 0,
    EncoderSourceA_Line0 = 1,
    EncoderSourceA_Line1 = 2,
    EncoderSourceA_Line2 = 3,
};

// Numbered like EncoderSourceA. The two inputs carry the phase-shifted halves of a quadrature
// signal, and the direction follows from which one leads, so swapping the lines on A and B
// reverses the count.
enum EncoderSourceBEnums : int32_t {
    EncoderSourceB_Off = 0,
    EncoderSourceB_Line0 = 1,
    EncoderSourceB_Line1 = 2,
    EncoderSourceB_Line2 = 3,
};

enum EncoderStatusEnums : int32_t {
    EncoderStatus_EncoderUp = 0,
    EncoderStatus_EncoderDown = 1,
    EncoderStatus_EncoderIdle = 2,
    EncoderStatus_EncoderStatic = 3,
};

enum EventNotificationEnums : int32_t { EventNotification_Off = 0, EventNotification_On = 1 };

// Chooses the event that EventNotification then turns on or off. Each event has its own switch, so
// select and write once for each event wanted.
enum EventSelectorEnums : int32_t { EventSelector_Error = 0, EventSelector_ExposureEnd = 1, EventSelector_SerialPortReceive = 2 };

enum DeviceDataRW_SelectEnums : int32_t { DeviceDataRW_Select_Read = 0, DeviceDataRW_Select_Write = 1 };

// DD_OK is 0, but not each nonzero value is an error. Values 1 to 5 name out-of-range access and
// mismatches, while DD_EnterNext and DD_Complete at 6 and 7 report progress. Test for the range 1
// to 5, not for nonzero.
enum DeviceDataStatusEnums : int32_t {
    DeviceDataStatus_DD_OK = 0,
    DeviceDataStatus_DD_WriteOutsideDataSpace = 1,
    DeviceDataStatus_DD_ReadOutsideDataSpace = 2,
    DeviceDataStatus_DD_ProtocolMismach = 3,
    DeviceDataStatus_DD_CRCMismach = 4,
    DeviceDataStatus_DD_FWIDMismach = 5,
    DeviceDataStatus_DD_EnterNext = 6,
    DeviceDataStatus_DD_Complete = 7,
};

// The two modes address different storage. Nonvolatile content outlasts a power cycle, which a
// write through direct register access isn't meant to do, so set the mode before each kind of
// access.
enum SensorRegisterReadWriteModeEnums : int32_t {
    SensorRegisterReadWriteMode_DirectRegisterAccess = 0,
    SensorRegisterReadWriteMode_NonVolatileRegisterAccess = 1,
};

enum FanTypeEnums : int32_t { FanType_No_Fan = 0, FanType_PWM_Fan = 1, FanType_Non_PWM_Fan = 2 };

// These aren't bit flags. Read is 0 and Write is 1, so combining them with a bitwise or gives 1,
// which is Write. Reading and writing together has to be asked for as ReadWrite, 2.
enum FileOpenModeEnums : int32_t { FileOpenMode_Read = 0, FileOpenMode_Write = 1, FileOpenMode_ReadWrite = 2 };

// Selecting an operation doesn't run it; GenICam file access has a separate execute step. The
// working order is Open, then Read or Write as often as needed, then Close, with
// FileOperationStatus checked after each, because a failed Open leaves nothing to read from.
enum FileOperationSelectorEnums : int32_t {
    FileOperationSelector_Open = 0,
    FileOperationSelector_Close = 1,
    FileOperationSelector_Read = 2,
    FileOperationSelector_Write = 3,
    FileOperationSelector_Delete = 4,
};

enum FileOperationStatusEnums : int32_t {
    FileOperationStatus_Success = 0,
    FileOperationStatus_Failure = 1,
    FileOperationStatus_Overflow = 2,
};

// User sets are stored as files here under the same numbers as in UserSetDefault: default at 0,
// UserSet0 at 1 and UserSet1 at 2. UserSetSelector numbers the last two the other way round. The
// shading files at 5 and 6 correspond to 0 and 1 in LensShadingCoefficientActiveSet.
enum FileSelectorEnums : int32_t {
    FileSelector_UserSetDefault = 0,
    FileSelector_UserSet0 = 1,
    FileSelector_UserSet1 = 2,
    FileSelector_UserFile1 = 3,
    FileSelector_SerialPort0 = 4,
    FileSelector_UserShadingCoeff1 = 5,
    FileSelector_UserShadingCoeff2 = 6,
    FileSelector_StereoCalibrationFile = 7,
};

// Values 0 to 4 describe an update that is idle or moving along, and 5 to 11 name the ways it can
// fail. Starting is 1 and FailedToStart is 11, so the last entry isn't the final stage of success.
// A new entry at the end keeps the range check simple as long as it is a failure.
enum SoftwareUpdateStatusEnums : int32_t {
    SoftwareUpdateStatus_SoftwareUpdateIdle = 0,
    SoftwareUpdateStatus_SoftwareUpdateStarting = 1,
    SoftwareUpdateStatus_SoftwareUpdateEvaluateRunningFromFileSystem = 2,
    SoftwareUpdateStatus_SoftwareUpdateFileSystemSoftwareValidated = 3,
    SoftwareUpdateStatus_SoftwareUpdateFileSystemSoftwareVerified = 4,
    SoftwareUpdateStatus_SoftwareUpdateFileSystemSoftwareHasErrors = 5,
    SoftwareUpdateStatus_SoftwareUpdateActivateInFlashFailed = 6,
    SoftwareUpdateStatus_SoftwareUpdateNewSoftwareFailedToStart = 7,
    SoftwareUpdateStatus_SoftwareUpdateFileSystemAccessFailed = 8,
    SoftwareUpdateStatus_SoftwareUpdateLoadUpdatePackageFailed = 9,
    SoftwareUpdateStatus_SoftwareUpdatePackageIsCorrupt = 10,
    SoftwareUpdateStatus_SoftwareUpdateFailedToStart = 11,
};

enum BsiFlatFieldCorrectionAutoEnums : int32_t {
    BsiFlatFieldCorrectionAuto_Off = 0,
    BsiFlatFieldCorrectionAuto_Once = 1,
    BsiFlatFieldCorrectionAuto_Continuous = 2,
};

enum BsiFlatFieldCorrectionGainSelectorEnums : int32_t {
    BsiFlatFieldCorrectionGainSelector_Pixel0 = 0,
    BsiFlatFieldCorrectionGainSelector_Pixel1 = 1,
    BsiFlatFieldCorrectionGainSelector_Pixel2 = 2,
    BsiFlatFieldCorrectionGainSelector_Pixel3 = 3,
};

// There is no Off entry, and 0 selects the factory correction. Setting this value to 0 therefore
// doesn't switch the correction off.
enum FfcModeEnums : int32_t { FfcMode_Factory = 0, FfcMode_User = 1, FfcMode_Calibration = 2 };

// The numbers don't rank the privileges. In GigE Vision exclusive access keeps other applications
// out altogether, while control access reserves writing and still lets them read, so 1 is stricter
// than 2.
enum GevCCPEnums : int32_t { GevCCP_OpenAccess = 0, GevCCP_ExclusiveAccess = 1, GevCCP_ControlAccess = 2 };

// Reports the link arrangement in use, whereas GevPhysicalLinkConfiguration holds the one asked
// for. The values agree, so the two can be compared as numbers after a cast, and they may differ
// until the device has restarted.
enum GevCurrentPhysicalLinkConfigurationEnums : int32_t {
    GevCurrentPhysicalLinkConfiguration_SingleLink = 0,
    GevCurrentPhysicalLinkConfiguration_MultiLink = 1,
    GevCurrentPhysicalLinkConfiguration_StaticLAG = 2,
    GevCurrentPhysicalLinkConfiguration_DynamicLAG = 3,
};

enum GevGVCPExtendedStatusCodesSelectorEnums : int32_t {
    GevGVCPExtendedStatusCodesSelector_Version1_1 = 0,
    GevGVCPExtendedStatusCodesSelector_Version2_0 = 1,
};

// Extended identifiers widen the block ID from 16 to 64 bits and the packet ID from 24 to 32 bits.
// Without them the block ID wraps after 65535, and code that detects lost frames by counting has
// to allow for that.
enum GevGVSPExtendedIDModeEnums : int32_t { GevGVSPExtendedIDMode_Off = 0, GevGVSPExtendedIDMode_On = 1 };

enum GevIEEE1588ClockAccuracyEnums : int32_t { GevIEEE1588ClockAccuracy_Unknown = 0 };

// SlaveOnly keeps the device from becoming the master clock, so it needs another master on the
// network to synchronise to. Auto lets it take either role.
enum GevIEEE1588ModeEnums : int32_t { GevIEEE1588Mode_Auto = 0, GevIEEE1588Mode_SlaveOnly = 1 };

// IEEE 1588 numbers its port states from 1, while these start at 0, so each value is one below
// that of the standard: Slave is 8 here and 9 there. Take care when comparing with a protocol
// trace. Slave is the state of a device that follows a master; Uncalibrated comes before it.
enum GevIEEE1588StatusEnums : int32_t {
    GevIEEE1588Status_Initializing = 0,
    GevIEEE1588Status_Faulty = 1,
    GevIEEE1588Status_Disabled = 2,
    GevIEEE1588Status_Listening = 3,
    GevIEEE1588Status_PreMaster = 4,
    GevIEEE1588Status_Master = 5,
    GevIEEE1588Status_Passive = 6,
    GevIEEE1588Status_Uncalibrated = 7,
    GevIEEE1588Status_Slave = 8,
};

// The same states and values as the live status above, but captured at the moment of a latch
// command. Read it together with other latched values so that they describe one instant, and latch
// again before expecting a change.
enum GevIEEE1588StatusLatchedEnums : int32_t {
    GevIEEE1588StatusLatched_Initializing = 0,
    GevIEEE1588StatusLatched_Faulty = 1,
    GevIEEE1588StatusLatched_Disabled = 2,
    GevIEEE1588StatusLatched_Listening = 3,
    GevIEEE1588StatusLatched_PreMaster = 4,
    GevIEEE1588StatusLatched_Master = 5,
    GevIEEE1588StatusLatched_Passive = 6,
    GevIEEE1588StatusLatched_Uncalibrated = 7,
    GevIEEE1588StatusLatched_Slave = 8,
};

// Tells how the current address was obtained. LLA is a self-assigned link-local address, which
// usually means that neither a persistent address nor DHCP supplied one, and ForceIP is an address
// imposed by a host.
enum GevIPConfigurationStatusEnums : int32_t {
    GevIPConfigurationStatus_None = 0,
    GevIPConfigurationStatus_PersistentIP = 1,
    GevIPConfigurationStatus_DHCP = 2,
    GevIPConfigurationStatus_LLA = 3,
    GevIPConfigurationStatus_ForceIP = 4,
};

enum GevPhysicalLinkConfigurationEnums : int32_t {
    GevPhysicalLinkConfiguration_SingleLink = 0,
    GevPhysicalLinkConfiguration_MultiLink = 1,
    GevPhysicalLinkConfiguration_StaticLAG = 2,
    GevPhysicalLinkConfiguration_DynamicLAG = 3,
};

enum GevSCPDirectionEnums : int32_t { GevSCPDirection_Transmitter = 0, GevSCPDirection_Receiver = 1 };

// Names one optional capability at a time; the answer is read from a companion feature after
// selecting. A host should ask before relying on one, for instance on PacketResend to recover lost
// packets. These are consecutive numbers and not the bit positions of a capability register.
enum GevSupportedOptionSelectorEnums : int32_t {
    GevSupportedOptionSelector_CommandsConcatenation = 0,
    GevSupportedOptionSelector_WriteMem = 1,
    GevSupportedOptionSelector_PacketResend = 2,
    GevSupportedOptionSelector_Event = 3,
    GevSupportedOptionSelector_EventData = 4,
    GevSupportedOptionSelector_PendingAck = 5,
    GevSupportedOptionSelector_Action = 6,
    GevSupportedOptionSelector_ExtendedStatusCodesVersion2_0 = 7,
    GevSupportedOptionSelector_ExtendedStatusCodes = 8,
    GevSupportedOptionSelector_DiscoveryAckDelayWritable = 9,
    GevSupportedOptionSelector_DiscoveryAckDelay = 10,
    GevSupportedOptionSelector_TestData = 11,
    GevSupportedOptionSelector_ManifestTable = 12,
    GevSupportedOptionSelector_CCPApplicationSocket = 13,
    GevSupportedOptionSelector_LinkSpeed = 14,
    GevSupportedOptionSelector_HeartbeatDisable = 15,
    GevSupportedOptionSelector_SerialNumber = 16,
    GevSupportedOptionSelector_UserDefinedName = 17,
    GevSupportedOptionSelector_IPConfigurationPersistentIP = 18,
    GevSupportedOptionSelector_IPConfigurationDHCP = 19,
    GevSupportedOptionSelector_IPConfigurationLLA = 20,
    GevSupportedOptionSelector_MessageChannelSourceSocket = 21,
    GevSupportedOptionSelector_StreamChannelSourceSocket = 22,
};

// The depth is 8 + 2 * value bits, so Bit14 is 8 + 6. This is the precision of the converter and
// not the size of a pixel in memory, which PixelSize describes.
enum AdcBitDepthEnums : int32_t { AdcBitDepth_Bit8 = 0, AdcBitDepth_Bit10 = 1, AdcBitDepth_Bit12 = 2, AdcBitDepth_Bit14 = 3 };

// Sum adds neighbouring pixels, so the image gets brighter and can saturate. Average keeps the
// level and lowers noise. With Sum, binning two pixels of 200 in an 8-bit image would need 400,
// above the maximum of 255.
enum BinningHorizontalModeEnums : int32_t { BinningHorizontalMode_Sum = 0, BinningHorizontalMode_Average = 1 };

// Tells where the pixels are combined, on the sensor or later in image processing, with All for
// both together. DecimationSelector offers the first two alone.
enum BinningSelectorEnums : int32_t { BinningSelector_All = 0, BinningSelector_Sensor = 1, BinningSelector_ISP = 2 };

enum BinningVerticalModeEnums : int32_t { BinningVerticalMode_Sum = 0, BinningVerticalMode_Average = 1 };

enum ComponentDestinationEnums : int32_t {
    ComponentDestination_Stream0 = 0,
    ComponentDestination_Stream1 = 1,
    ComponentDestination_Stream2 = 2,
    ComponentDestination_Stream3 = 3,
    ComponentDestination_Stream4 = 4,
};

// Disparity is 2 here, against 5 in ImageComponentSelector and ChunkImageComponent. The lists
// share this one name and no value for it.
enum ComponentSelectorEnums : int32_t {
    ComponentSelector_Raw = 0,
    ComponentSelector_Rectified = 1,
    ComponentSelector_Disparity = 2,
};

// Decides what gives way when compressed images exceed the available bandwidth. DropFrame leaves
// gaps in the sequence, while ReduceFrameRate stretches the interval between frames, which breaks
// code that derives time from a frame count.
enum CompressionSaturationPriorityEnums : int32_t {
    CompressionSaturationPriority_DropFrame = 0,
    CompressionSaturationPriority_ReduceFrameRate = 1,
};

// Discard drops the pixels in between, in contrast to binning, which combines them. Decimation
// therefore brings no gain in brightness or noise. The vertical direction has its own type with
// the same single entry.
enum DecimationHorizontalModeEnums : int32_t { DecimationHorizontalMode_Discard = 0 };

enum DecimationSelectorEnums : int32_t { DecimationSelector_All = 0, DecimationSelector_Sensor = 1 };

enum DecimationVerticalModeEnums : int32_t { DecimationVerticalMode_Discard = 0 };

// LineDuplication fills a full-height image from one field by repeating lines, at the cost of
// vertical detail. Weave interleaves two fields, which keeps the detail but shows comb edges on
// anything that moved between them.
enum DeinterlacingEnums : int32_t { Deinterlacing_Off = 0, Deinterlacing_LineDuplication = 1, Deinterlacing_Weave = 2 };

enum ImageComponentSelectorEnums : int32_t {
    ImageComponentSelector_Intensity = 0,
    ImageComponentSelector_Color = 1,
    ImageComponentSelector_Infrared = 2,
    ImageComponentSelector_Ultraviolet = 3,
    ImageComponentSelector_Range = 4,
    ImageComponentSelector_Disparity = 5,
    ImageComponentSelector_Confidence = 6,
    ImageComponentSelector_Scatter = 7,
};

enum ImageCompressionJPEGFormatOptionEnums : int32_t {
    ImageCompressionJPEGFormatOption_Lossless = 0,
    ImageCompressionJPEGFormatOption_BaselineStandard = 1,
    ImageCompressionJPEGFormatOption_BaselineOptimized = 2,
    ImageCompressionJPEGFormatOption_Progressive = 3,
};

enum ImageCompressionModeEnums : int32_t { ImageCompressionMode_Off = 0, ImageCompressionMode_Lossless = 1 };

// A fixed bitrate makes the data volume predictable and lets quality vary with the scene. Fixed
// quality does the reverse, so buffers and links then need room for the worst frame.
enum ImageCompressionRateOptionEnums : int32_t {
    ImageCompressionRateOption_FixBitrate = 0,
    ImageCompressionRateOption_FixQuality = 1,
};

// One reason is reported at a time: the values are consecutive and not flags, so 5 is BoundY and
// not a mix of 1 and 4. From 2 on they come in X and Y pairs, with X on the even value. Correcting
// the reported reason may bring up another, so check again until None.
enum MultiRoiConfigurationInvalidReasonEnums : int32_t {
    MultiRoiConfigurationInvalidReason_None = 0,
    MultiRoiConfigurationInvalidReason_SensorSpecific = 1,
    MultiRoiConfigurationInvalidReason_OverlapX = 2,
    MultiRoiConfigurationInvalidReason_OverlapY = 3,
    MultiRoiConfigurationInvalidReason_BoundX = 4,
    MultiRoiConfigurationInvalidReason_BoundY = 5,
    MultiRoiConfigurationInvalidReason_MinX = 6,
    MultiRoiConfigurationInvalidReason_MinY = 7,
};

enum MultiRoiSelectorEnums : int32_t {
    MultiRoiSelector_ROI0 = 0,
    MultiRoiSelector_ROI1 = 1,
    MultiRoiSelector_ROI2 = 2,
    MultiRoiSelector_ROI3 = 3,
    MultiRoiSelector_ROI4 = 4,
    MultiRoiSelector_ROI5 = 5,
    MultiRoiSelector_ROI6 = 6,
    MultiRoiSelector_ROI7 = 7,
};

// The two letters are the first two pixels of the top row. BayerRG starts R G and has G B below.
// Cropping by an odd offset changes the pattern: one column turns RG into GR. The order here, RG,
// GB, GR, BG, differs from that in PixelFormatInfoSelector.
enum PixelColorFilterEnums : int32_t {
    PixelColorFilter_None = 0,
    PixelColorFilter_BayerRG = 1,
    PixelColorFilter_BayerGB = 2,
    PixelColorFilter_BayerGR = 3,
    PixelColorFilter_BayerBG = 4,
};

// A dense index from 0 to 230, not the 32-bit pixel format code that GenICam images carry. In the
// names a trailing p means packed bits, s signed, f floating point, and _Planar one plane per
// channel. An entry inserted in the middle would shift all the later values and break stored
// numbers.
enum PixelFormatInfoSelectorEnums : int32_t {
    PixelFormatInfoSelector_Mono1p = 0,
    PixelFormatInfoSelector_Mono2p = 1,
    PixelFormatInfoSelector_Mono4p = 2,
    PixelFormatInfoSelector_Mono8 = 3,
    PixelFormatInfoSelector_Mono8s = 4,
    PixelFormatInfoSelector_Mono10 = 5,
    PixelFormatInfoSelector_Mono10p = 6,
    PixelFormatInfoSelector_Mono12 = 7,
    PixelFormatInfoSelector_Mono12p = 8,
    PixelFormatInfoSelector_Mono14 = 9,
    PixelFormatInfoSelector_Mono16 = 10,
    PixelFormatInfoSelector_Mono16s = 11,
    PixelFormatInfoSelector_Mono32f = 12,
    // Four Bayer blocks of six entries follow, BG at 13, GB at 19, GR at 25 and RG at 31, each in
    // the order 8, 10, 10p, 12, 12p, 16. BayerGR12 is 25 + 3 = 28. There is no 14-bit entry,
    // unlike in the Mono block.
    PixelFormatInfoSelector_BayerBG8 = 13,
    PixelFormatInfoSelector_BayerBG10 = 14,
    PixelFormatInfoSelector_BayerBG10p = 15,
    PixelFormatInfoSelector_BayerBG12 = 16,
    PixelFormatInfoSelector_BayerBG12p = 17,
    PixelFormatInfoSelector_BayerBG16 = 18,
    PixelFormatInfoSelector_BayerGB8 = 19,
    PixelFormatInfoSelector_BayerGB10 = 20,
    PixelFormatInfoSelector_BayerGB10p = 21,
    PixelFormatInfoSelector_BayerGB12 = 22,
    PixelFormatInfoSelector_BayerGB12p = 23,
    PixelFormatInfoSelector_BayerGB16 = 24,
    PixelFormatInfoSelector_BayerGR8 = 25,
    PixelFormatInfoSelector_BayerGR10 = 26,
    PixelFormatInfoSelector_BayerGR10p = 27,
    PixelFormatInfoSelector_BayerGR12 = 28,
    PixelFormatInfoSelector_BayerGR12p = 29,
    PixelFormatInfoSelector_BayerGR16 = 30,
    PixelFormatInfoSelector_BayerRG8 = 31,
    PixelFormatInfoSelector_BayerRG10 = 32,
    PixelFormatInfoSelector_BayerRG10p = 33,
    PixelFormatInfoSelector_BayerRG12 = 34,
    PixelFormatInfoSelector_BayerRG12p = 35,
    PixelFormatInfoSelector_BayerRG16 = 36,
    // The seven RGBa entries reappear as BGRa exactly 22 higher: RGBa12p is 41 and BGRa12p is 63.
    // RGBa32f at 66 lies outside this scheme and has no BGRa partner.
    PixelFormatInfoSelector_RGBa8 = 37,
    PixelFormatInfoSelector_RGBa10 = 38,
    PixelFormatInfoSelector_RGBa10p = 39,
    PixelFormatInfoSelector_RGBa12 = 40,
    PixelFormatInfoSelector_RGBa12p = 41,
    PixelFormatInfoSelector_RGBa14 = 42,
    PixelFormatInfoSelector_RGBa16 = 43,
    // Planar variants and special packings are mixed into this block, so unlike the RGBa and BGRa
    // blocks it has no fixed distance to BGR. RGB12 is 50 and BGR12 is 70, but RGB16 is 54 and
    // BGR16 is 73.
    PixelFormatInfoSelector_RGB8 = 44,
    PixelFormatInfoSelector_RGB8_Planar = 45,
    PixelFormatInfoSelector_RGB10 = 46,
    PixelFormatInfoSelector_RGB10_Planar = 47,
    PixelFormatInfoSelector_RGB10p = 48,
    // Three 10-bit channels stored in 32 bits, which leaves two bits unused. RGB10p above has no
    // such padding and takes 30 bits per pixel, so the row sizes of the two differ.
    PixelFormatInfoSelector_RGB10p32 = 49,
    PixelFormatInfoSelector_RGB12 = 50,
    PixelFormatInfoSelector_RGB12_Planar = 51,
    PixelFormatInfoSelector_RGB12p = 52,
    PixelFormatInfoSelector_RGB14 = 53,
    PixelFormatInfoSelector_RGB16 = 54,
    PixelFormatInfoSelector_RGB16s = 55,
    PixelFormatInfoSelector_RGB32f = 56,
    PixelFormatInfoSelector_RGB16_Planar = 57,
    PixelFormatInfoSelector_RGB565p = 58,
    PixelFormatInfoSelector_BGRa8 = 59,
    PixelFormatInfoSelector_BGRa10 = 60,
    PixelFormatInfoSelector_BGRa10p = 61,
    PixelFormatInfoSelector_BGRa12 = 62,
    PixelFormatInfoSelector_BGRa12p = 63,
    PixelFormatInfoSelector_BGRa14 = 64,
    PixelFormatInfoSelector_BGRa16 = 65,
    PixelFormatInfoSelector_RGBa32f = 66,
    PixelFormatInfoSelector_BGR8 = 67,
    PixelFormatInfoSelector_BGR10 = 68,
    PixelFormatInfoSelector_BGR10p = 69,
    PixelFormatInfoSelector_BGR12 = 70,
    PixelFormatInfoSelector_BGR12p = 71,
    PixelFormatInfoSelector_BGR14 = 72,
    PixelFormatInfoSelector_BGR16 = 73,
    PixelFormatInfoSelector_BGR565p = 74,
    PixelFormatInfoSelector_R8 = 75,
    PixelFormatInfoSelector_R10 = 76,
    PixelFormatInfoSelector_R12 = 77,
    PixelFormatInfoSelector_R16 = 78,
    PixelFormatInfoSelector_G8 = 79,
    PixelFormatInfoSelector_G10 = 80,
    PixelFormatInfoSelector_G12 = 81,
    PixelFormatInfoSelector_G16 = 82,
    PixelFormatInfoSelector_B8 = 83,
    PixelFormatInfoSelector_B10 = 84,
    PixelFormatInfoSelector_B12 = 85,
    PixelFormatInfoSelector_B16 = 86,
    // Each interleaved format is followed by its planar form one higher. The ten ABC entries
    // reappear as AC ten higher: ABC16 is 93 and AC16 is 103. AC formats hold two coordinates per
    // point, so their pixel size is two thirds of the ABC one.
    PixelFormatInfoSelector_Coord3D_ABC8 = 87,
    PixelFormatInfoSelector_Coord3D_ABC8_Planar = 88,
    PixelFormatInfoSelector_Coord3D_ABC10p = 89,
    PixelFormatInfoSelector_Coord3D_ABC10p_Planar = 90,
    PixelFormatInfoSelector_Coord3D_ABC12p = 91,
    PixelFormatInfoSelector_Coord3D_ABC12p_Planar = 92,
    PixelFormatInfoSelector_Coord3D_ABC16 = 93,
    PixelFormatInfoSelector_Coord3D_ABC16_Planar = 94,
    PixelFormatInfoSelector_Coord3D_ABC32f = 95,
    PixelFormatInfoSelector_Coord3D_ABC32f_Planar = 96,
    PixelFormatInfoSelector_Coord3D_AC8 = 97,
    PixelFormatInfoSelector_Coord3D_AC8_Planar = 98,
    PixelFormatInfoSelector_Coord3D_AC10p = 99,
    PixelFormatInfoSelector_Coord3D_AC10p_Planar = 100,
    PixelFormatInfoSelector_Coord3D_AC12p = 101,
    PixelFormatInfoSelector_Coord3D_AC12p_Planar = 102,
    PixelFormatInfoSelector_Coord3D_AC16 = 103,
    PixelFormatInfoSelector_Coord3D_AC16_Planar = 104,
    PixelFormatInfoSelector_Coord3D_AC32f = 105,
    PixelFormatInfoSelector_Coord3D_AC32f_Planar = 106,
    // Single-coordinate formats in three blocks of five: A from 107, B from 112 and C from 117,
    // each in the order 8, 10p, 12p, 16, 32f. A single coordinate has no planar variant.
    PixelFormatInfoSelector_Coord3D_A8 = 107,
    PixelFormatInfoSelector_Coord3D_A10p = 108,
    PixelFormatInfoSelector_Coord3D_A12p = 109,
    PixelFormatInfoSelector_Coord3D_A16 = 110,
    PixelFormatInfoSelector_Coord3D_A32f = 111,
    PixelFormatInfoSelector_Coord3D_B8 = 112,
    PixelFormatInfoSelector_Coord3D_B10p = 113,
    PixelFormatInfoSelector_Coord3D_B12p = 114,
    PixelFormatInfoSelector_Coord3D_B16 = 115,
    PixelFormatInfoSelector_Coord3D_B32f = 116,
    PixelFormatInfoSelector_Coord3D_C8 = 117,
    PixelFormatInfoSelector_Coord3D_C10p = 118,
    PixelFormatInfoSelector_Coord3D_C12p = 119,
    PixelFormatInfoSelector_Coord3D_C16 = 120,
    PixelFormatInfoSelector_Coord3D_C32f = 121,
    // Confidence1 spends a whole byte on its one bit, while Confidence1p packs eight pixels into a
    // byte. A mask of 640 pixels takes 640 bytes per row in the first and 80 in the second.
    PixelFormatInfoSelector_Confidence1 = 122,
    PixelFormatInfoSelector_Confidence1p = 123,
    PixelFormatInfoSelector_Confidence8 = 124,
    PixelFormatInfoSelector_Confidence16 = 125,
    PixelFormatInfoSelector_Confidence32f = 126,
    PixelFormatInfoSelector_BiColorBGRG8 = 127,
    PixelFormatInfoSelector_BiColorBGRG10 = 128,
    PixelFormatInfoSelector_BiColorBGRG10p = 129,
    PixelFormatInfoSelector_BiColorBGRG12 = 130,
    PixelFormatInfoSelector_BiColorBGRG12p = 131,
    PixelFormatInfoSelector_BiColorRGBG8 = 132,
    PixelFormatInfoSelector_BiColorRGBG10 = 133,
    PixelFormatInfoSelector_BiColorRGBG10p = 134,
    PixelFormatInfoSelector_BiColorRGBG12 = 135,
    PixelFormatInfoSelector_BiColorRGBG12p = 136,
    // Four blocks of seven begin here, at 137, 144, 151 and 158, each in the order 8, 10, 10p, 12,
    // 12p, 14, 16. SCF1WGWR12p is 151 + 4 = 155.
    PixelFormatInfoSelector_SCF1WBWG8 = 137,
    PixelFormatInfoSelector_SCF1WBWG10 = 138,
    PixelFormatInfoSelector_SCF1WBWG10p = 139,
    PixelFormatInfoSelector_SCF1WBWG12 = 140,
    PixelFormatInfoSelector_SCF1WBWG12p = 141,
    PixelFormatInfoSelector_SCF1WBWG14 = 142,
    PixelFormatInfoSelector_SCF1WBWG16 = 143,
    PixelFormatInfoSelector_SCF1WGWB8 = 144,
    PixelFormatInfoSelector_SCF1WGWB10 = 145,
    PixelFormatInfoSelector_SCF1WGWB10p = 146,
    PixelFormatInfoSelector_SCF1WGWB12 = 147,
    PixelFormatInfoSelector_SCF1WGWB12p = 148,
    PixelFormatInfoSelector_SCF1WGWB14 = 149,
    PixelFormatInfoSelector_SCF1WGWB16 = 150,
    PixelFormatInfoSelector_SCF1WGWR8 = 151,
    PixelFormatInfoSelector_SCF1WGWR10 = 152,
    PixelFormatInfoSelector_SCF1WGWR10p = 153,
    PixelFormatInfoSelector_SCF1WGWR12 = 154,
    PixelFormatInfoSelector_SCF1WGWR12p = 155,
    PixelFormatInfoSelector_SCF1WGWR14 = 156,
    PixelFormatInfoSelector_SCF1WGWR16 = 157,
    PixelFormatInfoSelector_SCF1WRWG8 = 158,
    PixelFormatInfoSelector_SCF1WRWG10 = 159,
    PixelFormatInfoSelector_SCF1WRWG10p = 160,
    PixelFormatInfoSelector_SCF1WRWG12 = 161,
    PixelFormatInfoSelector_SCF1WRWG12p = 162,
    PixelFormatInfoSelector_SCF1WRWG14 = 163,
    PixelFormatInfoSelector_SCF1WRWG16 = 164,
    PixelFormatInfoSelector_YCbCr8 = 165,
    PixelFormatInfoSelector_YCbCr8_CbYCr = 166,
    PixelFormatInfoSelector_YCbCr10_CbYCr = 167,
    PixelFormatInfoSelector_YCbCr10p_CbYCr = 168,
    PixelFormatInfoSelector_YCbCr12_CbYCr = 169,
    PixelFormatInfoSelector_YCbCr12p_CbYCr = 170,
    // 411 and 422 say how far colour is subsampled: one Cb and Cr pair for four pixels or for two.
    // With 8-bit samples that is 12 and 16 bits per pixel. The suffix after the depth spells out
    // the order of the samples in memory.
    PixelFormatInfoSelector_YCbCr411_8 = 171,
    PixelFormatInfoSelector_YCbCr411_8_CbYYCrYY = 172,
    PixelFormatInfoSelector_YCbCr422_8 = 173,
    PixelFormatInfoSelector_YCbCr422_8_CbYCrY = 174,
    PixelFormatInfoSelector_YCbCr422_10 = 175,
    PixelFormatInfoSelector_YCbCr422_10_CbYCrY = 176,
    PixelFormatInfoSelector_YCbCr422_10p = 177,
    PixelFormatInfoSelector_YCbCr422_10p_CbYCrY = 178,
    PixelFormatInfoSelector_YCbCr422_12 = 179,
    PixelFormatInfoSelector_YCbCr422_12_CbYCrY = 180,
    PixelFormatInfoSelector_YCbCr422_12p = 181,
    PixelFormatInfoSelector_YCbCr422_12p_CbYCrY = 182,
    // The 601 block from 183 to 198 and the 709 block from 199 to 214 have the same sixteen
    // layouts, so adding 16 changes the standard and keeps the layout. The memory looks alike in
    // both; the conversion coefficients to RGB differ, and using the wrong set shifts the colours.
    PixelFormatInfoSelector_YCbCr601_8_CbYCr = 183,
    PixelFormatInfoSelector_YCbCr601_10_CbYCr = 184,
    PixelFormatInfoSelector_YCbCr601_10p_CbYCr = 185,
    PixelFormatInfoSelector_YCbCr601_12_CbYCr = 186,
    PixelFormatInfoSelector_YCbCr601_12p_CbYCr = 187,
    PixelFormatInfoSelector_YCbCr601_411_8_CbYYCrYY = 188,
    PixelFormatInfoSelector_YCbCr601_422_8 = 189,
    PixelFormatInfoSelector_YCbCr601_422_8_CbYCrY = 190,
    PixelFormatInfoSelector_YCbCr601_422_10 = 191,
    PixelFormatInfoSelector_YCbCr601_422_10_CbYCrY = 192,
    PixelFormatInfoSelector_YCbCr601_422_10p = 193,
    PixelFormatInfoSelector_YCbCr601_422_10p_CbYCrY = 194,
    PixelFormatInfoSelector_YCbCr601_422_12 = 195,
    PixelFormatInfoSelector_YCbCr601_422_12_CbYCrY = 196,
    PixelFormatInfoSelector_YCbCr601_422_12p = 197,
    PixelFormatInfoSelector_YCbCr601_422_12p_CbYCrY = 198,
    PixelFormatInfoSelector_YCbCr709_8_CbYCr = 199,
    PixelFormatInfoSelector_YCbCr709_10_CbYCr = 200,
    PixelFormatInfoSelector_YCbCr709_10p_CbYCr = 201,
    PixelFormatInfoSelector_YCbCr709_12_CbYCr = 202,
    PixelFormatInfoSelector_YCbCr709_12p_CbYCr = 203,
    PixelFormatInfoSelector_YCbCr709_411_8_CbYYCrYY = 204,
    PixelFormatInfoSelector_YCbCr709_422_8 = 205,
    PixelFormatInfoSelector_YCbCr709_422_8_CbYCrY = 206,
    PixelFormatInfoSelector_YCbCr709_422_10 = 207,
    PixelFormatInfoSelector_YCbCr709_422_10_CbYCrY = 208,
    PixelFormatInfoSelector_YCbCr709_422_10p = 209,
    PixelFormatInfoSelector_YCbCr709_422_10p_CbYCrY = 210,
    PixelFormatInfoSelector_YCbCr709_422_12 = 211,
    PixelFormatInfoSelector_YCbCr709_422_12_CbYCrY = 212,
    PixelFormatInfoSelector_YCbCr709_422_12p = 213,
    PixelFormatInfoSelector_YCbCr709_422_12p_CbYCrY = 214,
    PixelFormatInfoSelector_YUV8_UYV = 215,
    PixelFormatInfoSelector_YUV411_8_UYYVYY = 216,
    PixelFormatInfoSelector_YUV422_8 = 217,
    PixelFormatInfoSelector_YUV422_8_UYVY = 218,
    PixelFormatInfoSelector_Polarized8 = 219,
    PixelFormatInfoSelector_Polarized10p = 220,
    PixelFormatInfoSelector_Polarized12p = 221,
    PixelFormatInfoSelector_Polarized16 = 222,
    PixelFormatInfoSelector_BayerRGPolarized8 = 223,
    PixelFormatInfoSelector_BayerRGPolarized10p = 224,
    PixelFormatInfoSelector_BayerRGPolarized12p = 225,
    PixelFormatInfoSelector_BayerRGPolarized16 = 226,
    PixelFormatInfoSelector_LLCMono8 = 227,
    PixelFormatInfoSelector_LLCBayerRG8 = 228,
    // JPEG data varies in length with the content of the scene. The size of a frame can't be
    // worked out from width, height and bit depth, and has to be taken from the received data.
    PixelFormatInfoSelector_JPEGMono8 = 229,
    PixelFormatInfoSelector_JPEGColor8 = 230,
};

// The value isn't the number of bits. The steps are uneven, so there is no formula: Bpp8 is 3,
// Bpp24 is 9 and Bpp96 is 15. Use a lookup before computing a buffer size, and compute in bits
// first, because at Bpp10 or Bpp12 a single pixel isn't a whole number of bytes.
enum PixelSizeEnums : int32_t {
    PixelSize_Bpp1 = 0,
    PixelSize_Bpp2 = 1,
    PixelSize_Bpp4 = 2,
    PixelSize_Bpp8 = 3,
    PixelSize_Bpp10 = 4,
    PixelSize_Bpp12 = 5,
    PixelSize_Bpp14 = 6,
    PixelSize_Bpp16 = 7,
    PixelSize_Bpp20 = 8,
    PixelSize_Bpp24 = 9,
    PixelSize_Bpp30 = 10,
    PixelSize_Bpp32 = 11,
    PixelSize_Bpp36 = 12,
    PixelSize_Bpp48 = 13,
    PixelSize_Bpp64 = 14,
    PixelSize_Bpp96 = 15,
};

enum RegionDestinationEnums : int32_t {
    RegionDestination_Stream0 = 0,
    RegionDestination_Stream1 = 1,
    RegionDestination_Stream2 = 2,
};

enum RegionModeEnums : int32_t { RegionMode_Off = 0, RegionMode_On = 1 };

// All comes last, at 3, after the individual regions, whereas BinningSelector, DecimationSelector
// and GainSelector have it at 0. A zero-initialised selector addresses Region0 alone.
enum RegionSelectorEnums : int32_t {
    RegionSelector_Region0 = 0,
    RegionSelector_Region1 = 1,
    RegionSelector_Region2 = 2,
    RegionSelector_All = 3,
};

// Up to Four the count is the value plus one, but Eight is 4 and Ten is 5, so that rule must not
// be carried further. SensorTaps uses the same numbers.
enum SensorDigitizationTapsEnums : int32_t {
    SensorDigitizationTaps_One = 0,
    SensorDigitizationTaps_Two = 1,
    SensorDigitizationTaps_Three = 2,
    SensorDigitizationTaps_Four = 3,
    SensorDigitizationTaps_Eight = 4,
    SensorDigitizationTaps_Ten = 5,
};

enum SensorTapsEnums : int32_t {
    SensorTaps_One = 0,
    SensorTaps_Two = 1,
    SensorTaps_Three = 2,
    SensorTaps_Four = 3,
    SensorTaps_Eight = 4,
    SensorTaps_Ten = 5,
};

enum TestImageSelectorEnums : int32_t {
    TestImageSelector_Off = 0,
    TestImageSelector_AdimecTestPattern = 1,
    TestImageSelector_UniformVideoLevel = 2,
    TestImageSelector_DiagonalPattern = 3,
    TestImageSelector_DiagonalPatternRunning = 4,
    TestImageSelector_SensorGradient = 5,
};

enum TestPatternEnums : int32_t {
    TestPattern_Off = 0,
    TestPattern_Increment = 1,
    TestPattern_SensorTestPattern = 2,
    TestPattern_VariableFrameSequence = 3,
};

// Sets the point at which the pattern enters. One made by the sensor also exercises the path from
// the sensor into the camera, while one inserted at the pipeline start leaves that path out, and
// comparing the two helps to locate a fault.
enum TestPatternGeneratorSelectorEnums : int32_t {
    TestPatternGeneratorSelector_Sensor = 0,
    TestPatternGeneratorSelector_PipelineStart = 1,
};

enum LensShadingCoefficientActiveSetEnums : int32_t {
    LensShadingCoefficientActiveSet_UserShadingCoeff1 = 0,
    LensShadingCoefficientActiveSet_UserShadingCoeff2 = 1,
};

enum LensShadingCorrectionModeEnums : int32_t { LensShadingCorrectionMode_Off = 0, LensShadingCorrectionMode_Active = 1 };

enum LF_FF_CalibrationROIEnums : int32_t { LF_FF_CalibrationROI_UserROI = 0, LF_FF_CalibrationROI_SensorROI = 1 };

// CalibrateOK is 0 and Idle is 1, so the result is tested against zero, unlike WhiteBalanceStatus,
// where 0 is idle and 2 is the good outcome. GainClipped_Warning at 7 is named a warning, not an
// error, so a caller has to decide whether to accept it.
enum LF_FF_CalibrationStatusEnums : int32_t {
    LF_FF_CalibrationStatus_LF_FF_CalibrateOK = 0,
    LF_FF_CalibrationStatus_LF_FF_CalibrationIdle = 1,
    LF_FF_CalibrationStatus_LF_FF_ImageTooDark = 2,
    LF_FF_CalibrationStatus_LF_FF_ImageTooBright = 3,
    LF_FF_CalibrationStatus_LF_FF_ImagePeakTooLow = 4,
    LF_FF_CalibrationStatus_LF_FF_ImagePeakTooHigh = 5,
    LF_FF_CalibrationStatus_LF_FF_CalibrationError = 6,
    LF_FF_CalibrationStatus_LF_FF_GainClipped_Warning = 7,
};

// Between OK at 0 and the errors at 3 and 4 lie two states of work in progress, Reading and
// Writing. While one of these is reported the transfer hasn't finished, and a nonzero value alone
// isn't a failure.
enum LF_FF_RawSetDataStatusEnums : int32_t {
    LF_FF_RawSetDataStatus_LF_FF_RawSetDataOK = 0,
    LF_FF_RawSetDataStatus_LF_FF_RawSetDataReading = 1,
    LF_FF_RawSetDataStatus_LF_FF_RawSetDataWriting = 2,
    LF_FF_RawSetDataStatus_LF_FF_RawSetDataSizeNotCorrect = 3,
    LF_FF_RawSetDataStatus_LF_FF_RawSetDataCRCerror = 4,
};

enum LF_FF_ReferencePointEnums : int32_t { LF_FF_ReferencePoint_Peak = 0, LF_FF_ReferencePoint_Average = 1 };

// Good and bad outcomes are interleaved: Finished is 2, Failed is 3, Saved and Loaded are 6 and 7,
// and LoadFailed is 8. No threshold separates them, so handle the entries by name.
enum LF_FF_SequenceStatusEnums : int32_t {
    LF_FF_SequenceStatus_LF_FF_SequenceProgramIdle = 0,
    LF_FF_SequenceStatus_LF_FF_SequenceProgramming = 1,
    LF_FF_SequenceStatus_LF_FF_SequenceProgramFinished = 2,
    LF_FF_SequenceStatus_LF_FF_SequenceProgramFailed = 3,
    LF_FF_SequenceStatus_LF_FF_SequenceProgrammingNotStarted = 4,
    LF_FF_SequenceStatus_LF_FF_SequenceProgramLimitReached = 5,
    LF_FF_SequenceStatus_LF_FF_SequenceSaved = 6,
    LF_FF_SequenceStatus_LF_FF_SequenceLoaded = 7,
    LF_FF_SequenceStatus_LF_FF_SequenceLoadFailed = 8,
};

enum LF_FF_SetSelectionModeEnums : int32_t { LF_FF_SetSelectionMode_Manual = 0, LF_FF_SetSelectionMode_Sequencer = 1 };

enum LogicBlockLUTInputActivationEnums : int32_t {
    LogicBlockLUTInputActivation_LevelLow = 0,
    LogicBlockLUTInputActivation_LevelHigh = 1,
    LogicBlockLUTInputActivation_FallingEdge = 2,
    LogicBlockLUTInputActivation_RisingEdge = 3,
    LogicBlockLUTInputActivation_AnyEdge = 4,
};

// With four two-state inputs the truth table has 2 * 2 * 2 * 2 = 16 rows. Source and activation
// are set for the input selected here, so configuring a block takes up to four rounds of selecting
// and writing.
enum LogicBlockLUTInputSelectorEnums : int32_t {
    LogicBlockLUTInputSelector_Input0 = 0,
    LogicBlockLUTInputSelector_Input1 = 1,
    LogicBlockLUTInputSelector_Input2 = 2,
    LogicBlockLUTInputSelector_Input3 = 3,
};

// The lines are out of order: Line4 is 2, Line2 is 3, Line5 is 4 and Line3 is 5. Neither
// LineSelector nor TriggerSource values can be cast here beyond Line1. From Counter0Start at 10 to
// FrameTriggerWait at 18 the numbers agree with the counter source lists.
enum LogicBlockLUTInputSourceEnums : int32_t {
    LogicBlockLUTInputSource_Line0 = 0,
    LogicBlockLUTInputSource_Line1 = 1,
    LogicBlockLUTInputSource_Line4 = 2,
    LogicBlockLUTInputSource_Line2 = 3,
    LogicBlockLUTInputSource_Line5 = 4,
    LogicBlockLUTInputSource_Line3 = 5,
    LogicBlockLUTInputSource_UserOutput0 = 6,
    LogicBlockLUTInputSource_UserOutput1 = 7,
    LogicBlockLUTInputSource_UserOutput2 = 8,
    LogicBlockLUTInputSource_UserOutput3 = 9,
    LogicBlockLUTInputSource_Counter0Start = 10,
    LogicBlockLUTInputSource_Counter1Start = 11,
    LogicBlockLUTInputSource_Counter0End = 12,
    LogicBlockLUTInputSource_Counter1End = 13,
    LogicBlockLUTInputSource_LogicBlock0 = 14,
    LogicBlockLUTInputSource_LogicBlock1 = 15,
    LogicBlockLUTInputSource_ExposureStart = 16,
    LogicBlockLUTInputSource_ExposureEnd = 17,
    LogicBlockLUTInputSource_FrameTriggerWait = 18,
    LogicBlockLUTInputSource_AcquisitionActive = 19,
    // Takes the place of an Off entry, which this list doesn't have. An unused input still forms
    // part of the table index, so holding it at a constant keeps the lookup within the rows meant
    // for the inputs in use.
    LogicBlockLUTInputSource_Zero = 20,
};

// A logic block has two tables, one for the output value and one for its enable. Both have to be
// filled; writing just the table that happens to be selected leaves the other with its former
// content.
enum LogicBlockLUTSelectorEnums : int32_t { LogicBlockLUTSelector_Value = 0, LogicBlockLUTSelector_Enable = 1 };

enum LogicBlockSelectorEnums : int32_t { LogicBlockSelector_LogicBlock0 = 0, LogicBlockSelector_LogicBlock1 = 1 };

enum LUTSelectionEnums : int32_t { LUTSelection_ProgrammableLUT = 0, LUTSelection_Gamma = 1 };

enum LUTSelectorEnums : int32_t { LUTSelector_LUT1 = 0 };

// Covers a programming session. NotStarted at 6 and the two wrong-count results at 3 and 4 name
// problems, and Stored at 5 is the good end. Idle, and not Stored, is 0, so a test against zero
// doesn't show that a table was written.
enum LUTStatusEnums : int32_t {
    LUTStatus_LUT_Idle = 0,
    LUTStatus_LUT_Started = 1,
    LUTStatus_LUT_Restarted = 2,
    LUTStatus_LUT_TooMuchEntries = 3,
    LUTStatus_LUT_NotEnoughEntries = 4,
    LUTStatus_LUT_Stored = 5,
    LUTStatus_LUT_NotStarted = 6,
};

enum Scan3dCoordinateReferenceSelectorEnums : int32_t {
    Scan3dCoordinateReferenceSelector_RotationX = 0,
    Scan3dCoordinateReferenceSelector_RotationY = 1,
    Scan3dCoordinateReferenceSelector_RotationZ = 2,
    Scan3dCoordinateReferenceSelector_TranslationX = 3,
    Scan3dCoordinateReferenceSelector_TranslationY = 4,
    Scan3dCoordinateReferenceSelector_TranslationZ = 5,
};

enum Scan3dCoordinateSelectorEnums : int32_t {
    Scan3dCoordinateSelector_CoordinateA = 0,
    Scan3dCoordinateSelector_CoordinateB = 1,
    Scan3dCoordinateSelector_CoordinateC = 2,
};

enum Scan3dCoordinateSystemEnums : int32_t {
    Scan3dCoordinateSystem_Cartesian = 0,
    Scan3dCoordinateSystem_Spherical = 1,
    Scan3dCoordinateSystem_Cylindrical = 2,
};

enum Scan3dCoordinateSystemReferenceEnums : int32_t {
    Scan3dCoordinateSystemReference_Anchor = 0,
    Scan3dCoordinateSystemReference_Transformed = 1,
};

enum Scan3dCoordinateTransformSelectorEnums : int32_t {
    Scan3dCoordinateTransformSelector_RotationX = 0,
    Scan3dCoordinateTransformSelector_RotationY = 1,
    Scan3dCoordinateTransformSelector_RotationZ = 2,
    Scan3dCoordinateTransformSelector_TranslationX = 3,
    Scan3dCoordinateTransformSelector_TranslationY = 4,
    Scan3dCoordinateTransformSelector_TranslationZ = 5,
};

// Four units here, against two in the chunk twin. Inch is 2 here and 1 in ChunkScan3dDistanceUnit,
// and Meter and Pixel have no counterpart there. Millimeter, at 0, is the single value that
// survives a cast.
enum Scan3dDistanceUnitEnums : int32_t {
    Scan3dDistanceUnit_Millimeter = 0,
    Scan3dDistanceUnit_Meter = 1,
    Scan3dDistanceUnit_Inch = 2,
    Scan3dDistanceUnit_Pixel = 3,
};

enum Scan3dOutputModeEnums : int32_t {
    Scan3dOutputMode_UncalibratedC = 0,
    Scan3dOutputMode_CalibratedABC_Grid = 1,
    Scan3dOutputMode_CalibratedABC_PointCloud = 2,
    Scan3dOutputMode_CalibratedAC = 3,
    Scan3dOutputMode_CalibratedAC_Linescan = 4,
    Scan3dOutputMode_CalibratedC = 5,
    Scan3dOutputMode_CalibratedC_Linescan = 6,
    Scan3dOutputMode_RectifiedC = 7,
    Scan3dOutputMode_RectifiedC_Linescan = 8,
    Scan3dOutputMode_DisparityC = 9,
    Scan3dOutputMode_DisparityC_Linescan = 10,
};

// The number in the name is the depth, and the value is merely 0 or 1. AdcBitDepth has the same
// depths at 1 and 2, so the two types can't be exchanged by number.
enum SensorBitDepthEnums : int32_t { SensorBitDepth_Resolution_10_Bit = 0, SensorBitDepth_Resolution_12_Bit = 1 };

// Editing sequencer sets and running them are separate switches. Sets are edited while this is On;
// turn it Off, check SequencerConfigurationValid, and then start the run with SequencerMode.
enum SequencerConfigurationModeEnums : int32_t { SequencerConfigurationMode_Off = 0, SequencerConfigurationMode_On = 1 };

// Judges the configuration as a whole, while SequencerSetValid below judges one set. The second
// helps to find which set is at fault when this one says No.
enum SequencerConfigurationValidEnums : int32_t { SequencerConfigurationValid_No = 0, SequencerConfigurationValid_Yes = 1 };

enum SequencerModeEnums : int32_t { SequencerMode_Off = 0, SequencerMode_On = 1 };

enum SequencerSetValidEnums : int32_t { SequencerSetValid_No = 0, SequencerSetValid_Yes = 1 };

enum SequencerTriggerActivationEnums : int32_t {
    SequencerTriggerActivation_RisingEdge = 0,
    SequencerTriggerActivation_FallingEdge = 1,
    SequencerTriggerActivation_AnyEdge = 2,
    SequencerTriggerActivation_LevelHigh = 3,
    SequencerTriggerActivation_LevelLow = 4,
};

enum SequencerTriggerSourceEnums : int32_t { SequencerTriggerSource_Off = 0, SequencerTriggerSource_FrameStart = 1 };

// As in DeviceSerialPortBaudRate the value is an index, but here the list starts at 300. The rates
// mostly double from step to step, with 14400 and 57600 as exceptions, so the rate can't be
// computed from the value.
enum SerialPortBaudRateEnums : int32_t {
    SerialPortBaudRate_Baud300 = 0,
    SerialPortBaudRate_Baud600 = 1,
    SerialPortBaudRate_Baud1200 = 2,
    SerialPortBaudRate_Baud2400 = 3,
    SerialPortBaudRate_Baud4800 = 4,
    SerialPortBaudRate_Baud9600 = 5,
    SerialPortBaudRate_Baud14400 = 6,
    SerialPortBaudRate_Baud19200 = 7,
    SerialPortBaudRate_Baud38400 = 8,
    SerialPortBaudRate_Baud57600 = 9,
    SerialPortBaudRate_Baud115200 = 10,
    SerialPortBaudRate_Baud230400 = 11,
    SerialPortBaudRate_Baud460800 = 12,
    SerialPortBaudRate_Baud921600 = 13,
};

// The order differs from the Windows parity constants, where even is 2 and mark is 3. Here Mark is
// 2 and Even is 3, so a value from a Windows serial port structure has to be translated; None, Odd
// and Space happen to agree.
enum SerialPortParityEnums : int32_t {
    SerialPortParity_None = 0,
    SerialPortParity_Odd = 1,
    SerialPortParity_Mark = 2,
    SerialPortParity_Even = 3,
    SerialPortParity_Space = 4,
};

enum SerialPortSelectorEnums : int32_t { SerialPortSelector_SerialPort0 = 0 };

// The value is the line number, and the list goes up to Line6, one further than LineSelector. Off
// is 7, so a zero-initialised source listens on Line0.
enum SerialPortSourceEnums : int32_t {
    SerialPortSource_Line0 = 0,
    SerialPortSource_Line1 = 1,
    SerialPortSource_Line2 = 2,
    SerialPortSource_Line3 = 3,
    SerialPortSource_Line4 = 4,
    SerialPortSource_Line5 = 5,
    SerialPortSource_Line6 = 6,
    SerialPortSource_Off = 7,
};

// Bits1 is 0 and Bits1AndAHalf is 1, so writing the number 1 for one stop bit selects one and a
// half. The value and the count agree for Bits2 only.
enum SerialPortStopBitsEnums : int32_t {
    SerialPortStopBits_Bits1 = 0,
    SerialPortStopBits_Bits1AndAHalf = 1,
    SerialPortStopBits_Bits2 = 2,
};

enum SoftwareSignalSelectorEnums : int32_t {
    SoftwareSignalSelector_SoftwareSignal0 = 0,
    SoftwareSignalSelector_SoftwareSignal1 = 1,
    SoftwareSignalSelector_SoftwareSignal2 = 2,
};

enum SourceSelectorEnums : int32_t { SourceSelector_Sensor1 = 0, SourceSelector_Sensor2 = 1 };

enum StereoResolutionEnums : int32_t { StereoResolution_FullRes = 0, StereoResolution_HalfRes = 1 };

// Ordered by rate, so a less-than comparison works here. USB defines about 1.5 Mbit/s for low, 12
// for full, 480 for high and 5000 for super speed. A camera that reports HighSpeed has roughly a
// tenth of the bandwidth of SuperSpeed, often because of the port or cable.
enum U3VCurrentSpeedEnums : int32_t {
    U3VCurrentSpeed_LowSpeed = 0,
    U3VCurrentSpeed_FullSpeed = 1,
    U3VCurrentSpeed_HighSpeed = 2,
    U3VCurrentSpeed_SuperSpeed = 3,
};

enum TransferComponentSelectorEnums : int32_t {
    TransferComponentSelector_Red = 0,
    TransferComponentSelector_Green = 1,
    TransferComponentSelector_Blue = 2,
    TransferComponentSelector_All = 3,
};

// By GenICam convention Basic and Automatic tie the transfer to the acquisition, while
// UserControlled leaves starting and stopping it to the host. In that last mode images wait in the
// device until they are asked for, and the queue can overflow.
enum TransferControlModeEnums : int32_t {
    TransferControlMode_Basic = 0,
    TransferControlMode_Automatic = 1,
    TransferControlMode_UserControlled = 2,
};

enum TransferOperationModeEnums : int32_t { TransferOperationMode_Continuous = 0, TransferOperationMode_MultiBlock = 1 };

enum TransferQueueModeEnums : int32_t { TransferQueueMode_FirstInFirstOut = 0 };

enum TransferSelectorEnums : int32_t {
    TransferSelector_Stream0 = 0,
    TransferSelector_Stream1 = 1,
    TransferSelector_Stream2 = 2,
    TransferSelector_All = 3,
};

// Selects the condition to ask about, not the one that holds. Several may need asking in turn, for
// example Stopping and then Stopped, to follow a transfer to its end.
enum TransferStatusSelectorEnums : int32_t {
    TransferStatusSelector_Streaming = 0,
    TransferStatusSelector_Paused = 1,
    TransferStatusSelector_Stopping = 2,
    TransferStatusSelector_Stopped = 3,
    TransferStatusSelector_QueueOverflow = 4,
};

enum TransferTriggerActivationEnums : int32_t {
    TransferTriggerActivation_RisingEdge = 0,
    TransferTriggerActivation_FallingEdge = 1,
    TransferTriggerActivation_AnyEdge = 2,
    TransferTriggerActivation_LevelHigh = 3,
    TransferTriggerActivation_LevelLow = 4,
};

enum TransferTriggerModeEnums : int32_t { TransferTriggerMode_Off = 0, TransferTriggerMode_On = 1 };

enum TransferTriggerSelectorEnums : int32_t {
    TransferTriggerSelector_TransferStart = 0,
    TransferTriggerSelector_TransferStop = 1,
    TransferTriggerSelector_TransferAbort = 2,
    TransferTriggerSelector_TransferPause = 3,
    TransferTriggerSelector_TransferResume = 4,
    TransferTriggerSelector_TransferActive = 5,
    TransferTriggerSelector_TransferBurstStart = 6,
    TransferTriggerSelector_TransferBurstStop = 7,
};

// There is neither an Off entry nor a user output. TransferTriggerMode switches the trigger off,
// and a zero-initialised source is Line0. The starts come ahead of the ends, three apart, as in
// the timer list, but the counters begin at 3 here and at 20 there.
enum TransferTriggerSourceEnums : int32_t {
    TransferTriggerSource_Line0 = 0,
    TransferTriggerSource_Line1 = 1,
    TransferTriggerSource_Line2 = 2,
    TransferTriggerSource_Counter0Start = 3,
    TransferTriggerSource_Counter1Start = 4,
    TransferTriggerSource_Counter2Start = 5,
    TransferTriggerSource_Counter0End = 6,
    TransferTriggerSource_Counter1End = 7,
    TransferTriggerSource_Counter2End = 8,
    TransferTriggerSource_Timer0Start = 9,
    TransferTriggerSource_Timer1Start = 10,
    TransferTriggerSource_Timer2Start = 11,
    TransferTriggerSource_Timer0End = 12,
    TransferTriggerSource_Timer1End = 13,
    TransferTriggerSource_Timer2End = 14,
    TransferTriggerSource_SoftwareSignal0 = 15,
    TransferTriggerSource_SoftwareSignal1 = 16,
    TransferTriggerSource_SoftwareSignal2 = 17,
    TransferTriggerSource_Action0 = 18,
    TransferTriggerSource_Action1 = 19,
    TransferTriggerSource_Action2 = 20,
};

// The names give horizontal zones before X and taps per zone after it, then the same for Y. The
// number of taps is the product: 2X2E_2YE is 2 * 2 * 2 = 8. E means that taps read from the ends
// inward and M from the middle outward. The values follow no formula, so reordering pixels needs a
// case for each entry.
enum DeviceTapGeometryEnums : int32_t {
    DeviceTapGeometry_Geometry_1X_1Y = 0,
    DeviceTapGeometry_Geometry_1X2_1Y = 1,
    DeviceTapGeometry_Geometry_1X2_1Y2 = 2,
    DeviceTapGeometry_Geometry_2X_1Y = 3,
    DeviceTapGeometry_Geometry_2X_1Y2 = 4,
    DeviceTapGeometry_Geometry_2XE_1Y = 5,
    DeviceTapGeometry_Geometry_2XE_1Y2 = 6,
    DeviceTapGeometry_Geometry_2XM_1Y = 7,
    DeviceTapGeometry_Geometry_2XM_1Y2 = 8,
    DeviceTapGeometry_Geometry_1X_1Y2 = 9,
    DeviceTapGeometry_Geometry_1X_2YE = 10,
    DeviceTapGeometry_Geometry_1X3_1Y = 11,
    DeviceTapGeometry_Geometry_3X_1Y = 12,
    // Names without a Y part describe line-scan sensors, which have a single row. Area and line
    // entries are interleaved in this list, so no single threshold tells them apart.
    DeviceTapGeometry_Geometry_1X = 13,
    DeviceTapGeometry_Geometry_1X2 = 14,
    DeviceTapGeometry_Geometry_2X = 15,
    DeviceTapGeometry_Geometry_2XE = 16,
    DeviceTapGeometry_Geometry_2XM = 17,
    DeviceTapGeometry_Geometry_1X3 = 18,
    DeviceTapGeometry_Geometry_3X = 19,
    DeviceTapGeometry_Geometry_1X4_1Y = 20,
    DeviceTapGeometry_Geometry_4X_1Y = 21,
    DeviceTapGeometry_Geometry_2X2_1Y = 22,
    DeviceTapGeometry_Geometry_2X2E_1Y = 23,
    DeviceTapGeometry_Geometry_2X2M_1Y = 24,
    DeviceTapGeometry_Geometry_1X2_2YE = 25,
    DeviceTapGeometry_Geometry_2X_2YE = 26,
    DeviceTapGeometry_Geometry_2XE_2YE = 27,
    DeviceTapGeometry_Geometry_2XM_2YE = 28,
    DeviceTapGeometry_Geometry_1X4 = 29,
    DeviceTapGeometry_Geometry_4X = 30,
    DeviceTapGeometry_Geometry_2X2 = 31,
    DeviceTapGeometry_Geometry_2X2E = 32,
    DeviceTapGeometry_Geometry_2X2M = 33,
    DeviceTapGeometry_Geometry_1X8_1Y = 34,
    DeviceTapGeometry_Geometry_8X_1Y = 35,
    DeviceTapGeometry_Geometry_4X2_1Y = 36,
    DeviceTapGeometry_Geometry_2X2E_2YE = 37,
    DeviceTapGeometry_Geometry_1X8 = 38,
    DeviceTapGeometry_Geometry_8X = 39,
    DeviceTapGeometry_Geometry_4X2 = 40,
    DeviceTapGeometry_Geometry_4X2E = 41,
    DeviceTapGeometry_Geometry_4X2E_1Y = 42,
    DeviceTapGeometry_Geometry_1X10_1Y = 43,
    DeviceTapGeometry_Geometry_10X_1Y = 44,
    DeviceTapGeometry_Geometry_1X10 = 45,
    DeviceTapGeometry_Geometry_10X = 46,
};

// Chooses the set that is loaded at start-up. UserSet0 is 1 and UserSet1 is 2, the reverse of
// UserSetSelector below.
enum UserSetDefaultEnums : int32_t { UserSetDefault_Default = 0, UserSetDefault_UserSet0 = 1, UserSetDefault_UserSet1 = 2 };

// UserSet1 is 1 and UserSet0 is 2, while UserSetDefault and FileSelector have UserSet0 at 1 and
// UserSet1 at 2. Casting between them loads or overwrites the other set. The default set is 0 in
// all three, so a test with that set alone wouldn't reveal the difference.
enum UserSetSelectorEnums : int32_t { UserSetSelector_Default = 0, UserSetSelector_UserSet1 = 1, UserSetSelector_UserSet0 = 2 };

} // namespace Vexmora
