/*
 * Keeps a list of images behind a public interface, with the list itself in an ImageListImpl that
 * belongs to this object. Lookups and removals choose by position, pixel format, stream index or
 * payload type and go through Forward to the ImageListImpl, which decides what a missing entry
 * means. Copying builds a second ImageListImpl, so adding to one list does not lengthen the other.
 */
#include <core/Failure.h>
#include <image/ImageListImpl.h>

namespace Vexmora {

static const Place here{"Public\\ImageList.cpp", "Vexmora::ImageList::"};

ImageList::ImageList()
    : m_impl(std::make_unique<ImageListImpl>())
{}

ImageList::ImageList(const ImageList& other)
    : IImageList(other)
    , m_impl(std::make_unique<ImageListImpl>(*other.m_impl))
{}

ImageList::~ImageList() = default;

// The new ImageListImpl is complete before the old one goes, so an exception while copying leaves
// this list as it was. The self test saves a pointless copy.
ImageList& ImageList::operator=(const ImageList& other)
{
    if (this != &other)
        m_impl = std::make_unique<ImageListImpl>(*other.m_impl);
    return *this;
}

ImageList ImageList::Load(const char* fileName)
{
    return Forward(here, "Load", [&] {
        // Starts from a default list because the loaded ImageListImpl needs an ImageList around
        // it; its m_impl then takes over the contents.
        ImageList loaded;
        *loaded.m_impl = ImageListImpl::Load(fileName);
        return loaded;
    });
}

// Returns the pointer by value, so assigning to list[0] changes a temporary and not the entry in
// the list.
ImagePtr ImageList::operator[](unsigned int index)
{
    return Forward(here, "operator []", [&] { return GetByIndex(index); });
}

const ImagePtr ImageList::operator[](unsigned int index) const
{
    return Forward(here, "operator []", [&] { return GetByIndex(index); });
}

unsigned int ImageList::GetSize() const { return m_impl->GetSize(); }

ImagePtr ImageList::GetByIndex(unsigned int index) const
{
    return Forward(here, "GetByIndex", [&] { return m_impl->GetByIndex(index); });
}

ImagePtr ImageList::GetByPixelFormat(PixelFormatEnums format) const
{
    return Forward(here, "GetByPixelFormat", [&] { return m_impl->GetByPixelFormat(format); });
}

ImagePtr ImageList::GetByStreamIndex(uint64_t streamIndex) const
{
    return Forward(here, "GetByStreamIndex", [&] { return m_impl->GetByStreamIndex(streamIndex); });
}

ImagePtr ImageList::GetByPayloadType(ImagePayloadType type) const
{
    return Forward(here, "GetByPayloadType", [&] { return m_impl->GetByPayloadType(type); });
}

void ImageList::RemoveByIndex(unsigned int index)
{
    Forward(here, "RemoveByIndex", [&] { m_impl->RemoveByIndex(index); });
}

void ImageList::RemoveByPixelFormat(PixelFormatEnums format)
{
    Forward(here, "RemoveByPixelFormat", [&] { m_impl->RemoveByPixelFormat(format); });
}

void ImageList::RemoveByStreamIndex(uint64_t streamIndex)
{
    Forward(here, "RemoveByStreamIndex", [&] { m_impl->RemoveByStreamIndex(streamIndex); });
}

void ImageList::RemoveByPayloadType(ImagePayloadType type)
{
    Forward(here, "RemoveByPayloadType", [&] { m_impl->RemoveByPayloadType(type); });
}

void ImageList::Clear() { m_impl->Clear(); }
void ImageList::Append(const ImageList& other) { m_impl->Append(*other.m_impl); }
void ImageList::Add(ImagePtr image) { m_impl->Add(image); }

void ImageList::Release()
{
    Forward(here, "Release", [&] { m_impl->Release(); });
}

void ImageList::Save(const char* fileName)
{
    Forward(here, "Save", [&] { m_impl->Save(fileName); });
}

} // namespace Vexmora
