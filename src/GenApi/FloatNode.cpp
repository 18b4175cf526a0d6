#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/FloatNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IFloat> number{"Float", "GenApi\\FloatNode.cpp", "Vexmora::GenApi::FloatNode::"};

FloatNode::FloatNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void FloatNode::SetValue(double value, bool verify) { number.Call(m_handle, "SetValue", &Gc::IFloat::SetValue, value, verify); }

IFloat& FloatNode::operator=(double value)
{
    number.Call(m_handle, "operator =", &Gc::IFloat::SetValue, value, true);
    return *this;
}

double FloatNode::GetValue(bool verify, bool ignoreCache)
{
    return m_read.Note(number.Call(m_handle, "GetValue", &Gc::IFloat::GetValue, verify, ignoreCache));
}

double FloatNode::operator()() { return number.Call(m_handle, "operator ()", &Gc::IFloat::GetValue, false, false); }
double FloatNode::operator*() { return number.Call(m_handle, "operator *", &Gc::IFloat::GetValue, false, false); }

bool FloatNode::IsValueUpdated()
{
    return m_read.IsUpdated([this] { GetValue(false, false); });
}

double FloatNode::GetMin() { return number.Call(m_handle, "GetMin", &Gc::IFloat::GetMin); }
double FloatNode::GetMax() { return number.Call(m_handle, "GetMax", &Gc::IFloat::GetMax); }
bool FloatNode::HasInc() { return number.Call(m_handle, "HasInc", &Gc::IFloat::HasInc); }
_EIncMode FloatNode::GetIncMode() { return number.Call(m_handle, "GetIncMode", &Gc::IFloat::GetIncMode); }
double FloatNode::GetInc() { return number.Call(m_handle, "GetInc", &Gc::IFloat::GetInc); }
_ERepresentation FloatNode::GetRepresentation()
{
    return number.Call(m_handle, "GetRepresentation", &Gc::IFloat::GetRepresentation);
}
gcstring FloatNode::GetUnit() const { return number.Call(m_handle, "GetUnit", &Gc::IFloat::GetUnit); }
_EDisplayNotation FloatNode::GetDisplayNotation() const
{
    return number.Call(m_handle, "GetDisplayNotation", &Gc::IFloat::GetDisplayNotation);
}
int64_t FloatNode::GetDisplayPrecision() const
{
    return number.Call(m_handle, "GetDisplayPrecision", &Gc::IFloat::GetDisplayPrecision);
}
void FloatNode::ImposeMin(double value) { number.Call(m_handle, "ImposeMin", &Gc::IFloat::ImposeMin, value); }
void FloatNode::ImposeMax(double value) { number.Call(m_handle, "ImposeMax", &Gc::IFloat::ImposeMax, value); }

double_autovector_t FloatNode::GetListOfValidValues(bool bounded)
{
    return number.Call(m_handle, "GetListOfValidValues", &Gc::IFloat::GetListOfValidValues, bounded);
}

IInteger* FloatNode::GetIntAlias() const { return dynamic_cast<IInteger*>(GetCastAlias()); }
IEnumeration* FloatNode::GetEnumAlias() const { return dynamic_cast<IEnumeration*>(GetCastAlias()); }

} // namespace Vexmora::GenApi
