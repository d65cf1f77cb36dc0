#include "ui/button_groups.h"

namespace ui {

using namespace engine;

bool UIBtn::changeSelectedStatus(const Node& chosen)
{
    std::erase_if(mButtons, [](const Handle<Button>& button) { return !button; });
    const auto isChosen = [&](const Handle<Button>& button) { return button.get() == &chosen; };
    const auto member = std::ranges::find_if(mButtons, isChosen);
    if (member == mButtons.end())
        return false;

    const bool changes = !(*member)->isSelected();
    for (const Handle<Button>& button : mButtons)
        button->setSelected(isChosen(button));
    return changes;
}

Button* UIBtn::first() const
{
    const auto alive = std::ranges::find_if(mButtons, &Handle<Button>::get);
    return alive == mButtons.end() ? nullptr : alive->get();
}

void UITab::init()
{
    if (const Button* first = mTabs.first())
        mTabs.changeSelectedStatus(*first);
}

} // namespace ui
