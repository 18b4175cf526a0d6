/*
 * Builds the set of features that a simulated camera offers over a given transport. CameraFeatures
 * hands out one shared, constant set per transport and builds it on first request. Building
 * filters and reorders the camera's rows of the feature table, turns each row into a Feature and
 * adjusts its category, length, access and entries. Values that arrive with events or images get
 * their offsets from EventLayout and ChunkLayout. Extras are added next, and the traits and
 * selections are applied last, when the set holds its features.
 */
#include <simulator/features/Traits.h>

#include <simulator/base/Lifetime.h>
#include <simulator/picture/ImageMaker.h>

#include <algorithm>
#include <map>

namespace Simulator {
namespace {

using Kind = Feature::Kind;
using Place = Feature::Place;

/// What a client can be notified of.
constexpr std::string_view sentEvents[] = {"ExposureEnd", "AcquisitionStart", "AcquisitionEnd"};

// Ties a family name, spelled exactly as in the feature table, to the category and visibility that
// its features get. Different families may share a category, as "Camera Link and CoaXPress" and
// "Transport layer" do. The views refer to string literals, so nothing here owns memory.
struct Family
{
    std::string_view name, category, visibility;
};

constexpr std::string_view beginner = "Beginner", expert = "Expert", guru = "Guru";

/// Features of a family that is not listed are the maker's own.
constexpr Family families[] = {
    {"3D scan", "Scan3dControl", expert},
    {"Acquisition control", "AcquisitionControl", beginner},
    {"Actions", "ActionControl", guru},
    {"Analog control", "AnalogControl", beginner},
    {"Auto algorithms", "AutoAlgorithmControl", expert},
    {"Camera Link and CoaXPress", "TransportLayerControl", expert},
    {"Chunk data", "ChunkDataControl", expert},
    {"Colour transformation", "ColorTransformationControl", expert},
    {"Connection, manifest and link test", "LinkTestControl", guru},
    {"Counters and timers", "CounterAndTimerControl", expert},
    {"Defect correction", "DefectCorrection", expert},
    {"Device control", "DeviceControl", beginner},
    {"Digital I/O", "DigitalIOControl", beginner},
    {"Encoders", "EncoderControl", expert},
    {"Events", "EventControl", expert},
    {"File access", "FileAccessControl", guru},
    {"Flat-field correction", "FlatFieldCorrection", expert},
    {"GigE Vision", "GigEVision", expert},
    {"Image format control", "ImageFormatControl", beginner},
    {"Lens-shading correction", "LensShadingCorrection", expert},
    {"Logic blocks", "LogicBlockControl", expert},
    {"Look-up tables", "LUTControl", expert},
    {"Sequencer", "SequencerControl", expert},
    {"Serial port", "SerialPortControl", expert},
    {"Software signals", "SoftwareSignalControl", expert},
    {"Sources", "SourceControl", expert},
    {"Stereo", "StereoControl", expert},
    {"Test", "TestControl", guru},
    {"Transfer control", "TransferControl", guru},
    {"Transport layer", "TransportLayerControl", expert},
    {"USB3 Vision", "USB3Vision", expert},
    {"User sets", "UserSetControl", beginner},
};
// FamilyOf returns this by reference when its search fails, so it needs static storage, just as
// the entries of families have. It stays outside the array because its name takes no part in the
// search.
constexpr Family otherFamily{"", "DeviceSpecificControl", guru};

// Names whose access is forced to ReadOnly, whatever MakeFeature took from the table. Values
// placed in an event or a chunk need no entry here, because their layouts set ReadOnly themselves.
// The list serves every transport, so it also names Gev features that only a GigE Vision set
// holds.
constexpr std::string_view readOnly = R"(
    AcquisitionResultingFrameRate AcquisitionTransferFrameRate AcquisitionStatus BufferedBurstFrameCountMax SensorShutterMode
    ActionQueueSize CounterStatus TimerStatus EncoderStatus DefectTablePixelCount TimestampLatchValue DeviceTemperature
    MaxDeviceResetTime DeviceTLVersion* DeviceSerialNumber DeviceVendorName DeviceRegistersEndianness DeviceManufacturerInfo
    DeviceLinkSpeed LinkUptime DeviceEventChannelCount DeviceScanType DeviceCharacterSet DeviceFirmwareVersion
    DeviceStreamChannelCount DeviceGenCPVersion* DeviceTLType DeviceVersion SensorDescription DeviceModelName TimestampIncrement
    EnumerationCount PowerSupply* DeviceID DeviceUptime DeviceLinkCurrentThroughput DeviceMaxThroughput DeviceSensorChroma
    DeviceType DeviceFamilyName DeviceSFNCVersion* DeviceManifestXML* DeviceManifestSchema* DeviceManifestPrimaryURL
    DeviceManifestSecondaryURL DeviceConnectionSpeed DeviceConnectionStatus DeviceLinkConnectionCount DeviceStreamChannelType
    DeviceStreamChannelLink DeviceStreamChannelEndianness DeviceRegistersValid DeviceClockFrequency Timestamp LUTStatus
    UserSetIsLocked SoftwareUpdateStatus CFG_* FPGATemperature* SensorTemperature* LF_FF_CalibrationStatus LF_FF_SequenceStatus
    LF_FF_SequenceTotal LF_FF_RawSetDataStatus LF_FF_RawSetDataTransferSize DeviceDataStatus MaxNumberOfDefects DefectPixelTotal
    DefectPixelRead* DefectPixelStatus FanSpeed FanType ConfigurationInfo ConfigurationFactoryInfo
    SensorRegisterNonVolatileListSize WidthAddress HeightAddress AcquisitionModeAddress AcquisitionStartAddress
    AcquisitionStopAddress PixelFormatAddress DeviceTapGeometryAddress Image1StreamIDAddress Image2StreamIDAddress HsUpconnection
    InterfaceUtilization WhiteBalanceStatus* ExternalVoltageValue LineStatus LineStatusAll LineFormat FileOperationStatus
    FileOperationResult FileSize GevIEEE1588Clock* GevIEEE1588Status* GevIEEE1588ParentClockIdLatched
    GevIEEE1588OffsetFromMasterLatched GevSupportedOption GevPhysicalLinkConfigurationCapability GevNumberOf*
    GevTimestampTickFrequency GevCurrentDefaultGateway GevCurrentIPAddress GevCurrentSubnetMask GevCurrentIPConfigurationLLA
    GevFirstURL GevSecondURL GevMACAddress GevSCPDirection GevMCSP GevSCSP GevCurrentPhysicalLinkConfiguration GevActiveLinkCount
    GevIPConfigurationStatus GevPrimaryApplicationSocket GevPrimaryApplicationIPAddress GevSCZoneCount GevSCZoneDirectionAll
    aPAUSEMACCtrl* PixelDynamicRange* PixelColorFilter WidthMax HeightMax SensorWidth SensorHeight PixelSize
    CompressedFrameDropCount MultiRoiConfigurationInvalidReason* ComponentActiveCount SensorTaps SensorDigitizationTaps LinePitch
    PixelFormatInfoID LensShadingCorrectionVersion LensShadingCorrectionCalibrationStatus Standard Revision XmlManifestSize
    XmlVersion XmlSchemeVersion XmlUrlAddress Iidc2Address ControlPacketSizeMax DeviceConnectionID TestErrorCount
    TestPacketCount* SequencerSetActive SequencerSetValid SequencerConfigurationValid SerialReceiveFramingErrorCount
    SerialReceiveParityErrorCount SerialReceiveQueueCurrentCharacterCount SerialReceiveQueueMaxCharacterCount
    SerialTransmitQueue* SourceCount StereoWidth StereoHeight Scan3dFocalLength Scan3dBaseline Scan3dPrincipalPoint*
    Scan3dCoordinateScale Scan3dCoordinateOffset CxpLinkConfigurationStatus CxpConnectionTestPacketCount CxpPoCxpStatus
    GuiXmlManifestAddress TransferQueueCurrentBlockCount TransferQueueMaxBlockCount TransferQueueOverflowCount TransferStatus
    LinkErrorCount PayloadSize PacketResendRequest* LinkRecoveryCount TransmissionDelay* PauseFrameCount U3V*)";

/// Simple clients that read no description find these registers from 0x1000 on, eight bytes apart.
constexpr std::string_view atKnownPlaces = "AcquisitionStart AcquisitionStop Width Height PixelFormat AcquisitionFrameRateEnable";

/// The integer features of 64 bits with a sign. All others have 32 bits and no sign.
constexpr std::string_view wide = R"(
    Timestamp* GevMACAddress GevIEEE1588ClockId GevIEEE1588ParentClockIdLatched GevIEEE1588OffsetFromMasterLatched BlackLevelRaw
    FfcUserOffset EncoderValue EncoderValueAtReset AdvancedParameter DeviceMaxThroughput GuiXmlManifestAddress PixelDynamicRange*)";

