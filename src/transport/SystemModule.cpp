/*
 * Loads a GenTL producer and holds its system open until Close. The constructor passes OpenSystem
 * to m_system as the way to open: it initialises the library, checks the producer's identity and
 * only then opens the system. A failure comes back as a code with a text, which the constructor
 * raises.
 */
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
    // A null buffer asks only for the size that the second call needs.
    if (producer.GCGetInfo(TL_INFO_ID, &type, nullptr, &size))
        return {};
    std::vector<char> identity(size + 1); // with a zero behind whatever the producer writes
    return producer.GCGetInfo(TL_INFO_ID, &type, identity.data(), &size) ? "" : identity.data();
}

/// Initialises the library and opens its system; after a failure neither is left open.
static GC_ERROR OpenSystem(ModuleHandle& system, const char*& failure)
{
    const GenTLProducer& producer = *system.producer;
    // Set ahead of each step, so that the text fits whichever one fails.
    failure = "Could not initialize GenTL";
    if (const GC_ERROR code = producer.GCInitLib())
        return code;
    system.producerId = ReadIdentity(producer);
    const bool isSupported = IsOwnProducer(system.producerId) || IsPendrake2(system.producerId);
    failure = isSupported ? "Could not initialize System" : "Unsupported producer";
    GC_ERROR code = isSupported ? producer.TLOpen(&system.handle) : GC_ERR_NOT_IMPLEMENTED;
    // Success without a handle counts as a failure too.
    if (!code && !system.handle)
        code = GC_ERR_INVALID_HANDLE;
    // Balances GCInitLib, which has succeeded by now.
    if (code)
        producer.GCCloseLib();
    return code;
}

SystemModule::SystemModule(const std::string& path, const std::string& environmentVariable)
{
    const ModuleHandle library{std::make_shared<GenTLProducer>(path, environmentVariable), {}, nullptr};
    const char* failure = "";
    const auto open = [&](ModuleHandle& system) { return OpenSystem(system, failure); };
    if (const GC_ERROR code = m_system.Open(OpenModule::Kind::System, library, {}, open))
        Raise(here.At("ProducerImpl"), Error(code), failure, {}, Priority::Warning);
    m_module = m_system.Get();
}

void SystemModule::Close()
{
    // The exchange lets only one of several calls close the system.
    if (m_isOpen.exchange(false))
        m_system.Close();
}

} // namespace Vexmora
