#include "base/log.h"
#include "support/stage/stage.h"
#include "zarn/armature_node.h"
#include "zarn/library.h"

#include <gmock/gmock.h>

#include <set>

using namespace engine;
using namespace zarn;

namespace {

struct Figure : testing::Test, Stage {
    Figure() : Stage(568, 384) {}

    RoleArmature& show(std::string_view path)
    {
        scene().removeAllChildren();
        auto& figure = scene().addChild(RoleArmature::create(director, path));
        figure.setPosition({568, 100});
        return figure;
    }
};

// The art draws each part on the bone that its own solver gives it in the stance.
TEST_F(Figure, TheClientPutsBonesWhereTheArtDrewThem)
{
    Library& library = director.shared<Library>();
    std::set<std::string> compared;
    for (const char* word :
         {"krut", "chan", "khao", "phraya", "daonuea", "chala", "manora", "archer", "nakha"}) {
        const auto dress = library.dress(std::string("role/") + word);
        // A dress with a shield stands in the stance for shields, whatever its kind.
        const std::string stance = dress->part("shield") ? "shield" : dress->kind;
        // Solved without a figure in the scene, from the build, the first moment of "stand" and
        // the mark for dresses without legs.
        const Bones bones(*library.skeleton()->build(dress->build),
                          library.skeleton()->movement("stand", stance)->poseAt(0), dress->legless);
        // Boxers and archers have the compared weapon in the far hand, the others in the near one.
        const bool farHolds = dress->kind == "box" || dress->kind == "bow";
        const std::pair<const char*, Bone> parts[] = {
            {"head", bones.head},
            {"skirt", bones.skirt},
            {"hair", bones.hair},
            {"shield", bones.shield},
            {"arrow", bones.arrow},
            {"forearm.far", bones.sides[kFar].forearm},
            {"hand.near fist", bones.sides[kNear].hand},
            {"hand.far fist", bones.sides[kFar].hand},
            {"shin.near", bones.sides[kNear].shin},
            {"foot.far", bones.sides[kFar].foot},
            {"weapon", bones.sides[farHolds ? kFar : kNear].weapon},
        };
        for (const auto& [name, bone] : parts) {
            // Not every dress has every part, so a missing one is passed over here and made up for
            // by the count at the end.
            const Dress::Part* part = dress->part(name);
            if (!part)
                continue;
            compared.insert(name);
            SCOPED_TRACE(std::string(word) + " " + name);
            EXPECT_LT((bone.at - part->drawn.at).length(), 0.05);
            EXPECT_NEAR(bone.angle, part->drawn.angle, 0.05);
            EXPECT_LT((bone.scale - part->drawn.scale).length(), 0.01);
        }
    }
    // All eleven names were compared at least once, so a renamed part cannot drop out of the test
    // unseen.
    EXPECT_EQ(compared.size(), 11u);
}

TEST_F(Figure, EveryKindHasEveryMovement)
{
    const LogCapture log;
    for (const char* word : {"ngao", "krut", "chan", "asvin", "phraya", "khao", "manora", "archer",
                             "pratphu", "xiaohai", "suea"}) {
        for (const char* name : {"stand",
                                 "attack",
                                 "swing",
                                 "thrust",
                                 "cast",
                                 "charge",
                                 "hit",
                                 "block",
                                 "dodge",
                                 "fall",
                                 "rise",
                                 "dash",
                                 "retreat",
                                 "leap",
                                 "land",
                                 "win",
                                 "lose",
                                 "pose_001",
                                 "pose_002",
                                 "stand_jingji_001",
                                 "stand_jingji_002",
                                 "stand_jingji_003"}) {
            RoleArmature& figure = show(std::string("role/") + word);
            figure.playAnimation(name, 1, true);
            const auto before = figure.boneTransform("head");
            run(0.2);
            // Even a quiet stance has to move the head within 0.2 seconds. A figure without the
            // movement would also log a problem, which the last line catches.
            EXPECT_NE(figure.boneTransform("head"), before) << word << " " << name;
        }
    }
    EXPECT_THAT(log.problems(), testing::IsEmpty());
}

TEST_F(Figure, MovementsKeepTheirSpeedAndEndAsTheyShould)
{
    RoleArmature& figure = show("role/asvin");
    // In 0.2 seconds, speed 3 reaches 0.6 and speed 0.5 reaches 0.1. A negative speed counts as 1
    // and gives 0.2.
    for (const auto& [speed, time] : {std::pair{3.0f, 0.6}, {0.5f, 0.1}, {-1.0f, 0.2}}) {
        figure.playAnimation("win", speed, true);
        director.step(0.2);
        EXPECT_NEAR(figure.playback().time, time, 1e-4);
    }
    figure.playAnimation("attack");
    // Played once, the attack is over within a second and the figure stands again by itself.
    run(1);
    EXPECT_EQ(figure.playback().name, "stand");

    // Who has lost stays on his knees, however often the movement repeats.
    const float upright = figure.boneTransform("head")->ty;
    figure.playAnimation("lose", 1, true);
    run(1);
    // Each pass checks the head and then lets one frame go by. A repeat that began from the
    // standing pose would lift the head above the limit.
    for (int i = 0; i < 200; ++i, step())
        ASSERT_LT(figure.boneTransform("head")->ty, upright - 30);

    const LogCapture log;
    // An unknown movement is logged and leaves the current one running.
    figure.playAnimation("somersault");
    EXPECT_EQ(figure.playback().name, "lose");
    EXPECT_TRUE(log.contains("somersault"));
}

TEST_F(Figure, EveryChangeShowsAndIsUndone)
{
    using Change = std::function<void(RoleArmature&)>;
    // A change and what undoes it. The borrowed things are given back without naming the old ones,
    // so the figure has to remember its own.
    const std::tuple<const char*, Change, Change> cases[] = {
        {"race", [](auto& f) { f.setRace("pike"); }, [](auto& f) { f.setRace("sword"); }},
        {"weapon", [](auto& f) { f.setWeapon("weapon/sword_006"); },
         [](auto& f) { f.setWeapon("weapon/sword_000"); }},
        {"clothes", [](auto& f) { f.setClothes("role/suea"); },
         [](auto& f) { f.setClothes("role/asvin"); }},
        {"borrowed clothes", [](auto& f) { f.setTextProperty("clothes", "role/krut"); },
         [](auto& f) { f.restoreClothes(); }},
        {"borrowed weapon", [](auto& f) { f.setTextProperty("weapon", "weapon/box_003"); },
         [](auto& f) { f.restoreWeapon(); }},
        {"grey", [](auto& f) { f.setGrey(true); }, [](auto& f) { f.restoreColor(); }},
        {"glow",
         [](auto& f) { f.setBoneParticle("weaponR", "effect/particle/wuqiqianghua_lv.plist"); },
         [](auto& f) { f.clearBoneParticle("weaponR"); }},
    };
    for (const auto& [what, change, undo] : cases) {
        RoleArmature& figure = show("role/asvin");
        // No time passes between the three pictures, so only the change can make a difference.
        const Image plain = picture();
        change(figure);
        EXPECT_NE(picture(), plain) << what;
        undo(figure);
        EXPECT_EQ(picture(), plain) << what;
    }
}

TEST_F(Figure, TheBonesThatAFightLightsHoldAWeaponInEveryRace)
{
    const std::pair<const char*, std::vector<const char*>> cases[] = {
        {"staff", {"weaponL"}}, {"pike", {"weaponR"}},           {"sword", {"weaponR"}},
        {"heavy", {"weaponR"}}, {"box", {"weaponL", "weaponR"}}, {"dual", {"weaponL", "weaponR"}},
    };
    RoleArmature& figure = show("role/role1");
    EXPECT_EQ(figure.getRace(), "sword");
    for (const auto& [race, bones] : cases) {
        // The races follow one another on the same figure, so each must replace the bones of the
        // one before.
        figure.setRace(race);
        EXPECT_EQ(figure.getRace(), race);
        for (const char* bone : bones)
            EXPECT_TRUE(figure.boneTransform(bone)) << race << " " << bone;
    }
}

TEST_F(Figure, AFrozenOrFallenFigureDrawsNothingAnew)
{
    RoleArmature& figure = show("role/krut");
    figure.setFrozen(true);
    // This draws the change itself; only then can render() say that there is nothing new to draw.
    director.render();
    run(1);
    EXPECT_FALSE(director.render());
    figure.setFrozen(false);
    run(0.5);
    EXPECT_TRUE(director.render());

    figure.playAnimation("fall");
    // After a second the fall is over. The lying figure is drawn once more and must then rest.
    run(1);
    director.render();
    run(1);
    EXPECT_FALSE(director.render());
}

TEST_F(Figure, UnusableFilesGiveAStandInThatTakesEveryCall)
{
    const LogCapture log;
    const Image empty = picture();
    // Four ways to be unusable: a file that breaks off, a dress without parts, a part whose fill
    // goes beyond its image of 4 by 4, and "role/nobody", which is not written at all.
    write("role/torn.xml", "<dress");
    write("role/blank.xml", R"(<dress build="man" kind="sword"/>)");
    write("role/beyond.png", Image(4, 4));
    write("role/beyond.xml",
          R"(<dress build="man" kind="sword"><part name="head" fill="0 0 9 9 0 0"/></dress>)");
    for (const char* path : {"role/nobody", "role/torn", "role/blank", "role/beyond"}) {
        RoleArmature& figure = show(path);
        figure.setRace("box");
        figure.setWeapon("weapon/nothing");
        figure.setBoneParticle("weaponL", "nothing.plist");
        figure.cue("win 1");
        run(0.2);
        EXPECT_TRUE(figure.isStandIn()) << path;
        EXPECT_NE(picture(), empty) << path;
        EXPECT_TRUE(log.contains(path)) << path;

        figure.setClothes("role/krut");
        EXPECT_FALSE(figure.isStandIn());
        EXPECT_EQ(figure.playback().name, "win");
    }

    write("bare.xml", "<skeleton/>");
    EXPECT_FALSE(ArmatureNode::loadMountConf(director, "nothing.xml"));
    EXPECT_TRUE(ArmatureNode::loadSkeleton(director, "bare.xml"));
    EXPECT_TRUE(show("role/suea").isStandIn());
}

TEST_F(Figure, AHeadIsCentredOnceTheFightHasMovedItsAnchor)
{
    const LogCapture log;
    for (const char* path : {"role/krut", "role/nobody"}) {
        const auto head = ArmatureNode::createBone(director, path, "head");
        const Size size = head->contentSize();
        // The middle is right when the anchor is 0.5 - 282 / width and 0.5 + 264 / height. A head
        // of 100 by 100 would need -2.32 and 3.14, far outside the usual 0 to 1.
        EXPECT_NEAR((282 + size.width * head->anchor().x) / size.width, 0.5, 1e-4);
        EXPECT_NEAR((-264 + size.height * head->anchor().y) / size.height, 0.5, 1e-4);
    }
    EXPECT_EQ(log.problems().size(), 1u);
}

} // namespace
