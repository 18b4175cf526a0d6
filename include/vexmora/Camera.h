// Written by scripts/generate from data/camera_features.tsv. Change the table, not this file.
#pragma once

#include <vexmora/CameraBase.h>
#include <vexmora/CameraEnumerations.h>
#include <vexmora/Export.h>
#include <vexmora/GenApi/IBoolean.h>
#include <vexmora/GenApi/ICommand.h>
#include <vexmora/GenApi/IEnumerationT.h>
#include <vexmora/GenApi/IFloat.h>
#include <vexmora/GenApi/IInteger.h>
#include <vexmora/GenApi/IRegister.h>
#include <vexmora/GenApi/IString.h>
#include <vexmora/PixelFormat.h>

#include <memory>

namespace Vexmora {

class FeatureSet;

/// A camera: its general half, and each feature as a typed member. Get it from a CameraList.
///
/// Init ties every member to the camera's feature of the same name:
/// `camera->ExposureTime->SetValue(5000.0)`, `camera->TriggerMode->SetValue(TriggerMode_On)`.
/// Cameras differ. A feature that this one lacks answers GetAccessMode() with GenApi::NI and throws Exception when it is used;
/// one that can't be used at the moment answers GenApi::NA, GenApi::RO or GenApi::WO.
class VEXMORA_API Camera : public CameraBase
{
    std::unique_ptr<FeatureSet> m_features; // owns the objects behind the members

public:
    ~Camera() override;

    /// Connects to the camera and ties the members to its features; on an initialised camera it ties them anew.
    void Init() override;

    // Device control

    /// What the device does on its streams: send, receive or both.
    GenApi::IEnumerationT<DeviceTypeEnums>* const DeviceType;
    /// Whether the sensor takes areas or lines.
    GenApi::IEnumerationT<DeviceScanTypeEnums>* const DeviceScanType;
    /// The maker of the camera.
    GenApi::IString* const DeviceVendorName;
    /// The model of the camera.
    GenApi::IString* const DeviceModelName;
    /// The product family that the camera belongs to.
    GenApi::IString* const DeviceFamilyName;
    /// Further information from the maker.
    GenApi::IString* const DeviceManufacturerInfo;
    /// Version of the camera.
    GenApi::IString* const DeviceVersion;
    /// Version of the firmware.
    GenApi::IString* const DeviceFirmwareVersion;
    /// Serial number of the camera.
    GenApi::IString* const DeviceSerialNumber;
    /// Identifier of the camera, as its maker gives it.
    GenApi::IString* const DeviceID;
    /// A name for the camera that the user chooses; the camera keeps it.
    GenApi::IString* const DeviceUserID;
    /// Major version of the standard feature names that the camera follows.
    GenApi::IInteger* const DeviceSFNCVersionMajor;
    /// Minor version of the standard feature names that the camera follows.
    GenApi::IInteger* const DeviceSFNCVersionMinor;
    /// Sub-minor version of the standard feature names that the camera follows.
    GenApi::IInteger* const DeviceSFNCVersionSubMinor;
    /// Chooses the entry of the camera's list of descriptions.
    GenApi::IInteger* const DeviceManifestEntrySelector;
    /// Major version of the selected description.
    GenApi::IInteger* const DeviceManifestXMLMajorVersion;
    /// Minor version of the selected description.
    GenApi::IInteger* const DeviceManifestXMLMinorVersion;
    /// Sub-minor version of the selected description.
    GenApi::IInteger* const DeviceManifestXMLSubMinorVersion;
    /// Major version of the schema that the selected description follows.
    GenApi::IInteger* const DeviceManifestSchemaMajorVersion;
    /// Minor version of the schema that the selected description follows.
    GenApi::IInteger* const DeviceManifestSchemaMinorVersion;
    /// Where the selected description is found.
    GenApi::IString* const DeviceManifestPrimaryURL;
    /// Where else the selected description is found.
    GenApi::IString* const DeviceManifestSecondaryURL;
    /// The transport standard that the camera speaks.
    GenApi::IEnumerationT<DeviceTLTypeEnums>* const DeviceTLType;
    /// Major version of the transport standard.
    GenApi::IInteger* const DeviceTLVersionMajor;
    /// Minor version of the transport standard.
    GenApi::IInteger* const DeviceTLVersionMinor;
    /// Sub-minor version of the transport standard.
    GenApi::IInteger* const DeviceTLVersionSubMinor;
    /// Major version of the GenCP control protocol.
    GenApi::IInteger* const DeviceGenCPVersionMajor;
    /// Minor version of the GenCP control protocol.
    GenApi::IInteger* const DeviceGenCPVersionMinor;
    /// Chooses one of the physical connections of the camera.
    GenApi::IInteger* const DeviceConnectionSelector;
    /// Speed of the selected connection, in bytes per second.
    GenApi::IInteger* const DeviceConnectionSpeed;
    /// Whether the selected connection is in use.
    GenApi::IEnumerationT<DeviceConnectionStatusEnums>* const DeviceConnectionStatus;
    /// Chooses one of the links to the camera; a link may bundle several connections.
    GenApi::IInteger* const DeviceLinkSelector;
    /// Speed that was agreed for the selected link, in bytes per second.
    GenApi::IInteger* const DeviceLinkSpeed;
    /// Whether DeviceLinkThroughputLimit holds.
    GenApi::IEnumerationT<DeviceLinkThroughputLimitModeEnums>* const DeviceLinkThroughputLimitMode;
    /// The most that the camera may send over the selected link, in bytes per second.
    GenApi::IInteger* const DeviceLinkThroughputLimit;
    /// What the camera sends over the selected link with its present settings.
    GenApi::IInteger* const DeviceLinkCurrentThroughput;
    /// Part of the link that is kept free for packets that must be sent again.
    GenApi::IFloat* const DeviceLinkBandwidthReserve;
    /// The most that the camera can send.
    GenApi::IInteger* const DeviceMaxThroughput;
    /// Number of physical connections of the selected link.
    GenApi::IInteger* const DeviceLinkConnectionCount;
    /// Whether the camera watches that its application is alive.
    GenApi::IEnumerationT<DeviceLinkHeartbeatModeEnums>* const DeviceLinkHeartbeatMode;
    /// How long the application may be silent before it counts as gone, in microseconds.
    GenApi::IFloat* const DeviceLinkHeartbeatTimeout;
    /// How long the camera may take to answer a command, in microseconds.
    GenApi::IFloat* const DeviceLinkCommandTimeout;
    /// Number of streams that the camera offers.
    GenApi::IInteger* const DeviceStreamChannelCount;
    /// Chooses one of the streams.
    GenApi::IInteger* const DeviceStreamChannelSelector;
    /// Whether the camera sends or receives on the selected stream.
    GenApi::IEnumerationT<DeviceStreamChannelTypeEnums>* const DeviceStreamChannelType;
    /// The link that the selected stream uses.
    GenApi::IInteger* const DeviceStreamChannelLink;
    /// Byte order of the pixels on the selected stream.
    GenApi::IEnumerationT<DeviceStreamChannelEndiannessEnums>* const DeviceStreamChannelEndianness;
    /// Size of the packets on the selected stream, in bytes.
    GenApi::IInteger* const DeviceStreamChannelPacketSize;
    /// Number of channels for events.
    GenApi::IInteger* const DeviceEventChannelCount;
    /// Encoding of the texts in the camera's registers.
    GenApi::IEnumerationT<DeviceCharacterSetEnums>* const DeviceCharacterSet;
    /// Byte order of the camera's registers.
    GenApi::IEnumerationT<DeviceRegistersEndiannessEnums>* const DeviceRegistersEndianness;
    /// Restarts the camera. It leaves the system and arrives anew.
    GenApi::ICommand* const DeviceReset;
    /// Brings the camera back to its state on delivery.
    GenApi::ICommand* const FactoryReset;
    /// The longest time that a restart takes.
    GenApi::IInteger* const MaxDeviceResetTime;
    /// What the lamps of the camera show.
    GenApi::IEnumerationT<DeviceIndicatorModeEnums>* const DeviceIndicatorMode;
    /// Tells the camera that its features are about to be saved.
    GenApi::ICommand* const DeviceFeaturePersistenceStart;
    /// Tells the camera that its features have been saved.
    GenApi::ICommand* const DeviceFeaturePersistenceEnd;
    /// Tells the camera that many registers follow, to be checked together at the end.
    GenApi::ICommand* const DeviceRegistersStreamingStart;
    /// Ends what DeviceRegistersStreamingStart began and checks the registers.
    GenApi::ICommand* const DeviceRegistersStreamingEnd;
    /// Checks that the present settings fit each other.
    GenApi::ICommand* const DeviceRegistersCheck;
    /// Whether the settings fit each other, as of the latest check.
    GenApi::IBoolean* const DeviceRegistersValid;
    /// Chooses where in the camera the temperature is measured.
    GenApi::IEnumerationT<DeviceTemperatureSelectorEnums>* const DeviceTemperatureSelector;
    /// Temperature at the selected place, in degrees Celsius.
    GenApi::IFloat* const DeviceTemperature;
    /// Chooses one of the camera's power supplies.
    GenApi::IEnumerationT<DevicePowerSupplySelectorEnums>* const DevicePowerSupplySelector;
    /// Voltage of the selected power supply.
    GenApi::IFloat* const PowerSupplyVoltage;
    /// Current that the selected power supply gives.
    GenApi::IFloat* const PowerSupplyCurrent;
    /// Chooses one of the camera's clocks.
    GenApi::IEnumerationT<DeviceClockSelectorEnums>* const DeviceClockSelector;
    /// Frequency of the selected clock, in hertz.
    GenApi::IFloat* const DeviceClockFrequency;
    /// Chooses one of the camera's serial ports.
    GenApi::IEnumerationT<DeviceSerialPortSelectorEnums>* const DeviceSerialPortSelector;
    /// Speed of the selected serial port.
    GenApi::IEnumerationT<DeviceSerialPortBaudRateEnums>* const DeviceSerialPortBaudRate;
    /// Present value of the camera's time, in nanoseconds.
    GenApi::IInteger* const Timestamp;
    /// Sets the camera's time to 0.
    GenApi::ICommand* const TimestampReset;
    /// Keeps the present time in TimestampLatchValue.
    GenApi::ICommand* const TimestampLatch;
    /// The time of the latest TimestampLatch, in nanoseconds.
    GenApi::IInteger* const TimestampLatchValue;
    /// The smallest step of the camera's time, in nanoseconds.
    GenApi::IInteger* const TimestampIncrement;
    /// How long the camera has been running.
    GenApi::IInteger* const DeviceUptime;
    /// How long the link to the camera has been up.
    GenApi::IInteger* const LinkUptime;
    /// How often the camera has been found on its bus since it was switched on.
    GenApi::IInteger* const EnumerationCount;
    /// Part of the link that is kept free for control packets.
    GenApi::IInteger* const ControlPacketsReservedBandwidth;
    /// The sensor in words.
    GenApi::IString* const SensorDescription;
    /// Whether the sensor sees grey, colours, near infrared or polarisation.
    GenApi::IEnumerationT<DeviceSensorChromaEnums>* const DeviceSensorChroma;

    // Image format control

