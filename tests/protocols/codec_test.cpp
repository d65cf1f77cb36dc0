#include "base/files.h"
#include "protocols/achievement/messages.h"
#include "protocols/awardcode/messages.h"
#include "protocols/camp/messages.h"
#include "protocols/chatproto/messages.h"
#include "protocols/codec.h"
#include "protocols/fight/messages.h"
#include "protocols/friend/messages.h"
#include "protocols/fuben/messages.h"
#include "protocols/gate/messages.h"
#include "protocols/jjc/messages.h"
#include "protocols/login/messages.h"
#include "protocols/ranklist/messages.h"
#include "protocols/task/messages.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

using namespace std::string_literals;
using protocols::decode;
using protocols::encodeBody;

namespace {

TEST(Codec, KeepsNestedRecordsListsAndWideNumbers)
{
    const fight::SkillToTarget hit{
        .targetAction = fight::TargetAction_Critical,
        .targetResult = {.hpChange = -5'000'000'000, .addedEffects = {60001, 60002}}};
    const auto back = decode<fight::SkillToTarget>(encodeBody(hit)).value();
    EXPECT_EQ(protocols::nameOf(back.targetAction), "TargetAction_Critical");
    EXPECT_EQ(back.targetResult.hpChange, hit.targetResult.hpChange);
    EXPECT_EQ(back.targetResult.addedEffects, hit.targetResult.addedEffects);

    const login::CCreateRole request{.name = "จันทร์เสี้ยว", .inviteRoleId = ~0ull};
    EXPECT_EQ(decode<login::CCreateRole>(encodeBody(request))->name, request.name);
    EXPECT_EQ(decode<login::CCreateRole>(encodeBody(request))->inviteRoleId, ~0ull);
}

TEST(Codec, APeerMayKnowMoreOrFewerFields)
{
    const auto message = decode<gate::Challenge>("\x82\xA6zoneId\x07\xA3new\xC3").value();
    EXPECT_EQ(message.zoneId, 7);
    EXPECT_EQ(message.protoId, 0);
}

TEST(Codec, RefusesWhatIsMalformedOrOverALimit)
{
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"no map", "\x90"},
        {"cut short", "\x81\xA5money"},
        {"bytes after the end", "\x80\x80"},
        {"a text for a number", "\x81\xA5money\xA1x"},
        {"a number too large", "\x81\xA5money\xCE\xFF\xFF\xFF\xFF"},
        {"not UTF-8", "\x81\xA7itemIds\x91\xA1\xFF"},
        {"a list that claims four billion entries", "\x81\xA7itemIds\xDD\xFF\xFF\xFF\xFF"},
        {"deep nesting", "\x81\xA1x" + std::string(5000, '\x91') + "\x00"s},
        {"a long text", encodeBody(fight::SFightAward{.itemIds = {std::string(5000, 'x')}})},
        {"a long list", encodeBody(fight::SFightAward{.cardItemIds = std::vector<int>(3000)})},
    };
    for (const auto& [what, body] : cases)
        EXPECT_FALSE(decode<fight::SFightAward>(body)) << what;

    for (const std::int64_t time : {protocols::kLargestNumber + 1, -protocols::kLargestNumber - 1})
        EXPECT_FALSE(decode<camp::SCurrentRoom>(encodeBody(camp::SCurrentRoom{.endTime = time})));
}

// Installed clients keep their ids, so a line of shipped_ids.txt is never changed or removed.
TEST(Messages, KeepTheIdsThatHaveShipped)
{
    std::string ids;
    int previous = 0;
    for (const protocols::Factory factory :
         {gate::factory(), login::factory(), awardcode::factory(), role::factory(),
          fight::factory(), fuben::factory(), task::factory(), jjc::factory(), ranklist::factory(),
          achievement::factory(), camp::factory(), friendproto::factory(), chatproto::factory()})
        for (const protocols::Decoder& decoder : factory) {
            EXPECT_GT(decoder.type, std::exchange(previous, decoder.type)) << decoder.name;
            ids += fmt::format("{} {}\n", decoder.type, decoder.name);
        }
    EXPECT_EQ(ids, readFile(NIMBREL_SOURCE_DIR "/tests/protocols/shipped_ids.txt").value_or(""));
}

} // namespace
