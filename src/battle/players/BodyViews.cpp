/*
 * Gives players a pooled body and keeps their BodyView pointing at it. PlayerBodyViewFiller and
 * the skin listener call BodyViewsBuilder: Build spawns a body, ties it to the player's physics
 * transform and fills the BodyView, and Destroy undoes this so that the body can be used again.
 * BodyViewActivator works on the finished views: it switches bodies on and off with their players
 * and shifts the figure inside the body to smooth out steps. The BodyView must exist before Build
 * and until Destroy has returned.
 */
#include "battle/players/BodyViews.h"

#include "battle/players/animation/AnimatorViews.h"
#include "battle/sounds/AnimationSoundPlayer.h"
#include "physics/queries/LayerMasks.h"
#include "platform/animation/Soldier.h"
#include "players/movement/PlayerRigidbody.h"

#include <cmath>

namespace battle {

using platform::SceneObject;

void BodyViewsBuilder::Build(core::EntityId playerId) {
    BodyView& view = *_entities.Get<BodyView>(playerId);
    const auto transform = _entities.GetShared<physics::PhysTransform>(playerId);
    SceneObject& body = _pool.Spawn(_templates.BodyOf(_entities.Get<players::Profile>(playerId)->Skin));
    body.SetPositionAndRotation(transform->Position(), transform->Rotation());
    _sync.Add(transform, body, false);

    SceneObject& figure = *body.FindInChildren(BodyTemplates::Figure);
    figure.SetLocalRotation({}); // may have been rotated at the end of the previous match
    // Must come before the Get calls below, which expect the foot placement, the ragdoll and the
    // sound player to be there.
    AddMatchComponents(figure);
    _entities.Get<players::AnimatorViewsCollection>(playerId)->Body = std::make_shared<BodyAnimatorView>(figure);
    body.Get<PlayerIdView>().PlayerId = playerId;
    figure.Get<AnimationSoundPlayer>().player = playerId;
    view.BodyObject = body;
    view.AttachPointsView = &body.Get<PlayerAttachPointsView>();
    view.TpsCharacterIK = figure.Get<TPSCharacterIK>();
    view.Ragdoll = figure.Get<platform::Ragdoll>();
    for (platform::MeshView* part : body.FindAllInChildren<platform::MeshView>()) {
        view.Renderers.push_back(part);
    }
    ShowTeam(playerId, view);
}

void BodyViewsBuilder::AddMatchComponents(SceneObject& figure) {
    // One component stands for all three, because they are added together.
    if (figure.Find<TPSCharacterIK>()) {
        return;
    }
    // Searches up to 1.2 m below the given point and returns the height of the map there, or
    // nothing if there is none. From a height of 2, ground at 0.9 is found, but ground at 0.5 is
    // not. The function refers to the builder, which must outlive its use.
    const auto heightOfGround = [this](const core::Vector3& above) -> std::optional<float> {
        constexpr float Depth = 1.2f;
        physics::RaycastHitResult ground;
        const bool isFound = _physics.Raycast(above, {0, -1, 0}, ground, Depth, physics::LayerMasks::Map());
        return isFound ? std::optional(ground.point.y()) : std::nullopt;
    };
    figure.Add<TPSCharacterIK>(heightOfGround).AllowFeetOnGroundIK = true;
    platform::AddRagdoll(figure, _ragdolls.World());
    figure.Add<AnimationSoundPlayer>(_sounds);
}

void BodyViewsBuilder::Destroy(core::EntityId playerId) {
    // Hands and weapon go first, while the body and its attachment points are still in place.
    _hands.DespawnHands(playerId);
    _weapons.DespawnWeapon(playerId);
    BodyView& view = *_entities.Get<BodyView>(playerId);
    if (auto* animators = _entities.TryGet<players::AnimatorViewsCollection>(playerId)) {
        if (animators->Body) {
            // Reset the animation, because another player may use this body next.
            animators->Body->SetDead(false);
            if (!animators->Body->IsEnabled()) {
                animators->Body->SetEnabled(true);
            }
        }
        animators->Body = nullptr;
    }
    if (view.Ragdoll) {
        // A pooled body keeps its components, so a ragdoll left on would still be on for the next
        // player.
        view.Ragdoll->SetEnabled(false);
    }
    if (view.BodyObject) {
        if (const auto* transform = _entities.TryGet<physics::PhysTransform>(playerId)) {
            // Otherwise the body would stay tied to this player's transform after it has gone back
            // to the pool.
            _sync.RemoveConnection(*transform);
        }
        _pool.Despawn(*view.BodyObject);
    }
    // Also empties Renderers. Build only appends to that list, so after a change of skin it would
    // otherwise still hold the meshes of the old body.
    view = {};
}

void BodyViewsBuilder::OnLocalPlayerAdded(const players::PlayerAddedSignal&) {
    for (auto [id, view] : _entities.All<BodyView>()) {
        ShowTeam(id, view);
    }
}

void BodyViewsBuilder::ShowTeam(core::EntityId playerId, const BodyView& view) const {
    if (view.BodyObject) {
        platform::SetTeamColor(*view.BodyObject, _styles.GetPlayerColor(playerId));
    }
}

void PlayerBodyViewFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    // Build looks this component up and fills it, so it has to be added first.
    _views.Add(id, std::make_shared<BodyView>());
    _builder.Build(id);
    _hands.SpawnHands(id);
}

