#include "battle/ui/result/arena_results.h"

#include "base/log.h"
#include "cfg/config.h"
#include "ui/constants.h"
#include "ui/util.h"

namespace battle {

using namespace engine;

void PvPResultUI::bind(Binder& b)
{
    ResultUI::bind(b);
    bindAdvice(b);
    const auto bindStanding = [&](const std::string& name, Standing& standing) {
        b.outlet("mTxt" + name, standing.value);
        b.outlet("mImg" + name, standing.arrow);
        if (&standing != &mLevel)
            b.outlet("mTxt" + name + "Changed", standing.changed);
    };
    bindStanding("Rank", mRank);
    bindStanding("Honor", mHonor);
    bindStanding("Repu", mRepu);
    bindStanding("Level", mLevel);
    b.callback("onReturn", [this] { mControls.closeBattle(); });
}

bool PvPResultUI::fill()
{
    return withAward(mData.pvpFightAward, mData.pvpFightAwardCallBack,
                     [this](const auto& award) { setAward(award); });
}

// A positive change of rank is a climb, so the rank's number falls by it.
void PvPResultUI::setAward(const fight::SPVPFightAward& award)
{
    mRank.show(ui::Util::grouped(Amount{award.oldRank} - award.changeRank), award.changeRank);
    mHonor.show(ui::Util::grouped(Amount{award.oldHonor} + award.changeHonor), award.changeHonor);
    mRepu.show(ui::Util::grouped(Amount{award.oldReputation} + award.changeReputation),
               award.changeReputation);

    const cfg::Row* rank = mFrame.config["cjjcmilitaryrank"].row(award.newMilitaryRankId);
    if (!rank)
        return logWarning("cjjcmilitaryrank has no rank {}", award.newMilitaryRankId);
    mLevel.show(std::string(rank->text("name")),
                Amount{award.newMilitaryRankId} - award.oldMilitaryRankId);
}

void PvPResultUI::Standing::show(std::string now, std::int64_t change)
{
    value->setText(std::move(now));
    if (changed)
        changed->setText(ui::Util::grouped(change));
    arrow->setVisible(change != 0);
    arrow->setImage(change > 0 ? "ui/ccbResources/zhandou/tb_lvjiantou.png"
                               : "ui/ccbResources/zhandou/tb_hongjiantou.png");
}

void JJCUI::bind(Binder& b)
{
    ResultUI::bind(b);
    bindAdvice(b, false);
    mBureaus.bind(b);
    b.outlet("mTxtMedal", mTxtMedal);
    b.outlet("mTxtRank1", mTxtRank1);
    b.outlet("mTxtRank2", mTxtRank2);
    b.outlet("mTxtLevel1", mTxtLevel1);
    b.outlet("mTxtLevel2", mTxtLevel2);
    b.callback("onReturn", [this] { mControls.closeBattle(); });
}

bool JJCUI::fill()
{
    mBureaus.fill(mFrame, mData);
    return withAward(mData.jjcFightAward, mData.jjcFightAwardCallBack, [this](const auto& award) {
        mTxtMedal->setText(ui::Util::grouped(award.getMedal));
        mTxtRank1->setText(ui::Util::grouped(award.oldRank));
        mTxtRank2->setText(ui::Util::grouped(award.newRank));
        mTxtLevel1->setText(std::string(ui::constants::worldjjcName(award.oldGroup)));
        mTxtLevel2->setText(std::string(ui::constants::worldjjcName(award.newGroup)));
    });
}

} // namespace battle
