#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/logging/Logger.h"
#include "core/text/TypeName.h"
#include "inventory/ItemIds.h"

// Models, effects and icons of items. Template names refer to core::IPool, icon names to IIconsDatabase.

namespace shell {

struct WeaponIcons {
    std::string WhiteIcon;
    std::string OutlinedIcon;
};
BOOST_DESCRIBE_STRUCT(WeaponIcons, (), (WhiteIcon, OutlinedIcon))

struct WeaponInfo {
    game::ItemId ItemId;
    std::string FpsTemplateName;    // first-person model
    std::string TpsTemplateName;    // third-person model
    std::string GroundTemplateName; // model on the ground; empty for weapons that are never dropped
    WeaponIcons Icons;

    const game::ItemId& RowId() const { return ItemId; }
};
BOOST_DESCRIBE_STRUCT(WeaponInfo, (), (ItemId, FpsTemplateName, TpsTemplateName, GroundTemplateName, Icons))

struct ExplosivesInfo {
    game::ItemId ItemId;
    game::ShakeId ShakeId;
    float ShakeRadius = 1; // metres
    std::string TemplateFx;
    std::string TemplateFxDecal;

    const game::ItemId& RowId() const { return ItemId; }
};
BOOST_DESCRIBE_STRUCT(ExplosivesInfo, (), (ItemId, ShakeId, ShakeRadius, TemplateFx, TemplateFxDecal))

struct ItemInfo {
    game::ItemId ItemId;
    std::string Template;

    const game::ItemId& RowId() const { return ItemId; }
};
BOOST_DESCRIBE_STRUCT(ItemInfo, (), (ItemId, Template))

/// The record "WeaponInfoDatabase": the appearance of weapons and explosives.
struct WeaponInfoProvider {
    static constexpr const char* ConfigName = "WeaponInfoDatabase";

    std::vector<WeaponInfo> WeaponInfos;
    std::vector<shell::ExplosivesInfo> ExplosivesInfo;
};
BOOST_DESCRIBE_STRUCT(WeaponInfoProvider, (), (WeaponInfos, ExplosivesInfo))

/// The record "ItemInfoDatabase": the models of all items except weapons and explosives.
struct ItemInfoDatabaseAssets {
    static constexpr const char* ConfigName = "ItemInfoDatabase";

    std::vector<ItemInfo> ItemsInfo;
};
BOOST_DESCRIBE_STRUCT(ItemInfoDatabaseAssets, (), (ItemsInfo))

/// A read-only table with one row per item.
template <class TRow>
class IInfoDatabase {
public:
    virtual ~IInfoDatabase() = default;
    /// Returns all rows in the table's order.
    virtual const std::vector<TRow>& GetItems() const = 0;
    /// Returns null and logs an error if the item has no row.
    virtual const TRow* Get(const game::ItemId& itemId) const = 0;
};

using IWeaponInfoDatabase = IInfoDatabase<WeaponInfo>;
using IExplosivesInfoDatabase = IInfoDatabase<ExplosivesInfo>;
using IItemInfoDatabase = IInfoDatabase<ItemInfo>;

/// A table for one list of a record. The record must outlive the table.
template <class TRecord, class TRow, std::vector<TRow> TRecord::*Rows>
class InfoDatabase final : public core::Implements<IInfoDatabase<TRow>> {
public:
    explicit InfoDatabase(const TRecord& record) : _rows(record.*Rows) {
        for (const TRow& row : _rows) {
            _rowOf.Add(row.ItemId, &row);
        }
    }

    const std::vector<TRow>& GetItems() const override { return _rows; }
    const TRow* Get(const game::ItemId& itemId) const override {
        const TRow* const* row = _rowOf.Find(itemId);
        if (!row) {
            core::Logger::LogError("{0} not found! Id: {1}", core::ShortTypeName<TRow>(), itemId);
        }
        return row ? *row : nullptr;
    }

private:
    const std::vector<TRow>& _rows;
    core::Dictionary<game::ItemId, const TRow*> _rowOf;
};

using WeaponInfoDatabase = InfoDatabase<WeaponInfoProvider, WeaponInfo, &WeaponInfoProvider::WeaponInfos>;
using ExplosivesInfoDatabase = InfoDatabase<WeaponInfoProvider, ExplosivesInfo, &WeaponInfoProvider::ExplosivesInfo>;
using ItemInfoDatabase = InfoDatabase<ItemInfoDatabaseAssets, ItemInfo, &ItemInfoDatabaseAssets::ItemsInfo>;

} // namespace shell
