/*
 * Checks how lines and gates are chosen from the line list, and how downloaded files are judged
 * before they replace anything. Tests either edit downloads.scon() directly, or script a web
 * answer, make a request, wait until HTTP is idle and read the result. A refused line list leaves
 * the old one in force, so many checks look for the old value.
 */
#include "scripted_session.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using testing::ContainsRegex;

// A complete list that is accepted as it stands. Its line is S3 while the session starts with S11,
// so the first line's name tells whether a download was taken.
constexpr std::string_view kScon = R"({
    "serverlist": [{"zoneid": 3, "area": 1, "name": "S3", "status": 0, "payzoneid": 3,
                    "gate": [{"host": "gate.example.invalid", "port": 7000}]}],
    "arealist": [{"id": 1, "name": "A"}], "defaultZoneId": 3,
    "accountAddress": "https://account.example.invalid",
    "broadcastAddress": "https://example.invalid", "activityAddress": "https://example.invalid"})";

// Replaces the first occurrence only. The part must occur in kScon, since otherwise find gives
// npos and replace throws.
std::string sconWith(std::string_view part, std::string_view replacement)
{
    return std::string(kScon).replace(kScon.find(part), part.size(), replacement);
}

// ScriptedSession is a base, so the client exists before these references are bound to it.
class Lines : public testing::Test, public ScriptedSession {
protected:
    auth::AuthLogic& logic = client.auth.authLogic();
    auth::Downloads& downloads = client.auth.downloads();
};

TEST_F(Lines, AreCountedWithinTheirArea)
{
    EXPECT_EQ(logic.getLineCount(1), 2);
    EXPECT_EQ(logic.getLineInfoByIdx(2, 1)->zoneid, 12);
    // Indices start at 1: with two lines in the area, both 0 and 3 are outside and give an empty
    // result.
    EXPECT_FALSE(logic.getLineInfoByIdx(3, 1) || logic.getLineInfoByIdx(0, 1));
    EXPECT_FALSE(logic.getAddrByZoneId(9) || logic.getAddrsByZoneId(9) ||
                 logic.getSerNameByZoneId(9) || logic.getSerPayZoneIdByZoneId(9));
}

TEST_F(Lines, OfferAnotherGateFirstEachTime)
{
    downloads.scon().serverlist[0].gate = {{"a", 1}, {"b", 2}, {"c", 3}};
    std::set<std::string> firsts;
    // Starting from "a" demands that even the first call does not lead with the gate listed first.
    std::string last = "a";
    for (int call = 0; call < 100; ++call) {
        const std::string first = logic.getAddrsByZoneId(11)->front().host;
        EXPECT_NE(std::exchange(last, first), first);
        firsts.insert(first);
    }
    // Alternating between two gates would pass the comparison above, so this demands that all
    // three take a turn.
    EXPECT_EQ(firsts.size(), 3u);
}

TEST_F(Lines, FallBackFromTheStoredToTheRecommendedToTheFirst)
{
    // Each row is stored, recommended, selected. Zone 99 is not in the list, so {99, 12} gives 12
    // and {0, 99} ends at the first line, 11.
    const std::tuple<int, int, int> cases[] = {
        {21, 12, 21}, {99, 12, 12}, {0, 12, 12}, {0, 99, 11}};
    for (const auto& [stored, recommended, selected] : cases) {
        client.settings.setInteger("last_line", stored);
        downloads.scon().defaultZoneId = recommended;
        EXPECT_EQ(logic.getSelectLineZoneId(), selected);
        EXPECT_EQ(client.role.getLastSelectLine(), selected);
    }
    downloads.scon().serverlist.clear();
    EXPECT_EQ(logic.getSelectLineZoneId(), 0);
}

TEST_F(Lines, TheGateIsAskedForTheDialledOneWhenTheRecommendationHasChanged)
{
    const int selected = logic.getSelectLineZoneId();
    // The change falls between choosing and dialling: the challenge must name the zone given to
    // connect, not a newly computed choice.
    downloads.scon().defaultZoneId = 21;
    client.auth.connect(selected, [](bool) {});
    EXPECT_EQ(await<gate::Challenge>().zoneId, 11);
}

