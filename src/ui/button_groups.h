#pragma once

#include "engine/controls/button.h"

namespace ui {

// Buttons of which one at a time is selected.
class UIBtn {
public:
    void addBtn(engine::Button& button) { mButtons.emplace_back(button); }

    // Selects the button and no other. Answers whether that changed anything; a node that is not
    // of the group changes nothing.
    bool changeSelectedStatus(const engine::Node& chosen);

    // Null when the group is empty or its buttons are gone.
    engine::Button* first() const;

private:
    std::vector<engine::Handle<engine::Button>> mButtons;
};

// A row of tabs.
class UITab {
public:
    void addTab(engine::Button& tab) { mTabs.addBtn(tab); }
    // Selects the first tab.
    void init();
    // Answers whether another tab was selected before.
    bool onClick(const engine::Node& sender) { return mTabs.changeSelectedStatus(sender); }

private:
    UIBtn mTabs;
};

} // namespace ui
