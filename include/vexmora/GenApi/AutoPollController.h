#pragma once

#include <vexmora/Export.h>

#include <cstdint>
#include <memory>
#include <mutex>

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

    /// Begins with a poll at once. A period of 0 or less polls without pause. Ends the polling that runs.
    void Start(int64_t periodMs);

    /// Returns when the thread has ended. A callback that a poll has fired may call it too: the thread then ends by itself, after
    /// the callback, and doesn't touch the node map any more.
    void Stop();

private:
    struct Polling;
    static void End(const std::shared_ptr<Polling>& polling);

    NodeMap& m_nodeMap;
    std::mutex m_mutex; // guards the pointer
    std::shared_ptr<Polling> m_polling;
};

} // namespace Vexmora::GenApi
