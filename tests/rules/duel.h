#pragma once

#include <deque>
#include <utility>

#include "battle/effect/effect.h"
#include "battle/logic/skill_to.h"
#include "support/fights/fight_tables.h"

// A started duel of the fighters 1 and 2 on the test tables. Unless a test gives other numbers,
// every attack hits, none is critical, and every effect's chance comes true.
class Duel : public battle::FightHost {
public:
    using Numbers = std::vector<fight::SInitRandNum>;
    using Lines = std::vector<std::string>;

    explicit Duel(const battle::Contender& one = plainContender(1),
                  const battle::Contender& two = plainContender(2), const Numbers& numbers = {})
        : fight(testRules(), *this,
                {.fightType = fight::FIGHT_TYPE_PVE,
                 .activeFighters = {one.pubInfo},
                 .passiveFighters = {two.pubInfo}})
    {
        for (const int fighter : {1, 2}) {
            for (const fight::RandType type : battle::kRandTypes) {
                std::vector<int> nums(50, type == fight::RandCritical ? 9999 : 0);
                for (const fight::SInitRandNum& given : numbers) {
                    if (given.fighter == fighter && given.randType == type)
                        nums = given.nums;
                }
                fight.addInitRandNum({fighter, type, nums});
            }
        }
        fight.startBureau({one.detailInfo, two.detailInfo});
    }

    battle::Fighter& active() { return *fight.activeFighter(); }
    battle::Fighter& passive() { return *fight.passiveFighter(); }

    // As if the holder's opponent had released it with its normal attack.
    bool put(battle::Fighter& holder, int effectId)
    {
        const battle::Release release{*testRules().ceffect(effectId), holder.counter(),
                                      *testRules().cskill(50001)};
        return holder.attachEffect(*fight.keep(battle::newEffect(release)));
    }

    // Steps on to the next automatic skill and lets it take effect; answers its record.
    fight::SkillToTarget attack()
    {
        while (!fight.startedSkill())
            fight.nextTo();
        const std::size_t place = events.size();
        fight.autoSkillValide(fight.startedSkill()->fighter().id(), fight.startedSkill()->id());
        return std::get<fight::SkillToTarget>(*events.at(place));
    }

    // The events since the last call.
    Lines take()
    {
        Lines lines;
        for (const battle::EventPtr& event : std::exchange(events, {}))
            lines.push_back(brief(*event));
        mQueued = false;
        return lines;
    }

    std::vector<battle::EventPtr> events;
    std::deque<int> own; // 10000, on which no AI fires, follows these
    int requests = 0;
    int alerts = 0;
    battle::Fight fight;

private:
    void sendProto(battle::EventPtr event) override
    {
        events.push_back(std::move(event));
        mQueued = true;
    }
    bool notifyDisplay() override { return std::exchange(mQueued, false); }
    void requestNumbers(const fight::CRandNum&) override { ++requests; }
    void alertBattle() override { ++alerts; }

    int drawOwnNumber() override
    {
        if (own.empty())
            return battle::kHighestOwnNumber;
        const int number = own.front();
        own.pop_front();
        return number;
    }

    bool mQueued = false;
};
