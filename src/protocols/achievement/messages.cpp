#include "protocols/achievement/messages.h"

#include "protocols/codec.h"

protocols::Factory achievement::factory()
{
    return protocols::factoryOf<CAchvInfo, CAchvTitle, CGetAchvReward, CTitleUp, CGetTitleReward,
                                SAchvInfo, SAchvTitle, SResultCode, STitleUp, SGetAchvReward,
                                SGetTitleReward, SNewAchv>();
}
