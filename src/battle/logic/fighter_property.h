#pragma once

#include <algorithm>

#include "battle/data/constants.h"

namespace battle {

// What the effects that a fighter holds add to one of its stats.
struct Modifier {
    double addValue = 0;
    double addPercent = 0; // 1 is +100 %

    void changeAddValue(double value) { addValue += value; }
    void changeAddPercent(double partsPer10000) { addPercent += partsPer10000 / 10000; }

    double exact(double base) const { return base * (1 + addPercent) + addValue; }
    // `base` is a whole number, so without a percentage there is nothing to round.
    double floored(double base) const
    {
        return (addPercent == 0 ? base : std::floor(base * (1 + addPercent))) + addValue;
    }
};

// The numbers of a fighter. Only hp, mp and sp change in place; every other change is a modifier.
struct FighterProperty {
    Id fighterId = 0;
    double modelLevel = 0;

    double hp = 0;
    double hpMax = 0;
    double mp = 0;
    double mpMax = 0;
    double sp = 0;
    double spMax = 0;
    double velocity = 0;
    double attackLow = 0;
    double attackHigh = 0;
    double defence = 0;
    double deDefence = 0;
    double hit = 0;
    double evade = 0;
    double critical = 0;
    double tenacity = 0;

    Modifier velocityModifier;
    Modifier attackModifier;
    Modifier defenceModifier;
    Modifier hitModifier;
    Modifier evadeModifier;
    Modifier criticalModifier;
    Modifier tenacityModifier;
    double velocityDescendByAttack = 0; // the price of attacking several rounds in a row
    // On skill damage taken; the percentages are in parts per 10000.
    double damageAddValue = 0;
    double damageAddPercent = 0;
    double damageDeValue = 0;
    double damageDePercent = 0;
    double mpCostRate = 1;
    double spAddRate = 1;

    int manualGlobalCd = 0;
    double lastSkillDamage = 0;

    double getBaseVelocity() const { return std::max(velocityModifier.floored(velocity), 0.0); }
    double getVelocity() const
    {
        return std::max(velocityModifier.floored(velocity) - velocityDescendByAttack, 0.0);
    }
    double getDefence() const { return defenceModifier.exact(defence); }
    double getHit() const { return hitModifier.floored(hit); }
    double getEvade() const { return evadeModifier.floored(evade); }
    double getCritical() const { return criticalModifier.floored(critical); }
    double getTenacity() const { return tenacityModifier.floored(tenacity); }
    double modifyDamageTaken(double damage) const
    {
        return damage * (1 + (damageAddPercent - damageDePercent) / 10000) + damageAddValue -
               damageDeValue;
    }

    void changeDamageAddValue(double value) { damageAddValue += value; } // no effect calls it
    void changeDamageAddPercent(double partsPer10000) { damageAddPercent += partsPer10000; }

    void changeMp(double delta) { mp = holdWithin(mp + delta, mpMax); }
    void changeSp(double delta) { sp = holdWithin(sp + delta, spMax); }
    // Answers the gain at the fighter's rate, which is what records carry, whether it fits or not.
    double gainSp(int amount)
    {
        const double gain = std::floor(amount * spAddRate);
        changeSp(gain);
        return gain;
    }
};

} // namespace battle
