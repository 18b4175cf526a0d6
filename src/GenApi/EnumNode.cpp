#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/EnumNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IEnumeration> enumeration{"EnumNode", "GenApi\\EnumNode.cpp", "Vexmora::GenApi::EnumNode::"};

EnumNode::EnumNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void EnumNode::GetSymbolics(gcstring_vector& symbolics)
{
    enumeration.Run(m_handle, "GetSymbolics", [&](Gc::IEnumeration& target, const BoundNode&) {
        Gc::gcstring_vector found;
        target.GetSymbolics(found);
        GCConversionUtil::ConvertToVexoGCStringVector(found, symbolics);
    });
}

void EnumNode::GetEntries(node_vector& entries)
{
    enumeration.Run(m_handle, "GetEntries", [&](Gc::IEnumeration& target, const BoundNode& bound) {
        entries.clear();
        Gc::node_vector found;
        target.GetEntries(found);
        bound.Map().AppendWrappers(found, entries);
    });
}

IEnumeration& EnumNode::operator=(const gcstring& symbolic)
{
    enumeration.Run(m_handle, "operator =", [&](Gc::IEnumeration& target, const BoundNode&) { target = ToLayer(symbolic); });
    return *this;
}

void EnumNode::SetIntValue(int64_t value, bool verify)
{
    enumeration.Call(m_handle, "SetIntValue", &Gc::IEnumeration::SetIntValue, value, verify);
}

gcstring EnumNode::operator*()
{
    return enumeration.RunUntranslated(m_handle, "operator *",
                                       [](Gc::IEnumeration& target, const BoundNode&) { return FromLayer(*target); });
}

int64_t EnumNode::GetIntValue(bool verify, bool ignoreCache)
{
    return enumeration.Call(m_handle, "GetIntValue", &Gc::IEnumeration::GetIntValue, verify, ignoreCache);
}

IEnumEntry* EnumNode::GetEntryByName(const gcstring& symbolic)
{
    return enumeration.Run(m_handle, "GetEntryByName", [&](Gc::IEnumeration& target, const BoundNode& bound) {
        return bound.Map().WrapperOf(target.GetEntryByName(ToLayer(symbolic)));
    });
}

IEnumEntry* EnumNode::GetEntry(int64_t value)
{
    return enumeration.Run(m_handle, "GetEntry", [&](Gc::IEnumeration& target, const BoundNode& bound) {
        Gc::IEnumEntry* entry = target.GetEntry(value);
        if (!entry)
            enumeration.RaiseUnbound("GetEntry");
        return bound.Map().WrapperOf(entry);
    });
}

IEnumEntry* EnumNode::GetCurrentEntry(bool verify, bool ignoreCache)
{
    return enumeration.Run(m_handle, "GetCurrentEntry", [&](Gc::IEnumeration& target, const BoundNode& bound) {
        Gc::IEnumEntry* entry = target.GetCurrentEntry(verify, ignoreCache);
        if (!entry)
            enumeration.RaiseUnbound("GetCurrentEntry");
        return bound.Map().WrapperOf(entry);
    });
}

} // namespace Vexmora::GenApi
