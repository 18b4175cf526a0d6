#pragma once

#include <image/ImagePtrInternal.h>
#include <vexmora/Exception.h>

#include <cstdlib>
#include <fstream>
#include <numeric>
#include <string>
#include <unistd.h>

/// The input as a file in memory, where the loaders find it.
inline std::string WriteInput(const uint8_t* data, size_t size, const std::string& ending)
{
    static const std::string path = "/dev/shm/vexmora-fuzz-" + std::to_string(getpid()) + "." + ending;
    static const int atEnd = std::atexit([] { unlink(path.c_str()); });
    (void)atEnd;
    std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(data), std::streamsize(size));
    return path;
}

template <class Call>
void Try(Call&& call)
{
    try {
        call();
    } catch (const Vexmora::Exception&) {
    }
}

/// Reads everything that the image says it has.
inline void Use(const Vexmora::ImagePtr& image)
{
    if (!image.IsValid())
        return;
    const Vexmora::ImageImpl& impl = Vexmora::ImageInternal::GetImpl(image);
    [[maybe_unused]] static volatile unsigned sum; // so that the reading isn't left out
    const auto read = [](std::span<const uint8_t> bytes) { sum = std::accumulate(bytes.begin(), bytes.end(), 0U); };
    Try([&] { read(impl.Pixels()); });
    Try([&] { read(impl.Rows(impl.GetRowSize())); });
    Try([&] { read(impl.Payload()); });
    Try([&] { image->CheckCRC(); });
    Try([&] { Vexmora::Image::Create(image); });
}
