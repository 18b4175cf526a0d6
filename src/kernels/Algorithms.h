#pragma once
// The demosaic algorithms. Each fills the rows `first` to `end` of an image; any rows, in any order, on any thread.
// They expect an image of the sizes that ColorDemosaic.cpp lists.

#include <kernels/Pixels.h>

namespace Vexmora::Kernels {

template <class Sample>
using Algorithm = void(const Conversion<Sample>&, int first, int end);

template <class Sample>
Algorithm<Sample> Replicate2x2;
template <class Sample>
Algorithm<Sample> Window2x2;
template <class Sample>
Algorithm<Sample> Bilinear;
template <class Sample>
Algorithm<Sample> BilinearPairwise;
template <class Sample>
Algorithm<Sample> EdgeSensing;
template <class Sample>
Algorithm<Sample> GradientCorrectedLinear;
template <class Sample>
Algorithm<Sample> DirectionalFilter;
template <class Sample>
Algorithm<Sample> WeightedDirectional;
template <class Sample>
Algorithm<Sample> VNG;

} // namespace Vexmora::Kernels
