/*
 * Fills a player's inventory over the time they are in the match. An empty PlayerInventory is
 * attached when the player is added, start weapons from the loadout go into it on joining or on
 * each spawn, depending on the mode, and the weapons are destroyed when the player leaves. The
 * inventory has to exist before start weapons are given, because WeaponGiveHandler gives nothing
 * without it. The loadout also decides the ammunition, attachments and maximum armour.
 */
#include "inventory/items/SpawnInventory.h"

#include "players/character/CharacterModel.h"

namespace inventory {

namespace {

// Fires no InventoryWeaponRemovedSignal, so the listeners that throw weapons and spawn loot don't
// run. Each cell is already empty when its weapon is destroyed.
void EmptyCells(PlayerInventory& inventory, IItemsFactory& factory) {
    for (ItemInstanceId& cell : inventory.Weapons) {
        factory.Destroy(std::exchange(cell, ItemInstanceId::None()));
    }
}

} // namespace

void PlayerInventoryFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    _entities.Add(signal.Player.EntityId, std::make_shared<PlayerInventory>());
}

void PlayerInventoryFiller::OnRemoved(const players::PlayerRemovedSignal& signal) {
    auto* inventory = _entities.TryGet<PlayerInventory>(signal.Player.EntityId);
    if (!inventory) {
        return;
    }
    EmptyCells(*inventory, _factory);
    // The butt gun is kept outside the weapon cells, so EmptyCells doesn't reach it. The component
    // goes last because its ids are needed until here.
    _factory.Destroy(inventory->ButtGunWeapon);
    _entities.Remove<PlayerInventory>(signal.Player.EntityId);
}

void StartingInventoryFiller::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    if (_mode.WeaponPickMode() == EWeaponPickMode::ProcureOnSite) {
        GiveStartWeapons(signal.Player);
    }
}

void StartingInventoryFiller::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    const auto inventory = _entities.Get<PlayerInventory>(signal.Player.EntityId);
    if (!inventory || _mode.WeaponPickMode() == EWeaponPickMode::ProcureOnSite) {
        return;
    }
    // The old weapons are removed without being thrown or dropped. Hands and bullets that still need one keep it alive.
    EmptyCells(*inventory, _factory);
    core::Dictionary<ItemId, int32_t> kept; // only currency, which includes the keys that the match result counts
    for (const auto& [id, count] : inventory->Items) {
        if (const Item* item = _items.Get(id); item && item->Type == EItemType::Currency) {
            kept.Add(id, count);
        }
    }
    // Replaces the counts before the new weapons are given, so nothing added for this spawn is
    // thrown away. From 3 consumables and 2 currency items, only the 2 remain; items that the
    // tables don't have are dropped too.
    inventory->Items = std::move(kept);
    GiveStartWeapons(signal.Player);
}

void StartingInventoryFiller::GiveStartWeapons(const players::Player& player) {
    const core::EntityId id = player.EntityId;
    const PlayerLoadoutInfo loadout = _infos.Get(player.Id).LoadoutInfo;
    for (const ItemId& weapon : {loadout.SecondaryWeapon, loadout.PrimaryWeapon}) { // the last weapon given is drawn
        if (!weapon.IsNull()) {
            // CanGive isn't asked, so the state of the player's hands doesn't hold back start
            // weapons.
            _giver.TryGive(id, weapon, 1);
        }
    }
    // Runs after the weapons were given, since it finds them through their cells. Empty cells are
    // skipped.
    for (int32_t cell = 0; PlayerInventory::HasWeaponWithIndex(cell); ++cell) {
        if (const auto weapon = _weapons.TryGetWeaponFromInventory(id, cell)) {
            _fitter.Fit(id, *weapon);
        }
    }
    _buttGuns.GiveButtGun(id);
}

void WeaponFitter::Fit(core::EntityId playerId, WeaponInstance& weapon) {
    const PlayerLoadoutInfo loadout = _infos.Get(_entities.Get<players::Player>(playerId)->Id).LoadoutInfo;
    // A magazine of 30 and 3 magazines at the start make 90 rounds, unless a positive override
    // replaces that number. If the product is 0, the override has no effect either.
    if (const int32_t rounds = weapon.MagazineMax * _settings.CountOfMagazinesAtStart; rounds != 0) {
        _weapons.TryAddAmmoInStorage(playerId, weapon,
                                     loadout.AmmoCountOverride > 0 ? loadout.AmmoCountOverride : rounds, false);
    }
    if (const auto* attachments = loadout.WeaponAttachments.Find(weapon.ItemId)) {
        // Replaces the whole set of attachments; a weapon that the loadout doesn't list keeps what
        // it has.
        weapon.Attachments = *attachments;
    }
}

void ArmorApplicator::ApplyArmor(core::PlayerId playerId, players::CharacterModel& model) {
    const ItemId armor = _infos.Get(playerId).LoadoutInfo.Armor;
    if (const ArmorItem* item = armor.IsNull() ? nullptr : _armor.Get(armor)) {
        // Changes only the maximum, not the armour that the character has now. Without armour in
        // the loadout, the model keeps its own maximum.
        model.ArmorMaximum = static_cast<float>(item->Amount);
    }
}

} // namespace inventory
