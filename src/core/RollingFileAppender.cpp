#include <core/RollingFileAppender.h>

#include <core/CZipper.h>
#include <core/TextFilter.h>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>

namespace Vexmora {

namespace fs = std::filesystem;

/// Makes the log's path absolute, because the application may change its current folder later.
static std::string Absolute(const std::string& fileName)
{
    std::error_code failure;
    const fs::path path = fs::absolute(fileName, failure);
    return failure ? fileName : path.string();
}

RollingFileAppender::RollingFileAppender(const std::string& name, const std::string& fileName, size_t maxFileSize,
                                         unsigned maxBackupIndex, bool append, bool compression, mode_t mode,
                                         const std::string& filterText)
    : log4cpp::RollingFileAppender(name, Absolute(fileName), maxFileSize, maxBackupIndex, append, mode)
    , m_compression(compression)
    , m_process(::getpid())
{
    ::fcntl(_fd, F_SETFD, FD_CLOEXEC); // else the programs that are started from here keep the lock
    ShareFile();
    if (!filterText.empty())
        setFilter(new TextFilter(filterText)); // log4cpp owns it from here
}

void RollingFileAppender::setCompression(bool compression)
{
    std::lock_guard lock(m_mutex);
    m_compression = compression;
    ShareFile();
}
bool RollingFileAppender::getCompression() const { return m_compression; }

void RollingFileAppender::_append(const log4cpp::LoggingEvent& event)
{
    std::lock_guard lock(m_mutex);
    FollowName();
    FileAppender::_append(event); // NOLINT(bugprone-parent-virtual-call): the parent would roll the file its own way
    const off_t size = ::lseek(_fd, 0, SEEK_END);
    if (size >= 0 && size_t(size) >= std::max(_maxFileSize, m_nextRollOver))
        rollOver();
}

void RollingFileAppender::rollOver()
{
    std::lock_guard lock(m_mutex);
    const bool isAlone = ::flock(_fd, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; // some file systems have no locks
    const bool isMoved = isAlone && (!HasNamedFile() || MoveIntoBackup());
    if (!isMoved)
        m_nextRollOver = size_t(std::max<off_t>(::lseek(_fd, 0, SEEK_END), 0)) + _maxFileSize;
    ShareFile();
    FollowName();
}

void RollingFileAppender::ShareFile()
{
    while (::flock(_fd, m_compression ? LOCK_SH : LOCK_UN) != 0 && errno == EINTR) {
    }
}

bool RollingFileAppender::HasNamedFile() const
{
    struct stat opened, named;
    return ::fstat(_fd, &opened) == 0 && ::stat(_fileName.c_str(), &named) == 0 && opened.st_ino == named.st_ino &&
           opened.st_dev == named.st_dev && m_process == ::getpid();
}

void RollingFileAppender::FollowName()
{
    for (int attempt = 0; attempt < 100 && !HasNamedFile(); ++attempt) {
        const int file = ::open(_fileName.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, _mode);
        if (file < 0)
            return;
        if (_fd >= 0)
            ::close(_fd);
        _fd = file;
        m_process = ::getpid();
        m_nextRollOver = 0;
        ShareFile(); // waits while another program zips the file, which is gone then
    }
}

std::string RollingFileAppender::BackupName(unsigned index) const
{
    char digits[16];
    std::snprintf(digits, sizeof digits, ".%0*u", _maxBackupIndexWidth, index);
    return _fileName + digits + (m_compression ? ".zip" : "");
}

bool RollingFileAppender::MoveIntoBackup()
{
    if (_maxBackupIndex == 0)
        return (_flags & O_TRUNC) && ::ftruncate(_fd, 0) == 0;
    std::error_code failure, ignored;
    const std::string archive = _fileName + ".part"; // complete before the older backups move
    if (m_compression && !CZipper::ZipOneFile(_fileName, archive)) {
        fs::remove(archive, ignored);
        return false;
    }

    fs::remove(BackupName(_maxBackupIndex), ignored);
    for (unsigned i = _maxBackupIndex; i > 1; --i)
        fs::rename(BackupName(i - 1), BackupName(i), ignored);
    fs::rename(m_compression ? archive : _fileName, BackupName(1), failure);
    if (m_compression && failure)
        fs::remove(archive, ignored);
    else if (m_compression)
        fs::remove(_fileName, failure);
    return !failure;
}

} // namespace Vexmora
