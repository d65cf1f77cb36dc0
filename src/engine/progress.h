#pragma once

#include "engine/node.h"
#include "engine/texture.h"

namespace engine {

// Shows a share of a picture. Timelines change its property "percent".
class Progress : public Node {
public:
    enum class Shape {
        Bar,     // cut off; the filled part holds on to the left end, or reversed to the right
        Stretch, // the same, as a nine-slice that keeps both its ends
        Radial,  // from twelve o'clock clockwise, or reversed the other way
    };

    explicit Progress(Director& director, SpriteFrame frame = {}, Shape shape = Shape::Bar);
    Progress(Director& director, std::string_view path, Shape shape = Shape::Bar);

    // Keeps the content size, if there is one.
    void setFrame(SpriteFrame frame);
    void setReversed(bool reversed) { restyle(mReversed, reversed); }
    // From 0 to 100; anything beyond is cut to that.
    float percent() const { return mPercent; }
    void setPercent(float percent);

    bool setProperty(std::string_view name, float value) override;
    std::optional<float> property(std::string_view name) const override;

protected:
    void draw(Canvas& canvas) override;

private:
    void drawBar(Canvas& canvas) const;
    void drawRadial(Canvas& canvas) const;

    SpriteFrame mFrame;
    Shape mShape;
    float mPercent = 0;
    bool mReversed = false;
};

namespace act {
// For a progress display.
Action progressTo(double seconds, float percent, Ease ease = Ease::Linear);
} // namespace act

} // namespace engine
