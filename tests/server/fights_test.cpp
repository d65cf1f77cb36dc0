#include "base/log.h"
#include "battle/figures/figures.h"
#include "cfg/enums.h"
#include "fighting_client.h"
#include "server/awards.h"
#include "server/teams.h"
#include "support/files/game_config.h"
#include "support/session/session_test.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using Outcome = FightingClient::Outcome;

class ServerFights : public SessionTest {
protected:
    ServerFights()
    {
        alsoPoll = [this] { fights.frame(); };
        client.net.addObserver<fuben::SResultCode>(
            [this](const fuben::SResultCode& code) { refusal = code.result; });
        registerGuest(client);
        createRole(client, "มะลิ");
        until([&] { return fights.outcome.has_value(); });
    }

    void enterStage(int fubenId)
    {
        fights.outcome.reset();
        refusal.reset();
        client.net.sendProtocol(fuben::CEnterFuben{.fubenId = fubenId});
        until([&] { return fights.outcome || refusal; });
    }

    const role::RoleInfo& info() { return client.role.getSelf().getInfo(); }

    const LogCapture log;
    BareClient& client = addClient();
    FightingClient fights{client};
    std::optional<fuben::ResultCode> refusal;
};

TEST_F(ServerFights, TheShowFightIsPlayedBeforeTheWorldAndCostsNothing)
{
    EXPECT_EQ(fights.outcome, Outcome::Ended);
    EXPECT_TRUE(fights.data().isGuide);
    EXPECT_EQ(fights.data().fightResult, fight::FIGHT_RESULT_ACTIVE_WIN);
    EXPECT_EQ(fights.data().passiveFighters.size(), 2u);

    leaveShowFight(client);
    EXPECT_EQ(info().level, 1);
    EXPECT_EQ(info().energy, role::kFullEnergy);
    EXPECT_TRUE(gameConfig()["cjjcmilitaryrank"].row(info().militaryRank));
    EXPECT_THAT(log.problems(), testing::IsEmpty());
}

// The guide's lesson waits until the player has tapped a button of either kind.
TEST(ShowFight, EveryStartingHeroBringsAManualAndAnUltimateSkill)
{
    const cfg::Config& config = gameConfig();
    for (const cfg::Row* offer : config["cinitrole"].rows()) {
        const battle::Team team = server::showTeam(config, {.mainHeroId = offer->number("coatId")});
        ASSERT_EQ(team.size(), 1u) << offer->where();
        std::vector<int> points;
        for (const int skill : team.front().detailInfo.carriedSkill)
            points.push_back(config["cskill"].row(skill)->number("triggerPoint"));
        EXPECT_THAT(points, testing::IsSupersetOf(
                                {cfg::CSkillTriggerPoint::MANUAL, cfg::CSkillTriggerPoint::UNIQUE}))
            << offer->where();
    }
}

TEST_F(ServerFights, AWonStagePaysAndOpensTheNextUntilTheEnergyIsSpent)
{
    leaveShowFight(client);
    enterStage(10002);
    EXPECT_EQ(refusal, fuben::FUBEN_NOT_OPEN);

    int energy = 0;
    while (!info().starsIn(10001)) {
        energy = info().energy;
        enterStage(10001);
    }
    until([&] { return fights.data().fightAward.has_value(); });
    EXPECT_EQ(fights.data().fightAward->exp, 25);
    EXPECT_EQ(info().money, 50);
    EXPECT_EQ(info().level, 2);
    EXPECT_EQ(info().exp, 1);
    EXPECT_EQ(info().energy, energy) << "the new level gives what the stage has cost";

    do
        enterStage(10002);
    while (!refusal);
    EXPECT_EQ(refusal, fuben::FUBEN_NO_ENERGY);
    EXPECT_GE(info().energy, 0);
    EXPECT_GT(info().items.size(), 1u);

    for (const int stars : {3, 1}) {
        server->act([&](server::Game& game) {
            server::FightRecord fight;
            server::awardStage(game, game.roles[client.role.getSelf().getId()],
                               *gameConfig()["cfuben"].row(10001), stars, fight);
        });
        awaitEcho(client);
        EXPECT_EQ(info().starsIn(10001), 3) << "a worse win takes none away";
    }
    EXPECT_THAT(log.problems(), testing::IsEmpty());
}

