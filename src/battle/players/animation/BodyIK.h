#pragma once

#include "battle/weapons/WeaponViews.h"
#include "platform/animation/Soldier.h"
#include "platform/animation/Solvers.h"

// What the hands and feet of a figure do besides its motions.

namespace battle {

/// Lets a body look up and down, hold, aim and feel its weapon, and stand on uneven ground. All but the first costs
/// time and is done only as far as the weight says.
class TPSCharacterIK final : public platform::Component {
public:
    explicit TPSCharacterIK(platform::FootPlacement::Probe ground) : _ground(std::move(ground)) {}
    void OnCreated() override;

    float WeightIK = 0;
    bool AllowFeetOnGroundIK = false;
    bool AllowHandsIK = false;
    std::optional<battle::WeaponIKInfo> WeaponIKInfo; // of the weapon in hand
    std::optional<core::Vector3> LookAtTargetPos;

    bool IsIKActive() const { return WeightIK > 0.05f; }
    bool IsFeetIKActive() const { return IsIKActive() && AllowFeetOnGroundIK; }
    bool IsLookAtIKActive() const {
        return IsIKActive() && LookAtTargetPos && WeaponIKInfo && WeaponIKInfo->AimTransform;
    }
    bool IsArmsIKActive() const { return IsIKActive() && AllowHandsIK && WeaponIKInfo; }

    /// Kicks the weapon; false when the kick is left to the motions.
    bool Kick();

private:
    void Solve(float seconds);
    void Look(float seconds);
    void BendSpine(float degrees);
    /// How far the weapon leads the arms, as what they do at present allows.
    float WeaponWeight() const;
    void Aim(float weight);
    void Hold(float weight);

    platform::FootPlacement::Probe _ground;
    platform::FootPlacement* _footPlacement = nullptr;
    platform::Animator* _animator = nullptr;
    platform::SceneObject* _chest = nullptr;
    platform::SceneObject* _head = nullptr;
    platform::SceneObject* _grip = nullptr;
    platform::SceneObject* _leftHand = nullptr;
    float _pitch = 0; // degrees down
    float _secondsSinceShot = std::numeric_limits<float>::infinity();
    core::Lifetime _lifetime;
};

/// Keeps the left hand of the own arms on whatever weapon they hold, and lets them feel its kick.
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
