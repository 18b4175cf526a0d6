#pragma once

#include <image/ImagePtrInternal.h>
#include <tests/stereo/Shot.h>
#include <tests/support/Failures.h>

#include <cstring>
#include <vector>

using namespace Vexmora;
using Utility = ImageUtilityStereo;
using Raw = std::vector<uint16_t>;
using Bytes = std::vector<uint8_t>;

/// A raw value of 6400 is a disparity of 100 pixels and a depth of 1 m; 0 is invalid.
inline constexpr StereoCameraParameters calibration = {0, 0.125F, 800, 1, 2, 1 / 64.0F, 0, true, 8};

/// An image in memory of exactly its size, with a payload type that otherwise only streams and files give.
template <class Sample>
ImagePtr MakeTypedImage(int width, int height, PixelFormatEnums format, ImagePayloadType type, const std::vector<Sample>& samples)
{
    ImagePtr image = Image::Create(width, height, 0, 0, format, nullptr);
    ImageImpl& impl = ImageInternal::GetImpl(image);
    impl.info.imagePayloadType = type;
    std::memcpy(impl.Pixels(samples.size() * sizeof(Sample)).data(), samples.data(), samples.size() * sizeof(Sample));
    return image;
}

/// The width follows from the number of values.
template <class Sample = uint16_t>
ImagePtr Disparity(const std::vector<Sample>& values, int height = 1)
{
    return MakeTypedImage(int(values.size()) / height, height, sizeof(Sample) == 1 ? PixelFormat_Mono8 : PixelFormat_Mono16,
                          VEXMORA_IMAGE_PAYLOAD_TYPE_DISPARITY_SENSOR1, values);
}

inline ImagePtr Rectified(const Bytes& greys, int height = 1)
{
    return MakeTypedImage(int(greys.size()) / height, height, PixelFormat_Mono8, VEXMORA_IMAGE_PAYLOAD_TYPE_RECTIFIED_SENSOR1,
                          greys);
}

template <class Sample = uint16_t>
std::vector<Sample> Samples(const ImagePtr& image)
{
    std::vector<Sample> samples(image->GetImageSize() / sizeof(Sample));
    std::memcpy(samples.data(), image->GetData(), samples.size() * sizeof(Sample));
    return samples;
}
