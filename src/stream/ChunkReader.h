#pragma once

#include <image/ChunkFeatures.h>
#include <vexmora/GenApi/ChunkAdapter.h>

#include <memory>
#include <mutex>
#include <span>

namespace Vexmora {

class ImageImpl;

/// Reads what a camera says about its images, through the camera's chunk features. They show one buffer at a time: the streams of
/// a camera share one reader.
class ChunkReader
{
public:
    /// How the buffers tell where their chunks are.
    enum class Layout {
        List,    ///< the producer lists them
        Trailers ///< each is followed by its number and size, as in GenDC containers
    };

    ChunkReader(GenApi::INodeMap& nodeMap, Layout layout);
    /// Detaches the last buffer: the chunk features are unreadable afterwards.
    ~ChunkReader();
    ChunkReader(const ChunkReader&) = delete;
    ChunkReader& operator=(const ChunkReader&) = delete;

    /// Fills the chunk data of an image, and its checksum when the camera sends one. The chunks must lie within the buffer.
    /// @throws Exception: the chunks are damaged, or have the other layout
    void Read(ImageImpl& image, uint8_t* buffer, std::span<GenApi::SingleChunkData_t> chunks);
    void Read(ImageImpl& image, std::span<uint8_t> trailers);

private:
    template <class Attach>
    void Read(ImageImpl& image, GenApi::CChunkAdapter* adapter, Attach&& attach);

    const ChunkFeatures m_features;
    const GenApi::CIntegerPtr m_crc;
    std::mutex m_mutex; // guards the features from the attaching of a buffer until everything is read
    std::unique_ptr<GenApi::CChunkAdapterGeneric> m_list;
    std::unique_ptr<GenApi::CChunkAdapterU3V> m_trailers;
};

} // namespace Vexmora
