#pragma once

#include "core/random/RandomProvider.h"
#include "inventory/Inventory.h"
#include "match/RemoteEventsSender.h"
#include "players/Animators.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/AimingAssist.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/Bullets.h"
#include "weapons/WeaponSignals.h"
#include "weapons/attacks/WeaponAccuracy.h"
#include "weapons/bullets/LagCompensation.h"

namespace weapons {

class AttackController final : public core::Implements<IAttackController> {
public:
    AttackController(core::EntitiesContext& entities, core::IRandomProvider& random, const WeaponsSettings& settings,
                     WeaponAccuracySystem& accuracy, IBulletFactory& bullets, ISlowBulletSystem& shots,
                     IMeleeBulletSystem& meleeBullets, const inventory::IButtGunController& buttGuns,
                     players::IPlayerBus& bus, IBulletMagnetismController* magnetism,
                     players::IAnimatorController* animator, match::IRemoteEventsSender* remote,
                     ILagCompensation* lagCompensation)
        : _entities(entities),
          _random(random),
          _settings(settings),
          _accuracy(accuracy),
          _bullets(bullets),
          _shots(shots),
          _meleeBullets(meleeBullets),
          _buttGuns(buttGuns),
          _bus(bus),
          _magnetism(magnetism),
          _animator(animator),
          _remote(remote),
          _lagCompensation(lagCompensation) {}

    void Attack(core::EntityId playerId, core::EntityId targetId) override;
    void AttackMelee(core::EntityId playerId) override;
    void AttackMeleeStop(core::EntityId playerId) override { _meleeBullets.KillPlayerBullet(playerId); }

private:
    /// Returns the path of the next bullet, including spread and aiming assist.
    core::Ray Aim(core::EntityId playerId, const Weapon& weapon);
    void Swing(core::EntityId playerId, inventory::WeaponInstance& weapon);
    /// Returns the melee weapon in hand, or the butt of a gun. Returns null if there is neither.
    std::shared_ptr<inventory::WeaponInstance> GetMeleeWeapon(core::EntityId playerId, const Weapon& weapon) const;
    void FireAttack(core::EntityId playerId, const inventory::WeaponInstance& weapon, bool isMelee);
    void SendUpdate(core::EntityId playerId, Weapon& weapon);

    core::EntitiesContext& _entities;
    core::IRandomProvider& _random;
    const WeaponsSettings& _settings;
    WeaponAccuracySystem& _accuracy;
    IBulletFactory& _bullets;
    ISlowBulletSystem& _shots;
    IMeleeBulletSystem& _meleeBullets;
    const inventory::IButtGunController& _buttGuns;
    players::IPlayerBus& _bus;
    IBulletMagnetismController* _magnetism;
    players::IAnimatorController* _animator;
    match::IRemoteEventsSender* _remote;
    ILagCompensation* _lagCompensation;
};

/// Takes a round out of the magazine for each shot.
class MagazineController final : public core::Implements<IWeaponAttackListener> {
public:
    MagazineController(const core::EntitiesContext& entities, const WeaponsSettings& settings)
        : _entities(entities), _settings(settings) {}

    void OnWeaponAttack(const WeaponAttackSignal& signal) override;

private:
    const core::EntitiesContext& _entities;
    const WeaponsSettings& _settings;
};

class DamageableHelper final : public core::Implements<IDamageableHelper> {
public:
    DamageableHelper(const IWeaponDatabase& weapons, const players::ICharacterDatabase& characters)
        : _weapons(weapons), _characters(characters) {}

    bool PlayerHasWeapon(core::EntityId playerId) const override { return InHand(playerId) != nullptr; }
    bool PlayerHasWeaponAndAmmo(core::EntityId playerId) const override;
    bool IsAtNormalDistance(core::EntityId playerId, float distance) const override;
    bool IsNotDeadAndIsEnemy(core::EntityId playerId, core::EntityId player2Id) const override;

private:
    const inventory::WeaponInstance* InHand(core::EntityId playerId) const;

    const IWeaponDatabase& _weapons;
    const players::ICharacterDatabase& _characters;
};

} // namespace weapons
