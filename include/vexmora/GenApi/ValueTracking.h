#pragma once

#include <vexmora/Exception.h>

#include <mutex>
#include <utility>

namespace Vexmora::GenApi {

/// Remembers the last value read through a node. Copies go on from there by themselves.
template <class T>
class ValueTracking
{
public:
    ValueTracking() = default;
    ValueTracking(const ValueTracking& other)
        : m_state(other.Get())
    {}
    ValueTracking& operator=(const ValueTracking& other)
    {
        State state = other.Get();
        std::lock_guard lock(m_mutex);
        m_state = std::move(state);
        return *this;
    }

    /// Notes a value that was read, and returns it.
    T Note(T value)
    {
        std::lock_guard lock(m_mutex);
        if (m_state.recorded)
            m_state.changed = m_state.last != value;
        m_state.recorded = true;
        m_state.last = value;
        return value;
    }

    /// Runs a read that notes its value and tells whether that differs from the one before. False when the read fails.
    template <class Read>
    bool IsUpdated(Read&& read) const
    {
        try {
            read();
        } catch (const Exception&) {
            return false;
        }
        std::lock_guard lock(m_mutex);
        return m_state.changed;
    }

private:
    struct State
    {
        T last{};
        bool recorded = false;
        bool changed = true;
    };

    State Get() const
    {
        std::lock_guard lock(m_mutex);
        return m_state;
    }

    mutable std::mutex m_mutex; // guards the state: any thread may read the node
    State m_state;
};

} // namespace Vexmora::GenApi
