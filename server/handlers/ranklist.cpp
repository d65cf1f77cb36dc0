/*
 * Answers a client's request for a slice of the win-streak ranking in its own zone. Any other
 * ranking type, or a range that is not valid, still gets an answer, with the requested type and no
 * entries.
 */
#include "protocols/ranklist/messages.h"
#include "server/router.h"

namespace server {
namespace {

constexpr int kMostEntries = 10;

void onRanklist(Game& game, Session& session, const ranklist::CRanklist& request)
{
    ranklist::SRanklist answer{.ranklistType = request.ranklistType};
    if (request.ranklistType == ranklist::WinStreakRankList && request.iStart >= 1 &&
        request.iEnd >= request.iStart) {
        // Both ends count from 1 and are included, while the ladder takes an offset from 0: 11 to
        // 15 asks for 5 entries from offset 10.
        const int count = std::min(request.iEnd - request.iStart + 1, kMostEntries);
        for (const auto id : game.ladder.byStreak(session.zoneId, request.iStart - 1, count)) {
            const role::RoleInfo& info = game.roles[id].info;
            answer.content.push_back({.name = info.name,
                                      .level = info.level,
                                      .value0 = game.ladder.standingOf(id).bestStreak,
                                      .value1 = info.mainHeroId});
        }
    }
    session.send(answer);
}

} // namespace

void addRanklistRoutes(Router& router)
{
    router.add(Phase::InWorld, onRanklist);
}

} // namespace server
