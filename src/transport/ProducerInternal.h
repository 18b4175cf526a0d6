#pragma once

#include <transport/ProducerImpl.h>
#include <vexmora/Producer.h>

namespace Vexmora {

/// Every producer that clients hold, as the library makes it: the handle is PtrInternal<ProducerPtr>(producer).
class ProducerInternal : public Producer
{
public:
    /// Loads a producer and looks for its interfaces.
    /// @throws Exception: it can't be loaded, or isn't one that the library works with
    static std::shared_ptr<ProducerInternal> Load(const std::string& path, const std::string& environmentVariable = {})
    {
        auto producer = std::make_shared<ProducerInternal>(std::make_shared<ProducerImpl>(path, environmentVariable));
        producer->m_impl->Start(producer);
        return producer;
    }

    explicit ProducerInternal(std::shared_ptr<ProducerImpl> impl)
    {
        m_impl = std::move(impl);
        systemView = m_impl->GetTLNodeMap();
    }

    ProducerImpl& GetImpl() const { return *m_impl; }
    static ProducerImpl& GetImpl(const IProducer& producer) { return static_cast<const ProducerInternal&>(producer).GetImpl(); }
};

} // namespace Vexmora
