#pragma once

#include "inventory/Instances.h"
#include "inventory/ItemTables.h"

// What weapons are fitted with.

namespace inventory {

/// "FX200.Muzzle.Default" for the muzzle of "Weapon.FX200".
AttachmentId GetDefaultId(const ItemId& weaponId, EAttachmentType type);
/// A plain part that changes nothing.
AttachmentItem CreateDefaultItem(const ItemId& weaponId, EAttachmentType type);
/// The weapon that the attachment is made for.
ItemId GetWeaponId(const AttachmentId& id);

// Lists of attachments are in the table's order.

/// The weapon's default attachments; fists have none.
std::vector<const AttachmentItem*> GetDefaultAttachmentsForItem(const IAttachmentItemDatabase& table,
                                                                const ItemId& weaponId);
std::vector<const AttachmentItem*> GetNonDefaultAttachmentsForItem(const IAttachmentItemDatabase& table,
                                                                   const ItemId& weaponId);

/// The chosen attachments, then the weapon's default ones of all types that were not chosen.
std::vector<const AttachmentItem*> GetAllAttachmentItems(const IAttachmentItemDatabase& table, const ItemId& weaponId,
                                                         const std::vector<AttachmentId>& attachments);
std::vector<const AttachmentItem*> GetAllAttachmentItems(const IAttachmentItemDatabase& table,
                                                         const WeaponInstance& weapon);

/// The weapon's scope; null when there is none.
const AttachmentItem* GetScope(const IAttachmentItemDatabase& table, const WeaponInstance& weapon);
bool HasTacticalScope(const WeaponInstance& weapon);

} // namespace inventory
