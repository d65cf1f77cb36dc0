/*
 * Plays a fight's animations on a test stage and checks what is seen, heard and left over. The
 * tests add animations through the fixture, advance the stage by hand and then look at positions,
 * the number of running animations, the bars or the list of notes. Several depend on the order of
 * teardown, with the render going before the scenes and the scenes before the assets.
 */
#include "base/log.h"
#include "scene_fixture.h"

#include <gmock/gmock.h>

using namespace battle;
using namespace engine;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

TEST_F(SceneTest, TheRightFighterStrikesTowardTheLeftAndTellsOfEachStep)
{
    build();
    play("skill", Cue::createSkillAttackCA, false, kSwordAttack);
    stage.run(0.6);
    EXPECT_EQ(fighter(false).position(), (Vec2{680, 168}));
    EXPECT_TRUE(render->rightFighterMoved());
    EXPECT_FALSE(render->leftFighterMoved());

    stage.run(1.5);
    EXPECT_FALSE(render->rightFighterMoved());
    EXPECT_EQ(heard.front(), "skill effect");
    EXPECT_THAT(heard, Contains("skill attacked"));
    EXPECT_EQ(heard.back(), "skill end");
    EXPECT_EQ(layer().getCACount(), 0);
}

TEST_F(SceneTest, OnlyAStepOfThirtyTowardTheOpponentCounts)
{
    build();
    // The left fighter rests at x 368, so 398 is exactly thirty forward, and 300 is far enough but
    // the wrong way.
    for (const auto& [x, moved] : {std::pair{397.9f, false}, {398, true}, {300, false}}) {
        fighter(true).setPosition({x, 168});
        render->resetArmature();
        EXPECT_EQ(render->leftFighterMoved(), moved) << x;
    }
    // With true the fighter is put back even from 300, which does not count as having moved.
    render->resetArmature(true);
    EXPECT_EQ(fighter(true).position().x, 368);
}