TEST_F(Lines, AreDownloadedOnPhonesAndOnlyFromASoundFile)
{
    int newDefaults = 0;
    // Returns "S11" both when nothing was requested and when the file was refused; the requests
    // tell the two apart.
    const auto download = [&](int status, std::string_view body) {
        web.answerWith(status, body);
        downloads.requestScon([&] { ++newDefaults; });
        untilHttpIsIdle();
        return logic.getFirstLineInfo()->name;
    };
    EXPECT_EQ(download(200, kScon), "S11");
    EXPECT_TRUE(web.requests.empty());

    client.native.facts().platform = native::Platform::IPad;
    EXPECT_EQ(download(500, kScon), "S11");
    // Each body but the first spoils one thing in a good file. 70000 exceeds the highest port,
    // 65535; 4294967299 is 2^32 + 3 and would become 3 if cut to 32 bits; the deep nesting would
    // strain a recursive parser.
    const std::string unsound[] = {
        "os.execute('true')",
        std::string(kScon.substr(0, 90)),
        sconWith("https://account", "http://account"),
        sconWith("S3", std::string(1000, 'S')),
        sconWith("7000", "70000"),
        sconWith("7000", "\"7000\""),
        sconWith("\"zoneid\": 3", "\"zoneid\": 4294967299"),
        sconWith("\"gate\": [", "\"gate\": [], \"other\": ["),
        sconWith("\"serverlist\"", "\"serverlist\": [], \"other\""),
        sconWith("{", "{\"deep\": " + std::string(20'000, '[') + std::string(20'000, ']') + ','),
    };
    for (const std::string& body : unsound)
        EXPECT_EQ(download(200, body), "S11") << body.substr(0, 200);

    EXPECT_EQ(download(200, kScon), "S3");
    EXPECT_EQ(download(200, sconWith("S3", "renamed")), "renamed");
    // The first good file changes the default zone from the old one to 3; the renamed one keeps 3,
    // so it brings no second call.
    EXPECT_EQ(newDefaults, 1);
    EXPECT_THAT(web.requests.back().head, ContainsRegex(R"(^GET /update/scon\.lua\?t=[0-9]{10} )"));
}

TEST_F(Lines, ShowEachUpdateNoticeOnce)
{
    const auto notice = [&](std::string_view list) {
        // "failed" survives if the callback never runs, while "none" means that it ran without a
        // notice to show.
        std::string text = "failed";
        web.answerWith(200, R"({"noticelist": [)" + std::string(list) + "]}");
        downloads.requestBroadcast(downloads.fileNumberOf(12),
                                   [&] { text = downloads.takeUpdateNotice().value_or("none"); });
        untilHttpIsIdle();
        return text;
    };
    const std::string a = R"({"id": 1, "type": 2, "content": "a"})";
    const std::string b = R"({"id": "2", "type": 2, "content": "b"})";
    const std::string other = R"({"id": 3, "type": 1, "content": "c"})";
    EXPECT_EQ(notice(other), "none");
    EXPECT_EQ(notice(b + ',' + other), "b");
    // The results fit one remembered id, that of the last type 2 notice. After "b" it is 2, so a
    // list ending in b shows nothing, while one ending in a shows both and leaves 1.
    EXPECT_EQ(notice(a + ',' + b), "none");
    EXPECT_EQ(notice(b + ',' + a), "ba");
    EXPECT_EQ(notice("{}"), "failed");
    const std::string page =
        R"({"id": 4, "type": 2, "content": ")" + std::string(9000, 'x') + "\"}";
    EXPECT_EQ(notice(page + ',' + page), "failed");
    EXPECT_EQ(client.settings.getText("noticeId"), "1");
    EXPECT_THAT(web.requests.back().head, ContainsRegex(R"(^GET /news/notice7\.lua\?t=)"));
}

TEST(DownloadedFile, MayHoldManyRecordsThatTheClientDoesNotKnow)
{
    std::string file = R"({"noticelist": [], "other": [{})";
    // Each step adds three bytes, which makes roughly 333,000 unknown records; the closing
    // brackets follow at the parse.
    while (file.size() < 1'000'000)
        file += ",{}";
    EXPECT_TRUE(auth::parseBroadcast(file + "]}"));
}

TEST_F(Lines, ActivityControlEndsExactlyOnceEitherWay)
{
    // One character per callback, so "+--" proves both the outcome and that no request ended
    // twice. The 404 fails despite its sound body.
    std::string ends;
    for (const auto& [status, body] : {std::pair{200, "{}"}, {200, "<html>"}, {404, "{}"}}) {
        web.answerWith(status, body);
        downloads.requestActivityControl(
            downloads.fileNumberOf(21), [&] { ends += '+'; }, [&] { ends += '-'; });
        untilHttpIsIdle();
    }
    EXPECT_EQ(ends, "+--");
    EXPECT_THAT(web.requests[0].head, ContainsRegex(R"(^GET /events/activitycontrol21\.lua\?t=)"));
}

} // namespace
