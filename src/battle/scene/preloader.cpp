#include "battle/scene/preloader.h"

#include "battle/scene/bubbles.h"
#include "battle/scene/callouts.h"
#include "battle/scene/cues.h"
#include "battle/scene/side.h"
#include "cfg/config.h"
#include "cfg/icon.h"
#include "engine/document/documents.h"
#include "zarn/library.h"

#include <fmt/core.h>

namespace battle {
namespace {

// Pixels to decode in one frame: about 15 ms of work, and about 2.
constexpr int kPixelsWhileLoading = 600'000;
constexpr int kPixelsInFight = 40'000;

// The skills that a fighter will most likely carry.
std::vector<Id> foreseenSkills(const cfg::Config& config, const fight::FighterPublic& fighter)
{
    const cfg::Row* card = config["citemcoat"].row(fighter.modelInfo.modelId);
    if (!card)
        return {};
    const cfg::Row* monster = config["cmonster"].row(fighter.monsterIdOrType);
    std::vector<Id> skills = monster ? monster->filledNumbers("carriedSkills")
                                     : card->filledNumbers("evolutionGainSkillId");
    if (const auto levels = card->records("superSkill"); !monster && !levels.empty())
        skills.push_back(levels.front().number("skillId"));
    skills.push_back(kNormalAttackBase + card->number("weaponType"));
    return skills;
}

} // namespace

Preloader::Preloader(engine::Director& director, const Rulebook& rules)
    : mDirector(director), mRules(rules), mQueue(director)
{
}

Preloader::Preloader(engine::Director& director, const Rulebook& rules, const FightData& data)
    : Preloader(director, rules)
{
    mQueue.addAnimation(data.fightMap);
    if (data.isGuide)
        mQueue.addAnimation(kSecondGuideMap);
    for (const auto* team : {&data.activeFighters, &data.passiveFighters})
        for (const Battler& fighter : *team)
            addFighter(fighter);

    using enum Cue;
    for (const Cue cue :
         {createFightCA, createDeathCA, createReviveCA, createMissCA, createSkillMissCA,
          createBackCA, createReboundCA, createKOCA, playSuperSkipCA})
        addCue(cue);
    for (const bool won : {true, false})
        addCue(createBureauResultCA, won);
    if (data.isBoss) {
        addCue(createBossBureauCA);
        addCue(createBloodCA);
    }
    mQueue.addPicture(Side::kShadowFile);
    mQueue.addPicture(Side::kTurnRingFile);
    for (const std::string_view file : Callouts::kFiles)
        mQueue.addAnimation(file);
    for (const std::string& file : Bubbles::animationFiles())
        mQueue.addAnimation(file);
    for (const std::string& file : Bubbles::pictureFiles())
        mQueue.addPicture(file);
}

void Preloader::addDocument(std::string_view path)
{
    mQueue.addNode([&director = mDirector, path = std::string(path)] {
        return engine::Documents(director).load(path, nullptr);
    });
}

void Preloader::addFighter(const Battler& fighter)
{
    const cfg::Config& config = mRules.config();
    const fight::ModelInfo model = fighter.pubInfo.modelInfo;
    mQueue.addNode([&director = mDirector, &config, model] {
        auto figure = createFighter(director, config, model);
        setWeaponStrengthEffect(*figure->armature(), model);
        figure->addChild(createFighterHead(director, config, model));
        if (auto gems = createWeaponCAByModel(director, config, model))
            figure->addChild(std::move(gems));
        return figure;
    });
    addCue(Cue::createBureauCA, true, fighter.pubInfo.monsterIdOrType);
    addSkillsOf(fighter);
}

void Preloader::addSkillsOf(const Battler& fighter)
{
    for (const Id skillId : fighter.detailInfo ? fighter.detailInfo->carriedSkill
                                               : foreseenSkills(mRules.config(), fighter.pubInfo))
        addSkill(skillId);
}

void Preloader::addSkill(Id skillId)
{
    const CSkill* skill = mRules.cskill(skillId);
    if (!skill)
        return;
    if (const auto icon = mRules.config()["cskill"].row(skillId)->text("icon"); !icon.empty())
        mQueue.addPicture(cfg::iconPath(icon));
    addCue(Cue::createSkillAttackCA, true, skillId);
    addCue(Cue::createSkillDeathCA, true, skillId);
    for (const auto* effects : {&skill->listReleaserEffect, &skill->listTargetEffect}) {
        for (const CEffect* effect : *effects) {
            addCue(Cue::createEffectCA, true, effect->id);
            addCue(Cue::createEffectTriggerCA, true, effect->id);
        }
    }
}

void Preloader::addCue(Cue cue, bool left, Id id)
{
    if (const CueRecipe recipe = recipeOf(mRules.config(), cue, left, id); !recipe.file.empty())
        mQueue.addAnimation(recipe.file);
}

bool Preloader::step(Pace pace)
{
    return mQueue.step(pace == Pace::InFight ? kPixelsInFight : kPixelsWhileLoading);
}

void releaseFightAssets(engine::Director& director)
{
    director.shared<zarn::Library>().releaseUnused();
    director.textures().releaseUnused();
}

} // namespace battle
