/*
 * Instantiates the typed enumeration wrapper, whose bodies clients don't see; using it with a type
 * that no source file instantiates fails at link time.
 */
#include <GenApi/CEnumerationTRefBodies.h>

// The instances for int and for GenApi's own enumerations.
namespace Vexmora::GenApi {

// GetEntry is overloaded for EnumT and int64_t, so int works here, while int64_t itself would
// declare the same function twice.
template class CEnumerationTRef<int>;
template class CEnumerationTRef<_EAccessMode>;
template class CEnumerationTRef<_ECachingMode>;
template class CEnumerationTRef<_EDisplayNotation>;
template class CEnumerationTRef<_EEndianess>;
template class CEnumerationTRef<_EIncMode>;
template class CEnumerationTRef<_EInputDirection>;
template class CEnumerationTRef<_EInterfaceType>;
template class CEnumerationTRef<_ELinkType>;
template class CEnumerationTRef<_ENameSpace>;
template class CEnumerationTRef<_ERepresentation>;
template class CEnumerationTRef<_ESign>;
template class CEnumerationTRef<_ESlope>;
template class CEnumerationTRef<_EStandardNameSpace>;
template class CEnumerationTRef<_EVisibility>;
template class CEnumerationTRef<_EXMLValidation>;
template class CEnumerationTRef<_EYesNo>;

} // namespace Vexmora::GenApi
