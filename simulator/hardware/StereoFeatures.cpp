/*
 * Describes a stereo camera's components, calibration and disparity image through its registers.
 * RouteComponents first spreads the components over the streams; ViewOfStream later reads those
 * registers back to find what a stream shows. Calibrate sets the scale and offset that
 * DisparityImage hands on for the matching, so image and calibration agree.
 */
#include <simulator/hardware/StereoFeatures.h>

#include <simulator/scene/Stereo.h>

#include <algorithm>

namespace Simulator::StereoFeatures {
namespace {

// The order of the table below matters: it decides which components get a stream at first, and
// which one wins when several go to the same stream.
struct Component
{
    const char *source, *name; ///< entries of "SourceSelector" and "ComponentSelector"
    View view;
};

/// The lenses don't distort, so the raw images are rectified already. The second sensor has no disparities of its own.
constexpr Component components[] = {
    {"Sensor1", "Raw", View::FirstSensor},       {"Sensor2", "Raw", View::SecondSensor},
    {"Sensor1", "Rectified", View::FirstSensor}, {"Sensor2", "Rectified", View::SecondSensor},
    {"Sensor1", "Disparity", View::Disparity},   {"Sensor2", "Disparity", View::Disparity},
};

/// Calls `use` with the values of the selectors that choose a component.
template <class Use>
auto WithSelection(const Registers& registers, const Component& component, Use&& use)
{
    // `use` must name Registers::Selection as its parameter type, because a braced list can't be
    // deduced by an `auto` parameter.
    return use({{"SourceSelector", EntryValue(registers, "SourceSelector", component.source)},
                {"ComponentSelector", EntryValue(registers, "ComponentSelector", component.name)}});
}

/// Where the optical axis meets the image, in its columns or rows.
double PrincipalPoint(int onSensor, int step, int offset, int size, bool isReversed)
{
    // A point at 1000 on the sensor, with step 2 and offset 100, lies at 400 in the image.
    // Reversed in a width of 640, it lies at 639 - 400 = 239.
    const double point = double(onSensor) / step - offset;
    return isReversed ? size - 1 - point : point;
}

} // namespace

void RouteComponents(Registers& registers, int streams)
{
    int stream = 0;
    for (const Component& component : components) {
        WithSelection(registers, component, [&](Registers::Selection selection) {
            // Enables as many components as there are streams, each on its own. With 2 streams,
            // the raw images go to 0 and 1, and the other four are off but point to stream 1.
            // There must be at least one stream, or the destination would be -1.
            registers.SetFor("ComponentEnable", selection, stream < streams);
            registers.SetFor("ComponentDestination", selection, std::min(stream, streams - 1));
        });
        ++stream;
    }
}

void Calibrate(Registers& registers, const std::function<const ImageSettings&()>& image)
{
    registers.Set("Scan3dOutputMode", EntryValue(registers, "Scan3dOutputMode", "DisparityC"));
    registers.Set("Scan3dDistanceUnit", EntryValue(registers, "Scan3dDistanceUnit", "Pixel"));
    // A pixel value times the scale plus the offset is the disparity: 640 stands for 640 / 64 + 4
    // = 14 pixels.
    registers.Set("Scan3dCoordinateScale", 1. / 64);
    registers.Set("Scan3dCoordinateOffset", 4.);
    registers.Set("Scan3dInvalidDataFlag", int64_t{1});
    registers.Set("Scan3dBaseline", Scene::baseline);
    // Measured in image pixels, so a step of 2 halves it. Calling `image` on each computation
    // makes the result follow the current settings.
    registers.Compute("Scan3dFocalLength", [image] { return Scene::focalLength / image().stepX; });
    registers.Compute("Scan3dPrincipalPointU", [image] {
        return PrincipalPoint(Scene::axisX, image().stepX, image().offsetX, image().width, image().reverseX);
    });
    registers.Compute("Scan3dPrincipalPointV", [image] {
        return PrincipalPoint(Scene::axisY, image().stepY, image().offsetY, image().height, image().reverseY);
    });
    registers.Compute("StereoWidth", [image] { return int64_t{image().width}; });
    registers.Compute("StereoHeight", [image] { return int64_t{image().height}; });
}

std::optional<View> ViewOfStream(const Registers& registers, size_t stream)
{
    const auto goesToStream = [&](Registers::Selection selection) {
        return registers.IntegerFor("ComponentEnable", selection) &&
               registers.IntegerFor("ComponentDestination", selection) == int64_t(stream);
    };
    // The first enabled component with this destination wins; without one, the stream has no view.
    for (const Component& component : components) {
        if (WithSelection(registers, component, goesToStream))
            return component.view;
    }
    return {};
}

ImageSettings DisparityImage(const Registers& registers, const ImageSettings& picture)
{
    // Static because the returned settings keep a pointer to it.
    static constexpr PixelFormat mono16{.name = "Mono16", .code = 0x01100007, .codeNamespace = 4, .registerValue = 0x01100007};
    ImageSettings image = picture;
    image.format = &mono16;
    image.view = View::Disparity;
    // Read from the registers at each call, so a changed range or invalid value counts from the
    // next call on.
    image.matching = {
        .scale = registers.Float("Scan3dCoordinateScale"),
        .offset = registers.Float("Scan3dCoordinateOffset"),
        .range = registers.Float("TotalDisparity"),
        .invalidValue = uint16_t(registers.Integer("Scan3dInvalidDataValue")),
        .isFlawless = registers.Integer("SimulatorFlawlessDisparity") != 0,
    };
    return image;
}

} // namespace Simulator::StereoFeatures
