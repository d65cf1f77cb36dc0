// Nothing hangs, nothing lies: fights of the game's own heroes and monsters on the real stage,
// disturbed in every way, and compared with the rules at the start of each automatic skill.
// The real in-battle screen's bars are read in every frame of an opening and after the skills.
// NIMBREL_FIGHTS sets the number of seeds in each test, NIMBREL_FIRST_SEED the first of them.
#include <gmock/gmock.h>

#include "base/log.h"
#include "battle/effect/effect.h"
#include "battle/figures/figures.h"
#include "battle/logic/pacer.h"
#include "battle/report/report.h"
#include "match.h"
#include "screen_check.h"
#include "support/files/environment.h"
#include "support/files/game_config.h"
#include "support/scrambler/scrambler.h"
#include "support/ui/frame_stage.h"
#include "theatre.h"

namespace battle {
namespace {

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::Gt;
using testing::IsEmpty;

// In seconds of the fight's speed: far more than five duels to the time limit take.
constexpr double kLongestFight = 6000;

// What one side shows, or should.
struct Picture {
    // Health, mana and rage, in this order: expectShown() matches them by position, and
    // expectTrueEnd() takes the health from index 0.
    std::array<Amount, 3> bars{};
    std::set<Id> effects;
    // Holds only ids that are also keys of `uses`, as both are filled from the same skills.
    std::set<Id> bans;
    std::map<Id, int> uses;
};
using Pictures = std::array<Picture, 2>;

bool hasButton(const Battler& battler, Id skillId)
{
    return battler.skillInfo.contains(skillId) &&
           gameRules().triggerPointOf(skillId) != TP_Skill_BureauStart;
}

Pictures picturesOf(const Fight& fight, FightData& data)
{
    // Index 1 is the left side, which is the active fighter. Health below zero is raised to 0, the
    // lowest that the bar is expected to show.
    Pictures pictures;
    for (const bool left : {false, true}) {
        const Fighter& fighter = left ? *fight.activeFighter() : *fight.passiveFighter();
        Picture& picture = pictures[left];
        picture.bars = {toAmount(std::max(fighter.hp, 0.0)), toAmount(fighter.mp),
                        toAmount(fighter.sp)};
        // Effects without an effectCA are left out, because expectShown() wants this set to equal
        // the theatre's exactly. Two effects with one configuration id count once.
        for (const Effect* effect : fighter.attachedEffects()) {
            if (!gameConfig()["ceffect"].row(effect->cfgId())->text("effectCA").empty())
                picture.effects.insert(effect->cfgId());
        }
        for (const Skill& skill : fighter.skills()) {
            // Some monsters carry a skill twice, and one button cannot tell of both.
            if (!hasButton(*data.getFighter(fighter.id()), skill.id()) ||
                std::ranges::count(fighter.skills(), skill.id(), &Skill::id) > 1)
                continue;
            picture.uses[skill.id()] = skill.countOnBureau();
            if (skill.usage() == SU_Ban)
                picture.bans.insert(skill.id());
        }
    }
    return pictures;
}

void expectShown(const Theatre& theatre, const Pictures& pictures)
{
    for (const bool left : {false, true}) {
        SCOPED_TRACE(left ? "left" : "right");
        const Picture& picture = pictures[left];
        const Vitals& bars = theatre.hud.bars[left];
        const SkillInfo& buttons = theatre.hud.buttons[left];
        EXPECT_THAT(picture.bars, ElementsAre(bars.hp, bars.mp, bars.sp));
        EXPECT_EQ(theatre.effects(left), picture.effects);
        EXPECT_TRUE(theatre.isUpright(left));
        // Only skills in the picture are looked up, so the buttons that picturesOf() passes over
        // are not judged. The ban is compared both ways: a skill that the rules allow must not
        // look banned either.
        for (const auto& [id, uses] : picture.uses) {
            EXPECT_EQ(buttons.skillsTimes.at(id), uses) << "skill " << id;
            EXPECT_EQ(buttons.skillsUsage.at(id) == SU_Ban, picture.bans.contains(id)) << id;
        }
    }
}

// Any fall for good is shown, unless a manual or duel-start skill caused it; a fall that a revival
// undoes may be cut off by an ultimate skill.
void expectDeathsShown(const Theatre& theatre, const FightData& data)
{
    // `all` is the most that may be shown and `certain` the least. With one fall that leaves 0
    // health on display and one that a revival undoes, `all` is 2 and `certain` is 1, so one or
    // two death cues pass.
    int all = 0;
    int certain = 0;
    bool silent = false;
    for (const EventEntry& entry : data.fightProto) {
        // The silence lasts until an EndSkill or the next skill that is not manual, and a fall
        // within it enters neither count.
        if (entry.as<fight::SkillEach>() || entry.isSkillTo()) {
            silent = !entry.isSkillTo() ||
                     gameRules().triggerPointOf(entry.skillId()) == TP_Skill_Manual;
        } else if (entry.as<fight::EndSkill>()) {
            silent = false;
        } else if (entry.as<fight::FighterDead>() && !silent) {
            ++all;
            certain += entry.display.hp == 0;
        }
    }
    const auto shown = std::ranges::count(theatre.stage.cues, Cue::createSkillDeathCA, &Cued::cue) +
                       std::ranges::count(theatre.stage.cues, Cue::createDeathCA, &Cued::cue);
    EXPECT_GE(shown, certain);
    EXPECT_LE(shown, all);
}

// Some may be skipped or cut off, but none overtakes another.
void expectFiredSkillsInOrder(const Theatre& theatre, const FightData& data)
{
    // `next` only moves forward, past each match, so one entry cannot account for two cues. If the
    // list holds the skills A, B, A of one side, the cues A, A pass and the cues B, B fail.
    auto next = data.fightProto.begin();
    for (const Cued& cued : theatre.stage.cues) {
        const CSkill* skill = gameRules().cskill(cued.id);
        if (cued.cue != Cue::createSkillAttackCA || !skill->isCommanded())
            continue;
        // Fighter ids up to the number of active fighters belong to the left side: with two of
        // them, releaser 2 is left and releaser 3 is right.
        next = std::find_if(next, data.fightProto.end(), [&](const EventEntry& entry) {
            return entry.isSkillTo() && entry.skillId() == cued.id &&
                   cued.left == (entry.releaserId() <= std::ssize(data.activeFighters));
        });
        ASSERT_TRUE(next++ != data.fightProto.end()) << "skill " << cued.id;
    }
}

// The fixture's own director shows the real screen, and that of `ring` the fight.
class SeededFights : public FrameStage {
protected:
    template <typename Play>
    void forEachSeed(int usualCount, Play play)
    {
        // The choices of a seed are drawn from `dice`, which starts anew for each one, so a
        // failing seed can be run alone by making it the first and the count 1. The screen is
        // uncovered after play() has returned, when the theatre that points to it is gone.
        // Counters such as comparedStarts are not reset, as the tests look at their sums over all
        // seeds.
        const int first = fromEnvironment("NIMBREL_FIRST_SEED", 1);
        const int count = fromEnvironment("NIMBREL_FIGHTS", usualCount);
        for (int seed = first; seed < first + count && !HasFailure(); ++seed) {
            SCOPED_TRACE(fmt::format("seed {}", seed));
            LogCapture ofThisSeed;
            dice = Dice(seed);
            truth.clear();
            play();
            screen.uncover();
            if (seed % 20 == 0)
                releaseFightAssets(ring.director);
        }
    }