    /// Width of the sensor, in pixels.
    GenApi::IInteger* const SensorWidth;
    /// Height of the sensor, in pixels.
    GenApi::IInteger* const SensorHeight;
    /// Number of channels through which the sensor gives its pixels.
    GenApi::IEnumerationT<SensorTapsEnums>* const SensorTaps;
    /// Number of pixels that are digitised at the same time.
    GenApi::IEnumerationT<SensorDigitizationTapsEnums>* const SensorDigitizationTaps;
    /// The largest width that images can have with the present binning and decimation, in pixels.
    GenApi::IInteger* const WidthMax;
    /// The largest height that images can have with the present binning and decimation, in pixels.
    GenApi::IInteger* const HeightMax;
    /// Chooses one of the regions of the sensor.
    GenApi::IEnumerationT<RegionSelectorEnums>* const RegionSelector;
    /// Whether the selected region gives images.
    GenApi::IEnumerationT<RegionModeEnums>* const RegionMode;
    /// The stream on which the selected region is sent.
    GenApi::IEnumerationT<RegionDestinationEnums>* const RegionDestination;
    /// Chooses one of the components of an image: intensity, range, confidence and so on.
    GenApi::IEnumerationT<ImageComponentSelectorEnums>* const ImageComponentSelector;
    /// Whether the selected component is sent.
    GenApi::IBoolean* const ImageComponentEnable;
    /// Chooses one of the components that the camera can send.
    GenApi::IEnumerationT<ComponentSelectorEnums>* const ComponentSelector;
    /// Whether the selected component is sent.
    GenApi::IBoolean* const ComponentEnable;
    /// The stream on which the selected component is sent.
    GenApi::IEnumerationT<ComponentDestinationEnums>* const ComponentDestination;
    /// Number of components that are sent.
    GenApi::IInteger* const ComponentActiveCount;
    /// Width of the images, in pixels.
    GenApi::IInteger* const Width;
    /// Height of the images, in pixels.
    GenApi::IInteger* const Height;
    /// First column of the image on the sensor, in pixels.
    GenApi::IInteger* const OffsetX;
    /// First row of the image on the sensor, in pixels.
    GenApi::IInteger* const OffsetY;
    /// Distance between the beginnings of two rows in the image data, in bytes.
    GenApi::IInteger* const LinePitch;
    /// Chooses where pixels are binned: on the sensor or after it.
    GenApi::IEnumerationT<BinningSelectorEnums>* const BinningSelector;
    /// Whether binned columns are added or averaged.
    GenApi::IEnumerationT<BinningHorizontalModeEnums>* const BinningHorizontalMode;
    /// Number of neighbouring columns that become one.
    GenApi::IInteger* const BinningHorizontal;
    /// Whether binned rows are added or averaged.
    GenApi::IEnumerationT<BinningVerticalModeEnums>* const BinningVerticalMode;
    /// Number of neighbouring rows that become one.
    GenApi::IInteger* const BinningVertical;
    /// Chooses where pixels are left out: on the sensor or after it.
    GenApi::IEnumerationT<DecimationSelectorEnums>* const DecimationSelector;
    /// How columns are thinned out.
    GenApi::IEnumerationT<DecimationHorizontalModeEnums>* const DecimationHorizontalMode;
    /// Distance between the columns that are kept: 2 keeps every other one.
    GenApi::IInteger* const DecimationHorizontal;
    /// How rows are thinned out.
    GenApi::IEnumerationT<DecimationVerticalModeEnums>* const DecimationVerticalMode;
    /// Distance between the rows that are kept: 2 keeps every other one.
    GenApi::IInteger* const DecimationVertical;
    /// Mirrors the image left to right.
    GenApi::IBoolean* const ReverseX;
    /// Mirrors the image top to bottom.
    GenApi::IBoolean* const ReverseY;
    /// How the pixels are sent. Can't be changed while the camera streams.
    GenApi::IEnumerationT<PixelFormatEnums>* const PixelFormat;
    /// Chooses the pixel format that PixelFormatInfoID tells of.
    GenApi::IEnumerationT<PixelFormatInfoSelectorEnums>* const PixelFormatInfoSelector;
    /// Code of the selected pixel format in the transport standard.
    GenApi::IInteger* const PixelFormatInfoID;
    /// Bits per pixel of the present pixel format.
    GenApi::IEnumerationT<PixelSizeEnums>* const PixelSize;
    /// Colours of the first two pixels of the first row, on a sensor with a Bayer mosaic.
    GenApi::IEnumerationT<PixelColorFilterEnums>* const PixelColorFilter;
    /// The smallest value that a pixel can have.
    GenApi::IInteger* const PixelDynamicRangeMin;
    /// The largest value that a pixel can have.
    GenApi::IInteger* const PixelDynamicRangeMax;
    /// Resolution of the sensor's converters.
    GenApi::IEnumerationT<AdcBitDepthEnums>* const AdcBitDepth;
    /// Chooses where in the camera the test pattern is made.
    GenApi::IEnumerationT<TestPatternGeneratorSelectorEnums>* const TestPatternGeneratorSelector;
    /// A pattern that is sent in place of what the sensor sees.
    GenApi::IEnumerationT<TestPatternEnums>* const TestPattern;
    /// How the two halves of an interlaced picture are put together.
    GenApi::IEnumerationT<DeinterlacingEnums>* const Deinterlacing;
    /// Whether the camera's image processing runs. Without it the pixels come as the sensor gives them.
    GenApi::IBoolean* const IspEnable;
    /// Whether and how images are compressed.
    GenApi::IEnumerationT<ImageCompressionModeEnums>* const ImageCompressionMode;
    /// Whether the size or the quality of compressed images is kept.
    GenApi::IEnumerationT<ImageCompressionRateOptionEnums>* const ImageCompressionRateOption;
    /// Quality of compressed images, when it is the quality that is kept.
    GenApi::IInteger* const ImageCompressionQuality;
    /// Data rate of compressed images, when it is the size that is kept, in megabits per second.
    GenApi::IFloat* const ImageCompressionBitrate;
    /// Kind of the JPEG pictures.
    GenApi::IEnumerationT<ImageCompressionJPEGFormatOptionEnums>* const ImageCompressionJPEGFormatOption;
    /// Whether the compression adapts to the contents of the images.
    GenApi::IBoolean* const AdaptiveCompressionEnable;
    /// What gives way when compressed images are too large for the link: frames or the frame rate.
    GenApi::IEnumerationT<CompressionSaturationPriorityEnums>* const CompressionSaturationPriority;
    /// Number of images that were dropped because they were too large for the link.
    GenApi::IInteger* const CompressedFrameDropCount;
    /// Data rate above which compressed images count as too large for the link.
    GenApi::IInteger* const MaxDatarateThreshold;
    /// Whether the camera can send several regions of interest in one image.
    GenApi::IBoolean* const MultiRoiFeatureEnable;
    /// Whether it does so.
    GenApi::IBoolean* const MultiRoiEnable;
    /// Chooses one of the regions of interest.
    GenApi::IEnumerationT<MultiRoiSelectorEnums>* const MultiRoiSelector;
    /// Number of regions of interest.
    GenApi::IInteger* const MultiRoiWindows;
    /// Width of the selected region of interest, in pixels.
    GenApi::IInteger* const MultiRoiWidth;
    /// Height of the selected region of interest, in pixels.
    GenApi::IInteger* const MultiRoiHeight;
    /// First column of the selected region of interest, in pixels.
    GenApi::IInteger* const MultiRoiOffsetX;
    /// First row of the selected region of interest, in pixels.
    GenApi::IInteger* const MultiRoiOffsetY;
    /// Why the regions of interest can't be used as they are set.
    GenApi::IEnumerationT<MultiRoiConfigurationInvalidReasonEnums>* const MultiRoiConfigurationInvalidReason;
    /// All reasons why the regions of interest can't be used, as bits.
    GenApi::IInteger* const MultiRoiConfigurationInvalidReasonAll;

    // Acquisition control

    /// How many images one acquisition takes: one, several or until it is stopped.
    GenApi::IEnumerationT<AcquisitionModeEnums>* const AcquisitionMode;
    /// Starts the camera. BeginAcquisition does it for you.
    GenApi::ICommand* const AcquisitionStart;
    /// Stops the camera after the present image. EndAcquisition does it for you.
    GenApi::ICommand* const AcquisitionStop;
    /// Stops the camera at once; the present image is lost.
    GenApi::ICommand* const AcquisitionAbort;
    /// Prepares the camera, so that AcquisitionStart takes effect without delay.
    GenApi::ICommand* const AcquisitionArm;
    /// Number of images in the acquisition mode MultiFrame.
    GenApi::IInteger* const AcquisitionFrameCount;
    /// Number of images that one FrameBurstStart trigger takes.
    GenApi::IInteger* const AcquisitionBurstFrameCount;
    /// Whether AcquisitionFrameRate holds; otherwise images come as fast as possible.
    GenApi::IBoolean* const AcquisitionFrameRateEnable;
    /// Images per second, in hertz.
    GenApi::IFloat* const AcquisitionFrameRate;
    /// Whether the frame rate is kept when other settings change.
    GenApi::IBoolean* const AcquisitionFrameRatePersistence;
    /// Images per second that the present settings lead to, in hertz.
    GenApi::IFloat* const AcquisitionResultingFrameRate;
    /// Images per second that the link can carry with the present settings, in hertz.
    GenApi::IFloat* const AcquisitionTransferFrameRate;
    /// Lines per second of a line-scan camera, in hertz.
    GenApi::IFloat* const AcquisitionLineRate;
    /// Chooses the state that AcquisitionStatus tells of.
    GenApi::IEnumerationT<AcquisitionStatusSelectorEnums>* const AcquisitionStatusSelector;
    /// Whether the camera is in the selected state.
    GenApi::IBoolean* const AcquisitionStatus;
    /// Whether bursts are collected in the camera and sent afterwards.
    GenApi::IBoolean* const BufferedBurstMode;
    /// The most images that a collected burst can have.
    GenApi::IInteger* const BufferedBurstFrameCountMax;
    /// Chooses the trigger that the following features set: for an image, a burst or the whole acquisition.
    GenApi::IEnumerationT<TriggerSelectorEnums>* const TriggerSelector;
    /// Whether the camera waits for the selected trigger.
    GenApi::IEnumerationT<TriggerModeEnums>* const TriggerMode;
    /// Fires the selected trigger, when its source is Software.
    GenApi::ICommand* const TriggerSoftware;
    /// The signal that fires the selected trigger.
    GenApi::IEnumerationT<TriggerSourceEnums>* const TriggerSource;
    /// The edge or level of the signal that fires the selected trigger.
    GenApi::IEnumerationT<TriggerActivationEnums>* const TriggerActivation;
    /// Whether a trigger is accepted while the image before it is still being read out.
    GenApi::IEnumerationT<TriggerOverlapEnums>* const TriggerOverlap;
    /// Time from the trigger to its effect, in microseconds.
    GenApi::IFloat* const TriggerDelay;
    /// Number of trigger pulses that make one trigger.
    GenApi::IInteger* const TriggerDivider;
    /// Number of triggers that one pulse makes.
    GenApi::IInteger* const TriggerMultiplier;
    /// Whether ExposureTime or the trigger's pulse decides how long an image is exposed.
    GenApi::IEnumerationT<ExposureModeEnums>* const ExposureMode;
    /// Whether all colours or stages share one exposure time.
    GenApi::IEnumerationT<ExposureTimeModeEnums>* const ExposureTimeMode;
    /// Chooses the colour or stage that ExposureTime sets.
    GenApi::IEnumerationT<ExposureTimeSelectorEnums>* const ExposureTimeSelector;
    /// How long an image is exposed in the exposure mode Timed, in microseconds.
    GenApi::IFloat* const ExposureTime;
    /// Whether the camera finds the exposure time itself.
    GenApi::IEnumerationT<ExposureAutoEnums>* const ExposureAuto;
    /// Whether all rows are exposed at the same time or one after the other.
    GenApi::IEnumerationT<SensorShutterModeEnums>* const SensorShutterMode;

    // Analog control

    /// Chooses the gain that the following features set.
    GenApi::IEnumerationT<GainSelectorEnums>* const GainSelector;
    /// The selected gain, an amplification of the pixel values.
    GenApi::IFloat* const Gain;
    /// Whether the camera finds the gain itself.
    GenApi::IEnumerationT<GainAutoEnums>* const GainAuto;
    /// Whether the camera balances the gains of its colours or taps itself.
    GenApi::IEnumerationT<GainAutoBalanceEnums>* const GainAutoBalance;
    /// Conversion gain of the sensor's pixels: low for bright scenes, high for dark ones.
    GenApi::IEnumerationT<GainConversionEnums>* const GainConversion;
    /// Chooses the black level that the following features set.
    GenApi::IEnumerationT<BlackLevelSelectorEnums>* const BlackLevelSelector;
    /// The selected black level, an offset on the pixel values.
    GenApi::IFloat* const BlackLevel;
    /// The selected black level in the camera's own steps.
    GenApi::IInteger* const BlackLevelRaw;
    /// Whether the camera finds the black level itself.
    GenApi::IEnumerationT<BlackLevelAutoEnums>* const BlackLevelAuto;
    /// Whether the camera balances the black levels of its colours or taps itself.
    GenApi::IEnumerationT<BlackLevelAutoBalanceEnums>* const BlackLevelAutoBalance;
    /// Whether the black level is held steady.
    GenApi::IBoolean* const BlackLevelClampingEnable;
    /// Chooses the white clip that WhiteClip sets.
    GenApi::IEnumerationT<WhiteClipSelectorEnums>* const WhiteClipSelector;
    /// The value at which bright pixels are cut off.
    GenApi::IFloat* const WhiteClip;
    /// Chooses the colour that BalanceRatio sets.
    GenApi::IEnumerationT<BalanceRatioSelectorEnums>* const BalanceRatioSelector;
    /// Gain of the selected colour in relation to the others.
    GenApi::IFloat* const BalanceRatio;
    /// Whether the camera finds the white balance itself.
    GenApi::IEnumerationT<BalanceWhiteAutoEnums>* const BalanceWhiteAuto;
    /// Whether Gamma holds.
    GenApi::IBoolean* const GammaEnable;
    /// Exponent of the gamma correction.
    GenApi::IFloat* const Gamma;
    /// Strength of the sharpening.
    GenApi::IFloat* const Sharpening;
    /// Whether images are sharpened.
    GenApi::IBoolean* const SharpeningEnable;
    /// Whether the camera finds the strength of the sharpening itself.
    GenApi::IBoolean* const SharpeningAuto;
    /// The smallest difference between pixels that is sharpened.
    GenApi::IFloat* const SharpeningThreshold;

    // Auto algorithms

    /// Chooses the algorithm whose region the Aas features set: white balance or exposure.
    GenApi::IEnumerationT<AutoAlgorithmSelectorEnums>* const AutoAlgorithmSelector;
    /// Whether the selected algorithm looks at a region of its own.
    GenApi::IBoolean* const AasRoiEnable;
    /// Width of the region, in pixels.
    GenApi::IInteger* const AasRoiWidth;
    /// Height of the region, in pixels.
    GenApi::IInteger* const AasRoiHeight;
    /// First column of the region, in pixels.
    GenApi::IInteger* const AasRoiOffsetX;
    /// First row of the region, in pixels.
    GenApi::IInteger* const AasRoiOffsetY;
    /// Whether the gain or the exposure time is changed first.
    GenApi::IEnumerationT<AutoExposureControlPriorityEnums>* const AutoExposureControlPriority;
    /// How quickly the automatic exposure follows changes of the light.
    GenApi::IFloat* const AutoExposureControlLoopDamping;
    /// Which parts of the image the brightness is taken from.
    GenApi::IEnumerationT<AutoExposureMeteringModeEnums>* const AutoExposureMeteringMode;
    /// Where the light comes from.
    GenApi::IEnumerationT<AutoExposureLightingModeEnums>* const AutoExposureLightingMode;
    /// Whether the camera finds AutoExposureTargetGreyValue itself.
    GenApi::IEnumerationT<AutoExposureTargetGreyValueAutoEnums>* const AutoExposureTargetGreyValueAuto;
    /// The brightness that the automatic exposure aims at.
    GenApi::IFloat* const AutoExposureTargetGreyValue;
    /// The lowest brightness to aim at.
    GenApi::IFloat* const AutoExposureGreyValueLowerLimit;
    /// The highest brightness to aim at.
    GenApi::IFloat* const AutoExposureGreyValueUpperLimit;
    /// Makes automatically exposed images brighter or darker.
    GenApi::IFloat* const AutoExposureEVCompensation;
    /// The shortest exposure time that the camera chooses.
    GenApi::IFloat* const AutoExposureExposureTimeLowerLimit;
    /// The longest exposure time that the camera chooses.
    GenApi::IFloat* const AutoExposureExposureTimeUpperLimit;
    /// The lowest gain that the camera chooses.
    GenApi::IFloat* const AutoExposureGainLowerLimit;
    /// The highest gain that the camera chooses.
    GenApi::IFloat* const AutoExposureGainUpperLimit;
    /// Whether the automatic white balance expects indoor or outdoor light.
    GenApi::IEnumerationT<BalanceWhiteAutoProfileEnums>* const BalanceWhiteAutoProfile;
    /// How quickly the automatic white balance follows changes of the light.
    GenApi::IFloat* const BalanceWhiteAutoDamping;
    /// The lowest ratio that the automatic white balance chooses.
    GenApi::IFloat* const BalanceWhiteAutoLowerLimit;
    /// The highest ratio that the automatic white balance chooses.
    GenApi::IFloat* const BalanceWhiteAutoUpperLimit;

