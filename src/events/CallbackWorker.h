#pragma once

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

    /// @param deliver runs client code; it throws nothing
    explicit CallbackWorker(std::function<void(Item&)> deliver, AtStop atStop = AtStop::Drop)
        : m_state(std::make_shared<State>())
    {
        m_state->deliver = std::move(deliver);
        m_state->atStop = atStop;
        m_thread = std::thread([state = m_state] { Work(*state); });
    }
    ~CallbackWorker() { Stop(); }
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

    /// Waits until the thread has ended, five seconds at most: then client code that doesn't return is left to itself. Called by
    /// that code, or a second time, it doesn't wait. Gives false when it waited in vain.
    bool Stop();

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
        bool hasEnded = false;
    };

    void DropItems(std::unique_lock<std::mutex>& lock);
    static void Work(State& state);

    const std::shared_ptr<State> m_state; // the thread's too: it may stay behind
    std::thread m_thread;                 // guarded by the mutex
};

template <class Item>
bool CallbackWorker<Item>::Stop()
{
    std::unique_lock lock(m_state->mutex);
    std::thread thread = std::exchange(m_thread, {});
    if (!thread.joinable())
        return true;
    m_state->isStopped = true;
    m_state->changed.notify_all();
    if (m_state->atStop == AtStop::Drop)
        DropItems(lock);

    const bool isOwnThread = thread.get_id() == std::this_thread::get_id();
    if (!isOwnThread && m_state->changed.wait_for(lock, std::chrono::seconds(5), [&] { return m_state->hasEnded; })) {
        lock.unlock();
        thread.join();
        return true;
    }
    DropItems(lock);
    thread.detach();
    return isOwnThread;
}

/// Lets them go without the lock: they may call whoever lent them.
template <class Item>
void CallbackWorker<Item>::DropItems(std::unique_lock<std::mutex>& lock)
{
    std::deque<Item> dropped;
    dropped.swap(m_state->items);
    lock.unlock();
    dropped.clear();
    lock.lock();
}

template <class Item>
void CallbackWorker<Item>::Work(State& state)
{
    std::unique_lock lock(state.mutex);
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
    state.hasEnded = true;
    state.changed.notify_all();
}

} // namespace Vexmora