    // Each call uses up a draw, so adding a call or moving one changes everything that follows it
    // in the same seed.
    bool oneIn(int chances) { return dice.between(1, chances) == 1; }

    template <typename List>
    auto anyOf(const List& list)
    {
        // Needs a list with at least one element, and hands out a copy of the one it picks.
        return list[dice.between(0, static_cast<int>(list.size()) - 1)];
    }

    Team heroes(int count, int level)
    {
        // The same card may be drawn twice for a team. Cards without an evolutionGainSkillId are
        // drawn again, so the loop relies on the table having at least one card with it.
        Team team;
        while (std::ssize(team) < count) {
            const cfg::Row* card = anyOf(gameConfig()["citemcoat"].rows());
            if (card->filledNumbers("evolutionGainSkillId").empty())
                continue;
            HeroBuild build = playerBuild(gameConfig(), card->id(), level, {});
            // Shuffles the role skills with `dice`, so that their order follows from the seed: of
            // three, the last changes places with any of the three, then the second with one of
            // the first two.
            for (std::size_t n = build.roleSkills.size(); n > 1; --n)
                std::swap(build.roleSkills[n - 1], build.roleSkills[dice.between(0, n - 1)]);
            Contender& hero = team.emplace_back(heroContender(gameConfig(), build).value());
            hero.detailInfo.sp = oneIn(2) ? hero.detailInfo.spMax : 0;
        }
        return team;
    }

