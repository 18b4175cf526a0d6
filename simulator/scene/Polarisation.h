#pragma once

#include <simulator/scene/Pictures.h>

namespace Simulator::Scene {

/// The brightness of the reflection on the glossy label at one of its pixels, as a share of full light.
float GlareAt(int x, int y);

/// What a sensor sees of a pixel's light through a polariser at this angle, in degrees. The sensor makes up for the half that a
/// polariser swallows: light that isn't polarised stays as it is.
Light ThroughPolariser(Light light, int x, int y, float angle);

} // namespace Simulator::Scene
