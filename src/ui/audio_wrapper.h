#pragma once

#include "engine/director.h"
#include "engine/sound/audio.h"

namespace ui {

// Music and effects for the screens; `constants::Musics` and `constants::Sounds` name the files.
class AudioWrapper {
public:
    explicit AudioWrapper(engine::Director& director) : mAudio(director.shared<engine::Audio>()) {}

    // Replaces the music. A loop that is already playing goes on undisturbed.
    void playMusic(std::string_view path, bool loop = false)
    {
        if (!loop || !mLooping || mAudio.music() != path)
            mAudio.playMusic(path, loop);
        mLooping = loop;
    }

    void playEffect(std::string_view path) { mAudio.playEffect(path); }
    // A clip that a line of `cdialog` names; an empty name only silences the one before.
    void playVoice(const std::string& clip)
    {
        mAudio.playVoice(clip.empty() ? "" : "sound/voice/" + clip + ".wav");
    }
    const std::string& music() const { return mAudio.music(); }

private:
    engine::Audio& mAudio;
    bool mLooping = false;
};

} // namespace ui
