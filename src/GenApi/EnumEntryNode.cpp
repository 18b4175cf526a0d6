#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/EnumEntryNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IEnumEntry> entry{"EnumEntry", "GenApi\\EnumEntryNode.cpp", "Vexmora::GenApi::EnumEntryNode::"};

EnumEntryNode::EnumEntryNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

int64_t EnumEntryNode::GetValue() { return m_read.Note(entry.Call(m_handle, "GetValue", &Gc::IEnumEntry::GetValue)); }
gcstring EnumEntryNode::GetSymbolic() const { return entry.Call(m_handle, "GetSymbolic", &Gc::IEnumEntry::GetSymbolic); }
double EnumEntryNode::GetNumericValue() { return entry.Call(m_handle, "GetNumericValue", &Gc::IEnumEntry::GetNumericValue); }
bool EnumEntryNode::IsSelfClearing() { return entry.Call(m_handle, "IsSelfClearing", &Gc::IEnumEntry::IsSelfClearing); }

bool EnumEntryNode::IsValueUpdated()
{
    return m_read.IsUpdated([this] { GetValue(); });
}

} // namespace Vexmora::GenApi
