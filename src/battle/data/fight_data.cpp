#include "battle/data/fight_data.h"

#include <algorithm>
#include <utility>

#include <fmt/core.h>

#include "cfg/config.h"

namespace battle {
namespace {

std::vector<Battler> makeSide(const std::vector<fight::FighterPublic>& fighters, bool active)
{
    std::vector<Battler> side;
    for (const fight::FighterPublic& pubInfo : fighters) {
        const int index = static_cast<int>(side.size()) + 1;
        side.push_back({.pubInfo = pubInfo, .index = index, .active = active});
    }
    return side;
}

template <typename Entry>
const Entry* nth(const std::vector<Entry>& list, int n)
{
    return n >= 1 && n <= std::ssize(list) ? &list[n - 1] : nullptr;
}

template <typename Award>
void deliver(const Award& award, std::optional<Award>& place,
             std::function<void(const Award&)>& waiting)
{
    place = award;
    if (const auto callback = std::exchange(waiting, nullptr))
        callback(award);
}

} // namespace

FightData::FightData(const fight::SStartFight& start, const Rulebook& rules,
                     std::string defaultMusic)
    : fightId(start.fightId), resId(start.resId), fightType(start.fightType),
      activeFighters(makeSide(start.activeFighters, true)),
      passiveFighters(makeSide(start.passiveFighters, false)), fightMusic(std::move(defaultMusic)),
      isGuide(fightType == fight::FIGHT_TYPE_GUIDE), isBlood(isBloodFight(fightType)), mRules(rules)
{
    chooseStage();
}

void FightData::chooseStage()
{
    switch (fightType) {
    case fight::FIGHT_TYPE_FUBEN:
    case fight::FIGHT_TYPE_MAGIC_ARRAY:
    case fight::FIGHT_TYPE_GUILD_FUBEN:
    case fight::FIGHT_TYPE_WORDL_BOSS:
    case fight::FIGHT_TYPE_TRIAL_FB:
    case fight::FIGHT_TYPE_FB_BLOOD:
        if (const cfg::Row* stage = mRules.config()["cfuben"].row(resId)) {
            fightMap = fmt::format("effect/map/{}.map", stage->text("res"));
            fightMusic = fmt::format("sound/{}.mp3", stage->text("backgroundMusic"));
            isBoss = fightType == fight::FIGHT_TYPE_FUBEN &&
                     stage->number("fubenType") == cfg::CFubenType::Elite;
        }
        break;
    case fight::FIGHT_TYPE_ROB:
        fightMap = "effect/map/map_beach.map";
        break;
    case fight::FIGHT_TYPE_GUIDE:
        fightMusic = "sound/bg_battle2.mp3";
        [[fallthrough]];
    case fight::FIGHT_TYPE_FIRST_GUILD:
        fightMap = "effect/map/map_olympus.map";
        break;
    default:
        break;
    }
}

Battler* FightData::getFighter(Id fighterId)
{
    for (std::vector<Battler>* side : {&activeFighters, &passiveFighters}) {
        for (Battler& battler : *side) {
            if (battler.pubInfo.fighterId == fighterId)
                return &battler;
        }
    }
    return nullptr;
}

bool FightData::addFighterDetailInfo(const fight::FighterDetail& detailInfo)
{
    Battler* battler = getFighter(detailInfo.fighterId);
    if (battler)
        battler->initDetailInfo(detailInfo, mRules);
    return battler != nullptr;
}

EventEntry& FightData::addEntry(EventEntry::Record record)
{
    const int index = static_cast<int>(fightProto.size()) + 1;
    EventEntry& entry = fightProto.emplace_back(EventEntry{std::move(record), index});
    if (const auto* toSelf = entry.as<fight::SkillToSelf>())
        entry.timePoint = toSelf->timePoint;
    if (const auto* toTarget = entry.as<fight::SkillToTarget>())
        entry.timePoint = toTarget->timePoint;
    return entry;
}

void FightData::addBureauResult(fight::FightResult result, bool over)
{
    bureauResult.push_back(result);
    if (!over)
        return;
    const auto surplus = std::ssize(activeFighters) - std::ssize(passiveFighters);
    bureauResult.insert(bureauResult.end(), std::abs(surplus),
                        surplus > 0 ? fight::FIGHT_RESULT_ACTIVE_WIN
                                    : fight::FIGHT_RESULT_ACTIVE_LOSE);
}

BureauScore FightData::getBureauScore(std::optional<int> bureauNum) const
{
    const int known = static_cast<int>(bureauResult.size());
    const int count = std::max(bureauNum.value_or(known), 0);
    const auto wins =
        std::count(bureauResult.begin(), bureauResult.begin() + std::min(count, known),
                   fight::FIGHT_RESULT_ACTIVE_WIN);
    return {static_cast<int>(wins), count - static_cast<int>(wins)};
}

BureauInfo FightData::getBureauInfo(int n) const
{
    BureauInfo info{.active = nth(activeFighters, n), .passive = nth(passiveFighters, n)};
    if (const fight::FightResult* result = nth(bureauResult, n))
        info.result = *result;
    return info;
}

void FightData::storeAward(const fight::SFightAward& award)
{
    deliver(award, fightAward, fightAwardCallBack);
}

void FightData::storeAward(const fight::SPVPFightAward& award)
{
    deliver(award, pvpFightAward, pvpFightAwardCallBack);
}

void FightData::storeAward(const fight::SWorldJJCFightAward& award)
{
    deliver(award, jjcFightAward, jjcFightAwardCallBack);
}

void FightData::clearAwardCallBacks()
{
    fightAwardCallBack = nullptr;
    pvpFightAwardCallBack = nullptr;
    jjcFightAwardCallBack = nullptr;
}

} // namespace battle