    std::unique_ptr<Match> anyMatch()
    {
        // One match in three sends the first hero through a stage, and a second hero, if drawn,
        // stays unused. In the others both teams have the same level, and each has one or two
        // heroes of its own.
        const int level = dice.between(5, 80);
        Team own = heroes(dice.between(1, 2), level);
        if (oneIn(3)) {
            const cfg::Row* stage = anyOf(gameConfig()["cfuben"].rows());
            Referee referee(fightTypeOf(*stage), heroesForStage(own.front(), *stage),
                            stageTeam(gameConfig(), stage->id()));
            return std::make_unique<Match>(std::move(referee), stage->id(), dice.next());
        }
        const auto type = anyOf(std::array{fight::FIGHT_TYPE_JJC, fight::FIGHT_TYPE_PVE,
                                           fight::FIGHT_TYPE_ROB, fight::FIGHT_TYPE_GUIDE});
        Referee referee(type, std::move(own), heroes(dice.between(1, 2), level));
        return std::make_unique<Match>(std::move(referee), 0, dice.next());
    }

    // To be called right after each step of the simulation, and before each duel is closed.
    void noteTruth(Match& match)
    {
        // Without a fight nothing is noted, so lastTruth keeps the state that closed the last
        // duel, which expectTrueEnd() needs. A skill's start is noted only while it is the last
        // entry of the list. If it is still the last one at the next call, emplace() keeps the
        // first picture.
        FightData& data = *match.driver.data();
        if (const Fight* fight = match.driver.fightLogic()) {
            lastTruth = picturesOf(*fight, data);
            if (data.fightProto.back().as<fight::StartSkill>())
                truth.emplace(data.fightProto.back().index, lastTruth);
        }
    }

    // The stream of a fight that nobody watches, with the calls that the server makes.
    std::vector<EventEntry::Record> compute(Match& match)
    {
        match.beforeBoundary = [&] { noteTruth(match); };
        match.driver.setAutoMode(true);
        while (Fight* fight = match.driver.fightLogic()) {
            fight->nextTo();
            // Comes before the skill is answered, while its StartSkill can still be the last
            // entry; after that noteTruth() would not file the picture under its index.
            noteTruth(match);
            if (const Skill* skill = fight->startedSkill()) {
                const Id fighterId = skill->fighter().id();
                const int delay = aiChanceDelay(dice.between(30, 70), skill->cskill().validTimeMS);
                fight->autoSkillTriggleAi(fighterId, skill->id(), delay, true);
                fight->autoSkillValide(fighterId, skill->id());
                if (fight->endsWithSkill())
                    fight->autoSkillTriggleAi(fighterId, skill->id(), 0, false);
            }
            match.carryUp();
            match.carryDown();
        }
        std::vector<EventEntry::Record> stream;
        for (const EventEntry& entry : match.driver.data()->fightProto)
            stream.push_back(entry.record);
        return stream;
    }

    static std::shared_ptr<FightData> receive(const FightData& fought,
                                              const std::vector<EventEntry::Record>& stream)
    {
        // Builds the fight as a viewer gets it, from the battlers' public info and the records in
        // the order of the stream. A record that is neither a duel's start nor the fight's end
        // must hold an event, or std::get throws.
        fight::SStartFight start{1, fought.resId, fought.fightType};
        for (const Battler& battler : fought.activeFighters)
            start.activeFighters.push_back(battler.pubInfo);
        for (const Battler& battler : fought.passiveFighters)
            start.passiveFighters.push_back(battler.pubInfo);
        Report report(gameRules(), "");
        report.onRecvStartFight(start);
        for (const EventEntry::Record& record : stream) {
            const EventEntry entry{record};
            if (const auto* bureau = entry.as<fight::SStartBureau>())
                report.onRecvStartBureau(*bureau);
            else if (const auto* end = entry.as<fight::SEndFight>())
                report.onRecvEndFight(*end);
            else
                report.onRecvFightProto(*std::get<EventPtr>(record));
        }
        return report.data();
    }

