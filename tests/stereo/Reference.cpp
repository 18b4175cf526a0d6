/*
 * Computes the expected results of the disparity filters straight from their formulas. The
 * functions share no state: each takes its pictures by reference and returns a new one of the same
 * size, and the neighbourhood filters read the source while writing the result, so pixels already
 * done do not influence later ones. DomainTransform is the exception, as it works in place on a
 * plane of floats, where each pass builds on the last. Disparities are held in units of 1/64.
 */
#include <tests/stereo/Reference.h>

#include <algorithm>
#include <cmath>

namespace Reference {

// Clamps before converting, because a float outside the range of uint16_t has no defined
// conversion. The fraction is cut, not rounded: 1.51 * 64 = 96.64 gives 96, while 1100 gives
// 65535.
static uint16_t ToRaw(float value) { return uint16_t(std::clamp(value * 64, 0.0F, 65535.0F)); }

// Sobel gradient with weights 1, 2, 1, where coordinates beyond the border take the nearest pixel.
// A vertical step from 0 to 10 gives across = 4 * 10 = 40 and down = 0, so 40; lengths above 255
// are capped.
Greys Gradient(const Greys& picture)
{
    const auto at = [&](int x, int y) {
        return picture(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1));
    };
    Greys result = picture;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            int across = 0, down = 0;
            for (int i = -1; i <= 1; ++i) {
                across += (2 - std::abs(i)) * (at(x + 1, y + i) - at(x - 1, y + i));
                down += (2 - std::abs(i)) * (at(x + i, y + 1) - at(x + i, y - 1));
            }
            result(x, y) = uint8_t(std::min(std::sqrt(across * across + down * down), 255.0));
        }
    }
    return result;
}

// Fills a hole from the first valid value along each of eight rays, weighted by 1 / distance. A
// ray ends at an edge, the border or the distance limit. With 100 one step away and 40 two steps
// away, the result is (100 + 20) / 1.5 = 80.
Disparities FillHoles(const Disparities& source, float invalid, const Greys& gradient, float threshold, int distance)
{
    const std::pair<int, int> rays[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}};
    const auto isEdge = [&](int x, int y) { return gradient.Has(x, y) && gradient(x, y) > threshold; };
    Disparities result = source;
    for (int y = 0; y < source.height; ++y) {
        for (int x = 0; x < source.width; ++x) {
            if (source(x, y) != invalid || isEdge(x, y))
                continue;
            int edges = 0, found = 0;
            float weights = 0, sum = 0;
            for (const auto& [dy, dx] : rays) {
                edges += isEdge(x + dx, y + dy);
                for (int s = 1; s <= distance && source.Has(x + s * dx, y + s * dy) && !isEdge(x + s * dx, y + s * dy); ++s) {
                    if (const float value = source(x + s * dx, y + s * dy); value != invalid) {
                        ++found;
                        weights += 1.0F / float(s);
                        sum += 1.0F / float(s) * value;
                        break;
                    }
                }
            }
            // Four values are needed, less one for each adjacent edge pixel but never below two.
            // That also keeps weights above zero for the division.
            if (found >= std::max(2, 4 - edges))
                result(x, y) = uint16_t(sum / weights);
        }
    }
    return result;
}

