/*
 * Turns the command line into options, then either plays a script or runs the client's own loop.
 * Help, a command line that cannot be parsed and a bare check are all answered before a client is
 * built. The exit code is 0 for success, 1 for a missing display, a failed start or a failed
 * script, and 2 for bad arguments.
 */
#include "base/files.h"
#include "base/log.h"
#include "base/program.h"
#include "client/client.h"
#include "engine/finger.h"
#include "engine/render/window.h"

#include <cstdio>

namespace {

namespace fs = std::filesystem;

// What is played without a window when no other script is named.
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
    // When the resources do not hold the start script, its bare relative path is tried as it
    // stands.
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
        // Taken while the director still shows the state in which the script failed.
        finger.picture("failure");
        return false;
    }
    logInfo("The script has been played; its pictures are in {}", options.pictureFolder.string());
    return true;
}

int refuseWithoutDisplay()
{
    std::fputs("nimbrel: there is no display to open a window on\n", stderr);
    return 1;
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

    // Nothing else plays by itself: the save may be a player's own.
    const bool isScripted = options->headless || !options->script.empty();
    // A scripted run passes the check without a display, since it opens no window.
    if (options->checkOnly)
        return isScripted || engine::Window::isPossible() ? 0 : refuseWithoutDisplay();

    tuneAllocatorForPictures();
    enablePrint(options->verbose);
    client::Client client(*options);
    // Asking for a headless run makes it scripted, so a headless window here means that no real
    // one could be opened.
    if (!isScripted && client.director.window().isHeadless())
        return refuseWithoutDisplay();
    if (!client.start())
        return 1;
    if (isScripted)
        return playScript(client.director, *options) ? 0 : 1;
    client.director.run();
    return 0;
}
