/*
 * Runs rules and links over the real tables and turns the rows that break them into test failures.
 * The failures are not fatal, so one run lists the broken rows together instead of stopping at the
 * first. The rule makers return lambdas that copy string views but not the text behind them, so
 * the names passed in must outlive the rule, as literals do.
 */
#include "table_rules.h"

#include "base/log.h"
#include "base/strings.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

// The rows of a parent table can include those of its children. These carry another schema object,
// so comparing addresses is enough to leave them out. The check for emptiness matters because a
// loop over no rows would let any rule pass.
std::vector<const cfg::Row*> ownRows(std::string_view name)
{
    const cfg::Table& table = gameConfig()[cfg::Name(name)];
    std::vector<const cfg::Row*> rows;
    std::ranges::copy_if(table.rows(), std::back_inserter(rows),
                         [&](const cfg::Row* row) { return &row->schema() == &table.schema(); });
    EXPECT_FALSE(rows.empty()) << name << " has no rows to check";
    return rows;
}

// The kind of the column decides how ids are read. For "superSkill.skillId" the call repeats
// itself on the filled records of superSkill with the plain name skillId.
std::vector<int> idsIn(const cfg::Record& record, std::string_view path)
{
    const auto names = split(path, '.');
    const cfg::Name column(names[0]);
    // Without this a misspelt column would look like one without ids, and its link would pass
    // unchecked.
    if (!record.has(column)) {
        ADD_FAILURE() << record.schema().file() << " has no column " << names[0];
        return {};
    }
    const cfg::Kind kind = record.schema().columns()[record.schema().find(column)].kind;
    if (kind == cfg::Kind::Numbers)
        return record.filledNumbers(column);
    // A single 0 means that nothing is named, so it gives an empty list and no failure.
    if (kind != cfg::Kind::Records)
        return record.number(column) ? std::vector{record.number(column)} : std::vector<int>();

    std::vector<int> ids;
    for (const cfg::Record* entry : record.filledRecords(column))
        std::ranges::copy(idsIn(*entry, names.back()), std::back_inserter(ids));
    return ids;
}

} // namespace

Rule rising(std::string_view table, std::string_view column)
{
    // A row without a neighbour one id lower passes, and so do equal values.
    return {table, std::string(column) + " is at least that of the row before",
            [=](const cfg::Row& row) {
                const cfg::Row* before = rowOf(table, row.id() - 1);
                return !before ||
                       before->number(cfg::Name(column)) <= row.number(cfg::Name(column));
            }};
}

Rule numberedFrom(std::string_view table, int first)
{
    return {table, "the ids count up from " + std::to_string(first),
            [=](const cfg::Row& row) { return row.id() == first || rowOf(table, row.id() - 1); }};
}

Rule worded(std::string_view table, std::string_view column)
{
    return {table, std::string(column) + " holds a text",
            [=](const cfg::Row& row) { return !row.text(cfg::Name(column)).empty(); }};
}

// Gives null for an id that the table does not hold; callers test for it before they read.
const cfg::Row* rowOf(std::string_view table, int id)
{
    return gameConfig()[cfg::Name(table)].row(id);
}

int totalOf(const cfg::Row& row, cfg::Name list, cfg::Name field)
{
    int total = 0;
    for (const cfg::Record& entry : row.records(list))
        total += entry.number(field);
    return total;
}

void expectRules(const std::vector<Rule>& rules)
{
    // A column that is not there reads as 0, which many a rule allows.
    const LogCapture log;
    for (const Rule& rule : rules)
        for (const cfg::Row* row : ownRows(rule.table))
            if (!rule.holds(*row))
                ADD_FAILURE() << row->where() << ": row " << row->id() << " breaks: " << rule.says;
    // Compared once after the loops, so a complaint about a column is reported for the whole call
    // and not for a single row.
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

void expectLinks(const std::vector<Link>& links)
{
    for (const Link& link : links) {
        const cfg::Table& target = gameConfig()[cfg::Name(link.target)];
        for (const cfg::Row* row : ownRows(link.table))
            for (int id : idsIn(*row, link.column)) {
                // Both ends belong to the range: an excuse from 5 to 5 covers the id 5.
                const bool isExcused = std::ranges::any_of(link.excused, [&](const Excuse& excuse) {
                    return id >= excuse.first && id <= excuse.last;
                });
                if (!target.row(id) && !isExcused)
                    ADD_FAILURE() << row->where() << ": " << link.column << " names " << id
                                  << ", which " << link.target << " does not hold";
            }
    }
}
