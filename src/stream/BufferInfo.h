#pragma once

#include <core/Failure.h>
#include <gentl/ModuleHandle.h>
#include <vexmora/GenApi/ChunkAdapter.h>

#include <cstdint>
#include <optional>
#include <vector>

namespace Vexmora {

/// What a producer tells about one buffer of a stream. Each command is one of BUFFER_INFO_CMD_LIST. Producers must know only
/// where a buffer is and its size; what else they don't know is 0, or nothing for those who ask with Find.
/// @throws Exception with the producer's code: it can't tell
class BufferInfo
{
public:
    BufferInfo(const ModuleHandle& stream, void* buffer)
        : m_stream(stream)
        , m_buffer(buffer)
    {}

    void* GetPointer(int32_t command) const;
    uint64_t GetSize(int32_t command) const;
    uint64_t GetUint64(int32_t command) const;
    bool GetBool(int32_t command) const;
    std::optional<bool> FindBool(int32_t command) const;
    std::optional<uint64_t> FindSize(int32_t command) const;
    std::optional<uint64_t> FindUint64(int32_t command) const;

    /// Where the chunks lie; the image is the last one. Gives the producer's code: the list may be empty.
    int32_t GetChunks(std::vector<GenApi::SingleChunkData_t>& chunks) const;

private:
    template <class T>
    std::optional<T> Ask(const Site& site, const char* failure, int32_t command) const;

    const ModuleHandle& m_stream;
    void* const m_buffer;
};

} // namespace Vexmora
