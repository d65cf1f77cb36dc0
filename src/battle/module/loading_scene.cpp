#include "battle/module/loading_scene.h"

#include "battle/data/dice.h"
#include "battle/ui/result/loser_ui.h"
#include "battle/ui/result/winner_ui.h"
#include "cfg/config.h"
#include "engine/director.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "ui/constants.h"
#include "zarn/ca.h"

#include <fmt/core.h>

#include <random>

namespace battle {
namespace {

constexpr int kAnimationCount = 5;
constexpr int kTipRow = 10001;
constexpr double kSecondsBeforeChecks = 1.5;
constexpr double kSecondsBetweenChecks = 1;
constexpr int kMostUnreadyChecks = 60;
constexpr engine::Vec2 kTipBelowMiddle{0, 100};

std::string drawTip(const cfg::Config& config, Dice& dice)
{
    const cfg::Row* row = config["cloadingtip"].row(kTipRow);
    const auto tips = row ? row->filledRecords("tips") : std::vector<const cfg::Record*>();
    return tips.empty() ? "" : std::string(tips[dice.between(0, tips.size() - 1)]->text("text"));
}

// The hindmost picture below `node`.
engine::TexturePtr backdropOf(const engine::Node& node)
{
    if (const auto* sprite = dynamic_cast<const engine::Sprite*>(&node))
        return sprite->frame().texture;
    for (const auto& child : node.children())
        if (auto backdrop = backdropOf(*child))
            return backdrop;
    return nullptr;
}

} // namespace

LoadingScene::LoadingScene(engine::Director& director, const Rulebook& rules,
                           std::shared_ptr<const FightData> data, Outcomes outcomes)
    : Scene(director), mRules(rules), mData(std::move(data)), mOutcomes(std::move(outcomes))
{
    setTag(ui::constants::LOADING_TAG);
    // The screens below stay for as long as the fight lasts, also the hidden ones.
    director.textures().dropUnshown();
    Dice dice(std::random_device{}());

    const std::string path =
        fmt::format("effect/ca/loading{}.ca", dice.between(1, kAnimationCount));
    if (auto animation = zarn::CA::create(director, path))
        addChild(std::move(animation)).play();

    mTip = &add<engine::Label>(
        drawTip(rules.config(), dice),
        engine::TextStyle{.size = 20, .align = engine::Align::Center, .wrapWidth = 900});
    onWindowChanged();

    // Both stand still until the scene is entered.
    scheduleUpdate([this](float) { preload(); });
    mChecks = scheduleOnce(
        [this] { mChecks = schedule([this](float) { check(); }, kSecondsBetweenChecks); },
        kSecondsBeforeChecks);
}

// One small step, so that the animation keeps moving. True when nothing is left to load.
bool LoadingScene::preload()
{
    if (!mData->isReady)
        return false;
    if (!mPreloader) {
        director().textures().releaseUnused();
        mPreloader.emplace(director(), mRules, *mData);
    }
    return mPreloader->step();
}

void LoadingScene::check()
{
    if (mData->isReady) {
        stop();
        while (!preload()) {
        }
        // Memory is at its highest here, so the last pictures take the place of the backdrop.
        if (const auto backdrop = backdropOf(*this))
            backdrop->dropPixels();
        // All end screens share their large pictures, which would make their first frame late.
        for (const char* document : {WinnerUI::kDocument, LoserUI::kDocument})
            mPreloader->addDocument(fmt::format("ccb/{}.ccbi", document));
        while (!preload()) {
        }
        mOutcomes.ready();
    } else if (++mUnreadyChecks > kMostUnreadyChecks) {
        stop();
        mOutcomes.gaveUp();
    }
}

void LoadingScene::onWindowChanged()
{
    Scene::onWindowChanged();
    const engine::Size window = director().windowSize();
    mTip->setPosition(engine::Vec2{window.width / 2, window.height / 2} - kTipBelowMiddle);
}

} // namespace battle
