#include "protocols/achievement/messages.h"
#include "protocols/awardcode/messages.h"
#include "protocols/camp/messages.h"
#include "protocols/chatproto/messages.h"
#include "protocols/friend/messages.h"
#include "protocols/fuben/messages.h"
#include "protocols/jjc/messages.h"
#include "protocols/ranklist/messages.h"
#include "protocols/task/messages.h"
#include "strain_test.h"
#include "support/scrambler/scrambler.h"

namespace {

class Damage : public Strain {
protected:
    // Each makes a message of its type from the last one that the client has received, if any:
    // repeated as it was, with other values, or cut short.
    template <class... Messages>
    void forge()
    {
        (addForger<Messages>(), ...);
    }

    protocols::Packet anyForgery() { return mForgers[dice.between(0, int(mForgers.size()) - 1)](); }

private:
    template <class Message>
    void addForger()
    {
        const auto last = std::make_shared<Message>();
        client().net.addObserver<Message>([last](const Message& message) { *last = message; });
        mForgers.push_back([this, last] {
            Message message = *last;
            if (!oneIn(4))
                mScrambler.scramble(message);
            protocols::Packet packet = protocols::encode(message);
            if (oneIn(30))
                packet.body.resize(packet.body.size() / 2);
            return packet;
        });
    }

    // The role, a computer's role, stages, a chapter, hero cards, items, achievements and a title.
    Scrambler mScrambler{dice,
                         {std::int64_t(roleId), std::int64_t(roleId) - 20, 10001, 10013, 10216,
                          10217, 20001, 20004, 10002, 80601, 11, 40, 101}};
    std::vector<std::function<protocols::Packet()>> mForgers;
};

TEST_F(Damage, TheClientOutlivesMessagesThatAreDamagedOrOutOfTurn)
{
    using namespace achievement;
    using namespace camp;
    using namespace fight;
    using namespace jjc;
    forge<SAchvInfo, SAchvTitle, achievement::SResultCode, STitleUp, SGetAchvReward,
          SGetTitleReward, SNewAchv>();
    forge<SRoomList, SFriendRoomList, SCurrentRoom, SCampInfo, camp::SResultCode>();
    forge<SJJCBaseInfo, SJJCFighterInfo, SUpdateJJCFighter, SBuyChallenge, SPropertyUp, SJJCFight,
          SFightRecordList, SRevenge, SGetDailyWinReward, SGetWeeklyReward, jjc::SResultCode,
          ranklist::SRanklist>();
    forge<SStartFight, SStartFightReport, SInvalidFubenReport, SInvalidFightReport, SInitRandNum,
          SRandNum, SStartBureau, SEndFight, SFightAward, SPVPFightAward, SWorldJJCFightAward,
          SEndFightReport, SConfirmProto, SResumeFight, BeginRound, StartSkill, FighterDead>();
    forge<fuben::SResultCode, fuben::SYBTurnCard, fuben::SStarRewards, task::STaskChange,
          awardcode::SAward, role::SRoleInfo, role::SYuanbao, role::SDropYuanbao, role::SLevelUp>();

    wander([&] {
        if (!isInWorld() || !oneIn(3))
            return;
        client().net.dispatch(anyForgery());
        // The screens live on the forgery for a while; then the true record comes again.
        finger().wait(0.1);
        server.passTime(1);
    });
}

TEST_F(Damage, TheServerOutlivesRequestsThatAreDamagedOrOutOfTurn)
{
    using namespace achievement;
    using namespace camp;
    using namespace fight;
    using namespace jjc;
    forge<CAchvInfo, CAchvTitle, CGetAchvReward, CTitleUp, CGetTitleReward>();
    forge<CRoomList, CFriendRoomList, CEnterRoom, CCreateRoom, friendproto::CRequest,
          chatproto::CChatMsg>();
    forge<CJJCBaseInfo, CJJCFighterInfo, CUpdateJJCFighter, CBuyChallenge, CPropertyUp, CJJCFight,
          CFightRecordList, CRevenge, CGetDailyWinReward, CGetWeeklyReward, ranklist::CRanklist>();
    forge<CRandNum, CWillResume, CFightReport, CFubenFightReport, CStartShowFight, BeginRound,
          FighterDead, TimeOver>();
    forge<fuben::CEnterFuben, fuben::CYBTurnCard, fuben::CGetStarReward, role::CDeviceToken,
          login::CCreateRole, login::CSelectHero, login::CRoleLogin, login::CEnterWorld>();

    wander([&] {
        if (isInWorld() && oneIn(3))
            client().net.sendPacket(anyForgery());
    });
}

} // namespace
