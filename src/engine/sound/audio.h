#pragma once

#include "engine/handle.h"

#include <memory>
#include <string>

namespace engine {

class Director;

// One piece of music and any number of effects: `director.shared<Audio>()`. All of it pauses with
// the app. The device is opened for the first sound; without one the game plays on in silence.
class Audio : public Tracked {
public:
    explicit Audio(Director& director);
    ~Audio();

    // Replaces the music that plays. Paths are resource paths; a missing file is logged.
    void playMusic(std::string_view path, bool loop);
    void stopMusic();
    void playEffect(std::string_view path);
    // One voice at a time: it cuts the one before short. An empty path only does that.
    void playVoice(std::string_view path);

    // The piece that was started last and not stopped, whether or not anybody can hear it.
    const std::string& music() const { return mMusicPath; }

private:
    enum class Device { Untried, Open, Absent };
    struct Sounds;

    bool openDevice();
    void followApp();

    Director& mDirector;
    Device mDevice = Device::Untried;
    std::string mMusicPath;
    std::unique_ptr<Sounds> mSounds;
};

} // namespace engine
