#pragma once

#include "EventProcessor.h"
#include "LoggingHandlers.h"

#include <vexmora/GenApi/INodeMap.h>

#include <string>

namespace Vexmora {

/// What every module reports: events that bring its own features up to date, and errors, which go to clients' logging handlers.
/// Producers, interfaces, cameras and streams have one each; a module that was opened again needs a new one.
class ModuleEvents
{
public:
    /// Hears what the producer offers, and does without the rest.
    /// @param nodeMap the module's features; null when it has none
    /// @param category who reports the errors
    /// @param atStop for the features' callbacks: an owner that has some of its own has to wait for them
    ModuleEvents(const ModuleHandle& module, GenApi::INodeMap* nodeMap, LoggingHandlers& handlers, const std::string& category,
                 EventProcessor::AtStop atStop = EventProcessor::AtStop::GiveUp);

    /// Whether the features follow the module by themselves.
    bool HasModuleEvents() const { return m_module.IsRunning(); }

private:
    EventProcessor m_module;
    EventProcessor m_errors;
};

} // namespace Vexmora
