#include <core/RollingFileAppender.h>

#include <core/CZipper.h>
#include <core/TextFilter.h>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>
#include <vector>

namespace Vexmora {

namespace fs = std::filesystem;

/// Makes the log's path absolute, because the application may change its current folder later.
static std::string Absolute(const std::string& fileName)
{
    std::error_code failure;
    const fs::path path = fs::absolute(fileName, failure);
    return failure ? fileName : path.string();
}

/// Gives whether no other program's lock was in the way. Some file systems have no locks.
static bool Lock(int file, int kind) { return ::flock(file, kind | LOCK_NB) == 0 || errno != EWOULDBLOCK; }

RollingFileAppender::RollingFileAppender(const std::string& name, const std::string& fileName, size_t maxFileSize,
                                         unsigned maxBackupIndex, bool append, bool compression, mode_t mode,
                                         const std::string& filterText)
    : log4cpp::RollingFileAppender(name, Absolute(fileName), maxFileSize, maxBackupIndex, append, mode)
    , m_compression(compression)
    , m_process(::getpid())
{
    ::fcntl(_fd, F_SETFD, FD_CLOEXEC); // else the programs that are started from here keep the lock
    AwaitFile();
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
    ShareFile();                  // again: when the file was opened, another program's lock may have been in the way
    FileAppender::_append(event); // NOLINT(bugprone-parent-virtual-call): the parent would roll the file its own way
    if (GetSize() >= std::max(_maxFileSize, m_nextRollOver))
        rollOver();
}

void RollingFileAppender::rollOver()
{
    std::lock_guard lock(m_mutex);
    const bool isDone = Lock(_fd, LOCK_EX) && (!HasNamedFile() || MakeBackup());
    m_nextRollOver = isDone ? 0 : GetSize() + _maxFileSize;
    ShareFile();
    FollowName();
}

size_t RollingFileAppender::GetSize() const { return size_t(std::max<off_t>(::lseek(_fd, 0, SEEK_END), 0)); }

bool RollingFileAppender::ShareFile() { return Lock(_fd, m_compression ? LOCK_SH : LOCK_UN); }

void RollingFileAppender::AwaitFile()
{
    for (int i = 0; i < 1000 && !ShareFile(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

bool RollingFileAppender::HasNamedFile() const
{
    struct stat opened, named;
    return ::fstat(_fd, &opened) == 0 && ::stat(_fileName.c_str(), &named) == 0 && opened.st_ino == named.st_ino &&
           opened.st_dev == named.st_dev && m_process == ::getpid();
}

bool RollingFileAppender::reopen()
{
    std::lock_guard lock(m_mutex);
    return FollowName();
}

bool RollingFileAppender::FollowName()
{
    for (int attempt = 0; attempt < 100 && !HasNamedFile(); ++attempt) {
        const int file = ::open(_fileName.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, _mode);
        if (file < 0)
            return false;
        if (_fd >= 0)
            ::close(_fd);
        _fd = file;
        m_process = ::getpid();
        m_nextRollOver = 0;
        AwaitFile();
    }
    return true;
}

std::string RollingFileAppender::BackupName(unsigned index) const
{
    char digits[16];
    std::snprintf(digits, sizeof digits, ".%0*u", _maxBackupIndexWidth, index);
    return _fileName + digits + (m_compression ? ".zip" : "");
}

bool RollingFileAppender::MakeBackup()
{
    if (_maxBackupIndex == 0)
        return (_flags & O_TRUNC) && ::ftruncate(_fd, 0) == 0;
    if (!m_compression)
        return AddBackup(_fileName, [] { return true; });

    const std::string archive = _fileName + ".part"; // complete before the older backups move
    const size_t size = GetSize();
    // Who didn't wait for the lock may have written lines that aren't in the archive.
    const auto emptyLog = [&] { return GetSize() == size && ::ftruncate(_fd, 0) == 0; };
    if (CZipper::ZipOneFile(_fileName, archive) && AddBackup(archive, emptyLog))
        return true;
    std::remove(archive.c_str());
    return false;
}

/// Makes a file the newest backup: from the oldest on, each takes the name of the next one. When one of them can't, or when what
/// follows fails, all get their names back.
template <class Follow>
bool RollingFileAppender::AddBackup(const std::string& file, Follow&& follow)
{
    struct Move
    {
        std::string from, to;
    };
    std::error_code ignored;
    std::vector<Move> moves = {{file, BackupName(1)}};
    for (unsigned index = 1; index <= _maxBackupIndex && fs::exists(BackupName(index), ignored); ++index)
        moves.push_back({BackupName(index), BackupName(index < _maxBackupIndex ? index + 1 : 0)}); // the oldest waits as number 0

    auto next = moves.rbegin();
    while (next != moves.rend() && std::rename(next->from.c_str(), next->to.c_str()) == 0)
        ++next;
    if (next == moves.rend() && follow()) {
        fs::remove(BackupName(0), ignored);
        return true;
    }
    while (next != moves.rbegin()) {
        --next;
        std::rename(next->to.c_str(), next->from.c_str());
    }
    return false;
}

} // namespace Vexmora
