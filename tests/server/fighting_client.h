#pragma once

#include "battle/line/fight_line.h"
#include "protocols/fuben/messages.h"
#include "support/files/game_config.h"
#include "support/session/bare_client.h"
#include "support/unseen/unseen_player.h"

// Lets a client without screens play every live fight that its server starts.
class FightingClient {
public:
    using Outcome = battle::UnseenPlayer::Outcome;

    explicit FightingClient(BareClient& client) : mLine(gameConfig(), client.net, client.world, "")
    {
        client.net.registerProtoHandler<fight::SStartFight>(
            [this](const fight::SStartFight& start) {
                outcome.reset();
                mLine.startFight(start, mPlayer);
            });
    }

    void frame()
    {
        mLine.update();
        mPlayer.update(0);
    }

    const battle::FightData& data() { return *mLine.driver().data(); }

    std::optional<Outcome> outcome;

private:
    battle::FightLine mLine;
    battle::UnseenPlayer mPlayer{mLine.driver(), [this](Outcome ended) { outcome = ended; }};
};
