/*
 * Turns the XML of a skeleton into builds, poses and named movement scripts, and works a script
 * out for one stance. The steps of a script hold pose names, not poses, so one script can serve
 * several stances. `movement` resolves the names, blends each step's two poses and adds sway;
 * `poseAt` then interpolates between the finished steps.
 */
#include "zarn/figure/skeleton.h"

#include "engine/easing.h"

namespace zarn {

using engine::XmlElement;

namespace {

// Steps further apart than this are a breath or a held pose, and begin and end softly.
constexpr float kSlowStep = 0.25f;

Build readBuild(const XmlElement& element)
{
    return {.size = element.number("size", 1),
            .head = element.number("head", 1),
            .shoulders = element.number("shoulders", 1),
            .hand = element.number("hand", 1),
            .foot = element.number("foot", 1),
            .weapon = element.number("weapon", 1),
            .arm = element.number("arm"),
            .lean = element.number("lean"),
            .drop = element.number("drop")};
}

// Hair, cape and skirt trail behind the speed of the chest.
void addSway(std::vector<Movement::Step>& steps)
{
    const auto chest = [](const Pose& pose) {
        return pose.hip.x + pose.lean * 1.3f + pose.root.at.x;
    };
    float sway = 0;
    // The first step has no predecessor and keeps its own sway. A chest that moves 20 units and
    // then stops adds 9 to one step and 0.35 * 9 = 3.15 to the next.
    for (std::size_t i = 1; i < steps.size(); ++i) {
        const float speed = chest(steps[i].pose) - chest(steps[i - 1].pose);
        sway = sway * 0.35f + std::clamp(speed * 0.45f, -16.0f, 16.0f);
        steps[i].pose.sway += sway;
    }
}

} // namespace

Pose Movement::poseAt(float time) const
{
    // `next` is strictly later than `time` and the step before it is not, so `span` is above zero
    // even where two steps share a time. Outside the steps the first or last pose is held.
    const auto next = std::ranges::upper_bound(steps, time, {}, &Step::time);
    if (next == steps.begin() || next == steps.end())
        return next == steps.end() ? steps.back().pose : next->pose;
    const Step& last = *std::prev(next);
    const float span = next->time - last.time;
    const auto ease = span > kSlowStep ? engine::Ease::SineInOut : engine::Ease::Linear;
    return blend(last.pose, next->pose, engine::eased(ease, (time - last.time) / span));
}

Skeleton::Skeleton(const XmlElement& root)
{
    for (const XmlElement& element : root.children) {
        if (element.name == "build")
            mBuilds[element.required("name")] = readBuild(element);
        else if (element.name == "pose")
            mPoses[element.required("name")] = Pose::read(element);
        else if (element.name == "movement")
            readMovement(element);
        else
            element.error("a skeleton holds builds, poses and movements");
        element.reportUnread();
    }
}

void Skeleton::readMovement(const XmlElement& element)
{
    std::vector<Step> steps;
    for (const XmlElement& child : element.children) {
        Step step{child.number("t"), child.required("from"), child.required("to"),
                  child.number("share"), child.text("says")};
        // "stand" is the stance itself and needs no entry. `poseIn` looks the other names up
        // without a test and relies on this check.
        const auto known = [this](auto& pose) { return pose == "stand" || mPoses.contains(pose); };
        if (!known(step.from) || !known(step.to))
            child.error("no such pose stands above");
        else if (!steps.empty() && step.time < steps.back().time)
            child.error("the step comes before the last one");
        else
            steps.push_back(std::move(step));
    }
    const std::string name = element.required("name");
    // A movement left without steps is not stored, because `length` and `poseAt` read the last
    // step unconditionally.
    if (!steps.empty())
        mMovements[name] = std::move(steps);
}

const Build* Skeleton::build(std::string_view name) const
{
    const auto found = mBuilds.find(name);
    return found == mBuilds.end() ? nullptr : &found->second;
}

std::optional<Movement> Skeleton::movement(std::string_view name, std::string_view stance) const
{
    const auto steps = mMovements.find(name);
    const auto standing = mPoses.find(stance);
    if (steps == mMovements.end() || standing == mPoses.end())
        return std::nullopt;

    Movement movement;
    for (const Step& step : steps->second) {
        const Pose from = poseIn(standing->second, step.from);
        const Pose to = poseIn(standing->second, step.to);
        movement.steps.push_back({step.time, blend(from, to, step.share)});
        if (step.says == "hit")
            movement.hit = step.time;
        if (step.says == "loop")
            movement.loop = step.time;
        // Overwritten at each step, so the last one decides.
        movement.endsAtHome = step.says == "home";
    }
    addSway(movement.steps);
    return movement;
}

Pose Skeleton::poseIn(const Pose& stance, std::string_view name) const
{
    if (name == "stand")
        return stance;
    Pose pose = mPoses.find(name)->second;
    // A "+" name is a change to the stance: with a stance lean of 5, a lean of 10 gives 15. Under
    // a plain name it stays 10, and the stance supplies just a missing grip or missing hand forms.
    if (name.starts_with('+'))
        return stance.plus(pose);
    if (!pose.grip)
        pose.grip = stance.grip;
    if (!pose.handForms)
        pose.handForms = stance.handForms;
    return pose;
}

} // namespace zarn
