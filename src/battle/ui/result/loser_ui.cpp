#include "battle/ui/result/loser_ui.h"

#include "net/net.h"
#include "role/client_role.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"

namespace battle {

void LoserUI::bind(engine::Binder& b)
{
    ResultUI::bind(b);
    bindAdvice(b);
    if (mData.isBlood)
        mBureaus.bind(b);
    b.callback("onSkip", [this] { mControls.closeBattle(); });
    b.callback("onTutorial", [this] { onTutorial(); });
}

bool LoserUI::fill()
{
    if (mData.isBlood)
        mBureaus.fill(mFrame, mData);
    return true;
}

// Only stages have a report that shows how they are won. Without a connection the request is lost.
void LoserUI::onTutorial()
{
    if (mFrame.clientRole.isReconnect())
        return mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strReconnecting"));
    using enum fight::FightType;
    const fight::FightType type = mData.fightType;
    if (type == FIGHT_TYPE_FUBEN || type == FIGHT_TYPE_TRIAL_FB || type == FIGHT_TYPE_MAGIC_ARRAY ||
        type == FIGHT_TYPE_FB_BLOOD)
        mFrame.net.sendProtocol(fight::CFubenFightReport{.fubenId = mData.resId});
}

} // namespace battle
