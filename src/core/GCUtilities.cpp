/*
 * Offers helpers for environment variables, configured folders, file lists, tokens and URL
 * escapes. Each folder or log setting is a Setting object that prefers the path set by the
 * application and otherwise looks at the environment on every request. File patterns and texts
 * with variables go through ReplaceEnvironmentVariables, which raises an error for a variable that
 * isn't set. List functions append to the caller's list and don't clear it.
 */
#include <vexmora/GenICam/GCUtilities.h>

#include <core/StandardErrors.h>
#include <core/Text.h>

#include <platform/os/Files.h>
#include <platform/os/LetterCase.h>

#include <cstdlib>
#include <cstring>
#include <mutex>
#include <string>

namespace Vexmora::GenICam {

static const Place here{"GenApi\\GCUtilities.cpp", "Vexmora::GenICam::"};

namespace {

[[noreturn]] void RaiseRuntimeError(const Site& site, const char* description, const char* detail)
{
    Raise(site, VEXMORA_ERR_GENICAM_RUN_TIME, FormatGenICamExceptionMessage(description, detail));
}

/// A path that the application sets; until it does, an environment variable gives it.
class Setting
{
public:
    constexpr Setting(const char* variable, const char* missing)
        : m_variable(variable)
        , m_missing(missing)
    {}

    // The application's path wins. The variable's value isn't stored, so a later change of the
    // environment shows in the next call. The error names the variable as its detail.
    gcstring Get(const Site& site)
    {
        {
            std::lock_guard lock(m_mutex);
            if (!m_path.empty())
                return m_path.c_str();
        }
        gcstring value;
        if (!GetValueOfEnvironmentVariable(m_variable, value))
            RaiseRuntimeError(site, m_missing, m_variable);
        return WithoutSeparator(value.c_str()).c_str();
    }

    // An empty path counts as not set, so setting one brings the environment variable back into
    // use.
    void Set(const gcstring& path)
    {
        std::lock_guard lock(m_mutex);
        m_path = WithoutSeparator(path.c_str());
    }

private:
    // Removes one separator at most: "/tmp/cache/" becomes "/tmp/cache", and "a//" becomes "a/".
    static std::string WithoutSeparator(std::string path)
    {
        if (path.ends_with('/') || path.ends_with('\\'))
            path.pop_back();
        return path;
    }