    // Look-up tables

    /// Chooses one of the camera's look-up tables.
    GenApi::IEnumerationT<LUTSelectorEnums>* const LUTSelector;
    /// Whether pixel values go through the selected table.
    GenApi::IBoolean* const LUTEnable;
    /// Chooses the entry that LUTValue reads and writes.
    GenApi::IInteger* const LUTIndex;
    /// The entry at LUTIndex.
    GenApi::IInteger* const LUTValue;
    /// All entries of the selected table at once.
    GenApi::IRegister* const LUTValueAll;

    // Colour transformation

    /// Chooses one of the camera's colour transformations.
    GenApi::IEnumerationT<ColorTransformationSelectorEnums>* const ColorTransformationSelector;
    /// Whether the selected transformation is applied.
    GenApi::IBoolean* const ColorTransformationEnable;
    /// Chooses the gain or offset of the matrix that ColorTransformationValue sets.
    GenApi::IEnumerationT<ColorTransformationValueSelectorEnums>* const ColorTransformationValueSelector;
    /// The selected gain or offset.
    GenApi::IFloat* const ColorTransformationValue;
    /// The light for which the colours are corrected.
    GenApi::IEnumerationT<RgbTransformLightSourceEnums>* const RgbTransformLightSource;
    /// Whether Saturation holds.
    GenApi::IBoolean* const SaturationEnable;
    /// Strength of the colours.
    GenApi::IFloat* const Saturation;

    // Digital I/O

    /// Chooses the line, a pin or signal of the connector, that the following features set.
    GenApi::IEnumerationT<LineSelectorEnums>* const LineSelector;
    /// Whether the selected line is an input or an output.
    GenApi::IEnumerationT<LineModeEnums>* const LineMode;
    /// Electrical kind of the selected line.
    GenApi::IEnumerationT<LineFormatEnums>* const LineFormat;
    /// Whether the signal of the selected line is inverted.
    GenApi::IBoolean* const LineInverter;
    /// Present level of the selected line.
    GenApi::IBoolean* const LineStatus;
    /// Present levels of all lines, a bit each.
    GenApi::IInteger* const LineStatusAll;
    /// The signal that the selected output gives.
    GenApi::IEnumerationT<LineSourceEnums>* const LineSource;
    /// Chooses the kind of input filter that LineFilterWidth sets.
    GenApi::IEnumerationT<LineInputFilterSelectorEnums>* const LineInputFilterSelector;
    /// The shortest pulse that passes the input filter.
    GenApi::IFloat* const LineFilterWidth;
    /// Chooses one of the signals that the user sets.
    GenApi::IEnumerationT<UserOutputSelectorEnums>* const UserOutputSelector;
    /// Level of the selected user signal.
    GenApi::IBoolean* const UserOutputValue;
    /// Levels of all user signals, a bit each.
    GenApi::IInteger* const UserOutputValueAll;
    /// Which user signals UserOutputValueAll sets, a bit each.
    GenApi::IInteger* const UserOutputValueAllMask;
    /// What the signal "exposure active" means.
    GenApi::IEnumerationT<ExposureActiveModeEnums>* const ExposureActiveMode;
    /// Whether the camera gives 3.3 volts on its connector.
    GenApi::IBoolean* const V3_3Enable;
    /// Chooses one of the voltages that the camera gives on its connector.
    GenApi::IEnumerationT<ExternalVoltageSelectorEnums>* const ExternalVoltageSelector;
    /// Whether the selected voltage is given.
    GenApi::IBoolean* const ExternalVoltageEnable;
    /// The selected voltage.
    GenApi::IFloat* const ExternalVoltageValue;

    // Counters and timers

    /// Chooses the counter that the following features set.
    GenApi::IEnumerationT<CounterSelectorEnums>* const CounterSelector;
    /// The event that is counted.
    GenApi::IEnumerationT<CounterEventSourceEnums>* const CounterEventSource;
    /// The edge of the signal that is counted.
    GenApi::IEnumerationT<CounterEventActivationEnums>* const CounterEventActivation;
    /// The signal that sets the counter to 0.
    GenApi::IEnumerationT<CounterResetSourceEnums>* const CounterResetSource;
    /// The edge or level of the signal that sets the counter to 0.
    GenApi::IEnumerationT<CounterResetActivationEnums>* const CounterResetActivation;
    /// Sets the counter to 0 and starts it.
    GenApi::ICommand* const CounterReset;
    /// Present value of the counter. Write it to start from another value.
    GenApi::IInteger* const CounterValue;
    /// What the counter had reached when it was last set to 0.
    GenApi::IInteger* const CounterValueAtReset;
    /// Number of events after which the counter is complete.
    GenApi::IInteger* const CounterDuration;
    /// Number of events to let pass before the counter begins.
    GenApi::IInteger* const CounterDelay;
    /// What the counter does at the moment.
    GenApi::IEnumerationT<CounterStatusEnums>* const CounterStatus;
    /// The signal that starts the counter.
    GenApi::IEnumerationT<CounterTriggerSourceEnums>* const CounterTriggerSource;
    /// The edge or level of the signal that starts the counter.
    GenApi::IEnumerationT<CounterTriggerActivationEnums>* const CounterTriggerActivation;
    /// Chooses the timer that the following features set.
    GenApi::IEnumerationT<TimerSelectorEnums>* const TimerSelector;
    /// Length of the timer's pulse, in microseconds.
    GenApi::IFloat* const TimerDuration;
    /// Time from the trigger to the beginning of the pulse, in microseconds.
    GenApi::IFloat* const TimerDelay;
    /// Sets the timer to 0 and starts it.
    GenApi::ICommand* const TimerReset;
    /// Present value of the timer, in microseconds.
    GenApi::IFloat* const TimerValue;
    /// What the timer does at the moment.
    GenApi::IEnumerationT<TimerStatusEnums>* const TimerStatus;
    /// The signal that starts the timer.
    GenApi::IEnumerationT<TimerTriggerSourceEnums>* const TimerTriggerSource;
    /// The edge or level of the signal that starts the timer.
    GenApi::IEnumerationT<TimerTriggerActivationEnums>* const TimerTriggerActivation;

    // Encoders

    /// Chooses the encoder that the following features set.
    GenApi::IEnumerationT<EncoderSelectorEnums>* const EncoderSelector;
    /// The line of the encoder's signal A.
    GenApi::IEnumerationT<EncoderSourceAEnums>* const EncoderSourceA;
    /// The line of the encoder's signal B.
    GenApi::IEnumerationT<EncoderSourceBEnums>* const EncoderSourceB;
    /// Whether the encoder counts full periods or every edge.
    GenApi::IEnumerationT<EncoderModeEnums>* const EncoderMode;
    /// Number of steps that make one pulse.
    GenApi::IInteger* const EncoderDivider;
    /// Which movements give pulses.
    GenApi::IEnumerationT<EncoderOutputModeEnums>* const EncoderOutputMode;
    /// Whether the encoder moves, and where to.
    GenApi::IEnumerationT<EncoderStatusEnums>* const EncoderStatus;
    /// How long the encoder may rest before it counts as standing still, in microseconds.
    GenApi::IFloat* const EncoderTimeout;
    /// The signal that sets the position to 0.
    GenApi::IEnumerationT<EncoderResetSourceEnums>* const EncoderResetSource;
    /// The edge or level of the signal that sets the position to 0.
    GenApi::IEnumerationT<EncoderResetActivationEnums>* const EncoderResetActivation;
    /// Sets the position to 0.
    GenApi::ICommand* const EncoderReset;
    /// Present position. Write it to set another.
    GenApi::IInteger* const EncoderValue;
    /// The position when it was last set to 0.
    GenApi::IInteger* const EncoderValueAtReset;

    // Logic blocks

    /// Chooses the logic block, a combination of signals, that the following features set.
    GenApi::IEnumerationT<LogicBlockSelectorEnums>* const LogicBlockSelector;
    /// Chooses one of the block's truth tables.
    GenApi::IEnumerationT<LogicBlockLUTSelectorEnums>* const LogicBlockLUTSelector;
    /// Chooses one of the block's inputs.
    GenApi::IEnumerationT<LogicBlockLUTInputSelectorEnums>* const LogicBlockLUTInputSelector;
    /// The signal at the selected input.
    GenApi::IEnumerationT<LogicBlockLUTInputSourceEnums>* const LogicBlockLUTInputSource;
    /// The edge or level of the signal that counts as 1.
    GenApi::IEnumerationT<LogicBlockLUTInputActivationEnums>* const LogicBlockLUTInputActivation;
    /// Chooses the row of the truth table that LogicBlockLUTOutputValue sets.
    GenApi::IInteger* const LogicBlockLUTRowIndex;
    /// The block's output for the selected row.
    GenApi::IBoolean* const LogicBlockLUTOutputValue;
    /// The block's output for all rows, a bit each.
    GenApi::IInteger* const LogicBlockLUTOutputValueAll;

    // Software signals

    /// Chooses one of the signals that software can fire.
    GenApi::IEnumerationT<SoftwareSignalSelectorEnums>* const SoftwareSignalSelector;
    /// Fires the selected signal.
    GenApi::ICommand* const SoftwareSignalPulse;

    // Actions

    /// Whether the camera acts on commands from everyone, also without a controlling application.
    GenApi::IEnumerationT<ActionUnconditionalModeEnums>* const ActionUnconditionalMode;
    /// Key that an action command must carry for this camera to act.
    GenApi::IInteger* const ActionDeviceKey;
    /// Number of scheduled action commands that the camera can keep.
    GenApi::IInteger* const ActionQueueSize;
    /// Drops the action commands that are still waiting.
    GenApi::ICommand* const ActionQueueEmpty;
    /// Chooses the action that the following features set.
    GenApi::IEnumerationT<ActionSelectorEnums>* const ActionSelector;
    /// Key of the group that the selected action belongs to.
    GenApi::IInteger* const ActionGroupKey;
    /// Bits of the group mask that the selected action listens to.
    GenApi::IInteger* const ActionGroupMask;
    /// Size of an action signal.
    GenApi::IInteger* const ActionSignalSize;

    // Events

