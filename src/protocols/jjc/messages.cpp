#include "protocols/jjc/messages.h"

#include "protocols/codec.h"

protocols::Factory jjc::factory()
{
    return protocols::factoryOf<
        CJJCBaseInfo, CJJCFighterInfo, CUpdateJJCFighter, CBuyChallenge, CPropertyUp, CJJCFight,
        CFightRecordList, CRevenge, CGetDailyWinReward, CGetWeeklyReward, SJJCBaseInfo,
        SJJCFighterInfo, SUpdateJJCFighter, SBuyChallenge, SPropertyUp, SJJCFight, SFightRecordList,
        SRevenge, SGetDailyWinReward, SGetWeeklyReward, SResultCode>();
}
