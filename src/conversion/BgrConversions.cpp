// The members that change the depth or the number of channels of colour pixels.

#include <conversion/Conversion.h>
#include <conversion/ImageConverterIpp.h>

namespace Vexmora {

using namespace Kernels;

void ImageConverter::AddAlphaChannel_8bit(const Image* source, Image* destination)
{
    // The arguments are the channels read and written: a row of 640 pixels grows from 1920 to 2560
    // bytes.
    Transform(inConverter.At("AddAlphaChannel_8bit"), source, destination, ArrangeBytes(3, 4));
}

void ImageConverter::DropAlphaChannel_8bit(const Image* source, Image* destination)
{
    Transform(inConverter.At("DropAlphaChannel_8bit"), source, destination, ArrangeBytes(4, 3));
}

void ImageConverter::DropAlphaChannel_16bit(const Image* source, Image* destination)
{
    Transform(inConverter.At("DropAlphaChannel_16bit"), source, destination, ArrangeWords(4));
}

void ImageConverter::Swap_C1C3_3Channel_8bit(const Image* source, Image* destination)
{
    // The reversed order exchanges the first and third bytes and leaves the middle one, so the
    // same member turns BGR into RGB and back.
    Transform(inConverter.At("Swap_C1C3_3Channel_8bit"), source, destination, ArrangeBytes(3, 3, Order::Reversed));
}

void ImageConverter::Truncate_12To8_3Channel(const Image* source, Image* destination)
{
    // The depth tells which value is full scale. 4095 is the brightest sample of 12 bits, but
    // taken as 16 bits it would come out nearly black.
    Transform(inConverter.At("Truncate_12To8_3Channel"), source, destination, ToBytes({.depth = 12, .channels = 3}));
}

void ImageConverter::Truncate_16To8_3Channel(const Image* source, Image* destination)
{
    Transform(inConverter.At("Truncate_16To8_3Channel"), source, destination, ToBytes({.depth = 16, .channels = 3}));
}

void ImageConverter::Truncate_16To8_4Channel(const Image* source, Image* destination)
{
    // The fourth channel is counted too, so it is narrowed like the colours.
    Transform(inConverter.At("Truncate_16To8_4Channel"), source, destination, ToBytes({.depth = 16, .channels = 4}));
}

// The Site is made in the member that does the work, so a failure here is reported under
// DropAlphaChannel_8bit. The same goes for the other members that only pass their images on.
void ImageConverter::ConvertBGRUToBGR(const Image* source, Image* destination) { DropAlphaChannel_8bit(source, destination); }

void ImageConverter::ConvertBGR12ToBGR(const Image* source, Image* destination) { Truncate_12To8_3Channel(source, destination); }

void ImageConverter::ConvertBGRToBGRU(const Image* source, Image* destination) { AddAlphaChannel_8bit(source, destination); }

void ImageConverter::ConvertBGRU16ToBGRU(const Image* source, Image* destination)
{
    Truncate_16To8_4Channel(source, destination);
}

void ImageConverter::ConvertBGRU16ToBGR16(const Image* source, Image* destination)
{
    DropAlphaChannel_16bit(source, destination);
}

void ImageConverter::ConvertBGR16ToBGR(const Image* source, Image* destination) { Truncate_16To8_3Channel(source, destination); }

void ImageConverterIpp::ConvertBGR16ToBGR(const Image* source, Image* destination)
{
    // The base class takes all words as 16 bits deep. Here unpacked sources of 10 or 12 bits are
    // reduced by their own depth, so that 1023 counts as full scale in one of 10 bits.
    Transform(inConverterIpp.At("ConvertBGR16ToBGR"), source, destination,
              ToBytes({.depth = GetWordDepth(source), .channels = 3}));
}

} // namespace Vexmora
