/*
 * Plays a conversation in a popup, with one speaker on each side and one line at a time.
 * `playScenario` collects the keys of a scene and hands its lines to `playConversation`, which
 * opens the popup, binds a `ScenePlayer` to it and starts it. Each tap then calls `goOn`, which
 * shows the next line or finishes after the last. The skip button finishes directly.
 */
#include "ui/story/scene_player.h"

#include "base/log.h"
#include "cfg/config.h"
#include "engine/text/label.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/motion.h"
#include "ui/pieces.h"
#include "ui/popup.h"
#include "zarn/ca.h"

#include <utility>

namespace ui {

using namespace engine;

namespace {

constexpr Color kListening{128, 124, 164};
constexpr double kStepSeconds = 0.2;
constexpr float kStepLength = 70;

// One of the two places in which a speaker stands.
struct Position {
    Handle<zarn::RoleArmature> figure;
    // Where the document put the figure; each step ends here.
    Vec2 home;
    // The figure shown last, or 0 while the place counts as empty.
    int coatId = 0;
    std::string name;
    Timer step;
};

// Lives in the callbacks of its popup.
class ScenePlayer {
public:
    ScenePlayer(Frame& frame, Conversation conversation, std::function<void()> then)
        : mFrame(frame), mConversation(std::move(conversation)), mThen(std::move(then))
    {
    }

    void bind(Binder& b)
    {
        b.outlet("mPlace", mPlace);
        b.outlet("mLeft", mLeft.figure);
        b.outlet("mRight", mRight.figure);
        b.outlet("mSpeech", mSpeech);
        b.outlet("mNameTag", mNameTag);
        b.outlet("mTxtName", mTxtName);
        b.outlet("mText", mText);
        b.outlet("mTitle", mTitle);
        b.outlet("mTxtTitle", mTxtTitle);
        b.outlet("mBtnSkipScene", mBtnSkipScene);
        b.callback("onSkipScene", [this] { finish(); });
    }

    void start(Popup& popup)
    {
        // Comes after `bind` has filled the handles. The homes and the inset must be read before
        // the first line moves a figure or the name tag.
        mPopup = popup;
        mLeft.home = mLeft.figure->position();
        mRight.home = mRight.figure->position();
        mNameInset = mNameTag->position().x;
        mTxtTitle->setText(mConversation.title);
        mTitle->setVisible(!mConversation.title.empty());
        mBtnSkipScene->setVisible(mConversation.lines.size() > 1);
        // A map that cannot be created is left out, and the conversation plays without it.
        if (!mConversation.map.empty())
            if (auto map = zarn::CA::create(mFrame.director, mConversation.map))
                mPlace->addChild(std::move(map)).play();
        goOn();
    }

    void goOn()
    {
        // `mNext` counts the lines already shown. With two lines, `start` shows the first, one tap
        // the second, and the next tap finishes.
        if (mNext == mConversation.lines.size())
            return finish();
        const DialogLine& line = mConversation.lines[mNext++];
        showFigure(line);
        showWords(line);
        mFrame.audioWrapper.playVoice(line.sound);
    }

private:
    void showFigure(const DialogLine& line)
    {
        Position& speaker = line.left ? mLeft : mRight;
        Position& listener = line.left ? mRight : mLeft;
        speaker.figure->setColor({});
        listener.figure->setColor(kListening);
        // Nobody stands on both sides, but two characters can share a figure.
        if (listener.coatId == line.coatId && listener.name == line.name) {
            // Forgetting the figure makes a later line on that side dress it again and step in,
            // even if the same character returns there.
            listener.coatId = 0;
            listener.figure->setVisible(false);
        }
        // Set before the early return, as the name can change while the figure stays the same.
        speaker.name = line.name;
        // Stores the new figure and compares it with the old one. If one side speaks with the
        // figures 7, 7 and 9, it steps in for the first and third lines only.
        if (std::exchange(speaker.coatId, line.coatId) == line.coatId)
            return;

        dressAs(mFrame, *speaker.figure, line.coatId);
        speaker.figure->setVisible(true);
        // Starts 70 outside its home, to the left on the left side and to the right on the other,
        // and moves inwards.
        speaker.figure->setPosition(speaker.home + Vec2{line.left ? -kStepLength : kStepLength, 0});
        // With quick taps the previous step may still be moving this figure, and it would pull
        // against the new one.
        speaker.step.cancel();
        speaker.step =
            runInRealTime(*speaker.figure, act::moveTo(kStepSeconds, speaker.home, Ease::CubicOut));
    }

    void showWords(const DialogLine& line)
    {
        // The right side mirrors the left: with an inset of 120 in a box 600 wide, the tag stands
        // at 120 or at 480.
        const float x = line.left ? mNameInset : mSpeech->contentSize().width - mNameInset;
        mNameTag->setPosition({x, mNameTag->position().y});
        mTxtName->setText(line.name);
        // Changes a copy of the current style, so that everything but the markup setting is kept.
        TextStyle style = mText->style();
        style.markup = line.markup;
        mText->setStyle(style);
        mText->setText(line.text);
    }

    void finish()
    {
        mFrame.audioWrapper.playVoice({});
        // A tap and the skip button can both arrive here, but `close` runs `mThen` only for the
        // first call.
        mPopup->close(mThen);
    }

    Frame& mFrame;
    Conversation mConversation;
    std::function<void()> mThen;
    std::size_t mNext = 0;
    float mNameInset = 0;

    Handle<Popup> mPopup;
    Position mLeft;
    Position mRight;
    Handle<Node> mPlace, mSpeech, mNameTag, mTitle, mBtnSkipScene;
    Handle<Label> mTxtName, mText, mTxtTitle;
};

} // namespace

void playConversation(Frame& frame, Conversation conversation, std::function<void()> then)
{
    if (conversation.lines.empty())
        return then ? then() : void();

    // Shared by the popup's owner and its tap handler, which keep the player alive after this
    // function has returned. The skip callback holds a bare `this` and relies on them.
    const auto player = std::make_shared<ScenePlayer>(frame, std::move(conversation), then);
    Popup& popup = Popup::open(frame, "ccb/dialog.ccbi", constants::ZOrder::guideTip,
                               [player](Binder& b, Popup&) { player->bind(b); });
    popup.setTapHandler([player] { player->goOn(); });
    player->start(popup);
}

void playScenario(Frame& frame, int scenarioId, std::string map, std::function<void()> then)
{
    const cfg::Row* scenario = frame.config["cscenario"].row(scenarioId);
    if (!scenario) {
        // A missing scene is passed over, so that whatever follows in `then` still happens.
        logWarning("cscenario has no scene {}", scenarioId);
        return then ? then() : void();
    }
    std::vector<int> keys;
    const int first = scenario->number("firstDialog");
    // Both ends belong to the scene: 12 to 14 gives three keys. A first key of 0 or less gives
    // none, and `then` runs at once.
    for (int key = first; first > 0 && key <= scenario->number("lastDialog"); ++key)
        keys.push_back(key);
    playConversation(
        frame, {dialogLines(frame, keys), std::string(scenario->text("title")), std::move(map)},
        std::move(then));
}

} // namespace ui
