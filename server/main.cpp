#include "base/log.h"
#include "base/strings.h"
#include "server/server.h"

#include <cstdio>

namespace {

struct Arguments {
    std::filesystem::path tables = NIMBREL_SOURCE_DIR "/cfg";
    server::Options options;
};

std::optional<Arguments> parse(std::span<char*> words)
{
    Arguments arguments;
    for (; words.size() >= 2; words = words.subspan(2)) {
        const std::string_view name = words[0];
        const auto port = parseNumber<std::uint16_t>(words[1]);
        if (name == "--data")
            arguments.options.dataFolder = words[1];
        else if (name == "--cfg")
            arguments.tables = words[1];
        else if (name == "--gate-port" && port)
            arguments.options.gatePort = *port;
        else if (name == "--http-port" && port)
            arguments.options.httpPort = *port;
        else
            return std::nullopt;
    }
    if (!words.empty() || arguments.options.dataFolder.empty())
        return std::nullopt;
    return arguments;
}

} // namespace

int main(int count, char** words)
{
    const auto arguments = parse({words + 1, words + count});
    if (!arguments) {
        std::fputs("usage: nimbrel-server --data DIR [--cfg DIR] [--gate-port N] [--http-port N]\n",
                   stderr);
        return 2;
    }

    const cfg::Config config(arguments->tables);
    for (const std::string& mistake : config.mistakes())
        logError("{}", mistake);
    const auto server =
        config.mistakes().empty() ? server::Server::start(config, arguments->options) : nullptr;
    if (!server)
        return 1;

    logInfo("gate on port {}, HTTP on port {}", server->gatePort(), server->httpPort());
    server->run();
    return 0;
}
