// Saves frames of a computed fight on the real client as numbered pictures. The same arguments
// give the same pictures.
#include "base/program.h"
#include "base/strings.h"
#include "support/ringside/ringside.h"

#include <fmt/core.h>

#include <map>

namespace {

using Settings = std::map<std::string, int, std::less<>>;

// `from`, `until` and `every` count frames of 1/45 s from the fight's start.
const Settings kDefaults = {{"stage", 10013}, {"hero", 20001},  {"level", 10}, {"seed", 1},
                            {"width", 1136},  {"height", 768},  {"double", 0}, {"from", 0},
                            {"every", 45},    {"until", 100000}};

// Starts from the defaults, so words may come in any order, a repeated one overrides the earlier,
// and no words at all give the defaults. One bad word rejects the whole set.
std::optional<Settings> parse(std::span<char*> words)
{
    Settings settings = kDefaults;
    for (const char* word : words) {
        const auto sides = split(word, '=');
        const auto setting = settings.find(sides[0]);
        const auto value = sides.size() == 2 ? parseNumber(sides[1]) : std::nullopt;
        // The comparison yields the lowest allowed value: 1 for `every`, which later divides the
        // frame number, and 0 for the rest. `value` is read only once it is known to be there.
        if (setting == settings.end() || !value || *value < (sides[0] == "every"))
            return std::nullopt;
        setting->second = *value;
    }
    return settings;
}

// Takes a copy because the map's `operator[]` does not work on a const map.
void film(Settings settings, const std::filesystem::path& folder)
{
    Ringside ringside(settings["width"], settings["height"]);
    ringside.start({.stageId = settings["stage"],
                    .cardId = settings["hero"],
                    .playerLevel = settings["level"],
                    .seed = std::uint64_t(settings["seed"])});
    if (settings["double"])
        ringside.finger().tap("mBtnDouble");
    // `until` is exclusive, and the result screen ends the loop sooner.
    for (int frame = 0; frame < settings["until"] && !ringside.showsResult(); ++frame) {
        ringside.stepServer();
        ringside.stepClient();
        // Skipped frames have still been stepped, as later ones build on them. Multiples count
        // from frame 0, not from `from`: with from=50 and every=45 the first picture is frame 90.
        if (frame < settings["from"] || frame % settings["every"] != 0)
            continue;
        const auto file = folder / fmt::format("{:05}.png", frame);
        if (!ringside.client().director.picture().save(file))
            throw std::runtime_error("cannot write " + file.string());
    }
}

} // namespace

int main(int count, char** words)
{
    const bool isHelp = asksForHelp(count, words);
    // Skips the program name and the folder; the count check keeps `words + 2` within the array.
    const auto settings = count > 1 && !isHelp ? parse({words + 2, words + count}) : std::nullopt;
    if (!settings) {
        std::FILE* out = isHelp ? stdout : stderr;
        fmt::print(out, "usage: film FOLDER");
        for (const auto& [name, value] : kDefaults)
            fmt::print(out, " [{}={}]", name, value);
        fmt::print(out, "\n");
        return isHelp ? 0 : 2;
    }
    try {
        film(*settings, words[1]);
    } catch (const std::exception& failure) {
        fmt::print(stderr, "film: {}\n", failure.what());
        return 1;
    }
}
