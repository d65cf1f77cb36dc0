/*
 * Checks the atlas's catalogues, first on small tables written for the test and then on the game's
 * own. The first test builds a config folder, lets storeData sort the entries and reads the lists
 * back; the second sets lists of chosen lengths and looks at the page count. LogCapture shows
 * whether a misfit was reported.
 */
#include "atlas/logic/atlas_component.h"
#include "base/log.h"
#include "support/files/game_config.h"
#include "support/files/temp_folder.h"

#include <gtest/gtest.h>

namespace {

using Ids = std::vector<int>;

Ids idsOf(atlas::List list)
{
    Ids ids;
    for (const cfg::Row* row : list)
        ids.push_back(row->id());
    return ids;
}

TEST(AtlasCatalogues, GroupByQualityAndBandAndLeaveOutWhatDoesNotFit)
{
    const TempFolder folder;
    std::string list = "name\tparents\tholds\ntext\ttext\ttext\n";
    // Each table is also entered in the list, so tables.tsv can be written only after the last
    // call.
    const auto table = [&](const std::string& name, const std::string& text) {
        list += name + "\t\tx\n";
        folder.write(name + ".tsv", text);
    };
    const std::string entries = "id\titemId\nint\tint\n", items = "id\tquality\nint\tint\n";
    table("citembase", items);
    table("citemcoat", items + "1\t4\n2\t7\n3\t3\n");
    table("citemequip", "id\tquality\tlevelLimit\tequipType\nint\tint\tint\tint\n"
                        "1\t4\t10\t1\n2\t4\t11\t1\n3\t4\t100\t3\n4\t4\t101\t3\n5\t3\t10\t1\n");
    table("citemfragment", items);
    table("cpictorialcoat", entries + "1\t2\n2\t99\n3\t3\n4\t1\n");
    table("cpictorialequip", entries + "1\t1\n2\t2\n3\t3\n4\t4\n5\t5\n");
    table("cpictorialfragment", entries);
    table("cpictorialprops", entries);
    folder.write("tables.tsv", list);
    const cfg::Config config(folder.path());
    ASSERT_EQ(config.mistakes(), std::vector<std::string>());

    LogCapture log;
    atlas::AtlasComponent atlas(config);
    atlas.storeData();
    // The order is that of the entries: entry 1 names item 2, and entry 4 names item 1. Quality 7
    // shares the list of quality 4.
    EXPECT_EQ(idsOf(atlas.getCoatList(4)), (Ids{2, 1}));
    EXPECT_EQ(idsOf(atlas.getCoatList(3)), Ids{3});
    // A band is named by its upper limit: level 10 is in band 10, level 11 already in band 20.
    // Level 101 fits none and is logged, while item 5, of quality 3, is left out without a
    // message.
    EXPECT_EQ(idsOf(atlas.getEquipList(1, 10)), Ids{1});
    EXPECT_EQ(idsOf(atlas.getEquipList(1, 20)), Ids{2});
    EXPECT_EQ(idsOf(atlas.getEquipList(3, 100)), Ids{3});
    EXPECT_EQ(log.problems().size(), 2u);
    EXPECT_TRUE(log.contains("no item 99") && log.contains("equip.levelLimit:101"));
}

TEST(AtlasCatalogues, CountPagesOfTwentyUpToEight)
{
    LogCapture log;
    atlas::AtlasComponent atlas(gameConfig());
    // Pages are the entries divided by 20 and rounded up, and at least 1. 161 would need a ninth:
    // it is logged, and the count stays at the 2 of the case before, so the order of the cases
    // matters.
    const std::pair<int, int> cases[] = {{0, 1}, {20, 1}, {160, 8}, {21, 2}, {161, 2}};
    for (const auto& [entries, pages] : cases) {
        atlas.setCurList(gameConfig()["citemcoat"].rows().first(entries));
        EXPECT_EQ(atlas.getMaxPage(), pages) << entries;
    }
    EXPECT_EQ(log.problems().size(), 1u);
}

} // namespace
