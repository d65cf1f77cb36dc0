#include "protocols/awardcode/messages.h"

#include "protocols/codec.h"

protocols::Factory awardcode::factory()
{
    return protocols::factoryOf<SAward, SInviteRewardInfo, SGetInviteReward>();
}
