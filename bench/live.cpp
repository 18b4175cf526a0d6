// The library as an application uses it, beside OpenCV used in the same way: 30 images a second, everything by default, a new
// picture for each. What a tight loop hides shows here: threads that spin after their work or are late for the next, and memory
// that is fetched anew.
//
// Prints a table for the README. The time of a call is the median; processor time is that of all threads, also between the calls.

#include <vexmora/Vexmora.h>

#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <functional>
#include <string>
#include <thread>
#include <vector>

using namespace Vexmora;

namespace {

constexpr int width = 2448, height = 2048;

/// The same pixels for both libraries.
struct Frame
{
    // Image::Create gets the address of this matrix's data. Declared first, the matrix is
    // destroyed last and its memory outlives the image.
    cv::Mat matrix;
    ImagePtr image;
};

/// As many as a camera has buffers: no call finds its picture in the cache.
using Frames = std::vector<Frame>;

/// Soft shades, edges and a sensor's noise, neither black nor white.
Frames TakeFrames(PixelFormatEnums format, int type, int rows = height, int columns = width)
{
    // One float for each channel of each pixel, so every channel gets its own noise. Columns
    // therefore count samples here, not pixels.
    cv::Mat samples(rows, columns * CV_MAT_CN(type), CV_32F);
    cv::randn(samples, 0, 1.5);
    // OpenCV may run this on several threads, which is fine as a sample depends on its own
    // position only. Shade and tiles give 40 to 200 before the noise. At row 0, column 97, the
    // tile term is (1 + 0) % 2 * 60 = 60.
    samples.forEach<float>([](float& sample, const int* at) {
        sample +=
            90 + 50 * std::sin(float(at[1]) / 300) * std::cos(float(at[0]) / 200) + float((at[1] / 97 + at[0] / 61) % 2 * 60);
    });
    Frames frames(5);
    for (Frame& frame : frames) {
        // Reshape regroups the samples into pixels without copying them. Samples for 16 bits are
        // multiplied by 256, so 40 to 200 becomes 10,240 to 51,200 and fills the deeper range
        // alike. All frames hold the same picture, but each in its own memory.
        samples.reshape(CV_MAT_CN(type)).convertTo(frame.matrix, type, CV_MAT_DEPTH(type) == CV_16U ? 256 : 1);
        frame.image = Image::Create(uint64_t(columns), uint64_t(rows), 0, 0, format, frame.matrix.data);
    }
    return frames;
}

double ProcessorSeconds()
{
    // This clock adds up the time of all threads in the process. It stands still while they sleep
    // and can run faster than real time when several work.
    timespec time = {};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

using Clock = std::chrono::steady_clock;

/// What one library takes for an image, in milliseconds.
class Cost
{
public:
    /// Does the work for some images, which come at 30 a second.
    void Measure(const Frames& frames, const std::function<void(const Frame&)>& work)
    {
        constexpr auto interval = std::chrono::microseconds(33333);
        constexpr size_t images = 15;
        const double processorBefore = ProcessorSeconds();
        Clock::time_point next = Clock::now();
        for (size_t i = 0; i < images; ++i) {
            // The times are fixed in advance, so a slow call doesn't shift the ones after it. If a
            // call takes longer than the interval, the next starts at once.
            std::this_thread::sleep_until(next += interval);
            const Clock::time_point start = Clock::now();
            // With five frames, the 15 images use each frame three times, with four others in
            // between.
            work(frames[i % frames.size()]);
            m_calls.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
        }
        std::this_thread::sleep_until(next += interval); // threads that go on spinning count
        // Added and not set, because Compare measures into the same Cost twice. The span covers 16
        // intervals: one before each image and one after the last.
        m_processor += 1000 * (ProcessorSeconds() - processorBefore);
    }

    double Call()
    {
        // Needs at least one measured call, or there is no element to return. For the 30 calls of
        // two turns this is index 15, the upper of the two in the middle. The calls are reordered,
        // which is harmless as nothing uses their order.
        const auto middle = m_calls.begin() + std::ssize(m_calls) / 2;
        std::ranges::nth_element(m_calls, middle);
        return *middle;
    }
    // The time of all turns, spread over their calls: 300 ms for 30 images gives 10 ms, idle
    // spinning included.
    double Processor() const { return m_processor / double(m_calls.size()); }

private:
    std::vector<double> m_calls;
    double m_processor = 0;
};

/// Prints a line of the table. The two take turns, and neither's first images count.
void Compare(const std::string& name, const Frames& frames, const std::function<ImagePtr(const ImagePtr&)>& ours,
             const std::function<void(const cv::Mat&, cv::Mat&)>& openCV)
{
    ImagePtr picture; // an application shows the last picture until the next one is there
    cv::Mat matrix;
    const auto ourWork = [&](const Frame& frame) { picture = ours(frame.image); };
    // A new matrix for each call makes OpenCV fetch memory as well. The last result is released
    // only after the next is made, just as with our picture.
    const auto openCVsWork = [&](const Frame& frame) {
        cv::Mat made;
        openCV(frame.matrix, made);
        matrix = made;
    };
    // What goes into warmingUp is never read. It takes the costs of the first calls, such as
    // starting threads.
    Cost warmingUp, our, openCVs;
    warmingUp.Measure(frames, ourWork);
    warmingUp.Measure(frames, openCVsWork);
    // Taking turns spreads a slow phase of the machine over both sides. With the warm-up, a line
    // takes six measurements of 16 intervals, about 3.2 seconds if the calls keep up.
    for (int turn = 0; turn < 2; ++turn) {
        our.Measure(frames, ourWork);
        openCVs.Measure(frames, openCVsWork);
    }
    // Our median call may not be slower, and our processor time may be up to twice OpenCV's. A
    // call of 4 ms against 6 ms passes with 18 ms of processor time against 10 ms, but not with 21
    // ms.
    const bool isGood = our.Call() <= openCVs.Call() && our.Processor() <= 2 * openCVs.Processor();
    std::printf("| %s | %.2f ms | %.2f ms | %.1f | %.1f ms | %.1f ms |%s\n", name.c_str(), our.Call(), openCVs.Call(),
                openCVs.Call() / our.Call(), our.Processor(), openCVs.Processor(), isGood ? "" : " MISSED");
    // Shows each line as soon as it is measured, also when the output goes to a file or a pipe.
    std::fflush(stdout);
}

void CompareColors()
{
    const Frames mosaics = TakeFrames(PixelFormat_BayerRG8, CV_8U);
    const auto colors = [&](const std::string& name, ColorProcessingAlgorithm method, int code) {
        // Each method gets its own processor, so no setting carries over. The lambdas refer to it,
        // which holds because Compare has finished with them when it returns.
        ImageProcessor processor;
        processor.SetColorProcessing(method);
        Compare(
            name, mosaics, [&](const ImagePtr& frame) { return processor.Convert(frame, PixelFormat_BGR8); },
            [&](const cv::Mat& frame, cv::Mat& picture) { cv::cvtColor(frame, picture, code); });
    };
    colors("BayerRG8 to BGR8, bilinear (`cvtColor`)", COLOR_PROCESSING_BILINEAR, cv::COLOR_BayerBG2BGR);
    colors("BayerRG8 to BGR8, variable gradients (`cvtColor`)", COLOR_PROCESSING_VARIABLE_GRADIENTS, cv::COLOR_BayerBG2BGR_VNG);
}

void CompareCorrections(const Frames& colors)
{
    const cv::Matx33f matrix(1.73F, -0.83F, 0.1F, -0.27F, 1.81F, -0.53F, -0.25F, -0.13F, 1.38F);
    // Every entry is 7, so the result isn't an sRGB picture. A lookup costs the same whatever the
    // table holds, and the pictures of the two sides aren't compared.
    const cv::Mat curve(1, 256, CV_8U, cv::Scalar(7));
    const auto correct = [&](const std::string& name, CCMColorSpace space) {
        const CCMSettings settings = {VEXMORA_CCM_APPLICATION_GENERIC,
                                      VEXMORA_CCM_TYPE_LINEAR,
                                      VEXMORA_CCM_SENSOR_IMX250,
                                      VEXMORA_CCM_COLOR_TEMP_GENERAL,
                                      space,
                                      ""};
        Compare(
            name, colors, [&](const ImagePtr& frame) { return ImageUtilityCCM::CreateColorCorrected(frame, settings); },
            [&](const cv::Mat& frame, cv::Mat& picture) {
                cv::transform(frame, picture, matrix);
                // The matrix is timed in both cases, the lookup only where our side applies the
                // sRGB curve too.
                if (space == VEXMORA_CCM_COLOR_SPACE_SRGB)
                    cv::LUT(picture, curve, picture);
            });
    };
    correct("colour matrix on BGR8 (`transform`)", VEXMORA_CCM_COLOR_SPACE_OFF);
    correct("colour matrix on BGR8, sRGB (`transform`, `LUT`)", VEXMORA_CCM_COLOR_SPACE_SRGB);
}

void CompareConversions(const Frames& greys, const Frames& colors)
{
    // One processor serves all conversions. None of them starts from a mosaic, so no colour
    // processing is chosen.
    const ImageProcessor processor;
    const auto convert = [&](const std::string& name, const Frames& frames, PixelFormatEnums format, int code) {
        Compare(
            name, frames, [&](const ImagePtr& frame) { return processor.Convert(frame, format); },
            [&](const cv::Mat& frame, cv::Mat& picture) { cv::cvtColor(frame, picture, code); });
    };
    convert("BGR8 to Mono8 (`cvtColor`)", colors, PixelFormat_Mono8, cv::COLOR_BGR2GRAY);
    convert("BGR8 to RGB8 (`cvtColor`)", colors, PixelFormat_RGB8, cv::COLOR_BGR2RGB);
    convert("BGR8 to BGRa8 (`cvtColor`)", colors, PixelFormat_BGRa8, cv::COLOR_BGR2BGRA);
    convert("Mono8 to BGR8 (`cvtColor`)", greys, PixelFormat_BGR8, cv::COLOR_GRAY2BGR);
    // Two bytes a pixel, hence two channels. These frames are used for this line only and are
    // freed after it.
    convert("YUV 4:2:2 to BGR8 (`cvtColor`)", TakeFrames(PixelFormat_YUV422_8, CV_8UC2), PixelFormat_BGR8,
            cv::COLOR_YUV2BGR_UYVY);
}

void CompareUtilities(const Frames& greys, const Frames& deepGreys, const Frames& colors)
{
    Compare(
        "heat map of Mono8 (`applyColorMap`)", greys,
        [](const ImagePtr& frame) { return ImageUtilityHeatmap::CreateHeatmap(frame); },
        [](const cv::Mat& frame, cv::Mat& picture) { cv::applyColorMap(frame, picture, cv::COLORMAP_JET); });
    const auto normalize = [](const std::string& name, const Frames& frames, double top) {
        Compare(
            name, frames, [=](const ImagePtr& frame) { return ImageUtility::CreateNormalized(frame, 0, top); },
            [=](const cv::Mat& frame, cv::Mat& picture) {
                // Maps min to 0 and max to top. With 40, 200 and 255 the factor is 255 / 160 =
                // 1.59375, so 200 becomes 160 * 1.59375 = 255. The scenes hold many shades, so the
                // divisor isn't 0. The type -1 keeps the depth of the frame.
                double min = 0, max = 0;
                cv::minMaxIdx(frame, &min, &max);
                frame.convertTo(picture, -1, top / (max - min), -min * top / (max - min));
            });
    };
    normalize("normalise Mono8 (`minMaxIdx`, `convertTo`)", greys, 255);
    normalize("normalise Mono16 (`minMaxIdx`, `convertTo`)", deepGreys, 65535);
    // Both sides pick nearest neighbours, so neither pays for averaging. The result has 1224x1024
    // pixels.
    Compare(
        "scale BGR8 by 1/2 (`resize`)", colors,
        [](const ImagePtr& frame) { return ImageUtility::CreateScaled(frame, SCALING_NEAREST_NEIGHBOUR, 0.5); },
        [](const cv::Mat& frame, cv::Mat& picture) { cv::resize(frame, picture, {}, 0.5, 0.5, cv::INTER_NEAREST); });
    Compare(
        "copy BGR8 (`clone`)", colors, [](const ImagePtr& frame) { return Image::Create(frame); },
        [](const cv::Mat& frame, cv::Mat& picture) { picture = frame.clone(); });
}

/// A large picture in new memory and in memory that is used again, as fast as they can be made.
void CompareFreshMemory()
{
    // 3648 * 5472 = 19,961,856 pixels, the 20 megapixels of the heading, and three times as many
    // bytes in BGR8.
    const Frames mosaics = TakeFrames(PixelFormat_BayerRG8, CV_8U, 3648, 5472);
    ImageProcessor processor;
    processor.SetColorProcessing(COLOR_PROCESSING_BILINEAR);
    // Both pictures exist before the timing, so the destination already has the size and format
    // that the conversions write into it.
    ImagePtr picture = processor.Convert(mosaics[0].image, PixelFormat_BGR8),
             destination = processor.Convert(picture, PixelFormat_BGR8);
    // Runs the work 25 times without pauses, unlike Cost, and returns the median: index 12, with
    // twelve calls on either side.
    const auto milliseconds = [&](const std::function<void(const ImagePtr&)>& work) {
        std::vector<double> calls;
        for (int i = 0; i < 25; ++i) {
            const Clock::time_point start = Clock::now();
            work(mosaics[size_t(i) % mosaics.size()].image);
            calls.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
        }
        std::ranges::sort(calls);
        return calls[calls.size() / 2];
    };
    std::printf("\n| 20 megapixels, BGR8 | into a new image | into the same |\n|---|---:|---:|\n");
    const auto print = [](const char* name, double fresh, double reused) {
        // New memory may cost as much again as the work itself: 20 ms against 10 ms passes, 21 ms
        // doesn't.
        std::printf("| %s | %.1f ms | %.1f ms |%s\n", name, fresh, reused, fresh <= 2 * reused ? "" : " MISSED");
    };
    // C++ leaves open which of the two measurements runs first, so neither may depend on the
    // other. The old picture is held until its successor is made, as in an application.
    print("colours", milliseconds([&](const ImagePtr& mosaic) { picture = processor.Convert(mosaic, PixelFormat_BGR8); }),
          milliseconds([&](const ImagePtr& mosaic) { processor.Convert(mosaic, destination, PixelFormat_BGR8); }));
    // Copies the picture that the line above left behind. The mosaics passed to the work are
    // ignored.
    ImagePtr copy;
    print("a copy", milliseconds([&](const ImagePtr&) { copy = Image::Create(picture); }),
          milliseconds([&](const ImagePtr&) { destination->DeepCopy(picture); }));
}

} // namespace

int main()
{
    // The heading must have the same six columns, in the same order, as the lines that Compare
    // prints. The number of cores is 0 if the system doesn't tell.
    std::printf(
        "%dx%d, 30 images a second, %u cores. \"Processor\" is the time of all threads for an image.\n\n"
        "| Operation (OpenCV's) | A call | OpenCV's | Times as fast | Processor | OpenCV's |\n|---|---:|---:|---:|---:|---:|\n",
        width, height, std::thread::hardware_concurrency());
    // Made once and shared, as the comparisons only read them. The Mono16 frames below live for a
    // single call.
    const Frames greys = TakeFrames(PixelFormat_Mono8, CV_8U), colors = TakeFrames(PixelFormat_BGR8, CV_8UC3);
    CompareColors();
    CompareCorrections(colors);
    CompareUtilities(greys, TakeFrames(PixelFormat_Mono16, CV_16U), colors);
    CompareConversions(greys, colors);
    CompareFreshMemory();
}
