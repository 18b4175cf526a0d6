#pragma once

#include <simulator/modules/HandleTable.h>

#include <condition_variable>
#include <mutex>
#include <thread>

namespace Simulator {

class OpenStream;

/// Writes to the queued buffers of a running stream again and again, as the driver behind a stream may. The thread ends with this
/// object, which must not be destroyed by a thread that holds the producer's lock.
class QueueWriter
{
public:
    QueueWriter(OpenStream& stream, std::mutex& producer);
    ~QueueWriter();
    QueueWriter(const QueueWriter&) = delete;
    QueueWriter& operator=(const QueueWriter&) = delete;

private:
    void Run(OpenStream& stream, std::mutex& producer);

    std::mutex m_mutex; ///< guards m_ends
    std::condition_variable m_wake;
    bool m_ends = false;
    std::thread m_thread;
};

} // namespace Simulator
