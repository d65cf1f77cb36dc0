/*
 * Makes the short texts and small groups of nodes that screens share, from the player's role, rows
 * of the config and the string table. The text functions return strings, while the others add to a
 * node or change a figure that the caller supplies. Icons come from `visualNew`, and an id for
 * which it gives nothing adds no node.
 */
#include "ui/pieces.h"

#include "base/strings.h"
#include "cfg/config.h"
#include "engine/controls/button.h"
#include "role/client_role.h"
#include "ui/frame.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace ui {

using namespace engine;

std::string energyText(const role::OwnRole& self)
{
    return fmt::format("{}/{}", self.getEnergy(), role::kFullEnergy);
}

std::string powerText(const Frame& frame, int power)
{
    return Util::format(frame.strtb.named("strPower"), Util::grouped(power));
}

std::string expText(const Frame& frame, int exp)
{
    return Util::format(frame.strtb.named("strExp"), Util::grouped(exp));
}

std::string stageName(const cfg::Row& stage)
{
    std::string name(stage.text("name"));
    // The blank goes inside the coloured part: "Forest</c>Hard" becomes "Forest </c>Hard". Only
    // the first closing tag counts, and a name without one stays as it is.
    if (const auto end = name.find("</c>"); end != name.npos)
        name.insert(end, " ");
    return name;
}

int leadCardOf(const role::OwnRole& self)
{
    const cfg::Row* lead = self.getPlayerCfg();
    // A `resId` that does not parse as a number gives 0 too.
    return lead ? parseNumber(lead->text("resId")).value_or(0) : 0;
}

void dressAs(const Frame& frame, zarn::RoleArmature& figure, int cardId)
{
    if (const cfg::Row* card = frame.config["citemcoat"].row(cardId))
        figure.setClothes(fmt::format("role/{}", card->text("resId")));
}

void addHead(const Frame& frame, Node& place, int cardId)
{
    constexpr float kSize = 64;
    const auto& items = *frame.clientRole.getSelf().getComponent<role::ItemComponent>();
    if (const auto card = items.visualNew(cardId))
        place.addChild(frame.uiHelper.createItemIcon(*card, kSize));
}

void addStars(Node& place, int earned, float size)
{
    for (int star = 0; star < kMostStars; ++star) {
        auto& sprite =
            place.add<Sprite>(star < earned ? "ui/kit/star.png" : "ui/kit/star_socket.png");
        // With a size of 50 the centres lie at -40, 0 and 40. The middle star is 57.5 wide and
        // overlaps its neighbours, so it needs the higher z order.
        const bool isMiddle = star == 1;
        sprite.setName(star < earned ? "star" : "socket");
        sprite.setContentSize(isMiddle ? Size{size * 1.15f, size * 1.15f} : Size{size, size});
        sprite.setPosition({(star - 1) * size * 0.8f, 0});
        sprite.setZOrder(isMiddle ? 1 : 0);
    }
}

float addItems(Frame& frame, Node& place, std::span<const int> itemIds)
{
    constexpr float kSize = 76;
    constexpr float kPitch = 96;
    const auto& items = *frame.clientRole.getSelf().getComponent<role::ItemComponent>();
    // One pitch before the origin, because x advances only when an item is placed. Of three ids
    // with the second unknown, the others stand at 0 and 96, without a hole.
    float x = -kPitch;
    for (const int id : itemIds) {
        const auto item = items.visualNew(id);
        if (!item)
            continue;
        auto& button = place.add<Button>("", Size{kSize, kSize});
        button.setName("item");
        button.setPosition({x += kPitch, 0});
        button.addChild(frame.uiHelper.createItemIcon(*item, kSize))
            .setPosition(button.contentSize().centre());
        // The handler keeps its own copy of the item, as the loop's variable is gone by the time
        // of a tap.
        button.onClick([&frame, item] { frame.center.call("tipUI", "popup", *item); });
    }
    // If nothing was placed, x is still -96.
    return std::max(x, 0.0f);
}

} // namespace ui
