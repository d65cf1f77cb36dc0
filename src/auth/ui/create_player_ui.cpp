#include "auth/ui/create_player_ui.h"

#include "auth/logic/channel.h"
#include "base/strings.h"
#include "protocols/login/messages.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/motion.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"
#include "zarn/role_armature.h"

#include <fmt/core.h>

namespace auth {

using namespace engine;

namespace {

constexpr std::string_view kLeadWords[] = {"One", "Two", "Three", "Four"};
constexpr int kLeadRows = 70000; // a lead's row of cprotagonist is this plus its number
constexpr int kBadInviter = 9073;
constexpr int kEnterName = 9075;
constexpr std::size_t kMostInviterDigits = 19; // what surely fits 64 bits
constexpr Vec2 kOutOfReach{1600, 1600};

constexpr double kChangeSeconds = 0.25;
constexpr float kChosenScale = 1.22f;
constexpr Color kSunkInNight{140, 136, 196};

bool isDecimalNumber(std::string_view text)
{
    return !text.starts_with('0') && text.find_first_not_of("0123456789") == text.npos;
}

void change(Node& node, Action action)
{
    node.stopAllActions();
    node.runAction(std::move(action));
}

} // namespace

CreatePlayerUI::CreatePlayerUI(ui::Frame& frame, Channel& channel)
    : UIBase(frame, "createPlayerUI", ui::Closing::Detach), mChannel(channel)
{
}

void CreatePlayerUI::bind(Binder& b)
{
    b.animationManager("mAnimMgr", mAnimMgr);
    for (int lead = 1; lead <= kLeads; ++lead) {
        const std::string word(kLeadWords[lead - 1]);
        b.outlet("mChar" + word, mCharList[lead - 1]);
        b.callback("onSelectPlayer" + word, [this, lead] { chooseCharacter(lead); });
    }
    b.outlet("mInputName", mInputName);
    b.outlet("mInviteId", mInviteId);
    b.outlet("mNodeInvite", mNodeInvite);
    b.outlet("mBtnSelectRole", mBtnSelectRole);
    b.outlet("mLight", mLight);
    b.outlet("mPrompt", mPrompt);
    b.outlet("mForm", mForm);
    b.callback("onRandClick", [this] { onRandClick(); });
    b.callback("onLeftClick", [this] { turn(-1); });
    b.callback("onRightClick", [this] { turn(1); });
    b.callback("onCreateRoleConfirm", [this] { onCreateRoleConfirm(); });
}

void CreatePlayerUI::onInit()
{
    loadView("ccb/createlead.ccbi", {.modal = false, .aniMgr = "mAnimMgr"});
    mView->setTouchListener({
        .began = [this](const Touch&) { return isVisible() && !mSelected; },
        .ended = [this](const Touch& touch) { onTouchEnded(touch); },
    });
    mBtnSelectRole->onClick([this] { mInviteId->beginEditing(); });
    mPrompt->runAction(act::forever(act::sequence(
        {act::fadeTo(0.9, 0.55f, Ease::SineInOut), act::fadeIn(0.9, Ease::SineInOut)})));

    if (mFrame.native.sdkLanguage() == "english") {
        mNodeInvite->setPosition(kOutOfReach);
        mBtnSelectRole->setPosition(kOutOfReach);
    }
}

void CreatePlayerUI::onTouchEnded(const Touch& touch)
{
    const auto touched = std::ranges::find_if(
        mCharList, [&](const auto& figure) { return figure->containsWorldPoint(touch.location); });
    if (mSelected || touched == mCharList.end())
        return;
    if (mChannel.isProvider(native::provider::kQ9lume))
        mInputName->setText("");
    else
        onRandClick();

    mPrompt->removeFromParent();
    mLight->setPosition({(*touched)->position().x, mLight->position().y});
    mForm->setVisible(true);
    ui::fadeIn(*mForm);
    select(static_cast<int>(touched - mCharList.begin()) + 1);
}

void CreatePlayerUI::onRandClick()
{
    mInputName->setText(mFrame.util.genRandName());
}

void CreatePlayerUI::turn(int step)
{
    if (mSelected)
        select((*mSelected - 1 + step + kLeads) % kLeads + 1);
}

void CreatePlayerUI::select(int lead)
{
    mSelected = lead;
    showSelection();
    mAnimMgr->runAnimations(fmt::format("lead{}_1", lead));
}

// The light goes to the chosen lead, and the others sink into the night.
void CreatePlayerUI::showSelection()
{
    for (int lead = 1; lead <= kLeads; ++lead) {
        Node& place = *mCharList[lead - 1];
        const bool chosen = lead == mSelected;
        place.setZOrder(chosen ? 1 : 0);
        place.find<zarn::RoleArmature>(fmt::format("figure{}", lead))->cue("proud");
        change(*place.find("body"),
               act::together({act::scaleTo(kChangeSeconds, chosen ? kChosenScale : 1, Ease::Out),
                              act::tintTo(kChangeSeconds, chosen ? Color() : kSunkInNight)}));
        for (const auto mark : {"lit", "chosen"})
            change(*place.find(mark), act::fadeTo(kChangeSeconds, chosen ? 1 : 0));
    }
    const Vec2 foot{mCharList[*mSelected - 1]->position().x, mLight->position().y};
    change(*mLight, act::together({act::moveTo(kChangeSeconds, foot, Ease::Out),
                                   act::fadeIn(kChangeSeconds)}));
}

void CreatePlayerUI::onCreateRoleConfirm()
{
    if (!mSelected)
        return;
    // The gesture ends with the request, so a further tap must not start it anew.
    const std::string gesture = fmt::format("lead{}_3", *mSelected);
    if (mAnimMgr->runningSequence() != gesture)
        mAnimMgr->runAnimations(gesture);
}

void CreatePlayerUI::chooseCharacter(int lead)
{
    login::CCreateRole request{.name = mInputName->text(), .avatarId = kLeadRows + lead};
    const std::string inviter = mInviteId->text();
    if (request.name.empty())
        return mFrame.uiHelper.showFlowHint(kEnterName);
    if (!isDecimalNumber(inviter))
        return mFrame.uiHelper.showFlowHint(kBadInviter);
    if (inviter.size() <= kMostInviterDigits)
        request.inviteRoleId = parseNumber<protocols::RoleId>(inviter).value_or(0);

    mFrame.clientRole.setCreateName(request.name);
    mFrame.net.sendProtocol(request);
    mChannel.brevantoEvent("1", "1", "0");
    mFrame.clientRole.getSelf().setPlayerId(request.avatarId);
    mFrame.audioWrapper.playEffect(ui::constants::Sounds::confirm);
    mFrame.net.startTimeOut();
}

} // namespace auth
