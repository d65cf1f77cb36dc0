/*
 * Checks that texts which must be shown are there, and that the colour tags in them can be read.
 * The mark-up test asks the schemas for their text columns, so a new table or column is covered
 * without a change here.
 */
#include "table_rules.h"

#include <gtest/gtest.h>

#include <regex>

namespace {

using cfg::Row;

// A label shows broken mark-up as it stands. A span may stay open: it runs to the end.
bool hasSoundMarkUp(std::string_view text)
{
    // Takes <c=FF6633FF> and <C = FF6633FF>, but no lower-case digits and no six-digit colours. It
    // is static because building a regex is slow.
    static const std::regex kTag("<[cC] ?= ?[0-9A-F]{8}>|</[cC]>");
    // The match has to begin at this very bracket; otherwise a good tag further on would excuse a
    // broken one.
    for (auto at = text.find('<'); at != text.npos; at = text.find('<', at + 1))
        if (!std::regex_search(text.begin() + at, text.end(), kTag,
                               std::regex_constants::match_continuous))
            return false;
    return true;
}

TEST(Texts, NothingThatAScreenShowsIsBlank)
{
    expectRules({
        worded("strtb", "text"),
        worded("chelp", "title"),
        worded("chelp", "text"),
        worded("ctask", "name"),
        worded("cskill", "name"),
        worded("cjjcmilitaryrank", "name"),
        worded("cautoequipskill", "tips"),
    });
}

TEST(Texts, ColourMarkUpIsWellFormedInEveryTable)
{
    // Rows of child tables are included here, so the columns come from the row's own schema and
    // not from the table's.
    for (const cfg::Table* table : gameConfig().tables())
        for (const Row* row : table->rows())
            for (const cfg::Column& column : row->schema().columns())
                EXPECT_TRUE(column.kind != cfg::Kind::Text ||
                            hasSoundMarkUp(row->text(cfg::Name(column.name))))
                    << row->where() << ": " << column.name;
}

} // namespace
