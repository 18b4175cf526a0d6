// The image utilities through their public classes, beside OpenCV: once with the threads that both take by themselves, once with
// one thread each. They take turns on the same picture and fill images that are in use already: "ratio" is OpenCV's time by ours,
// and should be at least "target". A utility that OpenCV has no twin of shows its rate alone, in pixels of the source.

#include <bench/Compare.h>
#include <bench/OneThread.h>
#include <vexmora/Vexmora.h>

#include <opencv2/imgproc.hpp>

#include <cmath>
#include <string>

using namespace Vexmora;

namespace {

constexpr int width = 2448, height = 2048;
// The rates count these 5013504 source pixels even where the result has another size.
constexpr double pixels = double(width) * height;

using Work = std::function<void()>;

/// Pixels that both libraries can work on.
struct Picture
{
    // The image is created over the matrix's memory, so both libraries see the same pixels. The
    // matrix has to be declared first, since the image is initialised from it. Whoever fills the
    // matrix must keep its size and type: a reallocation would leave the image on the old memory.
    // Format and type must also describe the same layout, such as Mono16 and CV_16U.
    Picture(PixelFormatEnums format, int type, double scale = 1)
        : matrix(int(height * scale), int(width * scale), type, cv::Scalar())
        , image(Image::Create(matrix.cols, matrix.rows, 0, 0, format, matrix.data))
    {}

