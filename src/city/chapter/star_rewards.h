#pragma once

#include "engine/node.h"
#include "protocols/fuben/messages.h"
#include "ui/request.h"

namespace city {

// The chests on a chapter's bar of stars: which have been opened, and the claim of one that is due.
class StarRewards : public engine::Tracked {
public:
    explicit StarRewards(ui::Frame& frame);

    // Lays the chapter's chests along `bar`, each at the share of its stars, and keeps them up to
    // date. A chest's button is named "chest<n>". Answers the stars of the last.
    int show(engine::Node& bar, int chapterId, int stars);

private:
    void redraw();
    void addChest(int index, int needed, int giftId, float x);
    void onChestClick(int index, int needed, int giftId);
    bool isTaken(int index) const;
    void onStarRewards(const fuben::SStarRewards& message);
    void onRefused(const fuben::SResultCode& refusal);

    struct Claim {
        fuben::StarReward reward;
        int giftId = 0;
    };

    ui::Frame& mFrame;
    std::vector<fuben::StarReward> mTaken;
    ui::Request<Claim> mClaim{mFrame};
    engine::Handle<engine::Node> mBar;
    int mChapterId = 0;
    int mStars = 0;
    int mMostStars = 0;
};

} // namespace city
