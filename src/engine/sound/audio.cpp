/*
 * Plays music, effects and one voice through SDL_mixer. The play methods look the file up before
 * they ask openDevice, which tries the device once and remembers the outcome. followApp brings the
 * mixer in line with the director's paused state, both on app events and after new music has
 * started. Effects stay loaded until the destructor, while the music and the voice are freed when
 * they are replaced.
 */
#include "engine/sound/audio.h"

#include "base/log.h"
#include "engine/director.h"
#include "engine/render/window.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <map>
#include <utility>

namespace engine {
namespace {

constexpr int kSampleRate = 44100;
constexpr int kBufferSamples = 1024;
constexpr int kEveryChannel = -1;

// The stream is closed here, since the mixer forgets to when the file is broken.
Mix_Chunk* loadEffect(const std::filesystem::path& file)
{
    SDL_RWops* stream = SDL_RWFromFile(file.c_str(), "rb");
    if (!stream)
        return nullptr;
    Mix_Chunk* effect = Mix_LoadWAV_RW(stream, 0);
    SDL_RWclose(stream);
    return effect;
}

} // namespace

struct Audio::Sounds {
    Mix_Music* music = nullptr;
    Mix_Chunk* voice = nullptr;
    std::map<std::string, Mix_Chunk*, std::less<>> effects;
};

Audio::Audio(Director& director) : mDirector(director), mSounds(std::make_unique<Sounds>())
{
    // The handler may be called after this object is gone, hence the handle. Which event came does
    // not matter, since followApp asks the director for the state.
    director.addAppHandler([audio = Handle(*this)](AppEvent) {
        if (audio)
            audio->followApp();
    });
}

Audio::~Audio()
{
    // Nothing is loaded without an open device, and openDevice has already undone a start that got
    // only halfway.
    if (mDevice != Device::Open)
        return;
    stopMusic();
    Mix_FreeChunk(mSounds->voice);
    for (const auto& [path, effect] : mSounds->effects)
        Mix_FreeChunk(effect);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Audio::playMusic(std::string_view path, bool loop)
{
    const auto file = mDirector.resources().find(path);
    // Copied before stopMusic clears mMusicPath, because the caller may have passed the result of
    // music() itself. For a missing file the path stays empty.
    std::string next(file ? path : "");
    if (!file)
        logWarning("{}: no such music", path);
    stopMusic();
    mMusicPath = std::move(next);
    if (!file || !openDevice())
        return;

    // From a stream the mixer goes by the data, not by the file's ending.
    mSounds->music = Mix_LoadMUS_RW(SDL_RWFromFile(file->c_str(), "rb"), 1);
    if (!mSounds->music || Mix_PlayMusic(mSounds->music, loop ? -1 : 1) != 0)
        logWarning("{}: {}", mMusicPath, Mix_GetError());
    // Music that starts while the app is paused has to be held at once.
    followApp();
}

void Audio::stopMusic()
{
    Mix_FreeMusic(mSounds->music);
    mSounds->music = nullptr;
    mMusicPath.clear();
}

void Audio::playEffect(std::string_view path)
{
    const auto file = mDirector.resources().find(path);
    if (!file)
        return logWarning("{}: no such sound", path);
    // An effect that falls into a pause is dropped, not played later.
    if (mDirector.isPaused() || !openDevice())
        return;

    // A file that fails to load stays in the map as null, so it is neither read nor logged as
    // broken again.
    const auto [entry, isNew] = mSounds->effects.try_emplace(std::string(path));
    if (isNew && !(entry->second = loadEffect(*file)))
        logWarning("{}: {}", path, Mix_GetError());
    if (entry->second)
        Mix_PlayChannel(kEveryChannel, entry->second, 0);
}

void Audio::playVoice(std::string_view path)
{
    // Freeing a chunk stops its channel. Voices are heard once, so none is kept.
    Mix_FreeChunk(std::exchange(mSounds->voice, nullptr));
    if (path.empty())
        return;
    const auto file = mDirector.resources().find(path);
    if (!file)
        return logWarning("{}: no such sound", path);
    if (mDirector.isPaused() || !openDevice())
        return;

    if ((mSounds->voice = loadEffect(*file)))
        Mix_PlayChannel(kEveryChannel, mSounds->voice, 0);
    else
        logWarning("{}: {}", path, Mix_GetError());
}

bool Audio::openDevice()
{
    if (mDevice != Device::Untried)
        return mDevice == Device::Open;
    // Assumed until everything has worked, so a failure is final and later sounds do not try the
    // device again.
    mDevice = Device::Absent;
    // Without a window nobody listens, unless a driver was asked for by name.
    if (mDirector.window().isHeadless() && !SDL_getenv("SDL_AUDIODRIVER"))
        return false;

    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        logInfo("no sound: {}", SDL_GetError());
    } else if (Mix_OpenAudio(kSampleRate, AUDIO_S16SYS, 2, kBufferSamples) != 0) {
        logInfo("no sound: {}", Mix_GetError());
        // The destructor shuts the subsystem down only for an open device, so a failed start has
        // to do it here.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    } else {
        mDevice = Device::Open;
    }
    return mDevice == Device::Open;
}

void Audio::followApp()
{
    if (mDevice != Device::Open)
        return;
    if (mDirector.isPaused()) {
        Mix_PauseMusic();
        Mix_Pause(kEveryChannel);
    } else {
        Mix_ResumeMusic();
        Mix_Resume(kEveryChannel);
    }
}

} // namespace engine
