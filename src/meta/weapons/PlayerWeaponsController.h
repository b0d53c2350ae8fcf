/*
 * Declares the player's weapon collection, which is kept in a stored record, and the access to
 * fitted attachments through the loadout settings. AddWeapon passes its weapon on to the private
 * Add, which also takes a flag for purchases. Both classes hold their stores, tables and services
 * by reference, so those objects must outlive them.
 */
#pragma once

#include "core/container/Implements.h"
#include "inventory/ItemTables.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/trade/Spends.h"
#include "meta/weapons/PlayerWeapons.h"

namespace meta {

class PlayerWeaponsController final : public core::Implements<IPlayerWeaponsController> {
public:
    /// Gives new players all free weapons, and the default attachments of every weapon. Imports weapon skins from
    /// earlier versions.
    PlayerWeaponsController(Stored<PlayerWeaponsData>& stored, const inventory::IItemsDatabase& items,
                            const inventory::IAttachmentItemDatabase& attachments, IInventory& inventory,
                            ISpendsAnalytics& spends);

    // Returns a reference instead of a copy, so a caller that needs a snapshot must copy the data
    // itself.
    const PlayerWeaponsData& Data() const override { return _stored.Get(); }
    const std::vector<ItemId>& GetAvailableWeapons() const override { return _available; }
    bool CanBuyItem(const ItemId& weapon) const override;
    bool TryBuyWeapon(const ItemId& weapon) override;
    void AddWeapon(const ItemId& weapon) override { Add(weapon, false); }
    void AddFreeWeapon(const ItemId& weapon) override;
    void AddAttachment(const AttachmentId& attachment) override;
    void AddWeaponAttachmentAndWeapon(const AttachmentId& attachment) override;

private:
    // `isBought` tells purchases from other additions; AddWeapon passes false.
    void Add(const ItemId& weapon, bool isBought);

    Stored<PlayerWeaponsData>& _stored;
    const inventory::IItemsDatabase& _items;
    const inventory::IAttachmentItemDatabase& _attachments;
    IInventory& _inventory;
    ISpendsAnalytics& _spends;
    // Held by value, unlike the other members. GetAvailableWeapons exposes it by reference, so
    // adding to it can invalidate iterators that callers still hold.
    std::vector<ItemId> _available;
};

/// Stores the fitted attachments in the loadout settings.
class LoadoutWeaponAttachmentStorage final : public core::Implements<ILoadoutWeaponAttachmentStorage> {
public:
    LoadoutWeaponAttachmentStorage(const inventory::IAttachmentItemDatabase& table, ILoadoutSettingsProvider& loadout)
        : _table(table), _loadout(loadout) {}

    const inventory::AttachmentItem* GetSelectedAttachment(const ItemId& weapon,
                                                           inventory::EAttachmentType type) const override;
    std::vector<const inventory::AttachmentItem*> GetAttachmentItems(const ItemId& weapon) const override;
    bool IsEquipped(const AttachmentId& attachment) const override;
    void SetAttachment(const ItemId& weapon, const AttachmentId& attachment) override;

private:
    const inventory::IAttachmentItemDatabase& _table;
    ILoadoutSettingsProvider& _loadout;
};

} // namespace meta
