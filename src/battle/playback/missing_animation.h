#pragma once

#include "battle/playback/host.h"
#include "battle/playback/stage.h"

namespace battle {

// Stands in for an animation that the stage cannot show: in the next frame it sends a skill's
// keyframes and ends, so that the fight goes on without a picture.
class MissingAnimation final : public Animation {
public:
    MissingAnimation(PlaybackHost& host, std::size_t hits) : mHost(host), mHits(hits) {}

    void activeSession(int, bool) override {}
    void release(Slot) override {}

    void play(Listener listener) override
    {
        mHost.delayCall(0, [listener = std::move(listener), hits = mHits] {
            if (listener.onEvent) {
                for (const std::string_view event : {"effect", "miss", "buff"})
                    listener.onEvent(event);
                for (std::size_t hit = 0; hit < hits; ++hit)
                    listener.onEvent("attacked");
                for (const std::string_view event : {"attacked1", "death", "death1"})
                    listener.onEvent(event);
            }
            if (listener.onEnd)
                listener.onEnd();
        });
    }

private:
    PlaybackHost& mHost;
    std::size_t mHits;
};

} // namespace battle
