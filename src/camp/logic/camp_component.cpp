#include "camp/logic/camp_component.h"

#include "camp/rules/rules.h"

#include <algorithm>

namespace camp {
namespace {

std::vector<Room> byRate(std::vector<Room> rooms)
{
    std::ranges::stable_sort(rooms, std::greater(), &Room::profitRate);
    return rooms;
}

const Room* at(const std::vector<Room>& rooms, int place)
{
    return place >= 1 && place <= std::ssize(rooms) ? &rooms[place - 1] : nullptr;
}

} // namespace

void CampComponent::init()
{
    mEnterRoomList.clear();
    mFriendRoomList.clear();
    mCurrentRoom = 0;
    mLastTime = 0;
}

void CampComponent::setEnterRoomList(std::vector<Room> rooms)
{
    mEnterRoomList = byRate(std::move(rooms));
}

void CampComponent::setFriendRoomList(std::vector<Room> rooms)
{
    mFriendRoomList = byRate(std::move(rooms));
}

const Room* CampComponent::getEnterRoomByIdx(int place) const
{
    return at(mEnterRoomList, place);
}

const Room* CampComponent::getFriendRoomByIdx(int place) const
{
    return at(mFriendRoomList, place);
}

bool CampComponent::isCampLimit() const
{
    return mCampTimes < kTrainingsADay;
}

std::string CampComponent::getGainExperience(int rate) const
{
    return std::to_string(trainingExp(mSelf.getLevel(), rate, false));
}

std::string CampComponent::getFullHoushExperience(int rate) const
{
    return std::to_string(trainingExp(mSelf.getLevel(), rate, true));
}

std::int64_t CampComponent::getExpOfLastTime(int rate) const
{
    return expSince(mSelf.getLevel(), rate, mLastTime, mSelf.getServerTime());
}

int CampComponent::getVipIncome() const
{
    return vipIncome(mConfig, mSelf.getVipLevel());
}

} // namespace camp
