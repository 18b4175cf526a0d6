#pragma once

#include <cstdint>

/// The vocabulary of node attributes. The numbers are fixed: they cross to the library's enumerations of the same names by cast.
namespace GenApi_3_0 {

enum class _EAccessMode : int32_t { NI, NA, WO, RO, RW };
using enum _EAccessMode;

enum class _EVisibility : int32_t { Beginner, Expert, Guru, Invisible };
enum class _ECachingMode : int32_t { NoCache, WriteThrough, WriteAround };
enum class _ENameSpace : int32_t { Custom, Standard };
enum class _EYesNo : int32_t { No, Yes };
enum class _ERepresentation : int32_t { Linear, Logarithmic, Boolean, PureNumber, HexNumber, IPV4Address, MACAddress };
enum class _EDisplayNotation : int32_t { Automatic, Fixed, Scientific };
enum class _ESlope : int32_t { Increasing, Decreasing, Varying, Automatic };
enum class _EIncMode : int32_t { None, Fixed, List };

enum class _EInterfaceType : int32_t {
    IValue,
    IBase,
    IInteger,
    IBoolean,
    ICommand,
    IFloat,
    IString,
    IRegister,
    ICategory,
    IEnumeration,
    IEnumEntry,
    IPort
};

enum class _ELinkType : int32_t {
    Parents,      ///< nodes that read this one
    Reading,      ///< nodes read by this one; a category's features
    Writing,      ///< nodes written by this one
    Invalidating, ///< nodes whose change makes this one invalid, directly
    Depending,    ///< nodes that become invalid when this one changes
    Terminal      ///< the registers and variables at the end of the chain
};

/// When a callback runs: after the change, with the node map's lock held or after it is released.
enum class _ECallbackType : int32_t { InsideLock = 1, OutsideLock = 2 };

} // namespace GenApi_3_0
