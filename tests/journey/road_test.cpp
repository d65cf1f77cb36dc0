#include "base/log.h"
#include "cfg/config.h"
#include "journey.h"
#include "support/files/environment.h"

#include <fmt/format.h>

namespace {

// A new player who follows the map's button for the next stage, on automatic, and plays every stage
// until it is won. NIMBREL_ROAD_HERO is the starting hero, from 1, and NIMBREL_ROAD_TO the last
// stage; the tries that each stage took are printed.
class Road : public Journey {
protected:
    void setOut(int hero)
    {
        constexpr std::array<std::string_view, 5> kHeroes{"on1stClick", "on2ndClick", "on3rdClick",
                                                          "on4thClick", "on5thClick"};
        launchToLeads();
        tap("mCharOne");
        tap("onCreateRoleConfirm");
        hearTheGuide();
        setOutWith(kHeroes.at(hero - 1));
        client().net.addObserver<fight::SStartFight>([this](const auto& start) { mStart = start; });
        client().net.addObserver<fight::SEndFight>([this](const auto& end) { mEnd = end; });
        client().net.addObserver<fuben::SResultCode>(
            [this](const auto& refusal) { mRefusal = refusal.result; });
        tap("onFuBenClick");
        returnToMap();
    }

    // Through the result, a level-up, scenes, notices and what the guide says.
    void returnToMap()
    {
        const std::string ways[] = {"onGotItemsClose", "onReturn",      "onSkip", "onLevelUpClose",
                                    "onNoticeClose",   "mBtnSkipScene", "mSpeech"};
        constexpr int kFramesAtRest = 30;
        int framesAtRest = 0;
        const auto isAtRest = [&] {
            const auto isShown = [&](const std::string& way) { return shows(way); };
            const bool rests = client().director.sceneCount() == 1 && shows("mBtnNext") &&
                               std::ranges::none_of(ways, isShown);
            framesAtRest = rests ? framesAtRest + 1 : 0;
            return framesAtRest > kFramesAtRest;
        };
        if (!finger().tapUntil(isAtRest, ways, 120))
            throw std::runtime_error(fmt::format("no way back from stage {}", mStart.resId));
    }

    bool winsNextStage()
    {
        mEnd.reset();
        while (true) {
            mRefusal.reset();
            tap("onNextStageClick");
            tap("onFightClick");
            const std::string helps[] = {"mBtnSkipScene", "mSpeech", "mBtnAuto"};
            finger().tapUntil([&] { return mEnd || mRefusal; }, helps, 1500);
            if (mEnd)
                break;
            if (mRefusal != fuben::FUBEN_NO_ENERGY)
                throw std::runtime_error(fmt::format("no fight after stage {}", mStart.resId));
            server.passTime(3600);
            tap("stage_card/onClose");
        }
        const bool isWon = mEnd->result == fight::FIGHT_RESULT_ACTIVE_WIN;
        waitFor(isWon ? "onReturn" : "onSkip");
        returnToMap();
        return isWon;
    }

    void openChests()
    {
        for (const std::string chest : {"chest1", "chest2", "chest3"})
            if (shows(chest + "/due")) {
                tap(chest);
                tap("onGotItemsClose");
            }
    }

    fight::SStartFight mStart;
    std::optional<fight::SEndFight> mEnd;
    std::optional<fuben::ResultCode> mRefusal;
};

TEST_F(Road, LeadsANewPlayerOnAutoFromStageToStage)
{
    const int hero = fromEnvironment("NIMBREL_ROAD_HERO", 1);
    const int lastStage = fromEnvironment("NIMBREL_ROAD_TO", 10003);
    const LogCapture log;
    setOut(hero);
    int allTries = 0;
    while (mStart.resId != lastStage) {
        const int level = self().getInfo().level;
        const int power = self().getFightPower();
        int tries = 1;
        while (!winsNextStage())
            ++tries;
        allTries += tries;
        const int fighting = client().config["cfuben"].row(mStart.resId)->number("fighting");
        fmt::print("stage {}, hero {}: {} tries at level {}, {} stars{}\n", mStart.resId, hero,
                   tries, level, mEnd->starNum, power < fighting ? ", in red" : "");
        openChests();
    }
    fmt::print("hero {}: {} tries in all\n", hero, allTries);
    keep(fmt::format("road_{}", hero));
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

} // namespace
