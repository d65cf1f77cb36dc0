#include "balance/journey.h"

#include <algorithm>

#include "battle/figures/figures.h"
#include "battle/figures/power.h"
#include "cfg/config.h"
#include "cfg/pace.h"
#include "cfg/stage_family.h"
#include "cfg/winnings.h"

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
        const int level = std::max(cfg::playerLevelFor(config, *stage), reached[stars]);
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
    const cfg::Winner winner{.level = mLevel, .exp = mExp, .isFirstWin = isFirstWin};
    mExp += cfg::expOfWin(mConfig, stage, winner);
    cfg::levelUp(mConfig, mLevel, mExp);
    if (const auto drop =
            cfg::dropOfWin(stage, winner, std::bind_front(&battle::Dice::between, &dice)))
        mItems.push_back(*drop);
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
            Visit& visit = visits[stage->id()] = {
                .level = player.level(), .power = battle::fightPowerOf(game.config, player.hero())};
            const battle::Team monsters = battle::stageTeam(game.config, stage->id());
            while (true) {
                visit.stars =
                    playStage(game, *stage, player.hero(), monsters, dice.next()).end.starNum;
                if (visit.stars > 0)
                    break;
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

int triesForStars(const Game& game, const cfg::Row& stage, const battle::Contender& hero, int stars,
                  battle::Dice& dice)
{
    const battle::Team monsters = battle::stageTeam(game.config, stage.id());
    int tries = 1;
    while (tries < kGivesUpAfter &&
           playStage(game, stage, hero, monsters, dice.next()).end.starNum < stars)
        ++tries;
    return tries;
}

std::vector<Try> playHastily(const Game& game, int cardId, std::uint64_t seed)
{
    battle::Dice dice(seed);
    Player player(game.config, cardId);
    std::vector<Try> tries;
    const auto tryOnce = [&](const cfg::Row& stage) {
        const battle::Contender hero = player.hero();
        const battle::Team monsters = battle::stageTeam(game.config, stage.id());
        tries.push_back(
            {.isRed = battle::fightPowerOf(game.config, hero) < stage.number("fighting"),
             .isWon = playStage(game, stage, hero, monsters, dice.next()).end.starNum > 0});
    };
    for (const cfg::Row* stage : stagesOf(game.config, Route::Story)) {
        tryOnce(*stage);
        player.win(*stage, true, dice);
        for (const cfg::Row* harder : game.config["cfuben"].rows())
            if (harder->number("normalFubenId") == stage->id() &&
                harder->number("openNeedStar") > 0)
                tryOnce(*harder);
    }
    return tries;
}

} // namespace balance
