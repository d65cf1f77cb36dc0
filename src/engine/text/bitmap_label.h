#pragma once

#include "engine/node.h"
#include "engine/text/bitmap_font.h"

namespace engine {

// One line in a bitmap font, for numbers and captions with a drawn look. Its anchor starts in the
// middle. Timelines change its text property "text".
class BitmapLabel : public Node {
public:
    // `font` is a resource path: "font/anniu.fnt".
    explicit BitmapLabel(Director& director, std::string text = {}, std::string_view font = {});

    const std::string& text() const { return mText; }
    void setText(std::string text);

    std::string caption() const override { return mText; }
    bool setTextProperty(std::string_view name, std::string_view value) override;

protected:
    void draw(Canvas& canvas) override;

private:
    const BitmapFont* mFont;
    std::string mText;
    BitmapFont::Line mLine;
};

} // namespace engine
