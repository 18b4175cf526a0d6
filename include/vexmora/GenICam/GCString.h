#pragma once

#include <vexmora/Export.h>

#include <cstddef>
#include <iosfwd>
#include <memory>
#include <string>
#include <vector>

namespace Vexmora {
namespace GenICam {

/// The text type of the public interface: a byte string that holds UTF-8.
///
/// `size` counts bytes. NUL bytes may stand inside, but most operations take another text only up to its first NUL.
/// Operations mean what they mean for std::string. Memory that runs out raises VEXMORA_ERR_GENICAM_BAD_ALLOCATION, except in
/// `resize` and `substr`, which throw as std::string does.
class VEXMORA_API gcstring
{
public:
    class gcwchar;

    static constexpr size_t npos = size_t(-1);
    static size_t _npos() { return npos; }

    gcstring();
    gcstring(const char* text);               ///< a null pointer gives an empty text
    gcstring(const char* text, size_t count); ///< exactly count bytes; a null pointer gives an empty text
    gcstring(size_t count, char ch);
    /// Wide texts are stored as UTF-8; what is invalid becomes U+FFFD. A null pointer raises VEXMORA_ERR_GENICAM_RUN_TIME.
    gcstring(const wchar_t* text);
    gcstring(const wchar_t* text, size_t count);
    gcstring(const gcstring& str); ///< the other text up to its first NUL

    virtual ~gcstring();
    virtual gcstring& append(size_t count, char ch);
    virtual gcstring& append(const gcstring& str);
    virtual gcstring& assign(const wchar_t* text, int count); ///< count -1: up to the NUL
    virtual gcstring& assign(const wchar_t* text);
    virtual gcstring& assign(const char* text, size_t count);
    virtual gcstring& assign(const char* text);
    virtual gcstring& assign(size_t count, char ch);
    virtual gcstring& assign(const gcstring& str);
    virtual int compare(const gcstring& str) const;
    virtual gcwchar w_str() const; ///< up to the first NUL; invalid UTF-8 becomes U+FFFD
    virtual const char* c_str() const;
    virtual bool empty() const;
    virtual size_t find(const char* text, size_t offset, size_t count) const;
    virtual size_t find(const char* text, size_t offset = 0) const;
    virtual size_t find(const gcstring& str, size_t offset, size_t count) const;
    virtual size_t find(const gcstring& str, size_t offset = 0) const;
    virtual size_t find(char ch, size_t offset = 0) const;
    virtual size_t length() const;
    virtual size_t size() const;
    virtual void resize(size_t n);
    virtual size_t max_size() const;
    virtual gcstring substr(size_t offset = 0, size_t count = npos) const;
    virtual size_t find_first_of(const gcstring& str, size_t offset = 0) const;
    virtual size_t find_first_not_of(const gcstring& str, size_t offset = 0) const;
    virtual void swap(gcstring& other);

    operator const char*() const;

    gcstring& operator=(const gcstring& str);
    gcstring& operator=(const wchar_t* text);
    gcstring& operator+=(const gcstring& str);
    gcstring& operator+=(const char* text); ///< a null pointer adds nothing
    gcstring& operator+=(char ch);

    bool operator==(const gcstring& str) const;
    bool operator==(const char* text) const; ///< a null pointer compares as an empty text
    bool operator!=(const gcstring& str) const;
    bool operator!=(const char* text) const;
    bool operator<(const gcstring& str) const;
    bool operator>(const gcstring& str) const;

    // Texts made with new are allocated and freed inside the library, whichever side writes the new.
    static void* operator new(size_t size);
    static void* operator new(size_t size, void* place);
    static void operator delete(void* memory);
    static void operator delete(void* memory, void* place);

private:
    void TextChanged();

    const char* m_text; // the bytes of m_string, for callers that read the object's layout
    std::string m_string;
    char m_reserved[32];
};

/// A text as wide characters, made by gcstring::w_str. Copies share one buffer, which lives as long as the last of them.
class VEXMORA_API gcstring::gcwchar
{
public:
    explicit gcwchar(size_t n); ///< n zero characters, the closing NUL included
    const wchar_t* c_str() const;
    size_t length() const; ///< without the closing NUL

private:
    friend class gcstring;
    std::shared_ptr<std::vector<wchar_t>> m_buffer;
};

// Without these, a plain text would be compared with the address of the other text.
inline bool operator==(const char* left, const gcstring& right) { return right.operator==(left); }
inline bool operator!=(const char* left, const gcstring& right) { return right.operator!=(left); }
inline bool operator<(const char* left, const gcstring& right) { return gcstring(left) < right; }
inline bool operator>(const char* left, const gcstring& right) { return gcstring(left) > right; }
inline bool operator<(const gcstring& left, const char* right) { return left < gcstring(right); }
inline bool operator>(const gcstring& left, const char* right) { return left > gcstring(right); }

VEXMORA_API gcstring operator+(const gcstring& left, const gcstring& right);
VEXMORA_API gcstring operator+(const gcstring& left, const char* right);
VEXMORA_API gcstring operator+(const char* left, const gcstring& right);
VEXMORA_API std::ostream& operator<<(std::ostream& stream, const gcstring& text);

/// Raises VEXMORA_ERR_GENICAM_BAD_ALLOCATION.
[[noreturn]] VEXMORA_API void ThrowBadAlloc();

} // namespace GenICam
} // namespace Vexmora

#if !_GLIBCXX_USE_CXX11_ABI
#error "Vexmora takes std::string as libstdc++ has it since C++11: compile without -D_GLIBCXX_USE_CXX11_ABI=0 and -stdlib=libc++"
#endif
