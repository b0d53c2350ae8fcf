#pragma once

#include "battle/weapons/WeaponViews.h"
#include "platform/animation/Soldier.h"
#include "platform/animation/Solvers.h"

// Corrections to a figure's animations: the position of its hands, feet and head.

namespace battle {

/// Makes a body look up and down, aim and hold its weapon, react to recoil, and stand on uneven ground. Everything
/// except looking is expensive, so WeightIK controls how much of it is applied.
class TPSCharacterIK final : public platform::Component {
public:
    explicit TPSCharacterIK(platform::FootPlacement::Probe ground) : _ground(std::move(ground)) {}
    void OnCreated() override;

    float WeightIK = 0;
    bool AllowFeetOnGroundIK = false;
    bool AllowHandsIK = false;
    std::optional<battle::WeaponIKInfo> WeaponIKInfo; // of the weapon in the hands
    std::optional<core::Vector3> LookAtTargetPos;
    std::optional<core::Vector3> HeadHitBox; // centre, relative to the body

    bool IsIKActive() const { return WeightIK > 0.05f; }
    bool IsFeetIKActive() const { return IsIKActive() && AllowFeetOnGroundIK; }
    bool IsLookAtIKActive() const {
        return IsIKActive() && LookAtTargetPos && WeaponIKInfo && WeaponIKInfo->AimTransform;
    }
    bool IsArmsIKActive() const { return IsIKActive() && AllowHandsIK && WeaponIKInfo; }

    /// Starts the weapon's recoil. Returns false if the animation has to show it instead.
    bool Kick();

private:
    void Solve(float seconds);
    /// Keeps a weapon that is being drawn in the right hand, until both hands have reached it.
    void DrawWeapon();
    void Look(float seconds);
    void BendSpine(float degrees);
    /// Returns how far the current animations let the weapon control the arms, from 0 to 1.
    float WeaponWeight() const;
    void Aim(float weight, float seconds);
    void Hold(float weight);
    /// Straightens the back if the head would leave its hit box, so that shots at the head hit it.
    void KeepHeadInHitBox();

    platform::FootPlacement::Probe _ground;
    platform::FootPlacement* _footPlacement = nullptr;
    platform::Animator* _animator = nullptr;
    platform::SceneObject* _hips = nullptr;
    platform::SceneObject* _chest = nullptr;
    platform::SceneObject* _head = nullptr;
    platform::SceneObject* _grip = nullptr;
    platform::SceneObject* _leftHand = nullptr;
    platform::SceneObject* _rightHand = nullptr;
    float _pitch = 0;                                            // degrees; positive values look down
    core::Quaternion _aimTurn = core::Quaternion::getIdentity(); // of the chest, to point the weapon at the target
    float _secondsSinceShot = std::numeric_limits<float>::infinity();
    core::Lifetime _lifetime;
};

/// Keeps the left hand of the first-person arms on the weapon, and shows the weapon's recoil.
class FPSCharacterIK final : public platform::Component {
public:
    void OnCreated() override;

    std::optional<battle::WeaponIKInfo> WeaponIKInfo;

    void Kick() { _secondsSinceShot = 0; }

private:
    void Solve(float seconds);

    platform::Animator* _animator = nullptr;
    platform::SceneObject* _grip = nullptr;
    platform::SceneObject* _leftHand = nullptr;
    platform::Held _held = platform::Held::Gun;
    float _secondsSinceShot = std::numeric_limits<float>::infinity();
    core::Lifetime _lifetime;
};

} // namespace battle
