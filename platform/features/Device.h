#pragma once

#include <platform/features/NodeMap.h>

namespace GenApi_3_0 {

/// The device behind a node map, for work that goes on when a piece of it fails. Whether the device only refuses something or has
/// gone is found out by asking it for a register that it has told before.
class Device
{
public:
    /// Raises why when the device tells no register; a node map without registers needs no device. Otherwise the node map forgets
    /// what it has read, since the device may have changed it by itself.
    explicit Device(INodeMap* nodeMap);

    /// Raises a failure when the device has gone.
    void Ask() const;

    /// Does a piece of work and returns what went wrong, or an empty text. Raises a failure when the device has gone.
    template <class Work>
    gcstring ProblemOf(Work&& work) const
    {
        const std::exception_ptr failure = Os::FailureOf(work);
        return failure ? Describe(failure) : gcstring();
    }

    /// Does a piece of work while nobody else can move a selector, and raises what it raises. Callbacks that fail at its end
    /// change nothing about it.
    template <class Work>
    void DoAlone(Work&& work) const
    {
        bool isDone = false;
        const std::exception_ptr failure = Os::FailureOf([&] {
            m_map.Read([&] {
                work();
                isDone = true;
            });
        });
        if (!isDone)
            std::rethrow_exception(failure);
    }

    /// Executes a command with which some devices prepare or end saving or loading. False without one.
    bool Execute(const char* name, gcstring_vector& problems) const;

private:
    gcstring Describe(const std::exception_ptr& failure) const;

    NodeMap& m_map;
    PortNode* m_port = nullptr; // null without registers
    int64_t m_address = 0;
    int64_t m_length = 0;
};

} // namespace GenApi_3_0
