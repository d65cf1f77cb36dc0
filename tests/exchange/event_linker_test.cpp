/*
 * Checks how the linker ties a flat stream of fight events together, so that a skill's entry
 * points to the effects, deaths and end that belong to it. The fixture opens one duel, and link()
 * sends a batch through the linker and answers the entries it appended to the shared FightData.
 * Where an event is hung depends on the fighter it names, on its cause and on what was open before
 * it, so the order within a batch and between batches is part of each case.
 */
#include <gmock/gmock.h>

#include "stand_ins.h"

namespace battle {
namespace {

using namespace fight;
using fight::Effect; // the record, not the rules' class
using testing::ElementsAre;
using testing::IsEmpty;

// A duel of the fighters 1 and 2, whose start is entry 1.
class Linking : public testing::Test {
protected:
    Linking()
    {
        SStartBureau start{plainContender(1).detailInfo, plainContender(2).detailInfo};
        start.passiveFighterInfo.hp = 100;
        data.addFighterDetailInfo(start.activeFighterInfo);
        data.addFighterDetailInfo(start.passiveFighterInfo);
        linker.displayProtoCallback({{std::make_shared<const SStartBureau>(start)}});
        // Whatever the duel's start told the scene is forgotten, so that the tests see the calls
        // of their own entries.
        scene.calls.clear();
    }

    // Answers the entries of the batch.
    EventEntry::List link(std::initializer_list<Event> events)
    {
        std::vector<EventEntry::Record> records;
        for (const Event& event : events)
            records.push_back(std::make_shared<const Event>(event));
        // The linker appends one entry for each event, so the batch is the tail of fightProto. The
        // tests keep these pointers across later batches, which needs a container that does not
        // move its elements when it grows.
        linker.displayProtoCallback(records);
        EventEntry::List entries;
        for (auto at = data.fightProto.end() - events.size(); at != data.fightProto.end(); ++at)
            entries.push_back(&*at);
        return entries;
    }

    EventEntry* fire(Id releaserId, Id skillId, Amount hpChange = 0)
    {
        return link({strike(releaserId, skillId, hpChange), EndSkill{releaserId, skillId}}).front();
    }

    static SkillToTarget strike(Id releaserId, Id skillId, Amount hpChange)
    {
        // The target is the other fighter: 3 - 1 is 2 and 3 - 2 is 1. No other ids work here.
        return {0, releaserId, skillId, 3 - releaserId, Defender_Injured, {}, {hpChange}};
    }

