/*
 * Checks which error each stereo operation reports for unusable images, and in which order it
 * looks for them. A case names an operation and a damage for each of its two images; the damages
 * are applied to a fresh set of Arguments, and the operation is then found by name in the map. The
 * message, the reported function name and the untouched number are compared. Two further tests
 * cover a useless scale, and how a processing chain wraps the error of one of its filters.
 */
#include <tests/stereo/Images.h>

#include <cmath>
#include <map>

namespace {

/// The images of one call. `other` is the rectified, gradient or depth image.
struct Arguments
{
    // Twelve samples in 3 rows make both images 4 x 3, the size that the damages below start from.
    ImagePtr disparity = Disparity(Raw(12, 640), 3);
    ImagePtr other = Rectified(Bytes(12), 3);
    // Receives the results of the distance and depth operations, and must still be 0 after a
    // refusal.
    float number = 0;
};

using Operation = void (*)(Arguments&);

// The keys must be the exact function names, since the expected name in the error is built from
// them. CreateGradientImage reads `other` and writes to `disparity`, so its damages swap roles.
const std::map<std::string, Operation> operations = {
    {"ComputeDistanceToPoint", [](Arguments& a) { Utility::ComputeDistanceToPoint(a.disparity, calibration, {}, a.number); }},
    {"ComputeDistanceBetweenPoints",
     [](Arguments& a) { Utility::ComputeDistanceBetweenPoints(a.disparity, calibration, {}, {}, a.number); }},
    {"CreateDepthImage",
     [](Arguments& a) { Utility::CreateDepthImage(a.disparity, calibration, 0, a.other, a.number, a.number); }},
    {"CreateGradientImage", [](Arguments& a) { Utility::CreateGradientImage(a.other, a.disparity); }},
    {"ComputePointCloud", [](Arguments& a) { Utility::ComputePointCloud(a.disparity, a.other, everything, calibration); }},
    {"DomainTransform", [](Arguments& a) { Utility::DomainTransform(a.disparity, a.other, 1, 1, 0); }},
    {"DomainTransformFromImage", [](Arguments& a) { Utility::DomainTransformFromImage(a.disparity, a.other, 1, 1, 0); }},
    {"JointBilateralFromImage", [](Arguments& a) { Utility::JointBilateralFromImage(a.disparity, a.other, 1, 1, 3); }},
    {"EdgeInterpolation", [](Arguments& a) { Utility::EdgeInterpolation(a.disparity, 0, a.other, 1, 1); }},
    {"EdgeInterpolationFromImage", [](Arguments& a) { Utility::EdgeInterpolationFromImage(a.disparity, 0, a.other, 1, 1); }},
    {"FilterSpecklesFromImage", [](Arguments& a) { Utility::FilterSpecklesFromImage(a.disparity, 1, 1, 1, 0); }},
    {"ProcessDisparityFromImage",
     [](Arguments& a) { Utility::ProcessDisparityFromImage(a.disparity, a.other, DISPARITY_PROCESSING_NONE, calibration); }},
};

using Damage = void (*)(ImagePtr&);

ImageImpl& Impl(const ImagePtr& image) { return ImageInternal::GetImpl(image); }

void Intact(ImagePtr&) {}
void Empty(ImagePtr& image) { image = ImagePtr(); }
// Unlike Empty, this leaves a valid pointer, but to an image that has never been given a size or
// pixels.
void Blank(ImagePtr& image) { image = Image::Create(); }
// Changes the label alone; size, format and pixels stay, so just a check of the type can notice.
void OtherType(ImagePtr& image) { Impl(image).info.imagePayloadType = VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR2; }
// Keeps the size at 4 x 3, so a refusal cannot come from the dimensions.
void OtherFormat(ImagePtr& image) { image->ResetImage(4, 3, 0, 0, PixelFormat_BGR8); }
// Sets the flag alone. The format still reads as before, so a check of the format by itself would
// let the image pass.
void Compressed(ImagePtr& image) { Impl(image).info.losslessCompressed = true; }
void Lower(ImagePtr& image) { image->ResetImage(4, 2, 0, 0, image->GetPixelFormat()); }
void Wider(ImagePtr& image) { image->ResetImage(5, 3, 0, 0, image->GetPixelFormat()); }
void Shifted(ImagePtr& image) { Impl(image).geometry.xOffset = 2; }
// As damaged files have them:
void NoRows(ImagePtr& image) { Impl(image).geometry.height = 0; }
// The buffer still holds three rows, so reading the fourth would run past its end.
void MoreRowsThanMemory(ImagePtr& image) { Impl(image).geometry.height = 4; }
// Four columns times 2^62 + 3 rows is 2^64 + 12, which wraps to 12 in 64 bits, just the size of
// the buffer. With two bytes per pixel it wraps to 24, again a match. A bounds check that
// multiplies without care would therefore accept the image.
void SizeThatWraps(ImagePtr& image) { Impl(image).geometry.height = (uint64_t(1) << 62) + 3; }

/// The image came from a stream, which has the buffer back and may have freed it.
void Released(ImagePtr& image)
{
    // The smallest lease that can be attached; giving it back does nothing, as the buffer belongs
    // to the function around it.
    struct Lease : BufferLease
    {
        uint64_t GetHandle() const override { return 1; }
        void Release() override {}
    };
    // The buffer ends with this function, so the damaged image must be refused before its pixels
    // are read.
    Bytes buffer(image->GetImageSize());
    Impl(image).AttachStreamBuffer(std::make_shared<Lease>(), buffer, nullptr);
    image->Release();
}

std::string IsNull(const std::string& name) { return "-1009 Parameter is not initialized. " + name + " image is NULL."; }
std::string IsGone(const std::string& name, const std::string& when)
{
    return "-1013 " + name + " image buffer not available when " + when + ".";
}

} // namespace

