#include <transport/InterfaceListImpl.h>

#include <transport/InterfaceInternal.h>
#include <vexmora/GenApi/IString.h>

namespace Vexmora {

static constexpr const Place& here = InterfaceKind::here;

/// An interface that has gone can't be read any more.
static std::string InterfaceID(IInterface& interface)
{
    return interface.IsValid() ? interface.interfaceView.InterfaceID->ToString().c_str()
                               : static_cast<InterfaceInternal&>(interface).GetID();
}

InterfaceListImpl::Entry InterfaceListImpl::GetByInterfaceID(const std::string& id) const
{
    return Find(here.At("GetByInterfaceID"), "interface ID", InterfaceID, id);
}

void InterfaceListImpl::Remove(const Entry& interface) { RemoveAll(here.At("Remove"), interface, InterfaceID); }

} // namespace Vexmora
