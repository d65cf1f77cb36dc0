#include "arena_test.h"
#include "ui/strtb.h"
#include "ui/util.h"

namespace {

class ArenaFights : public ArenaTest {
protected:
    bool hasLostADefence()
    {
        press("mBtnRecord");
        const bool found = shows("mBtnRevenge");
        tap("onClose");
        return found;
    }

    int positionOf(const std::string& name)
    {
        for (int pos = 1; const jjc::Opponent* opponent = arena().getFighter(pos); ++pos)
            if (opponent->name == name)
                return pos;
        throw std::runtime_error(name + " is not listed");
    }

    std::string recordText(int id, const std::string& name, int honour)
    {
        return ui::Util::format(client().frame.strtb.localstring(id), name, honour);
    }
};

TEST_F(ArenaFights, AWinBringsWhatWasForecastAndTheLosersRank)
{
    enterArena([](role::RoleInfo& info) { info.level = 60; });
    changeSelf([](role::RoleInfo& info) { info.level = 100; });
    int rankings = 0;
    client().net.addObserver<ranklist::SRanklist>([&](const auto&) { ++rankings; });
    const role::RoleInfo before = self().getInfo();
    press("onFightKingClick");
    tap("onClose");

    tap(placeOf(2));
    const int rank = numberOf("mTxtRank");
    const int honour = numberOf("mTxtWin1");
    const int reputation = numberOf("mTxtWin2");
    tap("onChallengeClick");
    fightUntil("onReturn");
    keep("result");
    watchTheFight();

    EXPECT_FALSE(isOpen("challengeUI"));
    EXPECT_LT(rank, before.rank);
    EXPECT_EQ(numberOf("mTxtRank"), rank);
    EXPECT_EQ(numberOf("mTxtExp"), before.honour + honour);
    EXPECT_EQ(self().getInfo().reputation, before.reputation + reputation);
    EXPECT_EQ(numberOf("mTxtChallengeNum"), 14);
    EXPECT_EQ(movementAt(2), "lose");
    keep("after_a_win");
    tap(placeOf(2));
    EXPECT_FALSE(isOpen("challengeUI"));

    // The ranking is asked for again after a fight, and only then.
    press("onFightKingClick");
    EXPECT_EQ(numberOf("mTxtSelfWinNum"), 1);
    tap("onClose");
    press("onFightKingClick");
    EXPECT_EQ(rankings, 2);
}

TEST_F(ArenaFights, TheCountdownsKnowHowLongAFightTook)
{
    enterArena();
    confirm("onStateClick");
    tap(placeOf(1));
    tap("onChallengeClick");
    waitFor("onSkipBattle");
    passTime(30 * 60);
    watchTheFight();
    finger().wait(2);
    EXPECT_LE(captionOf("mTxtStateTime"), "00:30:00");
    EXPECT_LE(captionOf("mTxtRefreshTime"), "00:30:00");
    EXPECT_GT(captionOf("mTxtStateTime"), "00:29:00");
}

TEST_F(ArenaFights, AWinnerCheersAndCanBeChallengedAgain)
{
    enterArena();
    press("mSection3Btn");
    changeSelf([](role::RoleInfo& info) { info.level = 10, info.honour = 20; });
    challenge(4);
    EXPECT_EQ(self().getHonour(), 18);

    waitUntil([&] { return movementAt(4) == "stand"; });
    waitUntil([&] { return movementAt(4) == "win"; });
    finger().wait(2);
    receive(jjc::SJJCFighterInfo{.num = 3, // as when somebody's rank has changed
                                 .fighterList = arena().getFightersList().at(3),
                                 .nextUpdateTime = *arena().getNextFreshTime()});
    finger().wait(0.8);
    EXPECT_EQ(movementAt(4), "win");
    finger().wait(2);
    EXPECT_EQ(movementAt(4), "stand");
    tap(placeOf(4));
    EXPECT_TRUE(isOpen("challengeUI"));
}

TEST_F(ArenaFights, ALonePlayerIsAttackedWatchesItAndTakesRevenge)
{
    enterArena();
    changeSelf([](role::RoleInfo& info) { info.level = 10, info.items.clear(); });
    // Every fifth challenge brings an attack, which the player may still win.
    for (int attacks = 0; !hasLostADefence(); ++attacks) {
        ASSERT_LT(attacks, 14);
        changeState([](server::ArenaState& state) { state.challenges = 4; });
        challenge(1);
        EXPECT_TRUE(hasRedMark("mBtnRecord"));
    }
    EXPECT_FALSE(hasRedMark("mBtnRecord"));

    press("mBtnRecord");
    keep("records");
    const std::string attacker = arena().getFightRecordList().back().targetName;
    tap("record1/mBtnWatch");
    waitFor("onSkipBattle");
    EXPECT_TRUE(finger().sees(attacker));
    fightUntil("onReturn");
    keep("replay_end");
    watchTheFight();

    changeSelf([](role::RoleInfo& info) { info.level = 100; });
    const int diamonds = self().getYuanBao();
    tap("record1/mBtnRevenge");
    watchTheFight();
    EXPECT_EQ(captionOf("record1/mTxtRecord"), recordText(6018, attacker, 3));
    EXPECT_FALSE(shows("mBtnRevenge"));
    EXPECT_EQ(self().getYuanBao(), diamonds);
}

TEST_F(ArenaFights, WhatALostConnectionKeptBackIsAskedForAgain)
{
    enterArena();
    press("mSection2Btn");
    press("mSection1Btn");
    press("mBtnRecord");
    // The server has stored fights whose answers never arrive.
    changeState([&](server::ArenaState& state) {
        for (server::ListedOpponent& listed : state.opponents)
            listed.status = jjc::Beaten;
        state.records.push_back({.targetName = "ราตรี", .time = server.now()});
    });
    server.stop();
    server.start();
    waitForText(472);
    waitUntil([&] { return isInWorld() && client().net.hasRole(); });
    awaitAnswers();

    EXPECT_TRUE(shows("record1/mBtnWatch"));
    tap("onClose");
    EXPECT_EQ(movementAt(1), "lose");
    press("mSection2Btn");
    EXPECT_EQ(movementAt(1), "lose");
}

TEST_F(ArenaFights, TwoPressesBeforeTheAnswerSpendNoChallengeOnABeatenOpponent)
{
    enterArena();
    for (const auto& [level, left] : {std::pair{100, 14}, std::pair{1, 12}}) {
        changeSelf([level = level](role::RoleInfo& info) { info.level = level; });
        tap(placeOf(level == 1 ? 2 : 1));
        server.setFrozen(true);
        tap("onChallengeClick");
        tap("onChallengeClick");
        server.setFrozen(false);
        awaitAnswers();
        watchTheFight();
        EXPECT_EQ(numberOf("mTxtChallengeNum"), left);
    }
}

TEST_F(ArenaFights, AnAnswerMarksWhomItIsAboutWhoeverIsSelectedByThen)
{
    enterArena();
    tap(placeOf(1));
    server.setFrozen(true);
    tap("onChallengeClick");
    tap("onClose");
    tap(placeOf(2));
    server.setFrozen(false);
    watchTheFight();
    EXPECT_NE(arena().getFighterStatus(1), arena::NotFought);
    EXPECT_EQ(arena().getFighterStatus(2), arena::NotFought);
}

TEST_F(ArenaFights, EachAnswerBelongsToItsChallengeWhateverRoleItNames)
{
    enterArena();
    const auto challengeAndClose = [&](int pos) {
        tap(placeOf(pos));
        tap("onChallengeClick");
        tap("onClose");
    };
    const auto expectMarks = [&](const std::vector<int>& marks) {
        std::vector<int> found;
        for (int pos = 1; pos <= 5; ++pos)
            found.push_back(arena().getFighterStatus(pos));
        EXPECT_EQ(found, marks);
    };
    using arena::Beaten, arena::Victorious;
    const jjc::SJJCFight win{.roleId = 7, .result = true}; // nobody of the list
    const jjc::SJJCFight loss{.roleId = 7};

    server.setFrozen(true);
    for (const int pos : {1, 2, 3})
        challengeAndClose(pos);
    tap(placeOf(5));
    receive(loss);
    receive(jjc::SResultCode{.resultCode = jjc::REFUSED});
    receive(win);
    expectMarks({Victorious, 0, Beaten, 0, 0});
    receive(loss); // to no challenge
    expectMarks({Victorious, 0, Beaten, 0, Victorious});

    // Whoever stands there in a new list has not been fought.
    challengeAndClose(4);
    receive(jjc::SUpdateJJCFighter{.num = 1, .fighterList = arena().getFightersList().at(1)});
    receive(win);
    expectMarks({Victorious, 0, Beaten, 0, Victorious});

    // An answer that was lost with the connection is not waited for.
    challengeAndClose(4);
    tap(placeOf(2));
    const jjc::SJJCFighterInfo list{.num = 1,
                                    .fighterList = arena().getFightersList().at(1),
                                    .nextUpdateTime = *arena().getNextFreshTime()};
    receive(login::SEnterWorld{});
    receive(list);
    receive(win);
    expectMarks({Victorious, Beaten, Beaten, 0, Victorious});
}

TEST_F(ArenaFights, ASecondTapStartsNone)
{
    enterArena([](role::RoleInfo& info) { info.level = 100; });
    std::vector<float> feet;
    for (const int pos : {2, 3, 4})
        feet.push_back(finger().find(placeOf(pos))->worldBox().y);
    tap(placeOf(3));
    settle();
    EXPECT_LT(finger().find("onChallengeClick")->worldBox().top(), std::ranges::min(feet));
    tap("onChallengeClick");
    watchTheFight();

    // The way back from a replay lies over the buttons of the list's sixth row.
    changeState([](server::ArenaState& state) {
        jjc::FightRecord lost = state.records.back();
        lost.recordType = jjc::JJCRECORD_TYPE_UNDER;
        lost.result = false;
        state.records.assign(6, lost);
    });
    press("mBtnRecord");
    tap("record1/mBtnWatch");
    fightUntil("onReturn");
    settle();
    const engine::Vec2 back = finger().find("onReturn")->worldBox().centre();
    finger().tap(back);
    finger().wait(0.1);
    EXPECT_TRUE(finger().find("record6/mBtnRevenge")->worldBox().contains(back));
    finger().tap(back);
    awaitAnswers();
    EXPECT_TRUE(isOpen("fightRecordUI") && shows("record6/mBtnRevenge"));
}

TEST_F(ArenaFights, ARevengeHitsTheRecordThatWasAskedAboutWhereverItStandsByThen)
{
    enterArena([](role::RoleInfo& info) { info.level = 100; });
    const auto lostTo = [&](int pos) {
        return jjc::FightRecord{.targetRoleId = arena().getFighter(pos)->roleId,
                                .targetName = arena().getFighter(pos)->name,
                                .time = server.now(),
                                .recordType = jjc::JJCRECORD_TYPE_UNDER,
                                .reportId = fight::ReportId(pos)};
    };
    changeState([&](server::ArenaState& state) {
        state.today.revenges = 1;
        state.records = {lostTo(1), lostTo(2)};
    });
    press("mBtnRecord");
    tap("record1/mBtnRevenge");
    changeState([&](server::ArenaState& state) { state.records = {lostTo(2), lostTo(3)}; });
    client().net.sendProtocol(jjc::CFightRecordList{});
    awaitAnswers();
    tap("mBtnConfirm");
    watchTheFight();
    EXPECT_TRUE(shows("record2/mBtnRevenge") && !shows("record3/mBtnRevenge"));
}

TEST_F(ArenaFights, TheResultsAdviceLeavesTheArenaAndTheWayBackWorks)
{
    enterArena();
    tap(placeOf(1));
    tap("onChallengeClick");
    fightUntil("onTeam");
    tap("onTeam");
    tap("onClose");
    EXPECT_FALSE(isOpen("arenaUI"));
    openArena();
    EXPECT_TRUE(showsSelectedSection());
    EXPECT_EQ(numberOf("mTxtChallengeNum"), 14);
}

TEST_F(ArenaFights, TwoPlayersFightEachOtherAndBothSeeTheOutcome)
{
    enterArena([](role::RoleInfo& info) { info.honour = 30; });
    switchDevice();
    enterCity([](role::RoleInfo& info) { info.level = 100; }, "ราตรี");
    openArena();
    challenge(positionOf("มะลิ"));
    EXPECT_EQ(numberOf("mTxtRank"), 301);

    switchDevice();
    awaitAnswers();
    EXPECT_EQ(numberOf("mTxtRank"), 302);
    EXPECT_TRUE(hasRedMark("mBtnRecord"));
    press("mBtnRecord");
    tap("onClose");

    // The list that is still shown calls the revenge free.
    changeState([](server::ArenaState& state) { state.today.revenges = 1; });
    const int diamonds = self().getYuanBao();
    server.setFrozen(true);
    tap("mBtnRecord");
    tap("mBtnRevenge");
    server.setFrozen(false);
    awaitAnswers();
    ASSERT_EQ(self().getYuanBao(), diamonds);
    EXPECT_EQ(captionOf("record1/mTxtRecord"), recordText(6017, "ราตรี", 2));

    // Only a day's first revenge is free.
    changeSelf([](role::RoleInfo& info) { info.yuanbao = 4; });
    confirm("mBtnRevenge");
    EXPECT_TRUE(showsText(20011));
    changeSelf([](role::RoleInfo& info) { info.yuanbao = 5; });
    confirm("mBtnRevenge");
    watchTheFight();
    EXPECT_EQ(numberOf("mDiamondsText"), 0);
    EXPECT_EQ(captionOf("record1/mTxtRecord"), recordText(6019, "ราตรี", 3));

    switchDevice();
    press("mBtnRecord");
    EXPECT_EQ(captionOf("record1/mTxtRecord"), recordText(6016, "มะลิ", 3));
}

} // namespace
