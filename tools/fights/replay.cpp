/*
 * Runs a recorded fight through the battle rules and either checks the events they produce against
 * the recording or writes it anew. `read` splits the text into lines and finds the start line,
 * from which a `Run` is made. The lines must be fed in order, since numbers and requests carry
 * over from one to the next; meanwhile the rules call back into the run, and `feed` returns what
 * came of the line. `replay` passes that to `compare`, whereas `record` writes it out in place of
 * the old events and own numbers.
 */
#include "fights/replay.h"

#include <algorithm>
#include <deque>
#include <span>
#include <utility>

#include <fmt/core.h>

#include "base/strings.h"
#include "battle/data/dice.h"
#include "battle/logic/fight.h"
#include "fights/lines.h"

namespace fights {
namespace {

// What came of one line.
struct Outcome {
    std::vector<std::string> events;
    Own drawn;
    std::size_t ownOffered = 0; // how many own numbers stood ready for a call
    bool wasRefill = false;
};

// These lines drive the fight on. They make the requests of the last call void, end the look-ahead
// for a refill and bound the event lines that belong to a call.
bool movesOn(const Line& line)
{
    return line.as<Call>() || line.as<fight::SStartBureau>() || line.as<Start>();
}

// Feeds the input lines of a recording to the rules.
class Run final : battle::FightHost {
public:
    Run(const battle::Rulebook& rules, const Start& start) : mFight(rules, *this, start.message)
    {
        mFight.setAutoMode(start.autoMode);
    }

    // `following` are the lines after this one.
    Outcome feed(const Line& line, std::span<const Line> following)
    {
        if (movesOn(line))
            mRequests.clear();
        if (const Numbers* numbers = line.as<Numbers>()) {
            mOutcome.wasRefill = isRefill(*numbers, following);
            if (mOutcome.wasRefill)
                mFight.addRandNum(*numbers);
            else
                mFight.addInitRandNum({numbers->fighter, numbers->randType, numbers->nums});
        } else if (const Own* own = line.as<Own>()) {
            mOwn.insert(mOwn.end(), own->numbers.begin(), own->numbers.end());
        } else if (const auto* bureau = line.as<fight::SStartBureau>()) {
            mFight.startBureau(*bureau);
        } else if (const Call* call = line.as<Call>()) {
            // Counted before the call draws any, so that `compare` can tell whether it draws
            // exactly as many as were recorded for it.
            mOutcome.ownOffered = mOwn.size();
            make(*call);
        }
        return std::exchange(mOutcome, {});
    }

    std::size_t ownLeft() const { return mOwn.size(); }

private:
    void make(const Call& call)
    {
        switch (call.name) {
        case Call::nextTo:
            return mFight.nextTo();
        case Call::autoSkillTriggleAi:
            return mFight.autoSkillTriggleAi(call.fighterId, call.skillId, call.timePoint,
                                             call.beforeSrc);
        case Call::autoSkillValide:
            return mFight.autoSkillValide(call.fighterId, call.skillId);
        case Call::playManualSkill:
            return mFight.playManualSkill(call.fighterId, call.skillId, call.timePoint);
        case Call::playUniqueSkill:
            return mFight.playUniqueSkill(call.fighterId, call.skillId, call.timePoint);
        }
    }

    // Between two duels a line could be either. There it is a refill when the last call asked for
    // it, unless nothing but this line can be the next duel's numbers of its kind.
    bool isRefill(const Numbers& numbers, std::span<const Line> following)
    {
        const auto isOfKind = [&](const auto& other) {
            return other.fighter == numbers.fighter && other.randType == numbers.randType;
        };
        const auto request = std::ranges::find_if(mRequests, isOfKind);
        const bool asked = request != mRequests.end();
        if (asked)
            mRequests.erase(request);

        const auto next = std::ranges::find_if(following, movesOn);
        const auto* bureau = next == following.end() ? nullptr : next->as<fight::SStartBureau>();
        // With no duel starting before the next call, numbers that were not asked for are still a
        // refill while the current duel runs.
        if (!bureau)
            return asked || !mFight.bureauOver();
        if (numbers.fighter != bureau->activeFighterInfo.fighterId &&
            numbers.fighter != bureau->passiveFighterInfo.fighterId)
            return asked;
        // A later line must show that this one is the refill: an event, as events come after the
        // refills of their call, or more numbers of the kind, which are left for the duel. If two
        // such lines stand before the duel and the call asked once, the first is the refill and
        // the second, its request used up, is the duel's.
        return asked && std::any_of(following.begin(), next, [&](const Line& line) {
                   return line.as<Expected>() ||
                          (line.as<Numbers>() && isOfKind(*line.as<Numbers>()));
               });
    }

    void sendProto(battle::EventPtr event) override { mBatch.push_back(std::move(event)); }

    // Events that the rules send gather in `mBatch` and become part of the outcome only here. The
    // result tells whether there were any.
    bool notifyDisplay() override
    {
        for (const battle::EventPtr& event : mBatch)
            mOutcome.events.push_back(textOf(*event));
        return !std::exchange(mBatch, {}).empty();
    }

    void requestNumbers(const fight::CRandNum& request) override { mRequests.push_back(request); }

