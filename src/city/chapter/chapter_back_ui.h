#pragma once

#include "city/chapter/chapter_map.h"
#include "city/chapter/stage_card_ui.h"
#include "city/chapter/star_rewards.h"
#include "engine/controls/button.h"
#include "engine/progress.h"

namespace city {

// "chapterBackUI": the chapters' maps, a page at a time: the story, the biographies and the gold
// chapter. "init" opens it where the story stands,
// "lazyInit" does so unless it is open, and "goChapter" turns to the chapter of an id.
class ChapterBackUI : public ui::UIBase {
public:
    ChapterBackUI(ui::Frame& frame, StageCardUI& card, StageFight& fight);

    void bind(engine::Binder& b) override;
    void onPopBack() override;
    void fill() override { redraw(); }

private:
    void onInit() override;
    void onShow(bool visible) override;
    void exit() override { mFight.forget(); }

    int storyChapter() const;
    ChapterMap mapOf(int chapterId, int difficulty) const;
    std::vector<int> book() const;
    void lazyInit();
    void goChapter(int chapterId);
    void goToNextStage(int difficulty);
    void turnPage(int step);
    void redraw();
    void showBooks();
    void showDifficulties();
    void showFoot(const ChapterMap& map);
    void onBookClick(cfg::ChapterType type);
    void sayWhatOpens(const ChapterMap& map) const;
    void sayWhatOpens(const MapStage& stage) const;
    void onStageClick(const MapStage& stage);
    void onNextStageClick();

    StageCardUI& mCard;
    StageFight& mFight;
    StarRewards mStarRewards{mFrame};
    int mStoryChapter = 0; // as last seen: a win that moves it turns the map there
    int mChapterId = 0;
    int mDifficulty = 0;
    int mPage = 0;

    engine::Handle<engine::Sprite> mLand;
    engine::Handle<engine::Node> mRoad;
    engine::Handle<engine::Node> mBooks;
    engine::Handle<engine::Label> mTxtChapter;
    engine::Handle<engine::Label> mTxtEnergy;
    engine::Handle<engine::Button> mBtnPrevious;
    engine::Handle<engine::Button> mBtnNext;
    engine::Handle<engine::Node> mDifficulties;
    engine::Handle<engine::Node> mChests;
    engine::Handle<engine::Node> mDots;
    engine::Handle<engine::Progress> mStarBar;
    engine::Handle<engine::Label> mTxtStars;
    engine::Handle<engine::Node> mNextStage;
    engine::Handle<engine::Node> mNextHead;
    engine::Handle<engine::Label> mTxtNextStage;
    engine::Handle<engine::Label> mTxtNextPower;
};

} // namespace city
