/*
 * Connects a module's two events: feature events go through an adapter into its node map, errors
 * to the logging handlers. Each starts on its own, so a producer that lacks one still delivers the
 * other.
 */
#include <events/ModuleEvents.h>

#include <vexmora/Exception.h>
#include <vexmora/GenApi/EventAdapter.h>

#include <memory>

namespace Vexmora {

namespace {

void StartIfOffered(EventProcessor& processor)
{
    try {
        processor.Start();
    } catch (const Exception&) {
        // The module works without.
    }
}

} // namespace

ModuleEvents::ModuleEvents(const ModuleHandle& module, GenApi::INodeMap* nodeMap, LoggingHandlers& handlers,
                           const std::string& category, EventProcessor::AtStop atStop)
    : m_module(
          module, EVENT_MODULE,
          [adapter = std::make_shared<GenApi::CEventAdapterGeneric>(nodeMap)](const EventData& data) {
              const std::vector<uint8_t> message = data.GetValue();
              adapter->DeliverMessage(message.data(), unsigned(message.size()), gcstring(data.GetId().c_str()));
          },
          atStop)
    , m_errors(
          module, EVENT_ERROR,
          [&handlers, category](const EventData& data) {
              handlers.DeliverError(category, data.GetErrorCode(), data.GetErrorText());
          },
          EventProcessor::AtStop::GiveUp)
{
    // Without a node map there is nothing to update, so the event isn't registered.
    if (nodeMap)
        StartIfOffered(m_module);
    StartIfOffered(m_errors);
}

} // namespace Vexmora
