#include <gmock/gmock.h>

#include "base/log.h"
#include "battle/report/report.h"
#include "support/fights/fight_tables.h"

namespace battle {
namespace {

using namespace fight;
using fight::Effect; // the record, not the rules' class
using testing::ElementsAre;
using testing::IsEmpty;

constexpr Id kAttack = 50002, kManual = 52011, kUltimate = 54001;

// A computed fight of the fighters 1 and 2, whose first duel has been opened.
class ReportStream : public testing::Test {
protected:
    ReportStream() { start(); }

    void start()
    {
        data = report.onRecvStartFight({.activeFighters = {{1}}, .passiveFighters = {{2}}});
        report.onRecvStartBureau(duel(0));
    }

    static SStartBureau duel(int bureauNum)
    {
        return {plainContender(1).detailInfo, plainContender(2).detailInfo, bureauNum,
                FIGHT_RESULT_ACTIVE_WIN};
    }

    // Answers the entries of the events.
    EventEntry::List receive(std::initializer_list<Event> events)
    {
        EventEntry::List entries;
        for (const Event& event : events) {
            report.onRecvFightProto(event);
            entries.push_back(&data->fightProto.back());
        }
        return entries;
    }

    void end() { report.onRecvEndFight({2, FIGHT_RESULT_ACTIVE_LOSE, FIGHT_RESULT_ACTIVE_LOSE}); }

    static SkillToTarget strike(Id releaserId, Id skillId, Amount hpChange = 0)
    {
        return {0, releaserId, skillId, 3 - releaserId, Defender_Injured, {}, {hpChange}};
    }

    Report report{testRules(), ""};
    std::shared_ptr<FightData> data;
};

TEST_F(ReportStream, ADuelIsReadyWhenTheNextOrTheEndHasArrived)
{
    const auto first = receive({BeginRound{1}, strike(1, kAttack, -300), EndSkill{}});
    EXPECT_FALSE(data->isReady);

    report.onRecvStartBureau(duel(1));
    const EventEntry& second = data->fightProto.back();
    EXPECT_TRUE(data->isReady && data->fightProto.front().isReady);
    EXPECT_FALSE(second.isReady);
    EXPECT_EQ(first[1]->targetDisplay.hp, 700);

    // Neither values nor the cause of a death are taken from the duel before.
    const auto later = receive({Effect{2, 60490, -1}, FighterDead{2, kAttack}});
    end();
    EXPECT_TRUE(second.isReady);
    EXPECT_EQ(later[0]->display.hp, 999);
    EXPECT_EQ(first[1]->targetDead, nullptr);
    EXPECT_EQ(data->fightStar, 2);

    LogCapture log;
    end();
    receive({BeginRound{1}});
    EXPECT_EQ(log.problems().size(), 2u);
    EXPECT_EQ(data->fightProto.size(), 8u);
    EXPECT_THAT(data->bureauResult, ElementsAre(FIGHT_RESULT_ACTIVE_WIN, FIGHT_RESULT_ACTIVE_LOSE));
}

TEST_F(ReportStream, FiredSkillsHangOnWhatTheyInterrupt)
{
    const auto opening =
        receive({SkillEach{1, 52190}, EndSkill{}, SkillEach{2, 52220}, EndSkill{}});
    const auto round =
        receive({BeginRound{0}, BeginRound{1}, strike(1, kManual), strike(2, kManual),
                 SkillToSelf{0, 1, kManual}, strike(2, kUltimate)});
    const auto skill = receive({StartSkill{1, kAttack}, Effect{1, 60490, -1}, strike(2, kManual),
                                EndSkill{}, strike(1, kAttack), EndSkill{}, strike(1, kManual),
                                EndSkill{}, strike(1, kUltimate), EndSkill{}});
    end();

    const EventEntry& bureau = data->fightProto.front();
    EXPECT_THAT(bureau.activeSkillEach, ElementsAre(opening[0]));
    EXPECT_THAT(bureau.passiveSkillEach, ElementsAre(opening[2]));
    EXPECT_EQ(bureau.endSkill, opening[3]);
    EXPECT_THAT(round[0]->manualSkills, IsEmpty());
    EXPECT_THAT(round[1]->manualSkills, ElementsAre(round[2], round[3], round[4]));
    EXPECT_EQ(round[1]->superSkill, round[5]);
    EXPECT_THAT(skill[0]->effects, ElementsAre(skill[1]));
    EXPECT_THAT(skill[0]->defenderManual, ElementsAre(skill[2]));
    EXPECT_EQ(skill[0]->attackerSkill, skill[4]);
    EXPECT_THAT(skill[0]->attackerManual, ElementsAre(skill[6]));
    EXPECT_EQ(skill[0]->superSkill, skill[8]);
    EXPECT_EQ(skill[4]->endSkill, skill[5]);
}

TEST_F(ReportStream, ASkillOwnsWhatLiesBeforeItsEnd)
{
    const auto e = receive({strike(1, kAttack, -100), BanSkill{1, 52120}, MpCostRate{2, 1},
                            AddEffect{2, 60110}, RemoveEffect{1, 60110}, ResetSkillCd{1, 52120},
                            Effect{1, 60221, -1000}, FighterDead{1, 60221}, EndSkill{},
                            MpCostRate{2, 2}, RemoveEffect{2, 60110}});
    const auto own =
        receive({SkillToSelf{0, 2, kManual, {400}}, ResetSkillCd{2, 52120}, EndSkill{}});
    end();

    EXPECT_THAT(e[0]->banSkills, ElementsAre(e[1]));
    EXPECT_EQ(e[0]->mpCostRate, e[2]);
    EXPECT_THAT(e[0]->addEffects, ElementsAre(e[3]));
    EXPECT_THAT(e[0]->removeEffects, ElementsAre(e[4]));
    EXPECT_THAT(e[0]->resetSkillCds, IsEmpty());
    EXPECT_THAT(e[0]->effects, IsEmpty());
    EXPECT_EQ(e[0]->reboundEffect22, e[6]);
    EXPECT_EQ(e[0]->releaserDead, e[7]);
    EXPECT_THAT(e[0]->targetHpChanges, ElementsAre(-33, -33, -34));
    EXPECT_THAT(own[0]->resetSkillCds, ElementsAre(own[1]));
    EXPECT_EQ(own[0]->display.hp, 1000);
}

TEST_F(ReportStream, TheLastFiveWholeReportsAreKept)
{
    std::vector<std::shared_ptr<FightData>> all;
    for (const ReportId uuid : {1, 2, 3, 3, 4, 5}) {
        start();
        if (uuid != 5)
            end();
        report.onRecvEndFightReport({uuid});
        all.push_back(data);
    }
    EXPECT_TRUE(data->isFightReport);
    EXPECT_EQ(report.cached(1), nullptr);
    EXPECT_EQ(report.cached(2), all[1]);
    EXPECT_EQ(report.cached(3), all[2]);
    EXPECT_EQ(report.cached(5), nullptr);
}

} // namespace
} // namespace battle
