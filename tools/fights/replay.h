#pragma once

#include <optional>
#include <string>

#include "battle/data/rulebook.h"

namespace fights {

// The first thing wrong with a recording.
struct Fault {
    std::size_t line = 0; // from 1
    std::string what;
};

struct Replayed {
    std::optional<Fault> fault;
    std::size_t eventCount = 0;
    std::string recording; // only of `record`
};

// Runs the input of a recording through the rules and compares event by event.
Replayed replay(const battle::Rulebook& rules, std::string_view recording);

// The same recording with the events that come out now, and with exactly the own numbers that are
// drawn. Where it holds too few of those, a seeded generator supplies the rest. One that replays
// as it stands is left as its writer worded it.
Replayed record(const battle::Rulebook& rules, std::string_view recording);

} // namespace fights
