#pragma once

#include "core/ids/Ids.h"
#include "inventory/ItemsConst.h"
#include "inventory/Loadout.h"

#include <iterator>

namespace match {

/// What the players bring until they choose it: weapons of every type are in play.
inline inventory::PlayerLoadoutInfo FixedLoadout(core::PlayerId player) {
    using namespace inventory::ItemsConst;
    static const inventory::ItemId pairs[][2] = {{Spearhead, Fx200}, {Stinger, CombatKnife}, {Strip, A45},
                                                 {Liberator, Fx200}, {HeavyRain, Katana},    {Cavalier, A45}};
    const auto& [primary, secondary] = pairs[static_cast<size_t>(player.Value - 1) % std::size(pairs)];
    return {.KineticAbility = SprintAbility, .PrimaryWeapon = primary, .SecondaryWeapon = secondary, .Armor = Armor};
}

} // namespace match
