/*
 * Finds and removes list entries by the interface ID that each reports at the time of the search;
 * one that has gone or can't be read counts under the ID it was created with.
 */
#include <transport/InterfaceListImpl.h>

#include <transport/InterfaceInternal.h>

namespace Vexmora {

static constexpr const Place& here = InterfaceKind::here;

static std::string InterfaceID(IInterface& interface)
{
    return ReadIdentity(interface, interface.interfaceView.InterfaceID, static_cast<InterfaceInternal&>(interface).GetID());
}

InterfaceListImpl::Entry InterfaceListImpl::GetByInterfaceID(const std::string& id) const
{
    return Find(here.At("GetByInterfaceID"), "interface ID", InterfaceID, id);
}

void InterfaceListImpl::Remove(const Entry& interface) { RemoveAll(here.At("Remove"), interface, InterfaceID); }

} // namespace Vexmora
