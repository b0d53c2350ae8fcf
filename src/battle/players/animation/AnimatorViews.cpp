/*
 * Turns requests such as reloading, shooting or sheathing into named animator parameters, for
 * whole bodies and for first-person arms. Data also flows back: when the animator raises OnSolved,
 * the constructor's callback reads parameters from it to place the magazine, the battery and the
 * melee trail. A call such as StopReload therefore moves the magazine only at the next such event.
 * The trail, the magazine and the reload speed depend on the weapon last passed to
 * SetCurrentWeapon.
 */
#include "battle/players/animation/AnimatorViews.h"

#include "battle/players/BodyTemplates.h"
#include "core/Errors.h"
#include "core/text/EnumName.h"
#include "platform/animation/Soldier.h"

namespace battle {

using players::EAnimationType;
using players::EHandsAnimationState;

template <class Base>
AFigureAnimatorView<Base>::AFigureAnimatorView(platform::SceneObject& figure)
    : _animator(figure.Get<platform::Animator>()) {
    for (platform::MeshView* part : figure.FindAllInChildren<platform::MeshView>()) {
        _parts.push_back(part);
    }
    _leftHand = figure.FindInChildren("LeftHand");
    _battery = figure.FindInChildren(BodyTemplates::Battery);
    _animator->OnSolved.Subscribe(_poses, [this] {
        ShowTrail(_animator->Get("MeleeAttackTrail"));
        // MagazineInHand counts only during a reload, so clearing IsReloading is enough to put the
        // magazine back, even if the clip was cut short.
        CarryAmmunition(_animator->Get("IsReloading") != 0 && _animator->Get("MagazineInHand") > 0.5f);
        if (_battery) {
            _battery->SetActive(_animator->Get("BatteryInHand") > 0.5f);
        }
    });
}

template <class Base>
void AFigureAnimatorView<Base>::SetEnabled(bool isEnabled) {
    // Only the meshes are switched. The animator still receives parameters while the figure is
    // hidden.
    _isEnabled = isEnabled;
    for (const auto& part : _parts) {
        if (part) {
            part->SetEnabled(isEnabled);
        }
    }
}

template <class Base>
void AFigureAnimatorView<Base>::SetLayer(int layer) {
    ClearTriggers();
    // This value is also read back as a layer index, for example by
    // HandsAnimatorView::StartReload().
    Set("Weapon Type", static_cast<float>(layer));
}

template <class Base>
void AFigureAnimatorView<Base>::SetSheath(float speed) {
    ClearTriggers();
    Set("SpeedMultiplier", speed);
    Trigger("Holster");
}

template <class Base>
void AFigureAnimatorView<Base>::StartReload(float speed) {
    constexpr float ClipSeconds = 2;
    // A weapon that normally reloads in 4 seconds gets 1 * 2 / 4 = 0.5 at speed 1, which stretches
    // the clip to 4 seconds. Without a positive reload time, the speed is used unscaled, which
    // also avoids a division by zero.
    Set("SpeedMultiplier", _reloadSeconds > 0 ? speed * ClipSeconds / _reloadSeconds : speed);
    Set("IsReloading", 1);
    Trigger("Reload");
}

template <class Base>
void AFigureAnimatorView<Base>::StopReload(float speed) {
    Set("SpeedMultiplier", speed);
    Set("IsReloading", 0);
}

template <class Base>
void AFigureAnimatorView<Base>::SetShieldReloadingState(bool isReloading, float speed) {
    Set("SpeedMultiplier", speed); // at speed 1, the clip lasts one second
    Set("IsShieldReloading", isReloading);
}

template <class Base>
void AFigureAnimatorView<Base>::StartMeleeAttack(int type) {
    static constexpr platform::MotionName Attacks[] = {"MeleeAttack1", "MeleeAttack2", "MeleeAttack3"};
    // Higher types wrap around: 3 plays MeleeAttack1 again, and 4 plays MeleeAttack2.
    Trigger(Attacks[type % std::size(Attacks)]);
}

template <class Base>
void AFigureAnimatorView<Base>::ClearTriggers() {
    for (const platform::MotionName name : {"Shoot", "Reload", "IsReloading", "FastAttack", "MeleeAttack1",
                                            "MeleeAttack2", "MeleeAttack3", "StartInspecting", "StopInspecting"}) {
        Set(name, 0);
    }
}

template <class Base>
void AFigureAnimatorView<Base>::SetCurrentWeapon(platform::Handle<platform::SceneObject> weapon, float reloadSeconds) {
    // Both calls act on the weapon that is still stored, so they must come before the assignment.
    // Otherwise the old weapon would keep its trail, and its magazine would stay out of place.
    ShowTrail(0);
    CarryAmmunition(false);
    _weapon = weapon;
    _reloadSeconds = reloadSeconds;
}

template <class Base>
void AFigureAnimatorView<Base>::ShowTrail(float visibility) const {
    if (IWeaponView* view = _weapon ? _weapon->Find<IWeaponView>() : nullptr) {
        view->ShowMeleeAttackTrail(visibility);
    }
}

template <class Base>
void AFigureAnimatorView<Base>::CarryAmmunition(bool isInHand) {
    // Returns only if nothing was carried before either. While something is carried, the rest runs
    // on each call, so that the magazine follows the hand; it runs once more on the change to
    // false, to put everything back.
    if (!std::exchange(_carriesAmmunition, isInHand) && !isInHand) {
        return;
    }
    CarryMagazine(isInHand);
    if (IWeaponView* view = _weapon ? _weapon->Find<IWeaponView>() : nullptr) {
        view->ShowRound(isInHand ? _leftHand.Get() : nullptr);
    }
}

template <class Base>
void AFigureAnimatorView<Base>::CarryMagazine(bool isInHand) {
    if (!isInHand) {
        if (_magazine.object) {
            _magazine.object->SetLocalPosition(_magazine.position);
            _magazine.object->SetLocalRotation(_magazine.rotation);
        }
        _magazine.object = {};
        return;
    }
    if (!_magazine.object) {
        platform::SceneObject* magazine = _weapon ? platform::FindWeaponPart(*_weapon, "Ammunition") : nullptr;
        if (!magazine || !_leftHand) {
            return;
        }
        // The first call stores the magazine's pose relative to the hand, so that it doesn't jump
        // when it is gripped. With an unrotated hand at (1, 0, 0) and the magazine at (1, 0.1, 0),
        // heldPosition is (0, 0.1, 0); once the hand is at (2, 0, 0), the magazine is placed at
        // (2, 0.1, 0).
        const core::Quaternion toHand = _leftHand->Rotation().inverse();
        _magazine = {*magazine, magazine->LocalPosition(), magazine->LocalRotation(),
                     quatRotate(toHand, magazine->Position() - _leftHand->Position()), toHand * magazine->Rotation()};
    }
    _magazine.object->SetPositionAndRotation(_leftHand->Position() +
                                                 quatRotate(_leftHand->Rotation(), _magazine.heldPosition),
                                             _leftHand->Rotation() * _magazine.heldRotation);
}

// The member templates are defined in this source file, so a further base class needs its own
// instantiation here to link.
template class AFigureAnimatorView<players::IBodyAnimatorView>;
template class AFigureAnimatorView<players::IAnimatorView>;

BodyAnimatorView::BodyAnimatorView(platform::SceneObject& figure)
    : AFigureAnimatorView(figure), _ik(figure.Find<TPSCharacterIK>()) {}

void BodyAnimatorView::SetState(EHandsAnimationState state) {
    Set("Run", state == EHandsAnimationState::Run);
    if (state == EHandsAnimationState::Hidden) {
        return;
    }
    const bool isInAir = state == EHandsAnimationState::Jump;
    // Writes the flags only when the body leaves or reaches the ground, so Landed isn't set again
    // by each later state on the ground. Hidden returns earlier and keeps the remembered value.
    if (std::exchange(_isInAir, isInAir) != isInAir) {
        Set("InAir", isInAir);
        Set("Landed", !isInAir);
    }
}

void BodyAnimatorView::Shoot() {
    Set("IsReloading", 0);
    // Either the solver shows the recoil or the animation does, never both.
    if (!_ik || !_ik->Kick()) {
        Trigger("Shoot");
    }
}

void BodyAnimatorView::SetAnimationState(EAnimationType type, bool isOn) {
    // The parameters are named after the enumerators. The lookup by value needs these to count up
    // from 0 in the order of declaration; at() throws for a value beyond the list.
    static const auto names = [] {
        std::vector<platform::MotionName> all;
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<EAnimationType>>(
            [&](auto kind) { all.push_back(kind.name); });
        return all;
    }();
    if (type == EAnimationType::ArmedRifle && Animator()) {
        Animator()->SetLayerWeight(1, isOn);
    }
    Set(names.at(static_cast<size_t>(type)), isOn);
}

void BodyAnimatorView::SetLookPoint(const core::Vector3& point) {
    if (_ik) {
        _ik->LookAtTargetPos = point;
    }
}

void BodyAnimatorView::SetMoveDirection(const core::Vector3& direction) {
    constexpr float Scale = 3;
    Set("Direction (VelX)", direction.x() * Scale);
    Set("Speed (VelY)", direction.z() * Scale);
}

HandsAnimatorView::HandsAnimatorView(platform::SceneObject& arms)
    : AFigureAnimatorView(arms), _ik(arms.Find<FPSCharacterIK>()) {}

void HandsAnimatorView::SetState(EHandsAnimationState state) {
    // Unlike the body, hidden arms keep their last Run and Walk flags.
    if (state != EHandsAnimationState::Hidden) {
        Set("Run", state == EHandsAnimationState::Run);
        Set("Walk", state == EHandsAnimationState::Walk);
    }
}

void HandsAnimatorView::PlayDraw(int layer) {
    if (Animator()) {
        Animator()->Play("Draw", layer);
    }
}

void HandsAnimatorView::SetSheath(float speed) {
    AFigureAnimatorView::SetSheath(speed);
    Set("Aim", 0);
}

void HandsAnimatorView::Shoot() {
    Set("IsReloading", 0);
    if (_ik) {
        _ik->Kick();
    }
}

void HandsAnimatorView::StartReload(float speed) {
    AFigureAnimatorView::StartReload(speed);
    // Besides the trigger set by the base class, the weapon's own reload clip is started directly,
    // on the layer that SetLayer() chose. It is skipped while the solver has no weapon.
    if (Animator() && _ik && _ik->WeaponIKInfo) {
        constexpr float BlendSeconds = 0.12f; // players also reload while they aim, sprint or strike
        Animator()->Play(_ik->WeaponIKInfo->Reloading, static_cast<size_t>(Animator()->Get("Weapon Type")),
                         BlendSeconds);
    }
}

void HandsAnimatorView::StartInspect() {
    // Clears the opposite request, so that one still pending can't end the new inspection at once.
    Set("StopInspecting", 0);
    Trigger("StartInspecting");
}

void HandsAnimatorView::StopInspect() {
    Set("StartInspecting", 0);
    Trigger("StopInspecting");
}

} // namespace battle
