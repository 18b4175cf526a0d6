// Patches are found in one sweep from top to bottom. Each row is cut into runs of linked pixels, and a run joins the patches of
// the runs above that it is linked with. Whether pixels are linked is worked out for whole rows as vectors; everything else is
// done once per run, and disparity images have few.

#include <analysis/stereo/Filters.h>

#include <kernels/Processor.h>

#include <algorithm>
#include <bit>
#include <vector>

namespace Vexmora::Stereo {

namespace {

/// Runs, numbered in the order of their pixels, and the patches that they form: a disjoint-set forest.
class Patches
{
public:
    size_t RunCount() const { return m_runs.size(); }
    /// A run ends where the next one starts, or with its row.
    int Start(size_t run) const { return m_runs[run].start; }

    void AddRun(int start) { m_runs.push_back({m_runs.size(), 0, start}); }
    void AddPixels(size_t run, int count) { m_runs[Root(run)].patchSize += count; }
    int64_t PatchSize(size_t run) { return m_runs[Root(run)].patchSize; }

    void Join(size_t first, size_t second)
    {
        const size_t one = Root(first), other = Root(second);
        if (one == other)
            return;
        const auto [older, younger] = std::minmax(one, other);
        m_runs[younger].parent = older;
        m_runs[older].patchSize += m_runs[younger].patchSize;
    }

private:
    struct Run
    {
        size_t parent;     ///< another run of its patch; itself for the patch's root
        int64_t patchSize; ///< in pixels; up to date in roots only
        int start;         ///< column
    };

    size_t Root(size_t run)
    {
        while (m_runs[run].parent != run) {
            m_runs[run].parent = m_runs[m_runs[run].parent].parent;
            run = m_runs[run].parent;
        }
        return run;
    }

    std::vector<Run> m_runs;
};

/// What happens at a pixel, as bits. Inside the runs of a smooth surface nothing does.
enum Event : uint8_t {
    startsRun = 1,
    startsRunAbove = 2,
    joinsRunAbove = 4 ///< only where the pixel to the left hasn't joined the same two runs
};

template <class Sample>
struct Rule
{
    Sample maximumDifference;
    Sample newValue;

    /// Pixels that hold the new value already form patches among themselves, which it does no harm to overwrite.
    bool Links(Sample one, Sample other) const
    {
        const bool isNear = Sample(std::max(one, other) - std::min(one, other)) <= maximumDifference;
        return isNear & ((one == newValue) == (other == newValue));
    }
};

template <class Sample>
void FindEvents(Plane<const Sample> plane, int y, Rule<Sample> rule, uint8_t* __restrict events)
{
    const auto startsAt = [&](int x, int row) { return !rule.Links(plane.At(x - 1, row), plane.At(x, row)); };
    const auto linksUp = [&](int x) { return rule.Links(plane.At(x, y - 1), plane.At(x, y)); };
    if (y == 0) {
        events[0] = startsRun;
        for (int x = 1; x < plane.width; ++x)
            events[x] = startsAt(x, y) ? startsRun : 0;
        return;
    }
    events[0] = uint8_t(startsRun | startsRunAbove | linksUp(0) * joinsRunAbove);
    for (int x = 1; x < plane.width; ++x) {
        const bool starts = startsAt(x, y), startsAbove = startsAt(x, y - 1), linkedLeft = linksUp(x - 1);
        const bool joins = linksUp(x) & (starts | startsAbove | !linkedLeft);
        events[x] = uint8_t(starts * startsRun | startsAbove * startsRunAbove | joins * joinsRunAbove);
    }
}

/// Calls `handle(x, event)` for the events that aren't 0, looking at eight at a time.
template <class Handle>
void ForEachEvent(const std::vector<uint64_t>& events, const Handle& handle)
{
    static_assert(std::endian::native == std::endian::little);
    for (size_t i = 0; i < events.size(); ++i) {
        for (uint64_t eight = events[i]; eight != 0;) {
            const int byte = std::countr_zero(eight) / 8;
            handle(int(8 * i) + byte, uint8_t(eight >> 8 * byte));
            eight &= ~(uint64_t(0xFF) << 8 * byte);
        }
    }
}

/// The column behind a run's last pixel.
int End(const Patches& patches, size_t run, int width)
{
    const int next = run + 1 < patches.RunCount() ? patches.Start(run + 1) : 0;
    return next == 0 ? width : next;
}

template <class Sample>
Patches FindPatches(Plane<const Sample> plane, Rule<Sample> rule)
{
    const auto findEvents = Kernels::ForThisProcessor<FindEvents<Sample>>();
    std::vector<uint64_t> events((size_t(plane.width) + 7) / 8);
    Patches patches;
    size_t runsStartedAbove = 0;
    for (int y = 0; y < plane.height; ++y) {
        const size_t firstOfRow = patches.RunCount();
        findEvents(plane, y, rule, reinterpret_cast<uint8_t*>(events.data()));
        ForEachEvent(events, [&](int x, uint8_t event) {
            if (event & startsRun)
                patches.AddRun(x);
            if (event & startsRunAbove)
                ++runsStartedAbove;
            if (event & joinsRunAbove)
                patches.Join(runsStartedAbove - 1, patches.RunCount() - 1);
        });
        for (size_t run = firstOfRow; run < patches.RunCount(); ++run)
            patches.AddPixels(run, End(patches, run, plane.width) - patches.Start(run));
    }
    return patches;
}

} // namespace

template <class Sample>
void RemoveSpeckles(Plane<Sample> disparity, int maximumSize, Sample maximumDifference, Sample newValue)
{
    Patches patches = FindPatches<Sample>(disparity, {maximumDifference, newValue});
    int y = -1;
    for (size_t run = 0; run < patches.RunCount(); ++run) {
        y += patches.Start(run) == 0;
        if (patches.PatchSize(run) <= maximumSize)
            disparity.Fill(patches.Start(run), End(patches, run, disparity.width), y, newValue);
    }
}

template void RemoveSpeckles(Plane<uint8_t>, int, uint8_t, uint8_t);
template void RemoveSpeckles(Plane<uint16_t>, int, uint16_t, uint16_t);

} // namespace Vexmora::Stereo
