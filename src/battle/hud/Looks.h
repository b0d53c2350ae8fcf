#pragma once

#include "battle/hud/Widgets.h"
#include "platform/input/Input.h"

#include <cmath>

// The whole battle screen at once, so that no panel comes into another's way. At least 1280 by 720 units fit; longer
// screens have more room between the middle and the corners.
//
//     +------------------+-----------------------------------+------------------+
//     | small map        |   score and clock                 |   who killed     |
//     |           (menu) |   goals, what one takes           |   whom           |
//     |           (view) |                                   |                  |
//     | ping             |   a headline, and two own deeds   |                  |
//     +------------------+        names over heads           +------------------+
//     |                         (  marks of hits,  )                            |
//     |                         (  the crosshair   )                            |
//     +------------------+        what can be struck         +------------------+
//     | health, armour   |   loot underfoot                  |   what one holds |
//     |                  |   what is missing                 |                  |
//     +------------------+-----------------------------------+------------------+
//
// What flashes lies at the edges, and never over the middle. Each has a place of its own, so that nothing jumps when
// something else comes or goes; where there is no room for two, marks in the world give way to words, and words to the
// windows above them. `fracas-gallery screen` shows all of it at once.

namespace battle::Looks {

inline constexpr platform::Vector2 MapSize{236, 176};
inline constexpr float MapRim = 3; // of its frame, whose corners are round
inline constexpr platform::Vector2 MapSeen{MapSize.x - 2 * MapRim, MapSize.y - 2 * MapRim};
inline const Placement SmallMap = Placement::At({0, 1}, MapSize, {24, -16});
inline const Placement Ping = Placement::At({0, 1}, {90, 20}, {28, -20 - MapSize.y});
/// The menu's button, for fingers only.
inline const Placement MenuButton =
    Placement::At({0, 1}, {Style::ControlHeight, Style::ControlHeight}, {MapSize.x + 36, -16});
/// The menu's button where there is no map.
inline const Placement MenuButtonAlone = Placement::At({0, 1}, {Style::ControlHeight, Style::ControlHeight}, {24, -16});
/// The button that changes the view, for fingers, below the menu's.
inline const Placement ViewButton =
    Placement::At({0, 1}, {Style::ControlHeight, Style::ControlHeight}, {MapSize.x + 36, -28 - Style::ControlHeight});
inline const Placement CombatLog = Placement::At({1, 1}, {420, 0}, {-24, -16});

// Heights in the middle, from the upper edge
inline constexpr float ScoreAbove = 16;
inline constexpr float ScoreHeight = 46;
inline constexpr float GoalsAbove = 66;
inline constexpr float GoalsHeight = 34;
inline constexpr float ProgressAbove = 104;
inline constexpr float ProgressHeight = 38;
inline constexpr float HeadlineAbove = 146;
inline constexpr float DeedsAbove[] = {189, 220};

// Places in the middle, from the lower edge, where fingers have their own health and weapon
inline Placement Missing(platform::InputDevice device) {
    return Placement::At({0.5f, 0}, {}, {0, device == platform::InputDevice::Fingers ? 104.0f : 60.0f});
}
inline Placement LootUnderfoot(platform::InputDevice device) {
    return Placement::At({0.5f, 0}, {494, 76}, {0, device == platform::InputDevice::Fingers ? 148.0f : 104.0f});
}

/// Around the crosshair, for where one is hit from. Names and numbers mostly stay outside of it.
inline constexpr float DamageRadius = 150;

// Colours of what one has done, and what was done to one. The sides have their colours from ITeamColorStyleProvider.
inline constexpr Color Red{1, 0, 0, 1};
inline constexpr Color Yellow{1, 0.92f, 0.016f, 1};
inline constexpr Color Cyan{0, 1, 1, 1};
inline constexpr Color White{1, 1, 1, 1};

/// Sets a size in steps, since letters and signs are drawn anew for each size.
inline void SetSize(platform::SceneObject& object, float size) {
    constexpr float Steps = 8; // to one
    const float stepped = std::round(size * Steps) / Steps;
    object.SetLocalScale({stepped, stepped, 1});
}

} // namespace battle::Looks
