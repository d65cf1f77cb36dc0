#include "balance/win_rates.h"
#include "battle/figures/figures.h"
#include "journey.h"
#include "server/awards.h"
#include "server/chapters.h"
#include "server/progress.h"
#include "support/files/environment.h"

#include <fmt/format.h>

#include <sstream>

namespace {

// Holds what tools/balance promises against fights of the real client. NIMBREL_PAIRS names stages
// and starting heroes ("10316:5 10328:1") and NIMBREL_FIGHTS how often each is fought.
class LiveFights : public Journey {
protected:
    LiveFights() : Journey({.seed = 1}), mRoleId(launchAsPlayer())
    {
        tap("mBtnEnterGame");
        waitForCity();
        client().battleModule.setAutoMode(true);
        client().net.addObserver<fight::SEndFight>([this](const auto& end) { mEnd = end; });
    }

    // Makes the role anew and lets the server award it the road, up to that stage. The stages
    // beside the road are passed as soon as they are open and show no red, but give nothing.
    role::RoleInfo comeTo(const cfg::Row& stage, int cardId)
    {
        std::optional<role::RoleInfo> arrived;
        server->act([&](server::Game& game) {
            server::Role& role = game.roles[mRoleId];
            role.info = server::newRole(game, role.accountId, role.zoneId, role.info.name).info;
            giveHero(game, role, cardId);
            for (const cfg::Row* next : balance::storyRoad(game.config)) {
                passAside(game, role.info, stage.number("chapterId"));
                if (next->id() == stage.id() || role.info.starsIn(stage.id())) {
                    role.info.energy = role::kFullEnergy;
                    saveAndTell(game, role);
                    arrived = role.info;
                    return;
                }
                server::FightRecord fight;
                awardStage(game, role, *next, 3, fight);
            }
        });
        if (!arrived)
            throw std::runtime_error("its card is red to the end of the road");
        return *arrived;
    }

    static void passAside(const server::Game& game, role::RoleInfo& info, int chapterId)
    {
        for (const cfg::Row* stage : game.config["cfuben"].rows())
            if (stage->number("chapterId") == chapterId && !balance::isOnRoad(*stage) &&
                !info.starsIn(stage->id()) && info.fightPower >= stage->number("fighting") &&
                server::campaignOf(game, info).isFubenOpen(stage->id()))
                info.passedFubens.push_back({.fubenId = stage->id(), .starNum = 3});
    }

    bool winsLive(const cfg::Row& stage)
    {
        mEnd.reset();
        client().net.sendProtocol(fuben::CEnterFuben{.fubenId = stage.id()});
        waitUntil([&] { return mEnd.has_value(); }, 1500);
        client().battleModule.closeBattle();
        settle();
        return mEnd->result == fight::FIGHT_RESULT_ACTIVE_WIN;
    }

    const protocols::RoleId mRoleId;
    std::optional<fight::SEndFight> mEnd;
};

TEST_F(LiveFights, AreWonAsOftenAsBalanceSays)
{
    const cfg::Config& config = client().config;
    const battle::Rulebook rules(config);
    const auto visitors = balance::playJourneys(config, 10);
    const int fights = fromEnvironment("NIMBREL_FIGHTS", 1);
    const char* given = std::getenv("NIMBREL_PAIRS");
    std::istringstream pairs(given ? given : "10204:3 10328:5");
    char colon;
    for (int stageId, hero; pairs >> stageId >> colon >> hero;) {
        SCOPED_TRACE(fmt::format("stage {}, hero {}", stageId, hero));
        const cfg::Row& stage = *config["cfuben"].row(stageId);
        const int cardId = balance::kFirstStartingHero + hero - 1;

        // The five heroes stand in turn.
        constexpr int kFightsAVisitor = 50;
        battle::Dice dice(stageId);
        balance::Mean promised;
        int level = 0;
        for (std::size_t turn = hero - 1; turn < visitors.at(stageId).size();
             turn += balance::kStartingHeroes) {
            const balance::Visitor& visitor = visitors.at(stageId)[turn];
            level = visitor.level;
            for (int fight = 0; fight < kFightsAVisitor; ++fight)
                promised.add(balance::playStage({config, rules}, stage, visitor.hero,
                                                battle::stageTeam(config, stageId), dice.next())
                                 .end.starNum > 0);
        }

        int won = 0;
        for (int fight = 0; fight < fights; ++fight) {
            const role::RoleInfo role = comeTo(stage, cardId);
            // A lucky drop can bring a player beside the road a little earlier.
            EXPECT_NEAR(role.level, level, 1);
            won += winsLive(stage);
        }
        const double share = promised.value();
        fmt::print("stage {}, hero {}: {} of {} live fights won, {:.0f} % promised\n", stageId,
                   hero, won, fights, 100 * share);
        // Chance alone goes further in one case of 15,000, and never with a single fight.
        EXPECT_LE(std::abs(won - fights * share), 4 * std::sqrt(fights * share * (1 - share)) + 1);
    }
}

} // namespace
