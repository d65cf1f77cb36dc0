#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace battle {

// What the playback needs of the client besides the stage and the screens.
class PlaybackHost {
public:
    virtual ~PlaybackHost() = default;

    // In a loop.
    virtual void playMusic(std::string_view path) = 0;
    // A text by its name in the string table.
    virtual void showFlowHint(std::string_view textName) = 0;
    // Runs at the fight's speed, but unlike the stage's clock no skill or lesson holds it. Never
    // called after the scene was left.
    virtual void delayCall(double seconds, std::function<void()> call) = 0;

    virtual void closeBattle() = 0;
    // The fight cannot go on.
    virtual void alertBattle() = 0;
    virtual void sendError(const std::string& text) = 0;
};

} // namespace battle
