#pragma once

#include "inventory/Instances.h"
#include "inventory/ItemTables.h"

// The attachments of weapons.

namespace inventory {

/// Returns the id of a weapon's default attachment, e.g. "FX200.Muzzle.Default" for "Weapon.FX200".
AttachmentId GetDefaultId(const ItemId& weaponId, EAttachmentType type);
/// Creates a default attachment that changes nothing.
AttachmentItem CreateDefaultItem(const ItemId& weaponId, EAttachmentType type);
/// Returns the weapon that an attachment is made for.
ItemId GetWeaponId(const AttachmentId& id);

// The next two functions return attachments in the table's order.

/// Returns the weapon's default attachments; empty for fists.
std::vector<const AttachmentItem*> GetDefaultAttachmentsForItem(const IAttachmentItemDatabase& table,
                                                                const ItemId& weaponId);
std::vector<const AttachmentItem*> GetNonDefaultAttachmentsForItem(const IAttachmentItemDatabase& table,
                                                                   const ItemId& weaponId);

/// Returns the chosen attachments, followed by the weapon's default ones for all other types.
std::vector<const AttachmentItem*> GetAllAttachmentItems(const IAttachmentItemDatabase& table, const ItemId& weaponId,
                                                         const std::vector<AttachmentId>& attachments);
std::vector<const AttachmentItem*> GetAllAttachmentItems(const IAttachmentItemDatabase& table,
                                                         const WeaponInstance& weapon);

/// Returns the weapon's optic, which can be the default one. Null if the weapon has none.
const AttachmentItem* GetScope(const IAttachmentItemDatabase& table, const WeaponInstance& weapon);
bool HasTacticalScope(const WeaponInstance& weapon);

} // namespace inventory
