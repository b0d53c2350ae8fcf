#pragma once

#include "battle/players/animation/BodyIK.h"
#include "players/AnimatorViews.h"

namespace battle {

/// Base class for the animators of bodies and first-person arms. It sets the flags and triggers of their animations,
/// and shows the trail of a melee weapon.
template <class Base>
class AFigureAnimatorView : public Base {
public:
    explicit AFigureAnimatorView(platform::SceneObject& figure);

    bool IsEnabled() const override { return _isEnabled; }
    void SetEnabled(bool isEnabled) override;

    void SetLayer(int layer) override;
    void SetSheath(float speed) override;
    void StartReload(float speed) override;
    void StopReload(float speed) override;
    void StartQuickAttack() override { Trigger("FastAttack"); }
    void StartMeleeAttack(int type) override;
    void SetTrigger(const std::string& trigger) override { Trigger(trigger); }
    void SetAbilityState(const std::string& abilityId) override { Trigger("Ability" + abilityId); }
    void SetBatteryCycle(bool isInCycle) override { Set("BatteryCycle", isInCycle); }
    void SetShieldReloadingState(bool isReloading, float speed) override;

    /// Sets the weapon in the hands; null for none. `reloadSeconds` is the weapon's normal reload time.
    void SetCurrentWeapon(platform::Handle<platform::SceneObject> weapon, float reloadSeconds);

protected:
    void Set(platform::MotionName name, float value) {
        if (_animator) {
            _animator->Set(name, value);
        }
    }
    void Trigger(platform::MotionName name) { Set(name, 1); }
    platform::Animator* Animator() const { return _animator.Get(); }
    platform::SceneObject& Figure() const { return _animator->Object(); }
    /// Clears the triggers for shooting, reloading, melee attacks and inspecting, so that actions requested for the
    /// previous weapon aren't performed with the next one.
    void ClearTriggers();

private:
    /// The magazine that the left hand replaces while reloading.
    struct Magazine {
        platform::Handle<platform::SceneObject> object; // empty while the magazine is in the weapon
        core::Vector3 position;
        core::Quaternion rotation;
        core::Vector3 heldPosition; // position relative to the hand
        core::Quaternion heldRotation;
    };

    void ShowTrail(float visibility) const;
    /// Moves the magazine with the left hand. For weapons without a magazine, shows a single round in the hand instead.
    void CarryAmmunition(bool isInHand);
    void CarryMagazine(bool isInHand);

    platform::Handle<platform::Animator> _animator; // empty once the figure has been destroyed
    std::vector<platform::Handle<platform::MeshView>> _parts;
    platform::Handle<platform::SceneObject> _weapon;
    platform::Handle<platform::SceneObject> _leftHand;
    platform::Handle<platform::SceneObject> _battery; // in the left hand
    Magazine _magazine;
    bool _carriesAmmunition = false;
    float _reloadSeconds = 0;
    bool _isEnabled = true;
    core::Lifetime _poses;
};

class BodyAnimatorView final : public AFigureAnimatorView<players::IBodyAnimatorView> {
public:
    explicit BodyAnimatorView(platform::SceneObject& figure);

    void SetState(players::EHandsAnimationState state) override;
    void Shoot() override;
    void SetDead(bool isDead) override { Set("Die", isDead); }
    void SetHealingState(bool isHealing) override { Set("IsHealing", isHealing); }

    void SetAnimationState(players::EAnimationType type, bool isOn) override;
    void SetLookPoint(const core::Vector3& point) override;
    void SetMoveDirection(const core::Vector3& direction) override;

private:
    platform::Handle<TPSCharacterIK> _ik;
    bool _isInAir = false;
};

class HandsAnimatorView final : public AFigureAnimatorView<players::IAnimatorView> {
public:
    explicit HandsAnimatorView(platform::SceneObject& arms);

    void SetState(players::EHandsAnimationState state) override;
    void PlayDraw(int layer) override;
    void SetSheath(float speed) override;
    void SetUnsheath() override { Set("Holster", 0); }
    void Shoot() override;
    void StartReload(float speed) override;
    void StartInspect() override;
    void StopInspect() override;
    void SetAimingState(bool isAiming) override { Set("Aim", isAiming); }

private:
    platform::Handle<FPSCharacterIK> _ik;
};

/// A weapon without animations of its own, held by the first-person arms.
class EmptyAnimatorView final : public players::IAnimatorView {
public:
    explicit EmptyAnimatorView(platform::SceneObject& object) : _object(object) {}

    bool IsEnabled() const override { return _object && _object->IsSelfActive(); }
    void SetEnabled(bool isEnabled) override {
        if (_object) {
            _object->SetActive(isEnabled);
        }
    }

private:
    platform::Handle<platform::SceneObject> _object;
};

} // namespace battle
