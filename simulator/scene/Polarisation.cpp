#include <simulator/scene/Polarisation.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

namespace Simulator::Scene {
namespace {

constexpr float radiansPerDegree = std::numbers::pi_v<float> / 180;

struct Polarisation
{
    float angle;      ///< in degrees, anticlockwise from the direction of the rows
    float degree = 0; ///< the share of a thing's own light that is polarised
    float glare = 0;  ///< white light on top of it, which is polarised wholly; a share of full light
};

constexpr Polarisation ofFilters[] = {{30, 0.9f}, {75, 0.6f}, {160, 0.3f}};
constexpr float angleOfGlare = 90, degreeAtRimOfBall = 0.4f;

/// Light from a ball is polarised along its rim, and the more the nearer to the rim.
Polarisation OfBall(const Circle& ball, int x, int y)
{
    const float outward = std::atan2(ball.y - float(y), float(x) - ball.x) / radiansPerDegree;
    return {outward + 90, degreeAtRimOfBall * ball.Reach(x, y)};
}

std::optional<Polarisation> PolarisationAt(int x, int y)
{
    if (glossyLabel.Holds(x, y))
        return Polarisation{.angle = angleOfGlare, .glare = GlareAt(x, y)};
    for (size_t i = 0; i < std::size(filters); ++i) {
        if (filters[i].Holds(x, y))
            return ofFilters[i];
    }
    for (const Circle& ball : balls) {
        if (ball.Reach(x, y) <= 1)
            return OfBall(ball, x, y);
    }
    return {};
}

} // namespace

/// A streak from bottom left to top right, with soft sides.
float GlareAt(int x, int y)
{
    constexpr float brightest = 0.3f, halfWidth = 20;
    const int fromMiddle = x - glossyLabel.left - glossyLabel.width / 2 + y - glossyLabel.top - glossyLabel.height / 2;
    return brightest * std::clamp(2 - float(std::abs(fromMiddle)) / halfWidth, 0.f, 1.f);
}

Light ThroughPolariser(Light light, int x, int y, float angle)
{
    const std::optional<Polarisation> polarisation = PolarisationAt(x, y);
    if (!polarisation)
        return light;
    const float alignment = std::cos(2 * (angle - polarisation->angle) * radiansPerDegree);
    const auto pass = [&](float level) {
        const float polarised = level * polarisation->degree + fullLight * polarisation->glare;
        return uint16_t(std::clamp(level + polarised * alignment + 0.5f, 0.f, float(fullLight)));
    };
    return {pass(light.red), pass(light.green), pass(light.blue)};
}

} // namespace Simulator::Scene