// Behaviour that the feature table does not give, keyed by feature name. The strings in changedBy,
// lockedBy, shows and maximumFrom name other features, so renaming one means changing them too. A
// feature with shows presents another one's value, scaled by steps: DeviceLinkHeartbeatTimeout
// shows GevHeartbeatTimeout with 1000 steps, so 3000 ms reads as 3000000 us. An initial value
// should lie in the range and on the increment, as 1400 = 576 + 206 * 4 does for
// GevSCPSPacketSize.
constexpr Trait traits[] = {
    {.name = "AcquisitionMode", .lockedBy = "TLParamsLocked"},
    {.name = "AcquisitionFrameCount", .initial = 1, .minimum = 1, .maximum = 65535, .lockedBy = "TLParamsLocked"},
    {.name = "AcquisitionBurstFrameCount", .initial = 1, .minimum = 1, .maximum = 1023},
    {.name = "AcquisitionFrameRateEnable", .initial = 1},
    {.name = "AcquisitionFrameRate", .initial = 30, .minimum = 0.1, .maximum = 1000, .unit = "Hz"},
    {.name = "AcquisitionResultingFrameRate",
     .unit = "Hz",
     .changedBy = "AcquisitionFrameRate AcquisitionFrameRateEnable ExposureTime",
     .volatile_ = true},
    {.name = "AcquisitionStatus", .volatile_ = true},
    {.name = "ExposureTime",
     .initial = 5000,
     .minimum = 10,
     .maximum = 30e6,
     .unit = "us",
     .lockedBy = "ExposureAuto",
     .volatile_ = true},
    {.name = "ExposureTimeRaw", .unit = "us", .shows = "ExposureTime"},
    {.name = "ExposureAuto", .volatile_ = true},
    {.name = "TriggerSelector", .initial = 1},
    {.name = "TriggerSource", .initial = 17},
    {.name = "TriggerActivation", .initial = 3},
    {.name = "TriggerDivider", .initial = 1, .minimum = 1},
    {.name = "TriggerMultiplier", .initial = 1, .minimum = 1},
    {.name = "TriggerDelay", .minimum = 0, .maximum = 65535, .unit = "us"},
    {.name = "Gain", .minimum = 0, .maximum = 47.99, .unit = "dB", .lockedBy = "GainAuto", .volatile_ = true},
    {.name = "GainRaw", .shows = "Gain", .steps = 100},
    {.name = "GainAuto", .volatile_ = true},
    {.name = "BlackLevel", .minimum = 0, .maximum = 12.5, .unit = "%", .lockedBy = "BlackLevelAuto", .volatile_ = true},
    {.name = "BlackLevelRaw", .shows = "BlackLevel", .steps = 100},
    {.name = "BlackLevelAuto", .volatile_ = true},
    {.name = "Gamma", .initial = 1, .minimum = 0.25, .maximum = 4},
    {.name = "GammaFactor", .shows = "Gamma"},
    {.name = "GammaFactorRaw", .shows = "Gamma", .steps = 100},
    {.name = "BalanceRatio", .initial = 1, .minimum = 0.25, .maximum = 4, .lockedBy = "BalanceWhiteAuto", .volatile_ = true},
    {.name = "BalanceWhiteAuto", .volatile_ = true},
    {.name = "BalanceWhiteAutoLowerLimit", .initial = 0.25, .minimum = 0.25, .maximum = 4},
    {.name = "BalanceWhiteAutoUpperLimit", .initial = 4, .minimum = 0.25, .maximum = 4},
    {.name = "AutoExposureTargetGreyValue", .initial = 50, .minimum = 1, .maximum = 100, .unit = "%"},
    {.name = "AutoExposureGreyValueUpperLimit", .initial = 100, .minimum = 1, .maximum = 100, .unit = "%"},
    {.name = "AutoExposureEVCompensation", .minimum = -3, .maximum = 3},
    {.name = "AutoExposureExposureTimeLowerLimit", .initial = 10, .minimum = 10, .maximum = 30e6, .unit = "us"},
    {.name = "AutoExposureExposureTimeUpperLimit", .initial = 30e6, .minimum = 10, .maximum = 30e6, .unit = "us"},
    {.name = "AutoExposureGainLowerLimit", .minimum = 0, .maximum = 47.99, .unit = "dB"},
    {.name = "AutoExposureGainUpperLimit", .initial = 47.99, .minimum = 0, .maximum = 47.99, .unit = "dB"},

    {.name = "SensorWidth", .initial = 2448, .unit = "px"},
    {.name = "SensorHeight", .initial = 2048, .unit = "px"},
    {.name = "WidthMax", .unit = "px", .changedBy = "BinningHorizontal DecimationHorizontal", .volatile_ = true},
    {.name = "HeightMax", .unit = "px", .changedBy = "BinningVertical DecimationVertical", .volatile_ = true},
    {.name = "Width",
     .initial = 640,
     .minimum = 8,
     .maximumFrom = "WidthLimit",
     .increment = 8,
     .unit = "px",
     .changedBy = "BinningHorizontal DecimationHorizontal",
     .lockedBy = "TLParamsLocked"},
    {.name = "Height",
     .initial = 480,
     .minimum = 2,
     .maximumFrom = "HeightLimit",
     .increment = 2,
     .unit = "px",
     .changedBy = "BinningVertical DecimationVertical",
     .lockedBy = "TLParamsLocked"},
    {.name = "OffsetX",
     .minimum = 0,
     .maximumFrom = "OffsetXLimit",
     .increment = 8,
     .unit = "px",
     .changedBy = "BinningHorizontal DecimationHorizontal"},
    {.name = "OffsetY",
     .minimum = 0,
     .maximumFrom = "OffsetYLimit",
     .increment = 2,
     .unit = "px",
     .changedBy = "BinningVertical DecimationVertical"},
    {.name = "BinningHorizontal", .initial = 1, .minimum = 1, .maximum = 2, .lockedBy = "TLParamsLocked"},
    {.name = "BinningVertical", .initial = 1, .minimum = 1, .maximum = 2, .lockedBy = "TLParamsLocked"},
    {.name = "BinningHorizontalMode", .initial = 1},
    {.name = "BinningVerticalMode", .initial = 1},
    {.name = "DecimationHorizontal", .initial = 1, .minimum = 1, .maximum = 2, .lockedBy = "TLParamsLocked"},
    {.name = "DecimationVertical", .initial = 1, .minimum = 1, .maximum = 2, .lockedBy = "TLParamsLocked"},
    {.name = "PixelFormat", .lockedBy = "TLParamsLocked"},
    {.name = "PixelSize", .changedBy = "PixelFormat", .volatile_ = true},
    {.name = "PixelDynamicRangeMin", .changedBy = "PixelFormat", .volatile_ = true},
    {.name = "PixelDynamicRangeMax", .changedBy = "PixelFormat", .volatile_ = true},
    {.name = "LinePitch", .changedBy = "Width PixelFormat", .volatile_ = true},
    {.name = "PayloadSize",
     .unit = "B",
     .changedBy =
         "Width Height PixelFormat BinningHorizontal BinningVertical DecimationHorizontal DecimationVertical ChunkModeActive",
     .volatile_ = true},
    {.name = "RegionMode", .initial = 1},
    {.name = "AdcBitDepth", .initial = 2},
    {.name = "IspEnable", .initial = 1},
    {.name = "LUTIndex", .minimum = 0, .maximum = 255},
    {.name = "LUTValue", .minimum = 0, .maximum = 255, .changedBy = "LUTValueAll"},
    {.name = "LUTValueAll", .changedBy = "LUTValue"},
    {.name = "ComponentActiveCount", .changedBy = "ComponentEnable", .volatile_ = true},
    {.name = "ImageCompressionQuality", .initial = 90, .minimum = 1, .maximum = 100},
    {.name = "TotalDisparity", .initial = 64, .minimum = 16, .maximum = 256},
    {.name = "Scan3dInvalidDataValue", .minimum = 0, .maximum = 65535},
    {.name = "Scan3dBaseline", .unit = "m"},
    {.name = "Scan3dFocalLength", .unit = "px", .volatile_ = true},
    {.name = "Scan3dPrincipalPointU", .unit = "px", .volatile_ = true},
    {.name = "Scan3dPrincipalPointV", .unit = "px", .volatile_ = true},
    {.name = "StereoWidth", .unit = "px", .volatile_ = true},
    {.name = "StereoHeight", .unit = "px", .volatile_ = true},
    {.name = "ChunkModeActive", .lockedBy = "TLParamsLocked"},
    {.name = "ChunkEnable", .initial = 1, .lockedBy = "TLParamsLocked"},
    {.name = "UserSetLoad", .lockedBy = "TLParamsLocked"},
    {.name = "FactoryReset", .lockedBy = "TLParamsLocked"},
    {.name = "MaxDeviceResetTime", .initial = 500, .unit = "ms"},
    {.name = "TLParamsLocked", .minimum = 0, .maximum = 1},

    {.name = "LineStatus", .volatile_ = true},
    {.name = "LineStatusAll", .volatile_ = true},
    {.name = "UserOutputValue", .changedBy = "UserOutputValueAll"},
    {.name = "UserOutputValueAll", .changedBy = "UserOutputValue"},
    {.name = "UserOutputValueAllMask", .initial = 15},
    {.name = "CounterEventSource", .initial = 20},
    {.name = "CounterEventActivation", .initial = 3},
    {.name = "CounterResetSource", .initial = 19},
    {.name = "CounterResetActivation", .initial = 3},
    {.name = "CounterTriggerSource", .initial = 19},
    {.name = "CounterTriggerActivation", .initial = 3},
    {.name = "CounterValue", .volatile_ = true},
    {.name = "CounterValueAtReset", .volatile_ = true},
    {.name = "CounterStatus", .volatile_ = true},

    {.name = "Timestamp", .unit = "ns", .volatile_ = true},
    {.name = "TimestampLatchValue", .unit = "ns", .changedBy = "TimestampLatch TimestampReset", .volatile_ = true},
    {.name = "TimestampIncrement", .initial = 1, .unit = "ns"},
    {.name = "DeviceTemperature", .initial = 41.5, .unit = "C", .volatile_ = true},
    {.name = "SensorTemperature", .shows = "DeviceTemperature"},
    {.name = "FPGATemperature", .shows = "DeviceTemperature"},
    {.name = "DeviceUptime", .unit = "s", .volatile_ = true},
    {.name = "LinkUptime", .unit = "s", .volatile_ = true},
    {.name = "DeviceConnectionSpeed", .initial = 125000000, .unit = "Bps"},
    {.name = "DeviceLinkSpeed", .initial = 125000000, .unit = "Bps"},
    {.name = "DeviceLinkConnectionCount", .initial = 1},
    {.name = "DeviceLinkThroughputLimitMode", .initial = 1},
    {.name = "DeviceLinkThroughputLimit", .initial = 125000000, .unit = "Bps"},
    {.name = "DeviceLinkCurrentThroughput", .unit = "Bps", .volatile_ = true},
    {.name = "AcquisitionTransferFrameRate", .unit = "Hz", .volatile_ = true},
    {.name = "DeviceMaxThroughput", .initial = 1000000000, .unit = "bps"},
    {.name = "DeviceEventChannelCount", .initial = 1},
    {.name = "DeviceTLVersionMajor", .initial = 1},
    {.name = "DeviceRegistersValid", .initial = 1},
    {.name = "DeviceStreamChannelCount", .initial = 1},
    {.name = "DeviceSFNCVersionMajor", .initial = 2},
    {.name = "DeviceSFNCVersionMinor", .initial = 4},
    {.name = "DeviceUserID", .volatile_ = true},
    {.name = "EventSelector", .initial = 1},
    {.name = "DeviceFirmwareVersion", .text = "1.0.0"},
    {.name = "DeviceVersion", .text = "1.0"},
    {.name = "DeviceFamilyName", .text = "Simulated"},
    {.name = "GevSCPSPacketSize", .initial = 1400, .minimum = 576, .maximum = 9000, .increment = 4, .unit = "B"},
    {.name = "GevTimestampTickFrequency", .initial = 1e9, .unit = "Hz"},
    {.name = "GevCurrentIPAddress", .initial = 0xA9FE0102},
    {.name = "GevCurrentSubnetMask", .initial = 0xFFFF0000},
    {.name = "GevHeartbeatTimeout", .initial = 3000, .unit = "ms"},
    {.name = "DeviceLinkHeartbeatTimeout", .unit = "us", .shows = "GevHeartbeatTimeout", .steps = 1000},
    {.name = "DeviceStreamChannelPacketSize", .unit = "B", .shows = "GevSCPSPacketSize"},
    {.name = "GevNumberOfInterfaces", .initial = 1},
    {.name = "GevActiveLinkCount", .initial = 1},
    {.name = "GevNumberOfActiveLinks", .initial = 1},
    {.name = "GevCurrentIPConfigurationLLA", .initial = 1},
    {.name = "GevIPConfigurationStatus", .initial = 3},
    {.name = "U3VVersionMajor", .initial = 1},
    {.name = "U3VCurrentSpeed", .initial = 3},
    {.name = "U3VNumberOfStreamChannels", .shows = "DeviceStreamChannelCount"},
    {.name = "GuiXmlManifestAddress", .volatile_ = true},
};

