#pragma once

#include <cstdint>

namespace content::Layer {

// The numbers of the named layers. Collisions only support layers 0 to 14, and rays never hit layer 2.
inline constexpr int32_t Default = 0;
inline constexpr int32_t IgnoreRaycast = 2;
inline constexpr int32_t Player = 8;
inline constexpr int32_t Obstacle = 9;
inline constexpr int32_t InvisibleObstacle = 10;
inline constexpr int32_t BodyHitboxes = 11;
inline constexpr int32_t Interactable = 12;
inline constexpr int32_t ServerColliders = 13;
inline constexpr int32_t Count = 15;

} // namespace content::Layer