// Runs the table of damaged images. Where both are damaged, the expected message tells which check
// comes first, so reordering the checks of an operation breaks a case here.
TEST(Refusals, NameWhatIsWrongFirst)
{
    const std::string noDisparity = "-3010 Input disparity image is not a disparity sensor image type.";
    const std::string noRectified = "-3010 Input rectified image is not a rectified sensor image type.";
    const std::string noMono16 = "-3200 Disparity image is not a 16-bit mono image.";
    const std::string otherSize = "-3201 Disparity and reference image dimensions do not match.";
    // Expected for a depth image with fewer rows as well as for one of equal size at another
    // offset.
    const std::string otherPlace =
        "-1009 The source and destination image have different width, height, x offset, and/or y offset. "
        "Invalid parameter srcImage or destImage.";
    const std::string tooLarge = "-1013 The image is larger than its buffer.";
    // For ComputePointCloud the rows fix this order: null images, released disparity, released
    // rectified image, disparity format, rectified format, dimensions, buffer size. The filters
    // taking two images look for nulls first as well, but then finish with the disparity image
    // before they turn to the other: a disparity of the wrong format is named even when the
    // rectified image is released.
    const struct
    {
        const char* operation;
        Damage disparity, other;
        // An empty text means that the call must succeed. Images without rows are accepted by
        // ComputePointCloud and EdgeInterpolationFromImage, while the speckle filter passes on the
        // size error of IPP. JointBilateralFromImage, and processing with no method, do not look
        // at the sensor type.
        std::string failure;
    } cases[] = {
        {"ComputeDistanceToPoint", Empty, Intact, IsNull("Disparity")},
        {"ComputeDistanceToPoint", Released, Intact, IsGone("Disparity", "computing distance to point")},
        {"ComputeDistanceBetweenPoints", Released, Intact, IsGone("Disparity", "computing distance between points")},

        {"CreateDepthImage", Released, Empty, IsNull("Depth")},
        {"CreateDepthImage", Released, Intact, IsGone("Disparity", "creating depth image")},
        {"CreateDepthImage", Intact, Released, IsGone("Depth", "creating depth image")},
        {"CreateDepthImage", Blank, Intact, "-1009 The image is not initialized."},
        {"CreateDepthImage", Intact, Lower, otherPlace},
        {"CreateDepthImage", Intact, Shifted, otherPlace},
        {"CreateDepthImage", Intact, Intact, "-1009 The source and destination image pixel formats must be Mono16."},

        {"CreateGradientImage", Empty, Empty, IsNull("Rectified")},
        {"CreateGradientImage", Empty, Released, IsNull("Gradient")},
        {"CreateGradientImage", Released, Released, IsGone("Gray", "creating gradient image")},
        {"CreateGradientImage", Released, OtherType, noRectified},
        {"CreateGradientImage", Released, Intact, IsGone("Gradient", "creating gradient image")},

        {"ComputePointCloud", Released, Empty, IsNull("Rectified")},
        {"ComputePointCloud", Released, Released, IsGone("Disparity", "computing point cloud")},
        {"ComputePointCloud", OtherFormat, Released, IsGone("Rectified", "computing point cloud")},
        {"ComputePointCloud", OtherFormat, OtherFormat, "-3200 Disparity image is not 16 bit mono."},
        {"ComputePointCloud", Lower, OtherFormat, "-3200 Unsupported pixel format for rectified image."},
        {"ComputePointCloud", Intact, Compressed, "-3200 Unsupported pixel format for rectified image."},
        {"ComputePointCloud", Intact, Wider, otherSize},
        {"ComputePointCloud", MoreRowsThanMemory, MoreRowsThanMemory, tooLarge},
        {"ComputePointCloud", SizeThatWraps, SizeThatWraps, tooLarge},
        {"ComputePointCloud", NoRows, NoRows, ""},

        {"DomainTransform", Empty, Intact, "-1015 NULL pointer dereferenced."},
        {"DomainTransformFromImage", Empty, Empty, IsNull("Disparity")},
        {"DomainTransformFromImage", Released, Intact, IsGone("Disparity", "applying domain transform filter")},
        {"DomainTransformFromImage", OtherType, Released, noDisparity},
        {"DomainTransformFromImage", OtherFormat, Released, noMono16},
        {"DomainTransformFromImage", Intact, Released, IsGone("Rectified", "applying domain transform filter")},
        {"DomainTransformFromImage", Intact, OtherType, noRectified},
        {"DomainTransformFromImage", Intact, Lower, otherSize},

        {"JointBilateralFromImage", Released, Intact, IsGone("Disparity", "applying joint bilateral filter")},
        {"JointBilateralFromImage", OtherFormat, Released, noMono16},
        {"JointBilateralFromImage", Compressed, Intact, noMono16},
        {"JointBilateralFromImage", Intact, Released, IsGone("Rectified", "applying joint bilateral filter")},
        {"JointBilateralFromImage", Intact, Lower, otherSize},
        {"JointBilateralFromImage", OtherType, OtherType, ""},

        {"EdgeInterpolation", Empty, Empty, IsNull("Disparity")},
        {"EdgeInterpolation", Released, Empty, IsNull("Gradient")},
        {"EdgeInterpolation", Released, Intact, IsGone("Disparity", "performing edge interpolation")},
        {"EdgeInterpolation", OtherType, Intact, noDisparity},
        {"EdgeInterpolation", OtherFormat, Released, noMono16},
        {"EdgeInterpolation", Intact, Released, IsGone("Gradient", "performing edge interpolation")},
        {"EdgeInterpolation", Intact, OtherFormat, "-3200 Gradient image is not a 8-bit mono image."},
        {"EdgeInterpolationFromImage", Intact, Lower, otherSize},
        {"EdgeInterpolationFromImage", MoreRowsThanMemory, MoreRowsThanMemory, tooLarge},
        {"EdgeInterpolationFromImage", NoRows, NoRows, ""},

        {"FilterSpecklesFromImage", Released, Intact, IsGone("Disparity", "filtering speckles from image")},
        {"FilterSpecklesFromImage", OtherType, Intact, noDisparity},
        {"FilterSpecklesFromImage", OtherFormat, Intact, "-3200 Disparity image is not a 8-bit or 16-bit mono image."},
        {"FilterSpecklesFromImage", SizeThatWraps, Intact, tooLarge},
        {"FilterSpecklesFromImage", NoRows, Intact,
         "-3104 Failed on IPP call to allocate buffers for applying speckle filter. status: "
         "ippStsSizeErr: Incorrect value for data size.."},

        {"ProcessDisparityFromImage", Released, Empty, IsGone("Disparity", "disparity filling from image")},
        {"ProcessDisparityFromImage", OtherFormat, Empty, noMono16},
        {"ProcessDisparityFromImage", Intact, Empty, IsNull("Rectified")},
        {"ProcessDisparityFromImage", Intact, Released, IsGone("Gray", "disparity filling from image")},
        {"ProcessDisparityFromImage", OtherType, OtherType, ""},
    };
    for (const auto& c : cases) {
        // The damages change the images themselves, so each case needs its own pair.
        Arguments arguments;
        c.disparity(arguments.disparity);
        c.other(arguments.other);
        // Runs twice for a refused case, first for the message and then for the function name. The
        // second run must fail like the first, so a refusal may not alter the arguments.
        const auto call = [&] { operations.at(c.operation)(arguments); };
        EXPECT_EQ(GetFailure(call), c.failure) << c.operation;
        if (!c.failure.empty()) {
            EXPECT_EQ(Caught(call).GetFunctionName(), std::string("Vexmora::ImageUtilityStereo::") + c.operation);
            // The output must not be written before the checks are through.
            EXPECT_EQ(arguments.number, 0) << c.operation;
        }
    }
}

