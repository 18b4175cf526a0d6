#pragma once

#include <charconv>
#include <concepts>
#include <string>
#include <string_view>
#include <utility>

namespace GenICam_3_0 {

/// Base of everything that this layer throws. Not a std::exception: callers translate it by type.
class GenericException
{
public:
    explicit GenericException(std::string description, const char* type = "GenericException")
        : m_description(std::move(description))
        , m_type(type)
    {}
    virtual ~GenericException() = default;

    /// The bare description, without the type.
    const char* what() const noexcept { return m_description.c_str(); }
    const char* GetTypeName() const noexcept { return m_type; }

private:
    std::string m_description;
    const char* m_type;
};

/// One class per kind of failure, so that each can be caught by itself.
template <class Kind>
class ExceptionOf : public GenericException
{
public:
    explicit ExceptionOf(std::string description)
        : GenericException(std::move(description), Kind::name)
    {}
};

// clang-format off
namespace Kinds {
struct BadAlloc        { static constexpr const char* name = "BadAllocException"; };
struct InvalidArgument { static constexpr const char* name = "InvalidArgumentException"; };
struct OutOfRange      { static constexpr const char* name = "OutOfRangeException"; };
struct Property        { static constexpr const char* name = "PropertyException"; };
struct Runtime         { static constexpr const char* name = "RuntimeException"; };
struct LogicalError    { static constexpr const char* name = "LogicalErrorException"; };
struct Access          { static constexpr const char* name = "AccessException"; };
struct Timeout         { static constexpr const char* name = "TimeoutException"; };
struct DynamicCast     { static constexpr const char* name = "DynamicCastException"; };
} // namespace Kinds

using BadAllocException        = ExceptionOf<Kinds::BadAlloc>;
using InvalidArgumentException = ExceptionOf<Kinds::InvalidArgument>;
using OutOfRangeException      = ExceptionOf<Kinds::OutOfRange>;
using PropertyException        = ExceptionOf<Kinds::Property>;
using RuntimeException         = ExceptionOf<Kinds::Runtime>;
using LogicalErrorException    = ExceptionOf<Kinds::LogicalError>;
using AccessException          = ExceptionOf<Kinds::Access>;
using TimeoutException         = ExceptionOf<Kinds::Timeout>;
using DynamicCastException     = ExceptionOf<Kinds::DynamicCast>;
// clang-format on

inline void AppendPiece(std::string& text, std::string_view piece) { text += piece; }

template <class Number>
requires std::integral<Number> || std::floating_point<Number>
void AppendPiece(std::string& text, Number number)
{
    char digits[32];
    text.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
}

/// Throws an exception whose description joins texts and numbers, cut at 255 characters:
/// `Throw<OutOfRangeException>("Value ", value, " is above the maximum of ", name);`
template <class Exception, class... Pieces>
[[noreturn]] void Throw(const Pieces&... pieces)
{
    constexpr std::size_t limit = 255; // names come from outside and may be of any length
    std::string text;
    (AppendPiece(text, pieces), ...);
    text.resize(text.size() < limit ? text.size() : limit);
    throw Exception(std::move(text));
}

} // namespace GenICam_3_0
