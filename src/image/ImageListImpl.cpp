/*
 * Keeps an ordered list of image handles and looks images up, removes, releases, saves and loads
 * them. Searches by a property go through two shared templates, Find and Remove, which call a
 * getter on the images and turn any failure into an error with the caller's text. Saving and
 * loading choose the format by the path's ending: sil files run through serialize in both
 * directions, gendc files can only be written. Nothing here locks the list itself; only the single
 * images are locked while they are written.
 */
#include <image/ImageListImpl.h>

#include <core/Failure.h>
#include <image/FileExtension.h>
#include <image/GenDCFile.h>
#include <image/ImageArchive.h>
#include <image/ImagePtrInternal.h>

namespace Vexmora {

static const Place here{"ImageListImpl.cpp", "Vexmora::ImageListImpl::"};

/// Messages with a text of another failure in them are cut at this length.
static const size_t maxMessage = 511;

// Texts of up to 511 characters come out whole. Longer ones lose their end, so `after` is the
// first part to go.
static std::string Quote(const char* before, const std::string& text, const char* after)
{
    return (before + text + after).substr(0, maxMessage);
}

void ImageListImpl::Append(const ImageListImpl& other)
{
    // Inserting a vector's own range into itself would read through iterators that the growth
    // invalidates, hence the copy.
    const std::vector<ImagePtr> added = other.m_images; // the other list may be this one
    m_images.insert(m_images.end(), added.begin(), added.end());
}

ImagePtr ImageListImpl::GetByIndex(unsigned index) const
{
    if (index >= m_images.size())
        Raise(here.At("GetByIndex"), VEXMORA_ERR_NOT_AVAILABLE, "Index is out of range.");
    return m_images[index];
}

// The images behind the removed one move down by one index. To remove several by index, start with
// the highest.
void ImageListImpl::RemoveByIndex(unsigned index)
{
    if (index >= m_images.size())
        Raise(here.At("RemoveByIndex"), VEXMORA_ERR_INVALID_PARAMETER, "Index is out of range.");
    m_images.erase(m_images.begin() + index);
}

/// The texts of a search. An empty handle in the list makes it fail.
struct Search
{
    Site site;
    // Stands alone as the message when the search ran through without a match.
    const char* nothingFound;
    // Goes before the text of the caught failure, and failedEnd goes after it.
    const char* failed;
    const char* failedEnd;
};

// Returns the first match in list order, so an empty handle behind it does no harm. Value is
// deduced from the getter and from the argument, which must therefore agree in type.
template <class Value>
static ImagePtr Find(const std::vector<ImagePtr>& images, Value (IImage::*get)() const, Value value, const Search& search)
{
    try {
        for (const ImagePtr& image : images)
            if ((image.operator->()->*get)() == value)
                return image;
    } catch (const std::exception& failure) {
        Raise(search.site, VEXMORA_ERR_INVALID_PARAMETER, Quote(search.failed, failure.what(), search.failedEnd));
    }
    // Outside the try block, so that this error isn't caught above and wrapped as a failed search.
    Raise(search.site, VEXMORA_ERR_NOT_AVAILABLE, search.nothingFound);
}

// Removes every match, not just the first. The images to keep are gathered in a second vector, so
// the list is unchanged if a getter fails or nothing matches.
template <class Value>
static void Remove(std::vector<ImagePtr>& images, Value (IImage::*get)() const, Value value, const Search& search)
{
    std::vector<ImagePtr> others;
    try {
        for (const ImagePtr& image : images)
            if ((image.operator->()->*get)() != value)
                others.push_back(image);
    } catch (const std::exception& failure) {
        Raise(search.site, VEXMORA_ERR_INVALID_PARAMETER, Quote(search.failed, failure.what(), search.failedEnd));
    }
    // Equal sizes mean that nothing was left out. An empty list ends here too, as 0 equals 0.
    if (others.size() == images.size())
        Raise(search.site, VEXMORA_ERR_NOT_AVAILABLE, search.nothingFound);
    images = std::move(others);
}

ImagePtr ImageListImpl::GetByPayloadType(ImagePayloadType type) const
{
    return Find(m_images, &IImage::GetImagePayloadType, type,
                {here.At("GetByPayloadType"), "Image with specified image payload type is not available.",
                 "Error getting image by payload type, error message = ", "."});
}

ImagePtr ImageListImpl::GetByPixelFormat(PixelFormatEnums format) const
{
    return Find(m_images, &IImage::GetPixelFormat, format,
                {here.At("GetByPixelFormat"), "Image with specified pixel format is not available.",
                 "Error getting image by pixel format, error message = ", ""});
}

ImagePtr ImageListImpl::GetByStreamIndex(uint64_t streamIndex) const
{
    return Find(m_images, &IImage::GetStreamIndex, streamIndex,
                {here.At("GetByStreamIndex"), "Image with specified stream index is not available.",
                 "Error getting image by stream index, error message = ", ""});
}

void ImageListImpl::RemoveByPayloadType(ImagePayloadType type)
{
    Remove(m_images, &IImage::GetImagePayloadType, type,
           {here.At("RemoveByPayloadType"), "Image with payload type to remove does not exist in image list.",
            "Error in RemoveByPayloadType error = ", "."});
}

void ImageListImpl::RemoveByPixelFormat(PixelFormatEnums format)
{
    Remove(m_images, &IImage::GetPixelFormat, format,
           {here.At("RemoveByPixelFormat"), "Image with pixel format to remove does not exist in image list.",
            "Error in RemoveByPixelFormat error = ", "."});
}

void ImageListImpl::RemoveByStreamIndex(uint64_t streamIndex)
{
    Remove(m_images, &IImage::GetStreamIndex, streamIndex,
           {here.At("RemoveByStreamIndex"), "Image with stream index to remove does not exist in image list.",
            "Error in RemoveByStreamIndex error = ", "."});
}

// Tries every image even when some fail, then reports the failures in one error. The handles stay
// in the list.
void ImageListImpl::Release()
{
    std::string indexes;
    size_t failed = 0;
    for (size_t i = 0; i < m_images.size(); ++i) {
        try {
            m_images[i]->Release();
        } catch (const Exception&) {
            // The count before the increment decides on the separator: if images 0 and 2 of three
            // fail, indexes becomes "0, 2" and failed 2, reported as "2/3".
            indexes += (failed++ ? ", " : "") + std::to_string(i);
        }
    }
    if (failed == 0)
        return;
    const std::string summary =
        "Exception when releasing " + std::to_string(failed) + "/" + std::to_string(m_images.size()) +
        (m_images.size() == 1 ? " image from image list. " : " images from image list. ") +
        (failed == 1 ? "Exception for this image index: (" : " images : Exception for these image indexes: (") + indexes + ")";
    Raise(here.At("Release"), VEXMORA_ERR_NOT_AVAILABLE,
          Quote("Error releasing images in the image list, error message = ", summary, ""));
}

// Files

static const char* const unknownExtension = "Failed to save image list file due to unknown/unsupport extension.";

void ImageListImpl::Save(const char* path) const
{
    const std::string extension = GetFileExtension(path);
    if (extension == "sil")
        SaveSil(path);
    else if (extension == "gendc")
        SaveGenDC(path);
    else
        Raise(here.At("Save"), VEXMORA_ERR_INVALID_PARAMETER, unknownExtension);
}

ImageListImpl ImageListImpl::Load(const char* path)
{
    const std::string extension = GetFileExtension(path);
    if (extension == "sil")
        return LoadSil(path);
    // Known as an ending because Save writes it, so it gets a message of its own instead of the
    // one for unknown endings.
    if (extension == "gendc")
        Raise(here.At("LoadGenDC"), VEXMORA_ERR_ERROR, "Load gendc file not supported.");
    Raise(here.At("Load"), VEXMORA_ERR_INVALID_PARAMETER, unknownExtension);
}

// One function for both directions: the number of images comes first, then the images in list
// order.
template <class Archive>
void ImageListImpl::serialize(Archive& archive, unsigned)
{
    uint64_t count = m_images.size();
    SerializeFields(archive, count);
    if constexpr (Archive::is_loading::value) {
        m_images.clear();
        for (uint64_t i = 0; i < count; ++i) {
            // Tells the reading of this image whether another one comes after it, so it must be
            // set before SerializeObject. With a count of 3 it is true, true, false.
            archive.template get_helper<ImageArchiveContents>().isFollowed = i + 1 < count;
            auto image = ImageInternal::Make();
            ImageImpl& impl = ImageInternal::GetImpl(*image);
            SerializeObject(archive, impl);
            // An image joins the list only once it has been read completely.
            m_images.push_back(ImagePtrInternal(image));
        }
    } else {
        for (const ImagePtr& image : m_images) {
            ImageImpl& impl = ImageInternal::GetImpl(image);
            // Held while the image is written, so that another thread can't release its memory in
            // the middle.
            const auto lock = impl.Lock();
            SerializeObject(archive, impl);
        }
    }
}

void ImageListImpl::SaveSil(const char* path) const
{
    const Site site = here.At("SaveSil");
    const char* const failed = "Failed to save image list to file.";
    try {
        // All images are tested before writing starts, so one that can't be archived stops the
        // save before SaveArchive is called.
        for (const ImagePtr& image : m_images)
            RequireArchivable(ImageInternal::GetImpl(image));
        SaveArchive(path, *this);
    } catch (const boost::archive::archive_exception&) {
        // Callers get the same fixed text for either kind of failure; the cause isn't passed on.
        Raise(site, VEXMORA_ERR_ERROR, failed);
    } catch (const Exception&) {
        Raise(site, VEXMORA_ERR_ERROR, failed);
    }
}

ImageListImpl ImageListImpl::LoadSil(const char* path)
{
    // Filled locally, so a failure in the middle never hands a partly read list to the caller.
    ImageListImpl list;
    try {
        std::filebuf file;
        file.open(path, std::ios_base::in | std::ios_base::binary);
        LoadArchive(file, list);
    } catch (const boost::archive::archive_exception& failure) {
        Raise(here.At("LoadSil"), VEXMORA_ERR_ERROR, failure.what());
    }
    return list;
}

void ImageListImpl::SaveGenDC(const char* path) const
{
    // Plain pointers are enough here: the handles in m_images outlast the call.
    std::vector<const ImageImpl*> images;
    for (const ImagePtr& image : m_images)
        images.push_back(&ImageInternal::GetImpl(image));
    SaveGenDCFile(here.At("SaveGenDC"), path, images);
}

} // namespace Vexmora
