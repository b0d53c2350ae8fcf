#pragma once

#include "inventory/ItemIds.h"
#include "platform/scene/SceneObject.h"

namespace menu {

/// Puts a vest on a soldier, over the other clothes.
platform::SceneObject& AddVest(platform::SceneObject& soldier, const inventory::ItemId& vest);
/// Builds a soldier who wears a vest, throws a grenade or recharges armour. The action repeats, and looks the same as
/// in a match.
void BuildItemFigure(platform::SceneObject& figure, const inventory::ItemId& item, std::string_view skin);

} // namespace menu
