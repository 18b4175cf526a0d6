// Files that cameras and other modules keep in their memory: where a URL says they are, and what they hold when they are
// compressed.

#include <gentl/ModuleFile.h>
#include <gentl/Uncompress.h>
#include <vexmora/Exception.h>

template <class Call>
static void Try(Call&& call)
{
    try {
        call();
    } catch (const Vexmora::Exception&) {
        // refused, as it should be
    }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string input(reinterpret_cast<const char*>(data), size);
    Try([&] { Vexmora::GetXMLInfoFromUrl(input); });
    Try([&] { Vexmora::UncompressGenICamXML(input); });
    return 0;
}
