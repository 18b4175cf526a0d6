#pragma once

#include <vexmora/Image.h>

namespace Vexmora {

/// Makes a new image in another pixel format. Whoever saves images brings it along: conversion stands above this room.
/// @throws Exception VEXMORA_ERR_NOT_IMPLEMENTED: there is no way from the one format to the other
using PixelFormatConversion = ImagePtr (*)(const Image& source, PixelFormatEnums format);

/// Writes images in the formats of other programs. What a file format can't hold is converted first.
class ImageFiler
{
public:
    explicit ImageFiler(PixelFormatConversion convert)
        : m_convert(convert)
    {}

    void Save(const char* path, const BMPOption& option, const Image& image) const;
    void Save(const char* path, const JPEGOption& option, const Image& image) const;
    void Save(const char* path, const JPG2Option& option, const Image& image) const;
    void Save(const char* path, const PGMOption& option, const Image& image) const;
    void Save(const char* path, const PPMOption& option, const Image& image) const;
    void Save(const char* path, const PNGOption& option, const Image& image) const;
    void Save(const char* path, const TIFFOption& option, const Image& image) const;
    void Save(const char* path, ImageFileFormat format, const Image& image) const;

private:
    ImagePtr Convert(const Image& image, PixelFormatEnums format) const;
    void SaveUsingFreeImage(const char* path, ImageFileFormat format, const Image& image, int flags) const;
    void SaveIndexedBMP(const char* path, const Image& image) const;

    PixelFormatConversion m_convert;
};

} // namespace Vexmora
