#include "strain_test.h"

#include "server/progress.h"
#include "support/files/environment.h"
#include "ui/loading_ui.h"

#include <fmt/format.h>

namespace {

using namespace engine;

constexpr int kMovesBetweenChecks = 60;
constexpr double kLongestWayHome = 1200; // a fight of many duels, watched to its end

// What a player who wants to get back to the city presses, the topmost first.
constexpr std::string_view kWaysOut[] = {
    "mBtnConfirm",   "mBtnSkipScene",  "mSpeech",       "spotlight",    "onHelpClose",
    "onTipClose",    "onLevelUpClose", "onNoticeClose", "onSkipBattle", "onReturn",
    "mBtnEnterGame", "onClose",        "onBack",        "mBtnClose",    "onGotItemsClose"};

std::uint64_t seed()
{
    return fromEnvironment("NIMBREL_STRAIN_SEED", 1);
}

// Back to front; whatever swallows touches all over the window hides those below it.
void collectTouchables(Node& node, Size window, std::vector<Node*>& found)
{
    if (!node.isVisible())
        return;
    if (const TouchListener* listener = node.touchListener()) {
        const Rect box = node.worldBox();
        if (listener->swallows && box.width >= window.width && box.height >= window.height)
            found.clear();
        found.push_back(&node);
    }
    for (const auto& child : node.children())
        collectTouchables(*child, window, found);
}

} // namespace

Fields fieldsOf(const role::RoleInfo& info)
{
    Fields fields;
    protocols::forEachField(info, [&](std::string_view name, const auto& value) {
        if (!name.starts_with("server"))
            protocols::Writer(fields[name]).write(value);
    });
    return fields;
}

void expectSame(const Fields& found, const Fields& expected)
{
    for (const auto& [name, value] : expected)
        EXPECT_EQ(found.at(name), value) << name;
}

Strain::Strain()
    : GameTest({.headStart = true, .seed = seed()}), dice(seed()), roleId(launchAsPlayer())
{
    tap("mBtnEnterGame");
    waitUntil([&] { return isInWorld(); });
}

void Strain::wander(const std::function<void()>& disturb)
{
    const int moves = fromEnvironment("NIMBREL_STRAIN_MOVES", 1200);
    for (int move = 1; move <= moves && !HasFailure(); ++move) {
        makeMove();
        disturb();
        if (move % kMovesBetweenChecks == 0) {
            SCOPED_TRACE(fmt::format("seed {}, move {}", seed(), move));
            findWayHome();
            compareRecords();
        }
    }
}

role::RoleInfo Strain::storedRole(protocols::RoleId id)
{
    role::RoleInfo info;
    server->act([&](server::Game& game) { info = currentInfo(game, game.roles[id]); });
    return info;
}

void Strain::makeMove()
{
    const std::vector<Node*> nodes = touchables();
    const int kind = dice.between(1, 100);
    if (kind <= 76 && !nodes.empty())
        finger().tap(*nodes[dice.between(0, int(nodes.size()) - 1)]);
    else if (kind <= 86)
        finger().tap(anyPoint());
    else if (kind <= 92)
        finger().drag(anyPoint(), anyPoint());
    else if (kind <= 95)
        finger().hold(anyPoint(), 0.8);
    else if (kind <= 98)
        finger().press(KeyCode::KEY_BACK);
    else if (kind == 99)
        client().director.windowResized(dice.between(1024, 1700), 768);
    else {
        client().director.pause();
        finger().wait(dice.between(0, 3));
        client().director.resume();
    }
    // Often the next move falls into a transition, or comes before the server's answer.
    finger().wait(oneIn(3) ? 0 : 0.1 * dice.between(1, 8));
    if (oneIn(20))
        client().director.render();
}

std::vector<Node*> Strain::touchables()
{
    Director& director = client().director;
    director.settleScenes();
    std::vector<Node*> found;
    collectTouchables(director.runningScene(), director.windowSize(), found);
    collectTouchables(director.overlay(), director.windowSize(), found);
    return found;
}

Vec2 Strain::anyPoint()
{
    const Size window = client().director.windowSize();
    return {float(dice.between(0, int(window.width))), float(dice.between(0, int(window.height)))};
}

bool Strain::isHome()
{
    return isInWorld() && client().director.sceneCount() == 1 &&
           !client().frame.loadingUI.isEnabled() &&
           std::ranges::count(touchables(), "onFuBenClick", &Node::name) == 1;
}

void Strain::findWayHome()
{
    const double end = client().director.time() + kLongestWayHome;
    while (finger().wait(0.5), !isHome()) {
        if (client().director.time() > end) {
            finger().picture("strain_dead_end");
            throw std::runtime_error(fmt::format("no way home; the screen shows: {}",
                                                 fmt::join(finger().captions(), " | ")));
        }
        std::vector<Node*> ways = touchables();
        std::erase_if(ways, [](Node* node) { return !std::ranges::count(kWaysOut, node->name()); });
        if (!ways.empty() && !oneIn(4))
            finger().tap(*ways.back());
        else if (oneIn(2))
            finger().press(KeyCode::KEY_BACK);
        else
            finger().tap(anyPoint()); // many panels close at a touch
    }
}

void Strain::compareRecords()
{
    // The finger may have gone to another line or account, and made a role there.
    const protocols::RoleId id = client().clientRole.getSelf().getId();
    const auto held = [&] { return fieldsOf(client().clientRole.getSelf().getInfo()); };
    finger().waitUntil([&] { return held() == fieldsOf(storedRole(id)); }, 60);
    expectSame(held(), fieldsOf(storedRole(id)));

    const role::RoleInfo info = storedRole(id);
    EXPECT_GE(std::min<std::int64_t>({info.money, info.yuanbao, info.energy, info.honour}), 0);
    for (const role::Item& item : info.items)
        EXPECT_GT(item.num, 0) << item.itemId;
}
