/*
 * Reads the command line, loads the game's tables, then starts the server and runs it. The exit
 * code is 2 for arguments that cannot be used, 1 when the tables have mistakes or the server does
 * not start, and 0 after help or once run returns.
 */
#include "base/log.h"
#include "base/program.h"
#include "base/strings.h"
#include "server/clock.h"
#include "server/server.h"

#include <cstdio>

namespace {

constexpr const char* kUsage = R"(usage: nimbrel-server --data DIR [option...]
  --data DIR          where the world is kept
  --cfg DIR           the game's tables
  --gate-port N       by default the system chooses both ports
  --http-port N
  --head-start        new roles start at level 40, with the arena and the camp open
  --clock-shift TIME  move this world's clock forward for good, by a whole number of seconds,
                      minutes, hours or days, as in 90s, 45m, 5h or 7d
  --verbose           also log the trace lines
  --help              print this and end
)";

struct Arguments {
    std::filesystem::path tables = gameFileFolder() / "cfg";
    server::Options options;
};

// Takes a number with one unit letter: "45m" gives 45 * 60 = 2700, while "45" alone gives nothing.
// The count is widened to 64 bits before it is multiplied, so the product cannot overflow.
std::optional<std::int64_t> parseSeconds(std::string_view text)
{
    constexpr std::pair<char, int> kUnits[] = {
        {'s', 1}, {'m', 60}, {'h', server::kHour}, {'d', server::kDay}};
    for (const auto& [letter, seconds] : kUnits)
        if (text.ends_with(letter))
            if (const auto count = parseNumber<std::uint32_t>(text.substr(0, text.size() - 1)))
                return std::int64_t{*count} * seconds;
    return std::nullopt;
}

bool setValue(Arguments& arguments, std::string_view name, std::string_view value)
{
    // Both readings are tried for every option, and a failed one matters only to the option that
    // needs it. A value that does not parse then ends in the last branch, just like an unknown
    // name.
    const auto port = parseNumber<std::uint16_t>(value);
    const auto seconds = parseSeconds(value);
    if (name == "--data")
        arguments.options.dataFolder = value;
    else if (name == "--cfg")
        arguments.tables = value;
    else if (name == "--gate-port" && port)
        arguments.options.gatePort = *port;
    else if (name == "--http-port" && port)
        arguments.options.httpPort = *port;
    else if (name == "--clock-shift" && seconds)
        arguments.options.clockShift = *seconds;
    else
        return false;
    return true;
}

std::optional<Arguments> parse(const std::vector<std::string_view>& words)
{
    Arguments arguments;
    // The two flags stand alone; any other name takes the next word as its value. The step to that
    // word is tested against the end before it is read, so a name without a value is refused.
    for (auto word = words.begin(); word != words.end(); ++word) {
        const std::string_view name = *word;
        if (name == "--head-start")
            arguments.options.headStart = true;
        else if (name == "--verbose")
            enablePrint(true);
        else if (++word == words.end() || !setValue(arguments, name, *word))
            return std::nullopt;
    }
    if (arguments.options.dataFolder.empty())
        return std::nullopt;
    return arguments;
}

} // namespace

int main(int count, char** given)
{
    // Comes before parse, which would refuse a lone "--help" for its lack of "--data".
    if (asksForHelp(count, given)) {
        std::fputs(kUsage, stdout);
        return 0;
    }
    const auto arguments = parse({given + 1, given + count});
    if (!arguments) {
        std::fputs(kUsage, stderr);
        return 2;
    }

    // Declared before the server, and so destroyed after it.
    const cfg::Config config(arguments->tables);
    // Logs every mistake before giving up, so that they can all be mended in one go.
    for (const std::string& mistake : config.mistakes())
        logError("{}", mistake);
    const auto server =
        config.mistakes().empty() ? server::Server::start(config, arguments->options) : nullptr;
    if (!server)
        return 1;

    // Asks the server for the ports, since the system may have chosen them.
    logInfo("gate on port {}, HTTP on port {}", server->gatePort(), server->httpPort());
    server->run();
    return 0;
}
