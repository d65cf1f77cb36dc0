#include "battle/scene/helper.h"

#include "base/log.h"
#include "cfg/config.h"
#include "engine/director.h"
#include "ui/constants.h"

namespace battle {

using namespace engine;
using namespace zarn;

namespace {

// From the anchor that a head bone comes with to the middle of the face.
constexpr Vec2 kHeadAnchorShift{282, -264};

// No figure has a bare number for its name, so an unknown card shows the stand-in.
std::string clothesOf(const cfg::Row* card, int modelId)
{
    return card ? fmt::format("role/{}", card->text("resId")) : fmt::format("role/{}", modelId);
}

std::string_view raceOf(const cfg::Row* cardOrWeapon)
{
    return cardOrWeapon ? ui::constants::coatType(cardOrWeapon->number("weaponType")) : "";
}

std::string glowFile(int strengthLevel)
{
    constexpr std::string_view kColours[] = {"lv", "lan", "zi", "cheng"};
    constexpr int kLevelsAColour = 5;
    const int grade = std::min<int>((strengthLevel - 1) / kLevelsAColour, std::ssize(kColours) - 1);
    return fmt::format("effect/particle/wuqiqianghua_{}.plist", kColours[grade]);
}

} // namespace

std::unique_ptr<ArmatureNodeGrid> createFighter(Director& director, const cfg::Config& config,
                                                const fight::ModelInfo& model)
{
    auto fighter = ArmatureNodeGrid::create(director.make<RoleArmature>());
    updateFighter(*fighter, config, model);
    return fighter;
}

void updateFighter(ArmatureNodeGrid& fighter, const cfg::Config& config,
                   const fight::ModelInfo& model)
{
    const cfg::Row* card = config["citemcoat"].row(model.modelId);
    const cfg::Row* weapon = config["citemequip"].row(model.weaponId);
    if (!card || (!weapon && model.weaponId != 0))
        logWarning("error modelId: {}, weaponId: {}", model.modelId, model.weaponId);

    fighter.setColor(colors::kWhite);
    RoleArmature& figure = *fighter.armature();
    figure.wear(clothesOf(card, model.modelId), raceOf(card),
                weapon ? fmt::format("weapon/{}", weapon->text("resId"))
                       : fmt::format("weapon/{}_000", raceOf(card)));
    figure.playAnimation("stand", 1, true);
    const int percent = card ? card->number("scale") : 0;
    figure.setScale(percent > 0 ? float(percent) / 100 : 1);
}

std::unique_ptr<RoleArmature> createRawFighter(Director& director, const cfg::Config& config,
                                               int modelId)
{
    const cfg::Row* card = config["citemcoat"].row(modelId);
    auto figure = RoleArmature::create(director, clothesOf(card, modelId));
    figure->setRace(raceOf(card));
    return figure;
}

std::unique_ptr<Node> createFighterHead(Director& director, const cfg::Config& config,
                                        const fight::ModelInfo& model)
{
    const cfg::Row* card = config["citemcoat"].row(model.modelId);
    auto head = ArmatureNode::createBone(director, clothesOf(card, model.modelId), "head");
    const auto [width, height] = head->contentSize();
    head->setAnchor(head->anchor() + Vec2{kHeadAnchorShift.x / width, kHeadAnchorShift.y / height});
    return head;
}

void setWeaponStrengthEffect(RoleArmature& figure, const fight::ModelInfo& model)
{
    if (model.weaponStrengthLevel <= 0) {
        figure.clearBoneParticle("weaponL");
        figure.clearBoneParticle("weaponR");
        return;
    }
    const std::string file = glowFile(model.weaponStrengthLevel);
    const std::string race = figure.getRace();
    if (race == "staff" || race == "box" || race == "dual")
        figure.setBoneParticle("weaponL", file);
    if (race != "staff")
        figure.setBoneParticle("weaponR", file);
}

std::unique_ptr<CA> createWeaponCAByModel(Director& director, const cfg::Config& config,
                                          const fight::ModelInfo& model)
{
    std::vector<int> stones = model.weaponInlaidStones;
    std::erase_if(stones, [](int id) { return id <= 0; });
    const cfg::Row* weapon = config["citemequip"].row(model.weaponId);
    if (stones.empty() || !weapon)
        return nullptr;

    auto inlay = CA::create(director, fmt::format("effect/ca/xiangqian_{}.ca", raceOf(weapon)));
    for (int k = 1; inlay && k <= std::ssize(stones); ++k) {
        const cfg::Row* gem = config["citemgem"].row(stones[k - 1]);
        if (!gem)
            continue;
        const std::string file = fmt::format("effect/ca/baoshi{}.ca", gem->number("quality"));
        inlay->addChildTarget(fmt::format("baoshi{}", k), CA::create(director, file),
                              fmt::format("baoshifu{}", k), true);
    }
    return inlay;
}

} // namespace battle
