/*
 * Shows one line of text in a bitmap font that Fonts owns. setText lays the line out and stores
 * it, and draw only replays the stored pieces. Without a font the line stays empty, and the node
 * takes the size of an empty line.
 */
#include "engine/text/bitmap_label.h"

#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/text/fonts.h"

namespace engine {

BitmapLabel::BitmapLabel(Director& director, std::string text, std::string_view font)
    : Node(director), mFont(font.empty() ? nullptr : director.shared<Fonts>().bitmapFont(font))
{
    setAnchor({0.5f, 0.5f});
    setText(std::move(text));
}

void BitmapLabel::setText(std::string text)
{
    restyle(mText, text);
    if (mFont)
        mLine = mFont->set(mText);
    setContentSize(mLine.size);
}

bool BitmapLabel::setTextProperty(std::string_view name, std::string_view value)
{
    if (name != "text")
        return Node::setTextProperty(name, value);
    setText(std::string(value));
    return true;
}

void BitmapLabel::draw(Canvas& canvas)
{
    for (const BitmapFont::Piece& piece : mLine.pieces)
        canvas.draw(piece.frame, piece.box);
}

} // namespace engine
