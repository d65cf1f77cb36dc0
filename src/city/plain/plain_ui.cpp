#include "city/plain/plain_ui.h"

#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

#include <fmt/core.h>

namespace city {

using namespace engine;

namespace {

constexpr Size kCell{552, 69};
constexpr float kMargin = 24;
constexpr float kIconSize = 48;
constexpr Color kYellow{255, 213, 107};

} // namespace

PlainUI::PlainUI(ui::Frame& frame) : UIBase(frame, "plainUI", ui::Closing::Detach)
{
    for (const Feature& feature : mFeatures)
        frame.center.addStandIn(std::string(feature.screen),
                                [this, screen = feature.screen] { open(screen); });
}

void PlainUI::bind(Binder& b)
{
    b.outlet("mTxtTitle", mTxtTitle);
    b.outlet("mSign", mSign);
    b.outlet("mList", mList);
    b.callback("onClose", [this] { close(); });
}

void PlainUI::onInit()
{
    loadView("ccb/plain.ccbi");
    mList->setHandlers({
        .numberOfCells = [this](TableView&) { return static_cast<int>(mLines.size()); },
        .cellSizeForIndex = [](TableView&, int) { return kCell; },
        .cellAtIndex = [this](TableView&, TableCell& cell) { fillCell(cell); },
        .cellTouched = [this](TableView&, TableCell& cell) { onCellTouched(cell); },
    });
}

void PlainUI::open(std::string_view screen)
{
    const auto feature = std::ranges::find(mFeatures, screen, &Feature::screen);
    if (feature == mFeatures.end())
        return;
    reopen();
    mTxtTitle->setText(mFrame.strtb.named(feature->title));
    mSign->setImage(fmt::format("ui/sign/{}.png", feature->sign));
    mLines = linesOf(mFrame, *feature);
    mList->reloadData();
}

void PlainUI::fillCell(TableCell& cell) const
{
    const FactLine& line = mLines[cell.index()];
    const float middle = kCell.height / 2;
    cell.removeAllChildren();
    cell.add<NineSlice>("ui/kit/row.png", kCell).setPosition(kCell.centre());
    Node* icon = nullptr;
    if (line.item) {
        icon = &cell.addChild(mFrame.uiHelper.createItemIcon(*line.item, kIconSize));
    } else if (!line.picture.empty()) {
        icon = &cell.add<Sprite>(line.picture);
        icon->setContentSize({kIconSize, kIconSize});
    }
    if (icon)
        icon->setPosition({kMargin + kIconSize / 2 - 8, middle});

    auto& label = cell.add<Label>(line.label, TextStyle{.size = 22, .fitWidth = 340});
    label.setAnchor({0, 0.5f});
    label.setPosition({kMargin + (icon ? kIconSize + 6 : 0), middle});

    const TextStyle style{.size = 24,
                          .weight = Weight::Bold,
                          .color = kYellow,
                          .fitWidth = 320,
                          .soften = 0.4f,
                          .markup = line.hasMarkup};
    auto& value = cell.add<Label>(line.value, style);
    value.setAnchor({1, 0.5f});
    value.setPosition({kCell.width - kMargin, middle});
}

void PlainUI::onCellTouched(const TableCell& cell) const
{
    if (const auto& item = mLines[cell.index()].item)
        mFrame.center.call("tipUI", "popup", *item);
}

} // namespace city
