// Effects on the passive fighter (2) of a plain duel, against figures worked out by hand.
#include <functional>

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "duel.h"

namespace battle {
namespace {

// Does something, and says what came of it beyond its events.
using Step = std::function<std::string(Duel&)>;

Step put(int effectId)
{
    return [=](Duel& duel) { return duel.put(duel.passive(), effectId) ? "" : "refused"; };
}

Step give(int effectId)
{
    return [=](Duel& duel) { return duel.put(duel.active(), effectId) ? "" : "refused"; };
}

Step hit(double value, Id skillId = 50001)
{
    return [=](Duel& duel) {
        fight::Change change;
        SkillTo writer(change);
        duel.passive().skillDamage(value, skillId, writer);
        return fmt::format("took {}", -change.hpChange);
    };
}

Step miss()
{
    return hit(0, Evade_Skill_Id);
}

Step silent(std::function<void(Fighter&)> action)
{
    return [=](Duel& duel) {
        action(duel.passive());
        return "";
    };
}

Step hurt(double value, int effectId)
{
    return silent([=](Fighter& two) {
        two.fight().effectDamage(*testRules().ceffect(effectId), two, value);
    });
}

Step wait(int milliseconds)
{
    return silent([=](Fighter& two) {
        two.counter().effectOnTime(milliseconds);
        two.effectOnTime(milliseconds);
    });
}

Step rounds(int count)
{
    return silent([=](Fighter& two) {
        for (int round = 0; round < count; ++round) {
            for (two.collectEffect(); two.nextBoundStartEffect();) {
            }
        }
    });
}

Step set(double FighterProperty::* field, double value)
{
    return silent([=](Fighter& two) { two.*field = value; });
}

template <typename Read>
Step show(Read read)
{
    return [=](Duel& duel) { return fmt::format("is {}", std::invoke(read, duel.passive())); };
}

Step dizzy()
{
    return show([](Fighter& two) { return two.inStatus(FST_Dizzy); });
}

struct Case {
    const char* name;
    std::vector<Step> steps;
    Duel::Lines expected;
};

void check(std::initializer_list<Case> cases)
{
    for (const auto& [name, steps, expected] : cases) {
        Duel duel(plainContender(1, {52120}), plainContender(2, {52120, 52110}));
        Duel::Lines lines;
        for (const Step& step : steps) {
            const std::string said = step(duel);
            std::ranges::copy(duel.take(), std::back_inserter(lines));
            if (!said.empty())
                lines.push_back(said);
        }
        EXPECT_EQ(lines, expected) << name;
    }
}

TEST(Effect, DurationsLinksAndReplacement)
{
    check({
        {"tenacity shortens a stun",
         {set(&Fighter::tenacity, 1200), put(60010), wait(1799), dizzy(), wait(1)},
         {"is true", "RemoveEffect 2 60010"}},
        {"or keeps it off", {set(&Fighter::tenacity, 3000), put(60010), dizzy()}, {"is false"}},
        {"a freeze ends with a damaging hit only, innermost link first",
         {put(60011), put(60020), put(60160), miss(), hit(0, 52011), hurt(1, 60490), hit(30.9)},
         {"took 0", "took 0", "Effect 2 60490 -1 0 0", "RemoveEffect 2 60160",
          "RemoveEffect 2 60020", "RemoveEffect 2 60011", "took 30"}},
        {"a second release replaces the first without a record",
         {put(60012), wait(3000), put(60012), wait(3000), dizzy(), wait(500), dizzy()},
         {"is true", "RemoveEffect 2 60012", "is false"}},
        {"an instant stun is never lifted", {put(60013), wait(99999), dizzy()}, {"is true"}},
        {"a count of 0.2 is one use, and a ring of links ends",
         {put(60121), put(60122),
          silent([](Fighter& two) { two.attachedEffect(60122)->process(0); })},
         {"RemoveEffect 2 60121", "RemoveEffect 2 60122"}},
    });
}

TEST(Effect, ImmunitiesCleanersAndBans)
{
    check({
        {"by kind", {put(60060), put(60110), put(60111), put(60340)}, {"refused", "refused"}},
        {"by id, once",
         {put(60070), put(60010), put(60010), dizzy()},
         {"RemoveEffect 2 60070", "refused", "is true"}},
        {"kinds are cleaned in the holder's order",
         {put(60340), put(60120), put(60110), put(60111), put(60030)},
         {"RemoveEffect 2 60340", "RemoveEffect 2 60110", "RemoveEffect 2 60111"}},
        {"and no more than are to go",
         {put(60340), put(60110), put(60111),
          silent([](Fighter& two) { two.detachEffectWithType(std::array{11, 34}, 2); })},
         {"RemoveEffect 2 60340", "RemoveEffect 2 60110"}},
        {"ids in the cleaner's order",
         {put(60010), put(60340), put(60560), put(60040)},
         {"RemoveEffect 2 60560", "RemoveEffect 2 60340"}},
        {"two bans need two ends",
         {put(60680), wait(1000), put(60660), wait(2000), wait(1000)},
         {"BanSkill 2 52120", "RemoveEffect 2 60680", "UnbanSkill 2 52120",
          "RemoveEffect 2 60660"}},
        {"a normal attack is never banned", {put(60640)}, {"BanSkill 2 52110"}},
        {"a transferred ban is lifted once, so the next one bites",
         {put(60680), put(60650), wait(3000), give(60680)},
         {"BanSkill 2 52120", "UnbanSkill 2 52120", "BanSkill 1 52120", "RemoveEffect 2 60680",
          "AddEffect 1 60680", "UnbanSkill 1 52120", "RemoveEffect 1 60680", "BanSkill 1 52120"}},
        {"an effect that refuses its new holder does nothing there, not even end",
         {hit(81), put(60670), silent([](Fighter& two) { two.transferEffect(60670); }),
          wait(99999)},
         {"took 81", "RemoveEffect 2 60670", "AddEffect 1 60670"}},
        {"a transfer that is refused counts",
         {put(60110), put(60340), put(60600), give(60600), put(60650)},
         {"RemoveEffect 2 60340", "AddEffect 1 60340"}},
    });
}

TEST(Effect, DamageHooks)
{
    check({
        {"a shield of 100",
         {put(60050), hit(60), hit(70)},
         {"took 0", "RemoveEffect 2 60050", "took 30"}},
        {"a shield of nothing",
         {set(&Fighter::hpMax, 9), put(60050), hit(5)},
         {"RemoveEffect 2 60050", "took 5"}},
        {"a ward spares the shield",
         {put(60050), put(60150), hit(500), hit(99)},
         {"RemoveEffect 2 60150", "took 0", "took 0"}},
        {"a ward lets effects through and is spent on a miss",
         {put(60150), hurt(7, 60490), miss()},
         {"Effect 2 60490 -7 0 0", "RemoveEffect 2 60150", "took 0"}},
        {"a leech sees the damage before an older shield",
         {put(60050), put(60310), hit(80)},
         {"Effect 1 60310 40 0 0", "RemoveEffect 2 60310", "took 0"}},
        {"a parry turns at least three tenths",
         {silent([](Fighter& two) { two.counter().deDefence = 900; }), put(60320), miss(), hit(101),
          show([](Fighter& two) { return two.numbers().size(fight::RandEffect32); })},
         {"took 0", "Effect 1 60320 -30 0 0", "RemoveEffect 2 60320", "took 71", "is 48"}},
        {"thorns",
         {put(60220), hit(104), hurt(50, 60490)},
         {"Effect 1 60220 -20 0 0", "took 104", "Effect 2 60490 -50 0 0"}},
        {"a guard",
         {silent([](Fighter& two) { two.counter().critical = 1200; }), put(60480), hit(100)},
         {"took 70"}},
        {"berserk follows the hp",
         {put(60270), set(&Fighter::hp, 600), hit(1), show(&Fighter::getAttack),
          set(&Fighter::hp, 800), hit(1), show(&Fighter::getAttack)},
         {"took 1", "is 120", "took 1", "is 110.00000000000001"}},
        {"kindling is spent on any effect damage",
         {put(60510), hurt(10, 60490), hurt(10, 60110)},
         {"Effect 2 60490 -10 0 0", "RemoveEffect 2 60510", "Effect 2 60110 -15 0 0"}},
        {"second wind up to its total",
         {put(60580), hit(0, 52011), hit(1), hit(1), hit(1), hit(1)},
         {"took 0", "Effect 2 60580 0 8 0", "took 1", "Effect 2 60580 0 8 0", "took 1",
          "Effect 2 60580 0 4 0", "took 1", "took 1"}},
        {"a mark for one category",
         {put(60590), hit(100), hit(100, 52340), hurt(100, 60340)},
         {"took 100", "took 110", "Effect 2 60340 -110 0 10"}},
        {"oil while burning",
         {put(60600), hit(100), put(60110), hit(100)},
         {"took 100", "took 130"}},
        {"tracking grows with misses",
         {put(60610), miss(), miss(), show([](Fighter& two) { return two.counter().getHit(); }),
          hit(1), show([](Fighter& two) { return two.counter().getHit(); })},
         {"took 0", "took 0", "is 800", "took 1", "is 0"}},
        {"two resolves cut a delayed blow to 1125 ms",
         {put(60260), put(60261), put(60400), hit(70), wait(1124), hurt(5, 60490), wait(1)},
         {"took 70", "Effect 2 60490 -5 0 0", "Effect 2 60400 -75 0 0", "RemoveEffect 2 60400"}},
        {"an absorbed blow still shows",
         {put(60400), hit(70), put(60050), wait(3000)},
         {"took 70", "Effect 2 60400 0 0 0", "Effect 2 60400 0 0 0", "RemoveEffect 2 60400"}},
    });
}

TEST(Effect, StatsAndResources)
{
    check({
        {"changes of defence add up",
         {set(&Fighter::defence, 1000), put(60560), put(60561), show(&Fighter::getDefence)},
         {"is 950"}},
        {"slow is at least a tenth",
         {set(&Fighter::tenacity, 1200), put(60200), show(&Fighter::getVelocity)},
         {"is 180"}},
        {"a negative blindness does nothing", {put(60531), show(&Fighter::getHit)}, {"is 0"}},
        {"the mana rate is reported both ways",
         {put(60450), wait(3000)},
         {"MpCostRate 2 12000", "MpCostRate 2 10000", "RemoveEffect 2 60450"}},
        {"revenge", {hit(81), put(60670), show(&Fighter::getAttack)}, {"took 81", "is 140"}},
        {"a burn is at least a hundredth and feeds rage",
         {put(60190), put(60111), rounds(1)},
         {"Effect 2 60111 -10 0 19"}},
        {"a poison fades",
         {set(&Fighter::hpMax, 12345), set(&Fighter::hp, 12345), put(60340), rounds(6)},
         {"Effect 2 60340 -617 0 10", "Effect 2 60340 -493 0 10", "Effect 2 60340 -370 0 10",
          "Effect 2 60340 -246 0 10", "Effect 2 60340 -123 0 10", "RemoveEffect 2 60340"}},
        {"a plague is at most a fifth", {put(60341), rounds(1)}, {"Effect 2 60341 -200 0 0"}},
        {"healing reports more than fits",
         {set(&Fighter::hp, 950), put(60360), show(&Fighter::hp)},
         {"Effect 2 60360 200 0 0", "is 1000"}},
        {"mana burn goes by the releaser's maximum",
         {set(&Fighter::mpMax, 10), set(&Fighter::mp, 10), put(60350), show(&Fighter::mp)},
         {"Effect 2 60350 0 -25 0", "is 0"}},
        {"rage theft",
         {put(60430), set(&Fighter::sp, 99), put(60430)},
         {"Effect 2 60430 0 0 0", "Effect 1 60430 0 0 0", "Effect 2 60430 0 0 -20",
          "Effect 1 60430 0 0 20"}},
        {"blood for mana",
         {put(60630), set(&Fighter::hp, 5), put(60630)},
         {"Effect 2 60630 -100 0 0", "Effect 2 60630 0 40 0"}},
    });
}

TEST(Effect, DeathAndRevival)
{
    const Step loser = show([](Fighter& two) { return two.fight().bureauLoser()->id(); });
    check({
        {"a revival for mana",
         {put(60370), hit(5000)},
         {"FighterDead 2 50001 200 75", "took 5000"}},
        {"none without",
         {put(60370), set(&Fighter::mp, 24), hit(1000), loser},
         {"FighterDead 2 50001 0 0", "took 1000", "is 2"}},
        {"only the first effect of a death runs",
         {put(60370), put(60371), set(&Fighter::mp, 24), hurt(1000, 60490)},
         {"Effect 2 60490 -1000 0 0", "FighterDead 2 60490 0 0"}},
        {"when both fall the passive side stays",
         {set(&Fighter::hpMax, 999), put(60221), hit(1000), loser},
         {"Effect 1 60221 -1000 0 0", "FighterDead 1 60221 0 0", "FighterDead 2 50001 0 0",
          "FighterRevive 2 99 100", "took 1000", "is 1"}},
        {"unless only the active side holds a revival",
         {put(60221), give(60370), silent([](Fighter& two) { two.counter().mp = 3; }), hit(1000),
          loser},
         {"Effect 1 60221 -1000 0 0", "FighterDead 1 60221 0 0", "FighterDead 2 50001 0 0",
          "FighterRevive 1 100 3", "took 1000", "is 2"}},
    });
}

// Each revival gives 100 hp, and the poison that strikes at each death takes 200.
TEST(Effect, DyingWithoutEndRaisesTheAlert)
{
    Duel duel(plainContender(1), plainContender(2),
              {{2, fight::RandEffect37, std::vector<int>(100000, 0)}});
    for (const Step& step : {put(60372), put(60342), hit(1000)})
        step(duel);
    EXPECT_EQ(duel.alerts, 1);
    EXPECT_EQ(duel.take().back(), "FighterDead 2 50001 0 0");
}

} // namespace
} // namespace battle
