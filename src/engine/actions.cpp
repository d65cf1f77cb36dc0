#include "engine/actions.h"

#include "engine/node.h"

namespace engine {
namespace act {
namespace {

using Left = std::optional<double>;

Action instant(std::function<void(Node&)> change)
{
    return Action([change](Node&) {
        return [change](Node& node, double seconds) -> Left {
            change(node);
            return seconds;
        };
    });
}

// From what `get` answers at the start to what `goal` makes of that.
template <class Value, class Goal>
Action change(double seconds, Ease ease, Value (Node::*get)() const, void (Node::*set)(Value),
              Goal goal)
{
    const auto begin = [=](Node& node) {
        const Value from = (node.*get)();
        const Value to = goal(from);
        return [&node, set, from, to](float share) { (node.*set)(mix(from, to, share)); };
    };
    return tween(seconds, begin, ease);
}

// Plays the actions in turn, `rounds` times or without end.
Action inTurn(std::vector<Action> actions, std::optional<int> rounds)
{
    const auto list = std::make_shared<const std::vector<Action>>(std::move(actions));
    return Action([list, rounds](Node&) {
        return [list, rounds, done = std::size_t(0),
                run = Action::Run()](Node& node, double seconds) mutable -> Left {
            const Handle<Node> alive = node;
            const unsigned stops = node.actionStops();
            while (!rounds || done < std::size_t(*rounds) * list->size()) {
                const bool fresh = !run;
                if (fresh)
                    run = (*list)[done % list->size()].start(node);
                const Left left = run(node, seconds);
                if (!left)
                    return std::nullopt;
                run = nullptr;
                ++done;
                // An endless round that takes no time gets one turn a frame.
                const bool spins = !rounds && fresh && *left >= seconds;
                // A callback may have stopped this very action: the manager knows.
                if (!alive || spins || node.actionStops() != stops)
                    return std::nullopt;
                seconds = *left;
            }
            return seconds;
        };
    });
}

} // namespace

Action tween(double seconds, std::function<std::function<void(float)>(Node&)> begin, Ease ease)
{
    return Action([=](Node& node) {
        return [seconds, ease, set = begin(node), age = 0.0](Node&, double passed) mutable -> Left {
            age += passed;
            const bool ended = age + kTimeSlack >= seconds;
            set(ended ? 1 : eased(ease, float(age / seconds)));
            return ended ? Left(std::max(0.0, age - seconds)) : std::nullopt;
        };
    });
}

Action moveTo(double seconds, Vec2 position, Ease ease)
{
    return change(seconds, ease, &Node::position, &Node::setPosition,
                  [=](Vec2) { return position; });
}

Action moveBy(double seconds, Vec2 step, Ease ease)
{
    // Adds its share to wherever the node is, so that several moves add up.
    const auto begin = [step](Node& node) {
        return [&node, step, gone = 0.0f](float share) mutable {
            node.setPosition(node.position() + step * (share - gone));
            gone = share;
        };
    };
    return tween(seconds, begin, ease);
}

Action scaleTo(double seconds, float scale, Ease ease)
{
    return scaleTo(seconds, Vec2{scale, scale}, ease);
}

Action scaleTo(double seconds, Vec2 scale, Ease ease)
{
    return change<Vec2>(seconds, ease, &Node::scale, &Node::setScale, [=](Vec2) { return scale; });
}

Action rotateBy(double seconds, float degrees, Ease ease)
{
    return change(seconds, ease, &Node::rotation, &Node::setRotation,
                  [=](float from) { return from + degrees; });
}

Action fadeTo(double seconds, float alpha, Ease ease)
{
    return change(seconds, ease, &Node::alpha, &Node::setAlpha, [=](float) { return alpha; });
}

Action fadeIn(double seconds, Ease ease)
{
    return fadeTo(seconds, 1, ease);
}

Action fadeOut(double seconds, Ease ease)
{
    return fadeTo(seconds, 0, ease);
}

Action tintTo(double seconds, Color color, Ease ease)
{
    return change(seconds, ease, &Node::color, &Node::setColor, [=](Color) { return color; });
}

Action delay(double seconds)
{
    return tween(seconds, [](Node&) { return [](float) {}; });
}

Action call(Handler<void()> handler)
{
    return instant([handler](Node&) { handler(); });
}

Action show()
{
    return instant([](Node& node) { node.setVisible(true); });
}

Action hide()
{
    return instant([](Node& node) { node.setVisible(false); });
}

Action removeSelf()
{
    return instant([](Node& node) { node.removeFromParent(); });
}

Action sequence(std::vector<Action> actions)
{
    return inTurn(std::move(actions), 1);
}

Action together(std::vector<Action> actions)
{
    return Action([actions = std::move(actions)](Node& target) {
        std::vector<Action::Run> runs;
        for (const Action& action : actions)
            runs.push_back(action.start(target));

        return [runs = std::move(runs)](Node& node, double seconds) mutable -> Left {
            const Handle<Node> alive = node;
            double least = seconds;
            for (Action::Run& run : runs) {
                if (const Left left = alive ? run(node, seconds) : std::nullopt) {
                    least = std::min(least, *left);
                    run = nullptr;
                }
            }
            std::erase(runs, nullptr);
            return runs.empty() ? Left(least) : std::nullopt;
        };
    });
}

Action repeat(Action action, int times)
{
    return inTurn({std::move(action)}, std::max(times, 0));
}

Action forever(Action action)
{
    return inTurn({std::move(action)}, std::nullopt);
}

} // namespace act

struct ActionManager::Running {
    Handle<Node> node;
    int tag;
    Action::Run run;
    bool ended = false;
};

void ActionManager::run(Node& node, Action action, int tag)
{
    mRunning.push_back(std::make_shared<Running>(Running{node, tag, action.start(node)}));
}

void ActionManager::stop(const Node& node, std::optional<int> tag)
{
    for (const auto& running : mRunning)
        if (running->node == &node && (!tag || running->tag == *tag))
            running->ended = true;
}

int ActionManager::countOf(const Node& node) const
{
    return int(std::ranges::count_if(
        mRunning, [&](const auto& running) { return running->node == &node && !running->ended; }));
}

void ActionManager::update(double seconds)
{
    // A copy, since callbacks start actions; those wait for the next frame.
    const auto all = mRunning;
    for (const auto& running : all)
        if (!running->ended && running->node && running->node->isTicking() &&
            running->run(*running->node, seconds))
            running->ended = true;
    std::erase_if(mRunning, [](const auto& running) { return running->ended || !running->node; });
}

} // namespace engine
