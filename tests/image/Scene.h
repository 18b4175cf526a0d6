#pragma once

#include <tests/image/Support.h>

#include <array>
#include <cmath>
#include <cstring>

const int sceneWidth = 40; // JPEG 2000 needs 32 pixels in both directions
const int sceneHeight = 34;

/// Brightness between 0 and 1 of a pixel's red, green and blue: gradients, so that exchanged colours and turned rows show.
inline std::array<double, 3> GetScene(int x, int y) { return {x / 60.0, y / 50.0, 0.9 - x / 60.0}; }

/// An image of the scene. `order` gives the channel of every sample: 0 red, 1 green, 2 blue, 3 alpha.
template <class Sample>
ImagePtr MakeScene(PixelFormatEnums format, const std::vector<int>& order, int max)
{
    const ImagePtr image = Image::Create(sceneWidth, sceneHeight, 0, 0, format, nullptr);
    uint8_t* next = static_cast<uint8_t*>(image->GetData());
    for (int y = 0; y < sceneHeight; ++y) {
        for (int x = 0; x < sceneWidth; ++x) {
            for (const int channel : order) {
                const auto sample = Sample(std::lround((channel == 3 ? 0.5 : GetScene(x, y)[size_t(channel)]) * max));
                std::memcpy(next, &sample, sizeof(sample));
                next += sizeof(sample);
            }
        }
    }
    return image;
}
