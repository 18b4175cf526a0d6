#pragma once

#include <vexmora/Vexmora.h>

#include <cmath>

inline Vexmora::StereoCameraParameters ReadCalibration(Vexmora::Camera& camera)
{
    const auto read = [](Vexmora::GenApi::IFloat* feature) { return float(feature->GetValue()); };
    return {read(camera.Scan3dCoordinateOffset),
            read(camera.Scan3dBaseline),
            read(camera.Scan3dFocalLength),
            read(camera.Scan3dPrincipalPointU),
            read(camera.Scan3dPrincipalPointV),
            read(camera.Scan3dCoordinateScale),
            read(camera.Scan3dInvalidDataValue),
            camera.Scan3dInvalidDataFlag->GetValue(),
            int32_t(camera.TotalDisparity->GetValue())};
}

/// Every pixel, wherever its point lies.
inline constexpr Vexmora::PointCloudParameters everything = {1, 0, 0, ~0U, ~0U, -1e9F, 1e9F, -1e9F, 1e9F, -1e9F, 1e9F};

/// Copies of what the simulated stereo camera delivers for one exposure, and the true disparities of the same scene.
struct Shot
{
    /// The camera is initialised and doesn't stream.
    explicit Shot(Vexmora::Camera& camera)
        : calibration(ReadCalibration(camera))
    {
        Grab(camera, true, truth);
        Grab(camera, false, disparity);
    }

    /// How far depths are from the truth, to the right of the band where a camera can't search all disparities.
    struct Errors
    {
        double holes = 0;           ///< per cent of the pixels
        double outliers = 0;        ///< per cent of the pixels: those whose depth is more than a tenth off
        double meanMillimetres = 0; ///< of all that aren't holes
    };

    Errors Judge(const Vexmora::ImagePtr& disparities) const
    {
        const Vexmora::ImagePtr found = Depth(disparities), expected = Depth(truth);
        const auto width = size_t(truth->GetWidth()),
                   band = size_t(calibration.coordinateOffset) + size_t(calibration.totalDisparity);
        double pixels = 0, holes = 0, outliers = 0, sum = 0;
        for (size_t i = 0; i < width * truth->GetHeight(); ++i) {
            if (i % width < band)
                continue;
            const double is = static_cast<const uint16_t*>(found->GetData())[i];
            const double should = static_cast<const uint16_t*>(expected->GetData())[i];
            const double error = is == 0 ? 0 : std::abs(is - should);
            ++pixels;
            holes += is == 0;
            outliers += error > should / 10;
            sum += error;
        }
        return {100 * holes / pixels, 100 * outliers / pixels, sum / (pixels - holes)};
    }

    /// In millimetres; 0 in holes.
    Vexmora::ImagePtr Depth(const Vexmora::ImagePtr& disparities) const
    {
        float nearest = 0, farthest = 0;
        return Vexmora::ImageUtilityStereo::CreateDepthImage(disparities, calibration, 0, nearest, farthest);
    }

    Vexmora::ImagePtr Process(Vexmora::DisparityProcessingMethod method) const
    {
        return Vexmora::ImageUtilityStereo::ProcessDisparity(disparity, rectified, method, calibration);
    }

    Vexmora::StereoCameraParameters calibration;
    Vexmora::ImagePtr rectified, disparity, truth;

private:
    void Grab(Vexmora::Camera& camera, bool isFlawless, Vexmora::ImagePtr& disparities)
    {
        using namespace Vexmora;
        GenApi::CBooleanPtr(camera.GetNodeMap().GetNode("SimulatorFlawlessDisparity"))->SetValue(isFlawless);
        camera.TriggerMode->SetValue(TriggerMode_On); // both acquisitions give their first frame, however slow the machine is
        camera.BeginAcquisition();
        camera.TriggerSoftware->Execute();
        ImageList images = camera.GetNextImageSync(60000);
        rectified = Image::Create(images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1));
        disparities = Image::Create(images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1));
        images.Release();
        camera.EndAcquisition();
    }
};
