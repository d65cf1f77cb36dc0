#include "base/thai.h"
#include "base/utf8.h"
#include "server/features.h"
#include "server/head_start.h"
#include "server/progress.h"
#include "server/router.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::size_t kShortestName = 2;
constexpr std::size_t kLongestName = 16;

// A new role, until it first enters the world.
struct Newcomer {
    static constexpr std::string_view kName = "newcomer";
    bool isOnItsWay = false;
    PROTOCOL_FIELDS(isOnItsWay)
};

// Thai, Latin letters, digits and the few marks that drawn names hold; never the signs of mark-up.
bool fitsInName(char32_t letter)
{
    constexpr std::pair<char32_t, char32_t> kRanges[] = {
        {U'0', U'9'}, {U'A', U'Z'}, {U'a', U'z'}, {U'À', U'ÿ'}, {0x0E01, 0x0E3A}, {0x0E40, 0x0E59}};
    return std::u32string_view(U" -_.`~]").find(letter) != std::u32string_view::npos ||
           std::ranges::any_of(kRanges, [&](const auto& range) {
               return letter >= range.first && letter <= range.second;
           });
}

// A Thai letter carries two marks at most. More of them, or some on nothing, would cover other
// texts.
bool areMarksInPlace(std::u32string_view name)
{
    int room = 0;
    for (const char32_t letter : name) {
        if (!isThaiMark(letter))
            room = letter >= U'ก' ? 2 : 0;
        else if (--room < 0)
            return false;
    }
    return true;
}

std::optional<login::CreateRoleFailReason> refusalOf(Game& game, const Session& session,
                                                     const login::CCreateRole& request)
{
    const std::u32string name = utf8::decode(request.name);
    if (game.roles.of(session.accountId, session.zoneId))
        return login::CreateInProgress;
    if (name.size() < kShortestName)
        return login::NameLengthTooShort;
    if (name.size() > kLongestName)
        return login::NameLengthTooLong;
    if (name.front() == ' ' || name.back() == ' ' || !std::ranges::all_of(name, fitsInName) ||
        !areMarksInPlace(name))
        return login::InvalidName;
    if (game.roles.isNameTaken(session.zoneId, request.name))
        return login::DuplicateName;
    if (request.inviteRoleId != 0 && !game.roles.find(request.inviteRoleId))
        return login::InvalidInviteRoleId;
    if (!game.config["cprotagonist"].row(request.avatarId))
        return login::InternalError;
    return std::nullopt;
}

void onCreateRole(Game& game, Session& session, const login::CCreateRole& request)
{
    if (const auto reason = refusalOf(game, session, request))
        return session.send(login::SCreateRoleFail{.reason = *reason});
    Role role = newRole(game, session.accountId, session.zoneId, request.name);
    role.info.playerId = request.avatarId;
    session.send(login::SCreateRole{.roleId = game.roles.create(role).id});
}

// A role id from the client only counts when it is that of the session's own role.
Role* ownRole(Game& game, const Session& session, protocols::RoleId id)
{
    Role* role = game.roles.of(session.accountId, session.zoneId);
    return role && role->id == id ? role : nullptr;
}

void tellOfHero(Session& session, const Role& role)
{
    session.knowsHero = true;
    session.send(login::SSelectHero{.roleinfo = entryOf(role)});
}

bool awaitsShowFight(Game& game, const Role& role)
{
    if (!game.states.of<Newcomer>(role.id).isOnItsWay)
        return false;
    const auto fight = game.fights.of(role.id);
    return !fight || !fight->isSettled;
}

void onSelectHero(Game& game, Session& session, const login::CSelectHero& request)
{
    Role* role = ownRole(game, session, request.roleId);
    const cfg::Row* offer = game.config["cinitrole"].row(request.initRoleTemplateId);
    if (!role || !offer)
        return session.end(gate::Broken_ProtocolError);
    if (role->hasHero())
        return; // a second tap; the first has its answer

    giveHero(game, *role, offer->number("coatId"));
    settle(game, *role); // or the start of its first day would undo a head start's wins
    if (game.options.headStart)
        giveHeadStart(game, *role);
    saveAndTell(game, *role);
    game.states.save(role->id, Newcomer{.isOnItsWay = true});
    tellOfHero(session, *role);
}

void onRoleLogin(Game& game, Session& session, const login::CRoleLogin& request)
{
    Role* role = ownRole(game, session, request.roleId);
    if (!role || !role->hasHero())
        return session.end(gate::Broken_ProtocolError);
    // The client fights the show fight when it hears of the choice. Whoever was cut off before the
    // end of that fight hears of it again, and then asks once more.
    if (!session.knowsHero && awaitsShowFight(game, *role))
        return tellOfHero(session, *role);
    session.roleId = role->id;
    session.phase = Phase::Playing;
    session.send(login::SRoleData{.RoleId = role->id, .info = currentInfo(game, *role)});
}

void onEnterWorld(Game& game, Session& session, const login::CEnterWorld&)
{
    session.phase = Phase::InWorld;
    if (game.states.of<Newcomer>(session.roleId).isOnItsWay)
        game.states.save(session.roleId, Newcomer{});
    // First the news: with the entry a client takes whatever it had asked for as settled.
    callFeatures(&Feature::onEnterWorld, game, session.role());
    session.send(login::SEnterWorld{});
}

} // namespace

void addLoginRoutes(Router& router)
{
    router.add(Phase::LoggedIn, onCreateRole);
    router.add(Phase::LoggedIn, Phase::Playing, onSelectHero);
    router.add(Phase::LoggedIn, onRoleLogin);
    router.add(Phase::Playing, onEnterWorld);
}

} // namespace server
