#pragma once

#include "core/container/Implements.h"
#include "inventory/LoadoutSources.h"

namespace debugging {

/// What everybody carries in the next match, in place of what they have chosen.
struct NextLoadout {
    inventory::ItemId PrimaryWeapon; // null: what they have chosen
    inventory::ItemId SecondaryWeapon;
    int32_t Ammo = 0;
};

/// Gives these weapons to all who ask what they bring into a match.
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
