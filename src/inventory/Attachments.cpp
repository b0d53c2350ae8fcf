/*
 * Links weapons to attachment rows in both directions. The id functions work on text alone, while
 * the lookups scan the table or fetch rows by id. GetAllAttachmentItems merges the chosen
 * attachments with the defaults, and GetScope picks the optic from that merged list. Results are
 * pointers, not copies, so they can be used only while the rows they point to exist.
 */
#include "inventory/Attachments.h"

#include "inventory/ItemsConst.h"

#include <boost/algorithm/string/replace.hpp>

namespace inventory {

namespace {

std::vector<const AttachmentItem*> Attachments(const IAttachmentItemDatabase& table, const ItemId& weaponId,
                                               bool isDefault) {
    std::vector<const AttachmentItem*> items;
    for (const AttachmentItem& item : table.Values()) {
        if (item.AttachesTo == weaponId && item.IsDefault == isDefault) {
            items.push_back(&item);
        }
    }
    return items;
}

} // namespace

AttachmentId GetDefaultId(const ItemId& weaponId, EAttachmentType type) {
    const std::string weapon = boost::replace_all_copy(weaponId.ToText(), "Weapon.", "");
    return AttachmentId(core::Format("{0}.{1}.Default", weapon, type));
}

AttachmentItem CreateDefaultItem(const ItemId& weaponId, EAttachmentType type) {
    return {.AttachmentId = GetDefaultId(weaponId, type),
            .Type = type,
            .AttachesTo = weaponId,
            .Rarity = ERarity::Common,
            .IsDefault = true};
}

// Keeps the text before the first dot: in "FX200.Muzzle.Default" that dot is at position 5, which
// gives "Weapon.FX200". An id without a dot is kept whole.
ItemId GetWeaponId(const AttachmentId& id) {
    return ItemId("Weapon." + id.ToText().substr(0, id.ToText().find('.')));
}

std::vector<const AttachmentItem*> GetDefaultAttachmentsForItem(const IAttachmentItemDatabase& table,
                                                                const ItemId& weaponId) {
    // Fists skip the scan, so GetAllAttachmentItems returns only the rows of the ids passed in for
    // them.
    return weaponId == ItemsConst::Fist ? std::vector<const AttachmentItem*>() : Attachments(table, weaponId, true);
}

std::vector<const AttachmentItem*> GetNonDefaultAttachmentsForItem(const IAttachmentItemDatabase& table,
                                                                   const ItemId& weaponId) {
    return Attachments(table, weaponId, false);
}

std::vector<const AttachmentItem*> GetAllAttachmentItems(const IAttachmentItemDatabase& table, const ItemId& weaponId,
                                                         const std::vector<AttachmentId>& attachments) {
    std::vector<const AttachmentItem*> items;
    for (const AttachmentId& id : attachments) {
        // An id without a row is skipped, which leaves its type open for the default below.
        if (const AttachmentItem* item = table.Get(id)) {
            items.push_back(item);
        }
    }
    for (const AttachmentItem* item : GetDefaultAttachmentsForItem(table, weaponId)) {
        // The search also covers defaults added earlier in this loop, so a type that is already
        // present, chosen or default, gets no further row.
        if (std::ranges::find(items, item->Type, &AttachmentItem::Type) == items.end()) {
            items.push_back(item);
        }
    }
    return items;
}

std::vector<const AttachmentItem*> GetAllAttachmentItems(const IAttachmentItemDatabase& table,
                                                         const WeaponInstance& weapon) {
    return GetAllAttachmentItems(table, weapon.ItemId, weapon.Attachments);
}

const AttachmentItem* GetScope(const IAttachmentItemDatabase& table, const WeaponInstance& weapon) {
    const auto items = GetAllAttachmentItems(table, weapon);
    const auto scope = std::ranges::find(items, EAttachmentType::Optic, &AttachmentItem::Type);
    return scope == items.end() ? nullptr : *scope;
}

// Tests the text of the chosen ids without the table, so a default optic that GetScope would find
// is not considered.
bool HasTacticalScope(const WeaponInstance& weapon) {
    return std::ranges::any_of(weapon.Attachments, [](const AttachmentId& id) {
        return id.ToText().find("Optic.Tactical") != std::string::npos;
    });
}

} // namespace inventory
