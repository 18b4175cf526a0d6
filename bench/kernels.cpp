// The colour kernels beside OpenCV, plain copies and each other. Both sides take turns on the same picture and fill buffers that
// are in use already: "ratio" is the other side's time by ours, so 1 is as fast and more is faster.

#include <bench/Compare.h>
#include <bench/OneThread.h>
#include <kernels/ColorDemosaic.h>
#include <kernels/Threads.h>

#include <benchmark/benchmark.h>
#include <opencv2/imgproc.hpp>

#include <cmath>
#include <cstring>
#include <random>
#include <string>

using namespace Vexmora;

namespace {

struct Size
{
    int height;
    int width;

    double Pixels() const { return double(height) * width; }
};

constexpr Size sizes[] = {{2048, 2448}, {3000, 4096}};

/// A scene with soft shades, edges, fine patterns and a sensor's noise, seen through RGGB filters.
cv::Mat TakeMosaic(Size size)
{
    cv::Mat mosaic(size.height, size.width, CV_8U);
    std::mt19937 random(1);
    std::normal_distribution<float> noise(0, 1.5F);
    for (int y = 0; y < size.height; ++y)
        for (int x = 0; x < size.width; ++x) {
            const float shade = 90 + 50 * std::sin(float(x) / 300) * std::cos(float(y) / 200);
            const bool tile = (x / 97 + y / 61) % 2 != 0;
            const float pattern = (x / 400 + y / 400) % 4 == 0 ? 25 * std::sin(float(x * x + y * y) / 20000) : 0;
            const float tint[] = {1.2F, 1, 1, tile ? 0.6F : 1.4F};
            mosaic.at<std::uint8_t>(y, x) =
                cv::saturate_cast<std::uint8_t>((shade + (tile ? 40 : 0) + pattern) * tint[y % 2 * 2 + x % 2] + noise(random));
        }
    return mosaic;
}

struct Demosaic
{
    cv::Mat mosaic;
    cv::Mat pixels;
    DemosaicAlgorithm algorithm;

    Demosaic(const cv::Mat& source, DemosaicAlgorithm code)
        : mosaic(source)
        , pixels(source.rows, source.cols, CV_8UC3)
        , algorithm(code)
    {}
    void operator()() const
    {
        ColorDemosaicDispatch(KernelPixelFormat::Bayer8, mosaic.data, mosaic.rows, mosaic.cols, KernelPixelFormat::BGR8,
                              pixels.data, algorithm, BayerTilePattern::RGGB);
    }
};

/// OpenCV names a pattern after its second row: our RGGB is its BG.
void BesideOpenCV(benchmark::State& state, Size size, DemosaicAlgorithm algorithm, int code)
{
    const OneThread oneThread;
    const cv::Mat mosaic = TakeMosaic(size);
    cv::Mat pixels;
    Compare(state, size.Pixels(), Demosaic(mosaic, algorithm), [&] { cv::demosaicing(mosaic, pixels, code); });
}

/// A copy of as many bytes as the demosaic reads and writes.
void BesideCopy(benchmark::State& state, Size size, DemosaicAlgorithm algorithm)
{
    const OneThread oneThread;
    const cv::Mat mosaic = TakeMosaic(size);
    const std::size_t bytes = mosaic.total() * 2; // each is read and written
    const std::vector<std::uint8_t> source(bytes, 1);
    std::vector<std::uint8_t> target(bytes);
    Compare(state, size.Pixels(), Demosaic(mosaic, algorithm), [&] { std::memcpy(target.data(), source.data(), bytes); });
}

/// All cores beside one.
void BesideOneThread(benchmark::State& state, Size size, DemosaicAlgorithm algorithm)
{
    const Demosaic demosaic(TakeMosaic(size), algorithm);
    const auto onOneThread = [&] {
        const OneThread oneThread;
        demosaic();
    };
    Compare(state, size.Pixels(), demosaic, onOneThread);
}

/// What memory lets threads gain, for as many bytes as a demosaic reads and writes.
void CopyBesideSerialCopy(benchmark::State& state, Size size)
{
    const std::size_t rowBytes = 2 * std::size_t(size.width);
    const std::vector<std::uint8_t> source(rowBytes * size.height, 1);
    std::vector<std::uint8_t> shared(source.size()), serial(source.size());
    const auto copyRows = [&](int first, int end) {
        std::memcpy(&shared[first * rowBytes], &source[first * rowBytes], (end - first) * rowBytes);
    };
    Compare(
        state, size.Pixels(), [&] { Kernels::ShareRows(size.height, copyRows); },
        [&] { std::memcpy(serial.data(), source.data(), source.size()); });
}

void Register()
{
    using enum DemosaicAlgorithm;
    const auto add = [](const std::string& name, auto function, auto... arguments) {
        for (Size size : sizes)
            benchmark::RegisterBenchmark((name + "/" + std::to_string(size.width) + "x" + std::to_string(size.height)).c_str(),
                                         [=](benchmark::State& state) { function(state, size, arguments...); })
                ->UseManualTime()
                ->Unit(benchmark::kMillisecond);
    };
    add("Replicate2x2 | memcpy", BesideCopy, Replicate2x2);
    add("Window2x2 | memcpy", BesideCopy, Window2x2);
    add("Bilinear | OpenCV", BesideOpenCV, Bilinear, cv::COLOR_BayerBG2BGR);
    add("EdgeSensing | OpenCV EA", BesideOpenCV, EdgeSensing, cv::COLOR_BayerBG2BGR_EA);
    add("VNG | OpenCV VNG", BesideOpenCV, VNG, cv::COLOR_BayerBG2BGR_VNG);
    // Without a twin there.
    add("GradientCorrectedLinear | OpenCV EA", BesideOpenCV, GradientCorrectedLinear, cv::COLOR_BayerBG2BGR_EA);
    add("WeightedDirectional | OpenCV EA", BesideOpenCV, WeightedDirectional, cv::COLOR_BayerBG2BGR_EA);
    add("DirectionalFilter | OpenCV EA", BesideOpenCV, DirectionalFilter, cv::COLOR_BayerBG2BGR_EA);

    add("memcpy parallel | serial", CopyBesideSerialCopy);
    for (const auto& [name, algorithm] : {std::pair("Replicate2x2", Replicate2x2),
                                          {"Bilinear", Bilinear},
                                          {"EdgeSensing", EdgeSensing},
                                          {"GradientCorrectedLinear", GradientCorrectedLinear},
                                          {"WeightedDirectional", WeightedDirectional},
                                          {"DirectionalFilter", DirectionalFilter},
                                          {"VNG", VNG}})
        add(std::string(name) + " | one thread", BesideOneThread, algorithm);
}

} // namespace

int main(int argc, char** argv)
{
    Register();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
