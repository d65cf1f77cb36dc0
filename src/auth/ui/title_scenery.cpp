#include "auth/ui/title_scenery.h"

#include "engine/director.h"
#include "engine/sprite.h"
#include "net/net.h"
#include "protocols/login/messages.h"
#include "role/world.h"
#include "ui/constants.h"
#include "zarn/ca.h"

namespace auth {

using namespace engine;

namespace {

constexpr std::string_view kMap = "effect/map/map_login.map";
constexpr std::string_view kIntroPart = "tuoer2";
constexpr std::string_view kStillPicture = "ui/title/backdrop.png";
constexpr int kMapTag = 1;
// Time for the city to come in over the picture.
constexpr double kFarewellSeconds = 0.5;

} // namespace

TitleScenery::TitleScenery(ui::Frame& frame) : mFrame(frame)
{
    // From the role list on other screens cover it, and what nobody sees need not move.
    frame.net.addObserver<login::SRoleList>([this](const login::SRoleList&) {
        if (mKept)
            mKept->pauseRecursive();
    });
    frame.world.addEnterObserver([this] {
        mFarewell = mFrame.director.realTime().scheduleOnce([this] { clear(); }, kFarewellSeconds);
    });
}

void TitleScenery::play(Node& holder, std::function<void()> onIntroEnd)
{
    holder.removeChildByTag(kMapTag);
    auto created = zarn::CA::create(mFrame.director, kMap);
    if (!created) {
        holder.addChild(mFrame.director.make<Sprite>(kStillPicture), -1, kMapTag)
            .setPosition(kDesignSize.centre());
        if (onIntroEnd)
            onIntroEnd();
        return;
    }

    zarn::CA& map = holder.addChild(std::move(created), -1, kMapTag);
    map.registerScriptHandler(
        [onIntroEnd](std::string_view part, std::string_view event, zarn::CA& sender) {
            if (part != kIntroPart || event != "node_end" || !onIntroEnd)
                return;
            sender.unregisterScriptHandler();
            onIntroEnd();
        });
    map.play();
}

void TitleScenery::keep(Node& holder)
{
    clear();
    if (auto* map = holder.childByTag<zarn::CA>(kMapTag))
        map->unregisterScriptHandler();
    mKept = mFrame.director.runningScene().addChild(mFrame.director.make<Node>(),
                                                    ui::constants::ZOrder::titleScenery);
    mKept->setContentSize(kDesignSize);
    mKept->centreInWindow();
    mKept->addChild(holder.detach());
}

void TitleScenery::clear()
{
    mFarewell.cancel();
    if (mKept)
        mKept->removeFromParent();
}

} // namespace auth
