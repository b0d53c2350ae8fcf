#include "battle/players/animation/BodyIK.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/animation/Weapons.h"

#include <cmath>

namespace battle {

using core::QuaternionUtility::Lerp;
using core::QuaternionUtility::RotationAxisDeg;
using core::QuaternionUtility::RotationYawPitchRollDeg;
using platform::SceneObject;

namespace {

constexpr size_t WeaponLayer = 1, ActionsLayer = 2; // of a soldier's animations
constexpr const char* AllowsIK = "allow_weapon_ik";
constexpr float TurnSeconds = 0.04f; // in which a body mostly follows a change of its aim

/// Applies recoil to the weapon's grip. The hands follow it.
void KickGrip(SceneObject& grip, const WeaponRecoilSettings& recoil, float seconds, float weight) {
    if (const float part = recoil.At(seconds) * weight; part != 0) {
        const core::Quaternion& turn = grip.LocalRotation();
        grip.SetLocalPosition(grip.LocalPosition() + core::QuaternionUtility::Rotate(turn, recoil.Offset * part));
        grip.SetLocalRotation(turn * RotationYawPitchRollDeg(recoil.Rotation * part));
    }
}

/// Lowers the gun while aiming, so that only the sight is in front of the target.
void LowerGun(SceneObject& grip, const WeaponIKInfo& weapon, const platform::Animator& animator) {
    if (weapon.AimTransform) {
        const auto layer = static_cast<size_t>(animator.Get("Weapon Type"));
        const float lower = platform::RaiseSight(*weapon.AimTransform->Parent(), animator.TagWeight(layer, "aims"));
        grip.SetLocalPosition(grip.LocalPosition() - core::Vector3(0, lower, 0));
    }
}

} // namespace

void TPSCharacterIK::OnCreated() {
    _animator = &Object().Get<platform::Animator>();
    _hips = Object().FindInChildren("Hips");
    _chest = Object().FindInChildren("Chest");
    _head = Object().FindInChildren("Head");
    _grip = Object().FindInChildren("Grip");
    _leftHand = Object().FindInChildren("LeftHand");
    _rightHand = Object().FindInChildren("RightHand");
    _animator->OnPosed.Subscribe(_lifetime, [this](float seconds) { Solve(seconds); });
    // Created last, so that it runs after Solve() on the same pose.
    _footPlacement = &Object().Add<platform::FootPlacement>(_ground);
}

bool TPSCharacterIK::Kick() {
    _secondsSinceShot = 0;
    return IsArmsIKActive();
}

void TPSCharacterIK::Solve(float seconds) {
    _secondsSinceShot += seconds;
    if (_animator->Get("IsGliding") != 0) { // the weapon is on the player's back
        _footPlacement->weight = 0;
        return;
    }
    DrawWeapon();
    Look(seconds);
    _footPlacement->weight = IsFeetIKActive() ? WeightIK * _animator->TagWeight(0, "stands") : 0;
    const float weight = IsIKActive() ? WeaponWeight() * WeightIK : 0;
    Aim(IsLookAtIKActive() ? weight : 0, seconds);
    if (weight > 0 && IsArmsIKActive()) {
        Hold(weight);
    }
    KeepHeadInHitBox();
}

void TPSCharacterIK::DrawWeapon() {
    if (WeaponIKInfo && _animator->LayerCount() > WeaponLayer && _animator->TagWeight(WeaponLayer, "free_hands") > 0) {
        const core::Vector3 hand = _rightHand->LocalPosition();
        _grip->SetLocalPosition(_grip->LocalPosition() + quatRotate(_grip->LocalRotation(), hand));
        _leftHand->SetLocalPosition(_leftHand->LocalPosition() - hand);
        _rightHand->SetLocalPosition({});
    }
}

void TPSCharacterIK::Look(float seconds) {
    constexpr float MinDistance = 0.8f; // metres; closer points don't define a reliable direction
    static const core::Vector3 Eyes(0, 1.45f, 0.25f);
    if (LookAtTargetPos && _animator->Get("Die") == 0) {
        const btVector3 offset = *LookAtTargetPos - Object().ToWorld(Eyes);
        if (offset.length2() > MinDistance * MinDistance) {
            const float pitch = -std::atan2(offset.y(), std::hypot(offset.x(), offset.z())) * core::DegreesPerRadian;
            _pitch += (pitch - _pitch) * (1 - std::exp(-seconds / TurnSeconds));
        }
        BendSpine(_pitch);
    }
}

/// Bends the back slightly, turns the head further, and the arms all the way.
void TPSCharacterIK::BendSpine(float degrees) {
    constexpr float ShareOfBack = 0.4f;
    constexpr float ShareOfHead = 0.35f;
    static const btVector3 Shoulders(0, 0.39f, 0);
    const auto about = [&](float share) { return RotationAxisDeg({1, 0, 0}, degrees * share); };
    _chest->SetLocalRotation(about(ShareOfBack) * _chest->LocalRotation());
    _head->SetLocalRotation(about(ShareOfHead) * _head->LocalRotation());
    const core::Quaternion arms = about(1 - ShareOfBack);
    _grip->SetLocalPosition(Shoulders + quatRotate(arms, _grip->LocalPosition() - Shoulders));
    _grip->SetLocalRotation(arms * _grip->LocalRotation());
}

float TPSCharacterIK::WeaponWeight() const {
    return _animator->LayerCount() <= ActionsLayer
               ? 0
               : _animator->TagWeight(WeaponLayer, AllowsIK) * _animator->TagWeight(ActionsLayer, AllowsIK);
}

void TPSCharacterIK::Aim(float weight, float seconds) {
    const core::Quaternion posed = _chest->LocalRotation();
    if (weight > 0) {
        const SceneObject& aimed = *WeaponIKInfo->AimTransform;
        // At the end of a match, the figure may be turned to face the camera. The point it aims at has to turn with it.
        const core::Vector3& feet = Object().Position();
        const core::Vector3 point = feet + quatRotate(Object().LocalRotation(), *LookAtTargetPos - feet);
        if (const float share = std::clamp(point.distance2(aimed.Position()) - 1, 0.0f, 1.0f); share > 0) {
            platform::AimAt(*_chest, aimed, point, weight * share);
        }
    }
    // Otherwise, the chest would jerk whenever the crosshair crosses an edge, and the point is suddenly much closer.
    const core::Quaternion wanted = posed.inverse() * _chest->LocalRotation();
    _aimTurn = Lerp(_aimTurn, wanted, 1 - std::exp(-seconds / TurnSeconds));
    _chest->SetLocalRotation(posed * _aimTurn);
}

void TPSCharacterIK::Hold(float weight) {
    constexpr float ShareOfChest = 0.5f;
    const core::Vector3 offset =
        core::QuaternionUtility::Rotate(_grip->LocalRotation(), WeaponIKInfo->RightHandPosOffset);
    _grip->SetLocalPosition(_grip->LocalPosition() + offset * weight);
    _leftHand->SetLocalPosition(_leftHand->LocalPosition() + WeaponIKInfo->LeftHandPosOffset * weight);
    const WeaponRecoilSettings& recoil = WeaponIKInfo->Recoil;
    KickGrip(*_grip, recoil, _secondsSinceShot, weight);
    if (const float part = recoil.At(_secondsSinceShot) * weight * ShareOfChest; part != 0) {
        _chest->SetLocalRotation(_chest->LocalRotation() * RotationYawPitchRollDeg(recoil.Rotation * part));
    }
}

void TPSCharacterIK::KeepHeadInHitBox() {
    constexpr float MaxAside = 0.1f; // metres between the centres of head and hit box
    constexpr float MaxBelow = 0.1f;
    static const core::Vector3 Centre(0, 0.22f, 0.02f); // of the head, from the neck
    if (!HeadHitBox || _animator->Get("Die") != 0) {
        return;
    }
    const btVector3 box = Object().Parent()->ToWorld(*HeadHitBox);
    const btVector3 head = _head->ToWorld(Centre) - _chest->Position();
    const btVector3 offset = _head->ToWorld(Centre) - box;
    const float aside = std::hypot(offset.x(), offset.z());
    if (aside > MaxAside) {
        const btVector3 excess = btVector3(offset.x(), 0, offset.z()) * (1 - MaxAside / aside);
        _chest->SetRotation(shortestArcQuat(head.normalized(), (head - excess).normalized()) * _chest->Rotation());
    }
    const float below = box.y() - _head->ToWorld(Centre).y() - MaxBelow;
    if (below > 0) {
        _hips->SetPosition(_hips->Position() + btVector3(0, below, 0));
    }
}

void FPSCharacterIK::OnCreated() {
    _grip = Object().FindInChildren("Grip");
    _leftHand = Object().FindInChildren("LeftHand");
    _animator = &Object().Get<platform::Animator>();
    _animator->OnPosed.Subscribe(_lifetime, [this](float seconds) { Solve(seconds); });
}

void FPSCharacterIK::Solve(float seconds) {
    using platform::Held;
    _secondsSinceShot += seconds;
    const Held held = !WeaponIKInfo ? Held::Nothing : WeaponIKInfo->AimTransform ? Held::Gun : Held::Blade;
    if (std::exchange(_held, held) != held) {
        PoseHands(Object(), held);
    }
    if (WeaponIKInfo && _animator->Get("Weapon Type") == 0) {
        _grip->SetLocalPosition({0, -1, 0}); // hide the weapon until it is drawn; otherwise it would fill the view
    } else if (WeaponIKInfo) {
        _leftHand->SetLocalPosition(_leftHand->LocalPosition() + WeaponIKInfo->LeftHandPosOffset);
        LowerGun(*_grip, *WeaponIKInfo, *_animator);
        KickGrip(*_grip, WeaponIKInfo->Recoil, _secondsSinceShot, 1);
    }
}

} // namespace battle
