#include "tournament.h"

#include "battle/figures/figures.h"
#include "battle/referee/auto_fight.h"
#include "support/files/game_config.h"

#include <algorithm>
#include <map>

namespace {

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

std::vector<battle::Contender> heroesOf(const League& league)
{
    // Every hero has its own four skills; of its cards of one quality the plain one comes first.
    std::map<int, int> cardByFirstSkill;
    for (const cfg::Row* card : gameConfig()["citemcoat"].rows()) {
        const std::vector<int> skills = card->filledNumbers("evolutionGainSkillId");
        if (card->number("quality") == league.quality && !skills.empty())
            cardByFirstSkill.emplace(skills.front(), card->id());
    }
    std::vector<battle::Contender> heroes;
    for (const auto& [skill, card] : cardByFirstSkill) {
        battle::HeroBuild build = battle::playerBuild(gameConfig(), card, league.level, {});
        build.superSkillLevel = league.superSkillLevel;
        heroes.push_back(battle::heroContender(gameConfig(), build).value());
    }
    return heroes;
}

Tournament::Tournament(const std::vector<battle::Contender>& heroes, int duelsAPair)
    : winShares(heroes.size())
{
    const double duelsAHero = 2.0 * (heroes.size() - 1) * duelsAPair;
    for (std::size_t active = 0; active < heroes.size(); ++active)
        for (std::size_t passive = 0; passive < heroes.size(); ++passive)
            for (int n = 0; n < duelsAPair && active != passive; ++n) {
                const battle::PlayedBureau duel =
                    battle::playDuel(gameRules(), heroes[active], heroes[passive], rounds.size());
                const bool activeWon = duel.result == fight::FIGHT_RESULT_ACTIVE_WIN;
                const std::size_t winner = activeWon ? active : passive;
                winShares[winner] += 1 / duelsAHero;
                rounds.push_back(duel.rounds);
                winnersHpLeft += hpShare(activeWon ? duel.activeLeft : duel.passiveLeft,
                                         heroes[winner].detailInfo);
                comebacks += activeWon != activeLedAtHalfTime(duel);
                undecided += duel.activeLeft.hp > 0 && duel.passiveLeft.hp > 0;
            }
    std::ranges::sort(rounds);
    winnersHpLeft /= rounds.size();
    comebacks /= rounds.size();
}
