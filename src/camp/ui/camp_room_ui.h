#pragma once

#include "camp/rules/rules.h"
#include "camp/ui/camp_screen.h"
#include "engine/text/label.h"

#include <array>
#include <random>

namespace camp {

// "campRoomUI": the player's room, with its members at their dummies. Opening it draws nothing;
// each `SCurrentRoom` does.
class CampRoomUI : public CampScreen {
public:
    explicit CampRoomUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

private:
    struct Place {
        engine::Handle<engine::Node> filled;
        engine::Handle<engine::Node> empty;
        engine::Handle<engine::Label> name;
        engine::Handle<engine::Label> level;
    };

    void onInit() override;
    // Asks the server to enter the player's current room. Not called: the lobby asks by itself.
    void packProto();
    void onCurrentRoomRsp(const SCurrentRoom& room);
    void draw(const SCurrentRoom& room);
    void showMember(const Place& place, const Member* member);
    void addTraining(engine::Node& place, int coatId);
    std::int64_t showTimeLeft();

    std::int64_t mTime = 0; // the end of the room drawn last
    engine::Timer mSchedulId;
    std::minstd_rand mChance{std::random_device()()};

    std::array<Place, kMostMembers> mPlaces;
    engine::Handle<engine::Label> mTxtRemainTime;
    engine::Handle<engine::Label> mTxtCampFinish;
    engine::Handle<engine::Label> mTxtFullHouse;
    engine::Handle<engine::Label> mTxtExp;  // shows the room's rate
    engine::Handle<engine::Node> mTimeLine; // shown while the room is full
};

} // namespace camp
