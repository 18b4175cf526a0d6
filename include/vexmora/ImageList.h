#pragma once

#include <vexmora/Definitions.h>
#include <vexmora/Export.h>
#include <vexmora/Handles.h>
#include <vexmora/PixelFormat.h>

#include <cstdint>
#include <memory>

namespace Vexmora {

class ImageList;
class ImageListImpl;

/// Images in order, for instance those that the streams of a camera took at the same time. A copy shares the images, not the
/// list. One list must not be used by two threads at once.
class VEXMORA_API IImageList
{
public:
    virtual ~IImageList() = default;

    /// As GetByIndex.
    virtual ImagePtr operator[](unsigned int index) = 0;
    virtual unsigned int GetSize() const = 0;

    // The first image that fits.
    // @throws Exception VEXMORA_ERR_NOT_AVAILABLE: there is none

    virtual ImagePtr GetByIndex(unsigned int index) const = 0;
    virtual ImagePtr GetByPixelFormat(PixelFormatEnums format) const = 0;
    virtual ImagePtr GetByStreamIndex(uint64_t streamIndex) const = 0;
    virtual ImagePtr GetByPayloadType(ImagePayloadType type) const = 0;

    /// Drops all handles. Images that others hold live on.
    virtual void Clear() = 0;
    /// The later images move up.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: there is no such index
    virtual void RemoveByIndex(unsigned int index) = 0;

    // Remove all images that fit.
    // @throws Exception VEXMORA_ERR_NOT_AVAILABLE: there is none

    virtual void RemoveByPixelFormat(PixelFormatEnums format) = 0;
    virtual void RemoveByStreamIndex(uint64_t streamIndex) = 0;
    virtual void RemoveByPayloadType(ImagePayloadType type) = 0;

    /// Adds the other list's images at the end, without copying their pixels.
    virtual void Append(const ImageList& other) = 0;
    /// Adds an image at the end, without copying its pixels.
    virtual void Add(ImagePtr image) = 0;

    /// Gives the buffers of all images back to the camera. The images stay in the list.
    /// @throws Exception VEXMORA_ERR_NOT_AVAILABLE: names those that failed; all others are released
    virtual void Release() = 0;

    /// Writes all images into one file, by its ending: sil, which keeps everything and can be loaded, or gendc.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: another ending
    /// @throws Exception VEXMORA_ERR_ERROR, VEXMORA_ERR_INVALID_BUFFER: the file can't be written, or an image was released
    virtual void Save(const char* fileName) = 0;

protected:
    IImageList() = default;
    IImageList(const IImageList&) = default;
    IImageList& operator=(const IImageList&) = default;
};

class VEXMORA_API ImageList : public IImageList
{
public:
    /// Reads a file that ends in sil. Incomplete images are completed as by Image::Load, with 1 GiB for all of them together.
    /// @throws Exception VEXMORA_ERR_ERROR: it is missing, damaged or ends in gendc
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: another ending
    static ImageList Load(const char* fileName);

    ImageList();
    ImageList(const ImageList& other);
    ~ImageList() override;
    ImageList& operator=(const ImageList& other);

    ImagePtr operator[](unsigned int index) override;
    unsigned int GetSize() const override;
    ImagePtr GetByIndex(unsigned int index) const override;
    ImagePtr GetByPixelFormat(PixelFormatEnums format) const override;
    ImagePtr GetByStreamIndex(uint64_t streamIndex) const override;
    ImagePtr GetByPayloadType(ImagePayloadType type) const override;
    void Clear() override;
    void RemoveByIndex(unsigned int index) override;
    void RemoveByPixelFormat(PixelFormatEnums format) override;
    void RemoveByStreamIndex(uint64_t streamIndex) override;
    void RemoveByPayloadType(ImagePayloadType type) override;
    void Append(const ImageList& other) override;
    void Add(ImagePtr image) override;
    void Release() override;
    void Save(const char* fileName) override;
    const ImagePtr operator[](unsigned int index) const;

private:
    std::unique_ptr<ImageListImpl> m_impl;
};

} // namespace Vexmora
