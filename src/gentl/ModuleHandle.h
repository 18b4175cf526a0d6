#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace Vexmora {

class GenTLProducer;

/// One open module of a producer: a system, an interface, a device, a stream, or the port of a camera. It owns nothing: see
/// OpenModule.
struct ModuleHandle
{
    std::shared_ptr<GenTLProducer> producer;
    std::string producerId; ///< what the producer calls itself
    void* handle = nullptr;
};

/// Vexmora's own producer, which also tells of arrivals and removals and hands over its log messages.
inline bool IsOwnProducer(std::string_view producerId) { return producerId == "Vexmora GenTL Producer"; }

/// The one family of other producers that the library works with.
inline bool IsPendrake2(std::string_view producerId) { return producerId.find("Pendrake2") != std::string_view::npos; }

} // namespace Vexmora
