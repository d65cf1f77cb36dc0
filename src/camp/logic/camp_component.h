#pragma once

#include "protocols/camp/messages.h"
#include "role/own_role.h"

namespace camp {

// What the server has told of the camp, kept on the player's role.
class CampComponent : public role::Component {
public:
    static constexpr std::string_view kName = "campComp";

    CampComponent(const cfg::Config& config, const role::OwnRole& self)
        : mConfig(config), mSelf(self)
    {
    }

    // Forgets the rooms and the last entry; the daily count stays.
    void init();
    void dailyClean() override { mCampTimes = 0; }

    // Kept with the highest rate first. Places count from 1; beyond a list there is null.
    void setEnterRoomList(std::vector<Room> rooms);
    void setFriendRoomList(std::vector<Room> rooms);
    const Room* getEnterRoomByIdx(int place) const;
    const Room* getFriendRoomByIdx(int place) const;
    int getEnterRoomCount() const { return std::ssize(mEnterRoomList); }
    int getFriendRoomCount() const { return std::ssize(mFriendRoomList); }

    // A room is named by its owner; 0 is none.
    void setCurrentRoom(protocols::RoleId owner) { mCurrentRoom = owner; }
    protocols::RoleId getCurrentRoom() const { return mCurrentRoom; }
    bool isTraining() const { return mCurrentRoom != 0; }
    void setLastEnterRoomTime(std::int64_t time) { mLastTime = time; }

    void setCampInfo(const SCampInfo& info) { mCampTimes = info.trainNum; }
    void addCampTimes() { ++mCampTimes; }
    // True while today's limit is not reached, so that the player may still create or join a room.
    bool isCampLimit() const;

    std::string getGainExperience(int rate) const;
    std::string getFullHoushExperience(int rate) const;
    std::int64_t getExpOfLastTime(int rate) const;
    int getVipIncome() const;

private:
    const cfg::Config& mConfig;
    const role::OwnRole& mSelf;
    std::int64_t mCampTimes = 0;
    std::int64_t mLastTime = 0;
    std::vector<Room> mEnterRoomList;
    std::vector<Room> mFriendRoomList;
    protocols::RoleId mCurrentRoom = 0;
};

} // namespace camp
