#pragma once

#include <core/GCConversionUtil.h>
#include <platform/features/Interfaces.h>
#include <vexmora/GenApi/Containers.h>

#include <type_traits>
#include <vector>

/// Arguments and results of the GenApi layer's operations in the library's own types, and the other way.
namespace Vexmora::GenApi {

using GenICam::gcstring;
using GenICam::gcstring_vector;

/// An enumeration value on its way to the enumeration of the same name on the other side: both have the same numbers.
struct SameNumber
{
    int32_t number;

    template <class Enum, class = std::enable_if_t<std::is_enum_v<Enum>>>
    operator Enum() const
    {
        return static_cast<Enum>(number);
    }
};

template <class Vector, class T>
Vector CopyNumbers(const std::vector<T>& numbers)
{
    Vector copy(numbers.size());
    for (size_t i = 0; i < numbers.size(); ++i)
        copy[i] = numbers[i];
    return copy;
}

inline GenICam::gcstring FromLayer(const GenICam_3_0::gcstring& text) { return GCConversionUtil::ConvertToVexoGCString(text); }
inline int64_autovector_t FromLayer(const std::vector<int64_t>& numbers) { return CopyNumbers<int64_autovector_t>(numbers); }
inline double_autovector_t FromLayer(const std::vector<double>& numbers) { return CopyNumbers<double_autovector_t>(numbers); }

inline GenICam_3_0::gcstring ToLayer(const GenICam::gcstring& text) { return GCConversionUtil::ConvertToGenICamGCString(text); }

template <class T>
requires std::is_scalar_v<T>
auto FromLayer(T value)
{
    if constexpr (std::is_enum_v<T>)
        return SameNumber{int32_t(value)};
    else
        return value;
}

template <class T>
requires std::is_scalar_v<T>
auto ToLayer(T value) { return FromLayer(value); }

} // namespace Vexmora::GenApi
