/*
 * Checks that what one Settings object stores can be read by another from the same file, and that
 * damaged files and failed writes do no further harm. A setter answers whether the write
 * succeeded, but the value is kept in memory either way.
 */
#include "base/log.h"
#include "native/settings.h"
#include "support/files/temp_folder.h"

#include <gtest/gtest.h>

namespace fs = std::filesystem;
using native::Settings;

TEST(Settings, OutliveTheRunInOneFileThatOnlyTheUserReads)
{
    const TempFolder folder;
    // The folder "new" does not exist yet; the first write has to create it.
    const fs::path file = folder.path() / "new" / "settings.json";
    Settings first(file);
    EXPECT_TRUE(first.setText("user_name", "ผู้มาเยือน \"1\"\n"));
    EXPECT_TRUE(first.setInteger("last_line", 6));
    // This byte is not valid UTF-8, yet it must not make the write fail.
    EXPECT_TRUE(first.setText("typed", "\xff"));

    const Settings second(file);
    EXPECT_EQ(second.getText("user_name"), "ผู้มาเยือน \"1\"\n");
    EXPECT_EQ(second.getInteger("last_line"), 6);
    // A value of the other type reads as empty, like a missing one.
    EXPECT_EQ(second.getText("last_line"), "");
    EXPECT_EQ(second.getInteger("unset"), 0);
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    // No temporary file may stay behind beside the settings.
    EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);
}

TEST(Settings, SurviveADamagedFileAndAFailedWrite)
{
    const TempFolder folder;
    const LogCapture log;
    EXPECT_EQ(Settings(folder.write("cut.json", R"({"last_line": 6, "us)")).getInteger("last_line"),
              0);

    const fs::path obstacle = folder.write("obstacle", "");
    // A plain file stands where the folder should be, so the write must fail until it is removed.
    Settings settings(obstacle / "settings.json");
    EXPECT_FALSE(settings.setText("user_token", "secret"));
    EXPECT_EQ(settings.getText("user_token"), "secret");
    // One for the cut file and one for the failed write.
    EXPECT_EQ(log.problems().size(), 2u);
    EXPECT_FALSE(log.contains("secret"));

    fs::remove(obstacle);
    EXPECT_TRUE(settings.setText("user_token", "secret"));
    EXPECT_EQ(Settings(obstacle / "settings.json").getText("user_token"), "secret");
}
