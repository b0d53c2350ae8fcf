#pragma once

#include "inventory/Attachments.h"
#include "inventory/ItemTables.h"
#include "players/character/CharacterModel.h"
#include "weapons/Auras.h"
#include "weapons/WeaponUpgrades.h"

namespace weapons {

/// Returns the explosion damage to a player hit directly by a rocket. It is less than the full damage, because the
/// rocket bursts slightly in front of the player's centre.
float DirectHitBlastDamage(const inventory::ExplosiveItem& explosive);

class IWeaponPowerCalculator {
public:
    virtual ~IWeaponPowerCalculator() = default;
    /// Returns a number for comparing weapons; 0 for unknown weapons.
    virtual int32_t GetPower(const inventory::ItemId& weaponId, int32_t level,
                             const std::vector<inventory::AttachmentId>& attachments) const = 0;
    /// Returns a number for comparing weapons. `buffed` is a character with the buffs of the weapon's attachments.
    virtual int32_t GetPower(const inventory::ItemId& weaponId, int32_t level,
                             const players::BuffedCharacter& buffed) const = 0;
    /// Returns the damage of a whole shot, with all its pellets, to a player without armour; 0 for unknown weapons.
    virtual int32_t GetDamage(const inventory::ItemId& weaponId, int32_t level,
                              const std::vector<inventory::AttachmentId>& attachments) const = 0;
    virtual int32_t GetDamage(const inventory::ItemId& weaponId, int32_t level,
                              const players::BuffedCharacter& buffed) const = 0;
};

class WeaponPowerCalculator final : public core::Implements<IWeaponPowerCalculator> {
public:
    WeaponPowerCalculator(const inventory::IWeaponItemsDatabase& weapons,
                          const inventory::IExplosiveItemsDatabase& explosives,
                          const inventory::IAttachmentItemDatabase& attachments,
                          const IWeaponAttachmentsBuffsBuilder& buffs, const IWeaponUpgradesDatabase& upgrades)
        : _weapons(weapons), _explosives(explosives), _attachments(attachments), _buffs(buffs), _upgrades(upgrades) {}

    int32_t GetPower(const inventory::ItemId& weaponId, int32_t level,
                     const std::vector<inventory::AttachmentId>& attachments) const override;
    int32_t GetPower(const inventory::ItemId& weaponId, int32_t level,
                     const players::BuffedCharacter& buffed) const override;
    int32_t GetDamage(const inventory::ItemId& weaponId, int32_t level,
                      const std::vector<inventory::AttachmentId>& attachments) const override;
    int32_t GetDamage(const inventory::ItemId& weaponId, int32_t level,
                      const players::BuffedCharacter& buffed) const override;

private:
    players::BuffedCharacter GetBuffedCharacter(const inventory::ItemId& weaponId,
                                                const std::vector<inventory::AttachmentId>& attachments) const {
        return _buffs.GetBuffedCharacter(inventory::GetAllAttachmentItems(_attachments, weaponId, attachments));
    }
    float GetUpgradeRate(const inventory::ItemId& weaponId, int32_t level) const;

    const inventory::IWeaponItemsDatabase& _weapons;
    const inventory::IExplosiveItemsDatabase& _explosives;
    const inventory::IAttachmentItemDatabase& _attachments;
    const IWeaponAttachmentsBuffsBuilder& _buffs;
    const IWeaponUpgradesDatabase& _upgrades;
};

} // namespace weapons
