/*
 * Checks how an image list searches, removes, copies, appends and releases its entries. Most cases
 * start from a fixed list of three images whose widths serve as names, so a list's content and
 * order can be compared as a short string. Failures are compared as text made of the error code
 * and the message. Null entries are added on purpose, because a list accepts them and reports them
 * only when a search, removal or release reaches them.
 */
#include <tests/image/Support.h>

#include <vexmora/EventHandlers.h>
#include <vexmora/ImageList.h>

#include <functional>

namespace {

// The lower 32 bits of this value are all zero. A search that cut the index to 32 bits would take
// it for 0, the index of the middle image, and find the wrong one.
const uint64_t farStream = uint64_t(1) << 32;

/// Images with the widths 1, 2 and 3. The first and the last one are alike in all that can be searched for.
ImageList MakeList()
{
    ImageList images;
    for (const uint64_t width : {1, 2, 3}) {
        const bool isMiddle = width == 2;
        images.Add(MakeImage(width, 1, isMiddle ? PixelFormat_Mono16 : PixelFormat_Mono8));
        // The metadata is written straight into the implementation after Add, so this relies on
        // the list holding the same image and not a copy.
        ImageInfo& info = ImageInternal::GetImpl(images[unsigned(width - 1)]).info;
        info.streamIndex = isMiddle ? 0 : farStream;
        info.imagePayloadType = isMiddle ? VEXMORA_IMAGE_PAYLOAD_TYPE_IMAGE : VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR1;
    }
    return images;
}

// Joins the widths without a separator, so the result is unambiguous only for widths of one digit.
// Each entry is dereferenced, so the list must hold no null entries.
std::string GetWidths(const ImageList& images)
{
    std::string widths;
    for (unsigned i = 0; i < images.GetSize(); ++i)
        widths += std::to_string(images[i]->GetWidth());
    return widths;
}

struct ReleaseCounter : ImageReleaseEvent
{
    void OnImageReleaseEvent(void*) override { ++count; }
    int count = 0;
};

} // namespace

TEST(ImageList, FindsTheFirstImageThatFitsAndRemovesAll)
{
    struct Case
    {
        std::function<ImagePtr(ImageList&)> find;
        std::function<void(ImageList&)> remove;
        // The two texts are kept apart because the messages differ for the payload type: the
        // search says "image payload type", the removal only "payload type".
        std::string sought;
        std::string removed;
    };
    const Case cases[] = {
        {[](ImageList& images) { return images.GetByPixelFormat(PixelFormat_Mono8); },
         [](ImageList& images) { images.RemoveByPixelFormat(PixelFormat_Mono8); }, "pixel format", "pixel format"},
        {[](ImageList& images) { return images.GetByStreamIndex(farStream); },
         [](ImageList& images) { images.RemoveByStreamIndex(farStream); }, "stream index", "stream index"},
        {[](ImageList& images) { return images.GetByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR1); },
         [](ImageList& images) { images.RemoveByPayloadType(VEXMORA_IMAGE_PAYLOAD_TYPE_RAW_SENSOR1); }, "image payload type",
         "payload type"},
    };
    for (const Case& search : cases) {
        ImageList images = MakeList();
        EXPECT_EQ(search.find(images)->GetWidth(), 1U);
        search.remove(images);
        // Images 1 and 3 both fit and both must go, although the search above returned only the
        // first of them.
        EXPECT_EQ(GetWidths(images), "2");
        EXPECT_EQ(GetFailure([&] { search.find(images); }), "-1014 Image with specified " + search.sought + " is not available.");
        EXPECT_EQ(GetFailure([&] { search.remove(images); }),
                  "-1014 Image with " + search.removed + " to remove does not exist in image list.");

        // The null entry lands behind image 2, which does not fit, so both the search and the
        // removal have to go on to it. They then fail with -1009 instead of the -1014 for nothing
        // found. Only the start of the message is compared.
        images.Add(ImagePtr());
        EXPECT_EQ(GetFailure([&] { search.find(images); }).substr(0, 28), "-1009 Error getting image by");
        EXPECT_EQ(GetFailure([&] { search.remove(images); }).substr(0, 23), "-1009 Error in RemoveBy");
    }
}

TEST(ImageList, CopiesShareTheImagesButNotTheOrder)
{
    ImageList images = MakeList();
    const ImageList copy = images;
    EXPECT_EQ(copy[1].get(), images[1].get());
    // The same bad index gives different codes: -1014 from the subscript, -1009 from the removal.
    // The valid indexes are 0 to 2.
    EXPECT_EQ(GetFailure([&] { images[3]; }), "-1014 Index is out of range.");
    EXPECT_EQ(GetFailure([&] { images.RemoveByIndex(3); }), "-1009 Index is out of range.");
    images.RemoveByIndex(0);
    // The list is its own source here. After the removal it holds 2 and 3, and only those two may
    // be added, giving 2323, even though the list grows meanwhile.
    images.Append(images);
    EXPECT_EQ(GetWidths(images), "2323");
    images.Clear();
    EXPECT_EQ(GetWidths(copy), "123");
}

TEST(ImageList, ReleasesWhatItCanAndNamesTheRest)
{
    const std::string failed = "-1014 Error releasing images in the image list, error message = Exception when releasing ";
    ReleaseCounter released;
    ImageList images;
    images.Add(ImagePtr());
    // One entry gives the singular wording. With three entries the message below switches to the
    // plural and lists each failed index.
    EXPECT_EQ(GetFailure([&] { images.Release(); }), failed + "1/1 image from image list. Exception for this image index: (0)");

    images.Add(ImagePtr());
    images.Add(MakeImage(1, 1, PixelFormat_Mono8));
    ImageInternal::GetImpl(images[2]).RegisterImageReleaseEvent(released, &released);
    EXPECT_EQ(GetFailure([&] { images.Release(); }),
              failed + "2/3 images from image list.  images : Exception for these image indexes: (0, 1)");
    // The valid image comes after two null entries, so a release that stopped at the first failure
    // would leave this count at 0. Releasing also leaves the entries in the list.
    EXPECT_EQ(released.count, 1);
    EXPECT_EQ(images.GetSize(), 3U);
}
