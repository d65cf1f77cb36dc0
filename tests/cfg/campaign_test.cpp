/*
 * Checks which stages the campaign opens for a given set of earned stars. Each case builds a new
 * campaign over the game tables, with a lookup that answers from the case's own star map, so no
 * case sees another's progress.
 */
#include "cfg/campaign.h"
#include "support/files/game_config.h"

#include <gtest/gtest.h>

#include <map>

TEST(Campaign, OpensStagesOneAfterTheOther)
{
    const struct {
        // Stage id to stars. A stage that is not in the map reaches the campaign as nullopt, which
        // is not the same as an entry with 0 stars.
        std::map<int, int> stars;
        int fubenId;
        bool isOpen;
    } cases[] = {
        {{}, 10001, true},
        {{}, 10002, false},
        {{}, 99999, false},
        {{{10001, 1}}, 10002, true},
        {{{10011, 3}}, 10101, false},
        {{{10012, 1}}, 10013, true},
        {{{10012, 1}}, 10101, true}, // the elite stage may be left for later
        {{{10220, 1}, {10301, 1}}, 10321, true},
        {{{10220, 1}, {10301, 1}}, 10341, false},
        {{{10220, 1}, {10301, 2}}, 10341, true},
        {{{10220, 1}, {10320, 1}}, 10361, true},
        {{{10220, 1}, {10362, 1}}, 10363, false},
        {{{10220, 1}, {10362, 2}}, 10363, true},
        {{}, 18001, false},
        {{{10415, 1}}, 18001, true},
        {{{10415, 1}}, 18002, false},
        {{{10311, 3}}, 16001, false},
        {{{10312, 1}}, 16001, true},
        {{{10319, 1}, {16006, 3}}, 16008, false}, // the biography before it is not finished
        {{{10312, 1}, {16007, 1}}, 16008, false},
        {{{10319, 1}, {16007, 1}}, 16008, true},
        {{{16109, 3}, {16110, 3}}, 16110, false}, // also listed by a chapter that is not in use
        {{}, 17001, false},
    };
    for (const auto& [stars, fubenId, isOpen] : cases) {
        const cfg::Campaign campaign(gameConfig(), 30, [&stars = stars](int id) {
            return stars.contains(id) ? std::optional(stars.at(id)) : std::nullopt;
        });
        // The id goes into the message because all cases share this one expectation.
        EXPECT_EQ(campaign.isFubenOpen(fubenId), isOpen) << fubenId;
    }
}
