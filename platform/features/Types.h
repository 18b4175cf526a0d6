/*
 * Defines the text type and the version triple that feature trees use; the text class wraps a
 * std::string and lends it out as a view or C string.
 */
#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace GenICam_3_0 {

/// The text type of feature trees: UTF-8 bytes.
class gcstring
{
public:
    gcstring() = default;
    // A null pointer gives an empty text.
    gcstring(const char* text)
        : m_text(text ? text : "")
    {}
    // Takes exactly that many bytes, zero bytes included.
    gcstring(const char* text, std::size_t length)
        : m_text(text, length)
    {}
    gcstring(std::string text)
        : m_text(std::move(text))
    {}
    explicit gcstring(std::string_view text)
        : m_text(text)
    {}

    // The pointer holds only until the text is changed or destroyed, as with str() and the view.
    const char* c_str() const noexcept { return m_text.c_str(); }
    const std::string& str() const noexcept { return m_text; }
    operator std::string_view() const noexcept { return m_text; }
    std::size_t size() const noexcept { return m_text.size(); }
    std::size_t length() const noexcept { return m_text.size(); }
    bool empty() const noexcept { return m_text.empty(); }
    void clear() noexcept { m_text.clear(); }

    gcstring& operator+=(std::string_view text)
    {
        m_text += text;
        return *this;
    }

    friend auto operator<=>(const gcstring&, const gcstring&) = default;
    friend bool operator==(const gcstring&, const gcstring&) = default;
    // Unlike in the constructor, the pointer must not be null here.
    friend bool operator==(const gcstring& left, const char* right) { return left.m_text == right; }

private:
    std::string m_text;
};

using gcstring_vector = std::vector<gcstring>;

struct Version_t
{
    uint16_t Major = 0;
    uint16_t Minor = 0;
    uint16_t SubMinor = 0;
};

} // namespace GenICam_3_0
