#include "battle/figures/figures.h"

#include <algorithm>
#include <map>

#include "battle/data/constants.h"
#include "cfg/config.h"
#include "cfg/pace.h"

namespace battle {
namespace {

// What every fighter has beside its card. Cards differ widely in hp and attack; this common part
// keeps a duel between equals at about the same length on every level.
constexpr Amount kHpPerLevel = 400;
constexpr Amount kAttackPerLevel = 16;
constexpr Amount kStartingHpFactor = 3;
constexpr Amount kBaseMp = 150;
constexpr Amount kBaseVelocity = 300;
constexpr Amount kBaseCritical = 400;

// Shares, in parts per 10000.
constexpr Amount kWhole = 10000;
constexpr Amount kAttackSpread = 2000;  // to either side of the attack value
constexpr Amount kAgilityAttack = 7500; // of the agility
constexpr Amount kStaminaAttack = 5000;
constexpr Amount kBonusWeight = 5000; // of the percents that power and stamina add

// Ratings count by their difference, so they must not grow without end: see `rating`.
constexpr Amount kRatingLevels = 20;

constexpr int kTopQuality = 7;
constexpr std::size_t kButtonsPerGroup = 3;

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
        // The three primary attributes do not grow with the model's level.
        const std::string eat = name + "Eat";
        const int eaten = mCard.has(cfg::Name(eat)) ? mCard.number(cfg::Name(eat)) : 0;
        return initial(name) + mLevels * mCard.number(cfg::Name(name + "Growth")) +
               mModelLevel * eaten;
    }

    // What a primary attribute adds: `gain` for every full `unit` of it.
    Amount converted(const std::string& attribute, cfg::Name unit, cfg::Name gain) const
    {
        const int step = mCard.number(unit);
        return step > 0 ? statistic(attribute) / step * mCard.number(gain) : 0;
    }

    // Levels off at what `kRatingLevels` levels add. Left to grow, a lead in evasion would end in
    // two blows of three missing, and a lead in speed in three turns for one.
    Amount rating(Amount value) const
    {
        const Amount grown = mLevels + mModelLevel + 3 * mCard.number("quality");
        return value * kRatingLevels / (kRatingLevels + grown);
    }

private:
    const cfg::Row& mCard;
    const cfg::Row* mStart;
    Amount mLevels;
    Amount mModelLevel;
};

// Everything but the skills and the equipment.
Contender fromCard(const cfg::Config& config, const cfg::Row& card, int level, int modelLevel)
{
    const CardReader read(config["citemcoat"], card, level, modelLevel);
    const auto raised = [](Amount value, Amount bonus) {
        return share(value, kWhole + share(bonus, kBonusWeight));
    };
    const auto rating = [&](const char* name, Amount converted = 0) {
        return read.rating(read.statistic(name) + converted);
    };
    const Amount hp = raised(read.statistic("hp"),
                             read.converted("stamina", "staminaHPAddUnit", "staminaHPAddPercent")) +
                      kStartingHpFactor * read.initial("hp") + kHpPerLevel * read.levels();
    const Amount attack =
        raised(read.statistic("attack"),
               read.converted("power", "powerAttackAddUnit", "powerAttackAddPercent")) +
        share(read.statistic("agility"), kAgilityAttack) +
        share(read.statistic("stamina"), kStaminaAttack) + kAttackPerLevel * read.levels();
    const Amount mp =
        kBaseMp + rating("mp", read.converted("stamina", "staminaMPAddUnit", "staminaMPAddValue"));
    const Amount speed = read.converted("agility", "agilitySpeedAddUnit", "agilitySpeedAddValue");
    const Amount evade = read.converted("agility", "agilityEvadeAddUnit", "agilityEvadeAddValue");

    return {.pubInfo = {.name = std::string(card.text("name")),
                        .level = level,
                        .modelInfo = {.modelId = card.id(), .modelLevel = modelLevel}},
            .detailInfo = {.hp = hp,
                           .hpMax = hp,
                           .mp = mp,
                           .mpMax = mp,
                           .spMax = card.number("spUpperLimit"),
                           .velocity = kBaseVelocity + rating("velocity", speed) * 3 / 4,
                           .attackLow = attack - share(attack, kAttackSpread),
                           .attackHigh = attack + share(attack, kAttackSpread),
                           .defence = rating("defence"),
                           .deDefence = rating("deDefence"),
                           .hit = rating("hit"),
                           .evade = rating("evade", evade),
                           .critical = kBaseCritical + rating("critical") + rating("agility"),
                           .tenacity = rating("tenacity")}};
}

void wear(Contender& hero, const cfg::Row& piece)
{
    fight::FighterDetail& figures = hero.detailInfo;
    figures.hp = figures.hpMax += piece.number("hp");
    figures.mp = figures.mpMax += piece.number("mp");
    figures.attackLow += piece.number("attack");
    figures.attackHigh += piece.number("attack");
    figures.defence += piece.number("defence");
    figures.deDefence += piece.number("deDefence");
    figures.hit += piece.number("hit");
    figures.evade += piece.number("evade");
    figures.critical += piece.number("critical");
    figures.tenacity += piece.number("tenacity");
    figures.velocity += piece.number("velocity");
    if (piece.number("weaponType"))
        hero.pubInfo.modelInfo.weaponId = piece.id();
}

// The battle screen has one row of buttons for all automatic skills, and one for each other kind.
int buttonGroup(const cfg::Config& config, int skillId)
{
    const cfg::Row* skill = config["cskill"].row(skillId);
    const int point = skill ? skill->number("triggerPoint") : 0;
    return point == TP_Skill_Append || point == TP_Skill_Beatback ? TP_Skill_Attack : point;
}

// The first of the wanted skills that find a button.
std::vector<int> fitButtons(const cfg::Config& config, const std::vector<int>& wanted)
{
    std::vector<int> skills;
    std::map<int, std::size_t> taken;
    for (const int skill : wanted)
        if (skill && ++taken[buttonGroup(config, skill)] <= kButtonsPerGroup)
            skills.push_back(skill);
    return skills;
}

// The rules take the last skill for the normal attack.
void carry(Contender& contender, std::vector<int> skills, const cfg::Row& card)
{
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
    // A hero's later skills come first: they are tried first, and the last to lose their button.
    std::ranges::reverse_copy(card->numbers("evolutionGainSkillId"), std::back_inserter(skills));
    std::ranges::copy(build.roleSkills, std::back_inserter(skills));

    Contender hero = fromCard(config, *card, build.level, build.modelLevel);
    for (const int id : build.equipment)
        if (const cfg::Row* piece = config["citemequip"].row(id))
            wear(hero, *piece);
    carry(hero, fitButtons(config, skills), *card);
    return hero;
}

std::optional<Contender> monsterContender(const cfg::Config& config, int monsterId, int levelsMore)
{
    const cfg::Row* row = config["cmonster"].row(monsterId);
    const cfg::Row* card = row ? config["citemcoat"].row(row->number("modelId")) : nullptr;
    if (!card)
        return std::nullopt;

    Contender monster =
        fromCard(config, *card, cfg::fightingLevel(row->number("level")) + levelsMore,
                 row->number("modelLevel"));
    monster.pubInfo.name = row->text("name");
    monster.pubInfo.level = row->number("level");
    monster.pubInfo.monsterIdOrType = monsterId;
    carry(monster, row->filledNumbers("carriedSkills"), *card);
    return monster;
}

} // namespace battle
