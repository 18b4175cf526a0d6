#pragma once

#include <image/ImagePtrInternal.h>
#include <vexmora/Exception.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <string>
#include <unistd.h>

/// A file in a folder of this process's own. The folder lies in memory: a disk would slow the search down.
inline std::string GetPath(const std::string& name)
{
    static const std::string folder = "/dev/shm/vexmora-fuzz-" + std::to_string(getpid());
    [[maybe_unused]] static const bool isMade =
        std::filesystem::create_directory(folder) && std::atexit([] { std::filesystem::remove_all(folder); }) == 0;
    return folder + "/" + name;
}

/// The input as a file, where the loaders find it.
inline std::string WriteInput(const uint8_t* data, size_t size, const std::string& ending)
{
    const std::string path = GetPath("input." + ending);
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

/// Reads everything that the image says it has, and hands it to every kind of writer.
inline void Use(const Vexmora::ImagePtr& image)
{
    if (!image.IsValid())
        return;
    const Vexmora::ImageImpl& impl = Vexmora::ImageInternal::GetImpl(image);
    [[maybe_unused]] static volatile unsigned sum; // so that the reading isn't left out
    const auto read = [](std::span<const uint8_t> bytes) { sum = std::accumulate(bytes.begin(), bytes.end(), 0U); };
    // A few damaged bytes may claim a large image of which most is missing. To read all its zeros shows nothing new.
    if (impl.GetBufferSize() > 1 << 24)
        return;
    const auto* data = static_cast<const uint8_t*>(image->GetData()); // clients take the description for true
    read({data, image->GetImageSize()});
    if (!image->IsCompressed() && image->GetHeight() > 0)
        read({data + (image->GetHeight() - 1) * image->GetStride(), image->GetWidth() * image->GetBitsPerPixel() / 8});
    Try([&] { read(impl.Pixels()); });
    Try([&] { read(impl.Rows(impl.GetRowSize())); });
    Try([&] { read(impl.Payload()); });
    Try([&] { image->CheckCRC(); });
    Try([&] { Vexmora::Image::Create(image); });
    for (const char* name : {"saved.si", "saved.gendc", "saved.raw"})
        Try([&] { image->Save(GetPath(name).c_str()); });

    // A few damaged bytes may stand for the frame of a large sensor. To decode it takes seconds and shows nothing new.
    const double pixels = double(impl.geometry.width) * double(impl.geometry.height);
    if (impl.IsCompressed() && pixels > (1 << 16) && pixels <= (1 << 28))
        return;
    for (const char* name : {"saved.bmp", "saved.ppm"})
        Try([&] { image->Save(GetPath(name).c_str()); });
}
