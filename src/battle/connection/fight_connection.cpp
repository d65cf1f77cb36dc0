#include "battle/connection/fight_connection.h"

#include "net/net.h"
#include "role/world.h"

#include <random>

namespace battle {
namespace {

// Takes the messages over from whoever listened during the fight before, and does nothing.
template <typename... Messages>
void emptyHandler(net::Net& net, const std::variant<Messages...>&)
{
    (net.registerProtoHandler<Messages>([](const Messages&) {}), ...);
}

template <typename... Records>
void sendRecordsTo(Report& report, net::Net& net, const std::variant<Records...>&)
{
    (net.registerProtoHandler<Records>(
         [&report](const Records& record) { report.onRecvFightProto(record); }),
     ...);
}

using LiveMessage =
    std::variant<fight::SConfirmProto, fight::SResumeFight, role::SDropYuanbao, fight::TimeOver>;
using ReportMessage =
    std::variant<fight::SEndFightReport, fight::SPVPFightAward, fight::SWorldJJCFightAward>;

} // namespace

FightConnection::FightConnection(const cfg::Config& config, net::Net& net, role::World& world,
                                 std::string battleMusic)
    : mNet(net), mWorld(world), mRules(config),
      mDriver(mRules, *this, std::random_device()(), battleMusic), mReport(mRules, battleMusic)
{
    net.addProtocolFactory(fight::factory());
    world.setResumeBattle([this] { mNet.sendProtocol(mDriver.willResume()); });
}

void FightConnection::startFight(const fight::SStartFight& message, LiveScene& scene)
{
    startListen(mDriver);
    mReport.breakOff(); // nobody hears the rest
    mDriver.onRecvStartFight(message, scene);
}

std::shared_ptr<FightData> FightConnection::startReport(const fight::SStartFight& message)
{
    startListen(mReport);
    return mReport.onRecvStartFight(message);
}

bool FightConnection::update()
{
    if (mNet.hasRole())
        return false;
    mDriver.onConnectionLost();
    return mReport.breakOff();
}

void FightConnection::startListen(Driver& driver)
{
    mNet.registerProtoHandler(&driver, &Driver::onRecvInitRandNum);
    mNet.registerProtoHandler(&driver, &Driver::onRecvRandNum);
    mNet.registerProtoHandler(&driver, &Driver::onRecvStartBureau);
    mNet.registerProtoHandler(&driver, &Driver::onRecvEndFight);
    mNet.registerProtoHandler(&driver, &Driver::onRecvFightAward);
    mNet.registerProtoHandler(&driver, &Driver::onRecvDropYuanbao);
    mNet.registerProtoHandler(&driver, &Driver::onRecvConfirmProto);
    mNet.registerProtoHandler(&driver, &Driver::onRecvResumeFight);
    emptyHandler(mNet, fight::Event());
    emptyHandler(mNet, ReportMessage());
}

void FightConnection::startListen(Report& report)
{
    mNet.registerProtoHandler(&report, &Report::onRecvStartBureau);
    mNet.registerProtoHandler(&report, &Report::onRecvEndFight);
    mNet.registerProtoHandler(&report, &Report::onRecvFightAward);
    mNet.registerProtoHandler(&report, &Report::onRecvPVPFightAward);
    mNet.registerProtoHandler(&report, &Report::onRecvWorldJJCFightAward);
    mNet.registerProtoHandler(&report, &Report::onRecvEndFightReport);
    sendRecordsTo(report, mNet, fight::Event());
    emptyHandler(mNet, LiveMessage());
}

void FightConnection::sendEvent(const fight::Event& event)
{
    mNet.sendProtocol(event);
}

void FightConnection::sendRequest(const fight::CRandNum& request)
{
    mNet.sendProtocol(request);
}

bool FightConnection::isAuthing() const
{
    return mWorld.isAuthing();
}

bool FightConnection::probe()
{
    return mNet.probe();
}

} // namespace battle
