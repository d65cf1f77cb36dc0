/*
 * Checks the skills in three steps: their formulas can be evaluated, they fire in real duels, and
 * heroes carry the right ones as they grow. What has fired is read from the events of played
 * duels. The growth tests build heroes by level and belongings, and compare the skills, the
 * equipment and the fights won. Opponents and seeds follow from the loop counters, so each run
 * plays the same duels.
 */
#include "tournament.h"

#include "balance/journey.h"
#include "battle/figures/figures.h"
#include "battle/referee/auto_fight.h"
#include "cfg/pace.h"
#include "support/files/game_config.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

namespace {

using Ids = std::vector<int>;

constexpr int kGreenSpearman = 20001;

void noteSkills(const battle::PlayedBureau& duel, std::set<int>& fired)
{
    // Only an EndSkill event counts, so a skill that was carried but not used does not appear.
    for (const battle::EventPtr& event : duel.events)
        if (const auto* end = std::get_if<fight::EndSkill>(event.get()))
            fired.insert(end->skillId);
}

Ids skillsOf(const battle::HeroBuild& build)
{
    return battle::heroContender(gameConfig(), build).value().detailInfo.carriedSkill;
}

TEST(Skills, EveryFormulaIsUnderstood)
{
    battle::FormulaParams params;
    // Every slot of both sides gets a value, so a formula that still yields none is at fault
    // itself and not short of input.
    for (int slot = 0; slot < battle::FormulaParams::kSideSlots; ++slot) {
        params.set(battle::Param{slot}, 100);
        params.setOpponent(battle::Param{slot}, 100);
    }
    for (const cfg::Row* row : gameConfig()["cskill"].rows()) {
        const battle::CSkill& skill = *gameRules().cskill(row->id());
        EXPECT_TRUE(skill.hitFormula->evaluate(params)) << row->where();
        // Skills without damage are excused from the attack formula.
        EXPECT_TRUE(!skill.dealsDamage() || skill.attackFormula->evaluate(params) > 1)
            << row->where();
    }
    for (const cfg::Row* row : gameConfig()["ceffect"].rows()) {
        const battle::CEffect& effect = *gameRules().ceffect(row->id());
        for (const auto* formula :
             {effect.durationParam, effect.param0, effect.param1, effect.param2})
            EXPECT_TRUE(formula->evaluate(params)) << row->where();
    }
}

// Among its user's other skills, which vie with it for mana and for the same moments.
TEST(Skills, EverySkillOfAHeroFiresInPlay)
{
    std::set<int> carried;
    std::set<int> fired;
    for (const League& league : kLeagues) {
        const std::vector<Entrant> heroes = heroesOf(league);
        for (std::size_t hero = 0; hero < heroes.size(); ++hero)
            for (std::size_t choice = 0; choice < 8; ++choice) {
                const battle::Contender& active = heroes[hero][choice];
                // The opponent moves on with each choice and wraps around at the end: with 47
                // heroes, hero 46 meets hero 0 at choice 0. As there are more heroes than choices,
                // nobody meets itself.
                const battle::Contender& passive = heroes[(hero + choice + 1) % heroes.size()][0];
                carried.insert(active.detailInfo.carriedSkill.begin(),
                               active.detailInfo.carriedSkill.end());
                noteSkills(battle::playDuel(gameRules(), active, passive, choice), fired);
            }
    }
    // Without this, a skill that no hero carries would go unnoticed, as the loop below looks only
    // at those carried.
    for (int skill = 52001; skill <= 52188; ++skill)
        EXPECT_TRUE(carried.contains(skill)) << skill;
    for (const int skill : carried)
        EXPECT_TRUE(fired.contains(skill)) << skill;
}

// Also those of pets, monsters and scripted fights, and every level of an ultimate skill.
TEST(Skills, EverySkillFiresWhenItIsLent)
{
    constexpr int kOpensACombo = 52021;
    const std::vector<Entrant> opponents = heroesOf(kLeagues[1]);
    battle::Contender bearer = opponents[0][0];
    for (const cfg::Row* skill : gameConfig()["cskill"].rows()) {
        // The tested skill stands first, and the combo opener gives those that need a combo their
        // chance.
        bearer.detailInfo.carriedSkill = {skill->id(), kOpensACombo, 50001};
        std::set<int> fired;
        // Stops at the first opponent against whom the skill fires, and fails only after all have
        // been tried.
        for (std::size_t n = 0; n < opponents.size() && !fired.contains(skill->id()); ++n)
            noteSkills(battle::playDuel(gameRules(), bearer, opponents[n][0], n), fired);
        EXPECT_TRUE(fired.contains(skill->id())) << skill->where();
    }
}

TEST(Growth, AHeroCarriesThreeSkillsOfAGroupAndItsOwnFirst)
{
    constexpr int kOrangeFireGod = 21507; // all four of his skills are automatic
    // Only three of his own automatic skills fit. The role skill 51009 finds no place either,
    // while 51024 stays.
    EXPECT_EQ(
        skillsOf({.cardId = kOrangeFireGod, .superSkillLevel = 3, .roleSkills = {51009, 51024}}),
        (Ids{54133, 52028, 52027, 52026, 51024, 50003}));
    EXPECT_EQ(skillsOf(battle::playerBuild(gameConfig(), kGreenSpearman, 2, {})),
              (Ids{54001, 52121, 51024, 50002}));
    EXPECT_EQ(skillsOf(battle::playerBuild(gameConfig(), kGreenSpearman, 10, {})),
              (Ids{54001, 52121, 51013, 51029, 51024, 51016, 51010, 51037, 50002}));
}

// A new skill may push out an old one, and shares its mana with the others. Both heroes meet the
// same monsters, which are held at a strength at which about every second fight is won.
TEST(Growth, ALevelNeverMakesAHeroWeaker)
{
    constexpr int kTopLevel = 60;
    constexpr int kFights = 120;
    const balance::Game game{gameConfig(), gameRules()};
    const std::vector<const cfg::Row*> road = balance::storyRoad(gameConfig());
    for (int card = kGreenSpearman; card < kGreenSpearman + balance::kStartingHeroes; ++card) {
        battle::Contender before = battle::playerContender(gameConfig(), card, 1, {}).value();
        for (int level = 2; level <= kTopLevel; ++level) {
            battle::Contender now = battle::playerContender(gameConfig(), card, level, {}).value();
            // The first stage on the road meant for this level or a higher one. The result is used
            // unchecked, so the road must reach up to kTopLevel.
            const cfg::Row& stage = **std::ranges::find_if(road, [&](const cfg::Row* row) {
                return cfg::playerLevelFor(gameConfig(), *row) >= level;
            });
            int lead = 0;
            double percent = 100;
            for (int seed = 0; seed < kFights; ++seed) {
                const battle::Team monsters =
                    battle::stageTeam(gameConfig(), stage, std::lround(percent));
                const auto wins = [&](const battle::Contender& hero) {
                    return balance::playStage(game, stage, hero, monsters, seed).end.starNum > 0;
                };
                // Both fight the same monsters with the same seed, so a difference comes from the
                // level alone.
                const bool wonBefore = wins(before);
                const bool wonNow = wins(now);
                // Adds 1 if only the new level won, takes 1 off if only the old one did, and stays
                // the same if both fared alike.
                lead += wonNow - wonBefore;
                // Two wins make the next monsters 2 percent stronger, two losses 2 percent weaker,
                // and one of each leaves them. So the strength settles where the fights are close
                // and a small difference can show.
                percent += 2 * (wonNow + wonBefore - 1);
            }
            // With 120 fights the bound is -12, which leaves room for chance: a lead of -11 still
            // passes.
            EXPECT_GT(lead, -0.1 * kFights) << "card " << card << ", level " << level;
            before = std::move(now);
        }
    }
}

TEST(Growth, APlayerWearsTheBestPiecesThatHeroAndLevelAllow)
{
    // Two pikes, better daggers, a pike of level 30, clothes and something that is no equipment.
    const Ids owned{31105, 31005, 31401, 32005, 31029, 10042};
    // At level 9 none of the pikes may be worn yet, so only the clothes remain. At level 10 the
    // better of the two pikes joins them; the daggers stay out, as they do not suit the hero.
    EXPECT_EQ(battle::playerBuild(gameConfig(), kGreenSpearman, 9, owned).equipment, Ids{31029});
    EXPECT_EQ(battle::playerBuild(gameConfig(), kGreenSpearman, 10, owned).equipment,
              (Ids{31105, 31029}));

    const auto bare = battle::playerContender(gameConfig(), kGreenSpearman, 10, {}).value();
    const auto armed = battle::playerContender(gameConfig(), kGreenSpearman, 10, owned).value();
    EXPECT_EQ(armed.pubInfo.modelInfo.weaponId, 31105);
    EXPECT_GT(armed.detailInfo.attackLow, bare.detailInfo.attackLow);
    EXPECT_GT(armed.detailInfo.hp, bare.detailInfo.hp);
    // Equipment raises the full health and the current health together, so the hero starts unhurt.
    EXPECT_EQ(armed.detailInfo.hp, armed.detailInfo.hpMax);
}

} // namespace
