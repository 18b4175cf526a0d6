// A heat map: false colours show differences in brightness that the eye misses in grey.

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <iostream>

using namespace Vexmora;

int main()
{
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindFirstCamera(system);
            InitWithDefaults(camera);
            *camera->PixelFormat = "Mono8";

            // Blue up to 10 % of white, then through cyan, green and yellow to red, from 80 % on.
            ImageUtilityHeatmap::SetHeatmapColorGradient(HEATMAP_COLOR_BLUE, HEATMAP_COLOR_RED);
            ImageUtilityHeatmap::SetHeatmapRange(10, 80);

            camera->BeginAcquisition();
            ImagePtr heatmap = ImageUtilityHeatmap::CreateHeatmap(RequireWhole(camera->GetNextImage(1000)));
            for (int i = 0; i < 5; ++i) // for a live view, fill the same image again and again
                ImageUtilityHeatmap::CreateHeatmap(RequireWhole(camera->GetNextImage(1000)), heatmap);
            camera->EndAcquisition();
            camera->DeInit();

            heatmap->Save("heatmap.png");
            std::cout << "Saved heatmap.png\n";
        }
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}