    /// Chooses the event that EventNotification sets.
    GenApi::IEnumerationT<EventSelectorEnums>* const EventSelector;
    /// Whether the camera sends the selected event.
    GenApi::IEnumerationT<EventNotificationEnums>* const EventNotification;
    /// Event: asked for with TestEventGenerate, to try events out.
    GenApi::IInteger* const EventTest;
    /// Camera time of the latest EventTest, in nanoseconds.
    GenApi::IInteger* const EventTestTimestamp;
    /// Event: the camera has met an error.
    GenApi::IInteger* const EventError;
    /// Camera time of the latest EventError, in nanoseconds.
    GenApi::IInteger* const EventErrorTimestamp;
    /// Number of the image that the latest EventError belongs to.
    GenApi::IInteger* const EventErrorFrameID;
    /// What went wrong at the latest EventError.
    GenApi::IInteger* const EventErrorCode;
    /// Event: the exposure of an image has begun.
    GenApi::IInteger* const EventExposureStart;
    /// Camera time of the latest EventExposureStart, in nanoseconds.
    GenApi::IInteger* const EventExposureStartTimestamp;
    /// Number of the image that the latest EventExposureStart belongs to.
    GenApi::IInteger* const EventExposureStartFrameID;
    /// Event: the exposure of an image has ended; the scene may change now.
    GenApi::IInteger* const EventExposureEnd;
    /// Camera time of the latest EventExposureEnd, in nanoseconds.
    GenApi::IInteger* const EventExposureEndTimestamp;
    /// Number of the image that the latest EventExposureEnd belongs to.
    GenApi::IInteger* const EventExposureEndFrameID;
    /// Event: a trigger for the acquisition has come.
    GenApi::IInteger* const EventAcquisitionTrigger;
    /// Camera time of the latest EventAcquisitionTrigger, in nanoseconds.
    GenApi::IInteger* const EventAcquisitionTriggerTimestamp;
    /// Number of the image that the latest EventAcquisitionTrigger belongs to.
    GenApi::IInteger* const EventAcquisitionTriggerFrameID;
    /// Event: an acquisition has begun.
    GenApi::IInteger* const EventAcquisitionStart;
    /// Camera time of the latest EventAcquisitionStart, in nanoseconds.
    GenApi::IInteger* const EventAcquisitionStartTimestamp;
    /// Number of the image that the latest EventAcquisitionStart belongs to.
    GenApi::IInteger* const EventAcquisitionStartFrameID;
    /// Event: an acquisition has ended.
    GenApi::IInteger* const EventAcquisitionEnd;
    /// Camera time of the latest EventAcquisitionEnd, in nanoseconds.
    GenApi::IInteger* const EventAcquisitionEndTimestamp;
    /// Number of the image that the latest EventAcquisitionEnd belongs to.
    GenApi::IInteger* const EventAcquisitionEndFrameID;
    /// Event: the camera has begun to send the images of an acquisition.
    GenApi::IInteger* const EventAcquisitionTransferStart;
    /// Camera time of the latest EventAcquisitionTransferStart, in nanoseconds.
    GenApi::IInteger* const EventAcquisitionTransferStartTimestamp;
    /// Number of the image that the latest EventAcquisitionTransferStart belongs to.
    GenApi::IInteger* const EventAcquisitionTransferStartFrameID;
    /// Event: the camera has sent the images of an acquisition.
    GenApi::IInteger* const EventAcquisitionTransferEnd;
    /// Camera time of the latest EventAcquisitionTransferEnd, in nanoseconds.
    GenApi::IInteger* const EventAcquisitionTransferEndTimestamp;
    /// Number of the image that the latest EventAcquisitionTransferEnd belongs to.
    GenApi::IInteger* const EventAcquisitionTransferEndFrameID;
    /// Event: something went wrong in an acquisition.
    GenApi::IInteger* const EventAcquisitionError;
    /// Camera time of the latest EventAcquisitionError, in nanoseconds.
    GenApi::IInteger* const EventAcquisitionErrorTimestamp;
    /// Number of the image that the latest EventAcquisitionError belongs to.
    GenApi::IInteger* const EventAcquisitionErrorFrameID;
    /// Event: a trigger for an image has come.
    GenApi::IInteger* const EventFrameTrigger;
    /// Camera time of the latest EventFrameTrigger, in nanoseconds.
    GenApi::IInteger* const EventFrameTriggerTimestamp;
    /// Number of the image that the latest EventFrameTrigger belongs to.
    GenApi::IInteger* const EventFrameTriggerFrameID;
    /// Event: the camera has begun to take an image.
    GenApi::IInteger* const EventFrameStart;
    /// Camera time of the latest EventFrameStart, in nanoseconds.
    GenApi::IInteger* const EventFrameStartTimestamp;
    /// Number of the image that the latest EventFrameStart belongs to.
    GenApi::IInteger* const EventFrameStartFrameID;
    /// Event: the camera has taken an image.
    GenApi::IInteger* const EventFrameEnd;
    /// Camera time of the latest EventFrameEnd, in nanoseconds.
    GenApi::IInteger* const EventFrameEndTimestamp;
    /// Number of the image that the latest EventFrameEnd belongs to.
    GenApi::IInteger* const EventFrameEndFrameID;
    /// Event: a burst of images has begun.
    GenApi::IInteger* const EventFrameBurstStart;
    /// Camera time of the latest EventFrameBurstStart, in nanoseconds.
    GenApi::IInteger* const EventFrameBurstStartTimestamp;
    /// Number of the image that the latest EventFrameBurstStart belongs to.
    GenApi::IInteger* const EventFrameBurstStartFrameID;
    /// Event: a burst of images has ended.
    GenApi::IInteger* const EventFrameBurstEnd;
    /// Camera time of the latest EventFrameBurstEnd, in nanoseconds.
    GenApi::IInteger* const EventFrameBurstEndTimestamp;
    /// Number of the image that the latest EventFrameBurstEnd belongs to.
    GenApi::IInteger* const EventFrameBurstEndFrameID;
    /// Event: the camera has begun to send an image.
    GenApi::IInteger* const EventFrameTransferStart;
    /// Camera time of the latest EventFrameTransferStart, in nanoseconds.
    GenApi::IInteger* const EventFrameTransferStartTimestamp;
    /// Number of the image that the latest EventFrameTransferStart belongs to.
    GenApi::IInteger* const EventFrameTransferStartFrameID;
    /// Event: the camera has sent an image.
    GenApi::IInteger* const EventFrameTransferEnd;
    /// Camera time of the latest EventFrameTransferEnd, in nanoseconds.
    GenApi::IInteger* const EventFrameTransferEndTimestamp;
    /// Number of the image that the latest EventFrameTransferEnd belongs to.
    GenApi::IInteger* const EventFrameTransferEndFrameID;
    /// Event: the transfer on stream 0 has begun.
    GenApi::IInteger* const EventStream0TransferStart;
    /// Camera time of the latest EventStream0TransferStart, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferStartTimestamp;
    /// Number of the image that the latest EventStream0TransferStart belongs to.
    GenApi::IInteger* const EventStream0TransferStartFrameID;
    /// Event: the transfer on stream 0 has ended.
    GenApi::IInteger* const EventStream0TransferEnd;
    /// Camera time of the latest EventStream0TransferEnd, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferEndTimestamp;
    /// Number of the image that the latest EventStream0TransferEnd belongs to.
    GenApi::IInteger* const EventStream0TransferEndFrameID;
    /// Event: the transfer on stream 0 has been paused.
    GenApi::IInteger* const EventStream0TransferPause;
    /// Camera time of the latest EventStream0TransferPause, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferPauseTimestamp;
    /// Number of the image that the latest EventStream0TransferPause belongs to.
    GenApi::IInteger* const EventStream0TransferPauseFrameID;
    /// Event: the transfer on stream 0 goes on.
    GenApi::IInteger* const EventStream0TransferResume;
    /// Camera time of the latest EventStream0TransferResume, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferResumeTimestamp;
    /// Number of the image that the latest EventStream0TransferResume belongs to.
    GenApi::IInteger* const EventStream0TransferResumeFrameID;
    /// Event: the transfer of a block on stream 0 has begun.
    GenApi::IInteger* const EventStream0TransferBlockStart;
    /// Camera time of the latest EventStream0TransferBlockStart, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferBlockStartTimestamp;
    /// Number of the image that the latest EventStream0TransferBlockStart belongs to.
    GenApi::IInteger* const EventStream0TransferBlockStartFrameID;
    /// Event: the transfer of a block on stream 0 has ended.
    GenApi::IInteger* const EventStream0TransferBlockEnd;
    /// Camera time of the latest EventStream0TransferBlockEnd, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferBlockEndTimestamp;
    /// Number of the image that the latest EventStream0TransferBlockEnd belongs to.
    GenApi::IInteger* const EventStream0TransferBlockEndFrameID;
    /// Event: a trigger for a block on stream 0 has come.
    GenApi::IInteger* const EventStream0TransferBlockTrigger;
    /// Camera time of the latest EventStream0TransferBlockTrigger, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferBlockTriggerTimestamp;
    /// Number of the image that the latest EventStream0TransferBlockTrigger belongs to.
    GenApi::IInteger* const EventStream0TransferBlockTriggerFrameID;
    /// Event: the transfer of a burst of blocks on stream 0 has begun.
    GenApi::IInteger* const EventStream0TransferBurstStart;
    /// Camera time of the latest EventStream0TransferBurstStart, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferBurstStartTimestamp;
    /// Number of the image that the latest EventStream0TransferBurstStart belongs to.
    GenApi::IInteger* const EventStream0TransferBurstStartFrameID;
    /// Event: the transfer of a burst of blocks on stream 0 has ended.
    GenApi::IInteger* const EventStream0TransferBurstEnd;
    /// Camera time of the latest EventStream0TransferBurstEnd, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferBurstEndTimestamp;
    /// Number of the image that the latest EventStream0TransferBurstEnd belongs to.
    GenApi::IInteger* const EventStream0TransferBurstEndFrameID;
    /// Event: the transfer queue of stream 0 is full.
    GenApi::IInteger* const EventStream0TransferOverflow;
    /// Camera time of the latest EventStream0TransferOverflow, in nanoseconds.
    GenApi::IInteger* const EventStream0TransferOverflowTimestamp;
    /// Number of the image that the latest EventStream0TransferOverflow belongs to.
    GenApi::IInteger* const EventStream0TransferOverflowFrameID;
    /// Event: the sequencer has gone to another set.
    GenApi::IInteger* const EventSequencerSetChange;
    /// Camera time of the latest EventSequencerSetChange, in nanoseconds.
    GenApi::IInteger* const EventSequencerSetChangeTimestamp;
    /// Number of the image that the latest EventSequencerSetChange belongs to.
    GenApi::IInteger* const EventSequencerSetChangeFrameID;
    /// Event: counter 0 has started.
    GenApi::IInteger* const EventCounter0Start;
    /// Camera time of the latest EventCounter0Start, in nanoseconds.
    GenApi::IInteger* const EventCounter0StartTimestamp;
    /// Number of the image that the latest EventCounter0Start belongs to.
    GenApi::IInteger* const EventCounter0StartFrameID;
    /// Event: counter 1 has started.
    GenApi::IInteger* const EventCounter1Start;
    /// Camera time of the latest EventCounter1Start, in nanoseconds.
    GenApi::IInteger* const EventCounter1StartTimestamp;
    /// Number of the image that the latest EventCounter1Start belongs to.
    GenApi::IInteger* const EventCounter1StartFrameID;
    /// Event: counter 0 is complete.
    GenApi::IInteger* const EventCounter0End;
    /// Camera time of the latest EventCounter0End, in nanoseconds.
    GenApi::IInteger* const EventCounter0EndTimestamp;
    /// Number of the image that the latest EventCounter0End belongs to.
    GenApi::IInteger* const EventCounter0EndFrameID;
    /// Event: counter 1 is complete.
    GenApi::IInteger* const EventCounter1End;
    /// Camera time of the latest EventCounter1End, in nanoseconds.
    GenApi::IInteger* const EventCounter1EndTimestamp;
    /// Number of the image that the latest EventCounter1End belongs to.
    GenApi::IInteger* const EventCounter1EndFrameID;
    /// Event: the pulse of timer 0 has begun.
    GenApi::IInteger* const EventTimer0Start;
    /// Camera time of the latest EventTimer0Start, in nanoseconds.
    GenApi::IInteger* const EventTimer0StartTimestamp;
    /// Number of the image that the latest EventTimer0Start belongs to.
    GenApi::IInteger* const EventTimer0StartFrameID;
    /// Event: the pulse of timer 1 has begun.
    GenApi::IInteger* const EventTimer1Start;
    /// Camera time of the latest EventTimer1Start, in nanoseconds.
    GenApi::IInteger* const EventTimer1StartTimestamp;
    /// Number of the image that the latest EventTimer1Start belongs to.
    GenApi::IInteger* const EventTimer1StartFrameID;
    /// Event: the pulse of timer 0 has ended.
    GenApi::IInteger* const EventTimer0End;
    /// Camera time of the latest EventTimer0End, in nanoseconds.
    GenApi::IInteger* const EventTimer0EndTimestamp;
    /// Number of the image that the latest EventTimer0End belongs to.
    GenApi::IInteger* const EventTimer0EndFrameID;
    /// Event: the pulse of timer 1 has ended.
    GenApi::IInteger* const EventTimer1End;
    /// Camera time of the latest EventTimer1End, in nanoseconds.
    GenApi::IInteger* const EventTimer1EndTimestamp;
    /// Number of the image that the latest EventTimer1End belongs to.
    GenApi::IInteger* const EventTimer1EndFrameID;
    /// Event: encoder 0 stands still.
    GenApi::IInteger* const EventEncoder0Stopped;
    /// Camera time of the latest EventEncoder0Stopped, in nanoseconds.
    GenApi::IInteger* const EventEncoder0StoppedTimestamp;
    /// Number of the image that the latest EventEncoder0Stopped belongs to.
    GenApi::IInteger* const EventEncoder0StoppedFrameID;
    /// Event: encoder 1 stands still.
    GenApi::IInteger* const EventEncoder1Stopped;
    /// Camera time of the latest EventEncoder1Stopped, in nanoseconds.
    GenApi::IInteger* const EventEncoder1StoppedTimestamp;
    /// Number of the image that the latest EventEncoder1Stopped belongs to.
    GenApi::IInteger* const EventEncoder1StoppedFrameID;
    /// Event: encoder 0 moves again.
    GenApi::IInteger* const EventEncoder0Restarted;
    /// Camera time of the latest EventEncoder0Restarted, in nanoseconds.
    GenApi::IInteger* const EventEncoder0RestartedTimestamp;
    /// Number of the image that the latest EventEncoder0Restarted belongs to.
    GenApi::IInteger* const EventEncoder0RestartedFrameID;
    /// Event: encoder 1 moves again.
    GenApi::IInteger* const EventEncoder1Restarted;
    /// Camera time of the latest EventEncoder1Restarted, in nanoseconds.
    GenApi::IInteger* const EventEncoder1RestartedTimestamp;
    /// Number of the image that the latest EventEncoder1Restarted belongs to.
    GenApi::IInteger* const EventEncoder1RestartedFrameID;
    /// Event: line 0 went up.
    GenApi::IInteger* const EventLine0RisingEdge;
    /// Camera time of the latest EventLine0RisingEdge, in nanoseconds.
    GenApi::IInteger* const EventLine0RisingEdgeTimestamp;
    /// Number of the image that the latest EventLine0RisingEdge belongs to.
    GenApi::IInteger* const EventLine0RisingEdgeFrameID;
    /// Event: line 1 went up.
    GenApi::IInteger* const EventLine1RisingEdge;
    /// Camera time of the latest EventLine1RisingEdge, in nanoseconds.
    GenApi::IInteger* const EventLine1RisingEdgeTimestamp;
    /// Number of the image that the latest EventLine1RisingEdge belongs to.
    GenApi::IInteger* const EventLine1RisingEdgeFrameID;
    /// Event: line 0 went down.
    GenApi::IInteger* const EventLine0FallingEdge;
    /// Camera time of the latest EventLine0FallingEdge, in nanoseconds.
    GenApi::IInteger* const EventLine0FallingEdgeTimestamp;
    /// Number of the image that the latest EventLine0FallingEdge belongs to.
    GenApi::IInteger* const EventLine0FallingEdgeFrameID;
    /// Event: line 1 went down.
    GenApi::IInteger* const EventLine1FallingEdge;
    /// Camera time of the latest EventLine1FallingEdge, in nanoseconds.
    GenApi::IInteger* const EventLine1FallingEdgeTimestamp;
    /// Number of the image that the latest EventLine1FallingEdge belongs to.
    GenApi::IInteger* const EventLine1FallingEdgeFrameID;
    /// Event: line 0 went up or down.
    GenApi::IInteger* const EventLine0AnyEdge;
    /// Camera time of the latest EventLine0AnyEdge, in nanoseconds.
    GenApi::IInteger* const EventLine0AnyEdgeTimestamp;
    /// Number of the image that the latest EventLine0AnyEdge belongs to.
    GenApi::IInteger* const EventLine0AnyEdgeFrameID;
    /// Event: line 1 went up or down.
    GenApi::IInteger* const EventLine1AnyEdge;
    /// Camera time of the latest EventLine1AnyEdge, in nanoseconds.
    GenApi::IInteger* const EventLine1AnyEdgeTimestamp;
    /// Number of the image that the latest EventLine1AnyEdge belongs to.
    GenApi::IInteger* const EventLine1AnyEdgeFrameID;
    /// Event: trigger 0 has come over the link.
    GenApi::IInteger* const EventLinkTrigger0;
    /// Camera time of the latest EventLinkTrigger0, in nanoseconds.
    GenApi::IInteger* const EventLinkTrigger0Timestamp;
    /// Number of the image that the latest EventLinkTrigger0 belongs to.
    GenApi::IInteger* const EventLinkTrigger0FrameID;
    /// Event: trigger 1 has come over the link.
    GenApi::IInteger* const EventLinkTrigger1;
    /// Camera time of the latest EventLinkTrigger1, in nanoseconds.
    GenApi::IInteger* const EventLinkTrigger1Timestamp;
    /// Number of the image that the latest EventLinkTrigger1 belongs to.
    GenApi::IInteger* const EventLinkTrigger1FrameID;
    /// Event: a scheduled action command came after its time.
    GenApi::IInteger* const EventActionLate;
    /// Camera time of the latest EventActionLate, in nanoseconds.
    GenApi::IInteger* const EventActionLateTimestamp;
    /// Number of the image that the latest EventActionLate belongs to.
    GenApi::IInteger* const EventActionLateFrameID;
    /// Event: the speed of the link has changed.
    GenApi::IInteger* const EventLinkSpeedChange;
    /// Camera time of the latest EventLinkSpeedChange, in nanoseconds.
    GenApi::IInteger* const EventLinkSpeedChangeTimestamp;
    /// Number of the image that the latest EventLinkSpeedChange belongs to.
    GenApi::IInteger* const EventLinkSpeedChangeFrameID;
    /// Event: the serial port has received something.
    GenApi::IInteger* const EventSerialPortReceive;
    /// Camera time of the latest EventSerialPortReceive, in nanoseconds.
    GenApi::IInteger* const EventSerialPortReceiveTimestamp;
    /// What the serial port received at the latest EventSerialPortReceive.
    GenApi::IString* const EventSerialData;
    /// Number of characters in EventSerialData.
    GenApi::IInteger* const EventSerialDataLength;
    /// Whether characters were lost before the latest EventSerialPortReceive.
    GenApi::IBoolean* const EventSerialReceiveOverflow;

