/*
 * Helpers that move bytes between files, hexadecimal text, vectors and images, so that tests can
 * compare whole buffers with ==. ReadFile, FromHex and GetPixels return vectors of their own,
 * which outlive the file or the image. The using directive reaches every file that includes this
 * one.
 */
#pragma once

#include <image/ImagePtrInternal.h>
#include <tests/support/Failures.h>
#include <tests/support/Folder.h>

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <vector>

using namespace Vexmora;
using Bytes = std::vector<uint8_t>;

inline Bytes ReadFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    // Only records the failure; a file that cannot be opened then comes back as no bytes.
    EXPECT_TRUE(file) << path;
    return Bytes(std::istreambuf_iterator<char>(file), {});
}

inline void WriteFile(const std::string& path, const Bytes& bytes)
{
    std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
}

/// Hexadecimal digits, blanks where they help.
inline Bytes FromHex(const std::string& text)
{
    Bytes bytes;
    std::string digits;
    for (char c : text) {
        if (std::isxdigit(static_cast<unsigned char>(c)))
            digits += c;
        // Blanks are passed over even within a pair, and a single digit left at the end adds no
        // byte.
        if (digits.size() == 2) {
            bytes.push_back(uint8_t(std::stoi(digits, nullptr, 16)));
            digits.clear();
        }
    }
    return bytes;
}

inline Bytes& operator+=(Bytes& bytes, const Bytes& more)
{
    bytes.insert(bytes.end(), more.begin(), more.end());
    return bytes;
}

inline Bytes GetPixels(const ImagePtr& image)
{
    const auto pixels = ImageInternal::GetImpl(image).Pixels();
    return Bytes(pixels.begin(), pixels.end());
}

/// An image whose bytes count upwards from `first`.
inline ImagePtr MakeImage(uint64_t width, uint64_t height, PixelFormatEnums format, uint8_t first = 0x10)
{
    ImagePtr image = Image::Create(width, height, 0, 0, format, nullptr);
    // Wraps after 0xFF: from 0x10 on, the 241st byte is 0.
    for (uint8_t& byte : ImageInternal::GetImpl(image).Pixels())
        byte = first++;
    return image;
}
