/*
 * Plays sounds through SDL's disk driver and judges by the bytes that reach the file. The tests
 * make an Ear before they first ask for Audio, because SDL picks its driver from the environment
 * when the sound is opened. Silence is a run of zero bytes, so hearing means finding any other
 * byte in the stretch looked at.
 */
#include "base/files.h"
#include "base/log.h"
#include "engine/sound/audio.h"
#include "support/stage/stage.h"

#include <csignal>
#include <thread>

using namespace engine;

namespace {

// SDL's "disk" driver writes what would be heard into a file.
class Ear {
public:
    explicit Ear(const Stage& stage) : mFile(stage.folder() / "heard.raw")
    {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", mFile.c_str(), 1);
        // A short wait between writes, in milliseconds, so that the file need not grow at the pace
        // of real playback.
        setenv("SDL_DISKAUDIODELAY", "2", 1);
    }
    // The other two variables mean something to the disk driver alone, so they can stay.
    ~Ear() { unsetenv("SDL_AUDIODRIVER"); }

    // Whether there is sound in a second that begins `skipped` bytes from now.
    bool hears(size_t skipped) const
    {
        // Measured from the present end of the file, so sound written earlier does not count.
        const size_t from = readFile(mFile).value_or("").size() + skipped;
        // Gives up after 2000 waits of 10 ms, about 20 seconds, so a dead device fails the test
        // instead of hanging it.
        for (int tries = 0; tries < 2000; ++tries) {
            const std::string heard = readFile(mFile).value_or("");
            if (heard.size() >= from + kSecond)
                return heard.find_first_not_of('\0', from) != std::string::npos;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        ADD_FAILURE() << "the device stands still";
        return false;
    }

    // One second of output in bytes: 44100 frames of four bytes, 176400 in all.
    static constexpr size_t kSecond = 44100 * 4;

private:
    std::filesystem::path mFile;
};

} // namespace

TEST(Audio, MusicLoopsAndPausesWithTheApp)
{
    Stage stage;
    const Ear ear(stage);
    Audio& audio = stage.director.shared<Audio>();
    audio.playMusic("sound/confirm.mp3", true);
    // The skipped three seconds let a single playing run out, so sound after them comes from the
    // loop. The same skip further down shows that music without a loop ends.
    EXPECT_TRUE(ear.hears(3 * Ear::kSecond));
    stage.director.pause();
    // One second is skipped, because sound that was mixed before the pause may still be on its way
    // to the file.
    EXPECT_FALSE(ear.hears(Ear::kSecond));
    audio.playMusic("sound/confirm.mp3", true);
    EXPECT_FALSE(ear.hears(Ear::kSecond)) << "a screen may open in the background";
    stage.director.resume();
    EXPECT_TRUE(ear.hears(0));
    audio.playMusic("sound/confirm.mp3", false);
    EXPECT_FALSE(ear.hears(3 * Ear::kSecond));

    audio.playEffect("sound/win.mp3");
    EXPECT_TRUE(ear.hears(0));
}

TEST(Audio, MissingAndBrokenFilesAreOnlyLogged)
{
    Stage stage;
    const Ear ear(stage);
    stage.write("sound/broken.mp3", "not a sound");
    const LogCapture log;
    Audio& audio = stage.director.shared<Audio>();
    for (const char* path : {"sound/broken.mp3", "sound/none.mp3"}) {
        audio.playMusic(path, true);
        audio.playEffect(path);
    }
    // Two files, each tried as music and as an effect, with one complaint per try.
    EXPECT_EQ(log.problems().size(), 4u);
    // Music that could not be played must not be remembered as the current piece.
    EXPECT_EQ(audio.music(), "");
}

// With the sound device, SDL takes the signal over and leaves it in its queue of events.
TEST(Audio, SigtermStillEndsAScriptWithoutAWindowAndAsAFailure)
{
    Stage stage;
    const Ear ear(stage);
    stage.director.shared<Audio>().playMusic("sound/confirm.mp3", true);
    // Sent to the test's own process, which lives on only because SDL has taken over the signal;
    // that is why the music has to start first.
    std::raise(SIGTERM);
    // The callback runs a frame while the finger waits, which gives the director the chance to
    // find the quit event in the queue.
    Finger finger(stage.director, stage.folder(), [&] { stage.director.runFrame(); });
    // The script is cut short by the quit and has to report a failure, though the wait itself does
    // nothing wrong.
    EXPECT_FALSE(finger.play("wait 1"));
    EXPECT_TRUE(stage.director.isQuitting());
}
