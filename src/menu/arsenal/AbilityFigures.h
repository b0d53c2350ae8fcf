#pragma once

#include "inventory/Abilities.h"
#include "platform/drawing/Color.h"
#include "platform/scene/SceneObject.h"

namespace menu {

/// What one's own soldier wears in the menu.
inline constexpr platform::Color OwnUniform{0.16f, 0.46f, 0.93f};

/// A soldier who uses an ability, or whom a talent helps. His poses are data/Figures/Abilities.json.
void BuildAbilityFigure(platform::SceneObject& figure, const inventory::AbilityId& ability, std::string_view skin = {});

} // namespace menu
