#pragma once

#include "inventory/Abilities.h"
#include "platform/drawing/Color.h"
#include "platform/scene/SceneObject.h"

namespace menu {

/// The uniform colour of the player's soldier in the menu.
inline constexpr platform::Color OwnUniform{0.16f, 0.46f, 0.93f};

/// Builds a soldier that demonstrates an ability or a perk. The poses are in data/Figures/Abilities.json.
void BuildAbilityFigure(platform::SceneObject& figure, const inventory::AbilityId& ability, std::string_view skin = {});

} // namespace menu