TEST_F(ServerFights, TheFirstCardIsFreeAndEachFurtherOneIsPaidAndGivenOnce)
{
    leaveShowFight(client);
    changeRole(client, [](role::RoleInfo& role) {
        role.level = 60;
        role.yuanbao = 35;
        role.passedFubens = {{10012, 3}};
    });
    int turned = 0;
    client.net.registerProtoHandler<fuben::SYBTurnCard>([&](const auto&) { ++turned; });
    const auto flip = [&] {
        refusal.reset();
        client.net.sendProtocol(fuben::CYBTurnCard{});
        awaitEcho(client);
        return refusal;
    };
    const auto held = [&] {
        std::multiset<int> ids;
        for (const role::Item& item : info().items)
            for (int piece = 0; piece < item.num; ++piece)
                ids.insert(item.itemId);
        return ids;
    };
    EXPECT_EQ(flip(), fuben::REFUSED);

    enterStage(10013);
    awaitEcho(client);
    const fight::SFightAward award = fights.data().fightAward.value();
    ASSERT_EQ(award.cardItemIds.size(), 4u);
    auto expected = held();
    EXPECT_TRUE(expected.contains(award.cardItemIds[0]));
    EXPECT_EQ(expected.size(), 2 + award.itemIds.size()) << "the hero, one card and the drop";
    EXPECT_EQ(fights.data().dropYuanbao.value().itemList, std::vector{140002});
    EXPECT_EQ(info().yuanbao, 45);

    EXPECT_EQ(flip(), std::nullopt);
    EXPECT_EQ(flip(), std::nullopt);
    EXPECT_EQ(flip(), fuben::FUBEN_NO_YUANBAO);
    EXPECT_EQ(info().yuanbao, 45 - 10 - 20);
    changeRole(client, [](role::RoleInfo& role) { role.yuanbao = 500; });
    EXPECT_EQ(flip(), std::nullopt);
    EXPECT_EQ(flip(), fuben::REFUSED);

    expected.insert(award.cardItemIds.begin() + 1, award.cardItemIds.end());
    EXPECT_EQ(held(), expected);
    EXPECT_EQ(info().yuanbao, 500 - 40);
    EXPECT_EQ(turned, 3);
}

