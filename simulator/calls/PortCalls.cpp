/*
 * Serves register reads and writes on an open module, single or stacked, and answers questions
 * about the module's port and its description. A call first enters the module by its handle and
 * holds the lock until it returns, then requires its output places, and last touches the port.
 * Transfers enter through EnterPresent, which refuses an unplugged module and brings it up to the
 * present time. The queries enter plainly, so they don't refuse a module for being unplugged.
 */
#include <simulator/base/Numbers.h>
#include <simulator/calls/Calls.h>

#include <utility>

namespace Simulator::Calls {
namespace {

// The refusal comes before time passes, so a module that is gone isn't moved on. The lock leaves
// with the result, so the caller still holds it during the transfer.
Entered<OpenModule> EnterPresent(PORT_HANDLE port)
{
    Entered<OpenModule> entered = Enter<OpenModule>(port);
    if (entered.object.isGone)
        Refuse(GC_ERR_IO, "The device is unplugged");
    entered.object.LetTimePass(Clock::now());
    return entered;
}

// On entry size is the room in the buffer, on return what the port reports. If the port raises an
// error, the assignment doesn't happen and size keeps the caller's value.
void Read(OpenModule& module, uint64_t address, void* buffer, size_t& size)
{
    size = module.ThePort().Read(address, {static_cast<uint8_t*>(buffer), size});
}

// Single and stacked writes both pass here, so neither gets round the refusal for a module opened
// for reading.
void Write(OpenModule& module, uint64_t address, const void* buffer, size_t size)
{
    if (module.isReadOnly)
        Refuse(GC_ERR_ACCESS_DENIED, "The device was opened for reading");
    module.ThePort().Write(address, {static_cast<const uint8_t*>(buffer), size});
}

/// The URL of a description has the form "local:NAME;ADDRESS;LENGTH".
struct UrlParts
{
    explicit UrlParts(std::string_view url)
    {
        // For "local:a.xml;1F0;200" the marks are at 5, 11 and 15, which gives the file "a.xml",
        // the address 0x1F0 = 496 and the size 0x200 = 512. Without any semicolon, first is npos
        // and first + 1 wraps to 0; the second search then finds nothing either, so testing second
        // covers both.
        const size_t colon = url.find(':'), first = url.find(';'), second = url.find(';', first + 1);
        if (colon == url.npos || second == url.npos)
            Refuse(GC_ERR_NOT_AVAILABLE, "The description has another kind of place");
        file = url.substr(colon + 1, first - colon - 1);
        address = HexNumber(url.substr(first + 1, second - first - 1));
        size = HexNumber(url.substr(second + 1));
    }

