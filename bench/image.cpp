// Image objects and files. Each line compares with a plain copy, write, read or checksum of the same bytes, taken in turns with
// it: "ratio" is the plain operation's time by the library's, so 1 is as fast and more is faster.

#include <image/HuffmanDecoder.h>
#include <image/ImagePtrInternal.h>
#include <simulator/picture/ZeciEncoder.h>

#include <benchmark/benchmark.h>
#include <opencv2/imgcodecs.hpp>
#include <zlib.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <random>

using namespace Vexmora;

namespace {

// One picture is 4096 * 3000 = 12,288,000 pixels. Compare divides this count by the time for its
// "GB/s", so with several channels the figure still counts pixels.
const uint64_t width = 4096;
const uint64_t height = 3000;

/// Scenery with noise, as a sensor sees it.
std::vector<uint8_t> MakePixels()
{
    std::mt19937 random(1);
    std::normal_distribution<float> noise(0, 1.5F);
    std::vector<uint8_t> pixels(width * height);
    // Without noise the values run from 60 to 140, and a wave spans about 1885 columns. Noise with
    // a deviation of 1.5 stays far from 0 and 255, so the cast doesn't wrap.
    for (size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = uint8_t(100 + 40 * std::sin(float(i % width) / 300) + noise(random));
    return pixels;
}

ImagePtr MakeImage()
{
    ImagePtr image = Image::Create(width, height, 0, 0, PixelFormat_Mono8, nullptr);
    const std::vector<uint8_t> pixels = MakePixels();
    std::copy(pixels.begin(), pixels.end(), static_cast<uint8_t*>(image->GetData()));
    return image;
}

template <class Work>
double Measure(Work&& work)
{
    // The steady clock can't be set back during a run, so a difference is never negative.
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Runs both in turns. Their fastest runs are compared: whatever else the machine does only makes runs slower.
/// @param tidyUp follows each run, and isn't timed
template <class Work, class Reference>
void Compare(
    benchmark::State& state, Work&& work, Reference&& reference, const std::function<void()>& tidyUp = [] {})
{
    // Larger than a run can take, so the first turn replaces both.
    double fastest = 1e9;
    double fastestReference = 1e9;
    // Only the work's time goes to SetIterationTime, so it alone decides how many turns there are.
    // The reference lengthens the benchmark but not the reported time.
    for (auto _ : state) {
        const double time = Measure(work);
        tidyUp();
        state.SetIterationTime(time);
        fastest = std::min(fastest, time);
        fastestReference = std::min(fastestReference, Measure(reference));
        tidyUp();
    }
    // If the reference takes 2 ms at best and the work 1 ms, the ratio is 2 and the speed 12.288
    // GB/s.
    state.counters["ratio"] = fastestReference / fastest;
    state.counters["GB/s"] = double(width * height) / fastest / 1e9;
}

std::string TemporaryPath(const char* name) { return (std::filesystem::temp_directory_path() / name).string(); }

void DeepCopy(benchmark::State& state)
{
    const ImagePtr source = MakeImage();
    ImagePtr copy = Image::Create();
    // Filled with zeros before the timing, so its memory is in use already. What the empty copy
    // needs in its first run alone drops out, as the fastest run counts.
    std::vector<uint8_t> plain(source->GetBufferSize());
    Compare(
        state, [&] { copy->DeepCopy(source); }, [&] { std::memcpy(plain.data(), source->GetData(), plain.size()); });
}

void CreateCopy(benchmark::State& state)
{
    const ImagePtr source = MakeImage();
    const uint64_t size = source->GetBufferSize();
    Compare(
        state, [&] { Image::Create(source); },
        [&] {
            // Both sides get new memory in each run. This buffer isn't cleared first, which would
            // add a second pass over the bytes, and DoNotOptimize keeps the compiler from dropping
            // a copy that nobody reads.
            const auto plain = std::make_unique_for_overwrite<uint8_t[]>(size);
            std::memcpy(plain.get(), source->GetData(), size);
            benchmark::DoNotOptimize(plain.get());
        });
}

void SaveSi(benchmark::State& state)
{
    const ImagePtr image = MakeImage();
    const std::string path = TemporaryPath("vexmora-bench.si");
    Compare(
        state, [&] { image->Save(path.c_str()); },
        [&] {
            // The stream is flushed and closed at the end of this lambda, so that is timed too.
            std::ofstream file(path, std::ios::binary);
            file.write(static_cast<const char*>(image->GetData()), std::streamsize(image->GetBufferSize()));
        },
        [&] { std::filesystem::remove(path); }); // to replace a file would time the disk, which still writes the one before
}

void LoadSi(benchmark::State& state)
{
    const ImagePtr image = MakeImage();
    const uint64_t size = image->GetBufferSize();
    const std::string path = TemporaryPath("vexmora-bench.si");
    // Saved once before the timing, as both sides read this same file. It must stay until Compare
    // returns, so there is no tidyUp here.
    image->Save(path.c_str());
    Compare(
        state, [&] { Image::Load(path.c_str()); },
        [&] {
            const auto plain = std::make_unique_for_overwrite<char[]>(size);
            std::ifstream file(path, std::ios::binary);
            file.read(plain.get(), std::streamsize(size));
        });
    std::filesystem::remove(path);
}

/// PGM and PPM files, beside those of OpenCV.
void SavePNM(benchmark::State& state, PixelFormatEnums format, const char* name)
{
    const ImagePtr image = Image::Create(width, height, 0, 0, format, nullptr);
    const std::vector<uint8_t> pixels = MakePixels();
    // Each round writes 12,288,000 bytes behind the last. For BGR8 that makes three scenes in a
    // row rather than a coloured one, which is enough to time writing.
    for (uint64_t channel = 0; channel < image->GetNumChannels(); ++channel)
        std::copy(pixels.begin(), pixels.end(), static_cast<uint8_t*>(image->GetData()) + channel * pixels.size());
    // Only a header over the image's own memory: both sides write the same bytes, and the image
    // must outlive the matrix.
    const cv::Mat matrix(int(height), int(width), CV_8UC(int(image->GetNumChannels())), image->GetData());
    const std::string path = TemporaryPath(name);
    Compare(
        state, [&] { image->Save(path.c_str()); }, [&] { cv::imwrite(path, matrix); }, [&] { std::filesystem::remove(path); });
}

void CheckCRC(benchmark::State& state)
{
    const ImagePtr image = MakeImage();
    ImageInfo& info = ImageInternal::GetImpl(image).info;
    const auto* data = static_cast<const uint8_t*>(image->GetData());
    // The image was made here and not received, so its checksum is set by hand, over the same
    // bytes that the reference sums.
    info.hasCRC = true;
    info.crc = int64_t(crc32_z(0, data, image->GetBufferSize()));
    // Once a check fails, && skips the later ones and the benchmark ends with an error instead of
    // a figure.
    bool isGood = true;
    Compare(
        state, [&] { isGood = isGood && image->CheckCRC(); },
        [&] { benchmark::DoNotOptimize(crc32_z(0, data, image->GetBufferSize())); });
    if (!isGood)
        state.SkipWithError("wrong checksum");
}

/// Lossless compressed payloads: the argument is the number of threads, the ratio is against one of them.
void DecodeZeci(benchmark::State& state)
{
    const std::vector<uint8_t> payload = Simulator::ZeciEncoder(MakePixels(), state.range(1) != 0, 16384).Encode();
    std::vector<uint8_t> pixels(width * height);
    // Two decoders, so that each keeps its number of threads from turn to turn. They write to the
    // same buffer, one after the other.
    HuffmanDecoder::HuffmanDecompressor one;
    HuffmanDecoder::HuffmanDecompressor several;
    one.SetNumDecompressionThreads(1);
    several.SetNumDecompressionThreads(uint32_t(state.range(0)));
    Compare(
        state, [&] { several.DecodeCompressedImage(payload, pixels); }, [&] { one.DecodeCompressedImage(payload, pixels); });
}

} // namespace

// Compare reports its times through SetIterationTime, which counts only with UseManualTime. Each
// registration here needs it.
BENCHMARK(DeepCopy)->UseManualTime();
BENCHMARK(CreateCopy)->UseManualTime();
BENCHMARK(SaveSi)->UseManualTime();
BENCHMARK(LoadSi)->UseManualTime();
BENCHMARK_CAPTURE(SavePNM, PGM, PixelFormat_Mono8, "vexmora-bench.pgm")->UseManualTime();
BENCHMARK_CAPTURE(SavePNM, PPM, PixelFormat_BGR8, "vexmora-bench.ppm")->UseManualTime();
BENCHMARK(CheckCRC)->UseManualTime();
// Four runs: 1 and 8 threads, each with both values of "mono". With 1 thread both sides do the
// same work, so a ratio away from 1 shows how much the measurement varies.
BENCHMARK(DecodeZeci)->ArgNames({"threads", "mono"})->ArgsProduct({{1, 8}, {0, 1}})->UseManualTime()->MinTime(2);
BENCHMARK_MAIN();
