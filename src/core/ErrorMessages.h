/*
 * Declares functions that return finished failure texts, ready to be logged or put into an
 * exception. They report nothing themselves: the caller picks the text, adds the error code and
 * raises. Arguments are only read during the call and each result is an owned string, so views of
 * temporaries are fine as arguments.
 */
#pragma once

#include <vexmora/Definitions.h>
#include <vexmora/PixelFormat.h>

#include <cstdint>
#include <string>
#include <string_view>

namespace Vexmora {

/// The texts of common failures. Their fixed pieces pass through the message translation of the global locale.
/// A `context` stands in front of its text without a separator.
namespace ErrorMessages {

// Names inside messages
std::string ImageFileFormatName(ImageFileFormat format);
// A value outside the known names gives a fixed fallback text, so this can be called with an
// unchecked value from a device or a client.
std::string ImagePayloadTypeName(ImagePayloadType type);
// Also used for the pixel format arguments of the messages below.
std::string PixelFormatName(PixelFormatEnums format);

// Parameters
std::string InvalidEnum(std::string_view name, uint32_t value, uint32_t min, uint32_t max);
// The overloads differ only in signedness. One signed and one unsigned argument make the call
// ambiguous, so cast both to the same type.
std::string InvalidParameterExpected(std::string_view context, std::string_view name, int32_t value, int32_t expected);
// Use this one for sizes and counts: values above 2147483647 are printed as positive numbers.
std::string InvalidParameterExpected(std::string_view context, std::string_view name, uint32_t value, uint32_t expected);
// A null `const char*` must not be passed for a name or context here or elsewhere, as a
// string_view can't be made from it.
std::string InvalidParameterValue(std::string_view context, std::string_view name, uint32_t value);
std::string InvalidParameterName(std::string_view context, std::string_view name);
std::string ImageSizeMismatch(std::string_view context, uint64_t width, uint64_t height, uint64_t expectedWidth,
                              uint64_t expectedHeight);
std::string UnsupportedImageDataType(std::string_view name);
std::string ParameterNotInitialized(std::string_view name);
std::string ParameterAlreadySet(std::string_view name);
std::string InvalidHandle(std::string_view kind); ///< kind word of a node class: "Integer"

// Images, pixel formats and files
std::string PixelFormatConversionFailed(PixelFormatEnums source, PixelFormatEnums destination);
// Destination comes before source, the other way round than in PixelFormatConversionFailed. The
// arguments are texts, not enums.
std::string PixelFormatMismatch(std::string_view destination, std::string_view source);
std::string PixelFormatMinMaxUnknown(PixelFormatEnums format);
std::string ImagePixelFormatIncorrect(std::string_view which, std::string_view expected);
std::string ColorCorrectionNotSupported(PixelFormatEnums source, PixelFormatEnums destination);
std::string SaveFormatNotSupported(PixelFormatEnums format, ImageFileFormat fileFormat);
std::string FreeImageSaveFailed(PixelFormatEnums format, ImageFileFormat fileFormat, std::string_view path);
std::string FileFormatNotSaved(ImageFileFormat fileFormat);
std::string FileOpenFailed(std::string_view path);
std::string FileWriteFailed(std::string_view path);
std::string ImageDecodingFailed(std::string_view detail);
std::string IppCallFailed(std::string_view operation);
std::string IppCallFailedWithStatus(std::string_view operation, std::string_view status);
std::string InvalidCustomCCM(std::string_view code);
std::string CCMSettingsNotSupported(std::string_view sensor, std::string_view type, std::string_view colorTemperature,
                                    std::string_view colorSpace, std::string_view application);
// True says that the resulting dimensions are too large, false that they are too small.
std::string ScalingFactorOutOfRange(bool tooLarge);

// Interfaces
std::string InterfaceUpdateFailed(std::string_view interfaceId, std::string_view error);

// Fixed texts
std::string BayerTilePatternNotRecognized();
// The fixed texts are looked up anew on each call, so a result that is kept doesn't follow a later
// change of the global locale.
std::string CameraInGoldenImageMode();
std::string CameraInUpdaterImageMode();
std::string CameraRemovedFromList();
std::string CameraOnWrongSubnet();
std::string CameraOnConflictingAdapter();
std::string CameraNotCommunicatingU3V();
std::string CameraInitializedOperationNotAllowed();
std::string TryReconnectingDevice();
std::string InterfaceRemovedFromList();
std::string SystemNotInitialized();
std::string FunctionNotImplemented();
std::string NullPointerDereferenced();
std::string ImageNotInitialized();
std::string InvalidUserBufferParameters();
std::string UserBufferNotInitialized();
std::string ValueNotCalculatedUntilAcquisitionStart();
std::string UnsupportedSourceDataRange();
std::string UnsupportedPixelFormatNamespace();
std::string PixelFormatConversionNotSupported();
std::string ColorProcessingMethodNotRecognized();
std::string NormalizeRangeInvalid();
std::string NormalizePixelFormatMismatch();

/// A fixed piece in the language of the global locale, for texts that are built elsewhere.
std::string Translated(const char* piece);

} // namespace ErrorMessages
} // namespace Vexmora