// Each row names a selector and, separated by spaces, the features whose value depends on it. A
// feature may stand under two selectors: LUTValue depends on both LUTSelector and LUTIndex. Where
// a list is split over several literals, the space before the closing quote matters, since the
// compiler joins them and two names would otherwise run together.
constexpr Selection selections[] = {
    {"TriggerSelector",
     "TriggerMode TriggerSource TriggerActivation TriggerOverlap TriggerDelay TriggerDivider TriggerMultiplier "
     "TriggerSoftware"},
    {"AcquisitionStatusSelector", "AcquisitionStatus"},
    {"PixelFormatInfoSelector", "PixelFormatInfoID"},
    {"GainSelector", "Gain GainRaw GainAuto"},
    {"BlackLevelSelector", "BlackLevel BlackLevelRaw"},
    {"BalanceRatioSelector", "BalanceRatio"},
    {"LineSelector", "LineMode LineInverter LineStatus LineSource LineFormat LineFilterWidth"},
    {"UserOutputSelector", "UserOutputValue"},
    {"EventSelector", "EventNotification"},
    {"ChunkSelector", "ChunkEnable"},
    {"CounterSelector", "CounterValue CounterDuration CounterDelay CounterStatus CounterEventSource CounterEventActivation "
                        "CounterResetSource CounterResetActivation CounterTriggerSource CounterTriggerActivation CounterReset"},
    {"TimerSelector", "TimerDuration TimerDelay TimerValue TimerStatus TimerTriggerSource TimerTriggerActivation TimerReset"},
    {"SourceSelector", "ComponentEnable ComponentDestination"},
    {"ComponentSelector", "ComponentEnable ComponentDestination"},
    {"DeviceTemperatureSelector", "DeviceTemperature"},
    {"LUTSelector", "LUTEnable LUTValue"},
    {"LUTIndex", "LUTValue"},
    {"UserSetSelector", "UserSetLoad UserSetSave"},
};

