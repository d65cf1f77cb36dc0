#include "arena/module/arena_module.h"

#include "arena/ui/arena_ui.h"
#include "arena/ui/challenge_ui.h"
#include "arena/ui/day_reward_ui.h"
#include "arena/ui/fight_king_ui.h"
#include "arena/ui/fight_record_ui.h"
#include "arena/ui/military_ui.h"
#include "arena/ui/reputation_shop_ui.h"
#include "arena/ui/week_reward_ui.h"
#include "base/log.h"
#include "role/world.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"

namespace arena {
namespace {

using ui::Frame;

void onArenaBaseInfoResponse(Frame& frame, const jjc::SJJCBaseInfo& m)
{
    logPrintf("onArenaBaseInfoResponse:{}+{}+{}+{}+{}+{}+{}", m.getWeekReward, m.newReport,
              m.proAddNum, m.proAddTime, m.flashPrice, m.challengeNum, m.buyChallengeNum);
    componentOf(frame).setBaseInfo(m);
    componentOf(frame).setStatusUpTime(double(m.proAddTime));
}

void onFightersInfoResponse(Frame& frame, const jjc::SJJCFighterInfo& m)
{
    logPrintf("onFightersInfoResponse:{}+{}+{}", m.num, m.fighterList.size(), m.nextUpdateTime);
    ArenaComponent& arena = componentOf(frame);
    if (const auto stored = arena.getNextFreshTime(); stored && *stored < m.nextUpdateTime)
        arena.removeFightersList();
    arena.addFighter(m.num, m.fighterList);
    arena.setNextFreshTime(m.nextUpdateTime);
}

void onResultCodeResponse(Frame& frame, const jjc::SResultCode& m)
{
    logPrintf("onResultCodeResponse:{}", int(m.resultCode));
    if (m.resultCode == jjc::PKG_FULL)
        frame.uiHelper.showFlowHint(frame.strtb.named("strBagIsFull"));
    else // It does not name the request, so the oldest challenge under way is taken for refused.
        componentOf(frame).takeChallenged();
}

void onStateUpResponse(Frame& frame, const jjc::SPropertyUp& m)
{
    logPrintf("onStateUpResponse:{}+{}", m.proAddNum, m.proAddTime);
    componentOf(frame).setStatusUpNum(m.proAddNum);
    componentOf(frame).setStatusUpTime(double(m.proAddTime));
}

void onRefreshFighterResponse(Frame& frame, const jjc::SUpdateJJCFighter& m)
{
    logPrintf("onRefreshFighterResponse:{}+{}+{}", m.num, m.nextFlashPrice, m.fighterList.size());
    componentOf(frame).setRefreshPrice(m.nextFlashPrice);
    componentOf(frame).removeFightersList();
    componentOf(frame).addFighter(m.num, m.fighterList);
}

void onFightRecordResponse(Frame& frame, const jjc::SFightRecordList& m)
{
    logPrintf("onFightRecordResponse:{}", m.recordList.size());
    componentOf(frame).setFightRecordList(m.recordList);
}

void onBuyChallengeResponse(Frame& frame, const jjc::SBuyChallenge& m)
{
    logPrintf("onBuyChallengeResponse:{} +{}", m.challengeNum, m.buyNum);
    componentOf(frame).setBuyChallengeNum(m.buyNum);
    componentOf(frame).setChallengeNum(m.challengeNum);
}

void onFightResponse(Frame& frame, const jjc::SJJCFight& m)
{
    logPrintf("onFightResponse: {} {} {}", m.roleId, m.result, m.rank);
    ArenaComponent& arena = componentOf(frame);
    const auto [section, pos] = arena.takeChallenged();
    arena.changeFihterInfo(section, pos, m.result ? Beaten : Victorious,
                           m.result ? m.changeHonor : -std::int64_t{m.changeHonor});
    dropRankings(frame);
}

void onGetWeekRewardResponse(Frame&, const jjc::SGetWeeklyReward& m)
{
    logPrintf("onGetWeekRewardResponse:{}", m.giftId);
}

void onGetDailyRewardResponse(Frame& frame, const jjc::SGetDailyWinReward& m)
{
    logPrintf("onGetDailyRewardResponse:{}", m.winReward);
    componentOf(frame).setDayWinReward(m.winReward);
}

void onRevengeResponse(Frame& frame, const jjc::SRevenge& m)
{
    logPrintf("onRevengeResponse:{}+{}", m.rank, m.changeHonor);
    dropRankings(frame);
}

template <class... Messages>
void registerHandlers(Frame& frame, void (*... handlers)(Frame&, const Messages&))
{
    (frame.net.registerProtoHandler<Messages>(std::bind_front(handlers, std::ref(frame))), ...);
}

} // namespace

struct ArenaModule::Screens {
    Frame& frame;
    ArenaUI arena{frame};
    ChallengeUI challenge{frame};
    DayRewardUI dayReward{frame};
    WeekRewardUI weekReward{frame};
    FightRecordUI fightRecord{frame};
    FightKingUI fightKing{frame};
    MilitaryUI military{frame};
    ReputationShopUI reputationShop{frame};
};

ArenaModule::ArenaModule(Frame& frame) : mFrame(frame), mScreens(new Screens{frame}) {}

ArenaModule::~ArenaModule() = default;

void ArenaModule::init()
{
    mFrame.net.addProtocolFactory(jjc::factory());
    registerHandlers(mFrame, onArenaBaseInfoResponse, onFightersInfoResponse, onResultCodeResponse,
                     onStateUpResponse, onRefreshFighterResponse, onFightRecordResponse,
                     onBuyChallengeResponse, onFightResponse, onGetWeekRewardResponse,
                     onGetDailyRewardResponse, onRevengeResponse);
    mFrame.world.addEnterObserver([this] { onPrepare(); });
}

void ArenaModule::onPrepare()
{
    componentOf(mFrame);
    mFrame.net.sendProtocol(jjc::CJJCBaseInfo{});
}

} // namespace arena
