#pragma once

#include "engine/timeline.h"

namespace zarn {

// An animation (".ca") or a map (".map") as it was read, shared by all that play it.
struct AnimationFile {
    // An element that becomes a node. Tracks name it by its `id`.
    struct Piece {
        engine::XmlElement element;
        std::string id;
        // It shows and acts only while this session is on; 0 is always.
        int session = 0;
        // The seconds in which it shows.
        float from = 0;
        std::optional<float> until;
        // Its keys say where it is.
        bool isPlaced = false;
        // Its keys, if they repeat on a clock of their own.
        std::shared_ptr<const engine::Timeline> cycle;
        std::vector<Piece> children;
    };
    // What the handler is told. An event of the timeline holds the number of its signal.
    struct Signal {
        std::string name;
        std::string event;
        int session = 0;
    };
    // The stretch that repeats until the closing session is on.
    struct Loop {
        float from = 0;
        float until = 0;
    };
    enum class Centred { No, Across, InWindow };

    std::string path;
    Centred centred = Centred::No;
    // In a window taller than the design it grows from this point until its top meets the edge.
    std::optional<engine::Vec2> growsFrom;
    std::optional<Loop> loop;
    std::vector<Piece> pieces;
    std::vector<Signal> signals;
    engine::Timeline timeline;

    // None, with the reasons in the log, when the file is missing or has a mistake.
    static std::shared_ptr<const AnimationFile> load(const engine::Resources& resources,
                                                     std::string_view path);
};

} // namespace zarn
