/*
 * Copies strings, string lists and versions between the GenICam types and their GenICam_3_0
 * counterparts, which are unrelated to the compiler. Text crosses as a C string, so it ends at the
 * first null character.
 */
#include <core/GCConversionUtil.h>

namespace Vexmora::GenApi {

GenICam_3_0::gcstring GCConversionUtil::ConvertToGenICamGCString(const GenICam::gcstring& source) { return source.c_str(); }
GenICam::gcstring GCConversionUtil::ConvertToVexoGCString(const GenICam_3_0::gcstring& source) { return source.c_str(); }

void GCConversionUtil::GetGenICamGCString(const GenICam::gcstring& source, GenICam_3_0::gcstring& out) { out = source.c_str(); }
void GCConversionUtil::GetVexoGCString(const GenICam_3_0::gcstring& source, GenICam::gcstring& out) { out = source.c_str(); }

void GCConversionUtil::ConvertToGenICamGCStringVector(const GenICam::gcstring_vector& source, GenICam_3_0::gcstring_vector& out)
{
    // The list is extended, not replaced: 2 entries in `out` and 3 in `source` make 5. Clear `out`
    // first for an exact copy.
    out.reserve(out.size() + source.size());
    for (const GenICam::gcstring& text : source)
        out.push_back(text.c_str());
}

void GCConversionUtil::ConvertToVexoGCStringVector(const GenICam_3_0::gcstring_vector& source, GenICam::gcstring_vector& out)
{
    // Appends as well, so existing entries keep their positions.
    out.reserve(out.size() + source.size());
    for (const GenICam_3_0::gcstring& text : source)
        out.push_back(text.c_str());
}

void GCConversionUtil::ConvertToGenICamVersion_t(const GenICam::Version_t& source, GenICam_3_0::Version_t& out)
{
    // In contrast to the lists, this overwrites the previous content of `out`.
    out = {source.Major, source.Minor, source.SubMinor};
}

void GCConversionUtil::ConvertToVexoVersion_t(const GenICam_3_0::Version_t& source, GenICam::Version_t& out)
{
    out = {source.Major, source.Minor, source.SubMinor};
}

} // namespace Vexmora::GenApi
