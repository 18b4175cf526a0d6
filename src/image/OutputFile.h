#pragma once

#include <core/LoggerWrapper.h>

#include <cerrno>
#include <cstddef>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <streambuf>
#include <system_error>
#include <utility>

namespace Vexmora {

/// A new file, for all writers: those that want a C stream, those that want a stream buffer and those that just have bytes.
/// Whether the disk took everything shows when it is closed, at the latest. A file that isn't whole is removed.
///
/// std::filebuf is no substitute: archives change its locale, which, after a failed write, makes it throw std::bad_cast.
class OutputFile : public std::streambuf
{
public:
    explicit OutputFile(const char* path)
        : m_path(path ? path : "")
        , m_buffer(std::make_unique_for_overwrite<char[]>(bufferSize))
        , m_file(std::fopen(m_path.c_str(), "w+be"))
    {
        if (Check(IsOpen()))
            std::setvbuf(m_file.get(), m_buffer.get(), _IOFBF, bufferSize);
    }
    ~OutputFile() override
    {
        if (IsOpen()) // never closed, or in vain
            Remove();
    }

    bool IsOpen() const { return m_file != nullptr; }
    bool Write(const void* data, size_t size)
    {
        return IsOpen() && (size == 0 || Check(std::fwrite(data, size, 1, m_file.get()) == 1));
    }
    /// False when the file never opened or anything written to it was lost.
    bool Close()
    {
        if (!IsOpen() || !Check(!std::ferror(m_file.get())))
            return false;
        if (Check(std::fclose(m_file.release()) == 0))
            return true;
        Remove();
        return false;
    }

    std::FILE* GetStream() const { return m_file.get(); }

protected:
    std::streamsize xsputn(const char* data, std::streamsize size) override { return Write(data, size_t(size)) ? size : 0; }

private:
    struct Closer
    {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };
    /// Logs the system's reason for the first failure. What the caller reports says only what couldn't be saved.
    bool Check(bool isGood)
    {
        if (const int reason = errno; !isGood && !std::exchange(m_hasFailed, true))
            LoggerWrapper::LoggingWarning("Can't write " + m_path.string() + ": " + std::generic_category().message(reason));
        return isGood;
    }
    /// Links and devices stay.
    void Remove() const
    {
        std::error_code ignored;
        if (std::filesystem::is_regular_file(m_path, ignored))
            std::filesystem::remove(std::filesystem::canonical(m_path, ignored), ignored);
    }

    static constexpr size_t bufferSize = 1 << 16; ///< the system takes few large pieces in half the time of many rows
    const std::filesystem::path m_path;
    bool m_hasFailed = false;
    std::unique_ptr<char[]> m_buffer; ///< outlives the file that uses it
    std::unique_ptr<std::FILE, Closer> m_file;
};

} // namespace Vexmora
