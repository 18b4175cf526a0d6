#pragma once

#include <platform/features/Interfaces.h>

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace GenApi_3_0 {

class NodeMap;

/// Files stored on a camera, through its file access features. The file names are the entries of "FileSelector".
/// Unattached, or for a name that the camera doesn't know, operations answer false or 0; what the camera refuses or fails
/// to do raises an exception. Open modes are std::ios_base's in and out.
class FileProtocolAdapter
{
public:
    explicit FileProtocolAdapter(std::chrono::milliseconds patience = std::chrono::seconds(30))
        : m_patience(patience)
    {}
    virtual ~FileProtocolAdapter() = default;

    /// False when the node map lacks a feature that file access needs; the adapter is then unattached.
    bool attach(INodeMap* nodeMap);

    bool openFile(const char* name, int mode);
    bool closeFile(const char* name);
    bool deleteFile(const char* name);

    /// Bytes transferred from the offset on: fewer than asked for at the end of the file.
    int64_t read(char* buffer, int64_t offset, int64_t length, const char* name);
    /// Where the camera takes only whole increments of bytes, the last piece is filled up: with what the file holds there if it
    /// is open for reading too, else with zeros. The result doesn't count these bytes.
    int64_t write(const char* buffer, int64_t offset, int64_t length, const char* name);

    /// How many bytes one access to the camera can transfer.
    int64_t getBufSize(const char* name, int mode);

private:
    class Access;

    /// Lets `work(access)` use the features with the file selected; `none` without such a file.
    template <class Result, class Work>
    Result WithFile(const char* name, Result none, Work&& work);
    /// Transfers piece after piece with `work(access, done)`, until nothing more comes.
    template <class Work>
    int64_t Transfer(const char* name, const void* buffer, int64_t offset, int64_t length, Work&& work);

    const std::chrono::milliseconds m_patience; // for one operation of the camera
    std::weak_ptr<NodeMap> m_nodeMap;
    bool m_isAttached = false;
    std::map<std::string, bool> m_isOpenForBoth; // reading and writing: the files that this adapter has opened
};

} // namespace GenApi_3_0
