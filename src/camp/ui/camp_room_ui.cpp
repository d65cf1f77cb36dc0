/*
 * Draws the room the player trains in. An SCurrentRoom with an end time that comes while the
 * screen is visible redraws the places, the experience and the bonus line, then restarts a timer
 * that counts down to the end and closes the screen. The end is kept in mTime, which the drawing
 * and the timer both read through showTimeLeft. An occupied place gets an animated dummy with the
 * member's hero at it.
 */
#include "camp/ui/camp_room_ui.h"

#include "base/log.h"
#include "cfg/config.h"
#include "net/net.h"
#include "ui/constants.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"
#include "zarn/ca.h"
#include "zarn/role_armature.h"

namespace camp {

using namespace engine;
using ui::Util;

namespace {

constexpr int kDummyKinds = 4;
constexpr int kTrainingTag = 100;
// Far below zero, so that the dummy is drawn behind the place's other children.
constexpr int kTrainingZ = -100;
constexpr Vec2 kTrainingPlace{70, 0};
constexpr Color kNoBonusInk{163, 176, 220};
constexpr Color kBonusInk{255, 213, 107};

// Outlet names in the order of the room's members: entry 0 belongs to members[0].
constexpr struct {
    const char *filled, *empty, *name, *level;
} kOutlets[kMostMembers] = {
    {"mSpriteOwner", "mSpriteOwnerW", "mTxtHouseOwner", "mTxtLevelOwner"},
    {"mSpriteSecond", "mSpriteSecondW", "mTxtSecondRole", "mTxtLevelSecond"},
    {"mSpriteThird", "mSpriteThirdW", "mTxtThirdRole", "mTxtLevelThird"},
    {"mSpriteFourth", "mSpriteFourthW", "mTxtFourthRole", "mTxtLevelFourth"},
};

} // namespace

CampRoomUI::CampRoomUI(ui::Frame& frame) : CampScreen(frame, "campRoomUI")
{
    frame.center.registerOperation("packProto", *this, [this] { packProto(); });
    frame.center.addObserver<SCurrentRoom>([this](const auto& room) { onCurrentRoomRsp(room); },
                                           *this);
}

void CampRoomUI::bind(Binder& b)
{
    for (int i = 0; i < kMostMembers; ++i) {
        b.outlet(kOutlets[i].filled, mPlaces[i].filled);
        b.outlet(kOutlets[i].empty, mPlaces[i].empty);
        b.outlet(kOutlets[i].name, mPlaces[i].name);
        b.outlet(kOutlets[i].level, mPlaces[i].level);
    }
    b.outlet("mTxtRemainTime", mTxtRemainTime);
    b.outlet("mTxtCampFinish", mTxtCampFinish);
    b.outlet("mTxtFullHouse", mTxtFullHouse);
    b.outlet("mTxtExp", mTxtExp);
    b.outlet("mTimeLine", mTimeLine);
    b.callback("onClose", [this] { close(); });
}

void CampRoomUI::onInit()
{
    loadView("ccb/xlyfangjian.ccbi", {.controller = true});
}

void CampRoomUI::packProto()
{
    mFrame.net.sendProtocol(CEnterRoom{.roleId = component().getCurrentRoom()});
}

void CampRoomUI::onCurrentRoomRsp(const SCurrentRoom& room)
{
    // The observer stays registered while the screen is closed, when there is no view to draw
    // into. An end time of 0 means that there is no room.
    if (!isVisible() || room.endTime == 0)
        return;
    draw(room);
    if (const std::int64_t exp = component().getExpOfLastTime(room.profitRate))
        mFrame.uiHelper.showFlowHint(Util::format(mFrame.strtb.named("strCampLastTime"), exp));
}

void CampRoomUI::draw(const SCurrentRoom& room)
{
    // Places past the last member get a null member and are shown empty: with two members, indices
    // 0 and 1 are filled and the rest are not.
    for (std::size_t i = 0; i < mPlaces.size(); ++i)
        showMember(mPlaces[i], i < room.members.size() ? &room.members[i] : nullptr);

    const bool isFull = room.members.size() >= mPlaces.size();
    const int rate = room.profitRate;
    mTimeLine->setVisible(isFull);
    mTxtExp->setText(fmt::format("{}%", rate));
    mTxtCampFinish->setText(Util::grouped(isFull ? component().getFullHoushExperience(rate)
                                                 : component().getGainExperience(rate)) +
                            " Exp");
    mTxtFullHouse->setText(mFrame.strtb.named(isFull ? "strCampBonusYes" : "strCampBonusNo"));
    mTxtFullHouse->setTextColor(isFull ? kBonusInk : kNoBonusInk);

    // Set first, since showTimeLeft reads it. The timer of the drawing before is then replaced, so
    // that only one counts down.
    mTime = room.endTime;
    showTimeLeft();
    mSchedulId.cancel();
    mSchedulId = mView->schedule(
        [this](float) {
            // The first tick that finds one second or less closes the screen, so a room that has
            // already ended closes too.
            if (showTimeLeft() <= 1)
                close();
        },
        1);
}

void CampRoomUI::showMember(const Place& place, const Member* member)
{
    // The place outlives a redraw, so the old dummy must go first or a second one would join it.
    place.filled->removeChildByTag(kTrainingTag);
    place.filled->setVisible(member != nullptr);
    place.empty->setVisible(member == nullptr);
    if (!member)
        return;
    addTraining(*place.filled, member->coatId);
    place.name->setText(member->name);
    place.level->setText(fmt::format("Lv{}", member->level));
}

void CampRoomUI::addTraining(Node& place, int coatId)
{
    const cfg::Row* card = mFrame.config["citemcoat"].row(coatId);
    // An unknown card leaves the place without a dummy, but showMember still writes the name and
    // level.
    if (!card)
        return logWarning("a member of the room shows the unknown hero card {}", coatId);
    // Both ends are included: 3 gives "muzhuang_003.ca". The choice is made afresh at each redraw.
    const int dummy = std::uniform_int_distribution(1, kDummyKinds)(mChance);
    auto training =
        zarn::CA::create(mFrame.director, fmt::format("effect/ca/muzhuang_00{}.ca", dummy));
    if (!training)
        return;

    auto figure =
        zarn::RoleArmature::create(mFrame.director, fmt::format("role/{}", card->text("resId")));
    figure->setRace(ui::constants::coatType(card->number("weaponType")));
    figure->setTag(coatId);
    training->addArmatureTarget("attacker", std::move(figure));
    training->setPosition(kTrainingPlace);
    place.addChild(std::move(training), kTrainingZ, kTrainingTag).play();
}

std::int64_t CampRoomUI::showTimeLeft()
{
    const std::int64_t left = mTime - mFrame.util.getServerTime();
    mTxtRemainTime->setText(Util::getFormatTimeFromSecs(left));
    return left;
}

} // namespace camp
