#pragma once

#include <conversion/Worker.h>
#include <kernels/KernelCodes.h>
#include <vexmora/Definitions.h>
#include <vexmora/PixelFormat.h>

#include <barrier>

namespace Vexmora {

/// The converter's way to the demosaic kernels, which run on the caller's thread. For the default method, 2x2 replication, a
/// worker does the lower half of the image meanwhile, unless it is busy with another image or doesn't get a core in time.
class BayerProcessor
{
public:
    /// Both images are rows without padding. The tile is PixelFormatTranslator::GetBayerTileFormat's. Returns 0.
    /// @throws Exception VEXMORA_ERR_ERROR: the kernel refuses the formats or the size; VEXMORA_ERR_OUT_OF_MEMORY
    int ProcessImage(PixelFormatEnums sourceFormat, const uint8_t* source, uint32_t height, uint32_t width,
                     PixelFormatEnums destinationFormat, uint8_t* destination, ColorProcessingAlgorithm method, int tile,
                     FourthElement fourth = FourthElement::Untouched);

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
    void WorkerLoop();

    std::mutex m_runMutex;          ///< held by the caller whose image the worker has
    bool m_workerSucceeded = false; ///< written before the barrier, read after it
    std::barrier<> m_done{2};       ///< the worker and the caller
    Worker<WorkItem> m_worker{[this] { WorkerLoop(); }};
};

} // namespace Vexmora
