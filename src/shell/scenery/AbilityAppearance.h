#pragma once

#include "platform/drawing/DrawList.h"

// The visible effects of abilities on players, in matches and on the menu's cards.

namespace shell {

/// Adds an energy shield in front of a player. The object's origin must be at the player's chest.
void AddShield(platform::SceneObject& object);
/// Adds glowing eyes to a head.
void AddHuntEyes(platform::SceneObject& head);
/// The material of the translucent coat over a player who is using the berserk ability.
inline const platform::Material BerserkCoat{{1, 0.32f, 0.06f, 0.17f}, platform::Pattern::Film, 0.9f};

} // namespace shell
