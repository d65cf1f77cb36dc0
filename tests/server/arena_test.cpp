/*
 * Tests the arena through real requests from clients to a running server, with the clock moved by
 * hand. A test prepares a role, sends requests, waits for an echo so that the answers have
 * arrived, and then compares messages, role and stored state. Most opponents have to be in a list
 * the player was sent before they can be fought, so asking for a section often comes first.
 * Restarts show what survives in the save and what time spent offline brings.
 */
#include "arena/rules/rules.h"
#include "arena_player.h"
#include "fighting_client.h"
#include "server/arena/state.h"
#include "support/session/session_test.h"

#include <gmock/gmock.h>

#include <climits>
#include <set>

namespace {

using namespace jjc;
using server::kDay;
using server::kHour;
using testing::ElementsAre;

// The clock of these tests starts at ten in the morning, so the week, with its 12 hours beyond
// whole days, ends at ten in the evening.
constexpr int kUntilMidnight = 14 * kHour;
constexpr int kUntilWeekEnd = 4 * kDay + 12 * kHour;

class Arena : public SessionTest {
protected:
    // The head start gives a new player a place in the arena at once, and the fixed seed keeps
    // opponents and fights the same on each run.
    Arena() : SessionTest({.headStart = true, .seed = 1}) {}

    // What the request has brought is in `heard` afterwards.
    template <class Request>
    void ask(ArenaPlayer& player, const Request& request)
    {
        // Cleared before sending, so that pushes from earlier steps do not mix with the answers.
        player.heard.clear();
        player.client.net.sendProtocol(request);
        awaitEcho(player.client);
    }

    SJJCBaseInfo base(ArenaPlayer& player)
    {
        ask(player, CJJCBaseInfo{});
        return player.last<SJJCBaseInfo>();
    }

    std::vector<Opponent> section(ArenaPlayer& player, int num)
    {
        ask(player, CJJCFighterInfo{.num = num});
        return player.last<SJJCFighterInfo>().fighterList;
    }

    std::vector<FightRecord> records(ArenaPlayer& player)
    {
        ask(player, CFightRecordList{});
        return player.last<SFightRecordList>().recordList;
    }

    // A refusal must bring exactly the code and a fresh base info, and leave no trace. The role
    // and the arena state are encoded on the server before and after the request, so even a change
    // that no message reports would be found.
    template <class Request>
    void expectRefused(ArenaPlayer& player, const Request& request, ResultCode code = REFUSED)
    {
        SCOPED_TRACE(Request::getName());
        const auto stored = [&] {
            std::string bytes;
            server->act([&](server::Game& game) {
                bytes = protocols::encodeBody(game.roles[player.id()].info) +
                        protocols::encodeBody(game.states.of<server::ArenaState>(player.id()));
            });
            return bytes;
        };
        const std::string before = stored();
        ask(player, request);
        ASSERT_THAT(player.heard, ElementsAre("SResultCode", "SJJCBaseInfo"));
        EXPECT_EQ(player.last<SResultCode>().resultCode, code);
        EXPECT_TRUE(stored() == before);
    }

    // Level 100 against level 1 leaves chance no say.
    void setLevel(ArenaPlayer& player, int level, int honour = 0)
    {
        changeRole(player.client, [&](role::RoleInfo& info) {
            info.level = level;
            info.honour = honour;
        });
    }

    // Waits for the echo of the first player alone, so this needs that client connected. Whatever
    // the passing time pushes is in its list afterwards.
    void passTime(int seconds)
    {
        mali.heard.clear();
        server.passTime(seconds);
        awaitEcho(mali.client);
    }

    // The time passes while the server is down, so what fell due meanwhile has to be made up at
    // the start. Only this client logs in again.
    void restartAfter(int seconds)
    {
        mali.client.net.close();
        server.stop();
        server.passTime(seconds);
        server.start();
        logIn(mali.client);
    }