    cv::Mat matrix;
    ImagePtr image;
};

/// Soft shades, edges and a sensor's noise, neither black nor white.
Picture Scene(PixelFormatEnums format, int type)
{
    Picture picture(format, type);
    // Channels are spread out as extra columns, 7344 for three of them, so that each sample gets
    // noise of its own. Below, at[0] is the row and at[1] the sample's column, not the pixel's.
    cv::Mat samples(height, width * CV_MAT_CN(type), CV_32F);
    cv::randn(samples, 0, 1.5);
    samples.forEach<float>([](float& sample, const int* at) {
        // The waves stay between 40 and 140, and the tiles of 97 x 61 samples add 0 or 60. In row
        // 0, column 100 lies in tile 1, which is odd, and gets 60. The total is thus 40 to 200
        // apart from the noise, which leaves room at both ends of 8 bits.
        sample +=
            90 + 50 * std::sin(float(at[1]) / 300) * std::cos(float(at[0]) / 200) + float((at[1] / 97 + at[0] / 61) % 2 * 60);
    });
    // reshape only reinterprets the columns as channels. As size and type match, convertTo writes
    // into the existing memory, which the image shares. For 16 bits a sample of 200 becomes 51200,
    // still below 65535.
    samples.reshape(CV_MAT_CN(type)).convertTo(picture.matrix, type, CV_MAT_DEPTH(type) == CV_16U ? 256 : 1);
    return picture;
}

void Beside(benchmark::State& state, double target, const Work& ours, const Work& openCV)
{
    // Has to run first, as it sets the "ratio" that the label is judged by. With a target of 1, a
    // ratio of 0.97 is labelled "NOT MET".
    Compare(state, pixels, ours, openCV);
    state.counters["target"] = target;
    state.SetLabel(state.counters["ratio"] >= target ? "met" : "NOT MET");
}

void Alone(benchmark::State& state, const Work& ours)
{
    // The rival does nothing, so the ratio against it would mean nothing and is erased.
    Compare(state, pixels, ours, [] {});
    state.counters.erase("ratio");
}

void Normalize(benchmark::State& state, double target, PixelFormatEnums format, int type)
{
    const Picture source = Scene(format, type);
    Picture ours(format, type), theirs(format, type);
    Beside(
        state, target, [&] { ImageUtility::CreateNormalized(source.image, ours.image); },
        [&] {
            // OpenCV needs two passes: one finds the extremes, the other maps the smallest value
            // to 0 and the largest to the format's maximum. For 40 to 200 and a maximum of 255 the
            // scale is 1.59375 and the offset -63.75, so 200 becomes 255. The scene's shades and
            // edges keep max - min from being zero.
            double min = 0, max = 0;
            cv::minMaxIdx(source.matrix, &min, &max);
            const double scale = source.image->GetDataAbsoluteMax() / (max - min);
            source.matrix.convertTo(theirs.matrix, type, scale, -min * scale);
        });
}

void NormalizeInto(benchmark::State& state, PixelFormatEnums from, int fromType, PixelFormatEnums to, int toType)
{
    const Picture source = Scene(from, fromType);
    Picture result(to, toType);
    // The range is spelled out, so that both directions map to 0 to 255, even when the result is a
    // float image.
    Alone(state, [&] { ImageUtility::CreateNormalized(source.image, result.image, 0, 255); });
}

void Scale(benchmark::State& state, double target, PixelFormatEnums format, int type, double factor)
{
    const Picture source = Scene(format, type);
    // Both results have the scaled size from the start: 4896 x 4096 for a factor of 2, 1224 x 1024
    // for 0.5. cv::resize derives its factors from that size, hence the two zeros.
    Picture ours(format, type, factor), theirs(format, type, factor);
    Beside(
        state, target, [&] { ImageUtility::CreateScaled(source.image, ours.image, SCALING_NEAREST_NEIGHBOUR, factor); },
        [&] { cv::resize(source.matrix, theirs.matrix, theirs.matrix.size(), 0, 0, cv::INTER_NEAREST); });
}

void Heatmap8(benchmark::State& state, double target)
{
    const Picture source = Scene(PixelFormat_Mono8, CV_8U);
    Picture ours(PixelFormat_RGB8, CV_8UC3), theirs(PixelFormat_RGB8, CV_8UC3);
    // applyColorMap writes its channels as BGR, but only times are compared, never pixels, so the
    // order does not matter.
    Beside(
        state, target, [&] { ImageUtilityHeatmap::CreateHeatmap(source.image, ours.image); },
        [&] { cv::applyColorMap(source.matrix, theirs.matrix, cv::COLORMAP_JET); });
}

// Has no rival because applyColorMap takes only 8-bit sources.
void Heatmap16(benchmark::State& state)
{
    const Picture source = Scene(PixelFormat_Mono16, CV_16U);
    Picture result(PixelFormat_RGB16, CV_16UC3);
    Alone(state, [&] { ImageUtilityHeatmap::CreateHeatmap(source.image, result.image); });
}

CCMSettings Settings(CCMType type, CCMColorSpace colorSpace)
{
    return {VEXMORA_CCM_APPLICATION_GENERIC, type, VEXMORA_CCM_SENSOR_IMX250, VEXMORA_CCM_COLOR_TEMP_GENERAL, colorSpace, ""};
}

void CorrectLinear(benchmark::State& state, double target, CCMColorSpace colorSpace)
{
    const Picture source = Scene(PixelFormat_BGR8, CV_8UC3);
    Picture ours(PixelFormat_BGR8, CV_8UC3), theirs(PixelFormat_BGR8, CV_8UC3);
    const CCMSettings settings = Settings(VEXMORA_CCM_TYPE_LINEAR, colorSpace);
    // The values do not affect the cost of a transform. Each row sums to about 1, so a grey of 100
    // comes out as 100, 101, 100.
    const cv::Matx33f matrix(1.73F, -0.83F, 0.1F, -0.27F, 1.81F, -0.53F, -0.25F, -0.13F, 1.38F);
    // A table for 8-bit samples needs 256 entries, but what they hold does not change the time of
    // a lookup, so a constant will do.
    const cv::Mat curve(1, 256, CV_8U, cv::Scalar(7));
    Beside(
        state, target, [&] { ImageUtilityCCM::CreateColorCorrected(source.image, ours.image, settings); },
        [&] {
            cv::transform(source.matrix, theirs.matrix, matrix);
            // The curve is a second step for OpenCV, done only when our side is also asked for
            // sRGB, so that both do comparable work.
            if (colorSpace == VEXMORA_CCM_COLOR_SPACE_SRGB)
                cv::LUT(theirs.matrix, curve, theirs.matrix);
        });
}

void Correct(benchmark::State& state, PixelFormatEnums format, int type, CCMType matrix)
{
    const Picture source = Scene(format, type);
    Picture result(format, type);
    const CCMSettings settings = Settings(matrix, VEXMORA_CCM_COLOR_SPACE_SRGB);
    Alone(state, [&] { ImageUtilityCCM::CreateColorCorrected(source.image, result.image, settings); });
}

using PolarMeasure = void (*)(const ImagePtr&, ImagePtr&, ColorProcessingAlgorithm);

void Polarize(benchmark::State& state, PixelFormatEnums from, PolarMeasure measure, PixelFormatEnums to)
{
    const Picture source = Scene(from, CV_8U);
    // One pixel of the result stands for a 2 x 2 square of the source, hence 1224 x 1024.
    ImagePtr result = Image::Create(width / 2, height / 2, 0, 0, to, nullptr);
    Alone(state, [&] { measure(source.image, result, COLOR_PROCESSING_REPLICATE_2X2); });
}

// Everything registered here goes by manual time, so the function must report its iterations
// itself, which Beside and Alone do through Compare.
template <class Function, class... Arguments>
void Add(const std::string& name, Function function, Arguments... arguments)
{
    benchmark::RegisterBenchmark(name.c_str(), function, arguments...)->UseManualTime()->Unit(benchmark::kMillisecond);
}

/// @param target with one thread each; with more the library must be level at least
template <class Function, class... Arguments>
void AddBeside(const std::string& name, double target, Function function, Arguments... arguments)
{
    // The function must take the target right after the state. This variant ignores the given
    // target and asks for 1: the linear matrix without sRGB has to be level with all threads, but
    // may take twice as long as OpenCV with one.
    Add(name, [=](benchmark::State& state) { function(state, 1, arguments...); });
    Add(name + ", one thread each", [=](benchmark::State& state) {
        // Must outlive the call below, so that the scene, our work and OpenCV's all run under it.
        const OneThread oneThread;
        function(state, target, arguments...);
    });
}

void AddColorCorrection()
{
    AddBeside("Linear matrix BGR8 | transform", 0.5, CorrectLinear, VEXMORA_CCM_COLOR_SPACE_OFF);
    AddBeside("Linear matrix BGR8, sRGB | transform, LUT", 0.9, CorrectLinear, VEXMORA_CCM_COLOR_SPACE_SRGB);
    Add("Linear matrix BGRa8, sRGB", Correct, PixelFormat_BGRa8, CV_8UC4, VEXMORA_CCM_TYPE_LINEAR);
    Add("Linear matrix BGR16, sRGB", Correct, PixelFormat_BGR16, CV_16UC3, VEXMORA_CCM_TYPE_LINEAR);
    Add("Advanced matrix BGR8, sRGB", Correct, PixelFormat_BGR8, CV_8UC3, VEXMORA_CCM_TYPE_ADVANCED);
}

void AddPolarization()
{
    using Polar = ImageUtilityPolarization;
    // Registers each measure for a mono and a colour sensor. Both sources have one byte per pixel,
    // so Polarize can fill either with a CV_8U scene; only the result's format differs.
    const auto add = [](const std::string& name, PolarMeasure measure, PixelFormatEnums mono, PixelFormatEnums color) {
        Add(name + ", mono", Polarize, PixelFormat_Polarized8, measure, mono);
        Add(name + ", colour", Polarize, PixelFormat_BayerRGPolarized8, measure, color);
    };
    add("Angle of polarisation", Polar::CreateAolp, PixelFormat_Mono32f, PixelFormat_RGB32f);
    add("Degree of polarisation", Polar::CreateDolp, PixelFormat_Mono32f, PixelFormat_RGB32f);
    add("Stokes S0", Polar::CreateStokesS0, PixelFormat_Mono16s, PixelFormat_RGB16s);
    add("Stokes S1", Polar::CreateStokesS1, PixelFormat_Mono16s, PixelFormat_RGB16s);
    add("Stokes S2", Polar::CreateStokesS2, PixelFormat_Mono16s, PixelFormat_RGB16s);
    // CreateGlareReduced takes no colour algorithm, so a lambda drops that argument to fit
    // PolarMeasure. It must capture nothing, or it would not convert to a function pointer. The
    // colour result stays a Bayer image here, unlike the RGB ones above.
    add(
        "Glare reduced",
        [](const ImagePtr& from, ImagePtr& to, ColorProcessingAlgorithm) { Polar::CreateGlareReduced(from, to); },
        PixelFormat_Mono8, PixelFormat_BayerRG8);
    add(
        "Quadrant",
        [](const ImagePtr& from, ImagePtr& to, ColorProcessingAlgorithm) {
            Polar::ExtractPolarQuadrant(from, to, POLARIZATION_QUADRANT_45);
        },
        PixelFormat_Mono8, PixelFormat_BayerRG8);
}

} // namespace

