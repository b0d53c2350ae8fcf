#pragma once

#include "core/ids/TextId.h"

namespace game {

/// An item: its category and its name, separated by a dot, e.g. "Weapon.FX200" or "Armor.Common".
using ItemId = core::TextId<struct ItemIdTag>;

} // namespace game
