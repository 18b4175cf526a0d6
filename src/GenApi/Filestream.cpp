#include <vexmora/GenApi/Filestream.h>

#include <GenApi/Forwarder.h>
#include <platform/features/FileAdapter.h>

namespace Vexmora::GenApi {

using Files = Gc::FileProtocolAdapter;

static constexpr Forwarder<Files> files{"FileProtocolAdapter", "GenApi\\Filestream.cpp",
                                        "Vexmora::GenApi::FileProtocolAdapter::"};

FileProtocolAdapter::FileProtocolAdapter()
    : m_adapter(std::make_shared<Files>())
{}

bool FileProtocolAdapter::attach(INodeMap* nodeMap)
{
    return files.Call(m_adapter, "attach", &Files::attach, LayerOf(nodeMap).get());
}

bool FileProtocolAdapter::openFile(const char* fileName, int mode)
{
    return files.Call(m_adapter, "openFile", &Files::openFile, fileName, mode);
}

bool FileProtocolAdapter::closeFile(const char* fileName)
{
    return files.Call(m_adapter, "closeFile", &Files::closeFile, fileName);
}

int64_t FileProtocolAdapter::read(char* buffer, int64_t offset, int64_t length, const char* fileName)
{
    return files.Call(m_adapter, "read", &Files::read, buffer, offset, length, fileName);
}

int64_t FileProtocolAdapter::write(const char* buffer, int64_t offset, int64_t length, const char* fileName)
{
    return files.Call(m_adapter, "write", &Files::write, buffer, offset, length, fileName);
}

int64_t FileProtocolAdapter::getBufSize(const char* fileName, int mode)
{
    return files.Call(m_adapter, "getBufSize", &Files::getBufSize, fileName, mode);
}

bool FileProtocolAdapter::deleteFile(const char* fileName)
{
    return files.Call(m_adapter, "deleteFile", &Files::deleteFile, fileName);
}

} // namespace Vexmora::GenApi
