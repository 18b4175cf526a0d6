// Makes colours from one raw frame by each method, and saves the same detail of all of them side by side, enlarged.
//
//   DemosaicMethods [picture file]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <iostream>
#include <string>

using namespace Vexmora;

struct Method
{
    ColorProcessingAlgorithm algorithm;
    const char* name;
};

const Method methods[] = {
    {COLOR_PROCESSING_NONE, "none"},
    {COLOR_PROCESSING_REPLICATE_2X2, "2x2 replication"},
    {COLOR_PROCESSING_WINDOW_2X2, "2x2 window"},
    {COLOR_PROCESSING_EDGE_SENSING, "edge sensing"},
    {COLOR_PROCESSING_BILINEAR, "bilinear"},
    {COLOR_PROCESSING_GRADIENT_CORRECTED, "gradient-corrected"},
    {COLOR_PROCESSING_VARIABLE_GRADIENTS, "variable gradients"},
    {COLOR_PROCESSING_WEIGHTED_DIRECTIONAL, "weighted directional"},
    {COLOR_PROCESSING_DIRECTIONAL_FILTER, "directional filter"},
};

const uint64_t columns = 3, rows = 3; // of the sheet
const uint64_t detail = 80;           // pixels of the frame, across and down
const uint64_t zoom = 4;
const uint64_t gap = 6;
const uint64_t cell = detail * zoom + gap;

// A frame of the first camera that sends a mosaic; an empty handle when there is none.
ImagePtr GrabMosaic(const CameraList& cameras)
{
    ImagePtr mosaic;
    for (unsigned int i = 0; i < cameras.GetSize() && !mosaic.IsValid(); ++i) {
        CameraPtr camera = cameras.GetByIndex(i);
        InitWithDefaults(camera);
        if (std::string(camera->PixelFormat->ToString().c_str()).find("Bayer") == 0) {
            camera->BeginAcquisition();
            mosaic =
                Image::Create(RequireWhole(camera->GetNextImage(5000))); // a copy: the frame's buffer goes back to the camera
            camera->EndAcquisition();
        }
        camera->DeInit();
    }
    return mosaic;
}

// Copies the middle of an RGB8 picture into one cell of the sheet.
void PasteDetail(const ImagePtr& picture, const ImagePtr& sheet, uint64_t place)
{
    const uint64_t width = std::min(detail, picture->GetWidth()), height = std::min(detail, picture->GetHeight());
    const auto* from = static_cast<const uint8_t*>(picture->GetData()) +
                       (picture->GetHeight() - height) / 2 * picture->GetStride() + (picture->GetWidth() - width) / 2 * 3;
    auto* to = static_cast<uint8_t*>(sheet->GetData()) + (gap + place / columns * cell) * sheet->GetStride() +
               (gap + place % columns * cell) * 3;
    for (uint64_t y = 0; y < height * zoom; ++y)
        for (uint64_t x = 0; x < width * zoom; ++x)
            std::memcpy(to + y * sheet->GetStride() + 3 * x, from + y / zoom * picture->GetStride() + 3 * (x / zoom), 3);
}

ImagePtr MakeSheet(const ImagePtr& mosaic)
{
    ImagePtr sheet = Image::Create(gap + columns * cell, gap + rows * cell, 0, 0, PixelFormat_RGB8, nullptr);
    std::memset(sheet->GetData(), 255, sheet->GetImageSize());

    // One processor and one destination serve all conversions: only the first has to ask for memory.
    ImageProcessor processor;
    ImagePtr picture = processor.Convert(mosaic, PixelFormat_RGB8);
    uint64_t place = 0;
    for (const Method& method : methods) {
        processor.SetColorProcessing(method.algorithm);
        const auto start = std::chrono::steady_clock::now();
        processor.Convert(mosaic, picture, PixelFormat_RGB8);
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;

        PasteDetail(picture, sheet, place++);
        std::printf("%22s %6.2f ms%s", method.name, time.count(), place % columns == 0 ? "\n" : "");
    }
    return sheet;
}

int main(int count, char** arguments)
{
    const char* const file = count > 1 ? arguments[1] : "DemosaicMethods.png";
    try {
        SystemPtr system = System::GetInstance();
        const ImagePtr mosaic = GrabMosaic(system->GetCameras());
        system->ReleaseInstance();
        if (!mosaic.IsValid()) {
            std::cerr << "No free camera is set to a Bayer format.\n";
            return 1;
        }
        MakeSheet(mosaic)->Save(file);
        std::cout << file << " shows them in this order.\n";
        return 0;
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}
