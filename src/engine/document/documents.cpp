/*
 * Loads a screen document through a `DocumentReader` and joins the result to the objects behind
 * the screen. One `Loading` handles one call: it reads the tree, binds the owner, then takes the
 * managed nodes in turn, handing out the animation manager, binding controller and keyframes, and
 * starting the timeline last. An object has one `Binding` per load, found by its address, whose
 * marks on used outlets and callbacks must be complete before `finish` reports the rest. Handlers
 * bound for the owner carry its tag, so `detachOwner` ends them; the controller's carry none.
 */
#include "engine/document/documents.h"

#include "base/log.h"
#include "engine/director.h"

namespace engine {

// Joins what one object lists in `bind` with what a document asks for.
class Binding {
public:
    Binding(Owner& owner, std::string_view path) : mOwner(owner), mPath(path)
    {
        // Runs once per object and load, since `Loading::bindingOf` builds one `Binding` for an
        // address. The lookups below work on the lists filled here.
        owner.bind(mBinder);
    }

    // False when the object has no such function.
    bool bindCallback(const DocumentReader::Callback& wanted, const BindingProxy& proxy,
                      std::string_view ownerTag)
    {
        const Binder::Callback* callback = use(wanted.name);
        if (!callback)
            return false;
        // The handler outlives this `Binding`, so it takes its own copy of the function, and a
        // handle to the object instead of a pointer. An event that arrives when the handle is
        // empty does nothing.
        const auto guarded = [owner = mOwner, call = callback->control](Control& sender,
                                                                        ControlEvent event) {
            if (owner)
                call(sender, event);
        };
        proxy.setCallback(*wanted.node, guarded, wanted.events, ownerTag);
        return true;
    }

    Handler<void()> keyframeAction(std::string_view name, OwnerTag tag)
    {
        const Binder::Callback* callback = use(name);
        // A keyframe has no control and no event to pass on, so a function listed without its
        // `plain` form cannot serve it. The caller then gets an empty handler.
        if (!callback || !callback->plain) {
            logWarning("{}: {} has no function {} for a keyframe", mPath, mOwner->ownerTag(), name);
            return {};
        }
        const auto guarded = [owner = mOwner, call = callback->plain] {
            if (owner)
                call();
        };
        return {guarded, std::move(tag)};
    }

    // The result of `store` decides whether the outlet counts as used. When it is false, `finish`
    // treats the outlet as if the document had not offered it.
    void storeOutlet(const DocumentReader::Outlet& offered)
    {
        const auto outlet = mBinder.mOutlets.find(offered.name);
        if (outlet == mBinder.mOutlets.end())
            logWarning("{}: {} has no outlet {}", mPath, mOwner->ownerTag(), offered.name);
        else
            outlet->second.used = outlet->second.store(*offered.node);
    }

    void storeManager(std::string_view field, const std::shared_ptr<AnimationManager>& manager)
    {
        if (const auto found = mBinder.mManagers.find(field); found != mBinder.mManagers.end())
            *found->second = manager;
        else
            logWarning("{}: {} has no field {}", mPath, mOwner->ownerTag(), field);
    }

    // Sees to what the object listed and the document lacks. A broken one has said enough.
    void finish(Node& root, bool isBroken)
    {
        for (const auto& [name, outlet] : mBinder.mOutlets) {
            if (outlet.used)
                continue;
            if (!isBroken)
                logWarning("{}: no outlet {} of the kind that {} wants", mPath, name,
                           mOwner->ownerTag());
            if (outlet.standIn) {
                Node& hideout = root.add();
                hideout.setVisible(false);
                outlet.store(hideout.addChild(outlet.standIn(root.director())));
            }
        }
        for (const auto& [name, callback] : mBinder.mCallbacks)
            if (!callback.used && !isBroken)
                logWarning("{}: nothing calls {} of {}", mPath, name, mOwner->ownerTag());
    }

private:
    const Binder::Callback* use(std::string_view name)
    {
        const auto found = mBinder.mCallbacks.find(name);
        if (found == mBinder.mCallbacks.end())
            return nullptr;
        // Marked on lookup, before the caller knows whether the function fits, so `finish` stays
        // quiet about a name that the document did ask for.
        found->second.used = true;
        return &found->second;
    }

    Handle<Owner> mOwner;
    std::string mPath;
    Binder mBinder;
};

namespace {

constexpr std::string_view kResourceRoot = "ui/";

// One call of `loadScreenDocument`.
class Loading {
public:
    // Without an owner the tag is empty, and so are the controller name that `run` gives to the
    // reader and the key under which `handOut` keeps it.
    Loading(std::string_view file, BindingProxy& proxy, Owner* owner)
        : mProxy(proxy), mDocuments(proxy.documents()), mOwner(owner),
          mTag(owner ? owner->ownerTag() : ""), mPath(std::string(kResourceRoot).append(file)),
          mReader(proxy.createReader())
    {
    }

