/*
 * Plays one card from level 1 through the stages and notes for each how often it lost and how it
 * stood at the win. The loop in playJourney() feeds itself: a win gives experience and items to
 * the Player, from whom the hero for the next try is built. A loss gives them too, by way of the
 * last easy stage won, so a hero that is stuck grows until it wins or gives up.
 */
#include "journey.h"

#include "battle/data/dice.h"
#include "battle/figures/figures.h"
#include "battle/referee/auto_fight.h"
#include "support/files/game_config.h"
#include "tournament.h"

#include <algorithm>

namespace {

constexpr int kLevelIdBase = 10000;

// Grows as it does on the server: by the experience of a stage and one of its drops.
struct Player {
    int level = 1;
    int exp = 0;
    std::vector<int> items;

    void win(const cfg::Row& stage, battle::Dice& dice)
    {
        exp += stage.number("expAward");
        // One award may be worth several levels. With 100 and then 150 needed, 260 experience
        // gives two levels and leaves 10.
        while (exp >= neededExp()) {
            exp -= neededExp();
            ++level;
        }
        if (const auto drops = stage.filledNumbers("showDrop"); !drops.empty())
            items.push_back(drops[dice.between(0, drops.size() - 1)]);
    }

    int neededExp() const
    {
        // The row belongs to the level to be reached: at level 1 it is 10002.
        return gameConfig()["clevelup"].row(kLevelIdBase + level + 1)->number("neededExp");
    }
};

// The story first; then, from the easiest on, the stages that need stars.
std::vector<const cfg::Row*> route()
{
    std::vector<const cfg::Row*> stages;
    std::ranges::copy_if(gameConfig()["cfuben"].rows(), std::back_inserter(stages),
                         [](const cfg::Row* stage) { return stage->id() < 10200; });
    // Stable, so stages that need equally many stars keep the order of the table.
    std::ranges::stable_sort(stages, {},
                             [](const cfg::Row* stage) { return stage->number("openNeedStar"); });
    return stages;
}

} // namespace

std::map<int, Visit> playJourney(int cardId, std::uint64_t seed)
{
    const cfg::Config& config = gameConfig();
    battle::Dice dice(seed);
    Player player;
    std::map<int, Visit> visits;
    const cfg::Row* easyStage = nullptr;

    for (const cfg::Row* stage : route()) {
        Visit& visit = visits[stage->id()] = {.level = player.level};
        for (;;) {
            // Built anew for each try, since the last loss may have brought a level or an item.
            const battle::Contender hero =
                battle::playerContender(config, cardId, player.level, player.items).value();
            const battle::Referee referee(battle::fightTypeOf(*stage),
                                          battle::heroesForStage(hero, *stage),
                                          battle::stageTeam(config, stage->id()));
            const battle::PlayedFight played = battle::playFight(gameRules(), referee, dice.next());
            if (played.end.result == fight::FIGHT_RESULT_ACTIVE_WIN) {
                visit.hpLeft = static_cast<double>(played.bureaus.back().activeLeft.hp) /
                               hero.detailInfo.hpMax;
                break;
            }
            // The stage given up stays in the result, with 30 losses and hpLeft 0.
            if (++visit.losses == kGivesUpAfter)
                return visits;
            // There is no easy stage before the first win, so until then a loss brings nothing.
            if (easyStage)
                player.win(*easyStage, dice);
        }
        player.win(*stage, dice);
        if (!stage->flag("isBoss") && stage->number("openNeedStar") == 0)
            easyStage = stage;
    }
    return visits;
}
