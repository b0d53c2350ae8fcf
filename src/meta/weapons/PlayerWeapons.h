#pragma once

#include "core/runtime/SafeEvent.h"
#include "inventory/Items.h"

// The weapons that the player owns, and their attachments.

namespace meta {

using inventory::AttachmentId;
using inventory::ItemId;

struct PlayerWeaponsData {
    static constexpr const char* StoreKey = "PlayerItemsModel";

    std::vector<std::string> Weapons;
    std::vector<std::string> Attachments; // including weapon skins
    std::vector<std::string> WeaponSkins; // weapon skins saved by earlier versions
};
BOOST_DESCRIBE_STRUCT(PlayerWeaponsData, (), (Weapons, Attachments, WeaponSkins))

/// The player's weapons and attachments. Every change is saved at once.
class IPlayerWeaponsController {
public:
    virtual ~IPlayerWeaponsController() = default;
    virtual const PlayerWeaponsData& Data() const = 0;
    /// Returns all weapons that are for sale or free, owned or not.
    virtual const std::vector<ItemId>& GetAvailableWeapons() const = 0;

    virtual bool CanBuyItem(const ItemId& weapon) const = 0;
    /// Buys a weapon for Cores. Returns false if nothing was bought.
    virtual bool TryBuyWeapon(const ItemId& weapon) = 0;

    // The following methods skip anything that the player already owns.

    virtual void AddWeapon(const ItemId& weapon) = 0;
    /// Adds a weapon only if it is free.
    virtual void AddFreeWeapon(const ItemId& weapon) = 0;
    virtual void AddAttachment(const AttachmentId& attachment) = 0;
    /// Adds an attachment and the weapon that it belongs to.
    virtual void AddWeaponAttachmentAndWeapon(const AttachmentId& attachment) = 0;

    bool HasWeapon(const ItemId& weapon) const { return Has(Data().Weapons, weapon.ToText()); }
    bool HasAttachment(const AttachmentId& attachment) const { return Has(Data().Attachments, attachment.ToText()); }
    /// Returns the listed weapons that the player doesn't own.
    std::vector<ItemId> GetMissing(const std::vector<std::string>& weapons) const;
    std::vector<AttachmentId> GetNonDefaultAttachments() const;

    /// Raised when TryBuyWeapon has bought a weapon.
    core::SafeEvent<const inventory::Item&> OnUnlockWeapon;
    /// Raised when an attachment has been added by any means.
    core::SafeEvent<const AttachmentId&> OnUnlockAttachment;
    /// Raised when a weapon has been added by any means. The flag is true if TryBuyWeapon has bought it.
    core::SafeEvent<const ItemId&, bool> OnWeaponAdded;

private:
    static bool Has(const std::vector<std::string>& owned, const std::string& id) {
        return std::ranges::find(owned, id) != owned.end();
    }
};

/// Stores which attachments the player has fitted to each weapon.
class ILoadoutWeaponAttachmentStorage {
public:
    virtual ~ILoadoutWeaponAttachmentStorage() = default;
    /// Returns the player's choice, or the weapon's default if there is none. Logs an error and returns null if the
    /// weapon has neither.
    virtual const inventory::AttachmentItem* GetSelectedAttachment(const ItemId& weapon,
                                                                   inventory::EAttachmentType type) const = 0;
    /// Returns all attachments on the weapon, including default ones.
    virtual std::vector<const inventory::AttachmentItem*> GetAttachmentItems(const ItemId& weapon) const = 0;
    virtual bool IsEquipped(const AttachmentId& attachment) const = 0;
    /// Fits an attachment, replacing the weapon's current one of that type.
    virtual void SetAttachment(const ItemId& weapon, const AttachmentId& attachment) = 0;

    core::SafeEvent<const ItemId&, const AttachmentId&> OnAttachmentChanged;
};

} // namespace meta
