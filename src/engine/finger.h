#pragma once

#include "engine/director.h"

namespace engine {

// Plays the game as a player would, through the director's input, with time in whole frames. It
// finds only what is shown, and a tap lands on whatever lies on top. What fails answers false and
// leaves its reason in `failure`.
class Finger {
public:
    // Pictures go to `pictureFolder`. `frame` lets one frame pass; the director's step by default.
    Finger(Director& director, std::filesystem::path pictureFolder,
           std::function<void()> frame = {});

    // The topmost shown node with that name (an outlet's, or a control's callback) or else that
    // caption; colour mark-up does not count. "list/row" looks for one inside the other.
    Node* find(std::string_view target) const;
    // Whether a shown caption contains the text.
    bool sees(std::string_view text) const;
    // Every shown caption, back to front.
    std::vector<std::string> captions() const;

    bool tap(std::string_view target);
    void tap(const Node& node) { tap(node.worldBox().centre()); }
    void tap(Vec2 point) { hold(point, 0); }
    bool hold(std::string_view target, double seconds);
    void hold(Vec2 point, double seconds);
    void drag(Vec2 from, Vec2 to, double seconds = 0.3);
    // Into whatever has the text focus.
    bool type(std::string_view text);
    void press(KeyCode key);

    void wait(double seconds);
    bool waitUntil(const std::function<bool()>& condition, double timeout = 10);
    // Until `find` has the target or `sees` the text.
    bool waitFor(std::string_view target, double timeout = 10);
    // Taps each of the targets whenever it shows, until the condition holds: for a stretch whose
    // course is left to chance, such as a fight.
    bool tapUntil(const std::function<bool()>& condition, std::span<const std::string> targets,
                  double timeout);
    // Saves "<name>.png".
    bool picture(std::string_view name);

    // Plays a script, one command a line (docs/engine.md), up to the first that fails.
    bool play(std::string_view script, std::string_view scriptName = "script");
    const std::string& failure() const { return mFailure; }

private:
    bool fail(std::string reason);
    bool perform(const std::vector<std::string>& words);

    Director& mDirector;
    std::filesystem::path mPictureFolder;
    std::function<void()> mFrame;
    std::string mFailure;
};

} // namespace engine
