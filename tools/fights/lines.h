// The lines of a recorded fight; docs/fights.md describes them.
#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "protocols/fight/messages.h"

namespace fights {

struct Start {
    fight::SStartFight message;
    bool autoMode = false;
};

// Before a duel they are its first numbers, in it a refill.
using Numbers = fight::SRandNum;

struct Own {
    std::vector<int> numbers;
};

struct Call {
    enum Name { nextTo, autoSkillTriggleAi, autoSkillValide, playManualSkill, playUniqueSkill };

    Name name = nextTo;
    int fighterId = 0;
    int skillId = 0;
    int timePoint = 0;
    bool beforeSrc = false;
};

// Its text is all there is to it: it is only compared.
struct Expected {};
struct Blank {};

struct Line {
    std::string text;
    std::variant<Blank, Start, Numbers, Own, fight::SStartBureau, Call, Expected> content;

    template <typename Content>
    const Content* as() const
    {
        return std::get_if<Content>(&content);
    }
};

// Nothing for a text that is no line of a recording.
std::optional<Line> readLine(std::string_view text);

std::string textOf(const fight::Event& event);
std::string textOf(const Own& own);
// Whether two event lines say the same, in whichever order and spacing. A field left out is 0.
bool sameEvent(std::string_view one, std::string_view other);

} // namespace fights
