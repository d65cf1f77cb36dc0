#pragma once

#include "battle/data/constants.h"
#include "engine/node.h"

#include <array>
#include <deque>

namespace battle {

// `num` with its sign, in the pictures "image/no/<prefix><character>.png", behind `startSprite`.
std::unique_ptr<engine::Node> createDigit(engine::Director& director, Amount num,
                                          std::string_view prefix,
                                          std::unique_ptr<engine::Node> startSprite = {});

// The numbers and words that float over one fighter. Its origin is his x at the foot of the stage.
// A change of 0 shows nothing.
class Bubbles : public engine::Node {
public:
    Bubbles(engine::Director& director, bool left);

    void playHpCA(Amount change, bool critical);
    void playMpCA(Amount change);
    void playSpCA(Amount change);
    void playReboundHpCA(Amount change);
    void playEffectHpCA(Amount change);
    void playBurnHpCA(Amount change);
    void playEvadeCA();

    // Every animation and picture that a bubble may need.
    static std::vector<std::string> animationFiles();
    static std::vector<std::string> pictureFiles();

private:
    // Bubbles of one lane start at the same place: they take turns, and each lifts the older ones.
    enum Lane { kHealth, kMana, kRage, kLaneCount };
    struct Bubble {
        std::string_view kind;
        Amount change = 0;
        std::string_view prefix;
        std::string_view leadingImage;
    };
    struct Queue {
        std::deque<Bubble> waiting;
        float secondsUntilFree = 0;
    };

    void enqueue(Lane lane, const Bubble& bubble);
    void show(Lane lane, const Bubble& bubble);
    void makeRoom(Lane lane, float height);
    void advance(float seconds);

    bool mLeft;
    std::array<Queue, kLaneCount> mLanes;
};

} // namespace battle
