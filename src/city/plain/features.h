#pragma once

#include "role/components.h"

namespace ui {
class Frame;
}

namespace city {

// What the role's record can tell. `Tasks`, `Heroes`, `Bag` and `Skills` are a row for each of
// them.
enum class Fact {
    Name,
    RoleId,
    Level,
    Exp,
    Power,
    Money,
    Diamonds,
    Vip,
    Rank,
    Stages,
    Stars,
    Friends,
    Tasks,
    Heroes,
    Bag,
    Skills,
};

// A feature that others open by the name of its screen.
struct Feature {
    std::string_view screen;
    std::string_view title; // a name in strtb
    std::string_view sign;  // a word of ui/sign
    std::vector<Fact> facts;
};

struct FactLine {
    std::string label;
    std::string value;
    std::optional<role::ItemObject> item;
    std::string picture;    // of a line without an item
    bool hasMarkup = false; // the value; a player's own words have none
};

std::vector<Feature> plainFeatures();
std::vector<FactLine> linesOf(const ui::Frame& frame, const Feature& feature);

} // namespace city
