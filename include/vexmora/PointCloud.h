#pragma once

#include <vexmora/Export.h>

#include <cstdint>
#include <memory>
#include <string>

namespace Vexmora {

class PointCloudImpl;

/// A point in front of a stereo camera, in the unit of the camera's baseline.
struct Stereo3DPoint
{
    float x; ///< to the right of the optical axis
    float y; ///< below the optical axis
    float z; ///< depth along the optical axis
    uint8_t r;
    uint8_t g;
    uint8_t b;
    uint32_t u; ///< column of the pixel that the point comes from
    uint32_t v; ///< row of that pixel
};

/// Coloured points in the order in which they were added. There is no lock: don't use a cloud while another thread changes it.
class VEXMORA_API IPointCloud
{
public:
    /// Holds the cloud's store, which also has its time stamp.
    struct PointCloudData
    {
        std::shared_ptr<PointCloudImpl> impl;
    };

    virtual ~IPointCloud() = default;

protected:
    virtual PointCloudData* GetPointCloudData() const = 0;

public:
    /// Adds a point at the end.
    virtual void AddPoint(Stereo3DPoint point) = 0;
    /// @throws Exception VEXMORA_ERR_INVALID_INDEX: the cloud has no such point
    virtual Stereo3DPoint GetPoint(unsigned int index) const = 0;
    virtual uint64_t GetNumPoints() const = 0;

    /// Writes the points and the time stamp as an ASCII PLY file. Coordinates get six decimals, whatever the locale.
    /// @throws Exception VEXMORA_ERR_STEREO_INVALID_FILENAME: the name doesn't end in ".ply"; no file is touched
    /// @throws Exception VEXMORA_ERR_IO: the file can't be opened, or the disk didn't take all of it
    virtual void SavePointCloudAsPly(const std::string& fileName) const = 0;
    /// Replaces the points by those of an ASCII PLY file whose vertices are x, y, z, red, green, blue, u and v, in this order.
    /// A time stamp in the file's header replaces the cloud's, even if the file is refused later on; the points change only when
    /// all were read.
    /// @throws Exception VEXMORA_ERR_IO: the file can't be opened or read
    /// @throws Exception VEXMORA_ERR_STEREO_INVALID_PLY_FILE: the header doesn't end, or the points that it announces don't
    /// follow
    virtual void LoadPointCloudFromPly(const std::string& fileName) = 0;

    /// Lists at most `count` evenly spread points on the standard output; all of them for 0. Leaves `std::cout` in fixed notation
    /// with six decimals.
    virtual void PrintPoints(unsigned int count) const = 0;

protected:
    IPointCloud() = default;
    IPointCloud(const IPointCloud&) = default;
    IPointCloud& operator=(const IPointCloud&) = default;
};

/// What ImageUtilityStereo::ComputePointCloud makes. Unlike images, clouds are values: a copy has points of its own.
class VEXMORA_API PointCloud : public IPointCloud
{
public:
    PointCloud();
    PointCloud(const PointCloud& other);
    ~PointCloud() override;
    /// If memory runs out, the cloud stays as it was.
    PointCloud& operator=(const PointCloud& other);

    void AddPoint(Stereo3DPoint point) override;
    Stereo3DPoint GetPoint(unsigned int index) const override;
    uint64_t GetNumPoints() const override;
    void SavePointCloudAsPly(const std::string& fileName) const override;
    void LoadPointCloudFromPly(const std::string& fileName) override;
    void PrintPoints(unsigned int count) const override;

protected:
    friend class PointCloudInternal; // the library's way to the store

    PointCloudData* GetPointCloudData() const override;

private:
    std::unique_ptr<PointCloudData> m_data;
};

} // namespace Vexmora