int main(int argc, char** argv)
{
    AddBeside("Normalise Mono8 | minMaxIdx, convertTo", 1, Normalize, PixelFormat_Mono8, CV_8U);
    AddBeside("Normalise Mono16 | minMaxIdx, convertTo", 1, Normalize, PixelFormat_Mono16, CV_16U);
    Add("Normalise Mono8 to Mono32f", NormalizeInto, PixelFormat_Mono8, CV_8U, PixelFormat_Mono32f, CV_32F);
    Add("Normalise Mono32f to Mono8", NormalizeInto, PixelFormat_Mono32f, CV_32F, PixelFormat_Mono8, CV_8U);
    // Each pass adds three formats, each with all threads and with one, which makes twelve
    // benchmarks in total. The names are plain C strings, so the prefix has to be a std::string
    // for the + to work.
    for (const auto& [name, factor] : {std::pair("by 2 | resize", 2.0), std::pair("by 1/2 | resize", 0.5)}) {
        AddBeside(std::string("Scale Mono8 ") + name, 1, Scale, PixelFormat_Mono8, CV_8U, factor);
        AddBeside(std::string("Scale Mono16 ") + name, 1, Scale, PixelFormat_Mono16, CV_16U, factor);
        AddBeside(std::string("Scale BGR8 ") + name, 1, Scale, PixelFormat_BGR8, CV_8UC3, factor);
    }
    AddBeside("Heat map Mono8 | applyColorMap", 1, Heatmap8);
    Add("Heat map Mono16", Heatmap16);
    AddColorCorrection();
    AddPolarization();
    benchmark::Initialize(&argc, argv);
    // Runs only what has been registered by now, so additions belong above.
    benchmark::RunSpecifiedBenchmarks();
}
