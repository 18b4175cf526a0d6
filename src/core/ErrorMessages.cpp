/*
 * Composes the texts of failures from fixed pieces and the caller's values. A message with
 * variable parts goes through Text, which turns each argument into characters with a Piece
 * overload and appends the results in order. A message without variable parts goes straight to
 * Translated, where the pieces marked with Tr end up as well. The English literal doubles as the
 * lookup key, so changing even a blank in it asks the catalog for a different entry. No state is
 * kept here apart from constant name tables; the language comes from the global locale at the
 * moment of the call.
 */
#include <core/ErrorMessages.h>

#include <core/PixelFormats.h>
#include <core/Text.h>

#include <boost/locale/message.hpp>

namespace Vexmora::ErrorMessages {

namespace {

/// A fixed piece of a message. It is translated each time the message is built.
struct Tr
{
    // Explicit, so that a plain literal never turns into a translated piece by itself: Text(" = ")
    // is appended as written, Text(Tr(" = ")) is looked up first.
    explicit Tr(const char* piece)
        : piece(piece)
    {}
    // Only the pointer is held, so the characters must outlive the Tr. The pieces in this file are
    // literals, which do.
    const char* piece;
};

// The one overload that translates. The others pass text through or turn a value into text, so
// names, paths and numbers read the same in every language.
std::string Piece(Tr fixed) { return Translated(fixed.piece); }
// The view still points at the caller's characters, which is enough because Text appends them
// before the call ends.
std::string_view Piece(std::string_view text) { return text; }
// Without this overload a literal would pick the Number template, an exact match, over the
// conversion to string_view.
std::string_view Piece(const char* text) { return text; }
// The two enum overloads keep these types away from the Number template, which would otherwise
// take them and hand them to NumberText.
std::string Piece(ImageFileFormat format) { return ImageFileFormatName(format); }
std::string Piece(PixelFormatEnums format) { return PixelFormatName(format); }
// Takes every type that has no better overload. A std::string would land here too, since an exact
// template match beats its conversion to string_view; pass such a text as a view.
template <class Number>
std::string Piece(Number number)
{
    return NumberText(number);
}

// Folds over the comma operator, which evaluates from left to right, so the pieces appear in
// argument order. Nothing is put between them: each blank and full stop has to be part of a piece.
template <class... Pieces>
std::string Text(const Pieces&... pieces)
{
    std::string text;
    ((text += Piece(pieces)), ...);
    return text;
}

} // namespace

// The lookup takes place in str(), with the global locale of that moment. If the locale has no
// entry for the piece, or no message catalog, the piece itself comes back, so a message is never
// lost for want of a translation.
std::string Translated(const char* piece) { return boost::locale::translate(piece).str(); }

std::string ImageFileFormatName(ImageFileFormat format)
{
    // Indexed by the enum's value, so the order must follow the enumerators: 0 gives "PGM", 7
    // gives "RAW".
    static constexpr const char* names[] = {"PGM", "PPM", "BMP", "JPEG", "JPEG2000", "TIFF", "PNG", "RAW"};
    // Both ends are checked because the value may come from a cast. std::ssize is signed, which
    // keeps the comparison right for negative values; -1 and 8 both give the fallback text.
    return format >= 0 && format < std::ssize(names) ? names[format] : "UNKNOWN FILE FORMAT";
}

std::string ImagePayloadTypeName(ImagePayloadType type)
{
    // The names lack their common prefix, which is added below. Position is value here as well, so
    // a new payload type belongs at the index of its enumerator.
    static constexpr const char* names[] = {"IMAGE",
                                            "EXTENDED_CHUNK",
                                            "JPEG",
                                            "LOSSLESS_COMPRESSED",
                                            "LOSSY_COMPRESSED",
                                            "JPEG_LOSSLESS_COMPRESSED",
                                            "RAW_SENSOR1",
                                            "RAW_SENSOR2",
                                            "RECTIFIED_SENSOR1",
                                            "RECTIFIED_SENSOR2",
                                            "DISPARITY_SENSOR1",
                                            "GENDC"};
    // Value 0 becomes "VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE" and 11 ends in "GENDC"; 12 or a negative
    // value gives the fallback without the prefix.
    return type >= 0 && type < std::ssize(names) ? Text("VEXMORA_IMAGE_PAYLOAD_TYPE_", names[type])
                                                 : "UNKNOWN IMAGE PAYLOAD TYPE";
}

std::string PixelFormatName(PixelFormatEnums format)
{
    // Two steps: the enum is first mapped to its transport layer pixel format, because the
    // symbolic name is looked up by that value and not by the enum.
    return PixelFormatTranslator::GevPixelFormatToSymbolicName(PixelFormatTranslator::EnumToTLPixelFormat(format));
}

std::string InvalidEnum(std::string_view name, uint32_t value, uint32_t min, uint32_t max)
{
    // With name "mode", value 7 and range 0 to 3, the untranslated text is "Invalid enum mode = 7
    // Expected range from 0 to 3."
    return Text(Tr("Invalid enum "), name, " = ", value, Tr(" Expected range from "), min, Tr(" to "), max, ".");
}

// Shared by both public overloads. int64_t holds every int32_t and every uint32_t, so -1 stays -1
// and 4294967295 doesn't turn negative.
static std::string ParameterExpected(std::string_view context, std::string_view name, int64_t value, int64_t expected)
{
    return Text(context, Tr("Invalid parameter "), name, Tr(" = "), value, Tr(" Expected value = "), expected, ".");
}

std::string InvalidParameterExpected(std::string_view context, std::string_view name, int32_t value, int32_t expected)
{
    // Widening to int64_t keeps the sign, so a negative value is printed as such.
    return ParameterExpected(context, name, value, expected);
}

std::string InvalidParameterExpected(std::string_view context, std::string_view name, uint32_t value, uint32_t expected)
{
    return ParameterExpected(context, name, value, expected);
}

std::string InvalidParameterValue(std::string_view context, std::string_view name, uint32_t value)
{
    // The text starts directly with "Invalid", so a context that isn't empty has to bring its own
    // trailing blank.
    return Text(context, Tr("Invalid parameter "), name, " = ", value, ".");
}

std::string InvalidParameterName(std::string_view context, std::string_view name)
{
    // The first piece starts with a blank, in contrast to InvalidParameterValue, so a context can
    // end in its last letter. With an empty context the message begins with that blank.
    return Text(context, Tr(" Invalid parameter "), name, ".");
}

std::string ImageSizeMismatch(std::string_view context, uint64_t width, uint64_t height, uint64_t expectedWidth,
                              uint64_t expectedHeight)
{
    // For the context "Copy." with 640 by 480 against 800 by 600: "Copy. Current image W x H = 640
    // x 480. Expected image W x H = 800 x 600."
    return Text(context, Tr(" Current image W x H = "), width, Tr(" x "), height, Tr(". Expected image W x H = "), expectedWidth,
                Tr(" x "), expectedHeight, ".");
}

std::string UnsupportedImageDataType(std::string_view name)
{
    return Text(Tr("Invalid parameter "), name, Tr(". Please provide an image with data of type char, short or float."));
}

std::string ParameterNotInitialized(std::string_view name)
{
    // For a pointer that is NULL but must not be; ParameterAlreadySet covers the reverse, a
    // pointer that must be NULL but isn't.
    return Text(Tr("Parameter is not initialized. "), name, Tr(" is NULL."));
}

std::string ParameterAlreadySet(std::string_view name)
{
    return Text(Tr("Parameter is already set. "), name, Tr(" was expected to be NULL."));
}

std::string InvalidHandle(std::string_view kind) { return Text(Tr("Invalid handle of type "), kind, "."); }

std::string PixelFormatConversionFailed(PixelFormatEnums source, PixelFormatEnums destination)
{
    // The formats are passed as enums and get their names in Piece, so callers don't need
    // PixelFormatName first.
    return Text(Tr("Error converting source image from pixel format "), source, Tr(" to destination image pixel format "),
                destination, ".");
}

std::string PixelFormatMismatch(std::string_view destination, std::string_view source)
{
    // The source is printed first although it is the second parameter. Both are plain views, so
    // the compiler can't notice swapped arguments.
    return Text(Tr("The source and destination pixel format do not match. Source: "), source, Tr(", Destination: "), destination,
                ".");
}

std::string PixelFormatMinMaxUnknown(PixelFormatEnums format)
{
    return Text(Tr("Cannot determine the min/max of pixel format: "), format, ".");
}

std::string ImagePixelFormatIncorrect(std::string_view which, std::string_view expected)
{
    // The text ends with the expected format itself, so that argument can also be a list or a
    // phrase.
    return Text(Tr("The image pixel format for the "), which, Tr(" image is incorrect. Expected pixel format: "), expected);
}

std::string ColorCorrectionNotSupported(PixelFormatEnums source, PixelFormatEnums destination)
{
    return Text(Tr("Color correction from "), source, Tr(" to "), destination, Tr(" is currently not supported."));
}

std::string SaveFormatNotSupported(PixelFormatEnums format, ImageFileFormat fileFormat)
{
    // The two enums have different types, so each finds its own Piece overload and swapped
    // arguments don't compile.
    return Text(Tr("Saving image of pixel format "), format, Tr(" to output image format "), fileFormat,
                Tr(" is not supported."));
}

std::string FreeImageSaveFailed(PixelFormatEnums format, ImageFileFormat fileFormat, std::string_view path)
{
    return Text(Tr("Failed calling FreeImage to save image with pixel format "), format, Tr(" to output image format "),
                fileFormat, Tr(" at "), path, ".");
}

std::string FileFormatNotSaved(ImageFileFormat fileFormat)
{
    return Text(Tr("The specified file format could not be saved. Incorrect format "), fileFormat, ".");
}

std::string FileOpenFailed(std::string_view path) { return Text(Tr("Failed to open file "), path, "."); }
std::string FileWriteFailed(std::string_view path) { return Text(Tr("Failed to write file "), path, "."); }
std::string ImageDecodingFailed(std::string_view detail) { return Text(Tr("Error decoding image : "), detail, "."); }
std::string IppCallFailed(std::string_view operation) { return Text(Tr("Failed on IPP call to "), operation, "."); }

std::string IppCallFailedWithStatus(std::string_view operation, std::string_view status)
{
    return Text(Tr("Failed on IPP call to "), operation, "status: ", status, ".");
}

std::string InvalidCustomCCM(std::string_view code)
{
    // The code is repeated as the caller gave it, so the user can compare it with the input.
    return Text(Tr("The custom CCM code provided "), code,
                Tr(" does not contain a valid CCM. Please verify the input or contact support for a valid custom CCM."));
}

std::string CCMSettingsNotSupported(std::string_view sensor, std::string_view type, std::string_view colorTemperature,
                                    std::string_view colorSpace, std::string_view application)
{
    // All five values are views of the same type; only their order ties each one to its label, so
    // keep the order of the parameters and of the labels in step.
    return Text(Tr("The following combination of CCMSettings "), Tr(" Sensor: "), sensor, Tr(" Type: "), type,
                Tr(" ColorTemperature: "), colorTemperature, Tr(" ColorSpace: "), colorSpace, Tr(" Application: "), application,
                Tr(" is currently not supported."));
}

std::string ScalingFactorOutOfRange(bool tooLarge)
{
    // Both branches have to be Tr: the conditional needs a common type, and the explicit
    // constructor doesn't let a bare literal become one. Either word is therefore translated like
    // the rest of the sentence.
    return Text(Tr("The provided scaling factor would result in image dimensions "), tooLarge ? Tr("too large") : Tr("too small"),
                Tr(" to store in an image. Please select a different scaling factor."));
}

std::string InterfaceUpdateFailed(std::string_view interfaceId, std::string_view error)
{
    // The reason in `error` is inserted as it is, in whatever language it arrives. The label in
    // front of it isn't marked with Tr and stays English too.
    return Text(Tr("Could not update interface with ID: "), interfaceId, ". Error: ", error, ".");
}

// clang-format off
std::string BayerTilePatternNotRecognized() { return Translated("The Bayer tile pattern was not recognized."); }
// From here on each message is one whole sentence and one key, so a translation is free to change
// the word order, which the composed messages above allow only within a piece.
std::string CameraInGoldenImageMode() { return Translated("Camera is in golden image mode. Power cycle or update the device firmware to fix this issue."); }
std::string CameraInUpdaterImageMode() { return Translated("Camera is in updater image mode. Power cycle or update the device firmware to fix this issue."); }
std::string CameraRemovedFromList() { return Translated("Camera has been removed from the list and is no longer valid."); }
std::string CameraOnWrongSubnet() { return Translated("Camera is on a wrong subnet."); }
std::string CameraOnConflictingAdapter() { return Translated("Camera is on an adapter with conflicting IP and subnet address range."); }
std::string CameraNotCommunicatingU3V() { return Translated("Camera is not communicating in U3V protocol."); }
std::string CameraInitializedOperationNotAllowed() { return Translated("Operation cannot be performed while camera is initialized. Try deinitializing the camera."); }
std::string TryReconnectingDevice() { return Translated("Please try reconnecting the device."); }
std::string InterfaceRemovedFromList() { return Translated("Interface has been removed from the list and is no longer valid."); }
std::string SystemNotInitialized() { return Translated("System instance has not been initialized."); }
std::string FunctionNotImplemented() { return Translated("Error function has not been implemented."); }
std::string NullPointerDereferenced() { return Translated("NULL pointer dereferenced."); }
std::string ImageNotInitialized() { return Translated("The image is not initialized."); }
std::string InvalidUserBufferParameters() { return Translated("Invalid user buffer parameters."); }
std::string UserBufferNotInitialized() { return Translated("The user memory buffer has not been initialized."); }
std::string ValueNotCalculatedUntilAcquisitionStart() { return Translated("Value not calculated until acquisition start."); }
std::string UnsupportedSourceDataRange() { return Translated("Unsupported source data range provided."); }
std::string UnsupportedPixelFormatNamespace() { return Translated("Unsupported pixel format namespace."); }
std::string PixelFormatConversionNotSupported() { return Translated("The input pixel format is not supported for conversion to the desired output format."); }
std::string ColorProcessingMethodNotRecognized() { return Translated("The selected color processing method was not recognized."); }
// Describes two conditions at once: both limits fit the destination's data type, and min is
// strictly less than max, so equal limits are covered by this text as well.
std::string NormalizeRangeInvalid() { return Translated("The min and max must be in the value range of the destination pixel format's data type, where the min is less than the max."); }
std::string NormalizePixelFormatMismatch() { return Translated("The source image cannot be normalized to the specified output pixel format. Source and destination pixel format must be of the same type, ex Mono8 to Mono8s to Mono16"); }
// clang-format on

} // namespace Vexmora::ErrorMessages
