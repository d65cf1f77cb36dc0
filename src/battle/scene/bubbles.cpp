/*
 * Floats a fighter's changes of hp, mp and sp over him as short animations with numbers made of
 * pictures. Hits and evasions are shown at once; the rest pass through enqueue, which holds them
 * back while their lane is busy, and advance releases them one by one. Both ways end in show,
 * which lifts the lane's older bubbles, adds the new one and keeps the lane busy for a while. The
 * lane also serves as the tag by which makeRoom finds its bubbles.
 */
#include "battle/scene/bubbles.h"

#include "battle/scene/staged_animation.h"
#include "engine/director.h"
#include "zarn/zarn.h"

#include <fmt/core.h>

namespace battle {

using namespace engine;

namespace {

// Longer than kLiftSeconds, so a bubble that waited its turn finds the older ones already at rest.
constexpr float kSecondsApart = 0.3f;
constexpr double kLiftSeconds = 0.1;
constexpr float kHeight = 54;
constexpr float kCriticalHeight = 104;
// Lifted higher, a number would lie under the bars.
constexpr float kHighestLift = 2 * kHeight;
// More would still be rising during the next skill.
constexpr std::size_t kMostWaiting = 4;

constexpr std::string_view kGreen = "green_0", kRed = "red_0", kBlue = "blue_0",
                           kYellow = "yellow_0";
constexpr std::string_view kRebound = "image/no/fantan.png", kCurse = "image/no/zuzhou.png",
                           kBurn = "image/no/zhoushao.png";
constexpr std::string_view kSameOnBothSides[] = {"hp", "mp", "mp-", "zhuoshao"};
// These lean toward one side, and are not mirrored because they are read.
constexpr std::string_view kSided[] = {"baoji", "sp", "fantan", "zuzhou", "shanbi"};

std::string fileOf(std::string_view kind, bool left)
{
    // On the right, "sp" gives paopao_sp_right.ca, while "hp" gives paopao_hp.ca on both sides.
    const bool right = !left && std::ranges::count(kSided, kind) > 0;
    return fmt::format("effect/ca/paopao_{}{}.ca", kind, right ? "_right" : "");
}

std::string digitFile(std::string_view prefix, char character)
{
    return fmt::format("image/no/{}{}.png", prefix, character);
}

std::string_view healthPrefix(Amount change)
{
    return change < 0 ? kRed : kGreen;
}

} // namespace

// Lays the pictures side by side from x = 0. 120 becomes +, 1, 2, 0; a negative number brings its
// own minus, and 0 has no sign. A picture that could not be made is left out without a gap.
std::unique_ptr<Node> createDigit(Director& director, Amount num, std::string_view prefix,
                                  std::unique_ptr<Node> startSprite)
{
    auto row = director.make();
    float x = 0;
    const auto append = [&](std::unique_ptr<Node> sprite) {
        if (!sprite)
            return;
        sprite->setAnchor({0, 0.5f});
        sprite->setPosition({x, 0});
        // The width is read from the child that addChild returns, as `sprite` has been moved from
        // by then.
        x += row->addChild(std::move(sprite)).contentSize().width;
    };
    append(std::move(startSprite));
    for (const char character : fmt::format("{}{}", num > 0 ? "+" : "", num))
        append(zarn::createSpriteFromPath(director, digitFile(prefix, character)));
    row->setContentSize({x, 10});
    return row;
}

Bubbles::Bubbles(Director& director, bool left) : Node(director), mLeft(left)
{
    scheduleUpdate([this](float seconds) { advance(seconds); });
}

// The number of a hit never waits: it belongs to the frame in which the blow lands.
void Bubbles::playHpCA(Amount change, bool critical)
{
    // It does make the lane busy, so a rebound or effect number that follows at once waits 0.3
    // seconds.
    if (change != 0)
        show(kHealth, {critical ? "baoji" : "hp", change, healthPrefix(change)});
}

void Bubbles::playMpCA(Amount change)
{
    enqueue(kMana, {change < 0 ? "mp-" : "mp", change, kBlue});
}

void Bubbles::playSpCA(Amount change)
{
    enqueue(kRage, {"sp", change, kYellow});
}

void Bubbles::playReboundHpCA(Amount change)
{
    enqueue(kHealth, {"fantan", change, healthPrefix(change), kRebound});
}

void Bubbles::playEffectHpCA(Amount change)
{
    enqueue(kHealth,
            change < 0 ? Bubble{"zuzhou", change, kRed, kCurse} : Bubble{"hp", change, kGreen});
}

void Bubbles::playBurnHpCA(Amount change)
{
    enqueue(kHealth, {"zhuoshao", change, kRed, kBurn});
}

void Bubbles::playEvadeCA()
{
    // Without a prefix, show adds no digits. Going through enqueue would drop it, as its change is
    // 0.
    show(kHealth, {"shanbi"});
}

// A bubble holds only views of its texts, which must outlive the wait. The callers pass literals
// and constants.
void Bubbles::enqueue(Lane lane, const Bubble& bubble)
{
    if (bubble.change == 0)
        return;
    Queue& queue = mLanes[lane];
    // When four are waiting, a fifth is shown at once, ahead of them, and starts the lane's time
    // anew.
    if (queue.secondsUntilFree <= 0 || queue.waiting.size() >= kMostWaiting)
        show(lane, bubble);
    else
        queue.waiting.push_back(bubble);
}

void Bubbles::advance(float seconds)
{
    for (const Lane lane : {kHealth, kMana, kRage}) {
        Queue& queue = mLanes[lane];
        // Runs on below zero in an idle lane, which simply counts as free.
        queue.secondsUntilFree -= seconds;
        if (queue.secondsUntilFree > 0 || queue.waiting.empty())
            continue;
        show(lane, queue.waiting.front());
        queue.waiting.pop_front();
    }
}

void Bubbles::show(Lane lane, const Bubble& bubble)
{
    auto made = zarn::CA::create(director(), fileOf(bubble.kind, mLeft));
    // The lane's time is left alone here, so an animation that cannot be made does not delay the
    // next bubble.
    if (!made)
        return;
    // Built anew for each target, because addTarget takes the row over and a burn needs two.
    const auto row = [&] {
        return createDigit(director(), bubble.change, bubble.prefix,
                           zarn::createSpriteFromPath(director(), bubble.leadingImage));
    };
    if (!bubble.prefix.empty())
        made->addTarget("num", row());
    if (bubble.leadingImage == kBurn)
        made->addTarget("num1", row());
    // Has to come before addChild, or the new bubble would be lifted along with the older ones.
    makeRoom(lane, bubble.kind == "baoji" ? kCriticalHeight : kHeight);
    playOnce(addChild(std::move(made), {}, lane));
    mLanes[lane].secondsUntilFree = kSecondsApart;
}

void Bubbles::makeRoom(Lane lane, float height)
{
    for (const auto& older : children()) {
        if (older->tag() != lane)
            continue;
        older->runAction(act::moveBy(kLiftSeconds, {0, height}, Ease::Out));
        // A number lifted by 54 each time rests at 54 and 108, and fades at the third lift, since
        // 162 is over 109. The extra 1 keeps rounding from fading it at 108.
        if (older->position().y + height > kHighestLift + 1)
            older->runAction(act::fadeOut(kLiftSeconds));
    }
}

// Every kind that a play method uses must be in one of the two lists to be included here.
std::vector<std::string> Bubbles::animationFiles()
{
    std::vector<std::string> files;
    for (const std::string_view kind : kSameOnBothSides)
        files.push_back(fileOf(kind, true));
    for (const std::string_view kind : kSided)
        files.insert(files.end(), {fileOf(kind, true), fileOf(kind, false)});
    return files;
}

std::vector<std::string> Bubbles::pictureFiles()
{
    std::vector<std::string> files{std::string(kRebound), std::string(kCurse), std::string(kBurn)};
    for (const std::string_view prefix : {kGreen, kRed, kBlue, kYellow})
        for (const char character : std::string_view("0123456789+-"))
            files.push_back(digitFile(prefix, character));
    return files;
}

} // namespace battle
