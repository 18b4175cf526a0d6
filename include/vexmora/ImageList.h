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

    virtual ImagePtr operator[](unsigned int index) = 0;
    virtual unsigned int GetSize() const = 0;

    // The first image that fits.
    // @throws Exception VEXMORA_ERR_NOT_AVAILABLE: there is none

    virtual ImagePtr GetByIndex(unsigned int index) const = 0;
    virtual ImagePtr GetByPixelFormat(PixelFormatEnums format) const = 0;
    virtual ImagePtr GetByStreamIndex(uint64_t streamIndex) const = 0;
    virtual ImagePtr GetByPayloadType(ImagePayloadType type) const = 0;

    virtual void Clear() = 0;
    virtual void RemoveByIndex(unsigned int index) = 0;
    virtual void RemoveByPixelFormat(PixelFormatEnums format) = 0;
    virtual void RemoveByStreamIndex(uint64_t streamIndex) = 0;
    virtual void RemoveByPayloadType(ImagePayloadType type) = 0;
    virtual void Append(const ImageList& other) = 0;
    virtual void Add(ImagePtr image) = 0;

    /// Gives the buffers of all images back to the camera.
    virtual void Release() = 0;

    /// Writes all images into one file that ends in sil or gendc.
    virtual void Save(const char* fileName) = 0;

protected:
    IImageList() = default;
    IImageList(const IImageList&) = default;
    IImageList& operator=(const IImageList&) = default;
};

class VEXMORA_API ImageList : public IImageList
{
public:
    /// Reads a file that ends in sil.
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
