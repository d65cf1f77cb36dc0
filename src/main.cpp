#include "base/files.h"
#include "base/log.h"
#include "base/program.h"
#include "client/client.h"
#include "engine/finger.h"
#include "engine/render/window.h"

#include <cstdio>

namespace {

namespace fs = std::filesystem;

// What is played where there is no window and no other script.
constexpr std::string_view kStartScript = "scripts/start.finger";

client::Options defaultOptions()
{
    const fs::path files = gameFileFolder();
    return {.tableFolder = files / "cfg",
            .resourceFolders = {files / "res", files / "assets"},
            .dataFolder = programRoot() / "data/client",
            .headless = false,
            .pictureFolder = programRoot() / "pictures"};
}

bool playScript(engine::Director& director, const client::Options& options)
{
    const fs::path file = options.script.empty()
                              ? director.resources().find(kStartScript).value_or(kStartScript)
                              : options.script;
    const auto script = readFile(file);
    if (!script) {
        logError("Cannot read the script {}", file.string());
        return false;
    }
    // By the clock, since the server that answers is another process.
    engine::Finger finger(director, options.pictureFolder, [&] { director.runFrame(); });
    if (!finger.play(*script, file.string())) {
        logError("{}", finger.failure());
        finger.picture("failure");
        return false;
    }
    logInfo("The script has been played; its pictures are in {}", options.pictureFolder.string());
    return true;
}

} // namespace

int main(int count, char** words)
{
    if (asksForHelp(count, words)) {
        std::fputs(client::usage().c_str(), stdout);
        return 0;
    }
    const std::vector<std::string> arguments(words + 1, words + count);
    const auto options = client::parseCommandLine(arguments, defaultOptions());
    if (!options) {
        std::fputs(client::usage().c_str(), stderr);
        return 2;
    }

    tuneAllocatorForPictures();
    enablePrint(options->verbose);
    client::Client client(*options);
    if (!client.start())
        return 1;

    const bool hasWindow = !client.director.window().isHeadless();
    if (!hasWindow && !options->headless)
        logInfo("There is no display, so the start is played without a window");
    if (!hasWindow || !options->script.empty())
        return playScript(client.director, *options) ? 0 : 1;
    client.director.run();
    return 0;
}
