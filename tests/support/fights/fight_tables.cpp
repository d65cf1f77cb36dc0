#include "support/fights/fight_tables.h"

#include <fmt/core.h>

#include "cfg/config.h"

namespace {

template <typename Value>
void describe(std::string& text, const Value& value)
{
    if constexpr (protocols::Record<Value>) {
        protocols::forEachField(value, [&](auto, auto& field) { describe(text, field); });
    } else if constexpr (std::ranges::range<Value>) {
        for (const int entry : value)
            text += fmt::format(" +{}", entry);
    } else if constexpr (std::is_enum_v<Value>) {
        text += fmt::format(" {}", protocols::nameOf(value));
    } else {
        text += fmt::format(" {}", value);
    }
}

} // namespace

std::filesystem::path recordingsFolder()
{
    return NIMBREL_SOURCE_DIR "/tests/fights";
}

const battle::Rulebook& testRules()
{
    static const cfg::Config config(recordingsFolder() / "cfg");
    static const battle::Rulebook rules(config);
    return rules;
}

battle::Contender plainContender(int fighterId, std::vector<int> skills)
{
    skills.push_back(50001);
    return {{.fighterId = fighterId},
            {.fighterId = fighterId,
             .hp = 1000,
             .hpMax = 1000,
             .mp = 100,
             .mpMax = 100,
             .spMax = 150,
             .velocity = 200,
             .attackLow = 100,
             .attackHigh = 100,
             .carriedSkill = std::move(skills)}};
}

battle::Team randomTeam(battle::Dice& dice, int size)
{
    std::vector<int> pool;
    for (const cfg::Row* row : testRules().config()["cskill"].rows()) {
        if (row->id() >= battle::kFirstBannableSkill)
            pool.push_back(row->id());
    }

    battle::Team team;
    while (std::ssize(team) < size) {
        std::vector<int> skills(dice.between(2, 12));
        for (int& skill : skills)
            skill = pool[dice.between(0, static_cast<int>(pool.size()) - 1)];
        fight::FighterDetail& detail = team.emplace_back(plainContender(0, skills)).detailInfo;
        detail.hp = detail.hpMax = dice.between(800, 3000);
        detail.attackHigh += dice.between(0, 100);
        for (fight::Amount* rating :
             {&detail.velocity, &detail.defence, &detail.deDefence, &detail.hit, &detail.evade,
              &detail.critical, &detail.tenacity})
            *rating = dice.between(0, 700);
    }
    return team;
}

std::string brief(const fight::Event& event)
{
    return std::visit(
        [](const auto& record) {
            std::string text(record.getName());
            describe(text, record);
            return text;
        },
        event);
}
