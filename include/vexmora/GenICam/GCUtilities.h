#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenICam/GCStringVector.h>

namespace Vexmora {
namespace GenICam {

// A program with more rights than its caller (setuid, file capabilities) finds no environment variables: they would let the
// caller choose the code that it loads and the files that it writes.

/// A variable with an empty value exists.
VEXMORA_API bool DoesEnvironmentVariableExist(const gcstring& name);

/// Gives whether the variable exists; the value stays as it is when not.
VEXMORA_API bool GetValueOfEnvironmentVariable(const gcstring& name, gcstring& value);

/// Raises VEXMORA_ERR_GENICAM_RUN_TIME when the variable doesn't exist.
VEXMORA_API gcstring GetValueOfEnvironmentVariable(const gcstring& name);

/// Replaces every "$(NAME)" by the variable's value, and on request every blank by "%20". Raises for a variable that doesn't
/// exist; the text is then unchanged.
VEXMORA_API void ReplaceEnvironmentVariables(gcstring& text, bool replaceBlankBy20 = false);

// Folders and files of the GenApi layer. What isn't set comes from an environment variable: GENICAM_CACHE_V3_0,
// GENICAM_CLPROTOCOL, GENICAM_LOG_CONFIG_V3_0. Getters raise VEXMORA_ERR_GENICAM_RUN_TIME when neither is there.
VEXMORA_API gcstring GetGenICamCacheFolder();
VEXMORA_API void SetGenICamCacheFolder(const gcstring& path);
VEXMORA_API gcstring GetGenICamCLProtocolFolder();
VEXMORA_API void SetGenICamCLProtocolFolder(const gcstring& path);
VEXMORA_API gcstring GetGenICamLogConfig();
VEXMORA_API void SetGenICamLogConfig(const gcstring& path);

/// Appends the names of the files (or the folders) that match a pattern such as "$(CTI_FOLDER)/*.cti", without their folder.
/// A folder that doesn't exist has none; a variable that doesn't exist raises VEXMORA_ERR_GENICAM_RUN_TIME.
VEXMORA_API void GetFiles(const gcstring& pattern, gcstring_vector& names, bool folders = false);

/// The file of the program or library that contains an address; empty when there is none.
VEXMORA_API gcstring GetModulePathFromFunction(void* address);

/// Appends the pieces of a text between the delimiters. There are no empty pieces.
VEXMORA_API void Tokenize(const gcstring& text, gcstring_vector& tokens, const gcstring& delimiters = " ");

/// Writes blanks, control characters, bytes outside ASCII and ?#[]@!$&'()*+,;= as "%xx", and a backslash as "/". "%" stays.
VEXMORA_API gcstring UrlEncode(const gcstring& text);

/// Replaces every "%xx" by its byte and leaves everything else, "+" too.
VEXMORA_API gcstring UrlDecode(const gcstring& text);

} // namespace GenICam
} // namespace Vexmora