// Compares the whole name, case included, so a family spelled differently in the table falls back
// to otherFamily without an error. The result refers to a constant at namespace scope and stays
// valid after the call.
const Family& FamilyOf(std::string_view name)
{
    const auto found = std::ranges::find(families, name, &Family::name);
    return found == std::end(families) ? otherFamily : *found;
}

// Derives the events from the table instead of listing them: each camera feature named
// Event...Timestamp stands for one event. The transport plays no part, so an event has the same
// number on each of them.
std::vector<DeviceEvent> FindEvents()
{
    // These come first so that their numbers do not depend on the table: Test gets 0x9001, Error
    // 0x9002, ExposureEnd 0x9003 and SerialPortReceive 0x9004. An entry inserted before them would
    // shift them.
    std::vector<DeviceEvent> events{{"Test", 0}, {"Error", 0}, {"ExposureEnd", 0}, {"SerialPortReceive", 0}};
    constexpr std::string_view prefix = "Event", suffix = "Timestamp";
    for (const FeatureRow& row : FeatureTable()) {
        if (row.owner != "Camera" || !row.name.starts_with(prefix) || !row.name.ends_with(suffix))
            continue;
        // Cuts the event's name out of the middle: EventAcquisitionStartTimestamp gives
        // AcquisitionStart. The subtraction cannot wrap below zero, because prefix and suffix
        // cannot overlap and a name that passed both tests therefore has at least their 14
        // characters.
        const std::string_view name = row.name.substr(prefix.size(), row.name.size() - prefix.size() - suffix.size());
        // An event that is already listed, such as ExposureEnd, keeps its place and so its number.
        // A second entry would give the same name two numbers.
        if (std::ranges::find(events, name, &DeviceEvent::name) == events.end())
            events.push_back({std::string(name), 0});
    }
    // Numbers follow the order of the list, so events found in the table count up from 0x9005 in
    // the order of their rows. Inserting a row for a new event renumbers those behind it.
    uint16_t id = 0x9001;
    for (DeviceEvent& event : events)
        event.id = id++;
    return events;
}