    NotingScene scene;
    FightData data{{.activeFighters = {{1}}, .passiveFighters = {{2}}}, testRules(), ""};
    EventLinker linker{testRules(), data, scene};
};

TEST_F(Linking, ADoubleKnockOutByARebound)
{
    const auto e = link({strike(1, 50002, -100), Effect{1, 60221, -1000}, FighterDead{1, 60221},
                         FighterDead{2, 50002}, FighterRevive{2, 120, 30}, EndSkill{1, 50002}});
    // A death is matched by its cause. 60221 is the effect that struck fighter 1, and 50002 is the
    // skill that struck fighter 2.
    EXPECT_EQ(e[1]->fighterDead, e[2]);
    EXPECT_EQ(e[0]->reboundEffect22, e[1]);
    EXPECT_EQ(e[0]->releaserDead, e[2]);
    EXPECT_EQ(e[0]->targetDead, e[3]);
    EXPECT_EQ(e[0]->endSkill, e[5]);
    // The effect that fell back on the attacker is linked as a rebound and must not be listed here
    // a second time.
    EXPECT_THAT(e[0]->effects, IsEmpty());
    // The loss is spread over three hits, and the last takes the remainder: 33 + 33 + 34 is 100.
    EXPECT_THAT(e[0]->targetHpChanges, ElementsAre(-33, -33, -34));
    EXPECT_EQ(e[3]->fighterRevive, e[4]);
    EXPECT_EQ(e[2]->display, (Vitals{0, 0, 0}));
    // The death already shows the values of the revival that followed it, and the next strike
    // starts from them: 120 - 20 is 100.
    EXPECT_EQ(e[3]->display, (Vitals{120, 30, 0}));
    EXPECT_EQ(fire(1, 50001, -20)->targetDisplay.hp, 100);
}

TEST_F(Linking, WhatASkillBringsWithIt)
{
    const auto hit =
        link({strike(1, 50001, 0), BanSkill{1, 52120}, BanSkill{2, 52120}, ResetSkillCd{1, 52120},
              MpCostRate{2, 1}, MpCostRate{2, 2}, Effect{2, 60490, -1}, Effect{1, 60320, -1},
              RemoveEffect{1, 60110}, AddEffect{2, 60110}, EndSkill{1, 50001}});
    // A strike takes the ban on its target and leaves the one on its releaser. The skill on
    // oneself below is the reverse case: it takes the releaser's reset and no ban.
    EXPECT_THAT(hit[0]->banSkills, ElementsAre(hit[2]));
    EXPECT_THAT(hit[0]->resetSkillCds, IsEmpty());
    // Of two rates in one skill the later one counts.
    EXPECT_EQ(hit[0]->mpCostRate, hit[5]);
    EXPECT_THAT(hit[0]->effects, ElementsAre(hit[6]));
    EXPECT_EQ(hit[0]->reboundEffect32, hit[7]);
    EXPECT_THAT(hit[0]->removeEffects, ElementsAre(hit[8]));
    EXPECT_THAT(hit[0]->addEffects, ElementsAre(hit[9]));
    // A strike that changes no health has no hits to show, not a hit of zero.
    EXPECT_THAT(hit[0]->targetHpChanges, IsEmpty());

    const auto own = link({SkillToSelf{0, 1, 52620}, ResetSkillCd{1, 52120}, ResetSkillCd{2, 52120},
                           BanSkill{1, 52120}, EndSkill{1, 52620}});
    EXPECT_THAT(own[0]->resetSkillCds, ElementsAre(own[1]));
    EXPECT_THAT(own[0]->banSkills, IsEmpty());
}

TEST_F(Linking, DuelStartSkillsHangOnTheDuel)
{
    const auto e = link({SkillEach{1, 52190}, EndSkill{1, 52190}, SkillEach{2, 52220},
                         Effect{2, 60360, 5}, EndSkill{2, 52220}});
    const EventEntry& duel = data.fightProto.front();
    // These skills come before any round, so each side's list is kept on the duel's own entry,
    // which also receives the end of the last one.
    EXPECT_TRUE(duel.isReady);
    EXPECT_THAT(duel.activeSkillEach, ElementsAre(e[0]));
    EXPECT_THAT(duel.passiveSkillEach, ElementsAre(e[2]));
    EXPECT_EQ(e[0]->endSkill, e[1]);
    EXPECT_EQ(duel.endSkill, e[4]);
}

TEST_F(Linking, FiredSkillsHangOnWhatTheyInterrupt)
{
    const EventEntry* beforeAnyRound = fire(1, 54001);
    EXPECT_EQ(data.fightProto.front().superSkill, beforeAnyRound);
    EventEntry* round = link({BeginRound{1}}).front();
    // A braced list runs its calls from left to right. Each call adds a skill and its end, so
    // after the round at 4 the skills are entries 5, 7, 9 and 11.
    const EventEntry::List early{fire(1, 52011), fire(2, 52011), fire(1, 52021), fire(2, 54001)};
    EXPECT_THAT(round->manualSkills, ElementsAre(early[0], early[1], early[2]));
    EXPECT_EQ(round->superSkill, early[3]);

    EventEntry* start = link({StartSkill{1, 50001}}).front();
    // Once a skill has started, the side matters: fighter 2 is the defender, and 50001 is the
    // started skill itself. That one is entry 16, which is missing from the calls below because
    // the scene is not told of it.
    const EventEntry::List late{fire(2, 52011), fire(1, 50001), fire(1, 52011), fire(1, 54001)};
    EXPECT_THAT(start->defenderManual, ElementsAre(late[0]));
    EXPECT_EQ(start->attackerSkill, late[1]);
    EXPECT_THAT(start->attackerManual, ElementsAre(late[2]));
    EXPECT_EQ(start->superSkill, late[3]);
    EXPECT_THAT(scene.calls, ElementsAre("super 2", "manual 5", "manual 7", "manual 9", "super 11",
                                         "manual 14", "manual 18", "super 20"));
}

TEST_F(Linking, ShownValuesStayWithinTheirBounds)
{
    EXPECT_EQ(link({StartSkill{2, 50001, -30, -5}})[0]->display, (Vitals{100, 70, 0}));
    // Health of 100 - 150 stops at 0, and the third value stops at 150 instead of 200. The next
    // effect is cut at 1000 in the same way.
    EXPECT_EQ(link({Effect{2, 60490, -150, 0, 200}})[0]->display, (Vitals{0, 70, 150}));
    EXPECT_EQ(link({Effect{2, 60360, 1600}})[0]->display.hp, 1000);
    // The values in a death replace health and the second value instead of being added; the third
    // keeps its 150.
    EXPECT_EQ(link({FighterDead{2, 7, 200, 45}})[0]->display, (Vitals{200, 45, 150}));
}

} // namespace
} // namespace battle