    // User sets

    /// Chooses one of the sets of settings that the camera keeps.
    GenApi::IEnumerationT<UserSetSelectorEnums>* const UserSetSelector;
    /// Makes the selected set the present settings.
    GenApi::ICommand* const UserSetLoad;
    /// Saves the present settings in the selected set.
    GenApi::ICommand* const UserSetSave;
    /// The set that the camera loads when it starts.
    GenApi::IEnumerationT<UserSetDefaultEnums>* const UserSetDefault;
    /// Whether a feature belongs to the user sets.
    GenApi::IBoolean* const UserSetFeatureEnable;

    // Sequencer

    /// Whether the sequencer changes the settings from image to image.
    GenApi::IEnumerationT<SequencerModeEnums>* const SequencerMode;
    /// Whether the sequencer's sets can be changed; it doesn't run meanwhile.
    GenApi::IEnumerationT<SequencerConfigurationModeEnums>* const SequencerConfigurationMode;
    /// Brings the sequencer's sets back to their state on delivery.
    GenApi::ICommand* const SequencerConfigurationReset;
    /// Whether the sequencer can run with its present sets.
    GenApi::IEnumerationT<SequencerConfigurationValidEnums>* const SequencerConfigurationValid;
    /// Whether a feature belongs to the sequencer's sets.
    GenApi::IBoolean* const SequencerFeatureEnable;
    /// Chooses the set that the following features are about.
    GenApi::IInteger* const SequencerSetSelector;
    /// Saves the present settings in the selected set.
    GenApi::ICommand* const SequencerSetSave;
    /// Makes the selected set the present settings.
    GenApi::ICommand* const SequencerSetLoad;
    /// Whether the selected set can be used.
    GenApi::IEnumerationT<SequencerSetValidEnums>* const SequencerSetValid;
    /// The set that the sequencer begins with.
    GenApi::IInteger* const SequencerSetStart;
    /// The set that is in use.
    GenApi::IInteger* const SequencerSetActive;
    /// Chooses one of the ways out of the selected set.
    GenApi::IInteger* const SequencerPathSelector;
    /// The set that the selected way leads to.
    GenApi::IInteger* const SequencerSetNext;
    /// The signal that takes the selected way.
    GenApi::IEnumerationT<SequencerTriggerSourceEnums>* const SequencerTriggerSource;
    /// The edge or level of the signal that takes the selected way.
    GenApi::IEnumerationT<SequencerTriggerActivationEnums>* const SequencerTriggerActivation;

    // File access

    /// Chooses one of the camera's files.
    GenApi::IEnumerationT<FileSelectorEnums>* const FileSelector;
    /// Size of the selected file, in bytes.
    GenApi::IInteger* const FileSize;
    /// Whether the file is opened to read, to write or both.
    GenApi::IEnumerationT<FileOpenModeEnums>* const FileOpenMode;
    /// Chooses what FileOperationExecute does.
    GenApi::IEnumerationT<FileOperationSelectorEnums>* const FileOperationSelector;
    /// Does the selected operation on the selected file.
    GenApi::ICommand* const FileOperationExecute;
    /// How the latest operation ended.
    GenApi::IEnumerationT<FileOperationStatusEnums>* const FileOperationStatus;
    /// Number of bytes that the latest operation read or wrote.
    GenApi::IInteger* const FileOperationResult;
    /// The bytes on their way to or from the file.
    GenApi::IRegister* const FileAccessBuffer;
    /// Where in the file the next operation begins, in bytes.
    GenApi::IInteger* const FileAccessOffset;
    /// Number of bytes of the next operation.
    GenApi::IInteger* const FileAccessLength;

    // Sources

    /// Number of sources, such as sensors, that the camera has.
    GenApi::IInteger* const SourceCount;
    /// Chooses one of the sources.
    GenApi::IEnumerationT<SourceSelectorEnums>* const SourceSelector;

    // Transfer control

    /// Chooses the stream whose transfer the following features set.
    GenApi::IEnumerationT<TransferSelectorEnums>* const TransferSelector;
    /// Whether images are sent at once or when the application says so.
    GenApi::IEnumerationT<TransferControlModeEnums>* const TransferControlMode;
    /// Whether the transfer goes on until it is stopped or ends after TransferBlockCount blocks.
    GenApi::IEnumerationT<TransferOperationModeEnums>* const TransferOperationMode;
    /// Number of blocks that a transfer sends.
    GenApi::IInteger* const TransferBlockCount;
    /// Number of blocks that one burst trigger sends.
    GenApi::IInteger* const TransferBurstCount;
    /// Order in which waiting blocks are sent.
    GenApi::IEnumerationT<TransferQueueModeEnums>* const TransferQueueMode;
    /// Number of blocks that can wait in the camera.
    GenApi::IInteger* const TransferQueueMaxBlockCount;
    /// Number of blocks that wait in the camera.
    GenApi::IInteger* const TransferQueueCurrentBlockCount;
    /// Number of blocks that were lost because the queue was full.
    GenApi::IInteger* const TransferQueueOverflowCount;
    /// Starts to send blocks.
    GenApi::ICommand* const TransferStart;
    /// Stops after the present block.
    GenApi::ICommand* const TransferStop;
    /// Stops at once; the present block is lost.
    GenApi::ICommand* const TransferAbort;
    /// Pauses the transfer.
    GenApi::ICommand* const TransferPause;
    /// Goes on after a pause.
    GenApi::ICommand* const TransferResume;
    /// Chooses the trigger that the following features set.
    GenApi::IEnumerationT<TransferTriggerSelectorEnums>* const TransferTriggerSelector;
    /// Whether the transfer waits for the selected trigger.
    GenApi::IEnumerationT<TransferTriggerModeEnums>* const TransferTriggerMode;
    /// The signal that fires the selected trigger.
    GenApi::IEnumerationT<TransferTriggerSourceEnums>* const TransferTriggerSource;
    /// The edge or level of the signal that fires the selected trigger.
    GenApi::IEnumerationT<TransferTriggerActivationEnums>* const TransferTriggerActivation;
    /// Chooses the state that TransferStatus tells of.
    GenApi::IEnumerationT<TransferStatusSelectorEnums>* const TransferStatusSelector;
    /// Whether the transfer is in the selected state.
    GenApi::IBoolean* const TransferStatus;
    /// Chooses the colour that TransferStreamChannel tells of.
    GenApi::IEnumerationT<TransferComponentSelectorEnums>* const TransferComponentSelector;
    /// The stream on which the selected colour is sent.
    GenApi::IInteger* const TransferStreamChannel;

    // 3D scan

    /// The unit of distances in range images.
    GenApi::IEnumerationT<Scan3dDistanceUnitEnums>* const Scan3dDistanceUnit;
    /// Whether coordinates are Cartesian, spherical or cylindrical.
    GenApi::IEnumerationT<Scan3dCoordinateSystemEnums>* const Scan3dCoordinateSystem;
    /// Which coordinates the range images hold, and whether they are calibrated.
    GenApi::IEnumerationT<Scan3dOutputModeEnums>* const Scan3dOutputMode;
    /// Whether coordinates start from the camera or from a place of the user's choice.
    GenApi::IEnumerationT<Scan3dCoordinateSystemReferenceEnums>* const Scan3dCoordinateSystemReference;
    /// Chooses the axis that the following features are about.
    GenApi::IEnumerationT<Scan3dCoordinateSelectorEnums>* const Scan3dCoordinateSelector;
    /// Factor from a pixel value to the coordinate on the selected axis.
    GenApi::IFloat* const Scan3dCoordinateScale;
    /// Added to the scaled pixel value to get the coordinate on the selected axis.
    GenApi::IFloat* const Scan3dCoordinateOffset;
    /// Whether a pixel value stands for "no measurement" on the selected axis.
    GenApi::IBoolean* const Scan3dInvalidDataFlag;
    /// The pixel value that stands for "no measurement".
    GenApi::IFloat* const Scan3dInvalidDataValue;
    /// The smallest valid coordinate on the selected axis.
    GenApi::IFloat* const Scan3dAxisMin;
    /// The largest valid coordinate on the selected axis.
    GenApi::IFloat* const Scan3dAxisMax;
    /// Chooses the rotation or shift that Scan3dTransformValue sets.
    GenApi::IEnumerationT<Scan3dCoordinateTransformSelectorEnums>* const Scan3dCoordinateTransformSelector;
    /// The selected rotation or shift to the place of the user's choice.
    GenApi::IFloat* const Scan3dTransformValue;
    /// Chooses the rotation or shift that Scan3dCoordinateReferenceValue tells of.
    GenApi::IEnumerationT<Scan3dCoordinateReferenceSelectorEnums>* const Scan3dCoordinateReferenceSelector;
    /// The selected rotation or shift between the camera and the origin of the coordinates.
    GenApi::IFloat* const Scan3dCoordinateReferenceValue;
    /// Focal length of the camera, in pixels.
    GenApi::IFloat* const Scan3dFocalLength;
    /// Distance between the two sensors of a stereo camera.
    GenApi::IFloat* const Scan3dBaseline;
    /// Column where the optical axis meets the image, in pixels.
    GenApi::IFloat* const Scan3dPrincipalPointU;
    /// Row where the optical axis meets the image, in pixels.
    GenApi::IFloat* const Scan3dPrincipalPointV;

    // Chunk data

