#pragma once

#include "battle/playback/hud.h"

#include <fmt/core.h>

// Writes down what the screens' buttons ask for.
struct NotedControls : battle::Controls {
    void onClickManualSkillIcon(int id) override { note("manual {}", id); }
    void onClickUniqueSkillIcon(int id) override { note("ultimate {}", id); }
    void setAutoMode(bool on) override { note("auto {}", on); }
    void skipBureau() override { note("skip duel"); }
    void skipBattle() override { note("skip fight"); }
    void pauseBattle() override { note("pause"); }
    void resumeBattle() override { note("resume"); }
    void replayBattle() override { note("replay"); }
    void closeBattle() override { note("close"); }
    void delayCallUI(std::string name, std::string, double) override { note("open {}", name); }
    battle::FightProgress& progress() override { return gained; }

    template <class... Args>
    void note(fmt::format_string<Args...> text, Args&&... args)
    {
        calls.push_back(fmt::format(text, std::forward<Args>(args)...));
    }

    std::vector<std::string> calls;
    battle::FightProgress gained;
};