void PlayerBodyViewFiller::OnRemoved(const players::PlayerRemovedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    if (_views.Has(id)) {
        // Destroy reads the BodyView, so the entry may only be removed afterwards.
        _builder.Destroy(id);
        _views.Remove(id);
    }
}

void PlayerBodyViewSkinChangedListener::OnSkinChanged(const players::SkinChangedSignal& signal) {
    if (_views.Has(signal.PlayerId)) {
        _builder.Destroy(signal.PlayerId);
        _builder.Build(signal.PlayerId);
        // Destroy has removed the hands as well, and Build doesn't bring them back.
        _hands.SpawnHands(signal.PlayerId);
    }
}

void BodyViewActivator::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    SetActive(signal.Player.EntityId, true);
    _sync.ForceSync();
}

void BodyViewActivator::OnPlayerDisable(const players::PlayerDisableSignal& signal) {
    if (!_gameOver.GameIsOver()) {
        SetActive(signal.Player.EntityId, false);
    }
}

void BodyViewActivator::SetActive(core::EntityId playerId, bool isActive) {
    const auto* view = _entities.TryGet<BodyView>(playerId);
    if (view && view->BodyObject) {
        view->BodyObject->SetActive(isActive);
        // Hidden in both cases, so that a body that is shown again doesn't still hold a battery
        // from before.
        view->AttachPointsView->GetTransform(EAttachPointKeys::Battery)->SetActive(false);
    }
}

void BodyViewActivator::Update(float deltaTime) {
    constexpr float Seconds = 0.08f;      // time in which most of a sudden change in height is smoothed out
    constexpr float MaxStepHeight = 0.6f; // metres; no player climbs this far in one frame
    constexpr float MaxSlope = 1;         // rise per metre of distance; anything steeper is a step, not a slope
    for (auto [id, view] : _entities.All<BodyView>()) {
        const auto* moving = _entities.TryGet<players::PlayerRigidbody>(id);
        if (!view.BodyObject || !moving) {
            continue;
        }
        Climb& climb = _climbs.GetOrAdd(id);
        const core::Vector3& position = view.BodyObject->Position();
        // Stores the new position and yields the old one, so this is the distance covered since
        // the previous update.
        const btVector3 movement = position - std::exchange(climb.position, position);
        const float slope = MaxSlope * std::hypot(movement.x(), movement.z());
        if (moving->IsGrounded && !moving->IsJumping && std::abs(movement.y()) < MaxStepHeight) {
            // Only the part of the rise that is too steep for a slope is held back. Moving 0.1 m
            // forward and 0.3 m up adds 0.3 - 0.1 = 0.2 m of lag; rising 0.05 m over the same
            // distance adds nothing. Jumps and large leaps, such as teleports, are left out, so
            // the body follows them at once.
            climb.lag += movement.y() - std::clamp(movement.y(), -slope, slope);
        }
        // Exponential decay doesn't depend on the frame rate: after 0.08 s, about 37 % of a lag
        // remains. It also runs in the air, so that an earlier lag still fades there.
        climb.lag *= std::exp(-deltaTime / Seconds);
        // Moves the figure rather than the body object, which has to stay at the player's
        // position. The eyes are a child of the figure, so the points attached to them are
        // smoothed too.
        view.BodyObject->FindInChildren(BodyTemplates::Figure)->SetLocalPosition({0, -climb.lag, 0});
        const auto* body = _entities.TryGet<players::Body>(id);
        if (body && body->HeadHitCollider && body->BodyHitCollider && view.TpsCharacterIK) {
            // The hit boxes may still be where the body was in the previous frame, so only their distance matters.
            const physics::PhysTransform& chest = *body->BodyHitCollider;
            const btVector3 offset = body->HeadHitCollider->Position() - chest.Position();
            // The inverse rotation turns the offset from world axes into those of the chest, so
            // the direction in which the player faces doesn't change the result.
            view.TpsCharacterIK->HeadHitBox = chest.LocalPosition() + quatRotate(chest.Rotation().inverse(), offset);
        }
    }
}

} // namespace battle
