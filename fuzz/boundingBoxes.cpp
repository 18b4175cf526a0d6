// The chunk in which cameras send what their neural network found.

#include <vexmora/ChunkData.h>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const Vexmora::InferenceBoundingBoxResult boxes(data, int64_t(size));
    for (int i = 0; i <= boxes.GetBoxCount(); ++i)
        boxes.GetBoxAt(uint16_t(i));
    return 0;
}
