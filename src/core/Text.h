#pragma once

#include <locale>
#include <sstream>
#include <string>
#include <string_view>

namespace Vexmora {

/// A number as messages show it: decimal, grouped when the application has installed a global locale that groups digits.
template <class Number>
std::string NumberText(Number number)
{
    if (std::locale() == std::locale::classic())
        return std::to_string(number);
    std::ostringstream text;
    text << number;
    return text.str();
}

/// Between UTF-8 and wide characters. What is invalid becomes U+FFFD.
std::string ToUtf8(std::wstring_view text);
std::wstring FromUtf8(std::string_view text);

/// Replaces every "$(NAME)" by what `lookup` gives for NAME; inserted values aren't searched again. Gives whether there was any.
template <class Lookup>
bool ExpandVariables(std::string& text, Lookup&& lookup)
{
    bool found = false;
    size_t at = 0;
    while ((at = text.find("$(", at)) != std::string::npos) {
        const size_t end = text.find(')', at);
        if (end == std::string::npos)
            break;
        const std::string value = lookup(text.substr(at + 2, end - at - 2));
        text.replace(at, end + 1 - at, value);
        at += value.size();
        found = true;
    }
    return found;
}

} // namespace Vexmora
