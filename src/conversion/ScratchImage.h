#pragma once

#include <vexmora/Image.h>

#include <list>
#include <memory>
#include <mutex>

namespace Vexmora {

/// The memory of intermediate images, kept from one conversion to the next: fresh memory costs more than most conversions do.
/// There are never more blocks than were in use at one time.
class ScratchMemory
{
private:
    friend class ScratchImage;

    struct Block
    {
        std::unique_ptr<uint8_t[]> bytes;
        uint64_t size = 0;
    };
    using Blocks = std::list<Block>; ///< blocks move between lists without anything that could fail

    Blocks Take(uint64_t size);
    void GiveBack(Blocks& blocks);

    std::mutex m_mutex; ///< guards the list
    Blocks m_free;
};

/// An intermediate image, for the length of a scope. Its pixels are whatever was there before.
class ScratchImage
{
public:
    ScratchImage(ScratchMemory& memory, uint64_t width, uint64_t height, PixelFormatEnums format);
    /// With the size and the description of another image, but not compressed and without chunk data.
    ScratchImage(ScratchMemory& memory, const Image& model, PixelFormatEnums format);
    ~ScratchImage();
    ScratchImage(const ScratchImage&) = delete;
    ScratchImage& operator=(const ScratchImage&) = delete;

    Image* get() const { return m_image.get(); }
    /// A handle that must not outlive this object.
    ImagePtr Share() const;

private:
    ScratchMemory& m_memory;
    ScratchMemory::Blocks m_block;
    std::shared_ptr<Image> m_image;
};

} // namespace Vexmora
