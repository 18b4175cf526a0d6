#pragma once

#include <conversion/Worker.h>
#include <vexmora/Image.h>

#include <span>
#include <vector>

namespace Vexmora {

/// Sets the fourth byte of every pixel of an image to 255, on a thread of its own while the caller writes the other three. A
/// caller that finds the thread busy with another image does the job itself.
class AlphaChannelSetter
{
public:
    /// Returns the job's id. The image must keep its buffer until the job has been waited for.
    uint32_t EnqueueJob(Image* image);
    void WaitForJob(uint32_t id);
    /// True, once, when the job is done.
    bool TakeCompletedJob(uint32_t id);
    /// Queues a job and waits for it.
    void SetAlphaChannel(Image* image);

private:
    struct Job
    {
        uint32_t id;
        std::span<uint8_t> rows;
        uint64_t width;
        uint64_t stride;

        void Fill() const;
    };

    void AlphaWorkerLoop();

    std::mutex m_mutex; ///< guards the three members after the condition
    std::condition_variable m_jobDone;
    uint32_t m_nextId = 0;
    bool m_isWorkerBusy = false;
    std::vector<uint32_t> m_done; ///< jobs that nobody has waited for yet
    Worker<Job> m_worker{[this] { AlphaWorkerLoop(); }};
};

/// A job that is waited for on every way out of a scope.
class ScopedAlphaJob
{
public:
    ScopedAlphaJob(AlphaChannelSetter& setter, Image* image)
        : m_setter(setter)
        , m_id(setter.EnqueueJob(image))
    {}
    ~ScopedAlphaJob() { m_setter.WaitForJob(m_id); }
    ScopedAlphaJob(const ScopedAlphaJob&) = delete;
    ScopedAlphaJob& operator=(const ScopedAlphaJob&) = delete;

private:
    AlphaChannelSetter& m_setter;
    uint32_t m_id;
};

} // namespace Vexmora
