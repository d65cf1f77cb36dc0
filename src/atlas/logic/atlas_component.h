#pragma once

#include "cfg/config.h"
#include "role/components.h"

namespace atlas {

// Rows of the item tables, in the order of their atlas table.
using List = std::span<const cfg::Row* const>;

// The four catalogues of the atlas, and the list that the screen shows of them. All comes from the
// tables; no message changes it.
class AtlasComponent : public role::Component {
public:
    static constexpr std::string_view kName = "atlas";
    static constexpr int kPageSize = 20;
    static constexpr int kLevelsPerBand = 10;

    explicit AtlasComponent(const cfg::Config& config) : mConfig(config) {}

    // Back to the state without catalogues.
    void init();
    void storeData();

    // By `CQualityType`; orange holds every quality above purple.
    List getCoatList(int quality) const { return listIn(mCoat, quality); }
    List getFragmentList(int quality) const { return listIn(mFrag, quality); }
    // By `CCoatAttrType`, and by the last level of a band: 10, 20, ... 100.
    List getEquipList(int equipType, int band) const;
    List getPropList() const { return mProps; }

    // Also counts its pages.
    void setCurList(List list);
    List getCurList() const { return mCurList; }
    int getMaxPage() const { return mMaxPage; }

    int getLevelPhase() const { return mLevelPhase; }
    void setLevelPhase(int band) { mLevelPhase = band; }
    int getEquipType() const { return mEquipType; }
    void setEquipType(int equipType) { mEquipType = equipType; }

private:
    using Rows = std::vector<const cfg::Row*>;
    using Groups = std::map<int, Rows>;

    static List listIn(const Groups& groups, int key);
    static Groups byQuality(const Rows& items);
    Rows itemsOf(cfg::Name atlasTable, cfg::Name itemTable) const;
    void storeEquip();

    const cfg::Config& mConfig;
    Groups mCoat;
    std::map<int, Groups> mEquip;
    Rows mProps;
    Groups mFrag;
    List mCurList;
    int mMaxPage = 0;
    int mLevelPhase = kLevelsPerBand;
    int mEquipType = 0;
};

} // namespace atlas
