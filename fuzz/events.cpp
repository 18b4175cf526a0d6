// Event messages of cameras, as each transport layer brings them.

#include <platform/features/Events.h>
#include <tests/features/Fixture.h>

using namespace GenApi_3_0;

// Delivers one message to one of three event adapters on the same node map, then reads the nodes
// it may have changed. The first byte picks the adapter, the rest is the message. Tree and
// adapters are static, so what one input delivers can still be there for the next.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size)
{
    // Data takes its length from Stamp, so the message itself decides how many bytes a read of
    // Data asks for.
    static Tree tree(R"(
        <IntReg Name="Stamp"><Address>8</Address><Length>8</Length><AccessMode>RO</AccessMode><pPort>Event</pPort></IntReg>
        <Register Name="Data"><Address>16</Address><pLength>Stamp</pLength><AccessMode>RO</AccessMode><pPort>Event</pPort></Register>
        <Port Name="Event"><EventID>1</EventID></Port>)");
    static CEventAdapterGEV gev(tree.Map());
    static CEventAdapterU3V u3v(tree.Map());
    static CEventAdapterGeneric generic(tree.Map());
    if (size == 0)
        return 0;

    const std::vector<uint8_t> message(data + 1, data + size);
    const auto length = uint32_t(message.size());
    CEventAdapter* adapters[] = {&gev, &u3v, &generic};
    CEventAdapter& adapter = *adapters[data[0] % 3];
    const auto attempt = [](auto&& call) {
        try {
            call();
        } catch (const GenICam_3_0::GenericException&) {
        }
    };
    // The extra string is the first 0 to 3 bytes; length % 4 never exceeds length.
    attempt([&] {
        if (&adapter == &generic)
            generic.DeliverMessage(message.data(), length,
                                   GenICam_3_0::gcstring(reinterpret_cast<const char*>(message.data()), length % 4));
        else
            adapter.DeliverMessage(message.data(), length);
    });
    for (const char* name : {"Stamp", "Data"})
        attempt([&] { dynamic_cast<IValue&>(*tree[name]).ToString(); });
    return 0;
}
