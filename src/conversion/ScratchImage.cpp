/*
 * Lends pixel memory to intermediate images and takes it back for the next one. A ScratchImage
 * takes a block from the shared ScratchMemory, lays an image over it and returns the block in its
 * destructor. The mutex covers only the list of free blocks, so new memory is allocated outside
 * it.
 */
#include <conversion/ScratchImage.h>

#include <core/ImageSizes.h>
#include <core/PixelFormats.h>
#include <image/ImagePtrInternal.h>

#include <algorithm>

namespace Vexmora {

/// One block: the smallest that is large enough, or else a new one in place of the largest.
ScratchMemory::Blocks ScratchMemory::Take(uint64_t size)
{
    Blocks taken;
    {
        const std::lock_guard lock(m_mutex);
        m_free.sort([](const Block& a, const Block& b) { return a.size < b.size; });
        if (!m_free.empty()) {
            // The search stops before the last block, so when no smaller one fits it yields the
            // largest. With free blocks of 10, 20 and 30 bytes, a request for 15 takes 20, and one
            // for 40 takes 30, which is replaced below.
            const auto fitting =
                std::find_if(m_free.begin(), std::prev(m_free.end()), [&](const Block& block) { return block.size >= size; });
            taken.splice(taken.end(), m_free, fitting);
        }
    }
    if (taken.empty() || taken.front().size < size) {
        // The block that is too small is freed before its replacement is allocated, so both are
        // never held together.
        taken.clear();
        taken.push_back({std::make_unique_for_overwrite<uint8_t[]>(size), size});
    }
    return taken;
}

void ScratchMemory::GiveBack(Blocks& blocks)
{
    const std::lock_guard lock(m_mutex);
    m_free.splice(m_free.end(), blocks);
}

/// 0 for sizes that can't be counted: ResetImage refuses those.
static uint64_t GetImageSize(uint64_t width, uint64_t height, PixelFormatEnums format)
{
    const uint64_t size = GetPixelsSize(width, height, PixelFormatTranslator::GetBitsPerPixel(format));
    return size == endlessSize ? 0 : size;
}

ScratchImage::ScratchImage(ScratchMemory& memory, uint64_t width, uint64_t height, PixelFormatEnums format)
    : m_memory(memory)
    , m_block(memory.Take(GetImageSize(width, height, format)))
    , m_image(ImageInternal::Make())
{
    ImageInternal::GetImpl(*m_image).ResetImage(width, height, 0, 0, format,
                                                {m_block.front().bytes.get(), TL_PAYLOAD_TYPE_IMAGE, {}});
}

ScratchImage::ScratchImage(ScratchMemory& memory, const Image& model, PixelFormatEnums format)
    : ScratchImage(memory, model.GetWidth(), model.GetHeight(), format)
{
    ImageInfo& info = ImageInternal::GetImpl(*m_image).info;
    info = ImageInternal::GetImpl(model).info;
    info.losslessCompressed = info.jpegCompressed = info.hasChunkData = false;
}

ScratchImage::~ScratchImage() { m_memory.GiveBack(m_block); }

ImagePtr ScratchImage::Share() const { return ImagePtrInternal(m_image); }

} // namespace Vexmora
