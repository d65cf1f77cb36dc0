#include "cfg/enums.h"
#include "native/settings.h"
#include "net/net.h"
#include "role/client_role.h"
#include "support/files/game_config.h"

#include <gmock/gmock.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <ctime>

static std::time_t secondsAsleep = 0;

// Takes the place of the C library's, to let the machine sleep: the monotonic clock stops then.
extern "C" int clock_gettime(clockid_t clock, timespec* now) noexcept
{
    const int result = int(syscall(SYS_clock_gettime, clock, now));
    if (clock == CLOCK_REALTIME || clock == CLOCK_BOOTTIME)
        now->tv_sec += secondsAsleep;
    return result;
}

namespace {

using namespace role;

struct DayCounter : Component {
    static constexpr std::string_view kName = "counter";
    void dailyClean() override { ++days; }
    int days = 0;
};

class Role : public testing::Test {
protected:
    Role() { clientRole.init(net); }

    void receive(const auto& message) { ASSERT_TRUE(net.dispatch(protocols::encode(message))); }

    native::Settings settings;
    net::Dispatcher net;
    ClientRole clientRole{gameConfig(), settings};
    OwnRole& self = clientRole.getSelf();
};

TEST_F(Role, FollowsTheServersNews)
{
    const auto& ranklists = *self.getComponent<RanklistComponent>();
    EXPECT_FALSE(ranklists.getData(ranklist::WinStreakRankList));
    receive(
        SRoleInfo{{.playerId = 70002,
                   .level = 1,
                   .mainHeroId = 20001,
                   .items = {{.uuid = 0x1f, .itemId = 20002, .num = 3}, {.uuid = 2, .itemId = 7}},
                   .friends = {{.roleId = 1ull << 63}}}});
    receive(SYuanbao{250});
    receive(SLevelUp{2});
    receive(ranklist::SRanklist{ranklist::WinStreakRankList, {{.name = "ดาว"}}});

    EXPECT_EQ(self.getYuanBao(), 250);
    EXPECT_EQ(self.getLevel(), 2);
    EXPECT_EQ(self.getPlayerCfg()->id(), 70002);
    EXPECT_EQ(self.getVipAddNum(cfg::CAchvType::CAMP_VIP_INCOME), 100);
    EXPECT_EQ(ranklists.getData(ranklist::WinStreakRankList)->content.at(0).name, "ดาว");

    const auto& items = *self.getComponent<ItemComponent>();
    EXPECT_EQ(items.getMainHero().value().type, cfg::CItemType::COAT);
    EXPECT_EQ(items.getItemByUUID("1F").value().num, 3);
    for (const char* absent : {"2", "31", "1fx", ""})
        EXPECT_FALSE(items.getItemByUUID(absent)) << absent;

    const auto& friends = *self.getComponent<FriendComponent>();
    EXPECT_TRUE(friends.findFiendByUUID(friendproto::FRIEND_MY_FRIENDS, 1ull << 63));
    EXPECT_FALSE(friends.findFiendByUUID(friendproto::FRIEND_MY_FRIENDS, (1ull << 63) + 1));
}

TEST_F(Role, ReachesTheNextChapterWithTheLastNormalStage)
{
    const auto& chapters = *self.getComponent<ChapterComponent>();
    RoleInfo info;
    for (int stage = 10001; stage <= 10012; ++stage) {
        EXPECT_EQ(chapters.getLastNormalChapter(), 20001);
        EXPECT_FALSE(chapters.isNormalFubenPassedByFubenId(stage));
        info.passedFubens.push_back({stage, 3});
        self.setInfo(info);
    }
    EXPECT_EQ(chapters.getLastNormalChapter(), 20002);
}

TEST_F(Role, CleansOnceAtTheServersMidnight)
{
    constexpr int kHour = 3600;
    constexpr std::int64_t kMidnight = 20'000 * 24 * kHour - 7 * kHour;
    const auto& counter = self.setComponent<DayCounter>();
    for (const auto& [hour, days] : {std::pair{-2, 0}, {-1, 0}, {0, 1}, {-1, 1}, {8, 1}, {24, 2}}) {
        self.setInfo({.serverTime = kMidnight + hour * kHour, .serverZoneOffset = 7 * kHour});
        self.checkDailyReset();
        EXPECT_EQ(counter.days, days) << hour;
    }
    EXPECT_NEAR(clientRole.getServerTime(), kMidnight + 24 * kHour, kHour);
}

TEST_F(Role, KeepsTheServersTimeWhileTheMachineSleeps)
{
    constexpr int kNight = 8 * 3600;
    self.setInfo({.energy = 0, .serverTime = 1'700'000'000});
    secondsAsleep += kNight;
    EXPECT_NEAR(self.getServerTime(), 1'700'000'000 + kNight, 60);
    EXPECT_EQ(self.getEnergy(), kFullEnergy);
}

TEST_F(Role, SwitchLoginForgetsTheRoleAndKeepsTheAccount)
{
    clientRole.roleWithIdSelf("7", "token");
    clientRole.setLastSelectLine(6);
    clientRole.setInGame(true);
    self.setInfo({.name = "ดาว", .passedFubens = {{10001, 3}}});
    self.setComponent<DayCounter>();
    clientRole.switchLogin();

    EXPECT_FALSE(clientRole.isInGame());
    EXPECT_EQ(self.getName(), "");
    EXPECT_FALSE(self.getComponent<DayCounter>());
    EXPECT_FALSE(self.getComponent<ChapterComponent>()->isNormalFubenPassedByFubenId(10001));
    EXPECT_EQ(clientRole.getLastSelectLine(), 6);
    EXPECT_EQ(ClientRole(gameConfig(), settings).getToken(), "token");

    settings.setText("user_token", "token");
    clientRole.setToken("");
    EXPECT_FALSE(ClientRole(gameConfig(), settings).hadToken());
}

} // namespace
