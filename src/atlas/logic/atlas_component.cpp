#include "atlas/logic/atlas_component.h"

#include "base/log.h"
#include "cfg/enums.h"

#include <algorithm>

namespace atlas {
namespace {

using namespace cfg::CQualityType;

constexpr int kHighestBand = 100;
constexpr int kLongestList = 160;

// How many parts of that size the number needs; at least one.
int partsOf(int number, int size)
{
    return std::max(1, (number + size - 1) / size);
}

} // namespace

void AtlasComponent::init()
{
    mCoat.clear();
    mEquip.clear();
    mProps.clear();
    mFrag.clear();
    mCurList = {};
    mMaxPage = 0;
    mLevelPhase = kLevelsPerBand;
    mEquipType = 0;
}

void AtlasComponent::storeData()
{
    init();
    mCoat = byQuality(itemsOf("cpictorialcoat", "citemcoat"));
    mProps = itemsOf("cpictorialprops", "citembase");
    storeEquip();
    mFrag = byQuality(itemsOf("cpictorialfragment", "citemfragment"));
}

List AtlasComponent::getEquipList(int equipType, int band) const
{
    const auto bands = mEquip.find(equipType);
    return bands != mEquip.end() ? listIn(bands->second, band) : List();
}

void AtlasComponent::setCurList(List list)
{
    mCurList = list;
    if (std::ssize(list) > kLongestList)
        logWarning("warning in atlascomp: list length > 160");
    else
        mMaxPage = partsOf(static_cast<int>(list.size()), kPageSize);
}

List AtlasComponent::listIn(const Groups& groups, int key)
{
    const auto group = groups.find(key);
    return group != groups.end() ? List(group->second) : List();
}

AtlasComponent::Groups AtlasComponent::byQuality(const Rows& items)
{
    Groups groups;
    for (const cfg::Row* item : items) {
        const int quality = item->number("quality");
        groups[quality >= GREEN && quality <= PURPLE ? quality : ORANGE].push_back(item);
    }
    return groups;
}

AtlasComponent::Rows AtlasComponent::itemsOf(cfg::Name atlasTable, cfg::Name itemTable) const
{
    Rows items;
    for (const cfg::Row* entry : mConfig[atlasTable].rows()) {
        if (const cfg::Row* item = mConfig[itemTable].row(entry->number("itemId")))
            items.push_back(item);
        else
            logWarning("{}: the atlas has no item {}", entry->where(), entry->number("itemId"));
    }
    return items;
}

void AtlasComponent::storeEquip()
{
    for (const cfg::Row* piece : itemsOf("cpictorialequip", "citemequip")) {
        const int level = piece->number("levelLimit");
        const int band = partsOf(level, kLevelsPerBand) * kLevelsPerBand;
        if (band > kHighestBand)
            logWarning("error in uiatlas , equip.levelLimit:{}", level);
        else if (piece->number("quality") == ORANGE)
            mEquip[piece->number("equipType")][band].push_back(piece);
    }
}

} // namespace atlas
