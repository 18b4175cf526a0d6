#pragma once

#include <simulator/features/Registers.h>
#include <simulator/picture/ImageSettings.h>

/// The features of a camera with several streams: which image goes to which stream, and what disparities mean.
namespace Simulator::StereoFeatures {

/// A camera with this many streams has one for each of its images: two raw ones, two rectified ones and the disparities.
constexpr int allStreams = 5;

/// Sends the images to the streams in the order above, and switches those off for which there is no stream.
void RouteComponents(Registers& registers, int streams);

/// Lets the Scan3d features describe the image that `image` answers.
void Calibrate(Registers& registers, const std::function<const ImageSettings&()>& image);

/// What goes to a stream; none if no component that is switched on does.
std::optional<View> ViewOfStream(const Registers& registers, size_t stream);

/// The disparity image that belongs to a picture.
ImageSettings DisparityImage(const Registers& registers, const ImageSettings& picture);

} // namespace Simulator::StereoFeatures
