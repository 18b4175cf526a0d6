#include <GenApi/Frame.h>
#include <vexmora/GenApi/EnumNode.h>

namespace Vexmora::GenApi {

static constexpr Frame<Gc::IEnumeration> enumeration{"EnumNode", "GenApi\\EnumNode.cpp", "Vexmora::GenApi::EnumNode::"};

EnumNode::EnumNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void EnumNode::GetSymbolics(gcstring_vector& symbolics)
{
    enumeration.Run(m_handle, "GetSymbolics", [&](Gc::IEnumeration& face, const BoundNode&) {
        Gc::gcstring_vector found;
        face.GetSymbolics(found);
        GCConversionUtil::ConvertToVexoGCStringVector(found, symbolics);
    });
}

void EnumNode::GetEntries(node_vector& entries)
{
    enumeration.Run(m_handle, "GetEntries", [&](Gc::IEnumeration& face, const BoundNode& bound) {
        entries.clear();
        Gc::node_vector found;
        face.GetEntries(found);
        bound.Map().AppendWrappers(found, entries);
    });
}

IEnumeration& EnumNode::operator=(const gcstring& symbolic)
{
    enumeration.Run(m_handle, "operator =", [&](Gc::IEnumeration& face, const BoundNode&) { face = ToLayer(symbolic); });
    return *this;
}

void EnumNode::SetIntValue(int64_t value, bool verify)
{
    enumeration.Call(m_handle, "SetIntValue", &Gc::IEnumeration::SetIntValue, value, verify);
}

gcstring EnumNode::operator*()
{
    return enumeration.RunUntranslated(m_handle, "operator *",
                                       [](Gc::IEnumeration& face, const BoundNode&) { return FromLayer(*face); });
}

int64_t EnumNode::GetIntValue(bool verify, bool ignoreCache)
{
    return enumeration.Call(m_handle, "GetIntValue", &Gc::IEnumeration::GetIntValue, verify, ignoreCache);
}

IEnumEntry* EnumNode::GetEntryByName(const gcstring& symbolic)
{
    return enumeration.Run(m_handle, "GetEntryByName", [&](Gc::IEnumeration& face, const BoundNode& bound) {
        return bound.Map().WrapperOf(face.GetEntryByName(ToLayer(symbolic)));
    });
}

IEnumEntry* EnumNode::GetEntry(int64_t value)
{
    return enumeration.Run(m_handle, "GetEntry", [&](Gc::IEnumeration& face, const BoundNode& bound) {
        Gc::IEnumEntry* entry = face.GetEntry(value);
        if (!entry)
            enumeration.RaiseUnbound("GetEntry");
        return bound.Map().WrapperOf(entry);
    });
}

IEnumEntry* EnumNode::GetCurrentEntry(bool verify, bool ignoreCache)
{
    return enumeration.Run(m_handle, "GetCurrentEntry", [&](Gc::IEnumeration& face, const BoundNode& bound) {
        Gc::IEnumEntry* entry = face.GetCurrentEntry(verify, ignoreCache);
        if (!entry)
            enumeration.RaiseUnbound("GetCurrentEntry");
        return bound.Map().WrapperOf(entry);
    });
}

} // namespace Vexmora::GenApi
