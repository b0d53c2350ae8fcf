/*
 * Builds the loadout of bots and derives the players' loadout from it by adding a consumable count
 * and attachments, so a change to the bots' equipment also reaches players.
 */
#pragma once

#include "inventory/ItemsConst.h"
#include "inventory/LoadoutSources.h"

namespace match {

/// A loadout with weapons, armour, an ability and a consumable, for players who haven't chosen anything.
class SampleLoadout final : public core::Implements<inventory::IPlayerLoadoutInfoBuilder> {
public:
    inventory::PlayerLoadoutInfo GetPlayerLoadoutInfo() const override {
        inventory::PlayerLoadoutInfo loadout = GetBotLoadoutInfo();
        loadout.ConsumableCount = 10;
        using inventory::AttachmentId;
        // Attachments are stored under the weapon ids that the loadout already holds. If a weapon
        // below is exchanged, its attachment here has to change with it.
        loadout.WeaponAttachments.Set(loadout.PrimaryWeapon, {AttachmentId("Spearhead.Optic.Holo")});
        loadout.WeaponAttachments.Set(loadout.SecondaryWeapon, {AttachmentId("FX200.Laser.Red")});
        return loadout;
    }
    inventory::PlayerLoadoutInfo GetBotLoadoutInfo() const override {
        using namespace inventory::ItemsConst;
        return {.ActiveAbility = inventory::AbilityData{inventory::AbilityId("Hunt"), 1},
                .KineticAbility = SprintAbility,
                .PrimaryWeapon = Spearhead,
                .SecondaryWeapon = Fx200,
                .Armor = Armor,
                .ConsumableId = Grenade};
    }
};

} // namespace match
