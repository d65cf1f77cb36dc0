#pragma once

#include "engine/color.h"
#include "engine/easing.h"
#include "engine/geometry.h"
#include "engine/handle.h"
#include "engine/handler.h"

#include <optional>
#include <vector>

namespace engine {

class Node;

// Something that happens to a node over time. An action is a recipe: copy it, keep it, run it on
// many nodes or again and again; each run starts from what the node is then.
class Action {
public:
    // One run. It gets the seconds that passed, and answers those left over once it has ended.
    using Run = std::function<std::optional<double>(Node&, double seconds)>;

    explicit Action(std::function<Run(Node&)> start) : mStart(std::move(start)) {}
    Run start(Node& node) const { return mStart(node); }

private:
    std::function<Run(Node&)> mStart;
};

// `node.runAction(act::sequence({act::fadeIn(0.2), act::delay(1), act::removeSelf()}))`
namespace act {

// The general change: `begin` looks at the node and returns what sets a share of the way.
Action tween(double seconds, std::function<std::function<void(float)>(Node&)> begin,
             Ease ease = Ease::Linear);

Action moveTo(double seconds, Vec2 position, Ease ease = Ease::Linear);
Action moveBy(double seconds, Vec2 step, Ease ease = Ease::Linear);
Action scaleTo(double seconds, float scale, Ease ease = Ease::Linear);
Action scaleTo(double seconds, Vec2 scale, Ease ease = Ease::Linear);
Action rotateBy(double seconds, float degrees, Ease ease = Ease::Linear);
// `alpha` from 0 to 1.
Action fadeTo(double seconds, float alpha, Ease ease = Ease::Linear);
Action fadeIn(double seconds, Ease ease = Ease::Linear);
Action fadeOut(double seconds, Ease ease = Ease::Linear);
Action tintTo(double seconds, Color color, Ease ease = Ease::Linear);

Action delay(double seconds);
Action call(Handler<void()> handler);
Action show();
Action hide();
Action removeSelf();

// One after the other; no time is lost between them.
Action sequence(std::vector<Action> actions);
// All at once, until the longest has ended.
Action together(std::vector<Action> actions);
Action repeat(Action action, int times);
Action forever(Action action);

} // namespace act

// The running actions of nodes. Like a scheduler, it stands still while it is not installed.
class ActionManager {
public:
    void run(Node& node, Action action, int tag);
    // Stops the node's actions with that tag, or all of them.
    void stop(const Node& node, std::optional<int> tag = {});
    int countOf(const Node& node) const;

    // Lets `seconds` pass. The director calls it, with the installed scheduler's scaled time.
    void update(double seconds);

private:
    struct Running;
    std::vector<std::shared_ptr<Running>> mRunning;
};

} // namespace engine
