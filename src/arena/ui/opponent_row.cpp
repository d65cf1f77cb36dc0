#include "arena/ui/opponent_row.h"

#include "arena/ui/arena_screen.h"
#include "ui/motion.h"
#include "ui/strtb.h"

#include <fmt/core.h>

namespace arena {

using namespace engine;

namespace {

enum Tag { kFigure = 1, kName, kLevel, kPlate, kRing };
constexpr int kWords = 1; // in a bubble

constexpr float kFigureScale = 0.6f;
constexpr float kBeatenAlpha = 0.55f;

constexpr float kTauntEvery = 5;
constexpr int kFirstTaunt = 60016;
constexpr int kLastTaunt = 60025;
constexpr float kOwnSpeed = -1;

constexpr float kCheerSeconds = 3;
constexpr float kRestSeconds = 2;

void setCaption(const Node& place, Tag tag, std::string text, bool isBeaten)
{
    if (auto* label = place.childByTag<Label>(tag)) {
        label->setText(std::move(text));
        label->setAlpha(isBeaten ? kBeatenAlpha : 1);
    }
}

void setPicture(const Node& place, Tag tag, std::string_view path)
{
    if (Node* picture = place.childByTag(tag))
        picture->setTextProperty("image", path);
}

// It stands in the ring, and looks towards the middle of the row.
zarn::RoleArmature& addFigure(Node& place)
{
    auto& figure = place.addChild(place.director().make<zarn::RoleArmature>(), -1, kFigure);
    const bool looksLeft = place.tag() > (kOpponentsPerSection + 1) / 2;
    figure.setScale(Vec2{looksLeft ? -kFigureScale : kFigureScale, kFigureScale});
    if (const Node* ring = place.childByTag(kRing))
        figure.setPosition(ring->position());
    return figure;
}

} // namespace

void OpponentRow::bind(Binder& b)
{
    for (int pos = 1; Place & place : mPlaces)
        b.outlet(fmt::format("mFighter{}Node", pos++), place.node);
    b.outlet("mWordNode", mWordNode);
}

void OpponentRow::refreshFighter()
{
    const ArenaComponent& arena = componentOf(mFrame);
    if (!arena.getFightersList().contains(arena.getSection()))
        return;
    for (int pos = 1; Place & place : mPlaces) {
        const jjc::Opponent* opponent = arena.getFighter(pos++);
        place.node->setVisible(opponent != nullptr);
        if (opponent)
            show(place, *opponent);
    }
}

void OpponentRow::show(Place& place, const jjc::Opponent& opponent)
{
    Node& node = *place.node;
    if (!place.figure)
        place.figure = addFigure(node);
    place.figure->setClothes(componentOf(mFrame).getCoatResId(opponent.coatId));

    // A list also comes when only somebody's rank has changed. Then all go on with what they do.
    const bool isBeaten = opponent.status == Beaten;
    const std::pair now(opponent.roleId, opponent.status);
    if (std::exchange(place.shown, now) != now) {
        if (isBeaten)
            place.figure->playAnimation("lose", 1, true);
        else
            setCheering(place, opponent.status == Victorious);
    }
    setCaption(node, kName, opponent.name, isBeaten);
    setCaption(node, kLevel, fmt::format("LV{}", opponent.level), isBeaten);
    setPicture(node, kPlate, isBeaten ? "ui/kit/plate_dimmed.png" : "ui/kit/plate_ready.png");
    setPicture(node, kRing, isBeaten ? "ui/arena/place.png" : "ui/arena/place_ready.png");
}

void OpponentRow::update(float seconds)
{
    if ((mWordTime += seconds) >= kTauntEvery)
        taunt();
    for (int pos = 1; Place & place : mPlaces)
        if (componentOf(mFrame).getFighterStatus(pos++) == Victorious && place.figure)
            alternate(place, seconds);
}

void OpponentRow::taunt()
{
    mWordTime = 0;
    const int pos = draw(1, kOpponentsPerSection);
    if (const auto last = std::exchange(mWordPos, pos)) {
        if (Node* bubble = mWordNode->childByTag(*last))
            bubble->setVisible(false);
        if (*last != pos)
            playIfUnfought(*last, "stand", 1);
    }
    playIfUnfought(pos, getRandomAction(), kOwnSpeed);

    Node* bubble = mWordNode->childByTag(pos);
    if (auto* words = bubble ? bubble->childByTag<Label>(kWords) : nullptr) {
        words->setText(mFrame.strtb.localstring(draw(kFirstTaunt, kLastTaunt)));
        bubble->setVisible(true);
        ui::growIn(*bubble);
    }
}

void OpponentRow::playIfUnfought(int pos, std::string_view movement, float speed)
{
    const auto& figure = mPlaces[pos - 1].figure;
    if (figure && componentOf(mFrame).getFighterStatus(pos) == NotFought)
        figure->playAnimation(movement, speed, true);
}

void OpponentRow::alternate(Place& place, float seconds)
{
    if ((place.mActionTime += seconds) >= (place.mActionFlag ? kCheerSeconds : kRestSeconds))
        setCheering(place, !place.mActionFlag);
}

void OpponentRow::setCheering(Place& place, bool cheers)
{
    place.mActionFlag = cheers;
    place.mActionTime = 0;
    place.figure->playAnimation(cheers ? "win" : "stand", cheers ? 3 : 1, true);
}

std::string OpponentRow::getRandomAction()
{
    return fmt::format("stand_jingji_{:03}", draw(1, 3));
}

int OpponentRow::draw(int first, int last)
{
    return std::uniform_int_distribution(first, last)(mChance);
}

std::optional<int> OpponentRow::positionAt(Vec2 world) const
{
    for (const Place& place : mPlaces)
        if (place.node->containsWorldPoint(world))
            return place.node->tag();
    return std::nullopt;
}

void OpponentRow::exit()
{
    mPlaces = {};
    mWordTime = 0;
    mWordPos.reset();
}

} // namespace arena
