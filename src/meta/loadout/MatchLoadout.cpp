/*
 * Repairs the stored loadout against the current item tables, then turns it into the form that
 * matches use. The checker does all its work in its constructor and edits the stored data in
 * place, so it should run before a loadout is built from that data. The builder reads the
 * settings, ability data and inventory afresh on each call, and the bot loadout starts as a copy
 * of the player's.
 */
#include "meta/loadout/MatchLoadout.h"

#include "inventory/ItemsConst.h"

namespace meta {

namespace ItemsConst = inventory::ItemsConst;

ItemId BestArmor(const inventory::IArmorDatabase& table, const IInventory& inventory) {
    const inventory::ArmorItem* best = nullptr;
    for (const inventory::ArmorItem& armor : table.Values()) {
        const bool isOwned = inventory.GetAmount(TradeItemId(armor.Id.ToText())) > 0;
        // The strict comparison keeps the earlier row on a tie: of two owned armours with an
        // Amount of 50, the first in the table wins.
        if (isOwned && (!best || armor.Amount > best->Amount)) {
            best = &armor;
        }
    }
    return best ? best->Id : ItemId();
}

LoadoutSettingsConsistencyChecker::LoadoutSettingsConsistencyChecker(
    Stored<LoadoutSettingsData>& stored, const inventory::IWeaponItemsDatabase& weapons,
    const inventory::IConsumableItemsDatabase& consumables, const inventory::IArmorDatabase& armor,
    const inventory::IAbilityItemsDatabase& abilities, const inventory::IPassiveAbilityItemsDatabase& passives,
    const IAbilityUpgradesController& upgrades, const IInventory& inventory) {
    LoadoutSettingsData& loadout = stored.Data();
    // An empty slot doesn't count as gone, so it is filled below without resetting the other
    // weapon. If a secondary weapon has been disabled, though, a valid primary is replaced too,
    // and the pair becomes Spearhead and Fx200.
    const auto isGone = [&](const ItemId& id) {
        const inventory::WeaponItem* weapon = weapons.TryGet(id);
        return !id.IsNull() && !(weapon && weapon->IsEnabled);
    };
    if (isGone(loadout.PrimaryWeapon) || isGone(loadout.SecondaryWeapon)) {
        loadout.PrimaryWeapon = loadout.SecondaryWeapon = {}; // reset both, because they were chosen as a pair
    }
    if (loadout.PrimaryWeapon.IsNull()) {
        loadout.PrimaryWeapon = ItemsConst::Spearhead;
    }
    if (loadout.SecondaryWeapon.IsNull()) {
        loadout.SecondaryWeapon = ItemsConst::Fx200;
    }
    if (!consumables.Has(loadout.Consumable)) {
        loadout.Consumable = ItemsConst::Grenade;
    }
    if (!armor.Has(loadout.Armor)) { // armour can't be unequipped, so an empty slot is never the player's choice
        loadout.Armor = BestArmor(armor, inventory);
    }
    // The lookup needs the ability's current upgrade level as well as its id. Unlike weapons, an
    // ability that fails the check gets no replacement: its slot stays empty.
    const inventory::AbilityItem* active =
        abilities.GetAbility(loadout.ActiveAbility, upgrades.GetUpgradeLevel(loadout.ActiveAbility));
    if (!active || !active->IsEnabled) {
        loadout.ActiveAbility = {};
    }
    // Pointers to the two slots let one loop clear either of them in the stored data. A hidden
    // passive ability is removed even if it is enabled.
    for (AbilityId* id : {&loadout.PassiveAbility1, &loadout.PassiveAbility2}) {
        const inventory::PassiveAbilityItem* passive = passives.GetPassiveAbility(*id, upgrades.GetUpgradeLevel(*id));
        if (!passive || !passive->IsEnabled || passive->IsHidden) {
            *id = {};
        }
    }
}

inventory::PlayerLoadoutInfo PlayerLoadoutInfoBuilder::GetPlayerLoadoutInfo() const {
    const LoadoutSettingsData& chosen = _loadout.Get();
    // The kinetic ability is fixed to sprint here, whatever the settings hold.
    inventory::PlayerLoadoutInfo loadout{.ActiveAbility = _abilities.GetAbilityData(chosen.ActiveAbility),
                                         .KineticAbility = ItemsConst::SprintAbility,
                                         .PassiveAbility1 = _abilities.GetAbilityData(chosen.PassiveAbility1),
                                         .PassiveAbility2 = _abilities.GetAbilityData(chosen.PassiveAbility2),
                                         .PrimaryWeapon = chosen.PrimaryWeapon,
                                         .SecondaryWeapon = chosen.SecondaryWeapon,
                                         .Armor = chosen.Armor,
                                         .DebugLoadoutOverride = chosen.DebugLoadoutOverride,
                                         .AmmoCountOverride = chosen.AmmoCountOverride,
                                         .ConsumableId = chosen.Consumable};
    if (!chosen.Consumable.IsNull()) {
        // The whole owned amount goes into the match. With an empty slot, the count keeps its
        // default.
        loadout.ConsumableCount = _inventory.GetAmount(TradeItemId(chosen.Consumable.ToText()));
    }
    for (const WeaponAttachmentsData& weapon : chosen.Attachments) {
        loadout.WeaponAttachments.Set(weapon.ItemId, weapon.Attachments);
    }
    return loadout;
}

inventory::PlayerLoadoutInfo PlayerLoadoutInfoBuilder::GetBotLoadoutInfo() const {
    inventory::PlayerLoadoutInfo loadout = GetPlayerLoadoutInfo();
    loadout.ActiveAbility->Level = loadout.PassiveAbility1->Level = loadout.PassiveAbility2->Level = 1;
    // Only the count is cleared; ConsumableId still names the player's choice.
    loadout.ConsumableCount = 0;
    return loadout;
}

} // namespace meta
