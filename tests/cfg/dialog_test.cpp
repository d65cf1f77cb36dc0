/*
 * Pins down the dialog lines: who speaks them, under which name and side, with which markers, and
 * which texts may repeat. Small filters over a row are combined into larger ones, and a block of
 * lines is run through a list of named counts, so an edit that moves a line from one kind to
 * another shows up as a changed number. The biography test follows chapters to stages, scenes and
 * lines instead, and the last test compares the texts with each other. Line keys are taken to be
 * in playing order throughout.
 */
#include "base/utf8.h"
#include "table_rules.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <map>
#include <set>

namespace {

using cfg::Row;
using Keys = std::vector<int>;
using Lines = std::vector<const Row*>;
using Filter = std::function<bool(const Row&)>;

// Card numbers as they stand in a line's coatId. The name shown is a separate column, so a card
// alone does not tell how its speaker is called.
constexpr int kLead = 29006;
constexpr int kCompanion = 29999;
constexpr int kEnvoy = 29009;
constexpr int kGuide = 29014;
constexpr std::string_view kSilence = "……";

// The keys of the shipped lines, which stay as they are. New ones come behind them.
struct Block {
    // Both ends belong to the block.
    int first;
    int last;
};
constexpr Block kMainStory{10001, 11531};
constexpr Block kBiographies{13001, 13932};
constexpr Block kTutorial{15001, 15171};

bool isShipped(int key)
{
    // Keys between the blocks are not shipped: 11531 is, 11532 is not, and 13001 is again.
    return std::ranges::any_of(std::array{kMainStory, kBiographies, kTutorial}, [key](Block block) {
        return key >= block.first && key <= block.last;
    });
}

Lines linesIn(Block block)
{
    // Lines come out in rising key order, which the grouping of repeats relies on. Keys without a
    // row are skipped, so a block may have fewer lines than keys: 15001 to 15171 are 171 keys but
    // 167 lines.
    Lines lines;
    for (int key = block.first; key <= block.last; ++key)
        if (const Row* line = rowOf("cdialog", key))
            lines.push_back(line);
    return lines;
}

Filter by(int card)
{
    // Captured by value, here and in the filters below, because the filter is used after this call
    // has returned.
    return [=](const Row& line) { return line.number("coatId") == card; };
}

Filter shownAs(std::string_view name)
{
    // The copy is of the view, not of the letters, so the name must outlive the filter. Literals
    // and the texts of table rows do.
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
    // The second filter is asked only about lines that pass the first.
    return [=](const Row& line) { return a(line) && b(line); };
}

bool hasOwnName(const Row& line)
{
    // Needs a card row for the line's coatId, as the result of the lookup is used unchecked.
    return line.text("showName") == rowOf("citemcoat", line.number("coatId"))->text("name");
}

Filter nameLongerThan(std::size_t letters)
{
    // Counts code points, not bytes. A Thai vowel sign or tone mark above or below a consonant is
    // a code point too and counts as a letter of its own.
    return [=](const Row& line) { return utf8::decode(line.text("showName")).size() > letters; };
}

// The side changes with the name shown. This passes a line that breaks the rule by following a
// line at `sideBefore`.
Filter outOfTurnAfter(int sideBefore)
{
    return [=](const Row& line) {
        // The line before is found by its key. Where that key has no row, as at the start of a
        // block that follows a gap, there is nothing to compare and the line does not pass.
        const Row* before = rowOf("cdialog", line.id() - 1);
        return before && at(sideBefore)(*before) &&
               shownAs(before->text("showName"))(line) != at(sideBefore)(line);
    };
}

bool opensMainScene(const Row& line)
{
    // Scene ids in this range must have no gaps, since each row is used without a check.
    for (int id = 20001; id <= 20211; ++id)
        if (rowOf("cscenario", id)->number("firstDialog") == line.id())
            return true;
    return false;
}

bool any(const Row&)
{
    return true;
}

bool voiced(const Row& line)
{
    return !line.text("sound").empty();
}

// So many lines of a block pass the filter, these keys among them.
struct Count {
    std::string_view says;
    Filter passes;
    std::size_t lines;
    // A sample of keys, not the full set. It catches a swap that leaves the total as it was, such
    // as one line losing a marker while another gains one.
    Keys among = {};
};

void expectCounts(const Lines& block, const std::vector<Count>& counts)
{
    for (const Count& count : counts) {
        std::set<int> found;
        for (const Row* line : block)
            if (count.passes(*line))
                found.insert(line->id());
        // Expectations rather than assertions, so one wrong count does not hide those after it.
        EXPECT_EQ(found.size(), count.lines) << count.says;
        for (int key : count.among)
            EXPECT_TRUE(found.contains(key)) << count.says << ": " << key;
    }
}

// Every run of four letters in a text, without blanks and punctuation; sorted.
std::vector<std::u32string> runsOf(const Row& line)
{
    // Decoded first, so that a run is four letters and not four bytes, which would cut through a
    // Thai letter of three bytes.
    std::u32string letters = utf8::decode(line.text("txt"));
    // Keeps the range of Thai characters, its digits and signs included. Latin letters, blanks,
    // tags and the @ and # markers drop out, so two lines that differ in these alone give the same
    // runs.
    std::erase_if(letters, [](char32_t letter) { return letter < U'ก' || letter > U'๛'; });
    // A set, so a run that occurs twice in a line counts once and the shares worked out from it
    // stay at or below the whole.
    std::set<std::u32string> runs;
    // Written as a sum because the size is unsigned: size - 4 would wrap around for a text of
    // three letters. Six letters give three runs, fewer than four give none.
    for (std::size_t start = 0; start + 4 <= letters.size(); ++start)
        runs.insert(letters.substr(start, 4));
    return {runs.begin(), runs.end()};
}

// Lines are equal only within the groups given, and no two others share most of their letters. A
// new line may join a group.
void expectRepeatsOnly(const Lines& block, const std::set<Keys>& groups)
{
    // Equal texts fall together here, so that the near-repeat check below meets each text once.
    std::map<std::string_view, Keys> keysByText;
    for (const Row* line : block)
        keysByText[line->text("txt")].push_back(line->id());

    std::set<Keys> repeats;
    // For each run, the texts met so far that contain it. This finds the pairs that have anything
    // in common without comparing every text with every other.
    std::map<std::u32string, Keys> keysByRun;
    std::map<int, std::size_t> runCounts;
    for (const auto& [text, keys] : keysByText) {
        if (keys.size() > 1) {
            Keys shipped = keys;
            // New keys are dropped, so a new line that joins a known group leaves it unchanged. A
            // new line that copies a single shipped one leaves a group of one key, and two new
            // lines that copy each other leave an empty group. Neither is in the expected set, so
            // both fail.
            std::erase_if(shipped, [](int key) { return !isShipped(key); });
            repeats.insert(shipped);
        }
        // The lowest key speaks for all lines with this text.
        const int key = keys.front();
        std::map<int, std::size_t> shared;
        for (const std::u32string& run : runsOf(*rowOf("cdialog", key))) {
            // Counted before the key itself is entered, so a text is never measured against itself
            // and a pair is looked at once, when its second text comes up.
            for (int other : keysByRun[run])
                ++shared[other];
            keysByRun[run].push_back(key);
            ++runCounts[key];
        }
        // Shared runs must stay below 80 percent of the longer text's runs, in whole numbers to
        // avoid division. With 20 and 18 runs, 15 shared pass (150 < 160) and 16 fail (160 < 160).
        // Because the larger count is used, a short phrase that occurs inside a long line is no
        // near repeat.
        for (const auto& [other, runs] : shared)
            EXPECT_LT(10 * runs, 8 * std::max(runCounts[key], runCounts[other]))
                << key << " nearly repeats " << other;
    }
    // Works in both directions: an unlisted repeat fails, and so does a listed group that lost a
    // line or whose texts no longer agree.
    EXPECT_EQ(repeats, groups);
}

TEST(Dialog, EveryLineAndSceneCanBeShown)
{
    expectLinks({
        {"cdialog", "coatId", "citemcoat"},
        {"cscenario", "firstDialog", "cdialog"},
        {"cscenario", "lastDialog", "cdialog"},
        {"cguidetip", "lines", "cdialog"},
    });
    // The name limit is inclusive: 16 letters pass, 17 do not. The rule for tips compares two
    // emptiness tests, so a tip with both lines and text fails just like a tip with neither.
    expectRules({
        worded("cdialog", "showName"),
        worded("cdialog", "txt"),
        {"cdialog", "the name has at most 16 letters", std::not_fn(nameLongerThan(16))},
        {"cdialog", "no mark-up beside a player's name, which turns it off",
         [](const Row& line) {
             return line.text("txt").find('<') == std::string_view::npos ||
                    line.text("txt").find_first_of("@#") == std::string_view::npos;
         }},
        {"cscenario", "a scene has lines",
         [](const Row& row) { return row.number("firstDialog") != 0; }},
        {"cguidetip", "a tip has either lines or a text of its own",
         [](const Row& row) { return row.numbers("lines").empty() != row.text("text").empty(); }},
    });
}

TEST(Dialog, MainStoryHasItsSpeakersNamesSidesAndMarkers)
{
    // Measured in bytes. With an expected count of 1, the limit says that no other line is as long
    // as the one named.
    const auto longest = [](const Row& line) { return line.text("txt").size() >= 693; };
    const Filter lead = both(by(kLead), shownAs("@"));
    // Bytes again, unlike the letter limit: 14 Thai letters already take 42 bytes, so this can be
    // the tighter of the two.
    const auto over40Bytes = [](const Row& line) { return line.text("showName").size() > 40; };
    const Filter companion = both(by(kCompanion), shownAs("#"));
    // The counts overlap, as a line may pass several filters. Some check each other: 1531 lines
    // fill all keys from 10001 to 11531, and the two sides add up to them, 819 + 712. Adding,
    // dropping or moving a line therefore changes more than one entry.
    expectCounts(
        linesIn(kMainStory),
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
            {"the guide", by(kGuide), 1, {10074}},
            {"own names", hasOwnName, 581, {10523, 11214}},
            {"unnamed", shownAs("???"), 87, {10026, 10956, 10975, 11209, 11211}},
            {"unnamed, one mark", shownAs("?"), 7},
            {"mani as a dragon", both(by(20762), shownAs("มังกร")), 3, {10314, 10317, 10320}},
            {"a dragon as mani", both(by(29002), shownAs("มณีมังกร")), 3, {10361, 10364, 10368}},
            {"the borrowed body", shownAs("จำปี"), 13, {10395, 10516}},
            {"the bought name", both(by(21526), shownAs("แฝดสนธยา")), 1, {10673}},
            {"the echo", both(by(21529), shownAs("พรานสาว")), 1, {10769}},
            {"a name with a blank", shownAs("ยักษ์เขี้ยวใส "), 8, {10173, 10184}},
            {"names over 14 letters", nameLongerThan(14), 0},
            {"names over 40 bytes", over40Bytes, 0},
            {"side 1", at(1), 819, {10001, 10168, 10169, 11529, 11531}},
            {"side 2", at(2), 712, {10012, 10013}},
            {"a scene opens at side 2",
             both(opensMainScene, at(2)),
             8,
             {10068, 10123, 10170, 10236, 10360, 10468, 11127, 11517}},
            {"side 1 twice", both(outOfTurnAfter(1), at(1)), 75, {10169}},
            {"side 2 twice", both(outOfTurnAfter(2), at(2)), 1, {10013}},
            {"a speaker starts over at side 1", both(outOfTurnAfter(2), at(1)), 25},
            {"a speaker moves to side 2", both(outOfTurnAfter(1), at(2)), 0},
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

TEST(Dialog, EachBiographyPlaysItsOwnLinesWithItsCast)
{
    // The last key and the lines for each card tell the same story twice. The first entry has 20 +
    // 21 + 14 + 18 + 3 + 1 = 77 lines, which are 13001 to 13077.
    struct Biography {
        int lastKey;
        std::map<int, int> linesByCard;
    };
    // clang-format off
    const Biography biographies[] = {
        {13077, {{29004, 20}, {29003, 21}, {29005, 14}, {kEnvoy, 18}, {20259, 3}, {20261, 1}}},
        {13129, {{20761, 23}, {21514, 13}, {20277, 7}, {20258, 4}, {20260, 3}, {20256, 1},
                 {20259, 1}}},
        {13210, {{20254, 34}, {20751, 21}, {20258, 10}, {20259, 6}, {kEnvoy, 5}, {20260, 3},
                 {20252, 2}}},
        {13288, {{21535, 31}, {kEnvoy, 22}, {20268, 6}, {20261, 5}, {20752, 5}, {20260, 4},
                 {20258, 3}, {20754, 1}, {20282, 1}}},
        {13382, {{21507, 44}, {kEnvoy, 28}, {20269, 12}, {20260, 5}, {20752, 4}, {20259, 1}}},
        {13445, {{21524, 28}, {20765, 10}, {20763, 9}, {21536, 8}, {20275, 5}, {21512, 3}}},
        {13490, {{21531, 15}, {kEnvoy, 16}, {20765, 7}, {20751, 6}, {20262, 1}}},
        {13547, {{21511, 29}, {kEnvoy, 25}, {20258, 3}}},
        {13622, {{21251, 32}, {kEnvoy, 27}, {20262, 6}, {20263, 4}, {20258, 3}, {20264, 3}}},
        {13703, {{20253, 33}, {21511, 15}, {20258, 11}, {20262, 9}, {kEnvoy, 6}, {kLead, 5},
                 {20762, 1}, {20766, 1}}},
        {13778, {{20251, 35}, {20254, 24}, {kEnvoy, 14}, {20767, 2}}},
        {13863, {{20252, 37}, {kEnvoy, 31}, {kLead, 10}, {20766, 3}, {20258, 1}, {20259, 1},
                 {20262, 1}, {20762, 1}}},
        {13932, {{21505, 27}, {kEnvoy, 34}, {20258, 6}, {20262, 2}}},
    };
    // clang-format on
    int chapter = 22001;
    // Runs on through all chapters and is not reset, so each scene has to start right where the
    // one before it ended, even across chapters.
    int key = 13001;
    for (const Biography& biography : biographies) {
        // Takes the number before the loop below moves it on, so a failure names the chapter being
        // read.
        SCOPED_TRACE(chapter);
        std::map<int, int> linesByCard;
        for (int stage : rowOf("cchapter", chapter++)->numbers("fubenId")) {
            const Row* scene = rowOf("cscenario", rowOf("cfuben", stage)->number("startScenario"));
            // An assertion, because after a gap or an overlap the key would be out of step and all
            // later counts would be wrong too.
            ASSERT_EQ(scene->number("firstDialog"), key) << stage;
            // The last line belongs to the scene. Afterwards the key stands on the line that the
            // next scene must open with.
            for (; key <= scene->number("lastDialog"); ++key)
                ++linesByCard[rowOf("cdialog", key)->number("coatId")];
        }
        EXPECT_EQ(key - 1, biography.lastKey);
        // Compares whole maps, so a card that is not listed fails as well as a wrong count.
        EXPECT_EQ(linesByCard, biography.linesByCard);
    }
}

TEST(Dialog, BiographiesHaveTheirNamesSidesAndMarkers)
{
    const auto longest = [](const Row& line) { return line.text("txt").size() >= 829; };
    // Card and name are counted apart where they disagree: 13667 has the lead's card under another
    // name, and 13669 has another card under the lead's marker. The sides again add up to the
    // whole, 516 + 416 = 932.
    expectCounts(
        linesIn(kBiographies),
        {
            {"all", any, 932},
            {"own names", hasOwnName, 518, {13112, 13186, 13776}},
            {"unnamed", shownAs("???"), 64, {13025, 13102, 13183, 13486, 13547, 13664, 13922}},
            {"the envoy, named", both(by(kEnvoy), hasOwnName), 80, {13219, 13677, 13899, 13903}},
            {"the sun as an envoy", both(by(21514), shownAs("Mystery Man")), 3, {13108, 13111}},
            {"the third clerk", shownAs("Mystery man C"), 9, {13807, 13911}},
            {"the fourth clerk", shownAs("Mystery man D"), 1, {13818}},
            {"a child", shownAs("เด็ก"), 25, {13366, 13372, 13774}},
            {"the player's name", shownAs("@"), 14, {13668, 13669, 13670, 13672, 13823}},
            {"the lead as the dancer", both(by(kLead), shownAs("นางยูงรำแพน")), 1, {13667}},
            {"the dancer as the lead", both(by(20253), shownAs("@")), 1, {13669}},
            {"a name with a blank", shownAs("แม่ค้า "), 1, {13214}},
            {"the longest name", nameLongerThan(15), 1, {13304}},
            {"side 1", at(1), 516, {13001, 13051, 13060, 13446, 13531, 13547, 13669}},
            {"side 2", at(2), 416, {13049, 13050, 13482, 13530, 13616, 13667}},
            {"the lead's name", holding("@"), 3, {13666, 13667, 13823}},
            {"the companion's name", holding("#"), 0},
            {"a line break", holding("\n"), 3, {13045, 13190, 13505}},
            {"the longest text", longest, 1, {13852}},
            {"mark-up", holding("<"), 0},
            {"voices", voiced, 0},
        });
}

TEST(Dialog, TutorialHasItsSpeakersVoicesAndMarkUp)
{
    const Filter guide = both(by(kGuide), shownAs("ลำเจียก"));
    const Filter lead = both(by(kLead), shownAs("@"));
    // Looks at the last tag alone: if it is not a closing one, the span runs to the end of the
    // text. A line without tags does not pass.
    const auto leftOpen = [](const Row& line) {
        const std::string_view text = line.text("txt");
        const std::size_t lastTag = text.rfind('<');
        return lastTag != text.npos && text.substr(lastTag, 2) != "</";
    };
    // The guide's voiced lines and all voiced lines are both 102, so nobody else has a voice. With
    // the lead's 62 they make 164 of the 167 lines.
    expectCounts(
        linesIn(kTutorial),
        {
            {"all", any, 167, {15001, 15063, 15066, 15081, 15084, 15171}},
            {"the guide", both(guide, voiced), 102},
            {"voices", voiced, 102},
            {"the lead", lead, 62},
            {"the enemies", hasOwnName, 3, {15129, 15130, 15131}},
            {"the guide at side 2", both(guide, at(2)), 27, {15095, 15100, 15124, 15145}},
            {"the lead at side 2", both(lead, at(2)), 23, {15002, 15038, 15077, 15078, 15081}},
            {"the guide's mark-up", both(guide, holding("<")), 72},
            {"the lead's mark-up", both(lead, holding("<")), 13, {15036, 15081, 15085, 15170}},
            {"capital closing tags", holding("</C>"), 6, {15007, 15084, 15104, 15118, 15163}},
            {"blanks in a tag", holding(" = 7090FFF3>"), 2, {15106, 15121}},
            {"a span left open", leftOpen, 1, {15146}},
            {"the lead's name", holding("@"), 0},
            {"the companion's name", holding("#"), 0},
        });
    // Samples from the start, middle and end, where a shift in the numbering would show. 15163 and
    // 15167 share a voice, and they are also listed below as having the same text.
    const std::map<int, std::string_view> voices = {
        {15001, "zhiyin_001"}, {15080, "zhiyin_043"}, {15163, "zhiyin_097"},
        {15167, "zhiyin_097"}, {15168, "zhiyin_099"}, {15171, "zhiyin_101"},
    };
    for (const auto& [key, voice] : voices)
        EXPECT_EQ(rowOf("cdialog", key)->text("sound"), voice);
}

TEST(Dialog, OnlyStockPhrasesAreRepeated)
{
    // Ties the longest group below to the text it stands for, as the groups themselves hold only
    // keys.
    EXPECT_EQ(rowOf("cdialog", 10145)->text("txt"), kSilence);
    // One range over all three blocks, so a biography that repeats the main story is found too. It
    // reaches beyond the last shipped key to take in lines added behind it.
    expectRepeatsOnly(
        linesIn({10001, 15999}),
        {
            {10145, 10158, 10244, 10448, 10873, 10956, 10958, 11108, 11114, 11398, 13166,
             13377, 13386, 13429, 13461, 13463, 13474, 13479, 13486, 13495, 13499, 13516,
             13652, 13714, 13785, 13790, 13803, 13811, 13813, 13815, 13869, 13922},
            {10156, 13444},
            {10175, 11278},
            {10211, 13513},
            {10409, 10944, 13683},
            {10446, 10632, 10784, 10839, 10991, 11401, 13334},
            {10650, 13225},
            {10782, 10795, 13312, 13627},
            {10981, 13476},
            {11127, 13065, 13725},
            {11295, 13264, 13711, 13716, 13831, 13907},
            {11448, 13555, 13678},
            {11499, 13488},
            {13012, 13013},
            {13111, 13851},
            {13211, 13213},
            {13323, 13541, 13862, 13929},
            {13379, 13749},
            {13590, 13616},
            {15074, 15124},
            {15077, 15127},
            {15149, 15156},
            {15163, 15167},
        });
}

} // namespace
