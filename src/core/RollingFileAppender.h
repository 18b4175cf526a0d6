#pragma once

#include <log4cpp/RollingFileAppender.hh>

#include <mutex>
#include <string>

namespace Vexmora {

/// A log file that moves into numbered backups when it has reached its size, and can zip them.
///
/// A backup that can't be made leaves the log and the older backups as they are: lines go on into the same file, and the next
/// attempt comes when it has grown by its maximum size once more.
class RollingFileAppender : public log4cpp::RollingFileAppender
{
public:
    /// With a filter text only messages that contain it are written.
    RollingFileAppender(const std::string& name, const std::string& fileName, size_t maxFileSize, unsigned maxBackupIndex,
                        bool append, bool compression, mode_t mode, const std::string& filterText);

    virtual void setCompression(bool compression);
    virtual bool getCompression() const;
    void rollOver() override;

protected:
    void _append(const log4cpp::LoggingEvent& event) override;

private:
    std::string BackupName(unsigned index) const;
    bool MoveIntoBackup();
    void Reopen(int moreFlags = 0); ///< keeps the file's contents, unless the flags say otherwise

    std::recursive_mutex m_mutex; // guards the file: several categories may write into one appender at a time
    bool m_compression;
    size_t m_nextRollOver = 0; // file size at which a failed roll-over is tried again
};

} // namespace Vexmora
