#include "auth/ui/title_scenery.h"

#include "engine/director.h"
#include "engine/sprite.h"
#include "net/net.h"
#include "protocols/login/messages.h"
#include "role/world.h"
#include "ui/constants.h"
#include "zarn/animation/pictures.h"

namespace auth {

using namespace engine;

namespace {

constexpr std::string_view kMap = "effect/map/map_login.map";
constexpr std::string_view kIntroPart = "tuoer2";
constexpr std::string_view kStillPicture = "ui/title/backdrop.png";
constexpr int kMapTag = 1;
// Time for the city to come in over the picture.
constexpr double kFarewellSeconds = 0.5;

// Grows with the window, so that the picture reaches its edges. In a very tall one the heroes
// matter more: there the map's plain night shows above and below.
class Cover : public Node {
public:
    explicit Cover(Director& director) : Node(director)
    {
        setContentSize(kDesignSize);
        setAnchor({0.5f, 0.5f});
        setPosition(kDesignSize.centre());
        onWindowChanged();
    }

private:
    static constexpr float kPictureWidth = 1776;
    static constexpr float kMostForHeight = 1.15f;

    void onWindowChanged() override
    {
        const Size window = director().windowSize();
        setScale(std::max(window.width / kPictureWidth,
                          std::min(window.height / kDesignSize.height, kMostForHeight)));
    }
};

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
    Node& cover = holder.addChild(mFrame.director.make<Cover>(), -1, kMapTag);
    mFrame.director.textures().releaseUnused();
    // One after the other they would be much of the time to the first frame.
    zarn::loadPicturesTogether(mFrame.director, kMap);
    auto created = zarn::CA::create(mFrame.director, kMap);
    if (!created) {
        cover.add<Sprite>(kStillPicture).setPosition(kDesignSize.centre());
        if (onIntroEnd)
            onIntroEnd();
        return;
    }

    mMap = cover.addChild(std::move(created));
    mMap->registerScriptHandler(
        [onIntroEnd](std::string_view part, std::string_view event, zarn::CA& sender) {
            if (part != kIntroPart || event != "node_end" || !onIntroEnd)
                return;
            sender.unregisterScriptHandler();
            onIntroEnd();
        });
    mMap->play();
}

void TitleScenery::keep(Node& holder)
{
    clear();
    if (mMap)
        mMap->unregisterScriptHandler();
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
