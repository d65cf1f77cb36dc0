#pragma once

#include "city/plain/features.h"
#include "engine/controls/table_view.h"
#include "engine/text/label.h"
#include "ui/ui_base.h"

namespace city {

// The one screen of all features that have none of their own: a title, what the role's record
// knows, and a way back. A feature takes its place by making a screen of the name.
class PlainUI : public ui::UIBase {
public:
    explicit PlainUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

    // `screen` is that of one of the `plainFeatures`.
    void open(std::string_view screen);

private:
    void onInit() override;
    void fillCell(engine::TableCell& cell) const;
    void onCellTouched(const engine::TableCell& cell) const;

    const std::vector<Feature> mFeatures = plainFeatures();
    std::vector<FactLine> mLines;

    engine::Handle<engine::Label> mTxtTitle;
    engine::Handle<engine::Sprite> mSign;
    engine::Handle<engine::TableView> mList;
};

} // namespace city