/// Lays the features out that arrive with events. A message begins with the transport's header: event number and time stamp.
class EventLayout
{
public:
    explicit EventLayout(Transport transport)
        : m_isGev(transport == Transport::GigEVision)
    {}

    /// False when the feature belongs to no event.
    bool Place(Feature& feature) const
    {
        // These names do not begin with "EventSerialPortReceive", so the search by prefix cannot
        // assign them and they are tied to that event by hand.
        const NameList serial("EventSerialData EventSerialDataLength EventSerialReceiveOverflow");
        const std::string_view name = feature.name;
        const DeviceEvent* event = nullptr;
        for (const DeviceEvent& candidate : DeviceEvents()) {
            // The longest matching event wins, whatever the order of the list. If both Line and
            // LineStart were events, EventLineStartTimestamp has to go to LineStart, which leaves
            // the field Timestamp. Line would leave StartTimestamp, which SetPosition would take
            // for the event number. The caller must pass a name that starts with "Event", since
            // substr throws for one shorter than five characters.
            const bool fits =
                name.substr(5).starts_with(candidate.name) && (!event || candidate.name.size() > event->name.size());
            if (fits || (candidate.name == "SerialPortReceive" && serial.Holds(name)))
                event = &candidate;
        }
        // Features that control events, such as EventSelector, belong to none of them. They are
        // left untouched here and keep the place and access they came with.
        if (!event)
            return false;
        feature.place = Feature::Place::Event;
        feature.access = Access::ReadOnly;
        feature.event = event->name;
        // What follows the event's name is the field: EventExposureEndFrameID has 5 + 11
        // characters before it and leaves FrameID. The minimum is needed for EventSerialData,
        // whose 15 characters are fewer than the 5 + 17 skipped for SerialPortReceive, so that
        // substr would throw.
        SetPosition(feature, name.substr(std::min(name.size(), 5 + event->name.size())));
        return true;
    }

private:
    // Turns a field into an offset from the start of the event message. The serial features are
    // tested by their full names first, because their field is only a meaningless remainder of the
    // name: EventSerialReceiveOverflow leaves "flow".
    void SetPosition(Feature& feature, std::string_view field) const
    {
        // The payload begins where the time stamp ends: 8 + 8 = 16 bytes on GigE Vision and 4 + 8
        // = 12 on the others. These numbers and the time stamp's offsets below must change
        // together.
        const uint64_t payload = m_isGev ? 16 : 12;
        feature.littleEndian = true; // an event's payload is little-endian on every transport
        // The serial payload holds the length at 0, the overflow count or flag at 4 and the data
        // from 8 on. Only the offsets are set here, so the lengths remain those the features came
        // with.
        if (feature.name == "EventSerialDataLength") {
            feature.address = payload;
        } else if (feature.name == "EventSerialReceiveOverflow") {
            feature.address = payload + 4;
        } else if (feature.name == "EventSerialData") {
            feature.address = payload + 8;
        } else if (field == "FrameID" || field == "Code") {
            // The frame number opens the payload and the code follows its eight bytes. On GigE
            // Vision they lie at 16 and 24, on the other transports at 12 and 20.
            feature.address = payload + (field == "Code" ? 8 : 0);
            feature.length = 8;
        } else {
            // What remains is read from the header, so the byte order chosen for the payload is
            // taken back. Any field that is not Timestamp ends up as the two-byte event number at
            // offset 2, including an empty one, as in EventExposureEnd.
            const bool isTime = field == "Timestamp";
            feature.littleEndian = false;
            feature.address = isTime ? (m_isGev ? 8 : 4) : 2;
            feature.length = isTime ? 8 : 2;
        }
    }

