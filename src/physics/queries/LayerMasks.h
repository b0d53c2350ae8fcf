#pragma once

#include "core/math/LayerMaskApi.h"

/// The layers for the game's physics queries, by purpose. LayerMaskApi::Initialize must have been called.
namespace physics::LayerMasks {

/// The solid parts of the map that players stand on and run into.
inline int32_t Map() {
    return core::LayerMaskApi::GetMask({"ServerColliders"});
}

/// Layers with objects that bodies and loot must not overlap.
inline int32_t Obstacles() {
    return core::LayerMaskApi::GetMask({"ServerColliders", "Obstacle"});
}

/// Layers that block the view of players and bots.
inline int32_t SightBlockers() {
    return Obstacles();
}

/// Layers that weapons can aim at: the map and the players' hit boxes.
inline int32_t Aimable() {
    return core::LayerMaskApi::GetMask({"ServerColliders", "Body Hitboxes"});
}

/// Layers that shots can hit. Shots pass through the colliders that players move with, and hit the players' hit boxes
/// instead.
inline int32_t HitByShots() {
    return ~core::LayerMaskApi::GetMask({"Player", "Invisible Obstacle", "Ignore Raycast"});
}

} // namespace physics::LayerMasks
