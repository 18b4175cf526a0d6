// The whole library on one sheet, from the simulated cameras. Each picture has an example of its own that says more.
//
//     raw mosaic    colour          corrected colour
//     heat map      polarisation    depth
//
//   Showcase [folder for sheet.png]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <chrono>
#include <cstring>
#include <iostream>
#include <string>
#include <thread>
#include <vector>

using namespace Vexmora;

/// A copy of one frame, which outlives the camera's buffers.
ImagePtr Grab(const CameraPtr& camera, PixelFormatEnums format)
{
    InitWithDefaults(camera);
    // A real sensor's colour filters overlap. The simulated one is perfect unless it is told otherwise.
    if (const GenApi::CBooleanPtr crosstalk = camera->GetNodeMap().GetNode("SimulatorColorCrosstalk"); crosstalk.IsValid())
        crosstalk->SetValue(true);
    camera->PixelFormat->SetValue(format);
    camera->BeginAcquisition();
    ImagePtr frame = Image::Create(RequireWhole(camera->GetNextImage(5000)));
    camera->EndAcquisition();
    camera->DeInit();
    return frame;
}

ImagePtr Colour(const ImagePtr& mosaic)
{
    ImageProcessor processor;
    processor.SetColorProcessing(COLOR_PROCESSING_WEIGHTED_DIRECTIONAL);
    return processor.Convert(mosaic, PixelFormat_RGB8);
}

/// The mosaic's samples as grey values.
ImagePtr Raw(const ImagePtr& mosaic)
{
    ImageProcessor processor;
    processor.SetColorProcessing(COLOR_PROCESSING_NONE);
    return processor.Convert(mosaic, PixelFormat_RGB8);
}

ImagePtr Corrected(const ImagePtr& colour)
{
    CCMSettings settings;
    settings.Application = VEXMORA_CCM_APPLICATION_GENERIC;
    settings.Sensor = VEXMORA_CCM_SENSOR_IMX250;
    settings.ColorTemperature = VEXMORA_CCM_COLOR_TEMP_CLOUDY_6500K;
    settings.ColorSpace = VEXMORA_CCM_COLOR_SPACE_OFF;
    return ImageUtilityCCM::CreateColorCorrected(colour, settings);
}

ImagePtr Heat(const ImagePtr& grey)
{
    return ImageUtilityHeatmap::CreateHeatmap(grey, 0, 220, HEATMAP_COLOR_BLACK, HEATMAP_COLOR_WHITE);
}

/// A cell of four polarisers gives one value, so the result is enlarged to the size of the others.
ImagePtr DegreeOfPolarization(const ImagePtr& frame)
{
    const ImagePtr degree = ImageUtilityPolarization::CreateDolp(frame);
    const ImagePtr grey = ImageUtility::CreateNormalized(degree, PixelFormat_Mono8, DATA_RANGE_ABSOLUTE);
    return Heat(ImageUtility::CreateScaled(grey, SCALING_NEAREST_NEIGHBOUR, 2));
}

CameraPtr PlugInStereoCamera(ISystem& system)
{
    const GenApi::CCommandPtr plug = system.GetTLNodeMap().GetNode("SimulatorPlugStereoCamera");
    plug->Execute();
    CameraPtr camera; // it takes a moment to arrive
    for (int attempt = 0; attempt < 1000 && !camera.IsValid(); ++attempt) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        camera = system.GetCameras().GetByDeviceID("SimGEV/Stereo");
    }
    return camera;
}

/// Red is near, blue is far.
ImagePtr Depth(const CameraPtr& camera)
{
    InitWithDefaults(camera);
    StereoCameraParameters calibration{};
    calibration.baseline = float(camera->Scan3dBaseline->GetValue());
    calibration.focalLength = float(camera->Scan3dFocalLength->GetValue());
    calibration.coordinateOffset = float(camera->Scan3dCoordinateOffset->GetValue());
    calibration.disparityScaleFactor = float(camera->Scan3dCoordinateScale->GetValue());
    calibration.totalDisparity = int32_t(camera->TotalDisparity->GetValue());
    calibration.invalidDataFlag = true;

    camera->BeginAcquisition();
    ImageList images = camera->GetNextImageSync(5000);
    const ImagePtr disparity =
        ImageUtilityStereo::ProcessDisparity(RequireWhole(images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1)),
                                             RequireWhole(images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1)),
                                             DISPARITY_PROCESSING_LOW_LATENCY, calibration);
    images.Release();
    camera->EndAcquisition();
    camera->DeInit();

    float nearest = 0, farthest = 0;
    const ImagePtr depth = ImageUtilityStereo::CreateDepthImage(disparity, calibration, 0, nearest, farthest);
    return ImageUtilityHeatmap::CreateHeatmap(depth, 1100, 2200, HEATMAP_COLOR_RED, HEATMAP_COLOR_BLUE, true, 0); // millimetres
}

/// Lays pictures of one size out in rows of three, on white.
void SaveSheet(const std::vector<ImagePtr>& pictures, const std::string& file)
{
    const size_t columns = 3, rows = (pictures.size() + columns - 1) / columns, gap = 8, pixelSize = 3;
    const size_t width = pictures[0]->GetWidth(), height = pictures[0]->GetHeight();
    const size_t sheetWidth = columns * (width + gap) - gap, sheetHeight = rows * (height + gap) - gap;
    std::vector<uint8_t> sheet(sheetWidth * sheetHeight * pixelSize, 255);

    const ImageProcessor processor;
    for (size_t i = 0; i < pictures.size(); ++i) {
        const ImagePtr picture = processor.Convert(pictures[i], PixelFormat_RGB8);
        const auto* pixels = static_cast<const uint8_t*>(picture->GetData());
        const size_t left = i % columns * (width + gap), top = i / columns * (height + gap);
        for (size_t y = 0; y < height; ++y)
            std::memcpy(&sheet[((top + y) * sheetWidth + left) * pixelSize], pixels + y * picture->GetStride(),
                        width * pixelSize);
    }
    Image::Create(sheetWidth, sheetHeight, 0, 0, PixelFormat_RGB8, sheet.data())->Save(file.c_str());
}

/// Another one stands in for a simulated camera that another program has.
CameraPtr Choose(const CameraList& cameras, const char* id)
{
    const CameraPtr camera = cameras.GetByDeviceID(id);
    return camera.IsValid() ? camera : cameras.GetByIndex(0);
}

std::vector<ImagePtr> TakePictures(ISystem& system)
{
    const CameraList cameras = system.GetCameras();
    const CameraPtr mono = Choose(cameras, "SimGEV/Cam0");
    const ImagePtr mosaic = Grab(Choose(cameras, "SimU3V/Cam0"), PixelFormat_BayerRG8);
    const ImagePtr colour = Colour(mosaic);
    return {Raw(mosaic),
            colour,
            Corrected(colour),
            Heat(Grab(mono, PixelFormat_Mono8)),
            DegreeOfPolarization(Grab(mono, PixelFormat_Polarized8)),
            Depth(PlugInStereoCamera(system))};
}

int main(int count, char** arguments)
{
    const std::string file = count > 1 ? arguments[1] + std::string("/sheet.png") : "sheet.png";
    try {
        SystemPtr system = System::GetInstance();
        SaveSheet(TakePictures(*system.get()), file);
        system->ReleaseInstance();
        std::cout << file << ": raw mosaic, colour, corrected colour; heat map, degree of polarisation, depth\n";
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}
