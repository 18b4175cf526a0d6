/*
 * Stores bytes in m_string and keeps m_text pointing at its characters. Methods that change
 * m_string finish with TextChanged(), because a reallocation or a swap would otherwise leave
 * m_text stale. Sizes count embedded NULs, but wherever text is handed on as a plain C string it
 * ends at the first one, so the copy constructor can shorten a string while assignment from
 * another gcstring doesn't. Allocating steps here are largely wrapped in TranslateBadAlloc, which
 * also receives the name of the method.
 */
#include <vexmora/GenICam/GCString.h>

#include <core/StandardErrors.h>
#include <core/Text.h>

#include <algorithm>
#include <cstring>
#include <ostream>
#include <stdexcept>

namespace Vexmora::GenICam {

static const Place here{"GenApi\\GCString.cpp", "Vexmora::GenICam::gcstring::"};
static const Place besides{"GenApi\\GCString.cpp", "Vexmora::GenICam::"};

static_assert(sizeof(gcstring) == 80, "clients hold gcstring by value: its size is part of the interface");

static const char* OrEmpty(const char* text) { return text ? text : ""; }

gcstring::gcstring() { TextChanged(); }

gcstring::gcstring(const char* text)
    : gcstring(text, text ? std::strlen(text) : 0)
{}

// A null text gives an empty string whatever the count: the count drops to 0 together with the
// pointer, since reading, say, five characters from the substitute "" would run past its end. Any
// other text must have count readable bytes, and NULs among them are kept.
gcstring::gcstring(const char* text, size_t count)
{
    TranslateBadAlloc(here.At("gcstring"), [&] { m_string.assign(OrEmpty(text), text ? count : 0); });
    TextChanged();
}

gcstring::gcstring(size_t count, char ch)
{
    TranslateBadAlloc(here.At("gcstring"), [&] { m_string.assign(count, ch); });
    TextChanged();
}

// A null wide text raises an error in assign(), while a null char text above just gives an empty
// string.
gcstring::gcstring(const wchar_t* text) { gcstring::assign(text, -1); }
gcstring::gcstring(const wchar_t* text, size_t count) { gcstring::assign(text, int(count)); }

// Copies up to the first NUL only: a string of the three bytes a, NUL, b has size 3, its copy has
// size 1.
gcstring::gcstring(const gcstring& str)
    : gcstring(str.m_string.c_str())
{}

gcstring::~gcstring() = default;

void gcstring::TextChanged() { m_text = m_string.c_str(); }

gcstring& gcstring::append(size_t count, char ch)
{
    TranslateBadAlloc(here.At("append"), [&] { m_string.append(count, ch); });
    TextChanged();
    return *this;
}

gcstring& gcstring::append(const gcstring& str)
{
    // The size goes along, so NULs inside str are appended too. std::string copes with str being
    // this very string.
    TranslateBadAlloc(here.At("append"), [&] { m_string.append(str.c_str(), str.size()); });
    TextChanged();
    return *this;
}

// A negative count means that the text runs up to its NUL; otherwise exactly count wide characters
// are converted. The result is UTF-8, so size() can be larger than count.
gcstring& gcstring::assign(const wchar_t* text, int count)
{
    if (!text)
        Raise(here.At("assign"), VEXMORA_ERR_GENICAM_RUN_TIME,
              FormatGenICamExceptionMessage("RuntimeException. Unable to convert UTF16 string to UTF8.", ""));
    TranslateBadAlloc(here.At("assign"),
                      [&] { m_string = ToUtf8(count < 0 ? std::wstring_view(text) : std::wstring_view(text, size_t(count))); });
    TextChanged();
    return *this;
}

gcstring& gcstring::assign(const wchar_t* text) { return assign(text, -1); }

gcstring& gcstring::assign(const char* text, size_t count)
{
    TranslateBadAlloc(here.At("assign"), [&] { m_string.assign(OrEmpty(text), text ? count : 0); });
    TextChanged();
    return *this;
}

gcstring& gcstring::assign(const char* text) { return gcstring::assign(text, text ? std::strlen(text) : 0); }

gcstring& gcstring::assign(size_t count, char ch)
{
    TranslateBadAlloc(here.At("assign"), [&] { m_string.assign(count, ch); });
    TextChanged();
    return *this;
}

// Takes all size() bytes, including those behind a NUL, which the copy constructor would drop.
gcstring& gcstring::assign(const gcstring& str) { return &str == this ? *this : gcstring::assign(str.c_str(), str.size()); }

// Orders by unsigned byte values, not by language rules. If the common part is equal, the shorter
// text is smaller: "ab" against "abc" compares two equal bytes, then 2 < 3 gives -1. The right
// side counts up to its first NUL, this side in full.
int gcstring::compare(const gcstring& str) const
{
    const std::string_view other(str.c_str());
    const int order = std::memcmp(m_string.data(), other.data(), std::min(m_string.size(), other.size()));
    if (order != 0)
        return order;
    return m_string.size() < other.size() ? -1 : m_string.size() > other.size();
}

gcstring::gcwchar gcstring::w_str() const
{
    const std::wstring text = FromUtf8(c_str());
    // The buffer starts out filled with zeros and is one element longer than the text, so the
    // element that the copy leaves alone is the closing NUL.
    gcwchar wide(text.size() + 1);
    std::copy(text.begin(), text.end(), wide.m_buffer->begin());
    return wide;
}

const char* gcstring::c_str() const { return m_string.c_str(); }
bool gcstring::empty() const { return m_string.empty(); }

size_t gcstring::find(const char* text, size_t offset, size_t count) const { return m_string.find(text, offset, count); }
size_t gcstring::find(const char* text, size_t offset) const { return m_string.find(text, offset); }
// The count applies to str, not to the searched text, and must not exceed the length of str,
// because that many characters are read from its buffer.
size_t gcstring::find(const gcstring& str, size_t offset, size_t count) const
{
    return m_string.find(str.c_str(), offset, count);
}
size_t gcstring::find(const gcstring& str, size_t offset) const { return m_string.find(str.c_str(), offset); }
size_t gcstring::find(char ch, size_t offset) const { return m_string.find(ch, offset); }

size_t gcstring::length() const { return m_string.size(); }
size_t gcstring::size() const { return m_string.size(); }
size_t gcstring::max_size() const { return npos - 1; }

void gcstring::resize(size_t n)
{
    // Growing adds NUL characters. They count in size(), but a copy of the string loses them.
    m_string.resize(n);
    TextChanged();
}

// An offset equal to the size gives an empty string; only a larger one throws. The count is cut to
// what is left: offset 3 and count 10 on "camera" give min(10, 3) = 3 characters, "era".
gcstring gcstring::substr(size_t offset, size_t count) const
{
    if (offset > m_string.size())
        throw std::out_of_range("invalid string position");
    return gcstring(m_string.data() + offset, std::min(count, m_string.size() - offset));
}

size_t gcstring::find_first_of(const gcstring& str, size_t offset) const
{
    // The set of characters ends at its first NUL, so NUL itself can't be searched for this way.
    return m_string.find_first_of(str.m_string.c_str(), offset);
}

size_t gcstring::find_first_not_of(const gcstring& str, size_t offset) const
{
    return m_string.find_first_not_of(str.m_string.c_str(), offset);
}

void gcstring::swap(gcstring& other)
{
    // Short texts can live inside the string object itself, so after a swap neither m_text may
    // keep its old value.
    m_string.swap(other.m_string);
    TextChanged();
    other.TextChanged();
}

gcstring::operator const char*() const { return c_str(); }

gcstring& gcstring::operator=(const gcstring& str) { return assign(str); }
gcstring& gcstring::operator=(const wchar_t* text) { return assign(text); }
gcstring& gcstring::operator+=(const gcstring& str) { return append(str); }
// Adding null changes nothing.
gcstring& gcstring::operator+=(const char* text) { return text ? append(gcstring(text)) : *this; }
gcstring& gcstring::operator+=(char ch) { return append(1, ch); }

bool gcstring::operator==(const gcstring& str) const { return compare(str) == 0; }
// Null turns into an empty string here, so an empty string equals null.
bool gcstring::operator==(const char* text) const { return compare(gcstring(text)) == 0; }
bool gcstring::operator!=(const gcstring& str) const { return compare(str) != 0; }
bool gcstring::operator!=(const char* text) const { return !(*this == text); }
bool gcstring::operator<(const gcstring& str) const { return compare(str) < 0; }
bool gcstring::operator>(const gcstring& str) const { return compare(str) > 0; }

void* gcstring::operator new(size_t size)
{
    return TranslateBadAlloc(here.At("operator new"), [&] { return ::operator new(size); });
}
// The operator new above hides the global placement form, so the class needs its own to be
// constructed in given memory. The matching delete frees nothing, as the memory belongs to the
// caller.
void* gcstring::operator new(size_t, void* place) { return place; }
void gcstring::operator delete(void* memory) { ::operator delete(memory); }
void gcstring::operator delete(void*, void*) {}

gcstring::gcwchar::gcwchar(size_t n)
{
    static const Place here{"GenApi\\GCString.cpp", "Vexmora::GenICam::gcstring::gcwchar::"};
    constexpr size_t closingNul = 1;
    if (n > std::vector<wchar_t>().max_size())
        throw std::length_error("vector<T> too long");
    // At least one element, even for n = 0: c_str() then still points to a NUL, and length(),
    // which subtracts 1, gives 0 instead of wrapping around.
    TranslateBadAlloc(here.At("gcwchar"), [&] { m_buffer = std::make_shared<std::vector<wchar_t>>(std::max(n, closingNul)); });
}

const wchar_t* gcstring::gcwchar::c_str() const { return m_buffer->data(); }
size_t gcstring::gcwchar::length() const { return m_buffer->size() - 1; }

gcstring operator+(const gcstring& left, const gcstring& right)
{
    gcstring sum(left);
    sum.append(right);
    return gcstring(sum.c_str()); // a sum ends at its first NUL, like every copy
}

gcstring operator+(const gcstring& left, const char* right) { return left + gcstring(right); }
gcstring operator+(const char* left, const gcstring& right) { return gcstring(left) + right; }

std::ostream& operator<<(std::ostream& stream, const gcstring& text)
{
    try {
        return stream << text.c_str();
    } catch (const std::bad_alloc&) {
        ThrowBadAlloc();
    }
}

void ThrowBadAlloc()
{
    Raise(besides.At("ThrowBadAlloc"), VEXMORA_ERR_GENICAM_BAD_ALLOCATION,
          FormatGenICamExceptionMessage("BadAllocException", ""));
}

} // namespace Vexmora::GenICam
