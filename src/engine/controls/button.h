#pragma once

#include "engine/control.h"
#include "engine/sprite.h"
#include "engine/text/label.h"

#include <array>

namespace engine {

// A picture that takes a touch, with a title and an icon in its middle if it has them. It is as
// large as its normal picture until it is given a size, and a small one still takes the finger in
// an area of 60 x 60. Its anchor starts in the middle.
class Button : public Control {
public:
    // A state without a look of its own shows the normal one. Of several, the last here holds.
    enum class State { Normal, Highlighted, Selected, Disabled };

    explicit Button(Director& director, std::string_view image = {}, Size size = {});

    // A picture with insets is stretched as a nine-slice.
    void setBackground(State state, SpriteFrame frame);
    void setBackground(State state, std::string_view image);

    // A title that is too long for the button gets smaller.
    void setTitle(std::string title);
    void setTitleStyle(State state, const TextStyle& style);
    void setIcon(std::string_view image, float size);
    // Moves title and icon from the middle: above the lip of a picture that has one.
    void setTitleOffset(Vec2 offset);

    bool isSelected() const { return mSelected; }
    void setSelected(bool selected);
    State state() const;

    // The scale while a finger is on it; 1 keeps it still.
    void setPressedZoom(float zoom) { mPressedZoom = zoom; }

    std::string caption() const override;

protected:
    void draw(Canvas& canvas) override;
    void onEnabledChanged() override;
    void onContentSizeChanged() override { arrange(); }

private:
    struct Look {
        SpriteFrame background;
        std::optional<TextStyle> titleStyle;
    };

    Look& look(State state) { return mLooks[std::size_t(state)]; }
    bool reaches(Vec2 world, float slack) const;
    bool touchBegan(const Touch& touch);
    void touchMoved(const Touch& touch);
    void touchEnded(ControlEvent event);
    void setHighlighted(bool highlighted);
    void arrange();

    std::array<Look, 4> mLooks;
    Handle<Label> mTitle;
    Handle<Sprite> mIcon;
    Vec2 mTitleOffset;
    float mPressedZoom = 0.95f;
    std::optional<Vec2> mRestScale; // while the zoom has the scale
    bool mHeld = false;
    bool mHighlighted = false;
    bool mSelected = false;
};

} // namespace engine
