#pragma once

#include <events/EventProcessor.h>
#include <events/LoggingHandlers.h>

#include <vexmora/GenApi/INodeMap.h>

#include <string>

namespace Vexmora {

/// What every module reports: events that bring its own features up to date, and errors, which go to clients' logging handlers.
/// Producers, interfaces, cameras and streams have one each; a module that was opened again needs a new one.
class ModuleEvents
{
public:
    /// Starts the events that the producer offers for this module; the others are left out.
    /// @param nodeMap the module's features; null when it has none
    /// @param category stands in the log messages of its errors
    /// @param atStop for the feature events. An owner that has registered callbacks on the features must wait for them.
    ModuleEvents(const ModuleHandle& module, GenApi::INodeMap* nodeMap, LoggingHandlers& handlers, const std::string& category,
                 EventProcessor::AtStop atStop = EventProcessor::AtStop::GiveUp);

    /// Whether events keep the module's features up to date.
    bool HasModuleEvents() const { return m_module.IsRunning(); }

private:
    EventProcessor m_module;
    EventProcessor m_errors;
};

} // namespace Vexmora
