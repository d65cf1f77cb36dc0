#include <algorithm>
#include <array>

#include "base/log.h"
#include "battle/data/constants.h"
#include "battle/figures/figures.h"
#include "cfg/config.h"
#include "cfg/enums.h"
#include "cfg/pace.h"
#include "cfg/stage_family.h"

namespace battle {
namespace {

// In percent of what the same card has as a hero.
struct Strength {
    Amount hp;
    Amount attack;
};

// By the number of monsters that a hero must beat with one store of hp.
constexpr std::array<Strength, 4> kByNumber{{{75, 75}, {58, 60}, {50, 52}, {42, 45}}};

// Further factors, in percent.
constexpr Strength kBossStage{115, 112};
constexpr Strength kEliteStage{130, 110};

// A player gains a skill with every level until all buttons are taken. A monster makes up for each
// skill that it has less with this many percent.
constexpr int kAllButtons = 10;
constexpr int kLevelsAhead = 2; // of the players who meet it
constexpr Amount kForAMissingSkill = 4;

void scale(fight::FighterDetail& figures, Strength strength)
{
    figures.hp = figures.hpMax = figures.hpMax * strength.hp / 100;
    figures.attackLow = figures.attackLow * strength.attack / 100;
    figures.attackHigh = figures.attackHigh * strength.attack / 100;
}

Team monstersInRowsOf(std::size_t inARow, const cfg::Config& config, std::span<const int> ids,
                      int levelsMore)
{
    Team team;
    for (const int id : ids) {
        auto monster = monsterContender(config, id, levelsMore);
        if (!monster) {
            logWarning("there is no monster {}", id);
            continue;
        }
        const int skills = std::ssize(monster->detailInfo.carriedSkill) - 1;
        const int missing =
            std::max(std::min(monster->pubInfo.level - kLevelsAhead, kAllButtons) - skills, 0);
        const Amount madeUp = 100 + kForAMissingSkill * missing;
        scale(monster->detailInfo, {madeUp, madeUp});
        scale(monster->detailInfo, kByNumber[std::min(inARow, kByNumber.size()) - 1]);
        team.push_back(std::move(*monster));
    }
    return team;
}

void fitToStage(fight::FighterDetail& monster, const cfg::Row& stage, int percent)
{
    scale(monster, {percent, percent});
    if (stage.number("fubenType") == cfg::CFubenType::Elite)
        scale(monster, kEliteStage);
    else if (stage.flag("isBoss"))
        scale(monster, kBossStage);
}

} // namespace

Team monsterTeam(const cfg::Config& config, std::span<const int> monsterIds)
{
    return monstersInRowsOf(monsterIds.size(), config, monsterIds, 0);
}

Team stageTeam(const cfg::Config& config, int fubenId)
{
    const cfg::Row* stage = config["cfuben"].row(fubenId);
    return stage ? stageTeam(config, *stage, stagePercent(config, *stage)) : Team();
}

int stagePercent(const cfg::Config& config, const cfg::Row& stage)
{
    const cfg::Row* own = config["cfubenstrength"].row(stage.id());
    return own ? own->number("percent") : 100;
}

Team stageTeam(const cfg::Config& config, const cfg::Row& stage, int percent)
{
    const std::vector<int> ids = stage.filledNumbers("monsterId");
    Team team = monstersInRowsOf(stage.flag("bloodFight") ? 1 : ids.size(), config, ids,
                                 cfg::kLevelsAStar * stage.number("openNeedStar"));
    for (Contender& monster : team)
        fitToStage(monster.detailInfo, stage, percent);
    return team;
}

Team heroesForStage(const Contender& hero, const cfg::Row& stage)
{
    return Team(stage.flag("bloodFight") ? stage.filledNumbers("monsterId").size() : 1, hero);
}

fight::FightType fightTypeOf(const cfg::Row& stage)
{
    switch (cfg::stageFamilyOf(stage.id())) {
    case cfg::StageFamily::Guild:
    case cfg::StageFamily::GuildWar:
        return fight::FIGHT_TYPE_GUILD_FUBEN;
    case cfg::StageFamily::Trial:
        return fight::FIGHT_TYPE_TRIAL_FB;
    case cfg::StageFamily::Zodiac:
        return fight::FIGHT_TYPE_MAGIC_ARRAY;
    default:
        return stage.flag("bloodFight") ? fight::FIGHT_TYPE_FB_BLOOD : fight::FIGHT_TYPE_FUBEN;
    }
}

} // namespace battle
