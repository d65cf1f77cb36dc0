/*
 * Puts a text field together from child nodes: a clipping field that holds the text, the caret and
 * an underline, with an optional icon beside it. Committed letters and the caret's place live in
 * `mLine`, while text still being composed is kept apart in `mComposed`. After a change to either,
 * show() lays the whole box out anew from both. Typed text and editing keys run through edit(),
 * which also reports changed letters; the setters call show() directly and report nothing.
 */
#include "engine/controls/edit_box.h"

#include "base/utf8.h"
#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/text/fonts.h"

namespace engine {
namespace {

constexpr float kMargin = 18;
constexpr float kIconSize = 30;
constexpr float kIconRoom = 36;
constexpr float kCaretWidth = 2;
constexpr double kBlinkSeconds = 0.5;

} // namespace

EditBox::EditBox(Director& director, std::string_view image, Size size) : Control(director)
{
    if (!image.empty())
        mBackground = director.textures().frame(image);
    // The children must exist before the size is set, because onContentSizeChanged() calls show(),
    // which places them.
    mField = add();
    mField->setClips(true);
    mLabel = mField->add<Label>();
    mCaret = mField->add<ColorLayer>(colors::kGold);
    mUnderline = mField->add<ColorLayer>(colors::kGold);
    mLabel->setAnchor({0, 0.5f});
    mCaret->setAnchor({0.5f, 0.5f});
    mUnderline->setAnchor({0, 0});

    setAnchor({0.5f, 0.5f});
    setContentSize(size);
    setTouchListener({.began = [this](const Touch& touch) { return touchBegan(touch); }});
    show();
}

void EditBox::setText(std::string_view text)
{
    mLine.setText(text);
    mComposed.clear();
    show();
}

void EditBox::setPlaceholder(std::string placeholder)
{
    mPlaceholder = std::move(placeholder);
    show();
}

void EditBox::setPassword(bool password)
{
    mPassword = password;
    show();
}

void EditBox::setMaxLength(std::size_t letters)
{
    // The line sets its text again, so the caret goes to the end even if nothing is cut.
    mLine.setLimit(letters);
    show();
}

void EditBox::setStyle(const TextStyle& style, Color placeholderColor)
{
    mStyle = style;
    // The player's characters must appear as typed, whatever the given style says about markup.
    mStyle.markup = false;
    mPlaceholderColor = placeholderColor;
    show();
}

void EditBox::setIcon(std::string_view image)
{
    if (!mIcon)
        mIcon = add<Sprite>();
    mIcon->keepSize({kIconSize, kIconSize});
    mIcon->setImage(image);
    show();
}

void EditBox::beginEditing()
{
    if (mEditing || !isEnabled())
        return;
    TextReceiver receiver;
    receiver.insert = [this](std::string_view text) {
        // The inserted text takes the place of the composition. Without this, show() would draw
        // both.
        mComposed.clear();
        edit([&] { mLine.insert(text); });
    };
    receiver.compose = [this](std::string_view text) {
        mComposed = utf8::decode(text);
        show();
    };
    receiver.key = [this](KeyCode key) { return keyPressed(key); };
    // Holds a handle instead of `this`, as the box may be gone by the time the focus is lost.
    receiver.focusLost = [box = Handle(*this)] {
        if (!box)
            return;
        box->mEditing = false;
        box->mComposed.clear();
        box->show();
    };
    director().input().beginTextInput(*this, std::move(receiver));
    mEditing = true;
    show();
}

// Leaves `mEditing` as it is: the focusLost callback clears it and hides the caret.
void EditBox::endEditing()
{
    if (mEditing)
        director().input().endTextInput();
}

void EditBox::draw(Canvas& canvas)
{
    canvas.drawSliced(mBackground, mBackground.insets, Rect::of(contentSize()));
}

bool EditBox::touchBegan(const Touch& touch)
{
    if (!isEnabled() || !containsWorldPoint(touch.location))
        return false;
    const float x = mLabel->toNodeSpace(touch.location).x;
    const std::u32string_view letters = mLine.letters();
    std::size_t place = 0;
    // Finds the letter edge nearest to the touch. With letters 10 wide, x = 14 lies before 15, the
    // middle of the second letter, and gives place 1; x = 16 gives place 2. Behind the last
    // middle, the loop runs out and gives the end.
    for (float before = 0; place < letters.size(); ++place) {
        const float after = widthOf(letters.substr(0, place + 1));
        if (x < (before + after) / 2)
            break;
        before = after;
    }
    mLine.moveTo(place);
    beginEditing();
    // beginEditing() returns early if the editing is already under way, and the moved caret must
    // still be drawn.
    show();
    sendEvent(ControlEvent::TouchDown);
    return true;
}

// Answers false only for a key the box has no use for. During a composition every key counts as
// used but does nothing here.
bool EditBox::keyPressed(KeyCode key)
{
    if (!mComposed.empty()) // the keys are the input method's
        return true;
    switch (key) {
    case KeyCode::KEY_BACKSPACE:
        edit([this] { mLine.eraseBefore(); });
        break;
    case KeyCode::KEY_DELETE:
        edit([this] { mLine.eraseAfter(); });
        break;
    case KeyCode::KEY_LEFT:
        edit([this] { mLine.moveLeft(); });
        break;
    case KeyCode::KEY_RIGHT:
        edit([this] { mLine.moveRight(); });
        break;
    case KeyCode::KEY_HOME:
        edit([this] { mLine.moveTo(0); });
        break;
    case KeyCode::KEY_END:
        edit([this] { mLine.moveTo(mLine.letters().size()); });
        break;
    case KeyCode::KEY_BACK:
        endEditing();
        break;
    case KeyCode::KEY_RETURN:
    case KeyCode::KEY_ENTER:
        endEditing();
        mDoneHandler();
        break;
    default:
        return false;
    }
    return true;
}

void EditBox::edit(const std::function<void()>& change)
{
    // The letters are compared, not the caret, so an arrow key, Backspace at the start or typing
    // at the limit sends no event. The layout is brought up to date before a handler can look at
    // it.
    const std::u32string before = mLine.letters();
    change();
    show();
    if (mLine.letters() != before)
        sendEvent(ControlEvent::ValueChanged);
}

std::string EditBox::shown(std::u32string_view letters) const
{
    // One dot stands for each element of `letters`, marks included, so places in the line and in
    // the shown text agree.
    return mPassword ? utf8::encode(std::u32string(letters.size(), U'•')) : utf8::encode(letters);
}

float EditBox::widthOf(std::u32string_view letters) const
{
    return director().shared<Fonts>().layOut(shown(letters), mStyle).width;
}

void EditBox::show()
{
    // A box 300 wide with an icon has left = 18 + 36 = 54 and room = 300 - 54 - 18 = 228.
    const float left = kMargin + (mIcon ? kIconRoom : 0);
    const float room = std::max(0.0f, contentSize().width - left - kMargin);
    const float middle = contentSize().height / 2;
    if (mIcon)
        mIcon->setPosition({kMargin + kIconSize / 2 - 3, middle});
    // The field is a caret's width larger on both sides, or it would clip the caret at either end
    // of the text.
    mField->setPosition({left - kCaretWidth, 0});
    mField->setContentSize({room + 2 * kCaretWidth, contentSize().height});

    const std::u32string head = mLine.letters().substr(0, mLine.caret());
    const std::u32string all = head + mComposed + mLine.letters().substr(mLine.caret());
    TextStyle style = mStyle;
    // Only the placeholder is fitted into the room; typed text scrolls instead.
    if (all.empty()) {
        style.color = mPlaceholderColor;
        style.fitWidth = room;
    }
    mLabel->setStyle(style);
    mLabel->setText(all.empty() ? mPlaceholder : shown(all));

    const float composedFrom = widthOf(head), caret = widthOf(head + mComposed);
    const float overflow = std::max(0.0f, mLabel->contentSize().width - room);
    // Moves the text no further than the caret needs, and leaves no gap on the right once letters
    // are erased. With room 100, a text of 150 and the caret at its end, the scroll goes from 0 to
    // 50. Erased down to 120, it is limited to the overflow of 20. Without editing, the beginning
    // is shown.
    mScroll = mEditing ? std::min(std::clamp(mScroll, caret - room, caret), overflow) : 0;
    const float start = kCaretWidth - mScroll;
    mLabel->setPosition({start, middle});
    mCaret->setPosition({start + caret, middle});
    mCaret->setContentSize({kCaretWidth, mStyle.size * 1.3f});
    // Lies at the caret's lower end, half of 1.3 sizes below the middle. It spans just the
    // composed part and has no width without one.
    mUnderline->setPosition({start + composedFrom, middle - mStyle.size * 0.65f});
    mUnderline->setContentSize({caret - composedFrom, kCaretWidth});

    // The caret stays lit while the player types.
    mCaret->setVisible(mEditing);
    mBlink.cancel();
    if (mEditing)
        mBlink =
            schedule([this](float) { mCaret->setVisible(!mCaret->isVisible()); }, kBlinkSeconds);
}

} // namespace engine
