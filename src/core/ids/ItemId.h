#pragma once

#include "core/ids/TextId.h"

namespace core {

/// A kind word, a dot and a name: "Weapon.FX200", "Armor.Common".
using ItemId = TextId<struct ItemIdTag>;

} // namespace core
