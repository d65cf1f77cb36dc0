#pragma once

#include "engine/node.h"
#include "ui/got_items.h"

namespace role {
struct ItemObject;
}

namespace ui {

class Frame;

// Small things that many screens show: floating hints, marks on buttons, the pictures of items.
class UIHelper {
public:
    static constexpr int kMarkTag = 100;
    static constexpr int kNoticeTag = 101;

    explicit UIHelper(Frame& frame) : mFrame(frame) {}

    // A text that floats over the running scene for a moment, in place of the one before, and
    // takes no touch.
    void showFlowHint(std::string text);
    void showFlowHint(int stringId);
    // Moves the hint that floats now, if there is one, clear of an alert.
    void liftHint();

    // Keeps a view of the design size in the middle of the window.
    static void screenAlignment(engine::Node& view) { view.centreInWindow(); }

    // Puts a picture on the upper right corner; without one, takes it off.
    static void addOneMarks(engine::Node& button, std::string_view image = {});
    // The same with a red count; 0 takes it off.
    static void addNoticeMark(engine::Node& node, int count);

    // The badge of a fighter's main attribute; empty for an unknown id.
    std::string getMonsterTypeIcon(int monsterId) const;
    std::string getCoatTypeIcon(int modelId) const;
    // The badge of a weapon's race or of the place where a piece is worn; none for other items.
    std::optional<std::string> getEquipTypeIconPath(const role::ItemObject& item) const;

    // The item in the border of its quality, with its badges; anchored in its middle.
    std::unique_ptr<engine::Node> createItemIcon(const role::ItemObject& item, float size) const;

    GotItems createGetShowUI() const { return GotItems(mFrame); }

private:
    Frame& mFrame;
    engine::Handle<engine::Node> mHint;
    engine::Handle<engine::Node> mHintPlace;
};

} // namespace ui
