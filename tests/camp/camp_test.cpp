#include "base/log.h"
#include "camp/rules/rules.h"
#include "server/camp/rooms.h"
#include "support/game/game_test.h"
#include "ui/strtb.h"

namespace {

using namespace camp;

TEST(CampRules, ExperienceIsRoundedDownFromDoubles)
{
    EXPECT_EQ(trainingExp(11, 100, false), 240);
    EXPECT_EQ(trainingExp(11, 205, false), 491);
    EXPECT_EQ(trainingExp(11, 150, true), 432);
    EXPECT_EQ(trainingExp(9, 100, false), -240);
    EXPECT_EQ(expSince(41, 105, 1000, 1600), 325);
    EXPECT_EQ(expSince(41, 105, 1000, 1059), 0);
    EXPECT_EQ(expSince(41, 105, 0, 1600), 0);
}

// The player starts at level 40, where a training at the plain rate brings 7200.
class Camp : public GameTest {
protected:
    Camp() : GameTest({.headStart = true, .seed = 3}), id(enterAs("มะลิ")) {}

    protocols::RoleId enterAs(const std::string& name)
    {
        const protocols::RoleId role = launchAsPlayer(name);
        tap("mBtnEnterGame");
        waitUntil([&] { return isInWorld(); });
        return role;
    }

    void openCamp()
    {
        tap("onCampClick");
        play("wait 0.5\ngone mSpeech 30 tapping mSpeech");
    }
    void createRoom()
    {
        tap("onBtnCreateRoom");
        tap("onBtnOk");
        waitFor("mTxtRemainTime");
    }
    void waitForHint(std::string_view name) { waitFor(client().frame.strtb.named(name)); }
    void pass(int seconds)
    {
        server.passTime(seconds);
        play("wait 1.5");
    }

    // All that the role has ever earned.
    std::int64_t expOf(protocols::RoleId role)
    {
        std::int64_t sum = 0;
        server->act([&](server::Game& game) {
            const role::RoleInfo& info = game.roles[role].info;
            sum = info.exp;
            for (int level = 2; level <= info.level; ++level)
                sum += game.config["clevelup"].row(10000 + level)->number("neededExp");
        });
        return sum;
    }
    const Room* findListed(const std::function<bool(const Room&)>& isWanted)
    {
        role::OwnRole& self = client().clientRole.getSelf();
        const auto& camp = self.ensureComponent<CampComponent>(client().config, self);
        waitUntil([&] { return camp.getEnterRoomCount() > 0; });
        for (int place = 1; place <= camp.getEnterRoomCount(); ++place)
            if (const Room* room = camp.getEnterRoomByIdx(place); isWanted(*room))
                return room;
        return nullptr;
    }
    const Room& listedRoomWith(int members)
    {
        if (const Room* room = findListed([&](const Room& it) { return it.num == members; }))
            return *room;
        throw std::runtime_error("no such room is listed");
    }
    static std::string buttonOf(protocols::RoleId owner) { return fmt::format("enter{}", owner); }

