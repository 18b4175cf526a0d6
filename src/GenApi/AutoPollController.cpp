#include <vexmora/GenApi/AutoPollController.h>
#include <vexmora/GenApi/NodeMap.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <thread>

namespace Vexmora::GenApi {

using Clock = std::chrono::steady_clock;

/// One polling thread with all that it needs after the controller has gone.
struct AutoPollController::Polling
{
    const std::chrono::milliseconds period;
    std::mutex mutex; // guards the members below
    std::condition_variable wakeUp;
    bool isStopped = false;
    std::thread thread;

    explicit Polling(int64_t periodMs)
        : period(periodMs)
    {}

    Clock::time_point NextStart() const
    {
        using namespace std::chrono_literals;
        return Clock::now() + std::clamp(period, 0ms, std::chrono::milliseconds(24h * 365)); // beyond, the clock would overflow
    }

    void Run(NodeMap& nodeMap)
    {
        while (true) {
            const Clock::time_point next = NextStart();
            Poll(nodeMap);
            std::unique_lock lock(mutex);
            if (wakeUp.wait_until(lock, next, [this] { return isStopped; }))
                return;
        }
    }

    void Poll(NodeMap& nodeMap) const
    {
        try {
            if (nodeMap.GetNodeMapHandle()) // between two descriptions there is nothing to poll
                static_cast<INodeMap&>(nodeMap).Poll(period.count());
        } catch (...) {
            // a device that doesn't answer now may answer the next time
        }
    }
};

AutoPollController::AutoPollController(NodeMap& nodeMap)
    : m_nodeMap(nodeMap)
{}

AutoPollController::~AutoPollController() { Stop(); }

void AutoPollController::Start(int64_t periodMs)
{
    auto polling = std::make_shared<Polling>(periodMs);
    std::shared_ptr<Polling> previous = polling;
    {
        std::lock_guard lock(m_mutex);
        m_polling.swap(previous);
    }
    End(previous);

    std::lock_guard lock(polling->mutex);
    if (!polling->isStopped) // by another Start or Stop meanwhile
        polling->thread = std::thread([polling, &nodeMap = m_nodeMap] { polling->Run(nodeMap); });
}

void AutoPollController::Stop()
{
    std::shared_ptr<Polling> previous;
    {
        std::lock_guard lock(m_mutex);
        m_polling.swap(previous);
    }
    End(previous);
}

void AutoPollController::End(const std::shared_ptr<Polling>& polling)
{
    if (!polling)
        return;
    std::thread thread;
    {
        std::lock_guard lock(polling->mutex);
        polling->isStopped = true;
        thread.swap(polling->thread);
    }
    polling->wakeUp.notify_all();
    if (thread.get_id() == std::this_thread::get_id())
        thread.detach();
    else if (thread.joinable())
        thread.join();
}

} // namespace Vexmora::GenApi
