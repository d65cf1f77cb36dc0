#include "balance/win_rates.h"
#include "base/strings.h"
#include "battle/figures/figures.h"
#include "journey.h"
#include "server/awards.h"
#include "server/chapters.h"
#include "server/progress.h"
#include "support/files/environment.h"

#include <fmt/format.h>

namespace {

struct Pair {
    const cfg::Row* stage;
    int hero; // from 1
};

// "10316:5 10328:1"
std::vector<Pair> parsePairs(const cfg::Config& config, std::string_view text)
{
    std::vector<Pair> pairs;
    for (const std::string_view pair : split(text, ' ')) {
        const auto numbers = split(pair, ':');
        const cfg::Row* stage = config["cfuben"].row(parseNumber(numbers.front()).value_or(0));
        const int hero = parseNumber(numbers.back()).value_or(0);
        if (numbers.size() != 2 || !stage || hero < 1 || hero > balance::kStartingHeroes)
            throw std::runtime_error(fmt::format("\"{}\" is no stage with a hero", pair));
        pairs.push_back({stage, hero});
    }
    return pairs;
}

// Holds what tools/balance promises against fights of the real client. NIMBREL_PAIRS names stages
// and starting heroes, and NIMBREL_FIGHTS how often each is fought. The usual pairs lose less
// than one fight in a thousand, so that a few can tell.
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
    const int fights = fromEnvironment("NIMBREL_FIGHTS", 3);
    const char* given = std::getenv("NIMBREL_PAIRS");
    for (const auto& [row, hero] : parsePairs(config, given ? given : "10105:2 10313:4")) {
        const cfg::Row& stage = *row;
        const int stageId = stage.id();
        SCOPED_TRACE(fmt::format("stage {}, hero {}", stageId, hero));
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
        // Chance alone goes further in one case of 600 at worst.
        EXPECT_LE(std::abs(won - fights * share), 4 * std::sqrt(fights * share * (1 - share)) + 1);
    }
}

} // namespace
