#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace battle {

// The values of one fighter that a formula may name; with the suffix T it names the opponent's.
enum class Param {
    hp,
    mp,
    sp,
    hpMax,
    mpMax,
    spMax,
    hit,
    evade,
    attack,
    defence,
    critical,
    tenacity,
    velocity,
    deDefence,
    modelLevel
};

// The parameter table of one evaluation. Names are resolved to slots when a text is analysed.
class FormulaParams {
public:
    static constexpr int kSideSlots = static_cast<int>(Param::modelLevel) + 1;

    void set(Param name, double value) { setSlot(static_cast<int>(name), value); }
    void setOpponent(Param name, double value)
    {
        setSlot(kSideSlots + static_cast<int>(name), value);
    }

private:
    friend class Formula;

    void setSlot(int slot, double value)
    {
        mValues[slot] = value;
        mPresent |= 1u << slot;
    }

    std::array<double, 2 * kSideSlots> mValues; // only the present slots are ever read
    std::uint32_t mPresent = 0;
};

// An arithmetic text of the tables ("3000-tenacity"), analysed once into postfix steps.
class Formula {
public:
    explicit Formula(std::string_view text);

    const std::string& text() const { return mText; }
    bool empty() const { return mText.empty(); }
    bool namesParams() const { return mNeeded != 0; }
    // Why the text is bad; empty for a good one.
    std::string_view error() const { return mError; }

    // Nothing for a bad text, a name that the table lacks, or a result that is not finite.
    // Allocates nothing and rounds nothing.
    std::optional<double> evaluate(const FormulaParams& params) const;

private:
    class Parser;

    enum class Op : std::uint8_t { Number, Name, Negate, Add, Subtract, Multiply, Divide };

    struct Step {
        Op op;
        int slot = 0;
        double number = 0;
    };

    std::string mText;
    std::string_view mError;
    std::vector<Step> mSteps;
    std::uint32_t mNeeded = 0; // one bit for each slot that the text names
};

// Keeps every text that it has seen, so each is analysed once and a bad one is logged once.
class FormulaCache {
public:
    // The formula stays where it is as long as the cache lives.
    const Formula& parseFormula(std::string_view text);
    // Not called: the rulebook's records keep their parsed formulas.
    std::optional<double> executeFormula(std::string_view text, const FormulaParams& params);

private:
    std::map<std::string, Formula, std::less<>> mFormulas;
};

} // namespace battle
