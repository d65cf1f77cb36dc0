#pragma once

#include "support/files/game_config.h"

#include <functional>

// What must hold for the real tables. A failure names the file and the line of the row.

struct Rule {
    std::string_view table;
    std::string_view says;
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

// Both look at a table's own rows, not at those that a parent holds of its children.
void expectRules(const std::vector<Rule>& rules);
void expectLinks(const std::vector<Link>& links);
