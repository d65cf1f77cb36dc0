#include "cfg/pace.h"

#include <algorithm>

#include "cfg/config.h"

namespace cfg {
namespace {

constexpr int kCatchesUpFrom = 25;
constexpr int kWinsToCatchUp = 3;

} // namespace

int fightingLevel(int monsterLevel)
{
    constexpr int kKeepsPaceUntil = 12;
    constexpr int kPace = 68; // percent
    constexpr int kKeepsPaceFrom = 40;
    constexpr int kPaceOfCatchingUp = 160;
    const int lagging = kKeepsPaceUntil + (monsterLevel - kKeepsPaceUntil) * kPace / 100;
    const int catchingUp =
        kKeepsPaceFrom - (kKeepsPaceFrom - monsterLevel) * kPaceOfCatchingUp / 100;
    return std::min(monsterLevel, std::max(lagging, catchingUp));
}

int playerLevelFor(const Config& config, const Row& stage)
{
    const Row* monster = config["cmonster"].row(stage.numberAt("monsterId", 1).value_or(0));
    return fightingLevel(monster ? monster->number("level") : 1) +
           kLevelsAStar * stage.number("openNeedStar");
}

int catchUpExp(const Config& config, const Row& stage, int level, int exp)
{
    const int wanted = playerLevelFor(config, stage);
    if (!stage.flag("canAddExp") || wanted < kCatchesUpFrom)
        return 0;

    // A part of the gap never closes it, so the aim lies one level higher.
    long long gap = -static_cast<long long>(std::max(exp, 0)) - stage.number("expAward");
    for (int from = std::max(level, 0); from <= wanted; ++from)
        if (const Row* row = config["clevelup"].row(kLevelIdBase + from + 1))
            gap += row->number("neededExp");
    return std::max(gap, 0ll) / kWinsToCatchUp;
}

} // namespace cfg
