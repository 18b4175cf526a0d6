/*
 * Keeps a cloud's points in a PointCloudImpl, reached through a PointCloudData that each
 * PointCloud owns, and passes the point and PLY operations on to it through Forward. The store
 * sits in a shared_ptr, yet copying a cloud duplicates it, so two clouds don't share points after
 * a copy.
 */
#include <vexmora/PointCloud.h>

#include <core/Failure.h>
#include <vexmora/PointCloudImpl.h>

namespace Vexmora {

static const Place here{"Public\\PointCloud.cpp", "Vexmora::PointCloud::"};

// A missing store stays missing instead of turning into an empty one.
static std::shared_ptr<PointCloudImpl> Copy(const std::shared_ptr<PointCloudImpl>& store)
{
    return store ? std::make_shared<PointCloudImpl>(*store) : nullptr;
}

PointCloud::PointCloud()
    : m_data(std::make_unique<PointCloudData>(PointCloudData{std::make_shared<PointCloudImpl>()}))
{}

PointCloud::PointCloud(const PointCloud& other)
    : IPointCloud(other)
    , m_data(std::make_unique<PointCloudData>(PointCloudData{Copy(other.m_data->impl)}))
{}

PointCloud::~PointCloud() = default;

PointCloud& PointCloud::operator=(const PointCloud& other)
{
    // Only the store is exchanged, not the PointCloudData around it, so a pointer from
    // GetPointCloudData stays good and sees the new points.
    if (this != &other)
        m_data->impl = Copy(other.m_data->impl);
    return *this;
}

// The cloud keeps ownership; the pointer must not outlive it.
IPointCloud::PointCloudData* PointCloud::GetPointCloudData() const { return m_data.get(); }

void PointCloud::AddPoint(Stereo3DPoint point)
{
    Forward(here, "AddPoint", [&] { m_data->impl->AddPoint(point); });
}

Stereo3DPoint PointCloud::GetPoint(unsigned int index) const
{
    return Forward(here, "GetPoint", [&] { return m_data->impl->GetPoint(index); });
}

uint64_t PointCloud::GetNumPoints() const
{
    return Forward(here, "GetNumPoints", [&] { return m_data->impl->GetNumPoints(); });
}

void PointCloud::SavePointCloudAsPly(const std::string& fileName) const
{
    Forward(here, "SavePointCloudAsPly", [&] { m_data->impl->SavePointCloudAsPly(fileName); });
}

void PointCloud::LoadPointCloudFromPly(const std::string& fileName)
{
    Forward(here, "LoadPointCloudFromPly", [&] { m_data->impl->LoadPointCloudFromPly(fileName); });
}

void PointCloud::PrintPoints(unsigned int count) const
{
    Forward(here, "PrintPoints", [&] { m_data->impl->PrintPoints(count); });
}

} // namespace Vexmora
