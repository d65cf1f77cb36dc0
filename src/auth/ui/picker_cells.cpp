/*
 * Fills the cells of the picker's two tables. Both kinds of cell build their nodes once, in the
 * constructor, and show() only changes those nodes, so a cell can serve one entry after another.
 * An area cell takes its nodes from a document, while a line cell makes its own and gets its
 * coloured texts from textsOf().
 */
#include "auth/ui/picker_cells.h"

#include "engine/document/documents.h"
#include "engine/sprite.h"
#include "ui/popup.h"
#include "ui/strtb.h"

#include <fmt/core.h>

namespace auth {

using namespace engine;

namespace {

struct Status {
    std::string_view color;
    int text;
};

constexpr Status kFree{"00FF00FF", 440};
constexpr Status kCrowded{"FF0000FF", 441};
constexpr Status kClosed{"6A7299FF", 442};

// Pure red is hard to read on the night blue, and pure green glares.
constexpr float kSoften = 0.5f;
constexpr Color kQuiet{0xC3, 0xCE, 0xF3};

constexpr Vec2 kNamePlace{28, 25};
constexpr float kStatusGap = 15;
// For name, gap and status together; the next column overlaps the rest of the cell.
constexpr float kTextRoom = 184;

Label& addLineLabel(Node& plate, float size, Weight weight)
{
    auto& label = plate.add<Label>(
        "", TextStyle{.size = size, .weight = weight, .outline = 4, .soften = kSoften});
    // Anchored at the left edge and half the height, so that two labels of different size share a
    // middle line.
    label.setAnchor({0, 0.5f});
    label.setPosition(kNamePlace);
    return label;
}

} // namespace

LineTexts textsOf(const Line& line, const ui::StringTable& strtb)
{
    // 0 is free and 1 is crowded; every other number counts as closed.
    const Status& status = line.status == 0 ? kFree : line.status == 1 ? kCrowded : kClosed;
    const auto colored = [&](const std::string& text) {
        return fmt::format("<c={}>{}</c>", status.color, text);
    };
    return {colored(line.name), colored(strtb.localstring(status.text))};
}

AreaCell::AreaCell(Director& director, ui::Frame& frame) : Node(director)
{
    // The record is needed only while the document loads: the handles it fills belong to the cell.
    ui::AdHocOwner record([this](Binder& b) {
        b.outlet("mLbName", mLbName);
        b.outlet("mPicSelect", mPicSelect);
        b.outlet("mPicUnselect", mPicUnselect);
    });
    addChild(frame.documents.load("ccb/xuanfucell.ccbi", &record)).setPosition({0, -5});
}

void AreaCell::show(const Area& area, bool isCurrent)
{
    // Starts from the label's present style, so that what the document set besides weight and
    // colour survives.
    TextStyle style = mLbName->style();
    style.weight = isCurrent ? Weight::Bold : Weight::Medium;
    style.color = isCurrent ? Color{} : kQuiet;
    mLbName->setStyle(style);
    mLbName->setText(area.name);
    mPicSelect->setVisible(isCurrent);
    mPicUnselect->setVisible(!isCurrent);
}

LineCell::LineCell(Director& director, ui::Frame& frame) : Node(director), mStrtb(frame.strtb)
{
    auto& plate = add<Sprite>("ui/ccbResources/login/bg_fuwuqi.png");
    plate.setAnchor({0, 0});
    mChosen = plate.add<Sprite>("ui/ccbResources/login/bg_fuwuqi_chosen.png");
    mChosen->setAnchor({0, 0});
    mName = addLineLabel(plate, 25, Weight::Bold);
    mStatus = addLineLabel(plate, 18, Weight::Medium);
}

void LineCell::show(const Line& line, bool isSelected)
{
    const LineTexts texts = textsOf(line, mStrtb);
    // The status comes first, because its measured width decides how much room the name gets: a
    // status 40 wide leaves 184 - 15 - 40 = 129.
    mStatus->setText(texts.status);
    TextStyle style = mName->style();
    style.fitWidth = kTextRoom - kStatusGap - mStatus->contentSize().width;
    mName->setStyle(style);
    mName->setText(texts.name);
    // Uses the name's width after fitting: a name 100 wide puts the status at x = 28 + 100 + 15 =
    // 143.
    mStatus->setPosition(kNamePlace + Vec2{mName->contentSize().width + kStatusGap, 0});
    mChosen->setVisible(isSelected);
}

} // namespace auth
