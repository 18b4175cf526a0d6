#pragma once

#include <cstddef>
#include <cstdio>
#include <memory>
#include <streambuf>

namespace Vexmora {

/// A new file, for all writers: those that want a C stream, those that want a stream buffer and those that just have bytes.
/// Whether the disk took everything shows when it is closed, at the latest.
///
/// std::filebuf is no substitute: archives change its locale, which, after a failed write, makes it throw std::bad_cast.
class OutputFile : public std::streambuf
{
public:
    explicit OutputFile(const char* path)
        : m_buffer(std::make_unique_for_overwrite<char[]>(bufferSize))
        , m_file(std::fopen(path ? path : "", "w+be"))
    {
        if (IsOpen())
            std::setvbuf(m_file.get(), m_buffer.get(), _IOFBF, bufferSize);
    }

    bool IsOpen() const { return m_file != nullptr; }
    bool Write(const void* data, size_t size) { return IsOpen() && (size == 0 || std::fwrite(data, size, 1, m_file.get()) == 1); }
    /// False when the file never opened or anything written to it was lost.
    bool Close()
    {
        if (!IsOpen())
            return false;
        const bool isGood = !std::ferror(m_file.get());
        return std::fclose(m_file.release()) == 0 && isGood;
    }

    std::FILE* GetStream() const { return m_file.get(); }

protected:
    std::streamsize xsputn(const char* data, std::streamsize size) override { return Write(data, size_t(size)) ? size : 0; }

private:
    struct Closer
    {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };
    static constexpr size_t bufferSize = 1 << 16; ///< the system takes few large pieces in half the time of many rows
    std::unique_ptr<char[]> m_buffer;             ///< outlives the file that uses it
    std::unique_ptr<std::FILE, Closer> m_file;
};

} // namespace Vexmora