    ArenaPlayer mali{addPlayer("มะลิ")};
};

TEST(ArenaStakes, FollowSectionLevelAndTheOpponentsLead)
{
    const struct {
        int section, level, lead;
        // The third figure is the reputation for a win. A lead of 1999 gives 56 and one of 2500
        // gives 57, and even 90000 adds no more than 1: 113 against the 112 of level 150, which
        // counts as level 100. Section 4 has no stakes.
        std::array<int, 4> stakes;
    } cases[] = {
        {1, 59, -5000, {2, 4, 40, 16}}, {1, 60, 2000, {2, 4, 51, 20}},
        {2, 35, 1999, {3, 3, 56, 24}},  {2, 35, 2500, {3, 3, 57, 24}},
        {3, 99, 0, {4, 2, 96, 48}},     {3, 100, 90000, {4, 2, 113, 56}},
        {3, 150, 0, {4, 2, 112, 56}},   {4, 35, 0, {0, 0, 0, 0}},
    };
    for (const auto& [section, level, lead, stakes] : cases) {
        const auto [a, b, c, d] = arena::stakesOf(gameConfig(), section, level, 9000, 9000 + lead);
        EXPECT_EQ((std::array{a, b, c, d}), stakes) << section << ' ' << level << ' ' << lead;
    }
    // The forecast is made from whatever a message has brought.
    const int weakest = std::numeric_limits<int>::min();
    // The gap between 9000 and the least int does not fit into an int. It must count as no lead,
    // giving the 40 of the first row, and not wrap round into a huge one.
    EXPECT_EQ(arena::stakesOf(gameConfig(), 1, 59, 9000, weakest).winReputation, 40);
    EXPECT_EQ(arena::challengePrice(weakest), 5);
    EXPECT_GT(arena::challengePrice(INT_MAX), arena::challengePrice(1000));
    // Rank 1000 still belongs to its band and 1001 begins the last, which has no lower end here.
    for (const auto& [rank, pack] :
         {std::pair{1, 140123}, {1000, 140113}, {1001, 140112}, {100'000, 140112}})
        EXPECT_EQ(arena::weekBandOf(gameConfig(), rank)->number("itemId"), pack) << rank;
}

TEST_F(SessionTest, TheArenaOpensInLastPlaceWithTheWinOfItsStage)
{
    ArenaPlayer player(addPlayer("มะลิ"));
    changeRole(player.client, [](role::RoleInfo& info) {
        info.level = 60;
        info.passedFubens = {{10012, 3}};
    });
    player.client.net.sendProtocol(CJJCFighterInfo{.num = 1});
    awaitEcho(player.client);
    // Before the stage is won the request brings base info but no list, and the rank is 0.
    EXPECT_FALSE(player.hasHeard("SJJCFighterInfo"));
    EXPECT_EQ(player.last<SJJCBaseInfo>().challengeNum, 15);
    EXPECT_EQ(player.info().rank, 0);

    FightingClient fights(player.client);
    // The fight moves on only when its frames are run, so the waiting loop has to run them.
    alsoPoll = [&] { fights.frame(); };
    player.client.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10101});
    until([&] { return fights.outcome.has_value(); });
    EXPECT_EQ(player.info().rank, 301);
}

TEST_F(Arena, EachSectionHasFiveOfItsOwnWhoStayUntilTheFullHour)
{
    const struct {
        int level;
        // Ranges for sections 1 to 3. Near the ends they are squeezed into levels 1 to 100, so a
        // player of level 150 meets at most 100.
        std::pair<int, int> levels[3];
    } cases[] = {
        {40, {{36, 38}, {39, 41}, {42, 44}}},
        {1, {{1, 2}, {2, 4}, {4, 5}}},
        {150, {{96, 97}, {97, 99}, {99, 100}}},
    };
    for (const auto& [level, levels] : cases) {
        setLevel(mali, level);
        // A list stays as it is when the level changes, so the hour has to pass before opponents
        // of the new level appear.
        passTime(kHour);
        std::set<protocols::RoleId> ids;
        for (int num = 1; num <= 3; ++num)
            for (const Opponent& opponent : section(mali, num)) {
                ids.insert(opponent.roleId);
                EXPECT_GE(opponent.level, levels[num - 1].first) << level;
                EXPECT_LE(opponent.level, levels[num - 1].second) << level;
                EXPECT_TRUE(gameConfig()["citemcoat"].row(opponent.coatId));
                EXPECT_GT(opponent.winRate, 100);
            }
        // Five in each of three sections, with nobody listed twice.
        EXPECT_EQ(ids.size(), 15u) << level;
    }

    const SJJCFighterInfo listed = mali.last<SJJCFighterInfo>();
    EXPECT_EQ(listed.nextUpdateTime, server.now() + kHour);
    // One second short of the hour: the list must come back from the save byte for byte. The next
    // second replaces it, and its opponents can no longer be fought.
    restartAfter(kHour - 1);
    section(mali, 3);
    EXPECT_EQ(protocols::encodeBody(mali.last<SJJCFighterInfo>()), protocols::encodeBody(listed));
    passTime(1);
    expectRefused(mali, CJJCFight{.roleId = listed.fighterList.front().roleId});
}

TEST_F(Arena, ASaveWithFightPowersOfAnOlderRuleIsRatedAnew)
{
    const std::vector<Opponent> listed = section(mali, 2);
    const role::RoleInfo before = mali.info();
    server->act([&](server::Game& game) {
        for (const protocols::RoleId id : game.roles.ids()) {
            // Puts wrong figures into the roles and into the list of opponents, which keeps its
            // own copy of the fight power. Both are saved, because the restart reads them from
            // there.
            game.roles[id].info.fightPower = 1;
            game.roles[id].info.mainHeroSkills.clear();
            game.roles.save(game.roles[id]);
        }
        // This is a copy, so the changes count only once it is saved below.
        auto state = game.states.of<server::ArenaState>(mali.id());
        for (server::ListedOpponent& opponent : state.opponents)
            opponent.fightPower = 1;
        game.states.save(mali.id(), state);
    });
    restartAfter(0);

    EXPECT_EQ(mali.info().fightPower, before.fightPower);
    EXPECT_EQ(mali.info().mainHeroSkills, before.mainHeroSkills);
    EXPECT_EQ(section(mali, 2).at(0).fightPower, listed.at(0).fightPower);
}

TEST_F(Arena, TwoPlayersFightAndBothSeeTheOutcome)
{
    ArenaPlayer chaba(addPlayer("ชบา"));
    setLevel(mali, 1, 1);
    setLevel(chaba, 100, 49);
    ASSERT_EQ(section(chaba, 1).front().name, "มะลิ") << "players come first, however far away";

    mali.heard.clear();
    ask(chaba, CJJCFight{.roleId = mali.id()});
    awaitEcho(mali.client);
    // The order is part of the check: the role comes first, the fight is sent whole, and the
    // arena's answer and the changed list follow it.
    EXPECT_THAT(chaba.heard,
                ElementsAre("SRoleInfo", "SStartFight", "SStartBureau", "SPVPFightAward",
                            "SEndFight", "SJJCFight", "SJJCFighterInfo"));
    EXPECT_EQ(chaba.last<SJJCFighterInfo>().fighterList.front().rank, 302);
    EXPECT_EQ(chaba.last<fight::SStartFight>().fightType, fight::FIGHT_TYPE_JJC);
    EXPECT_FALSE(chaba.last<fight::SStartFight>().isManualFight);
    const auto award = chaba.last<fight::SPVPFightAward>();
    // The rank of 302 is the one held before the fight; the answer below gives 301, the place
    // taken from the loser. Honour rises from 49 by 2, which also turns 20001 into 20002.
    EXPECT_EQ(award.fields(), std::tuple(302, 1, 49, 2, 0, 70, 20001, 20002));
    const auto answer = chaba.last<SJJCFight>();
    EXPECT_EQ(answer.fields(), std::tuple(mali.id(), true, 301, -1));
    EXPECT_EQ(chaba.info().reputation, 70);
    EXPECT_EQ(chaba.info().winRate, 100);
    const auto bureau = protocols::encodeBody(chaba.last<fight::SStartBureau>());

    EXPECT_THAT(mali.heard, ElementsAre("SRoleInfo", "SJJCBaseInfo"));
    EXPECT_TRUE(mali.last<SJJCBaseInfo>().newReport);
    EXPECT_EQ(section(chaba, 1).front().status, 1);
    expectRefused(chaba, CJJCFight{.roleId = mali.id()});
    EXPECT_EQ(base(chaba).challengeNum, 14);

    // A request of the defender's own must not bring its old rank back.
    ask(mali, CBuyChallenge{});
    EXPECT_EQ(mali.info().rank, 302);
    // It had one point to lose, and honour does not go below 0.
    EXPECT_EQ(mali.info().honour, 0);

    const FightRecord defence = records(mali).at(0);
    EXPECT_EQ(defence.fields(),
              std::tuple(chaba.id(), "ชบา", server.now(), false, JJCRECORD_TYPE_UNDER, 1,
                         defence.reportId, false, false));
    EXPECT_FALSE(base(mali).newReport);
    ask(mali, fight::CFightReport{.uuid = defence.reportId});
    EXPECT_TRUE(mali.hasHeard("SStartFightReport"));
    // The report replays the bureau that was stored, so the defender sees the same bytes as the
    // attacker did.
    EXPECT_EQ(protocols::encodeBody(mali.last<fight::SStartBureau>()), bureau);

    // A loss: no honour to lose, the bonus for a stronger opponent, and the ranks stay.
    ASSERT_EQ(section(mali, 3).front().roleId, chaba.id());
    ask(mali, CJJCFight{.roleId = chaba.id()});
    const auto loss = mali.last<fight::SPVPFightAward>();
    EXPECT_EQ(loss.fields(), std::tuple(302, 0, 0, 0, 0, 32, 20001, 20001));
    EXPECT_EQ(mali.last<SJJCFight>().changeHonor, -2);
    const Opponent victor = section(mali, 3).front();
    // The list gives the win rate on a finer scale than the role: 10000 here, where an unbeaten
    // role above has 100.
    EXPECT_EQ(std::tuple(victor.status, victor.honor, victor.winRate), std::tuple(2, 53, 10000));

    // Who is listed by the other reads the true rank and honour without asking.
    awaitEcho(chaba.client);
    EXPECT_EQ(chaba.last<SJJCFighterInfo>().fighterList.front().honor, 0);

    // A win over someone who is placed worse moves neither.
    ask(chaba, CUpdateJJCFighter{.num = 1});
    ask(chaba, CJJCFight{.roleId = mali.id()});
    awaitEcho(mali.client);
    EXPECT_TRUE(chaba.last<SJJCFight>().result);
    EXPECT_EQ(std::pair(chaba.info().rank, mali.info().rank), std::pair(301, 302));
}

TEST_F(Arena, AReportIsGivenOnlyToThoseWhoFoughtIt)
{
    ArenaPlayer chaba(addPlayer("ชบา"));
    ArenaPlayer stranger(addPlayer("ราตรี"));
    setLevel(mali, 1, 0);
    setLevel(chaba, 100, 0);
    section(chaba, 1);
    ask(chaba, CJJCFight{.roleId = mali.id()});
    const fight::CFightReport request{.uuid = records(mali).at(0).reportId};
    const auto expectAnswers = [&] {
        for (ArenaPlayer* player : {&mali, &chaba, &stranger}) {
            ask(*player, request);
            // The stranger asks with a valid id, so knowing the id of a report is not enough to
            // get it.
            EXPECT_EQ(player->hasHeard("SStartFightReport"), player != &stranger);
        }
    };
    expectAnswers();

    // As in a save from before reports named their fighters.
    server->act([](server::Game& game) {
        // With both columns at 0 they can no longer name the fighters, yet the same three answers
        // are expected.
        game.database.execute("UPDATE reports SET attackerId = 0, defenderId = 0");
    });
    expectAnswers();
}

TEST_F(Arena, ALostDefenceIsAvengedOnceAndOnlyTheFirstOfADayIsFree)
{
    ArenaPlayer chaba(addPlayer("ชบา"));
    setLevel(mali, 1);
    setLevel(chaba, 100);
    const auto attack = [&](int times) {
        while (times-- > 0) {
            ask(chaba, CBuyChallenge{});
            // The new list makes the same opponent open to attack again, and the bought challenge
            // keeps the day from running out.
            ask(chaba, CUpdateJJCFighter{.num = 1});
            ask(chaba, CJJCFight{.roleId = mali.id()});
        }
        awaitEcho(mali.client);
    };
    attack(1);
    expectRefused(mali, CRevenge{.index = 1}); // no list has been sent
    // Makes 21 lost defences, of which the list keeps the latest 20.
    attack(20);
    const auto sent = records(mali);
    ASSERT_EQ(sent.size(), 20u);

    attack(1); // pushes the first record out, and every other one place down
    // An index counts from 1 in the list last sent, not in the records as they stand now. Index 1
    // names the record just pushed out, and 0 and 21 lie outside.
    for (const int index : {0, 1, 21})
        expectRefused(mali, CRevenge{.index = index});
    // The free revenge of the day: neither the yuanbao nor the number of challenges changes.
    ask(mali, CRevenge{.index = 20});
    EXPECT_THAT(mali.heard, ElementsAre("SRoleInfo", "SStartFight", "SStartBureau",
                                        "SPVPFightAward", "SEndFight", "SRevenge", "SJJCBaseInfo"));
    EXPECT_EQ(mali.last<SJJCBaseInfo>().challengeNum, 15);
    EXPECT_EQ(mali.info().yuanbao, 20'000);
    expectRefused(mali, CRevenge{.index = 20});
    // Revenge would cost now, but the player was shown a free one, so it is refused instead of
    // charged.
    expectRefused(mali, CRevenge{.index = 19}); // this list still calls it free

    const auto after = records(mali);
    // Two records have been pushed out since, by the last attack and by the revenge itself, so
    // place 19 has become 17.
    EXPECT_EQ(after[17].reportId, sent[19].reportId);
    EXPECT_TRUE(after[17].revenge);
    EXPECT_TRUE(after[18].costRevenge);
    EXPECT_EQ(after[19].recordType, JJCRECORD_TYPE_REVENGE);
    // Index 20 now names the revenge, which is not a lost defence.
    expectRefused(mali, CRevenge{.index = 20});

    changeRole(mali.client, [](role::RoleInfo& info) { info.yuanbao = 9; });
    // Costs 5 of the 9, and the 4 that remain do not pay for another until midnight makes one free
    // again.
    ask(mali, CRevenge{.index = 19});
    EXPECT_EQ(mali.last<role::SYuanbao>().num, 4);
    expectRefused(mali, CRevenge{.index = 17});
    passTime(kUntilMidnight);
    ask(mali, CRevenge{.index = 17});
    EXPECT_TRUE(mali.hasHeard("SRevenge"));
}

TEST_F(Arena, ALonePlayerUsesUpTheDayIsAttackedAndHeadsTheStreaks)
{
    setLevel(mali, 1);
    std::vector<Opponent> opponents;
    for (int num = 1; num <= 3; ++num)
        std::ranges::copy(section(mali, num), std::back_inserter(opponents));
    // Raised only after the lists were made. They stay until the hour, so level 150 meets
    // opponents chosen for level 1 and wins each fight.
    setLevel(mali, 150);
    for (const Opponent& opponent : opponents)
        ask(mali, CJJCFight{.roleId = opponent.roleId});

    const auto fought = records(mali);
    ASSERT_EQ(fought.size(), 18u);
    // After every fifth attack someone attacks the player, which puts such records at places 5, 11
    // and 17, and makes 18 of 15 challenges.
    for (std::size_t place = 0; place < fought.size(); ++place)
        EXPECT_EQ(fought[place].recordType == JJCRECORD_TYPE_UNDER, place % 6 == 5) << place;
    const SJJCBaseInfo day = base(mali);
    // The day began with 98 wins. The 15 attacks add to the wins and the streak, while the three
    // defences count toward neither.
    EXPECT_EQ(std::tuple(day.challengeNum, day.winNum, day.curWinStreak, day.maxWinStreak),
              std::tuple(0, 98 + 15, 15, 15));

    ask(mali, CUpdateJJCFighter{.num = 1});
    const auto next = mali.last<SUpdateJJCFighter>().fighterList.at(0).roleId;
    // The opponent is newly listed, so the lack of challenges is the reason. The same request
    // succeeds once one is bought.
    expectRefused(mali, CJJCFight{.roleId = next});
    ask(mali, CBuyChallenge{});
    ask(mali, CJJCFight{.roleId = next});
    ASSERT_TRUE(mali.last<SJJCFight>().result);

    // Asks for far more than the ten entries that come back.
    ask(mali, ranklist::CRanklist{ranklist::WinStreakRankList, 1, 5000});
    const auto ranking = mali.last<ranklist::SRanklist>().content;
    ASSERT_EQ(ranking.size(), 10u);
    EXPECT_EQ(ranking[0].fields(), std::tuple("มะลิ", 150, 16, 20001));
    EXPECT_TRUE(std::ranges::is_sorted(ranking, std::greater(), &ranklist::Entry::value0));
}

TEST_F(Arena, PricesRiseUntilMidnightAndWhatCannotBeHadChangesNothing)
{
    // The comma makes the request run first, since last only reads what has arrived.
    const auto next = (section(mali, 2), mali.last<SJJCFighterInfo>().nextUpdateTime);
    for (int time = 0; time < 2; ++time) {
        ask(mali, CUpdateJJCFighter{.num = 2});
        ask(mali, CBuyChallenge{});
    }
    EXPECT_THAT(mali.heard, ElementsAre("SRoleInfo", "SYuanbao", "SBuyChallenge"));
    EXPECT_EQ(mali.last<SBuyChallenge>().challengeNum, 17);
    EXPECT_EQ(mali.last<SUpdateJJCFighter>().nextFlashPrice, 15);
    // Refreshing and buying have separate prices, each 5 the first time and 10 the second.
    EXPECT_EQ(mali.info().yuanbao, 20'000 - 2 * (5 + 10));
    section(mali, 2);
    // Paying for a new list does not put off the free one at the full hour.
    EXPECT_EQ(mali.last<SJJCFighterInfo>().nextUpdateTime, next);

    for (const int num : {0, 6, INT_MIN, INT_MAX}) {
        expectRefused(mali, CJJCFighterInfo{.num = num});
        expectRefused(mali, CUpdateJJCFighter{.num = num});
        expectRefused(mali, CGetDailyWinReward{.num = num});
    }
    // The player's own id, one that is not in the list, and the largest possible.
    for (const protocols::RoleId stranger : {mali.id(), mali.id() + 1, ~protocols::RoleId()})
        expectRefused(mali, CJJCFight{.roleId = stranger});
    expectRefused(mali, CGetWeeklyReward{});
    setLevel(mali, 39);
    expectRefused(mali, CPropertyUp{});
    setLevel(mali, 40);
    // The third purchase of either kind costs 15, so 14 is one short.
    changeRole(mali.client, [](role::RoleInfo& info) { info.yuanbao = 14; });
    expectRefused(mali, CPropertyUp{});
    expectRefused(mali, CBuyChallenge{});
    expectRefused(mali, CUpdateJJCFighter{.num = 1});

    passTime(kUntilMidnight - 1);
    EXPECT_EQ(base(mali).challengeNum, 17);
    passTime(1);
    // Pushed at midnight without a request: the bought challenges, the raised price and the wins
    // of the day are all gone.
    const SJJCBaseInfo pushed = mali.last<SJJCBaseInfo>();
    EXPECT_EQ(std::tuple(pushed.challengeNum, pushed.flashPrice, pushed.winNum),
              std::tuple(15, 5, 0));
    ask(mali, CBuyChallenge{});
    restartAfter(60);
    EXPECT_EQ(base(mali).challengeNum, 16) << "a day begins once";
    // Three days away bring the usual 15, neither adding up nor keeping the extra challenge.
    restartAfter(3 * kDay);
    EXPECT_EQ(base(mali).challengeNum, 15);
}

TEST_F(Arena, ABoostActsInAttackAndDefenceUntilAnHourAfterTheLastPurchase)
{
    ArenaPlayer chaba(addPlayer("ชบา"));
    // Renews section 2 and fights, then returns the hero from the side asked for, so that one
    // player can be compared both as attacker and as defender.
    const auto heroOf = [&](ArenaPlayer& attacker, ArenaPlayer& defender, bool isActive) {
        ask(attacker, CUpdateJJCFighter{.num = 2});
        ask(attacker, CJJCFight{.roleId = defender.id()});
        const auto bureau = attacker.last<fight::SStartBureau>();
        return isActive ? bureau.activeFighterInfo : bureau.passiveFighterInfo;
    };
    const fight::FighterDetail plain = heroOf(mali, chaba, true);

    const int balance = mali.info().yuanbao;
    for (int bought = 0; bought < 10; ++bought) {
        // Ten steps of ten minutes take longer than an hour, so the first boosts would have run
        // out if each purchase did not start the hour again.
        passTime(600);
        ask(mali, CPropertyUp{});
    }
    EXPECT_EQ(mali.info().yuanbao, balance - 1000);
    expectRefused(mali, CPropertyUp{});

    passTime(kHour - 1);
    EXPECT_EQ(base(mali).proAddTime, 1);
    for (const auto& boosted : {heroOf(mali, chaba, true), heroOf(chaba, mali, false)}) {
        // Ten purchases make a fifth more, which is the most one can have, as the refusal of the
        // eleventh shows.
        EXPECT_EQ(boosted.hpMax, plain.hpMax * 12 / 10);
        EXPECT_EQ(boosted.attackLow, plain.attackLow * 12 / 10);
    }
    passTime(1);
    EXPECT_TRUE(mali.hasHeard("SJJCBaseInfo"));
    EXPECT_EQ(mali.last<SJJCBaseInfo>().proAddNum, 0);

    ask(mali, CPropertyUp{});
    mali.client.net.close();
    awaitEcho(chaba.client);
    // Goes to the server directly, because the helper would wait for an echo from the client that
    // was just closed.
    server.passTime(kHour);
    EXPECT_EQ(heroOf(chaba, mali, false).hpMax, plain.hpMax) << "it also ends while one is away";
}

TEST_F(Arena, ADailyRewardIsGivenOnceAndWaitsForRoomInTheBag)
{
    expectRefused(mali, CGetDailyWinReward{.num = 2}); // 98 wins
    const Opponent opponent = section(mali, 1).front();
    setLevel(mali, 150);
    ask(mali, CJJCFight{.roleId = opponent.roleId});

    changeRole(mali.client, [](role::RoleInfo& info) { info.items.assign(800, {1, 10001, 1}); });
    // The refusal leaves the reward unclaimed, so it can be fetched once there is room.
    expectRefused(mali, CGetDailyWinReward{.num = 2}, PKG_FULL);
    changeRole(mali.client, [](role::RoleInfo& info) { info.items.clear(); });
    for (const int num : {2, 5})
        ask(mali, CGetDailyWinReward{.num = num});
    // Reward num sets bit num - 1, so 2 and 5 give the second and the fifth bit from the right.
    EXPECT_EQ(mali.last<SGetDailyWinReward>().winReward, 0b10010);
    restartAfter(0);
    expectRefused(mali, CGetDailyWinReward{.num = 2});
    EXPECT_EQ(mali.info().items.at(0).fields(), std::tuple(1u, 160002, 2));
}

TEST_F(Arena, AWeekIsSettledOnceByTheRankAtItsEnd)
{
    const auto setRank = [&](int rank) {
        changeRole(mali.client, [&](role::RoleInfo& info) { info.rank = rank; });
    };
    passTime(kUntilWeekEnd - 1);
    EXPECT_FALSE(base(mali).getWeekReward);
    passTime(1);
    EXPECT_TRUE(mali.last<SJJCBaseInfo>().getWeekReward);

    // Changed after the week has ended, so the reward must still go by 301, the rank noted at that
    // moment.
    setRank(1);
    restartAfter(kDay);
    EXPECT_EQ(base(mali).WeekRewardRank, 301);
    const int reputation = mali.info().reputation;
    const auto money = mali.info().money;
    ask(mali, CGetWeeklyReward{});
    // The pack belongs to rank 301. Its contents are read from the gift table, so the check
    // follows the table if the amounts change.
    EXPECT_EQ(mali.last<SGetWeeklyReward>().giftId, 140114);
    const cfg::Row& pack = *gameConfig()["citemgift"].row(140114);
    EXPECT_EQ(mali.info().reputation, reputation + pack.number("reputation"));
    EXPECT_EQ(mali.info().money, money + pack.number("money"));
    restartAfter(0);
    expectRefused(mali, CGetWeeklyReward{});

    // An unclaimed reward is replaced, and weeks of downtime bring one.
    passTime(7 * kDay);
    setRank(2);
    restartAfter(30 * kDay);
    // The reward for rank 301 was still waiting. It has given way to the one for rank 2, and the
    // weeks spent offline leave nothing more to fetch.
    ask(mali, CGetWeeklyReward{});
    EXPECT_EQ(mali.last<SGetWeeklyReward>().giftId, 140122);
    expectRefused(mali, CGetWeeklyReward{});
}

} // namespace
