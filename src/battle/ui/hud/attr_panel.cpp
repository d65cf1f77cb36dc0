#include "battle/ui/hud/attr_panel.h"

#include "battle/ui/portraits.h"
#include "engine/document/documents.h"
#include "ui/constants.h"
#include "ui/frame.h"

#include <fmt/core.h>

namespace battle {

using namespace engine;

namespace {

constexpr float kMiddleHeight = 456;

constexpr std::array<std::pair<const char*, Amount fight::FighterDetail::*>, 7> kFigures{{
    {"mTxtSudu", &fight::FighterDetail::velocity},
    {"mTxtMingzhong", &fight::FighterDetail::hit},
    {"mTxtPofang", &fight::FighterDetail::deDefence},
    {"mTxtBaoji", &fight::FighterDetail::critical},
    {"mTxtShanbi", &fight::FighterDetail::evade},
    {"mTxtFangyu", &fight::FighterDetail::defence},
    {"mTxtRenxing", &fight::FighterDetail::tenacity},
}};

} // namespace

std::unique_ptr<AttrPanel> AttrPanel::createAttrUI(ui::Frame& frame, Node& screen, bool left)
{
    std::unique_ptr<AttrPanel> panel(new AttrPanel(frame));
    Node& view =
        screen.addChild(frame.documents.load("ccb/zhandouneishuxing.ccbi", panel.get()), -1);
    view.setAnchor({left ? 1.0f : 0.0f, 0.5f});
    view.setPosition({left ? 0 : kDesignSize.width, kMiddleHeight});
    view.setHang({.left = left, .right = !left});
    panel->mView = view;
    panel->mBg->setScale({left ? -1.0f : 1.0f, 1});
    return panel;
}

void AttrPanel::bind(Binder& b)
{
    b.outlet("mBg", mBg);
    b.outlet("mTxtCoatName", mTxtCoatName);
    b.outlet("mTxtRoleName", mTxtRoleName);
    b.outlet("mTxtGongji", mTxtGongji);
    for (std::size_t i = 0; i < kFigures.size(); ++i)
        b.outlet(kFigures[i].first, mTxtFigures[i]);
}

void AttrPanel::setFighter(const Battler& fighter)
{
    const int quality = portraitOf(mFrame, fighter.pubInfo).quality;
    mTxtCoatName->setTextColor(ui::constants::str2color(ui::constants::enumQualityColor(quality)));
    mTxtCoatName->setText(std::to_string(fighter.pubInfo.modelInfo.modelLevel));
    mTxtRoleName->setText(fighter.pubInfo.name);

    const fight::FighterDetail detail = fighter.detailInfo.value_or(fight::FighterDetail());
    mTxtGongji->setText(fmt::format("{}-{}", detail.attackLow, detail.attackHigh));
    for (std::size_t i = 0; i < kFigures.size(); ++i)
        mTxtFigures[i]->setText(std::to_string(detail.*kFigures[i].second));
}

} // namespace battle
