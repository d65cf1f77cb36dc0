/*
 * Opens two overlays above the selection screen by calling their operations directly. The news is
 * shown long and short to compare its scrolling, and the skip button is given one function after
 * another to see which of them runs.
 */
#include "engine/controls/scroll_view.h"
#include "login_test.h"

namespace {

class Overlays : public LoginTest {};

TEST_F(Overlays, TheNewsScrollsOnlyWhenItIsLongAndStartsAtItsTop)
{
    launchToSelection();
    for (const int lines : {30, 4}) {
        std::string text = "บรรทัดแรก";
        for (int line = 1; line < lines; ++line)
            text += "\nข่าวดีสำหรับนักผจญภัย";
        call("updateNoticeUI", "popup", true, text);
        settle();
        auto& view = node<engine::ScrollView>("mScrollView");
        auto& content = node<engine::Node>("mContent");
        // The container is 20 taller than the text, 10 of it above the first line.
        EXPECT_EQ(view.container().contentSize().height, content.contentSize().height + 20);
        EXPECT_NEAR(content.worldBox().top(), view.worldBox().top() - 10, 0.1);

        const engine::Vec2 before = view.contentOffset();
        // The same drag moves 30 lines and leaves 4 lines where they are.
        finger().drag({568, 300}, {568, 500});
        EXPECT_EQ(view.contentOffset() != before, lines == 30);
    }
    tap("onClose");
    EXPECT_FALSE(shows("gengxingonggao"));
}

TEST_F(Overlays, TheSkipButtonRunsItsLatestFunctionOnceOrNotAtAll)
{
    launchToSelection();
    std::string skipped;
    const auto skip = [&](const char* name) { return [&skipped, name] { skipped += name; }; };
    call("skipUI", "init", skip("first"));
    call("skipUI", "init", skip("second"));
    tap("onBtnSkip");
    EXPECT_FALSE(shows("onBtnSkip"));

    call("skipUI", "init", skip("third"));
    call("skipUI", "show", false);
    EXPECT_FALSE(shows("onBtnSkip"));
    // The first was replaced and the third hidden before a tap, so neither has run.
    EXPECT_EQ(skipped, "second");
}

} // namespace
