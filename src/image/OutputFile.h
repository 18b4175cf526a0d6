#pragma once

#include <cstddef>
#include <cstdio>
#include <memory>

namespace Vexmora {

/// A new file. Whether the disk took everything shows when it is closed, at the latest.
class OutputFile
{
public:
    explicit OutputFile(const char* path)
        : m_file(std::fopen(path ? path : "", "w+b"))
    {}

    bool IsOpen() const { return m_file != nullptr; }
    bool Write(const void* data, size_t size) { return std::fwrite(data, 1, size, m_file.get()) == size; }
    bool Close()
    {
        const bool isGood = !std::ferror(m_file.get());
        return std::fclose(m_file.release()) == 0 && isGood;
    }

    std::FILE* GetStream() const { return m_file.get(); }

private:
    struct Closer
    {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };
    std::unique_ptr<std::FILE, Closer> m_file;
};

} // namespace Vexmora
