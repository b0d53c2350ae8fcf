#pragma once

#include "core/tables/Database.h"
#include "core/tables/DatabaseIdConverter.h"
#include "inventory/Items.h"

namespace inventory {

/// The rows of all items. Both sides of a connection number them in the same order; the number after the last row
/// stands for an empty weapon cell.
using IItemsDatabase = core::IDatabase<ItemId, Item>;
using IItemIdConverter = core::IDatabaseIdConverter<ItemId>;

using IArmorDatabase = core::IDatabase<ItemId, ArmorItem>;

/// The rows that one kind of item adds, by the item's id.
template <class TRow>
class IInventoryItemsDatabase {
public:
    virtual ~IInventoryItemsDatabase() = default;
    /// The rows in the table's order.
    virtual const std::vector<TRow>& GetItems() const = 0;
    /// The item's row, or null when the item is of another kind.
    virtual const TRow* TryGet(const ItemId& id) const = 0;

    bool Has(const ItemId& id) const { return TryGet(id); }
    /// An item of another kind is an error.
    const TRow& Get(const ItemId& id) const {
        if (const TRow* row = TryGet(id)) {
            return *row;
        }
        throw core::KeyNotFoundError(core::Format("{0} has no row for {1}.", core::TypeName<TRow>(), id));
    }

    /// All rows of that kind, in the table's order.
    template <class TKind>
    std::vector<const TRow*> GetAllByType(TKind kind) const {
        std::vector<const TRow*> rows;
        for (const TRow& row : GetItems()) {
            if (row.Type == kind) {
                rows.push_back(&row);
            }
        }
        return rows;
    }

    /// The first row of that kind; there must be one.
    template <class TKind>
        requires std::is_enum_v<TKind>
    const TRow& Get(TKind kind) const {
        const auto found = std::ranges::find(GetItems(), kind, &TRow::Type);
        if (found == GetItems().end()) {
            throw core::KeyNotFoundError(core::Format("{0} has no row for {1}.", core::TypeName<TRow>(), kind));
        }
        return *found;
    }
};

using IWeaponItemsDatabase = IInventoryItemsDatabase<WeaponItem>;
using IAmmunitionItemDatabase = IInventoryItemsDatabase<AmmunitionItem>;
using IConsumableItemsDatabase = IInventoryItemsDatabase<ConsumableItem>;
using IExplosiveItemsDatabase = IInventoryItemsDatabase<ExplosiveItem>;

/// What can be attached to weapons. Where the designers name no default part of some type, the weapon has a plain one.
using IAttachmentItemDatabase = core::IDatabase<AttachmentId, AttachmentItem>;
using IAttachmentIdConverter = core::IDatabaseIdConverter<AttachmentId>;

class IWeaponAnimationDurationDatabase {
public:
    virtual ~IWeaponAnimationDurationDatabase() = default;
    /// The weapon's times, with the given one for a whole reload. A weapon without a row has no other times.
    virtual WeaponAnimationDuration Get(const ItemId& weaponId, float animationTime) const = 0;
};

} // namespace inventory