    // A view into the text given to the constructor, which must outlive it.
    std::string_view file;
    uint64_t address = 0, size = 0;

private:
    static uint64_t HexNumber(std::string_view text) { return uint64_t(ParseInteger("0x" + std::string(text))); }
};

} // namespace

void GCReadPort(PORT_HANDLE port, uint64_t address, void* buffer, size_t* size)
{
    const auto [lock, open] = EnterPresent(port);
    RequirePlace(buffer);
    RequirePlace(size);
    Read(open, address, buffer, *size);
}

void GCWritePort(PORT_HANDLE port, uint64_t address, const void* buffer, size_t* size)
{
    const auto [lock, open] = EnterPresent(port);
    RequirePlace(buffer);
    RequirePlace(size);
    Write(open, address, buffer, *size);
}

void GCReadPortStacked(PORT_HANDLE port, PORT_REGISTER_STACK_ENTRY* entries, size_t* count)
{
    const auto [lock, open] = EnterPresent(port);
    RequirePlace(entries);
    RequirePlace(count);
    // If entry 2 of 5 fails, the error leaves the loop with *count at 2: entries 0 and 1 are done
    // and stay done.
    const size_t wanted = std::exchange(*count, 0); // from here on it counts the entries that are done
    for (; *count < wanted; ++*count)
        Read(open, entries[*count].Address, entries[*count].pBuffer, entries[*count].Size);
}

void GCWritePortStacked(PORT_HANDLE port, PORT_REGISTER_STACK_ENTRY* entries, size_t* count)
{
    const auto [lock, open] = EnterPresent(port);
    RequirePlace(entries);
    RequirePlace(count);
    // Counts as in GCReadPortStacked. The sizes in the entries stay as they are, since Write takes
    // them by value.
    const size_t wanted = std::exchange(*count, 0);
    for (; *count < wanted; ++*count)
        Write(open, entries[*count].Address, entries[*count].pBuffer, entries[*count].Size);
}

void GCGetNumPortURLs(PORT_HANDLE port, uint32_t* count)
{
    const auto entered = Enter<OpenModule>(port);
    RequirePlace(count);
    *count = 1;
}

void GCGetPortURL(PORT_HANDLE port, char* url, size_t* size)
{
    const auto [lock, open] = Enter<OpenModule>(port);
    Answer(url, size).Text(open.ThePort().Url());
}

void GCGetPortURLInfo(PORT_HANDLE port, uint32_t index, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto [lock, open] = Enter<OpenModule>(port);
    if (index > 0)
        Refuse(GC_ERR_INVALID_INDEX, "There is one description");
    Answer answer(type, buffer, size);
    // Kept in a local because the file name answered below is a view into it. The URL is taken
    // apart just for the questions that need a part, so one of another form still answers the
    // rest.
    const std::string url = open.ThePort().Url();
    switch (cmd) {
    case URL_INFO_URL:
        return answer.Text(url);
    case URL_INFO_SCHEMA_VER_MAJOR:
    case URL_INFO_SCHEMA_VER_MINOR:
    case URL_INFO_FILE_VER_MAJOR:
        return answer.Int32(1);
    case URL_INFO_FILE_VER_MINOR:
    case URL_INFO_FILE_VER_SUBMINOR:
        return answer.Int32(0);
    case URL_INFO_FILE_REGISTER_ADDRESS:
        return answer.Uint64(UrlParts(url).address);
    case URL_INFO_FILE_SIZE:
        return answer.Uint64(UrlParts(url).size);
    case URL_INFO_SCHEME:
        return answer.Int32(URL_SCHEME_LOCAL);
    case URL_INFO_FILENAME:
        return answer.Text(UrlParts(url).file);
    default:
        Refuse(GC_ERR_NOT_AVAILABLE, "Not known of this description");
    }
}

void GCGetPortInfo(PORT_HANDLE port, int32_t cmd, INFO_DATATYPE* type, void* buffer, size_t* size)
{
    const auto [lock, open] = Enter<OpenModule>(port);
    Answer answer(type, buffer, size);
    const Port::Identity& about = open.ThePort().About();
    const bool bigEndian = open.ThePort().registers.IsBigEndian();
    switch (cmd) {
    case PORT_INFO_ID:
        return answer.Text(about.id);
    case PORT_INFO_VENDOR:
        return answer.Text("Vexmora");
    case PORT_INFO_MODEL:
        return answer.Text(about.model);
    case PORT_INFO_TLTYPE:
        return answer.Text(about.transportType);
    case PORT_INFO_MODULE:
        return answer.Text(about.module);
    case PORT_INFO_LITTLE_ENDIAN:
        return answer.Bool(!bigEndian);
    case PORT_INFO_BIG_ENDIAN:
        return answer.Bool(bigEndian);
    case PORT_INFO_ACCESS_READ:
        return answer.Bool(true);
    case PORT_INFO_ACCESS_WRITE:
        return answer.Bool(!open.isReadOnly);
    case PORT_INFO_ACCESS_NA:
    case PORT_INFO_ACCESS_NI:
        return answer.Bool(false);
    case PORT_INFO_VERSION:
        return answer.Text("1.0");
    case PORT_INFO_PORTNAME:
        return answer.Text(about.name);
    default:
        Refuse(GC_ERR_NOT_IMPLEMENTED, "Unknown information of a port");
    }
}

} // namespace Simulator::Calls
