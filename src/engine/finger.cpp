/*
 * Turns targets and script lines into touches, keys and text for the director's input, and runs
 * frames so that the game can react. Each lookup collects the shown nodes afresh, so no node
 * pointer is kept from one frame to the next. `play` cuts a script into lines and words, and
 * `perform` picks the method for them. A step that fails puts its reason into `mFailure`, to which
 * `play` adds the script's name and line number.
 */
#include "engine/finger.h"

#include "base/strings.h"

#include <fmt/format.h>

#include <cmath>
#include <iomanip>
#include <sstream>

namespace engine {
namespace {

constexpr int kTouch = 0;

// Back to front.
void collectShown(Node& node, std::vector<Node*>& shown)
{
    // A hidden node hides everything below it, so its children are not visited.
    if (!node.isVisible())
        return;
    shown.push_back(&node);
    for (const auto& child : node.children())
        collectShown(*child, shown);
}

std::vector<Node*> shownNodes(Director& director)
{
    director.settleScenes();
    std::vector<Node*> shown;
    collectShown(director.runningScene(), shown);
    // Collected after the scene, so that its nodes count as lying on top.
    collectShown(director.overlay(), shown);
    return shown;
}

Node* topmost(const std::vector<Node*>& nodes, std::string_view target)
{
    // The search runs from the back of the list, which is the front of the picture. A name wins
    // over a caption, even over one that lies further up.
    const auto byName = std::find_if(nodes.rbegin(), nodes.rend(),
                                     [&](Node* node) { return node->name() == target; });
    if (byName != nodes.rend())
        return *byName;
    const auto byCaption = std::find_if(nodes.rbegin(), nodes.rend(),
                                        [&](Node* node) { return node->caption() == target; });
    return byCaption == nodes.rend() ? nullptr : *byCaption;
}

} // namespace

Finger::Finger(Director& director, std::filesystem::path pictureFolder, std::function<void()> frame)
    : mDirector(director), mPictureFolder(std::move(pictureFolder)), mFrame(std::move(frame))
{
    // Captures the director rather than `this`; the director must outlive the finger in either
    // case.
    if (!mFrame)
        mFrame = [&director] { director.step(director.frameInterval()); };
}

Node* Finger::find(std::string_view target) const
{
    if (target.empty())
        return nullptr;
    std::vector<Node*> nodes = shownNodes(mDirector);
    // A caption may hold a slash itself.
    Node* found = topmost(nodes, target);
    if (found)
        return found;
    // Each step searches only what lies inside the node found by the step before: "list/row" finds
    // the topmost "list", drops all nodes outside it, and looks for "row" among the rest.
    for (const std::string_view step : split(target, '/')) {
        // An empty step, as in "list//row", fails the whole path instead of matching a node
        // without a name.
        found = step.empty() ? nullptr : topmost(nodes, step);
        if (!found)
            break;
        std::erase_if(nodes, [found](Node* node) { return !node->isInside(*found); });
    }
    return found;
}

std::vector<std::string> Finger::captions() const
{
    std::vector<std::string> texts;
    for (const Node* node : shownNodes(mDirector)) {
        // A button and the label on it say the same.
        std::string text = node->caption();
        if (!text.empty() && !(node->parent() && node->parent()->caption() == text))
            texts.push_back(std::move(text));
    }
    return texts;
}

bool Finger::sees(std::string_view text) const
{
    return std::ranges::any_of(
        captions(), [&](const std::string& caption) { return caption.find(text) != caption.npos; });
}

bool Finger::fail(std::string reason)
{
    mFailure = std::move(reason);
    return false;
}

bool Finger::tap(std::string_view target)
{
    return hold(target, 0);
}

bool Finger::hold(std::string_view target, double seconds)
{
    const Node* node = find(target);
    if (!node)
        return fail(fmt::format("nothing shown is called \"{}\"", target));
    // Only the centre point is passed on, so a node that covers it gets the touch instead, and the
    // answer is still true.
    hold(node->worldBox().centre(), seconds);
    return true;
}

void Finger::hold(Vec2 point, double seconds)
{
    mDirector.input().touchBegan(kTouch, point);
    // At least one frame passes between touch and release, even for a tap, which asks for 0
    // seconds.
    wait(std::max(seconds, mDirector.frameInterval()));
    mDirector.input().touchEnded(kTouch, point);
    mFrame();
}

void Finger::drag(Vec2 from, Vec2 to, double seconds)
{
    // Rounds to whole frames: 0.3 s at 60 frames a second makes 18 moves. Even a drag of 0 seconds
    // makes one.
    const int frames = std::max(1, int(std::lround(seconds / mDirector.frameInterval())));
    mDirector.input().touchBegan(kTouch, from);
    for (int frame = 1; frame <= frames; ++frame) {
        mFrame();
        // The last share is exactly 1, so the final move lands on `to` before the touch ends
        // there.
        mDirector.input().touchMoved(kTouch, mix(from, to, float(frame) / float(frames)));
    }
    mDirector.input().touchEnded(kTouch, to);
    mFrame();
}

bool Finger::type(std::string_view text)
{
    mDirector.input().update();
    if (!mDirector.input().textFocus())
        return fail("nothing is being typed into");
    mDirector.input().textTyped(text);
    mFrame();
    return true;
}

void Finger::press(KeyCode key)
{
    mDirector.input().keyPressed(key);
    mFrame();
}

void Finger::wait(double seconds)
{
    // The slack keeps a rounding error in the summed frame times from costing an extra frame.
    // `mFrame` must advance the director's time, or this loop ends only when the game quits.
    const double end = mDirector.time() + seconds;
    while (mDirector.time() + kTimeSlack < end && !mDirector.isQuitting())
        mFrame();
}

bool Finger::waitUntil(const std::function<bool()>& condition, double timeout)
{
    const double end = mDirector.time() + timeout;
    // The condition is asked before the first frame and again after the last, so one that already
    // holds succeeds at once, even with a timeout of 0.
    while (!condition()) {
        if (mDirector.time() + kTimeSlack >= end || mDirector.isQuitting())
            return fail(fmt::format("waited {} s in vain", timeout));
        mFrame();
    }
    return true;
}

bool Finger::waitFor(std::string_view target, double timeout)
{
    // Replaces the general reason left by `waitUntil` with one that lists what is shown instead.
    return waitUntil([&] { return find(target) || sees(target); }, timeout) ||
           fail(fmt::format("\"{}\" did not show within {} s; shown are: {}", target, timeout,
                            fmt::join(captions(), " | ")));
}

bool Finger::tapUntil(const std::function<bool()>& condition, std::span<const std::string> targets,
                      double timeout)
{
    constexpr double kSecondsBetweenTaps = 0.35;
    // The first tap waits for a full interval too, which gives the condition a chance to come true
    // untouched.
    double nextTap = mDirector.time() + kSecondsBetweenTaps;
    const auto tapOrStop = [&] {
        if (mDirector.time() >= nextTap) {
            // The condition is asked again before each target, because the tap before it let
            // frames pass and may have fulfilled it. Targets that are not shown are passed over.
            for (const std::string& target : targets)
                if (const Node* node = condition() ? nullptr : find(target))
                    tap(*node);
            // Counted from the end of the round, since the taps themselves take time.
            nextTap = mDirector.time() + kSecondsBetweenTaps;
        }
        return condition();
    };
    return waitUntil(tapOrStop, timeout);
}

bool Finger::picture(std::string_view name)
{
    // Appends to the name as text, so a dot in it survives: "a.b" becomes "a.b.png".
    const auto file = mPictureFolder / (std::string(name) + ".png");
    return mDirector.picture().save(file) || fail(fmt::format("cannot write {}", file.string()));
}

bool Finger::play(std::string_view script, std::string_view scriptName)
{
    int lineNumber = 0;
    for (const std::string_view line : split(script, '\n')) {
        ++lineNumber;
        std::istringstream stream{std::string(line)};
        std::vector<std::string> words;
        // Quotes hold a word together, so `tap "New game"` makes two words. A `#` starts a comment
        // only where a word would begin; in `a#b` it is part of the word.
        for (std::string word; (stream >> std::ws).peek() != '#' && stream >> std::quoted(word);)
            words.push_back(word);
        // Blank lines and lines with only a comment count as done, yet still raise the line
        // number.
        const bool isDone = words.empty() || perform(words);
        // Asked before the result, because quitting cuts waits short and would otherwise pass as
        // success or hide behind a lesser reason.
        if (mDirector.isQuitting())
            return fail(fmt::format("{}:{}: the game was told to end", scriptName, lineNumber));
        if (!isDone)
            return fail(fmt::format("{}:{}: {}", scriptName, lineNumber, mFailure));
    }
    return true;
}

bool Finger::perform(const std::vector<std::string>& words)
{
    const std::string& command = words[0];
    const std::size_t count = words.size() - 1;
    const std::string target = count > 0 ? words[1] : "";
    // The numbers that end the line.
    std::vector<float> numbers;
    // Walks back from the last word and stops at the first that is no number: `hold Start 2` gives
    // {2}, `drag 0 0 50 80` gives all four in their written order.
    for (std::size_t index = count; index > 0 && parseNumber<float>(words[index]); --index)
        numbers.insert(numbers.begin(), *parseNumber<float>(words[index]));
    // Holds only if every word after the command is a number, so `tap 10 20` means a point, while
    // `tap 5` looks for a target called "5".
    const auto takesNumbers = [&](std::size_t wanted) {
        return count == wanted && numbers.size() == wanted;
    };
    const bool hasSeconds = count == 2 && !numbers.empty();
    // The form is `until Victory 60 tapping Attack Skip`: target, timeout, the word itself, then
    // the targets to tap from `words[4]` on. A count of at least 4 ensures that there is one.
    const bool isTapping = count >= 4 && parseNumber<float>(words[2]) && words[3] == "tapping";
    const double timeout = hasSeconds ? numbers.back() : 10;

    constexpr std::pair<std::string_view, KeyCode> kKeys[] = {
        {"back", KeyCode::KEY_BACK},
        {"return", KeyCode::KEY_RETURN},
        {"backspace", KeyCode::KEY_BACKSPACE},
        {"tab", KeyCode::KEY_TAB},
    };
    const auto* key = std::ranges::find(kKeys, target, [](auto& entry) { return entry.first; });

    // Branches that return pass on the answer and the reason of the method they call. The others
    // call methods that answer nothing, and go on to the `true` at the end.
    if (command == "tap" && takesNumbers(2))
        tap(Vec2{numbers[0], numbers[1]});
    else if (command == "hold" && takesNumbers(3))
        hold(Vec2{numbers[0], numbers[1]}, numbers[2]);
    else if (command == "drag" && (takesNumbers(4) || takesNumbers(5)))
        drag({numbers[0], numbers[1]}, {numbers[2], numbers[3]}, count == 5 ? numbers[4] : 0.3);
    else if (command == "wait" && takesNumbers(1))
        wait(numbers[0]);
    else if (command == "press" && count == 1 && key != std::end(kKeys))
        press(key->second);
    else if (command == "tap" && count == 1)
        return tap(target);
    else if (command == "hold" && hasSeconds)
        return hold(target, numbers.back());
    else if (command == "type" && count == 1)
        return type(target);
    else if (command == "until" && (count == 1 || hasSeconds))
        return waitFor(target, timeout);
    else if (command == "gone" && (count == 1 || hasSeconds))
        return waitUntil([&] { return !find(target) && !sees(target); }, timeout);
    else if ((command == "until" || command == "gone") && isTapping)
        return tapUntil([&] { return (find(target) || sees(target)) == (command == "until"); },
                        std::span(words).subspan(4), *parseNumber<float>(words[2]));
    else if (command == "picture" && count == 1)
        return picture(target);
    else
        return fail(fmt::format("cannot make sense of \"{}\"", fmt::join(words, " ")));
    return true;
}

} // namespace engine
