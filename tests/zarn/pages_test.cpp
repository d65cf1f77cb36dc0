// Pages to look at, drawn by the engine as the game draws them: <build>/pictures/zarn_*.png.

#include "base/log.h"
#include "support/duel/duel.h"
#include "support/stage/stage.h"
#include "zarn/zarn.h"

#include <fmt/core.h>

using namespace engine;
using namespace zarn;

namespace {

// Collects snapshots in rows, and saves them when it goes.
class Page {
public:
    Page(std::string name, int columns) : mName(std::move(name)), mColumns(columns) {}

    // The tests declare their page before the stage or booth, so it is destroyed last, and
    // problems logged while those are torn down still count.
    ~Page()
    {
        EXPECT_EQ(mLog.problems(), std::vector<std::string>{});
        // The first cell sets the grid below, so an empty page has to stop here.
        if (mCells.empty()) {
            ADD_FAILURE() << mName << ": nothing was drawn";
            return;
        }
        // Every cell gets the room of the first one plus two pixels as a gap. Cells of one page
        // must therefore not be larger than its first: 284 by 192 gives steps of 286 by 194.
        const int width = mCells[0].width + 2;
        const int height = mCells[0].height + 2;
        const int count = int(mCells.size());
        // The number of rows is rounded up: 16 cells in 10 columns give 15 / 10 + 1 = 2 rows, and
        // 10 cells give 9 / 10 + 1 = 1.
        Image page(width * mColumns, height * ((count - 1) / mColumns + 1), colors::kNight);
        for (int i = 0; i < count; ++i) {
            // Copied line by line, as the page is wider than the cell. With 14 columns, cell 15
            // lands in row 1, column 1. The division has to come before the multiplication by the
            // height, because it drops the remainder.
            for (int y = 0; y < mCells[i].height; ++y)
                std::copy_n(mCells[i].row(y), mCells[i].width,
                            page.row(i / mColumns * height + y) + i % mColumns * width);
        }
        EXPECT_TRUE(page.save(pictureFolder() / ("zarn_" + mName + ".png")));
    }

    void add(Image cell) { mCells.push_back(std::move(cell)); }

    // Snapshots spread evenly over the coming seconds.
    void addStrip(Stage& stage, double seconds, int count)
    {
        // Time moves on before each picture, so the first one shows the end of the first share and
        // not the start. Each share is walked in eight small steps: 2.3 seconds in 10 pictures
        // make 0.23 a picture and about 0.029 a step.
        for (int i = 0; i < count; ++i) {
            for (int step = 0; step < 8; ++step)
                stage.director.step(seconds / count / 8);
            add(stage.picture());
        }
    }

private:
    std::string mName;
    int mColumns;
    std::vector<Image> mCells;
    LogCapture mLog;
};

// A window in which one figure fills the height.
struct Booth : Stage {
    // The layer lies behind the figure and stays when show() changes it. Half of its width of 1136
    // is 568, where show() puts the figure.
    Booth() : Stage(240, 240) { scene().add<ColorLayer>(Color::rgb(0x2B3A7C), Size{1136, 1136}); }

