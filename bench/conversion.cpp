// Conversions through the exported ImageProcessor, on images of 2448 x 2048 and into destinations that are in use already. The
// sides of a comparison take turns, and their fastest runs count: whatever else the machine does only makes runs slower. The
// label of each line says whether it meets its target.

#include <bench/OneThread.h>
#include <conversion/BayerProcessor.h>
#include <tests/conversion/Images.h>
#include <tests/support/Folder.h>

#include <benchmark/benchmark.h>
#include <opencv2/imgproc.hpp>

#include <chrono>
#include <functional>
#include <map>
#include <sys/resource.h>
#include <thread>

namespace {

constexpr int width = 2448, height = 2048;
constexpr double megapixels = width * height / 1e6;

using Work = std::function<void()>;

double Measure(const Work& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// The shortest time of each piece of work, in seconds. Each runs twice in a row, so that none finds the cache as another left
/// it.
std::vector<double> Race(benchmark::State& state, const std::vector<Work>& works)
{
    std::vector<double> fastest(works.size(), 1e9);
    for (auto _ : state) {
        for (size_t i = 0; i < works.size(); ++i)
            fastest[i] = std::min({fastest[i], Measure(works[i]), Measure(works[i])});
        state.SetIterationTime(fastest[0]);
    }
    return fastest;
}

void Judge(benchmark::State& state, bool isMet, const std::string& target)
{
    state.SetLabel((isMet ? "met: " : "MISSED: ") + target);
}

std::string NameOf(PixelFormatEnums format)
{
    return PixelFormatTranslator::GevPixelFormatToSymbolicName(PixelFormatTranslator::EnumToTLPixelFormat(format));
}

/// Soft shades with a sensor's noise, in every byte alike.
ImagePtr TakePicture(PixelFormatEnums format)
{
    const ImagePtr image = Image::Create(width, height, 0, 0, format, nullptr);
    const size_t rowSize = image->GetStride();
    static const Bytes noise = Noise(1 << 16);
    uint8_t* const bytes = Inside(image).GetData();
    for (size_t y = 0; y < height; ++y)
        for (size_t x = 0; x < rowSize; ++x)
            bytes[y * rowSize + x] = uint8_t(40 + x / 128 % 64 + y / 16 + noise[(y * rowSize + x) % noise.size()] % 6);
    return image;
}

Bytes CompressToJpeg(PixelFormatEnums format)
{
    const Folder folder;
    TakePicture(format)->Save(folder.Path("a.jpg").c_str(), JPEGOption{false, 90});
    return ReadBytes(folder.Path("a.jpg"));
}

/// A stream of 8 bits is one of 12 too, with dull shades, once its frame says so.
Bytes CompressToJpeg12()
{
    Bytes stream = CompressToJpeg(PixelFormat_Mono8);
    const Bytes start = {0xFF, 0xC0, 0x00, 0x0B, 8};
    const auto frame = std::search(stream.begin(), stream.end(), start.begin(), start.end());
    frame[1] = 0xC1;
    frame[4] = 12;
    return stream;
}

ImagePtr MakeSource(PixelFormatEnums format)
{
    if (format == PixelFormat_LLCMono8 || format == PixelFormat_LLCBayerRG8)
        return CompressWithoutLoss(TakePicture(format == PixelFormat_LLCMono8 ? PixelFormat_Mono8 : PixelFormat_BayerRG8));
    if (format == PixelFormat_JPEGMono8 || format == PixelFormat_JPEGColor8)
        return CompressedImage(width, height, format,
                               CompressToJpeg(format == PixelFormat_JPEGMono8 ? PixelFormat_Mono8 : PixelFormat_RGB8));
    if (format >= PixelFormat_R12_Jpeg && format <= PixelFormat_B12_Jpeg)
        return CompressedImage(width, height, format, CompressToJpeg12());
    return TakePicture(format);
}

/// A conversion that has been run once.
struct Conversion
{
    Conversion(const ImagePtr& image, PixelFormatEnums to, ColorProcessingAlgorithm method = COLOR_PROCESSING_REPLICATE_2X2)
        : processor(ProcessorWith(method))
        , source(image)
        , format(to)
    {
        (*this)();
    }

    void operator()() { processor.Convert(source, destination, format); }

    ImageProcessor processor;
    ImagePtr source;
    ImagePtr destination = Image::Create();
    PixelFormatEnums format;
};

/// What OpenCV can do, too: the type of its source, and the code for cvtColor or demosaicing.
struct Pair
{
    PixelFormatEnums from;
    PixelFormatEnums to;
    int type;
    int code;
    ColorProcessingAlgorithm method = COLOR_PROCESSING_BILINEAR;

    bool IsDemosaic() const { return from == PixelFormat_BayerRG8; }

    Work OpenCV(const ImagePtr& image) const
    {
        const cv::Mat source(height, width, type, image->GetData());
        return [source, *this, image, result = cv::Mat()]() mutable {
            if (type == CV_16UC1)
                source.convertTo(result, CV_8U, 1 / 256.0);
            else if (IsDemosaic())
                cv::demosaicing(source, result, code);
            else
                cv::cvtColor(source, result, code);
        };
    }
};

/// Both with all that they do by default, and an image every 33 ms: threads have gone to sleep when the next one comes. "OpenCV"
/// is its usual time by ours.
void ByDefault(benchmark::State& state, const Pair& pair)
{
    Conversion ours(TakePicture(pair.from), pair.to, pair.method);
    const Work works[] = {std::ref(ours), pair.OpenCV(ours.source)};
    std::vector<double> times[2];
    for (auto _ : state) {
        for (int side : {0, 1}) {
            works[side](); // neither finds the cache as the other left it
            std::this_thread::sleep_for(std::chrono::milliseconds(33));
            times[side].push_back(Measure(works[side]));
        }
        state.SetIterationTime(times[0].back());
    }
    const auto median = [](std::vector<double>& values) {
        std::ranges::nth_element(values, values.begin() + std::ssize(values) / 2);
        return values[values.size() / 2];
    };
    const double ratio = median(times[1]) / median(times[0]);
    state.counters["ms"] = 1000 * median(times[0]);
    state.counters["OpenCV"] = ratio;
    Judge(state, ratio >= (pair.IsDemosaic() ? 1.2 : 1), pair.IsDemosaic() ? "OpenCV 1.2" : "OpenCV 1");
}

/// "OpenCV" is its time by ours, "memcpy" our rate by that of a copy that reads and writes as many bytes.
void BesideOpenCV(benchmark::State& state, const Pair& pair)
{
    const OneThread oneThread;
    Conversion ours(TakePicture(pair.from), pair.to, pair.method);
    const Bytes original((ours.source->GetImageSize() + ours.destination->GetImageSize()) / 2, 1);
    Bytes copy(original.size());

    const std::vector<double> times =
        Race(state, {std::ref(ours), pair.OpenCV(ours.source), [&] { std::memcpy(copy.data(), original.data(), copy.size()); }});
    state.counters["OpenCV"] = times[1] / times[0];
    state.counters["memcpy"] = times[2] / times[0];
    Judge(state, times[1] / times[0] >= 1.2 || times[2] / times[0] >= 0.8, "OpenCV 1.2 or memcpy 0.8");
}

void BesideUnpacked(benchmark::State& state, PixelFormatEnums packed, PixelFormatEnums unpacked, PixelFormatEnums to)
{
    const OneThread oneThread;
    Conversion ours(TakePicture(packed), to), plain(TakePicture(unpacked), to);
    const std::vector<double> times = Race(state, {std::ref(ours), std::ref(plain)});
    state.counters["time/unpacked"] = times[0] / times[1];
    Judge(state, times[0] <= 2 * times[1], "at most 2");
}

constexpr int rounds = 100; ///< often enough for the start of the threads not to count

/// Each piece of work on a thread of its own.
Work SideBySide(const std::vector<Work>& works)
{
    return [works] {
        std::vector<std::jthread> threads;
        for (const Work& work : works) {
            threads.emplace_back([&work] {
                for (int round = 0; round < rounds; ++round)
                    work();
            });
        }
    };
}

/// Eight clients that convert their own images without a pause. By default they reach what they do when each is kept to its own
/// thread.
void EightClients(benchmark::State& state, ColorProcessingAlgorithm method)
{
    constexpr int count = 8;
    std::vector<Work> clients;
    for (int i = 0; i < count; ++i)
        clients.emplace_back(Conversion(TakePicture(PixelFormat_BayerRG8), PixelFormat_BGR8, method));
    const Work together = SideBySide(clients);
    const auto alone = [&] {
        const OneThread oneThread;
        together();
    };
    const std::vector<double> times = Race(state, {together, alone});
    state.counters["alone"] = times[1] / times[0];
    state.counters["Mpix/s"] = count * rounds * megapixels / times[0];
    Judge(state, times[1] / times[0] >= 0.95, "alone 0.95");
}

long CountPageFaults()
{
    rusage usage = {};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_minflt;
}

/// The rate of a conversion that has been run once, and the pages that are mapped for each further run.
struct Figures
{
    explicit Figures(Conversion& conversion)
    {
        constexpr int runs = 3;
        const long faultsBefore = CountPageFaults();
        for (int run = 0; run < runs; ++run)
            rate = std::max(rate, megapixels / Measure(std::ref(conversion)));
        faults = double(CountPageFaults() - faultsBefore) / runs;
    }

    double rate = 0; ///< megapixels a second
    double faults = 0;
};

/// An image has over 1,200 pages. A few faults come from the stacks of threads and from the small blocks of the heap.
constexpr double fewFaults = 16;

void EveryMethod(benchmark::State& state, ColorProcessingAlgorithm method)
{
    Conversion conversion(TakePicture(PixelFormat_BayerRG12p), PixelFormat_BGRa8, method);
    for (auto _ : state) {
        const Figures figures(conversion);
        state.SetIterationTime(megapixels / figures.rate);
        state.counters["Mpix/s"] = figures.rate;
        state.counters["page faults"] = figures.faults;
        Judge(state, figures.faults <= fewFaults, "no fresh memory");
    }
}

/// Rates by name.
using Rates = std::multimap<double, std::string>;

void PrintSlowest(const char* title, const Rates& rates)
{
    std::printf("The slowest of %zu pairs %s:\n", rates.size(), title);
    for (const auto& [rate, name] : std::vector(rates.begin(), std::next(rates.begin(), std::min<long>(5, std::ssize(rates)))))
        std::printf("  %-36s %6.0f Mpix/s\n", name.c_str(), rate);
}

void EveryPair(benchmark::State& state)
{
    const OneThread oneThread;
    Rates plain, compressed;
    double mostFaults = 0;
    for (auto _ : state) {
        for (int from = 0; from < UNKNOWN_PIXELFORMAT; ++from) {
            if (PixelFormatTranslator::GetBitsPerPixel(static_cast<PixelFormatEnums>(from)) == 0)
                continue;
            const ImagePtr source = MakeSource(static_cast<PixelFormatEnums>(from));
            for (int to = 0; to < UNKNOWN_PIXELFORMAT; ++to) {
                try {
                    Conversion conversion(source, static_cast<PixelFormatEnums>(to));
                    const Figures figures(conversion);
                    const std::string name = NameOf(source->GetPixelFormat()) + " to " + NameOf(conversion.format);
                    (source->IsCompressed() ? compressed : plain).emplace(figures.rate, name);
                    mostFaults = std::max(mostFaults, figures.faults);
                    if (figures.faults > fewFaults)
                        std::printf("%s: %.0f page faults\n", name.c_str(), figures.faults);
                } catch (const Exception&) { // the pair is refused
                }
            }
        }
    }
    PrintSlowest("with plain sources", plain);
    PrintSlowest("with compressed sources", compressed);
    state.counters["most page faults"] = mostFaults;
    Judge(state, mostFaults <= fewFaults, "no fresh memory");
}

void Register()
{
    const auto add = [](const std::string& name, int iterations, auto function, auto... arguments) {
        return benchmark::RegisterBenchmark(name.c_str(), [=](benchmark::State& state) { function(state, arguments...); })
            ->Iterations(iterations)
            ->Unit(benchmark::kMillisecond);
    };

    const Pair pairs[] = {
        {PixelFormat_Mono8, PixelFormat_BGR8, CV_8UC1, cv::COLOR_GRAY2BGR},
        {PixelFormat_BGR8, PixelFormat_Mono8, CV_8UC3, cv::COLOR_BGR2GRAY},
        {PixelFormat_BGR8, PixelFormat_RGB8, CV_8UC3, cv::COLOR_BGR2RGB},
        {PixelFormat_BGR8, PixelFormat_BGRa8, CV_8UC3, cv::COLOR_BGR2BGRA},
        {PixelFormat_Mono16, PixelFormat_Mono8, CV_16UC1, 0},
        {PixelFormat_YUV422_8, PixelFormat_BGR8, CV_8UC2, cv::COLOR_YUV2BGR_UYVY},
        {PixelFormat_BayerRG8, PixelFormat_BGR8, CV_8UC1, cv::COLOR_BayerBG2BGR}, // OpenCV names a tile after its second row
        {PixelFormat_BayerRG8, PixelFormat_BGRa8, CV_8UC1, cv::COLOR_BayerBG2BGRA},
        {PixelFormat_BayerRG8, PixelFormat_BGR8, CV_8UC1, cv::COLOR_BayerBG2BGR_EA, COLOR_PROCESSING_EDGE_SENSING},
        {PixelFormat_BayerRG8, PixelFormat_BGR8, CV_8UC1, cv::COLOR_BayerBG2BGR_VNG, COLOR_PROCESSING_VARIABLE_GRADIENTS},
    };
    const auto nameOf = [](const Pair& pair) {
        return NameOf(pair.from) + " to " + NameOf(pair.to) + (pair.IsDemosaic() ? "/method " + std::to_string(pair.method) : "");
    };
    for (const Pair& pair : pairs)
        add("By default/" + nameOf(pair), 30, ByDefault, pair)->UseManualTime();
    for (const Pair& pair : pairs)
        add("One thread/" + nameOf(pair), 40, BesideOpenCV, pair)->UseManualTime();

    const std::array<PixelFormatEnums, 4> packings[] = {
        {PixelFormat_Mono10, PixelFormat_Mono10p, PixelFormat_Mono10Packed, PixelFormat_Mono16},
        {PixelFormat_Mono12, PixelFormat_Mono12p, PixelFormat_Mono12Packed, PixelFormat_Mono16},
        {PixelFormat_BayerRG10, PixelFormat_BayerRG10p, PixelFormat_BayerRG10Packed, PixelFormat_BGR16},
        {PixelFormat_BayerRG12, PixelFormat_BayerRG12p, PixelFormat_BayerRG12Packed, PixelFormat_BGR16},
    };
    for (const auto& [unpacked, stream, pairs, words] : packings)
        for (const PixelFormatEnums packed : {stream, pairs})
            for (const PixelFormatEnums to : {PixelFormat_Mono8, PixelFormat_BGR8, words})
                add("Packed/" + NameOf(packed) + " to " + NameOf(to), 15, BesideUnpacked, packed, unpacked, to)->UseManualTime();

    for (const auto method :
         {COLOR_PROCESSING_BILINEAR, COLOR_PROCESSING_GRADIENT_CORRECTED, COLOR_PROCESSING_DIRECTIONAL_FILTER})
        add("Eight clients/method " + std::to_string(method), 3, EightClients, method)->UseManualTime();
    for (int method = 0; BayerProcessor::FindKernel(static_cast<ColorProcessingAlgorithm>(method)); ++method)
        add("BayerRG12p to BGRa8/method " + std::to_string(method), 1, EveryMethod, static_cast<ColorProcessingAlgorithm>(method))
            ->UseManualTime();
    add("Every pair", 1, EveryPair);
}

} // namespace

int main(int argc, char** argv)
{
    Register();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
