/*
 * Draws small scenes into pictures and compares single pixels or whole images, then checks what
 * the texture cache keeps in memory and how particles live. Most drawing tests use the
 * four-coloured picture of quarters, because one pixel of it tells how a sprite is turned,
 * mirrored or scaled. The cache tests change the budget and look at the bytes a picture still
 * holds, and at whether a released picture comes back unchanged. Expected places are worked out in
 * units, while images read back from the stage are in pixels.
 */
#include "base/log.h"
#include "engine/particles.h"
#include "engine/progress.h"
#include "engine/render/window.h"
#include "engine/sprite.h"
#include "support/stage/stage.h"

#include <random>

using namespace engine;

namespace {

constexpr Color kRed = Color::rgb(0xFF0000);
constexpr Color kGreen = Color::rgb(0x00FF00);
constexpr Color kBlue = Color::rgb(0x0000FF);
// What the stage shows where nothing was drawn, so finding it means an empty pixel.
constexpr Color kNothing = colors::kNight;

// 100 units wide at 2 pixels a unit: red and green above, blue and white below.
Image quarters()
{
    Image image(200, 200);
    for (int y = 0; y < 200; ++y)
        for (int x = 0; x < 200; ++x)
            image.row(y)[x] =
                premultiplied(y < 100 ? (x < 100 ? kRed : kGreen) : (x < 100 ? kBlue : Color{}));
    return image;
}

// Goes through one-pixel images so that a colour is judged by the same measure as whole pictures.
testing::AssertionResult isNear(Color seen, Color wanted)
{
    if (differingPixels(Image(1, 1, seen), Image(1, 1, wanted)) == 0)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << testing::PrintToString(seen);
}

TEST(Drawing, SpritesShowAsTheirNodesSayAtEveryWindowScale)
{
    // The offset is in units from the sprite's middle with y upwards. The sprite reaches 50 units
    // each way, so 45 is still inside and 55 is not.
    struct Case {
        const char* what;
        std::function<void(Sprite&)> change;
        Vec2 fromMiddle;
        Color wanted;
    };
    // Three worked cases: skewed by 45 degrees, a point 40 up moves 40 to the right, so (80, 40)
    // shows the green of (40, 40). Red added to the background leaves its green 22 and blue 48,
    // and half opacity halves them to 11 and 24. The clipping parent ends at x 300, through the
    // sprite's middle, so 325 is cut off and 275 stays.
    const Case cases[] = {
        {"upright", [](Sprite&) {}, {-45, 45}, kRed},
        {"its size", [](Sprite&) {}, {-55, 45}, kNothing},
        {"clockwise", [](Sprite& s) { s.setRotation(80); }, {25, 25}, kRed},
        {"mirrored", [](Sprite& s) { s.setScale({-1, 1}); }, {-25, 25}, kGreen},
        {"flipped", [](Sprite& s) { s.setFlippedY(true); }, {-25, 25}, kBlue},
        {"skewed", [](Sprite& s) { s.setSkew({45, 0}); }, {80, 40}, kGreen},
        {"tinted",
         [](Sprite& s) { s.parent()->setColor(colors::kGold); },
         {25, -25},
         colors::kGold},
        {"half there", [](Sprite& s) { s.parent()->setOpacity(128); }, {-25, 25}, {135, 11, 24}},
        {"no cascade",
         [](Sprite& s) { s.parent()->setAlpha(0), s.parent()->setCascades(false); },
         {-25, 25},
         kRed},
        {"grey", [](Sprite& s) { s.parent()->setGrey(true); }, {25, 25}, {149, 149, 149}},
        {"additive", [](Sprite& s) { s.setAdditive(true); }, {-25, 25}, {255, 22, 48}},
        {"clipped", [](Sprite& s) { s.parent()->setClips(true); }, {25, 25}, kNothing},
        {"inside the clip", [](Sprite& s) { s.parent()->setClips(true); }, {-25, 25}, kRed},
        {"behind", [](Sprite& s) { s.add<ColorLayer>().setZOrder(-1); }, {-25, 25}, kRed},
        {"before", [](Sprite& s) { s.add<ColorLayer>(kBlue); }, {-25, 25}, kBlue},
    };
    const SpriteFrame frame(Texture::create(quarters(), 2));
    // Half a pixel, one pixel and about 1.4 pixels a unit, so shrunk, even and uneven scales are
    // all covered.
    for (const int height : {384, 768, 1080}) {
        Stage stage(height * 2, height);
        for (const Case& one : cases) {
            stage.scene().removeAllChildren();
            Node& parent = stage.scene().add();
            parent.setContentSize({300, 600});
            auto& sprite = parent.add<Sprite>(frame);
            sprite.setPosition({300, 300});
            one.change(sprite);
            EXPECT_TRUE(isNear(stage.colorAt(Vec2{300, 300} + one.fromMiddle), one.wanted))
                << one.what << " at " << height;
        }
    }
}

TEST(Drawing, SmallPicturesAreTheMeanOfTheirPixelsAndGlidingOnesMoveBetweenPixels)
{
    Stage stage;
    Image stripes(256, 256, colors::kBlack);
    // Fills four rows in one go, which relies on the rows lying next to each other in memory.
    // White and black take four rows each.
    for (int y = 0; y < 256; y += 8)
        std::fill_n(stripes.row(y), 256 * 4, 0xFFFFFFFF);
    auto& small = stage.scene().add<Sprite>(Texture::create(stripes));
    small.setPosition({100, 100});
    // One pair of stripes, 8 rows, shrinks to 0.88 of a pixel. Picking single pixels would give
    // black or white, the mean gives the middle grey.
    small.setScale(0.11f);
    for (const float y : {95.f, 98.f, 101.f})
        EXPECT_TRUE(isNear(stage.colorAt({100, y}), {128, 128, 128}));

    auto& edge = stage.scene().add<Sprite>(Texture::create(quarters(), 2));
    // Puts the line between red and green into the middle of a pixel. Unless it glides, the sprite
    // is moved to whole pixels and shows one of the two; gliding, it mixes both by half.
    edge.setPosition({300.5f, 300});
    const Color sharp = stage.colorAt({300.5f, 320});
    EXPECT_TRUE(sharp == kRed || sharp == kGreen);
    edge.setGlides(true);
    EXPECT_TRUE(isNear(stage.colorAt({300.5f, 320}), {128, 128, 0}));
}

TEST(Drawing, SlicesAndSectorsLeaveNoSeam)
{
    // Half transparent, so that both faults can be seen: a pixel painted twice gets a darker or
    // stronger shade, one left out keeps the background.
    const SpriteFrame glass(Texture::create(Image(60, 60, kRed.withAlpha(128)), 2));
    Stage stage(1000, 700);
    auto& slices = stage.scene().add<NineSlice>(glass, Size{333.3f, 211.7f});
    auto& clock = stage.scene().add<Progress>(glass, Progress::Shape::Radial);
    slices.setPosition({300.3f, 300.6f});
    clock.setPosition({800, 300});
    clock.setContentSize({300, 300});
    clock.setPercent(100);

    for (const float rotation : {0.f, 17.f}) {
        slices.setRotation(rotation);
        clock.setRotation(rotation);
        const Image picture = stage.picture();
        // Background and glass painted once are the two shades allowed. A third would come from
        // parts that overlap.
        const std::set<std::uint32_t> shades(picture.pixels.begin(), picture.pixels.end());
        EXPECT_EQ(shades.size(), 2u) << "a pixel was painted twice";
        // The middles of both shapes in pixels: 1000 pixels for 1136 units make 0.88 a unit, so
        // 300 becomes 264 and 800 becomes 704. The area searched lies inside both shapes at either
        // rotation.
        for (const int middle : {264, 704})
            for (int y = 380; y < 490; ++y)
                for (int x = middle - 90; x < middle + 90; ++x)
                    ASSERT_NE(picture.colorAt(x, y), kNothing) << x << ", " << y;
    }
}

TEST(Drawing, ProgressFillsFromTheRightEnd)
{
    using enum Progress::Shape;
    struct Case {
        Progress::Shape shape;
        bool reversed;
        float percent;
        Vec2 filled;
        Vec2 empty;
    };
    // The points lie just beside the edge of the fill. A bar of 100 units at 30 percent ends at
    // -20, between -22 and -18. A radial one at 30 percent has turned 108 degrees clockwise from
    // the top, between the points at about 103 and 114. The 250 percent must be cut to 100.
    const Case cases[] = {
        {Bar, false, 30, {-22, 0}, {-18, 0}},     {Bar, true, 30, {22, 0}, {18, 0}},
        {Stretch, false, 250, {48, 0}, {52, 0}},  {Radial, false, 30, {45, -10}, {45, -20}},
        {Radial, true, 30, {-45, -10}, {10, 45}}, {Radial, false, 95, {-20, 45}, {-10, 45}},
    };
    for (const Case& one : cases) {
        Stage stage;
        auto& progress =
            stage.scene().add<Progress>(Texture::create(Image(100, 100, kRed)), one.shape);
        progress.setPosition({300, 300});
        progress.setReversed(one.reversed);
        // The time run equals the length of the action, so the curve has to end exactly on the
        // wanted percentage.
        progress.runAction(act::progressTo(0.1, one.percent, Ease::ExpoOut));
        stage.run(0.1);
        EXPECT_EQ(stage.colorAt(Vec2{300, 300} + one.filled), kRed) << &one - cases;
        EXPECT_EQ(stage.colorAt(Vec2{300, 300} + one.empty), kNothing) << &one - cases;
    }
}

TEST(Drawing, PaintingOnlyTheChangesGivesTheSamePictureAsPaintingAll)
{
    Stage stage(567, 383);
    const SpriteFrame frame(Texture::create(quarters(), 2));
    // The fixed seed makes every run go through the same changes, so a round named in a failure
    // can be repeated.
    std::mt19937 random(7);
    // Tenths from 0 up to just below the given number, so most places fall between pixels.
    const auto upTo = [&](int most) { return float(random() % unsigned(most * 10)) / 10; };

    for (int round = 0; round < 300; ++round) {
        const auto nodes = stage.scene().children();
        // Adds a sprite until there are 20, then picks one of them. A removal brings the number
        // below 20 and the next round adds again, so the index stays within the list.
        Node& node = nodes.size() < 20 ? stage.scene().add<Sprite>(frame) : *nodes[random() % 20];
        const std::function<void()> changes[] = {
            [&] { node.setPosition({upTo(1300) - 80, upTo(900) - 80}); },
            [&] { node.setPosition({upTo(1136), upTo(768)}); },
            [&] { node.setRotation(upTo(360)); },
            [&] { node.setScale({upTo(6) - 3, upTo(3)}); },
            [&] { node.setAlpha(upTo(1)); },
            [&] { node.setZOrder(int(upTo(5))); },
            [&] { node.removeFromParent(); },
        };
        changes[random() % std::size(changes)]();
        const Image patched = stage.picture();
        // Forces the next picture to be painted in full. The one before was patched from the
        // changes alone, so any difference is an area that was not marked as changed.
        stage.director.window().invalidate();
        ASSERT_TRUE(patched == stage.picture()) << "round " << round;
    }
}

TEST(Pictures, GiveUpTheirPixelsForANewOneUnlessShownOrKeptAndReadThemAgain)
{
    Stage stage;
    TextureCache& textures = stage.director.textures();
    const auto add = [&](const std::string& name) -> Sprite& {
        stage.write(name, quarters());
        auto& sprite = stage.scene().add<Sprite>(name);
        sprite.setPosition({300, 300});
        return sprite;
    };
    // Repaints fully several times, so the cache sees for a number of frames which pictures are in
    // use and at what size.
    const auto paintAWhile = [&] {
        for (int frame = 0; frame < 10; ++frame) {
            stage.director.window().invalidate();
            stage.director.render();
        }
        return stage.picture();
    };
    // Zero means that the pixels are given up while the sprite still has its texture, which can
    // read them again.
    const auto bytesOf = [](const Sprite& sprite) { return sprite.frame().texture->bytes(); };

    Sprite &shown = add("shown.png"), &hidden = add("hidden.png"), &small = add("small.png");
    const std::size_t whole = bytesOf(shown);
    hidden.setVisible(false);
    small.setScale(0.5f);
    const Image before = paintAWhile();
    add("within_the_budget.png").setVisible(false);
    EXPECT_EQ(bytesOf(hidden), whole);

    // One byte is less than any picture, so from here each new one asks for room. What is loaded
    // after keepWhatIsAskedFor is spared though it is not shown.
    textures.setBudget(1);
    textures.keepWhatIsAskedFor();
    Sprite& kept = add("kept.png");
    kept.setVisible(false);
    paintAWhile();
    add("new.png").setVisible(false);
    EXPECT_EQ(bytesOf(shown), whole);
    EXPECT_EQ(bytesOf(kept), whole);
    EXPECT_EQ(bytesOf(hidden), 0u);
    EXPECT_TRUE(paintAWhile() == before);
    EXPECT_LT(bytesOf(small), whole / 3) << "the halved copy is all that it needs";

    // Also ends the keeping: the next new picture may now take the pixels of "kept.png".
    textures.releaseUnused();
    add("after.png").setVisible(false);
    EXPECT_EQ(bytesOf(kept), 0u);

    // Takes the pixels of what is not shown without waiting for a new picture. The small one is
    // visible now and goes only after it was hidden and some frames were painted.
    textures.dropUnshown();
    EXPECT_GT(bytesOf(small), 0u);
    small.setVisible(false);
    paintAWhile();
    textures.dropUnshown();
    EXPECT_EQ(bytesOf(small), 0u);

    // All files hold the same picture at the same place, so swapping the two must give the same
    // image as before, with the pixels read again from the files.
    shown.setVisible(false);
    hidden.setVisible(true);
    small.setVisible(true);
    EXPECT_TRUE(stage.picture() == before);
    EXPECT_EQ(bytesOf(shown), whole) << "pictures that take turns do not push each other out";
}

TEST(Pictures, AreLoadedOnceWithTheirFactsAndReleasedWhenUnused)
{
    using namespace std::string_literals;
    Stage stage;
    stage.write("plain.png", quarters());
    std::string png = *stage.director.resources().read("plain.png");
    const std::string facts = "nimbrel\0density=2 pivot=0.5,0.25 insets=1,2,3,4"s;
    const std::string checksum = "\x8C\x6B\xBE\x89"s;
    // A PNG starts with 8 bytes of signature and a header chunk of 25, so 33 is the first place
    // for another chunk. Its length takes four bytes, of which the last is enough here. The
    // checksum covers the type and the text, so it has to be worked out again if the facts change.
    png.insert(33, "\0\0\0"s + char(facts.size()) + "tEXt" + facts + checksum);
    stage.write("dense.png", png);
    stage.write("cut.png", png.substr(0, 100));

    TextureCache& textures = stage.director.textures();
    auto& sprite = stage.scene().add<Sprite>("dense.png");
    // 200 pixels at a density of 2 are 100 units.
    EXPECT_EQ(sprite.contentSize(), (Size{100, 100}));
    EXPECT_EQ(sprite.anchor(), (Vec2{0.5f, 0.25f}));
    EXPECT_EQ(sprite.frame().insets, (Insets{1, 2, 3, 4}));

    // Only the cache holds this texture, so releaseUnused may drop it, while the one used by the
    // sprite must be handed out again as the same object.
    const std::weak_ptr unused = textures.frame("plain.png").texture;
    EXPECT_FALSE(unused.expired());
    textures.releaseUnused();
    EXPECT_TRUE(unused.expired());
    EXPECT_EQ(textures.frame("dense.png").texture, sprite.frame().texture);

    // Above the budget, a new picture pushes out the one unused for longest, but none in use.
    for (const char* name : {"a.png", "b.png", "c.png"})
        stage.write(name, png);
    const std::weak_ptr older = textures.frame("a.png").texture;
    const std::weak_ptr newer = textures.frame("b.png").texture;
    // Set to exactly what is held now, so the next picture is the first to go over it.
    textures.setBudget(textures.bytes());
    textures.frame("c.png");
    EXPECT_TRUE(older.expired() && !newer.expired());
    EXPECT_EQ(textures.frame("dense.png").texture, sprite.frame().texture);

    const LogCapture log;
    const std::string absolute = stage.folder() / "plain.png";
    // Leads out of the folder and back in to a file that exists. It is refused for its way, as the
    // absolute path is, and not because nothing was found.
    const std::string outside = "a/../../" + stage.folder().filename().string() + "/plain.png";
    for (const std::string& path : {"none.png"s, "none.png"s, "cut.png"s, absolute, outside})
        EXPECT_FALSE(textures.frame(path)) << path;
    // Five tries but four complaints: the second request for "none.png" fails without a new
    // message.
    EXPECT_EQ(log.problems().size(), 4u);
}

TEST(Particles, FlyAndDieAsTheirFileSays)
{
    Stage stage;
    stage.write("effect/particle/up.plist", R"(<particles rate="30" duration="2" life="1"
        angle="90" speed="100" width="40" color="#FF0000"/>)");
    const Handle<Particles> cloud = stage.scene().add<Particles>("effect/particle/up.plist");
    cloud->setPosition({300, 300});

    stage.run(1.5);
    // 30 a second that live for one second keep about 30 alive once the first second is over.
    EXPECT_NEAR(double(cloud->count()), 30, 1);
    // At 100 units a second a particle climbs 100 in its life, so 50 above the source lies in the
    // stream and 30 below it stays empty.
    EXPECT_GT(stage.colorAt({300, 350}).r, 240);
    EXPECT_EQ(stage.colorAt({300, 270}), kNothing);
    // Now 3.2 seconds in: the source stopped at 2 and its last particles died by 3.
    stage.run(1.7);
    EXPECT_EQ(cloud->count(), 0u);
}

} // namespace
