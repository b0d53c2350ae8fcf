/*
 * Turns the start, repetition and end of a player's attack into calls on a shared
 * IAttackController, behind the common IAttackStrategy interface. The strategies keep no changing
 * state of their own: they hold only references and pointers to other objects, and whatever has to
 * last from one call to the next travels in the ArmsContext that the caller passes in. A decorator
 * pairs a gun strategy with the melee one and picks between them during the attack. The database
 * at the end owns two such pairs and hands out a strategy for a weapon and a player.
 */
#pragma once

#include "game/online/NetworkHelper.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/TargetCapture.h"
#include "weapons/Weapons.h"

namespace weapons {

/// Fires single shots, or bursts with a longer pause in between.
class ShootingStrategy : public core::Implements<IAttackStrategy> {
public:
    explicit ShootingStrategy(IAttackController& attacks) : _attacks(attacks) {}

    bool ShootingNeedToComplete(const ArmsContext& context) const override;
    void FirstAttack(ArmsContext& context) override;
    void Stop(ArmsContext& context) override;
    bool NextAttack(ArmsContext& context) override;

protected:
    // One of the two points where a subclass changes the shooting. It depends on the weapon alone,
    // so it can't take the progress of a burst into account.
    virtual int32_t GetBurstRoundNumber(const Weapon& weapon) const;
    virtual void ShootOneBullet(const ArmsContext& context);
    // Takes the attacker from the context, so that a subclass chooses only the target. Subclasses
    // have no other way to attack, because the controller is private.
    void ShootAt(const ArmsContext& context, core::EntityId targetId) { _attacks.Attack(context.PlayerId, targetId); }

private:
    // Not virtual, so subclasses share this step and vary only the number of rounds and what a
    // single round does.
    void Shoot(ArmsContext& context);

    IAttackController& _attacks;
};

/// In each step of a burst, fires one round at every target that the weapon has locked on to.
class TargetCaptureShootingStrategy final : public core::Extends<ShootingStrategy> {
public:
    // Neither object is owned, so both have to outlive the strategy.
    TargetCaptureShootingStrategy(IAttackController& attacks, const ITargetCaptureController* targets)
        : Extends(attacks), _targets(targets) {}

    void FirstAttack(ArmsContext& context) override;

protected:
    int32_t GetBurstRoundNumber(const Weapon& weapon) const override;
    void ShootOneBullet(const ArmsContext& context) override;

private:
    const ITargetCaptureController* _targets;
};

/// Attacks with a melee weapon, or with the butt of a gun.
class MeleeAttackStrategy final : public core::Implements<IAttackStrategy> {
public:
    explicit MeleeAttackStrategy(IAttackController& attacks) : _attacks(attacks) {}

    bool ShootingNeedToComplete(const ArmsContext&) const override { return false; }
    void FirstAttack(ArmsContext& context) override;
    void Stop(ArmsContext& context) override;
    bool NextAttack(ArmsContext& context) override;

private:
    void Attack(ArmsContext& context);

    IAttackController& _attacks;
};

/// Fires the gun, but uses the melee strategy for quick attacks.
class QuickAttackStrategyDecorator final : public core::Implements<IAttackStrategy> {
public:
    QuickAttackStrategyDecorator(IAttackStrategy& standard, IAttackStrategy& quick)
        : _standard(standard), _quick(quick) {}

    bool ShootingNeedToComplete(const ArmsContext& context) const override;
    // The choice is made again for each call and isn't stored, so it follows what the context says
    // at that moment.
    void FirstAttack(ArmsContext& context) override { Choose(context).FirstAttack(context); }
    void Stop(ArmsContext& context) override;
    bool NextAttack(ArmsContext& context) override { return Choose(context).NextAttack(context); }

private:
    IAttackStrategy& Choose(const ArmsContext& context) const;

    IAttackStrategy& _standard;
    IAttackStrategy& _quick;
};

/// For replicated players. Doesn't attack by itself, because the server reports each shot and melee attack.
class ReplicatedAttackStrategy final : public core::Implements<IAttackStrategy> {
public:
    bool ShootingNeedToComplete(const ArmsContext&) const override { return false; }
    // The pause is the only part of the context that this strategy changes.
    void FirstAttack(ArmsContext& context) override { context.Pause = 0; }
    void Stop(ArmsContext&) override {}
    bool NextAttack(ArmsContext&) override { return false; }
};

class ShootingStrategyDatabase final : public core::Implements<IShootingStrategyDatabase> {
public:
    // Both decorators get the same melee strategy, so guns and launchers share their quick attack
    // and differ only in how they shoot.
    ShootingStrategyDatabase(const inventory::IWeaponInstancesDatabase& weapons, const game::INetworkHelper& network,
                             ShootingStrategy& shooting, TargetCaptureShootingStrategy& lockOn,
                             MeleeAttackStrategy& melee)
        : _weapons(weapons), _network(network), _melee(melee), _gun(shooting, melee), _launcher(lockOn, melee) {}

    IAttackStrategy& Get(const inventory::ItemInstanceId& weaponId, core::EntityId playerId) override;

private:
    const inventory::IWeaponInstancesDatabase& _weapons;
    const game::INetworkHelper& _network;
    // One object can serve all replicated players, because it has no fields.
    ReplicatedAttackStrategy _replicated;
    MeleeAttackStrategy& _melee;
    QuickAttackStrategyDecorator _gun;
    QuickAttackStrategyDecorator _launcher;
};

} // namespace weapons
