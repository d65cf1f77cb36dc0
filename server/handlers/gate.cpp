#include "base/strings.h"
#include "protocols/login/messages.h"
#include "server/lines.h"
#include "server/progress.h"
#include "server/router.h"

#include <algorithm>

namespace server {
namespace {

void onChallenge(Game& game, Session& session, const gate::Challenge& answer)
{
    const bool isOurs =
        answer.protoId == gate::kOwnProtoId || answer.protoId == gate::kChannelProtoId;
    if (!isOurs || std::ranges::count(kLines, answer.zoneId, &Line::zoneId) == 0)
        return session.end(gate::Broken_ProtocolError);

    session.zoneId = answer.zoneId;
    session.phase = Phase::KeyOffered;
    session.send(gate::Pubkey{.version = game.options.clientVersion,
                              .semkeyLen = wire::kAnswerLength,
                              .key = session.keyOffer.emplace(game.identity).signedKey()});
}

void onSemkey(Game&, Session& session, const gate::Semkey& answer)
{
    const auto keys = std::exchange(session.keyOffer, std::nullopt)->accept(answer.key);
    if (!keys)
        return session.end(gate::Broken_ProtocolError);
    session.send(gate::SemkeyOk{});
    session.startCrypto(*keys);
    session.phase = Phase::Encrypted;
}

gate::AccountInfo infoOf(const Account& account, const std::string& token)
{
    const std::string id = std::to_string(account.id);
    return {.accountName = account.loginName(), .platformUid = id, .userId = id, .token = token};
}

void logIn(Game& game, Session& session, const Account& account, const std::string& token)
{
    for (Session* other : game.sessions)
        if (other->accountId == account.id)
            other->end(gate::Broken_Relogin);
    session.accountId = account.id;
    session.phase = Phase::LoggedIn;
    session.send(infoOf(account, token));

    login::SRoleList list;
    if (const Role* role = game.roles.of(account.id, session.zoneId))
        list.infos.push_back(entryOf(*role));
    session.send(list);
}

void checkPassword(Game& game, Session& session, const std::string& name, const std::string& digest,
                   std::function<void(const Account&)> whenRight)
{
    session.putOff([=, &game, &session] {
        if (const auto account = game.accounts.byPassword(lowerCase(name), digest))
            whenRight(*account);
        else
            session.end(gate::Broken_AccountError);
    });
}

void onUserLogin(Game& game, Session& session, const gate::UserLogin& request)
{
    if (!request.account.empty())
        checkPassword(game, session, request.account, request.token, [&](const Account& account) {
            logIn(game, session, account, game.accounts.issueToken(account));
        });
    else if (const auto account = game.accounts.byToken(request.token))
        logIn(game, session, *account, request.token);
    else
        session.end(gate::Broken_InvalidToken);
}

void onRapidRegister(Game& game, Session& session, const gate::RapidRegister&)
{
    const Account guest = game.accounts.create();
    session.send(infoOf(guest, game.accounts.issueToken(guest)));
    session.end(gate::Broken_RapidRegOk);
}

void onVerifyAccount(Game& game, Session& session, const gate::VerifyAccount& request)
{
    checkPassword(game, session, request.account, request.passwd,
                  [&](const Account&) { session.end(gate::Broken_VerifyAccountOk); });
}

void onSendSmsCode(Game& game, Session& session, const gate::SendSmsCode& request)
{
    if (!isPhoneNumber(request.telno))
        return session.send(gate::SendSmsCodeRe{.code = gate::SSCR_TelnoErr});
    const auto account = game.accounts.byToken(request.token);
    const bool isSent = account && game.phoneCodes.send(account->id, request.telno);
    session.send(gate::SendSmsCodeRe{.code = isSent ? gate::SSCR_Ok : gate::SSCR_NetErr});
}

// The client's keep-alive outlives its sessions, so one may come in any phase. Before the keys are
// settled it gets no answer, which could cross the switch to encryption.
void onKeepLive(Game&, Session& session, const gate::KeepLive& beat)
{
    if (session.phase >= Phase::Encrypted)
        session.send(beat);
}

} // namespace

void addGateRoutes(Router& router)
{
    router.add(Phase::Greeted, onChallenge);
    router.add(Phase::KeyOffered, onSemkey);
    router.add(Phase::Encrypted, onUserLogin);
    router.add(Phase::Encrypted, onRapidRegister);
    router.add(Phase::Encrypted, onVerifyAccount);
    router.add(Phase::Greeted, Phase::InWorld, onKeepLive);
    router.add(Phase::Encrypted, Phase::InWorld, onSendSmsCode);
}

} // namespace server
