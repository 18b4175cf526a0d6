#pragma once

#include <vexmora/GenApi/IPort.h>
#include <vexmora/GenApi/Node.h>

namespace Vexmora::GenApi {

/// The base of ports that are no nodes themselves. Derived classes read and write and tell the access mode; a node map that the
/// port is connected to tells it the port node that it stands behind.
class VEXMORA_API CPortImpl : public IPortConstruct, public IPortReplay
{
public:
    void SetPortImpl(IPort* port) override;
    _EYesNo GetSwapEndianess() override;
    virtual ~CPortImpl() = default;

    void Replay(IPortWriteList* list, bool invalidate = true) override;

    /// Lets every feature behind the port be read anew.
    void InvalidateNode();

protected:
    CPortImpl() = default;
    CPortImpl(const CPortImpl& other) = default;
    CPortImpl& operator=(const CPortImpl& other) = default;

private:
    Node m_node; // bound to the port node, so that it may outlive it
};

} // namespace Vexmora::GenApi
