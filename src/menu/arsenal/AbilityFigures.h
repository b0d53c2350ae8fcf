#pragma once

#include "inventory/Abilities.h"
#include "platform/scene/SceneObject.h"

namespace menu {

/// A soldier who uses an ability, or whom a talent helps. His poses are data/Figures/Abilities.json.
void BuildAbilityFigure(platform::SceneObject& figure, const inventory::AbilityId& ability, std::string_view skin = {});

} // namespace menu
