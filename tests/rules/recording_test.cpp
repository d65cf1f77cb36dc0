// The replay of the recordings themselves is the test Fights.ReplayAsRecorded.
#include <set>

#include <gmock/gmock.h>

#include "base/files.h"
#include "base/strings.h"
#include "cfg/config.h"
#include "fights/replay.h"
#include "support/fights/fight_tables.h"

namespace fights {
namespace {

using testing::HasSubstr;

// Reads every .jsonl file in the folder. The order is whatever the directory gives, so callers
// must not depend on it.
std::vector<std::string> recordings()
{
    std::vector<std::string> texts;
    for (const auto& file : std::filesystem::directory_iterator(recordingsFolder())) {
        if (file.path().extension() == ".jsonl")
            texts.push_back(*readFile(file));
    }
    return texts;
}

// Drops the lines that begin with lineStart, and empty ones too. Each kept line ends with a line
// break, even if the last one had none.
std::string without(std::string_view text, std::string_view lineStart)
{
    std::string kept;
    for (const std::string_view line : split(text, '\n')) {
        if (!line.empty() && !line.starts_with(lineStart))
            kept.append(line).push_back('\n');
    }
    return kept;
}

TEST(Recordings, TogetherShowEveryKindPointAndOutcome)
{
    // The bureau and numbers lines are left out because they only describe what a fighter carries
    // or is dealt. What remains is what was called and what happened.
    std::string all;
    for (const std::string& text : recordings())
        all += without(without(text, R"({"bureau")"), R"({"numbers")");

    std::set<int> kinds, points;
    // An effect counts as shown if its id stands anywhere in the text. The set then keeps each
    // type once, however many effects share it.
    for (const cfg::Row* row : testRules().config()["ceffect"].rows()) {
        if (all.find(std::to_string(row->id())) != all.npos)
            kinds.insert(row->number("type"));
    }
    for (const cfg::Row* row : testRules().config()["cskill"].rows()) {
        // The key in front keeps other numbers from being taken for a skill id.
        if (all.find(R"("skillId": )" + std::to_string(row->id())) != all.npos)
            points.insert(row->number("triggerPoint"));
    }
    // Both counts depend on the test tables: a new effect type or trigger point raises the number,
    // and needs a recording that shows it.
    EXPECT_EQ(kinds.size(), 48u);
    EXPECT_EQ(points.size(), 6u);
    for (const char* outcome :
         {"FighterDead", "FighterRevive", "TimeOver", "BanSkill", "UnbanSkill", "AddEffect",
          "ResetSkillCd", "MpCostRate", "TargetAction_Critical", "TargetAction_Evade_By_Skill",
          R"("attackerId": 0)", R"("effectId": 60320, "hpChange")", "playManualSkill",
          "playUniqueSkill"})
        EXPECT_NE(all.find(outcome), all.npos) << outcome;
    // The first digit must not be 0, so a revival that failed is not enough.
    EXPECT_TRUE(testing::Value(all, testing::ContainsRegex(R"("revivedHp": [1-9])")));
}

TEST(Recordings, RecordingTheirInputGivesTheSameBytes)
{
    for (const std::string& text : recordings()) {
        // The added event never happened and must not appear in the result, because record writes
        // the events that the rules produce. Comparing inside EXPECT_TRUE keeps whole recordings
        // out of the failure message.
        EXPECT_TRUE(record(testRules(), text + R"({"event": "TimeOver"})").recording == text);
        EXPECT_TRUE(record(testRules(), without(text, R"({"event")")).recording == text);
        // Without its own lines the fight draws new numbers and may take another course, so the
        // bytes may differ. The new recording must still replay without fault.
        const Replayed fresh = record(testRules(), without(text, R"({"own")"));
        EXPECT_FALSE(replay(testRules(), fresh.recording).fault);
    }
}

TEST(Recordings, MayBeWordedAnyWay)
{
    // The text begins with an empty line, has no line break at its end, orders the keys
    // differently and leaves out args.
    const std::string text = R"(
{"start":{"passiveFighters":[{"fighterId":2}],"activeFighters":[{"fighterId":1}]}}
{"bureau":{"activeFighterInfo":{"fighterId":1,"carriedSkill":[52370]},"passiveFighterInfo":{"fighterId":2}}}
{"call":"nextTo"}
{"result":{"addedEffects":[60370]},"skillId":52370,"releaserId":1,"event":"SkillEach"}
{"event":"EndSkill","releaserId":1,"skillId":52370})";
    EXPECT_FALSE(replay(testRules(), text).fault);
    // Comes back letter for letter, so record keeps the wording of lines that already say the
    // right thing.
    EXPECT_EQ(record(testRules(), text).recording, text);
}

TEST(Recordings, AReplayStopsAtTheFirstFault)
{
    const std::string start =
        R"({"start": {"activeFighters": [{"fighterId": 1}], "passiveFighters": [{"fighterId": 2}]}})"
        "\n"
        R"({"bureau": {"activeFighterInfo": {"fighterId": 1}, "passiveFighterInfo": {"fighterId": 2}}})"
        "\n";
    const std::string call = R"({"call": "nextTo", "args": []})"
                             "\n";
    const std::string event = R"({"attackerId":1,"event":"BeginRound"})"
                              "\n";
    const struct {
        std::string text;
        std::size_t line;
        const char* what;
    } cases[] = {
        {start + call + R"({"event": "BeginRound", "attackerId": 2})", 4,
         "\"attackerId\": 2}\n  replayed: {\"event\": \"BeginRound\", \"attackerId\": 1}"},
        {start + call + R"({"event": "BeginRound"})", 4, "the events differ"},
        {start + call, 3, "recorded: (no further event)"},
        {start + call + event + event, 5, "replayed: (no further event)"},
        {start + event + call, 3, "replayed: (no further event)"},
        {start + "{\"own\": [5]}\n" + call + event, 4, "draws 0 own numbers"},
        {start + call + event + "{\"own\": [5]}", 5, "no call draws"},
        {start + R"({"call": "nextTo", "args": [1]})", 3, "no line of a recording"},
        {start + R"({"numbers": {"randType": "RandLuck"}})", 3, "no line of a recording"},
        {start + R"({"own": [99999999999]})", 3, "no line of a recording"},
        {start + "{", 3, "no line of a recording"},
        {start + start, 3, "one start line"},
        {call, 1, "one start line"},
        {"", 1, "empty"},
    };
    // The unspoiled text must pass first, or the faults below would prove nothing.
    EXPECT_FALSE(replay(testRules(), start + call + event).fault);
    for (const auto& [text, line, what] : cases) {
        // If no fault is found, an empty one takes its place, and the row fails on its line number
        // instead of throwing.
        const Fault fault = replay(testRules(), text).fault.value_or(Fault{});
        EXPECT_EQ(fault.line, line) << what;
        EXPECT_THAT(fault.what, HasSubstr(what));
    }
}

} // namespace
} // namespace fights
