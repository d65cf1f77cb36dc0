/*
 * Compares whole pictures of the stage to see what a weapon's strength and stones change. Each
 * picture is taken from the same render after the hero's model has been replaced, so a leftover
 * from an earlier setting would show as a difference.
 */
#include "scene_fixture.h"

using namespace battle;
using namespace engine;

namespace {

class WeaponTest : public SceneTest {
protected:
    // A swordsman at rest, whose weapon has this strength and these stones.
    Image pictureWith(int strengthLevel, std::vector<int> stones = {}, int weaponId = 30001)
    {
        Battler& hero = data.activeFighters[0];
        hero.pubInfo.modelInfo = {20002, 0, weaponId, std::move(stones), strengthLevel};
        render->setFighter(hero, true);
        render->updateWeaponEffect(hero);
        render->playWeaponCA(hero.pubInfo.modelInfo, true);
        return stage.picture();
    }

    void SetUp() override { build(); }
};

} // namespace

TEST_F(WeaponTest, TheGlowChangesColourEveryFiveLevels)
{
    const Image plain = pictureWith(0);
    // The pairs straddle the edges of the bands 0, 1 to 5, 6 to 10, 11 to 15, and 16 upward.
    const std::tuple<int, int, bool> cases[] = {{0, 1, false},   {1, 5, true},    {5, 6, false},
                                                {6, 10, true},   {10, 11, false}, {11, 15, true},
                                                {15, 16, false}, {16, 99, true}};
    for (const auto& [lower, higher, same] : cases)
        EXPECT_EQ(pictureWith(lower) == pictureWith(higher), same) << lower << " and " << higher;
    EXPECT_TRUE(pictureWith(0) == plain);
}

TEST_F(WeaponTest, GemsFillTheSocketsFromTheFirstAndNeedAWeapon)
{
    const Image plain = pictureWith(0);
    const Image twoGems = pictureWith(0, {80001, 80008});
    EXPECT_FALSE(twoGems == plain);
    EXPECT_FALSE(twoGems == pictureWith(0, {80001, 80001}));
    // A stone of 0 is skipped and leaves no gap, so these four entries look like the two above.
    EXPECT_TRUE(twoGems == pictureWith(0, {0, 80001, 0, 80008}));
    EXPECT_TRUE(plain == pictureWith(0, {0, 0}));
    EXPECT_TRUE(pictureWith(0, {80001}, 0) == pictureWith(0, {}, 0));
}
