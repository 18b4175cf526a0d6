#pragma once

#include <platform/features/Types.h>
#include <vexmora/Export.h>
#include <vexmora/GenICam/GCStringVector.h>
#include <vexmora/GenICam/Version.h>

namespace Vexmora {
namespace GenApi {

/// Texts, lists and versions on their way to and from the GenApi layer. A text ends at its first NUL; its bytes stay as they
/// are. Lists are appended to what the target already holds.
class VEXMORA_API GCConversionUtil
{
public:
    static GenICam_3_0::gcstring ConvertToGenICamGCString(const GenICam::gcstring& source);
    static GenICam::gcstring ConvertToVexoGCString(const GenICam_3_0::gcstring& source);
    static void GetGenICamGCString(const GenICam::gcstring& source, GenICam_3_0::gcstring& out);
    static void GetVexoGCString(const GenICam_3_0::gcstring& source, GenICam::gcstring& out);
    static void ConvertToGenICamGCStringVector(const GenICam::gcstring_vector& source, GenICam_3_0::gcstring_vector& out);
    static void ConvertToVexoGCStringVector(const GenICam_3_0::gcstring_vector& source, GenICam::gcstring_vector& out);
    static void ConvertToGenICamVersion_t(const GenICam::Version_t& source, GenICam_3_0::Version_t& out);
    static void ConvertToVexoVersion_t(const GenICam_3_0::Version_t& source, GenICam::Version_t& out);
};

} // namespace GenApi
} // namespace Vexmora
