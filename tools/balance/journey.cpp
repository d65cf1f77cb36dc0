#include "balance/journey.h"

#include <algorithm>

#include "battle/figures/figures.h"
#include "battle/figures/pace.h"
#include "cfg/config.h"
#include "cfg/stage_family.h"

namespace balance {

std::vector<const cfg::Row*> stagesOf(const cfg::Config& config, Route route)
{
    // Stages that need the same stars keep their order, also where one is of a lower level.
    std::map<int, int> reached;
    std::multimap<std::pair<int, int>, const cfg::Row*> byLevel;
    for (const cfg::Row* stage : config["cfuben"].rows()) {
        const int stars = stage->number("openNeedStar");
        if (cfg::stageFamilyOf(stage->id()) != cfg::StageFamily::Story ||
            (stars > 0 && route == Route::Story))
            continue;
        // A harder stage is never open before the easier ones of its chapter.
        const int level = std::max(battle::playerLevelFor(config, *stage), reached[stars]);
        reached[stars] = stars == 0 ? level : std::max(level, reached[0]);
        byLevel.emplace(std::pair(reached[stars], stars), stage);
    }
    std::vector<const cfg::Row*> stages;
    for (const auto& [place, stage] : byLevel)
        stages.push_back(stage);
    return stages;
}

bool countsOn(Route route, const cfg::Row& stage)
{
    return (stage.number("openNeedStar") == 0) == (route == Route::Story);
}

battle::Contender Player::hero() const
{
    return battle::playerContender(mConfig, mCardId, mLevel, mItems).value();
}

void Player::win(const cfg::Row& stage, bool isFirstWin, battle::Dice& dice)
{
    constexpr int kLevelIdBase = 10000;
    const auto neededExp = [this] {
        return mConfig["clevelup"].row(kLevelIdBase + mLevel + 1)->number("neededExp");
    };
    mExp += stage.number("expAward") +
            (isFirstWin ? battle::catchUpExp(mConfig, stage, mLevel, mExp) : 0);
    for (; mExp >= neededExp(); ++mLevel)
        mExp -= neededExp();

    const auto drops = stage.numbers("showDrop");
    if (!drops.empty() && (isFirstWin || dice.between(0, 1) == 1))
        mItems.push_back(drops[dice.between(0, drops.size() - 1)]);
}

battle::PlayedFight playStage(const Game& game, const cfg::Row& stage,
                              const battle::Contender& hero, battle::Team monsters,
                              std::uint64_t seed)
{
    return battle::playFight(game.rules,
                             battle::Referee(battle::fightTypeOf(stage),
                                             battle::heroesForStage(hero, stage),
                                             std::move(monsters)),
                             seed);
}

std::map<int, Visit> playJourney(const Game& game, int cardId, Route route, std::uint64_t seed)
{
    battle::Dice dice(seed);
    Player player(game.config, cardId);
    std::map<int, Visit> visits;
    const cfg::Row* easyStage = nullptr;

    for (const cfg::Row* stage : stagesOf(game.config, route)) {
        if (countsOn(route, *stage)) {
            Visit& visit = visits[stage->id()] = {.level = player.level()};
            const battle::Team monsters = battle::stageTeam(game.config, stage->id());
            while (playStage(game, *stage, player.hero(), monsters, dice.next()).end.result !=
                   fight::FIGHT_RESULT_ACTIVE_WIN) {
                if (++visit.losses == kGivesUpAfter)
                    return visits;
                if (easyStage)
                    player.win(*easyStage, false, dice);
            }
        }
        player.win(*stage, true, dice);
        if (!stage->flag("isBoss") && stage->number("openNeedStar") == 0)
            easyStage = stage;
    }
    return visits;
}

} // namespace balance
