#pragma once

#include "battle/hud/Pieces.h"

#include <cmath>

// The whole battle screen at once, so that no panel comes into another's way. At least 1280 by 720 units fit; longer
// screens have more room between the middle and the corners.
//
//     +------------------+-----------------------------------+------------------+
//     | small map        |   score, clock and goals          |   who killed     |
//     |           (menu) |   headlines and announcements     |   whom           |
//     | ping             |                                   |                  |
//     +------------------+        names over heads           +------------------+
//     |                         (  marks of hits,  )                            |
//     |                         (  the crosshair   )                            |
//     +------------------+        what can be struck         +------------------+
//     | health, armour   |   loot underfoot                  |   what one holds |
//     +------------------+-----------------------------------+------------------+
//
// What flashes lies at the edges, and never over the middle.

namespace battle::Looks {

inline constexpr platform::Vector2 MapSize{236, 176};
inline const Placement SmallMap = Placement::At({0, 1}, MapSize, {20, -16});
inline const Placement Ping = Placement::At({0, 1}, {90, 20}, {24, -20 - MapSize.y});
/// For fingers only.
inline const Placement MenuButton =
    Placement::At({0, 1}, {Style::ControlHeight, Style::ControlHeight}, {MapSize.x + 32, -16});
inline const Placement CombatLog = Placement::At({1, 1}, {420, 0}, {-24, -16});

/// Around the crosshair, for where one is hit from. Names and numbers mostly stay outside of it.
inline constexpr float DamageRadius = 170;

// What one has done, and what was done to one. The sides have their colours from ITeamColorStyleProvider.
inline constexpr Color Red{1, 0, 0, 1};
inline constexpr Color Yellow{1, 0.92f, 0.016f, 1};
inline constexpr Color Cyan{0, 1, 1, 1};
inline constexpr Color White{1, 1, 1, 1};

/// In steps, since letters and signs are drawn anew for each size.
inline void SetSize(platform::SceneObject& object, float size) {
    constexpr float Steps = 8; // to one
    const float stepped = std::round(size * Steps) / Steps;
    object.SetLocalScale({stepped, stepped, 1});
}

} // namespace battle::Looks