    RoleArmature& show(std::string_view path)
    {
        // Tag 1 marks the figure on show. The old one goes first, so a reference from an earlier
        // call must not be used after the next.
        scene().removeChildByTag(1);
        auto& figure = scene().addChild(RoleArmature::create(director, path), 0, 1);
        figure.setPosition({568, 120});
        figure.setScale(1.85f);
        return figure;
    }
};

void playAll(Page& page, std::initializer_list<const char*> paths, int frames)
{
    for (const char* path : paths) {
        // Each animation gets a stage and a duel of its own, so nothing left over from the one
        // before gets into its pictures.
        Stage stage(284, 192);
        Duel duel(stage.scene(), "asvin", "kraithong", "effect/map/map_game01.map");
        CA& animation = duel.place(fmt::format("effect/{}.ca", path));
        animation.activeSession(CA::kHitSession, true);
        animation.play();
        // Stops at 85 % of the length, so the last picture still shows something of the animation.
        // The callers pass as many frames as their page has columns, which gives each animation
        // one row.
        page.addStrip(stage, animation.length() * 0.85, frames);
    }
}

TEST(Pages, AllFigures)
{
    Page page("figures", 14);
    Booth booth;
    for (std::string path : booth.director.resources().list("role", ".xml")) {
        // These two are not drawn as figures and get no cell.
        if (path == "role/skeleton.xml" || path == "role/mount.xml")
            continue;
        // Cuts off the four characters of ".xml", as show() wants the bare path: "role/role2.xml"
        // becomes "role/role2".
        EXPECT_FALSE(booth.show(path.substr(0, path.size() - 4)).isStandIn()) << path;
        page.add(booth.picture());
    }
}

TEST(Pages, Weapons)
{
    Page page("weapons", 10);
    Booth booth;
    const char* glows[] = {"lv", "lan", "zi", "cheng"};
    for (const char* race : {"dual", "pike", "staff", "sword", "heavy", "box"}) {
        // Ten numbers fill the ten columns, so each race has its own row.
        for (int number = 0; number < 10; ++number) {
            RoleArmature& figure = booth.show("role/role2");
            figure.setRace(race);
            figure.setWeapon(fmt::format("weapon/{}_{:03}", race, number));
            for (const char* bone : {"weaponL", "weaponR"}) {
                // Numbers 0 to 5 are drawn plain, and 6 to 9 take the four glows in turn: number 7
                // gets glows[1], "lan". Each glow is put on both hands.
                if (number > 5)
                    figure.setBoneParticle(
                        bone,
                        fmt::format("effect/particle/wuqiqianghua_{}.plist", glows[number - 6]));
            }
            page.add(booth.picture());
        }
    }
}

TEST(Pages, Movements)
{
    // Figure, movement, and the seconds over which its ten pictures are spread.
    const std::tuple<const char*, const char*, double> movements[] = {
        {"ngao", "attack", 0.56},
        {"thuan", "attack", 0.6},
        {"chan", "attack", 0.74},
        {"asvin", "attack", 0.65},
        {"khao", "attack", 0.7},
        {"manora", "attack", 0.7},
        {"archer", "attack", 0.53},
        {"suea", "attack", 0.66},
        {"singh", "hit", 0.53},
        {"kraithong", "fall", 0.46},
        {"kraithong", "rise", 1},
        {"krut", "win", 2.3},
        {"singh", "lose", 1},
        {"saming", "stand_jingji_001", 1.4},
        {"phraya", "stand_jingji_002", 1.4},
        {"wanon", "stand_jingji_003", 1.7},
    };
    Page page("movements", 10);
    Booth booth;
    for (const auto& [word, name, seconds] : movements) {
        RoleArmature& figure = booth.show(fmt::format("role/{}", word));
        // Replaces the larger scale that show() has just set.
        figure.setScale(1.6f);
        figure.playAnimation(name);
        page.addStrip(booth, seconds, 10);
    }
}

TEST(Pages, SkillFamilies)
{
    Page page("skills", 9);
    playAll(page,
            {"skill/swing_fire_x2", "skill/thrust_lightning", "skill/bolt_ice",
             "skill/burst_poison", "skill/shield_holy", "skill/curse_dark", "skill/heal_wind",
             "skill/summon_steel", "skill/ultimate_swing_fire", "skill/ultimate_summon_ice"},
            9);
}

TEST(Pages, Events)
{
    Page page("events", 7);
    playAll(page,
            {"skill/kaichang", "skill/kaichang_boss", "ca/jingyingchuchang", "ca/fight", "ca/ko",
             "skill/common_miss", "skill/death_fire", "skill/common_revive", "ca/youwin"},
            7);
}

TEST(Pages, States)
{
    Page page("states", 7);
    Stage stage(284, 192);
    Duel duel(stage.scene(), "asvin", "hima", "effect/map/map_game01.map");
    for (const std::string& path : stage.director.resources().list("effect/buff", ".ca")) {
        // Both sides are played at once, so one picture shows the state on the left and on the
        // right.
        for (bool left : {true, false})
            duel.place(path, left).play();
        page.addStrip(stage, 0.36, 1);
        // All states share one stage, so the layer is emptied before the next. The first entry is
        // taken again and again, because the others move up when it goes, until there is none.
        while (CA* animation = duel.layer.getCAAt(0))
            animation->removeFromParent();
    }
}

TEST(Pages, Maps)
{
    Page page("maps", 5);
    // The unnamed stage only serves to list the files; each map is then drawn in a stage of its
    // own.
    for (const std::string& path : Stage().director.resources().list("effect/map", ".map")) {
        Stage stage(480, 270);
        Duel duel(stage.scene(), "krut", "saming", path);
        page.addStrip(stage, 1.5, 1);
    }
}

TEST(Pages, Scenes)
{
    Page page("scenes", 2);
    Stage stage;
    // Returns the animation already playing, so that callers can still hang a figure or a number
    // on it.
    const auto show = [&](std::string_view path, Vec2 at = {}) -> CA& {
        CA& animation = stage.scene().addChild(CA::create(stage.director, path));
        animation.setPosition(at);
        animation.play();
        return animation;
    };
    // Empties the scene after the picture, so references from show() are no longer valid after a
    // snap.
    const auto snap = [&](double seconds) {
        page.addStrip(stage, seconds, 1);
        stage.scene().removeAllChildren();
    };

    show("effect/map/map_login.map");
    snap(2);

    show("effect/map/map_universe2.map");
    show("effect/ca/xuanze_chuji_thuan.ca", {470, 130});
    snap(2);

    show("effect/ca/loading1.ca");
    // The four stand 280 apart, at x = 90, 370, 650 and 930, each with an attacker of its own.
    for (int number = 1; number <= 4; ++number)
        show(fmt::format("effect/ca/muzhuang_00{}.ca", number), {280.0f * number - 190, 30})
            .addArmatureTarget("attacker", RoleArmature::create(stage.director, "role/himan"));
    snap(0.76);

    // Built only now, because the snap before it would have removed the duel from the scene.
    Duel duel(stage.scene(), "singh", "yaksa", "effect/map/map_game01.map");
    duel.figure(false).setBoneParticle("weaponR", "effect/particle/wuqiqianghua_zi.plist");
    CA& stones = duel.place("effect/ca/xiangqian_heavy.ca");
    // Stone k is bound to the place "baoshifu" with the same number, and all four are in place
    // before play().
    for (int k = 1; k <= 4; ++k)
        stones.addChildTarget(fmt::format("baoshi{}", k),
                              CA::create(stage.director, fmt::format("effect/ca/baoshi{}.ca", k)),
                              fmt::format("baoshifu{}", k), true);
    stones.play();
    CA& skill = duel.place("effect/skill/swing_fire.ca");
    skill.activeSession(CA::kHitSession, true);
    skill.play();
    // The skill runs ahead before the number appears, so the picture shows it 0.6 + 0.18 = 0.78
    // seconds in, and the number only 0.18.
    stage.run(0.6);
    show("effect/ca/paopao_baoji_right.ca", {768, 0})
        .addTarget("num", createSpriteFromPath(stage.director, "image/no/red_08.png"));
    snap(0.18);
}

} // namespace
