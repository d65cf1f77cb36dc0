#include "cfg/winnings.h"

#include "cfg/config.h"
#include "cfg/numbered_row.h"
#include "cfg/pace.h"

namespace cfg {
namespace {

constexpr int kCardPriceRow = 60001;

int withRankBonus(const Config& config, int amount, const Winner& winner, Name percent)
{
    const Row* rank = config["cjjcmilitaryrank"].row(winner.militaryRank);
    return amount + (rank ? amount * rank->number(percent) / 100 : 0);
}

} // namespace

int expOfWin(const Config& config, const Row& stage, const Winner& winner)
{
    return withRankBonus(config, stage.number("expAward"), winner, "fbExpAdd") +
           (winner.isFirstWin ? catchUpExp(config, stage, winner.level, winner.exp) : 0);
}

int moneyOfWin(const Config& config, int drawn, const Winner& winner)
{
    return withRankBonus(config, drawn, winner, "fbMoneyAdd");
}

std::optional<int> dropOfWin(const Row& stage, const Winner& winner,
                             const std::function<int(int, int)>& between)
{
    const auto drops = stage.numbers("showDrop");
    if (drops.empty() || (!winner.isFirstWin && between(0, 1) == 0))
        return std::nullopt;
    return drops[between(0, drops.size() - 1)];
}

std::optional<int> cardPrice(const Config& config, int boughtCards)
{
    const Row* prices = config["cturncardprice"].row(kCardPriceRow);
    return prices ? prices->numberAt("price", boughtCards + 1) : std::nullopt;
}

int levelUp(const Config& config, int& level, int& exp)
{
    int energy = 0;
    while (const Row* next = numberedRow(config["clevelup"], kLevelIdBase + 1, level)) {
        if (exp < next->number("neededExp"))
            break;
        exp -= next->number("neededExp");
        energy += next->number("energy");
        ++level;
    }
    return energy;
}

} // namespace cfg
