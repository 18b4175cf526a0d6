#include <GenApi/Forwarder.h>
#include <vexmora/GenApi/IntegerNode.h>

namespace Vexmora::GenApi {

static constexpr Forwarder<Gc::IInteger> integer{"IntegerNode", "GenApi\\IntegerNode.cpp", "Vexmora::GenApi::IntegerNode::"};

IntegerNode::IntegerNode(std::shared_ptr<NodeImpl> handle)
    : Node(std::move(handle))
{}

void IntegerNode::SetValue(int64_t value, bool verify)
{
    integer.Call(m_handle, "SetValue", &Gc::IInteger::SetValue, value, verify);
}

IInteger& IntegerNode::operator=(int64_t value)
{
    integer.Call(m_handle, "operator =", &Gc::IInteger::SetValue, value, true);
    return *this;
}

int64_t IntegerNode::GetValue(bool verify, bool ignoreCache)
{
    return m_read.Note(integer.Call(m_handle, "GetValue", &Gc::IInteger::GetValue, verify, ignoreCache));
}

int64_t IntegerNode::operator()() { return integer.Call(m_handle, "operator ()", &Gc::IInteger::GetValue, false, false); }
int64_t IntegerNode::operator*() { return integer.Call(m_handle, "operator *", &Gc::IInteger::GetValue, false, false); }

bool IntegerNode::IsValueUpdated()
{
    return m_read.IsUpdated([this] { GetValue(false, false); });
}

int64_t IntegerNode::GetMin() { return integer.Call(m_handle, "GetMin", &Gc::IInteger::GetMin); }
int64_t IntegerNode::GetMax() { return integer.Call(m_handle, "GetMax", &Gc::IInteger::GetMax); }
_EIncMode IntegerNode::GetIncMode() { return integer.Call(m_handle, "GetIncMode", &Gc::IInteger::GetIncMode); }
int64_t IntegerNode::GetInc() { return integer.Call(m_handle, "GetInc", &Gc::IInteger::GetInc); }
_ERepresentation IntegerNode::GetRepresentation()
{
    return integer.Call(m_handle, "GetRepresentation", &Gc::IInteger::GetRepresentation);
}
gcstring IntegerNode::GetUnit() { return integer.Call(m_handle, "GetUnit", &Gc::IInteger::GetUnit); }
void IntegerNode::ImposeMin(int64_t value) { integer.Call(m_handle, "ImposeMin", &Gc::IInteger::ImposeMin, value); }
void IntegerNode::ImposeMax(int64_t value) { integer.Call(m_handle, "ImposeMax", &Gc::IInteger::ImposeMax, value); }

int64_autovector_t IntegerNode::GetListOfValidValues(bool bounded)
{
    return integer.Call(m_handle, "GetListOfValidValues", &Gc::IInteger::GetListOfValidValues, bounded);
}

IFloat* IntegerNode::GetFloatAlias() { return dynamic_cast<IFloat*>(GetCastAlias()); }

} // namespace Vexmora::GenApi
