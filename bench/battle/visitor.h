#pragma once

#include "support/ringside/ringside.h"

// A player with the head start, who goes round the game between fights. Every visit begins and ends
// in the city. Enough frames are painted for all that shows to have its pixels.
class Visitor : public Ringside {
public:
    Visitor();

    // With one challenge, watched to its end.
    void visitArena(int number);
    // Every page of every tab.
    void visitAtlas();
    void visitAchievements();
    // Opens a room, and lets a day pass: that ends the training and renews the challenges.
    void visitCamp();
    // Every page of the story.
    void visitChapters();
    // The opening scene of a stage, over its map.
    void hearScene(int stageId);
    void returnToTitle();

private:
    // Taps the button, and whatever lies over it, until the target shows and the guide is silent.
    void open(std::string button, std::string_view target);
    void close(std::string button, std::string_view target);
    void tapUntil(const std::function<bool()>& condition, std::string button);
    // Until the arrow is disabled.
    void turnPages(std::string_view arrow);

    int mFrames = 0;
};
