/*
 * Subscribes to the server's achievement messages and writes what they tell into the role's
 * AchieveComponent. Tab lists, the title, its gift and newly finished steps change the stored
 * state, while a refused claim and a claimed achievement are just logged. The screens read that
 * state when they handle the same messages, so the storing has to come first.
 */
#include "achievement/logic/achieve_module.h"

#include "base/log.h"

namespace achievement {

void AchieveModule::init(net::Dispatcher& net)
{
    net.addProtocolFactory(factory());
    net.registerProtoHandler(this, &AchieveModule::onAchieveInfoResponse);
    net.registerProtoHandler(this, &AchieveModule::onAchieveTitleResponse);
    net.registerProtoHandler(this, &AchieveModule::onResultCodeResponse);
    net.registerProtoHandler(this, &AchieveModule::onTitleUpResponse);
    net.registerProtoHandler(this, &AchieveModule::onGetAchieveRewardResponse);
    net.registerProtoHandler(this, &AchieveModule::onGetTitleRewardResponse);
    net.registerProtoHandler(this, &AchieveModule::onNewAchvFinishResponse);
}

void AchieveModule::onAchieveInfoResponse(const SAchvInfo& message)
{
    logPrintf("Achievements of tab {}: {} begun", message.showType, message.achvList.size());
    // AchieveUI redraws whichever tab is current, so the reply's tab is made current here. After
    // several requests the last reply decides which tab is shown.
    component().setCurType(message.showType);
    component().addAchieveList(message.showType, message.achvList);
}

void AchieveModule::onAchieveTitleResponse(const SAchvTitle& message)
{
    logPrintf("Title {} with {} points", message.titleId, message.allAchv);
    component().setTitleId(message.titleId);
    const int goal = component().getAchieveTitle(message.titleId).number("point");
    // With a goal of 100, a total of 120 makes the gift wait until it is taken.
    component().setGiftWaiting(message.allAchv >= goal && !message.getReward);
}

void AchieveModule::onResultCodeResponse(const SResultCode& message)
{
    logInfo("The server refused an achievement claim: {}",
            message.result == PKG_FULL ? "the bag is full" : "it is not due, or taken already");
}

void AchieveModule::onTitleUpResponse(const STitleUp& message)
{
    logPrintf("Advanced to title {}", message.newTitleId);
    component().setTitleId(message.newTitleId);
}

void AchieveModule::onGetAchieveRewardResponse(const SGetAchvReward& message)
{
    // The list stays as it was: AchieveUI asks for it again on this message, and that reply brings
    // the new count.
    logPrintf("Got the reward of achievement {}", message.achvId);
}

void AchieveModule::onGetTitleRewardResponse(const SGetTitleReward& message)
{
    logPrintf("Got the gift of title {}", message.titleId);
    component().setTitleId(message.titleId);
}

void AchieveModule::onNewAchvFinishResponse(const SNewAchv& message)
{
    component().noteWaitingReward(message.achvId);
    // Step 0 marks the tab as having a reward but announces nothing as newly finished.
    if (message.step == 0)
        return;
    logPrintf("Finished step {} of achievement {}", message.step, message.achvId);
    component().setNewAchieveFinishFlag(true);
}

} // namespace achievement
