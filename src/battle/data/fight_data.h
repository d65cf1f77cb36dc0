#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/data/battler.h"
#include "battle/data/event_entry.h"
#include "protocols/role/messages.h"

namespace battle {

struct BureauScore {
    int wins = 0;
    int losses = 0;

    bool operator==(const BureauScore&) const = default;
};

// One row of a result screen; each part may be missing.
struct BureauInfo {
    std::optional<fight::FightResult> result;
    const Battler* active = nullptr;
    const Battler* passive = nullptr;
};

// The guide fight moves there for its second duel.
inline constexpr std::string_view kSecondGuideMap = "effect/map/viz_iduv.map";

// The one record of a fight that the scene, the playback and the screens share.
class FightData {
public:
    FightData(const fight::SStartFight& start, const Rulebook& rules, std::string defaultMusic);
    FightData(const FightData&) = delete;
    FightData& operator=(const FightData&) = delete;

    Battler* getFighter(Id fighterId);
    // False, and no change, when the fight has no such fighter.
    bool addFighterDetailInfo(const fight::FighterDetail& detailInfo);
    EventEntry& addEntry(EventEntry::Record record);

    // At the end of the fight every fighter without an opposite number counts as a duel too.
    void addBureauResult(fight::FightResult result, bool over);
    // Over the first duels, or all of them; a duel without a result is a loss.
    BureauScore getBureauScore(std::optional<int> bureauNum = {}) const;
    // Counted from 1.
    BureauInfo getBureauInfo(int n) const;

    // Keeps the award, and hands it to the result screen that waits for it.
    void storeAward(const fight::SFightAward& award);
    void storeAward(const fight::SPVPFightAward& award);
    void storeAward(const fight::SWorldJJCFightAward& award);
    // No screen waits any more: the fight's scene was left.
    void clearAwardCallBacks();

    int fightId; // 0 once a live fight has ended
    int resId;
    fight::FightType fightType;
    std::vector<Battler> activeFighters;
    std::vector<Battler> passiveFighters;
    std::deque<EventEntry> fightProto; // entries keep their address while it grows
    std::vector<fight::FightResult> bureauResult;
    std::string fightMap = "effect/map/map_game01.map";
    std::string fightMusic;
    bool isBoss = false; // an elite stage
    bool isGuide = false;
    bool isBlood = false;
    bool isReady = false;       // the first duel has arrived
    bool isReport = false;      // played back, not simulated
    bool isReplay = false;      // played again from a result screen
    bool isFightReport = false; // a stored report that the player asked for
    fight::ReportId uuid = 0;   // of a stored report
    bool manualGuideDone = false;
    bool superGuideDone = false;

    fight::FightResult fightResult{};
    int fightStar = 0;
    std::optional<fight::SFightAward> fightAward;
    std::optional<role::SDropYuanbao> dropYuanbao;
    std::optional<fight::SPVPFightAward> pvpFightAward;
    std::optional<fight::SWorldJJCFightAward> jjcFightAward;

    // Each is called once, by `storeAward`, for a result screen that opened before its award came.
    std::function<void(const fight::SFightAward&)> fightAwardCallBack;
    std::function<void(const fight::SPVPFightAward&)> pvpFightAwardCallBack;
    std::function<void(const fight::SWorldJJCFightAward&)> jjcFightAwardCallBack;

private:
    void chooseStage();

    const Rulebook& mRules;
};

} // namespace battle