    int drawOwnNumber() override
    {
        // When the recorded numbers run out, a new one is drawn so that the fight goes on:
        // `replay` then finds the count wrong, if no event differs first, and `record` writes the
        // number down.
        if (mOwn.empty())
            mOwn.push_back(mDice.between(0, battle::kHighestOwnNumber));
        mOutcome.drawn.numbers.push_back(mOwn.front());
        mOwn.pop_front();
        return mOutcome.drawn.numbers.back();
    }

    // The rules have logged it, and a recording may well show what follows.
    void alertBattle() override {}

    battle::Fight mFight;
    battle::Dice mDice{0};
    std::deque<int> mOwn;
    std::vector<battle::EventPtr> mBatch;
    std::vector<fight::CRandNum> mRequests; // of the last call, not answered yet
    Outcome mOutcome;
};

struct Recording {
    std::vector<Line> lines;
    std::size_t start = 0; // the place of the start line
    std::optional<Fault> fault;

    std::span<const Line> after(std::size_t place) const
    {
        return std::span(lines).subspan(place + 1);
    }
};

Recording read(std::string_view text)
{
    if (text.ends_with('\n'))
        text.remove_suffix(1);
    Recording recording;
    bool started = false;
    for (const std::string_view lineText : split(text, '\n')) {
        // Faults count lines from 1, places count from 0: a start line below one blank line has
        // number 2 and place 1.
        const std::size_t number = recording.lines.size() + 1;
        auto line = readLine(lineText);
        if (!line)
            return {.fault = Fault{number, "this is no line of a recording"}};
        // Two cases fail here: content before the start line, when both sides are false, and a
        // second start line, when both are true. Blank lines may stand anywhere.
        if (!line->as<Blank>() && started == (line->as<Start>() != nullptr))
            return {.fault = Fault{number, "a recording has one start line, its first"}};
        if (line->as<Start>()) {
            started = true;
            recording.start = number - 1;
        }
        recording.lines.push_back(std::move(*line));
    }
    if (!started)
        recording.fault = Fault{1, "the recording is empty"};
    return recording;
}

Fault difference(std::size_t place, std::string_view recorded, std::string_view replayed)
{
    return {place + 1,
            fmt::format("the events differ\n  recorded: {}\n  replayed: {}", recorded, replayed)};
}

// Compares what the line at `place` brought about with the event lines that follow it.
std::optional<Fault> compare(const Recording& recording, std::size_t place, const Outcome& outcome)
{
    constexpr std::string_view kNoEvent = "(no further event)";
    auto built = outcome.events.begin();
    std::size_t last = place;
    for (std::size_t at = place + 1; at < recording.lines.size(); ++at) {
        const Line& line = recording.lines[at];
        if (movesOn(line))
            break;
        if (!line.as<Expected>())
            continue;
        if (built == outcome.events.end())
            return difference(at, line.text, kNoEvent);
        if (!sameEvent(line.text, *built))
            return difference(at, line.text, *built);
        ++built;
        last = at;
    }
    if (built != outcome.events.end())
        return difference(last, kNoEvent, *built);
    if (outcome.drawn.numbers.size() != outcome.ownOffered) {
        return Fault{place + 1, fmt::format("the call draws {} own numbers, the recording has {}",
                                            outcome.drawn.numbers.size(), outcome.ownOffered)};
    }
    return std::nullopt;
}

} // namespace

Replayed replay(const battle::Rulebook& rules, std::string_view text)
{
    const Recording recording = read(text);
    Replayed replayed{recording.fault};
    if (replayed.fault)
        return replayed;

    Run run(rules, *recording.lines[recording.start].as<Start>());
    for (std::size_t place = 0; place < recording.lines.size() && !replayed.fault; ++place) {
        const Line& line = recording.lines[place];
        const Outcome outcome = run.feed(line, recording.after(place));
        replayed.eventCount += outcome.events.size();
        if (movesOn(line))
            replayed.fault = compare(recording, place, outcome);
    }
    if (!replayed.fault && run.ownLeft() > 0)
        replayed.fault = Fault{recording.lines.size(), "no call draws the last own numbers"};
    return replayed;
}

Replayed record(const battle::Rulebook& rules, std::string_view text)
{
    // A recording that already replays without a fault comes back unchanged, down to its spacing.
    if (const Replayed same = replay(rules, text); !same.fault)
        return {.eventCount = same.eventCount, .recording = std::string(text)};

    const Recording recording = read(text);
    Replayed recorded{recording.fault};
    if (recorded.fault)
        return recorded;

    const auto write = [&](const std::string& line) { recorded.recording += line + '\n'; };
    Run run(rules, *recording.lines[recording.start].as<Start>());
    // Held back until a line comes that is no refill, so that they land below the refills of their
    // call.
    std::vector<std::string> events; // of the last call
    for (std::size_t place = 0; place < recording.lines.size(); ++place) {
        const Line& line = recording.lines[place];
        Outcome outcome = run.feed(line, recording.after(place));
        // Only its refills stand between a call and its events.
        if (!outcome.wasRefill)
            std::ranges::for_each(std::exchange(events, std::move(outcome.events)), write);
        // The call has run but its line is not written yet, so the numbers it drew come to stand
        // above it, where a replay needs them.
        if (!outcome.drawn.numbers.empty())
            write(textOf(outcome.drawn));
        if (!line.as<Own>() && !line.as<Expected>())
            write(line.text);
        recorded.eventCount += line.as<Call>() ? events.size() : 0;
    }
    // Events still held at the end have no later line to release them.
    std::ranges::for_each(events, write);
    return recorded;
}

} // namespace fights
