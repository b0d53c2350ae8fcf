#pragma once

#include "inventory/ItemIds.h"
#include "platform/scene/SceneObject.h"

namespace menu {

/// Puts a vest over all that the soldier has on already.
platform::SceneObject& AddVest(platform::SceneObject& soldier, const inventory::ItemId& vest);
/// A soldier who wears the vest, throws the grenade or charges his armour, again and again as in a match.
void BuildItemFigure(platform::SceneObject& figure, const inventory::ItemId& item, std::string_view skin);

} // namespace menu
