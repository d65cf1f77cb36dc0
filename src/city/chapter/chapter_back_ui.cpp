#include "city/chapter/chapter_back_ui.h"

#include "base/log.h"
#include "city/chapter/road.h"
#include "city/chapter/stage_story.h"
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
using cfg::ChapterType;
using ui::Util;

namespace {

constexpr float kDotPitch = 24;

ChapterType typeOf(const cfg::Row& chapter)
{
    return ChapterType(chapter.number("chapterType"));
}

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
    b.outlet("mBooks", mBooks);
    b.outlet("mTxtChapter", mTxtChapter);
    b.outlet("mTxtEnergy", mTxtEnergy);
    b.outlet("mBtnPrevious", mBtnPrevious);
    b.outlet("mBtnNext", mBtnNext);
    b.outlet("mDifficulties", mDifficulties);
    b.outlet("mChests", mChests);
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
    b.callback("onBookClick", [this](Control& book) { onBookClick(ChapterType(book.tag())); });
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

    mStoryChapter = storyChapter();
    goChapter(mStoryChapter);
    // The city's newcomers are told at their first visit, even if that is on another day.
    if (mFrame.clientRole.getFirstSelectCoat() != 0 ||
        mFrame.clientRole.getSelf().getInfo().passedFubens.empty())
        mFrame.guide.showGuideMsg(ui::constants::guideId::firstEnterStages);
    tellWhatIsLeft(mFrame);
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

// Who has passed all that there is stays in the last chapter.
int ChapterBackUI::storyChapter() const
{
    const auto& progress = *mFrame.clientRole.getSelf().getComponent<role::ChapterComponent>();
    return std::min(progress.getLastNormalChapter(),
                    chaptersOf(mFrame.config, ChapterType::Story).back());
}

// The chapters among which the arrows turn.
std::vector<int> ChapterBackUI::book() const
{
    return chaptersOf(mFrame.config, typeOf(*mFrame.config["cchapter"].row(mChapterId)));
}

ChapterMap ChapterBackUI::mapOf(int chapterId, int difficulty) const
{
    return {mFrame.config, mFrame.clientRole.getSelf().getInfo(), chapterId, difficulty};
}

void ChapterBackUI::goChapter(int chapterId)
{
    const cfg::Row* chapter = mFrame.config["cchapter"].row(chapterId);
    if (!chapter || std::ranges::count(chaptersOf(mFrame.config, typeOf(*chapter)), chapterId) == 0)
        return logWarning("{} is no chapter that can be played", chapterId);
    mChapterId = chapterId;
    goToNextStage(0);
}

void ChapterBackUI::goToNextStage(int difficulty)
{
    mDifficulty = difficulty;
    mPage = mapOf(mChapterId, mDifficulty).pageOfNext();
    redraw();
}

// The pages of all chapters of a type are one row.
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
    const std::vector<int> chapters = book();
    mTxtChapter->setText(typeOf(chapter) == ChapterType::Story
                             ? Util::format(mFrame.strtb.named("strChapterTitle"),
                                            mChapterId - chapters.front() + 1, chapter.text("name"))
                             : std::string(chapter.text("name")));
    mLand->setImage(fmt::format("ui/chapter/land_{}.png", mChapterId));
    mBtnPrevious->setEnabled(mPage > 0 || mChapterId > chapters.front());
    mBtnNext->setEnabled(mPage + 1 < map.pageCount() || mChapterId < chapters.back());

    layRoad(mFrame, *mRoad, map, mPage, [this](const MapStage& stage) { onStageClick(stage); });
    ui::fadeIn(*mRoad);
    showBooks();
    showDifficulties();
    showFoot(map);
}

void ChapterBackUI::showBooks()
{
    for (const auto& button : mBooks->children()) {
        const std::vector<int> chapters = chaptersOf(mFrame.config, ChapterType(button->tag()));
        button->find("chosen")->setVisible(std::ranges::count(chapters, mChapterId) > 0);
        button->find("lock")->setVisible(mapOf(chapters.front(), 0).stageBarring() != 0);
    }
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

    const int lastChest = mStarRewards.show(*mChests, mChapterId, map.stars());
    const int mostStars = lastChest > 0 ? lastChest : map.stageCount() * ui::kMostStars;
    mStarBar->setPercent(std::min(100.0f, 100.0f * map.stars() / mostStars));
    mTxtStars->setText(map.stars() > mostStars ? std::to_string(map.stars())
                                               : fmt::format("{}/{}", map.stars(), mostStars));

    const MapStage* next = map.next();
    mNextStage->setVisible(next != nullptr);
    if (!next)
        return;
    mTxtNextStage->setText(titleOf(mFrame, *next));
    mTxtNextPower->setText(ui::powerText(mFrame, next->row->number("fighting")));
    mNextHead->removeAllChildren();
    ui::addHead(mFrame, *mNextHead, next->faceId);
}

// Opens at the first chapter that is not finished.
void ChapterBackUI::onBookClick(ChapterType type)
{
    const std::vector<int> chapters = chaptersOf(mFrame.config, type);
    if (const ChapterMap first = mapOf(chapters.front(), 0); first.stageBarring() != 0)
        return sayWhatOpens(first);
    const auto waiting =
        std::ranges::find_if(chapters, [this](int id) { return mapOf(id, 0).next() != nullptr; });
    goChapter(type == ChapterType::Story  ? storyChapter()
              : waiting != chapters.end() ? *waiting
                                          : chapters.front());
}

void ChapterBackUI::sayWhatOpens(const ChapterMap& map) const
{
    const cfg::Row& stage = *mFrame.config["cfuben"].row(map.stageBarring());
    mFrame.uiHelper.showFlowHint(
        Util::format(mFrame.strtb.named("strOpensAfterStage"), ui::stageName(stage)));
}

void ChapterBackUI::sayWhatOpens(const MapStage& stage) const
{
    const cfg::Row& chapter = *mFrame.config["cchapter"].row(mChapterId);
    const cfg::Row* before = mFrame.config["cfuben"].row(cfg::stageBefore(chapter, *stage.row));
    if (!before) // the chapter's first stage, for which the player's level is too low
        return mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strStageNotOpen"));

    constexpr std::string_view kReasons[ChapterMap::kDifficulties] = {
        "strStageLocked", "strStageNeedsEasier", "strStageNeedsStars"};
    const int difficulty = difficultyOf(*before);
    const ChapterMap map = mapOf(mChapterId, difficulty);
    mFrame.uiHelper.showFlowHint(Util::format(
        mFrame.strtb.named(kReasons[mDifficulty]), titleOf(mFrame, *map.find(before->id())),
        mDifficulties->childByTag(difficulty)->caption(), stage.row->number("openNeedStar")));
}

void ChapterBackUI::onStageClick(const MapStage& stage)
{
    if (stage.isOpen)
        return mCard.open(stage);
    if (const ChapterMap map = mapOf(mChapterId, mDifficulty); map.stageBarring() != 0)
        return sayWhatOpens(map);
    sayWhatOpens(stage);
}

void ChapterBackUI::onNextStageClick()
{
    const ChapterMap map = mapOf(mChapterId, mDifficulty);
    if (const MapStage* next = map.next())
        mCard.open(*next);
}

} // namespace city
