// Device descriptions, plain and zipped. What loads is used as a client would: every node is asked for all it can tell, and
// written, over a device that answers with the bytes of its addresses.

#include <platform/features/NodeMapRef.h>
#include <platform/features/Pointer.h>

#include <cstring>

using namespace GenApi_3_0;
using GenICam_3_0::GenericException;

namespace {

// Loads the input as a device description, connects it to a port without a real device, and then
// queries and writes its nodes one after another. A description that is refused with a
// RuntimeException ends the run early. The port answers a read with the low byte of its address,
// so 0x1234 fills the buffer with 0x34, and it drops what is written.
struct Device final : IPort
{
    _EAccessMode GetAccessMode() const override { return RW; }
    void Read(void* buffer, int64_t address, int64_t length) override
    {
        std::memset(buffer, int(address & 0xFF), std::size_t(length));
    }
    void Write(const void*, int64_t, int64_t) override {}
};

template <class Call>
void Try(Call&& call)
{
    try {
        call();
    } catch (const GenericException&) {
    }
}

// Each call has its own Try, so a node that refuses one question is still asked the others.
template <class Interface>
void AskNumber(INode& node)
{
    if (const CPointer<Interface> number(&node); number) {
        Try([&] { number->GetMin(); });
        Try([&] { number->GetMax(); });
        Try([&] { number->GetInc(); });
        Try([&] { number->GetListOfValidValues(); });
        Try([&] { number->SetValue(number->GetValue()); });
    }
}

void Ask(INode& node)
{
    Try([&] { node.GetAccessMode(); });
    node_vector nodes;
    for (int link = 0; link < 6; ++link)
        node.GetChildren(nodes, static_cast<_ELinkType>(link));
    gcstring_vector names;
    node.GetPropertyNames(names);
    gcstring value, attribute;
    for (const gcstring& name : names)
        node.GetProperty(name, value, attribute);
    AskNumber<IInteger>(node);
    AskNumber<IFloat>(node);
    // The node gets its own text back, which takes the parsing and writing paths with a value it
    // has just produced.
    if (const CPointer<IValue> any(&node); any)
        Try([&] { any->FromString(any->ToString()); });
    if (const CPointer<IString> text(&node); text)
        Try([&] { text->GetMaxLength(); });
    if (const CPointer<IRegister> any(&node); any)
        Try([&] { any->GetAddress(); });
    // If Execute throws, IsDone is skipped, as both share one Try.
    if (const CPointer<ICommand> command(&node); command)
        Try([&] { command->Execute(), command->IsDone(); });
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size)
{
    // Declared before the node map, so that it is destroyed after the map that is connected to it.
    Device device;
    CNodeMapRef reference;
    // Zip data starts with the letters PK; the size is tested first because two bytes are read.
    // Exceptions other than RuntimeException leave the function and stop the fuzzer.
    try {
        if (size > 1 && data[0] == 'P' && data[1] == 'K')
            reference.LoadXMLFromZIPData(data, size);
        else
            reference.LoadXMLFromString({reinterpret_cast<const char*>(data), size});
    } catch (const GenICam_3_0::RuntimeException&) {
        return 0;
    }
    reference->Connect(&device, "Device");
    node_vector nodes;
    reference->GetNodes(nodes);
    for (INode* node : nodes)
        Ask(*node);
    Try([&] { reference->Poll(1000); });
    return 0;
}
