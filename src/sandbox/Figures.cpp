/*
 * Builds a scene object for each added player, with soldier, weapons and bubble, and on each
 * update moves it and turns the player's components into animator values. The followed player also
 * has a second model, arms hung from the camera, made when an update first needs them. Attack and
 * reload signals set off motions on both models in between, after checking that each is there.
 */
#include "sandbox/Figures.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "platform/drawing/Views.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/movement/CharacterContext.h"
#include "sandbox/Map.h"
#include "weapons/Weapons.h"

namespace sandbox {

using core::QuaternionUtility::RotationAxisDeg;
using platform::SceneObject;

/// Bows a soldier, with all that it holds, to where its player looks.
class Bow final : public platform::Component {
public:
    void OnCreated() override {
        SceneObject& chest = *Object().FindBelow("Chest");
        Object().Get<platform::Animator>().OnPosed.Subscribe(_lifetime, [this, &chest] {
            // Done after each pose and on top of it, so the bow adds to what the animation does
            // with the chest instead of being overwritten by it.
            chest.SetLocalRotation(RotationAxisDeg({1, 0, 0}, degrees) * chest.LocalRotation());
        });
    }

    // Figures::Update sets this to the negated pitch of the look, or to 0 once the player is dead.
    float degrees = 0;

private:
    core::Lifetime _lifetime;
};

void Figures::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    // One mesh serves the bubbles of all players.
    static const auto bubble = platform::Meshes::Capsule(0.62f, 2.2f);
    SceneObject& root = _tree.Add(signal.Profile.Nickname);
    SceneObject& soldier = root.AddChild("Soldier");
    platform::BuildSoldier(soldier, TeamColor(signal.Profile.PlayerTeam));
    const Held held = AddWeapons(soldier, platform::Detail::Far);
    SceneObject& shell = AddPart(root, {0, 1, 0}, {1, 1, 1}, bubble, {{0.55f, 0.85f, 1, 0.15f}});
    // Bow needs the chest and the animator, so it is added after BuildSoldier. The other pointers
    // lead to parts below root and are good only as long as root is, which is why the methods here
    // test root before they use them.
    _figures.Add(signal.Player.EntityId, {root, &soldier.Get<platform::Animator>(), held, &soldier.Add<Bow>(), &shell});
}

void Figures::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    if (const auto figure = _figures.Take(signal.Player.EntityId); figure && figure->root) {
        figure->root->Destroy();
    }
}

void Figures::Dispose() {
    for (auto& [id, figure] : _figures) {
        if (figure.root) {
            figure.root->Destroy();
        }
    }
    _figures.Clear();
    if (_ownArms) {
        // These arms hang from the camera and not from a figure, so the loop above doesn't reach
        // them.
        _ownArms->Object().Destroy();
    }
}

void Figures::Update(float) {
    using players::ECharacterState;
    for (auto& [id, figure] : _figures) {
        const auto* character = _entities.TryGet<players::Character>(id);
        const auto* body = _entities.TryGet<players::Body>(id);
        const auto* movement = _entities.TryGet<players::CharacterContext>(id);
        const auto* arms = _entities.TryGet<weapons::ArmsContext>(id);
        // A player who lacks one of these components is passed over and the figure stays as it was
        // last shown.
        if (!figure.root || !character || !body || !movement || !arms) {
            continue;
        }
        figure.root->SetPositionAndRotation(_places.Of(id), _entities.Get<physics::PhysTransform>(id)->Rotation());

        const bool isAlive = IsAlive(*character);
        const ECharacterState state = movement->CurrentState;
        platform::Animator& animator = *figure.animator;
        // Only the change into Jumping sets off the motion; without the comparison it would start
        // anew in every frame of the jump. The old state must therefore be read before it is
        // replaced below.
        if (state == ECharacterState::Jumping && figure.state != state) {
            animator.Trigger("Jump");
        }
        figure.state = state;
        animator.Set("Die", !isAlive);
        animator.Set("IsAirdrop", state == ECharacterState::Gliding);
        animator.Set("IsFalling", state == ECharacterState::Falling || state == ECharacterState::JetpackFlying);
        ShowWeapon(animator, figure.held, *arms);
        animator.Set("Run", state == ECharacterState::Sprint);
        figure.bow->degrees = isAlive ? -body->Look.y : 0;

        const bool isInSight = IsInSight(id, figure, isAlive);
        Show(figure, isInSight);
        // The arms are updated in every view, not only when shown, so they are built even if the
        // match begins behind the shoulder.
        if (id == _viewpoint.player) {
            ShowOwnArms(isAlive && _viewpoint.view == EView::Eyes, state == ECharacterState::Sprint);
        }
        // The bubble hangs from root and not from the soldier, so Show doesn't touch it and it
        // needs isInSight here as well.
        figure.bubble->SetActive(isInSight && isAlive && character->CurrentModel.Invulnerability > 0);
    }
}

bool Figures::IsInSight(core::EntityId player, const Figure& figure, bool isAlive) const {
    // Before a wall, the camera behind the shoulder comes so near that the head would fill the picture.
    constexpr float Near = 1.5f;
    const core::Vector3 head = figure.root->ToWorld(players::BodyConst::HeadOffset);
    // Other players and the dead are always in sight. One's own living figure is hidden in the
    // eyes view, and otherwise shown only if the camera is far enough from the head: at 3 m it is
    // seen, at 1.2 m it is not.
    return player != _viewpoint.player || !isAlive ||
           (_viewpoint.view != EView::Eyes && head.distance(_viewpoint.camera->Position()) > Near);
}

