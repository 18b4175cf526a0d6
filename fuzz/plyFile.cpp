// Point clouds from PLY files. Whatever was loaded must come back from a file of our own with as many points.

#include <fuzz/ImageFile.h>
#include <vexmora/PointCloud.h>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    Vexmora::PointCloud loaded, again;
    Try([&] { loaded.LoadPointCloudFromPly(WriteInput(data, size, "ply")); });
    loaded.SavePointCloudAsPly(GetPath("saved.ply"));
    again.LoadPointCloudFromPly(GetPath("saved.ply"));
    if (again.GetNumPoints() != loaded.GetNumPoints())
        std::abort();
    return 0;
}
