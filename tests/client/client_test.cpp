/*
 * Tests the client as a whole: it loads the layout documents, refuses malformed tables and
 * senseless command lines, and gives up without a display. The first tests work on a Client inside
 * the test process, while the last one starts the built program through the shell. Captured logs
 * matter as much as return values, because a complaint may be all that tells of a fault.
 */
#include "base/log.h"
#include "client/client.h"
#include "support/stage/stage.h"

#include <gmock/gmock.h>

using namespace client;

namespace {

Options gameOptions()
{
    return {.tableFolder = NIMBREL_SOURCE_DIR "/cfg", .resourceFolders = gameResourceFolders()};
}

// The pictures land in pictures/documents/, each after its auto-play timeline has had its time.
TEST(Client, LoadsEveryDocumentWithoutAComplaint)
{
    Client client(gameOptions());
    engine::Director& director = client.director;
    engine::Finger finger(director, pictureFolder() / "documents");
    const auto paths = director.resources().list("ui/ccb", ".ccbi");
    // With no paths the loop would not run and the test would pass without loading anything.
    ASSERT_FALSE(paths.empty());

    for (const std::filesystem::path path : paths) {
        // A new capture for each document, so that a complaint is charged to the document that
        // caused it.
        const LogCapture log;
        director.replaceScene(director.make<engine::Scene>());
        // Document names are relative to the ui folder: ui/ccb/a.ccbi is loaded as ccb/a.ccbi. The
        // fresh scene keeps the previous document out of the picture.
        director.runningScene()
            .addChild(client.documents.load(path.lexically_relative("ui").string(), nullptr))
            .centreInWindow();
        finger.wait(3);
        EXPECT_TRUE(finger.picture(path.stem().string())) << finger.failure();
        EXPECT_THAT(log.problems(), testing::IsEmpty()) << path;
    }
}

TEST(Client, DoesNotStartOnMalformedTables)
{
    const TempFolder tables;
    tables.write("tables.tsv", "nonsense");
    Options options = gameOptions();
    options.tableFolder = tables.path();
    // Set up before the client is built, so a complaint from the constructor is caught as well as
    // one from start().
    const LogCapture log;
    EXPECT_FALSE(Client(options).start());
    EXPECT_TRUE(log.contains("tables.tsv"));
}

TEST(Client, TakesOnlyCommandLinesThatMakeSense)
{
    using Words = std::vector<std::string>;
    const auto options =
        parseCommandLine(Words{"--size", "800x600", "--software", "--data", "d"}, {});
    // Ends the test here, since the next lines read through the result.
    ASSERT_TRUE(options);
    EXPECT_EQ(
        std::tuple(options->width, options->height, options->softwareOnly, options->dataFolder),
        std::tuple(800, 600, true, "d"));
    // In turn: an option without its value, a size without a height, a width of 0, and a word that
    // is no option.
    for (const Words& words :
         {Words{"--data"}, Words{"--size", "800"}, Words{"--size", "0x9"}, Words{"play"}})
        EXPECT_FALSE(parseCommandLine(words, {})) << words.back();
}

// A save may be a player's own, so nothing plays in it unasked.
TEST(Client, EndsWithoutADisplayAndLeavesTheSaveAlone)
{
    const TempFolder save;
    // The display named here does not exist, and the x11 driver leaves SDL no other to turn to.
    // The result is that of std::system, where 0 means success.
    const auto play = [&](const char* options) {
        return std::system(fmt::format("SDL_VIDEODRIVER=x11 DISPLAY=:none " NIMBREL_BUILD_DIR
                                       "/bin/nimbrel --data {} {} 2>&1",
                                       save.path().string(), options)
                               .c_str());
    };
    EXPECT_NE(play("--check"), 0);
    EXPECT_NE(play(""), 0);
    // The same check passes once no display is needed, which shows that the missing display was
    // what made the first call fail.
    EXPECT_EQ(play("--check --headless"), 0);
    // Looked at after the three runs, so it covers the failed starts as well as the good one.
    EXPECT_TRUE(std::filesystem::is_empty(save.path()));
}

} // namespace
