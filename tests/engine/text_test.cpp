/*
 * Checks how marked-up text is parsed, broken into lines, measured and painted, with most of the
 * weight on Thai. Parsing is compared through a readable spelling of letters and colours, and
 * layout through lines and sizes. Painting is compared through pixels, a stored golden picture or
 * the draw commands a label records. The widths in the tests depend on the font, so changing the
 * font or its size means choosing them again.
 */
#include "base/log.h"
#include "base/utf8.h"
#include "engine/canvas.h"
#include "engine/sprite.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/text/markup.h"
#include "support/stage/stage.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// The last colour tag is left open, so its colour runs to the end of the text.
const std::string kParagraph = "วีรบุรุษผู้พิทักษ์แดนจันทร์ออกเดินทางข้ามแม่น้ำเพื่อตามหา<c=FF9900FF>ดาบศักดิ์สิทธิ์</c>"
                               "ที่หายไปตั้งแต่คืนพระจันทร์เต็มดวง พลังโจมตี +<c=FF6633FF>40%";

// The letters, with "[RRGGBBAA]" or "[]" wherever their colour changes.
std::string spelled(const MarkedText& marked)
{
    std::string text;
    // Starts empty, so text that begins without a colour gets no "[]" in front. Letters and
    // colours are read by the same index.
    std::optional<Color> last;
    for (size_t i = 0; i < marked.letters.size(); ++i) {
        if (const auto color = marked.colors[i]; color != last)
            text += color ? fmt::format("[{:02X}{:02X}{:02X}{:02X}]", color->r, color->g, color->b,
                                        color->a)
                          : "[]";
        last = marked.colors[i];
        text += utf8::encode(marked.letters.substr(i, 1));
    }
    return text;
}

// How many pixels are neither ground nor full ink, as a share of all that have ink.
double blurOf(const Image& picture)
{
    double soft = 0, inked = 0;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            const int red = picture.colorAt(x, y).r;
            inked += red > 40;
            soft += red > 40 && red < 230;
        }
    return soft / inked;
}

} // namespace

