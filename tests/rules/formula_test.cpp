/*
 * Checks how a formula text is parsed, evaluated against a set of parameters and kept in a
 * FormulaCache. A text that cannot be parsed or has no value gives an empty optional. To show that
 * evaluation needs no heap memory, the global operator new is replaced by one that counts its
 * calls, and the last test compares the count before and after.
 */
#include "battle/data/formula.h"

#include <cstdlib>

#include <gtest/gtest.h>

#include "base/log.h"

namespace {

// Each thread has its own count, so allocations made elsewhere cannot disturb a comparison.
thread_local int allocations = 0;

} // namespace

// Counts for the whole test program. Out of line, or g++ takes the pair for a mismatch.
[[gnu::noinline]] void* operator new(std::size_t size)
{
    // The standard operator new[] ends up here too, so arrays are counted as well.
    ++allocations;
    return std::malloc(size);
}

[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept
{
    // Passes through the counting form, so that each request counts once.
    return operator new(size);
}

[[gnu::noinline]] void operator delete(void* memory) noexcept
{
    // The memory comes from malloc, so both forms of delete must hand it to free.
    std::free(memory);
}

[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}

namespace battle {
namespace {

FormulaParams someParams()
{
    FormulaParams params;
    params.set(Param::tenacity, 1200);
    params.set(Param::defence, 100.5);
    // Values of the opponent are read by names ending in T: 4000-(deDefenceT-defence)*5 is
    // 4000-(300-100.5)*5, or 3002.5.
    params.setOpponent(Param::deDefence, 300);
    params.setOpponent(Param::critical, 1700);
    return params;
}

TEST(Formula, GivesTheValueOrNothing)
{
    // Operators of the same rank work from left to right, so 10-4-3 is 3. A minus may be repeated
    // in front of a value, but a leading plus is refused. The 100000 brackets must be refused
    // before they use up the stack.
    const std::pair<std::string, std::optional<double>> cases[] = {
        {"3000-tenacity", 1800},
        {" 3000 -\ttenacity ", 1800},
        {"10000-tenacity*3", 6400},
        {"4000-(deDefenceT-defence)*5", 3002.5},
        {"8000-criticalT*5", -500},
        {"-2000", -2000},
        {"5/2", 2.5},
        {"2*-3", -6},
        {"--2", 2},
        {"10-4-3", 3},
        {"24/4/2", 3},
        {".5+5.", 5.5},
        {"", {}},
        {"3000-", {}},
        {"(1", {}},
        {"1)", {}},
        {"3tenacity", {}},
        {"+1", {}},
        {"de_fence", {}},
        {"1.2.3", {}},
        {".", {}},
        {"1e3", {}},
        {"1 2", {}},
        {"hp", {}},   // not in this table
        {"luck", {}}, // in no table
        {"1/0", {}},
        {std::string(100000, '('), {}},
    };
    const LogCapture log;
    FormulaCache cache;
    for (const auto& [text, value] : cases)
        EXPECT_EQ(cache.executeFormula(text, someParams()), value) << text.substr(0, 40);
}

TEST(Formula, TheDeepestNestingFitsTheStack)
{
    std::string text = "1+1*1";
    // The text starts at 2 and each level adds 1, which makes 32 after 30 levels.
    for (int depth = 1; depth <= 30; ++depth)
        text = "1+1*(" + text + ")";
    EXPECT_EQ(Formula(text).evaluate({}), 32);
}

TEST(Formula, ABadTextIsLoggedOnce)
{
    const LogCapture log;
    FormulaCache cache;
    // The same address shows that the failed parse is cached as well, which is why it is logged
    // once.
    EXPECT_EQ(&cache.parseFormula("3000-"), &cache.parseFormula("3000-"));
    EXPECT_EQ(log.problems().size(), 1u);
    EXPECT_TRUE(log.contains("3000- parse error"));
}

TEST(Formula, EvaluationAllocatesNothing)
{
    FormulaCache cache;
    const int before = allocations;
    cache.parseFormula("4000-(deDefenceT-defence)*5");
    const int afterParsing = allocations;
    // The parameters are built between the two counts, so they must not allocate either.
    const auto value = cache.executeFormula("4000-(deDefenceT-defence)*5", someParams());
    EXPECT_EQ(allocations, afterParsing);
    // Shows that the counter works, since parsing did allocate.
    EXPECT_GT(afterParsing, before);
    EXPECT_EQ(value, 3002.5);
}

} // namespace
} // namespace battle
