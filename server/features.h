#pragma once

#include "battle/referee/contender.h"
#include "server/game.h"

// Where the features meet the rest of the server. None knows another: each fills in a `Feature`
// and stands in the one list of features.cpp.
namespace server {

class Router;

// Something that a role has done or got, which other features may count or answer.
struct Deed {
    enum Kind {
        DayPlayed,
        YuanbaoSpent, // `amount` of them
        ItemGained,   // `amount` of the item `id`, which the bag holds by now
        StageWon,     // the stage `id`, for the `amount` 1 the first time and 0 later
        ArenaFought,  // a challenge or a revenge of its own
        ArenaWon,     // the same; `amount` is the streak of wins that it brings
        Promoted,     // to the military rank `id`
        FriendMade,
    };

    Kind kind;
    std::int64_t amount = 1;
    int id = 0;
};

// Any of these may be left out. All run inside a step.
struct Feature {
    void (*addRoutes)(Router&) = nullptr;

    // Does what has fallen due, once, however long ago. These run before each request and every
    // second, in this order; those for a role only while it is connected. A hook that changes the
    // role's record calls `saveAndTell`.
    void (*settleWorld)(Game&) = nullptr;
    void (*startDay)(Game&, Role&) = nullptr; // the daily reset; also on a role's first day
    void (*settleRole)(Game&, Role&) = nullptr;

    // At the server's start, for every role, if the fight power of any has changed since the save.
    void (*onRolesRated)(Game&, Role&) = nullptr;

    // At every entry, before `SEnterWorld`.
    void (*onEnterWorld)(Game&, Role&) = nullptr;

    // For these two the caller saves the role's record afterwards. The doer of a deed may be away,
    // or made by the server.
    void (*onDeed)(Game&, Role&, const Deed&) = nullptr;
    void (*giveHeadStart)(Game&, Role&) = nullptr;

    // A bonus that counts in every fight and in the fight power.
    void (*strengthen)(Game&, const Role&, fight::FighterDetail&) = nullptr;
};

std::span<const Feature> features();

// Calls one hook of every feature that has it.
template <class Hook, class... Arguments>
void callFeatures(Hook Feature::* hook, Arguments&&... arguments)
{
    for (const Feature& feature : features())
        if (feature.*hook)
            (feature.*hook)(arguments...);
}

void noteDeed(Game& game, Role& role, const Deed& deed);

// What is due for the world, and then for one role or for all that are connected.
void settle(Game& game, Role& role);
void settleAll(Game& game);

} // namespace server
