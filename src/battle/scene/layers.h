// How the nodes of the stage are found and stacked.
#pragma once

namespace battle {

// Tags. The animation of an effect, a duel-start skill or an ultimate skill carries its id instead,
// negated on the right side.
inline constexpr int CA_TAG = 20140101;
inline constexpr int WEAPON_LEFT = 20140910;
inline constexpr int WEAPON_RIGHT = 20140911;
inline constexpr int REMOVE_TAG = 20141203; // an ultimate skill takes these away
inline constexpr int FIGHTER_TAG = 20141209;
inline constexpr int MANUAL_TAG = 20141217; // these play on while the others are held
inline constexpr int MAP_TAG = 20141224;

constexpr int sidedTag(int id, bool left)
{
    // Without a sign, since a damaged report may name the one number that cannot be negated.
    return left ? id : static_cast<int>(0u - static_cast<unsigned>(id));
}

// Z orders in the camera layer, where the animation layer lies at 0.
inline constexpr int kMapZ = -10000;
inline constexpr int kShadowZ = -9999;
inline constexpr int kBubbleZ = 9999;
inline constexpr int kKnockOutZ = 10000000;

// Z orders in the animation layer, where the dummies lie at 0.
inline constexpr int kFighterZ = 1;
inline constexpr int kActingFighterZ = 2;
inline constexpr int kAnimationZ = 3;
inline constexpr int kWordZ = 4;

} // namespace battle
