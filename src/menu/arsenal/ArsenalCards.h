#pragma once

#include "menu/arsenal/ItemThumbnails.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/weapons/PlayerWeapons.h"
#include "platform/ui/widgets/Card.h"
#include "shell/resources/Icons.h"
#include "shell/resources/Rarities.h"

// Which weapons and parts one sees in the arsenal, in which order, and what their cards say.

namespace menu {

/// How the player can come to use something. Cards stand in this order.
enum class ECardState { Equipped, Owned, Buyable, Locked, Lootboxed, DailyRewarded };
BOOST_DESCRIBE_ENUM(ECardState, Equipped, Owned, Buyable, Locked, Lootboxed, DailyRewarded)

/// The kinds of weapons, as tabs.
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
    static constexpr int32_t NoLevel = 99; // as it is shown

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

    /// What one carries comes first, then what one owns, what is for sale, and the rest by its level; in each part the
    /// common ones by their names, then the rarer ones. What nobody can get isn't there.
    std::vector<WeaponCard> GetCards(ETabType tab) const;
    /// The card of a weapon as the player has fitted it.
    platform::CardContent GetContent(const WeaponCard& card) const;

private:
    /// The state of a weapon's card; nothing for a weapon that nobody can get.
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

    /// Whether the weapon can be fitted with that kind of part, and there is more than the usual one.
    bool HasTab(const inventory::ItemId& weapon, inventory::EAttachmentType type) const;
    /// The cards of parts. The one on the weapon comes first, then the usual one, and what one owns; the common ones
    /// before the rarer ones.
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
