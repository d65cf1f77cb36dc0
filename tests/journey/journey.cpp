#include "journey.h"

#include "ui/constants.h"
#include "ui/guide.h"
#include "ui/strtb.h"

void Journey::keep(std::string_view name)
{
    picture("journey/" + std::string(name));
}

void Journey::waitForNamed(std::string_view name)
{
    waitFor(client().frame.strtb.named(name));
}

void Journey::launchToLeads()
{
    launchAsNewGuest();
    tap("mBtnEnterGame");
    waitFor("mCharOne");
}

void Journey::hearTheGuide()
{
    waitFor("mSpeech");
    settle();
    for (int line = 0; line < 20 && shows("mSpeech"); ++line)
        play("tap 568 200\nwait 0.3");
}

void Journey::setOutWith(std::string_view heroButton)
{
    tap(heroButton);
    tap("onStartJourney");
    playTheGuideFight();
}

void Journey::playTheGuideFight()
{
    fightUntil("onFuBenClick");
    play("gone mSpeech 30 tapping mSpeech");
    waitForCity();
}

void Journey::waitForCity()
{
    waitUntil([&] { return isInWorld() && shows("onFuBenClick"); }, 60);
}

void Journey::enterCityAs(const std::function<void(role::RoleInfo&)>& change)
{
    ASSERT_TRUE(server.changeRole(launchAsPlayer(), change));
    tap("mBtnEnterGame");
    waitForCity();
    client().frame.guide.noteTold("guide", ui::constants::guideId::firstEnterStages);
}

void Journey::pass(role::RoleInfo& info, int firstStage, int lastStage, int stars)
{
    for (int stage = firstStage; stage <= lastStage; ++stage)
        info.passedFubens.push_back({.fubenId = stage, .starNum = stars});
}
