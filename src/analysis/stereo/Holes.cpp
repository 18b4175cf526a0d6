#include <analysis/stereo/Filters.h>

#include <kernels/Threads.h>

#include <algorithm>
#include <climits>
#include <optional>
#include <vector>

namespace Vexmora::Stereo {

namespace {

struct Direction
{
    int dy, dx;
};

/// In the order in which their values are summed.
constexpr Direction directions[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}};

/// How many steps, each of -1, 0 or 1, stay inside a line of pixels.
int StepsInside(int position, int step, int length) { return step < 0 ? position : step > 0 ? length - 1 - position : INT_MAX; }

/// The disparities as they were before any hole was filled, so that no filled hole feeds another.
class Surroundings
{
public:
    Surroundings(Plane<const uint16_t> disparity, Plane<const uint8_t> gradient, const HoleSearch& search)
        : m_width(disparity.width)
        , m_height(disparity.height)
        , m_maximumDistance(search.maximumDistance)
        , m_cells(disparity.Count())
    {
        Kernels::ShareRows(disparity.height, [&](int first, int end) {
            FillCells(disparity, gradient, search, first, end, m_cells.data() + size_t(first) * size_t(m_width));
        });
    }

    /// Holes that lie on an edge don't count.
    bool IsHole(int x, int y) const { return *Cell(x, y) == hole; }

    /// The value for a hole, if enough directions have one: four, or fewer where edges are next to the hole.
    std::optional<uint16_t> Interpolate(int x, int y) const
    {
        const int32_t* const centre = Cell(x, y);
        int edges = 0, found = 0;
        float weights = 0, sum = 0;
        for (const auto [dy, dx] : directions) {
            const int reach = std::min({m_maximumDistance, StepsInside(x, dx, m_width), StepsInside(y, dy, m_height)});
            if (reach < 1)
                continue;
            const ptrdiff_t step = ptrdiff_t(dy) * m_width + dx;
            int distance = 1;
            while (distance < reach && centre[distance * step] == hole)
                ++distance;

            edges += centre[step] == edge;
            if (const int32_t value = centre[distance * step]; value >= 0) {
                const float weight = 1 / float(distance);
                ++found;
                weights += weight;
                sum += weight * float(value);
            }
        }
        return found >= std::max(2, 4 - edges) ? std::optional(uint16_t(sum / weights)) : std::nullopt;
    }

private:
    static constexpr int32_t hole = -1;
    static constexpr int32_t edge = -2;

    static void FillCells(Plane<const uint16_t> disparity, Plane<const uint8_t> gradient, HoleSearch search, int first, int end,
                          int32_t* cell)
    {
        for (int y = first; y < end; ++y) {
            for (int x = 0; x < disparity.width; ++x) {
                const uint16_t raw = disparity.At(x, y);
                *cell++ = float(gradient.At(x, y)) > search.threshold ? edge : float(raw) == search.invalidValue ? hole : raw;
            }
        }
    }

    const int32_t* Cell(int x, int y) const { return &m_cells[size_t(y) * size_t(m_width) + size_t(x)]; }

    int m_width;
    int m_height;
    int m_maximumDistance;
    std::vector<int32_t> m_cells; ///< for each pixel its raw value, `hole` or `edge`
};

} // namespace

void FillHoles(Plane<uint16_t> disparity, Plane<const uint8_t> gradient, const HoleSearch& search)
{
    const Surroundings surroundings(disparity, gradient, search);
    Kernels::ShareRows(disparity.height, [&surroundings, disparity](int first, int end) {
        for (int y = first; y < end; ++y)
            for (int x = 0; x < disparity.width; ++x)
                if (surroundings.IsHole(x, y))
                    if (const std::optional<uint16_t> value = surroundings.Interpolate(x, y))
                        disparity.Set(x, y, *value);
    });
}

} // namespace Vexmora::Stereo
