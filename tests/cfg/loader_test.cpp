/*
 * Tests the reader of the tables on small folders, and at the end on the real tables. Tables
 * writes files that belong together: tables.tsv lists the others, cpack is a child of cbase, and
 * cgift describes the records in cells of cpack. The tests build a Config from that folder and
 * look up rows, or first overwrite one file to damage it. Faults in the files are gathered in
 * mistakes(), while requests for what is not there go to the log.
 */
#include "base/log.h"
#include "support/files/game_config.h"
#include "support/files/temp_folder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A parent, its child with every kind of column, and a record schema.
struct Tables : TempFolder {
    Tables()
    {
        write("tables.tsv", "name\tparents\tholds\ntext\ttext\ttext\n"
                            "cpack\tcbase\tpacks\ncbase\t\teverything\ncgift\t\trecord\n");
        write("cbase.tsv", "id\tname\nint\ttext\n7\t0\n");
        write("cgift.tsv", "itemId\tnote\nint\ttext\n");
        // In the cell of gifts a semicolon parts records and a comma their values, unless a
        // backslash stands in front. It holds a record of 1 and "a,b;", an empty one, and one of
        // 2.
        write("cpack.tsv", "id\tname\topen\tcurve\tids\tdays\tgifts\n"
                           "int\ttext\tbool\tint[4]\tint[]\tbool[3]\tcgift[4]\n"
                           "20\tกล่อง\\nทอง\\\\\ttrue\t0,5,,7\t3,4\t,true\t1,a\\,b\\;;;2\n"
                           "11\t\t\t\t\t\t\n");
    }
};

TEST(Loader, ReadsValuesListsAndRecordsByName)
{
    const cfg::Config config(Tables().path());
    ASSERT_THAT(config.mistakes(), IsEmpty());

    const cfg::Row& pack = *config["cpack"].row(20);
    EXPECT_EQ(pack.text("name"), "กล่อง\nทอง\\");
    EXPECT_TRUE(pack.flag("open"));
    // Both the stored 0 and the empty value are left out, whereas numberAt counts them and starts
    // at 1.
    EXPECT_THAT(pack.filledNumbers("curve"), ElementsAre(5, 7));
    EXPECT_EQ(pack.numberAt("curve", 1), 0);
    EXPECT_EQ(pack.numberAt("curve", 4), 7);
    EXPECT_EQ(pack.numbers("ids").size(), 2u);
    EXPECT_TRUE(std::ranges::equal(pack.flags("days"), std::array{false, true, false}));

    const auto gifts = pack.filledRecords("gifts");
    ASSERT_EQ(gifts.size(), 2u);
    EXPECT_EQ(gifts[0]->text("note"), "a,b;");
    // Filled records point into the full list: the second of them is slot 2, as slot 1 is empty.
    EXPECT_EQ(gifts[1], &pack.records("gifts")[2]);

    const cfg::Row& blank = *config["cpack"].row(11);
    // A list with a size is padded to it even for an empty cell; one without has just the values
    // of the cell.
    EXPECT_EQ(blank.records("gifts").size(), 4u);
    EXPECT_EQ(blank.numbers("curve").size(), 4u);
    EXPECT_TRUE(blank.numbers("ids").empty());
}

TEST(Loader, WhatIsNotThereReadsAsAbsent)
{
    const LogCapture log;
    const cfg::Config config(Tables().path());
    const cfg::Row& pack = *config["cpack"].row(20);

    // Row 7 belongs to cbase, and a child does not see the rows of its parent.
    EXPECT_EQ(config["cpack"].row(7), nullptr);
    EXPECT_EQ(config["cnothing"].row(7), nullptr);
    EXPECT_EQ(config["cgift"].highestId(), 0);
    EXPECT_FALSE(pack.has("Name"));
    EXPECT_EQ(pack.number("name"), 0);
    EXPECT_EQ(pack.numberAt("curve", 0), std::nullopt);
    EXPECT_EQ(pack.numberAt("curve", 5), std::nullopt);
    EXPECT_EQ(config["cbase"].row(7)->text("name"), "");
    EXPECT_EQ(config["cbase"].row(7)->storedText("name"), "0");

    // Each mistake is reported once; a column that only a related table has is none.
    EXPECT_EQ(pack.number("name"), 0);
    EXPECT_EQ(pack.number("Name"), 0);
    EXPECT_TRUE(config["cbase"].row(7)->numbers("curve").empty());
    // The matcher wants exactly these three in this order, so has() and the repeated read of name
    // must add nothing.
    EXPECT_THAT(
        log.problems(),
        ElementsAre(HasSubstr("no table cnothing"),
                    HasSubstr("cpack.tsv: the column name is a text, but is read as a number"),
                    HasSubstr("cpack.tsv: there is no column Name")));
}

