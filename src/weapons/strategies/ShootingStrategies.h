#pragma once

#include "game/online/NetworkHelper.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/TargetCapture.h"
#include "weapons/Weapons.h"

namespace weapons {

/// Shot after shot, or in bursts with a longer pause between them.
class ShootingStrategy : public core::Implements<IAttackStrategy> {
public:
    ShootingStrategy(IAttackController& attacks, const game::INetworkHelper& network)
        : _attacks(attacks), _network(network) {}

    bool ShootingNeedToComplete(const ArmsContext& context) const override;
    void FirstAttack(ArmsContext& context) override;
    void Stop(ArmsContext& context) override;
    bool NextAttack(ArmsContext& context) override;

protected:
    virtual int32_t GetBurstRoundNumber(const Weapon& weapon) const;
    virtual void ShootOneBullet(const ArmsContext& context);
    void ShootAt(const ArmsContext& context, core::EntityId targetId);

private:
    void Shoot(ArmsContext& context);

    IAttackController& _attacks;
    const game::INetworkHelper& _network;
};

/// Every round of a burst goes to all targets on which the weapon has locked.
class TargetCaptureShootingStrategy final : public core::Extends<ShootingStrategy> {
public:
    TargetCaptureShootingStrategy(IAttackController& attacks, const game::INetworkHelper& network,
                                  const ITargetCaptureController* targets)
        : Extends(attacks, network), _targets(targets) {}

    void FirstAttack(ArmsContext& context) override;

protected:
    int32_t GetBurstRoundNumber(const Weapon& weapon) const override;
    void ShootOneBullet(const ArmsContext& context) override;

private:
    const ITargetCaptureController* _targets;
};

/// Swings a blade, or the butt of a gun.
class MeleeAttackStrategy final : public core::Implements<IAttackStrategy> {
public:
    MeleeAttackStrategy(IAttackController& attacks, const game::INetworkHelper& network)
        : _attacks(attacks), _network(network) {}

    bool ShootingNeedToComplete(const ArmsContext&) const override { return false; }
    void FirstAttack(ArmsContext& context) override;
    void Stop(ArmsContext& context) override;
    bool NextAttack(ArmsContext& context) override;

private:
    void Attack(ArmsContext& context);

    IAttackController& _attacks;
    const game::INetworkHelper& _network;
};

/// Shoots, but strikes when a quick attack is asked for.
class QuickAttackStrategyDecorator final : public core::Implements<IAttackStrategy> {
public:
    QuickAttackStrategyDecorator(IAttackStrategy& standard, IAttackStrategy& quick)
        : _standard(standard), _quick(quick) {}

    bool ShootingNeedToComplete(const ArmsContext& context) const override;
    void FirstAttack(ArmsContext& context) override { Choose(context).FirstAttack(context); }
    void Stop(ArmsContext& context) override;
    bool NextAttack(ArmsContext& context) override { return Choose(context).NextAttack(context); }

private:
    IAttackStrategy& Choose(const ArmsContext& context) const;

    IAttackStrategy& _standard;
    IAttackStrategy& _quick;
};

class ShootingStrategyDatabase final : public core::Implements<IShootingStrategyDatabase> {
public:
    ShootingStrategyDatabase(const inventory::IWeaponInstancesDatabase& weapons, ShootingStrategy& shooting,
                             TargetCaptureShootingStrategy& lockOn, MeleeAttackStrategy& melee)
        : _weapons(weapons), _melee(melee), _gun(shooting, melee), _launcher(lockOn, melee) {}

    IAttackStrategy& Get(const inventory::ItemInstanceId& weaponId, core::EntityId playerId) override;

private:
    const inventory::IWeaponInstancesDatabase& _weapons;
    MeleeAttackStrategy& _melee;
    QuickAttackStrategyDecorator _gun;
    QuickAttackStrategyDecorator _launcher;
};

} // namespace weapons
