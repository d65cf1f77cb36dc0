#include "server/computed_fight.h"

namespace server {

Stream streamOf(const battle::PlayedFight& played)
{
    Stream stream;
    stream.add(played.start);
    for (const battle::PlayedBureau& bureau : played.bureaus) {
        stream.add(bureau.start);
        for (const auto& event : bureau.events)
            if (!std::holds_alternative<fight::TimeOver>(*event)) // a client only sends this one
                stream.add(*event);
    }
    stream.add(played.end);
    return stream;
}

void sendFight(Session& session, Stream stream, const Stream& awards)
{
    stream.entries.insert(stream.entries.end() - 1, awards.entries.begin(), awards.entries.end());
    session.send(stream);
}

void sendReport(Session& session, const Stream& stream, fight::ReportId id)
{
    session.send(fight::SStartFightReport{});
    session.send(stream);
    session.send(fight::SEndFightReport{.uuid = id});
}

} // namespace server
