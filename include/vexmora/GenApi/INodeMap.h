#pragma once

#include <vexmora/GenApi/INode.h>

namespace Vexmora::GenApi {

class CLock;
class IPort;

/// The features of a device or of another module, by name.
///
/// Plain pointers to its nodes are valid as long as the node map lives; a CPointer, or a node bound with SetReference(), may be
/// kept for any time. The operations throw Exception while no description is loaded, except those for automatic polling.
class VEXMORA_API INodeMap
{
public:
    /// Replaces the list's contents with all nodes. They belong to the node map. Null stands for those without any use to
    /// clients, which descriptions of IEEE 1394 cameras have.
    virtual void GetNodes(node_vector& nodes) const = 0;
    /// Null when there is no node of this name.
    virtual INode* GetNode(const GenICam::gcstring& name) const = 0;

    /// Lets every feature be read from the device anew.
    virtual void InvalidateNodes() const = 0;

    /// Puts a port behind the port node "Device", or behind the one named. False when there is no such port node. The port
    /// must live until another one, or null, has taken its place or the node map has let go of its description.
    virtual bool Connect(IPort* port) const = 0;
    virtual bool Connect(IPort* port, const GenICam::gcstring& portName) const = 0;

    /// The name that the node map was made with, mostly "Device".
    virtual GenICam::gcstring GetDeviceName() = 0;

    /// Tells the features that need polling that so many milliseconds have passed; those that are due are read anew.
    virtual void Poll(int64_t elapsedTime) = 0;
    /// Polls every so many milliseconds on a thread of the node map's own.
    virtual void EnableAutoPoll(int64_t period) = 0;
    /// Waits for a poll that is under way, unless it is called with the node map locked, or from a callback of a feature, a
    /// device event or the log.
    virtual void DisableAutoPoll() = 0;

    /// Held while a feature is accessed. Lock it to keep other threads out over several accesses.
    virtual CLock& GetLock() const = 0;

    /// As many as GetNodes() lists.
    virtual uint64_t GetNumNodes() const = 0;
};

} // namespace Vexmora::GenApi