TEST(Loader, AParentHoldsTheVeryRowsOfItsChildren)
{
    const cfg::Config config(Tables().path());
    const cfg::Table& parent = config["cbase"];

    EXPECT_EQ(parent.row(20), config["cpack"].row(20));
    EXPECT_EQ(parent.highestId(), 20);
    // Rows are sorted by id across the tables, 7, 11, 20, although cpack.tsv has 20 before 11.
    EXPECT_EQ(parent.rows()[1]->id(), 11);
}

TEST(Loader, NamesFileLineAndColumnOfAMistake)
{
    // Reports count lines and cells from 1. 4000000000 does not fit a 32-bit int, and \xE0\xB8
    // lacks the third byte of its character. An id that parent and child both have is reported at
    // the child.
    const struct {
        const char* file;
        const char* content;
        const char* report;
    } cases[] = {
        {"cpack.tsv", "id\tn\nint\tint\n1\t2\n2\t3x\n", "cpack.tsv:4:2: n: '3x'"},
        {"cpack.tsv", "id\tn\nint\tint\n1\t4000000000\n", "cpack.tsv:3:2:"},
        {"cpack.tsv", "id\tn\nint\tbool\n1\tyes\n", "cpack.tsv:3:2:"},
        {"cpack.tsv", "id\tn\nint\ttext\n1\ta\\\n", "cpack.tsv:3:2:"},
        {"cpack.tsv", "id\tn\nint\ttext\n1\t\xE0\xB8\n", "cpack.tsv:3:2:"},
        {"cpack.tsv", "id\tn\nint\tint[2]\n1\t1,2,3\n", "cpack.tsv:3:2:"},
        {"cpack.tsv", "id\tn\nint\tcgift[]\n1\t1,a,b\n", "cpack.tsv:3:2:"},
        {"cpack.tsv", "id\tn\nint\tint\n1\n", "cpack.tsv:3:2: 1 cells for 2"},
        {"cpack.tsv", "id\tn\nint\tfloat\n", "cpack.tsv:2:2:"},
        {"cpack.tsv", "id\tn\nint\tcpack[2]\n", "cpack.tsv:2:2:"},
        {"cpack.tsv", "id\tn\nint\tclost[2]\n", "cpack.tsv:2:2:"},
        {"cpack.tsv", "id\tid\nint\tint\n", "cpack.tsv:1:2:"},
        {"cpack.tsv", "n\nint\n1\n", "cpack.tsv:1:1:"},
        {"cpack.tsv", "", "cpack.tsv:1:1:"},
        {"cbase.tsv", "id\nint\n1\n1\n", "cbase.tsv:4:1:"},
        {"cbase.tsv", "id\nint\n20\n", "cpack.tsv:3:1: cbase has id 20 already"},
        {"cpack.tsv", "id\tn\nint\tint\n1\t2\n2\t3", "cpack.tsv:4:1: the last line has no end"},
        {"tables.tsv", "name\ntext\ncbase\ncbase\ncpack\n", "tables.tsv:4:1:"},
        {"tables.tsv", "name\tparents\ntext\ttext\ncpack\tclost\ncbase\n", "tables.tsv:3:2:"},
        {"tables.tsv", "name\ntext\ncpack\ncba", "tables.tsv:4:1: the last line has no end"},
        {"tables.tsv", "name\ntext\ncpack\n", "tables.tsv:1:1: cbase.tsv is not listed"},
    };
    for (const auto& damaged : cases) {
        // A new folder for each case keeps its damage from the next. The matcher wants exactly one
        // report, so a fault must not draw further messages after it.
        const Tables folder;
        folder.write(damaged.file, damaged.content);
        EXPECT_THAT(cfg::Config(folder.path()).mistakes(), ElementsAre(HasSubstr(damaged.report)))
            << damaged.content;
    }
}

TEST(Tables, AllFilesAreListedAndWellFormed)
{
    EXPECT_THAT(gameConfig().mistakes(), IsEmpty());
}

} // namespace
