#include "battle/ui/result/bureau_panel.h"

#include "battle/ui/portraits.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "ui/constants.h"

namespace battle {

using namespace engine;

namespace {

enum CardTag { Icon = 1, TypeIcon, Level };

void setBureauFighter(const ui::Frame& frame, Sprite* card, const Battler* fighter)
{
    if (!card)
        return;
    card->setVisible(fighter != nullptr);
    if (!fighter)
        return;
    const Portrait portrait = portraitOf(frame, fighter->pubInfo);
    card->setImage(ui::constants::spQualityFramePve(portrait.quality));
    if (auto* icon = card->childByTag<Sprite>(Icon))
        icon->setImage(portrait.icon);
    if (auto* typeIcon = card->childByTag<Sprite>(TypeIcon))
        typeIcon->setImage(portrait.typeIcon);
    if (auto* level = card->childByTag<Label>(Level))
        level->setText(std::to_string(fighter->pubInfo.level));
}

} // namespace

void BureauPanel::bind(Binder& b)
{
    b.outlet("mLeftNode", mLeftNode);
    b.outlet("mRightNode", mRightNode);
    b.outlet("mResultNode", mResultNode);
}

// A duel that was never fought keeps the document's neutral mark.
void BureauPanel::fill(const ui::Frame& frame, const FightData& data)
{
    for (int n = 1; Sprite* mark = mResultNode->childByTag<Sprite>(n); ++n) {
        const BureauInfo info = data.getBureauInfo(n);
        setBureauFighter(frame, mLeftNode->childByTag<Sprite>(n), info.active);
        setBureauFighter(frame, mRightNode->childByTag<Sprite>(n), info.passive);
        if (info.result == fight::FIGHT_RESULT_ACTIVE_WIN)
            mark->setImage("ui/ccbResources/pve/win.png");
        else if (info.result == fight::FIGHT_RESULT_ACTIVE_LOSE)
            mark->setImage("ui/ccbResources/pve/lose.png");
    }
}

} // namespace battle
