/*
 * Turns failures into a log line followed by a thrown Exception. All raising functions end in
 * Raise, which calls LogTrace and then throws; RaiseTranslated first maps a GenApi exception to a
 * code through a table, and RaiseAgain repeats a caught Exception under the name of another
 * operation. A failure that passes through both is thus offered to the log twice, first with the
 * inner place and then with the outer one. CodeOf goes the opposite way and reads the code out of
 * a stored exception.
 */
#include <core/Failure.h>

#include <core/LoggerWrapper.h>
#include <core/Text.h>
#include <platform/os/FailureOf.h>

namespace Vexmora {

namespace {

/// How an exception type of the GenApi layer is reported.
struct Translation
{
    // A plain function pointer, which both an instance of Is and a lambda without captures convert
    // to; this lets the table be constexpr.
    bool (*matches)(const GenICam_3_0::GenericException&);
    Error code;
};

// The pointer form of dynamic_cast gives null for another type, where the reference form would
// throw. It also accepts types derived from Type, which makes the order of the table matter.
template <class Type>
bool Is(const GenICam_3_0::GenericException& caught)
{
    return dynamic_cast<const Type*>(&caught) != nullptr;
}

// Searched from the top, and the first match wins, so a derived type has to stand before its base.
// The last row accepts everything: it ends the search in RaiseTranslated and must stay last, as
// rows below it would never be reached.
constexpr Translation translations[] = {
    {Is<GenICam_3_0::BadAllocException>, VEXMORA_ERR_GENICAM_BAD_ALLOCATION},
    {Is<GenICam_3_0::InvalidArgumentException>, VEXMORA_ERR_GENICAM_INVALID_ARGUMENT},
    {Is<GenICam_3_0::OutOfRangeException>, VEXMORA_ERR_GENICAM_OUT_OF_RANGE},
    {Is<GenICam_3_0::PropertyException>, VEXMORA_ERR_GENICAM_PROPERTY},
    {Is<GenICam_3_0::RuntimeException>, VEXMORA_ERR_GENICAM_RUN_TIME},
    {Is<GenICam_3_0::LogicalErrorException>, VEXMORA_ERR_GENICAM_LOGICAL},
    {Is<GenICam_3_0::AccessException>, VEXMORA_ERR_GENICAM_ACCESS},
    {Is<GenICam_3_0::TimeoutException>, VEXMORA_ERR_GENICAM_TIMEOUT},
    {Is<GenICam_3_0::DynamicCastException>, VEXMORA_ERR_GENICAM_DYNAMIC_CAST},
    {[](const auto&) { return true; }, VEXMORA_ERR_GENICAM_GENERIC},
};

} // namespace

// Returns literals, so the result needs no owner and never expires.
const char* GetErrorName(Error code)
{
    // There is no default, so a compiler that checks switches over enums can point out an
    // enumerator without a name.
    switch (code) {
    case VEXMORA_ERR_SUCCESS:
        return "VEXMORA_ERR_SUCCESS";
    case VEXMORA_ERR_ERROR:
        return "VEXMORA_ERR_ERROR";
    case VEXMORA_ERR_NOT_INITIALIZED:
        return "VEXMORA_ERR_NOT_INITIALIZED";
    case VEXMORA_ERR_NOT_IMPLEMENTED:
        return "VEXMORA_ERR_NOT_IMPLEMENTED";
    case VEXMORA_ERR_RESOURCE_IN_USE:
        return "VEXMORA_ERR_RESOURCE_IN_USE";
    case VEXMORA_ERR_ACCESS_DENIED:
        return "VEXMORA_ERR_ACCESS_DENIED";
    case VEXMORA_ERR_INVALID_HANDLE:
        return "VEXMORA_ERR_INVALID_HANDLE";
    case VEXMORA_ERR_INVALID_ID:
        return "VEXMORA_ERR_INVALID_ID";
    case VEXMORA_ERR_NO_DATA:
        return "VEXMORA_ERR_NO_DATA";
    case VEXMORA_ERR_INVALID_PARAMETER:
        return "VEXMORA_ERR_INVALID_PARAMETER";
    case VEXMORA_ERR_IO:
        return "VEXMORA_ERR_IO";
    case VEXMORA_ERR_TIMEOUT:
        return "VEXMORA_ERR_TIMEOUT";
    case VEXMORA_ERR_ABORT:
        return "VEXMORA_ERR_ABORT";
    case VEXMORA_ERR_INVALID_BUFFER:
        return "VEXMORA_ERR_INVALID_BUFFER";
    case VEXMORA_ERR_NOT_AVAILABLE:
        return "VEXMORA_ERR_NOT_AVAILABLE";
    case VEXMORA_ERR_INVALID_ADDRESS:
        return "VEXMORA_ERR_INVALID_ADDRESS";
    case VEXMORA_ERR_BUFFER_TOO_SMALL:
        return "VEXMORA_ERR_BUFFER_TOO_SMALL";
    case VEXMORA_ERR_INVALID_INDEX:
        return "VEXMORA_ERR_INVALID_INDEX";
    case VEXMORA_ERR_PARSING_CHUNK_DATA:
        return "VEXMORA_ERR_PARSING_CHUNK_DATA";
    case VEXMORA_ERR_INVALID_VALUE:
        return "VEXMORA_ERR_INVALID_VALUE";
    case VEXMORA_ERR_RESOURCE_EXHAUSTED:
        return "VEXMORA_ERR_RESOURCE_EXHAUSTED";
    case VEXMORA_ERR_OUT_OF_MEMORY:
        return "VEXMORA_ERR_OUT_OF_MEMORY";
    case VEXMORA_ERR_BUSY:
        return "VEXMORA_ERR_BUSY";
    case VEXMORA_ERR_IP_CONFLICT:
        return "VEXMORA_ERR_IP_CONFLICT";
    case VEXMORA_ERR_INVALID_CAMERA:
        return "VEXMORA_ERR_INVALID_CAMERA";
    case VEXMORA_ERR_GENICAM_INVALID_ARGUMENT:
        return "VEXMORA_ERR_GENICAM_INVALID_ARGUMENT";
    case VEXMORA_ERR_GENICAM_OUT_OF_RANGE:
        return "VEXMORA_ERR_GENICAM_OUT_OF_RANGE";
    case VEXMORA_ERR_GENICAM_PROPERTY:
        return "VEXMORA_ERR_GENICAM_PROPERTY";
    case VEXMORA_ERR_GENICAM_RUN_TIME:
        return "VEXMORA_ERR_GENICAM_RUN_TIME";
    case VEXMORA_ERR_GENICAM_LOGICAL:
        return "VEXMORA_ERR_GENICAM_LOGICAL";
    case VEXMORA_ERR_GENICAM_ACCESS:
        return "VEXMORA_ERR_GENICAM_ACCESS";
    case VEXMORA_ERR_GENICAM_TIMEOUT:
        return "VEXMORA_ERR_GENICAM_TIMEOUT";
    case VEXMORA_ERR_GENICAM_DYNAMIC_CAST:
        return "VEXMORA_ERR_GENICAM_DYNAMIC_CAST";
    case VEXMORA_ERR_GENICAM_GENERIC:
        return "VEXMORA_ERR_GENICAM_GENERIC";
    case VEXMORA_ERR_GENICAM_BAD_ALLOCATION:
        return "VEXMORA_ERR_GENICAM_BAD_ALLOCATION";
    case VEXMORA_ERR_IM_CONVERT:
        return "VEXMORA_ERR_IM_CONVERT";
    case VEXMORA_ERR_IM_COPY:
        return "VEXMORA_ERR_IM_COPY";
    case VEXMORA_ERR_IM_MALLOC:
        return "VEXMORA_ERR_IM_MALLOC";
    case VEXMORA_ERR_IM_NOT_SUPPORTED:
        return "VEXMORA_ERR_IM_NOT_SUPPORTED";
    case VEXMORA_ERR_IM_HISTOGRAM_RANGE:
        return "VEXMORA_ERR_IM_HISTOGRAM_RANGE";
    case VEXMORA_ERR_IM_HISTOGRAM_MEAN:
        return "VEXMORA_ERR_IM_HISTOGRAM_MEAN";
    case VEXMORA_ERR_IM_MIN_MAX:
        return "VEXMORA_ERR_IM_MIN_MAX";
    case VEXMORA_ERR_IM_COLOR_CONVERSION:
        return "VEXMORA_ERR_IM_COLOR_CONVERSION";
    case VEXMORA_ERR_IM_DECOMPRESSION:
        return "VEXMORA_ERR_IM_DECOMPRESSION";
    case VEXMORA_ERR_IM_INVALID_IMAGE_TYPE:
        return "VEXMORA_ERR_IM_INVALID_IMAGE_TYPE";
    case VEXMORA_ERR_STEREO_MALLOC:
        return "VEXMORA_ERR_STEREO_MALLOC";
    case VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT:
        return "VEXMORA_ERR_STEREO_INVALID_PIXEL_FORMAT";
    case VEXMORA_ERR_STEREO_RESOLUTION_MISMATCH:
        return "VEXMORA_ERR_STEREO_RESOLUTION_MISMATCH";
    case VEXMORA_ERR_STEREO_INVALID_FILENAME:
        return "VEXMORA_ERR_STEREO_INVALID_FILENAME";
    case VEXMORA_ERR_STEREO_INVALID_PLY_FILE:
        return "VEXMORA_ERR_STEREO_INVALID_PLY_FILE";
    case VEXMORA_ERR_STEREO_SPECKLE_FILTER:
        return "VEXMORA_ERR_STEREO_SPECKLE_FILTER";
    }
    // Reached for a value that no case covers, such as a number cast to Error. The trace line
    // still shows which one it was, since it prints the number next to the name.
    return "Error code not found";
}

std::string FormatTraceMessage(int line, std::string_view file, std::string_view function, std::string_view message, Error code)
{
    std::string text;
    // One allocation for the whole line. The fixed words, the longest code name and two int values
    // of up to 11 characters come to 111, so 128 leaves some room; a much longer code name would
    // merely cost another allocation.
    text.reserve(file.size() + function.size() + message.size() + 128);
    text.append("Vexo Trace: ").append(file).append(", line ").append(NumberText(line)).append(", ").append(function);
    text.append(": Message = ").append(message);
    // Name and number are both written, as in "VEXMORA_ERR_GENICAM_ACCESS (" followed by the
    // number and ")".
    text.append(" Error Code = ").append(GetErrorName(code)).append(" (").append(NumberText(int(code))).append(")");
    return text;
}

std::string FormatGenICamExceptionMessage(std::string_view type, std::string_view description)
{
    // Type "AccessException" with description "Not writable" gives "GenICam::AccessException= Not
    // writable".
    return std::string("GenICam::").append(type).append("= ").append(description);
}

void LogTrace(const Site& site, Priority priority, std::string_view message, Error code, std::string_view serial)
{
    // Checked before any text is built, which keeps calls below the threshold cheap.
    if (!IsLogged(priority))
        return;
    Os::FailureInDestructor([&] { // a log that can't be written never gets in the way of what is reported
        // Composed inside the guarded call, because the allocation can fail just like the writing.
        // The scope already ends in "::", so the operation is simply appended.
        const std::string function = std::string(site.place.scope) + site.operation;
        Log(priority, FormatTraceMessage(site.line, site.place.file, function, message, code), std::string(serial));
    });
}

void Raise(const Site& site, Error code, const std::string& message, std::string_view serial, Priority priority)
{
    // Logged first, since nothing after the throw would run.
    LogTrace(site, priority, message, code, serial);
    const std::string function = std::string(site.place.scope) + site.operation;
    // The Exception copies its texts, so the local `function` may go when the stack unwinds. The
    // message is passed as a C string and ends at its first null character.
    throw Exception(site.line, site.place.file, function.c_str(), message.c_str(), code);
}

void RaiseTranslated(const Site& site, const GenICam_3_0::GenericException& caught, std::string_view serial)
{
    const Translation* translation = translations;
    // There is no check for the end of the table: the last row matches everything, so the loop
    // stops there at the latest.
    while (!translation->matches(caught))
        ++translation;
    // Type name and description are copied into the new message before the throw, so nothing
    // refers to the caught exception afterwards.
    Raise(site, translation->code, FormatGenICamExceptionMessage(caught.GetTypeName(), caught.what()), serial);
}

void RaiseAgain(const Exception& caught, const Site& site)
{
    // Passes on the bare message and not what(), which would wrap it in another "Vexmora: …
    // [code]" each time. File, function and line become those of `site`; the original place
    // remains only in the earlier log line.
    Raise(site, caught.GetError(), caught.GetErrorMessage(), {}, Priority::Fatal);
}

// The only way to look into an exception_ptr is to throw its content again. It must not be null,
// which rethrow_exception doesn't allow.
Error CodeOf(const std::exception_ptr& failure)
try {
    std::rethrow_exception(failure);
} catch (const Exception& own) {
    return own.GetError();
} catch (...) {
    // A GenApi exception that didn't go through Translate also ends here, without the specific
    // code from the table.
    return VEXMORA_ERR_ERROR;
}

std::string DescribeRefusal(const std::system_error& refusal)
{
    // The advice comes first, then the system's own text for the error.
    return std::string("Not enough system resource. Try adjusting system resource limits. ") + refusal.what();
}

} // namespace Vexmora
