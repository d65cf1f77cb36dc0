#pragma once

#include "auth/logic/services.h"

namespace auth {

class AuthModule;

// What follows the end of a session. In the world and in the show fight the client reconnects by
// itself, with growing pauses; everywhere else, and when that is no use, the player gets one
// sentence and a way on.
class Recovery {
public:
    enum class Cause {
        Finished,  // the gate has done what it was asked for
        Lost,      // another try may well succeed
        Refused,   // the same password, token or version will be refused again
        Displaced, // the account has logged in elsewhere
        Untrusted,
    };

    Recovery(Services services, AuthModule& module) : mServices(services), mModule(module) {}

    // Acted on by the next `update`, after the screens have seen the session's last message.
    void onSessionEnded(Cause cause, bool hadRoleList);

    // Forgets an end that has not been acted on, and a planned try.
    void cancel();

    void update(double seconds);

private:
    struct Ending {
        Cause cause;
        bool hadRoleList;
        bool wasPlaying;
    };

    // In the world, in the show fight, or on the way back to either.
    bool isPlaying() const;
    void settle(const Ending& ending);
    void failAttempt(const Ending& ending);
    void planReconnect();
    void holdTouches();
    void dialAgain();
    void giveUp(int text);

    Services mServices;
    AuthModule& mModule;
    std::optional<Ending> mEnding;
    std::optional<double> mSecondsToNextTry;
    std::size_t mTries = 0;
    double mSecondsSinceLoss = 0; // without those of the way back
    bool mWasFighting = false;    // in the last frame of the way back
};

} // namespace auth