    /// Whether information is sent along with each image. IImage::GetChunkData has it.
    GenApi::IBoolean* const ChunkModeActive;
    /// Chooses the information that ChunkEnable sets.
    GenApi::IEnumerationT<ChunkSelectorEnums>* const ChunkSelector;
    /// Whether the selected information is sent.
    GenApi::IBoolean* const ChunkEnable;
    /// The image itself.
    GenApi::IInteger* const ChunkImage;
    /// Checksum of the image.
    GenApi::IInteger* const ChunkCRC;
    /// Number of the image.
    GenApi::IInteger* const ChunkFrameID;
    /// Camera time at which the image was taken, in nanoseconds.
    GenApi::IInteger* const ChunkTimestamp;
    /// TimestampLatchValue of the image, in nanoseconds.
    GenApi::IInteger* const ChunkTimestampLatchValue;
    /// Width of the image, in pixels.
    GenApi::IInteger* const ChunkWidth;
    /// Height of the image, in pixels.
    GenApi::IInteger* const ChunkHeight;
    /// First column of the image on the sensor, in pixels.
    GenApi::IInteger* const ChunkOffsetX;
    /// First row of the image on the sensor, in pixels.
    GenApi::IInteger* const ChunkOffsetY;
    /// Distance between the beginnings of two rows in the image data, in bytes.
    GenApi::IInteger* const ChunkLinePitch;
    /// Pixel format of the image. Few formats have an enumerator: ToString tells all of them.
    GenApi::IEnumerationT<ChunkPixelFormatEnums>* const ChunkPixelFormat;
    /// The smallest value that a pixel of the image can have.
    GenApi::IInteger* const ChunkPixelDynamicRangeMin;
    /// The largest value that a pixel of the image can have.
    GenApi::IInteger* const ChunkPixelDynamicRangeMax;
    /// What the image shows: intensity, range, confidence and so on.
    GenApi::IEnumerationT<ChunkImageComponentEnums>* const ChunkImageComponent;
    /// Chooses the part of a multi-part image that the other chunk features tell of.
    GenApi::IInteger* const ChunkPartSelector;
    /// Region of the sensor that the image comes from.
    GenApi::IEnumerationT<ChunkRegionIDEnums>* const ChunkRegionID;
    /// Source that the image comes from.
    GenApi::IEnumerationT<ChunkSourceIDEnums>* const ChunkSourceID;
    /// Exposure time of the image, in microseconds.
    GenApi::IFloat* const ChunkExposureTime;
    /// Chooses the colour or stage that ChunkExposureTime tells of.
    GenApi::IEnumerationT<ChunkExposureTimeSelectorEnums>* const ChunkExposureTimeSelector;
    /// Gain of the image.
    GenApi::IFloat* const ChunkGain;
    /// Chooses the gain that ChunkGain tells of.
    GenApi::IEnumerationT<ChunkGainSelectorEnums>* const ChunkGainSelector;
    /// Black level of the image.
    GenApi::IFloat* const ChunkBlackLevel;
    /// Chooses the black level that ChunkBlackLevel tells of.
    GenApi::IEnumerationT<ChunkBlackLevelSelectorEnums>* const ChunkBlackLevelSelector;
    /// The sequencer's set that the image was taken with.
    GenApi::IInteger* const ChunkSequencerSetActive;
    /// Levels of all lines when the image was taken, a bit each.
    GenApi::IInteger* const ChunkLineStatusAll;
    /// Levels of all lines at the end of the exposure, a bit each.
    GenApi::IInteger* const ChunkExposureEndLineStatusAll;
    /// Chooses the counter that ChunkCounterValue tells of.
    GenApi::IEnumerationT<ChunkCounterSelectorEnums>* const ChunkCounterSelector;
    /// Value of the counter when the image was taken.
    GenApi::IInteger* const ChunkCounterValue;
    /// Chooses the timer that ChunkTimerValue tells of.
    GenApi::IEnumerationT<ChunkTimerSelectorEnums>* const ChunkTimerSelector;
    /// Value of the timer when the image was taken, in microseconds.
    GenApi::IFloat* const ChunkTimerValue;
    /// Chooses the row of a line-scan image that the encoder's values belong to.
    GenApi::IInteger* const ChunkScanLineSelector;
    /// Chooses the encoder that the following features tell of.
    GenApi::IEnumerationT<ChunkEncoderSelectorEnums>* const ChunkEncoderSelector;
    /// Position of the encoder when the image was taken.
    GenApi::IInteger* const ChunkEncoderValue;
    /// Movement of the encoder when the image was taken.
    GenApi::IEnumerationT<ChunkEncoderStatusEnums>* const ChunkEncoderStatus;
    /// Number of the transferred block.
    GenApi::IInteger* const ChunkTransferBlockID;
    /// Stream on which the block was sent.
    GenApi::IEnumerationT<ChunkTransferStreamIDEnums>* const ChunkTransferStreamID;
    /// Number of blocks that waited in the camera when this one was sent.
    GenApi::IInteger* const ChunkTransferQueueCurrentBlockCount;
    /// Stream channel on which the image was sent.
    GenApi::IInteger* const ChunkStreamChannelID;
    /// How the image is compressed.
    GenApi::IInteger* const ChunkCompressionMode;
    /// How much smaller the image became by compression.
    GenApi::IFloat* const ChunkCompressionRatio;
    /// Data rate of the camera when the image was sent.
    GenApi::IInteger* const ChunkCurrentDatarate;
    /// What the serial port received before the image.
    GenApi::IString* const ChunkSerialData;
    /// Number of characters in ChunkSerialData.
    GenApi::IInteger* const ChunkSerialDataLength;
    /// Whether received characters were lost.
    GenApi::IBoolean* const ChunkSerialReceiveOverflow;
    /// Scan3dDistanceUnit of the image.
    GenApi::IEnumerationT<ChunkScan3dDistanceUnitEnums>* const ChunkScan3dDistanceUnit;
    /// Scan3dOutputMode of the image.
    GenApi::IEnumerationT<ChunkScan3dOutputModeEnums>* const ChunkScan3dOutputMode;
    /// Scan3dCoordinateSystem of the image.
    GenApi::IEnumerationT<ChunkScan3dCoordinateSystemEnums>* const ChunkScan3dCoordinateSystem;
    /// Scan3dCoordinateSystemReference of the image.
    GenApi::IEnumerationT<ChunkScan3dCoordinateSystemReferenceEnums>* const ChunkScan3dCoordinateSystemReference;
    /// Chooses the axis that the following features tell of.
    GenApi::IEnumerationT<ChunkScan3dCoordinateSelectorEnums>* const ChunkScan3dCoordinateSelector;
    /// Scan3dCoordinateScale of the image.
    GenApi::IFloat* const ChunkScan3dCoordinateScale;
    /// Scan3dCoordinateOffset of the image.
    GenApi::IFloat* const ChunkScan3dCoordinateOffset;
    /// Scan3dInvalidDataFlag of the image.
    GenApi::IBoolean* const ChunkScan3dInvalidDataFlag;
    /// Scan3dInvalidDataValue of the image.
    GenApi::IFloat* const ChunkScan3dInvalidDataValue;
    /// Scan3dAxisMin of the image.
    GenApi::IFloat* const ChunkScan3dAxisMin;
    /// Scan3dAxisMax of the image.
    GenApi::IFloat* const ChunkScan3dAxisMax;
    /// Chooses the rotation or shift that ChunkScan3dTransformValue tells of.
    GenApi::IEnumerationT<ChunkScan3dCoordinateTransformSelectorEnums>* const ChunkScan3dCoordinateTransformSelector;
    /// Scan3dTransformValue of the image.
    GenApi::IFloat* const ChunkScan3dTransformValue;
    /// Chooses the rotation or shift that ChunkScan3dCoordinateReferenceValue tells of.
    GenApi::IEnumerationT<ChunkScan3dCoordinateReferenceSelectorEnums>* const ChunkScan3dCoordinateReferenceSelector;
    /// Scan3dCoordinateReferenceValue of the image.
    GenApi::IFloat* const ChunkScan3dCoordinateReferenceValue;
    /// Scan3dFocalLength of the image, in pixels.
    GenApi::IFloat* const ChunkScan3dFocalLength;
    /// Scan3dBaseline of the image.
    GenApi::IFloat* const ChunkScan3dBaseline;
    /// Scan3dPrincipalPointU of the image, in pixels.
    GenApi::IFloat* const ChunkScan3dPrincipalPointU;
    /// Scan3dPrincipalPointV of the image, in pixels.
    GenApi::IFloat* const ChunkScan3dPrincipalPointV;
    /// StereoWidth of the image, in pixels.
    GenApi::IInteger* const ChunkStereoWidth;
    /// StereoHeight of the image, in pixels.
    GenApi::IInteger* const ChunkStereoHeight;
    /// MinZ of the image.
    GenApi::IFloat* const ChunkMinZ;
    /// MaxZ of the image.
    GenApi::IFloat* const ChunkMaxZ;
    /// SmallPenalty of the image.
    GenApi::IInteger* const ChunkSmallPenalty;
    /// LargePenalty of the image.
    GenApi::IInteger* const ChunkLargePenalty;
    /// UniquenessRatio of the image.
    GenApi::IInteger* const ChunkUniquenessRatio;
    /// Number of the image that the inference results belong to.
    GenApi::IInteger* const ChunkInferenceFrameId;
    /// Class that the camera's neural network found.
    GenApi::IInteger* const ChunkInferenceResult;
    /// How sure the network is of its result.
    GenApi::IFloat* const ChunkInferenceConfidence;
    /// The objects that the network found, each with its place in the image.
    GenApi::IRegister* const ChunkInferenceBoundingBoxResult;

    // Transport layer

    /// Size of the data of one image, in bytes.
    GenApi::IInteger* const PayloadSize;
    /// 1 while the camera streams and its image format can't be changed. BeginAcquisition sets it.
    GenApi::IInteger* const TLParamsLocked;
    /// How the channels of the sensor divide the image among them.
    GenApi::IEnumerationT<DeviceTapGeometryEnums>* const DeviceTapGeometry;
    /// Number of errors on the link.
    GenApi::IInteger* const LinkErrorCount;
    /// How often the link had to be set up again.
    GenApi::IInteger* const LinkRecoveryCount;
    /// Number of packets that the computer asked for again.
    GenApi::IInteger* const PacketResendRequestCount;
    /// Number of packets that it asked for again in vain.
    GenApi::IInteger* const PacketResendRequestsDroppedCount;
    /// Number of times that the network asked the camera to pause.
    GenApi::IInteger* const PauseFrameCount;
    /// Time from the end of the readout to the sending of the latest image.
    GenApi::IInteger* const TransmissionDelay;
    /// Average of TransmissionDelay.
    GenApi::IInteger* const TransmissionDelayAverage;
    /// Maximum of TransmissionDelay.
    GenApi::IInteger* const TransmissionDelayMax;

    // GigE Vision

