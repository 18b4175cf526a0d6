/*
 * Makes images with known samples and reads samples back as vectors, so that tests can compare
 * whole pictures at once. The makers let the image allocate its memory and write through the
 * internal view of its pixels, while SamplesOf copies from the public data pointer.
 */
#pragma once

#include <image/ImagePtrInternal.h>

#include <gtest/gtest.h>

#include <cstring>
#include <vector>

/// An image with memory of its own and these samples.
template <class Sample>
Vexmora::ImagePtr ImageOf(uint64_t width, uint64_t height, Vexmora::PixelFormatEnums format, const std::vector<Sample>& samples)
{
    Vexmora::ImagePtr image = Vexmora::Image::Create(width, height, 0, 0, format, nullptr);
    const auto pixels = Vexmora::ImageInternal::GetImpl(image).Pixels();
    // A wrong number of samples fails the test but does not end it, so the copy below is limited
    // to the shorter side.
    EXPECT_EQ(pixels.size(), samples.size() * sizeof(Sample));
    std::memcpy(pixels.data(), samples.data(), std::min(pixels.size(), samples.size() * sizeof(Sample)));
    return image;
}

/// An image whose bytes count up, modulo 251.
inline Vexmora::ImagePtr CountingImage(uint64_t width, uint64_t height, Vexmora::PixelFormatEnums format, uint64_t xOffset = 0)
{
    Vexmora::ImagePtr image = Vexmora::Image::Create(width, height, xOffset, 0, format, nullptr);
    size_t count = 0;
    for (uint8_t& byte : Vexmora::ImageInternal::GetImpl(image).Pixels())
        byte = uint8_t(count++ % 251);
    return image;
}

template <class Sample = uint8_t>
std::vector<Sample> SamplesOf(const Vexmora::ImagePtr& image)
{
    // The image size must be a multiple of the sample size: the length is rounded down here, but
    // the copy takes all bytes.
    std::vector<Sample> samples(image->GetImageSize() / sizeof(Sample));
    std::memcpy(samples.data(), image->GetData(), image->GetImageSize());
    return samples;
}

using Bytes = std::vector<uint8_t>;
