#pragma once

#include "support/files/game_config.h"

#include <functional>

// What must hold for the real tables. A failure names the file and the line of the row.

struct Rule {
    std::string_view table;
    std::string says;
    std::function<bool(const cfg::Row&)> holds;
};

// Ids that a column may name although no table holds them.
struct Excuse {
    int first;
    int last;
    std::string_view reason;
};

// Every id but 0 in `column` is a row of `target`. The column is a number, a list of numbers, or
// "list.field" for a field of the records in a list.
struct Link {
    std::string_view table;
    std::string_view column;
    std::string_view target;
    std::vector<Excuse> excused = {};
};

// A column never falls from one id to the next.
Rule rising(std::string_view table, std::string_view column);

// The ids count up from `first`: readers compute them.
Rule numberedFrom(std::string_view table, int first);

// A text column is never empty.
Rule worded(std::string_view table, std::string_view column);

const cfg::Row* rowOf(std::string_view table, int id);

// The sum of one field over the records of a list.
int totalOf(const cfg::Row& row, cfg::Name list, cfg::Name field);

// Both look at a table's own rows, not at those that a parent holds of its children.
void expectRules(const std::vector<Rule>& rules);
void expectLinks(const std::vector<Link>& links);
