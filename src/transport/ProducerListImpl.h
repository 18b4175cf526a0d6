#pragma once

#include <transport/ObjectList.h>
#include <vexmora/Producer.h>

namespace Vexmora {

struct ProducerKind
{
    using Object = IProducer;
    static constexpr Place here{"ProducerListImpl.cpp", "Vexmora::ProducerListImpl::"};
    static constexpr const char* name = "producer";
    static constexpr const char* isNull = "Producer pointer is NULL";
};

/// The producers behind a ProducerList.
class ProducerListImpl : public ObjectList<ProducerKind>
{
public:
    /// By the identity that the producer gives itself: "Vexmora GenTL Producer" for the library's own.
    Entry GetByProducerID(const std::string& id) const;
    void Remove(const Entry& producer);
};

} // namespace Vexmora
