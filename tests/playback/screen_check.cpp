/*
 * Compares the bars of the real in-battle screen with the state of the rules at two moments of a
 * playback. While the rules run, each fresh event files the gauges of both fighters under its
 * index, and only the last event of a batch keeps its entry. When the playback moves on, the index
 * of the last played entry picks the state to compare; while a duel opens, its start record gives
 * the numbers instead. A match must therefore be followed before it fights, and the screen laid
 * before its playback starts.
 */
#include "screen_check.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/progress.h"
#include "ui/frame.h"

namespace battle {

void ScreenCheck::follow(Match& match)
{
    mTruth.clear();
    mBatchAfter = 0;
    match.onFreshEvent = [this, &match] { noteRules(match.driver); };
}

void ScreenCheck::cover(Theatre& theatre, FightData& data)
{
    mData = &data;
    mFrame.director.replaceScene(mFrame.director.make<engine::Scene>());
    mFrame.director.settleScenes();
    // The theatre keeps a plain pointer to this screen, so uncover() has to wait until the theatre
    // no longer plays.
    theatre.hud.real =
        &mScreens.emplace(mFrame, mFrame.director.runningScene().add(), data, mControls, mSlides);
    theatre.stage.onMovingOn = [this] { afterSkill(); };
}

// A batch is sent before it joins the list, and the rules stand at its end.
void ScreenCheck::noteRules(const Driver& driver)
{
    const int listed = int(driver.data()->fightProto.size());
    // The list keeps its length while a batch is made, so an unchanged length means that the same
    // batch goes on and its earlier note is replaced. With 10 entries listed and a batch of 3, the
    // notes go to 11, 12 and 13, and only 13 stays.
    if (std::exchange(mBatchAfter, listed) == listed)
        mTruth.erase(mLastNoted);
    else
        mLastNoted = listed;

    const auto gaugesOf = [](const Fighter& fighter) {
        const auto isAffordedUltimate = [&](const Skill& skill) {
            return skill.cskill().triggerPoint == TP_Skill_Unique &&
                   fighter.sp >= skill.cskill().spCost;
        };
        return Gauges{{toAmount(std::max(fighter.hp, 0.0)), toAmount(fighter.hpMax)},
                      {toAmount(fighter.mp), toAmount(fighter.mpMax)},
                      {toAmount(fighter.sp), toAmount(fighter.spMax)},
                      std::ranges::any_of(fighter.skills(), isAffordedUltimate)};
    };
    const Fight& fight = *driver.fightLogic();
    mTruth[++mLastNoted] = {gaugesOf(*fight.passiveFighter()), gaugesOf(*fight.activeFighter())};
}

const EventEntry* ScreenCheck::lastPlayed() const
{
    const auto& list = mData->fightProto;
    const auto last = std::find_if(list.rbegin(), list.rend(), std::mem_fn(&EventEntry::played));
    return last == list.rend() ? nullptr : &*last;
}

// The rules build a duel's fighters from the referee's record.
void ScreenCheck::afterFrame()
{
    // Without a screen, mData may point to a fight that is gone, so the list is left alone then.
    const EventEntry* last = mScreens ? lastPlayed() : nullptr;
    const auto* start = last ? last->as<fight::SStartBureau>() : nullptr;
    if (!start)
        return;
    const auto gaugesOf = [](const fight::FighterDetail& dealt) {
        return Gauges{{dealt.hp, dealt.hpMax}, {dealt.mp, dealt.mpMax}, {dealt.sp, dealt.spMax}};
    };
    expectShown({gaugesOf(start->passiveFighterInfo), gaugesOf(start->activeFighterInfo)},
                last->index);
    ++openingFrames;
}

void ScreenCheck::afterSkill()
{
    const EventEntry* last = lastPlayed();
    if (skipping || !last || !mTruth.contains(last->index))
        return;
    // A live fight fills the rage bar by the rules, which are past a tapped skill before it shows.
    const auto& list = mData->fightProto;
    // Indices count from 1, so list[last->index] is the entry after the last played one; the test
    // against the list's end keeps it in range.
    if (!mData->isReport && last != &list.back() && list[last->index].isSkillTo())
        return;
    expectShown(mTruth.at(last->index), last->index);
    ++skills;
}

void ScreenCheck::expectShown(const Sides& sides, int index)
{
    if (testing::Test::HasFailure())
        return;
    SCOPED_TRACE(fmt::format("after entry {}", index));
    mFrame.director.step(1.5);
    engine::Scene& scene = mFrame.director.runningScene();
    for (const bool left : {false, true}) {
        const std::string side = left ? "mLeft" : "mRight";
        const auto percent = [&](const char* bar) {
            return std::lround(scene.find<engine::Progress>(side + bar)->percent());
        };
        const auto& [hp, mp, sp, affordsUltimate] = sides[left];
        SCOPED_TRACE(side);
        const auto expectLabelled = [&](const char* bar, const Gauge& gauge) {
            EXPECT_EQ(scene.find(side + "Txt" + bar)->caption(),
                      fmt::format("{}/{}", gauge.value, gauge.maximum));
            EXPECT_EQ(percent(bar), gauge.percent()) << bar;
        };
        expectLabelled("Hp", hp);
        // A death empties the mana on screen, but not in the rules.
        if (hp.value > 0)
            expectLabelled("Mp", mp);
        // With 60 of 100 rage and an ultimate that costs 50, the bar passes at 100 or at 60; if no
        // ultimate is affordable, only 60 passes.
        if (!affordsUltimate || percent("Sp") != 100) {
            EXPECT_EQ(percent("Sp"), sp.percent());
        }
    }
}

} // namespace battle
