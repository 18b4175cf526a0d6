#pragma once

#include <transport/InterfaceImpl.h>
#include <vexmora/Interface.h>

#include <utility>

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

    /// Opens the interface. The first time it binds the typed members: the node map stays, and clients may be using them.
    void Open()
    {
        m_impl->Open();
        if (!std::exchange(m_hasView, true))
            interfaceView = m_impl->GetNodeMap();
    }

private:
    bool m_hasView = false;
};

} // namespace Vexmora
