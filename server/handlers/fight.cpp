#include "battle/figures/figures.h"
#include "battle/referee/auto_fight.h"
#include "server/live_fight.h"
#include "server/router.h"
#include "server/teams.h"

namespace server {
namespace {

constexpr int kTutorHero = 20002;
constexpr int kTutorAttempts = 20;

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
    LiveFight::start(game, session, fight::FIGHT_TYPE_GUIDE, 0,
                     showTeam(game.config, session.role.info), showEnemies(game.config));
}

// A stage's report shows how it is won: by a starting hero, from the monsters' level upwards until
// one succeeds. It comes out the same every time, so the stage's id serves as the report's.
std::optional<battle::PlayedFight> tutorialFight(Game& game, fight::ReportId id)
{
    const cfg::Row* stage = std::in_range<int>(id) ? game.config["cfuben"].row(id) : nullptr;
    const battle::Team monsters = stage ? battle::stageTeam(game.config, id) : battle::Team();
    if (monsters.empty())
        return std::nullopt;

    for (int attempt = 0; attempt < kTutorAttempts; ++attempt) {
        const role::RoleInfo tutor{.name = "ครูฝึก",
                                   .level = monsters.back().pubInfo.level + 2 * attempt,
                                   .mainHeroId = kTutorHero};
        const battle::Referee referee(battle::fightTypeOf(*stage),
                                      teamForStage(game.config, tutor, *stage), monsters);
        auto played = battle::playFight(game.rules, referee, id + attempt, 0, id);
        if (played.end.result == fight::FIGHT_RESULT_ACTIVE_WIN)
            return played;
    }
    return std::nullopt;
}

bool sendReport(Game& game, Session& session, fight::ReportId id)
{
    const auto played = tutorialFight(game, id);
    if (!played)
        return false;

    session.send(fight::SStartFightReport{});
    session.send(played->start);
    for (const battle::PlayedBureau& bureau : played->bureaus) {
        session.send(bureau.start);
        for (const auto& event : bureau.events)
            if (!std::holds_alternative<fight::TimeOver>(*event))
                session.send(*event);
    }
    session.send(played->end);
    session.send(fight::SEndFightReport{.uuid = id});
    return true;
}

void onFubenFightReport(Game& game, Session& session, const fight::CFubenFightReport& request)
{
    if (!sendReport(game, session, request.fubenId))
        session.send(fight::SInvalidFubenReport{});
}

void onFightReport(Game& game, Session& session, const fight::CFightReport& request)
{
    if (!sendReport(game, session, request.uuid))
        session.send(fight::SInvalidFightReport{});
}

template <class... Records>
void addEventRoutes(Router& router, std::type_identity<std::variant<Records...>>)
{
    (router.add(Stage::Playing, Stage::InWorld, onEvent<Records>), ...);
}

} // namespace

void addFightRoutes(Router& router)
{
    addEventRoutes(router, std::type_identity<fight::Event>());
    router.add(Stage::Playing, Stage::InWorld, onRandNum);
    router.add(Stage::Playing, onStartShowFight);
    router.add(Stage::InWorld, onWillResume);
    router.add(Stage::InWorld, onFubenFightReport);
    router.add(Stage::InWorld, onFightReport);
}

} // namespace server
