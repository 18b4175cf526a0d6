#pragma once

#include <vexmora/GenApi/INodeMap.h>

#include <memory>

namespace GenApi_3_0 {
class FileProtocolAdapter;
}

namespace Vexmora::GenApi {

/// Files stored on a device, such as "UserFile". Copies share the connection.
///
/// Operations answer false or 0 for a file that the device doesn't know, and throw Exception when the device refuses.
class VEXMORA_API FileProtocolAdapter
{
public:
    FileProtocolAdapter();
    virtual ~FileProtocolAdapter() = default;

    /// False when the node map has no access to files.
    bool attach(INodeMap* nodeMap);

    /// The mode is std::ios_base::in or std::ios_base::out.
    bool openFile(const char* fileName, int mode);
    bool closeFile(const char* fileName);
    /// Returns the number of bytes read, less than length at the end of the file.
    int64_t read(char* buffer, int64_t offset, int64_t length, const char* fileName);
    /// Returns the number of bytes written. A camera that takes only whole increments of bytes gets the last piece filled up:
    /// with what the file holds there if it is open for reading too, else with zeros.
    int64_t write(const char* buffer, int64_t offset, int64_t length, const char* fileName);
    /// How many bytes the device takes or gives at a time.
    int64_t getBufSize(const char* fileName, int mode);
    bool deleteFile(const char* fileName);

private:
    std::shared_ptr<GenApi_3_0::FileProtocolAdapter> m_adapter;
};

} // namespace Vexmora::GenApi
