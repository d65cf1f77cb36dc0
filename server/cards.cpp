#include "server/cards.h"

#include "cfg/enums.h"
#include "cfg/vip.h"
#include "cfg/winnings.h"
#include "server/bag.h"
#include "server/progress.h"

namespace server {
namespace {

std::optional<int> drawFrom(battle::Dice& dice, const cfg::Row& table)
{
    const auto entries = table.filledRecords("itemList");
    int total = 0;
    for (const cfg::Record* entry : entries)
        total += entry->number("prob");

    int left = total > 0 ? dice.between(0, total - 1) : 0;
    for (const cfg::Record* entry : entries)
        if ((left -= entry->number("prob")) < 0)
            return entry->number("itemId");
    return std::nullopt;
}

} // namespace

std::vector<int> drawCards(Game& game, const cfg::Row& stage)
{
    std::vector<int> cards;
    for (const int tableId : stage.numbers("cardDrop"))
        if (const cfg::Row* table = game.config["cdrop"].row(tableId))
            if (const auto itemId = drawFrom(game.dice, *table))
                cards.push_back(*itemId);
    return cards;
}

void layOutCards(Game& game, Role& role, FightRecord& fight, const std::vector<int>& itemIds)
{
    const int free =
        cfg::vipBonus(game.config, role.info.vipLevel, cfg::CAchvType::FUBEN_CARD_DROP_NUM)
            .value_or(0);
    std::vector<int> cards;
    for (const int itemId : itemIds) {
        const bool isFree = fight.freeCards < free;
        if (!game.config["citembase"].row(itemId) || (isFree && !addItem(game, role, itemId)))
            continue;
        cards.push_back(itemId);
        fight.freeCards += isFree;
    }
    fight.award.cardItemIds = std::move(cards);
}

std::optional<fuben::ResultCode> buyCard(Game& game, Role& role, FightRecord& fight)
{
    const std::vector<int>& cards = fight.award.cardItemIds;
    const int next = fight.freeCards + fight.boughtCards;
    const int price = cfg::cardPrice(game.config, fight.boughtCards).value_or(0);
    if (!fight.isSettled || next >= std::ssize(cards) || price <= 0)
        return fuben::REFUSED;
    if (role.info.yuanbao < price)
        return fuben::FUBEN_NO_YUANBAO;
    if (!addItem(game, role, cards[next]))
        return fuben::PKG_FULL;

    std::ignore = spendYuanbao(game, role, price);
    ++fight.boughtCards;
    return std::nullopt;
}

} // namespace server
