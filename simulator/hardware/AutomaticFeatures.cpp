#include <simulator/hardware/AutomaticFeatures.h>

#include <algorithm>
#include <cmath>

namespace Simulator::AutomaticFeatures {
namespace {

enum Mode : int64_t { Off, Once, Continuous };

/// The features that a mode goes with, and the value that suits the scene.
struct Automatism
{
    std::string_view mode, setting, selector;
    double (*best)(const Registers&);
    std::string_view lowest{}, highest{}; ///< features that limit the choice
};

/// The exposure time at which the scene is as bright as the client wants it, without any gain.
double WantedExposure(const Registers& registers)
{
    constexpr double usualGreyValue = 50;
    return usualExposure * registers.Float("AutoExposureTargetGreyValue") / usualGreyValue *
           std::exp2(registers.Float("AutoExposureEVCompensation"));
}

constexpr Automatism automatisms[] = {
    {"ExposureAuto", "ExposureTime", "ExposureTimeSelector",
     [](const Registers& registers) { return WantedExposure(registers) / std::pow(10, registers.Float("Gain") / 20); },
     "AutoExposureExposureTimeLowerLimit", "AutoExposureExposureTimeUpperLimit"},
    {"GainAuto", "Gain", "GainSelector",
     [](const Registers& registers) { return 20 * std::log10(WantedExposure(registers) / registers.Float("ExposureTime")); },
     "AutoExposureGainLowerLimit", "AutoExposureGainUpperLimit"},
    {"BlackLevelAuto", "BlackLevel", "BlackLevelSelector", [](const Registers&) { return 0.; }},
    {"BalanceWhiteAuto", "BalanceRatio", "BalanceRatioSelector", [](const Registers&) { return 1.; },
     "BalanceWhiteAutoLowerLimit", "BalanceWhiteAutoUpperLimit"},
};

/// Gives the setting its best value, whatever its selector stands on. False if it had that already.
bool Improve(Registers& registers, const Automatism& automatism)
{
    constexpr double precision = 1e-6;
    double best = automatism.best(registers);
    if (!automatism.highest.empty())
        best = std::max(std::min(best, registers.Float(automatism.highest)), registers.Float(automatism.lowest));
    bool hasChanged = false;
    for (const Entry& entry : EntriesOf(registers, automatism.selector)) {
        const Registers::Selection selection = {{automatism.selector, entry.value}};
        if (std::abs(registers.FloatFor(automatism.setting, selection) - best) < precision)
            continue;
        registers.SetFor(automatism.setting, selection, best);
        hasChanged = true;
    }
    return hasChanged;
}

} // namespace

bool AreOn(const Registers& registers)
{
    return std::ranges::any_of(automatisms, [&](const Automatism& one) { return registers.Integer(one.mode) != Off; });
}

bool Adjust(Registers& registers)
{
    bool hasChanged = false;
    for (const Automatism& automatism : automatisms) {
        const int64_t mode = registers.Integer(automatism.mode);
        if (mode == Off)
            continue;
        if (Improve(registers, automatism))
            hasChanged = true;
        else if (mode == Once)
            registers.Set(automatism.mode, int64_t{Off});
    }
    return hasChanged;
}

} // namespace Simulator::AutomaticFeatures
