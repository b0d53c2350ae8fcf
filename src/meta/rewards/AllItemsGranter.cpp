/*
 * Walks the item tables and product shelf and passes each eligible item to the reward controller,
 * one unit at a time.
 */
#include "meta/rewards/AllItemsGranter.h"

namespace meta {

void AllItemsGranter::GiveWeapons() {
    for (const inventory::WeaponItem& weapon : _weapons.GetItems()) {
        if (weapon.IsEnabled) {
            _rewards.GiveReward(ERewardType::Weapon, weapon.ParentId.ToText(), 1);
        }
    }
}

void AllItemsGranter::GiveAttachments() {
    for (const inventory::AttachmentItem& attachment : _attachments.Values()) {
        const inventory::WeaponItem* weapon = _weapons.TryGet(attachment.AttachesTo);
        // Skips default attachments and those whose weapon is unknown or disabled, in line with
        // GiveWeapons.
        if (!attachment.IsDefault && weapon && weapon->IsEnabled) {
            _rewards.GiveReward(ERewardType::WeaponSkin, attachment.AttachmentId.ToText(), 1);
        }
    }
}

void AllItemsGranter::GiveCharacterSkins() {
    for (const Product* product : _products.OnShelf(EProductShelf::Skins)) {
        const TradeItemId& skin = product->Outcome.front().Id; // products always contain at least one item
        // Owned skins are filtered out here, whereas weapons and attachments are passed on even if
        // owned.
        if (!_inventory.Has(skin)) {
            _rewards.GiveReward(ERewardType::CharacterSkin, skin.ToText(), 1);
        }
    }
}

} // namespace meta