    const char* m_variable;
    const char* m_missing;
    std::mutex m_mutex; // guards the path
    std::string m_path;
};

// Never destroyed: threads may ask for them until the very end.
Setting& cacheFolder =
    *new Setting("GENICAM_CACHE_V3_0", "RuntimeException. GenICam cache folder not set. Call SetGenICamCacheFolder(path) or set "
                                       "the environment variable");
Setting& protocolFolder = *new Setting("GENICAM_CLPROTOCOL", "RuntimeException. GenICam CLProtocol folder not set. Call "
                                                             "SetGenICamCLProtocolFolder(path) or set the environment variable");
Setting& logConfig =
    *new Setting("GENICAM_LOG_CONFIG_V3_0", "RuntimeException. GenICam log config not set. Call SetGenICamLogConfig(path) or set "
                                            "the environment variable");

/// -1 for what isn't a hexadecimal digit.
int DigitValue(char digit)
{
    constexpr std::string_view digits = "0123456789abcdef";
    const size_t value = digits.find(Os::ToLower(digit));
    return value == std::string_view::npos ? -1 : int(value);
}

} // namespace

bool DoesEnvironmentVariableExist(const gcstring& name) { return ::secure_getenv(name.c_str()) != nullptr; }

// Leaves value untouched if the variable isn't found. A variable that is set but empty counts as
// found. secure_getenv also gives null when the process runs with raised privileges, as a
// set-user-ID program does.
bool GetValueOfEnvironmentVariable(const gcstring& name, gcstring& value)
{
    const char* found = ::secure_getenv(name.c_str());
    if (found)
        value = found;
    return found != nullptr;
}

gcstring GetValueOfEnvironmentVariable(const gcstring& name)
{
    gcstring value;
    if (!GetValueOfEnvironmentVariable(name, value))
        RaiseRuntimeError(here.At("GetValueOfEnvironmentVariable"), "RuntimeException Environment variable not found",
                          name.c_str());
    return value;
}

// Works on a copy and assigns it at the end, so text keeps its content if a variable is missing
// and the lookup raises an error.
void ReplaceEnvironmentVariables(gcstring& text, bool replaceBlankBy20)
{
    TranslateBadAlloc(here.At("ReplaceEnvironmentVariables"), [&] {
        std::string expanded = text.c_str();
        ExpandVariables(expanded,
                        [](const std::string& name) { return std::string(GetValueOfEnvironmentVariable(name.c_str())); });
        // Runs after the expansion, so blanks that came from a variable's value are replaced too.
        // The search may resume at the inserted "%20" because that holds no blank.
        for (size_t at = 0; replaceBlankBy20 && (at = expanded.find(' ', at)) != std::string::npos;)
            expanded.replace(at, 1, "%20");
        text = expanded.c_str();
    });
}

gcstring GetGenICamCacheFolder() { return cacheFolder.Get(here.At("GetGenICamCacheFolder")); }
void SetGenICamCacheFolder(const gcstring& path) { cacheFolder.Set(path); }
gcstring GetGenICamCLProtocolFolder() { return protocolFolder.Get(here.At("GetGenICamCLProtocolFolder")); }
void SetGenICamCLProtocolFolder(const gcstring& path) { protocolFolder.Set(path); }
gcstring GetGenICamLogConfig() { return logConfig.Get(here.At("GetGenICamLogConfig")); }
void SetGenICamLogConfig(const gcstring& path) { logConfig.Set(path); }

void GetFiles(const gcstring& pattern, gcstring_vector& names, bool folders)
{
    // The pattern is const, so the variables are expanded in a copy.
    gcstring expanded(pattern);
    ReplaceEnvironmentVariables(expanded);
    for (const std::string& name : Os::FindFiles(expanded.c_str(), folders))
        names.push_back(name.c_str());
}

gcstring GetModulePathFromFunction(void* address) { return Os::ModulePath(address).c_str(); }

// Each character of delimiters separates on its own, and runs of them count as one, so no token is
// empty. For "a,,b" and ",": begin 0 and end 1 give "a", the next begin is 3 and the end is cut to
// the size 4, giving "b"; the search from 4 finds nothing and ends the loop.
void Tokenize(const gcstring& text, gcstring_vector& tokens, const gcstring& delimiters)
{
    for (size_t begin = 0, end = 0; (begin = text.find_first_not_of(delimiters, end)) != gcstring::npos;) {
        end = std::min(text.find_first_of(delimiters, begin), text.size());
        tokens.push_back(text.substr(begin, end - begin));
    }
}

gcstring UrlEncode(const gcstring& text)
{
    constexpr const char* digits = "0123456789abcdef";
    std::string encoded;
    for (const char ch : std::string_view(text.c_str())) {
        // Unsigned, so that bytes from 128 up give valid digit indexes. A blank is 32: 32 >> 4 = 2
        // and 32 & 15 = 0 make "%20". A percent sign passes unchanged, so escapes already in the
        // text aren't encoded twice.
        const auto byte = static_cast<unsigned char>(ch == '\\' ? '/' : ch);
        if (byte > 32 && byte < 128 && !std::strchr("?#[]@!$&'()*+,;=", byte))
            encoded += char(byte);
        else
            encoded += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return encoded.c_str();
}

gcstring UrlDecode(const gcstring& text)
{
    const std::string encoded = text.c_str();
    std::string decoded;
    for (size_t i = 0; i < encoded.size(); ++i) {
        // Both digits must lie inside the text. Incomplete or invalid escapes such as "%4" at the
        // end or "%zz" stay as they are.
        const int high = encoded[i] == '%' && i + 2 < encoded.size() ? DigitValue(encoded[i + 1]) : -1;
        const int low = high < 0 ? -1 : DigitValue(encoded[i + 2]);
        if (low < 0) {
            decoded += encoded[i];
        } else {
            // "%41" gives 4 << 4 | 1 = 65, the letter A. Two characters are skipped here, the
            // third by the loop.
            decoded += char(high << 4 | low);
            i += 2;
        }
    }
    // Pointer and size keep a NUL decoded from "%00". The result is built in place; copying a
    // named gcstring could cut it at that NUL.
    return gcstring(decoded.data(), decoded.size());
}

} // namespace Vexmora::GenICam
