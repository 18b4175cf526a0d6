#pragma once

#include <cstdint>

namespace Vexmora {

/// A filled buffer that a stream lends out. The images made from it share the lease (a container can hold several images);
/// when the last of them has let go, the stream queues the buffer for another frame.
///
/// The stream implements this. The memory of the buffer stays as long as somebody holds the lease, whatever becomes of the
/// stream.
class BufferLease
{
public:
    virtual ~BufferLease() = default;

    /// The producer's handle of the buffer, shown to clients as the image's ID.
    virtual uint64_t GetHandle() const = 0;

    /// One image lets go. Called exactly once for every ImageImpl::AttachStreamBuffer.
    /// @throws Exception: the producer didn't take the buffer back; the image has let go all the same
    virtual void Release() = 0;
};

} // namespace Vexmora
