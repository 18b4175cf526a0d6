#pragma once

#include <vexmora/Export.h>

#include <cstdint>
#include <memory>

namespace Vexmora::GenApi {

class NodeMap;

/// Polls a node map once per period on a thread of its own. INodeMap::EnableAutoPoll() does the same with a controller that the
/// node map keeps; one that a client makes must not outlive the node map.
class VEXMORA_API AutoPollController
{
public:
    explicit AutoPollController(NodeMap& nodeMap);
    ~AutoPollController();
    AutoPollController(const AutoPollController&) = delete;
    AutoPollController& operator=(const AutoPollController&) = delete;

    /// Begins with a poll at once. A period of 0 or less polls without pause. Takes the place of the polling that runs.
    void Start(int64_t periodMs);

    /// Returns when the thread has ended. Where INodeMap::DisableAutoPoll() doesn't wait, a poll that has begun runs to its end
    /// afterwards.
    void Stop();

private:
    class Polling;

    NodeMap& m_nodeMap;
    const std::shared_ptr<Polling> m_polling;
};

} // namespace Vexmora::GenApi
