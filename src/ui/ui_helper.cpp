/*
 * Builds the small nodes that screens share and finds the pictures for them. A hint is loaded from
 * its document, sized to its text and given timed motions that end in its own removal; `mHint` and
 * `mHintPlace` are handles, so they read as null afterwards. Marks carry fixed tags, by which a
 * new one finds and replaces the old. The icon functions turn a config row into a badge path, and
 * `createItemIcon` stacks such badges on the item's picture.
 */
#include "ui/ui_helper.h"

#include "cfg/config.h"
#include "cfg/enums.h"
#include "cfg/icon.h"
#include "engine/director.h"
#include "engine/document/documents.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "role/components.h"
#include "ui/alert.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/motion.h"
#include "ui/popup.h"
#include "ui/strtb.h"

namespace ui {

using namespace engine;

namespace {

// Added to the text's width for the back: a text 200 wide gets a back of 350.
constexpr float kHintEnds = 150;
constexpr double kLettersReadASecond = 45;
constexpr Vec2 kAboveAlert{568, 666};
constexpr int kMostCounted = 99;

std::string badge(std::string_view word)
{
    // No word gives no path, so that a caller can tell a missing badge from a picture.
    return word.empty() ? std::string() : "ui/badge/" + std::string(word) + ".png";
}

std::string attributeBadge(int attribute)
{
    switch (attribute) {
    case cfg::CCoatAttrType::POWER:
        return badge("power");
    case cfg::CCoatAttrType::AGILITY:
        return badge("agility");
    case cfg::CCoatAttrType::STAMINA:
        return badge("stamina");
    default:
        return badge("monster");
    }
}

void putOnCorner(Node& node, std::unique_ptr<Node> mark, int tag)
{
    // On a node of 100 by 60 the mark stands at {90, 52}.
    const Size size = node.contentSize();
    mark->setPosition({size.width - 10, size.height - 8});
    node.addChild(std::move(mark), 1, tag);
}

} // namespace

void UIHelper::showFlowHint(std::string text)
{
    // Null when the last hint has already removed itself.
    if (mHint)
        mHint->removeFromParent();

    Handle<Node> plaque, back;
    Handle<Label> label;
    // Loading the document fills these handles by name, so they can be used only after `load`.
    AdHocOwner owner([&](Binder& b) {
        b.outlet("mPlace", mHintPlace);
        b.outlet("mPlaque", plaque);
        b.outlet("mBack", back);
        b.outlet("mText", label);
    });
    mHint = mFrame.director.runningScene().addChild(mFrame.documents.load("ccb/hint.ccbi", &owner),
                                                    constants::ZOrder::hint);
    screenAlignment(*mHint);
    label->setText(std::move(text));
    // The label's width is right only once it has its text, hence after `setText`.
    back->setContentSize({label->contentSize().width + kHintEnds, back->contentSize().height});

    // A longer text stays longer, on however many lines it stands.
    const double reading = label->layout().glyphs.size() / kLettersReadASecond;
    const Action leave = act::together({act::fadeOut(0.3), act::moveBy(0.3, {0, 40}, Ease::In)});
    // With 90 glyphs `reading` is 2 seconds: the plaque starts to leave at 3.3 and is gone at 3.6,
    // just when the whole hint removes itself. Change the delays and the 0.3 together.
    runInRealTime(*plaque, act::sequence({act::delay(1.3 + reading), leave}));
    runInRealTime(*mHint, act::sequence({act::delay(1.6 + reading), act::removeSelf()}));
    growIn(*plaque);
    // Covers an alert that is open already; `liftHint` serves one that opens while the hint
    // floats.
    if (mFrame.alert.isShowing())
        mHintPlace->setPosition(kAboveAlert);
    mHint->setEventHandler([&hint = *mHint](NodeEvent event) {
        if (event == NodeEvent::Exit) // it would be stale when its scene comes back
            hint.setVisible(false);
    });
}

void UIHelper::showFlowHint(int stringId)
{
    showFlowHint(mFrame.strtb.localstring(stringId));
}

void UIHelper::liftHint()
{
    // Moves the place and not the plaque, whose own motions go on undisturbed.
    if (mHintPlace)
        runInRealTime(*mHintPlace, act::moveTo(0.15, kAboveAlert, Ease::Out));
}

void UIHelper::addOneMarks(Node& button, std::string_view image)
{
    // Taken off first, so that repeated calls never pile up marks. The notice mark has another tag
    // and stays.
    button.removeChildByTag(kMarkTag);
    if (!image.empty())
        putOnCorner(button, button.director().make<Sprite>(image), kMarkTag);
}

void UIHelper::addNoticeMark(Node& node, int count)
{
    node.removeChildByTag(kNoticeTag);
    if (count <= 0)
        return;
    auto mark = node.director().make<NineSlice>("ui/kit/badge.png");
    // 99 reads "99", and 100 or more reads "99+".
    const std::string text = std::to_string(std::min(count, kMostCounted));
    auto& label = mark->add<Label>(count > kMostCounted ? text + "+" : text,
                                   TextStyle{.size = 17, .weight = Weight::Bold});
    const Size least = mark->contentSize();
    // Grows in width only, and never below the picture's own: a label 30 wide asks for 46.
    mark->setContentSize({std::max(least.width, label.contentSize().width + 16), least.height});
    // Placed after the resize, since the centre depends on the final width.
    label.setPosition(mark->contentSize().centre());
    putOnCorner(node, std::move(mark), kNoticeTag);
}

// The first of the three digits of `monsterType` is the main attribute.
std::string UIHelper::getMonsterTypeIcon(int monsterId) const
{
    // A `monsterType` of 312 gives 3. An unknown attribute still gets the "monster" badge; only a
    // missing row gives an empty path.
    const cfg::Row* monster = mFrame.config["cmonster"].row(monsterId);
    return monster ? attributeBadge(monster->number("monsterType") / 100) : std::string();
}

std::string UIHelper::getCoatTypeIcon(int modelId) const
{
    const cfg::Row* card = mFrame.config["citemcoat"].row(modelId);
    return card ? attributeBadge(card->number("attrType1")) : std::string();
}

std::optional<std::string> UIHelper::getEquipTypeIconPath(const role::ItemObject& item) const
{
    // Indexed by `part`. An empty word means no badge.
    constexpr std::string_view kParts[] = {"",       "hat",  "clothes", "",       "shoes",
                                           "bracer", "belt", "ring",    "pendant"};
    const cfg::Row* piece = mFrame.config["citemequip"].row(item.id);
    if (!piece)
        return std::nullopt;
    std::string_view word = constants::coatType(piece->number("weaponType"));
    // A part from 1 to 8 decides alone, even where its word is empty, as for 3. With 0 or a part
    // beyond the table, the word for `weaponType` stands.
    if (const int part = piece->number("part"); part > 0 && part < std::ssize(kParts))
        word = kParts[part];
    return word.empty() ? std::nullopt : std::optional(badge(word));
}

std::unique_ptr<Node> UIHelper::createItemIcon(const role::ItemObject& item, float size) const
{
    constexpr float kDrawnSize = 64;
    auto icon = mFrame.director.make();
    icon->setContentSize({size, size});
    icon->setAnchor({0.5f, 0.5f});
    // Everything is laid out for a size of 64 around the middle and scaled as a whole. At size 96
    // the scale is 1.5, so a badge at {-24, 24} lands 36 from the middle each way.
    Node& layers = icon->add();
    layers.setPosition(icon->contentSize().centre());
    layers.setScale(size / kDrawnSize);
    layers.add<Sprite>(constants::spQualityIcon(item.quality));
    // Added after the border, so it is drawn over it, and the badges over both.
    layers.add<Sprite>(cfg::iconPath(item.icon)).keepSize({kDrawnSize, kDrawnSize});

    const auto addBadge = [&](const std::string& image, Vec2 position) {
        auto& sprite = layers.add<Sprite>(image);
        sprite.setPosition(position);
        sprite.setScale(0.7f);
    };
    if (const auto kind = getEquipTypeIconPath(item))
        addBadge(*kind, {-24, 24});
    if (item.type == cfg::CItemType::FRAGMENT)
        addBadge(badge("fragment"), {-24, -24});
    return icon;
}

} // namespace ui
