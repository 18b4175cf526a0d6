#include <platform/features/Device.h>

#include <platform/features/Commands.h>
#include <platform/features/Pointer.h>
#include <platform/features/Port.h>

#include <set>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::GenericException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::TimeoutException;

namespace {

NodeMap& Required(INodeMap* nodeMap)
{
    auto* const map = dynamic_cast<NodeMap*>(nodeMap);
    if (!map)
        Throw<InvalidArgumentException>("Settings need a node map to be saved from or loaded into");
    return *map;
}

/// The port through which a register reaches the device; null for what came with an image or an event.
PortNode* DevicePortOf(const INode& bytes)
{
    node_vector links;
    bytes.GetChildren(links);
    for (INode* link : links)
        if (auto* const port = dynamic_cast<PortNode*>(link))
            return port->IsForChunks() || port->IsForEvents() ? nullptr : port;
    return nullptr;
}

} // namespace

Device::Device(INodeMap* nodeMap)
    : m_map(Required(nodeMap))
{
    int triesLeft = 5;       // each may cost a time-out
    std::set<int64_t> asked; // many nodes may be bits of one register
    node_vector nodes;
    m_map.GetNodes(nodes);
    for (INode* node : nodes) {
        auto* const bytes = dynamic_cast<IRegister*>(node);
        PortNode* const port = bytes ? DevicePortOf(*node) : nullptr;
        if (!port)
            continue;
        m_port = port;
        try {
            if (!CanRead(bytes->GetAccessMode()))
                continue;
            m_address = bytes->GetAddress();
            m_length = bytes->GetLength();
            if (!asked.insert(m_address).second)
                continue;
            Ask();
            m_map.InvalidateNodes();
            return;
        } catch (const GenericException&) { // the description doesn't fit the device
        } catch (const std::exception&) {
            if (--triesLeft == 0)
                throw;
        }
    }
    if (m_port)
        Throw<AccessException>("The device tells none of its registers. It may have been unplugged");
}

void Device::Ask() const
{
    if (!m_port)
        return;
    std::string bytes(std::size_t(m_length), '\0');
    m_port->Read(bytes.data(), m_address, m_length);
}

gcstring Device::Describe(const std::exception_ptr& failure) const
{
    try {
        std::rethrow_exception(failure);
    } catch (const GenericException& refusal) { // by the feature tree itself
        return refusal.what();
    } catch (const std::exception& failure) {
        Ask();
        return failure.what();
    } catch (...) {
        return "Unknown failure";
    }
}

bool Device::Execute(const char* name, gcstring_vector& problems) const
{
    constexpr std::chrono::seconds patience(1);
    const CPointer<ICommand> command(m_map.GetNode(name));
    bool isExecuted = false;
    const gcstring problem = ProblemOf([&] {
        isExecuted = command && CanWrite(command->GetAccessMode());
        if (isExecuted)
            try {
                ExecuteAndWait(*command, patience);
            } catch (const TimeoutException&) { // some registers keep what was written, so that the command never looks done
            }
    });
    if (!problem.empty())
        problems.push_back(std::string(name) + ": " + problem.str());
    return isExecuted;
}

} // namespace GenApi_3_0
