#pragma once

#include "core/tables/Database.h"
#include "core/tables/DatabaseIdConverter.h"
#include "inventory/Items.h"

namespace inventory {

/// The table of all items. Clients and servers refer to items by index, so their order must match. The index after the
/// last row stands for an empty weapon slot.
using IItemsDatabase = core::IDatabase<ItemId, Item>;
using IItemIdConverter = core::IDatabaseIdConverter<ItemId>;

using IArmorDatabase = core::IDatabase<ItemId, ArmorItem>;

/// The table with additional data for one kind of item.
template <class TRow>
class IInventoryItemsDatabase {
public:
    virtual ~IInventoryItemsDatabase() = default;
    /// Returns the rows in the table's order.
    virtual const std::vector<TRow>& GetItems() const = 0;
    /// Returns the item's row, or null if the item is of another kind.
    virtual const TRow* TryGet(const ItemId& id) const = 0;

    bool Has(const ItemId& id) const { return TryGet(id); }
    /// Throws if the item is of another kind.
    const TRow& Get(const ItemId& id) const {
        if (const TRow* row = TryGet(id)) {
            return *row;
        }
        throw core::KeyNotFoundError(core::Format("{0} has no row for {1}.", core::TypeName<TRow>(), id));
    }

    /// Returns all rows of this type, in the table's order.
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

    /// Returns the first row of this type; throws if there is none.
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

/// The table of weapon attachments. It includes plain default parts where the designers define none.
using IAttachmentItemDatabase = core::IDatabase<AttachmentId, AttachmentItem>;
using IAttachmentIdConverter = core::IDatabaseIdConverter<AttachmentId>;

class IWeaponAnimationDurationDatabase {
public:
    virtual ~IWeaponAnimationDurationDatabase() = default;
    /// Returns how long the stages of reloading this weapon take. `animationTime` becomes the time for a whole reload.
    /// The others are 0 if the weapon has no row.
    virtual WeaponAnimationDuration Get(const ItemId& weaponId, float animationTime) const = 0;
};

} // namespace inventory
