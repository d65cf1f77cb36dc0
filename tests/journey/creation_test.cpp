#include "engine/controls/edit_box.h"
#include "journey.h"
#include "protocols/login/messages.h"
#include "ui/ui_center.h"

#include <set>

namespace {

class Creation : public Journey {
protected:
    std::string typedName()
    {
        return dynamic_cast<engine::EditBox&>(*finger().find("mInputName")).text();
    }

    // The lead that stands in the light, from 1; 0 for none.
    int litLead()
    {
        settle();
        int lead = 0;
        for (const std::string place : {"mCharOne", "mCharTwo", "mCharThree", "mCharFour"})
            if (++lead; finger().find(place)->find("lit")->alpha() == 1)
                return lead;
        return 0;
    }

    void confirm()
    {
        tap("onCreateRoleConfirm");
        play("wait 1");
    }

    void reopen(std::string_view screen)
    {
        client().frame.center.call(screen, "hide");
        client().frame.center.call(screen, "init");
    }
};

TEST_F(Creation, OnlyTheFirstTouchPicksALeadAndTheArrowsGoRoundWithTheName)
{
    launchToLeads();
    play("tap 568 740");
    EXPECT_EQ(litLead(), 0);

    tap("mCharOne");
    const std::string name = typedName();
    EXPECT_NE(name, "");
    const std::pair<const char*, int> steps[] = {
        {"mCharThree", 1}, {"onLeftClick", 4}, {"onRightClick", 1}, {"onRightClick", 2}};
    for (const auto& [target, lead] : steps) {
        tap(target);
        EXPECT_EQ(litLead(), lead) << target;
        EXPECT_EQ(typedName(), name) << target;
    }

    client().frame.center.call("createPlayerUI", "init");
    EXPECT_EQ(litLead(), 2);
    reopen("createPlayerUI");
    EXPECT_EQ(litLead(), 0);
    tap("mCharThree");
    EXPECT_EQ(litLead(), 3);
}

TEST_F(Creation, ImpatientTapsNeitherHoldTheRequestUpNorChooseAHero)
{
    launchToLeads();
    tap("mCharTwo");
    settle();
    const engine::Vec2 create = finger().find("onCreateRoleConfirm")->worldBox().centre();
    const auto tapOn = [&](engine::Vec2 place, const std::function<bool()>& until) {
        for (int tap = 0; tap < 20 && !until(); ++tap) {
            finger().tap(place);
            finger().wait(0.3);
        }
        EXPECT_TRUE(until());
    };
    tapOn(create, [&] { return shows("mSpeech"); });

    // Wherever the guide's speech is tapped away, the way out of the next screen is not there.
    const engine::Vec2 skip = finger().find("mBtnSkipScene")->worldBox().centre();
    const engine::Rect speech = finger().find("mSpeech")->worldBox();
    tapOn(create, [&] { return isOpen("createRoleUI"); });
    settle();
    for (const engine::Vec2 place : {create, skip, speech.centre()}) {
        finger().tap(place);
        EXPECT_FALSE(shows("mSpeech"));
    }
}

TEST_F(Creation, NameAndInviterAreCheckedBeforeAnythingIsSent)
{
    launchToLeads();
    std::vector<login::CreateRoleFailReason> refusals;
    client().net.addObserver<login::SCreateRoleFail>(
        [&](const login::SCreateRoleFail& refusal) { refusals.push_back(refusal.reason); });
    tap("mCharTwo");

    const struct {
        const char* name;
        const char* inviter;
        int hint;
        bool isSent;
    } cases[] = {
        {"", "", 9075, false},       {"มะลิ", "0", 9073, false},
        {"มะลิ", "012", 9073, false}, {"มะลิ", "a12", 9073, false},
        {"มะลิ", "12a", 9073, false}, {"    ", "", 40140, true},
        {"้้้้", "", 40140, true},       {"ก้้้", "", 40140, true},
        {"สิทธิ์", "7", 9073, true},    {"มะลิ", "9999999999999999999", 9073, true},
    };
    for (const auto& [name, inviter, hint, isSent] : cases) {
        SCOPED_TRACE(std::string(name) + '/' + inviter);
        refusals.clear();
        fill("mInputName", name);
        fill("mInviteId", inviter);
        confirm();
        EXPECT_TRUE(showsText(hint));
        EXPECT_EQ(refusals.size(), isSent ? 1 : 0);
        EXPECT_EQ(typedName(), name);
        play("wait 3");
    }

    // A whole page from the clipboard is cut, not sent.
    tap("mInputName");
    client().director.input().textTyped(std::string(5000, 'x'));
    confirm();
    EXPECT_TRUE(showsText(40139));
    fill("mInputName", "มะลิ");

    // Twenty digits are no role's id, so the player comes without an inviter.
    fill("mInviteId", "12345678901234567890");
    confirm();
    EXPECT_FALSE(isOpen("createPlayerUI"));
    EXPECT_EQ(client().clientRole.getCreateName(), "มะลิ");
    EXPECT_EQ(self().getInfo().playerId, 70002);
}

TEST_F(Creation, AChannelCanLeaveTheNameEmptyHideTheInviterAndHearOfTheRequest)
{
    struct Sdk : native::DeviceBridge {
        void sdkSubmitRoleData(const std::string& json) override { reports.push_back(json); }
        std::vector<std::string> reports;
    };
    const auto sdk = std::make_shared<Sdk>();
    options.device = sdk;
    options.facts.language = "english";
    launchToLeads();

    client().native.facts().provider = native::provider::kQ9lume;
    tap("mCharFour");
    EXPECT_EQ(typedName(), "");
    tap("onRandClick");
    EXPECT_NE(typedName(), "");
    for (const auto control : {"mInviteId", "mBtnSelectRole"})
        EXPECT_GT(finger().find(control)->worldBox().y, client().director.windowSize().height);

    client().native.facts().provider = native::provider::kBrevanto;
    confirm();
    EXPECT_EQ(sdk->reports, std::vector<std::string>{R"({"einfo":"0","etype":"1","event":"1"})"});
}

TEST_F(Creation, TheHeroesOpenAtRandomAndEachTellsItsOwnStory)
{
    launchToLeads();
    tap("mCharOne");
    confirm();
    hearTheGuide();

    std::set<std::string> firstShown;
    for (int opening = 0; opening < 20; ++opening) {
        reopen("createRoleUI");
        firstShown.insert(captionOf("mTxtHeroName"));
    }
    EXPECT_GT(firstShown.size(), 1);

    int key = 40001;
    for (const auto button :
         {"on1stClick", "on2ndClick", "on3rdClick", "on4thClick", "on5thClick"}) {
        tap(button);
        const std::string_view tips = client().config["cinitrole"].row(key)->text("coatTips");
        EXPECT_TRUE(finger().sees(tips.substr(tips.find('\n') + 1))) << button;

        const engine::Handle<engine::Node> hero = finger().find("mAvatarNode")->childByTag(100);
        tap(button);
        EXPECT_TRUE(hero) << "choosing the chosen hero starts nothing anew";
        EXPECT_EQ(finger().find("mAvatarNode")->children().size(), 1);
        play("wait 1.5");
        keep("hero_" + std::to_string(key++ - 40000));
    }
}

} // namespace
