#include "support/ringside/ringside.h"

#include "battle/figures/figures.h"

Ringside::Ringside(int pixelWidth, int pixelHeight, server::Options serverOptions)
    : GameTest(std::move(serverOptions))
{
    options.width = pixelWidth;
    options.height = pixelHeight;
    mRoleId = launchAsPlayer();
    tap("mBtnEnterGame");
    waitUntil([&] { return isInWorld() && shows("onFuBenClick"); }, 60);
    settle();
    client().director.render();
}

void Ringside::start(const Bout& bout)
{
    const cfg::Config& config = client().config;
    const cfg::Row* stage = config["cfuben"].row(bout.stageId);
    const auto hero = battle::playerContender(config, bout.cardId, bout.playerLevel, {});
    if (!stage || !hero)
        throw std::runtime_error("there is no such stage or hero");

    server.startFight(mRoleId, {.type = battle::fightTypeOf(*stage),
                                .isLive = bout.isLive,
                                .resId = bout.stageId,
                                .active = battle::heroesForStage(*hero, *stage),
                                .seed = bout.seed,
                                .award = fight::SFightAward{.money = 1200, .exp = 340}});
    waitUntil([&] { return client().battleModule.fightScene() != nullptr; });
    if (bout.isLive)
        finger().tap("mBtnAuto");
}

void Ringside::leave()
{
    client().battleModule.closeBattle();
    settle();
}