    // Mostly short, and now and then one that passes several keyframes.
    double playFrame()
    {
        // One frame in ten draws from 20 to 600 ms and the others from 20 to 160 ms, so really
        // long ones are rarer than one in ten. The result is in seconds, and the callers add it to
        // their clock.
        const double seconds = dice.between(20, oneIn(10) ? 600 : 160) / 1000.0;
        ring.director.step(seconds);
        screen.afterFrame();
        return seconds;
    }

    // Calls `check` at each automatic skill's start. In some fights, some files are missing.
    void watch(Theatre& theatre, std::function<void()> check)
    {
        // Drawn once for each playback and kept in the fixture, because expectTrueEnd() must know
        // later whether missing files may have cost a death cue.
        losesFiles = oneIn(8);
        theatre.stage.onCue = [=, this, &theatre](const Cued& cued) {
            // The cue's side is the winner's, so a win on the left makes index 0, the right side,
            // the loser. A loser with health left may still stand, for only an empty bar demands a
            // fall.
            if (const bool loser = !cued.left; cued.cue == Cue::createBureauResultCA) {
                EXPECT_FALSE(theatre.hud.bars[loser].hp == 0 && theatre.isUpright(loser));
            }
            const CSkill* skill = gameRules().cskill(cued.id);
            if (cued.cue == Cue::createSkillAttackCA && skill && skill->isAutomatic() &&
                !HasFailure())
                check();
            // A false answer stands for a missing file, which here hits about a quarter of the
            // cues. Effects are spared, since expectShown() makes no allowance for one that is
            // absent.
            return !losesFiles || cued.cue == Cue::createEffectCA || !oneIn(4);
        };
    }

    void pressSkip(NotingHud& hud)
    {
        // The copy keeps the function alive even if calling it replaces or clears hud.skip.
        if (const auto skip = hud.skip; skip && oneIn(25))
            skip();
    }

    void tap(Match& match, Theatre& theatre, Id skillId)
    {
        const FightData& data = *match.driver.data();
        // The trigger point decides which handler gets the tap, and a skill with any other point
        // is ignored. In a guided fight a tap counts only after the guide for that kind of skill
        // is done.
        const int point = gameRules().triggerPointOf(skillId);
        if (point == TP_Skill_Manual && (!data.isGuide || data.manualGuideDone))
            match.driver.onClickManualSkillIcon(skillId, theatre.stage.markTimer());
        if (point == TP_Skill_Unique && (!data.isGuide || data.superGuideDone))
            match.driver.onClickUniqueSkillIcon(skillId, theatre.stage.markTimer());
    }

    void useFinger(Match& match, Theatre& theatre)
    {
        NotingHud& hud = theatre.hud;
        // An open popup takes the whole turn: in about five frames of six it is just left
        // standing, and one that belongs to a skill also waits until the HUD is clickable.
        if (!hud.popups.empty()) {
            // Copied and removed before done() runs, as the call may open the next popup and the
            // front of the queue would then be in use.
            const NotingHud::Popup popup = hud.popups.front();
            if (!oneIn(6) || (popup.skillId && !hud.clickable))
                return;
            hud.popups.pop_front();
            popup.done();
            return tap(match, theatre, popup.skillId);
        }
        if (const auto& skills = hud.fighters[true]->carriedSkill; !skills.empty() && oneIn(3)) {
            if (hud.clickable)
                tap(match, theatre, anyOf(skills)->id);
        }
        if (oneIn(150))
            match.driver.setAutoMode(oneIn(2));
        if (oneIn(50))
            oneIn(2) ? match.battle->skipBureau() : match.battle->skipBattle();
        pressSkip(hud);
    }

