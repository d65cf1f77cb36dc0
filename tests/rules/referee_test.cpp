/*
 * Checks that a fight can be judged from its events alone, that random numbers are dealt over
 * their whole range, and that automatic fights keep to the rules. A Referee names a pair with
 * nextBureau, hears the events of their duel through follow, and gives the outcome with endFight
 * once nextBureau returns nothing. A Dealer supplies the numbers a duel draws. The first test runs
 * a real duel beside the referee and compares the two after every step, and the last two play
 * whole fights with playFight.
 */
#include <gmock/gmock.h>

#include "battle/logic/pacer.h"
#include "battle/referee/dealer.h"
#include "battle/referee/fight_hash.h"
#include "duel.h"

namespace battle {
namespace {

// Converts the values of the rules to amounts, the form in which the referee keeps them.
Vitals vitalsOf(const Fighter& fighter)
{
    return {toAmount(fighter.hp), toAmount(fighter.mp), toAmount(fighter.sp)};
}

TEST(BureauWatch, KnowsFromTheEventsWhatTheRulesKnow)
{
    for (int seed = 0; seed < 2000; ++seed) {
        SCOPED_TRACE(seed);
        Dice dice(seed);
        Referee referee(fight::FIGHT_TYPE_PVE, randomTeam(dice, 1), randomTeam(dice, 1));
        const fight::SStartBureau start = *referee.nextBureau();
        Dealer dealer(seed);
        // The fighters are taken from the referee, not from randomTeam, so that both sides of the
        // comparison use the same ids.
        Duel duel(referee.team(true)[0], referee.team(false)[0], dealer.deal(start));
        duel.fight.setAutoMode(true);

        for (Pacer pacer(seed); !duel.fight.bureauOver();) {
            // Numbers are dealt at every step but handed over only if the duel has asked. Setting
            // requests back to 0 below keeps one request from being answered twice.
            for (const fight::SInitRandNum& numbers : dealer.deal(start)) {
                if (duel.requests > 0)
                    duel.fight.addRandNum({numbers.fighter, numbers.randType, numbers.nums});
            }
            duel.requests = 0;
            // Fresh numbers for the draws that the duel makes on its own.
            duel.own = {dice.between(0, 9999), dice.between(0, 9999), dice.between(0, 9999)};
            pacer.step(duel.fight);
            // The exchange empties the list, so the referee hears each event exactly once.
            for (const EventPtr& event : std::exchange(duel.events, {}))
                referee.follow(*event);

            ASSERT_EQ(referee.bureauOver(), duel.fight.bureauOver());
            // What a revival that failed has cost, no record tells.
            for (const Fighter* fighter : {&duel.active(), &duel.passive()}) {
                // For a living fighter all three values must agree. For a dead one only the hit
                // points are compared.
                const Vitals watched = referee.bureau()->vitals(fighter == &duel.active());
                ASSERT_TRUE(fighter->hp > 0 ? watched == vitalsOf(*fighter) : watched.hp == 0);
            }
        }
        // When time runs out there is no loser, and the referee must then not name the active side
        // as winner.
        ASSERT_EQ(referee.bureau()->result() == fight::FIGHT_RESULT_ACTIVE_WIN,
                  duel.fight.bureauLoser() == &duel.passive());
    }
}

TEST(Referee, SendsTheFightersOnAndNamesTheWinner)
{
    // Ids run through the active team first, so in a fight of 2 against 2 they are 1, 2 and 3, 4.
    // In FIGHT_TYPE_JJC the winner stays: 1 beats 3 and loses to 4, then 2 meets 4. In
    // FIGHT_TYPE_ROB fighters meet by position and the bureaus won decide, so one win each is not
    // enough for the active side.
    const struct {
        fight::FightType type;
        int active, passive;
        std::string_view outcomes; // of the active side: won, lost or timed out
        const char* pairs;
        int stars;
    } cases[] = {
        {fight::FIGHT_TYPE_FUBEN, 1, 3, "www", "12 13 14 ", 3},
        {fight::FIGHT_TYPE_FUBEN, 1, 3, "wt", "12 13 ", 0},
        {fight::FIGHT_TYPE_JJC, 2, 2, "wlw", "13 14 24 ", 2},
        {fight::FIGHT_TYPE_ROB, 3, 3, "wlw", "14 25 36 ", 2},
        {fight::FIGHT_TYPE_ROB, 2, 3, "wl", "13 24 ", 0},
        {fight::FIGHT_TYPE_ROB, 2, 2, "lw", "13 24 ", 0},
        {fight::FIGHT_TYPE_JJC, 0, 1, "", "", 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        Referee referee(c.type, Team(c.active, plainContender(0)),
                        Team(c.passive, plainContender(0)));
        std::string pairs;
        while (const auto start = referee.nextBureau()) {
            const Id one = start->activeFighterInfo.fighterId;
            const Id two = start->passiveFighterInfo.fighterId;
            // Both ids stay below 10, so 1 and 3 give "13".
            pairs += std::to_string(one * 10 + two) + ' ';
            // Until a BeginRound names a fighter, events are taken as left over from the previous
            // duel. Without that rule this TimeOver would end the new bureau at once.
            referee.follow(fight::BeginRound{0}); // the tail of the duel before
            referee.follow(fight::TimeOver{});
            EXPECT_FALSE(referee.bureauOver());
            referee.follow(fight::BeginRound{one});
            // bureauNum counts from 0, and at() throws if the referee calls for more bureaus than
            // the row has outcomes.
            if (const char outcome = c.outcomes.at(start->bureauNum); outcome == 't')
                referee.follow(fight::TimeOver{});
            else
                referee.follow(fight::FighterDead{outcome == 'w' ? two : one});
            EXPECT_TRUE(referee.bureauOver());
        }
        EXPECT_EQ(pairs, c.pairs);
        EXPECT_EQ(referee.endFight().starNum, c.stars);
        EXPECT_EQ(referee.endFight().result == fight::FIGHT_RESULT_ACTIVE_WIN, c.stars > 0);
    }
}

TEST(Referee, TheWinnerGoesOnWithWhatItHasLeft)
{
    Referee referee(fight::FIGHT_TYPE_FUBEN, {plainContender(0)}, Team(2, plainContender(0)));
    referee.nextBureau();
    referee.follow(fight::BeginRound{1});
    // The last three numbers change hit points, mana and sp. Mana falls from 100 to 20 and gets 50
    // back before the next bureau, which gives the 70 below.
    referee.follow(fight::Effect{1, 60110, -300, -80, 25});
    referee.follow(fight::FighterDead{2});
    const fight::SStartBureau second = *referee.nextBureau();
    EXPECT_EQ(Vitals::of(second.activeFighterInfo),
              (Vitals{700, 70, 25})); // with half its mana back
    EXPECT_EQ(second.lastBureauResult, fight::FIGHT_RESULT_ACTIVE_WIN);
}

TEST(Referee, ALoneHerosStarsFollowTheHitPointsLeftAtTheEnd)
{
    // The borders are 40 and 20 percent of the full 1000 and belong to the higher grade. Even with
    // nothing left, a won fight gives one star.
    for (const auto& [left, stars] : {std::pair{400, 3}, {399, 2}, {200, 2}, {199, 1}, {0, 1}}) {
        Referee referee(fight::FIGHT_TYPE_FUBEN, {plainContender(0)}, Team(2, plainContender(0)));
        // The wounds add up over both bureaus: for 400 left they are 500 and 100. A referee that
        // forgot the first would see 900 left and give too many stars.
        for (const int wound : {500, 500 - left}) {
            const Id enemy = referee.nextBureau()->passiveFighterInfo.fighterId;
            referee.follow(fight::BeginRound{1});
            referee.follow(fight::Effect{1, 60110, -wound});
            referee.follow(fight::FighterDead{enemy});
        }
        // Asking once more closes the second bureau and shows that no enemy is left, so the stars
        // are final.
        ASSERT_FALSE(referee.nextBureau());
        EXPECT_EQ(referee.endFight().starNum, stars) << left << " of 1000";
    }
}

TEST(Dealer, DrawsEachKindOverItsWholeRange)
{
    fight::SStartBureau start{plainContender(1).detailInfo, plainContender(2).detailInfo};
    // Widens the attack range by 40, so that RandAttack has something to draw: 0 to 40, both ends
    // included.
    start.activeFighterInfo.attackHigh += 40;
    Dealer dealer(1);
    for (const auto& [type, highest] :
         {std::pair{fight::RandHit, 999}, {fight::RandAttack, 40}, {fight::RandEffect37, 9999}}) {
        std::vector<int> numbers;
        // Enough numbers to meet both ends: even with 10000 values, the chance that a given one
        // never comes is about e to the power of -20.
        while (numbers.size() < 200000)
            std::ranges::copy(dealer.refill(start, {type, 1})->nums, std::back_inserter(numbers));
        EXPECT_EQ(std::ranges::min(numbers), 0);
        EXPECT_EQ(std::ranges::max(numbers), highest);
    }
    // Fighter 3 is not in this bureau, so there is nothing to deal.
    EXPECT_FALSE(dealer.refill(start, {fight::RandHit, 3}));
}

// The figure must be the same with every compiler, processor and build type; tools/same-fights
// tries ours. It changes only with the rules or the test tables.
TEST(AutoFight, GivesTheSameEventsEverywhere)
{
    std::uint64_t hash = kEmptyHash;
    for (int seed = 0; seed < 500; ++seed) {
        Dice dice(seed);
        // Drawn in a statement of its own, because C++ leaves the order of function arguments
        // open. Two randomTeam calls in one argument list could swap the teams from compiler to
        // compiler and change the hash.
        Team active = randomTeam(dice, 2);
        const Referee referee(fight::FIGHT_TYPE_JJC, std::move(active), randomTeam(dice, 2));
        // Each hash feeds the next, so a change in a single fight, or in their order, changes the
        // final figure.
        hash = hashOfFight(playFight(testRules(), referee, seed), hash);
    }
    EXPECT_EQ(hash, 16615408550378710312u);
}

// A live fight asks the skill AI after a skill only when nothing ran out in the skill's time. An
// ultimate skill shows it, since it answers no other that was fired.
TEST(AutoFight, FiresAfterASkillOnlyWhereALiveFightDoes)
{
    int fired = 0;
    for (int seed = 0; seed < 200; ++seed) {
        Dice dice(seed);
        Team active = randomTeam(dice, 1);
        // Copies the events, since the played fight they come from is gone at the end of the
        // statement.
        const Referee referee(fight::FIGHT_TYPE_JJC, std::move(active), randomTeam(dice, 1));
        const std::vector<EventPtr> events =
            playFight(testRules(), referee, seed).bureaus.front().events;
        // Starts at 1 because the event before is looked at.
        for (std::size_t n = 1; n < events.size(); ++n) {
            const auto* skill = std::get_if<fight::SkillToTarget>(events[n].get());
            if (!skill || skill->timePoint != 0 ||
                testRules().triggerPointOf(skill->skillId) != TP_Skill_Unique)
                continue;
            ++fired;
            // Anything between the end of the last skill and this one, such as a RemoveEffect,
            // would mean that something had run out and the skill AI should not have been asked.
            EXPECT_TRUE(std::holds_alternative<fight::EndSkill>(*events[n - 1])) << "seed " << seed;
        }
    }
    // Without enough such skills the loop would pass while checking hardly anything.
    EXPECT_GT(fired, 20);
}

} // namespace
} // namespace battle
