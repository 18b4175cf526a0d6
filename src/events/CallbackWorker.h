#pragma once

#include <events/ClientWork.h>
#include <platform/os/Finally.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <stop_token>
#include <thread>
#include <utility>

namespace Vexmora {

/// Hands items to client code one after another, on a thread of its own: whoever brings them never waits for it.
template <class Item>
class CallbackWorker
{
public:
    /// What becomes of items that wait when the worker is stopped.
    enum class AtStop { Drop, Deliver };

    /// How long a destructor waits for client code that doesn't return.
    static constexpr std::chrono::seconds limitedPatience{5};

    struct StopResult
    {
        size_t droppedItems = 0;
        bool hasTimedOut = false;
    };

    /// @param deliver runs client code; it throws nothing
    explicit CallbackWorker(std::function<void(Item&)> deliver, AtStop atStop = AtStop::Drop)
        : m_state(std::make_shared<State>())
    {
        m_state->deliver = std::move(deliver);
        m_state->atStop = atStop;
        m_thread = std::thread([state = m_state, work = ClientWork(m_state.get())] {
            work.Begin();
            Work(*state);
        });
    }
    ~CallbackWorker() { Stop(limitedPatience); }
    CallbackWorker(const CallbackWorker&) = delete;
    CallbackWorker& operator=(const CallbackWorker&) = delete;

    /// A stopped worker lets the item go.
    void Push(Item item)
    {
        std::lock_guard lock(m_state->mutex);
        if (m_state->isStopped)
            return;
        m_state->items.push_back(std::move(item));
        m_state->changed.notify_all();
    }

    /// Waits until everything is delivered. Gives false when the token or the worker was stopped before.
    bool WaitUntilIdle(std::stop_token stopping)
    {
        std::unique_lock lock(m_state->mutex);
        const auto isIdle = [&] { return m_state->items.empty() && !m_state->isBusy; };
        m_state->changed.wait(lock, stopping, [&] { return isIdle() || m_state->isStopped; });
        return isIdle() && !m_state->isStopped;
    }

    /// Ends the thread and waits for it. It doesn't wait a second time, nor when the client code that the thread runs is the
    /// caller or waits for the caller. When the patience is over, that code is left to itself.
    StopResult Stop(Patience patience);

private:
    struct State
    {
        std::function<void(Item&)> deliver;
        AtStop atStop;

        std::mutex mutex; // guards what follows; never held during a delivery
        std::condition_variable_any changed;
        std::deque<Item> items;
        bool isBusy = false;
        bool isStopped = false;
    };

    size_t DropItems(std::unique_lock<std::mutex>& lock);
    static void Work(State& state);

    const std::shared_ptr<State> m_state; // shared with the thread, which may outlive the worker
    std::thread m_thread;                 // guarded by the state's mutex
};

template <class Item>
auto CallbackWorker<Item>::Stop(Patience patience) -> StopResult
{
    std::unique_lock lock(m_state->mutex);
    std::thread thread = std::exchange(m_thread, {});
    if (!thread.joinable())
        return {};
    m_state->isStopped = true;
    m_state->changed.notify_all();
    size_t dropped = m_state->atStop == AtStop::Drop ? DropItems(lock) : 0;
    lock.unlock();

    const ClientWork::WaitResult waited = ClientWork::WaitFor(m_state.get(), patience);
    if (waited == ClientWork::WaitResult::Ended) {
        thread.join();
    } else {
        lock.lock();
        dropped += DropItems(lock);
        thread.detach();
    }
    return {dropped, waited == ClientWork::WaitResult::TimedOut};
}

/// Destroys the waiting items without the lock, since they may call whoever lent them. Gives how many there were.
template <class Item>
size_t CallbackWorker<Item>::DropItems(std::unique_lock<std::mutex>& lock)
{
    std::deque<Item> dropped;
    dropped.swap(m_state->items);
    const size_t count = dropped.size();
    lock.unlock();
    dropped.clear();
    lock.lock();
    return count;
}

template <class Item>
void CallbackWorker<Item>::Work(State& state)
{
    std::unique_lock lock(state.mutex);
    const Os::Finally end([&] {
        std::deque<Item> dropped; // goes last: the items may call whoever lent them
        if (!lock)                // client code has ended the thread
            lock.lock();
        state.isBusy = false;
        state.isStopped = true;
        dropped.swap(state.items);
        state.changed.notify_all();
        lock.unlock();
    });
    while (true) {
        state.changed.wait(lock, [&] { return !state.items.empty() || state.isStopped; });
        if (state.items.empty())
            break;
        {
            Item item = std::move(state.items.front());
            state.items.pop_front();
            state.isBusy = true;
            lock.unlock();
            state.deliver(item);
        } // the item goes before the lock is taken
        lock.lock();
        state.isBusy = false;
        state.changed.notify_all();
    }
}

} // namespace Vexmora