    // The battle must last as long as the theatre plays: it may have delayed calls there.
    std::unique_ptr<Battle> playLive(Match& match, Theatre& theatre)
    {
        FightData& data = *match.driver.data();
        auto made = std::make_unique<Battle>(data, gameRules(), theatre.stage, theatre.hud, theatre,
                                             match.driver, dice.next());
        Battle& battle = *made;
        match.battle = &battle;
        match.beforeBoundary = [&] { noteTruth(match); };
        watch(theatre, [&] {
            // A tap during the walk home may have decided the duel, and the next may have begun.
            const Fight* fight = match.driver.fightLogic();
            if (fight && !fight->bureauOver() && fight->bureauNum() == battle.currentBureauNum())
                expectShown(theatre, picturesOf(*fight, data));
        });
        battle.play();

        double noticeAt = 0;
        double reconnectAt = 0;
        for (double now = 0; now < kLongestFight && !theatre.hasEnded(); now += playFrame()) {
            if (!match.driver.fightLogic() || match.driver.fightLogic()->startedSkill())
                noteTruth(match);
            // A reconnectAt of 0 means connected, so there is one break at a time. A break at
            // second 20 may be noticed at 22 and mended at 60, with notice() called in each frame
            // between. The delay of at least 1 keeps reconnectAt above 0 even for a break at
            // second 0. The reconnection is tested first, because by then noticeAt has passed as
            // well.
            if (reconnectAt == 0 && !data.isGuide && oneIn(400)) {
                match.breakConnection();
                noticeAt = now + dice.between(0, 3);
                reconnectAt = noticeAt + dice.between(1, 70);
            } else if (reconnectAt > 0 && now >= reconnectAt) {
                reconnectAt = 0;
                match.reconnect();
            } else if (reconnectAt > 0 && now >= noticeAt) {
                match.notice();
            }
            // The two directions are drawn separately, so a message may wait several frames on its
            // way up, its answer several on its way down, and neither keeps step with the other.
            if (oneIn(2))
                match.carryUp();
            if (oneIn(2))
                match.carryDown();
            if (oneIn(300))
                pause(match);
            useFinger(match, theatre);
        }
        // The battle is stopped before the match lets go of it, and onCue is cleared because its
        // check refers to variables of this function.
        battle.stop();
        match.battle = nullptr;
        theatre.stage.onCue = nullptr;
        return made;
    }

    // The director gets other clocks, and the server's answers wait.
    void pause(Match& match)
    {
        engine::Director& fights = ring.director;
        // Holding both pointers keeps the fight's own clocks and actions alive and unmoved while
        // 30 seconds pass on the empty replacements. They go back before carryDown(), so the
        // answers meet the fight as it was left.
        const auto scheduler = fights.scheduler();
        const auto actions = fights.actionManager();
        fights.setScheduler(std::make_shared<engine::Scheduler>());
        fights.setActionManager(std::make_shared<engine::ActionManager>());
        match.carryUp();
        fights.step(30);
        fights.setScheduler(scheduler);
        fights.setActionManager(actions);
        match.carryDown();
    }

    // Answers whether a duel or the fight was skipped.
    bool playBack(Player& player, FightData& data, Theatre& theatre, bool compared = true)
    {
        // A theatre may be played more than once, and expectTrueEnd() must see only the windows
        // and cues of this run.
        theatre.hud.opened.clear();
        theatre.stage.cues.clear();
        watch(theatre, [&, compared] {
            // Searches backwards for the latest known start that has been played; known indices
            // count from 1, hence the subtraction. When `compared` is false nothing matches and no
            // picture is checked, as for a damaged stream, whose entries no longer stand where
            // `truth` was noted.
            const auto start = std::find_if(truth.rbegin(), truth.rend(), [&](const auto& known) {
                return compared && data.fightProto[known.first - 1].played;
            });
            if (start != truth.rend() && isLatestStart(data, start->first)) {
                SCOPED_TRACE(fmt::format("entry {}", start->first));
                expectShown(theatre, start->second);
                ++comparedStarts;
            }
        });
        player.play();

        // Drawn once for the playback and returned at the end. It tells that skips were possible,
        // even if none of the one-in-120 draws came up, and expectTrueEnd() then leaves out the
        // count of deaths.
        const bool skips = oneIn(3);
        for (double now = 0; now < kLongestFight && !theatre.hasEnded(); now += playFrame()) {
            if (auto& popups = theatre.hud.popups; !popups.empty() && oneIn(4)) {
                const auto done = popups.front().done;
                popups.pop_front();
                done();
            }
            if (skips && oneIn(120)) {
                // Raised only around the call, so that the screen ignores a move to the next entry
                // made from within the skip, but looks again at the later ones.
                screen.skipping = true;
                oneIn(4) ? player.skipBattle() : player.skipBureau();
                screen.skipping = false;
            }
            pressSkip(theatre.hud);
        }
        // Nothing that was left behind walks on, and a late skip starts nothing.
        const std::size_t cues = theatre.stage.cues.size();
        // Twelve steps of half a second give any leftover timer or action 6 seconds to show itself
        // as an additional cue.
        player.skipBureau();
        player.skipBattle();
        for (int frames = 0; frames < 12; ++frames)
            ring.director.step(0.5);
        EXPECT_EQ(theatre.stage.cues.size(), cues);
        theatre.stage.onCue = nullptr;
        return skips;
    }

