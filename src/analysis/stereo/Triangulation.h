#pragma once

#include <analysis/stereo/Plane.h>
#include <vexmora/ImageUtilityStereo.h>

#include <optional>

namespace Vexmora::Stereo {

/// The geometry of a stereo camera: from raw disparity values to coordinates.
class Triangulation
{
public:
    explicit Triangulation(const StereoCameraParameters& camera)
        : m_camera(camera)
        , m_invalid(camera.invalidDataFlag ? LowBits<uint16_t>(camera.invalidDataValue) : noValue)
    {}

    bool IsValid(uint16_t raw) const { return raw != m_invalid; }

    float Z(uint16_t raw) const
    {
        return m_camera.baseline * m_camera.focalLength /
               (float(raw) * m_camera.disparityScaleFactor + m_camera.coordinateOffset);
    }
    float X(float u, float z) const { return (u - m_camera.principalPointU) * z / m_camera.focalLength; }
    float Y(float v, float z) const { return (v - m_camera.principalPointV) * z / m_camera.focalLength; }

private:
    static constexpr int noValue = -1;

    StereoCameraParameters m_camera;
    int m_invalid;
};

struct DepthRange
{
    uint16_t nearest;
    uint16_t farthest;
};

/// Writes depths in millimetres, and `fill` where there is none between 0 and `farthestMetres` that a sample can hold. Gives the
/// range of the depths, if there are any. The planes have one size and may be the same.
std::optional<DepthRange> ComputeDepths(Plane<const uint16_t> disparity, const Triangulation& camera, float farthestMetres,
                                        uint16_t fill, Plane<uint16_t> depth);

} // namespace Vexmora::Stereo