    /// How the physical links are used after the next restart.
    GenApi::IEnumerationT<GevPhysicalLinkConfigurationEnums>* const GevPhysicalLinkConfiguration;
    /// How the physical links are used at present.
    GenApi::IEnumerationT<GevCurrentPhysicalLinkConfigurationEnums>* const GevCurrentPhysicalLinkConfiguration;
    /// Ways in which the physical links can be used, as bits.
    GenApi::IInteger* const GevPhysicalLinkConfigurationCapability;
    /// Number of physical links in use.
    GenApi::IInteger* const GevActiveLinkCount;
    /// Number of physical links in use, by its older name.
    GenApi::IInteger* const GevNumberOfActiveLinks;
    /// Number of physical links, by its older name.
    GenApi::IInteger* const GevNumberOfInterfaces;
    /// Chooses the option that GevSupportedOption tells of.
    GenApi::IEnumerationT<GevSupportedOptionSelectorEnums>* const GevSupportedOptionSelector;
    /// Whether the camera has the selected option.
    GenApi::IBoolean* const GevSupportedOption;
    /// Chooses the physical link that the following features are about.
    GenApi::IInteger* const GevInterfaceSelector;
    /// MAC address of the link.
    GenApi::IInteger* const GevMACAddress;
    /// Whether the camera pauses when the network asks for it.
    GenApi::IBoolean* const GevPAUSEFrameReception;
    /// Whether the camera may ask the network to pause.
    GenApi::IBoolean* const GevPAUSEFrameTransmission;
    /// Whether the camera may choose an address itself (link-local address).
    GenApi::IBoolean* const GevCurrentIPConfigurationLLA;
    /// Whether the camera asks the network for an address (DHCP).
    GenApi::IBoolean* const GevCurrentIPConfigurationDHCP;
    /// Whether the camera takes the address that was stored in it.
    GenApi::IBoolean* const GevCurrentIPConfigurationPersistentIP;
    /// How the camera got its present address.
    GenApi::IEnumerationT<GevIPConfigurationStatusEnums>* const GevIPConfigurationStatus;
    /// Present address of the camera.
    GenApi::IInteger* const GevCurrentIPAddress;
    /// Present subnet mask of the camera.
    GenApi::IInteger* const GevCurrentSubnetMask;
    /// Present gateway of the camera.
    GenApi::IInteger* const GevCurrentDefaultGateway;
    /// The stored address.
    GenApi::IInteger* const GevPersistentIPAddress;
    /// The stored subnet mask.
    GenApi::IInteger* const GevPersistentSubnetMask;
    /// The stored gateway.
    GenApi::IInteger* const GevPersistentDefaultGateway;
    /// Where the camera's description is found.
    GenApi::IString* const GevFirstURL;
    /// Where else the camera's description is found.
    GenApi::IString* const GevSecondURL;
    /// The longest time that the camera waits before it answers a search, in milliseconds.
    GenApi::IInteger* const GevDiscoveryAckDelay;
    /// Port to which the camera sends events; 0 closes the channel.
    GenApi::IInteger* const GevMCPHostPort;
    /// Address to which the camera sends events.
    GenApi::IInteger* const GevMCDA;
    /// How long the camera waits for the answer to an event, in milliseconds.
    GenApi::IInteger* const GevMCTT;
    /// How often the camera sends an event again when no answer comes.
    GenApi::IInteger* const GevMCRC;
    /// Port from which the camera sends events.
    GenApi::IInteger* const GevMCSP;
    /// Chooses the stream that the GevSC features are about.
    GenApi::IInteger* const GevStreamChannelSelector;
    /// The physical link that the stream uses.
    GenApi::IInteger* const GevSCPInterfaceIndex;
    /// Port to which the stream is sent; 0 closes it.
    GenApi::IInteger* const GevSCPHostPort;
    /// Whether the camera sends or receives on the stream.
    GenApi::IEnumerationT<GevSCPDirectionEnums>* const GevSCPDirection;
    /// Sends a test packet of GevSCPSPacketSize, to find out whether it arrives.
    GenApi::IBoolean* const GevSCPSFireTestPacket;
    /// Whether the network must keep the packets whole.
    GenApi::IBoolean* const GevSCPSDoNotFragment;
    /// Whether pixels of several bytes are sent with the high byte first.
    GenApi::IBoolean* const GevSCPSBigEndian;
    /// Size of the packets, headers included, in bytes. Larger packets cost the computer less time.
    GenApi::IInteger* const GevSCPSPacketSize;
    /// Pause between two packets, in ticks of GevTimestampTickFrequency.
    GenApi::IInteger* const GevSCPD;
    /// Address to which the stream is sent.
    GenApi::IInteger* const GevSCDA;
    /// Port from which the stream is sent.
    GenApi::IInteger* const GevSCSP;
    /// Whether the stream goes on when the controlling application has gone.
    GenApi::IBoolean* const GevSCCFGUnconditionalStreaming;
    /// Whether chunk data is sent in the extended layout.
    GenApi::IBoolean* const GevSCCFGExtendedChunkData;
    /// Whether packets that are sent again go to whoever asked, not to all receivers.
    GenApi::IBoolean* const GevSCCFGPacketResendDestination;
    /// Whether small images are sent in a single packet.
    GenApi::IBoolean* const GevSCCFGAllInTransmission;
    /// Number of zones that an image is sent in at the same time.
    GenApi::IInteger* const GevSCZoneCount;
    /// Direction in which each zone is sent, a bit each.
    GenApi::IInteger* const GevSCZoneDirectionAll;
    /// Whether the zones are locked.
    GenApi::IBoolean* const GevSCZoneConfigurationLock;
    /// Ticks per second of the camera's time, in hertz.
    GenApi::IInteger* const GevTimestampTickFrequency;
    /// How long the application may be silent before the camera is free for others, in milliseconds.
    GenApi::IInteger* const GevHeartbeatTimeout;
    /// Whether the camera stays with a silent application. Useful while debugging.
    GenApi::IBoolean* const GevGVCPHeartbeatDisable;
    /// The longest time that a command takes, in milliseconds.
    GenApi::IInteger* const GevGVCPPendingTimeout;
    /// Whether the camera tells when a command takes longer.
    GenApi::IBoolean* const GevGVCPPendingAck;
    /// Chooses the version of the protocol that GevGVCPExtendedStatusCodes is about.
    GenApi::IEnumerationT<GevGVCPExtendedStatusCodesSelectorEnums>* const GevGVCPExtendedStatusCodesSelector;
    /// Whether the camera answers with the status codes of that version.
    GenApi::IBoolean* const GevGVCPExtendedStatusCodes;
    /// Whether image and packet numbers are long enough for fast streams.
    GenApi::IEnumerationT<GevGVSPExtendedIDModeEnums>* const GevGVSPExtendedIDMode;
    /// Who controls the camera and whether others may read it.
    GenApi::IEnumerationT<GevCCPEnums>* const GevCCP;
    /// Key with which another application may take over control.
    GenApi::IInteger* const GevPrimaryApplicationSwitchoverKey;
    /// Port of the controlling application.
    GenApi::IInteger* const GevPrimaryApplicationSocket;
    /// Address of the controlling application.
    GenApi::IInteger* const GevPrimaryApplicationIPAddress;
    /// Whether the camera sets its clock by the network (Precision Time Protocol).
    GenApi::IBoolean* const GevIEEE1588;
    /// Whether the camera may give the time to others.
    GenApi::IEnumerationT<GevIEEE1588ModeEnums>* const GevIEEE1588Mode;
    /// The camera's part in the time network.
    GenApi::IEnumerationT<GevIEEE1588StatusEnums>* const GevIEEE1588Status;
    /// Accuracy of the camera's clock.
    GenApi::IEnumerationT<GevIEEE1588ClockAccuracyEnums>* const GevIEEE1588ClockAccuracy;
    /// Identifier of the camera's clock.
    GenApi::IInteger* const GevIEEE1588ClockId;
    /// Keeps the present state in the features whose names end in Latched.
    GenApi::ICommand* const GevIEEE1588DataSetLatch;
    /// GevIEEE1588Status at the latest latch.
    GenApi::IEnumerationT<GevIEEE1588StatusLatchedEnums>* const GevIEEE1588StatusLatched;
    /// Difference from the time of the network at the latest latch, in nanoseconds.
    GenApi::IInteger* const GevIEEE1588OffsetFromMasterLatched;
    /// Identifier of the clock that the camera followed at the latest latch.
    GenApi::IInteger* const GevIEEE1588ParentClockIdLatched;
    /// Number of pause requests that the camera has sent.
    GenApi::IInteger* const aPAUSEMACCtrlFramesTransmitted;
    /// Number of pause requests that the camera has received.
    GenApi::IInteger* const aPAUSEMACCtrlFramesReceived;

    // USB3 Vision

    /// Major version of the standard.
    GenApi::IInteger* const U3VVersionMajor;
    /// Minor version of the standard.
    GenApi::IInteger* const U3VVersionMinor;
    /// Abilities of the control protocol, as bits.
    GenApi::IInteger* const U3VCPCapability;
    /// Whether the camera has registers for streaming.
    GenApi::IBoolean* const U3VCPSIRMAvailable;
    /// Whether the camera has registers for events.
    GenApi::IBoolean* const U3VCPEIRMAvailable;
    /// Whether the camera has the registers of the IIDC2 standard.
    GenApi::IBoolean* const U3VCPIIDC2Available;
    /// The longest command that the camera takes, in bytes.
    GenApi::IInteger* const U3VMaxCommandTransferLength;
    /// The longest answer that the camera gives, in bytes.
    GenApi::IInteger* const U3VMaxAcknowledgeTransferLength;
    /// The longest time that the camera takes to answer, in milliseconds.
    GenApi::IInteger* const U3VMaxDeviceResponseTime;
    /// Number of streams.
    GenApi::IInteger* const U3VNumberOfStreamChannels;
    /// The channel on which events come.
    GenApi::IInteger* const U3VMessageChannelID;
    /// Speed of the USB connection.
    GenApi::IEnumerationT<U3VCurrentSpeedEnums>* const U3VCurrentSpeed;
    /// Who controls the camera.
    GenApi::IInteger* const U3VAccessPrivilege;

    // Camera Link and CoaXPress

    /// Camera Link configuration: how many connectors and taps are used.
    GenApi::IEnumerationT<ClConfigurationEnums>* const ClConfiguration;
    /// Number of time slots in which the taps are sent.
    GenApi::IEnumerationT<ClTimeSlotsCountEnums>* const ClTimeSlotsCount;
    /// Speed and number of the connections at present.
    GenApi::IEnumerationT<CxpLinkConfigurationStatusEnums>* const CxpLinkConfigurationStatus;
    /// Speed and number of the connections that the camera would like best.
    GenApi::IEnumerationT<CxpLinkConfigurationPreferredEnums>* const CxpLinkConfigurationPreferred;
    /// Speed and number of the connections that are asked for.
    GenApi::IEnumerationT<CxpLinkConfigurationEnums>* const CxpLinkConfiguration;
    /// Chooses the connection that the following features are about.
    GenApi::IInteger* const CxpConnectionSelector;
    /// Whether the connection carries test packets.
    GenApi::IEnumerationT<CxpConnectionTestModeEnums>* const CxpConnectionTestMode;
    /// Number of test packets that arrived damaged.
    GenApi::IInteger* const CxpConnectionTestErrorCount;
    /// Number of test packets.
    GenApi::IInteger* const CxpConnectionTestPacketCount;
    /// Gives power over the connection when the camera wants it.
    GenApi::ICommand* const CxpPoCxpAuto;
    /// Turns the power over the connection off.
    GenApi::ICommand* const CxpPoCxpTurnOff;
    /// Turns the power on again after too high a current has cut it.
    GenApi::ICommand* const CxpPoCxpTripReset;
    /// State of the power over the connection.
    GenApi::IEnumerationT<CxpPoCxpStatusEnums>* const CxpPoCxpStatus;

    // Connection, manifest and link test

    /// The standard whose registers the camera has.
    GenApi::IInteger* const Standard;
    /// Version of that standard.
    GenApi::IInteger* const Revision;
    /// Number of descriptions that the camera offers.
    GenApi::IInteger* const XmlManifestSize;
    /// Chooses one of the descriptions.
    GenApi::IInteger* const XmlManifestSelector;
    /// Version of the selected description.
    GenApi::IInteger* const XmlVersion;
    /// Version of the schema that the selected description follows.
    GenApi::IInteger* const XmlSchemeVersion;
    /// Register that tells where the selected description is.
    GenApi::IInteger* const XmlUrlAddress;
    /// Where the registers of the IIDC2 standard begin.
    GenApi::IInteger* const Iidc2Address;
    /// Sets the connections up anew.
    GenApi::IInteger* const ConnectionReset;
    /// The camera's end of the connection.
    GenApi::IInteger* const DeviceConnectionID;
    /// The computer's end of the first connection.
    GenApi::IInteger* const MasterHostConnectionID;
    /// The largest control packet that the camera takes, in bytes.
    GenApi::IInteger* const ControlPacketSizeMax;
    /// The largest stream packet that the computer takes, in bytes.
    GenApi::IInteger* const StreamPacketSizeMax;
    /// Speed and number of the connections.
    GenApi::IEnumerationT<ConnectionConfigEnums>* const ConnectionConfig;
    /// Speed and number of the connections that the camera would like best.
    GenApi::IEnumerationT<ConnectionConfigDefaultEnums>* const ConnectionConfigDefault;
    /// Whether the connection carries test packets.
    GenApi::IEnumerationT<TestModeEnums>* const TestMode;
    /// Chooses the connection that TestErrorCount tells of.
    GenApi::IInteger* const TestErrorCountSelector;
    /// Number of test packets that arrived damaged.
    GenApi::IInteger* const TestErrorCount;
    /// Number of test packets sent.
    GenApi::IInteger* const TestPacketCountTx;
    /// Number of test packets received.
    GenApi::IInteger* const TestPacketCountRx;
    /// A signal for measurements on the connection.
    GenApi::IEnumerationT<ElectricalCompliancyTestEnums>* const ElectricalCompliancyTest;

    // Test

    /// Time that the camera takes for the next command, to try out late answers, in milliseconds.
    GenApi::IInteger* const TestPendingAck;
    /// Sends EventTest.
    GenApi::ICommand* const TestEventGenerate;
    /// Sends EventTest, by its older name.
    GenApi::ICommand* const TriggerEventTest;
    /// For the maker's tests.
    GenApi::IInteger* const Test0001;
    /// Register that tells where the description of a user interface is.
    GenApi::IInteger* const GuiXmlManifestAddress;

    // Defect correction

    /// What defective pixels are replaced by.
    GenApi::IEnumerationT<DefectCorrectionModeEnums>* const DefectCorrectionMode;
    /// Whether the pixels of the defect table are corrected.
    GenApi::IBoolean* const DefectCorrectStaticEnable;
    /// The sensor whose defect table the following features are about.
    GenApi::IInteger* const DefectTableSensor;
    /// Number of pixels in the defect table.
    GenApi::IInteger* const DefectTablePixelCount;
    /// Chooses an entry of the defect table.
    GenApi::IInteger* const DefectTableIndex;
    /// Column of the selected entry.
    GenApi::IInteger* const DefectTableCoordinateX;
    /// Row of the selected entry.
    GenApi::IInteger* const DefectTableCoordinateY;
    /// Uses the defect table as it is now.
    GenApi::ICommand* const DefectTableApply;
    /// Saves the defect table in the camera.
    GenApi::ICommand* const DefectTableSave;
    /// Brings the defect table back to its state on delivery.
    GenApi::ICommand* const DefectTableFactoryRestore;

    // Flat-field correction

    /// Which correction is used: the maker's, the user's, or none while it is made.
    GenApi::IEnumerationT<FfcModeEnums>* const FfcMode;
    /// Whether uneven brightness is corrected.
    GenApi::IBoolean* const FfcEnable;
    /// The user's gain at the selected column.
    GenApi::IFloat* const FfcUserGain;
    /// The user's offset at the selected column.
    GenApi::IInteger* const FfcUserOffset;
    /// Chooses the column that FfcUserGain and FfcUserOffset set.
    GenApi::IInteger* const FfcUserTableXCoordinate;
    /// Saves the user's correction in the camera.
    GenApi::ICommand* const FfcUserTableSave;
    /// Clears the user's correction.
    GenApi::ICommand* const FfcUserTableReset;
    /// Whether differences between neighbouring pixels are corrected.
    GenApi::IBoolean* const BsiFlatFieldCorrectionEnable;
    /// Whether the camera finds that correction itself.
    GenApi::IEnumerationT<BsiFlatFieldCorrectionAutoEnums>* const BsiFlatFieldCorrectionAuto;
    /// How quickly the automatic correction follows changes.
    GenApi::IFloat* const BsiFlatFieldCorrectionAutoDamping;
    /// Chooses the pixel of the pattern that BsiFlatFieldCorrectionGain sets.
    GenApi::IEnumerationT<BsiFlatFieldCorrectionGainSelectorEnums>* const BsiFlatFieldCorrectionGainSelector;
    /// Gain of the selected pixel.
    GenApi::IFloat* const BsiFlatFieldCorrectionGain;

