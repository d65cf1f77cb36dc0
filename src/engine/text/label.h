#pragma once

#include "engine/node.h"
#include "engine/text/text_layout.h"
#include "engine/texture.h"

namespace engine {

// A text in the game's font, with colour mark-up. Its content size is that of its lines as soon as
// text or style are set, and its anchor starts in the middle. It is painted for the pixels of the
// window, so it stays sharp at any size. Timelines change its text property "text".
class Label : public Node {
public:
    explicit Label(Director& director, std::string text = {}, TextStyle style = {});

    // As it was given, mark-up included.
    const std::string& text() const { return mText; }
    void setText(std::string text);

    const TextStyle& style() const { return mStyle; }
    void setStyle(const TextStyle& style);
    // Of what stands outside the spans of the mark-up.
    void setTextColor(Color color);

    const TextLayout& layout() const { return mLayout; }

    std::string caption() const override;
    bool setTextProperty(std::string_view name, std::string_view value) override;

protected:
    void draw(Canvas& canvas) override;

private:
    void layOut();
    void paint(float density);

    std::string mText;
    TextStyle mStyle;
    TextLayout mLayout;

    SpriteFrame mPicture;
    Rect mPictureBox;
    float mPaintedDensity = 0;
};

} // namespace engine
