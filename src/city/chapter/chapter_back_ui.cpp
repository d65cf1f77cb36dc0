#include "city/chapter/chapter_back_ui.h"

#include "base/log.h"
#include "city/chapter/road.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/guide.h"
#include "ui/motion.h"
#include "ui/pieces.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <utility>

namespace city {

using namespace engine;
using ui::Util;

namespace {

constexpr int kStoryType = 1; // a `chapterType`
constexpr float kDotPitch = 24;

} // namespace

ChapterBackUI::ChapterBackUI(ui::Frame& frame, StageCardUI& card, StageFight& fight)
    : UIBase(frame, "chapterBackUI", ui::Closing::Detach), mCard(card), mFight(fight)
{
    frame.center.registerOperation("lazyInit", *this, [this] { lazyInit(); });
    frame.center.registerOperation("goChapter", *this, [this](const ui::Arguments& arguments) {
        lazyInit();
        goChapter(static_cast<int>(arguments[0].number()));
    });
}

void ChapterBackUI::bind(Binder& b)
{
    b.outlet("mLand", mLand);
    b.outlet("mRoad", mRoad);
    b.outlet("mClosed", mClosed);
    b.outlet("mTxtChapter", mTxtChapter);
    b.outlet("mTxtEnergy", mTxtEnergy);
    b.outlet("mBtnPrevious", mBtnPrevious);
    b.outlet("mBtnNext", mBtnNext);
    b.outlet("mDifficulties", mDifficulties);
    b.outlet("mFoot", mFoot);
    b.outlet("mDots", mDots);
    b.outlet("mStarBar", mStarBar);
    b.outlet("mTxtStars", mTxtStars);
    b.outlet("mNextStage", mNextStage);
    b.outlet("mNextHead", mNextHead);
    b.outlet("mTxtNextStage", mTxtNextStage);
    b.outlet("mTxtNextPower", mTxtNextPower);
    b.callback("onBack", [this] { close(); });
    b.callback("onPreviousClick", [this] { turnPage(-1); });
    b.callback("onNextClick", [this] { turnPage(1); });
    b.callback("onDifficultyClick", [this](Control& tab) { goToNextStage(tab.tag()); });
    b.callback("onNextStageClick", [this] { onNextStageClick(); });
}

void ChapterBackUI::onInit()
{
    loadView("ccb/chapter.ccbi");
    mTxtEnergy->scheduleUpdate(
        [this](float) { mTxtEnergy->setText(ui::energyText(mFrame.clientRole.getSelf())); });
}

void ChapterBackUI::onShow(bool visible)
{
    UIBase::onShow(visible);
    if (!visible)
        return;

    // Who has passed all that there is comes back to the last chapter, not to a closed one.
    mStoryChapter = storyChapter();
    goChapter(mapOf(mStoryChapter, 0).isEmpty() ? mStoryChapter - 1 : mStoryChapter);
    if (mFrame.clientRole.getFirstSelectCoat() != 0)
        mFrame.guide.showGuideMsg(ui::constants::guideId::firstEnterStages);
}

void ChapterBackUI::lazyInit()
{
    if (isVisible())
        openView();
    else
        init();
}

void ChapterBackUI::onPopBack()
{
    const auto outcome = mFight.tellOutcome();
    if (std::exchange(mStoryChapter, storyChapter()) != storyChapter())
        goChapter(mStoryChapter);
    else if (outcome == StageFight::Outcome::FirstWin)
        goToNextStage(mDifficulty);
    else if (outcome != StageFight::Outcome::None)
        redraw();
}

int ChapterBackUI::storyChapter() const
{
    return mFrame.clientRole.getSelf()
        .getComponent<role::ChapterComponent>()
        ->getLastNormalChapter();
}

ChapterMap ChapterBackUI::mapOf(int chapterId, int difficulty) const
{
    return {mFrame.config, mFrame.clientRole.getSelf().getInfo(), chapterId, difficulty};
}

void ChapterBackUI::goChapter(int chapterId)
{
    const cfg::Row* chapter = mFrame.config["cchapter"].row(chapterId);
    if (!chapter || chapter->number("chapterType") != kStoryType)
        return logWarning("{} is no chapter of the story", chapterId);
    mChapterId = chapterId;
    goToNextStage(0);
}

void ChapterBackUI::goToNextStage(int difficulty)
{
    mDifficulty = difficulty;
    mPage = mapOf(mChapterId, mDifficulty).pageOfNext();
    redraw();
}

// The pages of all chapters are one row.
void ChapterBackUI::turnPage(int step)
{
    mPage += step;
    if (mPage < 0 || mPage >= mapOf(mChapterId, mDifficulty).pageCount()) {
        mChapterId += step;
        mDifficulty = 0;
        mPage = step > 0 ? 0 : mapOf(mChapterId, mDifficulty).pageCount() - 1;
    }
    redraw();
}

void ChapterBackUI::redraw()
{
    const ChapterMap map = mapOf(mChapterId, mDifficulty);
    const cfg::Row& chapter = *mFrame.config["cchapter"].row(mChapterId);
    mTxtChapter->setText(Util::format(mFrame.strtb.named("strChapterTitle"),
                                      mChapterId - kFirstChapter + 1, chapter.text("name")));
    mLand->setImage(landOf(mChapterId));
    mBtnPrevious->setEnabled(mPage > 0 || mChapterId > kFirstChapter);
    mBtnNext->setEnabled(!map.isEmpty());
    mClosed->setVisible(map.isEmpty());
    mFoot->setVisible(!map.isEmpty());

    layRoad(mFrame, *mRoad, map, mPage, [this](const MapStage& stage) { onStageClick(stage); });
    ui::fadeIn(*mRoad);
    showDifficulties();
    if (!map.isEmpty())
        showFoot(map);
}

void ChapterBackUI::showDifficulties()
{
    mDifficulties->setVisible(!mapOf(mChapterId, 1).isEmpty());
    for (int difficulty = 0; difficulty < ChapterMap::kDifficulties; ++difficulty) {
        Button& tab = *mDifficulties->childByTag<Button>(difficulty);
        tab.setSelected(difficulty == mDifficulty);
        tab.find("lock")->setVisible(!mapOf(mChapterId, difficulty).hasOpenStage());
    }
}

void ChapterBackUI::showFoot(const ChapterMap& map)
{
    mDots->removeAllChildren();
    for (int page = 0; page < map.pageCount(); ++page)
        mDots->add<Sprite>(page == mPage ? "ui/kit/dot_chosen.png" : "ui/kit/dot.png")
            .setPosition({(page - (map.pageCount() - 1) / 2.0f) * kDotPitch, 0});

    const int mostStars = map.stageCount() * ui::kMostStars;
    mStarBar->setPercent(100.0f * map.stars() / mostStars);
    mTxtStars->setText(fmt::format("{}/{}", map.stars(), mostStars));

    const MapStage* next = map.next();
    mNextStage->setVisible(next != nullptr);
    if (!next)
        return;
    mTxtNextStage->setText(titleOf(mFrame, *next));
    mTxtNextPower->setText(ui::powerText(mFrame, next->row->number("fighting")));
    mNextHead->removeAllChildren();
    ui::addHead(mFrame, *mNextHead, next->row->number("monsterModelId"));
}

void ChapterBackUI::onStageClick(const MapStage& stage)
{
    if (stage.isOpen)
        return mCard.open(stage);

    const int stars = stage.row->number("openNeedStar");
    const std::string_view reason = !mapOf(mChapterId, mDifficulty).isChapterOpen()
                                        ? "strChapterLocked"
                                    : stars > 0 ? "strStageNeedsStars"
                                                : "strStageLocked";
    mFrame.uiHelper.showFlowHint(Util::format(mFrame.strtb.named(reason), stars));
}

void ChapterBackUI::onNextStageClick()
{
    const ChapterMap map = mapOf(mChapterId, mDifficulty);
    if (const MapStage* next = map.next())
        mCard.open(*next);
}

} // namespace city