    const protocols::RoleId id;
};

TEST_F(Camp, ARoomThatASecondPlayerJoinsFillsAndPaysBothWhatItPromisedOnce)
{
    LogCapture log;
    switchDevice();
    const protocols::RoleId guestId = enterAs("ชบา");
    switchDevice();
    const std::int64_t before[] = {expOf(id), expOf(guestId)};

    openCamp();
    picture("camp/lobby");
    tap("onHelp");
    picture("camp/help");
    finger().press(engine::KeyCode::KEY_BACK);
    tap("onBtnCreateRoom");
    picture("camp/create");
    tap("onBtnOk");
    EXPECT_EQ(captionOf("mTxtCampFinish"), "7,200 Exp");
    EXPECT_FALSE(isOpen("campUI") || isOpen("campCreateUI"));

    switchDevice();
    openCamp();
    tap(buttonOf(id));
    tap("mBtnConfirm");
    EXPECT_EQ(captionOf("mTxtHouseOwner"), "มะลิ");
    client().authModule.returnToServerSelect(); // the guest is away when the room ends
    switchDevice();
    EXPECT_EQ(captionOf("mTxtSecondRole"), "ชบา");
    EXPECT_EQ(captionOf("mTxtLevelSecond"), "Lv40");
    picture("camp/waiting");
    pass(600);
    EXPECT_EQ(captionOf("mTxtCampFinish"), "8,640 Exp");
    EXPECT_TRUE(shows("mTimeLine"));
    picture("camp/room");

    // Coming back pays the minutes so far, and counts no further training.
    tap("xlyfangjian/onClose");
    tap("chengjiutanchuang/onClose"); // the guest is a first friend
    tap("onCampClick");
    waitFor("300");
    play("wait 1");
    EXPECT_EQ(expOf(id) - before[0], 300);
    EXPECT_EQ(log.problems(), std::vector<std::string>());

    server.stop();
    server.passTime(3 * CENDTIME);
    server.start();
    waitUntil([&] { return !isOpen("campRoomUI"); }, 60);
    server.stop();
    server.start();
    pass(60);
    EXPECT_EQ(expOf(id) - before[0], 8640);
    EXPECT_EQ(expOf(guestId) - before[1], 8640);
}

TEST_F(Camp, ALevelGainedOnComingBackRaisesThePromiseToWhatIsPaid)
{
    server.changeRole(id, [](role::RoleInfo& info) {
        info.level = 17;
        info.exp = 900; // 23 short of level 18
    });
    const std::int64_t before = expOf(id);
    openCamp();
    createRoom();
    pass(900);
    EXPECT_EQ(captionOf("mTxtCampFinish"), "2,016 Exp");
    tap("xlyfangjian/onClose");
    tap("onCampClick");
    waitFor("105");
    waitUntil([&] { return captionOf("mTxtCampFinish") == "2,304 Exp"; });
    EXPECT_EQ(captionOf("mTxtLevelOwner"), "Lv18");
    pass(CENDTIME);
    EXPECT_EQ(expOf(id) - before, 2304);
}

TEST_F(Camp, JoiningAStrangerAsksFirstAndMakesAFriendWhoseNextRoomIsJoinedAtOnce)
{
    openCamp();
    tap("mBtnFriendsRooms");
    waitFor("mTxtNoRooms");
    picture("camp/no_friends");
    tap("mBtnWaitingRooms");
    const Room room = listedRoomWith(3);
    tap(buttonOf(room.roleId));
    waitForHint("strCampFriend");
    tap("mBtnConfirm");
    EXPECT_EQ(captionOf("mTxtHouseOwner"), room.name);
    EXPECT_EQ(captionOf("mTxtFourthRole"), "มะลิ");

    // Shortly before the end, while the friend is busy, strangers fill the list.
    pass(room.endTime - server.now() - 60);
    client().net.sendProtocol(CRoomList{kMostListedRooms});
    listedRoomWith(1);
    pass(60);
    EXPECT_FALSE(isOpen("campRoomUI"));
    tap("chengjiutanchuang/onClose"); // the first friend is an achievement
    openCamp();
    tap("mBtnFriendsRooms");
    tap(buttonOf(room.roleId));
    EXPECT_EQ(captionOf("mTxtHouseOwner"), room.name);
}

TEST_F(Camp, EachRefusalGetsItsHintAndLeavesTheLobbyAsItWas)
{
    openCamp();
    const Room full = listedRoomWith(4);
    const Room open = listedRoomWith(1);
    const auto isEnabled = [&](const Room& room) {
        return dynamic_cast<engine::Control&>(*finger().find(buttonOf(room.roleId))).isEnabled();
    };
    const auto expectRefused = [&](const auto& request, std::string_view hint) {
        play("wait 4");
        client().net.sendProtocol(request);
        waitForHint(hint);
        EXPECT_TRUE(isOpen("campUI"));
    };
    EXPECT_TRUE(isEnabled(open) && !isEnabled(full));
    expectRefused(CEnterRoom{full.roleId}, "strCampEnterFull");
    pass(CWAITTIME);
    EXPECT_FALSE(isEnabled(open));
    expectRefused(CEnterRoom{open.roleId}, "strCampEnterOverTime");
    expectRefused(CEnterRoom{987654}, "strCampEnterOverTime");

    server->act([&](server::Game& game) {
        auto camp = server::CampRooms::load(game);
        camp.withMember(full.roleId)->zoneId = 5;
        camp.save(game);
    });
    tap("onBtnRefresh");
    settle();
    EXPECT_FALSE(findListed([&](const Room& room) { return room.roleId == full.roleId; }))
        << "it is on another line";

    std::vector<ResultCode> refusals;
    client().net.addObserver<SResultCode>(
        [&](const SResultCode& refusal) { refusals.push_back(refusal.result); });
    for (int training = 0; training < 3; ++training) {
        const protocols::RoleId stranger = listedRoomWith(1).roleId;
        createRoom();
        // Who is training neither opens nor joins a second room.
        refusals.clear();
        client().net.sendProtocol(CCreateRoom{});
        client().net.sendProtocol(CEnterRoom{stranger});
        waitUntil([&] { return refusals.size() == 2; });
        EXPECT_EQ(refusals, std::vector(2, REFUSED));
        pass(CENDTIME);
        openCamp();
    }

    // The client refuses a fourth training by itself, and so does the server.
    refusals.clear();
    tap("onBtnCreateRoom");
    tap("onBtnOk");
    waitForHint("strCampCreateLimit");
    finger().press(engine::KeyCode::KEY_BACK);
    play("wait 1");
    EXPECT_TRUE(refusals.empty());
    expectRefused(CCreateRoom{}, "strCampCreateLimit");
    expectRefused(CEnterRoom{listedRoomWith(1).roleId}, "strCampEnterLimit");

    // A report of no room neither opens one nor empties the list.
    client().net.dispatch(protocols::encode(SCurrentRoom{}));
    waitFor(buttonOf(listedRoomWith(2).roleId));
    pass(24 * 3600);
    createRoom();
}

TEST_F(Camp, IsLockedBeforeItsStageAndBearsAnUnknownHeroCard)
{
    openCamp();
    createRoom();
    const std::int64_t end = server.now() + 600;
    client().net.dispatch(protocols::encode(
        SCurrentRoom{.endTime = end, .members = {{.roleId = 9, .coatId = 7, .name = "เงา"}}}));
    EXPECT_EQ(captionOf("mTxtHouseOwner"), "เงา");
    tap("xlyfangjian/onClose");

    server.changeRole(id, [](role::RoleInfo& info) { info.passedFubens.clear(); });
    play("wait 0.5");
    tap("onCampClick");
    tap("mBtnConfirm");
    EXPECT_TRUE(isOpen("chapterBackUI"));
    EXPECT_FALSE(isOpen("campUI"));
}

} // namespace