    bool m_isGev;
};

/// Collects the values that travel with an image in one chunk. A value whose chunk can be switched off has a byte that tells
/// whether it was sent.
class ChunkLayout
{
public:
    // Gives the feature the next free stretch of the chunk, so offsets follow from the order of
    // the calls. One ChunkLayout must therefore serve a whole set, and a feature must not be
    // placed twice. The set is needed because a flag may have to be added to it before the value
    // itself.
    void Place(Feature& feature, FeatureSet& features)
    {
        // These stay features of the device and take no room in the chunk. The test has to come
        // before the one for "Selector", which would otherwise move ChunkSelector to the host.
        const NameList fromDevice("ChunkModeActive ChunkSelector ChunkEnable");
        if (fromDevice.Holds(feature.name))
            return;
        if (feature.name.ends_with("Selector")) {
            feature.place = Feature::Place::Host;
            return;
        }
        // The flag takes its room first and so lies just before its value. For a switched integer
        // at the start of the chunk, the flag is at 0, the value at 8, and the next feature begins
        // at 16.
        if (IsSwitched(feature.name))
            feature.availableFrom = AddFlag(feature.name, features);
        // The length must be final before Take is called below, since Take reserves room for it.
        // Integers are eight bytes long here even when the wide list does not name them.
        if (feature.kind == Kind::Integer)
            feature.length = 8;
        if (feature.kind == Kind::Register)
            feature.length = 256;
        feature.place = Feature::Place::Chunk;
        feature.access = Access::ReadOnly;
        feature.address = Take(feature.length);
    }

private:
    // Reserves length bytes, rounded up to a multiple of eight, and returns where they begin. A
    // flag of 1 byte uses up 8, and a register of 256 uses exactly 256.
    uint64_t Take(uint32_t length)
    {
        const uint64_t address = m_end;
        m_end += (length + 7) / 8 * 8;
        return address;
    }

