/*
 * Lends the camera's chunk features to one buffer at a time and copies what they show into an
 * image. The constructor makes the adapter for one layout and leaves the other pointer null. Both
 * public Read methods go through the template, which attaches the buffer, reads the features and
 * takes the checksum, all under one lock.
 */
#include <stream/ChunkReader.h>

#include <GenApi/Access.h>
#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <image/ImageImpl.h>
#include <platform/os/FailureOf.h>

namespace Vexmora {

using namespace GenApi;

static const Place here{"ChunkReader.cpp", "Vexmora::Stream::"};

ChunkReader::ChunkReader(INodeMap& nodeMap, Layout layout)
    : m_features(nodeMap)
    , m_crc(nodeMap.GetNode("ChunkCRC"))
{
    if (layout == Layout::List)
        m_list = std::make_unique<CChunkAdapterGeneric>(&nodeMap);
    else
        m_trailers = std::make_unique<CChunkAdapterU3V>(&nodeMap);
}

ChunkReader::~ChunkReader()
{
    // The constructor has made exactly one of the two, so the other can be used without a test.
    CChunkAdapter& adapter = m_list ? static_cast<CChunkAdapter&>(*m_list) : *m_trailers;
    const std::exception_ptr failure = Os::FailureInDestructor([&] { // also what a client's callback of a chunk feature throws
        adapter.DetachBuffer();
        adapter.DetachNodeMap();
    });
    // A destructor must not throw, so a failure to detach is only logged.
    if (failure) {
        static const Place camera{"ChunkReader.cpp", "Vexmora::CameraBaseImpl::"};
        LogTrace(camera.At("CleanupChunkAdapter"), Priority::Debug, "Unable to cleanup chunk adapter",
                 VEXMORA_ERR_NOT_INITIALIZED);
    }
}

template <class Attach>
void ChunkReader::Read(ImageImpl& image, CChunkAdapter* adapter, Attach&& attach)
{
    // Null when the buffer has the other layout than the reader was made for. This has to come
    // before attach, which uses the pointer untested.
    if (!adapter)
        Raise(here.At("AttachBuffer"), VEXMORA_ERR_NOT_IMPLEMENTED, ErrorMessages::ParameterNotInitialized("ChunkAdapter"));
    std::lock_guard lock(m_mutex);
    attach();
    m_features.Read(image.EditChunkData());
    // Asked only after attaching, because the node shows the checksum of the attached buffer.
    // Without one the value is 0, and hasCRC tells that from a real 0.
    image.info.hasCRC = IsReadable(m_crc);
    image.info.crc = image.info.hasCRC ? m_crc->GetValue() : 0;
}

void ChunkReader::Read(ImageImpl& image, uint8_t* buffer, std::span<SingleChunkData_t> chunks)
{
    Read(image, m_list.get(), [&] { m_list->AttachBuffer(buffer, chunks.data(), int64_t(chunks.size())); });
}

void ChunkReader::Read(ImageImpl& image, std::span<uint8_t> trailers)
{
    Read(image, m_trailers.get(), [&] { m_trailers->AttachBuffer(trailers.data(), int64_t(trailers.size())); });
}

} // namespace Vexmora
