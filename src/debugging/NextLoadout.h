#pragma once

#include "core/container/Implements.h"
#include "inventory/LoadoutSources.h"

namespace debugging {

/// Weapons that all players and bots carry in the next match, instead of their own.
struct NextLoadout {
    inventory::ItemId PrimaryWeapon; // null if everyone keeps their own weapons
    inventory::ItemId SecondaryWeapon;
    int32_t Ammo = 0;
};

/// Gives players and bots the weapons in `picked` instead of their own.
class PickedLoadoutInfoBuilder final : public core::Implements<inventory::IPlayerLoadoutInfoBuilder> {
public:
    explicit PickedLoadoutInfoBuilder(inventory::IPlayerLoadoutInfoBuilder& own) : _own(own) {}

    inventory::PlayerLoadoutInfo GetPlayerLoadoutInfo() const override { return Change(_own.GetPlayerLoadoutInfo()); }
    inventory::PlayerLoadoutInfo GetBotLoadoutInfo() const override { return Change(_own.GetBotLoadoutInfo()); }

    NextLoadout picked;

private:
    inventory::PlayerLoadoutInfo Change(inventory::PlayerLoadoutInfo loadout) const {
        loadout.PrimaryWeapon = picked.PrimaryWeapon;
        loadout.SecondaryWeapon = picked.SecondaryWeapon;
        loadout.AmmoCountOverride = picked.Ammo;
        loadout.DebugLoadoutOverride = true;
        return loadout;
    }

    inventory::IPlayerLoadoutInfoBuilder& _own;
};

} // namespace debugging
