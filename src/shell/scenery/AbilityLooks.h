#pragma once

#include "platform/drawing/DrawList.h"

// What abilities let one see on who uses them, in matches as on the menu's cards.

namespace shell {

/// Adds a shield before somebody whose chest is the object's place.
void AddShield(platform::SceneObject& object);
/// Adds glowing eyes on a head.
void AddHuntEyes(platform::SceneObject& head);
/// A coat over all that somebody wears.
inline const platform::Material BerserkCoat{{1, 0.32f, 0.06f, 0.17f}, platform::Pattern::Film, 0.9f};

} // namespace shell
