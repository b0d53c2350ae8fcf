#pragma once

#include "core/math/LayerMaskApi.h"

/// What the rays of the game ask for, by purpose. The layer table must have been read.
namespace physics::LayerMasks {

/// The solid map: what players stand on and run against.
inline int32_t Map() {
    return core::LayerMaskApi::GetMask({"ServerColliders"});
}

/// The layers where neither bodies nor loot find a place.
inline int32_t Obstacles() {
    return core::LayerMaskApi::GetMask({"ServerColliders", "Obstacle"});
}

/// What nobody sees through, bots included.
inline int32_t SightBlockers() {
    return Obstacles();
}

/// What a weapon can be aimed at: the map and the hit boxes of players.
inline int32_t Aimable() {
    return core::LayerMaskApi::GetMask({"ServerColliders", "Body Hitboxes"});
}

/// What shots hit. They pass the bodies that players move with and strike their hit boxes.
inline int32_t HitByShots() {
    return ~core::LayerMaskApi::GetMask({"Player", "Invisible Obstacle", "Ignore Raycast"});
}

} // namespace physics::LayerMasks
