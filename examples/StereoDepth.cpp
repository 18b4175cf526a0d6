// Depth from a stereo camera: grabs one image set, refines its disparities, and saves a heat map of the depths and a coloured
// point cloud. Without a stereo camera it plugs in the simulated one.
//
//   StereoDepth [folder for the files]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <chrono>
#include <iostream>
#include <string>
#include <thread>

using namespace Vexmora;

constexpr uint16_t reach = 3; // metres: what is farther away is left out

CameraPtr FindStereoCamera(const SystemPtr& system)
{
    CameraList cameras = system->GetCameras();
    for (unsigned int i = 0; i < cameras.GetSize(); ++i)
        if (ImageUtilityStereo::IsStereoCamera(cameras.GetByIndex(i)))
            return cameras.GetByIndex(i);
    return CameraPtr();
}

CameraPtr PlugInSimulatedCamera(const SystemPtr& system)
{
    GenApi::CCommandPtr plug = system->GetTLNodeMap().GetNode("SimulatorPlugStereoCamera"); // no other producer has it
    if (!plug.IsValid())
        return CameraPtr();
    plug->Execute();

    CameraPtr camera; // like a real one, it takes a moment to arrive
    for (int attempt = 0; attempt < 1000 && !camera.IsValid(); ++attempt) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        camera = FindStereoCamera(system);
    }
    return camera;
}

// Read it after the size and place of the image are set: the principal point follows them.
StereoCameraParameters ReadCalibration(Camera& camera)
{
    StereoCameraParameters calibration{};
    calibration.coordinateOffset = float(camera.Scan3dCoordinateOffset->GetValue());
    calibration.baseline = float(camera.Scan3dBaseline->GetValue());
    calibration.focalLength = float(camera.Scan3dFocalLength->GetValue());
    calibration.principalPointU = float(camera.Scan3dPrincipalPointU->GetValue());
    calibration.principalPointV = float(camera.Scan3dPrincipalPointV->GetValue());
    calibration.disparityScaleFactor = float(camera.Scan3dCoordinateScale->GetValue());
    calibration.invalidDataValue = float(camera.Scan3dInvalidDataValue->GetValue());
    calibration.invalidDataFlag = camera.Scan3dInvalidDataFlag->GetValue();
    calibration.totalDisparity = int32_t(camera.TotalDisparity->GetValue());
    return calibration;
}

void SaveHeatMap(const ImagePtr& disparity, const StereoCameraParameters& calibration, const std::string& file)
{
    ImageUtilityStereo::maxDepthThresholdInMeter = reach;
    const uint16_t noDepth = 0;
    float nearest = 0, farthest = 0; // millimetres
    const ImagePtr depth = ImageUtilityStereo::CreateDepthImage(disparity, calibration, noDepth, nearest, farthest);
    ImageUtilityHeatmap::CreateHeatmap(depth, nearest, farthest, HEATMAP_COLOR_RED, HEATMAP_COLOR_BLUE, true, noDepth)
        ->Save(file.c_str());
    std::cout << file << ": from " << nearest << " mm (red) to " << farthest << " mm (blue)\n";
}

void SavePoints(const ImagePtr& disparity, const ImagePtr& rectified, const StereoCameraParameters& calibration,
                const std::string& file)
{
    PointCloudParameters selection{};
    selection.decimationFactor = 1;
    selection.ROIImageLeft = uint32_t(calibration.totalDisparity + int(calibration.coordinateOffset)); // unsure further left
    selection.ROIImageRight = uint32_t(disparity->GetWidth());
    selection.ROIImageBottom = uint32_t(disparity->GetHeight());
    selection.pointCloudXMin = selection.pointCloudYMin = -reach;
    selection.pointCloudXMax = selection.pointCloudYMax = selection.pointCloudZMax = reach;

    const PointCloud cloud = ImageUtilityStereo::ComputePointCloud(disparity, rectified, selection, calibration);
    cloud.SavePointCloudAsPly(file);
    std::cout << file << ": " << cloud.GetNumPoints() << " points\n";
}

void Measure(Camera& camera, const std::string& folder)
{
    const StereoCameraParameters calibration = ReadCalibration(camera);
    camera.BeginAcquisition();
    {
        const ImageList images = camera.GetNextImageSync(5000); // all that one exposure gave
        const ImagePtr rectified = RequireWhole(images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1));
        ImagePtr disparity = RequireWhole(images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1));

        ImageUtilityStereo::ProcessDisparityFromImage(disparity, rectified, DISPARITY_PROCESSING_HIGH_DENSITY, calibration);
        SaveHeatMap(disparity, calibration, folder + "/depth.png");
        SavePoints(disparity, rectified, calibration, folder + "/points.ply");
    } // the handles go, and with them the buffers go back to the camera
    camera.EndAcquisition();
}

int main(int count, char** arguments)
{
    try {
        SystemPtr system = System::GetInstance();
        CameraPtr camera = FindStereoCamera(system);
        if (!camera.IsValid())
            camera = PlugInSimulatedCamera(system);
        const bool isFound = camera.IsValid();
        if (isFound) {
            InitWithDefaults(camera);
            Measure(*camera.get(), count > 1 ? arguments[1] : ".");
            camera->DeInit();
        } else {
            std::cerr << "There is no free stereo camera.\n";
        }
        camera = CameraPtr();
        system->ReleaseInstance();
        return isFound ? 0 : 1;
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}
