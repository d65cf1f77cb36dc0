/*
 * Builds and updates one row of the lobby's table inside a reusable cell. The call to emptyRoomRow
 * must come first: it makes or clears the content node, into which fillRoomRow puts the labels and
 * the button. Later refreshRoomRow finds the time label and the button again by their tags, so the
 * tags tie the three together.
 */
#include "camp/ui/room_row.h"

#include "camp/rules/rules.h"
#include "engine/director.h"
#include "engine/text/bitmap_label.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/strtb.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace camp {

using namespace engine;

namespace {

// The first marks the content node within the cell, the others mark its children. Values count on
// from 202, so eButton is 206.
enum Tag { eBackSp = 200, eRoleId = 202, eProfitRate, eNum, eEndTime, eButton };

constexpr Size kButton{80, 38};
constexpr Color kClosedShade{150, 156, 196};

void addLabel(Node& content, Tag tag, std::string text, float x, float width, Align align)
{
    // Markup is off, so a room's name appears letter for letter.
    const TextStyle style{.size = 25, .align = align, .fitWidth = width, .markup = false};
    auto& label = content.add<Label>(std::move(text), style);
    label.setTag(tag);
    label.setAnchor({shareBefore(align), 0.5f});
    label.setPosition({x, kRoomRow.height / 2});
}

void closeRow(Node& content)
{
    content.childByTag<Button>(eButton)->setEnabled(false);
    content.setColor(kClosedShade);
}

} // namespace

Node& emptyRoomRow(Node& cell)
{
    // A reused cell keeps its background. Only the content is cleared, along with the shade that
    // closeRow may have left on it.
    if (Node* content = cell.childByTag(eBackSp)) {
        content->removeAllChildren();
        content->setColor({});
        return *content;
    }
    auto& back = cell.add<NineSlice>("ui/ccbResources/hyjm/hy_haoyoukuang.png");
    back.setContentSize(kRoomRow);
    back.setPosition(kRoomRow.centre());
    return cell.addChild(cell.director().make(), 0, eBackSp);
}

Button& fillRoomRow(const ui::Frame& frame, Node& content, const Room& room,
                    const std::string& experience)
{
    const std::int64_t left = joinSecondsLeft(room.endTime, frame.util.getServerTime());
    // Either a full room or a time that has run out closes the row.
    const bool isOpen = left > 0 && room.num != kMostMembers;
    addLabel(content, eRoleId, room.name, 16, 205, Align::Left);
    addLabel(content, eProfitRate, experience + "Exp", 234, 150, Align::Left);
    addLabel(content, eNum, fmt::format("{}/{}", room.num, kMostMembers), 420, 60, Align::Center);
    addLabel(content, eEndTime,
             isOpen ? ui::Util::getFormatTimeFromSecs(left) : frame.strtb.named("strCampNoEnter"),
             540, 140, Align::Center);

    auto& button = content.add<Button>("ui/ccbResources/public/anniu_lan.png", kButton);
    button.setBackground(Button::State::Disabled, "ui/kit/button_small_off.png");
    button.setTag(eButton);
    button.setName(fmt::format("enter{}", room.roleId));
    button.setPosition({668, kRoomRow.height / 2});
    auto& caption =
        button.add<BitmapLabel>(frame.strtb.named("strCampEnterRoom"), ui::constants::font::anniu);
    caption.setScale(0.8f);
    caption.setPosition(kButton.centre() + Vec2{0, 1});
    // This comes last because closeRow looks the button up by its tag.
    if (!isOpen)
        closeRow(content);
    return button;
}

void refreshRoomRow(const ui::Frame& frame, Node& cell, const Room& room)
{
    Node& content = *cell.childByTag(eBackSp);
    auto* time = content.childByTag<Label>(eEndTime);
    // A cell whose room was not found has been emptied but not filled, so it has no label to
    // update.
    if (!time)
        return;
    const std::int64_t left = joinSecondsLeft(room.endTime, frame.util.getServerTime());
    time->setText(left >= 0 ? ui::Util::getFormatTimeFromSecs(left)
                            : frame.strtb.named("strCampNoEnter"));
    if (left < 0 || room.num == kMostMembers)
        closeRow(content);
}

} // namespace camp
