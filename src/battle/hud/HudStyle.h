#pragma once

#include "battle/hud/Widgets.h"
#include "platform/input/Input.h"

#include <cmath>

// The layout of the whole HUD, so that panels don't overlap. At least 1280 by 720 UI units are visible; wider screens
// have more room between the middle and the corners.
//
//     +------------------+-----------------------------------+------------------+
//     | map              |   score and clock                 |   combat log     |
//     |           (menu) |   objectives, capture progress    |                  |
//     |           (view) |                                   |                  |
//     | ping             |   headline, own achievements      |                  |
//     +------------------+    result, names above players    +------------------+
//     |                         (  hit directions, )                            |
//     |                         (  crosshair       )                            |
//     +------------------+        melee hint                 +------------------+
//     | health, armour   |   weapon on the ground            |   held weapon    |
//     |                  |   out-of-ammo warning             |                  |
//     +------------------+-----------------------------------+------------------+
//
// Flashing elements are at the edges, never over the middle. Each element has its own place, so that nothing moves when
// another one appears or disappears. If elements do overlap, text covers markers in the world, and windows cover text.
// `fracas-gallery screen` shows everything at once.

namespace battle::HudStyle {

inline constexpr platform::Vector2 MapSize{236, 176};
inline constexpr float MapRim = 3; // width of the map's frame
inline constexpr platform::Vector2 MapVisibleSize{MapSize.x - 2 * MapRim, MapSize.y - 2 * MapRim};
inline const Placement SmallMap = Placement::At({0, 1}, MapSize, {24, -16});
inline const Placement Ping = Placement::At({0, 1}, {90, 20}, {28, -20 - MapSize.y});
/// The menu button, only for touch input.
inline const Placement MenuButton =
    Placement::At({0, 1}, {Style::ControlHeight, Style::ControlHeight}, {MapSize.x + 36, -16});
/// The menu button in matches without a minimap.
inline const Placement MenuButtonWithoutMap =
    Placement::At({0, 1}, {Style::ControlHeight, Style::ControlHeight}, {24, -16});
/// The button that changes the view, only for touch input. It is below the menu button.
inline const Placement ViewButton =
    Placement::At({0, 1}, {Style::ControlHeight, Style::ControlHeight}, {MapSize.x + 36, -28 - Style::ControlHeight});
inline const Placement CombatLog = Placement::At({1, 1}, {420, 0}, {-24, -16});

// Panels in the middle, measured from the upper edge
inline constexpr float ScoreTop = 16;
inline constexpr float ScoreHeight = 46;
inline constexpr float GoalsTop = 66;
inline constexpr float GoalsHeight = 34;
inline constexpr float ProgressTop = 104;
inline constexpr float ProgressHeight = 38;
inline constexpr float HeadlineTop = 146;
inline constexpr float AchievementsTop[] = {189, 220};
inline constexpr float ResultTop = 254;

// Panels in the middle, measured from the lower edge. With touch input, they are above the health and weapon panels.
inline Placement OutOfAmmo(platform::InputDevice device) {
    return Placement::At({0.5f, 0}, {}, {0, device == platform::InputDevice::Touch ? 104.0f : 60.0f});
}
inline Placement LootPopUp(platform::InputDevice device) {
    return Placement::At({0.5f, 0}, {494, 76}, {0, device == platform::InputDevice::Touch ? 148.0f : 104.0f});
}

/// Radius of the damage indicators around the crosshair, in UI units. The numbers for the player's own hits mostly
/// appear inside it.
inline constexpr float DamageRadius = 150;

// Colours for damage dealt and taken. The teams' colours come from ITeamColorStyleProvider.
inline constexpr Color Red{1, 0, 0, 1};
inline constexpr Color Yellow{1, 0.92f, 0.016f, 1};
inline constexpr Color Cyan{0, 1, 1, 1};
inline constexpr Color White{1, 1, 1, 1};

/// Scales an object in steps, because text and icons are rendered separately for each size.
inline void SetSize(platform::SceneObject& object, float size) {
    constexpr float Steps = 8; // number of steps between 0 and 1
    const float stepped = std::round(size * Steps) / Steps;
    object.SetLocalScale({stepped, stepped, 1});
}

} // namespace battle::HudStyle
