#include <transport/SystemModule.h>

#include <core/Failure.h>

#include <vector>

namespace Vexmora {

static const Place here{"SystemModule.cpp", "Vexmora::ProducerImpl::"};

/// What the producer calls itself.
static std::string ReadIdentity(const GenTLProducer& producer)
{
    INFO_DATATYPE type = INFO_DATATYPE_STRING;
    size_t size = 0;
    if (producer.GCGetInfo(TL_INFO_ID, &type, nullptr, &size))
        return {};
    std::vector<char> identity(size + 1); // ends in any case
    return producer.GCGetInfo(TL_INFO_ID, &type, identity.data(), &size) ? "" : identity.data();
}

SystemModule::SystemModule(const std::string& path, const std::string& environmentVariable)
    : m_module{std::make_shared<GenTLProducer>(path, environmentVariable), {}, nullptr}
{
    const GenTLProducer& producer = *m_module.producer;
    const auto refuse = [&](Error code, const char* reason, int line = __builtin_LINE()) {
        Raise(here.At("ProducerImpl", line), code, reason, {}, Priority::Warning);
    };
    if (const GC_ERROR code = producer.GCInitLib())
        refuse(Error(code), "Could not initialize GenTL");
    try {
        m_module.producerId = ReadIdentity(producer);
        if (!IsOwnProducer(m_module.producerId) && !IsPendrake2(m_module.producerId))
            refuse(VEXMORA_ERR_NOT_IMPLEMENTED, "Unsupported producer");
        if (const GC_ERROR code = producer.TLOpen(&m_module.handle))
            refuse(Error(code), "Could not initialize System");
    } catch (...) {
        producer.GCCloseLib();
        throw;
    }
}

void SystemModule::Close()
{
    if (!m_isOpen.exchange(false))
        return;
    if (m_module.producer->TLClose(m_module.handle))
        LogTrace(here.At("~ProducerImpl"), Priority::Debug, "Error closing system module", VEXMORA_ERR_NOT_AVAILABLE);
    if (m_module.producer->GCCloseLib())
        LogTrace(here.At("~ProducerImpl"), Priority::Debug, "Error closing GenTL module", VEXMORA_ERR_NOT_AVAILABLE);
}

} // namespace Vexmora
