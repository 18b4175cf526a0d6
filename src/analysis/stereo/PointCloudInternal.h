#pragma once

#include <vexmora/PointCloudImpl.h>

namespace Vexmora {

/// The library's way from a point cloud to its store.
class PointCloudInternal
{
public:
    static PointCloudImpl& GetImpl(const PointCloud& cloud) { return *cloud.GetPointCloudData()->impl; }
    static std::vector<Stereo3DPoint>& GetPoints(const PointCloud& cloud) { return GetImpl(cloud).m_points; }
};

} // namespace Vexmora