// NaN is tried beside zero because it is neither equal to, below nor above anything, so a
// comparison with zero alone can miss it.
TEST(Refusals, OfAScaleThatGivesNoDifference)
{
    for (const float scale : {0.0F, NAN})
        ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "Invalid parameter disparityScale.",
                      [&] { Utility::FilterSpeckles(Disparity({1}), 1, 1, scale, 0); });
}

// The chain reports the refusal of a filter under its own code, -1001, with the name of the method
// in front and the code of the filter in brackets at the end.
TEST(Refusals, OfAFilterBecomeThoseOfItsChain)
{
    StereoCameraParameters camera = calibration;
    // Together with the next line this makes the left band one column wide and marks it with 9, so
    // that {5, 5} becomes {9, 5} once the chain has marked it.
    camera.totalDisparity = 1;
    camera.invalidDataValue = 9;
    ImagePtr disparity = Disparity({5, 5}), rectified = Rectified({0, 0});
    // Both images get the wrong label, so the message shows which of them a method looks at first.
    OtherType(disparity);
    OtherType(rectified);
    // Takes an int so that 4, which is no valid method, can be passed as well.
    const auto process = [&](int method) {
        return GetFailure(
            [&] { Utility::ProcessDisparityFromImage(disparity, rectified, DisparityProcessingMethod(method), camera); });
    };
    const std::string failed = " Disparity refinement failed. Vexmora: Input ";
    EXPECT_EQ(process(4), "-1009 Invalid disparity refine mode specified.");
    EXPECT_EQ(process(3), "-1001 Low latency" + failed + "disparity image is not a disparity sensor image type. [-3010]");
    // Must be read before methods 2 and 1 run, since the calls share this image and the band is
    // marked by the end. Method 3 is refused for the disparity image before it writes anything.
    EXPECT_EQ(Samples(disparity), (Raw{5, 5}));
    // Methods 2 and 1 name the rectified image although the disparity image is mislabelled too, so
    // the step that refuses them looks at the rectified one first.
    EXPECT_EQ(process(2), "-1001 Balanced" + failed + "rectified image is not a rectified sensor image type. [-3010]");
    EXPECT_EQ(process(1), "-1001 High Density" + failed + "rectified image is not a rectified sensor image type. [-3010]");
    // A refusal inside the chain does not undo the marking: the first column stays 9 after the
    // errors above.
    EXPECT_EQ(Samples(disparity), (Raw{9, 5})) << "the left band was marked before";
}
