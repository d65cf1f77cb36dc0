#pragma once

#include "city/chapter/chapter_back_ui.h"
#include "city/main_ui.h"
#include "city/plain/plain_ui.h"

namespace city {

// The screens that the player lives in between fights. Others reach them by name.
class CityModule {
public:
    explicit CityModule(ui::Frame& frame)
        : mPlain(frame), mMain(frame), mFight(frame), mCard(frame, mFight),
          mChapters(frame, mCard, mFight)
    {
    }

private:
    PlainUI mPlain;
    MainUI mMain;
    StageFight mFight;
    StageCardUI mCard;
    ChapterBackUI mChapters;
};

} // namespace city
