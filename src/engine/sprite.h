#pragma once

#include "engine/node.h"
#include "engine/texture.h"

namespace engine {

// A picture. It starts with its `SpriteFrame`'s size and with its pivot as the anchor; another
// content size stretches it. Timelines change its text property "image".
class Sprite : public Node {
public:
    explicit Sprite(Director& director, SpriteFrame frame = {});
    // A missing picture is logged, and leaves an empty sprite.
    Sprite(Director& director, std::string_view path);

    const SpriteFrame& frame() const { return mFrame; }
    // Takes the new picture's size, unless `keepSize` was called; the anchor stays.
    void setFrame(SpriteFrame frame);
    void setImage(std::string_view path);
    // Every picture, now and later, is stretched to this size.
    void keepSize(Size size);
    // Mirrors the picture inside its box, and not the children.
    void setFlippedX(bool flipped) { restyle(mFlippedX, flipped); }
    void setFlippedY(bool flipped) { restyle(mFlippedY, flipped); }

    bool setTextProperty(std::string_view name, std::string_view value) override;

protected:
    void draw(Canvas& canvas) override;

private:
    SpriteFrame mFrame;
    bool mKeepsSize = false;
    bool mFlippedX = false;
    bool mFlippedY = false;
};

// A picture that takes any size without distorting its borders. The insets are the picture's own,
// or a third of it on each side when it has none.
class NineSlice : public Node {
public:
    explicit NineSlice(Director& director, SpriteFrame frame = {}, Size size = {});
    NineSlice(Director& director, std::string_view path, Size size = {});

    const SpriteFrame& frame() const { return mFrame; }
    // Keeps the content size, if there is one.
    void setFrame(SpriteFrame frame);
    void setImage(std::string_view path);
    const Insets& insets() const { return mInsets; }
    void setInsets(const Insets& insets) { restyle(mInsets, insets); }

    bool setTextProperty(std::string_view name, std::string_view value) override;

protected:
    void draw(Canvas& canvas) override;

private:
    SpriteFrame mFrame;
    Insets mInsets;
};

// A rectangle of one colour: veils, rules, flashes. The colour's alpha becomes the node's;
// neither passes on to its children.
class ColorLayer : public Node {
public:
    explicit ColorLayer(Director& director, Color color = {}, Size size = kDesignSize);

protected:
    void draw(Canvas& canvas) override;
};

namespace act {
// For a sprite.
Action animate(FrameAnimation animation);
} // namespace act

} // namespace engine
