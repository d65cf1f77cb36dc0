// fights --cfg DIR [--record] FILE...: replays recorded fights, or records their events anew.
#include <filesystem>
#include <vector>

#include <fmt/core.h>

#include "base/files.h"
#include "base/program.h"
#include "cfg/config.h"
#include "fights/replay.h"

namespace {

// These are the program's exit codes, 0 to 2 in this order. A fault found in a recording gives 1;
// wrong arguments, mistakes in the configuration or a file that cannot be read or written give 2.
enum ExitCode { kSame, kDifferent, kUnusable };

struct Options {
    std::string folder;
    bool record = false;
    std::vector<std::string> files;
};

std::optional<Options> readOptions(int argc, char** argv)
{
    Options options;
    for (int place = 1; place < argc; ++place) {
        const std::string_view word = argv[place];
        // A `--cfg` in last place has no folder after it, falls through to the check for unknown
        // options and is refused.
        if (word == "--cfg" && place + 1 < argc)
            options.folder = argv[++place];
        else if (word == "--record")
            options.record = true;
        else if (word.starts_with("--"))
            return std::nullopt;
        else
            options.files.emplace_back(word);
    }
    if (options.folder.empty() || options.files.empty())
        return std::nullopt;
    return options;
}

// Whole or not at all, and with the rights that the file had.
bool rewrite(const std::filesystem::path& file, std::string_view content)
{
    std::error_code error;
    // Read before the write, so that the rights set below are the old ones, whatever the write
    // does to them.
    const auto rights = std::filesystem::status(file, error).permissions();
    if (error || !writePrivateFile(std::filesystem::absolute(file), content))
        return false;
    std::filesystem::permissions(file, rights, error);
    // False here means that the content is written and only the rights could not be set.
    return !error;
}

ExitCode run(const battle::Rulebook& rules, const std::string& file, bool record)
{
    const auto text = readFile(file);
    if (!text) {
        fmt::print(stderr, "{}: cannot be read\n", file);
        return kUnusable;
    }
    const fights::Replayed result =
        record ? fights::record(rules, *text) : fights::replay(rules, *text);
    // This return comes before `rewrite`, so a recording with a fault stays on disk as it was.
    if (result.fault) {
        fmt::print("{}:{}: {}\n", file, result.fault->line, result.fault->what);
        return kDifferent;
    }
    if (record && !rewrite(file, result.recording)) {
        fmt::print(stderr, "{}: cannot be written\n", file);
        return kUnusable;
    }
    fmt::print("{}: {} events {}\n", file, result.eventCount, record ? "recorded" : "the same");
    return kSame;
}

} // namespace

int main(int argc, char** argv)
{
    const auto options = readOptions(argc, argv);
    if (!options) {
        // Being asked for help is no failure: the usage then goes to stdout with exit code 0.
        const bool isAsked = asksForHelp(argc, argv);
        fmt::print(isAsked ? stdout : stderr, "usage: fights --cfg DIR [--record] FILE...\n");
        return isAsked ? kSame : kUnusable;
    }
    const cfg::Config config(options->folder);
    for (const std::string& mistake : config.mistakes())
        fmt::print(stderr, "{}\n", mistake);
    if (!config.mistakes().empty())
        return kUnusable;

    const battle::Rulebook rules(config);
    for (const std::string& file : options->files) {
        // The first file that fails ends the run. With `--record` the files before it are already
        // rewritten.
        if (const ExitCode code = run(rules, file, options->record); code != kSame)
            return code;
    }
    return kSame;
}