TEST_F(SceneTest, EachWayOfClearingTakesItsOwnAnimationsWithoutEndingThem)
{
    build();
    play("attack", Cue::createSkillAttackCA, true, kSwordAttack);
    play("manual", Cue::createSkillAttackCA, false, kManualSkill);
    play("ultimate", Cue::createSkillAttackCA, false, kUltimate);
    play("effect", Cue::createEffectCA, true, kBurning);
    play("ko", Cue::createKOCA);

    // Takes three of the five: the attack, the manual skill and the KO.
    render->removeSkillAttackCA(kUltimate, true);
    EXPECT_EQ(layer().getCACount(), 2) << "the ultimate and the effect";
    render->removeSuperSkillCA(kUltimate, false);
    EXPECT_EQ(layer().getCACount(), 1);
    render->clearCA();
    EXPECT_EQ(layer().getCACount(), 0);
    render->clearCameraCA();
    stage.run(4);
    // Four seconds would have been ample for ends to be noted, so removal must drop the callbacks
    // too.
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(SceneTest, AnEffectLoopsOnceASideAndMayComeAgainWhileItFades)
{
    build();
    play("first", Cue::createEffectCA, true, kBurning);
    // A second effect of the same id on the same side is refused with null, while the right side
    // has its own.
    EXPECT_EQ(render->add(Cue::createEffectCA, true, kBurning), nullptr);
    play("right", Cue::createEffectCA, false, kBurning);
    stage.run(3);

    render->removeEffectCA(kBurning, true);
    play("second", Cue::createEffectCA, true, kBurning);
    stage.run(3);
    // Removal ends the first one. The other two loop, so they are still counted and have told of
    // no end.
    EXPECT_THAT(heard, ElementsAre("first end"));
    EXPECT_EQ(layer().getCACount(), 2);
}

TEST_F(SceneTest, AManualSkillPlaysWhileTheOthersAndTheClockAreHeld)
{
    build();
    play("attack", Cue::createSkillAttackCA, true, kSwordAttack);
    render->delayCall(0.5, [&] { heard.push_back("call"); });
    stage.run(0.3);
    render->pauseCA();
    render->pauseDelayCall();
    // Added after the pause, so it is not held like the attack that was already running.
    play("manual", Cue::createSkillAttackCA, false, kManualSkill);
    stage.run(3);
    EXPECT_EQ(heard.back(), "manual end");
    EXPECT_THAT(heard, Not(Contains(testing::AnyOf("attack effect", "call"))));
    // The timer counts milliseconds and stands at the 0.3 seconds run before the pause, not at 3.3
    // seconds.
    EXPECT_NEAR(render->markTimer(), 300, 1);

    render->resumeCA();
    render->resumeDelayCall();
    stage.run(2);
    EXPECT_THAT(heard, Contains("call"));
    EXPECT_EQ(heard.back(), "attack end");
}

TEST_F(SceneTest, NothingIsHeardOfAStageThatIsGone)
{
    build();
    const AnimationPtr attack = play("attack", Cue::createSkillAttackCA, true, kSwordAttack);
    render->delayCall(0.1, [&] { heard.push_back("before"); });
    // After this the render still accepts calls but does nothing: add gives null, and delayed
    // calls, old or new, do not come.
    render->dispose();
    render->delayCall(0.1, [&] { heard.push_back("after"); });
    EXPECT_EQ(render->add(Cue::createKOCA), nullptr);

    render.reset();
    // The resize and the release both come after the render is gone, and neither may reach back
    // into it.
    stage.director.windowResized(1600, 768);
    stage.run(3);
    attack->release(Animation::Slot::Defender);
    stage.director.clearScenes();
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(SceneTest, ABarNeverGoesBackToAnOlderEntry)
{
    build();
    render->hpChange(600, true, 12);
    // Entry 9 is older than 12 and is ignored, while a second change with 12 counts. Each side
    // keeps its own index, so 3 is still new for the right.
    render->hpChange(500, true, 9);
    EXPECT_EQ(hud.leftHp, 600);
    render->hpChange(480, true, 12);
    render->hpChange(300, false, 3);
    EXPECT_EQ(hud.leftHp, 480);
    EXPECT_EQ(hud.rightHp, 300);
    render->resetIndex();
    render->hpChange(999, true, 0);
    EXPECT_EQ(hud.leftHp, 999);
}

TEST_F(SceneTest, AResizeInMidBlowShowsWhatAWindowOfThatSizeWould)
{
    const auto blow = [&](std::optional<int> widthLater) {
        build();
        play("effect", Cue::createEffectCA, false, kBurning);
        play("skill", Cue::createSkillAttackCA, false, kSwordAttack);
        render->playHpCA(-120, true);
        stage.run(0.3);
        if (widthLater)
            stage.director.windowResized(*widthLater, 768);
        stage.run(0.5);
        const Image picture = stage.picture();
        render.reset();
        stage.director.clearScenes();
        return picture;
    };
    // The order matters: this call leaves the window at 1600, so the second one plays at that size
    // from the start.
    const Image resized = blow(1600);
    EXPECT_LT(differingPixels(resized, blow({})), 2000);
}

TEST_F(SceneTest, WhatIsMissingIsLoggedAndLeftOut)
{
    stage.write("effect/skill/common_death.ca", "<animation");
    data.fightMap = "effect/map/nowhere.map";
    data.passiveFighters[0].pubInfo.modelInfo = {.modelId = 7, .weaponStrengthLevel = 3};
    // Has to exist before the build, which is where the missing map is looked for.
    const LogCapture log;
    build();
    render->updateWeaponEffect(data.passiveFighters[0]);

    EXPECT_EQ(render->add(Cue::createDeathCA), nullptr);
    EXPECT_EQ(render->add(Cue::createSkillAttackCA, true, 7), nullptr);
    play("skill", Cue::createSkillAttackCA, false, kSwordAttack);
    stage.run(2);
    EXPECT_EQ(heard.back(), "skill end");
    for (const char* fact : {"common_death.ca", "nowhere.map", "error modelId: 7"})
        EXPECT_TRUE(log.contains(fact)) << fact;
}

TEST_F(SceneTest, APreloadedFightLoadsNoPictureAndLeavesNoneBehind)
{
    data.activeFighters[0].detailInfo = {.carriedSkill = {kUltimate, kSwordAttack}};
    data.activeFighters[0].pubInfo.modelInfo.weaponStrengthLevel = 16;
    data.activeFighters[0].pubInfo.modelInfo.weaponInlaidStones = {0, 80001, 0, 80008};
    Preloader preloader(stage.director, rules, data);
    // Starts at 1 to count the last step, the one that returns true and does not enter the body.
    int steps = 1;
    while (!preloader.step())
        ++steps;
    EXPECT_GT(steps, 5);
    const std::size_t loaded = stage.director.textures().size();

    build();
    render->updateWeaponEffect(data.activeFighters[0]);
    render->playWeaponCA(data.activeFighters[0].pubInfo.modelInfo, true);
    play("entrance", Cue::createBureauCA, false, 10003);
    play("attack", Cue::createSkillAttackCA, false,
         rules.config()["cmonster"].row(10003)->numbers("carriedSkills")[0]);
    play("ultimate", Cue::createSkillAttackCA, true, kUltimate);
    play("death", Cue::createSkillDeathCA, false, kUltimate);
    play("won", Cue::createBureauResultCA);
    // Holds every digit once, so a digit picture that was not preloaded would raise the count.
    render->playHpCA(-1234567890, false, true);
    render->playBurnHpCA(-5, true);
    stage.run(1);
    EXPECT_EQ(stage.director.textures().size(), loaded);

    render.reset();
    stage.director.clearScenes();
    releaseFightAssets(stage.director);
    EXPECT_EQ(stage.director.textures().size(), 0);
}
