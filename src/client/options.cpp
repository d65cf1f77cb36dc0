#include "client/options.h"

#include "base/strings.h"

#include <fmt/core.h>

#include <algorithm>

namespace client {
namespace {

struct Option {
    std::string_view name;
    // Empty for a switch.
    std::string_view valueName;
    std::string_view meaning;
    bool (*apply)(Options&, const std::string& value);
};

template <auto Field>
bool setText(Options& options, const std::string& value)
{
    options.*Field = value;
    return true;
}

template <bool Options::* Field>
bool switchOn(Options& options, const std::string&)
{
    return options.*Field = true;
}

bool setSize(Options& options, const std::string& value)
{
    constexpr int kLargest = 8192;
    const auto sides = split(value, 'x');
    options.width = parseNumber(sides.front()).value_or(0);
    options.height = parseNumber(sides.back()).value_or(0);
    const auto [least, most] = std::minmax(options.width, options.height);
    return sides.size() == 2 && least > 0 && most <= kLargest;
}

constexpr Option kOptions[] = {
    {"--data", "DIR", "where the settings are kept", setText<&Options::dataFolder>},
    {"--scon", "FILE", "the server list to start with", setText<&Options::sconFile>},
    {"--gate-key", "FILE", "the public key of its gates", setText<&Options::gateKeyFile>},
    {"--size", "WxH", "the window in pixels", setSize},
    {"--software", "", "paint without the graphics card", switchOn<&Options::softwareOnly>},
    {"--verbose", "", "also log the trace lines", switchOn<&Options::verbose>},
    {"--headless", "", "no window: play a script and end", switchOn<&Options::headless>},
    {"--check", "", "only say whether it can be played here", switchOn<&Options::checkOnly>},
    {"--script", "FILE", "let a scripted finger play, then end", setText<&Options::script>},
    {"--pictures", "DIR", "where the script leaves its pictures", setText<&Options::pictureFolder>},
};

} // namespace

std::optional<Options> parseCommandLine(std::span<const std::string> words, Options options)
{
    for (auto word = words.begin(); word != words.end(); ++word) {
        const Option* option = std::ranges::find(kOptions, *word, &Option::name);
        if (option == std::end(kOptions))
            return std::nullopt;
        if (!option->valueName.empty() && ++word == words.end())
            return std::nullopt;
        if (!option->apply(options, *word))
            return std::nullopt;
    }
    return options;
}

std::string usage()
{
    std::string text = "usage: nimbrel [option...]\n";
    for (const Option& option : kOptions)
        text += fmt::format("  {:<20}{}\n", fmt::format("{} {}", option.name, option.valueName),
                            option.meaning);
    return text;
}

} // namespace client
