#pragma once

#include "zarn/figure/pose.h"

#include <map>

namespace zarn {

// The proportions of a man, a giant, a child: factors, unless said otherwise.
struct Build {
    float size = 1;
    float head = 1;
    float shoulders = 1;
    float hand = 1;
    float foot = 1;
    float weapon = 1;
    // Units by which the arm's bones are longer, degrees of stoop, units by which the hips differ.
    float arm = 0;
    float lean = 0;
    float drop = 0;
};

// A movement as someone in one stance makes it. Times are seconds.
struct Movement {
    struct Step {
        float time = 0;
        Pose pose;
    };

    // At least one.
    std::vector<Step> steps;
    // When the blow lands, and where a repetition begins.
    std::optional<float> hit;
    std::optional<float> loop;
    // It ends in the stance, so the figure goes on breathing.
    bool endsAtHome = false;

    float length() const { return steps.back().time; }
    Pose poseAt(float time) const;
};

// "role/skeleton.xml": the builds, poses and movements that all figures share.
class Skeleton {
public:
    Skeleton() = default;
    explicit Skeleton(const engine::XmlElement& root);

    const Build* build(std::string_view name) const;
    // `stance` names the pose that "stand" means and that the others take their grip from.
    std::optional<Movement> movement(std::string_view name, std::string_view stance) const;

private:
    struct Step {
        float time = 0;
        std::string from;
        std::string to;
        float share = 0;
        std::string says;
    };

    void readMovement(const engine::XmlElement& element);
    Pose poseIn(const Pose& stance, std::string_view name) const;

    std::map<std::string, Build, std::less<>> mBuilds;
    std::map<std::string, Pose, std::less<>> mPoses;
    std::map<std::string, std::vector<Step>, std::less<>> mMovements;
};

} // namespace zarn