    LoadedDocument run(std::string_view aniMgr)
    {
        mReader->setResourceRoot(std::string(kResourceRoot));
        mReader->setControllerName(mTag);
        auto root = mReader->load(mPath);

        // Comes before the loop, so that the owner's outlets and callbacks are in place when the
        // first timeline starts.
        if (mOwner)
            bindOwner();
        Owner* controller = entryOf(mDocuments.documentControllers);
        for (const DocumentReader::Managed& managed : mReader->managedNodes()) {
            handOut(managed.manager, aniMgr, controller);
            if (controller)
                bindController(managed, *controller);
            bindKeyframes(*managed.manager, controller);
            // Must follow `bindKeyframes`: a timeline started sooner could reach a keyframe whose
            // action is not set yet.
            managed.manager->runAnimations(managed.autoPlaySequenceId);
        }
        for (Owner* bound : {mOwner, controller != mOwner ? controller : nullptr})
            if (bound)
                bindingOf(*bound).finish(*root, mReader->isBroken());
        return {std::move(root), mReader};
    }

private:
    Owner* entryOf(const std::map<std::string, Handle<Owner>, std::less<>>& owners) const
    {
        const auto found = owners.find(mReader->controllerName());
        return found == owners.end() ? nullptr : found->second.get();
    }

    Binding& bindingOf(Owner& object)
    {
        // `try_emplace` builds the `Binding` just when the address is new, so repeated calls
        // neither run `bind` again nor lose the marks set so far.
        return mBindings.try_emplace(&object, object, mPath).first->second;
    }

    void bindOwner()
    {
        Binding& binding = bindingOf(*mOwner);
        for (const DocumentReader::Callback& callback : mReader->ownerCallbacks())
            if (!binding.bindCallback(callback, mProxy, mTag))
                logWarning("{}: {} has no function {} for ownerVar selector", mPath, mTag,
                           callback.name);
        for (const DocumentReader::Outlet& outlet : mReader->ownerOutlets())
            binding.storeOutlet(outlet);
    }

    // Runs for each managed node, so with several of them the last manager stays in the field,
    // while the reader still holds the others. With neither a manager name nor a controller, the
    // manager goes to nobody and the reader is not kept here.
    void handOut(const std::shared_ptr<AnimationManager>& manager, std::string_view aniMgr,
                 Owner* controller)
    {
        if (!aniMgr.empty()) {
            // A screen that forgot to enter itself still means its own field.
            Owner* entered = entryOf(mDocuments.screensByName);
            if (Owner* screen = entered ? entered : mOwner)
                bindingOf(*screen).storeManager(aniMgr, manager);
        } else if (controller) {
            controller->mAnimationManager = manager;
        } else {
            return;
        }
        // Filed under the owner's tag even when the controller got the manager, because
        // `detachOwner` erases by that tag.
        auto& kept = mDocuments.documentReaders[mTag][std::string(aniMgr)];
        if (kept && aniMgr.empty())
            logPrintf("{}: the reader kept for {} is released", mReader->controllerName(), mTag);
        kept = mReader;
    }

    // Binds with an empty tag, so `detachOwner` does not end these handlers. What holds them back
    // later is the handle check inside `bindCallback`.
    void bindController(const DocumentReader::Managed& managed, Owner& controller)
    {
        Binding& binding = bindingOf(controller);
        for (const DocumentReader::Callback& callback : managed.callbacks)
            if (!binding.bindCallback(callback, mProxy, {}))
                logWarning("{}: no function [{}:{}] for docRoot selector", mPath,
                           mReader->controllerName(), callback.name);
        for (const DocumentReader::Outlet& outlet : managed.outlets)
            binding.storeOutlet(outlet);
    }

    void bindKeyframes(AnimationManager& manager, Owner* controller)
    {
        // In "1:onDone" the digit picks the controller, in "2:onDone" the owner, and "onDone" is
        // the function. An entry whose object is absent, or that has another prefix, gets no
        // action here.
        for (const std::string& callback : manager.keyframeCallbacks()) {
            const std::string function = callback.substr(callback.find(':') + 1);
            if (controller && callback.starts_with("1:")) {
                manager.setKeyframeAction(callback,
                                          bindingOf(*controller).keyframeAction(function, {}));
            } else if (mOwner && callback.starts_with("2:")) {
                const OwnerTag tag = mOwner->tag(mDocuments.director());
                manager.setKeyframeAction(callback,
                                          bindingOf(*mOwner).keyframeAction(function, tag));
            }
        }
    }

    BindingProxy& mProxy;
    Documents& mDocuments;
    Owner* mOwner;
    std::string mTag;
    std::string mPath;
    std::shared_ptr<DocumentReader> mReader;
    std::map<Owner*, Binding> mBindings;
};

} // namespace

LoadedDocument loadScreenDocument(std::string_view strFilePath, BindingProxy* proxy, Owner* owner,
                                  std::string_view aniMgr)
{
    return proxy ? Loading(strFilePath, *proxy, owner).run(aniMgr) : LoadedDocument{};
}

std::unique_ptr<Node> Documents::load(std::string_view path, Owner* owner, std::string_view aniMgr)
{
    BindingProxy proxy(*this);
    // The caller gets no reader, so it lives on past this call just where `handOut` filed it.
    return loadScreenDocument(path, &proxy, owner, aniMgr).root;
}

void Documents::detachOwner(std::string_view ownerTag)
{
    mDirector.ownerTags().release(ownerTag);
    // Lookup in this map accepts a `string_view` through `std::less<>`, but `erase` does so only
    // from C++23 on, hence the string.
    documentReaders.erase(std::string(ownerTag));
}

std::shared_ptr<DocumentReader> BindingProxy::createReader() const
{
    return std::make_shared<DocumentReader>(mDocuments.director());
}

void BindingProxy::setCallback(Control& node, Control::EventHandler::Function function,
                               ControlEvent events, std::string_view ownerTag) const
{
    node.addHandler(events, {std::move(function), mDocuments.director().ownerTags().tag(ownerTag)});
}

} // namespace engine
