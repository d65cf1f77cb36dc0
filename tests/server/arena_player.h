/*
 * Records the messages one client receives. For each type listed in the constructor an observer
 * appends the name to a list and stores the encoded body, replacing the previous one, so tests can
 * check both the order of messages and their latest content.
 */
#pragma once

#include "protocols/codec.h"
#include "protocols/fight/messages.h"
#include "protocols/jjc/messages.h"
#include "support/session/bare_client.h"

// Notes what a client without screens hears of the arena.
class ArenaPlayer {
public:
    explicit ArenaPlayer(BareClient& listening) : client(listening)
    {
        client.net.addProtocolFactory(fight::factory());
        using namespace jjc;
        note<SJJCBaseInfo, SJJCFighterInfo, SUpdateJJCFighter, SBuyChallenge, SPropertyUp,
             SJJCFight, SFightRecordList, SRevenge, SGetDailyWinReward, SGetWeeklyReward,
             SResultCode, ranklist::SRanklist, role::SRoleInfo, role::SYuanbao,
             fight::SStartFightReport, fight::SStartFight, fight::SStartBureau, fight::SEndFight,
             fight::SPVPFightAward>();
    }
    // The observers hold the address of this object, so a copy would not be the one that hears.
    ArenaPlayer(const ArenaPlayer&) = delete;

    // The latest of its type; throws when none has come.
    template <class Message>
    Message last() const
    {
        return protocols::decode<Message>(mBodies.at(Message::getType())).value();
    }

    // Looks at the names since the list was last cleared, whereas last also finds bodies from
    // before that.
    bool hasHeard(std::string_view name) const { return std::ranges::count(heard, name) > 0; }
    protocols::RoleId id() const { return client.role.getSelf().getId(); }
    const role::RoleInfo& info() const { return client.role.getSelf().getInfo(); }

    BareClient& client;
    std::vector<std::string_view> heard;

private:
    template <class... Messages>
    void note()
    {
        (client.net.addObserver<Messages>([this](const Messages& message) {
            heard.push_back(Messages::getName());
            mBodies[Messages::getType()] = protocols::encodeBody(message);
        }),
         ...);
    }

    std::map<protocols::TypeId, std::string> mBodies;
};
