#pragma once

#include <vexmora/ImageList.h>

#include <cstdint>
#include <vector>

namespace Vexmora {

/// The images behind an ImageList. A list belongs to one thread at a time.
class ImageListImpl
{
public:
    unsigned GetSize() const { return unsigned(m_images.size()); }
    void Add(const ImagePtr& image) { m_images.push_back(image); }
    void Append(const ImageListImpl& other);
    void Clear() { m_images.clear(); }

    ImagePtr GetByIndex(unsigned index) const;
    ImagePtr GetByPayloadType(ImagePayloadType type) const;
    ImagePtr GetByPixelFormat(PixelFormatEnums format) const;
    ImagePtr GetByStreamIndex(uint64_t streamIndex) const;

    void RemoveByIndex(unsigned index);
    void RemoveByPayloadType(ImagePayloadType type);
    void RemoveByPixelFormat(PixelFormatEnums format);
    void RemoveByStreamIndex(uint64_t streamIndex);

    /// Releases every image, also after one has failed.
    void Release();

    void Save(const char* path) const;
    static ImageListImpl Load(const char* path);

    /// The images in the order of list files.
    template <class Archive>
    void serialize(Archive& archive, unsigned version);

private:
    void SaveSil(const char* path) const;
    void SaveGenDC(const char* path) const;
    static ImageListImpl LoadSil(const char* path);

    std::vector<ImagePtr> m_images;
};

} // namespace Vexmora
