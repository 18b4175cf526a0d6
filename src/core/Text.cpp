#include <core/Text.h>

#include <boost/locale/utf.hpp>

#include <iterator>

namespace Vexmora {

namespace {

template <class To, class From>
std::basic_string<To> Convert(std::basic_string_view<From> text)
{
    using namespace boost::locale::utf;
    constexpr code_point replacement = 0xFFFD;

    std::basic_string<To> converted;
    converted.reserve(text.size());
    for (auto at = text.begin(); at != text.end();) {
        auto next = at;
        code_point character = utf_traits<From>::decode(next, text.end());
        if (character == illegal || character == incomplete) {
            character = replacement;
            next = at + 1; // a valid character may begin right behind the bad byte
        }
        utf_traits<To>::encode(character, std::back_inserter(converted));
        at = next;
    }
    return converted;
}

} // namespace

std::string ToUtf8(std::wstring_view text) { return Convert<char>(text); }
std::wstring FromUtf8(std::string_view text) { return Convert<wchar_t>(text); }

} // namespace Vexmora