    // A value can be switched when the table offers its name, without "Chunk", as an entry of
    // ChunkSelector: ChunkPixelFormat is looked up as PixelFormat. The name must have at least
    // five characters, or substr throws.
    static bool IsSwitched(std::string_view name)
    {
        const auto entries = EntriesOf("ChunkSelectorEnums");
        return std::ranges::find(entries, name.substr(5), &EntryRow::name) != entries.end();
    }

    // Adds a byte named after the value, for example ChunkGainSent for ChunkGain, and returns its
    // name for availableFrom. It is marked as no feature of its own, since it exists only to be
    // referred to.
    std::string AddFlag(const std::string& name, FeatureSet& features)
    {
        Feature flag;
        flag.name = name + "Sent";
        flag.place = Feature::Place::Chunk;
        flag.access = Access::ReadOnly;
        flag.length = 1;
        flag.address = Take(flag.length);
        flag.isFeature = false;
        features.Add(flag);
        return flag.name;
    }

    // The first free byte. It starts at 0 and grows by multiples of eight, so every address handed
    // out is aligned to eight bytes.
    uint64_t m_end = 0;
};

// Adds what the table has no rows for. It must be given the ChunkLayout that placed the rows,
// because a fresh one would start at 0 again and ChunkFrameCounter would overlap the first values.
void AddExtras(FeatureSet& features, ChunkLayout& chunk)
{
    // The traits refer to these four by name in maximumFrom. Size and offset limit each other:
    // WidthLimit is tied to OffsetX and OffsetXLimit to Width, and binning and decimation bear on
    // both.
    features.Add(LimitRegister("WidthLimit", "OffsetX BinningHorizontal DecimationHorizontal"));
    features.Add(LimitRegister("HeightLimit", "OffsetY BinningVertical DecimationVertical"));
    features.Add(LimitRegister("OffsetXLimit", "Width BinningHorizontal DecimationHorizontal"));
    features.Add(LimitRegister("OffsetYLimit", "Height BinningVertical DecimationVertical"));

    Feature genDc = MakeFeature("GenDCStreamingStatus", "TransportLayerControl", Kind::Enumeration, Access::ReadOnly);
    genDc.entries = {{"Off", 0}, {"On", 1}};
    features.Add(genDc);
    features.Add(MakeFeature("SimulatorFlawlessDisparity", "SimulatorControl", Kind::Boolean));
    features.Add(MakeFeature("SimulatorColorCrosstalk", "SimulatorControl", Kind::Boolean));
    features.Add(MakeFeature("SimulatorUnpaced", "SimulatorControl", Kind::Boolean));
    Feature counter = MakeFeature("ChunkFrameCounter", "ChunkDataControl", Kind::Integer);
    chunk.Place(counter, features);
    features.Add(counter);
}

