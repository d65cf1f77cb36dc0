#include "ui/ui_center.h"

#include "base/log.h"
#include "engine/director.h"
#include "ui/popup.h"
#include "ui/screen.h"

#include <algorithm>

namespace ui {

using namespace engine;

namespace {

// The result tells whether a jump was registered for the key, not what came of it.
bool runJump(const std::map<int, UICenter::Jump>& jumps, int key)
{
    const auto found = jumps.find(key);
    if (found == jumps.end())
        return false;
    // A copy runs, since a jump may register its own key anew.
    UICenter::Jump(found->second)();
    return true;
}

void removePopups(Node& scene)
{
    // Gathered first, because removing a child changes the list that the loop walks. As handles,
    // since taking one popup away may end another.
    std::vector<Handle<Node>> popups;
    for (const auto& child : scene.children())
        if (dynamic_cast<Popup*>(child.get()))
            popups.emplace_back(*child);
    for (const Handle<Node>& popup : popups)
        if (popup)
            popup->removeFromParent();
}

} // namespace

UICenter::UICenter(Director& director, net::Dispatcher& net) : mDirector(director), mNet(net)
{
    mTopWatch = director.realTime().schedule([this](float) { watchTop(); });
}

UICenter::~UICenter()
{
    // The timer's callback holds `this`, so it must not fire once this object is gone.
    mTopWatch.cancel();
}

Screen* UICenter::getZelf(std::string_view screen) const
{
    const auto found = mScreens.find(screen);
    return found == mScreens.end() ? nullptr : found->second.screen;
}

void UICenter::addGotoFunc(int achvType, Jump jump)
{
    mGotoFuncs[achvType] = std::move(jump);
}

void UICenter::addBuildingFunc(int building, Jump jump)
{
    mBuildingFuncs[building] = std::move(jump);
}

bool UICenter::goTo(int achvType) const
{
    return runJump(mGotoFuncs, achvType);
}

bool UICenter::enterBuilding(int building) const
{
    return runJump(mBuildingFuncs, building);
}

void UICenter::addStandIn(std::string screen, Jump open)
{
    mStandIns[std::move(screen)] = std::move(open);
}

// As handles, since one screen's `exit` may end another.
std::vector<Handle<Screen>> UICenter::screens() const
{
    std::vector<Handle<Screen>> all;
    for (const auto& [name, entry] : mScreens)
        all.emplace_back(entry.screen);
    return all;
}

void UICenter::refill() const
{
    for (const Handle<Screen>& screen : screens())
        if (screen && screen->isVisible())
            screen->fill();
}

void UICenter::detachAround(const Screen& kept)
{
    for (const Handle<Screen>& screen : screens()) {
        const Node* view = screen ? screen->view() : nullptr;
        // Comparing views spares the kept screen itself. When that one has no view, nothing is
        // detached.
        if (view && kept.view() && view != kept.view() && view->parent() == kept.view()->parent())
            screen->detach();
    }
}

void UICenter::detachAll()
{
    for (const Handle<Screen>& screen : screens())
        if (screen)
            screen->detach();
    // Popups are not in `mScreens`, so they are looked for among the direct children of both
    // scenes.
    removePopups(mDirector.runningScene());
    removePopups(mDirector.rootScene());
}

// Two screens may share a name; the first keeps it here until the other registers an operation.
void UICenter::add(Screen& screen)
{
    mScreens.try_emplace(screen.name(), Entry{&screen, {}});
}

void UICenter::remove(Screen& screen)
{
    // Of two screens with one name, the end of the one that does not hold the entry must leave the
    // other's in place.
    if (getZelf(screen.name()) == &screen)
        mScreens.erase(screen.name());
}

void UICenter::store(std::string name, Screen& screen, Operation operation)
{
    Entry& entry = mScreens[screen.name()];
    // True for an entry just made, whose screen is null, and for one held by another screen of
    // that name. The latter loses all its operations, so that none of them runs for the new
    // holder.
    if (entry.screen != &screen)
        entry = {&screen, {}};
    entry.operations[std::move(name)] = std::move(operation);
}

Value UICenter::run(std::string_view screen, std::string_view operation, const Arguments& arguments)
{
    if (const auto entry = mScreens.find(screen); entry != mScreens.end()) {
        const auto& operations = entry->second.operations;
        // A copy runs, since an operation may register its own name anew.
        if (const auto found = operations.find(operation); found != operations.end())
            return Operation(found->second)(arguments);
        // An empty result falls through to the warning, while a `Value` that holds nothing still
        // counts as an answer.
        if (auto result = entry->second.screen->perform(operation, arguments))
            return *result;
    } else if (const auto standIn = mStandIns.find(screen);
               standIn != mStandIns.end() && operation == "init") {
        standIn->second();
        return {};
    }
    logWarning("no screen {} with an operation {}", screen, operation);
    return {};
}

// Screens hide their views in many ways, so the top is looked for once a frame.
void UICenter::watchTop()
{
    Screen* top = nullptr;
    // The last match wins: of several visible views, the one latest among the scene's children is
    // the top.
    for (const auto& child : mDirector.runningScene().children())
        for (const auto& [name, entry] : mScreens)
            if (entry.screen->view() == child.get() && child->isVisible())
                top = entry.screen;

    // Done before the comparison, so that a screen found hidden here is not told later that it was
    // uncovered. It also clears out null handles, which a null `top` would match below.
    std::erase_if(mCovered,
                  [](const Handle<Screen>& screen) { return !screen || !screen->isVisible(); });
    if (mTop == top)
        return;
    // With A open, B opens over it: A is still visible and goes into `mCovered`. When B closes, B
    // is hidden and not added, A is the top again, is found in the list and gets `onPopBack`.
    if (mTop && mTop->isVisible())
        mCovered.push_back(mTop);
    mTop = top;
    if (std::erase(mCovered, top) > 0)
        top->onPopBack();
}

} // namespace ui
