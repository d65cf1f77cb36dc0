#include "battle/ui/portraits.h"

#include "cfg/config.h"
#include "cfg/icon.h"
#include "protocols/fight/messages.h"
#include "ui/frame.h"
#include "ui/ui_helper.h"

namespace battle {

Portrait portraitOf(const ui::Frame& frame, const fight::FighterPublic& fighter)
{
    const int modelId = fighter.modelInfo.modelId;
    Portrait portrait{.typeIcon = fighter.monsterIdOrType > 0
                                      ? frame.uiHelper.getMonsterTypeIcon(fighter.monsterIdOrType)
                                      : frame.uiHelper.getCoatTypeIcon(modelId)};
    if (const cfg::Row* card = frame.config["citemcoat"].row(modelId)) {
        portrait.quality = card->number("quality");
        portrait.icon = cfg::iconPath(*card);
    }
    return portrait;
}

} // namespace battle
