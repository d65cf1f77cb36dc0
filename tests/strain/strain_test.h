#pragma once

#include "battle/data/dice.h"
#include "support/game/game_test.h"

// A role's record, each field encoded by itself, without the time at which it was sent.
using Fields = std::map<std::string_view, std::string>;
Fields fieldsOf(const role::RoleInfo& info);
void expectSame(const Fields& found, const Fields& expected);

// The whole game under a finger that has no plan. NIMBREL_STRAIN_MOVES sets the length of a run and
// NIMBREL_STRAIN_SEED its seed; sockets and the skill AI add chance that no seed repeats.
class Strain : public GameTest {
protected:
    Strain();

    // Calls `disturb` between random moves. At intervals the city must be within reach, and the
    // client must then hold the server's record of the role.
    void wander(const std::function<void()>& disturb);

    bool oneIn(int count) { return dice.between(1, count) == 1; }
    role::RoleInfo storedRole(protocols::RoleId id);

    battle::Dice dice;
    const protocols::RoleId roleId;

private:
    void makeMove();
    std::vector<engine::Node*> touchables();
    engine::Vec2 anyPoint();
    bool isHome();
    void findWayHome();
    void compareRecords();
};
