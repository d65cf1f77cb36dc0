#pragma once

#include "engine/document/owner.h"
#include "ui/frame.h"
#include "ui/value.h"

namespace ui {

// One screen of the game. The object lives as long as its feature and is known to `UICenter` by
// its name, which is also its owner tag; its view comes and goes.
class Screen : public engine::Owner {
public:
    Screen(Frame& frame, std::string name);
    ~Screen() override;

    const std::string& name() const { return ownerTag(); }
    // Null while the screen is not built.
    engine::Node* view() const { return mView.get(); }
    bool isVisible() const { return mView && mView->isVisible(); }

    // Removes the view, ends all that was bound under the screen's name, and calls `exit`.
    void detach();

    // The screen's own operations, for `UICenter::call`; none for a name that it lacks.
    virtual std::optional<Value> perform(std::string_view operation, const Arguments& arguments);

    // The screen is on top again: the one above it has closed, or a fight is over.
    virtual void onPopBack() {}

    // Draws what the screen shows and asks the server for the rest. It is called when the world is
    // entered while the screen is open; at its opening the screen calls it itself.
    virtual void fill() {}

protected:
    struct ViewOptions {
        int z = 0;
        // While visible, the view takes every touch that its own controls leave, unless mistakes
        // in its document have left it none.
        bool modal = true;
        // The screen is its document's controller, and gets `mAnimationManager`.
        bool controller = false;
        // The field, listed in `bind`, that gets the animation manager instead.
        std::string_view aniMgr = {};
    };

    // Loads "ccb/<name>.ccbi" into the middle of the running scene, in place of an earlier view.
    engine::Node& loadView(std::string_view path, const ViewOptions& options);
    engine::Node& loadView(std::string_view path) { return loadView(path, ViewOptions()); }

    // A phone's back key, or Escape, while the view is visible.
    void setBackKey(std::function<void()> action);

    // Forget here what belonged to the view. It may come when there is none.
    virtual void exit() {}

    Frame& mFrame;
    engine::Handle<engine::Node> mView;
};

} // namespace ui
