#include "battle/referee/referee.h"

#include <algorithm>

namespace battle {
namespace {

constexpr auto kWin = fight::FIGHT_RESULT_ACTIVE_WIN;
constexpr auto kLose = fight::FIGHT_RESULT_ACTIVE_LOSE;
constexpr int kMaxStars = 3;

// In percent of a lone hero's hit points.
constexpr Amount kHpForThreeStars = 40;
constexpr Amount kHpForTwoStars = 20;

std::vector<fight::FighterPublic> pubInfosOf(const Team& team)
{
    std::vector<fight::FighterPublic> pubInfos;
    for (const Contender& contender : team)
        pubInfos.push_back(contender.pubInfo);
    return pubInfos;
}

// The events may come from a client, so what they leave is held within the fighter's bounds. A
// winner that an effect brought down after the decision still stands. It also gets half of its mana
// back, or the later duels of a stage would be fought with normal attacks alone.
void carryOver(Team& team, Id fighterId, const Vitals& left, bool won)
{
    for (auto& [pubInfo, detail] : team) {
        if (detail.fighterId != fighterId)
            continue;
        detail.hp = std::max<Amount>(std::min(left.hp, detail.hpMax), won ? 1 : 0);
        detail.mp = Vitals::changed(left.mp, won ? detail.mpMax / 2 : 0, detail.mpMax);
        detail.sp = left.sp;
    }
}

} // namespace

Referee::Referee(fight::FightType type, Team active, Team passive)
    : mType(type), mActive(std::move(active)), mPassive(std::move(passive))
{
    Id fighterId = 0;
    for (Team* team : {&mActive, &mPassive}) {
        for (Contender& contender : *team)
            contender.pubInfo.fighterId = contender.detailInfo.fighterId = ++fighterId;
    }
}

fight::SStartFight Referee::startFight(int fightId, int resId, bool isManualFight) const
{
    return {fightId, resId, mType, isManualFight, pubInfosOf(mActive), pubInfosOf(mPassive)};
}

std::optional<fight::SStartBureau> Referee::nextBureau()
{
    if (mWatch)
        closeBureau();
    const bool pairwise = isBloodFight(mType);
    const std::size_t active = pairwise ? mResults.size() : count(kLose);
    const std::size_t passive = pairwise ? mResults.size() : count(kWin);
    if (active >= mActive.size() || passive >= mPassive.size())
        return std::nullopt;

    mWatch.emplace(fight::SStartBureau{.activeFighterInfo = mActive[active].detailInfo,
                                       .passiveFighterInfo = mPassive[passive].detailInfo,
                                       .bureauNum = static_cast<int>(mResults.size()),
                                       .lastBureauResult = mResults.empty() ? fight::FightResult{}
                                                                            : mResults.back()});
    return mWatch->start();
}

void Referee::closeBureau()
{
    const fight::FightResult result = mWatch->result().value_or(kLose);
    const fight::SStartBureau& start = mWatch->start();
    carryOver(mActive, start.activeFighterInfo.fighterId, mWatch->vitals(true), result == kWin);
    carryOver(mPassive, start.passiveFighterInfo.fighterId, mWatch->vitals(false), result == kLose);
    mResults.push_back(result);
    mWatch.reset();
}

void Referee::follow(const fight::Event& event)
{
    if (mWatch)
        mWatch->follow(event);
}

fight::SEndFight Referee::endFight() const
{
    // Whoever has more fighters unbeaten has won, in either kind of fight.
    const bool won = mActive.size() - count(kLose) > mPassive.size() - count(kWin);
    const fight::FightResult result = won ? kWin : kLose;
    return {won ? starsOfWinner() : 0, result, mResults.empty() ? result : mResults.back()};
}

int Referee::starsOfWinner() const
{
    if (mActive.size() > 1)
        return std::max(kMaxStars - static_cast<int>(count(kLose)), 1);
    const fight::FighterDetail& hero = mActive.front().detailInfo;
    const auto keeps = [&](Amount percent) { return hero.hp * 100 >= hero.hpMax * percent; };
    return keeps(kHpForThreeStars) ? 3 : keeps(kHpForTwoStars) ? 2 : 1;
}

std::size_t Referee::count(fight::FightResult result) const
{
    return std::ranges::count(mResults, result);
}

} // namespace battle
