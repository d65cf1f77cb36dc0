#pragma once

#include "battle/connection/fight_connection.h"
#include "protocols/fuben/messages.h"
#include "support/files/game_config.h"
#include "support/session/bare_client.h"
#include "support/unseen/unseen_player.h"

// Lets a client without screens play every live fight that its server starts.
class FightingClient {
public:
    using Outcome = battle::UnseenPlayer::Outcome;

    explicit FightingClient(BareClient& client)
        : mConnection(gameConfig(), client.net, client.world, "")
    {
        client.net.registerProtoHandler<fight::SStartFight>(
            [this](const fight::SStartFight& start) {
                outcome.reset();
                mConnection.startFight(start, mPlayer);
            });
    }

    void frame()
    {
        mConnection.update();
        mPlayer.update(0);
    }

    const battle::FightData& data() { return *mConnection.driver().data(); }

    std::optional<Outcome> outcome;

private:
    battle::FightConnection mConnection;
    battle::UnseenPlayer mPlayer{mConnection.driver(), [this](Outcome ended) { outcome = ended; }};
};