TEST(Markup, ColoursSpansAndForgivesMalformedTags)
{
    // Spans do not nest: one closing tag ends the colour altogether. After eight digits the ">"
    // may be missing, and what follows is then text. A tag with too few digits, or one of another
    // name, stays in the text as written, and a broken byte becomes the replacement character.
    const std::pair<std::string, std::string> cases[] = {
        {"ก<c=7090FFF3>ข</c>ค", "ก[7090FFF3]ข[]ค"},
        {"+<c=FF6633FF>11", "+[FF6633FF]11"},
        {"<c=ff6633ff>a</C>b", "[FF6633FF]a[]b"},
        {"<c=FF0000FF>a<c=00FF00FF>b</c>c", "[FF0000FF]a[00FF00FF]b[]c"},
        {"a</c>b", "ab"},
        {"<C = 7090FFF3> a</c>", "[7090FFF3] a"},
        {"<<c=FF0000FF>a</c>>b", "[FF0000FF]a[]b"},
        {"<c=FF0000FF 12</c>", "[FF0000FF] 12"},
        {"<c=FF0000FFก<c=00FF00FF></c>ข", "[FF0000FF]ก[]ข"},
        {"1 < 2 <c=F00>x <cat> </c", "1 < 2 <c=F00>x <cat> </c"},
        {"a\xFF<", "a\uFFFD<"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(spelled(parseMarkup(text)), expected) << text;
}

TEST(Label, BreaksLinesBetweenWords)
{
    Stage stage;
    const auto linesOf = [&](std::string text, float width) {
        return Label(stage.director, text, {.size = 20, .wrapWidth = width}).layout().lines;
    };
    // Thai puts no spaces between words, so these breaks have to be found within an unbroken run
    // of letters.
    EXPECT_THAT(linesOf("วีรบุรุษออกเดินทางข้ามแม่น้ำ", 110),
                ElementsAre("วีรบุรุษออก", "เดินทางข้าม", "แม่น้ำ"));
    // A width of 0 means no wrapping; only the line feeds break, and an empty line is kept.
    EXPECT_THAT(linesOf("ก\n\nข", 0), ElementsAre("ก", "", "ข"));
    // The no-break space holds its two words together, so the break falls at the ordinary one.
    EXPECT_THAT(linesOf("one two\u00A0three", 105), ElementsAre("one", "two\u00A0three"));
    // The repetition sign belongs to the word before it and must not start a line, although a
    // space stands between them.
    EXPECT_THAT(linesOf("เดินไปเรื่อย ๆ", 102), ElementsAre("เดินไป", "เรื่อย ๆ"));
    // The space at the break belongs to neither line.
    EXPECT_THAT(linesOf("วีรบุรุษออกเดินทางข้ามแม่น้ำ ไปหาดาบ", 285),
                ElementsAre("วีรบุรุษออกเดินทางข้ามแม่น้ำ", "ไปหาดาบ"));
    // Where not even one word fits, a letter still keeps its marks.
    EXPECT_THAT(linesOf("ที่น้ำ", 1), ElementsAre("ที่", "น้ำ"));
}

TEST(Label, MeasuresAndShrinksIntoItsRoom)
{
    Stage stage;
    const auto sizeOf = [&](std::string text, TextStyle style = {}) {
        return Label(stage.director, text, style).contentSize();
    };
    // Neither the tags nor the marks stacked above the letter add to the size.
    EXPECT_EQ(sizeOf("<c=FF0000FF>กี่</c>"), sizeOf("ก"));
    // Full-width signs measure the same as their plain counterparts.
    EXPECT_EQ(sizeOf("（★！）"), sizeOf("(*!)"));
    EXPECT_GT(sizeOf("<c=FF0000FF>ก", {.markup = false}).width, 5 * sizeOf("ก").width);
    // Fitting only shrinks: a text narrower than its room keeps its size.
    EXPECT_EQ(sizeOf("ก", {.fitWidth = 100}), sizeOf("ก"));
    EXPECT_NEAR(sizeOf(kParagraph, {.fitWidth = 300}).width, 300, 0.01);

    const Size boxed = sizeOf(kParagraph, {.size = 40, .wrapWidth = 300, .fitHeight = 120});
    EXPECT_LE(boxed.width, 300);
    EXPECT_LE(boxed.height, 120);
    // The lower bound catches a text shrunk much further than its 120 of height demands.
    EXPECT_GT(boxed.height, 80);
}

TEST(Label, DrawsThaiAsTheGoldenPicture)
{
    Stage stage;
    const auto put = [&](float top, std::string text, const TextStyle& style) {
        auto& label = stage.scene().add<Label>(text, style);
        // Anchored at its upper left corner, so that top is the upper edge of the text whatever
        // its height.
        label.setAnchor({0, 1});
        label.setPosition({40, top});
    };
    // Added before the labels so that it lies beneath them.
    stage.scene().add<ColorLayer>(colors::kSlate);
    put(740, "ที่นี่ น้ำ กู้ ปั๊ม ญี่ปุ่น", {.size = 80});
    put(610, "ที่นี่ น้ำ กู้ ปั๊ม ญี่ปุ่น", {.size = 80, .weight = Weight::Bold, .outline = 16});
    put(460, kParagraph, {.size = 32, .color = colors::kCream, .wrapWidth = 620});
    put(220, kParagraph, {.size = 21, .align = Align::Center, .wrapWidth = 420});
    put(70, "ฐุ ญู ฎู ฟ้า ป่า ฝั่ง “Zoë” ★★（１２）…", {.size = 24, .weight = Weight::Bold, .outline = 5});
    EXPECT_TRUE(matchesGolden(stage.picture(), "thai"));
}

TEST(Label, IsPaintedAnewForANewTextAndForALargerWindow)
{
    Stage stage, expected;
    expected.scene().add<Label>("ญี่ปุ่น", TextStyle{.size = 30}).setPosition({200, 200});
    auto& label = stage.scene().add<Label>("119", TextStyle{.size = 30});
    label.setPosition({200, 200});
    // Has the label painted with its old text first; without this the test could not tell a stale
    // picture from a new one.
    stage.picture();
    label.setText("ญี่ปุ่น");
    EXPECT_EQ(stage.picture().pixels, expected.picture().pixels);

    const double small = blurOf(stage.picture());
    // Twice the window in both directions. Ink painted anew covers about four times the pixels but
    // its soft edge only about twice, so the share of soft pixels nearly halves. A stretched old
    // picture would not get below 0.65.
    stage.director.windowResized(2272, 1536);
    EXPECT_LT(blurOf(stage.picture()), 0.65 * small);
}

TEST(BitmapLabel, SetsLettersAndClustersFromItsPage)
{
    Stage stage;
    Image page(16, 8, Color::rgb(0xFF0000));
    for (int y = 0; y < 8; ++y)
        std::fill_n(page.row(y) + 8, 8, premultiplied(Color::rgb(0x00FF00)));
    stage.write("tiny/page.png", page);
    // E000 is 57344, the second char of the font, so the whole cluster is drawn as that one glyph.
    // 3585 is the plain letter.
    stage.write("tiny/clusters.txt", "E000 กี่\n");
    stage.write("tiny/font.fnt",
                "info density=1\ncommon lineHeight=20\npage id=0 file=\"page.png\"\n"
                "char id=3585 x=0 y=0 width=8 height=8 xoffset=0 yoffset=12 xadvance=10\n"
                "char id=57344 x=8 y=0 width=8 height=8 xoffset=1 yoffset=0 xadvance=12\n");

    auto& label = stage.scene().add<BitmapLabel>("ก?กี่", "tiny/font.fnt");
    label.setAnchor({0, 0});
    // The question mark is not in the font and takes no room: 10 + 12 = 22. The red glyph sits 12
    // below the top of the 20 high line and so covers 0 to 8 from the bottom. The green one starts
    // at 10 + 1 = 11 and covers the upper 8.
    EXPECT_EQ(label.contentSize(), (Size{22, 20}));
    EXPECT_EQ(stage.colorAt({4, 4}), Color::rgb(0xFF0000));
    EXPECT_EQ(stage.colorAt({15, 16}), Color::rgb(0x00FF00));

    // Must exist before the label is made, as the missing font is reported while it is built.
    const LogCapture log;
    EXPECT_EQ(BitmapLabel(stage.director, "ก", "tiny/none.fnt").contentSize(), Size());
    EXPECT_TRUE(log.contains("tiny/none.fnt"));
}

TEST(Label, DrawsNothingForWhatHasNoShape)
{
    Stage stage;
    const auto sizeOf = [&](std::string text) {
        return stage.director.make<Label>(std::move(text))->contentSize();
    };
    // The carriage returns, the bell, the word joiner and the variation selector must leave no
    // trace in the size.
    EXPECT_EQ(sizeOf("ประกาศ\r\nข่าว\x07\u2060\uFE0F\r\n"), sizeOf("ประกาศ\nข่าว\n"));
}

TEST(Label, OfAnyLengthFitsIntoATexture)
{
    std::string text;
    for (int word = 0; word < 4000; ++word)
        text += "ประกาศ\xFF ";
    // Without wrapping the text is extremely wide, at 100 extremely high, so both sides of the
    // texture are put to the test. The broken byte in the words adds a replacement character to
    // each.
    for (const float wrapWidth : {0.0f, 100.0f}) {
        Stage stage;
        auto& label = stage.scene().add<Label>(text, TextStyle{.wrapWidth = wrapWidth});
        label.setAnchor({0, 0});
        DrawList list;
        Canvas canvas(list, {.clip = {0, 0, 1136, 768}});
        label.visit(canvas);
        ASSERT_EQ(list.size(), 1u);
        EXPECT_LE(std::max(list[0].source.width, list[0].source.height), 8192);
    }
}
