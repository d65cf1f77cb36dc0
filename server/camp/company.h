#pragma once

#include "server/camp/rooms.h"

// The computer-made roles in the camp, so that a player alone finds rooms and fills his own.
namespace server {

// Sees to it that the player's line has rooms with one, two, three and four of them that are young
// enough to join, and that a friend among them who is free opens one with a place left.
void topUpRooms(Game& game, CampRooms& camp, const Role& player);

// One joins a player's room 5, 10 and 15 minutes after its opening. True when one was due.
bool letVisitorsJoin(Game& game, CampRooms& camp, CampRoom& room);

} // namespace server
