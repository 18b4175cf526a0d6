/*
 * Fits the generic object list to interfaces: the struct supplies the entry type and the wording
 * of failures, and the class adds search and removal by interface ID.
 */
#pragma once

#include <transport/ObjectList.h>
#include <vexmora/Interface.h>

namespace Vexmora {

struct InterfaceKind
{
    using Object = IInterface;
    static constexpr Place here{"InterfaceListImpl.cpp", "Vexmora::InterfaceListImpl::"};
    static constexpr const char* name = "interface";
    static constexpr const char* isNull = "Interface pointer is NULL";
};

/// The interfaces behind an InterfaceList.
class InterfaceListImpl : public ObjectList<InterfaceKind>
{
public:
    Entry GetByInterfaceID(const std::string& id) const;
    void Remove(const Entry& interface);
};

} // namespace Vexmora
