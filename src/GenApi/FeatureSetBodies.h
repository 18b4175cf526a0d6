#pragma once

#include <GenApi/CEnumerationTRefBodies.h>
#include <GenApi/FeatureSet.h>

/// What the generated files instantiate for each enumeration. Compiling it once here, not in the feature classes, saves much
/// time.
namespace Vexmora {

template <class EnumT>
GenApi::IEnumerationT<EnumT>* FeatureSet::Add(size_t position, const char* name, Entries entries)
{
    auto* const member = new GenApi::CEnumerationTRef<EnumT>;
    Keep(position, name, member, member, entries);
    return member;
}

} // namespace Vexmora
