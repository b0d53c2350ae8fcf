#pragma once

#include "bots/AiComponent.h"
#include "core/container/Implements.h"
#include "inventory/Items.h"
#include "weapons/Weapons.h"

namespace bots {

struct WeaponState {
    std::shared_ptr<inventory::WeaponInstance> Weapon; // may be null
    bool HasAmmoInMagazine = false;                    // always true for melee weapons
    bool HasAmmoInInventory = false;

    /// Fists don't count as a weapon.
    bool HasWeapon() const { return Weapon && !IsFists(Weapon.get()); }
    bool HasWeaponWithAmmo() const { return HasWeapon() && (HasAmmoInMagazine || HasAmmoInInventory); }
};

/// A snapshot of a player's two weapons: the one in hand and the other one.
using WeaponsState = weapons::WeaponPair<WeaponState>;

class IAiWeaponHelper {
public:
    virtual ~IAiWeaponHelper() = default;
    virtual WeaponsState GetWeaponsState(core::EntityId player) const = 0;
};

class AiWeaponHelper final : public core::Implements<IAiWeaponHelper> {
public:
    explicit AiWeaponHelper(const weapons::IPlayerWeaponHelper& weapons) : _weapons(weapons) {}

    WeaponsState GetWeaponsState(core::EntityId player) const override;

private:
    const weapons::IPlayerWeaponHelper& _weapons;
};

/// Returns how much the bot wants the weapon: its power, plus a bonus for preferred weapons.
int32_t GetWeaponPriority(const AiComponent& bot, const inventory::Item& weapon);

} // namespace bots
