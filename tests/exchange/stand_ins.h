// A connection and a scene that only note what they are told.
#pragma once

#include <functional>

#include "battle/exchange/driver.h"
#include "battle/logic/number_queues.h"
#include "support/fights/fight_tables.h"

// Events are kept as text, which lets a test compare them with plain strings. The lists grow until
// a test empties them.
struct NotingConnection : battle::ServerConnection {
    void sendEvent(const fight::Event& event) override { sent.push_back(brief(event)); }
    void sendRequest(const fight::CRandNum& request) override { requests.push_back(request); }
    bool isAuthing() const override { return authing; }

    std::vector<std::string> sent;
    std::vector<fight::CRandNum> requests;
    // Set by a test to act out a login; the driver asks for it through isAuthing().
    bool authing = false;
};

struct NotingScene : battle::LiveScene {
    void loading(const std::shared_ptr<battle::FightData>&) override { calls.push_back("loading"); }
    void resume() override
    {
        calls.push_back("resume");
        // The call is noted before the hook runs, so whatever the hook sets off is noted after it.
        // An empty hook is skipped.
        if (onResume)
            onResume();
    }
    void playManualSkill(battle::EventEntry& entry) override
    {
        // The entry's number in the fight tells which of several equal skills was played.
        calls.push_back("manual " + std::to_string(entry.index));
    }
    void playSuperSkill(battle::EventEntry& entry) override
    {
        calls.push_back("super " + std::to_string(entry.index));
    }
    int currentBureauNum() const override { return shownBureau; }
    void closeBattle() override { calls.push_back("close"); }
    void alertBattle() override { calls.push_back("alert"); }

    std::vector<std::string> calls;
    std::function<void()> onResume;
    // Starts at the first duel. A test raises it when the scene is to catch up with the driver.
    int shownBureau = 0;
};
