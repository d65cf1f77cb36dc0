#pragma once

#include <cstdint>
#include <random>
#include <span>
#include <string>

namespace cfg {
class Config;
class Name;
class Row;
} // namespace cfg
namespace role {
class ClientRole;
}

namespace ui {

// Small services that several features need: texts with numbers, the server's clock, names, items.
class Util {
public:
    Util(const cfg::Config& config, const role::ClientRole& clientRole);

    // Fills each "%d" or "%s" with the next value, of whatever kind. Other percent signs, and
    // placeholders for which no value is left, stay as they are.
    template <class... Values>
    static std::string format(std::string_view text, const Values&... values)
    {
        return fill(text, std::initializer_list<std::string>{toText(values)...});
    }

    // "1,284,500", as players read every number but those of a running fight and on the arena
    // screen's bar.
    static std::string grouped(std::integral auto number)
    {
        return grouped(std::to_string(number));
    }
    static std::string grouped(std::string digits);

    // "01:24:10"; a time that is over reads "00:00:00".
    static std::string getFormatTimeFromSecs(std::int64_t seconds);

    // Seconds since 1970. With `local`, reading them as UTC gives the server's day and hour.
    std::int64_t getServerTime(bool local = false) const;

    // A surname and a given name from `crandname`, drawn anew at every call.
    std::string genRandName();

    // The row of any item; null when there is none.
    const cfg::Row* findItemDataById(int id) const;

private:
    static std::string toText(std::string_view text) { return std::string(text); }
    static std::string toText(std::integral auto number) { return grouped(number); }
    static std::string fill(std::string_view text, std::span<const std::string> values);

    std::string_view drawWord(cfg::Name column);

    const cfg::Config& mConfig;
    const role::ClientRole& mClientRole;
    std::minstd_rand mChance{std::random_device()()};
};

} // namespace ui
