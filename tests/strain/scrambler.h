#pragma once

#include "battle/data/dice.h"
#include "protocols/codec.h"

#include <limits>

// Changes some fields of a message. It stays decodable, so the damage reaches its handler.
class Scrambler {
public:
    // `names` are numbers that mean something in the game, such as ids of rows and roles.
    Scrambler(battle::Dice& dice, std::vector<std::int64_t> names)
        : mDice(dice), mNames(std::move(names))
    {
    }

    template <protocols::Record T>
    void scramble(T& record)
    {
        protocols::forEachField(record, [this](std::string_view, auto& field) {
            if (oneIn(T::kFieldNames.size() > 2 ? 3 : 1))
                scramble(field);
        });
    }

private:
    bool oneIn(int count) { return mDice.between(1, count) == 1; }

    template <class List>
    auto oneOf(const List& list)
    {
        return list[mDice.between(0, int(std::size(list)) - 1)];
    }

    void scramble(bool& flag) { flag = !flag; }

    template <std::integral Number>
    void scramble(Number& number)
    {
        using Limits = std::numeric_limits<Number>;
        const auto most = Number(std::min<std::uint64_t>(Limits::max(), protocols::kLargestNumber));
        const Number extremes[] = {Limits::min(), Limits::max(), most,
                                   Number(-most), Number(-1),    1000};
        number = oneIn(2)   ? Number(mDice.between(0, 6))
                 : oneIn(2) ? Number(oneOf(mNames))
                            : oneOf(extremes);
    }

    template <class Enum>
    std::enable_if_t<std::is_enum_v<Enum>> scramble(Enum& member)
    {
        member = Enum(mDice.between(-1, 14));
    }

    void scramble(std::string& text)
    {
        const std::string texts[] = {"", "%s%n{}", "<", "\n\n", "ก้้้้้้", std::string(2000, 'W')};
        text = oneOf(texts);
    }

    template <class Entry>
    void scramble(std::vector<Entry>& list)
    {
        if (list.empty() || oneIn(2))
            list.resize(mDice.between(0, 7), list.empty() ? Entry() : list.back());
        for (Entry& entry : list)
            if (oneIn(2))
                scramble(entry);
    }

    battle::Dice& mDice;
    std::vector<std::int64_t> mNames;
};
