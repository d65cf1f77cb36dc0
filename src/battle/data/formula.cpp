/*
 * Turns an arithmetic text into postfix steps once, then runs those steps for each set of fighter
 * values. The parser walks the text from left to right, appends steps, notes in a bit mask which
 * slots are named, and leaves a reason if the text is bad. Evaluation first compares that mask
 * with the slots that the caller has filled, so the step loop needs no checks of its own. The
 * cache finds formulas by their exact text, so texts that differ only in blanks are separate
 * entries.
 */
#include "battle/data/formula.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "base/log.h"

namespace battle {
namespace {

// Must keep the order of `Param`: `slotOf` turns a position here into a slot, while
// `FormulaParams::set` casts the enumerator to one. A name out of place would silently read
// another value.
constexpr std::array<std::string_view, FormulaParams::kSideSlots> kParamNames = {
    "hp",     "mp",      "sp",       "hpMax",    "mpMax",    "spMax",     "hit",       "evade",
    "attack", "defence", "critical", "tenacity", "velocity", "deDefence", "modelLevel"};

// No table ever fills this slot, so a formula with an unknown name fails when it is evaluated.
constexpr int kUnknownSlot = 31;

// Bounds the parser's recursion as well as the stack below. Parentheses and unary minus both use
// up a level. Depths 0 to 30 pass, so 31 levels with two waiting values each, plus the 0 that the
// first operand pushes, make 63.
constexpr int kMaxNesting = 30;
// Each level of nesting keeps at most a sum and a product waiting.
constexpr int kStackSize = 2 * kMaxNesting + 3;

bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool isLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

// The fighter's own values take slots 0 to 14 and the opponent's 15 to 29: `attack` is 8,
// `attackT` is 8 + 15 = 23. No own name ends in a capital T, so cutting the suffix is unambiguous.
int slotOf(std::string_view name)
{
    int side = 0;
    if (name.ends_with('T')) {
        name.remove_suffix(1);
        side = FormulaParams::kSideSlots;
    }
    const auto found = std::ranges::find(kParamNames, name);
    if (found == kParamNames.end())
        return kUnknownSlot;
    return side + static_cast<int>(found - kParamNames.begin());
}

} // namespace

// Recursive descent over: expression = term {+|- term}, term = factor {*|/ factor},
// factor = -factor | number | name | (expression).
class Formula::Parser {
public:
    explicit Parser(Formula& formula) : mFormula(formula), mRest(formula.mText) {}

    void run()
    {
        if (!expression(0))
            return;
        skipBlanks();
        if (!mRest.empty())
            fail("something follows the expression");
    }

private:
    bool expression(int depth)
    {
        if (!term(depth))
            return false;
        while (const char sign = take("+-")) {
            if (!term(depth))
                return false;
            // Emitting inside the loop, after the right operand, groups from the left: 8-3-2
            // becomes 8 3 - 2 - and gives 3.
            emit({sign == '+' ? Op::Add : Op::Subtract});
        }
        return true;
    }

    bool term(int depth)
    {
        if (!factor(depth))
            return false;
        while (const char sign = take("*/")) {
            if (!factor(depth))
                return false;
            emit({sign == '*' ? Op::Multiply : Op::Divide});
        }
        return true;
    }

    bool factor(int depth)
    {
        if (depth > kMaxNesting)
            return fail("nested too deeply");
        // `take` skips blanks even when it takes nothing, so `name` and `number` start at a
        // character that is not blank.
        if (take("-"))
            return factor(depth + 1) && emit({Op::Negate});
        if (take("("))
            return expression(depth + 1) && (take(")") || fail("a parenthesis is not closed"));
        if (!mRest.empty() && isLetter(mRest.front()))
            return name();
        return number();
    }

    bool name()
    {
        const int slot = slotOf(takeWhile([](char c) { return isLetter(c) || isDigit(c); }));
        // For an unknown name this sets bit 31, which also keeps `evaluate` from using 31 as an
        // index into the 30 values.
        mFormula.mNeeded |= 1u << slot;
        return emit({.op = Op::Name, .slot = slot});
    }

    bool number()
    {
        const auto digits = takeWhile([](char c) { return isDigit(c) || c == '.'; });
        const char* end = digits.data() + digits.size();
        double value = 0;
        const auto read = std::from_chars(digits.data(), end, value, std::chars_format::fixed);
        // Stopping short of the end catches a second point: in 1.2.3 the reading ends after 1.2.
        // An empty run fails as well, which is how a missing operand is reported.
        if (read.ec != std::errc{} || read.ptr != end)
            return fail("a number, a name or a parenthesis is expected");
        return emit({.op = Op::Number, .number = value});
    }

    // The next token when it is one of these characters, else 0.
    char take(std::string_view characters)
    {
        skipBlanks();
        if (mRest.empty() || characters.find(mRest.front()) == std::string_view::npos)
            return 0;
        const char taken = mRest.front();
        mRest.remove_prefix(1);
        return taken;
    }

    std::string_view takeWhile(bool (*belongs)(char))
    {
        const std::string_view run(mRest.begin(), std::ranges::find_if_not(mRest, belongs));
        mRest.remove_prefix(run.size());
        return run;
    }

    void skipBlanks()
    {
        takeWhile([](char c) { return c == ' ' || c == '\t'; });
    }

    bool emit(Step step)
    {
        mFormula.mSteps.push_back(step);
        return true;
    }

    bool fail(std::string_view reason)
    {
        // The reasons are string literals, so the view stays valid when the formula moves into the
        // cache. Steps emitted before the failure remain, but `evaluate` looks at the error first.
        mFormula.mError = reason;
        return false;
    }

    Formula& mFormula;
    std::string_view mRest;
};

Formula::Formula(std::string_view text) : mText(text)
{
    Parser(*this).run();
}

std::optional<double> Formula::evaluate(const FormulaParams& params) const
{
    if (!mError.empty() || (mNeeded & ~params.mPresent) != 0)
        return std::nullopt;

    // The top of the stack lives in `value`, the rest in `waiting`. With tenacity 500,
    // 3000-tenacity pushes the initial 0, then 3000, and the subtraction takes 3000 back and
    // leaves 2500.
    std::array<double, kStackSize> waiting;
    std::size_t count = 0;
    double value = 0;
    for (const Step& step : mSteps) {
        switch (step.op) {
        case Op::Number:
        case Op::Name:
            waiting[count++] = value;
            value = step.op == Op::Number ? step.number : params.mValues[step.slot];
            break;
        case Op::Negate:
            value = -value;
            break;
        case Op::Add:
            value = waiting[--count] + value;
            break;
        case Op::Subtract:
            value = waiting[--count] - value;
            break;
        case Op::Multiply:
            value = waiting[--count] * value;
            break;
        case Op::Divide:
            value = waiting[--count] / value;
            break;
        }
    }
    // A division by zero gives an infinity or a NaN instead of stopping the loop, and is caught
    // here.
    if (!std::isfinite(value))
        return std::nullopt;
    return value;
}

const Formula& FormulaCache::parseFormula(std::string_view text)
{
    if (const auto known = mFormulas.find(text); known != mFormulas.end())
        return known->second;

    const Formula& formula = mFormulas.emplace(text, Formula(text)).first->second;
    // An empty cell is how a table says "no formula": it fails when used, but is no mistake.
    if (!formula.error().empty() && !formula.empty())
        logWarning("{} parse error: {}", text, formula.error());
    return formula;
}

std::optional<double> FormulaCache::executeFormula(std::string_view text,
                                                   const FormulaParams& params)
{
    return parseFormula(text).evaluate(params);
}

} // namespace battle
