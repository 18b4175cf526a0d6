#include <platform/features/MemoryPort.h>

#include <platform/features/Numbers.h>
#include <platform/os/FailureOf.h>

#include <cstring>
#include <limits>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::OutOfRangeException;

namespace {

constexpr int64_t lengthAddress = std::numeric_limits<int64_t>::max() - 15;

std::string_view Digits(std::string_view text)
{
    text = Trim(text);
    if (text.starts_with("0x") || text.starts_with("0X"))
        text.remove_prefix(2);
    return text;
}

/// The object may be an adapter that only stands for a port node: its name and node map lead to the real one.
PortNode* PortNodeOf(IBase* object)
{
    PortNode* found = nullptr;
    Os::FailureOf([&] { // an adapter over a port that is no node refuses these questions
        auto* const node = dynamic_cast<INode*>(object);
        auto* const map = node ? dynamic_cast<NodeMap*>(node->GetNodeMap()) : nullptr;
        found = map ? dynamic_cast<PortNode*>(map->GetNode(node->GetName())) : nullptr;
    });
    return found;
}

} // namespace

std::optional<DataId> DataId::FromText(std::string_view text)
{
    constexpr std::size_t half = 16; // digits of a 64-bit number
    const std::string_view digits = Digits(text);
    if (digits.size() > 2 * half)
        return std::nullopt;
    const std::size_t split = digits.size() > half ? digits.size() - half : 0;
    const auto high = split > 0 ? ParseHex(digits.substr(0, split)) : 0;
    const auto low = ParseHex(digits.substr(split));
    return high && low ? std::optional(DataId{*high, *low}) : std::nullopt;
}

int DataId::LengthOf(std::string_view text) { return FromText(text) ? int(Digits(text).size() + 1) / 2 : 0; }

std::optional<DataId> DataId::FromBytes(const uint8_t* bytes, int length)
{
    if (!bytes || length <= 0 || length > 16)
        return std::nullopt;
    DataId id;
    for (int i = 0; i < length; ++i) {
        id.high = id.high << 8 | id.low >> 56;
        id.low = id.low << 8 | bytes[i];
    }
    return id;
}

void MemoryPort::Read(void* buffer, int64_t address, int64_t length)
{
    if (!m_hasData)
        Throw<AccessException>("No data is attached to the port");
    if (address == lengthAddress && length > 0 && length <= int64_t{sizeof m_length}) {
        std::memcpy(buffer, &m_length, std::size_t(length));
        return;
    }
    const int64_t offset = address < 0 ? m_length + address : address;
    if (offset < 0 || length < 0 || offset > m_length || length > m_length - offset)
        Throw<OutOfRangeException>("The data ends before register ", address, " of ", length, " bytes");
    if (length > 0)
        std::memcpy(buffer, m_data + offset, std::size_t(length));
}

void MemoryPort::Write(const void*, int64_t, int64_t) { Throw<AccessException>("Received data can't be written"); }

void MemoryPort::RequirePart(const uint8_t* buffer, int64_t offset, int64_t length)
{
    if (offset < 0 || length < 0 || length > std::numeric_limits<int64_t>::max() - offset || (!buffer && length > 0))
        Throw<InvalidArgumentException>("No buffer has ", length, " bytes at ", offset);
}

void MemoryPort::AttachData(const uint8_t* buffer, int64_t offset, int64_t length, bool copy)
{
    RequirePart(buffer, offset, length);
    m_hasData = false;
    m_buffer = buffer;
    m_offset = offset;
    m_length = length;
    m_isCopied = copy;
    m_data = length > 0 ? buffer + offset : nullptr;
    if (copy) {
        m_copy.assign(m_data, m_data + length);
        m_data = m_copy.data();
    }
    m_hasData = true;
}

void MemoryPort::MoveToBuffer(const uint8_t* buffer)
{
    if (m_hasData)
        AttachData(buffer, m_offset, m_length, m_isCopied);
}

void MemoryPort::DropCopy()
{
    if (m_hasData)
        AttachData(m_buffer, m_offset, m_length, false);
    m_copy = {};
}

void PluggedPort::Plug(PortNode& node)
{
    Unplug();
    m_node = std::shared_ptr<PortNode>(node.Map().shared_from_this(), &node);
    node.SetPortImpl(this);
}

bool PluggedPort::TryPlug(IBase* object, bool (PortNode::*isSuitable)() const)
{
    PortNode* const node = PortNodeOf(object);
    if (!node || !(node->*isSuitable)())
        return false;
    Plug(*node);
    return true;
}

void PluggedPort::Unplug() noexcept
{
    if (const auto node = Target())
        Os::FailureInDestructor([&] { // the node map has cut the connection by its release, or a callback failed after the cut
            node->Map().Change([&] {
                if (node->ConnectedPort() == this)
                    node->SetPortImpl(nullptr);
            });
        });
    m_node.reset();
}

void PluggedPort::InvalidateNode()
{
    if (const auto node = Target())
        node->InvalidateNode();
}

} // namespace GenApi_3_0
