#pragma once

#include "bots/AiComponent.h"
#include "core/container/Implements.h"
#include "inventory/Items.h"
#include "weapons/Weapons.h"

namespace bots {

struct WeaponState {
    std::shared_ptr<inventory::WeaponInstance> Weapon; // may be absent
    bool HasAmmoInMagazine = false;                    // always for blades
    bool HasAmmoInInventory = false;

    /// Fists are none.
    bool HasWeapon() const { return Weapon && !IsFists(Weapon.get()); }
    bool HasWeaponWithAmmo() const { return HasWeapon() && (HasAmmoInMagazine || HasAmmoInInventory); }
};

/// The weapon in hand and the other one, as they are at the moment of asking.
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

/// How much the bot wants the weapon: its power, and more for one that it prefers.
int32_t GetWeaponPriority(const AiComponent& bot, const inventory::Item& weapon);

} // namespace bots
