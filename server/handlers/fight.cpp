#include "battle/figures/figures.h"
#include "server/arena/state.h"
#include "server/computed_fight.h"
#include "server/live_fight.h"
#include "server/router.h"
#include "server/teams.h"

#include <algorithm>

namespace server {
namespace {

constexpr int kTutorHero = 20002;
constexpr int kTutorLevels = 40; // each two above the last
constexpr int kTriesALevel = 10;

template <class Record>
void onEvent(Game&, Session& session, const Record& record)
{
    if (session.fight)
        session.fight->onEvent(record);
}

void onRandNum(Game&, Session& session, const fight::CRandNum& request)
{
    if (session.fight)
        session.fight->onRandNum(request);
}

void onWillResume(Game& game, Session& session, const fight::CWillResume& request)
{
    if (request.resume && !LiveFight::resume(game, session, request.fightId))
        session.send(fight::SResumeFight{.ok = false});
}

void onStartShowFight(Game& game, Session& session, const fight::CStartShowFight&)
{
    const battle::Referee referee(fight::FIGHT_TYPE_GUIDE,
                                  showTeam(game.config, session.role().info),
                                  showEnemies(game.config));
    LiveFight::start(game, session, referee, 0, {});
}

// A stage's report shows how it is won: by a starting hero, from the monsters' level upwards until
// one succeeds. With a single try a level, bad luck would soon take the tutor far above the stage.
// It comes out the same every time, so the stage's id serves as the report's.
std::optional<Stream> tutorialOf(Game& game, fight::ReportId id)
{
    const cfg::Row* stage = std::in_range<int>(id) ? game.config["cfuben"].row(id) : nullptr;
    const battle::Team monsters = stage ? battle::stageTeam(game.config, id) : battle::Team();
    if (monsters.empty())
        return std::nullopt;

    for (int attempt = 0; attempt < kTutorLevels * kTriesALevel; ++attempt) {
        const int levelsAbove = 2 * (attempt / kTriesALevel);
        const role::RoleInfo tutor{.name = "ครูฝึก",
                                   .level = monsters.back().pubInfo.level + levelsAbove,
                                   .mainHeroId = kTutorHero};
        const battle::Referee referee(battle::fightTypeOf(*stage),
                                      teamForStage(playerTeam(game.config, tutor), *stage),
                                      monsters);
        const auto played = battle::playFight(game.rules, referee, id + attempt, 0, id);
        if (played.end.result == fight::FIGHT_RESULT_ACTIVE_WIN)
            return streamOf(played);
    }
    return std::nullopt;
}

void onFubenFightReport(Game& game, Session& session, const fight::CFubenFightReport& request)
{
    if (const auto tutorial = tutorialOf(game, request.fubenId))
        return sendReport(session, *tutorial, request.fubenId);
    session.send(fight::SInvalidFubenReport{});
}

// A report from an older save names nobody; the arena's records still tell who fought it.
bool hasFought(Game& game, protocols::RoleId roleId, const Report& report, fight::ReportId id)
{
    if (report.attackerId != 0)
        return roleId == report.attackerId || roleId == report.defenderId;
    const auto records = game.states.of<ArenaState>(roleId).records;
    return std::ranges::count(records, id, &jjc::FightRecord::reportId) > 0;
}

void onFightReport(Game& game, Session& session, const fight::CFightReport& request)
{
    const auto stored = game.reports.find(request.uuid);
    if (stored && hasFought(game, session.roleId, *stored, request.uuid))
        return sendReport(session, stored->stream, request.uuid);
    if (const auto tutorial = tutorialOf(game, request.uuid))
        return sendReport(session, *tutorial, request.uuid);
    session.send(fight::SInvalidFightReport{});
}

template <class... Records>
void addEventRoutes(Router& router, std::type_identity<std::variant<Records...>>)
{
    (router.add(Phase::Playing, Phase::InWorld, onEvent<Records>), ...);
}

} // namespace

void addFightRoutes(Router& router)
{
    addEventRoutes(router, std::type_identity<fight::Event>());
    router.add(Phase::Playing, Phase::InWorld, onRandNum);
    router.add(Phase::Playing, onStartShowFight);
    router.add(Phase::Playing, Phase::InWorld, onWillResume);
    router.add(Phase::InWorld, onFubenFightReport);
    router.add(Phase::InWorld, onFightReport);
}

} // namespace server
