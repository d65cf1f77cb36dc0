/*
 * Turns a screen document into a tree of nodes and gathers what its code has to connect.
 * `loadFile` reads one file and `build` makes its elements from the parents down, going back to
 * `loadFile` for an include. `manage` comes last, when every node a timeline may name exists.
 * Names and timelines belong to the file's own `Scope`, while the owner's outlets and callbacks,
 * the count of elements and the errors run through all files of a load. Errors are mostly noted
 * and reading goes on, so one load can report many.
 */
#include "engine/document/document_reader.h"

#include "engine/director.h"
#include "engine/document/element_kinds.h"
#include "engine/document/kit.h"

#include <fmt/core.h>

#include <utility>

namespace engine {
namespace {

// Of nodes within nodes; a widget or a document that holds itself ends here.
constexpr int kDeepest = 40;
// Repeats within repeats end here.
constexpr int kMostElements = 10000;
// Looked for in the resource root, and optional.
constexpr std::string_view kCommonKit = "kit.xml";

ControlEvent eventsOf(const XmlElement& element)
{
    using enum ControlEvent;
    constexpr std::pair<std::string_view, ControlEvent> kNames[] = {
        {"down", TouchDown},
        {"drag-inside", DragInside},
        {"drag-outside", DragOutside},
        {"drag-enter", DragEnter},
        {"drag-exit", DragExit},
        {"up-inside", TouchUpInside},
        {"up-outside", TouchUpOutside},
        {"cancel", TouchCancel},
        {"changed", ValueChanged},
    };
    // Several words add up: "down" and "cancel" together give both events. When no known word is
    // left, the control answers to `TouchUpInside`, even if a misspelt word was reported.
    ControlEvent events{};
    for (const std::string& word : element.words("events")) {
        const auto* found =
            std::ranges::find(kNames, word, [](auto& entry) { return entry.first; });
        if (found == std::end(kNames))
            element.error(fmt::format("there is no control event \"{}\"", word));
        else
            events = events | found->second;
    }
    return events == ControlEvent{} ? TouchUpInside : events;
}

// An event that calls something is named "type:function".
void nameKeyframeCallbacks(XmlElement& timeline)
{
    // A call of "close" becomes the name "2:close", and a controller's becomes "1:close". If both
    // are given, the owner's wins. This has to happen before `Timeline::read`, so that the events
    // carry these names from the start.
    for (XmlElement& event : timeline.children) {
        if (event.name != "event" && event.name != "track")
            event.error("a timeline holds only <track> and <event>");
        else if (event.has("call"))
            event.set("name", "2:" + event.text("call"));
        else if (event.has("controller-call"))
            event.set("name", "1:" + event.text("controller-call"));
    }
}

void checkTracks(const XmlElement& timeline,
                 const std::map<std::string, Handle<Node>, std::less<>>& targets)
{
    for (const XmlElement& element : timeline.children) {
        if (element.name != "track")
            continue;
        const auto target = targets.find(element.text("node"));
        if (target == targets.end()) {
            element.error(fmt::format("there is no node \"{}\"", element.text("node")));
            continue;
        }
        // The track is read here just for the names of its properties. A node answers with no
        // value for a property it does not have.
        for (const Timeline::Channel& channel : Timeline::readTrack(element, {}).channels)
            if (!target->second->property(channel.property))
                element.error(fmt::format("\"{}\" has no \"{}\"", target->first, channel.property));
    }
}

} // namespace

// What belongs to one file while it is read.
struct DocumentReader::Scope {
    // One for each file, so an included document may use the same names as the one around it. The
    // timelines wait here until all nodes are built, since a track may name a node further down.
    Kit kit;
    std::map<std::string, Handle<Node>, std::less<>> targets;
    Managed managed;
    std::vector<XmlElement> timelines;
};

std::unique_ptr<Node> DocumentReader::load(std::string_view path)
{
    return loadFile(path, 0);
}

bool DocumentReader::isDeadEnd() const
{
    const auto hasControls = [](const Managed& managed) { return !managed.callbacks.empty(); };
    // True after errors when no control calls anything, neither in the owner nor in a controller:
    // the screen shows, but nothing on it leads anywhere.
    return !mErrors->empty() && mOwnerCallbacks.empty() &&
           std::ranges::none_of(mManaged, hasControls);
}

std::unique_ptr<Node> DocumentReader::loadFile(std::string_view path, int depth)
{
    const Resources& resources = mDirector.resources();
    auto screen = XmlElement::load(resources, path, mErrors);
    if (screen && screen->name != "screen") {
        screen->error("a screen document starts with <screen>");
        screen.reset();
    }
    if (!screen) {
        // Only the outermost file can break the load. An include that fails leaves an empty node
        // in its place.
        mBroken |= depth == 0;
        // An empty screen stands in, so the rest needs no special case and the result is never
        // null.
        screen = XmlElement::parse("<screen/>", path, mErrors);
    }

    Scope scope{Kit(resources, mResourceRoot, mErrors)};
    // The common kit is taken in before the entries of the screen itself.
    if (const std::string common = mResourceRoot + std::string(kCommonKit);
        resources.exists(common))
        scope.kit.use(common);
    scope.kit.learn(*screen);

    auto root = mDirector.make<Node>();
    root->setContentSize(kDesignSize);
    // "ui/shop.xml" gives the name "shop", unless the screen element brings a name of its own. The
    // size above is likewise set before the attributes are applied.
    root->setName(std::filesystem::path(path).stem().string());
    applyNodeAttributes(*screen, *root);
    noteBindings(*screen, *root, scope);
    // Assigned rather than added, so "screen" means the root whatever names were noted before.
    // Later nodes cannot take the name, since `noteBindings` keeps the first.
    scope.targets["screen"] = *root;

    for (const XmlElement& child : screen->children)
        build(child, *root, scope, depth + 1);
    manage(*screen, *root, scope);
    // After `manage`, which still reads "autoplay" from the screen.
    screen->reportUnread();
    return root;
}

void DocumentReader::build(XmlElement element, Node& parent, Scope& scope, int depth)
{
    // Once `mEndless` is set, every pending call returns here, so the whole load winds down with
    // one error.
    const auto styled = scope.kit.resolve(element);
    if (!styled || mEndless)
        return;
    // At the limit an element without children may still be built, since it leads no deeper.
    if (depth >= kDeepest && (element.name == "include" || !element.children.empty())) {
        mEndless = true;
        return element.error("nodes are nested too deeply: does something hold itself?");
    }
    // Counts across included files, and takes in timelines, repeats and each copy that a repeat
    // makes.
    if (++mElementCount > kMostElements) {
        mEndless = true;
        return element.error("the document comes to too many nodes");
    }
    // Only at the top of the file, or in a repeat there. Its children go through the kit like
    // other elements, and those that do not resolve are left out.
    if (element.name == "timeline" && &parent == scope.targets["screen"].get()) {
        for (XmlElement& track : std::exchange(element.children, {}))
            if (scope.kit.resolve(track))
                element.children.push_back(std::move(track));
        return scope.timelines.push_back(std::move(element));
    }
    element.resourceRoot = mResourceRoot;
    if (element.name == "repeat") {
        // The copies go straight into the parent, as the repeat has no node itself. Going one
        // deeper puts nested repeats under the depth limit too.
        for (XmlElement& copy : unrolled(element, parent.designSize()))
            build(std::move(copy), parent, scope, depth + 1);
        return element.reportUnread();
    }

    // Shares are measured against the parent, whose size is known because parents are built first.
    resolveShares(element, parent.designSize());
    auto made = element.name == "include" ? include(element, depth)
                                          : mDirector.shared<ElementKinds>().make(element);
    // Without a node the children are skipped as well.
    if (!made)
        return;
    Node& node = parent.addChild(std::move(made));
    noteBindings(element, node, scope);
    // A style may carry attributes that this kind of element does not use. Counting them as read
    // leaves only those written on the element itself to be reported.
    for (const XmlElement::Attribute& attribute : element.attributes)
        attribute.read |= styled->contains(attribute.name);
    element.reportUnread();

    // Children belong in the content node, which need not be the node itself.
    for (XmlElement& child : element.children)
        build(std::move(child), node.contentNode(), scope, depth + 1);
}

std::unique_ptr<Node> DocumentReader::include(const XmlElement& element, int depth)
{
    // Passes the depth on, so a file that includes itself comes to the limit.
    auto node = loadFile(element.path("file", mDirector.resources()), depth);
    // Applied after the file's own attributes, so the place of use has the last word.
    applyNodeAttributes(element, *node);
    return node;
}

void DocumentReader::noteBindings(const XmlElement& element, Node& node, Scope& scope)
{
    // Timelines know a node by each of its names; the node itself keeps the first.
    bool named = false;
    // With the name "a" and the outlet "b", timelines find the node under both, and the node is
    // called "a". If two nodes share a name, timelines get the first.
    const auto call = [&](const std::string& name) {
        scope.targets.emplace(name, node);
        if (!std::exchange(named, true))
            node.setName(name);
    };
    if (element.has("name"))
        call(element.text("name"));

    // The owner's outlets are gathered over all files, the controller's only for this one.
    for (const auto& [attribute, outlets] :
         {std::pair{"outlet", &mOwnerOutlets}, {"controller-outlet", &scope.managed.outlets}}) {
        if (!element.has(attribute))
            continue;
        outlets->push_back({element.text(attribute), node});
        call(outlets->back().name);
    }

    for (const auto& [attribute, callbacks] :
         {std::pair{"on", &mOwnerCallbacks}, {"controller-on", &scope.managed.callbacks}}) {
        if (!element.has(attribute))
            continue;
        const std::string name = element.text(attribute);
        // On a node that is no control the callback is dropped with an error, but its name still
        // serves timelines.
        if (auto* control = dynamic_cast<Control*>(&node))
            callbacks->push_back({name, control, eventsOf(element)});
        else
            element.error(fmt::format("<{}> is no control and cannot call {}", element.name, name));
        call(name);
    }
}

void DocumentReader::manage(XmlElement& screen, Node& root, Scope& scope)
{
    std::vector<Timeline> timelines;
    for (XmlElement& element : scope.timelines) {
        element.required("name");
        nameKeyframeCallbacks(element);
        timelines.push_back(Timeline::read(element));
        // Must come before the targets are moved into the manager below.
        checkTracks(element, scope.targets);
        element.reportUnread();
    }

    const auto manager =
        std::make_shared<AnimationManager>(root, std::move(timelines), std::move(scope.targets));
    // An empty attribute means no timeline and is no error; an unknown name gives the same answer
    // but is reported.
    const auto sequenceIn = [&](const XmlElement& element, std::string_view attribute) {
        const std::string name = element.text(attribute);
        if (name.empty())
            return AnimationManager::kNoSequence;
        if (manager->sequenceId(name) == AnimationManager::kNoSequence)
            element.error(fmt::format("there is no timeline \"{}\"", name));
        return manager->sequenceId(name);
    };
    // A second round, since "next" may name a timeline further down. Only the error matters here;
    // the player's end handler looks the name up again.
    for (const XmlElement& element : scope.timelines)
        sequenceIn(element, "next");

    // The update keeps the manager for as long as the view lives, whoever else was given it.
    if (!scope.timelines.empty())
        root.scheduleUpdate([manager](float seconds) { manager->advance(seconds); });
    scope.managed.node = root;
    scope.managed.manager = manager;
    scope.managed.autoPlaySequenceId = sequenceIn(screen, "autoplay");
    // An included file is finished within the one that includes it, so it stands earlier in this
    // list and the outermost document comes last.
    mManaged.push_back(std::move(scope.managed));
}

} // namespace engine
