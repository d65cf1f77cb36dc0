/*
 * Starts the game with a list of 110 lines in ten areas and works the panel where a player picks
 * one. The list is written to a file before the launch, and a small HTTP service inside the test
 * takes the game's downloads and records them. The tests read the choice from labels, settings and
 * the role, and tell from the recorded requests which news was fetched. Each look at the record
 * empties it, so the order of the looks matters.
 */
#include "base/files.h"
#include "engine/controls/table_view.h"
#include "login_test.h"
#include "support/peers/canned_http.h"

#include <fmt/format.h>

namespace {

using engine::TableView;

// Ten areas; area n has the lines n01 to n11, whose status goes round. Nobody answers at their
// gate.
std::string manyLines(int defaultZoneId, const std::string& service)
{
    std::vector<std::string> areas, lines;
    for (int area = 1; area <= 10; ++area) {
        areas.push_back(fmt::format(R"({{"id": {0}, "name": "เขต {0}"}})", area));
        for (int zone = area * 100 + 1; zone <= area * 100 + 11; ++zone)
            lines.push_back(fmt::format(
                R"({{"zoneid": {0}, "area": {1}, "name": "S{0} จันทรา", "status": {2},
                     "payzoneid": {0}, {3} "gate": [{{"host": "127.0.0.1", "port": 1}}]}})",
                zone, area, (zone % 100 - 1) % 3, zone == 203 ? R"("mzoneid": 7,)" : ""));
    }
    return fmt::format(R"({{"serverlist": [{0}], "arealist": [{1}], "defaultZoneId": {2},
        "accountAddress": "{3}", "broadcastAddress": "{3}", "activityAddress": "{3}"}})",
                       fmt::join(lines, ","), fmt::join(areas, ","), defaultZoneId, service);
}

class Picker : public LoginTest {
protected:
    Picker()
    {
        // Downloads get a 404 until a test sets another answer. The service is polled by the same
        // waits that run the game, or its requests would stay unanswered.
        service.answerWith(404, "");
        alsoPoll = [this] { service.poll(); };
        options.sconFile = options.dataFolder / "scon.lua";
        options.updateUrl = service.address();
    }

    // Each call is a new start on the same data folder, so a pick made earlier is still known. The
    // login panel is hidden to clear the way for the tap.
    void openWithDefault(int zoneId)
    {
        writePrivateFile(options.sconFile, manyLines(zoneId, service.address()));
        launchToSelection();
        call("loginUI", "hide");
        tap("mBtnSelectedSvr");
    }

    bool wasAskedFor(std::string_view path)
    {
        settle();
        return std::ranges::any_of(std::exchange(service.requests, {}), [&](const auto& request) {
            return request.head.find(path) != std::string::npos;
        });
    }

    std::size_t areaCount() { return client().authModule.downloads().scon().arealist.size(); }

    CannedHttp service;
};

TEST_F(Picker, APickIsKeptAndFetchesItsNewsWhileTheRecommendationOnlySelects)
{
    openWithDefault(101);
    EXPECT_TRUE(wasAskedFor("/notice101.lua"));
    EXPECT_FALSE(shows("mBtnSelectedSvr"));
    picture("login_server_list");

    tap("เขต 2");
    EXPECT_FALSE(shows("S102 จันทรา"));
    tap("S203 จันทรา");
    EXPECT_FALSE(shows("mSvrTableBack"));
    EXPECT_EQ(node<engine::Label>("mTxtSelectedSvr").text(),
              "<c=6A7299FF>S203 จันทรา</c> <c=6A7299FF>ปิด</c>");
    EXPECT_EQ(client().clientRole.getLastSelectLine(), 203);
    EXPECT_TRUE(wasAskedFor("/notice7.lua"));

    openWithDefault(102);
    EXPECT_TRUE(shows("S201 จันทรา")) << "the area of the kept line";
    EXPECT_EQ(node<engine::Label>("mTxtRecomSvr").text(),
              "<c=FF0000FF>S102 จันทรา</c> <c=FF0000FF>แน่น</c>");
    EXPECT_GT(node<engine::Label>("mTxtRecomSvr").layout().glyphs.front().color.g, 100)
        << "it is drawn in a softer red";
    EXPECT_TRUE(wasAskedFor("/notice7.lua"));
    tap("onRecommendClick");
    // The recommendation goes to the settings only; the role keeps 203 until the player enters.
    EXPECT_EQ(client().settings.getInteger("last_line"), 102);
    EXPECT_EQ(client().clientRole.getLastSelectLine(), 203);
    EXPECT_FALSE(wasAskedFor("/notice"));

    // Another line means another role; the same line again does not.
    for (const bool forgets : {true, false}) {
        client().clientRole.setCreateName("มะลิ");
        tap("mBtnEnterGame");
        EXPECT_TRUE(wasAskedFor("/activitycontrol102.lua"));
        // In the first round the line goes from 203 to 102 and the name is forgotten. In the
        // second it stays 102 and the name is kept.
        EXPECT_EQ(client().clientRole.getCreateName().empty(), forgets);
        call("changePassUI", "hide");
    }
}

TEST_F(Picker, ALateAreaIsBroughtIntoSight)
{
    const std::pair<int, float> offsets[] = {{401, 297 - 730}, {501, -140}, {1001, 230}};
    for (const auto& [zoneId, offset] : offsets) {
        openWithDefault(zoneId);
        EXPECT_EQ(node<TableView>("mAreaTable").contentOffset().y, offset) << zoneId;
    }
}

TEST_F(Picker, ALongHoldAddsTheDevelopersArea)
{
    openWithDefault(1001);
    const engine::Vec2 blank = node<TableView>("mAreaTable").toWorldSpace({100, 20});
    // Length and place both count: 4.5 seconds on the blank spot are too short, and 6 seconds
    // elsewhere do nothing.
    finger().hold(blank, 4.5);
    EXPECT_EQ(areaCount(), 10u);
    finger().hold({20, 400}, 6);
    EXPECT_EQ(areaCount(), 10u);
    finger().hold(blank, 6);
    tap("Develop");
    EXPECT_FALSE(shows("S1001 จันทรา"));
    play("hold Develop 6");
    EXPECT_EQ(areaCount(), 12u);
}

TEST_F(Picker, APhoneTakesANewerListWhileThePanelIsOpen)
{
    options.facts.platform = native::Platform::Android;
    openWithDefault(101);
    std::string newer = manyLines(102, service.address());
    newer.replace(newer.find("S101"), 4, "N101");
    service.answerWith(200, newer);
    call("selectSvrUI", "init");
    waitFor("mSvrTable/N101 จันทรา");
}

TEST_F(Picker, WithoutAnyLineTheWayInOpensThePanel)
{
    options.sconFile.clear();
    launchToSelection();
    call("loginUI", "hide");
    EXPECT_EQ(captionOf("mTxtSelectedSvr"), "");
    tap("mBtnEnterGame");
    // There is no line to recommend, so this tap must leave the panel open and start no login.
    tap("onRecommendClick");
    EXPECT_TRUE(shows("mSvrTableBack"));
    EXPECT_FALSE(client().authModule.isAuthing());
    EXPECT_EQ(client().settings.getInteger("curVersion"), gate::kVersion);
}

} // namespace
