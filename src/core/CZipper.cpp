/*
 * Packs files into a new zip archive through minizip. Open creates the archive and settles the
 * root folder, AddFile turns a file name into a path to read and an entry name, and WriteEntry
 * streams the contents. Close writes the archive's directory, so its result belongs to the success
 * of the whole.
 */
#include <core/CZipper.h>

#include <fcntl.h>
#include <minizip/zip.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>
#include <ctime>
#include <filesystem>
#include <utility>

namespace Vexmora {

namespace {

/// An open file that is closed on every way out.
class InputFile
{
public:
    explicit InputFile(const std::string& path)
        : m_file(::open(path.c_str(), O_RDONLY | O_CLOEXEC))
    {}
    ~InputFile()
    {
        if (m_file >= 0)
            ::close(m_file);
    }
    // A copy would close the same descriptor a second time.
    InputFile(const InputFile&) = delete;
    InputFile& operator=(const InputFile&) = delete;

    int Handle() const { return m_file; }

private:
    int m_file;
};

bool IsSeparator(char ch) { return ch == '/' || ch == '\\'; }
bool IsAbsolute(const std::string& path) { return path.starts_with('/'); }

/// ".." + separator, "." + separator
bool BeginsWithFolder(const std::string& path, std::string_view folder)
{
    // The separator must follow directly: "../a" begins with the folder "..", but "..a" doesn't.
    return path.starts_with(folder) && path.size() > folder.size() && IsSeparator(path[folder.size()]);
}

tm_zip LocalTime(time_t time)
{
    tm local{};
    ::localtime_r(&time, &local);
    tm_zip date{};
    date.tm_sec = local.tm_sec;
    date.tm_min = local.tm_min;
    date.tm_hour = local.tm_hour;
    date.tm_mday = local.tm_mday;
    date.tm_mon = local.tm_mon;
    // The C library counts years from 1900, so 126 becomes 2026. Months start at 0 on both sides
    // and stay as they are.
    date.tm_year = local.tm_year + 1900;
    return date;
}

} // namespace

CZipper::~CZipper() { Close(); }

bool CZipper::Open(const std::string& archive, const char* rootFolder)
{
    Close();
    if (archive.empty())
        return false;
    std::error_code failure;
    const std::filesystem::path path = std::filesystem::absolute(archive, failure);
    if (failure)
        return false;
    // Never through a link that another user may have put there.
    std::filesystem::remove(path, failure);
    zlib_filefunc64_def functions;
    ::fill_fopen64_filefunc(&functions);
    // Only the opening is replaced. The "x" makes fopen fail if a file has appeared at the path
    // since the removal, and "e" keeps the descriptor out of programs started later.
    functions.zopen64_file = [](void*, const void* name, int) -> void* {
        return std::fopen(static_cast<const char*>(name), "wbxe");
    };
    m_archive = ::zipOpen2_64(path.c_str(), APPEND_STATUS_CREATE, nullptr, &functions);
    if (!m_archive)
        return false;
    m_rootFolder = rootFolder ? rootFolder : path.parent_path().string();
    // With the separator, root "/data/a" doesn't match the file "/data/ab/x" in AddFile's prefix
    // test.
    if (!m_rootFolder.empty() && !IsSeparator(m_rootFolder.back()))
        m_rootFolder += '/';
    return true;
}

bool CZipper::AddFile(const std::string& file, bool ignoreFolders)
{
    if (!m_archive)
        return false;
    if (!ignoreFolders && BeginsWithFolder(file, ".."))
        return false;

    const bool absolute = IsAbsolute(file);
    const std::string path = absolute ? file : m_rootFolder + file;
    if (ignoreFolders)
        return WriteEntry(path, file.substr(file.find_last_of("/\\") + 1));
    if (absolute)
        return file.starts_with(m_rootFolder) && WriteEntry(path, file.substr(m_rootFolder.size()));
    // With root "/data/", "./log/a.txt" is read from "/data/./log/a.txt" and stored as
    // "log/a.txt".
    return WriteEntry(path, BeginsWithFolder(file, ".") ? file.substr(2) : file);
}

bool CZipper::WriteEntry(const std::string& path, const std::string& entryName)
{
    const InputFile file(path);
    struct stat status;
    if (file.Handle() < 0 || ::fstat(file.Handle(), &status) != 0)
        return false;

    zip_fileinfo record{};
    record.tmz_date = LocalTime(status.st_mtime);
    // The upper 16 bits hold the Unix mode, which readers interpret by the Unix mark in
    // madeOnUnix.
    record.external_fa = static_cast<uLong>(status.st_mode) << 16;

    constexpr uLong madeOnUnix = 3 << 8, utf8Names = 1 << 11;
    constexpr off_t zip64Size = 0xFFFFFFFF;
    if (::zipOpenNewFileInZip4_64(m_archive, entryName.c_str(), &record, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                                  Z_DEFAULT_COMPRESSION, 0, -MAX_WBITS, DEF_MEM_LEVEL, Z_DEFAULT_STRATEGY, nullptr, 0, madeOnUnix,
                                  utf8Names, status.st_size >= zip64Size) != ZIP_OK)
        return false;
    const bool copied = CopyIntoEntry(file.Handle());
    // The entry is closed even after a failed copy, hence the order of the operands.
    return ::zipCloseFileInZip(m_archive) == ZIP_OK && copied;
}

bool CZipper::CopyIntoEntry(int file)
{
    char piece[64 * 1024];
    ssize_t length;
    while ((length = ::read(file, piece, sizeof piece)) > 0) {
        if (::zipWriteInFileInZip(m_archive, piece, unsigned(length)) != ZIP_OK)
            return false;
    }
    // Zero means the end of the file, so an empty file succeeds; a read error gives -1.
    return length == 0;
}

bool CZipper::Close()
{
    m_rootFolder.clear();
    // Clearing the handle first makes a second Close return false instead of closing twice.
    void* archive = std::exchange(m_archive, nullptr);
    return archive && ::zipClose(archive, nullptr) == ZIP_OK;
}

bool CZipper::ZipOneFile(const std::string& file, const std::string& archive)
{
    CZipper zipper;
    const bool added = zipper.Open(archive) && zipper.AddFile(file);
    // Close comes first so that it runs even when adding failed.
    return zipper.Close() && added;
}

} // namespace Vexmora
