/*
 * Walks seeded players through the campaign to find out how strong they are at each stage, and
 * fights single stages with them. For each seed, playJourneys runs one Journey, which takes every
 * win for granted: it notes the player before each road stage, lets the Player grow by the
 * winnings, and fits in side stages as they open. playHastily follows the same road but really
 * fights, through playStage, and hands out the road's winnings whatever the result. One set of
 * dice serves a whole run, so the order of the draws is part of the result.
 */
#include "balance/journey.h"

#include <algorithm>
#include <limits>

#include "battle/figures/figures.h"
#include "battle/figures/power.h"
#include "cfg/campaign.h"
#include "cfg/config.h"
#include "cfg/enums.h"
#include "cfg/stage_family.h"
#include "cfg/winnings.h"

namespace balance {
namespace {

using Visits = std::map<int, Visitor>;

// Stages of other families take no part in a journey, neither on the road nor beside it.
bool isOnAMap(const cfg::Row& stage)
{
    const cfg::StageFamily family = cfg::stageFamilyOf(stage.id());
    return isOfTheStory(stage) || family == cfg::StageFamily::Biography ||
           family == cfg::StageFamily::Gold;
}

// Good for a single play(), which uses up the side stages and moves the visits out.
class Journey {
public:
    Journey(const cfg::Config& config, int cardId, std::uint64_t seed)
        : mConfig(config), mPlayer(config, cardId), mDice(seed)
    {
        for (const cfg::Row* stage : config["cfuben"].rows())
            if (isOnAMap(*stage) && !isOnRoad(*stage))
                mAside.push_back(stage);
        // nextAside() relies on this rising order to stop early. Stages of equal strength keep the
        // order of the table.
        std::ranges::stable_sort(mAside, {}, fightingOf);
    }

    Visits play()
    {
        for (const cfg::Row* stage : storyRoad(mConfig)) {
            // The visit comes before the win, so that it shows the player without this stage's
            // winnings.
            visit(*stage);
            mPlayer.win(*stage, mDice);
            // Ends because visit() takes the stage off the list. The player doesn't grow here, but
            // a visit counts as a win for the campaign and can open further stages.
            while (const cfg::Row* aside = nextAside(visitorNow().power))
                visit(*aside);
        }
        // With the road behind, power is no longer a limit, but story stages must still be open.
        // Each win can raise the level and so open more; what stays closed is left without a
        // visit.
        while (const cfg::Row* aside = nextAside(std::numeric_limits<int>::max())) {
            visit(*aside);
            mPlayer.win(*aside, mDice);
        }
        // A member isn't moved by a plain return, so without std::move the whole map would be
        // copied.
        return std::move(mVisits);
    }

private:
    static int fightingOf(const cfg::Row* stage) { return stage->number("fighting"); }

    Visitor visitorNow() const
    {
        battle::Contender hero = mPlayer.hero();
        // Worked out before the hero is moved into the result.
        const int power = battle::fightPowerOf(mConfig, hero);
        return {mPlayer.level(), power, std::move(hero)};
    }

    void visit(const cfg::Row& stage)
    {
        mVisits[stage.id()] = visitorNow();
        // Compares addresses, so it relies on rows staying where the config holds them. For a road
        // stage there is nothing to erase.
        std::erase(mAside, &stage);
    }

    // The easiest open stage, if that power is enough for it.
    const cfg::Row* nextAside(int power) const
    {
        // Built anew on each call, since the level and the visits have changed. A visited stage
        // counts as won with three stars, any other as not won.
        const cfg::Campaign campaign(mConfig, mPlayer.level(), [this](int stage) {
            return mVisits.contains(stage) ? std::optional(kAllStars) : std::nullopt;
        });
        for (const cfg::Row* stage : mAside) {
            // The list is sorted, so all later stages are too strong as well: with a power of 500
            // and stages of 300, 480 and 520, the search ends at the third. A closed story stage
            // is merely passed over.
            if (fightingOf(stage) > power)
                break;
            if (!isOfTheStory(*stage) || campaign.isFubenOpen(stage->id()))
                return stage;
        }
        return nullptr;
    }

