#pragma once

#include "engine/control.h"
#include "engine/document/animation_manager.h"

namespace engine {

// Turns a screen document (docs/documents.md) into nodes, and reports what it asks to have bound.
class DocumentReader {
public:
    struct Outlet {
        std::string name;
        Handle<Node> node;
    };
    struct Callback {
        std::string name;
        Handle<Control> node;
        ControlEvent events = ControlEvent::TouchUpInside;
    };
    // The document itself or one that it includes, with what it addresses to its controller.
    struct Managed {
        Handle<Node> node;
        std::shared_ptr<AnimationManager> manager;
        std::vector<Outlet> outlets;
        std::vector<Callback> callbacks;
        int autoPlaySequenceId = AnimationManager::kNoSequence;
    };

    explicit DocumentReader(Director& director) : mDirector(director) {}

    // The base of every path inside the document.
    void setResourceRoot(std::string root) { mResourceRoot = std::move(root); }
    void setControllerName(std::string name) { mControllerName = std::move(name); }
    const std::string& controllerName() const { return mControllerName; }

    // Always a node: what is wrong in the file is left out and stands in `errors`.
    std::unique_ptr<Node> load(std::string_view path);

    const std::vector<Outlet>& ownerOutlets() const { return mOwnerOutlets; }
    const std::vector<Callback>& ownerCallbacks() const { return mOwnerCallbacks; }
    const std::vector<Managed>& managedNodes() const { return mManaged; }
    const XmlErrors& errors() const { return *mErrors; }
    // The file is missing or not XML, so the root is empty.
    bool isBroken() const { return mBroken; }
    // It has mistakes and not one control that calls anything: as a modal view it would lock the
    // player in.
    bool isDeadEnd() const;

private:
    struct Scope;

    std::unique_ptr<Node> loadFile(std::string_view path, int depth);
    void build(XmlElement element, Node& parent, Scope& scope, int depth);
    std::unique_ptr<Node> include(const XmlElement& element, int depth);
    void noteBindings(const XmlElement& element, Node& node, Scope& scope);
    void manage(XmlElement& screen, Node& root, Scope& scope);

    Director& mDirector;
    std::string mResourceRoot;
    std::string mControllerName;
    std::vector<Outlet> mOwnerOutlets;
    std::vector<Callback> mOwnerCallbacks;
    std::vector<Managed> mManaged;
    std::shared_ptr<XmlErrors> mErrors = std::make_shared<XmlErrors>();
    int mElementCount = 0;
    bool mBroken = false;
    bool mEndless = false;
};

} // namespace engine
