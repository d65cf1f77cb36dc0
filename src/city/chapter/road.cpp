#include "city/chapter/road.h"

#include "cfg/icon.h"
#include "engine/controls/button.h"
#include "role/client_role.h"
#include "ui/frame.h"
#include "ui/pieces.h"
#include "ui/strtb.h"
#include "ui/util.h"

#include <fmt/core.h>

#include <cmath>

namespace city {

using namespace engine;

namespace {

constexpr Vec2 kPlaces[ChapterMap::kPlacesOnPage] = {{86, 260},  {176, 348}, {270, 438}, {392, 478},
                                                     {512, 416}, {560, 298}, {668, 216}, {782, 248},
                                                     {846, 358}, {962, 450}};
constexpr Vec2 kElitePlace{1062, 288};

constexpr float kStageRadius = 34;
constexpr float kBossRadius = 43;
constexpr Color kLockedInk{163, 176, 220};
constexpr Color kLockedShade{110, 112, 170};
constexpr Color kEliteInk{255, 154, 138};

// A page with fewer stages than places still runs from one end of the road to the other.
Vec2 placeOf(std::size_t index, std::size_t count)
{
    const double share = count > 1 ? static_cast<double>(index) / (count - 1) : 0;
    return kPlaces[std::lround(share * (std::size(kPlaces) - 1))];
}

Label& addNumber(Node& face, std::string text, float size, Color color)
{
    return face.add<Label>(std::move(text),
                           TextStyle{.size = size, .weight = Weight::Bold, .color = color});
}

void addPlainFace(Node& face, const MapStage& stage)
{
    const auto [picture, ink] = stage.stars ? std::pair("ui/chapter/stage_won.png", Color())
                                : stage.isOpen
                                    ? std::pair("ui/chapter/stage_now.png", colors::kOnGold)
                                    : std::pair("ui/chapter/stage_locked.png", kLockedInk);
    face.add<Sprite>(picture);
    addNumber(face, std::to_string(stage.number), 28, ink);
}

void addBossFace(Node& face, const MapStage& stage)
{
    face.add<Sprite>("ui/chapter/boss_back.png");
    auto& head = face.add<Sprite>(cfg::iconPath(*stage.row));
    head.setColor(stage.isOpen ? Color() : kLockedShade);
    face.add<Sprite>(stage.isOpen ? "ui/chapter/boss_ring.png" : "ui/chapter/boss_ring_locked.png");

    Node& tag = face.add();
    tag.setPosition({-36, -22});
    auto& coin = tag.add<Sprite>("ui/kit/coin.png");
    coin.setScale(0.85f);
    coin.setGrey(!stage.isOpen);
    addNumber(tag, stage.isElite() ? "!" : std::to_string(stage.number), 17, colors::kOnGold);
}

Button& addStage(Node& road, const MapStage& stage, Vec2 place, bool isNext)
{
    const bool isBoss = stage.row->flag("isBoss");
    const float radius = isBoss ? kBossRadius : kStageRadius;
    auto& button = road.add<Button>("", Size{2 * radius + 12, 2 * radius + 12});
    button.setName(fmt::format("stage{}", stage.row->id()));
    button.setPosition(place);

    Node& face = button.add();
    face.setPosition(button.contentSize().centre());
    if (isNext)
        face.add<Sprite>("ui/chapter/halo.png")
            .runAction(act::forever(act::sequence({act::scaleTo(0.8, 1.25f, Ease::SineInOut),
                                                   act::scaleTo(0.8, 1.05f, Ease::SineInOut)})));
    if (isBoss)
        addBossFace(face, stage);
    else
        addPlainFace(face, stage);

    if (stage.stars) {
        Node& stars = face.add();
        stars.setPosition({0, -radius - 8});
        ui::addStars(stars, *stage.stars, 32);
    } else if (!stage.isOpen) {
        auto& lock = face.add<Sprite>("ui/sign/lock.png");
        lock.setName("lock");
        lock.setContentSize({28, 28});
        lock.setPosition(Vec2{0.72f, -0.6f} * radius);
    }
    return button;
}

void addLead(ui::Frame& frame, Node& road, Vec2 feet)
{
    auto& lead = road.add<zarn::RoleArmature>();
    ui::dressAs(frame, lead, ui::leadCardOf(frame.clientRole.getSelf()));
    lead.setZOrder(1);
    lead.setScale(0.3f);
    lead.setPosition(feet);
}

} // namespace

void layRoad(ui::Frame& frame, Node& road, const ChapterMap& map, int page,
             const std::function<void(const MapStage&)>& onStageClick)
{
    const auto lay = [&](const MapStage& stage, Vec2 place) {
        const bool isNext = &stage == map.next();
        Button& button = addStage(road, stage, place, isNext);
        button.onClick([onStageClick, stage] { onStageClick(stage); });
        if (isNext)
            addLead(frame, road, place + Vec2{-2, button.contentSize().height / 2 - 18});
    };

    road.removeAllChildren();
    const auto stages = map.page(page);
    for (std::size_t i = 0; i < stages.size(); ++i)
        lay(stages[i], placeOf(i, stages.size()));
    if (const auto& elite = map.elite()) {
        lay(*elite, kElitePlace);
        const TextStyle style{.size = 22, .weight = Weight::Bold, .color = kEliteInk, .outline = 5};
        road.add<Label>(titleOf(frame, *elite), style)
            .setPosition(kElitePlace - Vec2{0, elite->stars ? 86.0f : 66.0f});
    }
}

std::string titleOf(const ui::Frame& frame, const MapStage& stage)
{
    return stage.isElite() ? frame.strtb.named("strEliteStage")
                           : ui::Util::format(frame.strtb.named("strStageNumber"), stage.number);
}

} // namespace city
