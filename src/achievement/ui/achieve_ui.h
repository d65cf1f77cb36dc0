#pragma once

#include "achievement/logic/achieve_component.h"
#include "engine/controls/table_view.h"
#include "engine/progress.h"
#include "ui/button_groups.h"
#include "ui/ui_base.h"

namespace achievement {

// "achieveUI": the title with its gift, above the achievements in four tabs. By name it also
// answers "isRewardWaiting", for the city's red mark, and "isHaveAchieveFinish", for the popup.
class AchieveUI : public ui::UIBase {
public:
    explicit AchieveUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;
    void fill() override;

private:
    AchieveComponent& component() const;

    void onInit() override;
    void onShow(bool visible) override;
    void onPopup(const ui::Arguments& arguments) override;
    void open();

    void changeAchieveType(int showType);
    void markTab(int showType);
    // Of the current tab; none until its reply has come.
    std::span<const Entry> entries() const;
    void fillCell(engine::TableCell& cell);
    void onClaimClick(int index);

    void initAchieveTitleInfo(int titleId, int points);
    void onAdvanceClick();
    void onGiftClick();

    void onAchieveTitleRsp(const SAchvTitle& message);
    void onAchieveInfoRsp(const SAchvInfo& message);
    void onGetAchieveRewardRsp(const SGetAchvReward& message);
    void onAchieveResultCodeRsp(const SResultCode& message);
    void onAchieveTitleRewardRsp(const SGetTitleReward& message);
    void onTitleUpRsp(const STitleUp& message);

    // The title's gift while its points are not reached: both buttons then only show it.
    std::optional<role::ItemObject> mGift;
    int mPoints = 0;

    ui::UIBtn mBtn;
    engine::Handle<engine::Sprite> mHeadIcon;
    engine::Handle<engine::Progress> mProgress;
    engine::Handle<engine::Label> mTxtAchieveNum;
    engine::Handle<engine::Label> mTxtAchieveName;
    engine::Handle<engine::Label> mTxtAchieveDec;
    engine::Handle<engine::Label> mTxtProgress;
    engine::Handle<engine::Button> mBtnAdvance;
    engine::Handle<engine::Button> mBtnGift;
    engine::Handle<engine::Node> mBtnNode;
    engine::Handle<engine::TableView> mTableView;
};

} // namespace achievement
