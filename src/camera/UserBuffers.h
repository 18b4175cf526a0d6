#pragma once

#include <atomic>
#include <cstdint>
#include <string>

namespace Vexmora {

/// Memory that a client gives for its images: one block, or separate buffers of one size. It stays the client's and is only
/// remembered here. A block is divided into buffers as soon as the size of an image is known, and anew when that changes.
class UserBuffers
{
public:
    explicit UserBuffers(const std::string& serial)
        : m_serial(serial)
    {}

    void Set(void** buffers, uint64_t count, uint64_t size);
    void Set(void* block, uint64_t totalSize);

    // Each throws Exception when nothing was given, or the block isn't divided into any yet.
    uint64_t GetCount() const { return Require(m_block ? m_totalSize / GetSize() : m_count); }
    uint64_t GetSize() const { return Require(m_size); }
    uint64_t GetTotalSize() const { return Require(m_totalSize); }

    /// Gives how many images of this size find room. The getters answer for a block that is divided into as many buffers.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: nothing was given
    uint64_t Divide(uint64_t imageSize);
    /// The place of one of these images, however the block has been divided since.
    void* GetPlace(uint64_t index, uint64_t imageSize) const { return m_block ? m_block + index * imageSize : m_buffers[index]; }

private:
    uint64_t Require(uint64_t value) const;

    const std::string& m_serial;      ///< of the camera, for the log
    void** m_buffers = nullptr;       ///< the client's array, or
    uint8_t* m_block = nullptr;       ///< one block
    uint64_t m_count = 0;             ///< of separate buffers
    std::atomic<uint64_t> m_size = 0; ///< of each buffer: any thread may change the size of the images
    uint64_t m_totalSize = 0;
};

} // namespace Vexmora
