// Chunk data of images: the layouts of the transport layers, parsed from hostile buffers.

#include <platform/features/Chunks.h>
#include <tests/features/Fixture.h>

#include <algorithm>

using namespace GenApi_3_0;

namespace {

// Feeds one fuzz input to one of four chunk adapters, chosen by its first byte, and reads three
// nodes through whatever the adapter attached. The value of Width comes from one chunk and sets
// the length of Data in another, so the input also decides how much is read. The node map and the
// adapters are static and serve later inputs too, so a buffer must be attached, read and detached
// within one call.
const char* const description = R"(
    <IntReg Name="Width"><Address>0</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>WidthPort</pPort></IntReg>
    <Port Name="WidthPort"><ChunkID>1</ChunkID></Port>
    <Register Name="Data"><Address>2</Address><pLength>Width</pLength><AccessMode>RO</AccessMode><pPort>DataPort</pPort></Register>
    <Port Name="DataPort"><ChunkID>2</ChunkID><CacheChunkData>Yes</CacheChunkData></Port>
    <StringReg Name="Text"><Address>0</Address><Length>16</Length><AccessMode>RO</AccessMode><pPort>TextPort</pPort></StringReg>
    <Port Name="TextPort"><ChunkID>0102030405060708090A0B0C0D0E0F10</ChunkID></Port>)";

template <class Call>
void Try(Call&& call)
{
    try {
        call();
    } catch (const GenICam_3_0::GenericException&) {
    }
}

/// The list that a transport layer gives, with the test against the buffer's size that its reader makes.
void AttachList(CChunkAdapterGeneric& adapter, std::vector<uint8_t>& buffer)
{
    std::vector<SingleChunkData_t> list(std::min<std::size_t>(buffer.size() / sizeof(SingleChunkData_t), 8));
    std::copy_n(buffer.data(), list.size() * sizeof(SingleChunkData_t), reinterpret_cast<uint8_t*>(list.data()));
    // The limit is tested before the addition, so that the sum can't overflow. With a buffer of
    // 100 bytes, offset 90 and length 20 are dropped, while length 10 stays. Entries with a
    // negative offset or an overflowing sum stay too, and reach the adapter.
    std::erase_if(list, [&](const SingleChunkData_t& chunk) {
        return chunk.ChunkOffset >= 0 && chunk.ChunkLength <= uint64_t(std::numeric_limits<int64_t>::max() - chunk.ChunkOffset) &&
               chunk.ChunkOffset + chunk.ChunkLength > buffer.size();
    });
    adapter.AttachBuffer(buffer.data(), list.data(), int64_t(list.size()));
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size)
{
    static Tree tree(description);
    static CChunkAdapterGEV gev(tree.Map());
    static CChunkAdapterU3V u3v(tree.Map());
    static CChunkAdapterDcam dcam(tree.Map());
    static CChunkAdapterGeneric generic(tree.Map());
    if (size == 0)
        return 0;

    std::vector<uint8_t> buffer(data + 1, data + size);
    const auto length = int64_t(buffer.size());
    const std::function<void()> attach[] = {
        [&] { gev.AttachBuffer(buffer.data(), length); },
        [&] { u3v.AttachBuffer(buffer.data(), length); },
        [&] { dcam.AttachBuffer(buffer.data(), length); },
        [&] { AttachList(generic, buffer); },
    };
    // Must keep the order of attach, as one index serves both: a first byte of 6 gives 2, the dcam
    // adapter.
    CChunkAdapter* adapters[] = {&gev, &u3v, &dcam, &generic};
    CChunkAdapter& adapter = *adapters[data[0] % 4];
    Try(attach[data[0] % 4]);
    for (const char* name : {"Width", "Data", "Text"})
        Try([&] { dynamic_cast<IValue&>(*tree[name]).ToString(); });
    // Needed even if attaching threw: the adapter outlives the buffer, which is freed on return.
    adapter.DetachBuffer();
    return 0;
}
