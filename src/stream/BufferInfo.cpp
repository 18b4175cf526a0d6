/*
 * Asks the producer about one buffer, by way of Ask for single values and GetChunks for the list
 * of chunks. The Find methods pass on an empty optional for what the producer doesn't know, and
 * the Get methods turn that into 0, false or null. Ask raises other failures, whereas GetChunks
 * returns them as codes. The stream's handle is held by reference and must outlive the object.
 */
#include <stream/BufferInfo.h>

#include <core/Failure.h>
#include <core/Text.h>
#include <gentl/GenTLProducer.h>
#include <gentl/ModuleInfo.h>

#include <algorithm>

namespace Vexmora {

static const Place here{"BufferInfo.cpp", "Vexmora::Stream::"};

template <class T>
std::optional<T> BufferInfo::Ask(const Site& site, const char* failure, int32_t command) const
{
    T value{};
    size_t size = sizeof value;
    INFO_DATATYPE type = INFO_DATATYPE_UNKNOWN;
    const GC_ERROR code = m_stream.producer->DSGetBufferInfo(m_stream.handle, m_buffer, command, &type, &value, &size);
    // Base and size are mandatory, so even a plain "not available" is raised for them rather than
    // given as nothing.
    if (IsAbsent(code) && command != BUFFER_INFO_BASE && command != BUFFER_INFO_SIZE)
        return {};
    if (code)
        Raise(site, Error(code), failure + NumberText(command));
    return value;
}

void* BufferInfo::GetPointer(int32_t command) const
{
    return Ask<void*>(here.At("GetBufferInfoPtrType"), "Could not get buffer pointer BUFFER_INFO_CMD = ", command)
        .value_or(nullptr);
}

uint64_t BufferInfo::GetSize(int32_t command) const { return FindSize(command).value_or(0); }
uint64_t BufferInfo::GetUint64(int32_t command) const { return FindUint64(command).value_or(0); }

std::optional<uint64_t> BufferInfo::FindSize(int32_t command) const
{
    return Ask<size_t>(here.At("GetBufferInfoSizeType"), "Could not get buffer size_t for BUFFER_INFO_CMD = ", command);
}

std::optional<uint64_t> BufferInfo::FindUint64(int32_t command) const
{
    return Ask<uint64_t>(here.At("GetBufferInfoUInt64Type"), "Could not get buffer uint64_t for BUFFER_INFO_CMD = ", command);
}

bool BufferInfo::GetBool(int32_t command) const { return FindBool(command).value_or(false); }

std::optional<bool> BufferInfo::FindBool(int32_t command) const
{
    const std::optional<bool8_t> value =
        Ask<bool8_t>(here.At("GetBufferInfoBool8Type"), "Could not get buffer bool8_t for BUFFER_INFO_CMD = ", command);
    // Keeps a known false apart from an unknown value, which FindBool's callers can tell from each
    // other.
    return value ? std::optional(*value != 0) : std::nullopt;
}

int32_t BufferInfo::GetChunks(std::vector<GenApi::SingleChunkData_t>& chunks) const
{
    constexpr size_t mostChunks = 1 << 16; // a larger count is taken for damage
    const auto ask = [this](SINGLE_CHUNK_DATA* list, size_t& count) {
        return m_stream.producer->DSGetBufferChunkData(m_stream.handle, m_buffer, list, &count);
    };
    // The producer writes straight into the vector's elements through the cast below, so both
    // types must have the same size.
    static_assert(sizeof(SINGLE_CHUNK_DATA) == sizeof(GenApi::SingleChunkData_t));

    chunks.clear();
    size_t count = 0;
    if (const GC_ERROR code = ask(nullptr, count))
        return code;
    // Checked before the resize, so that a damaged count can't cause a huge allocation; 65536
    // itself still passes.
    if (count > mostChunks)
        return GC_ERR_PARSING_CHUNK_DATA;
    chunks.resize(count);
    if (const GC_ERROR code = count > 0 ? ask(reinterpret_cast<SINGLE_CHUNK_DATA*>(chunks.data()), count) : GC_ERR_SUCCESS)
        return code;
    // The second call may report fewer chunks than the first, and the surplus is cut off. A larger
    // count must not lengthen the list, since those entries were never filled.
    chunks.resize(std::min(count, chunks.size()));
    return GC_ERR_SUCCESS;
}

} // namespace Vexmora
