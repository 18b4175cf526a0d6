#pragma once

#include <conversion/Worker.h>
#include <kernels/KernelCodes.h>
#include <vexmora/Definitions.h>
#include <vexmora/PixelFormat.h>

#include <array>
#include <barrier>

namespace Vexmora {

/// The converter's way to the demosaic kernels. The default method, 2x2 replication, is done in two halves on two threads, unless
/// these are busy with another image; all others run on the caller's thread.
class BayerProcessor
{
public:
    /// Both images are rows without padding. The tile is PixelFormatTranslator::GetBayerTileFormat's. Returns 0.
    /// @throws Exception VEXMORA_ERR_ERROR: the kernel refuses the formats or the size; VEXMORA_ERR_OUT_OF_MEMORY
    int ProcessImage(PixelFormatEnums sourceFormat, const uint8_t* source, uint32_t height, uint32_t width,
                     PixelFormatEnums destinationFormat, uint8_t* destination, ColorProcessingAlgorithm method, int tile, FourthElement fourth = FourthElement::Untouched);

private:
    /// An image or one half of it.
    struct WorkItem
    {
        PixelFormatEnums sourceFormat;
        const uint8_t* source;
        uint32_t height;
        uint32_t width;
        PixelFormatEnums destinationFormat;
        uint8_t* destination;
        DemosaicAlgorithm algorithm;
        int tile;
        FourthElement fourth;

        WorkItem Half(size_t which) const;
        bool Demosaic() const;
    };

    bool ProcessInHalves(const WorkItem& image);
    void WorkerLoop(size_t half);

    std::mutex m_runMutex;                ///< held by the caller whose image the workers have
    std::array<bool, 2> m_succeeded = {}; ///< written before the barrier, read after it
    std::barrier<> m_done{3};             ///< the two halves and the caller
    std::array<Worker<WorkItem>, 2> m_workers{Worker<WorkItem>([this] { WorkerLoop(0); }),
                                              Worker<WorkItem>([this] { WorkerLoop(1); })};
};

} // namespace Vexmora
