#pragma once

#include <platform/features/NodeMap.h>
#include <platform/features/Port.h>

#include <compare>
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string_view>
#include <vector>

namespace GenApi_3_0 {

/// The ID of a chunk or an event: a number of up to 128 bits.
struct DataId
{
    uint64_t high = 0;
    uint64_t low = 0;
    friend auto operator<=>(const DataId&, const DataId&) = default;

    /// From hexadecimal digits, with or without "0x"; nothing when the text is no such number.
    static std::optional<DataId> FromText(std::string_view text);
    /// From bytes, the most significant first.
    static std::optional<DataId> FromBytes(const uint8_t* bytes, int length);
    /// The number of bytes that such a text stands for, 0 when it is no number.
    static int LengthOf(std::string_view text);
};

/// A port whose registers are the bytes of a buffer, read-only. It isn't available while no data is attached.
/// Negative addresses count from the end, and the register at 0x7FFFFFFFFFFFFFF0 tells the number of bytes, little endian.
/// Not synchronised: as long as a node map reads through it, it changes under that map's lock.
class MemoryPort : public IPort
{
public:
    _EAccessMode GetAccessMode() const override { return m_hasData ? RO : NA; }
    void Read(void* buffer, int64_t address, int64_t length) override;
    void Write(const void* buffer, int64_t address, int64_t length) override;

    /// Attaches a part of a buffer. Unless its bytes are copied, the buffer must stay valid until they are detached or replaced.
    void AttachData(const uint8_t* buffer, int64_t offset, int64_t length, bool copy);
    /// Raises InvalidArgumentException when no buffer can have this part.
    static void RequirePart(const uint8_t* buffer, int64_t offset, int64_t length);
    /// Attaches the same part of another buffer.
    void MoveToBuffer(const uint8_t* buffer);
    /// Reads the buffer itself again, in place of the copy.
    void DropCopy();
    void DetachData() { m_hasData = false; }

private:
    const uint8_t* m_data = nullptr; // in the buffer or in the copy
    const uint8_t* m_buffer = nullptr;
    int64_t m_offset = 0;
    int64_t m_length = 0;
    bool m_hasData = false;
    bool m_isCopied = false;
    std::vector<uint8_t> m_copy; // keeps its storage from one buffer to the next
};

/// A memory port in the place of a port node's own port, so that the features behind that node read its bytes.
class PluggedPort : public MemoryPort
{
public:
    PluggedPort() = default;
    explicit PluggedPort(PortNode& node) { Plug(node); }
    /// Derived classes call Unplug first in their own destructor, since a node map may be reading on another thread.
    ~PluggedPort() override { Unplug(); }
    PluggedPort(const PluggedPort&) = delete;
    PluggedPort& operator=(const PluggedPort&) = delete;

    void Plug(PortNode& node);
    /// Plugs into the port node that `object` is or stands for, if that node `isSuitable`. Otherwise answers false and changes
    /// nothing: the device's own port, for instance, must stay connected.
    bool TryPlug(IBase* object, bool (PortNode::*isSuitable)() const);
    /// Leaves the node, unless another port has taken the place already.
    void Unplug() noexcept;

    /// The port node; null when there is none or its node map has gone.
    std::shared_ptr<PortNode> Target() const { return m_node.lock(); }

    /// Runs a call that changes the attached data, and invalidates all features behind the node.
    template <class Call>
    void Change(Call&& call)
    {
        const auto node = Target();
        if (!node)
            return call();
        node->Map().Change([&] {
            call();
            node->InvalidateNode();
        });
    }

    _EInterfaceType GetPrincipalInterfaceType() const { return _EInterfaceType::IPort; }
    void InvalidateNode();

private:
    std::weak_ptr<PortNode> m_node; // lives as long as its node map
};

/// An adapter's connection to a node map: a Link is made from the map and ends when no call uses it any more.
/// May be opened and closed while other threads use it.
template <class Link>
class Connection
{
public:
    template <class... Options>
    void Open(INodeMap* nodeMap, const Options&... options)
    {
        auto* map = dynamic_cast<NodeMap*>(nodeMap);
        if (!map)
            Throw<GenICam_3_0::InvalidArgumentException>("An adapter needs a node map");
        Exchange(std::make_shared<Link>(*map, options...));
    }
    void Close() { Exchange(nullptr); }

    std::shared_ptr<Link> Get() const
    {
        std::lock_guard lock(m_mutex);
        return m_link;
    }

private:
    void Exchange(std::shared_ptr<Link> link)
    {
        std::lock_guard lock(m_mutex);
        m_link.swap(link); // the earlier one ends after the lock: that needs the lock of its node map
    }

    mutable std::mutex m_mutex; // guards the pointer
    std::shared_ptr<Link> m_link;
};

} // namespace GenApi_3_0
