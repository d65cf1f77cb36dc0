#pragma once

#include "engine/control.h"
#include "engine/controls/edit_line.h"
#include "engine/sprite.h"
#include "engine/text/label.h"

namespace engine {

// One line that the player types into. A touch begins the editing and places the caret; Done, the
// back key or a touch elsewhere ends it. It reports `TouchDown` when touched and `ValueChanged`
// for every edit. Its anchor starts in the middle.
class EditBox : public Control {
public:
    explicit EditBox(Director& director, std::string_view image = {}, Size size = {});

    // Without what an input method is still composing.
    std::string text() const { return mLine.text(); }
    void setText(std::string_view text);

    void setPlaceholder(std::string placeholder);
    // Shows a dot for each letter, and never tells the text as its caption.
    void setPassword(bool password);
    // In letters; 0 is no limit.
    void setMaxLength(std::size_t letters);
    void setStyle(const TextStyle& style, Color placeholderColor);
    void setIcon(std::string_view image);
    // Called after the editing has ended with the Done key.
    void setDoneHandler(Handler<void()> handler) { mDoneHandler = std::move(handler); }

    void beginEditing();
    void endEditing();
    bool isEditing() const { return mEditing; }

    std::string caption() const override { return mLabel->caption(); }

protected:
    void draw(Canvas& canvas) override;
    void onEnabledChanged() override { endEditing(); }
    void onContentSizeChanged() override { show(); }

private:
    bool touchBegan(const Touch& touch);
    bool keyPressed(KeyCode key);
    void edit(const std::function<void()>& change);
    std::string shown(std::u32string_view letters) const;
    float widthOf(std::u32string_view letters) const;
    void show();

    EditLine mLine;
    std::u32string mComposed;
    std::string mPlaceholder;
    TextStyle mStyle{.markup = false};
    Color mPlaceholderColor = colors::kDim;
    bool mPassword = false;
    bool mEditing = false;
    float mScroll = 0; // how far the text has moved left to keep the caret in sight
    Handler<void()> mDoneHandler;

    SpriteFrame mBackground;
    Handle<Sprite> mIcon;
    Handle<Node> mField;
    Handle<Label> mLabel;
    Handle<ColorLayer> mCaret;
    Handle<ColorLayer> mUnderline;
    Timer mBlink;
};

} // namespace engine