    // Lens-shading correction

    /// Whether the darkening towards the corners is corrected.
    GenApi::IEnumerationT<LensShadingCorrectionModeEnums>* const LensShadingCorrectionMode;
    /// The set of coefficients in use.
    GenApi::IEnumerationT<LensShadingCoefficientActiveSetEnums>* const LensShadingCoefficientActiveSet;
    /// Version of the correction.
    GenApi::IInteger* const LensShadingCorrectionVersion;
    /// Distance between the pixels that have a coefficient.
    GenApi::IInteger* const LensShadingCorrectionStepSize;
    /// Prepares the camera for a calibration.
    GenApi::ICommand* const LensShadingCorrectionCalibrationSetup;
    /// Calibrates the correction; the lens should see an evenly lit surface.
    GenApi::ICommand* const LensShadingCorrectionCalibration;
    /// How the calibration stands.
    GenApi::IString* const LensShadingCorrectionCalibrationStatus;
    /// The largest gain that the calibration may choose.
    GenApi::IInteger* const LensShadingCorrectionCalibrationGainLimit;

    // Serial port

    /// Chooses the serial port that the following features set.
    GenApi::IEnumerationT<SerialPortSelectorEnums>* const SerialPortSelector;
    /// The line on which the port listens.
    GenApi::IEnumerationT<SerialPortSourceEnums>* const SerialPortSource;
    /// Speed of the port, in bits per second.
    GenApi::IEnumerationT<SerialPortBaudRateEnums>* const SerialPortBaudRate;
    /// Data bits per character.
    GenApi::IInteger* const SerialPortDataBits;
    /// Parity bit of each character.
    GenApi::IEnumerationT<SerialPortParityEnums>* const SerialPortParity;
    /// Stop bits after each character.
    GenApi::IEnumerationT<SerialPortStopBitsEnums>* const SerialPortStopBits;
    /// Drops the characters received so far.
    GenApi::ICommand* const SerialReceiveQueueClear;
    /// Number of received characters that wait to be read.
    GenApi::IInteger* const SerialReceiveQueueCurrentCharacterCount;
    /// Number of received characters that can wait.
    GenApi::IInteger* const SerialReceiveQueueMaxCharacterCount;
    /// Number of characters received without a stop bit.
    GenApi::IInteger* const SerialReceiveFramingErrorCount;
    /// Number of characters received with a wrong parity bit.
    GenApi::IInteger* const SerialReceiveParityErrorCount;
    /// Number of characters that wait to be sent.
    GenApi::IInteger* const SerialTransmitQueueCurrentCharacterCount;
    /// Number of characters that can wait to be sent.
    GenApi::IInteger* const SerialTransmitQueueMaxCharacterCount;

    // Stereo

    /// Whether depth is computed for every pixel or every other one.
    GenApi::IEnumerationT<StereoResolutionEnums>* const StereoResolution;
    /// Width of the depth image, in pixels.
    GenApi::IInteger* const StereoWidth;
    /// Height of the depth image, in pixels.
    GenApi::IInteger* const StereoHeight;
    /// The smallest distance that can be measured.
    GenApi::IFloat* const MinZ;
    /// The largest distance that can be measured.
    GenApi::IFloat* const MaxZ;
    /// Number of shifts between left and right that are tried.
    GenApi::IInteger* const TotalDisparity;
    /// Number of directions in which neighbours smooth the result.
    GenApi::IInteger* const NumDirections;
    /// Resistance to small steps in depth: higher values smooth more.
    GenApi::IInteger* const SmallPenalty;
    /// Resistance to large steps in depth: higher values smooth more.
    GenApi::IInteger* const LargePenalty;
    /// How clearly the best match must beat the others, so that it counts.
    GenApi::IInteger* const UniquenessRatio;
    /// Height of the window that is compared, in pixels.
    GenApi::IInteger* const WindowSizeH;
    /// Width of the window that is compared, in pixels.
    GenApi::IInteger* const WindowSizeW;

    // Device-specific: addresses, test image and frame timing

    GenApi::IInteger* const WidthAddress;
    GenApi::IInteger* const HeightAddress;
    GenApi::IInteger* const AcquisitionModeAddress;
    GenApi::IInteger* const AcquisitionStartAddress;
    GenApi::IInteger* const AcquisitionStopAddress;
    GenApi::IInteger* const PixelFormatAddress;
    GenApi::IInteger* const DeviceTapGeometryAddress;
    GenApi::IInteger* const Image1StreamIDAddress;
    GenApi::IInteger* const Image2StreamIDAddress;
    GenApi::IInteger* const HsUpconnection;
    GenApi::IInteger* const BuiltInTest;
    GenApi::IFloat* const FPGATemperature;
    GenApi::IFloat* const SensorTemperature;
    GenApi::IEnumerationT<TestImageSelectorEnums>* const TestImageSelector;
    GenApi::IInteger* const TestImageVideoLevel;
    GenApi::IInteger* const Image1StreamID;
    GenApi::IInteger* const Image2StreamID;
    GenApi::IBoolean* const CrosshairOverlay;
    GenApi::IBoolean* const FrameCounterOverlay;
    GenApi::ICommand* const FrameCounterReset;
    GenApi::IFloat* const AcquisitionFramePeriod;
    GenApi::ICommand* const AcquisitionMaxFrameRate;
    GenApi::IInteger* const TriggerDeglitch;
    GenApi::IInteger* const InterfaceUtilization;

    // Device-specific: strobe, white balance and sensor

    GenApi::IEnumerationT<FlashStrobeModeEnums>* const FlashStrobeMode;
    GenApi::IFloat* const FlashStrobeDuration;
    GenApi::IFloat* const FlashStrobeDelay;
    GenApi::IEnumerationT<FlashStrobeActiveStateEnums>* const FlashStrobeActiveState;
    GenApi::IEnumerationT<GainModeEnums>* const GainMode;
    GenApi::IInteger* const WhiteBalanceWidth;
    GenApi::IInteger* const WhiteBalanceHeight;
    GenApi::IInteger* const WhiteBalanceOffsetX;
    GenApi::IInteger* const WhiteBalanceOffsetY;
    GenApi::ICommand* const WhiteBalanceCalibrate;
    GenApi::IEnumerationT<WhiteBalanceStatusEnums>* const WhiteBalanceStatus;
    GenApi::IInteger* const WhiteBalanceStatusProgress;
    GenApi::IBoolean* const SensitivityMatching;
    GenApi::IEnumerationT<SensorBitDepthEnums>* const SensorBitDepth;

    // Device-specific: fan, parameters and registers

    GenApi::IBoolean* const FanEnabled;
    GenApi::IInteger* const FanPercentage;
    GenApi::IInteger* const FanSpeed;
    GenApi::IEnumerationT<FanTypeEnums>* const FanType;
    GenApi::IString* const UserMode;
    GenApi::ICommand* const UserModeUpdate;
    GenApi::IInteger* const AdvancedParameterSelector;
    GenApi::IInteger* const AdvancedParameter;
    GenApi::ICommand* const AdvancedParameterSave;
    GenApi::IInteger* const ConfigurationInfo;
    GenApi::IInteger* const ConfigurationFactoryInfo;
    GenApi::IEnumerationT<SensorRegisterReadWriteModeEnums>* const SensorRegisterReadWriteMode;
    GenApi::IInteger* const SensorRegisterNonVolatileReadSelector;
    GenApi::IInteger* const SensorRegisterNonVolatileListSize;
    GenApi::IInteger* const SensorRegisterAddress;
    GenApi::IInteger* const SensorRegisterSize;
    GenApi::IInteger* const SensorRegisterData;
    GenApi::ICommand* const SensorRegisterRead;
    GenApi::ICommand* const SensorRegisterWrite;
    GenApi::ICommand* const SensorRegisterRemove;
    GenApi::ICommand* const SensorRegisterRemoveAll;
    GenApi::IInteger* const FPGA_RegisterAddress;
    GenApi::IInteger* const FPGA_RegisterSize;
    GenApi::IInteger* const FPGA_RegisterData;
    GenApi::ICommand* const FPGA_RegisterRead;
    GenApi::ICommand* const FPGA_RegisterWrite;
    GenApi::IBoolean* const UserSetLock;
    GenApi::ICommand* const DefectPixelSaveAsFactoryDefault;

    // Device-specific: device data and defect pixels

    GenApi::IString* const DeviceData;
    GenApi::IInteger* const DeviceDataIndex;
    GenApi::ICommand* const DeviceDataRestart;
    GenApi::IEnumerationT<DeviceDataRW_SelectEnums>* const DeviceDataRW_Select;
    GenApi::ICommand* const DeviceDataFinalWrite;
    GenApi::IEnumerationT<DeviceDataStatusEnums>* const DeviceDataStatus;
    GenApi::IBoolean* const DefectPixelCorrectionEnable;
    GenApi::IEnumerationT<DefectPixelTestModeEnums>* const DefectPixelTestMode;
    GenApi::IInteger* const MaxNumberOfDefects;
    GenApi::IInteger* const DefectPixelTotal;
    GenApi::IInteger* const DefectPixelSelect;
    GenApi::IInteger* const DefectPixelReadX;
    GenApi::IInteger* const DefectPixelReadY;
    GenApi::IInteger* const DefectPixelWriteX;
    GenApi::IInteger* const DefectPixelWriteY;
    GenApi::ICommand* const DefectPixelAdd;
    GenApi::ICommand* const DefectPixelRemove;
    GenApi::ICommand* const DefectPixelClearAll;
    GenApi::IEnumerationT<DefectPixelStatusEnums>* const DefectPixelStatus;
    GenApi::ICommand* const DefectPixelSave;
    GenApi::ICommand* const DefectPixelRestore;
    GenApi::ICommand* const DefectPixelRestoreFactory;

    // Device-specific: LF_FF correction

    GenApi::IBoolean* const LF_FF_Correction;
    GenApi::IEnumerationT<LF_FF_ReferencePointEnums>* const LF_FF_ReferencePoint;
    GenApi::IEnumerationT<LF_FF_SetSelectionModeEnums>* const LF_FF_SetSelectionMode;
    GenApi::IInteger* const LF_FF_ManualSetSelector;
    GenApi::IEnumerationT<LF_FF_CalibrationROIEnums>* const LF_FF_CalibrationROI;
    GenApi::ICommand* const LF_FF_Calibrate;
    GenApi::ICommand* const LF_FF_ResetCurrentSet;
    GenApi::IEnumerationT<LF_FF_CalibrationStatusEnums>* const LF_FF_CalibrationStatus;
    GenApi::ICommand* const LF_FF_SequenceStartProgram;
    GenApi::IInteger* const LF_FF_SequenceSet;
    GenApi::ICommand* const LF_FF_SequenceStopProgram;
    GenApi::IEnumerationT<LF_FF_SequenceStatusEnums>* const LF_FF_SequenceStatus;
    GenApi::IInteger* const LF_FF_SequenceTotal;
    GenApi::ICommand* const LF_FF_SequenceSave;
    GenApi::ICommand* const LF_FF_SequenceLoad;
    GenApi::ICommand* const LF_FF_SequenceReset;
    GenApi::IBoolean* const LF_FF_SequenceRepeat;
    GenApi::ICommand* const LF_FF_SequenceReadCurrentSet;
    GenApi::IInteger* const LF_FF_SequenceIndexSelector;
    GenApi::ICommand* const LF_FF_SequenceReadSelectedIndex;
    GenApi::IBoolean* const LF_FF_ViewCorrection;
    GenApi::IBoolean* const LF_FF_ViewMetaData;
    GenApi::ICommand* const LF_FF_RawSetDataWriteStart;
    GenApi::ICommand* const LF_FF_RawSetDataReadStart;
    GenApi::ICommand* const LF_FF_RawSetDataEnd;
    GenApi::IInteger* const LF_FF_RawSetData;
    GenApi::IInteger* const LF_FF_RawSetDataTransferSize;
    GenApi::IEnumerationT<LF_FF_RawSetDataStatusEnums>* const LF_FF_RawSetDataStatus;

    // Device-specific: look-up table, raw values and configuration

    GenApi::IEnumerationT<LUTSelectionEnums>* const LUTSelection;
    GenApi::ICommand* const LUTStart;
    GenApi::ICommand* const LUTEnd;
    GenApi::IEnumerationT<LUTStatusEnums>* const LUTStatus;
    GenApi::IFloat* const GammaFactor;
    GenApi::IBoolean* const UserSetIsLocked;
    GenApi::ICommand* const UserSetRestoreCurrentSet;
    GenApi::IEnumerationT<SoftwareUpdateStatusEnums>* const SoftwareUpdateStatus;
    GenApi::IBoolean* const CFG_FACTORY;
    GenApi::IBoolean* const CFG_COLOR;
    GenApi::IBoolean* const CFG_LF_FFC;
    GenApi::IBoolean* const CFG_GAMMA;
    GenApi::IInteger* const AcquisitionFramePeriodRaw;
    GenApi::IInteger* const ExposureTimeRaw;
    GenApi::IInteger* const FPGATemperatureRaw;
    GenApi::IInteger* const SensorTemperatureRaw;
    GenApi::IInteger* const GainRaw;
    GenApi::IInteger* const FlashStrobeDurationRaw;
    GenApi::IInteger* const FlashStrobeDelayRaw;
    GenApi::IInteger* const GammaFactorRaw;
    GenApi::IInteger* const WriteParamsLocked;

protected:
    Camera();
};

} // namespace Vexmora
