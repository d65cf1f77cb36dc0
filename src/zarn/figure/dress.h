#pragma once

#include "engine/director.h"
#include "zarn/figure/bones.h"

namespace zarn {

// The cut-out pictures of one figure, one weapon or one weapon's glow, all on one page.
struct Dress {
    struct Part {
        std::string name;
        engine::SpriteFrame fill;
        // The heavy outer line, which lies under the fills of all parts.
        engine::SpriteFrame line;
        // The bone on which it was drawn, so that its light is right in the stance.
        Bone drawn;
        // From its pictures to the space of whatever bone carries it.
        engine::Affine toBone;
    };

    // A human's build; a beast has none, and a size instead.
    std::string build;
    float size = 1;
    // The kind and the shape of its own weapon.
    std::string kind;
    std::string weapon;
    bool legless = false;
    // A beast's stand back to front.
    std::vector<Part> parts;

    // Reads `path` + ".xml". None, with the reason in the log, when it or its picture is unusable.
    static std::shared_ptr<const Dress> load(engine::Director& director, std::string_view path);
    static std::string pictureOf(std::string_view path) { return std::string(path) + ".png"; }

    bool isBeast() const { return kind == "beast"; }
    const Part* part(std::string_view name) const;
};

} // namespace zarn
