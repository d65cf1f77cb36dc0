#include "server/bag.h"

#include "server/features.h"
#include "server/progress.h"

#include <algorithm>
#include <limits>

namespace server {
namespace {

// The tables nest packs one deep; this only stops a pack that comes to hold itself.
constexpr int kDeepestPack = 4;

// What an item comes to when all packs are open.
struct Contents {
    std::map<int, std::int64_t> items;
    std::vector<std::pair<const cfg::Row*, std::int64_t>> packs;
};

void unpack(const cfg::Config& config, int itemId, std::int64_t count, int depth, Contents& into)
{
    if (count <= 0 || !config["citembase"].row(itemId))
        return;
    const cfg::Row* pack = config["citemgift"].row(itemId);
    if (!pack) {
        into.items[itemId] += count;
    } else if (depth < kDeepestPack) {
        into.packs.emplace_back(pack, count);
        for (const cfg::Record* entry : pack->filledRecords("prop"))
            unpack(config, entry->number("itemId"), count * entry->number("num"), depth + 1, into);
    }
}

void raise(int& amount, std::int64_t by)
{
    amount = std::min<std::int64_t>(amount + by, std::numeric_limits<int>::max());
}

void addCurrencies(Game& game, Role& role, const cfg::Row& pack, std::int64_t count)
{
    role::RoleInfo& info = currentInfo(game, role);
    info.money += count * pack.number("money");
    raise(info.energy, count * pack.number("energy"));
    raise(info.reputation, count * pack.number("reputation"));
    raise(info.yuanbao, count * pack.number("yuanbao"));
    raise(info.lightRune, count * pack.number("lightRune"));
}

void putIn(std::vector<role::Item>& items, int itemId, std::int64_t count)
{
    auto held = std::ranges::find(items, itemId, &role::Item::itemId);
    if (held == items.end())
        held = items.insert(held, {.uuid = items.size() + 1, .itemId = itemId});
    raise(held->num, count);
}

} // namespace

bool addItem(Game& game, Role& role, int itemId, int count)
{
    Contents contents;
    unpack(game.config, itemId, count, 0, contents);

    const std::size_t newKinds = std::ranges::count_if(
        contents.items, [&](const auto& item) { return !findItem(role.info, item.first); });
    if (newKinds > 0 && role.info.items.size() + newKinds > kMostItemKinds)
        return false;

    for (const auto& [pack, packs] : contents.packs)
        addCurrencies(game, role, *pack, packs);
    for (const auto& [id, num] : contents.items) {
        putIn(role.info.items, id, num);
        noteDeed(game, role, {Deed::ItemGained, num, id});
    }
    return true;
}

const role::Item* findItem(const role::RoleInfo& info, int itemId)
{
    const auto held = std::ranges::find(info.items, itemId, &role::Item::itemId);
    return held != info.items.end() ? &*held : nullptr;
}

} // namespace server
