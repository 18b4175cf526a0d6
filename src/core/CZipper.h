#pragma once

#include <cstdint>
#include <string>

namespace Vexmora {

/// Writes a zip archive of files. Every operation that touches the archive tells whether it worked: a full disk may show late.
class CZipper
{
public:
    CZipper() = default;
    CZipper(const CZipper&) = delete;
    CZipper& operator=(const CZipper&) = delete;
    virtual ~CZipper();

    /// Creates an archive, or replaces it. Relative files are taken below the root folder, by default the archive's own folder.
    bool Open(const std::string& archive, const char* rootFolder = nullptr);

    /// Adds a file under its path below the root folder, or under its bare name. Files outside the root folder are refused.
    bool AddFile(const std::string& file, bool ignoreFolders = false);

    bool Close();

    /// An archive with one file, which stands in the archive's folder or below it.
    static bool ZipOneFile(const std::string& file, const std::string& archive);

private:
    bool WriteEntry(const std::string& path, const std::string& entryName);
    bool CopyIntoEntry(int file);

    void* m_archive = nullptr; // minizip's handle
    std::string m_rootFolder;  // ends in a separator
};

} // namespace Vexmora
