/*
 * Packs one text into a zip archive held in memory. minizip writes through a table of file
 * functions whose open call gives it a memory stream, and the finished bytes are copied into a
 * string.
 */
#include <simulator/features/Zip.h>

#include <simulator/base/Failure.h>

#include <minizip/zip.h>

#include <cstdio>
#include <cstdlib>

namespace Simulator {
namespace {

/// A file in memory that grows while minizip writes it.
struct MemoryFile
{
    // open_memstream allocates the buffer and leaves freeing it to its caller.
    ~MemoryFile() { std::free(bytes); }

    zlib_filefunc64_def GetFunctions()
    {
        zlib_filefunc64_def functions;
        fill_fopen64_filefunc(&functions);
        functions.opaque = this;
        // Opening alone is replaced: the stream is an ordinary FILE, so the stdio functions set
        // above can write, seek and close it.
        functions.zopen64_file = [](voidpf opaque, const void*, int) -> voidpf {
            MemoryFile& self = *static_cast<MemoryFile*>(opaque);
            return open_memstream(&self.bytes, &self.size);
        };
        return functions;
    }

    char* bytes = nullptr; ///< valid once the archive is closed
    size_t size = 0;
};

} // namespace

std::string Zip(std::string_view fileName, std::string_view content)
{
    MemoryFile file;
    zlib_filefunc64_def functions = file.GetFunctions();
    zip_fileinfo info{};
    info.dosDate = 0x00210000; // always 1 January 1980, so that equal contents give equal archives
    const zipFile archive = zipOpen2_64("", APPEND_STATUS_CREATE, nullptr, &functions);
    const bool isWritten = zipOpenNewFileInZip(archive, std::string(fileName).c_str(), &info, nullptr, 0, nullptr, 0, nullptr,
                                               Z_DEFLATED, Z_BEST_SPEED) == ZIP_OK &&
                           zipWriteInFileInZip(archive, content.data(), unsigned(content.size())) == ZIP_OK;
    // zipClose stands first so that it runs after a failed write too.
    if (zipClose(archive, nullptr) != ZIP_OK || !isWritten)
        Refuse(GC_ERR_OUT_OF_MEMORY, "Can't compress the description");
    return std::string(file.bytes, file.size);
}

} // namespace Simulator
