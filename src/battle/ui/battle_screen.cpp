#include "battle/ui/battle_screen.h"

#include "engine/director.h"
#include "engine/document/documents.h"

namespace battle {

using namespace engine;

BattleScreen::BattleScreen(const ScreenContext& context, std::string name)
    : Owner(std::move(name)), mFrame(context.frame), mData(context.data),
      mControls(context.controls), mUiLayer(context.uilayer)
{
}

// The owner tag is not released: the next fight's screen of that name may exist already, and
// nothing bound for an owner is called once it is gone.
BattleScreen::~BattleScreen()
{
    if (mView)
        mView->removeFromParent();
}

bool BattleScreen::loadView(std::string_view document, Layer layer, bool modal)
{
    Documents& documents = mFrame.documents;
    documents.screensByName[ownerTag()] = this;
    if (layer == Layer::Result)
        documents.documentControllers[ownerTag()] = this;

    BindingProxy proxy(documents);
    auto [root, reader] =
        loadScreenDocument("ccb/" + std::string(document) + ".ccbi", &proxy, this);
    mView = mUiLayer.addChild(std::move(root), int(layer));
    mView->centreInWindow();
    if (modal) {
        mFrame.director.input().cancelTouches();
        mView->setTouchListener({.began = [](const Touch&) { return true; }});
    }
    return !reader->isDeadEnd();
}

void BattleScreen::leaveByAnyTap(std::function<void()> leave)
{
    mView->setTouchListener({.began = [](const Touch&) { return true; },
                             .ended = [leave = std::move(leave)](const Touch&) { leave(); }});
}

} // namespace battle