Disparities DomainTransform(const Disparities& source, const Greys& guide, float spatialSigma, float rangeSigma, int iterations)
{
    std::vector<float> plane;
    for (const uint16_t raw : source.values)
        plane.push_back(float(raw) * 0.015625F);
    for (int k = 0; k < iterations; ++k) {
        // The widths halve with each pass, and their squares add up to that of spatialSigma: two
        // passes use about 0.894 and 0.447 of it. With no passes this is not reached, where it
        // would divide by zero.
        const float sigma = std::sqrt(3.0F) * spatialSigma * std::pow(2.0F, float(iterations - 1 - k)) /
                            std::sqrt(std::pow(4.0F, float(iterations)) - 1);
        // Smooths one line forwards, then backwards, so that values spread both ways. A step of 1
        // walks a row, a step of the width a column.
        const auto filterLine = [&](int first, int step, int length) {
            const auto x = [&](int i) -> float& { return plane[first + i * step]; };
            // How much pixel i takes over from pixel i - 1, so i must be at least 1. A larger grey
            // difference lowers it and keeps edges apart.
            const auto weight = [&](int i) {
                const int difference = std::abs(guide.values[first + i * step] - guide.values[first + (i - 1) * step]);
                const float e = 1 + spatialSigma / rangeSigma * float(difference);
                return float(std::exp(double(std::clamp(-(std::sqrt(2.0F) * e / sigma), -50.0F, 50.0F))));
            };
            std::vector<float> forward(length, x(0));
            for (int i = 1; i < length; ++i)
                forward[i] = weight(i) * forward[i - 1] + (1 - weight(i)) * x(i);
            x(length - 1) = forward.back();
            for (int i = length - 2; i >= 0; --i)
                x(i) = (1 - weight(i + 1)) * forward[i] + weight(i + 1) * x(i + 1);
        };
        for (int y = 0; y < source.height; ++y)
            filterLine(y * source.width, 1, source.width);
        for (int x = 0; x < source.width; ++x)
            filterLine(x, source.width, source.height);
    }
    Disparities result = source;
    std::ranges::transform(plane, result.values.begin(), ToRaw);
    return result;
}

Disparities JointBilateral(const Disparities& source, const Greys& guide, float spatialSigma, float rangeSigma, int radius)
{
    const double spatial = -0.5 / (spatialSigma * spatialSigma), range = -0.5 / (rangeSigma * rangeSigma);
    Disparities result = source;
    // Pixels closer to the border than the radius keep their source value. Elsewhere the centre
    // weighs 1, so the sum of weights is never zero.
    for (int y = radius; y < source.height - radius; ++y) {
        for (int x = radius; x < source.width - radius; ++x) {
            float weights = 0, sum = 0;
            for (int dy = -radius; dy <= radius; ++dy) {
                for (int dx = -radius; dx <= radius; ++dx) {
                    if (dx * dx + dy * dy > radius * radius)
                        continue;
                    const int grey = guide(x, y) - guide(x + dx, y + dy);
                    const float weight = float(std::exp(grey * grey * range)) * float(std::exp((dx * dx + dy * dy) * spatial));
                    weights += weight;
                    sum += weight * (float(source(x + dx, y + dy)) / 64);
                }
            }
            result(x, y) = ToRaw(sum / weights);
        }
    }
    return result;
}

// Replaces connected patches of at most maximumSize pixels. Neighbours are compared with each
// other, not with the first pixel: with a difference of 2 allowed, 10, 12, 14 form one patch.
Disparities RemoveSpeckles(const Disparities& source, int maximumSize, int maximumDifference, uint16_t newValue)
{
    Disparities result = source;
    Greys seen{source.width, source.height, std::vector<uint8_t>(source.values.size())};
    for (int first = 0; first < int(source.values.size()); ++first) {
        std::vector<std::pair<int, int>> patch;
        const auto visit = [&](int x, int y, int from) {
            if (source.Has(x, y) && !seen(x, y) && source(x, y) != newValue &&
                std::abs(source(x, y) - from) <= maximumDifference) {
                seen(x, y) = 1;
                patch.emplace_back(x, y);
            }
        };
        visit(first % source.width, first / source.width, source.values[first]);
        for (size_t i = 0; i < patch.size(); ++i) {
            // The pair is copied because visit appends to the patch, which may move its elements.
            const auto [x, y] = patch[i];
            for (const auto& [dx, dy] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}})
                visit(x + dx, y + dy, source(x, y));
        }
        if (int(patch.size()) <= maximumSize)
            for (const auto& [x, y] : patch)
                result(x, y) = newValue;
    }
    return result;
}

} // namespace Reference
