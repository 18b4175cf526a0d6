#include <vexmora/GenApi/AutoPollController.h>

#include <GenApi/Binding.h>
#include <core/AwaitedThread.h>
#include <core/Failure.h>
#include <platform/os/FailureOf.h>
#include <platform/os/Finally.h>
#include <vexmora/GenApi/NodeMap.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <thread>

namespace Vexmora::GenApi {

namespace {

using Clock = std::chrono::steady_clock;

constexpr Place here{"GenApi\\AutoPollController.cpp", "Vexmora::GenApi::AutoPollController::"};

Clock::time_point After(int64_t periodMs)
{
    using namespace std::chrono_literals;
    constexpr std::chrono::milliseconds longest = 24h * 365; // beyond, the clock would overflow
    return Clock::now() + std::clamp(std::chrono::milliseconds(periodMs), 0ms, longest);
}

void Poll(NodeMap& nodeMap, int64_t periodMs)
{
    Os::FailureOf([&] {                 // a device that doesn't answer now may answer the next time
        if (nodeMap.GetNodeMapHandle()) // between two descriptions there is nothing to poll
            nodeMap.Poll(periodMs);
    });
}

bool IsLockedByThisThread(const NodeMap& nodeMap)
{
    const std::shared_ptr<Gc::INodeMap> layer = LayerOf(&nodeMap);
    if (!layer)
        return false;
    const std::unique_lock lock(layer->GetLock(), std::try_to_lock);
    return lock && layer->GetLock().GetRecursionCount() > 1;
}

} // namespace

/// The one polling thread and its orders. The thread holds a share of this object, since a callback may destroy the controller.
class AutoPollController::Polling : public std::enable_shared_from_this<Polling>
{
public:
    ~Polling()
    {
        if (m_thread.joinable()) // the polling thread itself has dropped the last share
            m_thread.detach();
    }

    void Start(NodeMap& nodeMap, int64_t periodMs)
    {
        std::lock_guard lock(m_mutex);
        if (m_waiting > 0) // a stop is under way, and counts as the later call
            return;
        m_periodMs = periodMs;
        Give(Order::Begin);
        if (m_isRunning)
            return;
        Join();
        m_thread = std::thread([self = shared_from_this(), &nodeMap] { self->Run(nodeMap); });
        m_isRunning = true;
    }

    void Stop(bool mayWait)
    {
        std::unique_lock lock(m_mutex);
        Give(Order::End);
        if (!mayWait || m_thread.get_id() == std::this_thread::get_id())
            return;
        ++m_waiting;
        m_changed.wait(lock, [this] { return !m_isRunning; });
        --m_waiting;
        Join();
    }

private:
    enum class Order { Begin, GoOn, End };

    void Give(Order order)
    {
        m_order = order;
        m_changed.notify_all();
    }

    /// Joins the thread, which must have left Run().
    void Join()
    {
        if (m_thread.joinable())
            m_thread.join();
    }

    void Run(NodeMap& nodeMap)
    {
        std::unique_lock lock(m_mutex);
        const Os::Finally end([&] {
            if (!lock) // a callback has ended the thread
                lock.lock();
            m_isRunning = false;
            m_changed.notify_all();
        });
        while (m_order != Order::End) {
            m_order = Order::GoOn;
            const int64_t periodMs = m_periodMs;
            const Clock::time_point next = After(periodMs);
            lock.unlock();
            Poll(nodeMap, periodMs);
            lock.lock();
            m_changed.wait_until(lock, next, [this] { return m_order != Order::GoOn; });
        }
    }

    std::mutex m_mutex; // guards the members; never held during a poll
    std::condition_variable m_changed;
    Order m_order = Order::End;
    int64_t m_periodMs = 0;
    bool m_isRunning = false;
    int m_waiting = 0; // stops that wait for the thread
    std::thread m_thread;
};

AutoPollController::AutoPollController(NodeMap& nodeMap)
    : m_nodeMap(nodeMap)
    , m_polling(std::make_shared<Polling>())
{}

AutoPollController::~AutoPollController() { m_polling->Stop(true); }

void AutoPollController::Start(int64_t periodMs)
{
    Forward(here, "Start", [&] { m_polling->Start(m_nodeMap, periodMs); });
}

// The polling thread may be waiting for a callback, and for whoever holds the node map's lock: these don't wait for it.
void AutoPollController::Stop() { m_polling->Stop(!AwaitedThread::IsThis() && !IsLockedByThisThread(m_nodeMap)); }

} // namespace Vexmora::GenApi
