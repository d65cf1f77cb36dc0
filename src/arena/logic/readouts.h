#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Numbers and times in the form in which the arena's screens show them.
namespace arena {

// 5234 is "52.34%", 5000 is "50%".
std::string percentText(int hundredths);

// How long ago a fight was: a row of the string table, with the number that stands before it.
struct Age {
    std::optional<std::int64_t> number;
    int text = 0;

    bool operator==(const Age&) const = default;
};
Age ageOf(std::int64_t seconds);

} // namespace arena
