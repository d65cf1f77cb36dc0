#pragma once

#include "battle/referee/auto_fight.h"
#include "server/session.h"

// Fights that the server plays and the client only shows.
namespace server {

// From `SStartFight` to `SEndFight`.
Stream streamOf(const battle::PlayedFight& played);

// The end comes after the awards: a client that has it has all of the fight.
void sendFight(Session& session, Stream stream, const Stream& awards);

// A stream that is sent between the marks of a report ends on the report's screen, not on the
// result screen of its type.
void sendReport(Session& session, const Stream& stream, fight::ReportId id);

} // namespace server
