#pragma once

#include "battle/data/dice.h"
#include "protocols/codec.h"

#include <limits>

// Changes the values in a message and keeps its shape, so that the damage reaches its handler.
class Scrambler {
public:
    // `names` are numbers that mean something in the game, such as ids of rows and roles.
    Scrambler(battle::Dice& dice, std::vector<std::int64_t> names)
        : mDice(dice), mNames(std::move(names))
    {
    }

    // Changes one field in `odds`, and every field of a short record.
    template <protocols::Record T>
    void scramble(T& record, int odds = 3)
    {
        protocols::forEachField(record, [&](std::string_view, auto& field) {
            if (T::kFieldNames.size() <= 2 || oneIn(odds))
                this->scramble(field);
        });
    }

    // For a stream that must stay mostly sound: changes one number, text or list's length in
    // `odds`, however deep it lies. The value may also be a bare number.
    template <class Value>
    void scrambleRarely(Value& value, int odds)
    {
        if constexpr (protocols::Record<Value>) {
            protocols::forEachField(
                value, [&](std::string_view, auto& field) { this->scrambleRarely(field, odds); });
        } else if constexpr (std::ranges::range<Value> && !std::same_as<Value, std::string>) {
            if (oneIn(odds))
                resize(value);
            for (auto& entry : value)
                scrambleRarely(entry, odds);
        } else if (oneIn(odds)) {
            scramble(value);
        }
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
        const auto any = Number(mDice.next() % protocols::kLargestNumber);
        const Number extremes[] = {Limits::min(), Limits::max(), most, Number(-most),
                                   Number(-1),    1000,          any};
        number = oneIn(3)   ? Number(mDice.between(0, 6))
                 : oneIn(3) ? Number(oneOf(mNames))
                            : oneOf(extremes);
    }

    template <class Enum>
    std::enable_if_t<std::is_enum_v<Enum>> scramble(Enum& member)
    {
        int number = mDice.between(-1, 14);
        if (oneIn(3))
            scramble(number);
        member = Enum(number);
    }

    void scramble(std::string& text)
    {
        const std::string texts[] = {
            "", "%s%n{}", "<", "\n\n", "ก้้้้้้", std::string(2000, 'W'), {"\xFF\0\xE0", 3}};
        text = oneOf(texts);
    }

    template <class Entry>
    void scramble(std::vector<Entry>& list)
    {
        if (list.empty() || oneIn(2))
            resize(list);
        for (Entry& entry : list)
            if (oneIn(2))
                scramble(entry);
    }

    template <class Entry>
    void resize(std::vector<Entry>& list)
    {
        const Entry filler = list.empty() || oneIn(2) ? Entry() : list.back();
        list.resize(mDice.between(0, 12), filler);
    }

    battle::Dice& mDice;
    std::vector<std::int64_t> mNames;
};