// Corrects the entries of those enumerations where the table's own do not fit the simulator. Other
// features pass through unchanged.
void AddEntries(Feature& feature, Transport transport)
{
    if (feature.name == "PixelFormat" || feature.name == "ChunkPixelFormat") {
        // A client may know the format of an image by its other name alone.
        const bool hasBothNames = feature.name == "ChunkPixelFormat";
        feature.entries.clear();
        for (const PixelFormat& format : PixelFormats(transport)) {
            // A sharedCode of 0 means that the format has none, and then the chunk reports the
            // same value as the PixelFormat register. The last member marks formats that
            // ImageMaker cannot make as not implemented, yet they stay listed.
            const int64_t value = hasBothNames && format.sharedCode ? int64_t(format.sharedCode) : format.registerValue;
            feature.entries.push_back({std::string(format.name), value, ImageMaker::CanMake(format)});
        }
    } else if (feature.name == "PixelSize") {
        // The new value is the number of entries so far: after ten entries it would be 10. This
        // relies on the table counting its values from 0 without gaps.
        feature.entries.push_back({"Bpp128", int64_t(feature.entries.size())}); // for RGBa32f
    } else if (feature.name == "EventSelector") {
        for (std::string_view event : sentEvents) {
            CheckNames("Event" + std::string(event));
            if (std::ranges::find(feature.entries, event, &Entry::name) == feature.entries.end())
                feature.entries.push_back({std::string(event), int64_t(feature.entries.size())});
        }
        // Runs after the missing events were added, so that they are marked too. An entry that
        // came from the table but is not among sentEvents stays in the list as not implemented.
        for (Entry& entry : feature.entries)
            entry.implemented = std::ranges::count(sentEvents, entry.name) > 0;
    }
}

/// The camera's rows of the table, those with known places first.
std::vector<FeatureRow> CameraRows(Transport transport)
{
    std::vector<FeatureRow> rows;
    for (const FeatureRow& row : FeatureTable()) {
        if (row.owner == "Camera" && (!row.name.starts_with("Gev") || transport == Transport::GigEVision))
            rows.push_back(row);
    }
    CheckNames(atKnownPlaces);
    auto next = rows.begin();
    for (std::string_view name : SplitNames(atKnownPlaces)) {
        const auto found = std::ranges::find(rows, name, &FeatureRow::name);
        // Moves the found row to the front part and shifts those between by one, so the others
        // keep their order: A, B, Width becomes Width, A, B. Each listed name must be among the
        // rows, since found + 1 is undefined at the end. None may therefore begin with "Gev", as
        // such rows are dropped for other transports.
        std::rotate(next++, found, found + 1);
    }
    return rows;
}

// The order of the steps matters. The layouts run after the general length and access are set,
// because they override both. Each feature is moved into the set last, when nothing reads it any
// more.
std::shared_ptr<const FeatureSet> MakeCameraFeatures(Transport transport)
{
    const NameList readOnlyNames(readOnly), wideNames(wide);
    auto features = std::make_shared<FeatureSet>();
    const EventLayout events(transport);
    ChunkLayout chunk;
    for (const FeatureRow& row : CameraRows(transport)) {
        Feature feature = MakeFeature(row);
        const Family& family = FamilyOf(row.family);
        feature.category = family.category;
        feature.visibility = family.visibility;
        if (feature.kind == Kind::Integer && wideNames.Holds(feature.name))
            feature.length = 8;
        // One byte for each LUTIndex from 0 to 255, which suffices because LUTValue does not
        // exceed 255.
        if (feature.name == "LUTValueAll")
            feature.length = 256; // bytes
        if (readOnlyNames.Holds(feature.name))
            feature.access = Access::ReadOnly;
        // Only the prefix decides, so any new row named Chunk... takes room in the chunk unless
        // ChunkLayout exempts it. The result of the event layout is ignored on purpose: features
        // without an event simply stay as they are.
        if (row.name.starts_with("Chunk"))
            chunk.Place(feature, *features);
        else if (row.name.starts_with("Event"))
            events.Place(feature);
        AddEntries(feature, transport);
        features->Add(std::move(feature));
    }
    // Has to precede the traits, which name the limit registers added here. The same traits and
    // selections are applied for every transport, so they may name Gev features that this set does
    // not hold.
    AddExtras(*features, chunk);
    Apply(traits, *features);
    Apply(selections, *features);
    return features;
}

} // namespace

// The list is built on the first call and not changed afterwards, so references and pointers to
// its entries, as EventLayout uses them, stay valid between calls.
const std::vector<DeviceEvent>& DeviceEvents()
{
    static const auto& events = Lifetime::UntilUnload(FindEvents);
    return events;
}

std::shared_ptr<const FeatureSet> CameraFeatures(Transport transport)
{
    // Guarded by the producer's lock. Each set is made together with the first camera of its kind.
    static auto& sets = Lifetime::UntilUnload([] { return std::map<Transport, std::shared_ptr<const FeatureSet>>(); });
    // A transport asked for the first time gets an empty pointer here, which the test below fills.
    // If building throws, the pointer stays empty and the next call tries again. Cameras with the
    // same transport share one set, so it is constant and must hold nothing that belongs to a
    // single camera.
    std::shared_ptr<const FeatureSet>& set = sets[transport];
    if (!set)
        set = MakeCameraFeatures(transport);
    return set;
}

} // namespace Simulator
