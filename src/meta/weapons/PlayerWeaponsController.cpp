/*
 * Keeps the player's owned weapons and attachments, and separately the attachments fitted to each
 * weapon. Ownership changes go through the stored data in a fixed order: skip what is owned,
 * append, save, then raise the event. Fitted attachments are worked out on each request by laying
 * the player's choices over the weapon's defaults, so only choices that differ from the defaults
 * are saved.
 */
#include "meta/weapons/PlayerWeaponsController.h"

#include "inventory/Attachments.h"

namespace meta {

using inventory::AttachmentItem;
using inventory::EAttachmentType;
using inventory::Item;

// Keeps the order of the given list, and any duplicates in it.
std::vector<ItemId> IPlayerWeaponsController::GetMissing(const std::vector<std::string>& weapons) const {
    std::vector<ItemId> missing;
    for (const std::string& id : weapons) {
        if (!Has(Data().Weapons, id)) {
            missing.emplace_back(id);
        }
    }
    return missing;
}

std::vector<AttachmentId> IPlayerWeaponsController::GetNonDefaultAttachments() const {
    std::vector<AttachmentId> chosen;
    for (const std::string& id : Data().Attachments) {
        // Goes by the id's text, not by the IsDefault flag, and is case-sensitive.
        if (id.find(".Default") == std::string::npos) {
            chosen.emplace_back(id);
        }
    }
    return chosen;
}

PlayerWeaponsController::PlayerWeaponsController(Stored<PlayerWeaponsData>& stored,
                                                 const inventory::IItemsDatabase& items,
                                                 const inventory::IAttachmentItemDatabase& attachments,
                                                 IInventory& inventory, ISpendsAnalytics& spends)
    : _stored(stored), _items(items), _attachments(attachments), _inventory(inventory), _spends(spends) {
    PlayerWeaponsData& data = _stored.Data();
    for (const Item& item : _items.Values()) {
        if (item.Type != inventory::EItemType::Weapon) {
            continue;
        }
        // A negative price keeps a weapon off this list; 0 means free.
        if (item.Price >= 0) {
            _available.push_back(item.Id);
        }
        // Free weapons and default attachments are the starting set of a player without stored
        // data. They are not saved here.
        if (item.Price == 0 && !_stored.WasStored()) {
            data.Weapons.push_back(item.Id.ToText());
        }
    }
    for (const AttachmentItem& attachment : _attachments.Values()) {
        if (attachment.IsDefault && !_stored.WasStored()) {
            data.Attachments.push_back(attachment.AttachmentId.ToText());
        }
    }
    // Carries over skins from the older field. Once Attachments has an entry, that field is no
    // longer read.
    if (data.Attachments.empty()) {
        data.Attachments = data.WeaponSkins;
    }
}

bool PlayerWeaponsController::CanBuyItem(const ItemId& weapon) const {
    const Item* item = _items.Get(weapon);
    return item && item->Type == inventory::EItemType::Weapon && !HasWeapon(weapon) &&
           _inventory.GetAmount(ECurrencyType::Cores) >= item->Price;
}

bool PlayerWeaponsController::TryBuyWeapon(const ItemId& weapon) {
    if (!CanBuyItem(weapon)) {
        return false;
    }
    // CanBuyItem has just found this item, so the pointer is not null.
    const Item& item = *_items.Get(weapon);
    // CanBuyItem lets a price of 0 or less through, since an empty balance covers it. Such weapons
    // must not reach the payment.
    if (item.Price <= 0) {
        core::Logger::LogError("Attempt to buy weapon ({0}) with non positive price ({1})!", weapon, item.Price);
        return false;
    }
    // Reported first, because the report includes the Cores held before the payment.
    _spends.SendWeaponUnlock(weapon.ToText(), item.Price);
    _inventory.Remove(ECurrencyType::Cores, item.Price);
    // Raises OnWeaponAdded, so its listeners run before those of OnUnlockWeapon.
    Add(weapon, true);
    OnUnlockWeapon(item);
    return true;
}

void PlayerWeaponsController::Add(const ItemId& weapon, bool isBought) {
    // Returning here also avoids a needless save and a second event for the same weapon.
    if (HasWeapon(weapon)) {
        return;
    }
    _stored.Data().Weapons.push_back(weapon.ToText());
    _stored.Save();
    OnWeaponAdded(weapon, isBought);
}

void PlayerWeaponsController::AddFreeWeapon(const ItemId& weapon) {
    const Item* item = _items.Get(weapon);
    if (item && item->Price < 1) {
        AddWeapon(weapon);
    }
}

void PlayerWeaponsController::AddAttachment(const AttachmentId& attachment) {
    if (HasAttachment(attachment)) {
        return;
    }
    _stored.Data().Attachments.push_back(attachment.ToText());
    _stored.Save();
    OnUnlockAttachment(attachment);
}

void PlayerWeaponsController::AddWeaponAttachmentAndWeapon(const AttachmentId& attachment) {
    // An unknown attachment adds neither. For a known one, OnUnlockAttachment is raised before the
    // weapon is added.
    if (const AttachmentItem* item = _attachments.Get(attachment)) {
        AddAttachment(attachment);
        AddWeapon(item->AttachesTo);
    }
}

std::vector<const AttachmentItem*> LoadoutWeaponAttachmentStorage::GetAttachmentItems(const ItemId& weapon) const {
    std::vector<const AttachmentItem*> equipped;
    // Keeps one attachment per type: a later one takes the place of an earlier one of the same
    // type. The cast to void gives both branches the same type.
    const auto equip = [&](const AttachmentItem* item) {
        const auto same = std::ranges::find(equipped, item->Type, &AttachmentItem::Type);
        same == equipped.end() ? equipped.push_back(item) : void(*same = item);
    };
    std::ranges::for_each(GetDefaultAttachmentsForItem(_table, weapon), equip);
    // A weapon without defaults yields nothing, even if the player has chosen attachments for it.
    if (equipped.empty()) {
        core::Logger::LogError("Attachments not found for weapon: {0}", weapon);
        return {};
    }
    // Runs after the defaults so that choices win. With defaults A and B of different types and a
    // chosen C of B's type, the result is A, C. Chosen ids that are not in the table are skipped.
    for (const WeaponAttachmentsData& chosen : _loadout.Get().Attachments) {
        for (const AttachmentId& id : chosen.ItemId == weapon ? chosen.Attachments : std::vector<AttachmentId>()) {
            if (const AttachmentItem* item = _table.TryGet(id)) {
                equip(item);
            }
        }
    }
    return equipped;
}

const AttachmentItem* LoadoutWeaponAttachmentStorage::GetSelectedAttachment(const ItemId& weapon,
                                                                            EAttachmentType type) const {
    const std::vector<const AttachmentItem*> equipped = GetAttachmentItems(weapon);
    const auto found = std::ranges::find(equipped, type, &AttachmentItem::Type);
    if (found == equipped.end()) {
        core::Logger::LogError("Attachment not found for weapon: {0}, type: {1}", weapon, type);
        return nullptr;
    }
    return *found;
}

bool LoadoutWeaponAttachmentStorage::IsEquipped(const AttachmentId& attachment) const {
    const AttachmentItem* item = _table.TryGet(attachment);
    const std::vector<const AttachmentItem*> equipped =
        item ? GetAttachmentItems(item->AttachesTo) : std::vector<const AttachmentItem*>();
    // Compares pointers, not ids. For an unknown attachment the list is empty, so the null item is
    // not found.
    return std::ranges::find(equipped, item) != equipped.end();
}

void LoadoutWeaponAttachmentStorage::SetAttachment(const ItemId& weapon, const AttachmentId& attachment) {
    std::vector<const AttachmentItem*> equipped = GetAttachmentItems(weapon);
    const AttachmentItem* item = _table.Get(attachment);
    if (equipped.empty() || !item) {
        return;
    }
    // Removes the attachment being replaced and all defaults, which GetAttachmentItems adds again
    // by itself. Fitting a default therefore just clears the choice for its type.
    std::erase_if(equipped, [&](const AttachmentItem* other) { return other->Type == item->Type || other->IsDefault; });
    if (!item->IsDefault) {
        equipped.push_back(item);
    }
    // A copy, so the settings stay unchanged until Set.
    LoadoutSettingsData loadout = _loadout.Get();
    const auto found = std::ranges::find(loadout.Attachments, weapon, &WeaponAttachmentsData::ItemId);
    WeaponAttachmentsData& chosen = found == loadout.Attachments.end() ? loadout.Attachments.emplace_back() : *found;
    // Empties the weapon's old list before it is filled again; a new entry gets its id here.
    chosen = {.ItemId = weapon};
    for (const AttachmentItem* other : equipped) {
        chosen.Attachments.push_back(other->AttachmentId);
    }
    _loadout.Set(loadout);
    // Raised after Set, so that listeners who ask for the attachments get the new ones.
    OnAttachmentChanged(weapon, attachment);
}

} // namespace meta
