#pragma once

#include "engine/document/document_reader.h"
#include "engine/document/owner.h"

namespace engine {

// What screens and the document loader share. The client has one.
class Documents {
public:
    explicit Documents(Director& director) : mDirector(director) {}

    Director& director() const { return mDirector; }

    // `loadScreenDocument` with a fresh proxy, for a caller that only wants the view.
    std::unique_ptr<Node> load(std::string_view path, Owner* owner, std::string_view aniMgr = {});
    // Ends every handler bound under the tag, and drops the readers kept for it.
    void detachOwner(std::string_view ownerTag);

    // An owner that stands here under its tag before it loads gets `mAnimationManager`, and what
    // the document addresses to its controller.
    std::map<std::string, Handle<Owner>, std::less<>> documentControllers;
    // An owner must stand here before it loads with a manager name.
    std::map<std::string, Handle<Owner>, std::less<>> screensByName;
    // By owner tag, then by manager name; a controller's single reader has the empty name.
    std::map<std::string, std::map<std::string, std::shared_ptr<DocumentReader>>, std::less<>>
        documentReaders;

private:
    Director& mDirector;
};

// Makes the reader for one load, and binds functions to its controls.
class BindingProxy {
public:
    explicit BindingProxy(Documents& documents) : mDocuments(documents) {}

    Documents& documents() const { return mDocuments; }
    std::shared_ptr<DocumentReader> createReader() const;
    // An empty `ownerTag` binds for good.
    void setCallback(Control& node, Control::EventHandler::Function function, ControlEvent events,
                     std::string_view ownerTag = {}) const;

private:
    Documents& mDocuments;
};

struct LoadedDocument {
    std::unique_ptr<Node> root;
    std::shared_ptr<DocumentReader> reader;
};

// Loads "ui/" + `strFilePath`, binds what the owner lists in `bind`, hands out the animation
// manager (to the owner's field named `aniMgr`, or else to the document's controller) and starts
// the auto-play timeline. Without a proxy nothing is loaded; with one there is always a root.
LoadedDocument loadScreenDocument(std::string_view strFilePath, BindingProxy* proxy, Owner* owner,
                                  std::string_view aniMgr = {});

} // namespace engine
