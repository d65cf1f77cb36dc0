// The game's own files, damaged at random: whatever they then show, the client must run on. It
// finds most in the build type Sanitize. NIMBREL_DAMAGE_ROUNDS asks for a longer run.

#include "base/log.h"
#include "base/strings.h"
#include "engine/sound/audio.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "support/duel/duel.h"
#include "support/files/environment.h"
#include "support/stage/stage.h"
#include "zarn/zarn.h"

#include <random>

using namespace engine;
using namespace zarn;

namespace {

using Chance = std::minstd_rand;

// Mostly a wild number in place of a sound one, which leaves the file readable.
std::string damaged(std::string bytes, Chance& chance)
{
    // Besides odd sizes and signs these hold the largest 32-bit integer, a value close to the
    // limit of float, and one that is not a number.
    constexpr const char* kWild[] = {"0",       "-1",         "0.00001",   "99999",
                                     "-99999",  "1e-30",      "3e38",      "999999",
                                     "-999999", "2147483647", "999999999", "nan"};
    constexpr std::string_view kDigits = "0123456789.";
    // A null byte marks a file as binary. Such files get up to 60 blows and text files up to 6.
    const bool isText = bytes.find('\0') == bytes.npos;
    // The test for empty bytes also protects the remainder below: a cut at place 0 leaves nothing
    // to divide by.
    for (int blows = 1 + chance() % (isText ? 6 : 60); blows > 0 && !bytes.empty(); --blows) {
        const std::size_t at = chance() % bytes.size();
        // The first number after the next '='. A blow before x="12.5" finds 12.5 and may make it
        // x="-1"; without a '=' or a digit after it the search gives npos, and the blow changes
        // nothing.
        const std::size_t number = bytes.find_first_of(kDigits, bytes.find('=', at));
        // In a text file one blow in 40 cuts it off and one in 40 changes a single byte. Binary
        // files are cut once in 200 and otherwise lose a byte each time.
        const int kind = chance() % (isText ? 40 : 200);
        if (kind == 0)
            bytes.resize(at);
        else if (kind == 1 || !isText)
            bytes[at] = char(chance());
        else if (number != bytes.npos)
            bytes.replace(number, bytes.find_first_not_of(kDigits, number) - number,
                          kWild[chance() % std::size(kWild)]);
    }
    return bytes;
}

// Folder and ending choose the files to damage, and `show` puts something on the stage that reads
// them.
struct Family {
    const char* folder;
    const char* ending;
    void (*show)(Stage&, const std::string& path);
};

void showDocument(Stage& stage, const std::string& path)
{
    // Documents are named without the leading "ui/". The other files of this family are shown
    // through the help screen.
    const std::string file = path.ends_with(".ccbi") ? path.substr(3) : "ccb/help.ccbi";
    stage.scene().addChild(stage.documents.load(file, nullptr)).centreInWindow();
}

void showAnimation(Stage& stage, const std::string& path)
{
    Duel duel(stage.scene(), "singh", "yaksa");
    // A damaged file may give no animation. This has to be known first, since place() returns a
    // reference.
    if (!CA::create(stage.director, path))
        return;
    CA& animation = duel.place(path);
    animation.activeSession(CA::kHitSession, true);
    animation.play();
}

// The path is not needed: this figure is made of the files that its family damages.
void showFigure(Stage& stage, const std::string&)
{
    auto& figure = stage.scene().add<RoleArmature>("role/singh");
    figure.setPosition({568, 168});
    figure.setBoneParticle("weaponR", "effect/particle/wuqiqianghua_lv.plist");
    figure.cue("attack 0.4");
}

void showTexts(Stage& stage, const std::string&)
{
    // Thai marks above and below the letters, beside Latin letters and digits; the narrow width
    // forces line breaks.
    const std::string text = "ที่นี่ น้ำ กู้ ปั๊ม ญี่ปุ่น Level 0123456789";
    stage.scene().add<Label>(text, TextStyle{.outline = 4, .wrapWidth = 120});
    stage.scene().add<BitmapLabel>(text, "font/anniu.fnt");
}

void play(Stage& stage, const std::string& path)
{
    // SDL's dummy driver needs no sound device. It must be chosen before the first use of Audio.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    stage.director.shared<Audio>().playMusic(path, true);
    // The same file goes through both ways of playing a sound.
    stage.director.shared<Audio>().playEffect(path);
}

constexpr Family kFamilies[] = {
    {"ui/ccb", ".ccbi", showDocument},      {"ui", "kit.xml", showDocument},
    {"ui/kit", "window.png", showDocument}, {"effect", ".ca", showAnimation},
    {"effect/map", ".map", showAnimation},  {"role", "skeleton.xml", showFigure},
    {"role", "/singh.xml", showFigure},     {"effect/particle", "_lv.plist", showFigure},
    {"font", "Medium.ttf", showTexts},      {"font", "anniu.fnt", showTexts},
    {"sound", "confirm.mp3", play},
};

class Damage : public testing::TestWithParam<Family> {};

TEST_P(Damage, NeverStopsTheClient)
{
    const int rounds = fromEnvironment("NIMBREL_DAMAGE_ROUNDS", 20);
    const Resources originals(gameResourceFolders());
    const auto paths = originals.list(GetParam().folder, GetParam().ending);
    // An empty list would pass without a test, and leave nothing to choose from below.
    ASSERT_FALSE(paths.empty());

    // Takes the many reports about damaged files; nothing is expected of them.
    const LogCapture quiet;
    // Without a seed of its own it gives the same numbers in each run, so a failure can be
    // repeated.
    Chance chance;
    for (int round = 0; round < rounds; ++round) {
        const std::string& path = paths[chance() % paths.size()];
        Stage stage(284, 192);
        // The damage starts from the game's own file each time and does not add up over the
        // rounds.
        stage.write(path, damaged(*originals.read(path), chance));
        GetParam().show(stage, path);
        for (int frame = 0; frame < 8; ++frame) {
            stage.director.step(0.21);
            stage.director.render();
            // Halfway through, the window takes a random size, down to a single pixel.
            if (frame == 3)
                stage.director.windowResized(1 + chance() % 400, 1 + chance() % 400);
        }
        stage.finger.drag({568, 300}, {568, 500});
    }
}

INSTANTIATE_TEST_SUITE_P(Files, Damage, testing::ValuesIn(kFamilies));

} // namespace
