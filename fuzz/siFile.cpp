// Image files of the library's own.

#include <fuzz/ImageFile.h>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string path = WriteInput(data, size, "si");
    Try([&] { Use(Vexmora::Image::Load(path.c_str())); });
    return 0;
}
