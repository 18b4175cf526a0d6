/*
 * Measures how deep a point lies in a part as the smaller of its margins to the outer edge and to
 * the hole.
 */
#include <simulator/scene/Station.h>

#include <algorithm>
#include <cmath>

namespace Simulator::Scene {

float InsidePart(PartKind kind, float dx, float dy)
{
    const float distance = std::hypot(dx, dy);
    if (kind == PartKind::Nut) {
        const float across = std::max(std::abs(dy), std::abs(dx) * 0.866f + std::abs(dy) * 0.5f);
        return std::min(30 - across, distance - 14);
    }
    if (kind == PartKind::Washer)
        return std::min(30 - distance, distance - 16);
    // The clamped sine makes 14 flat teeth, with radii from 27 to 35.
    const float teeth = std::clamp(std::sin(std::atan2(dy, dx) * 14) * 3, -1.f, 1.f);
    return std::min(31 + 4 * teeth - distance, distance - 9);
}

} // namespace Simulator::Scene
