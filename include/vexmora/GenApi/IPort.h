#pragma once

#include <vexmora/GenApi/IBase.h>

namespace Vexmora::GenApi {

/// Reads and writes the memory of a device.
class VEXMORA_API IPort : virtual public IBase
{
public:
    /// Address and length count bytes. The bytes pass as they are, in the byte order of the device.
    virtual void Read(void* buffer, int64_t address, int64_t length) = 0;
    virtual void Write(const void* buffer, int64_t address, int64_t length) = 0;
};

/// A port that can be placed behind a node map's port node.
class VEXMORA_API IPortConstruct : virtual public IPort
{
public:
    /// Called with the port node when the port is connected to a node map.
    virtual void SetPortImpl(IPort* port) = 0;
    /// Whether numbers behind the port have the opposite byte order of what their registers say.
    virtual _EYesNo GetSwapEndianess() = 0;
};

/// A port to the additional data that a camera sends with an image.
class VEXMORA_API IChunkPort : virtual public IPort
{
public:
    /// The number of the port's chunk as a hexadecimal text.
    virtual GenICam::gcstring GetChunkID() const = 0;
    /// Whether the chunk's bytes are copied, so that they outlast the image's buffer.
    virtual _EYesNo CacheChunkData() const = 0;
};

/// A list of recorded write accesses.
class VEXMORA_API IPortWriteList
{
public:
    /// Adds a write, with a copy of its bytes.
    virtual void Write(const void* buffer, int64_t address, int64_t length) = 0;
    /// Sends the recorded writes to a port, in their order.
    virtual void Replay(IPort* port) = 0;

    /// A number of the caller's own, 0 at first.
    virtual void SetCookie(int64_t cookie) = 0;
    virtual int64_t GetCookie() = 0;
};

/// A port that sends recorded writes to its device.
class VEXMORA_API IPortReplay : virtual public IPort
{
public:
    /// invalidate lets every feature behind the port be read anew afterwards.
    virtual void Replay(IPortWriteList* list, bool invalidate = true) = 0;
};

/// A port whose writes can be recorded. They go to the device as well.
class VEXMORA_API IPortRecorder : virtual public IPortReplay
{
public:
    /// Adds the writes to the list from now on. Throws Exception when the port is recording already.
    virtual void StartRecording(IPortWriteList* list) = 0;
    /// Does nothing when the port is not recording.
    virtual void StopRecording() = 0;
};

} // namespace Vexmora::GenApi
