#include "ui/guide.h"

#include "base/log.h"
#include "cfg/config.h"
#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/sprite.h"
#include "native/settings.h"
#include "role/client_role.h"
#include "ui/alert.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/motion.h"
#include "ui/pieces.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/util.h"

namespace ui {

using namespace engine;

namespace {

constexpr float kHoleMargin = 6;
constexpr float kRingMargin = 12;
constexpr float kHandReach = 150;
constexpr Color kShade = colors::kVeil.withAlpha(199);

// Lies over the whole scene, so its own space is the world's.
class Hand : public Node {
public:
    Hand(Director& director, Node& target, bool insists)
        : Node(director), mTarget(target), mInsists(insists),
          mRing(add<NineSlice>("ui/kit/spotlight.png")), mWrist(add())
    {
        mRing.setName("spotlight");
        mRing.setVisible(insists);
        const Action poke = act::sequence({act::moveTo(0.4, {12, -16}, Ease::SineInOut),
                                           act::moveTo(0.4, {0, 0}, Ease::SineInOut)});
        runInRealTime(mWrist.add<Sprite>("ui/kit/hand.png"), act::forever(poke));
        setAlpha(0);
        runInRealTime(*this, act::fadeIn(0.2));

        setTouchListener({.began = [this](const Touch& touch) { return touchBegan(touch); }});
        director.realTime().schedule([this](float) { follow(); }, 0, this);
        follow();
    }

protected:
    void draw(Canvas& canvas) override
    {
        if (!mInsists)
            return;
        const Size window = director().windowSize();
        canvas.fill({0, 0, window.width, std::max(0.0f, mHole.y)}, kShade);
        canvas.fill({0, mHole.top(), window.width, window.height}, kShade);
        canvas.fill({0, mHole.y, std::max(0.0f, mHole.x), mHole.height}, kShade);
        canvas.fill({mHole.right(), mHole.y, window.width, mHole.height}, kShade);
    }

private:
    bool touchBegan(const Touch& touch)
    {
        const bool onTarget = mHole.contains(touch.location);
        if (onTarget && !mInsists)
            removeFromParent();
        return mInsists && !onTarget;
    }

    // A hand on something that cannot be touched would lock the player in.
    void follow()
    {
        if (!mTarget)
            return removeFromParent();
        setVisible(mTarget->isShown());

        const Rect box = mTarget->worldBox();
        restyle(mHole, {box.x - kHoleMargin, box.y - kHoleMargin, box.width + 2 * kHoleMargin,
                        box.height + 2 * kHoleMargin});
        mRing.setPosition(mHole.centre());
        mRing.setContentSize({mHole.width + 2 * kRingMargin, mHole.height + 2 * kRingMargin});

        // The hand comes from below on the right, unless the window ends there.
        const Vec2 middle = box.centre();
        const Vec2 side{middle.x + kHandReach > director().windowSize().width ? -1.0f : 1.0f,
                        middle.y < kHandReach ? -1.0f : 1.0f};
        mWrist.setScale(side);
        mWrist.setPosition(middle + Vec2{side.x * box.width, -side.y * box.height} * 0.2f);
    }

    Handle<Node> mTarget;
    bool mInsists;
    Rect mHole;
    NineSlice& mRing;
    Node& mWrist;
};

} // namespace

void Guide::start(Node& target)
{
    point(target, true);
}

void Guide::addHand(Node& target)
{
    point(target, false);
}

void Guide::close()
{
    if (mHand)
        mHand->removeFromParent();
}

void Guide::point(Node& target, bool insists)
{
    close();
    Director& director = mFrame.director;
    mHand = director.runningScene().addChild(director.make<Hand>(target, insists),
                                             constants::ZOrder::guideHand);
}

void Guide::guideAlert(int stageId) const
{
    const cfg::Row* stage = mFrame.config["cfuben"].row(stageId);
    if (!stage)
        return logWarning("no {} fuben CfgData", stageId);

    const auto goThere = [&frame = mFrame, chapter = stage->number("chapterId")] {
        const auto& progress = *frame.clientRole.getSelf().getComponent<role::ChapterComponent>();
        if (progress.getLastNormalChapter() > chapter) {
            frame.center.call("chapterBackUI", "lazyInit");
            frame.center.call("chapterBackUI", "goChapter", chapter);
        } else {
            frame.center.call("mainUI", "onFuBenClick");
        }
    };
    const std::string text = mFrame.strtb.named("strOpensAfterStage");
    mFrame.alert.create(Util::format(text, stageName(*stage))).withTwoButtons(goThere).show();
}

void Guide::showGuideMsg(int guideId, std::function<void()> then) const
{
    const std::function<void()> end = [this, guideId, then] {
        noteTold("guide", guideId);
        if (then)
            then();
    };
    if (!isTold("guide", guideId))
        mFrame.center.call("guideTipUI", "popup", guideId, end);
    else if (then)
        then();
}

bool Guide::isTold(std::string_view topic, int id) const
{
    return mFrame.settings.getInteger(keyOf(topic, id)) != 0;
}

void Guide::noteTold(std::string_view topic, int id) const
{
    mFrame.settings.setInteger(keyOf(topic, id), 1);
}

std::string Guide::keyOf(std::string_view topic, int id) const
{
    return fmt::format("{}_{:x}_{}", topic, mFrame.clientRole.getSelf().getId(), id);
}

} // namespace ui