/// Only its looks come and go: an object that was inactive would move anew from the start.
void Figures::Show(Figure& figure, bool isInSight) {
    // Stores the new value and goes through the parts only when it differs from the old one, not
    // in every frame.
    if (std::exchange(figure.isInSight, isInSight) != isInSight) {
        for (platform::MeshView* part : figure.animator->Object().AllBelow<platform::MeshView>()) {
            part->SetEnabled(isInSight);
        }
    }
}

Figures::Held Figures::AddWeapons(SceneObject& body, platform::Detail detail) {
    // Used for soldiers and for one's own arms, so both models must have a "Grip" and a
    // "RightHand"; neither result is tested.
    const Held held{&body.FindBelow("Grip")->AddChild("Rifle"), &body.FindBelow("RightHand")->AddChild("Knife")};
    platform::BuildRifle(*held.rifle, detail);
    platform::BuildKnife(*held.knife, detail);
    held.knife->SetLocalRotation(RotationAxisDeg({1, 0, 0}, -40));
    return held;
}

void Figures::ShowWeapon(platform::Animator& animator, const Held& held, const weapons::ArmsContext& arms) {
    const inventory::WeaponInstance* weapon = arms.Weapon->WeaponInstance.get();
    const bool isRifle = weapon && !inventory::IsMeleeOrFists(weapon);
    held.rifle->SetActive(isRifle);
    // No weapon, or fists, hides both parts. Another melee weapon shows the knife, and whatever is
    // left shows the rifle.
    held.knife->SetActive(weapon && !isRifle && !inventory::IsFists(weapon));
    animator.Set("Weapon Type", isRifle);
}

/// Whom the window follows is known only once the match runs.
void Figures::ShowOwnArms(bool isShown, bool isSprinting) {
    if (!_ownArms) {
        SceneObject& arms = _viewpoint.camera->AddChild("Arms");
        platform::BuildArms(arms, TeamColor(_entities.Get<players::Profile>(_viewpoint.player)->PlayerTeam));
        _ownHeld = AddWeapons(arms, platform::Detail::Close);
        _ownArms = arms.Get<platform::Animator>();
    }
    const auto& hands = *_entities.Get<weapons::ArmsContext>(_viewpoint.player);
    ShowWeapon(*_ownArms, _ownHeld, hands);
    _ownArms->Set("Holster", hands.CurrentState == weapons::EArmsState::Sheathing);
    // WasAiming can still be set during a reload, and then the reload wins.
    _ownArms->Set("Aim", hands.Weapon->WasAiming && hands.CurrentState != weapons::EArmsState::Reloading);
    _ownArms->Set("Run", isSprinting);
    _ownArms->Object().SetActive(isShown);
}

platform::Animator* Figures::OwnArmsOf(core::EntityId player) const {
    // Also null for the followed player until ShowOwnArms has made the arms, so callers have to
    // test the result.
    return player == _viewpoint.player ? _ownArms.Get() : nullptr;
}

void Figures::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    const char* const motion = signal.IsMeleeAttack ? "FastAttack" : "Shoot";
    if (const Figure* figure = _figures.Find(signal.PlayerId); figure && figure->root) {
        figure->animator->Trigger(motion);
        // In the eyes view one's own figure still plays the motion, but its rifle is hidden; the
        // flash then comes from the arms below, so that there is one flash and not two.
        if (!signal.IsMeleeAttack && figure->isInSight) {
            ShowFlash(*figure->held.rifle, 1);
        }
    }
    if (platform::Animator* arms = OwnArmsOf(signal.PlayerId)) {
        // Smaller than the 1 used for figures, because this rifle is held right in front of the
        // camera.
        constexpr float BeforeTheEye = 0.45f;
        arms->Trigger(motion);
        if (!signal.IsMeleeAttack && arms->Object().IsActive()) {
            ShowFlash(*_ownHeld.rifle, BeforeTheEye);
        }
    }
}

void Figures::ShowFlash(const SceneObject& rifle, float scale) {
    const SceneObject& muzzle = *rifle.FindBelow("Muzzle");
    _effects.Play("Muzzle flash", muzzle.Position(), muzzle.Rotation(), scale);
}

void Figures::OnWeaponReloading(const weapons::WeaponReloadingSignal& signal) {
    constexpr float ClipSeconds = 2;
    const float seconds = _entities.Get<weapons::Weapon>(signal.PlayerId)->ReloadingSeconds;
    // Stretches or shortens the clip to last as long as the reload: a reload of 2.5 s plays it at
    // 2 / 2.5 = 0.8 of its speed. A time of zero would divide by zero, so it keeps the normal
    // speed.
    const float speed = seconds > 0 ? ClipSeconds / seconds : 1;
    if (const Figure* figure = _figures.Find(signal.PlayerId); figure && figure->root) {
        figure->animator->Set("SpeedMultiplier", speed);
        figure->animator->Trigger("Reload");
    }
    if (platform::Animator* arms = OwnArmsOf(signal.PlayerId)) {
        arms->Set("SpeedMultiplier", speed);
        // Stays set until OnWeaponReloaded clears it and restores the speed. The figure has no
        // such flag: it gets a trigger, and its speed is set anew before each reload.
        arms->Set("IsReloading", 1);
        arms->Play("Reload Ammo Left", 1);
    }
}

void Figures::OnWeaponReloaded(const weapons::WeaponReloadedSignal& signal) {
    if (platform::Animator* arms = OwnArmsOf(signal.PlayerId)) {
        arms->Set("SpeedMultiplier", 1);
        arms->Set("IsReloading", 0);
    }
}

} // namespace sandbox
