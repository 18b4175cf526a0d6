#pragma once

#include <vexmora/Export.h>
#include <vexmora/PointCloud.h>

#include <cstdint>
#include <string>
#include <vector>

namespace Vexmora {

/// The store behind a PointCloud: its points and its time stamp. A copy has points of its own.
class VEXMORA_API PointCloudImpl
{
public:
    // As in IPointCloud.

    void AddPoint(Stereo3DPoint point);
    Stereo3DPoint GetPoint(unsigned int index) const;
    uint64_t GetNumPoints() const;
    void SavePointCloudAsPly(const std::string& fileName) const;
    void LoadPointCloudFromPly(const std::string& fileName);
    void PrintPoints(unsigned int count) const;

    /// The time stamp of the disparity image that the points were computed from; 0 in a new store.
    uint64_t GetTimestamp() const;
    void SetTimestamp(uint64_t timestamp);

private:
    friend class PointCloudInternal; // hands over computed points without a copy

    std::vector<Stereo3DPoint> m_points;
    uint64_t m_timestamp = 0;
};

} // namespace Vexmora
