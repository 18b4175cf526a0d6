#include <conversion/AlphaChannelSetter.h>

#include <image/ImagePtrInternal.h>
#include <kernels/RowKernels.h>

namespace Vexmora {

void AlphaChannelSetter::Job::Fill() const
{
    for (size_t row = 0; row < rows.size(); row += stride)
        Kernels::FillAlpha(&rows[row], width);
}

uint32_t AlphaChannelSetter::EnqueueJob(Image* image)
{
    const ImageImpl& impl = ImageInternal::GetImpl(*image);
    const ImageGeometry& geometry = impl.geometry;
    Job job{0, impl.Rows(4 * geometry.width), geometry.width, geometry.stride};

    std::unique_lock lock(m_mutex);
    job.id = m_nextId++;
    if (!m_isWorkerBusy && geometry.width * geometry.height >= pixelsWorthAThread && m_worker.Offer(job)) {
        m_isWorkerBusy = true;
        return job.id;
    }
    lock.unlock();
    job.Fill();
    lock.lock();
    m_done.push_back(job.id);
    return job.id;
}

void AlphaChannelSetter::WaitForJob(uint32_t id)
{
    std::unique_lock lock(m_mutex);
    m_jobDone.wait(lock, [&] { return std::erase(m_done, id) > 0; });
}

bool AlphaChannelSetter::TakeCompletedJob(uint32_t id)
{
    const std::lock_guard lock(m_mutex);
    return std::erase(m_done, id) > 0;
}

void AlphaChannelSetter::SetAlphaChannel(Image* image) { WaitForJob(EnqueueJob(image)); }

void AlphaChannelSetter::AlphaWorkerLoop()
{
    while (const std::optional<Job> job = m_worker.NextJob()) {
        job->Fill();
        const std::lock_guard lock(m_mutex);
        m_done.push_back(job->id);
        m_isWorkerBusy = false;
        m_jobDone.notify_all();
    }
}

} // namespace Vexmora
