/*
 * Sets up a fight between a swordsman and a monster for tests of the render. A test may first
 * alter the fight data, then calls build, and starts animations with play, which writes their
 * events into a list. The Hud given to the render keeps just the hp it was last told, so the bars
 * can be checked without any screens.
 */
#pragma once

#include "battle/scene/render.h"
#include "support/files/game_config.h"
#include "support/stage/stage.h"

// Screens that only note what the bars were told.
class BarsOnly : public battle::Hud {
public:
    void setHp(battle::Amount hp, bool left) override { (left ? leftHp : rightHp) = hp; }
    void setMp(battle::Amount, bool) override {}
    void setSp(battle::Amount, bool) override {}
    void setFighter(const battle::Battler&) override {}
    void enableClickSkill(bool) override {}
    void updateSkillInfo(const battle::Battler&, const battle::SkillInfo&) override {}
    void updateBureauTime(int) override {}
    void updateBureauScore(std::optional<int>) override {}
    void setAutoMode(bool) override {}
    void accelerateBattle(bool, std::optional<double>) override {}
    void showGuideTip(int, Done) override {}
    void showBattleHelp(std::string_view, Done) override {}
    void showManualGuide(battle::Id, Done) override {}
    void showSuperGuide(battle::Id, Done) override {}
    void showSkip(Done) override {}
    void hideSkip() override {}
    void showAward(const std::vector<int>&, Done) override {}
    void showBattleResult(battle::FightData&) override {}

    battle::Amount leftHp = 0;
    battle::Amount rightHp = 0;
};

// A swordsman against a monster on the game's own tables and art, driven by hand.
class SceneTest : public testing::Test {
protected:
    static constexpr battle::Id kSwordAttack = 50004;
    static constexpr battle::Id kManualSkill = 51017;
    static constexpr battle::Id kUltimate = 54001;
    static constexpr battle::Id kBurning = 60003;

    static fight::SStartFight start()
    {
        return {
            .fightType = fight::FIGHT_TYPE_PVE,
            .activeFighters = {{.fighterId = 1, .modelInfo = {20002, 0, 30001}}},
            .passiveFighters = {{.fighterId = 2, .monsterIdOrType = 10003, .modelInfo = {20255}}}};
    }

    // Separate from construction so that a test can change the data or the files first. A second
    // call replaces the render.
    void build()
    {
        render.emplace(stage.scene(), rules, data, hud);
        render->setFighter(data.activeFighters[0], true);
        render->setFighter(data.passiveFighters[0], true);
    }

    // Plays the animation with its hit, and notes "<name> <event>" and "<name> end".
    battle::AnimationPtr play(std::string name, battle::Cue cue, bool left = true,
                              battle::Id id = 0)
    {
        // Null means that the animation was refused. Throwing here stops a test from waiting for
        // notes that cannot come; tests that expect a refusal call add themselves.
        const battle::AnimationPtr animation = render->add(cue, left, id);
        if (!animation)
            throw std::runtime_error("no animation for " + name);
        const auto note = [this, name](std::string_view what) {
            heard.push_back(name + " " + std::string(what));
        };
        // Without an active hit session the notes on the struck side would be missing.
        animation->activeSession(battle::Animation::kHitSession, true);
        animation->play({note, [=] { note("end"); }});
        return animation;
    }

    engine::Node& camera() { return *stage.scene().children()[0]; }
    zarn::CAArmatureNode& layer()
    {
        for (const auto& child : camera().children())
            if (auto* found = dynamic_cast<zarn::CAArmatureNode*>(child.get()))
                return *found;
        throw std::runtime_error("no animation layer");
    }
    engine::Node& fighter(bool left)
    {
        // Slot 0 is the left fighter. The dummies of its side follow, so the right one comes at 1
        // + NUM_DUMMIES.
        return *layer().getArmatureAt(left ? 0 : 1 + battle::Side::NUM_DUMMIES);
    }

    // The order of these members counts: the fight data is made from the rules, and the render,
    // declared last, is destroyed before everything it was built on.
    Stage stage;
    battle::Rulebook rules{gameConfig()};
    battle::FightData data{start(), rules, ""};
    BarsOnly hud;
    std::vector<std::string> heard;
    std::optional<battle::Render> render;
};
