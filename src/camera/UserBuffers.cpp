/*
 * Checks and remembers the client's memory and works out how many images it holds. The two Set
 * overloads clear each other's pointer, so m_block tells which kind of memory is in use. For a
 * block, Divide has to run before the count and the size can be asked for. The getters pass their
 * answers through Require, which turns a zero into an exception.
 */
#include <camera/UserBuffers.h>

#include <core/ErrorMessages.h>
#include <core/Failure.h>
#include <core/ImageSizes.h>

namespace Vexmora {

static const Place here{"UserBuffers.cpp", "Vexmora::CameraBaseImpl::"};

void UserBuffers::Set(void** buffers, uint64_t count, uint64_t size)
{
    const uint64_t totalSize = MultiplySizes(count, size);
    if (!buffers || count == 0 || size == 0 || totalSize == endlessSize)
        Raise(here.At("SetUserBuffers"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::InvalidUserBufferParameters(), m_serial);
    m_buffers = buffers;
    m_block = nullptr;
    m_count = count;
    m_size = size;
    m_totalSize = totalSize;
}

void UserBuffers::Set(void* block, uint64_t totalSize)
{
    if (!block || totalSize == 0)
        Raise(here.At("SetUserBuffers"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::InvalidUserBufferParameters(), m_serial);
    m_buffers = nullptr;
    m_block = static_cast<uint8_t*>(block);
    // Zero marks the block as undivided. GetCount asks GetSize for its divisor, so it throws here
    // instead of dividing by zero.
    m_size = 0;
    m_totalSize = totalSize;
}

uint64_t UserBuffers::Require(uint64_t value) const
{
    const Site site = here.At("ValidateUserMemBuffer");
    if (m_totalSize == 0)
        Raise(site, VEXMORA_ERR_NOT_INITIALIZED, ErrorMessages::UserBufferNotInitialized(), m_serial);
    if (value == 0)
        Raise(site, VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::ValueNotCalculatedUntilAcquisitionStart(), m_serial);
    return value;
}

uint64_t UserBuffers::Divide(uint64_t imageSize)
{
    if (m_totalSize == 0)
        Raise(here.At("SetStreamBufferCountMax"), VEXMORA_ERR_INVALID_PARAMETER, ErrorMessages::InvalidUserBufferParameters(),
              m_serial);
    // Separate buffers can't be cut anew, so either all of them fit or none does. A block of 1000
    // bytes with images of 300 gives 3, and the last 100 bytes stay unused.
    if (!m_block)
        return m_size >= imageSize ? m_count : 0;
    m_size = imageSize;
    return m_totalSize / imageSize;
}

} // namespace Vexmora
