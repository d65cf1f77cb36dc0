/*
 * Ties a screen object to its place in the center and to a view that can be loaded and dropped
 * many times. `loadView` replaces an earlier view, enters the screen under its name and hangs the
 * new view into the running scene. `detach` removes the view before `exit` runs, so overrides of
 * `exit` must not count on it.
 */
#include "ui/screen.h"

#include "engine/director.h"
#include "engine/document/documents.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace ui {

using namespace engine;

Screen::Screen(Frame& frame, std::string name) : Owner(std::move(name)), mFrame(frame)
{
    mFrame.center.add(*this);
}

Screen::~Screen()
{
    // `exit` is not called from here, because the derived part of the screen is already destroyed.
    mFrame.center.remove(*this);
    if (mView)
        mView->removeFromParent();
}

void Screen::detach()
{
    if (mView)
        mView->removeFromParent();
    mFrame.documents.detachOwner(name());
    exit();
}

std::optional<Value> Screen::perform(std::string_view operation, const Arguments&)
{
    if (operation != "detach")
        return std::nullopt;
    detach();
    // An empty value means done, whereas `nullopt` means that the operation is unknown.
    return Value();
}

Node& Screen::loadView(std::string_view path, const ViewOptions& options)
{
    if (mView)
        mView->removeFromParent();
    Documents& documents = mFrame.documents;
    documents.screensByName[name()] = this;
    if (options.controller)
        documents.documentControllers[name()] = this;

    BindingProxy proxy(documents);
    auto [root, reader] = loadScreenDocument(path, &proxy, this, options.aniMgr);
    mView = mFrame.director.runningScene().addChild(std::move(root), options.z);
    UIHelper::screenAlignment(*mView);
    if (options.modal && !reader->isDeadEnd())
        mView->setTouchListener({.began = [](const Touch&) { return true; }});
    return *mView;
}

void Screen::setBackKey(std::function<void()> action)
{
    // The handler belongs to the view, so a view must be loaded first, and a newly loaded one
    // needs its handler set again.
    mView->setKeyHandler([action = std::move(action)](KeyCode key) {
        if (key == KeyCode::KEY_BACK)
            action();
        return key == KeyCode::KEY_BACK;
    });
}

} // namespace ui
