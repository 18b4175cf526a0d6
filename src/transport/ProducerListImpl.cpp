/*
 * Finds and removes producers by the ID that their implementation reports: ProducerID reads it,
 * and both methods hand that function to ObjectList, which does the work.
 */
#include <transport/ProducerListImpl.h>

#include <transport/ProducerInternal.h>

namespace Vexmora {

static constexpr const Place& here = ProducerKind::here;

static std::string ProducerID(IProducer& producer) { return ProducerInternal::GetImpl(producer).GetProducerID(); }

ProducerListImpl::Entry ProducerListImpl::GetByProducerID(const std::string& id) const
{
    return Find(here.At("GetByProducerID"), "interface ID", ProducerID, id);
}

void ProducerListImpl::Remove(const Entry& producer) { RemoveAll(here.At("Remove"), producer, ProducerID); }

} // namespace Vexmora
