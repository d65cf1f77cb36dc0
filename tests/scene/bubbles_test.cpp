/*
 * Checks the numbers that pop up over a fight by reading them back as rows of sprites. Each test
 * tells Bubbles to show a value, takes the newest child and compares its sprites, one by one, with
 * pictures named after colour, sign and digit. Running the stage lets bubbles end or waiting ones
 * appear.
 */
#include "engine/sprite.h"
#include "scene_fixture.h"

#include <gmock/gmock.h>

using namespace battle;
using namespace engine;

namespace {

class BubblesTest : public testing::Test {
protected:
    // Whether the row shows just these pictures of "image/no/".
    testing::AssertionResult reads(const Node* row, const std::vector<std::string>& names)
    {
        if (!row || row->children().size() != names.size())
            return testing::AssertionFailure() << "no row of " << names.size();
        for (std::size_t i = 0; i < names.size(); ++i) {
            const SpriteFrame wanted =
                stage.director.textures().frame("image/no/" + names[i] + ".png");
            // The cast is to a reference, so a child that is not a sprite throws instead of
            // failing the comparison.
            if (dynamic_cast<Sprite&>(*row->children()[i]).frame() != wanted)
                return testing::AssertionFailure() << names[i] << " is not at " << i;
        }
        return testing::AssertionSuccess();
    }

    // The newest bubble is the last child, so there must be at least one when this is called.
    const Node* newestRow(std::string_view slot = "num")
    {
        return bubbles.children().back()->find(slot)->children()[0].get();
    }

    ::Stage stage;
    // Refers to a node owned by the scene, so it has to be declared after the stage.
    Bubbles& bubbles = stage.scene().add<Bubbles>(false);
};

} // namespace

TEST_F(BubblesTest, EachKindHasItsColourItsSignAndItsMark)
{
    const std::pair<std::function<void()>, std::vector<std::string>> cases[] = {
        {[&] { bubbles.playHpCA(-120, false); }, {"red_0-", "red_01", "red_02", "red_00"}},
        {[&] { bubbles.playHpCA(35, true); }, {"green_0+", "green_03", "green_05"}},
        {[&] { bubbles.playMpCA(-1); }, {"blue_0-", "blue_01"}},
        {[&] { bubbles.playSpCA(2); }, {"yellow_0+", "yellow_02"}},
        {[&] { bubbles.playReboundHpCA(-3); }, {"fantan", "red_0-", "red_03"}},
        {[&] { bubbles.playEffectHpCA(4); }, {"green_0+", "green_04"}},
        {[&] { bubbles.playEffectHpCA(-4); }, {"zuzhou", "red_0-", "red_04"}},
        {[&] { bubbles.playBurnHpCA(5); }, {"zhoushao", "red_0+", "red_05"}},
    };
    for (const auto& [show, pictures] : cases) {
        show();
        ASSERT_EQ(bubbles.children().size(), 1);
        EXPECT_TRUE(reads(newestRow(), pictures));
        if (pictures[0] == "zhoushao") {
            EXPECT_TRUE(reads(newestRow("num1"), pictures));
        }
        // Two seconds see the bubble off, so the next case again finds exactly one.
        stage.run(2);
    }
    bubbles.playHpCA(0, true);
    bubbles.playEffectHpCA(0);
    EXPECT_THAT(bubbles.children(), testing::IsEmpty());
}

TEST_F(BubblesTest, NumbersOfEffectsTakeTurnsButThatOfAHitNeverWaits)
{
    bubbles.playEffectHpCA(1);
    bubbles.playEffectHpCA(2);
    bubbles.playHpCA(-3, false);
    // The first effect and the hit; the second effect is still waiting and appears within the next
    // half second.
    EXPECT_EQ(bubbles.children().size(), 2);
    EXPECT_TRUE(reads(newestRow(), {"red_0-", "red_03"}));
    stage.run(0.5);
    EXPECT_TRUE(reads(newestRow(), {"green_0+", "green_02"}));
}
