#include "base/utf8.h"
#include "table_rules.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

namespace {

using cfg::Row;
using Keys = std::vector<int>;
using Lines = std::vector<const Row*>;
using Filter = std::function<bool(const Row&)>;

constexpr int kLead = 29006;
constexpr int kCompanion = 29999;
constexpr std::string_view kSilence = "……";

Lines linesIn(int first, int last)
{
    Lines lines;
    for (int key = first; key <= last; ++key)
        if (const Row* line = rowOf("cdialog", key))
            lines.push_back(line);
    return lines;
}

Filter by(int card)
{
    return [=](const Row& line) { return line.number("coatId") == card; };
}

Filter shownAs(std::string_view name)
{
    return [=](const Row& line) { return line.text("showName") == name; };
}

Filter at(int side)
{
    return [=](const Row& line) { return line.number("side") == side; };
}

Filter holding(std::string_view part)
{
    return [=](const Row& line) { return line.text("txt").find(part) != part.npos; };
}

Filter both(Filter a, Filter b)
{
    return [=](const Row& line) { return a(line) && b(line); };
}

bool hasOwnName(const Row& line)
{
    return line.text("showName") == rowOf("citemcoat", line.number("coatId"))->text("name");
}

// So many lines of a block pass the filter, these keys among them.
struct Count {
    std::string_view says;
    Filter passes;
    std::size_t lines;
    Keys among = {};
};

void expectCounts(const Lines& block, const std::vector<Count>& counts)
{
    for (const Count& count : counts) {
        std::set<int> found;
        for (const Row* line : block)
            if (count.passes(*line))
                found.insert(line->id());
        EXPECT_EQ(found.size(), count.lines) << count.says;
        for (int key : count.among)
            EXPECT_TRUE(found.contains(key)) << count.says << ": " << key;
    }
}

// Every run of four letters in a text, without blanks and punctuation; sorted.
std::vector<std::u32string> runsOf(const Row& line)
{
    std::u32string letters = utf8::decode(line.text("txt"));
    std::erase_if(letters, [](char32_t letter) { return letter < U'ก' || letter > U'๛'; });
    std::set<std::u32string> runs;
    for (std::size_t start = 0; start + 4 <= letters.size(); ++start)
        runs.insert(letters.substr(start, 4));
    return {runs.begin(), runs.end()};
}

// Lines are equal only within the groups given, and no two others share most of their letters.
void expectRepeatsOnly(const Lines& block, const std::set<Keys>& groups)
{
    std::map<std::string_view, Keys> keysByText;
    for (const Row* line : block)
        keysByText[line->text("txt")].push_back(line->id());

    std::set<Keys> repeats;
    std::map<std::u32string, Keys> keysByRun;
    std::map<int, std::size_t> runCounts;
    for (const auto& [text, keys] : keysByText) {
        if (keys.size() > 1)
            repeats.insert(keys);
        const int key = keys.front();
        std::map<int, std::size_t> shared;
        for (const std::u32string& run : runsOf(*rowOf("cdialog", key))) {
            for (int other : keysByRun[run])
                ++shared[other];
            keysByRun[run].push_back(key);
            ++runCounts[key];
        }
        for (const auto& [other, runs] : shared)
            EXPECT_LT(10 * runs, 8 * std::max(runCounts[key], runCounts[other]))
                << key << " nearly repeats " << other;
    }
    EXPECT_EQ(repeats, groups);
}

TEST(Dialog, EveryLineAndSceneCanBeShown)
{
    expectLinks({
        {"cdialog", "coatId", "citemcoat"},
        {"cscenario", "firstDialog", "cdialog"},
        {"cscenario", "lastDialog", "cdialog"},
    });
    expectRules({
        worded("cdialog", "showName"),
        worded("cdialog", "txt"),
        {"cscenario", "a scene of the main story has lines",
         [](const Row& row) { return row.id() > 20211 || row.number("firstDialog") != 0; }},
    });
}

TEST(Dialog, MainStoryHasItsSpeakersNamesSidesAndMarkers)
{
    const auto any = [](const Row&) { return true; };
    const auto voiced = [](const Row& line) { return !line.text("sound").empty(); };
    const auto longest = [](const Row& line) { return line.text("txt").size() >= 693; };
    const Filter lead = both(by(kLead), shownAs("@"));
    const Filter companion = both(by(kCompanion), shownAs("#"));
    expectCounts(
        linesIn(10000, 12999),
        {
            {"all", any, 1531, {10001, 11531}},
            {"the lead", lead, 621, {10001, 10013, 10169, 10510, 10567, 11531}},
            {"the companion", companion, 187, {10012, 10168, 10274, 10513, 10566, 10743, 10749}},
            {"mani", by(20762), 113, {10785, 11027, 11138, 11176, 11200, 11308}},
            {"luangta", by(21254), 102, {11030}},
            {"tafai", by(21511), 60, {11264, 11336, 11396, 11423, 11442, 11476}},
            {"sonthaya", by(20760), 28, {10654}},
            {"chan", by(21515), 26, {11160}},
            {"phipop", by(20766), 20, {10388, 10521, 10523}},
            {"matcha", by(21525), 17},
            {"the guide", by(29014), 1, {10074}},
            {"own names", hasOwnName, 581, {10523, 11214}},
            {"unnamed", shownAs("???"), 87, {10026, 10956, 10975, 11209, 11211}},
            {"unnamed, one mark", shownAs("?"), 7},
            {"mani as a dragon", both(by(20762), shownAs("มังกร")), 3, {10314, 10317, 10320}},
            {"a dragon as mani", both(by(29002), shownAs("มณีมังกร")), 3, {10361, 10364, 10368}},
            {"the borrowed body", shownAs("จำปี"), 13, {10395, 10516}},
            {"the bought name", both(by(21526), shownAs("แฝดสนธยา")), 1, {10673}},
            {"the echo", both(by(21529), shownAs("พรานสาว")), 1, {10769}},
            {"a name with a blank", shownAs("อสูรเขี้ยวแก้ว "), 8, {10173, 10184}},
            {"side 1", at(1), 819, {10001, 10168, 10169}},
            {"side 2", at(2), 712, {10012, 10013, 10068, 10123, 10170, 10236, 10360, 10468, 11517}},
            {"the lead at side 1", both(lead, at(1)), 408},
            {"the companion at side 1", both(companion, at(1)), 69},
            {"the lead's name", holding("@"), 25, {10388, 11190, 11242, 11451, 11474}},
            {"the lead's own name", both(lead, holding("@")), 0},
            {"a quote before the name", holding("\"@"), 12, {10274, 10654, 11160, 11476}},
            {"the full-width marker", holding("\"＠"), 1, {10785}},
            {"the companion's name", holding("#"), 6, {10510, 10567, 10743, 11176, 11200, 11531}},
            {"two markers", both(holding("@"), holding("#")), 0},
            {"a line break", holding("\n"), 1, {10120}},
            {"the longest text", longest, 1, {10906}},
            {"mark-up", holding("<"), 0},
            {"voices", voiced, 0},
        });
}

TEST(Dialog, MainStoryRepeatsOnlyItsStockPhrases)
{
    EXPECT_EQ(rowOf("cdialog", 10145)->text("txt"), kSilence);
    expectRepeatsOnly(linesIn(10001, 11531),
                      {
                          {10145, 10158, 10244, 10448, 10873, 10956, 10958, 11108, 11114, 11398},
                          {10446, 10632, 10784, 10839, 10991, 11401},
                          {10175, 11278},
                          {10409, 10944},
                          {10782, 10795},
                      });
}

} // namespace
