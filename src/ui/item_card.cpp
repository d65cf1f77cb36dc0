#include "ui/item_card.h"

#include "cfg/config.h"
#include "engine/director.h"
#include "engine/document/documents.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "ui/frame.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace ui {

using namespace engine;
using role::ItemObject;

namespace {

constexpr float kWidth = 486, kOwnedWidth = 416;
constexpr float kPadding = 33;
constexpr float kHeadHeight = 166;
constexpr float kBonusHeight = 44;
constexpr float kTallest = 720;

// In `strtb`, the names of the item types follow the first id, those of the bonuses the second.
constexpr int kTypeNames = 330, kBonusNames = 310;
constexpr cfg::Name kBonuses[] = {"hp",  "mp",    "attack",   "defence",  "deDefence",
                                  "hit", "evade", "critical", "tenacity", "velocity"};

// Fills "ccb/item_card.ccbi", whose origin is the card's upper left corner, from top to bottom.
class Card : public Owner {
public:
    Card(Frame& frame, float width)
        : mFrame(frame), mWidth(width), mFace(frame.documents.load("ccb/item_card.ccbi", this))
    {
    }

    void bind(Binder& b) override
    {
        b.outlet("mBack", mBack);
        b.outlet("mHead", mHead);
        b.outlet("mIcon", mIcon);
        b.outlet("mName", mName);
        b.outlet("mKind", mKind);
        b.outlet("mOwned", mOwned);
        b.outlet("mRule", mRule);
        b.outlet("mAbout", mAbout);
    }

    void markAsOwned()
    {
        mBack->setImage("ui/kit/window_silver.png");
        mOwned->setVisible(true);
    }

    std::unique_ptr<Node> fill(const ItemObject& item, const std::optional<ItemObject>& rival)
    {
        const cfg::Table& equipment = mFrame.config["citemequip"];
        const cfg::Row* row = mFrame.util.findItemDataById(item.id);
        showHead(item, row ? row->number("levelLimit") : 0);
        if (const cfg::Row* piece = equipment.row(item.id))
            showBonuses(*piece, rival ? equipment.row(rival->id) : nullptr);
        showAbout(row ? row->text("description") : "");

        auto card = mFrame.director.make();
        card->setContentSize({mWidth, mDepth});
        mBack->setContentSize(card->contentSize());
        card->addChild(std::move(mFace)).setPosition({0, mDepth});
        return card;
    }

private:
    void showLine(Label& label, std::string text) const
    {
        TextStyle style = label.style();
        style.fitWidth = mWidth - label.position().x - kPadding;
        label.setStyle(style);
        label.setText(std::move(text));
    }

    void showHead(const ItemObject& item, int levelLimit)
    {
        mHead->setImage(fmt::format("ui/kit/card_head_{}.png", std::clamp(item.quality, 1, 7)));
        mHead->setContentSize({mWidth - 2 * mHead->position().x, mHead->contentSize().height});
        mIcon->addChild(mFrame.uiHelper.createItemIcon(item, 116));
        showLine(*mName, std::string(item.name));

        std::string kind = mFrame.strtb.localstring(kTypeNames + item.type);
        if (levelLimit > 1)
            kind += " · " + Util::format(mFrame.strtb.named("strLevelLimit"), levelLimit);
        showLine(*mKind, kind);
    }

    void showBonuses(const cfg::Row& piece, const cfg::Row* rival)
    {
        for (int i = 0; i < std::ssize(kBonuses); ++i) {
            const int value = piece.number(kBonuses[i]);
            const int other = rival ? rival->number(kBonuses[i]) : value;
            if (value != 0 || other != 0)
                showBonus(mFrame.strtb.localstring(kBonusNames + i), value, value - other, rival);
        }
        mRule->setVisible(true);
        mRule->setPosition({kPadding, -mDepth - 6});
        mRule->setContentSize({mWidth - 2 * kPadding, mRule->contentSize().height});
        mDepth += 10;
    }

    void showBonus(const std::string& name, int value, int gain, bool compared)
    {
        const float y = -mDepth - kBonusHeight / 2, right = mWidth - kPadding;
        mDepth += kBonusHeight;
        auto& words = mFace->add<Label>(name, TextStyle{.size = 23, .color = colors::kDim});
        words.setAnchor({0, 0.5f});
        words.setPosition({kPadding, y});
        auto& number =
            mFace->add<Label>(Util::grouped(value), TextStyle{.size = 27, .weight = Weight::Bold});
        number.setAnchor({1, 0.5f});
        number.setPosition({right - (compared ? 34 : 0), y});
        if (gain != 0)
            mFace->add<Sprite>(gain > 0 ? "ui/kit/better.png" : "ui/kit/worse.png")
                .setPosition({right - 10, y});
    }

    void showAbout(std::string_view description)
    {
        mDepth += 10;
        TextStyle style = mAbout->style();
        style.wrapWidth = mWidth - 2 * kPadding;
        style.fitHeight = kTallest - mDepth - kPadding;
        mAbout->setStyle(style);
        mAbout->setText(std::string(description));
        mAbout->setPosition({kPadding, -mDepth});
        mDepth += mAbout->contentSize().height + kPadding;
    }

    Frame& mFrame;
    float mWidth;
    float mDepth = kHeadHeight;
    Handle<NineSlice> mBack, mHead;
    Handle<Node> mIcon, mOwned, mRule;
    Handle<Label> mName, mKind, mAbout;
    std::unique_ptr<Node> mFace; // last: loading it fills the handles
};

} // namespace

std::unique_ptr<Node> createItemCard(Frame& frame, const ItemObject& item,
                                     const std::optional<ItemObject>& rival)
{
    return Card(frame, kWidth).fill(item, rival);
}

std::unique_ptr<Node> createOwnedItemCard(Frame& frame, const ItemObject& item)
{
    Card card(frame, kOwnedWidth);
    card.markAsOwned();
    return card.fill(item, std::nullopt);
}

} // namespace ui
