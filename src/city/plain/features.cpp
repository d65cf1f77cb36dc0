#include "city/plain/features.h"

#include "cfg/config.h"
#include "cfg/enums.h"
#include "cfg/icon.h"
#include "role/client_role.h"
#include "ui/frame.h"
#include "ui/pieces.h"
#include "ui/strtb.h"
#include "ui/util.h"

namespace city {
namespace {

using ui::Util;

int starsOf(const role::RoleInfo& info)
{
    int stars = 0;
    for (const role::PassedFuben& stage : info.passedFubens)
        stars += stage.starNum;
    return stars;
}

std::vector<FactLine> itemLines(const role::OwnRole& self, bool heroes)
{
    std::vector<FactLine> lines;
    for (const role::Item& held : self.getInfo().items) {
        const auto item = self.getComponent<role::ItemComponent>()->visualNew(held.itemId);
        if (item && (item->type == cfg::CItemType::COAT) == heroes)
            lines.push_back({std::string(item->name), "×" + Util::grouped(held.num), item});
    }
    return lines;
}

// Each is finished by the win of its stage.
std::vector<FactLine> taskLines(const ui::Frame& frame, const role::RoleInfo& info)
{
    std::vector<FactLine> lines;
    for (const cfg::Row* task : frame.config["ctask"].rows()) {
        const int stageId = task->number("fubenId");
        const cfg::Row* stage = frame.config["cfuben"].row(stageId);
        const bool isOpen = stage && !info.starsIn(stageId);
        lines.push_back(
            {.label = std::string(task->text("name")),
             .value = isOpen ? Util::format(frame.strtb.named("strTaskOpen"), ui::stageName(*stage))
                             : frame.strtb.named("strTaskDone"),
             .hasMarkup = true});
    }
    return lines;
}

std::string_view kindOf(const cfg::Row& skill)
{
    switch (skill.number("triggerPoint")) {
    case cfg::CSkillTriggerPoint::UNIQUE:
        return "strSkillUltimate";
    case cfg::CSkillTriggerPoint::MANUAL:
        return "strSkillManual";
    case cfg::CSkillTriggerPoint::BUREAU_START:
        return "strSkillOpening";
    default:
        return "strSkillAutomatic";
    }
}

std::vector<FactLine> skillLines(const ui::Frame& frame, const role::RoleInfo& info)
{
    std::vector<FactLine> lines;
    for (const int id : info.mainHeroSkills) {
        const cfg::Row* skill = frame.config["cskill"].row(id);
        if (!skill)
            continue;
        const bool isNormalAttack = id == info.mainHeroSkills.back();
        lines.push_back(
            {.label = std::string(skill->text("name")),
             .value = frame.strtb.named(isNormalAttack ? "strSkillNormal" : kindOf(*skill)),
             .picture = cfg::iconPath(*skill)});
    }
    return lines;
}

std::vector<FactLine> linesOf(const ui::Frame& frame, Fact fact)
{
    const role::OwnRole& self = frame.clientRole.getSelf();
    const role::RoleInfo& info = self.getInfo();
    const auto text = [&](std::string_view label, std::string value) {
        return std::vector<FactLine>{{frame.strtb.named(label), std::move(value), {}}};
    };
    const auto number = [&](std::string_view label, std::int64_t value) {
        return text(label, Util::grouped(value));
    };

    switch (fact) {
    case Fact::Name:
        return text("strFactName", info.name);
    case Fact::RoleId: // as a friend types it when asked who invited them
        return text("strFactRoleId", std::to_string(self.getId()));
    case Fact::Level:
        return number("strFactLevel", info.level);
    case Fact::Exp:
        return number("strFactExp", info.exp);
    case Fact::Power:
        return number("strFactPower", info.fightPower);
    case Fact::Money:
        return number("strFactMoney", info.money);
    case Fact::Diamonds:
        return number("strFactDiamonds", info.yuanbao);
    case Fact::Vip:
        return number("strFactVip", info.vipLevel);
    case Fact::Rank:
        return text("strFactRank", info.rank > 0 ? Util::grouped(info.rank) : "-");
    case Fact::Stages:
        return number("strFactStages", std::ssize(info.passedFubens));
    case Fact::Stars:
        return number("strFactStars", starsOf(info));
    case Fact::Friends:
        return number("strFactFriends", std::ssize(info.friends));
    case Fact::Tasks:
        return taskLines(frame, info);
    case Fact::Heroes:
    case Fact::Bag:
        return itemLines(self, fact == Fact::Heroes);
    case Fact::Skills:
        return skillLines(frame, info);
    }
    return {};
}

} // namespace

std::vector<Feature> plainFeatures()
{
    using enum Fact;
    return {
        {"roleProfileUI", "strProfile", "user", {Name, RoleId, Level, Exp, Power, Vip}},
        {"ranklistUI", "strRanking", "ranking", {Rank, Level, Power}},
        {"questUI", "strQuests", "quest", {Stages, Stars, Tasks}},
        {"shopUI", "strShop", "shop", {Money, Diamonds}},
        {"lotteryUI", "strLottery", "cards", {Money, Diamonds}},
        {"vipRightsUI", "strVipRights", "vip", {Vip, Diamonds}},
        {"guildUI", "strGuild", "guild", {Name, Level, Friends}},
        {"mailUI", "strMail", "mail", {Name, RoleId}},
        {"coatTeamUI", "strHeroes", "heroes", {Power, Heroes}},
        {"skillUI", "strSkills", "scroll", {Skills}},
        {"bagUI", "strBag", "bag", {Money, Diamonds, Bag}},
    };
}

std::vector<FactLine> linesOf(const ui::Frame& frame, const Feature& feature)
{
    std::vector<FactLine> lines;
    for (const Fact fact : feature.facts)
        std::ranges::move(linesOf(frame, fact), std::back_inserter(lines));
    return lines;
}

} // namespace city
