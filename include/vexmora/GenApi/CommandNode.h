/*
 * Runs a command feature through Execute or the call operator, and lets the caller ask with IsDone
 * whether it has finished.
 */
#pragma once

#include <vexmora/GenApi/ICommand.h>
#include <vexmora/GenApi/ValueNode.h>

namespace Vexmora::GenApi {

class VEXMORA_API CommandNode : virtual public ICommand, virtual public ValueNode
{
public:
    CommandNode() = default;
    explicit CommandNode(std::shared_ptr<NodeImpl> handle);

    void Execute(bool verify = true) override;
    void operator()() override;
    bool IsDone(bool verify = true) override;
};

} // namespace Vexmora::GenApi
