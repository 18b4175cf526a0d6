#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenICam/GCString.h>

#include <cstdint>

namespace Vexmora::GenApi {

/// What can be done with a feature at the moment.
enum _EAccessMode : int32_t {
    NI = 0, ///< not implemented: the device doesn't have it
    NA = 1, ///< not available in the device's present state
    WO = 2, ///< write only
    RO = 3, ///< read only
    RW = 4, ///< read and write
};

/// The users a feature is meant for.
enum _EVisibility : int32_t { Beginner = 0, Expert = 1, Guru = 2, Invisible = 3 };

/// What a write does to the cached value of a register.
enum _ECachingMode : int32_t {
    NoCache = 0,      ///< every read goes to the device
    WriteThrough = 1, ///< the value written is kept
    WriteAround = 2,  ///< the value is read again after a write
};

/// Whether a feature's name comes from a standard or from the device's maker.
enum _ENameSpace : int32_t { Custom = 0, Standard = 1 };

enum _EYesNo : int32_t { No = 0, Yes = 1 };

/// How a number is best shown to a user.
enum _ERepresentation : int32_t {
    Linear = 0,
    Logarithmic = 1,
    Boolean = 2,
    PureNumber = 3,
    HexNumber = 4,
    IPV4Address = 5,
    MACAddress = 6,
};

/// How a floating-point number is best written.
enum _EDisplayNotation : int32_t { Automatic = 0, Fixed = 1, Scientific = 2 };

enum _EEndianess : int32_t { BigEndian = 0, LittleEndian = 1 };

enum _ESign : int32_t { Signed = 0, Unsigned = 1 };

/// How the result of a conversion formula moves with its argument.
enum _ESlope : int32_t { Increasing = 0, Decreasing = 1, Varying = 2, SlopeAutomatic = 3 };

enum _EInputDirection : int32_t { From = 0, To = 1, DirectionNone = 2 };

/// The transport standard whose features a description follows.
enum _EStandardNameSpace : int32_t { NameSpaceNone = 0, GEV = 1, IIDC = 2, CL = 3, USB = 4 };

enum _EGenApiSchemaVersion : int32_t { v1_0 = 1, v1_1 = 2 };

/// The interface a node is mainly used through.
enum _EInterfaceType : int32_t {
    TypeValue = 0,
    TypeBase = 1,
    TypeInteger = 2,
    TypeBoolean = 3,
    TypeCommand = 4,
    TypeFloat = 5,
    TypeString = 6,
    TypeRegister = 7,
    TypeCategory = 8,
    TypeEnumeration = 9,
    TypeEnumEntry = 10,
    TypePort = 11,
};

/// How the valid values of a number follow each other.
enum _EIncMode : int32_t {
    NoIncrement = 0,    ///< any value within the limits
    FixedIncrement = 1, ///< steps of GetInc() from the minimum
    ListIncrement = 2,  ///< the values of GetListOfValidValues()
};

/// Which neighbours of a node are asked for.
enum _ELinkType : int32_t {
    ParentNodes = 0,
    ReadingChildren = 1,      ///< nodes asked when the node is read; the features of a category
    WritingChildren = 2,      ///< nodes written when the node is written
    InvalidatingChildren = 3, ///< nodes whose change makes the node's value outdated
    DependingNodes = 4,       ///< every node whose value depends on this one
    TerminalNodes = 5,        ///< the registers at the end of the chain
};

/// Checks made while a device description is loaded; values are combined with |.
enum _EXMLValidation : int32_t {
    ValidateDefault = 0,
    ValidateLoad = 1,
    ValidateCycles = 2,
    ValidateFeatureNames = 4,
    ValidateAll = -1,
};

/// When a node callback is called.
enum _ECallbackType : int32_t {
    PostInsideLock = 1,  ///< after the change, while the node map is still locked
    PostOutsideLock = 2, ///< after the node map has been unlocked
};

/// Converts the values of one enumeration into their texts and back.
template <class Enum>
class VEXMORA_API EnumClass
{
public:
    /// False, and nothing written, for a text that names no value (letter case counts) or a null pointer.
    static bool FromString(const GenICam::gcstring& text, Enum* value);

    /// Never fails: a value without a name has a text that begins with "_Undefined".
    static GenICam::gcstring ToString(Enum value);

    /// The same into a given text. Throws Exception for a null pointer.
    static void ToString(GenICam::gcstring& text, Enum* value);
};

using EAccessModeClass = EnumClass<_EAccessMode>;
using ECachingModeClass = EnumClass<_ECachingMode>;
using EDisplayNotationClass = EnumClass<_EDisplayNotation>;
using EEndianessClass = EnumClass<_EEndianess>;
using EGenApiSchemaVersionClass = EnumClass<_EGenApiSchemaVersion>;
using EInputDirectionClass = EnumClass<_EInputDirection>;
using ENameSpaceClass = EnumClass<_ENameSpace>;
using ERepresentationClass = EnumClass<_ERepresentation>;
using ESignClass = EnumClass<_ESign>;
using ESlopeClass = EnumClass<_ESlope>;
using EStandardNameSpaceClass = EnumClass<_EStandardNameSpace>;
using EVisibilityClass = EnumClass<_EVisibility>;
using EYesNoClass = EnumClass<_EYesNo>;

} // namespace Vexmora::GenApi