    static bool isLatestStart(const FightData& data, int index)
    {
        // As indices count from 1, begin() + index is the entry after the start itself: for index
        // 5 the search begins with the sixth entry.
        return std::none_of(
            data.fightProto.begin() + index, data.fightProto.end(),
            [](const EventEntry& entry) { return entry.played && entry.as<fight::StartSkill>(); });
    }

    void expectTrueEnd(const Theatre& theatre, const FightData& data, bool skipped)
    {
        // A guided fight that is played live ends by closing, and any other with the result
        // window; either must be opened exactly once.
        const bool closes = data.isGuide && !data.isReport;
        ASSERT_THAT(theatre.errors, IsEmpty());
        ASSERT_THAT(theatre.hud.opened, Contains(closes ? "closed" : "result").Times(1));
        for (const bool left : {false, true})
            EXPECT_EQ(theatre.hud.bars[left].hp, lastTruth[left].bars[0]);
        // The last entry has to be the end of the fight, as the pointer is used unchecked. In a
        // fight with isBlood the last cue follows the last duel's result and not that of the whole
        // fight.
        const auto& end = *data.fightProto.back().as<fight::SEndFight>();
        const auto result = data.isBlood ? end.lastBureauResult : end.result;
        if (!closes) {
            EXPECT_EQ(theatre.stage.cues.back(),
                      (Cued{Cue::createBureauResultCA, result == fight::FIGHT_RESULT_ACTIVE_WIN}));
        }
        expectFiredSkillsInOrder(theatre, data);
        // A missing death is asked for twice.
        if (!skipped && !losesFiles)
            expectDeathsShown(theatre, data);
    }

    void damage(std::vector<EventEntry::Record>& stream)
    {
        const auto place = [&] { return stream.begin() + dice.between(0, stream.size() - 1); };
        // An automatic, a manual and an ultimate skill, and an effect.
        Scrambler scrambler(dice, {50004, 51017, 54001, 60003});
        // One fault in 30 cuts off the tail. The other four kinds are equally likely, as 1/4, then
        // 1/3 of the remaining 3/4, then 1/2 of the remaining 1/2 each make a quarter. At least
        // one record is always left, so place() has something to point to.
        for (int faults = dice.between(1, 12); faults > 0 && stream.size() > 1; --faults) {
            const auto at = place();
            if (oneIn(30)) {
                stream.erase(at + 1, stream.end());
            } else if (oneIn(4)) {
                stream.erase(at);
            } else if (oneIn(3)) {
                // The record is copied first, because an insertion may move the elements that `at`
                // points to.
                stream.insert(place(), EventEntry::Record(*at));
            } else if (oneIn(2)) {
                std::iter_swap(at, place());
            } else if (const auto* event = std::get_if<EventPtr>(&*at)) {
                // Events are shared with the match's own list, so a copy is scrambled and put in
                // the place of the old pointer, and the original stays whole.
                fight::Event changed = **event;
                std::visit([&](auto& record) { scrambler.scramble(record, 2); }, changed);
                *at = std::make_shared<const fight::Event>(changed);
            }
        }
    }

