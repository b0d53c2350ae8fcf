#pragma once

#include "core/ids/TextId.h"

namespace game {

/// A kind word, a dot and a name: "Weapon.FX200", "Armor.Common".
using ItemId = core::TextId<struct ItemIdTag>;

} // namespace game
