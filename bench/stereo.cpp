// The stereo utilities on a shot of the simulated stereo camera, 1280 x 960, by default unless the name says otherwise.
// Beside OpenCV, "ratio" is its time by ours and must reach "target". OpenCV gets its greys and floats ready-made and fills
// buffers that it has used before; our times include the conversions and the new image or cloud.

#include <bench/Compare.h>
#include <bench/OneThread.h>
#include <tests/stereo/Shot.h>
#include <tests/support/Folder.h>
#include <tests/support/Simulation.h>

#include <opencv2/calib3d.hpp>
#include <opencv2/ximgproc/edge_filter.hpp>

using namespace Vexmora;
using Utility = ImageUtilityStereo;

namespace {

// At 1280 x 960 an image has 1228800 pixels. ToMat lays these dimensions over an image's data
// without checking them, and MillionPoints takes its million points from a cloud of this picture,
// so a smaller size would starve it.
constexpr int width = 1280, height = 960;

// Opens the camera, takes one Shot and closes everything again, so that the benchmarks work on
// stored images with no camera streaming beside them. The environment variable that main sets must
// be in place before this runs.
Shot TakeShot()
{
    SystemPtr system = System::GetInstance();
    GenApi::CCommandPtr(system->GetTLNodeMap().GetNode("SimulatorPlugStereoCamera"))->Execute();
    CameraPtr camera;
    // The list is fetched anew in each pass, because one taken before the arrival would not hold
    // the camera.
    while (!camera.IsValid()) // it arrives on another thread
        camera = system->GetCameras().GetByDeviceID("SimGEV/Stereo");
    camera->Init();
    camera->Width->SetValue(width);
    camera->Height->SetValue(height);
    Shot shot(*camera.get());
    camera->DeInit();
    // Our reference to the camera goes before the system is released, not at the end of the
    // function, which would be too late.
    camera = CameraPtr();
    system->ReleaseInstance();
    return shot;
}

// The shot is taken on the first call and shared from then on. Every benchmark calls this before
// its timed loop, so the capture is never part of a measurement.
const Shot& GetShot()
{
    static const Shot shot = TakeShot();
    return shot;
}

/// A copy of an image with one channel, in one of OpenCV's types.
cv::Mat ToMat(const ImagePtr& image, int type, double scale = 1)
{
    cv::Mat converted;
    // The inner matrix only borrows the image's memory and assumes rows without padding. convertTo
    // writes into storage of its own, so the result outlives the image, which Guide needs because
    // its converted image is a temporary.
    cv::Mat(height, width, image->GetBitsPerPixel() == 8 ? CV_8U : CV_16U, image->GetData()).convertTo(converted, type, scale);
    return converted;
}

cv::Mat Guide(int type) { return ToMat(ImageProcessor().Convert(GetShot().rectified, PixelFormat_Mono8), type); }
// Raw disparities count in 64ths of a pixel: 640 becomes 10.0.
cv::Mat FloatDisparities() { return ToMat(GetShot().disparity, CV_32F, 1 / 64.0); }

void Speckles(benchmark::State& state)
{
    const cv::Mat raw = ToMat(GetShot().disparity, CV_16S);
    cv::Mat filtered, work;
    Compare(
        state, width * height, [] { Utility::FilterSpeckles(GetShot().disparity, 1000, 1, 1 / 64.0F, 0); },
        [&] {
            // cv::filterSpeckles works in place, so each round starts from a fresh copy; otherwise
            // later rounds would find the speckles already gone. Its limit of 64 raw steps equals
            // our 1 pixel at a scale of 1/64.
            raw.copyTo(filtered);
            cv::filterSpeckles(filtered, 0, 1000, 64, work);
        });
    state.counters["target"] = 1;
}

void EveryPoint(benchmark::State& state)
{
    StereoCameraParameters camera = GetShot().calibration;
    // reprojectImageTo3D by default computes a point for every pixel, so our side must not treat
    // any disparity as invalid either.
    camera.invalidDataFlag = false;
    const cv::Mat disparities = FloatDisparities();
    // Multiplied by (u, v, disparity, 1) this gives (u - principalPointU, v - principalPointV,
    // focalLength, (disparity + coordinateOffset) / baseline), and the first three are divided by
    // the last. With a focal length of 1000, a baseline of 0.1, no offset and a disparity of 50,
    // the divisor is 500 and the depth 2.
    const cv::Matx44d q(1, 0, 0, -camera.principalPointU, 0, 1, 0, -camera.principalPointV, 0, 0, 0, camera.focalLength, 0, 0,
                        1 / camera.baseline, camera.coordinateOffset / camera.baseline);
    cv::Mat points;
    Compare(
        state, width * height, [&] { Utility::ComputePointCloud(GetShot().disparity, GetShot().rectified, everything, camera); },
        [&] { cv::reprojectImageTo3D(disparities, points, q); });
    state.counters["target"] = 0.5;
}

void DomainTransform(benchmark::State& state)
{
    const cv::Mat guide = Guide(CV_8U), disparities = FloatDisparities();
    cv::Mat smooth;
    Compare(
        state, width * height, [] { Utility::DomainTransform(GetShot().disparity, GetShot().rectified, 15, 8, 3); },
        [&] { cv::ximgproc::dtFilter(guide, disparities, smooth, 15, 8, cv::ximgproc::DTF_RF, 3); });
    state.counters["target"] = 1;
}

void JointBilateral(benchmark::State& state)
{
    // The float guide keeps grey levels from 0 to 255, so the 60 means the same to both. OpenCV
    // takes diameter, colour sigma and space sigma, the reverse of our order.
    const cv::Mat guide = Guide(CV_32F), disparities = FloatDisparities(); // OpenCV wants both of one type
    cv::Mat smooth;
    Compare(
        state, width * height, [] { Utility::JointBilateral(GetShot().disparity, GetShot().rectified, 4, 60, 7); },
        [&] { cv::ximgproc::jointBilateralFilter(guide, disparities, smooth, 7, 60, 4); });
    state.counters["target"] = 1;
}

/// With the errors that are left against the true depth.
void Chain(benchmark::State& state, DisparityProcessingMethod method)
{
    const Shot& shot = GetShot();
    for (auto _ : state)
        state.SetIterationTime(Measure([&] { shot.Process(method); }));
    // One more run, outside the timing, supplies the result to judge, since the timed ones are
    // dropped.
    const Shot::Errors errors = shot.Judge(shot.Process(method));
    state.counters["holes_%"] = errors.holes;
    state.counters["outliers_%"] = errors.outliers;
    state.counters["error_mm"] = errors.meanMillimetres;
}

// Sets no iteration time, so it must be registered without UseManualTime, as must the two PLY
// benchmarks.
void Depth(benchmark::State& state)
{
    const Shot& shot = GetShot();
    for (auto _ : state)
        shot.Depth(shot.disparity);
}

PointCloud MillionPoints()
{
    // Built from the true disparities, then cut to the first 1000000 points, so that the file
    // benchmarks handle exactly the number in their names.
    const PointCloud all = Utility::ComputePointCloud(GetShot().truth, GetShot().rectified, everything, GetShot().calibration);
    PointCloud million;
    for (unsigned i = 0; i < 1000000; ++i)
        million.AddPoint(all.GetPoint(i));
    return million;
}

void WritePly(benchmark::State& state)
{
    const Folder folder;
    const PointCloud cloud = MillionPoints();
    for (auto _ : state) {
        cloud.SavePointCloudAsPly(folder.Path("cloud.ply"));
        std::filesystem::remove(folder.Path("cloud.ply")); // replacing a file would time the disk
    }
}

void ReadPly(benchmark::State& state)
{
    const Folder folder;
    MillionPoints().SavePointCloudAsPly(folder.Path("cloud.ply"));
    for (auto _ : state)
        PointCloud().LoadPointCloudFromPly(folder.Path("cloud.ply"));
}

void Register()
{
    const auto add = [](const std::string& name, auto function, auto... arguments) {
        return benchmark::RegisterBenchmark(name.c_str(), function, arguments...)->Unit(benchmark::kMillisecond);
    };
    // For functions that report their own time. Each is registered twice, the second time under a
    // OneThread that lives as long as the run.
    const auto addBoth = [&](const std::string& name, auto function, auto... arguments) {
        add(name, function, arguments...)->UseManualTime();
        // Captures by value, because the benchmark runs after Register has returned.
        const auto alone = [=](benchmark::State& state) {
            const OneThread oneThread;
            function(state, arguments...);
        };
        add(name + ", one thread", alone)->UseManualTime();
    };
    addBoth("Speckles | filterSpeckles", Speckles);
    addBoth("Point cloud | reprojectImageTo3D", EveryPoint);
    addBoth("Domain transform | dtFilter", DomainTransform);
    addBoth("Joint bilateral | jointBilateralFilter", JointBilateral);

    addBoth("Chain: none", Chain, DISPARITY_PROCESSING_NONE);
    addBoth("Chain: low latency", Chain, DISPARITY_PROCESSING_LOW_LATENCY);
    addBoth("Chain: balanced", Chain, DISPARITY_PROCESSING_BALANCED);
    addBoth("Chain: high density", Chain, DISPARITY_PROCESSING_HIGH_DENSITY);
    add("Depth image", Depth);
    add("Writing a million points", WritePly);
    add("Reading a million points", ReadPly);
}

} // namespace

int main(int argc, char** argv)
{
    // Must come before the first System::GetInstance, which happens inside the first benchmark
    // that asks for the shot.
    setenv("VEXMORA_GENTL64_CTI_VS140", simulatorFile, 1);
    Register();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