    static constexpr int kAllStars = 3;

    const cfg::Config& mConfig;
    Player mPlayer;
    battle::Dice mDice;
    std::vector<const cfg::Row*> mAside; // not visited yet
    Visits mVisits;
};

} // namespace

bool isOfTheStory(const cfg::Row& stage)
{
    return cfg::stageFamilyOf(stage.id()) == cfg::StageFamily::Story;
}

bool isOnRoad(const cfg::Row& stage)
{
    return isOfTheStory(stage) && stage.number("fubenType") == cfg::CFubenType::Normal;
}

std::vector<const cfg::Row*> storyRoad(const cfg::Config& config)
{
    // The order of the table is the order of the road; nothing sorts it later.
    std::vector<const cfg::Row*> road;
    for (const cfg::Row* stage : config["cfuben"].rows())
        if (isOnRoad(*stage))
            road.push_back(stage);
    return road;
}

battle::Contender Player::hero() const
{
    return battle::playerContender(mConfig, mCardId, mLevel, mItems).value();
}

void Player::win(const cfg::Row& stage, battle::Dice& dice)
{
    // Each stage is won at most once in a run, so every win is a first one.
    const cfg::Winner winner{.level = mLevel, .exp = mExp, .isFirstWin = true};
    mExp += cfg::expOfWin(mConfig, stage, winner);
    cfg::levelUp(mConfig, mLevel, mExp);
    // Not every win brings an item. The draw uses the caller's dice and so shifts whatever is
    // drawn after it.
    if (const auto drop =
            cfg::dropOfWin(stage, winner, std::bind_front(&battle::Dice::between, &dice)))
        mItems.push_back(*drop);
}

std::map<int, std::vector<Visitor>> playJourneys(const cfg::Config& config, int journeysAHero)
{
    std::map<int, std::vector<Visitor>> visitors;
    // The seed picks both the hero and the dice: seed 7 takes card 20001 + 7 % 5 = 20003. With 20
    // journeys a hero there are 100 seeds.
    for (int seed = 0; seed < journeysAHero * kStartingHeroes; ++seed)
        for (auto& [stage, visitor] :
             Journey(config, kFirstStartingHero + seed % kStartingHeroes, seed).play())
            visitors[stage].push_back(std::move(visitor));
    return visitors;
}

battle::PlayedFight playStage(const Game& game, const cfg::Row& stage,
                              const battle::Contender& hero, battle::Team monsters,
                              std::uint64_t seed)
{
    return battle::playFight(game.rules,
                             battle::Referee(battle::fightTypeOf(stage),
                                             battle::heroesForStage(hero, stage),
                                             std::move(monsters)),
                             seed);
}

std::vector<Try> playHastily(const Game& game, int cardId, std::uint64_t seed)
{
    battle::Dice dice(seed);
    Player player(game.config, cardId);
    std::vector<Try> tries;
    // The hero is taken as it stands at the moment of the try. A power equal to the stage's is not
    // red, and a single star is enough for a win. The fight's seed comes from the same dice as the
    // drops.
    const auto tryOnce = [&](const cfg::Row& stage) {
        const battle::Contender hero = player.hero();
        const battle::Team monsters = battle::stageTeam(game.config, stage.id());
        tries.push_back(
            {.isRed = battle::fightPowerOf(game.config, hero) < stage.number("fighting"),
             .isWon = playStage(game, stage, hero, monsters, dice.next()).end.starNum > 0});
    };
    for (const cfg::Row* stage : storyRoad(game.config)) {
        tryOnce(*stage);
        player.win(*stage, dice);
        // Runs after the win, so the harder kinds meet a player who already has the normal stage's
        // winnings. They bring none themselves.
        for (const cfg::Row* harder : game.config["cfuben"].rows())
            if (harder->number("normalFubenId") == stage->id() &&
                harder->number("openNeedStar") > 0)
                tryOnce(*harder);
    }
    return tries;
}

} // namespace balance
