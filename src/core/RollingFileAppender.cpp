#include <core/RollingFileAppender.h>

#include <core/CZipper.h>
#include <core/TextFilter.h>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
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
{
    if (!filterText.empty())
        setFilter(new TextFilter(filterText)); // log4cpp owns it from here
}

void RollingFileAppender::setCompression(bool compression) { m_compression = compression; }
bool RollingFileAppender::getCompression() const { return m_compression; }

void RollingFileAppender::_append(const log4cpp::LoggingEvent& event)
{
    std::lock_guard lock(m_mutex);
    // Another writer of the same log may have zipped and removed it: lines written into that file would be lost.
    if (struct stat file; ::fstat(_fd, &file) != 0 || file.st_nlink == 0)
        Reopen();
    FileAppender::_append(event); // NOLINT(bugprone-parent-virtual-call): the parent would roll the file its own way
    const off_t size = ::lseek(_fd, 0, SEEK_END);
    if (size >= 0 && size_t(size) >= std::max(_maxFileSize, m_nextRollOver))
        rollOver();
}

void RollingFileAppender::rollOver()
{
    std::lock_guard lock(m_mutex);
    const off_t size = ::lseek(_fd, 0, SEEK_END);
    const bool moved = _maxBackupIndex == 0 || MoveIntoBackup();
    m_nextRollOver = moved ? 0 : size_t(std::max<off_t>(size, 0)) + _maxFileSize;
    Reopen(_maxBackupIndex == 0 ? _flags & O_TRUNC : 0);
}

void RollingFileAppender::Reopen(int moreFlags)
{
    if (_fd >= 0)
        ::close(_fd);
    _fd = ::open(_fileName.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC | moreFlags, _mode);
}

std::string RollingFileAppender::BackupName(unsigned index) const
{
    char digits[16];
    std::snprintf(digits, sizeof digits, ".%0*u", _maxBackupIndexWidth, index);
    return _fileName + digits + (m_compression ? ".zip" : "");
}

bool RollingFileAppender::MoveIntoBackup()
{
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
