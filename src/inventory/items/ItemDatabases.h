#pragma once

#include "inventory/ItemTables.h"

// The tables of the game's items, built from config records.

namespace inventory {

/// The config record with all items. Its name depends on which variant of the item tables is in use.
struct InventoryDatabase {
    static constexpr const char* RawName = "InventoryDatabase";
    static constexpr const char* DefaultName = "InventoryDatabase_Default";

    /// Selects the variant of the item tables to play with; empty for the default one. Throws unless the id consists of
    /// letters, digits, "_" and "-", because it becomes part of a file name.
    static void SetModelId(const std::string& id);
    static const std::string& PlayedModelId();
    /// Returns the name of the config record that contains the selected variant of the item tables.
    static std::string Name();

    std::string ModelId;
    std::vector<Item> Items;
    std::vector<WeaponItem> Weapons;
    std::vector<AttachmentItem> Attachments;
    std::vector<AmmunitionItem> Ammunitions;
    std::vector<ConsumableItem> Consumables;
    std::vector<ExplosiveItem> Explosives;
    std::vector<ArmorItem> Armor;
};
BOOST_DESCRIBE_STRUCT(InventoryDatabase, (),
                      (ModelId, Items, Weapons, Attachments, Ammunitions, Consumables, Explosives, Armor))

/// The config record "WeaponAnimationDuration".
struct WeaponAnimationDurationDatabaseAsset {
    static constexpr const char* ConfigName = "WeaponAnimationDuration";

    std::vector<WeaponAnimationDuration> List;
};
BOOST_DESCRIBE_STRUCT(WeaponAnimationDurationDatabaseAsset, (), (List))

class ItemsDatabase final : public core::Extends<core::ADatabase<ItemId, Item>, core::IIndexedDatabase<ItemId>> {
public:
    explicit ItemsDatabase(const InventoryDatabase& data);

    const ItemId& GetByIndex(int32_t index) const override { return _indexer.GetByIndex(index); }
    int32_t GetIndex(const ItemId& id) const override { return _indexer.GetIndex(id); }

private:
    core::ADatabaseIndexer<ItemId> _indexer;
};

/// The table of attachments. Consecutive rows of the same type form a group, except skins. If a group has no default
/// part, a plain one is added for the weapon of the group's first row.
class AttachmentItemDatabase final
    : public core::Extends<core::ADatabase<AttachmentId, AttachmentItem>, core::IIndexedDatabase<AttachmentId>> {
public:
    explicit AttachmentItemDatabase(const InventoryDatabase& data);

    const AttachmentId& GetByIndex(int32_t index) const override { return _indexer.GetByIndex(index); }
    int32_t GetIndex(const AttachmentId& id) const override { return _indexer.GetIndex(id); }

private:
    void AddRow(const AttachmentItem& row);

    core::ADatabaseIndexer<AttachmentId> _indexer;
};

using ItemIdConverter = core::ADatabaseIdConverter<core::IIndexedDatabase<ItemId>, ItemId>;
using AttachmentIdConverter = core::ADatabaseIdConverter<core::IIndexedDatabase<AttachmentId>, AttachmentId>;

class ArmorItemDatabase final : public core::Extends<core::ADatabase<ItemId, ArmorItem>> {
public:
    explicit ArmorItemDatabase(const InventoryDatabase& data);
};

/// The table of one kind of item. Throws if an item has two rows.
template <class TRow>
class InventoryItemsDatabase final : public core::Implements<IInventoryItemsDatabase<TRow>> {
public:
    explicit InventoryItemsDatabase(const std::vector<TRow>& rows) : _rows(rows) {
        for (const TRow& row : _rows) {
            _byId.Add(row.ParentId, &row);
        }
    }

    const std::vector<TRow>& GetItems() const override { return _rows; }
    const TRow* TryGet(const ItemId& id) const override {
        const TRow* const* row = _byId.Find(id);
        return row ? *row : nullptr;
    }

private:
    const std::vector<TRow>& _rows;
    core::Dictionary<ItemId, const TRow*> _byId;
};

class WeaponAnimationDurationDatabase final : public core::Implements<IWeaponAnimationDurationDatabase> {
public:
    explicit WeaponAnimationDurationDatabase(const WeaponAnimationDurationDatabaseAsset& asset);

    WeaponAnimationDuration Get(const ItemId& weaponId, float animationTime) const override;

private:
    core::Dictionary<ItemId, WeaponAnimationDuration> _durations;
};

} // namespace inventory
