#pragma once

#include "battle/ui/battle_screens.h"
#include "support/hud/noted_controls.h"
#include "support/ui/frame_stage.h"
#include "zarn/ca.h"

#include <utility>

// The screens of a hand-made fight, two heroes against three, without a playback.
class BattleScreensStage : public FrameStage {
protected:
    static constexpr int kSmash = 51016, kHaste = 51017, kHeal = 51018, kUltimate = 54001;

    ~BattleScreensStage() override { screens.reset(); }

    // A new fight in a new scene; `adjust` may change its data before the screens are built.
    void begin(fight::FightType type, const std::function<void(battle::FightData&)>& adjust = {})
    {
        const auto hero = [](int id, std::string name, int modelId) {
            return fight::FighterPublic{id, std::move(name), 40 + id, 0, {modelId, 12}};
        };
        screens.reset();
        director.replaceScene(director.make<engine::Scene>());
        data.emplace(
            fight::SStartFight{
                .resId = 10001,
                .fightType = type,
                .activeFighters = {hero(1, "ทวนเพลิง", 20001), hero(2, "มโนราห์", 21002)},
                .passiveFighters = {hero(3, "ทวารบาล", 21019), hero(4, "มัจฉา", 20505),
                                    hero(5, "สุธน", 20522)}},
            rules, "");
        if (adjust)
            adjust(*data);
        screens.emplace(frame, scene().add(), *data, controls, slides);
        for (const int id : {1, 3}) {
            data->addFighterDetailInfo(
                {id,
                 18240,
                 22300,
                 320,
                 500,
                 60,
                 150,
                 210,
                 120,
                 150,
                 80,
                 70,
                 60,
                 50,
                 40,
                 30,
                 {51001, 51006, 51031, kSmash, kHaste, kHeal, kUltimate, 50002}});
            screens->setFighter(*data->getFighter(id));
        }
        screens->updateBureauTime(80000);
        controls.calls.clear();
        step();
    }

    std::string caption(std::string_view name)
    {
        const engine::Node* node = finger.find(name);
        return node ? node->caption() : "(hidden)";
    }
    bool shows(std::string_view name) { return finger.find(name) != nullptr; }
    std::vector<std::string> takeCalls() { return std::exchange(controls.calls, {}); }

    // Leaves "battle_<name>.png", over the fight's map.
    void photograph(const std::string& name)
    {
        auto& map = scene().addChild(zarn::CA::create(director, data->fightMap), -1);
        map.setPosition(director.windowRoom() * 0.5f);
        map.play();
        run(1.3);
        EXPECT_TRUE(finger.picture("battle_" + name));
        map.removeFromParent();
    }

    battle::Rulebook rules{gameConfig()};
    std::optional<battle::FightData> data;
    NotedControls controls;
    battle::SlideState slides;
    std::optional<battle::BattleScreens> screens;
};
