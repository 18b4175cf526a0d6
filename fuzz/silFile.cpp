// Lists of images in one file.

#include <fuzz/ImageFile.h>

#include <vexmora/ImageList.h>

// Loads the input as an image list, uses its images and saves the list under another extension; a
// throwing Load skips both later steps.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string path = WriteInput(data, size, "sil");
    Try([&] {
        Vexmora::ImageList images = Vexmora::ImageList::Load(path.c_str());
        for (unsigned i = 0; i < images.GetSize(); ++i)
            Use(images[i]);
        images.Save(GetPath("list.gendc").c_str());
    });
    return 0;
}
