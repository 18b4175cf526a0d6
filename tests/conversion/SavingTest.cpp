// Files that can't hold an image's own pixel format get converted pixels.

#include <tests/conversion/Images.h>

#include <tests/support/Failures.h>
#include <tests/support/Folder.h>

// Each image is saved twice, once as it is and once after an explicit conversion to the format in
// the third column, and both files must match byte for byte. The third column thus pins the format
// that Save picks.
TEST(ConvertingSave, AFileIsThatOfTheConvertedImage)
{
    const Folder folder;
    const auto noise = [](PixelFormatEnums format) { return NoiseImage(jpegWidth, jpegHeight, format); };
    // The JPEG case in the table reads this file back as its payload, so it has to be written
    // before the table is built.
    noise(PixelFormat_RGB8)->Save(folder.Path("stream.jpg").c_str());
    // The ending decides as much as the image does: Mono12p keeps its depth as Mono16 in a png,
    // Mono16 drops to Mono8 in a jpg, and RGB8 loses its colours in a pgm.
    const std::tuple<ImagePtr, std::string, PixelFormatEnums> cases[] = {
        {noise(PixelFormat_Mono8), "ppm", PixelFormat_RGB8},
        {noise(PixelFormat_BayerGB8), "ppm", PixelFormat_RGB8},
        {noise(PixelFormat_Mono16), "jpg", PixelFormat_Mono8},
        {noise(PixelFormat_Mono12p), "png", PixelFormat_Mono16},
        {noise(PixelFormat_Mono10Packed), "bmp", PixelFormat_Mono8},
        {noise(PixelFormat_BayerRG12p), "tif", PixelFormat_BGR16},
        {noise(PixelFormat_BayerBG10Packed), "pgm", PixelFormat_Mono16},
        {noise(PixelFormat_BayerGR12), "jpg", PixelFormat_RGB8},
        {noise(PixelFormat_YUV422_8), "png", PixelFormat_BGR8},
        {noise(PixelFormat_RGB8), "pgm", PixelFormat_Mono8},
        {noise(PixelFormat_RGB16), "jp2", PixelFormat_RGB8},
        {CompressedImage(jpegWidth, jpegHeight, PixelFormat_JPEGColor8, ReadBytes(folder.Path("stream.jpg"))), "bmp",
         PixelFormat_BGR8},
        {CompressedImage(jpegWidth, jpegHeight, PixelFormat_R12_Jpeg, Jpeg12()), "pgm", PixelFormat_Mono16},
    };
    for (const auto& [image, ending, format] : cases) {
        image->Save(folder.Path("direct." + ending).c_str());
        ImageProcessor().Convert(image, format)->Save(folder.Path("converted." + ending).c_str());
        EXPECT_TRUE(folder.Read("direct." + ending) == folder.Read("converted." + ending))
            << image->GetPixelFormatName() << " as " << ending;
    }
}

TEST(ConvertingSave, IndexedBitmapsAreMadeFromColours)
{
    const Folder folder;
    const ImagePtr mosaic = NoiseImage(8, 8, PixelFormat_BayerRG8);
    // The mosaic has a single channel, but its values are no grey levels: with this option too,
    // the file must equal the one made from the BGR8 picture.
    mosaic->Save(folder.Path("direct.bmp").c_str(), BMPOption{true});
    ImageProcessor().Convert(mosaic, PixelFormat_BGR8)->Save(folder.Path("converted.bmp").c_str(), BMPOption{true});
    EXPECT_TRUE(folder.Read("direct.bmp") == folder.Read("converted.bmp"));
}

TEST(ConvertingSave, WhatDoesNotConvertLeavesNoFile)
{
    const Folder folder;
    Bytes noise = Noise(400);
    // The payload type promises compressed data but the bytes are noise, so the image can be
    // created and only Save finds out.
    const ImagePtr damaged =
        Image::Create(8, 8, 0, 0, PixelFormat_Mono8, noise.data(), TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED, noise.size());
    const std::string path = folder.Path("a.pgm");
    EXPECT_EQ(Caught([&] { ImageOf(8, 8, PixelFormat_BayerRG12)->Save(path.c_str()); }).GetError(), VEXMORA_ERR_NOT_IMPLEMENTED);
    EXPECT_EQ(Caught([&] { damaged->Save(path.c_str()); }).GetError(), VEXMORA_ERR_IM_DECOMPRESSION);
    // Looking at the whole folder also finds a partial file under another name than a.pgm.
    EXPECT_TRUE(std::filesystem::is_empty(folder.Path()));
}

TEST(ConvertingSave, ALosslessFrameWithWholePixelsIsSavedDespiteItsStatus)
{
    const Folder folder;
    const ImagePtr pixels = NoiseImage(8, 8, PixelFormat_Mono8);
    Bytes payload = BytesOf(CompressWithoutLoss(pixels));
    const ImagePtr frame =
        Image::Create(8, 8, 0, 0, PixelFormat_Mono8, payload.data(), TL_PAYLOAD_TYPE_LOSSLESS_COMPRESSED, payload.size());
    // These marks call the frame damaged although its payload is whole, and Save must still write
    // the same file as for the plain pixels.
    Inside(frame).info.incomplete = true;
    Inside(frame).info.status = VEXMORA_IMAGE_STATUS_CHUNK_DATA_INVALID;
    frame->Save(folder.Path("frame.pgm").c_str());
    pixels->Save(folder.Path("pixels.pgm").c_str());
    EXPECT_TRUE(folder.Read("frame.pgm") == folder.Read("pixels.pgm"));
}
