/*
 * Provides default behaviour for a port: remembers the node that stands for it, replays write
 * lists through the port itself and invalidates that node.
 */
#include <vexmora/GenApi/PortImpl.h>

namespace Vexmora::GenApi {

void CPortImpl::SetPortImpl(IPort* port) { m_node.SetReference(dynamic_cast<INode*>(port)); }

_EYesNo CPortImpl::GetSwapEndianess() { return No; }

void CPortImpl::Replay(IPortWriteList* list, bool invalidate)
{
    if (list)
        list->Replay(this);
    if (invalidate)
        InvalidateNode();
}

void CPortImpl::InvalidateNode()
{
    if (m_node != 0)
        m_node.InvalidateNode();
}

} // namespace Vexmora::GenApi
