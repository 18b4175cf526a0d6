#include <vexmora/GenApi/Enumerations.h>

#include <GenApi/Conversion.h>
#include <core/Failure.h>

namespace Vexmora::GenApi {

namespace {

struct Texts
{
    const char* function; // in traces
    const char* fallback; // of values without a name
    std::initializer_list<const char*> names;
    int32_t first = 0; // the value of the first name
};

template <class Enum>
constexpr Texts texts{};

// clang-format off
template <> constexpr Texts texts<_EAccessMode>{"EAccessModeClass::ToString", "_UndefinedAccessMode", {"NI", "NA", "WO", "RO", "RW"}};
template <> constexpr Texts texts<_ECachingMode>{"ECachingModeClass::ToString", "_UndefinedCachingMode", {"NoCache", "WriteThrough", "WriteAround"}};
template <> constexpr Texts texts<_EDisplayNotation>{"EDisplayNotationClass::ToString", "_UndefinedEDisplayNotation", {"Automatic", "Fixed", "Scientific"}};
template <> constexpr Texts texts<_EEndianess>{"EEndianessClass::ToString", "_UndefinedEndian", {"BigEndian", "LittleEndian"}};
template <> constexpr Texts texts<_EGenApiSchemaVersion>{"EGenApiSchemaVersionClass::ToString", "_Undefined", {"v1_0", "v1_1"}, 1};
template <> constexpr Texts texts<_EInputDirection>{"EInputDirectionClass::ToString", "_UndefinedEInputDirection", {"From", "To", "None"}};
template <> constexpr Texts texts<_ENameSpace>{"ENameSpaceClass::ToString", "_UndefinedNameSpace", {"Custom", "Standard"}};
template <> constexpr Texts texts<_ERepresentation>{"ERepresentationClass::ToString", "_UndefinedRepresentation",
    {"Linear", "Logarithmic", "Boolean", "PureNumber", "HexNumber", "IPV4Address", "MACAddress"}};
template <> constexpr Texts texts<_ESign>{"ESignClass::ToString", "_UndefinedSign", {"Signed", "Unsigned"}};
template <> constexpr Texts texts<_ESlope>{"ESlopeClass::ToString", "_UndefinedESlope", {"Increasing", "Decreasing", "Varying", "Automatic"}};
template <> constexpr Texts texts<_EStandardNameSpace>{"EStandardNameSpaceClass::ToString", "_UndefinedStandardNameSpace", {"None", "GEV", "IIDC", "CL", "USB"}};
template <> constexpr Texts texts<_EVisibility>{"EVisibilityClass::ToString", "_UndefinedVisibility", {"Beginner", "Expert", "Guru", "Invisible"}};
template <> constexpr Texts texts<_EYesNo>{"EYesNoClass::ToString", "_UndefinedYesNo", {"No", "Yes"}};
// clang-format on

constexpr Place here{"GenApi\\EnumClasses.cpp", "Vexmora::GenApi::"};

} // namespace

template <class Enum>
bool EnumClass<Enum>::FromString(const gcstring& text, Enum* value)
{
    if (!value)
        return false;
    int32_t number = texts<Enum>.first;
    for (const char* name : texts<Enum>.names) {
        if (text == name) {
            *value = static_cast<Enum>(number);
            return true;
        }
        ++number;
    }
    return false;
}

template <class Enum>
gcstring EnumClass<Enum>::ToString(Enum value)
{
    const Texts& known = texts<Enum>;
    const int64_t index = int64_t(value) - known.first;
    const bool isNamed = index >= 0 && index < int64_t(known.names.size());
    return isNamed ? known.names.begin()[index] : known.fallback;
}

template <class Enum>
void EnumClass<Enum>::ToString(gcstring& text, Enum* value)
{
    if (!value)
        Raise(here.At(texts<Enum>.function), VEXMORA_ERR_GENICAM_INVALID_ARGUMENT,
              FormatGenICamExceptionMessage("InvalidArgumentException", "NULL argument pValue"));
    text = ToString(*value);
}

template class EnumClass<_EAccessMode>;
template class EnumClass<_ECachingMode>;
template class EnumClass<_EDisplayNotation>;
template class EnumClass<_EEndianess>;
template class EnumClass<_EGenApiSchemaVersion>;
template class EnumClass<_EInputDirection>;
template class EnumClass<_ENameSpace>;
template class EnumClass<_ERepresentation>;
template class EnumClass<_ESign>;
template class EnumClass<_ESlope>;
template class EnumClass<_EStandardNameSpace>;
template class EnumClass<_EVisibility>;
template class EnumClass<_EYesNo>;

// Values cross to the GenApi layer by number.
static_assert(int(RW) == int(GenApi_3_0::RW) && int(TypePort) == int(GenApi_3_0::_EInterfaceType::IPort) &&
              int(InvalidatingChildren) == int(GenApi_3_0::_ELinkType::Invalidating) &&
              int(ListIncrement) == int(GenApi_3_0::_EIncMode::List) &&
              int(PostOutsideLock) == int(GenApi_3_0::_ECallbackType::OutsideLock) &&
              int(MACAddress) == int(GenApi_3_0::_ERepresentation::MACAddress));

} // namespace Vexmora::GenApi
