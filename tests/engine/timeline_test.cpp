/*
 * Plays small timelines on one sprite and checks which events are heard, in what order, and where
 * the sprite stands. Text is parsed into a timeline and handed to the player with a function that
 * finds nodes by name; the tests then advance the player by hand, so time moves only as they say.
 * Handlers append to one shared string, which has to be cleared between runs.
 */
#include "engine/sprite.h"
#include "engine/timeline.h"
#include "support/stage/stage.h"

using namespace engine;

namespace {

class TimelineTest : public testing::Test {
protected:
    void play(std::string_view text, float tween = 0)
    {
        const auto element = XmlElement::parse(text, "test.ca");
        // Only "a" is found. Other names give null, and their tracks must then be passed over.
        player->play(
            std::make_shared<Timeline>(Timeline::read(*element)),
            [this](std::string_view name) { return name == "a" ? &node : nullptr; }, tween);
        EXPECT_TRUE(element->errors().empty());
    }

    // The events are out of order on purpose: they have to come by time, and the two at 0.3 in the
    // order written.
    static constexpr std::string_view kBlow = R"(
        <timeline length="1">
          <track node="a"><key t="0" x="0"/><key t="1" x="100"/></track>
          <event t="1" name="c"/><event t="0" name="a"/><event t="0.3" name="b"/><event t="0.3" name="B"/>
        </timeline>)";

    Stage stage;
    Sprite& node = stage.scene().add<Sprite>();
    // Held by pointer so that a handler can destroy it, and declared after the sprite so that it
    // goes first.
    std::unique_ptr<TimelinePlayer> player = std::make_unique<TimelinePlayer>();
    std::string heard;
};

TEST_F(TimelineTest, EventsComeOnceAPassWhateverTheStep)
{
    player->setEventHandler([&](const Timeline::Event& event) {
        heard += event.name;
        // The sprite must already stand where the event's time puts it, even when one step runs
        // far beyond that.
        EXPECT_NEAR(node.position().x, event.time * 100, 0.01);
    });
    player->setEndHandler([&] { heard += '.'; });
    for (const int steps : {1, 5, 25, 75, 1000}) {
        for (const bool loops : {false, true}) {
            heard.clear();
            play(kBlow);
            player->setLoops(loops);
            for (int step = 0; step < steps; ++step)
                player->advance(2.5f / float(steps));
            // 2.5 of time makes two full passes and half a third, which gets past 0.3 but not to
            // "c".
            EXPECT_EQ(heard, loops ? "abBcabBcabB" : "abBc.") << steps << " steps";
        }
    }
}

TEST_F(TimelineTest, AHandlerMayDoAnythingToItsPlayer)
{
    // Each acts during "b", while "B" of the same time is still due and must no longer come. The
    // reset has to stay last, since the next pass would use the player it destroyed.
    const std::pair<std::function<void()>, std::string> cases[] = {
        {[&] { player->stop(); }, "ab"},
        {[&] { player->setEventHandler({}); }, "ab"},
        {[&] { play(R"(<timeline><event name="x"/></timeline>)"); }, "abx"},
        {[&] { player->seek(0.9f); }, "abc"},
        {[&] { player.reset(); }, "ab"},
    };
    for (const auto& one : cases) {
        heard.clear();
        player->setEventHandler([&](const Timeline::Event& event) {
            heard += event.name;
            if (event.name == "b")
                one.first();
        });
        play(kBlow);
        for (int step = 0; step < 2 && player; ++step)
            player->advance(5);
        EXPECT_EQ(heard, one.second);
    }
}

TEST_F(TimelineTest, KeysEaseStepAndBlend)
{
    stage.write("b.png", Image(8, 8));
    play(R"(<timeline><track node="nobody"><key x="1"/></track><track node="a">
              <key t="0" at="0 10" color="black" visible="true"/>
              <key t="1" at="100 10" ease="in" image="b.png"/>
              <key t="2" color="#FF0000" visible="false"/></track></timeline>)");
    player->advance(0.5f);
    // Easing in squares the progress: 0.5 becomes 0.25, hence 25. The image does not blend and
    // waits for its key at 1.
    EXPECT_EQ(node.position(), (Vec2{25, 10}));
    EXPECT_FALSE(node.frame());
    player->advance(0.5f);
    // The middle key names no colour, so black goes to red over the whole 0 to 2 and is halfway at
    // 1.
    EXPECT_EQ(node.color(), Color::rgb(0x800000));
    EXPECT_TRUE(node.frame() && node.isVisible());
    player->advance(1);
    EXPECT_FALSE(node.isVisible() || player->isPlaying());

    // The tween of 1 blends from where the sprite was left, at 100, towards 200; a quarter of the
    // way is 125.
    play(R"(<timeline loop="true"><track node="a"><key x="200"/></track></timeline>)", 1);
    player->advance(0.25f);
    EXPECT_EQ(node.position().x, 125);
}

} // namespace
