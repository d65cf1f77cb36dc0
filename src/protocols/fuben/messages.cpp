#include "protocols/fuben/messages.h"

#include "protocols/codec.h"

protocols::Factory fuben::factory()
{
    return protocols::factoryOf<CEnterFuben, SResultCode, CYBTurnCard, SYBTurnCard, CGetStarReward,
                                SStarRewards, SBoughtCards>();
}
