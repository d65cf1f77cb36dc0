#pragma once

#include "protocols/fuben/messages.h"
#include "server/game.h"

// The cards that a won elite stage lays out. The client turns the free ones without a word, so
// their items are given with the award; each further one is given when it is paid for.
namespace server {

// One item from each drop table of the stage; an empty table gives no card.
std::vector<int> drawCards(Game& game, const cfg::Row& stage);

// Puts the cards into the fight's award and gives the free ones. A card is left out when its item
// has no row, or is free and finds no room in the bag.
void layOutCards(Game& game, Role& role, FightRecord& fight, const std::vector<int>& itemIds);

// The next card of the fight; the reason when it cannot be had.
std::optional<fuben::ResultCode> buyCard(Game& game, Role& role, FightRecord& fight);

} // namespace server
