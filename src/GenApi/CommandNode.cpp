#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/CommandNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::ICommand> command{"ICommand", "GenApi\\CommandNode.cpp", "Vexmora::GenApi::CommandNode::"};

CommandNode::CommandNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void CommandNode::Execute(bool verify) { command.Call(m_handle, "Execute", &Gc::ICommand::Execute, verify); }
bool CommandNode::IsDone(bool verify) { return command.Call(m_handle, "IsDone", &Gc::ICommand::IsDone, verify); }

void CommandNode::operator()()
{
    command.RunUntranslated(m_handle, "operator ()", [](Gc::ICommand& target, const BoundNode&) { target(); });
}

} // namespace Vexmora::GenApi
