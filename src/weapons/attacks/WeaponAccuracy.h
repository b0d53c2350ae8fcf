/*
 * Declares the system that updates weapon spread per frame and reacts to weapon changes, aiming
 * and reloading. It holds no state of its own: the results live in the Weapon records, where other
 * code can read them.
 */
#pragma once

#include "core/mediation/Updatables.h"
#include "players/movement/CharacterContext.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

/// Calculates the spread of each player's shots from movement, aiming and recoil.
class WeaponAccuracySystem final : public core::Implements<core::IUpdatable, IWeaponChangedListener,
                                                           IWeaponAimingListener, IWeaponReloadingListener> {
public:
    // Only references are stored, so all four arguments must outlive the system.
    WeaponAccuracySystem(const IWeaponDatabase& weapons, const players::ICharacterContextDatabase& characters,
                         const players::ICharacterContextHelper& movement, const WeaponsSettings& settings)
        : _weapons(weapons), _characters(characters), _movement(movement), _settings(settings) {}

    /// Adds the recoil of one attack.
    void AddRecoil(Weapon& weapon, float multiplier);

    void Update(float deltaTime) override;
    void OnWeaponChanged(const WeaponChangedSignal& signal) override;
    void OnWeaponAiming(const WeaponAimingSignal& signal) override;
    void OnWeaponReloading(const WeaponReloadingSignal& signal) override;

private:
    bool IsMoving(core::EntityId playerId) const;
    void Begin(core::EntityId playerId, EWeaponAccuracyType type);
    // This method, FollowMovement and AddRecoil dereference the weapon's WeaponInstance without a
    // check, so callers must make sure that there is one.
    void ReduceRecoil(Weapon& weapon, float deltaTime);
    void FollowMovement(core::EntityId playerId, Weapon& weapon, float deltaTime);

    // Const here doesn't protect the records: the Weapon objects it hands out are modified by this
    // class.
    const IWeaponDatabase& _weapons;
    const players::ICharacterContextDatabase& _characters;
    const players::ICharacterContextHelper& _movement;
    const WeaponsSettings& _settings;
};

} // namespace weapons
