#pragma once

#include <log4cpp/RollingFileAppender.hh>
#include <sys/types.h>

#include <mutex>
#include <string>

namespace Vexmora {

/// A log file that moves into numbered backups when it has reached its size, and can zip them.
///
/// A backup that can't be made leaves the log and the older backups as they are: lines go on into the same file, and the next
/// attempt comes when it has grown by its maximum size once more. A log isn't zipped as long as another program has it open.
class RollingFileAppender : public log4cpp::RollingFileAppender
{
public:
    /// With a filter text only messages that contain it are written.
    RollingFileAppender(const std::string& name, const std::string& fileName, size_t maxFileSize, unsigned maxBackupIndex,
                        bool append, bool compression, mode_t mode, const std::string& filterText);

    virtual void setCompression(bool compression);
    virtual bool getCompression() const;
    void rollOver() override;
    bool reopen() override;

protected:
    void _append(const log4cpp::LoggingEvent& event) override;

private:
    size_t GetSize() const;
    std::string BackupName(unsigned index) const;
    bool MakeBackup();
    template <class Follow>
    bool AddBackup(const std::string& file, Follow&& follow);

    // Several programs may write one log, and a child goes on writing its parent's. What is written while the file is zipped
    // would be lost with it. So each shares a lock on the file that it has open, and zips only when it gets that lock alone.
    // Who zips may have been stopped, and everybody who may read the log can lock it: nobody waits for that longer than a second.
    bool ShareFile();
    void AwaitFile();          ///< shares the file when it has just been opened
    bool HasNamedFile() const; ///< whether the open file is the one of this name still, and was opened by this process
    /// Opens the file of this name, unless it is open. False when it can't: the old one stays.
    bool FollowName();

    std::recursive_mutex m_mutex; // guards the file: several categories may write into one appender at a time
    bool m_compression;
    pid_t m_process;           // that opened the file
    size_t m_nextRollOver = 0; // file size at which a failed roll-over is tried again
};

} // namespace Vexmora