TEST_F(ServerFights, OnlyTheFirstWinHelpsAPlayerToCatchUpWithTheStory)
{
    leaveShowFight(client);
    const auto expOfAWin = [&] {
        do {
            changeRole(client, [](role::RoleInfo& role) {
                role.level = 50;
                role.exp = 0;
                role.energy = role::kFullEnergy;
            });
            enterStage(10701);
            awaitEcho(client);
        } while (!refusal && !fights.data().fightAward);
        EXPECT_EQ(info().exp, fights.data().fightAward.value().exp);
        return info().exp;
    };
    changeRole(client, [](role::RoleInfo& role) { role.passedFubens = {{10630, 3}}; });
    EXPECT_GT(expOfAWin(), 30'000);
    EXPECT_EQ(expOfAWin(), 350);
}

TEST_F(ServerFights, StagesWithoutAScreenAreFoughtEachWithItsOwnType)
{
    leaveShowFight(client);
    const std::pair<int, fight::FightType> cases[] = {
        {15040, fight::FIGHT_TYPE_GUILD_FUBEN}, {15540, fight::FIGHT_TYPE_GUILD_FUBEN},
        {17236, fight::FIGHT_TYPE_TRIAL_FB},    {18755, fight::FIGHT_TYPE_FUBEN},
        {19108, fight::FIGHT_TYPE_MAGIC_ARRAY},
    };
    for (const auto& [id, type] : cases) {
        const cfg::Row& stage = *gameConfig()["cfuben"].row(id);
        fights.outcome.reset();
        ASSERT_TRUE(
            server.startFight(client.role.getSelf().getId(),
                              {.type = battle::fightTypeOf(stage), .isLive = true, .resId = id}));
        until([&] { return fights.outcome.has_value(); });
        EXPECT_EQ(fights.outcome, Outcome::Ended) << id;
        EXPECT_EQ(fights.data().fightType, type) << id;
        EXPECT_EQ(fights.data().passiveFighters.size(), stage.numbers("monsterId").size()) << id;
    }
    EXPECT_THAT(log.problems(), testing::IsEmpty());
}

TEST_F(ServerFights, AMilitaryRankRaisesWhatAStageGives)
{
    leaveShowFight(client);
    changeRole(client, [](role::RoleInfo& role) {
        role.level = 60;
        role.militaryRank = 20008;
    });
    enterStage(10001);
    awaitEcho(client);
    EXPECT_EQ(fights.data().fightAward.value().money, 51);
    EXPECT_EQ(info().money, 51);
}

TEST(PlayerTeam, GemsStonesAndMilitaryRankShowAndAct)
{
    const auto heroWith = [](std::vector<role::Item> items, int militaryRank) {
        items.push_back({.itemId = 31001, .num = 1});
        for (int card = 20001;; ++card) // the first hero who can hold that weapon
            if (gameConfig()["citemcoat"].row(card)->number("weaponType") ==
                gameConfig()["citemequip"].row(31001)->number("weaponType"))
                return server::playerTeam(gameConfig(), {.level = 20,
                                                         .militaryRank = militaryRank,
                                                         .mainHeroId = card,
                                                         .items = items})
                    .front();
    };
    const battle::Contender plain = heroWith({}, 20001);

    // An amethyst fits no weapon, and of five rubies the best three are taken: 47, 47 and 31.
    const battle::Contender set = heroWith({{1, 80010, 1}, {2, 80601, 3}, {3, 80602, 2}}, 20001);
    EXPECT_THAT(set.pubInfo.modelInfo.weaponInlaidStones,
                testing::ElementsAre(80602, 80602, 80601));
    EXPECT_EQ(set.detailInfo.attackLow, plain.detailInfo.attackLow + 125);

    const battle::Contender glowing = heroWith({{1, 10002, 27}}, 20001);
    EXPECT_EQ(glowing.pubInfo.modelInfo.weaponStrengthLevel, 6);
    EXPECT_GT(glowing.detailInfo.attackLow, plain.detailInfo.attackLow);

    const battle::Contender marshal = heroWith({}, 20008);
    EXPECT_EQ(marshal.detailInfo.hpMax, plain.detailInfo.hpMax * 107 / 100);
    EXPECT_EQ(marshal.detailInfo.hit, plain.detailInfo.hit + 70);
}

TEST_F(ServerFights, AnOrderedFightOfAnyTypeEndsWithTheAwardsOfItsOrder)
{
    leaveShowFight(client);
    const auto id = client.role.getSelf().getId();
    std::vector<std::string_view> heard;
    const auto listen = [&]<class... Messages>(const Messages&...) {
        (client.net.addObserver<Messages>(
             [&](const Messages&) { heard.push_back(Messages::getName()); }),
         ...);
    };
    listen(fight::SStartFightReport{}, fight::SEndFight{}, role::SDropYuanbao{},
           fight::SPVPFightAward{}, fight::SFightAward{}, fight::SInvalidFightReport{});
    server::FightOrder order{.isLive = true,
                             .resId = 10208,
                             .dropYuanbao = role::SDropYuanbao{},
                             .pvpAward = fight::SPVPFightAward{},
                             .award = fight::SFightAward{.money = 7}};
    // Whoever has the end asks for nothing again, so it comes last.
    const auto awardsAndEnd =
        testing::ElementsAre("SDropYuanbao", "SPVPFightAward", "SFightAward", "SEndFight");

    for (int type = fight::FIGHT_TYPE_PVE; type <= fight::FIGHT_TYPE_FIRST_GUILD; ++type) {
        order.type = fight::FightType(type);
        fights.outcome.reset();
        ASSERT_TRUE(server.startFight(id, order));
        until([&] { return fights.outcome.has_value(); });
        awaitEcho(client);
        EXPECT_EQ(fights.data().fightType, type);
        EXPECT_THAT(std::exchange(heard, {}), awardsAndEnd) << type;
    }
    EXPECT_EQ(info().money, 0);

    // A computed one can be watched again for a week.
    client.net.registerProtoHandler<fight::SStartFight>([](const fight::SStartFight&) {});
    order.isLive = false;
    const fight::ReportId report = server.startFight(id, order).value();
    awaitEcho(client);
    EXPECT_THAT(std::exchange(heard, {}), awardsAndEnd);
    for (const int wait : {7 * 24 * 3600 - 1, 1}) {
        server.passTime(wait);
        client.net.sendProtocol(fight::CFightReport{.uuid = report});
        awaitEcho(client);
    }
    EXPECT_THAT(heard,
                testing::ElementsAre("SStartFightReport", "SEndFight", "SInvalidFightReport"));
}

TEST_F(ServerFights, AStagesReportIsComputedAndStreamedTheSameEachTime)
{
    leaveShowFight(client);
    std::vector<std::string> stream;
    const auto note = [&]<class... Messages>(const Messages&...) {
        (client.net.registerProtoHandler<Messages>([&](const Messages& message) {
            stream.push_back(std::string(message.getName()) + protocols::encodeBody(message));
        }),
         ...);
    };
    note(fight::SStartFightReport{}, fight::SStartFight{}, fight::SStartBureau{},
         fight::SkillToTarget{}, fight::FighterDead{}, fight::SEndFight{}, fight::SEndFightReport{},
         fight::SInvalidFubenReport{}, fight::SInvalidFightReport{});
    const auto answerTo = [&](const auto& request) {
        stream.clear();
        client.net.sendProtocol(request);
        until([&] {
            return !stream.empty() && stream.back().find("Report") != std::string::npos &&
                   !stream.back().starts_with("SStart");
        });
        return stream;
    };

    using testing::StartsWith;
    const auto report = answerTo(fight::CFubenFightReport{.fubenId = 10208});
    ASSERT_GT(report.size(), 10u);
    EXPECT_THAT(report[0], StartsWith("SStartFightReport"));
    EXPECT_THAT(report[2], StartsWith("SStartBureau"));
    EXPECT_THAT(report, Contains(StartsWith("FighterDead")));
    EXPECT_EQ(answerTo(fight::CFightReport{.uuid = 10208}), report);
    for (const int hardest : {11466, 11545, 11560})
        EXPECT_GT(answerTo(fight::CFubenFightReport{.fubenId = hardest}).size(), 10u) << hardest;

    int ofTheStagesLevel = 0;
    client.net.addObserver<fight::SStartFight>([&](const fight::SStartFight& start) {
        ofTheStagesLevel += start.activeFighters.back().level == start.passiveFighters.back().level;
    });
    for (int stage = 11001; stage <= 11010; ++stage)
        answerTo(fight::CFubenFightReport{.fubenId = stage});
    EXPECT_GT(ofTheStagesLevel, 5) << "most tutors are no stronger than the stage asks";

    EXPECT_THAT(answerTo(fight::CFubenFightReport{.fubenId = -1}),
                ElementsAre(StartsWith("SInvalidFubenReport")));
    EXPECT_THAT(answerTo(fight::CFightReport{.uuid = (1ull << 32) + 10208}),
                ElementsAre(StartsWith("SInvalidFightReport")));
}

} // namespace