    ::Stage ring;
    ScreenCheck screen{frame};
    // The 0 is only a start value: forEachSeed() replaces the dice before each fight.
    Dice dice{0};
    // By the index of a skill's start.
    std::map<int, Pictures> truth;
    Pictures lastTruth;
    // Grows only when a start was really compared, so a test that checks nothing fails on its
    // final count.
    int comparedStarts = 0;
    bool losesFiles = false;
};

TEST_F(SeededFights, LiveOnesAndTheirReplays)
{
    // `battle` lives to the end of the seed, through the replay as well, and goes before the
    // theatre that it plays on. The replay uses the list that the live fight has filled, so
    // `truth` and the screen's notes still fit its indices. Guided fights are not replayed here.
    forEachSeed(100, [&] {
        const auto match = anyMatch();
        FightData& data = *match->driver.data();
        screen.follow(*match);
        Theatre theatre(ring.director, data);
        screen.cover(theatre, data);
        const auto battle = playLive(*match, theatre);
        ASSERT_FALSE(match->alerted);
        expectTrueEnd(theatre, data, false);
        if (HasFailure() || data.isGuide)
            return;

        SCOPED_TRACE("replay");
        data.isReport = data.isReplay = true;
        Player player(data, gameRules(), theatre.stage, theatre.hud, theatre);
        expectTrueEnd(theatre, data, playBack(player, data, theatre));
    });
    EXPECT_THAT((std::array{comparedStarts, screen.openingFrames, screen.skills}), Each(Gt(0)));
}

TEST_F(SeededFights, ComputedOnes)
{
    forEachSeed(100, [&] {
        const auto match = anyMatch();
        // The match is followed before compute() runs the whole fight, as the rules can be noted
        // only then. The screen is compared later, during the playback, by the index of the
        // entries.
        screen.follow(*match);
        const auto data = receive(*match->driver.data(), compute(*match));
        Theatre theatre(ring.director, *data);
        screen.cover(theatre, *data);
        Player player(*data, gameRules(), theatre.stage, theatre.hud, theatre);
        do
            expectTrueEnd(theatre, *data, playBack(player, *data, theatre));
        while (oneIn(5) && !HasFailure());
    });
    EXPECT_THAT((std::array{comparedStarts, screen.openingFrames, screen.skills}), Each(Gt(0)));
}

// What `tools/balance` promises rests on this.
TEST_F(SeededFights, LiveOnesOnAutoGoAsComputedOnes)
{
    // Records are taken by value, so clearing timePoint leaves the shared events alone. Starts of
    // duels and the end of the fight are not events and stay out of the comparison.
    const auto eventsOf = [](const Match& match) {
        std::vector<protocols::Packet> events;
        for (const EventEntry& entry : match.driver.data()->fightProto)
            if (const EventPtr* event = std::get_if<EventPtr>(&entry.record))
                events.push_back(std::visit(
                    [](auto record) {
                        // The scene's own chance, which changes nothing.
                        if constexpr (requires { record.timePoint; })
                            record.timePoint = 0;
                        return protocols::encode(record);
                    },
                    **event));
        return events;
    };
    forEachSeed(20, [&] {
        const cfg::Row& stage = *anyOf(gameConfig()["cfuben"].rows());
        const Referee referee(fightTypeOf(stage),
                              heroesForStage(heroes(1, dice.between(5, 80)).front(), stage),
                              stageTeam(gameConfig(), stage.id()));
        // Both matches get this seed and the same referee, while Battle and Pacer draw seeds of
        // their own. The events must therefore agree however the two sides time their steps.
        const std::uint64_t seed = dice.next();

        Match live(referee, stage.id(), seed);
        live.driver.setAutoMode(true);
        Theatre theatre(ring.director, *live.driver.data());
        Battle battle(*live.driver.data(), gameRules(), theatre.stage, theatre.hud, theatre,
                      live.driver, dice.next());
        live.battle = &battle;
        battle.play();
        // Nobody taps, skips or breaks the connection here, and messages travel in every frame,
        // for auto mode alone is to drive the fight.
        for (double now = 0; now < kLongestFight && !theatre.hasEnded(); now += playFrame()) {
            live.carryUp();
            live.carryDown();
        }

        Match computed(referee, stage.id(), seed);
        computed.driver.setAutoMode(true);
        Pacer pacer(dice.next());
        while (Fight* fight = computed.driver.fightLogic()) {
            pacer.step(*fight);
            computed.carryUp();
            computed.carryDown();
        }
        EXPECT_TRUE(eventsOf(live) == eventsOf(computed));
    });
}

TEST_F(SeededFights, DamagedReportsEndInTheResultOrInOneAlert)
{
    forEachSeed(100, [&] {
        const auto match = anyMatch();
        // No screen is laid over this theatre, so playFrame() finds nothing to read, and the
        // damaged numbers are not held against the rules.
        auto stream = compute(*match);
        damage(stream);
        const auto data = receive(*match->driver.data(), stream);
        if (!data->isReady)
            return; // the loading scene gives up
        Theatre theatre(ring.director, *data);
        Player player(*data, gameRules(), theatre.stage, theatre.hud, theatre);
        playBack(player, *data, theatre, false);
        // Exactly one of the two windows must open, and once. An alert has to come with one error
        // in the theatre, and a result with none.
        const auto alerts = std::ranges::count(theatre.hud.opened, "alert");
        EXPECT_EQ(alerts + std::ranges::count(theatre.hud.opened, "result"), 1);
        EXPECT_EQ(std::ssize(theatre.errors), alerts);
    });
}

} // namespace
} // namespace battle
