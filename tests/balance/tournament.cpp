#include "tournament.h"

#include "battle/data/dice.h"
#include "battle/figures/figures.h"
#include "battle/referee/auto_fight.h"
#include "support/files/game_config.h"

#include <algorithm>
#include <map>

namespace {

constexpr std::size_t kChoices = 64;

double hpShare(const battle::Vitals& left, const fight::FighterDetail& figures)
{
    return static_cast<double>(left.hp) / figures.hpMax;
}

bool activeLedAtHalfTime(const battle::PlayedBureau& duel)
{
    battle::BureauWatch watch(duel.start);
    int round = 0;
    for (const battle::EventPtr& event : duel.events) {
        if (std::holds_alternative<fight::BeginRound>(*event) && ++round > duel.rounds / 2)
            break;
        watch.follow(*event);
    }
    return hpShare(watch.vitals(true), duel.start.activeFighterInfo) >
           hpShare(watch.vitals(false), duel.start.passiveFighterInfo);
}

} // namespace

const battle::Rulebook& gameRules()
{
    static const battle::Rulebook rules(gameConfig());
    return rules;
}

std::vector<Entrant> heroesOf(const League& league)
{
    // Every hero has its own four skills; of its cards of one quality the plain one comes first.
    std::map<int, int> cardByFirstSkill;
    for (const cfg::Row* card : gameConfig()["citemcoat"].rows()) {
        const std::vector<int> skills = card->filledNumbers("evolutionGainSkillId");
        if (card->number("quality") == league.quality && !skills.empty())
            cardByFirstSkill.emplace(skills.front(), card->id());
    }
    battle::Dice dice(league.quality);
    std::vector<Entrant> heroes;
    for (const auto& [skill, card] : cardByFirstSkill) {
        battle::HeroBuild build = battle::playerBuild(gameConfig(), card, league.level, {});
        build.superSkillLevel = league.superSkillLevel;
        std::ranges::sort(build.roleSkills);
        Entrant& entrant = heroes.emplace_back();
        while (entrant.size() < kChoices) {
            for (std::size_t n = build.roleSkills.size(); n > 1; --n)
                std::swap(build.roleSkills[n - 1], build.roleSkills[dice.between(0, n - 1)]);
            entrant.push_back(battle::heroContender(gameConfig(), build).value());
        }
    }
    return heroes;
}

Tournament::Tournament(const std::vector<Entrant>& heroes, int duelsAPair)
    : winShares(heroes.size())
{
    battle::Dice dice(1);
    const auto pick = [&](std::size_t hero) -> const battle::Contender& {
        return heroes[hero][dice.between(0, kChoices - 1)];
    };
    const double duelsAHero = 2.0 * (heroes.size() - 1) * duelsAPair;
    for (std::size_t active = 0; active < heroes.size(); ++active)
        for (std::size_t passive = 0; passive < heroes.size(); ++passive)
            for (int n = 0; n < duelsAPair && active != passive; ++n) {
                const battle::Contender& left = pick(active);
                const battle::Contender& right = pick(passive);
                const battle::PlayedBureau duel =
                    battle::playDuel(gameRules(), left, right, dice.next());
                const bool activeWon = duel.result == fight::FIGHT_RESULT_ACTIVE_WIN;
                winShares[activeWon ? active : passive] += 1 / duelsAHero;
                rounds.push_back(duel.rounds);
                winnersHpLeft += activeWon ? hpShare(duel.activeLeft, left.detailInfo)
                                           : hpShare(duel.passiveLeft, right.detailInfo);
                comebacks += activeWon != activeLedAtHalfTime(duel);
                undecided += duel.activeLeft.hp > 0 && duel.passiveLeft.hp > 0;
            }
    std::ranges::sort(rounds);
    winnersHpLeft /= rounds.size();
    comebacks /= rounds.size();
}
