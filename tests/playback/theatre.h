// The real stage and the real animations around a playback, unpainted, with screens that note
// what they are told.
#pragma once

#include <deque>
#include <set>

#include "battle/playback/host.h"
#include "battle/scene/render.h"

namespace battle {

const Rulebook& gameRules();

// Index 1 of each pair is the left side.
struct NotingHud : Hud {
    void setHp(Amount hp, bool left) override;
    void setMp(Amount mp, bool left) override;
    void setSp(Amount sp, bool left) override;
    void setFighter(const Battler& fighter) override;
    void enableClickSkill(bool enable) override;
    void updateSkillInfo(const Battler& fighter, const SkillInfo& info) override;
    void updateBureauTime(int remainBureauTime) override { clock = remainBureauTime; }
    void updateBureauScore(std::optional<int>) override {}
    void setAutoMode(bool) override {}
    void accelerateBattle(bool, std::optional<double>) override {}
    void showGuideTip(int tipId, Done done) override { open(std::to_string(tipId), done); }
    void showBattleHelp(std::string_view, Done done) override { open("help", done); }
    void showManualGuide(Id skillId, Done done) override { open("hand", done, skillId); }
    void showSuperGuide(Id skillId, Done done) override { open("hand", done, skillId); }
    void showSkip(Done onSkip) override { skip = std::move(onSkip); }
    void hideSkip() override { skip = nullptr; }
    void showAward(const std::vector<int>&, Done done) override { open("cards", done); }
    void showBattleResult(FightData&) override { opened.push_back("result"); }

    // Waits for the player, who closes it or presses the skill's button.
    struct Popup {
        Done done;
        Id skillId = 0;
    };
    void open(std::string name, Done done, Id skillId = 0)
    {
        opened.push_back(std::move(name));
        popups.push_back({std::move(done), skillId});
    }

    // The real screens, if any: they get all that concerns the fighters' bars and buttons.
    Hud* real = nullptr;
    Vitals bars[2];
    SkillInfo buttons[2];
    const Battler* fighters[2] = {};
    bool clickable = false;
    int clock = 0;
    Done skip;
    std::deque<Popup> popups;
    std::vector<std::string> opened;
};

struct Cued {
    Cue cue;
    bool left = true;
    Id id = 0;

    bool operator==(const Cued&) const = default;
    friend void PrintTo(const Cued& cued, std::ostream* out);
};

// One fight scene, pushed for as long as this lives.
class Theatre final : public PlaybackHost {
    engine::Scene& mScene;

public:
    class NotingStage final : public Render {
    public:
        using Render::Render;

        AnimationPtr add(Cue cue, bool left, Id id) override;
        void playHpCA(Amount change, bool left, bool critical) override;
        void playMpCA(Amount change, bool left) override;
        void resetCamera() override;
        void resumeCA() override;

        // Before the playback shows the next thing, and when manual skills have ended.
        std::function<void()> onMovingOn;
        // Answers whether the animation's file exists.
        std::function<bool(const Cued&)> onCue;
        std::vector<Cued> cues;
        std::vector<Amount> hpNumbers[2];
        std::vector<Amount> mpNumbers[2];
    };

    Theatre(engine::Director& director, const FightData& data);
    ~Theatre() override;

    // The effects whose loops are on the stage and not ending.
    std::set<Id> effects(bool left) const;
    // Whether the side's fighter is to be seen, and not on the ground.
    bool isUpright(bool left) const;
    bool hasEnded() const;

    void playMusic(std::string_view) override {}
    void showFlowHint(std::string_view textName) override { hud.opened.emplace_back(textName); }
    void delayCall(double seconds, std::function<void()> call) override;
    void closeBattle() override { hud.opened.push_back("closed"); }
    void alertBattle() override { hud.opened.push_back("alert"); }
    void sendError(const std::string& text) override { errors.push_back(text); }

    NotingHud hud;
    NotingStage stage;
    std::vector<std::string> errors;
};

} // namespace battle
