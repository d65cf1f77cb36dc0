#pragma once

#include "zarn/figure/pose.h"

#include <map>

namespace zarn {

// "role/mount.xml": what a kind of weapon means for whoever holds it.
class Mount {
public:
    struct Kind {
        // Also the name of its stance in the skeleton.
        std::string name;
        // One of the six races, which have weapons to be equipped.
        bool isRace = false;
        bool allowsShield = false;
        // The hands that "weaponL" and "weaponR" mean.
        std::map<std::string, Side, std::less<>> bones;
        std::map<std::string, std::string, std::less<>> movements;

        // The skeleton's movement for a name such as "attack".
        std::string_view movement(std::string_view wanted) const;
        std::optional<Side> side(std::string_view bone) const;
    };

    Mount() = default;
    explicit Mount(const engine::XmlElement& root);

    const Kind* kind(std::string_view name) const;

private:
    std::vector<Kind> mKinds;
};

} // namespace zarn
