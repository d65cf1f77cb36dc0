#include "battle/data/event_entry.h"

namespace battle {
namespace {

template <typename Read>
Id readId(const EventEntry::Record& record, Read read)
{
    const EventPtr* event = std::get_if<EventPtr>(&record);
    return event ? std::visit(read, **event) : 0;
}

} // namespace

Id EventEntry::skillId() const
{
    return readId(record, [](const auto& held) -> Id {
        if constexpr (requires { held.skillId; })
            return held.skillId;
        return 0;
    });
}

Id EventEntry::releaserId() const
{
    return readId(record, [](const auto& held) -> Id {
        if constexpr (requires { held.releaserId; })
            return held.releaserId;
        return 0;
    });
}

Id EventEntry::fighterId() const
{
    return readId(record, [](const auto& held) -> Id {
        if constexpr (requires { held.fighterId; })
            return held.fighterId;
        return 0;
    });
}

} // namespace battle
