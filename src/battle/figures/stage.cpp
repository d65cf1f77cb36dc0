#include <algorithm>
#include <array>

#include "base/log.h"
#include "battle/figures/figures.h"
#include "cfg/config.h"
#include "cfg/enums.h"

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
constexpr Strength kBossStage{110, 110};
constexpr Strength kEliteStage{130, 110};
constexpr Strength kNightmareStage{135, 135};
constexpr Strength kAbyssStage{160, 160};

// A player gains a skill with every level until all buttons are taken. A monster makes up for each
// skill that it has less with this many percent.
constexpr int kAllButtons = 10;
constexpr Amount kForAMissingSkill = 4;

void scale(fight::FighterDetail& figures, Strength strength)
{
    figures.hp = figures.hpMax = figures.hpMax * strength.hp / 100;
    figures.attackLow = figures.attackLow * strength.attack / 100;
    figures.attackHigh = figures.attackHigh * strength.attack / 100;
}

void fitToStage(Contender& contender, const cfg::Row& stage, std::size_t monsters)
{
    fight::FighterDetail& monster = contender.detailInfo;
    const int skills = std::ssize(monster.carriedSkill) - 1;
    const int missing = std::max(std::min(contender.pubInfo.level, kAllButtons) - skills, 0);
    scale(monster, {100 + kForAMissingSkill * missing, 100 + kForAMissingSkill * missing});

    const std::size_t inARow = stage.flag("bloodFight") ? 1 : monsters;
    scale(monster, kByNumber[std::min(inARow, kByNumber.size()) - 1]);

    const int type = stage.number("fubenType");
    if (type == cfg::CFubenType::Elite)
        scale(monster, kEliteStage);
    else if (stage.flag("isBoss"))
        scale(monster, kBossStage);
    if (type == cfg::CFubenType::Nightmare)
        scale(monster, kNightmareStage);
    if (type == cfg::CFubenType::Abyss)
        scale(monster, kAbyssStage);
}

} // namespace

Team stageTeam(const cfg::Config& config, int fubenId)
{
    Team team;
    const cfg::Row* stage = config["cfuben"].row(fubenId);
    if (!stage)
        return team;
    for (const int monsterId : stage->filledNumbers("monsterId")) {
        if (auto monster = monsterContender(config, monsterId))
            team.push_back(std::move(*monster));
        else
            logWarning("stage {} names the unknown monster {}", fubenId, monsterId);
    }
    for (Contender& monster : team)
        fitToStage(monster, *stage, team.size());
    return team;
}

Referee stageReferee(const cfg::Config& config, const cfg::Row& stage, const Contender& hero)
{
    Team monsters = stageTeam(config, stage.id());
    if (!stage.flag("bloodFight"))
        return {fight::FIGHT_TYPE_FUBEN, {hero}, std::move(monsters)};
    Team heroes(monsters.size(), hero);
    return {fight::FIGHT_TYPE_FB_BLOOD, std::move(heroes), std::move(monsters)};
}

} // namespace battle
