#include "battle/figures/figures.h"

#include <algorithm>

#include "base/log.h"
#include "battle/data/constants.h"
#include "cfg/config.h"

namespace battle {
namespace {

// What every fighter has beside its card. Cards differ widely in hp and attack; this common part
// keeps a duel between equals at about the same length on every level.
constexpr Amount kHpPerLevel = 200;
constexpr Amount kAttackPerLevel = 20;
constexpr Amount kBaseMp = 100;
constexpr Amount kBaseVelocity = 100;

// Shares, in parts per 10000.
constexpr Amount kWhole = 10000;
constexpr Amount kAttackSpread = 1000; // to either side of the attack value
// A hero meets several monsters in a row with one store of hp.
constexpr Amount kMonsterHp = 5000;
constexpr Amount kMonsterAttack = 5000;

constexpr int kTopQuality = 7;

Amount share(Amount value, Amount partsPer10000)
{
    return value * partsPer10000 / kWhole;
}

// Reads the statistics of one card at one level.
class CardReader {
public:
    CardReader(const cfg::Table& cards, const cfg::Row& card, int level, int modelLevel)
        : mCard(card), mStart(&card), mLevels(std::max(level, 1) - 1), mModelLevel(modelLevel)
    {
        // Cards of the top quality list no starting values; they go on from the tier below.
        if (card.number("quality") != kTopQuality)
            return;
        for (const cfg::Row* other : cards.rows()) {
            if (other->number("quality") == kTopQuality - 1 &&
                other->text("resId") == card.text("resId"))
                mStart = other;
        }
    }

    Amount levels() const { return mLevels; }

    // Starting values are proportional to the quality plus one.
    Amount initial(const std::string& name) const
    {
        return Amount{mStart->number(cfg::Name(name + "Initial"))} * (mCard.number("quality") + 1) /
               std::max(mStart->number("quality") + 1, 1);
    }

    Amount statistic(const std::string& name) const
    {
        return initial(name) + mLevels * mCard.number(cfg::Name(name + "Growth")) +
               mModelLevel * mCard.number(cfg::Name(name + "Eat"));
    }

    // What a primary attribute adds: `gain` for every full `unit` of it.
    Amount converted(const std::string& attribute, cfg::Name unit, cfg::Name gain) const
    {
        const int step = mCard.number(unit);
        return step > 0 ? statistic(attribute) / step * mCard.number(gain) : 0;
    }

private:
    const cfg::Row& mCard;
    const cfg::Row* mStart;
    Amount mLevels;
    Amount mModelLevel;
};

// Everything but the skills, at the given shares of a hero's hp and attack.
Contender fromCard(const cfg::Config& config, const cfg::Row& card, int level, int modelLevel,
                   Amount hpShare, Amount attackShare)
{
    const CardReader read(config["citemcoat"], card, level, modelLevel);
    const Amount hpBonus = read.converted("stamina", "staminaHPAddUnit", "staminaHPAddPercent");
    const Amount attackBonus =
        read.converted("power", "powerAttackAddUnit", "powerAttackAddPercent");
    const Amount hp = share(share(read.statistic("hp"), kWhole + hpBonus) + read.initial("hp") +
                                read.levels() * kHpPerLevel,
                            hpShare);
    const Amount attack = share(share(read.statistic("attack"), kWhole + attackBonus) +
                                    read.levels() * kAttackPerLevel,
                                attackShare);
    const Amount mp = kBaseMp + read.statistic("mp") +
                      read.converted("stamina", "staminaMPAddUnit", "staminaMPAddValue");

    return {
        .pubInfo = {.name = std::string(card.text("name")),
                    .level = level,
                    .modelInfo = {.modelId = card.id(), .modelLevel = modelLevel}},
        .detailInfo = {
            .hp = hp,
            .hpMax = hp,
            .mp = mp,
            .mpMax = mp,
            .spMax = card.number("spUpperLimit"),
            .velocity = kBaseVelocity + read.statistic("velocity") +
                        read.converted("agility", "agilitySpeedAddUnit", "agilitySpeedAddValue"),
            .attackLow = attack - share(attack, kAttackSpread),
            .attackHigh = attack + share(attack, kAttackSpread),
            .defence = read.statistic("defence"),
            .deDefence = read.statistic("deDefence"),
            .hit = read.statistic("hit"),
            .evade = read.statistic("evade") +
                     read.converted("agility", "agilityEvadeAddUnit", "agilityEvadeAddValue"),
            .critical = read.statistic("critical"),
            .tenacity = read.statistic("tenacity")}};
}

// The rules take the last skill for the normal attack.
void carry(Contender& contender, std::vector<int> skills, const cfg::Row& card)
{
    std::erase(skills, 0);
    skills.push_back(kNormalAttackBase + card.number("weaponType"));
    contender.detailInfo.carriedSkill = std::move(skills);
}

} // namespace

std::optional<Contender> heroContender(const cfg::Config& config, const HeroBuild& build)
{
    const cfg::Row* card = config["citemcoat"].row(build.cardId);
    if (!card)
        return std::nullopt;

    std::vector<int> skills;
    if (const auto levels = card->records("superSkill"); !levels.empty()) {
        const int level = std::clamp<int>(build.superSkillLevel, 1, levels.size());
        skills.push_back(levels[level - 1].number("skillId"));
    }
    std::ranges::copy(card->numbers("evolutionGainSkillId"), std::back_inserter(skills));
    std::ranges::copy(build.roleSkills, std::back_inserter(skills));

    Contender hero = fromCard(config, *card, build.level, build.modelLevel, kWhole, kWhole);
    carry(hero, std::move(skills), *card);
    return hero;
}

std::optional<Contender> monsterContender(const cfg::Config& config, int monsterId)
{
    const cfg::Row* row = config["cmonster"].row(monsterId);
    const cfg::Row* card = row ? config["citemcoat"].row(row->number("modelId")) : nullptr;
    if (!card)
        return std::nullopt;

    Contender monster = fromCard(config, *card, row->number("level"), row->number("modelLevel"),
                                 kMonsterHp, kMonsterAttack);
    monster.pubInfo.name = row->text("name");
    monster.pubInfo.monsterIdOrType = monsterId;
    carry(monster, row->filledNumbers("carriedSkills"), *card);
    return monster;
}

Team stageTeam(const cfg::Config& config, int fubenId)
{
    Team team;
    const cfg::Row* stage = config["cfuben"].row(fubenId);
    if (!stage)
        return team;
    for (const int monsterId : stage->filledNumbers("monsterId")) {
        if (auto monster = monsterContender(config, monsterId))
            team.push_back(std::move(*monster));
        else
            logWarning("stage {} names the unknown monster {}", fubenId, monsterId);
    }
    return team;
}

} // namespace battle
