/*
 * Implements the attack, reload and accuracy strategies, and the databases that look them up, in a
 * single object. Each Get returns the object itself, whatever weapon is asked for. Attacks and
 * reloads only set the pause in ArmsContext and change the magazine; nothing is hit, and no
 * animation or sound is started here.
 */
#pragma once

#include "core/container/Implements.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace weapons {

/// Lets the hands attack and reload until weapons shoot: an attack takes its round and its time, a reload its time.
class StrategiesStandIn final
    : public core::Implements<IAttackStrategy, IReloadingStateStrategy, IWeaponAccuracyStrategy,
                              IShootingStrategyDatabase, IReloadingStateStrategyDatabase,
                              IWeaponAccuracyStrategyDatabase> {
public:
    explicit StrategiesStandIn(IPlayerWeaponHelper& weapons) : _weapons(weapons) {}

    bool ShootingNeedToComplete(const ArmsContext&) const override { return false; }
    void FirstAttack(ArmsContext& context) override {
        constexpr float BlowSeconds = 0.22f;
        inventory::WeaponInstance& weapon = *context.Weapon->WeaponInstance;
        // A blow with the weapon in hand, or with a melee weapon, costs no round and has a fixed
        // duration.
        const bool isBlow =
            context.TargetActivity == EArmsActivity::QuickAttack || weapon.Type == inventory::EWeaponType::Melee;
        context.Pause = isBlow ? BlowSeconds : weapon.PauseAfterFire();
        // The amount isn't checked here. The caller must make sure that there is a round, as
        // NextAttack does.
        weapon.MagazineAmount -= isBlow ? 0 : 1;
    }
    void Stop(ArmsContext& context) override {
        if (context.TargetActivity == EArmsActivity::QuickAttack) {
            // Clears the request, or the next attack would count as a blow again.
            context.TargetActivity = EArmsActivity::Empty;
        }
    }
    bool NextAttack(ArmsContext& context) override {
        const bool canAttack = HasAmmoInMagazine(context.Weapon->WeaponInstance.get());
        if (canAttack) {
            FirstAttack(context);
        }
        return canAttack;
    }

    void Enter(ArmsContext& context) override { context.Pause = context.Weapon->AnimationDuration.Reloading; }
    void Exit(ArmsContext&) override {}
    EArmsState Update(ArmsContext& context, float deltaTime) override {
        context.Pause -= deltaTime;
        // Checked before the timer, so putting the weapon away abandons the reload without adding
        // rounds, even on the frame when it would have ended.
        if (context.Command == EArmsCommand::Sheath) {
            context.Weapon->WasAiming = false;
            return EArmsState::Sheathing;
        }
        if (context.Pause > 0) {
            return EArmsState::Reloading;
        }
        inventory::WeaponInstance& weapon = *context.Weapon->WeaponInstance;
        _weapons.Reload(weapon, weapon.MagazineMax);
        return EArmsState::Armed;
    }

    EWeaponAccuracyType Type() const override { return EWeaponAccuracyType::Normal; }
    // This overload belongs to the accuracy strategy; the one above, which returns a state,
    // belongs to the reload.
    void Update(const players::CharacterContext&, Weapon&, float) override {}

    IAttackStrategy& Get(const inventory::ItemInstanceId&, core::EntityId) override { return *this; }
    IReloadingStateStrategy& Get(inventory::EWeaponType) override { return *this; }
    IWeaponAccuracyStrategy& Get(EWeaponAccuracyType) override { return *this; }

private:
    IPlayerWeaponHelper& _weapons;
};

} // namespace weapons
