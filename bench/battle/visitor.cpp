/*
 * Drives the client through its buttons, as a finger would, to reach the screens outside the
 * fights. The visits are chains of `open` and `close`, and both come down to `tapUntil`, which
 * taps until a condition on the screen holds and throws if it never does. A step often waits for
 * the very button that the next one taps, so the order of calls matters. Painting runs beside
 * this, in a task that the constructor schedules.
 */
#include "visitor.h"

#include "ui/constants.h"
#include "ui/story/scene_player.h"

#include <fmt/format.h>

namespace {

constexpr int kFramesAPicture = 10;
constexpr int kFramesAPictureWhileLoading = 3;
constexpr int kFramesAPictureInFights = 45;
constexpr double kMostSeconds = 900;
constexpr int kDay = 24 * 60 * 60;

} // namespace

Visitor::Visitor() : Ringside(1136, 768, {.headStart = true, .seed = 1})
{
    // The count runs on through changes of scene. At 10 frames a picture, calls 10, 20 and 30
    // paint; in a fight only multiples of 45 do.
    client().director.realTime().schedule([this](float) {
        const int scene = client().director.runningScene().tag();
        const int framesAPicture = scene == ui::constants::LOADING_TAG ? kFramesAPictureWhileLoading
                                   : scene == ui::constants::FIGHTING_TAG ? kFramesAPictureInFights
                                                                          : kFramesAPicture;
        if (++mFrames % framesAPicture == 0)
            client().director.render();
    });
}

void Visitor::visitArena(int number)
{
    open("onArenaClick", "mFighter1Node");
    // The remainder picks one of five nodes: number 7 gives 1 + 2, so mFighter3Node.
    open(fmt::format("mFighter{}Node", 1 + number % 5), "onChallengeClick");
    open("onChallengeClick", "onSkipBattle");
    open("mBtnDouble", "onReturn");
    open("onReturn", "mFighter1Node");
    close("mBtnClose", "mFighter1Node");
}

void Visitor::visitAtlas()
{
    open("onAtlasClick", "tujian");
    for (const char* category : {"mBtnEquip", "mBtnProb", "mBtnFrag", "mBtnCoat"}) {
        tap(category);
        turnPages("mBtnRight");
        for (const char* tab :
             {"mBtnBlue", "mBtnPurpose", "mBtnOrange", "mBtnAgile", "mBtnEndurance"}) {
            if (!shows(tab))
                continue;
            tap(tab);
            turnPages("mBtnRight");
        }
    }
    close("onClose", "tujian");
}

void Visitor::visitAchievements()
{
    open("onAchieveClick", "mBtnGift");
    play("drag 700 200 700 600\nwait 1");
    close("onClose", "mBtnGift");
}

void Visitor::visitCamp()
{
    open("onCampClick", "onBtnCreateRoom");
    open("onBtnCreateRoom", "onBtnOk");
    open("onBtnOk", "mTxtRemainTime");
    close("onClose", "mTxtRemainTime");
    server.passTime(kDay);
    settle();
}

void Visitor::visitChapters()
{
    open("onFuBenClick", "mTxtChapter");
    // Back to the first page before going forward, so that no page is missed wherever the screen
    // opens.
    turnPages("mBtnPrevious");
    turnPages("mBtnNext");
    close("onBack", "mTxtChapter");
}

void Visitor::hearScene(int stageId)
{
    const cfg::Row& stage = *client().config["cfuben"].row(stageId);
    ui::playScenario(client().frame, stage.number("startScenario"),
                     fmt::format("effect/map/{}.map", stage.text("res")), {});
    close("mSpeech", "mSpeech");
}

void Visitor::returnToTitle()
{
    client().authModule.returnToServerSelect();
    open("gengxingonggao/onClose", "mBtnEnterGame");
    finger().wait(2);
    // `open` takes a single target, but here two things must hold at once.
    tapUntil([&] { return isInWorld() && shows("onFuBenClick"); }, "mBtnEnterGame");
    finger().wait(1);
}

void Visitor::open(std::string button, std::string_view target)
{
    tapUntil([&] { return shows(target); }, std::move(button));
    // Gives a speech time to appear, so that the next line can tap it away.
    finger().wait(0.5);
    close("mSpeech", "mSpeech");
}

void Visitor::close(std::string button, std::string_view target)
{
    tapUntil([&] { return !shows(target); }, std::move(button));
}

void Visitor::tapUntil(const std::function<bool()>& condition, std::string button)
{
    // What may cover the button is listed before it. `button` is copied, not moved, because the
    // error message reads it again.
    const std::string targets[] = {"mSpeech",
                                   "chengjiutanchuang/onClose",
                                   "onLevelUpClose",
                                   "onGotItemsClose",
                                   "mBtnCancel",
                                   "mBtnConfirm",
                                   button};
    if (!finger().tapUntil(condition, targets, kMostSeconds))
        throw std::runtime_error(fmt::format("tapping {} leads nowhere; the screen shows: {}",
                                             button, fmt::join(finger().captions(), " | ")));
}

void Visitor::turnPages(std::string_view arrow)
{
    // Looks the arrow up anew for each page. It must be on the screen and be a Control.
    while (dynamic_cast<engine::Control&>(*finger().find(arrow)).isEnabled())
        tap(arrow);
    settle();
}
