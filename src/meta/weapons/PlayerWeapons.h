#pragma once

#include "core/runtime/SafeEvent.h"
#include "inventory/Items.h"

// The weapons that the player owns, and what can be fitted to them.

namespace meta {

using inventory::AttachmentId;
using inventory::ItemId;

struct PlayerWeaponsData {
    static constexpr const char* StoreKey = "PlayerItemsModel";

    std::vector<std::string> Weapons;
    std::vector<std::string> Attachments; // also the weapons' skins
    std::vector<std::string> WeaponSkins; // of earlier versions
};
BOOST_DESCRIBE_STRUCT(PlayerWeaponsData, (), (Weapons, Attachments, WeaponSkins))

/// Each change is saved at once.
class IPlayerWeaponsController {
public:
    virtual ~IPlayerWeaponsController() = default;
    virtual const PlayerWeaponsData& Data() const = 0;
    /// What the shop has, whether owned or not.
    virtual const std::vector<ItemId>& GetAvailableWeapons() const = 0;

    virtual bool CanBuyItem(const ItemId& weapon) const = 0;
    /// Buys a weapon for Cores; false when nothing was bought.
    virtual bool TryBuyWeapon(const ItemId& weapon) = 0;

    // What is owned already is not given again.

    virtual void AddWeapon(const ItemId& weapon) = 0;
    /// Adds a weapon, but only one that costs nothing.
    virtual void AddFreeWeapon(const ItemId& weapon) = 0;
    virtual void AddAttachment(const AttachmentId& attachment) = 0;
    /// Adds an attachment with the weapon that it is made for.
    virtual void AddWeaponAttachmentAndWeapon(const AttachmentId& attachment) = 0;

    bool HasWeapon(const ItemId& weapon) const { return Has(Data().Weapons, weapon.ToText()); }
    bool HasAttachment(const AttachmentId& attachment) const { return Has(Data().Attachments, attachment.ToText()); }
    /// Those of the weapons that the player lacks.
    std::vector<ItemId> GetMissing(const std::vector<std::string>& weapons) const;
    std::vector<AttachmentId> GetNonDefaultAttachments() const;

    /// A weapon or an attachment was bought.
    core::SafeEvent<const inventory::Item&> OnUnlockWeapon;
    core::SafeEvent<const AttachmentId&> OnUnlockAttachment;
    /// A weapon was added by any means; the flag tells of a bought one.
    core::SafeEvent<const ItemId&, bool> OnWeaponAdded;

private:
    static bool Has(const std::vector<std::string>& owned, const std::string& id) {
        return std::ranges::find(owned, id) != owned.end();
    }
};

/// Keeps with what the player has fitted the weapons.
class ILoadoutWeaponAttachmentStorage {
public:
    virtual ~ILoadoutWeaponAttachmentStorage() = default;
    /// The player's choice or else the weapon's default one; null when it has neither, which is logged.
    virtual const inventory::AttachmentItem* GetSelectedAttachment(const ItemId& weapon,
                                                                   inventory::EAttachmentType type) const = 0;
    /// All that the weapon has on it.
    virtual std::vector<const inventory::AttachmentItem*> GetAttachmentItems(const ItemId& weapon) const = 0;
    virtual bool IsEquipped(const AttachmentId& attachment) const = 0;
    /// Fits an attachment in the place of what the weapon has of that type.
    virtual void SetAttachment(const ItemId& weapon, const AttachmentId& attachment) = 0;

    core::SafeEvent<const ItemId&, const AttachmentId&> OnAttachmentChanged;
};

} // namespace meta
