/*
 * Folds an event or a whole fight into one running hash by walking records and lists down to plain
 * numbers. Each step starts from the hash so far, so the order of fields, events and duels counts.
 */
#include "battle/referee/fight_hash.h"

namespace battle {
namespace {

template <typename Value>
void mix(std::uint64_t& hash, const Value& value)
{
    if constexpr (protocols::Record<Value>) {
        protocols::forEachField(value, [&](std::string_view, auto& field) { mix(hash, field); });
    } else if constexpr (std::ranges::range<Value>) {
        // The length goes in first, so that {1, 2}, {3} differs from {1}, {2, 3}.
        mix(hash, value.size());
        for (const auto& entry : value)
            mix(hash, entry);
    } else {
        // Low byte first on any machine: 258 gives 2, 1 and six zeros.
        std::array<char, 8> bytes;
        for (std::size_t place = 0; place < bytes.size(); ++place)
            bytes[place] = static_cast<char>(static_cast<std::uint64_t>(value) >> 8 * place);
        hash = hashOf({bytes.data(), bytes.size()}, hash);
    }
}

} // namespace

std::uint64_t hashOfEvent(const fight::Event& event, std::uint64_t hash)
{
    std::visit(
        [&](const auto& record) {
            // Keeps apart two kinds of event whose fields are equal.
            mix(hash, record.getType());
            mix(hash, record);
        },
        event);
    return hash;
}

std::uint64_t hashOfFight(const PlayedFight& played, std::uint64_t hash)
{
    for (const PlayedBureau& bureau : played.bureaus) {
        mix(hash, bureau.start);
        for (const EventPtr& event : bureau.events)
            hash = hashOfEvent(*event, hash);
    }
    mix(hash, played.end);
    return hash;
}

} // namespace battle
