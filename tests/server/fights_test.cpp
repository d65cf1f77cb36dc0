#include "base/log.h"
#include "cfg/enums.h"
#include "fighting_client.h"
#include "server/teams.h"
#include "support/files/game_config.h"
#include "support/session/session_test.h"

#include <gmock/gmock.h>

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

    while (!info().starsIn(10001))
        enterStage(10001);
    until([&] { return fights.data().fightAward.has_value(); });
    EXPECT_EQ(fights.data().fightAward->exp, 25);
    EXPECT_EQ(info().money, 50);
    EXPECT_EQ(info().level, 2);
    EXPECT_EQ(info().exp, 1);

    do
        enterStage(10002);
    while (!refusal);
    EXPECT_EQ(refusal, fuben::FUBEN_NO_ENERGY);
    EXPECT_GE(info().energy, 0);
    EXPECT_GT(info().items.size(), 1u);
    EXPECT_THAT(log.problems(), testing::IsEmpty());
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

    EXPECT_THAT(answerTo(fight::CFubenFightReport{.fubenId = -1}),
                ElementsAre(StartsWith("SInvalidFubenReport")));
    EXPECT_THAT(answerTo(fight::CFightReport{.uuid = (1ull << 32) + 10208}),
                ElementsAre(StartsWith("SInvalidFightReport")));
}

} // namespace
