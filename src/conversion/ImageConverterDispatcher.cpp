#include <conversion/ImageConverterDispatcher.h>

#include <conversion/ImageConverterIpp.h>

#include <atomic>
#include <pthread.h>

namespace Vexmora {

namespace {

// Nothing here has a destructor: clients may convert until the process has ended.
std::mutex converterMutex; // guards the making and deleting of the converter, and the count
std::atomic<ImageConverterIpp*> converter = nullptr;
uint32_t chosenThreadCount = 0; // 0 until a client chooses

/// The converter that a forked child found. Its threads don't exist there and may have held its locks, so it is never touched
/// again.
ImageConverterIpp* volatile parentsConverter = nullptr;

ImageConverter& GetConverter()
{
    if (ImageConverter* const existing = converter)
        return *existing;
    const std::lock_guard lock(converterMutex);
    if (!converter) {
        auto made = std::make_unique<ImageConverterIpp>();
        if (chosenThreadCount > 0)
            made->SetNumDecompressionThreads(chosenThreadCount);
        converter = made.release();
    }
    return *converter;
}

} // namespace

/// The locks on the way to the converter are held across a fork, so that the child doesn't find them taken by a thread it lacks.
const int ImageConverterDispatcher::s_forkHandlers = pthread_atfork(
    [] {
        GetMutex().lock();
        converterMutex.lock();
    },
    [] {
        converterMutex.unlock();
        GetMutex().unlock();
    },
    [] {
        if (converter)
            parentsConverter = converter.exchange(nullptr);
        converterMutex.unlock();
        GetMutex().unlock();
    });

ImageConverterDispatcher::~ImageConverterDispatcher()
{
    const std::lock_guard lock(converterMutex);
    delete converter.exchange(nullptr);
}

std::shared_ptr<Image> ImageConverterDispatcher::Convert(const Image* source, PixelFormatEnums format)
{
    return GetConverter().Convert(source, format);
}

void ImageConverterDispatcher::Convert(const Image* source, PixelFormatEnums format, Image* destination)
{
    GetConverter().Convert(source, format, destination);
}

void ImageConverterDispatcher::Decompress(const Image* source, Image* destination)
{
    GetConverter().Decompress(source, destination);
}

PixelFormatEnums ImageConverterDispatcher::GetDecompressedPixelFormat(PixelFormatEnums format) const
{
    return ImageConverter::GetDecompressedPixelFormat(format);
}

uint32_t ImageConverterDispatcher::GetNumDecompressionThreads() const { return GetConverter().GetNumDecompressionThreads(); }

void ImageConverterDispatcher::SetNumDecompressionThreads(uint32_t count)
{
    ImageConverter& current = GetConverter();
    const std::lock_guard lock(converterMutex);
    current.SetNumDecompressionThreads(count);
    chosenThreadCount = count;
}

} // namespace Vexmora
