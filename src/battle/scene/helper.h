// A fighter's figure, dressed from the tables.
#pragma once

#include "protocols/fight/messages.h"
#include "zarn/armature_node.h"
#include "zarn/ca.h"

namespace cfg {
class Config;
}

namespace battle {

// It stands and breathes. A model without a hero card is logged and gets a stand-in.
std::unique_ptr<zarn::ArmatureNodeGrid>
createFighter(engine::Director& director, const cfg::Config& config, const fight::ModelInfo& model);
void updateFighter(zarn::ArmatureNodeGrid& fighter, const cfg::Config& config,
                   const fight::ModelInfo& model);

// With the race and the clothes of the hero card, and nothing else.
std::unique_ptr<zarn::RoleArmature> createRawFighter(engine::Director& director,
                                                     const cfg::Config& config, int modelId);
// A portrait, anchored in its middle.
std::unique_ptr<engine::Node> createFighterHead(engine::Director& director,
                                                const cfg::Config& config,
                                                const fight::ModelInfo& model);

// The glow of a strengthened weapon.
void setWeaponStrengthEffect(zarn::RoleArmature& figure, const fight::ModelInfo& model);
// The gems that circle the weapon of whoever is bound to "role". None without gems or a weapon.
std::unique_ptr<zarn::CA> createWeaponCAByModel(engine::Director& director,
                                                const cfg::Config& config,
                                                const fight::ModelInfo& model);

} // namespace battle
