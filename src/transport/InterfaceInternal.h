#pragma once

#include <transport/InterfaceImpl.h>
#include <vexmora/Interface.h>

namespace Vexmora {

/// Every interface that clients hold, as the library makes it: the handle is PtrInternal<InterfacePtr>(interface).
class InterfaceInternal : public Interface
{
public:
    InterfaceInternal(std::weak_ptr<IProducer> producer, const ModuleHandle& system, const std::string& id)
    {
        m_impl = std::make_shared<InterfaceImpl>(std::move(producer), system, id);
    }

    InterfaceImpl& GetImpl() const { return *m_impl; }
    const std::string& GetID() const { return m_impl->GetID(); }

    /// Opens the interface and binds its typed members.
    void Open()
    {
        m_impl->Open();
        interfaceView = m_impl->GetNodeMap();
    }
};

} // namespace Vexmora
