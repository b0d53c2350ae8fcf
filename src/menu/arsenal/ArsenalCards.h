#pragma once

#include "menu/arsenal/ItemThumbnails.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/weapons/PlayerWeapons.h"
#include "platform/ui/widgets/Card.h"
#include "shell/resources/Icons.h"
#include "shell/resources/Rarities.h"

// The cards in the arsenal: which weapons and attachments are listed, in which order, and what their cards show.

namespace menu {

/// Whether the player has an item, and if not, how to get it. Weapon cards are sorted in this order.
enum class ECardState { Equipped, Owned, Buyable, Locked, Lootboxed, DailyRewarded };
BOOST_DESCRIBE_ENUM(ECardState, Equipped, Owned, Buyable, Locked, Lootboxed, DailyRewarded)

/// The arsenal's tabs: one for all weapons, and one for each group of weapon types.
enum class ETabType { All, Assault, Smg, Shotgun, Heavy, Pistol, Melee };
BOOST_DESCRIBE_ENUM(ETabType, All, Assault, Smg, Shotgun, Heavy, Pistol, Melee)
bool IsOn(ETabType tab, inventory::EWeaponType type);

struct WeaponCard {
    inventory::ItemId weapon;
    ECardState state = ECardState::Owned;
    int32_t unlockLevel = 0;
    int32_t price = 0;
};

class WeaponCardList final {
public:
    static constexpr int32_t NoLevel = 99; // for weapons that no level unlocks

    WeaponCardList(const inventory::IItemsDatabase& items, const inventory::IWeaponItemsDatabase& weapons,
                   const meta::ILoadoutSettingsProvider& loadout, const meta::IPlayerWeaponsController& owned,
                   const meta::UnlockedContentController& unlocked, const meta::ILevelModelDatabase& levels,
                   const meta::ILootBoxModelDatabase& boxes, const meta::ILoadoutWeaponAttachmentStorage& fitted,
                   const shell::IRarityDatabase& rarities, ItemThumbnails& pictures)
        : _items(items),
          _weapons(weapons),
          _loadout(loadout),
          _owned(owned),
          _unlocked(unlocked),
          _levels(levels),
          _boxes(boxes),
          _fitted(fitted),
          _rarities(rarities),
          _pictures(pictures) {}

    /// Returns the cards for a tab, sorted by state, unlock level (if not available yet), rarity and name. The primary
    /// weapon comes first. Omits weapons that can't be obtained.
    std::vector<WeaponCard> GetCards(ETabType tab) const;
    /// Returns the content of a weapon's card, with the player's attachments in the picture.
    platform::CardContent GetContent(const WeaponCard& card) const;

private:
    /// Returns the state of a weapon's card, or nullopt if the weapon can't be obtained.
    std::optional<ECardState> StateOf(const inventory::ItemId& weapon,
                                      const std::vector<inventory::ItemId>& buyable) const;
    bool IsInBox(const inventory::ItemId& weapon) const;

    const inventory::IItemsDatabase& _items;
    const inventory::IWeaponItemsDatabase& _weapons;
    const meta::ILoadoutSettingsProvider& _loadout;
    const meta::IPlayerWeaponsController& _owned;
    const meta::UnlockedContentController& _unlocked;
    const meta::ILevelModelDatabase& _levels;
    const meta::ILootBoxModelDatabase& _boxes;
    const meta::ILoadoutWeaponAttachmentStorage& _fitted;
    const shell::IRarityDatabase& _rarities;
    ItemThumbnails& _pictures;
};

struct AttachmentCard {
    const inventory::AttachmentItem* item = nullptr;
    ECardState state = ECardState::Owned;
};

class AttachmentCardList final {
public:
    AttachmentCardList(const inventory::IAttachmentItemDatabase& attachments,
                       const inventory::IWeaponItemsDatabase& weapons, const meta::IPlayerWeaponsController& owned,
                       const meta::ILoadoutWeaponAttachmentStorage& fitted, const shell::IIconsDatabase& icons,
                       const shell::IRarityDatabase& rarities, ItemThumbnails& pictures)
        : _attachments(attachments),
          _weapons(weapons),
          _owned(owned),
          _fitted(fitted),
          _icons(icons),
          _rarities(rarities),
          _pictures(pictures) {}

    /// Whether a weapon takes this type of attachment, and there is more than one to choose from.
    bool HasTab(const inventory::ItemId& weapon, inventory::EAttachmentType type) const;
    /// Returns the cards for a type of attachment: the equipped one first, then the default, the other owned ones and
    /// the rest. Each group is sorted by rarity.
    std::vector<AttachmentCard> GetCards(const inventory::ItemId& weapon, inventory::EAttachmentType type) const;
    platform::CardContent GetContent(const AttachmentCard& card) const;

private:
    ECardState StateOf(const inventory::AttachmentItem& item) const;

    const inventory::IAttachmentItemDatabase& _attachments;
    const inventory::IWeaponItemsDatabase& _weapons;
    const meta::IPlayerWeaponsController& _owned;
    const meta::ILoadoutWeaponAttachmentStorage& _fitted;
    const shell::IIconsDatabase& _icons;
    const shell::IRarityDatabase& _rarities;
    ItemThumbnails& _pictures;
};

} // namespace menu
