/*
 * Runs a thread that touches the next queued buffer of a stream after each pause of a millisecond,
 * holding the producer's lock while it does, until destruction wakes and joins it.
 */
#include <simulator/modules/QueueWriter.h>

#include <simulator/modules/OpenStream.h>

namespace Simulator {

QueueWriter::QueueWriter(OpenStream& stream, std::mutex& producer)
    : m_thread([this, &stream, &producer] { Run(stream, producer); })
{}

QueueWriter::~QueueWriter()
{
    {
        const std::lock_guard lock(m_mutex);
        m_ends = true;
    }
    m_wake.notify_all();
    m_thread.join();
}

void QueueWriter::Run(OpenStream& stream, std::mutex& producer)
{
    constexpr std::chrono::milliseconds pause(1);
    std::unique_lock lock(m_mutex);
    while (!m_wake.wait_for(lock, pause, [this] { return m_ends; })) {
        // Given up before the producer's lock is taken, so the two are never held together and the
        // destructor can set m_ends during a touch.
        lock.unlock();
        {
            const std::lock_guard entered(producer);
            stream.TouchNextQueued();
        }
        lock.lock();
    }
}

} // namespace Simulator
