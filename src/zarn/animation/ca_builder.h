#pragma once

#include "zarn/ca.h"

namespace zarn {

// Makes the nodes of one animation from its file.
class CABuilder {
public:
    // `depth` counts the animations that this one is nested in.
    static std::unique_ptr<CA> build(engine::Director& director, std::string_view path,
                                     int depth = 0);

private:
    using Piece = AnimationFile::Piece;

    CABuilder(CA& animation, int depth) : mAnimation(animation), mDepth(depth) {}

    void add(const Piece& piece, engine::Node& parent);
    std::unique_ptr<engine::Node> make(const Piece& piece);
    std::unique_ptr<engine::Node> makeOwnKind(const Piece& piece);
    std::unique_ptr<engine::Node> makeNested(const Piece& piece);

    CA& mAnimation;
    int mDepth;
    bool mIsBroken = false;
};

} // namespace zarn
